#include "engine/physics/RigidBody.h"
