#pragma once
#include "engine/core/Event.h"
#include "engine/core/RoutineHandle.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

#include <memory>
#include <string>

namespace engine {
class AudioSource;
class Button;
class CanvasGroup;
class Image;
class ParticleSystem;
struct Sprite;
}  // namespace engine

namespace game {

class LocalizedGlyvex;
class Sentence;

/// Tells of a prize, and goes by its button or by itself. Content puts a hidden one where it shall appear; each prize
/// gets a copy of its own.
class RewardBox : public Component {
public:
    Ref<Image> Icon;
    Ref<LocalizedGlyvex> Headline, Reward;
    Ref<Button> CloseButton;
    float AutoClose = 0;           ///< Real seconds until it goes by itself; 0: it waits for its button.
    Ref<CanvasGroup> Group;        ///< What fades; its own when none is set.
    Ref<ParticleSystem> Confetti;  ///< The first one below it when none is set.
    Ref<AudioSource> Sound;
    float PopInScale = 1.15f;              ///< Its size while nothing of it is to be seen yet.
    float FadeIn = 0.2f, FadeOut = 0.15f;  ///< Real seconds.

    /// A copy of `hidden`, in the same place. None without one, and while nobody can see that place.
    static Ref<RewardBox> ShowCopy(const Ref<SceneObject>& hidden, const std::shared_ptr<Sentence>& headline,
                                   const std::shared_ptr<Sentence>& reward, const std::string& prefix = {},
                                   const std::shared_ptr<const Sprite>& icon = {});

    /// What is missing stays as content made it.
    void Show(const std::shared_ptr<Sentence>& headline, const std::shared_ptr<Sentence>& reward,
              const std::string& prefix = {}, const std::shared_ptr<const Sprite>& icon = {});
    void Close();
    Event<> OnClose;  ///< It is gone. Also when the player has left the screen that it is on.

private:
    void OnCreated() override;
    void OnDisabled() override { End(); }
    Routine PopIn();
    Routine FadeAway();
    void End();

    bool _closing = false, _ended = false;
    RoutineHandle _motion;
};

}  // namespace game
