#pragma once
#include "engine/core/Fresh.h"
#include "engine/render/Light.h"
#include "engine/render/particles/ParticleSystem.h"

namespace content {

/// Light that flares up and dies away on what stands around it. It needs a point light beside it, whose intensity
/// counts at the first moment.
class Flash : public engine::Component {
public:
    float Decay = 4.2f;                          ///< A second; 4.2: a tenth is left after half a second.
    float Flicker = 0;                           ///< Share of the light that comes and goes, like that of a fire.
    bool Lasts = false;                          ///< It only flickers.
    engine::Ref<engine::ParticleSystem> Fire{};  ///< If set, it shines while this streams.

private:
    void OnEnabled() override;
    void OnLateFrame() override;

    engine::Fresh<float> _age{0.f};
    engine::Fresh<float> _full{-1.f};
    engine::Fresh<float> _burns{0.f};
};

}  // namespace content
