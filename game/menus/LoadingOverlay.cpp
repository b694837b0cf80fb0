/*
 * Keeps one overlay for the whole program and counts who waits for it. The first Show creates it
 * from the shared resource and the Hide that brings the count to zero destroys it.
 */
#include "game/menus/LoadingOverlay.h"

#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"
#include "game/session/catalogue/VyrnResource.h"

#include <algorithm>

namespace game {

static Ref<SceneObject> Overlay;
static int Waiting = 0;  // who has shown it and not yet hidden it

bool LoadingOverlay::IsShowing() { return bool(Overlay); }

void LoadingOverlay::Show() {
    // Without an overlay the count starts afresh at 1, whatever it was before.
    Waiting = Overlay ? Waiting + 1 : 1;
    if (Overlay) return;
    const Ref<VyrnResource> data = VyrnResource::Data();
    if (!data || !data->LoaderCanvas)
        return Log::Warning("nothing to show while something loads: LoaderCanvas is missing");
    Overlay = Instantiate(data->LoaderCanvas);
    Overlay->KeepAcrossScenes();
}

void LoadingOverlay::Hide() {
    const bool wasLast = Waiting <= 1;
    // A Hide too many stays at 0.
    Waiting = std::max(Waiting - 1, 0);
    if (wasLast) Clear();
}

void LoadingOverlay::Clear() {
    Waiting = 0;
    if (Overlay) Destroy(Overlay);
    Overlay = nullptr;
}

}  // namespace game
