/*
 * Keeps a sound source at the point of a region that suits the listener, and starts or stops it as
 * the listener comes into or goes out of hearing. OnStarted() records the listener and the range
 * of hearing, and OnLateFrame() decides on playing before it moves anything. PlaceEmitter() reads
 * _placedFor, which therefore has to be set first. SwitchAudioSource() fades between two groups of
 * voices, and EndCrossfade() closes the fade whether it arrives, gives way to another or the area
 * is disabled.
 */
#include "game/foundation/areas/ShapeAudioArea3D.h"

#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "game/foundation/areas/ShapeGeometry.h"

#include <optional>

namespace game {

void ShapeAudioArea3D::OnStarted() {
    if (!HasValidShape()) {
        Log::Warning("the sound area ", *Object(), " needs an outline of three points or more");
        SetEnabled(false);
        return;
    }
    // Taken from the source itself, so that the first frame calls Play or Stop only if the state
    // really has to change.
    _isPlaying = audioEmitter && audioEmitter->IsPlaying();
    _hearingCenter = WorldCenter();
    // Reach of the outline plus that of the source: a radius of 40 and a MaxDistance of 25 make
    // 65.
    _hearingRadius = LocalRadius() + (audioEmitter ? audioEmitter->MaxDistance : 0);
    const Ref<Camera> camera = Camera::Main();
    // Without a main camera at this moment _listener stays empty, and OnLateFrame() returns at
    // once.
    if (!camera) return;
    _listener = camera->Object();
    _placedFor = Object()->ToLocal(_listener->Position());
    if (audioEmitter) PlaceEmitter();
}

void ShapeAudioArea3D::OnLateFrame() {
    if (!_listener || !audioEmitter) return;
    const Vec3 listener = _listener->Position();
    const bool isHeard = !IsOutOfHearing(listener);
    if (isHeard != _isPlaying) {
        _isPlaying = isHeard;
        isHeard ? Play(VoicesOf(audioEmitter)) : Stop(VoicesOf(audioEmitter));
    }
    if (!isHeard) return;
    const Vec3 here = Object()->ToLocal(listener);
    // Measured from the last placement, not the last frame, so slow steps add up until they pass
    // the threshold.
    if (Distance(here, _placedFor) < updateThreshold) return;
    _placedFor = here;
    PlaceEmitter();
}

bool ShapeAudioArea3D::IsOutOfHearing(Vec3 listener) const {
    if (useFlatYCulling && std::fabs(listener.y - Object()->Position().y) > audioEmitter->MaxDistance) return true;
    return useDistanceCulling && Distance(listener, _hearingCenter) > _hearingRadius;
}

void ShapeAudioArea3D::PlaceEmitter() {
    const Vec3 here = _placedFor;
    const auto isCloser = [here](Vec3 a, Vec3 b) { return SquaredDistance(a, here) < SquaredDistance(b, here); };
    const Vec3 onOutline = ShapeGeometry::GetClosestPointOnPerimeter3D(mainShape.points, here);
    std::optional<Vec3> onHole;
    for (const PointPlacer& hole : excludeShapes) {
        if (hole.points.size() < 3) continue;
        const Vec3 point = ShapeGeometry::GetClosestPointOnPerimeter3D(hole.points, here);
        if (!onHole || isCloser(point, *onHole)) onHole = point;
    }
    const Vec3 nearest = onHole && isCloser(*onHole, onOutline) ? *onHole : onOutline;

    // In Surface mode a listener in a hole hears the nearest hole edge, one inside the area hears
    // the source at his own x and z, and one outside hears the outer outline. The hole is tested
    // first because the outline encloses it as well. A hole that contains the listener has at
    // least three points, so onHole is set by then.
    Vec3 target = onOutline;
    if (mode == ShapeAudioMode::EdgeOnly)
        target = nearest;
    else if (IsInsideAnyExcludeLocal(here))
        target = *onHole;
    else if (ShapeGeometry::IsPointInPolygonTopDown(here, mainShape.points))
        target = {here.x, nearest.y, here.z};
    audioEmitter->Object()->SetPosition(Object()->ToWorld(target));
}

// ---- from one source to another ----

void ShapeAudioArea3D::SwitchAudioSource(Ref<AudioSource> newAudioSource, float duration) {
    // A fade still running is taken back to its old source first, so that audioEmitter and the
    // volumes are settled before the next one begins.
    EndCrossfade(false);
    if (newAudioSource == audioEmitter) return;
    // Nothing is heard, so there is nothing to fade; OnLateFrame() starts the new source once the
    // listener is in hearing.
    if (!_isPlaying) {
        audioEmitter = newAudioSource;
        return;
    }
    _leaving = VoicesOf(audioEmitter);
    _coming = VoicesOf(newAudioSource);
    // Comes after VoicesOf() has noted the full volumes and before Play(), or the new voices would
    // start loud.
    SetLoudness(_coming, 0);
    Play(_coming);
    StartRoutine(_crossfade, Crossfade(duration));
}

Routine ShapeAudioArea3D::Crossfade(float duration) {
    // With a duration of 2 seconds and frames of 0.5, the share goes 0.25, 0.5, 0.75, 1.
    for (float t = 0; t < 1;) {
        t += Time::Delta() / duration;
        const float share = Clamp01(t);
        // Until the fade ends audioEmitter is still the old source and the only one that
        // PlaceEmitter() moves, so the new one copies its place.
        _coming.front().Source->Object()->SetPosition(audioEmitter->Object()->Position());
        SetLoudness(_leaving, 1 - share);
        SetLoudness(_coming, share);
        co_await NextFrame();
    }
    EndCrossfade(true);
}

/// At its new source, or back at the old one. Both have their full volumes afterwards, for the next time.
void ShapeAudioArea3D::EndCrossfade(bool arrived) {
    // No coming voices means no fade, which makes a call at any other time harmless.
    if (_coming.empty()) return;
    _crossfade.Stop();
    // Has to happen before the lists are cleared, as _coming is where the new source is kept.
    if (arrived) audioEmitter = _coming.front().Source;
    Stop(arrived ? _leaving : _coming);
    SetLoudness(_leaving, 1);
    SetLoudness(_coming, 1);
    _leaving.clear();
    _coming.clear();
}

ShapeAudioArea3D::Voices ShapeAudioArea3D::VoicesOf(const Ref<AudioSource>& source) {
    // The emitter goes in first because the crossfade finds it with front(); the loop then leaves
    // it out, so it isn't listed twice.
    Voices voices{{source, source->Volume}};
    for (const Ref<AudioSource>& other : source->Object()->InChildren<AudioSource>())
        if (other != source) voices.push_back({other, other->Volume});
    return voices;
}

void ShapeAudioArea3D::Play(const Voices& voices) {
    for (const Voice& voice : voices)
        if (voice.Source) voice.Source->Play();
}

void ShapeAudioArea3D::Stop(const Voices& voices) {
    for (const Voice& voice : voices)
        if (voice.Source) voice.Source->Stop();
}

// Scales the noted full volume, not the current one, so repeated calls don't add up: 0.8 at a
// share of 0.5 is 0.4 each time.
void ShapeAudioArea3D::SetLoudness(const Voices& voices, float share) {
    for (const Voice& voice : voices)
        if (voice.Source) voice.Source->Volume = voice.Volume * share;
}

}  // namespace game
