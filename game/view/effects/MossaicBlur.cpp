/*
 * Holds one switch for all patches: a change goes at once to the renderers of enabled patches, and
 * the others take it over when they are enabled.
 */
#include "game/view/effects/MossaicBlur.h"

#include "engine/render/MeshRenderer.h"
#include "engine/scene/Scene.h"

namespace game {

void MossaicBlur::SetAllEnabled(bool enabled) {
    _globalEnabled = enabled;
    for (const Ref<MossaicBlur>& patch : Scene::All<MossaicBlur>())
        if (patch->IsEnabled()) patch->Show();
}

void MossaicBlur::Show() {
    if (const Ref<MeshRenderer> renderer = Object()->Get<MeshRenderer>()) renderer->SetEnabled(_globalEnabled);
}

}  // namespace game
