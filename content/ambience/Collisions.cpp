#include "content/ambience/Ambience.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "game/foundation/assets/LayerDatabase.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/foundation/tables/Layers.h"

namespace content {

using engine::Vec3;

static const char* SurfaceOf(const engine::Hit& hit) {
    const engine::SceneObject& object = *hit.Object;
    if (object.Tag() == game::GameConstants::TERRAIN_TAG || object.Tag() == game::GameConstants::BEACH_TAG)
        return "earth";
    return object.Layer() == game::Layers::Prop ? "metal" : "stone";
}

void Collisions::OnLateFrame() {
    constexpr float Least = 6, Middle = 14, Hard = 34;  // m/s that he loses in one frame
    constexpr float Teleported = 600, Reach = 3.5f;     // m/s, metres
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
    const char* force = lost < Middle ? "-soft" : lost < Hard ? "-middle" : "-hard";
    game::AudioPlayer::PlayAudio("impact", std::string(SurfaceOf(hit)) + force, game::AudioHolder::RandomIndex,
                                 hit.Point, engine::Random::Range(0.7f, 0.85f), engine::Random::Range(0.93f, 1.07f), 6,
                                 160);
}

}  // namespace content
