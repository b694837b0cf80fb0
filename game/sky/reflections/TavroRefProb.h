#pragma once
#include "engine/render/ReflectionProbe.h"
#include "engine/render/ShaderValues.h"
#include "game/Game.h"

namespace game {

/// Offers the picture of the probe on its object to every shader.
class TavroRefProb : public Component {
public:
    static inline const PropertyId _RunTimeRef = "RunTimeRef";

private:
    void OnEnabled() override;
    void OnFrame() override;

    Ref<ReflectionProbe> _probe;
};

}  // namespace game
