/*
 * Blends focus distance, aperture and focal length of the weighted clips into one setting for the
 * CamDOF. A clip that ends puts the default back.
 */
#include "game/cinematics/tracks/DOFTrack.h"

#include "game/cinematics/CamDOF.h"
#include "game/cinematics/tracks/WeightedSum.h"

namespace game {

void DOFClip::Stopped() {
    if (const Ref<CamDOF> depth = CamDOF::Instance()) depth->SetDefault();
}

void DOFMixerBehaviour::Frame(const TrackFrame&, std::span<ClipInput<DOFClip>> clips) {
    const Ref<CamDOF> depth = CamDOF::Instance();
    const WeightedSum<Vec3> wanted(
        clips, [](const DOFClip& clip) { return Vec3(clip.focusDistance, clip.aperture, clip.focalLength); });
    if (!depth || wanted.Weight <= 0) return;
    // Divided by the weight: a lone clip with distance 10 at weight 0.5 sums to 5 and still gives
    // 10.
    const Vec3 mean = wanted.Mean();
    depth->SetValues(mean.x, mean.y, mean.z);
}

}  // namespace game
