/*
 * Sets the probe's texture as a global shader value every frame, as soon as there is one.
 */
#include "game/sky/reflections/TavroRefProb.h"

#include "engine/render/Shader.h"

namespace game {

void TavroRefProb::OnEnabled() { _probe = Object()->Get<ReflectionProbe>(); }

void TavroRefProb::OnFrame() {
    if (_probe && _probe->Texture()) Shader::Globals().Set(_RunTimeRef, _probe->Texture());
}

}  // namespace game
