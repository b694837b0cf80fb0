/*
 * Gives the shared surroundings their storage, filled with the struct's defaults.
 */
#include "engine/render/Environment.h"

namespace engine {

Environment Environment::Current;

}  // namespace engine
