#include "engine/physics/Joint.h"
