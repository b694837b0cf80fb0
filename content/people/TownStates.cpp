/*
 * Builds the one state graph that the figures' animators share: layers of named states, each state
 * with a clip and, for some, the state that follows it. Many clips read the figure's own Stride
 * and change only part of its pose, so the legs keep walking below a gesture; others, such as
 * sitting at a wheel or crawling, set the whole body themselves. The helpers above the graph pose
 * one act each and return it as Controls, and TownStates wires them to names. Nothing about a
 * single person is stored here: clips get the time and the animator on each sample.
 */
#include "content/people/TownStates.h"

#include "content/figures/clips/Mishaps.h"
#include "content/figures/clips/Posing.h"
#include "content/figures/clips/Standing.h"
#include "content/people/Habits.h"
#include "content/people/Stride.h"
#include "engine/animation/Animator.h"
#include "game/foundation/tables/PedestrianAnimHashes.h"
#include "game/session/GenericEventReceiver.h"

namespace content {
namespace {

using clips::From, clips::Pose;
using engine::Animator, engine::BodyPose, engine::Clip, engine::Controls, engine::HumanBone, engine::Keys,
    engine::MaskFrom;
using enum engine::BodyControl;
using enum engine::SideControl;
using Hashes = game::PedestrianAnimHashes;

// Does not check for a missing Stride: a figure that plays one of the live states must carry one
// on the same object as its Animator.
const Stride& LegsOf(const Animator& figure) { return *figure.Object()->Get<Stride>(); }

/// The clip above the hips, whatever the legs do meanwhile.
Clip OnOwnLegs(const Clip& act) {
    // The mask is the same for all acts, so it is built once, on the first call.
    static const engine::BoneMask above = MaskFrom(HumanBone::Spine);
    // The act is captured by value, since callers pass temporaries that are gone long before the
    // clip is sampled. Its length is kept too, so the fade to the next state comes when the act
    // ends.
    return Clip(act.Length, [act](float t, const Animator& figure) {
        // The live body is solved into bones first, because the mask works on bones and not on
        // controls. Weight 1 then replaces the masked bones wholly, and hips and legs stay as the
        // Stride has them.
        BodyPose pose = engine::Solve(LegsOf(figure).Pose());
        engine::Blend(pose, act.Sample(double(t), figure), 1, above);
        return pose;
    });
}

/// Something that hands do, shown by the live body.
template <class F>
Clip Live(float length, F change) {
    // The change works on a fresh copy of the live controls at each sample, so additions made with
    // Bend do not pile up from frame to frame.
    return Clip(length, [change](float t, const Animator& figure) {
        Controls body = LegsOf(figure).Pose();
        change(body, t, figure);
        return body;
    });
}

/// Winds up behind his head and lets go at 1.5 s.
Controls Throws(Controls c, float t) {
    // The fast part is short: from 1.5 s to 1.62 s the upper arm goes from -165 to -70, 95 degrees
    // in 0.12 s, while the elbow opens from 60 to 14. Moving the 1.5 s key means moving the
    // trunk's key below as well.
    static const Keys arm({0, 0.5f, 1.3f, 1.5f, 1.62f, 2.1f}, {
                                                                  {Keys::R, ArmX, {0, -60, -150, -165, -70, -10}},
                                                                  {Keys::R, ArmZ, {8, 20, 34, 26, 10, 8}},
                                                                  {Keys::R, Elbow, {15, 80, 105, 60, 14, 15}},
                                                              });
    const Controls thrown = arm.At(t);
    // Only these three channels of the right arm are overwritten; the left arm and the legs go on
    // as in the live pose.
    for (const auto control : {ArmX, ArmZ, Elbow}) c.Right[control] = thrown.Right[control];
    // The trunk winds up to 26 degrees at 1.2 s, has come back to about 10 at the release and
    // swings to -26 at 1.65 s. It is at 0 again by 2.1 s, just before the state's 2.2 s are over,
    // so the fade starts from a straight back.
    const float back = engine::Through({{0, 0}, {1.2f, 1}, {1.5f, 0.4f}, {1.65f, -1}, {2.1f, 0}}, t);
    clips::Bend(c, {{TrunkY, 26 * back}, {TrunkX, -10 * back}});
    return c;
}

/// Both hands on the gun, up and down with the hero.
Controls Aims(Controls c, float, const Animator& figure) {
    // One number lifts hands, trunk and neck together. At 0 both hands reach to 0.13; at 1 the
    // right one is at 0.33 and the left at 0.55, which tips the barrel upwards.
    const float up = figure.Get(Hashes::AimOffset);
    for (const int side : {0, 1}) {
        Controls::Limbs& arm = c.Side(side);
        Pose(arm, {{Reach, 1},
                   {ReachFromChest, 1},
                   {ReachX, side ? -0.07f : 0.09f},  // the left one holds the barrel
                   {ReachY, 0.13f + (side ? 0.42f : 0.2f) * up},
                   {ReachZ, side ? 0.46f : 0.22f},
                   {ElbowOut, side ? 20.f : 55.f}});
        clips::Curl(arm, 0.8f);
    }
    clips::Bend(c, {{TrunkX, -24 * up}, {NeckX, -14 * up}});
    return c;
}

/// At a wheel.
Controls Steers(float t) {
    constexpr float Seat = 0.5f, Leg = 0.985f;  // metres
    // Starts from a standing clip and not from the Stride, so what the legs were doing before has
    // no influence on the seat.
    Controls c = clips::Standing(t);
    // MoveY is a share of the leg's length: (0.5 + 0.1) / 0.985 - 1 is about -0.39, so the hips
    // sink by that part of a leg.
    Pose(c, {{MoveX, 0}, {MoveY, (Seat + 0.1f) / Leg - 1}, {HipsX, -8}, {TrunkX, 12}});
    for (const int side : {0, 1}) {
        Pose(c.Side(side), {{Planted, 1}, {StepZ, 0.42f}, {StepX, 0.04f}});
        Pose(c.Side(side),
             {{Reach, 1}, {ReachFromChest, 1}, {ReachX, 0.14f}, {ReachY, -0.12f}, {ReachZ, 0.42f}, {ElbowOut, 35}});
        clips::Curl(c.Side(side), 0.8f);
    }
    return c;
}

/// Back, with both arms round his neck.
Controls Hugs(float t) {
    Controls c = clips::Standing(t);
    Pose(c, {{HipsX, 6}, {TrunkX, 4}, {NeckZ, -16}, {NeckY, 14}, {NeckX, -4}});
    for (const int side : {0, 1}) {
        Controls::Limbs& arm = c.Side(side);
        Pose(arm, {{Reach, 1}, {ReachFromChest, 1}, {ElbowOut, 60}});
        // The two hands differ by 0.06 in height so that they do not end up in the same place.
        Pose(arm, {{ReachX, 0.04f}, {ReachY, side ? 0.16f : 0.10f}, {ReachZ, 0.46f}});
    }
    return c;
}

/// On his elbows; what is left of his legs trails.
Controls Crawls(float t) {
    Controls c;
    // The divisor is also the length given to this clip in the graph; change both together or the
    // crawl jumps where it repeats.
    const float pull = engine::Sine(t / 1.3f);
    Pose(c, {{MoveY, -0.80f}, {HipsX, 84}, {HipsZ, 4 * pull}, {TrunkX, -18}, {TrunkZ, 6 * pull}, {NeckX, -44}});
    for (const int side : {0, 1}) {
        // The sign flips for the left arm, so the two take turns. With pull at 1 the right upper
        // arm is at -148 and its elbow at 96, the left ones at -92 and 60.
        const float mine = side ? -pull : pull;
        Pose(c.Side(side), {{ArmX, -120 - 28 * mine}, {ArmZ, 24}, {Elbow, 78 + 18 * mine}, {Knee, 4}});
    }
    return c;
}

Clip Falls(From from) { return clips::LieDown(from).Once(); }

}  // namespace

// Built on the first call and constant from then on. State names are what callers ask for, and a
// follow-up must name a state of the same layer, as "Crawls" does in "Body".
const std::shared_ptr<const engine::StateGraph>& TownStates() {
    using namespace clips;
    // The empty change shows the live body as it is. Its length of 1 has no effect on the pose,
    // which depends on the Stride alone.
    static const auto Walk = Live(1, [](Controls&, float, const Animator&) {});
    static const auto graph = std::make_shared<const engine::StateGraph>(engine::StateGraph{
        .Parameters = {{"State"}, {"X"}, {"Y"}, {Hashes::AimOffset}, {Hashes::LayerMode}, {Hashes::RunMode}},
        // clang-format off
        .Layers = {
            {.Name = "Body",
             .States = {
                 // name            shows                               tag         then, fade
                 {"Locomotion",     Walk},
                 {"Photo",          Live(4.5f, [](Controls& c, float t, const Animator&) { Show(Habit::Photograph, c, t); })
                                        .On(1.6f, &game::GenericEventReceiver::OnlyPed_Photo)
                                        .On(3.2f, &game::GenericEventReceiver::OnlyPed_Photo),
                                                                        "Reaction", {"Locomotion", 0.4f}},
                 {"Throw",          Live(2.2f, [](Controls& c, float t, const Animator&) { c = Throws(c, t); }),
                                                                        "Reaction", {"Locomotion", 0.3f}},
                 {"Scared",         Live(1.1f, [](Controls& c, float t, const Animator&) { Show(Habit::Cover, c, t); }),
                                                                        "Reaction", {"Locomotion", 0.4f}},
                 {"Scared1",        OnOwnLegs(Scared(0)),               "Reaction", {"Locomotion", 0.5f}},
                 {"Scared2",        OnOwnLegs(Scared(1)),               "Reaction", {"Locomotion", 0.5f}},
                 {"Boo1",           OnOwnLegs(Boo(0)),                  "Reaction", {"Locomotion", 0.4f}},
                 {"Boo2",           OnOwnLegs(Boo(1)),                  "Reaction", {"Locomotion", 0.4f}},
                 {"Boo3",           OnOwnLegs(Boo(2)),                  "Reaction", {"Locomotion", 0.4f}},
                 {"Cheer1",         OnOwnLegs(Cheer(0)),                "Reaction", {"Locomotion", 0.4f}},
                 {"Cheer2",         OnOwnLegs(Cheer(1)),                "Reaction", {"Locomotion", 0.4f}},
                 {"Cheer3",         OnOwnLegs(Cheer(2)),                "Reaction", {"Locomotion", 0.4f}},
                 {"Stumble1",       OnOwnLegs(Stumble(0)),              {},         {"Locomotion", 0.3f}},
                 {"Stumble2",       OnOwnLegs(Stumble(1)),              {},         {"Locomotion", 0.3f}},
                 {"LegsGone_Front", Falls(From::Back),                  {},         {"Crawls", 0.4f}},
                 {"LegsGone_Back",  Falls(From::Back),                  {},         {"Crawls", 0.4f}},
                 {"Crawls",         Clip(1.3f, Crawls)},
             }},
            {.Name = "Upper", .Mask = MaskFrom(HumanBone::Spine), .Weight = 0,
             .States = {{"Aims", Live(1, [](Controls& c, float t, const Animator& figure) { c = Aims(c, t, figure); })}}},
            {.Name = "Hold", .Weight = 0, .States = {{"Null"}}},  // the live body knows what is in its hands
            {.Name = "Bump",
             .States = {{"Null"},
                        {"Bump_S_Front", OnOwnLegs(clips::Bump(From::Front, false)), {}, {"Null", 0.25f}},
                        {"Bump_S_Back",  OnOwnLegs(clips::Bump(From::Back, false)),  {}, {"Null", 0.25f}},
                        {"Bump_S_Left",  OnOwnLegs(clips::Bump(From::Left, false)),  {}, {"Null", 0.25f}},
                        {"Bump_S_Right", OnOwnLegs(clips::Bump(From::Right, false)), {}, {"Null", 0.25f}},
                        {"Bump_H_Front", OnOwnLegs(clips::Bump(From::Front, true)),  {}, {"Null", 0.3f}},
                        {"Bump_H_Back",  OnOwnLegs(clips::Bump(From::Back, true)),   {}, {"Null", 0.3f}},
                        {"Bump_H_Left",  OnOwnLegs(clips::Bump(From::Left, true)),   {}, {"Null", 0.3f}},
                        {"Bump_H_Right", OnOwnLegs(clips::Bump(From::Right, true)),  {}, {"Null", 0.3f}}}},
            {.Name = "Override", .Weight = 0,
             .States = {{"Null"},
                        {"RagdollFall",     Falling()},
                        {"Stuck",           PinnedDown()},
                        {"StandF",          StandUp(From::Back), {}, {"Null", 0.3f}},
                        {"StruggleSwim",    TreadingWater().On(0.1f, &game::GenericEventReceiver::OnlyPed_Swims)
                                                           .On(0.85f, &game::GenericEventReceiver::OnlyPed_Swims)},
                        {"WalkTo",          Walk},
                        {"Sits",            Clip(8, Steers)},
                        {"HUG_NPC_G1",      Clip(3.2f, Hugs)},
                        {"CARRY_NPC_G1",    CarriedInArms()},
                        {"Lift_NPC_G",      CarriedInArms()},
                        {"Lift_NPC_E",      Carried()},
                        {"Lift_NPC_Grab",   Carried()},
                        {"Lift_NPC_G_Kill", CarriedInArms()},
                        {"Lift_NPC_E_Kill", Carried()},
                        {"NPC_Smash",       Carried()},
                        {"Dragged",         Dragged()}}},
            {.Name = "Additive", .Kind = engine::LayerKind::Additive, .Weight = 0,
             .States = {{"Null"},
                        {"Shoot", Clip(0.12f, [](float t) {
                             // Starts from empty controls and not from the live body: the layer is
                             // additive, so the clip may hold only the kick itself.
                             Controls c;
                             // Dies away fast: 1 at the shot, about 0.25 after 0.05 s and 0.03 at
                             // the clip's end, so the trunk's 3 degrees have shrunk to a tenth of
                             // one before the fade.
                             const float back = std::exp(-t * 28);
                             clips::Bend(c, {{TrunkX, -3 * back}});
                             for (const int side : {0, 1}) clips::Bend(c.Side(side), {{ArmX, -7 * back}});
                             return c;
                         }), {}, {"Null", 0.05f}}}},
            {.Name = "Blown", .Weight = 0,
             .States = {{"Leans", Live(1, [](Controls& c, float t, const Animator&) {
                 // The trunk trembles between 14 - 2 and 14 + 2 on top of the live pose. The arm
                 // comes after the lean, so the habit is laid over the bent body.
                 clips::Bend(c, {{HipsX, 16}, {TrunkX, 14 + 2 * engine::Sine(t * 7)}, {NeckX, 12}});
                 Show(Habit::ShieldEyes, c, t);
             })}}},
        }});
    // clang-format on
    return graph;
}

}  // namespace content
