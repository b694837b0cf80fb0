#include "engine/navigation/Navigation.h"
