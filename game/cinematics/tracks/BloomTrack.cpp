/*
 * Blends intensity and threshold of the weighted clips and sets them on the CamBloom. A clip that
 * ends puts the default back.
 */
#include "game/cinematics/tracks/BloomTrack.h"

#include "game/cinematics/CamBloom.h"
#include "game/cinematics/tracks/WeightedSum.h"

namespace game {

void BloomClip::Stopped() {
    if (const Ref<CamBloom> bloom = CamBloom::Instance()) bloom->SetDefault();
}

void BloomMixerBehaviour::Frame(const TrackFrame&, std::span<ClipInput<BloomClip>> clips) {
    const Ref<CamBloom> bloom = CamBloom::Instance();
    const WeightedSum<Vec2> wanted(clips, [](const BloomClip& clip) { return Vec2(clip.intensity, clip.threshold); });
    // Without weight, Mean would divide by zero, so the bloom is left alone.
    if (bloom && wanted.Weight > 0) bloom->SetValues(wanted.Mean().x, wanted.Mean().y);
}

}  // namespace game
