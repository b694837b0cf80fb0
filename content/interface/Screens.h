#pragma once
#include "engine/core/Ref.h"

namespace engine {
class SceneObject;
}
namespace game {
class FaderIntro;
class MessageBoxInstance;
class SequenceManager;
}  // namespace game

namespace content {

// clang-format off
/// How screens lie over each other, from below. Each is a canvas of its own.
enum class Order {
    ScreenEffects, Markers, Bars, InReach, Messages, Letterbox, SequenceBlack, Subtitles, Prompt, StopsPlay, Pause,
    HeroPowers, Lessons, MessageBoxes, Loading, ShortFilm, Fader,
};
// clang-format on

/// The black before and after a scene. It takes the whole window and all pointers.
engine::Ref<game::FaderIntro> PutFader();

/// The black round sequences. Who speaks, and what stops play, shows over it.
engine::Ref<game::SequenceManager> PutSequenceBlack();

/// Where cards are shown that explain how something is done.
void PutLessons();

/// The template of what shows while the player waits for a service.
engine::Ref<engine::SceneObject> LoaderTemplate();

/// The template of all questions to the player. See `game::MessageBoxInstance`.
engine::Ref<game::MessageBoxInstance> MessageBoxTemplate();

}  // namespace content
