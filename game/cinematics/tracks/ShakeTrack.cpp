#include "game/cinematics/tracks/ShakeTrack.h"

#include "engine/timeline/Director.h"
#include "game/view/CamControl.h"
#include "game/view/shake/ShakeNoise.h"

namespace game {

/// By its length: so it is always the same, and draws of chance elsewhere are left alone.
void ShakeClip::Created(const ClipTiming& timing) {
    engine::RandomSource random{uint64_t(RoundToInt(float(timing.Length) * 1000))};
    NoiseCoordinates = AnyNoiseCoordinates(random);
}

void ShakeClip::Frame(const TrackFrame& frame, const ClipInput<ShakeClip>& now) {
    if (!shakeData) return;
    if (!Receiver) {
        const SceneObject& player = *frame.Director.Object();  // the camera stands below it, or beside it on the stage
        const Ref<CamControl> rig = (player.Parent() ? *player.Parent() : player).FirstInChildren<CamControl>();
        if (rig && !rig->Object()->Children().empty())
            Receiver = rig->Object()->Children().front()->Get<ShakeTransform>();
        if (!Receiver) return;
    }
    const float time = float(now.Time), lived = now.Length > 0 ? time / float(now.Length) : 0;
    const Vec3 offset = NoiseAt(NoiseCoordinates + time * shakeData->frequency) *
                        (shakeData->amplitude * shakeData->blendOverLifetime.At(lived));
    Receiver->basePosition = shakeData->target == ShakeTarget::Rotation ? Vec3(0) : offset;
    Receiver->baseRotation = shakeData->target == ShakeTarget::Position ? Vec3(0) : offset;
}

void ShakeClip::Stopped() {
    if (Receiver) Receiver->basePosition = Receiver->baseRotation = Vec3(0);
}

}  // namespace game
