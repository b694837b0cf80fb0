#pragma once
#include "engine/core/Delegate.h"
#include "engine/core/RoutineHandle.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace engine {
class CanvasGroup;
}

namespace game {

/// Lets a panel come and go, in real time.
class UIFader : public Component {
public:
    float Duration = 0.25f;  ///< Seconds from nothing to all of it.
    bool FadeInOnEnable = true;
    bool UseScale = true;
    float StartScale = 1.2f;     ///< Its size while nothing of it shows yet.
    Ref<Transform> ScaleTarget;  ///< What grows; its own object when none is set.

    bool IsFadingOut() const { return _isFadingOut; }

    void FadeIn();
    void FadeOut(Delegate<void()> onDone = nullptr);  ///< Ignored while it is going already.
    void FadeOutAndDestroy();
    void FadeOutAndDisable();

private:
    void OnCreated() override { Prepare(); }
    void OnEnabled() override;
    void OnDisabled() override;

    void Prepare();
    void Fade(float from, float to, Delegate<void()> onDone);
    Routine RunFade(float from, float to, Delegate<void()> onDone);
    void Apply(float share);
    void DestroyPanel();
    void DisablePanel();

    Ref<CanvasGroup> _group;
    RoutineHandle _fade;
    bool _isFadingOut = false;
};

}  // namespace game
