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
};

}  // namespace game
