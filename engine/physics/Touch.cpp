#include "engine/physics/Touch.h"
