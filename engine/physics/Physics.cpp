#include "engine/physics/Physics.h"
