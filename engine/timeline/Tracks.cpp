/*
 * Instantiates the shared track types and mixes body clips into one pose for the animator.
 */
#include "engine/timeline/Tracks.h"

namespace engine {

template class TrackOf<BodyClip, BodyMixer>;
template class TrackOf<Act<SceneObject>>;
template class TrackOf<NoClip>;

void BodyMixer::Frame(const TrackFrame& frame, std::span<ClipInput<BodyClip>> clips) {
    const Ref<Animator> animator = frame.As<Animator>();
    if (!animator) return;
    float sum = 0;
    for (const ClipInput<BodyClip>& input : clips) {
        if (input.Weight <= 0) continue;
        sum += input.Weight;
        // A running average: weights 0.6 and 0.4 give shares 1 and 0.4, which leaves 0.6 of the
        // first.
        const float share = input.Weight / sum;  // 1 for the first
        const Pose place = input.Clip.Place ? input.Clip.Place(float(input.Time)) : Pose();
        Blend(_pose, input.Clip.Clip->Sample(input.Time, *animator), share);
        _place = {Lerp(_place.Position, place.Position, share), Slerp(_place.Rotation, place.Rotation, share)};
    }
    // Between clips the sum is 0 and the old weight stays, and with it the last pose; before the
    // first clip it is still 0.
    if (sum > 0) _weight = std::min(sum, 1.f);
    if (_weight <= 0) return;
    animator->Impose(_pose, _weight);
    if (animator->ApplyRootMotion) {
        animator->Object()->SetLocalPosition(_place.Position);
        animator->Object()->SetLocalRotation(_place.Rotation);
    }
    for (const ClipInput<BodyClip>& input : clips) {
        if (input.Weight <= 0 || input.Delta <= 0) continue;
        const Clip& clip = *input.Clip.Clip;
        // In fractions of the clip: at 1.5 of 2 seconds with a delta of 0.5, from 0.5 to 0.75.
        clip.ForEventsBetween((input.Time - input.Delta) / clip.Length, input.Time / clip.Length,
                              [&](const Clip::Moment& moment) { moment.Raise(*animator->Object(), input.Weight); });
    }
}

}  // namespace engine
