/*
 * Builds the hero's animation graph once and hands the same read-only graph to whoever asks. The
 * functions at the top hang events on clips, so that methods of `Vyrn_Animator` are called at set
 * moments of a movement. The layer functions put these clips into states, each with an optional
 * tag and a state to follow, and join them by transitions that test parameters such as "Grounded",
 * "Flight" and "Attack". `HeroStates` lists those parameters and sets the layers in their fixed
 * order.
 */
#include "content/hero/HeroStates.h"

#include "content/hero/clips/Blows.h"
#include "content/hero/clips/Feats.h"
#include "content/hero/clips/HeroClips.h"
#include "game/hero/body/Vyrn_Animator.h"

namespace content {
namespace {

using namespace engine;

using Raise = game::Vyrn_Animator;

// ---- what the game hears of his clips ----

Clip StepsOf(Clip gait) {
    // As a share of the cycle it fits walk and run alike, whatever their lengths. In a cycle of
    // one second the feet would sound at 0.02 and 0.52 s.
    constexpr float Touch = 0.02f;  // of the cycle: the heel is down
    return gait.On(gait.Length * Touch, &Raise::Footstep).On(gait.Length * (0.5f + Touch), &Raise::Footstep);
}
/// `Vyrn_Locomotion` begins it a tenth of a second in: what came before that would not be heard.
Clip Slides() { return hero::SprintStop().On(0.12f, &Raise::FootSlide); }

/// Out of the street he leaves the camera as far behind as out of the air: any farther, and the player loses him.
Clip LeapsUp() {
    return hero::Crouch().On(hero::CrouchLeaps, &Raise::StartFlight).On(hero::CrouchLeaps, &Raise::LoseCamera, 1.f);
}
// Flight starts with the push, not with the state, so what comes before `TakeOffPushes` is still
// only preparation.
Clip TakesOff() { return hero::TakeOff().On(hero::TakeOffPushes, &Raise::StartFlight); }
Clip TurnsAbout(int side) { return hero::TurnAbout(side).On(hero::TurnPushes, &Raise::UTurnFlightForce); }
Clip HitsWall() { return feats::SlamsIntoWall().On(14 * hero::f, &Raise::WallHit_Push); }
Clip BurstsFree() {
    return feats::BreaksFree()
        .On(feats::BreaksFreeAt, &Raise::Generic_SonicFX)
        .On(feats::BreaksFreeAt, &Raise::WindBlast, 0.f);
}
/// The fist hurts a little before and after the moment that it is there: whoever runs into it is hit as well.
Clip Strikes(hero::Blow blow, bool inAir = false) {
    // The times depend on the blow alone: in the air the clip differs, but dash and hit stay where
    // they are on the ground. The hit begins one `hero::f` before `Hits` and is given four, so it
    // reaches three beyond it.
    const hero::BlowTimes& times = hero::TimesOf(blow);
    return hero::Strike(blow, inAir)
        .On(times.Dashes, &Raise::MoveToTarget)
        .On(times.Hits - hero::f, &Raise::Hit, 4 * hero::f);
}
// Begins as early as a plain blow but is given twice as long, so it reaches seven `hero::f` beyond
// the hit.
Clip Releases() { return hero::ChargedBlow().On(hero::ChargedHits - hero::f, &Raise::Hit, 8 * hero::f); }

// ---- the layers, in the order of `game::AnimatorLayers` ----

const Layer Unused{.Name = "unused", .States = {{"Null"}}};

/// Only states tagged as locomotion let the player walk.
Layer OnFoot() {
    // "Y" leads from standing at 0 through walking at 1 to running at 2; only the last two have
    // footsteps. Below, order counts among the transitions out of one state: "Fall" tries
    // "SoftLand" first, which needs 0.12 of the clip to be over, and only a shorter fall goes
    // straight to "Locomotion". The other way round, "SoftLand" would never be reached from there.
    // "HeroLand", "CrashLand" and "NulliteState" have no tag, so he stands rooted until they pass
    // into a state that has one.
    const Motion walks = Along("Y", {{0, hero::Stand()}, {1, StepsOf(hero::Walk())}, {2, StepsOf(hero::Run())}});
    return {
        .Name = "Base",
        .States =
            {
                // name             shows                  tag           then, fade
                {"Locomotion", walks, "Locomotion"},
                {"Sprint_Stop", Slides(), "Locomotion", {"Locomotion", 0.15f}},
                {"Run_Stop", hero::RunStop(), "Locomotion", {"Locomotion", 0.18f}},
                {"Turn_InPlace", hero::TurnInPlace(), "Locomotion", {"Locomotion", 0.15f}},
                {"Fall", hero::FallFreely(), "Locomotion"},
                {"SoftLand", hero::LandSoftly(), "Locomotion", {"Locomotion", 0.12f}},
                {"HeroLand", hero::LandHard(), {}, {"HeroLand/rise", 0.05f}},
                {"HeroLand/rise", hero::Rise(), "Locomotion", {"Locomotion", 0.12f}},  // may walk, not yet take off
                {"CrashLand", hero::Skid()},
                {"CrashLand/rise", hero::Rise(), "Locomotion", {"Locomotion", 0.12f}},
                {"NulliteState", feats::Trapped()},
                {"BreaksFree", BurstsFree(), "Locomotion", {"Locomotion", 0.15f}},
            },
        .Transitions =
            {
                // from             to                     fade          when
                {"Locomotion", "NulliteState", 0.30f, Is("NulliteState")},
                {"Locomotion", "Fall", 0.25f, !Is("Grounded")},
                {"Sprint_Stop", "Fall", 0.25f, !Is("Grounded")},
                {"Run_Stop", "Fall", 0.25f, !Is("Grounded")},
                {"Run_Stop", "Locomotion", 0.12f, Is("Y") > 0.8f && Past(0.3f)},
                {"Sprint_Stop", "Locomotion", 0.15f, Is("Y") > 0.3f && Past(0.4f)},
                {"Fall", "NulliteState", 0.15f, Is("NulliteState")},
                {"SoftLand", "NulliteState", 0.15f, Is("NulliteState")},
                {"Fall", "SoftLand", 0.06f, Is("Grounded") && Past(0.12f)},
                {"Fall", "Locomotion", 0.12f, Is("Grounded")},  // it was a kerb
                {"SoftLand", "Locomotion", 0.12f, Is("Y") > 0.3f},
                {"HeroLand/rise", "Locomotion", 0.12f, Is("Y") > 0.3f},
                {"CrashLand", "Fall", 0.20f, !Is("Grounded")},
                {"CrashLand/rise", "Fall", 0.20f, !Is("Grounded")},
                {"CrashLand", "CrashLand/rise", 0.10f, !Is("Brake")},
                {"CrashLand/rise", "Locomotion", 0.12f, Is("Y") > 0.3f},
                {"NulliteState", "BreaksFree", 0.06f, !Is("NulliteState")},
                {"BreaksFree", "Locomotion", 0.15f, Is("Y") > 0.3f && Past(0.7f)},
            },
    };
}

Layer InTheAir() {
    // "Mode" 1 wakes the layer from "Null" into "Hover", and "Mode" 0 sends it back, but only from
    // "Hover" or "Fall". If "Flight" and "Mode" are both cleared in full flight, he therefore
    // passes through "Hover" on the way to "Null". Out of "Brake" the narrower test comes first:
    // with "Flight" still set he flies on, otherwise he hovers. No transition leads to
    // "LandBoost", the two turns or "WallHit", so they have to be started by name.
    return {
        // clang-format off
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
            {"WallHit",         HitsWall(),            {},           {"Hover", 0.20f}},
        },
        .Transitions = {
            {"Null",            "Hover",               0.25f,        Is("Mode") == 1},
            {"Flight",          "Brake",               0.12f,        Is("Brake")},
            {"Flight",          "Hover",               0.25f,        !Is("Flight")},
            {"Brake",           "Flight",              0.15f,        !Is("Brake") && Is("Flight")},
            {"Brake",           "Hover",               0.25f,        !Is("Brake")},
            {"Hover",           "FlyStart",            0.08f,        Is("Flight")},
            {"Hover",           "Null",                0.25f,        Is("Mode") == 0},
            {"Fall",            "FlyStart",            0.08f,        Is("Flight")},
            {"Fall",            "Null",                0.10f,        Is("Mode") == 0},
        },
        // clang-format on
    };
}

/// Four blows on the ground, of which the last throws the other one up; four in the air, of which the last throws him
/// down. A tap is remembered until the next blow may begin.
Layer Fighting() {
    using enum hero::Blow;
    // `Past` takes a share of the clip, hence the division: a blow of 0.6 s that opens at 0.3 s
    // would give 0.5.
    const auto opens = [](hero::Blow blow) { return Past(hero::TimesOf(blow).Opens / hero::TimesOf(blow).Length); };
    // Blows run into each other with a short fade; the longer one is for letting the arms sink
    // when no further tap comes.
    constexpr float Flows = 0.05f, Ends = 0.22f;
    // From "Null", "Punch1" is tried before "AirPunch1", which has no test of its own for the air.
    // After that the ground is not asked about again until "Punch4", so a row begun on the ground
    // keeps its ground blows. If he is off the ground by then, "AirPunch1" may follow as soon as
    // the blow opens; on the ground "Punch1" has to wait for 0.85 of the clip. "ChargePunch" has
    // nothing to follow it and is held until "Attack" fires.
    return {
        .Name = "Attack",
        .States =
            {
                {"Null"},
                {"Punch1", Strikes(Cross), {}, {"Null", Ends}},
                {"Punch2", Strikes(Hook), {}, {"Null", Ends}},
                {"Punch3", Strikes(BackFist), {}, {"Null", Ends}},
                {"Punch4", Strikes(Uppercut), "HeavyPunch", {"Null", Ends}},
                {"AirPunch1", Strikes(Cross, true), {}, {"Null", Ends}},
                {"AirPunch2", Strikes(Hook, true), {}, {"Null", Ends}},
                {"AirPunch3", Strikes(BackFist, true), {}, {"Null", Ends}},
                {"AirPunch4", Strikes(Hammer, true), "HeavyPunch", {"Null", Ends}},
                {"ChargePunch", hero::DrawBack(), "ChargePunch"},
                {"ChargedBlow", Releases(), {}, {"Null", Ends}},
                {"Push_Back_Ground", feats::Skids(), {}, {"Null", Ends}},
                {"Push_Back_Air", feats::ThrownBack(), {}, {"Null", Ends}},
                {"HitFly", feats::Tumbles(), {}, {"Null", Ends}},
                {"HUG_NPC_G1", feats::Hug(), "Interaction", {"Null", Ends}},
                {"CARRY_NPC_G1", feats::TakesInArms(), "Interaction", {"Null", Ends}},
                {"NPC_Smash", feats::Slam(), "Interaction", {"Null", Ends}},
            },
        .Transitions =
            {
                {"Null", "Punch1", 0.04f, Fired("Attack") && Is("Grounded")},
                {"Null", "AirPunch1", 0.04f, Fired("Attack")},
                {"Punch1", "Punch2", Flows, Fired("Attack") && opens(Cross)},
                {"Punch2", "Punch3", Flows, Fired("Attack") && opens(Hook)},
                {"Punch3", "Punch4", Flows, Fired("Attack") && opens(BackFist)},
                {"Punch4", "AirPunch1", Flows, Fired("Attack") && opens(Uppercut) && !Is("Grounded")},
                {"Punch4", "Punch1", 0.10f, Fired("Attack") && Past(0.85f)},
                {"AirPunch1", "AirPunch2", Flows, Fired("Attack") && opens(Cross)},
                {"AirPunch2", "AirPunch3", Flows, Fired("Attack") && opens(Hook)},
                {"AirPunch3", "AirPunch4", Flows, Fired("Attack") && opens(BackFist)},
                {"AirPunch4", "AirPunch1", 0.10f, Fired("Attack") && Past(0.85f)},
                {"HitFly", "Null", 0.20f, Fired("Attack") && Past(1)},
                {"ChargePunch", "ChargedBlow", 0.03f, Fired("Attack")},
            },
    };
}

/// Somebody in his hands. Whoever lets go of him empties this layer and the next one.
Layer HoldingPeople() {
    // The mask leaves his legs to the layers before this one, so he can walk or fly with somebody
    // in his hands. There are no transitions: the states that catch and grab pass into their
    // "/holds", which stay until another state is played, while the two kills return to "Null" by
    // themselves.
    return {
        // clang-format off
        .Name = "RightArm",
        .Mask = MaskFrom(HumanBone::Spine),
        .States = {
            {"Null"},
            {"Lift_NPC_G",      feats::Catch(),        {},           {"Lift_NPC_G/holds", 0.10f}},
            {"Lift_NPC_G/holds", feats::Cradle()},
            {"Lift_NPC_E",      feats::Grab(),         {},           {"Lift_NPC_E/holds", 0.10f}},
            {"Lift_NPC_E/holds", feats::Hold()},
            {"Lift_NPC_Grab",   feats::Hold()},
            {"Lift_NPC_G_Kill", feats::Finish(),       {},           {"Null", 0.20f}},
            {"Lift_NPC_E_Kill", feats::Finish(),       {},           {"Null", 0.20f}},
        },
    };
}

Layer HoldingCars() {
    // "CarLift" and "CarLift_End" are names in the additive layer too, where they show the weight
    // of the car in his body. Whoever plays them has to say which layer is meant.
    return {
        .Name = "BothArms",
        .Mask = MaskFrom(HumanBone::Spine),
        .States = {
            {"Null"},
            {"CarryAdd",        feats::Cradle()},
            {"CarryAdd/tightens", feats::Squeeze()},
            {"GrabAdd"},                                // his left hand stays free
            {"CarLift",         feats::HeaveCar(),     {},           {"CarLift/holds", 0.10f}},
            {"CarLift/holds",   feats::HoldCar()},
            {"CarLift_End",     feats::HurlCar(),      {},           {"Null", 0.20f}},
            {"CarUnlift",       feats::SetCarDown(),   {},           {"Null", 0.20f}},
        },
    };
}

/// What movements add to whatever else he does. The rules play those of cars at half weight.
Layer OneShots() {
    // Without a mask these reach the whole body. Most fade back to "Null", but "LaserStart" and
    // "SmashNPCGround" have nothing to follow them and must be ended by whoever started them.
    return {
        .Name = "OneShotAdditive",
        .Kind = LayerKind::Additive,
        .States = {
            {"Null"},
            {"LandAdd",         hero::Shudder(),       {},           {"Null", 0.10f}},
            {"PropHit",         feats::Jolt(),         {},           {"Null", 0.10f}},
            {"LaserStart",      feats::Beam()},
            {"CarLift",         feats::HeaveCarWeight(), {},         {"Null", 0.10f}},
            {"CarLift_Impact",  feats::CarArrives(),   {},           {"Null", 0.10f}},
            {"CarLift_End",     feats::HurlCarWeight(), {},          {"Null", 0.10f}},
            {"SmashNPCGround",  feats::SmashDown()},
        },
        // clang-format on
    };
}

}  // namespace

std::shared_ptr<const StateGraph> HeroStates() {
    using enum ParameterKind;
    // Made on the first call and shared from then on; being const, it can't hold what changes
    // during play. "Grounded" starts at 1, or "Locomotion" would go to "Fall" at once. The three
    // unused layers keep the places 5 to 7, so that the additive layer stays at 8 and "Dead" at 9,
    // counted from 0. Whoever adds or removes a layer has to change `game::AnimatorLayers` with
    // it.
    static const auto states = std::make_shared<const StateGraph>(StateGraph{
        .Parameters = {{"Lean"},
                       {"Yaw"},
                       {"X"},
                       {"Y"},
                       {"BrakeVelocity"},
                       {"Target"},
                       {"TargetUp"},
                       {"TargetAside"},
                       {"Charge"},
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
