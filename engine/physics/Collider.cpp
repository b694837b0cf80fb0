#include "engine/physics/Collider.h"
