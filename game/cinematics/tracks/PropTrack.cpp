/*
 * Hangs a copy of the prefab on a bone of the bound figure and destroys it when the clip stops.
 */
#include "game/cinematics/tracks/PropTrack.h"

#include "engine/animation/Animator.h"
#include "engine/core/Log.h"

namespace game {

void PropClip::Frame(const TrackFrame& frame, const ClipInput<PropClip>&) {
    const Ref<Animator> figure = frame.As<Animator>();
    // Frame runs repeatedly, so an existing Instance keeps it from making another.
    if (Instance || !figure || !prefab) return;
    const Ref<SceneObject> hand = figure->Bone(bone);
    if (!hand) {
        Log::Warning(figure->Object()->Name, " has no ", NameOf(bone), " that could hold ", prefab->Name);
        return;
    }
    Instance = engine::Instantiate(prefab, hand);
    Instance->SetLocalPose({localPosition, FromEuler(localRotation)});
}

void PropClip::Stopped() {
    if (Instance) Destroy(Instance);
    // Cleared so that a later run can make a new one.
    Instance = nullptr;
}

}  // namespace game
