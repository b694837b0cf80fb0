#include "engine/navigation/NavAgent.h"
