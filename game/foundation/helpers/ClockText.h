#pragma once
#include "engine/core/Text.h"

#include <algorithm>

namespace game {

enum class Hours { Dropped, AsMinutes };

/// What a watch shows: 65.4 seconds are "1:05". An hour and five seconds are "0:05" to a watch that drops hours.
inline std::string ClockText(float seconds, Hours hours = Hours::Dropped) {
    const int whole = int(std::max(0.f, seconds)), minutes = whole / 60, rest = whole % 60;
    return engine::Concat(hours == Hours::Dropped ? minutes % 60 : minutes, rest < 10 ? ":0" : ":", rest);
}

}  // namespace game
