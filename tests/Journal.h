#pragma once
#include "engine/FrameLoop.h"

#include <functional>
#include <string>
#include <vector>

/// What happened, in its order; a test compares it as one text.
inline std::vector<std::string> Journal;
inline void Note(std::string text) { Journal.push_back(std::move(text)); }
inline std::string TakeJournal() {
    std::string text;
    for (const std::string& entry : Journal) text += (text.empty() ? "" : ", ") + entry;
    Journal.clear();
    return text;
}

inline void RunFrames(int count, float seconds = 0.1f) {
    while (count-- > 0) engine::FrameLoop::Run(seconds);
}
