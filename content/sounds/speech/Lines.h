#pragma once
#include "content/sounds/speech/Cast.h"

#include <span>

namespace content::speech {

struct SpokenLine {
    const char* Name;
    const Speaker& Who;
    const Mood& How;
    const char* Text;
};
std::span<const SpokenLine> AllLines();

}  // namespace content::speech
