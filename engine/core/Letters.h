#pragma once
#include <string>

namespace engine {

/// Of any script. Half of a pair that stands for one rare letter is none.
bool IsLetter(char16_t unit);
std::string Capitalised(std::string words);  ///< As at the beginning of a sentence.

}  // namespace engine
