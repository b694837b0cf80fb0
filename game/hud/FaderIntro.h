#pragma once
#include "engine/core/RoutineHandle.h"
#include "engine/scene/Component.h"
#include "engine/scene/OnlyOne.h"
#include "game/Game.h"

namespace engine {
class CanvasGroup;
}

namespace game {

/// The black over the whole picture, with which the game scene begins and ends. Needs a canvas group on its object.
class FaderIntro : public Component, public OnlyOne<FaderIntro> {
public:
    bool AutoFade = false;  ///< The black goes by itself when the scene starts.

    void FadeOut();               ///< The black goes.
    Routine FadeIn(float speed);  ///< It comes, `speed` times a second. Ends when all is black.
    void KeepBlack();

private:
    void OnCreated() override;
    void OnStarted() override;
    Routine ShowScene();

    Ref<CanvasGroup> _group;
    RoutineHandle _fadeRoutine;
};

}  // namespace game
