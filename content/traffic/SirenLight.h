#pragma once
#include "engine/render/Light.h"
#include "engine/render/particles/ParticleSystem.h"

#include <array>

namespace content {

/// What one sees of a siren from afar: the glare of its lamps, red and blue in turn, and their light on the street.
class SirenLight : public engine::Component {
public:
    /// Makes one between two lamps so many metres apart. `size`: 1 is that of a car's.
    static void AddTo(const engine::Ref<engine::SceneObject>& siren, float apart, float size = 1);

private:
    void OnLateFrame() override;

    engine::Ref<engine::Light> _light;
    std::array<engine::Ref<engine::ParticleSystem>, 2> _glare;  // of the red lamp, of the blue one
    int _lit = -1;
};

}  // namespace content
