#pragma once
#include "engine/animation/Skeleton.h"
#include "engine/timeline/Track.h"
#include "game/Game.h"

namespace game {

/// Somebody has a thing in his hand, or on any other bone, for as long as the clip.
struct PropClip {
    Ref<SceneObject> prefab;
    HumanBone bone = HumanBone::RightHand;
    Vec3 localPosition{0}, localRotation{0};  ///< On the bone; degrees.

    void Frame(const TrackFrame& frame, const ClipInput<PropClip>& now);
    void Stopped();
    void Destroyed() { Stopped(); }
    Ref<SceneObject> Instance;  ///< While it is there.
};

/// Bound to the figure:  PropTrack("phone", mara, {{2, 6, {.prefab = phone}}})
using PropTrack = TrackOf<PropClip>;

}  // namespace game
