#pragma once
#include "game/hero/VyrnState.h"

namespace game {

/// One of the things that the hero can do. He owns them all, and calls each of them in every frame.
class HeroAbility : public Part {
public:
    void Initialize(Ref<VyrnController> controller);
    virtual void SetCutsceneMode(bool on) = 0;  ///< A sequence begins or ends.

protected:
    virtual void Prepare() {}  ///< Finds what it needs beyond these two.

    Ref<VyrnController> _hero;
    Ref<Transform> _transform;
};

}  // namespace game
