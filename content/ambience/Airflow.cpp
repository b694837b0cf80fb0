/*
 * Lets air be heard along surfaces that something passes at speed. Each late frame takes the speed
 * from the way since the last one and casts rays to both sides and up. The nearest hit sets the
 * volume of a loop, and a surface that newly appears on a side sets off a single sound.
 */
#include "content/ambience/Ambience.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/physics/Physics.h"
#include "engine/scene/SceneObject.h"
#include "game/foundation/assets/LayerDatabase.h"
#include "game/foundation/sound/AudioPlayer.h"

#include <algorithm>
#include <cmath>

namespace content {

using engine::Ref, engine::Vec3;

void Airflow::OnStarted() {
    _walls = engine::NewObject("wind along walls", Object())->Add<engine::AudioSource>();
    _walls->Resource = engine::Resources::Load<engine::Sound>("sounds/air/walls");
    _walls->Loop = true;
    _walls->Volume = 0;
    // Without this the first frame would see a leap from elsewhere.
    _lastPlace = Object()->Position();
}

void Airflow::OnLateFrame() {
    constexpr float Slow = 16, Fast = 90;             // m/s
    constexpr float Reach = 17;                       // metres
    constexpr float Loudest = 0.8f, Settles = 0.12f;  // volume, seconds
    constexpr double Pause = 0.35;
    const float seconds = engine::Time::Delta();
    // The last place is renewed before any return, so a leap is left out once and does not spoil
    // the next frame.
    const Vec3 place = Object()->Position(), way = place - std::exchange(_lastPlace, place);
    if (seconds <= 0) return;
    // At 53 m/s, (53 - 16) / 74 gives a strength of 0.5.
    const float speed = glm::length(way) / seconds, strength = engine::Clamp01((speed - Slow) / (Fast - Slow));
    if (speed > 600) return;  // he was put there
    float nearest = 0;
    if (strength > 0) {
        static const engine::LayerMask solid = game::LayerDatabase::GetMask("Camera");
        const Vec3 ahead = way / glm::length(way);
        // Almost straight up or down, the cross product with Up is close to zero and gives no
        // usable direction.
        const Vec3 aside =
            std::fabs(ahead.y) > 0.97f ? Object()->Right() : glm::normalize(glm::cross(engine::Up, ahead));
        const Vec3 directions[] = {-aside, aside, engine::Up};
        for (size_t i = 0; i < std::size(_sides); ++i) {
            Side& side = _sides[i];
            const engine::Hit wall =
                engine::Physics::CastRay(place, directions[i], Reach, solid, engine::Triggers::Ignored);
            // From 1 at the surface down to 0.2 at full reach, so any hit is above 0.
            side.Nearness = wall ? 1 - 0.8f * wall.Distance / Reach : 0;
            // Falls from 1 to 0 in 0.24 s, and each hit sets it back to 1. So a wall sounds once,
            // and again only after a gap of that length.
            side.Before = std::max(0.f, side.Before - seconds / Settles * 0.5f);
            if (side.Nearness > 0 && side.Before <= 0 && engine::Time::Now() > side.NextPass) {
                const bool isAbove = i == 2;
                const float volume = (0.7f + 0.9f * strength) * side.Nearness;
                const Ref<engine::AudioSource> pass = game::AudioPlayer::PlayAudio(
                    "air", isAbove ? "arch" : "pass", game::AudioHolder::RandomIndex, place + directions[i] * 4.f,
                    volume, 0.8f + 0.35f * strength + engine::Random::Range(0.f, 0.1f), 12, 90);
                if (pass) pass->DopplerLevel = 0;
                side.NextPass = engine::Time::Now() + Pause;
            }
            if (side.Nearness > 0) side.Before = 1;
            nearest = std::max(nearest, side.Nearness);
        }
    }
    const float target = Loudest * strength * nearest;
    _walls->Volume += (target - _walls->Volume) * (1 - std::exp(-seconds / Settles));
    _walls->Pitch = 0.85f + 0.4f * strength;
    const bool isHeard = _walls->Volume > 0.003f;
    // The volume only creeps towards 0, so the loop stops below a threshold; Play and Stop are
    // called on a change alone.
    if (isHeard != _walls->IsPlaying()) isHeard ? _walls->Play() : _walls->Stop();
}

}  // namespace content
