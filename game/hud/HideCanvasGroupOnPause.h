#pragma once
#include "engine/core/RoutineHandle.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

#include <vector>

namespace engine {
class CanvasGroup;
}

namespace game {

/// Hides parts of the interface while the game is paused.
class HideCanvasGroupOnPause : public Component {
public:
    std::vector<Ref<CanvasGroup>> targets;  ///< None: the one on its own object.
    bool respondToPause = true;             ///< To the player's pause.
    bool respondToInternalPause = true;     ///< To cards, prompts and screens that stop play.
    float visibleAlpha = 1;
    bool autoCaptureVisibleAlpha = true;  ///< As the first target has it at the beginning.
    float fadeSpeed = 0;                  ///< Alpha for each real second; 0: at once.
    bool blockInteractionWhenHidden = true;

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnPause(bool paused, bool internallyPaused) { Apply(paused, internallyPaused, false); }

    void Apply(bool paused, bool internallyPaused, bool atOnce);
    Routine FadeTo(float alpha);
    Ref<CanvasGroup> FirstTarget() const;
    void SetAlpha(float alpha);

    RoutineHandle _fadeRoutine;
};

}  // namespace game
