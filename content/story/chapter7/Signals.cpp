/*
 * Guides a flier to a far roof in two ways: by short words worked out from his way and speed, and
 * by a yellow star that climbs over the roof. WordFor and HidesBehindTowers answer a question and
 * keep nothing between calls. SendUpStars builds the objects once; after that the routine of Stars
 * runs by itself and places the star anew in each frame. HighFor gives both the star and the test
 * for a hidden star their height, so the two must go on sharing it.
 */
#include "content/story/chapter7/Signals.h"

#include "content/modelling/Assembly.h"
#include "content/props/LampFlare.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/scene/Component.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/tables/Layers.h"
#include "game/hero/VyrnController.h"

#include <algorithm>
#include <cmath>

namespace content {

using engine::Ref, engine::SceneObject, engine::Up, engine::Vec3;

const RadioWord* WordFor(Vec3 way, Vec3 speed) {
    static constexpr RadioWord Left{"left", "Left. Bit more."}, Right{"right", "Right. Bit more."},
        Behind{"behind", "Stop. We're behind you."}, Down{"down", "Down. Gently."};
    constexpr float Above = 120, High = 40, Flies = 12;  // metres, metres, metres a second
    constexpr float Misses = 60, Strays = 0.03f;         // metres, and a share of the way: nobody flies as on a string
    constexpr float Back = 100;                          // degrees
    const Vec3 there = game::X0Z(way), flight = game::X0Z(speed);
    // Nearness is asked first: within 120 metres on the level only height counts, and a way that
    // short would give wild angles. Slow flight is dropped next for the same reason.
    if (glm::length(there) < Above) return way.y < -High ? &Down : nullptr;
    if (glm::length(flight) < Flies) return nullptr;
    const float off = engine::Angle(flight, there);
    if (off > Back) return &Behind;
    const float far = glm::length(there);
    // What counts is how far he would pass the goal on this course. At 1000 metres, 60 + 30 = 90
    // are allowed: 5 degrees off misses by 87 and gets no word, 6 degrees by 105 and gets one.
    if (far * std::sin(engine::Radians(off)) < Misses + Strays * far) return nullptr;
    return glm::cross(flight, there).y > 0 ? &Right : &Left;
}

static float HighFor(float away) {
    // The share takes over beyond 300 metres, where 0.4 * 300 = 120; from 1000 metres away the
    // star climbs to 400.
    constexpr float Low = 120, Steep = 0.4f;  // metres; share of the way: over all roofs before him
    return std::max(Low, Steep * away);
}

bool HidesBehindTowers(Vec3 roof) {
    constexpr float Looks = 500;  // metres
    constexpr engine::LayerMask Towers = 1u << game::Layers::Building;
    const Vec3 eye = engine::Camera::Main()->Object()->Position();
    const Vec3 star = roof + Up * HighFor(engine::Distance(eye, roof));
    return bool(engine::Physics::CastRay(eye, star - eye, Looks, Towers, engine::Triggers::Ignored));
}

namespace {

class Stars : public engine::Component {
public:
    Ref<SceneObject> Light;

private:
    void OnStarted() override { StartRoutine(GoUp()); }

    /// As large from everywhere. Clouds and hills would hide what is really so far away.
    void ShowAt(Vec3 place) {
        constexpr float Reach = 900, Across = 0.022f;  // metres; share of the way
        const Vec3 eye = engine::Camera::Main()->Object()->Position(), way = place - eye;
        // Farther stars are drawn nearer, on the same line of sight. The size grows with the drawn
        // distance, 6.6 at 300 metres and 19.8 at 900, so it fills the same angle.
        const float shown = std::min(glm::length(way), Reach);
        Light->SetPosition(eye + glm::normalize(way) * shown);
        Light->SetRotation(engine::LookRotation(-way));
        Light->SetLocalScale(shown * Across);
    }

    engine::Routine GoUp() {
        constexpr float Rises = 3, Sinks = 10, Falls = 4;  // seconds, metres a second
        constexpr double Between = 2;                      // seconds
        constexpr float Near = 150;                        // metres
        const Vec3 from = Object()->Position();
        const auto away = [from] {
            return engine::Distance(game::VyrnController::Instance()->Object()->Position(), from);
        };
        while (true) {
            co_await engine::Until([=] { return away() > Near; });
            const float high = HighFor(away());
            Light->SetActive(true);
            for (float since = 0; since < Rises + Sinks; since += engine::Time::Delta()) {
                const float left = 1 - std::min(since / Rises, 1.f);  // it slows down, as all that is thrown
                const float sunk = Falls * std::max(since - Rises, 0.f);
                // After 1.5 seconds half the rise is left, and 1 - 0.25 = 75% of the height is
                // reached. At the end it has sunk 40 metres.
                ShowAt(from + Up * (high * (1 - left * left) - sunk));
                co_await engine::NextFrame();
            }
            Light->SetActive(false);
            co_await engine::Seconds(Between);
        }
    }
};

}  // namespace

void SendUpStars(Vec3 from, SceneObject& parent) {
    constexpr modelling::Ink Yellow(0xFFC21A, modelling::Finish::Glow);
    const Ref<SceneObject> all = engine::NewObject("yellow stars", &parent);
    all->SetPosition(from);
    const Ref<SceneObject> light = engine::NewObject("yellow star", all);
    AddSignal({0, 0, 0.6f}, *light);  // before the ball, which would hide it
    modelling::Model ball;
    ball += modelling::Blob({1, 1, 1}, 12, Yellow);
    modelling::Assemble(ball, modelling::Surfaces("a yellow star", "PLACE"), light.Raw());
    light->SetActive(false);
    all->Add<Stars>()->Light = light;
}

}  // namespace content
