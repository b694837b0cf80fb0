/*
 * Lays out the hero's animation as a graph of states in layers, and ties the game's events to
 * moments in his clips. Small functions wrap clips with calls to `Vyrn_Animator`; others list a
 * layer's states and the conditions for passing between them; `HeroStates` puts the layers
 * together with the parameters that the conditions read. States and parameters are linked by name,
 * so a name changed in one place must change in the others.
 */
#include "content/figures/HeroStates.h"

#include "content/figures/clips/HeroClips.h"
#include "game/hero/body/Vyrn_Animator.h"

namespace content {
namespace {

using namespace engine;

using Raise = game::Vyrn_Animator;

// ---- what the game hears of his clips ----

Clip StepsOf(Clip gait) {
    constexpr float Touch = 0.02f;  // of the cycle: the heel is down
    // Two steps a cycle, half a cycle apart: a gait of length 1 sounds at 0.02 and 0.52. Shares of
    // the length fit walk and run alike.
    return gait.On(gait.Length * Touch, &Raise::Footstep).On(gait.Length * (0.5f + Touch), &Raise::Footstep);
}
Clip Slides() { return hero::SprintStop().On(0.05f, &Raise::FootSlide); }

/// Out of the street he leaves the camera as far behind as out of the air: any farther, and the player loses him.
Clip LeapsUp() {
    return hero::Crouch().On(hero::CrouchLeaps, &Raise::StartFlight).On(hero::CrouchLeaps, &Raise::LoseCamera, 1.f);
}
Clip TakesOff() { return hero::TakeOff().On(hero::TakeOffPushes, &Raise::StartFlight); }
// `side` is -1 for `Turn180_L` and 1 for `Turn180_R`.
Clip TurnsAbout(int side) { return hero::TurnAbout(side).On(hero::TurnPushes, &Raise::UTurnFlightForce); }
Clip HitsWall() { return hero::WallHit().On(hero::WallPushes, &Raise::WallHit_Push); }
Clip Punches(int which) {
    constexpr float DashesAt = 0.05f, HurtsFor = 0.12f;
    // `which` counts from 0, so `Punches(0)` belongs to the state `Punch1`.
    return hero::Punch(which).On(DashesAt, &Raise::MoveToTarget).On(hero::PunchHits, &Raise::Hit, HurtsFor);
}

// ---- the layers, in the order of `game::AnimatorLayers` ----

const Layer Unused{.Name = "unused", .States = {{"Null"}}};

/// Only states tagged as locomotion let the player walk.
Layer OnFoot() {
    // `Y` picks the gait: 0 stands, 1 walks, 2 runs. Above 0.3 it also cuts short a soft landing,
    // a rise or, past 0.4, a sprint stop.
    const Motion walks =
        Along("Y", {{0, hero::Stand()}, {1, StepsOf(hero::Walk())}, {2, StepsOf(hero::Run())}});
    // `HeroLand` and `CrashLand` are split in two to hold him fast until he rises: only the
    // `/rise` half has the locomotion tag. `HeroLand` goes on to it by itself, `CrashLand` waits
    // for `Brake` to end. Out of `Fall` the stricter row stands first: past 0.12 he lands softly,
    // while a shorter fall goes straight to `Locomotion`. No row leads to `Sprint_Stop`,
    // `Turn_InPlace`, `HeroLand` or `CrashLand`; they have to be entered from outside the graph.
    return {
        .Name = "Base",
        .States =
            {
                // name             shows                  tag           then, fade
                {"Locomotion", walks, "Locomotion"},
                {"Sprint_Stop", Slides(), "Locomotion", {"Locomotion", 0.15f}},
                {"Turn_InPlace", hero::TurnInPlace(), "Locomotion", {"Locomotion", 0.15f}},
                {"Fall", hero::FallFreely(), "Locomotion"},
                {"SoftLand", hero::LandSoftly(), "Locomotion", {"Locomotion", 0.12f}},
                {"HeroLand", hero::LandHard(), {}, {"HeroLand/rise", 0.05f}},
                {"HeroLand/rise", hero::Rise(), "Locomotion", {"Locomotion", 0.12f}},  // may walk, not yet take off
                {"CrashLand", hero::Skid()},
                {"CrashLand/rise", hero::Rise(), "Locomotion", {"Locomotion", 0.12f}},
                {"NulliteState", hero::Weakened()},
            },
        .Transitions =
            {
                // from             to                     fade          when
                {"Locomotion", "NulliteState", 0.30f, Is("NulliteState")},
                {"Locomotion", "Fall", 0.25f, !Is("Grounded")},
                {"Sprint_Stop", "Fall", 0.25f, !Is("Grounded")},
                {"Sprint_Stop", "Locomotion", 0.15f, Is("Y") > 0.3f && Past(0.4f)},
                {"Fall", "SoftLand", 0.06f, Is("Grounded") && Past(0.12f)},
                {"Fall", "Locomotion", 0.12f, Is("Grounded")},  // it was a kerb
                {"SoftLand", "Locomotion", 0.12f, Is("Y") > 0.3f},
                {"HeroLand/rise", "Locomotion", 0.12f, Is("Y") > 0.3f},
                {"CrashLand", "CrashLand/rise", 0.10f, !Is("Brake")},
                {"CrashLand/rise", "Locomotion", 0.12f, Is("Y") > 0.3f},
                {"NulliteState", "CrashLand/rise", 0.20f, !Is("NulliteState")},
            },
    };
}

// The way out of `Flight` leads through `Hover`: he gets there once the `Flight` parameter is
// false, and from there `Mode` 0 empties the layer.
Layer InTheAir() {
    // Where two rows can hold at once, the narrower stands first: when `Brake` ends with `Flight`
    // still set he flies on, and the broader row below it makes him hover otherwise. `LandBoost`,
    // both turns, `Fall` and `WallHit` have no row leading in.
    return {
        .Name = "Air",
        .Weight = 0,                                    // whoever lets him fly raises it
        .States = {
            {"Null"},
            {"LandBoost",       LeapsUp(),             {},           {"Flight", 0.15f}},
            {"FlyStart",        TakesOff(),            "Flight",     {"Flight", 0.15f}},
            {"Flight",          hero::Fly(),           "Flight"},
            {"Turn180_L",       TurnsAbout(-1),        "Turn180",    {"Flight", 0.02f}},
            {"Turn180_R",       TurnsAbout(1),         "Turn180",    {"Flight", 0.02f}},
            {"Brake",           hero::Brake(),         "Brake"},
            {"Hover",           hero::Hover()},
            {"Fall",            hero::FallFreely()},
            {"WallHit",         HitsWall(),            {},           {"Hover", 0.25f}},
        },
        .Transitions = {
            {"Flight",          "Brake",               0.12f,        Is("Brake")},
            {"Flight",          "Hover",               0.25f,        !Is("Flight")},
            {"Brake",           "Flight",              0.15f,        !Is("Brake") && Is("Flight")},
            {"Brake",           "Hover",               0.25f,        !Is("Brake")},
            {"Hover",           "FlyStart",            0.08f,        Is("Flight")},
            {"Hover",           "Null",                0.25f,        Is("Mode") == 0},
            {"Fall",            "FlyStart",            0.08f,        Is("Flight")},
            {"Fall",            "Null",                0.10f,        Is("Mode") == 0},
        },
    };
}

Layer Fighting() {
    // A tap starts `Punch1`, and further taps past 0.6 carry on to `Punch2` and `Punch3`; without
    // one, each of these fades to `Null`. `ChargePunch` has no such ending: it stays until a tap
    // brings `Punch3`.
    return {
        .Name = "Attack",
        .States =
            {
                {"Null"},
                {"Punch1", Punches(0), {}, {"Null", 0.20f}},
                {"Punch2", Punches(1), {}, {"Null", 0.20f}},
                {"Punch3", Punches(2), {}, {"Null", 0.20f}},
                {"ChargePunch", hero::ChargePunch(), "ChargePunch"},
                {"Push_Back_Ground", hero::PushedBack(), {}, {"Null", 0.20f}},
                {"Push_Back_Air", hero::Flung(), {}, {"Null", 0.20f}},
                {"HitFly", hero::Flung(), {}, {"Null", 0.20f}},
            },
        .Transitions =
            {
                {"Null", "Punch1", 0.06f, Fired("Attack")},
                {"Punch1", "Punch2", 0.08f, Fired("Attack") && Past(0.6f)},
                {"Punch2", "Punch3", 0.08f, Fired("Attack") && Past(0.6f)},
                {"Punch3", "Null", 0.20f, Fired("Attack") && Past(1)},  // uses up a tap too many
                {"HitFly", "Null", 0.20f, Fired("Attack") && Past(1)},
                {"ChargePunch", "Punch3", 0.04f, Fired("Attack")},
            },
    };
}

/// Somebody in his hands. Whoever lets go of him empties this layer and the next one.
Layer HoldingPeople() {
    // The mask starts at the spine, which leaves the legs to other layers. There are no
    // transitions, so a hold stays until it is replaced; only the two `_Kill` states end by
    // themselves.
    return {
        .Name = "RightArm",
        .Mask = MaskFrom(HumanBone::Spine),
        .States = {
            {"Null"},
            {"Lift_NPC_G",      hero::CarryInArms()},
            {"Lift_NPC_E",      hero::HoldUp()},
            {"Lift_NPC_Grab",   hero::HoldUp()},
            {"Lift_NPC_G_Kill", hero::Squeeze(),       {},           {"Null", 0.20f}},
            {"Lift_NPC_E_Kill", hero::Squeeze(),       {},           {"Null", 0.20f}},
        },
    };
}

Layer HoldingCars() {
    // Holds stay here too: `CarLift` lasts until another state is entered, while `CarLift_End` and
    // `CarUnlift` fade to `Null`.
    return {
        .Name = "BothArms",
        .Mask = MaskFrom(HumanBone::Spine),
        .States = {
            {"Null"},
            {"CarryAdd",        hero::CarryInArms()},
            {"GrabAdd"},                                // his left hand stays free
            {"CarLift",         hero::LiftCar()},
            {"CarLift_End",     hero::ThrowCar(),      {},           {"Null", 0.20f}},
            {"CarUnlift",       hero::PutCarDown(),    {},           {"Null", 0.20f}},
        },
    };
}

Layer OneShots() {
    // Additive, so a jolt is laid over what the other layers show. `CarLift` and `CarLift_End` are
    // also states of `BothArms`: a name tells a state apart only within its layer.
    Layer layer{.Name = "OneShotAdditive", .Kind = LayerKind::Additive, .States = {{"Null"}}};
    for (const std::string_view jolt :
         {"LandAdd", "PropHit", "LaserStart", "CarLift", "CarLift_End", "CarLift_Impact", "SmashNPCGround"})
        layer.States.push_back({jolt, hero::Shudder(), {}, {"Null", 0.10f}});
    return layer;
}

}  // namespace

std::shared_ptr<const StateGraph> HeroStates() {
    using enum ParameterKind;
    // Built at the first call and shared by later ones, hence const. `Grounded` begins as 1, or
    // `Locomotion` would pass to `Fall` at the start. The three unused layers hold places 5 to 7,
    // counted from 0, which keeps `OneShots` at 8 and `Dead` at 9. `LoseControl` has no way back
    // to `Null` in the graph.
    static const auto states = std::make_shared<const StateGraph>(StateGraph{
        .Parameters = {{"Lean"},
                       {"Yaw"},
                       {"X"},
                       {"Y"},
                       {"BrakeVelocity"},
                       {"Mode", Int},
                       {"Brake", Bool},
                       {"Flight", Bool},
                       {"Grounded", Bool, 1},
                       {"NulliteState", Bool},
                       {"GroundSmash", Bool},
                       {"Attack", Trigger}},
        .Layers = {OnFoot(),
                   InTheAir(),
                   Fighting(),
                   HoldingPeople(),
                   HoldingCars(),
                   Unused,
                   Unused,
                   Unused,
                   OneShots(),
                   {.Name = "Dead", .States = {{"Null"}, {"LoseControl", hero::LoseControl()}}}},
    });
    return states;
}

}  // namespace content
