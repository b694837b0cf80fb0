/*
 * Adds up the camera's shakes. Each frame LateUpdateMe starts from the base pose, updates every
 * event and loop, and sums their noise into the object's local position, rotation or both. Events
 * leave the list when their time is up, loops stay. The Add methods return the very object that is
 * in the list, so callers can go on steering it. A ShakeArea is not in these lists: its owner asks
 * it for a weight.
 */
#include "game/view/shake/ShakeTransform.h"

#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "game/view/shake/ShakeNoise.h"

namespace game {

// ---- one that ends ----

ShakeTransform::ShakeEvent::ShakeEvent(std::shared_ptr<const ShakeTransformEventData> data, Ref<Transform> listener)
    : data(std::move(data)),
      totalTime(this->data->duration),
      lifeLeft(totalTime),
      listener(listener),
      _noiseCoordinates(AnyNoiseCoordinates(Random::Shared())) {}

// The middle of the screen gives no kick, the right edge (1, 0.5) gives 0.5 about y. The numbers
// are meant as angles, but the data's target still decides what they move.
void ShakeTransform::ShakeEvent::SetManualRotation(Vec2 viewport) {
    _kick = {0.5f - viewport.y, viewport.x - 0.5f, 0};
    manualRotation = true;
}

void ShakeTransform::ShakeEvent::Update(float step) {
    lifeLeft -= step;
    _noiseCoordinates += step * data->frequency;
    noise = manualRotation ? _kick : NoiseAt(_noiseCoordinates);
    // Fades evenly with distance: 4 metres away in a radius of 10 leaves 0.6. The radius must be
    // above 0 here, which AddShakeEvent sees to.
    if (isPositional) distanceWeight = 1 - Clamp01(Distance(position, listener->Position()) / radius);
    // A shake without duration counts as fully lived, which avoids dividing by 0. The last step
    // may go slightly past 1.
    const float lived = totalTime > 0 ? 1 - lifeLeft / totalTime : 1;
    noise *= data->amplitude * distanceWeight * data->blendOverLifetime.At(lived);
}

// ---- one that goes on ----

ShakeTransform::ShakeLoop::ShakeLoop(std::shared_ptr<const ShakeTransformLoopData> data)
    : data(std::move(data)), _noiseCoordinates(AnyNoiseCoordinates(Random::Shared())) {}

void ShakeTransform::ShakeLoop::Update(float step) {
    constexpr float DriftSpeed = 0.01f;  // across the noise, so that it never repeats
    // At an `inSpeed` of 5 the weight is full after 0.2 s.
    if (!manualUpdate) LerpWeight(shake ? 1 : 0, (shake ? data->inSpeed : data->outSpeed) * step);
    // Cleared before the early return, or a silent loop would keep adding its last noise.
    noise = Vec3(0);
    if (weight <= 0) return;
    _drift += DriftSpeed * step;
    _noiseCoordinates += step * data->frequency;
    noise = NoiseAt(_noiseCoordinates, Vec3(0, 0.35f, 0.9f) + _drift) * (data->amplitude * weight);
}

// ---- a place that trembles ----

ShakeTransform::ShakeArea::ShakeArea(Ref<Transform> camera, float duration, Vec3 position, float minDistance,
                                     float maxDistance)
    : lifeLeft(duration + 1),  // it fades in its last second
      position(position),
      camera(camera),
      minDistanceSq(minDistance * minDistance),
      maxDistanceSq(maxDistance * maxDistance) {}

float ShakeTransform::ShakeArea::UpdateWeight(float step) {
    lifeLeft -= step;
    if (lifeLeft <= 0) return 0;
    // The first factor falls from 1 to 0 in the last second. The second compares squares, which
    // saves a root: between 2 and 10 metres, a distance of 6 gives (100 - 36) / (100 - 4), about
    // 0.67.
    return Clamp01(lifeLeft) * InverseLerp(maxDistanceSq, minDistanceSq, SquaredDistance(camera->Position(), position));
}

// ---- all of them ----

std::shared_ptr<ShakeTransform::ShakeEvent> ShakeTransform::AddShakeEvent(
    std::shared_ptr<const ShakeTransformEventData> data) {
    if (!data) return nullptr;
    // The other overloads end up here too. This object is the listener whose distance counts.
    return events->emplace_back(std::make_shared<ShakeEvent>(std::move(data), Object()));
}

std::shared_ptr<ShakeTransform::ShakeEvent> ShakeTransform::AddShakeEvent(
    std::shared_ptr<const ShakeTransformEventData> data, Vec3 position, float radius) {
    const std::shared_ptr<ShakeEvent> event = AddShakeEvent(std::move(data));
    if (!event) return nullptr;
    event->position = position;
    event->radius = std::max(radius, 0.f);
    event->isPositional = radius > 0;
    return event;
}

static std::shared_ptr<ShakeTransformEventData> MakeEvent(float amplitude, float frequency, float duration, Curve blend,
                                                          ShakeTarget target) {
    const auto data = std::make_shared<ShakeTransformEventData>();
    data->Init(amplitude, frequency, duration, std::move(blend), target);
    return data;
}

std::shared_ptr<ShakeTransform::ShakeEvent> ShakeTransform::AddShakeEvent(float amplitude, float frequency,
                                                                          float duration, Curve blendOverLifetime,
                                                                          Target target) {
    return AddShakeEvent(MakeEvent(amplitude, frequency, duration, std::move(blendOverLifetime), target));
}

std::shared_ptr<ShakeTransform::ShakeEvent> ShakeTransform::AddShakeEvent(float amplitude, float frequency,
                                                                          float duration, Curve blendOverLifetime,
                                                                          Target target, Vec3 position, float radius) {
    return AddShakeEvent(MakeEvent(amplitude, frequency, duration, std::move(blendOverLifetime), target), position,
                         radius);
}

std::shared_ptr<ShakeTransform::ShakeLoop> ShakeTransform::AddShakeLoop(
    std::shared_ptr<const ShakeTransformLoopData> data) {
    if (!data) return nullptr;
    return loops->emplace_back(std::make_shared<ShakeLoop>(std::move(data)));
}

std::shared_ptr<ShakeTransform::ShakeLoop> ShakeTransform::AddShakeLoop(float amplitude, float frequency,
                                                                        Target target) {
    const auto data = std::make_shared<ShakeTransformLoopData>();
    data->Init(amplitude, frequency, target);
    return AddShakeLoop(data);
}

// The pose the object had in the scene is not kept: it rests at zero unless a sequence moves the
// base.
void ShakeTransform::OnStarted() { basePosition = baseRotation = Vec3(0); }

void ShakeTransform::LateUpdateMe() {
    // Starting from the base and not from the current pose keeps the shakes from piling up over
    // the frames.
    Vec3 position = basePosition, rotation = baseRotation;
    const auto add = [&](auto& shake) {
        shake.Update(Time::Delta());
        if (shake.target() != Target::Rotation) position += shake.noise;
        if (shake.target() != Target::Position) rotation += shake.noise;
    };
    for (const auto& event : *events) add(*event);
    // Only after adding, so that an event is still felt in the frame in which it ends.
    std::erase_if(*events, [](const auto& event) { return !event->IsAlive(); });
    for (const auto& loop : *loops) add(*loop);
    Object()->SetLocalPosition(position);
    Object()->SetLocalEulerAngles(rotation);
}

}  // namespace game
