#include "engine/core/Letters.h"

#include <unicode/uchar.h>

namespace engine {

bool IsLetter(char16_t unit) { return u_isalpha(unit); }

}  // namespace engine
