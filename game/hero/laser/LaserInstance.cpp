/*
 * Draws two beams to one target and marks the surface where they end. SetTarget and ReleaseEffect
 * note what is wanted; ManualUpdate passes a change on to Switch, then lets the width swell or
 * shrink. HandleImpactEffects and AddTrail look up the surface's tag in a table that OnCreated
 * fills, to choose the impact effect and whether a strip is burnt. Switching off releases both.
 */
#include "game/hero/laser/LaserInstance.h"

#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "engine/render/Light.h"
#include "game/hero/laser/ScorchTrail.h"

namespace game {

static constexpr float LargestScorchStep = 5;  // metres between two points of one strip
static constexpr float SameSurface = 0.7f;     // cosine between two normals
static constexpr float ImpactFades = 3;        // seconds

void LaserInstance::OnCreated() {
    for (const LaserHit& hit : LaserHits)
        if (!hit.tag.empty()) (*_hitsByTag)[Name(hit.tag).Hash()] = hit;
    for (const Ref<Line>& beam : {Left, Right})
        if (beam) beam->Points = {Vec3(0), Vec3(0)};
    SetBeamWidth(0);
    for (const Ref<ParticleSystem>& eye : {LeftParticle, RightParticle})
        if (eye) eye->Stop();
}

// The reference points into the table or to the default, so no entry is copied.
const LaserInstance::LaserHit& LaserInstance::GetLaserHit(Name tag) const {
    const auto found = _hitsByTag->find(tag.Hash());
    return found == _hitsByTag->end() ? DefaultLaserHit : found->second;
}

bool LaserInstance::CanScorch(const Ref<SceneObject>& object) const {
    return LaserScorch && object && GetLaserHit(object->Tag()).scorch;
}

// ---- the beams ----

void LaserInstance::SetTarget(Vec3 point) {
    _target = point;
    if (!std::exchange(*_isOn, true)) PlayStartPulses();
}

void LaserInstance::ManualUpdate() {
    constexpr float Gone = 0.001f;
    if (*_isOn != *_appliedOn) Switch(*_isOn);
    // The width only nears zero by ever smaller steps, so below this limit it is set to zero and
    // the rest is skipped.
    if (!*_isOn && *_currentWidth <= Gone) {
        SetBeamWidth(0);
        return;
    }
    // A share of what is left, not a fixed step: at 15 per second and a frame of 1/60 s it is a
    // quarter, so towards 0.5 the width goes 0, 0.125, 0.219. The clamp keeps a long frame from
    // overshooting.
    SetBeamWidth(Lerp(*_currentWidth, *_isOn ? Width : 0, Clamp01(LerpSpeed * Time::Delta())));
    for (const Ref<Line>& beam : {Left, Right})
        if (beam) UpdateBeamEnd(*beam);
    for (const Ref<ParticleSystem>& part : AdditionalParticles)
        if (part) part->Object()->SetRotation(LookRotation(_target - part->Object()->Position()));
}

void LaserInstance::Switch(bool on) {
    _appliedOn = on;
    std::vector<Ref<ParticleSystem>> particles{LeftParticle, RightParticle};
    particles.insert(particles.end(), AdditionalParticles.begin(), AdditionalParticles.end());
    for (const Ref<ParticleSystem>& part : particles) {
        if (part && on) part->Play();
        if (part && !on) part->Stop();
    }
    if (on) {
        for (const Ref<AudioSource>& sound : {StartSFX, LoopSFX})
            if (sound) sound->Play();
        return;
    }
    if (LoopSFX) LoopSFX->Stop();
    ReleaseTrail(false);
    ReleaseImpactEffect();
}

void LaserInstance::SetBeamWidth(float width) {
    _currentWidth = width;
    for (const Ref<Line>& beam : {Left, Right})
        if (beam) beam->StartWidth = beam->EndWidth = width;
}

// The target goes into the beam's own space, where the first point stays at the origin. OnCreated
// has to set both points before this index is valid.
void LaserInstance::UpdateBeamEnd(Line& beam) const { beam.Points[1] = beam.Object()->ToLocal(_target); }

// ---- where they end ----

void LaserInstance::HandleImpactEffects(const Hit& hit) {
    const Name tag = hit.Object->Tag();
    const LaserHit& entry = GetLaserHit(tag);
    const Pose place{hit.Point, LookRotation(hit.Normal)};
    // One effect lasts while the tag stays the same, even from object to object; another tag ends
    // it and makes its own, if it has one.
    if (!_impactEffect || _impactTag != tag.Hash()) {
        ReleaseImpactEffect();
        if (entry.ImpactEffect) {
            _impactEffect = Instantiate(entry.ImpactEffect, place);
            _impactTag = tag.Hash();
        }
    }
    if (_impactEffect) {
        _impactEffect->SetPose(place);
        if (_impactEffect->Parent() != hit.Object.Raw()) _impactEffect->SetParent(hit.Object);
    }
    if (!entry.scorch) ReleaseTrail(false);
}

void LaserInstance::ReleaseImpactEffect() {
    if (_impactEffect) {
        // Taken off the surface, it no longer follows it while its last particles fade.
        _impactEffect->SetParent(nullptr);
        if (const Ref<AudioSource> sound = _impactEffect->Get<AudioSource>()) sound->Stop();
        if (const Ref<ParticleSystem> particles = _impactEffect->Get<ParticleSystem>()) particles->Stop();
        for (const Ref<Light>& light : _impactEffect->InChildren<Light>()) light->Object()->SetActive(false);
        Destroy(_impactEffect, ImpactFades);
    }
    _impactEffect = nullptr;
    _impactTag = 0;
}

void LaserInstance::AddTrail(Vec3 point, Vec3 normal, Ref<SceneObject> hitObject) {
    if (!CanScorch(hitObject)) {
        ReleaseTrail(false);
        return;
    }
    // One strip must not bridge a gap, two objects or a sharp edge. At a right angle the cosine is
    // 0, below 0.7, and a new strip begins; at 45 degrees it is about 0.71, and the strip goes on.
    if (_activeScorch && (engine::Distance(point, _lastScorchPoint) > LargestScorchStep || hitObject != _scorchObject ||
                          glm::dot(normal, _lastScorchNormal) < SameSurface))
        ReleaseTrail(false);
    if (!_activeScorch) {
        _activeScorch = Instantiate(LaserScorch, Pose{point, NoRotation});
        _activeScorch->Object()->SetParent(hitObject);
        _scorchObject = hitObject;
    }
    _activeScorch->AddPoint(point, normal);
    _lastScorchPoint = point;
    _lastScorchNormal = normal;
}

// Without `destroy` the strip stays on its surface and only stops emitting; either way the next
// AddTrail that may scorch starts a new one.
void LaserInstance::ReleaseTrail(bool destroy) {
    if (_activeScorch) {
        _activeScorch->isEmitting = false;
        if (destroy) Destroy(_activeScorch->Object());
    }
    _activeScorch = nullptr;
    _scorchObject = nullptr;
}

}  // namespace game
