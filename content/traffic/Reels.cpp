/*
 * Shows that a vehicle was struck without touching its course. OnStarted keeps the resting
 * rotation of the shell and listens for punches; TakeBlow then adds smoke, sparks, sounds and a
 * loose panel, and starts Heel, which swings the shell and not the object itself. Shell must be
 * set before the start.
 */
#include "content/traffic/Reels.h"

#include "content/effects/Effects.h"
#include "content/modelling/Assembly.h"
#include "content/modelling/Inks.h"
#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/physics/RigidBody.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/traffic/GenericVehicleVisual.h"

#include <cmath>

namespace content {

using namespace engine;

void Reels::OnStarted() {
    _upright = Shell->LocalRotation();
    Object()->Get<game::GenericVehicleVisual>()->OnPunched.Add(this, &Reels::TakeBlow);
}

void Reels::TakeBlow(Vec3 way) {
    constexpr float Smokes = 9, Near = 12, Far = 220;  // seconds, metres
    const Vec3 here = Object()->Position();
    // The smoke hangs on the shell, so it flies along and heels with it.
    const Ref<SceneObject> smoke = Instantiate(Effect("smoke trail"), Shell);
    smoke->SetLocalPosition({0, 1, 0});
    Destroy(smoke, Smokes);
    Destroy(Instantiate(Effect("power sparks"), Pose{here, LookRotation(way)}), 2);
    LosePiece(way);
    const char* const who = Random::Value() < 0.5f ? "scream-man" : "scream-woman";
    game::AudioPlayer::PlayAudio({"people", who}, here, 1, 1, Near, Far);
    game::AudioPlayer::PlayAudio({"destruction", "metal"}, here, 1, Random::Range(0.7f, 0.9f), Near, Far);
    StartRoutine(_heels, Heel(glm::dot(way, Object()->Right()) < 0 ? 1.f : -1.f));
}

/// A panel of its hull.
void Reels::LosePiece(Vec3 way) const {
    constexpr float Falls = 6, Speed = 9, Spin = 8;  // seconds, m/s, radians a second
    static const modelling::Surfaces surfaces("panel");
    // The panel is modelled once, at the first blow, and copied afterwards.
    static const Ref<SceneObject> panel = [] {
        modelling::Model model;
        model += modelling::Box({1.5f, 0.08f, 1.1f}, modelling::Ink(0xE4E2DC, modelling::Finish::Coat));
        const Ref<SceneObject> made = NewTemplate("panel");
        modelling::Assemble(model, surfaces, made.Raw());
        made->Add<RigidBody>()->Mass = 20;
        return made;
    }();
    const Ref<SceneObject> piece = Instantiate(panel, Pose{Object()->Position() + Up * 2.f, Random::Rotation()});
    const auto body = piece->Get<RigidBody>();
    // The speed of the vehicle is added, or the panel would seem to shoot backwards from a fast
    // one.
    body->SetVelocity(Object()->Get<RigidBody>()->Velocity() + (way + Up) * Speed);
    body->AddTorque(Normalised(Random::InSphere()) * Spin, Push::VelocityChange);
    Destroy(piece, Falls);
}

Routine Reels::Heel(float side) {
    constexpr float Lasts = 3.5f, Swings = 4.2f, Calms = 1.1f;  // seconds; radians and share a second
    for (float t = 0; t < Lasts; t += Time::Delta()) {
        // A swing that dies away: with 35 degrees it reaches about 24 after 0.3 s, and less than
        // one is left after 3.5 s.
        const float angle = Most * std::sin(t * Swings) * std::exp(-t * Calms);
        Shell->SetLocalRotation(_upright * FromEuler(angle * 0.25f, 0, angle * side));
        co_await NextFrame();
    }
    // Takes away that last remainder, so that blows don't add up to a lasting tilt.
    Shell->SetLocalRotation(_upright);
}

}  // namespace content
