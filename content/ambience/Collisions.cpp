#include "content/ambience/Ambience.h"
#include "engine/core/Time.h"
#include "engine/physics/Physics.h"
#include "game/foundation/assets/LayerDatabase.h"
#include "game/foundation/sound/CollideSFX.h"

namespace content {

using engine::Vec3;

void Collisions::OnLateFrame() {
    constexpr float Least = 6;                       // m/s that he loses in one frame
    constexpr float Toughness = 2.3f;                // a hit of his is as hard as that of a thing so much slower
    constexpr float Teleported = 600, Reach = 3.5f;  // m/s, metres
    constexpr double Pause = 0.3;
    const float seconds = engine::Time::Delta();
    if (seconds <= 0) return;
    const Vec3 place = Object()->Position(), now = (place - std::exchange(_lastPlace, place)) / seconds;
    const Vec3 before = std::exchange(_velocity, now);
    const float speed = glm::length(before), lost = glm::dot(before - now, before) / std::max(speed, 0.01f);
    if (lost < Least || std::max(speed, glm::length(now)) > Teleported || engine::Time::Now() < _next) return;
    static const engine::LayerMask solid = game::LayerDatabase::GetMask("HeroGround");
    const engine::Hit hit =
        engine::Physics::CastSphere(place, 0.3f, before / speed, Reach, solid, engine::Triggers::Ignored);
    if (!hit) return;  // he only brakes
    _next = engine::Time::Now() + Pause;
    game::CollideSFX::PlayHit(*hit.Object, hit.Point, lost / Toughness);
}

}  // namespace content
