#pragma once
#include "engine/scene/Component.h"
#include "game/Game.h"
#include "game/language/Language.h"

#include <memory>

namespace engine {
class AudioSource;
}

namespace game {

class Sentence;
class SubtitleData;

/// Plays what is said and shows its lines.
class SubtitlePlayer : public DispatchedBehaviour {
public:
    static Ref<SubtitlePlayer> Instance() { return nullptr; }  ///< None outside the game scene.

    void Add(std::shared_ptr<SubtitleData> subtitle, Ref<AudioSource> audio, std::shared_ptr<Sentence> speaker,
             int speakerStyle) {}
    static void SaveLanguage(Language code) {}
    static void APPLY_SUBTITLE_PROFILE() {}  ///< The player has changed whether and how large they show.
    static float FontSizeOf(int size) {      ///< By the option for it; canvas units of an old small screen.
        constexpr float Sizes[] = {13, 16, 19, 22};
        return size >= 0 && size < 4 ? Sizes[size] : 16;
    }
};

}  // namespace game
