#pragma once
#include "game/Game.h"
#include "game/language/Language.h"

namespace game {

/// The page of options for languages, subtitles and how hard the game is.
class GO_GameSettings {
public:
    static constexpr const char* PAGE_KEY = "GAME";

    static int Get_SubtitleValue();      ///< A `SubtitleMode`.
    static int Get_SubtitleSizeValue();  ///< 0..3

    static void Set_TextLanguageValue(Language code);
    static void Set_SubtitleLanguageValue(Language code);
};

}  // namespace game
