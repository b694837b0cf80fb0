#include "engine/physics/CharacterCapsule.h"
