#pragma once

namespace engine {

/// Of any script. Half of a pair that stands for one rare letter is none.
bool IsLetter(char16_t unit);

}  // namespace engine
