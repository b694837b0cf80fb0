/*
 * Turns the health left in a helicopter's PropDestruction into what one sees and hears. OnFrame
 * compares the share that is left with the table of wounds, lets Show attach the effects that are
 * due, throws freight, and rocks the model harder the less is left.
 */
#include "content/chases/Wears.h"

#include "content/chases/Freight.h"
#include "content/chases/Loudspeaker.h"
#include "content/effects/Effects.h"
#include "content/texts/Texts.h"
#include "engine/core/Time.h"
#include "game/destruction/PropDestruction.h"
#include "game/foundation/sound/AudioPlayer.h"

#include <cmath>

namespace content {

using namespace engine;

namespace {

constexpr Vec3 Engine{0, 4, -1.5f}, Tail{0, 3, -7}, Cabin{0.8f, 2, 1.5f};

/// What one sees of it from that share on.
constexpr struct {
    float Left;
    const char* Effect;
    Vec3 At;
    float Size;
} Wounds[] = {{0.8f, "smoke trail", Engine, 1.5f},
              {0.55f, "fire", Engine, 1.7f},
              {0.3f, "fire", Tail, 1.5f},
              {0.3f, "smoke trail", Tail, 2},
              {0.15f, "fire", Cabin, 1.8f}};

}  // namespace

void Wears::OnStarted() {
    _bar.Name = Say("boss/helicopter");
    _bar.Preset = {"hud", "boss", 0};
    _bar.Create(this);
    _was = Object()->Position();
}

void Wears::OnFrame() {
    constexpr float Reels = 11, Often = 5;  // degrees, radians a second
    if (Time::Delta() <= 0) return;
    _velocity = (Object()->Position() - _was) / Time::Delta();
    _was = Object()->Position();
    const auto body = Object()->Get<game::PropDestruction>();
    const float left = body->HealthLeft() / body->Health;
    if (std::exchange(_left, left) != left) _bar.SetFill(left, true);
    // _wounds is the next row to show, so a row comes once, and the table must run from high
    // shares to low ones. One hit from 1 to 0.25 shows four rows in the same frame.
    for (; size_t(_wounds) < std::size(Wounds) && left < Wounds[_wounds].Left; ++_wounds) {
        const auto& wound = Wounds[_wounds];
        Show(wound.Effect, wound.At, wound.Size);
        ThrowFreight({Object()->ToWorld(Cabin), Object()->Rotation()}, _velocity + Object()->Right() * 5.f + Up * 3.f);
        if (_wounds == 1) SayByLoudspeaker("subtitle/chase/not-in", "I'm not in.");
    }
    // At half health it rolls by up to 5.5 degrees and pitches by up to 2.2; unhurt it does not
    // reel.
    const float time = float(Time::Now()) * Often, hurt = 1 - left;
    Copter->SetLocalRotation(FromEuler(0.4f * Reels * hurt * std::sin(0.7f * time), 0, Reels * hurt * std::sin(time)));
}

void Wears::Show(const char* effect, Vec3 at, float size) {
    constexpr float LoudWithin = 30, HeardWithin = 400;  // metres
    // The effect stays as a child and moves along; the blast stands on its own and goes after 3
    // seconds.
    const Ref<SceneObject> shown = Instantiate(Effect(effect), Object());
    shown->SetLocalPosition(at);
    shown->SetLocalScale(size);
    const Vec3 place = Object()->ToWorld(at);
    Destroy(Instantiate(Effect("ember blast"), {place, NoRotation}), 3);
    game::AudioPlayer::PlayAudio("impact", "metal-hard", -1, place, 1, 0.9f, LoudWithin, HeardWithin);
}

}  // namespace content
