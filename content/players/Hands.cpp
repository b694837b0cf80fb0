/*
 * Turns the wishes of a scripted player into mouse movement and key values in the InputFeed. Turn
 * and Tap do a little for the current frame and have to be called again in each one, while Hold
 * and Walk set values that last until they are changed. What is held or walked is remembered, so
 * that Rest can release just that.
 */
#include "content/players/Hands.h"

#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "game/foundation/Controls.h"
#include "game/foundation/helpers/VectorExtensions.h"

#include <algorithm>
#include <cmath>

namespace content {

using namespace engine;
namespace Controls = game::Controls;

void Hands::Turn(Vec3 wanted) {
    _seen.push_back({Time::Now(), wanted});
    while (_seen.size() > 1 && _seen.front().first < Time::Now() - Late) _seen.pop_front();
    wanted = _seen.front().second;

    const auto yaw = [](Vec3 way) { return Degrees(std::atan2(way.x, way.z)); };
    const auto pitch = [](Vec3 way) { return Degrees(std::asin(Normalised(way).y)); };
    const Vec3 now = Camera::Main()->Object()->Forward();
    const float time = float(Time::Now());
    const Vec2 misses = Shakes * Vec2(std::sin(time * 1.7f) + std::sin(time * 2.9f), std::sin(time * 2.3f));
    Vec2 missing = Vec2(DeltaAngle(yaw(now), yaw(wanted)), pitch(wanted) - pitch(now)) + misses;
    constexpr float Behind = 120;  // degrees: there he goes on the way round that he has begun
    // DeltaAngle takes the shorter way, which flips sign when the target passes behind him. If 170
    // degrees were missing and now -170 are, this makes it 190, and he keeps turning the same way
    // instead of swinging back and forth.
    if (std::abs(missing.x) > Behind && missing.x * _turned < 0) missing.x += std::copysign(360.f, _turned);
    _turned = missing.x;
    const Vec2 most = TurnsAtMost * Time::Delta();
    // At 60 frames a second and the defaults, 10 missing degrees give a turn of about 1.2, while
    // 90 would give 10.5 and are cut to 3.2. The share is at most 1, so a long frame can't carry
    // him past the target.
    const Vec2 turn = glm::clamp(missing * std::min(Calm * Time::Delta(), 1.f), -most, most);
    InputFeed::MoveMouse(Input::MousePosition(), turn / Input::MouseDegrees);
}

void Hands::Walk(Vec3 way) {
    const Vec3 ahead = game::X0Z_Normalize(Camera::Main()->Object()->Forward()), right = glm::cross(Up, ahead);
    way = game::X0Z_Normalize(way);
    InputFeed::Set(Controls::MoveX, glm::dot(way, right));
    InputFeed::Set(Controls::MoveY, glm::dot(way, ahead));
    _walks = way != Vec3(0);
}

bool Hands::Holds(Name input) const { return std::ranges::find(_held, input) != _held.end(); }

void Hands::Hold(Name input, bool held) {
    InputFeed::Set(input, held);
    if (held && !Holds(input)) _held.push_back(input);
    if (!held) std::erase(_held, input);
}

void Hands::Tap(Name input) {
    constexpr double Often = 2.5;  // times a second
    // Down for 0.2 seconds, up for 0.2. Real time keeps the rhythm when the game's time slows
    // down.
    Hold(input, std::fmod(Time::UnscaledNow() * Often, 1.) < 0.5);
}

void Hands::Rest() {
    for (const Name input : _held) InputFeed::Set(input, 0);
    _held.clear();
    // Otherwise the next Turn could answer a view from before the rest.
    _seen.clear();
    if (!std::exchange(_walks, false)) return;
    InputFeed::Set(Controls::MoveX, 0);
    InputFeed::Set(Controls::MoveY, 0);
}

}  // namespace content
