#pragma once
// What the game gets of the lines that are spoken: each with its words to read.
//
//     Resources::Load<PedestrianVoice>("tables/voices/old-woman")     all that this voice says in the street
#include "game/cinematics/subtitles/SubtitleData.h"

#include <string_view>
#include <vector>

namespace content::speech {

/// All that somebody has to say on an occasion: Lines("hero", "retort"). Empty when he says nothing then.
std::vector<std::shared_ptr<game::SubtitleData>> Lines(std::string_view speaker, std::string_view occasion);

}  // namespace content::speech
