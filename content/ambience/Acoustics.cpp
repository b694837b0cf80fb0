/*
 * Fits the echoes to the place where the main camera is. RoomAt measures with nine rays, and
 * OnLateFrame repeats that every 0.3 s but moves the listener's values a little in each frame, so
 * that a doorway makes no jump.
 */
#include "content/ambience/Ambience.h"
#include "engine/audio/AudioListener.h"
#include "engine/core/Time.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "game/foundation/assets/LayerDatabase.h"

#include <cmath>

namespace content {

using engine::Echoes, engine::Vec3;

/// By the walls that one would see if one turned round, and by whether there is a roof.
static Echoes RoomAt(Vec3 ears) {
    constexpr int Ways = 8;
    constexpr float Reach = 45, Roof = 14;  // metres
    static const engine::LayerMask solid = game::LayerDatabase::GetMask("Camera");
    // A ray that hits nothing counts with its full reach.
    const auto wayTo = [&](Vec3 direction, float reach) {
        const engine::Hit wall = engine::Physics::CastRay(ears, direction, reach, solid, engine::Triggers::Ignored);
        return wall ? wall.Distance : reach;
    };
    float walls = 0, away = 0;
    for (int i = 0; i < Ways; ++i) {
        const float way = wayTo(engine::AngleAxis(360.f / Ways * float(i), engine::Up) * engine::Forward, Reach);
        walls += (way < Reach) / float(Ways);
        away += way / float(Ways);
    }
    // At least five of the eight ways must end at a wall, as 5 / 8 = 0.625. With walls 5 m away
    // all round, the echo lasts 0.5 + 5 * 0.045 = 0.725 s.
    const bool isInside = wayTo(engine::Up, Roof) < Roof && walls > 0.6f;
    return {.Loudness = isInside ? 0.5f : 0.3f * walls, .Seconds = 0.5f + away * 0.045f, .Away = away};
}

void Acoustics::OnLateFrame() {
    constexpr double LooksEvery = 0.3;
    constexpr float Follows = 0.7f;  // seconds
    const engine::Ref<engine::Camera> camera = engine::Camera::Main();
    if (!camera) return;
    if (engine::Time::Now() >= _nextLook) {
        _room = RoomAt(camera->Object()->Position());
        _nextLook = engine::Time::Now() + LooksEvery;
    }
    Echoes& heard = engine::AudioListener::Room;
    // After 0.7 s about 63% of the difference is gone, at any frame rate.
    const float share = 1 - std::exp(-engine::Time::Delta() / Follows);
    heard.Loudness += (_room.Loudness - heard.Loudness) * share;
    heard.Seconds += (_room.Seconds - heard.Seconds) * share;
    heard.Away += (_room.Away - heard.Away) * share;
}

}  // namespace content
