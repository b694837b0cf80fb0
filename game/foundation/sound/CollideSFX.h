#pragma once
#include "engine/physics/Touch.h"
#include "engine/scene/SceneObject.h"
#include "game/foundation/assets/CollideSFXData.h"

namespace engine {
class AudioSource;
}

namespace game {

/// Lets its body sound when it hits something, by how hard it does.
class CollideSFX : public Component, public ContactListener {
public:
    std::shared_ptr<CollideSFXData> Data;

    /// What somebody runs or flies into sounds, too: as its own `CollideSFX` says, else by what it is made of. Speed in
    /// m/s. None when that is too slow to be heard.
    static Ref<AudioSource> PlayHit(const SceneObject& what, Vec3 point, float speed);

private:
    void OnContactBegan(const Contact& contact) override;

    double _nextTime = 0;
};

}  // namespace game
