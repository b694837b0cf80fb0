/*
 * Lifts things out of the water, lets each hang until the boat has left it behind, and drops it
 * again. Every piece goes through its phases by its own Late and Age: OnFrame counts them, Move
 * places the piece and changes its phase, and Meet stops a hero who flies into it. Boat must be
 * set and the pieces added before Rise, which reads the boat's place and wakes just the pieces it
 * finds.
 */
#include "content/chases/Flotsam.h"

#include "content/effects/Effects.h"
#include "engine/core/Time.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/hero/VyrnController.h"

#include <cmath>

namespace content {

using namespace engine;

static constexpr float Takes = 0.9f;  // seconds until it is up

void Flotsam::Add(const Ref<SceneObject>& piece, Vec3 hangs, float radius) {
    constexpr float Least = 14, Each = 7;  // metres: some fall before whoever follows, others only behind him
    constexpr size_t Kinds = 5;
    // Five distances in turn: 14, 21, 28, 35 and 42 m, then 14 again.
    _pieces->push_back({piece, piece->Pose(), hangs, radius, Least + Each * float(_pieces->size() % Kinds)});
}

void Flotsam::Rise() {
    constexpr float Spreads = 90;  // metres a second
    for (Piece& piece : *_pieces) {
        piece.Now = Phase::Rises;
        // A piece 45 m from the boat waits half a second.
        piece.Late = Distance(piece.Swims.Position, Boat->Position()) / Spreads;
    }
}

void Flotsam::OnFrame() {
    for (Piece& piece : *_pieces) {
        if (!piece.Object || piece.Now == Phase::Swims) continue;
        if ((piece.Late -= Time::Delta()) > 0) continue;
        piece.Age += Time::Delta();
        Move(piece);
        // Move may have destroyed it at the water.
        if (piece.Object) Meet(piece);
    }
}

void Flotsam::Move(Piece& piece) const {
    constexpr float Falls = 22, Swings = 9;  // m/s², degrees
    const auto begin = [&piece](Phase next) { piece.Now = next, piece.Age = 0; };
    const float up = piece.Now == Phase::Rises ? SmoothStep(0, 1, piece.Age / Takes) : 1;
    // 11 m times the square of the seconds: from 8 m up it takes 0.85 s to the water.
    const float fallen = piece.Now == Phase::Falls ? Falls / 2 * piece.Age * piece.Age : 0;
    const float turn = piece.Now == Phase::Rises ? 0 : piece.Age;
    const Vec3 place = piece.Swims.Position + piece.Hangs * up - Up * fallen;
    const Quat leans = FromEuler(Swings * std::sin(turn + piece.Hangs.y), 6 * turn, Swings * up);
    piece.Object->SetPose({place, piece.Swims.Rotation * leans});

    if (piece.Now == Phase::Rises && up >= 1) begin(Phase::Hangs);
    if (piece.Now == Phase::Hangs && IsLeft(piece)) begin(Phase::Falls);
    // The 0.1 m keep a piece that has just begun to rise from counting as fallen in.
    if (place.y >= piece.Swims.Position.y - 0.1f) return;
    game::AudioPlayer::PlayAudio({"hero", "splash"}, place, 1, 0.8f, 12, 250);
    Destroy(Instantiate(Effect("big splash"), {game::SetY(place, piece.Swims.Position.y), NoRotation}), 4);
    Destroy(piece.Object);
}

/// He is out of reach.
bool Flotsam::IsLeft(const Piece& piece) const {
    // Measured along the boat's own z, from where the piece swam and not from where it hangs.
    // Without a boat nothing is left behind, so nothing falls.
    return Boat && Boat->Pose().ToLocal(piece.Swims.Position).z < -piece.Reach;
}

/// It stops him for a moment.
void Flotsam::Meet(Piece& piece) const {
    constexpr float Back = 26;  // m/s
    game::VyrnController& hero = *game::VyrnController::Instance();
    const Vec3 place = piece.Object->ToWorld({0, piece.Radius / 2, 0});
    if (Distance(hero.Object()->Position(), place) > piece.Radius) return;
    hero.SmallHitReaction(-1, "knocked back");
    hero.AddForce(hero.Object()->Forward() * -Back);
    for (const char* effect : {"splinters", "spray"}) Destroy(Instantiate(Effect(effect), {place, NoRotation}), 3);
    Destroy(piece.Object);
}

}  // namespace content
