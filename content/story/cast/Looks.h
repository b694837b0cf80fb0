#pragma once
#include "content/figures/Figure.h"

namespace content::cast {

Look OlmLook();  ///< One meets him in the city, too.

}  // namespace content::cast
