#include "engine/physics/Hit.h"
