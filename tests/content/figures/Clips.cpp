/*
 * Samples animation clips and gaits without a scene and checks that the motion holds together.
 * AllClips gathers the clips with a name for each, and LargestTurn compares two poses bone by
 * bone. With these the tests look for jumps from frame to frame and between clips that follow each
 * other. The gaits are solved straight from their controls, to see whether a planted foot slides.
 */
#include "content/figures/clips/Gait.h"
#include "content/figures/clips/Mishaps.h"
#include "content/figures/clips/Standing.h"
#include "content/hero/HeroStates.h"
#include "content/hero/clips/Blows.h"
#include "content/hero/clips/Feats.h"
#include "content/hero/clips/HeroClips.h"
#include "engine/animation/Animator.h"
#include "engine/animation/BodyPlaces.h"

#include <gtest/gtest.h>

using namespace content;
using engine::BodyPose, engine::Clip, engine::HumanBone, engine::Skeleton, engine::Vec3;

namespace {

struct Named {
    std::string Name;
    engine::Clip Clip;
};

// The names do more than show up in messages: NeverJump finds its exceptions by them, so "hero
// Strike" and "hero ChargedBlow" must stay as they are. A clip that is not added here is not
// checked for jumps.
std::vector<Named> AllClips() {
    using namespace clips;
    std::vector<Named> all = {
        {"Walk", Walk()},
        {"Walk old", Walk({.Old = 1})},
        {"Run", clips::Run()},
        {"Sprint", Sprint()},
        {"Stand", clips::Stand()},
        {"HandOnHip", HandOnHip()},
        {"HandsFolded", HandsFolded()},
        {"ArmsCrossed", ArmsCrossed()},
        {"Telephone", Telephone()},
        {"Photograph", Photograph()},
        {"Wave", clips::Wave()},
        {"Talk", Talk()},
        {"Falling", Falling()},
        {"Carried", Carried()},
        {"CarriedInArms", CarriedInArms()},
        {"PinnedDown", PinnedDown()},
        {"TreadingWater", TreadingWater()},
        {"hero SprintStop", hero::SprintStop()},
        {"hero Hover", hero::Hover()},
        {"hero Fly", hero::Fly()},
        {"hero Brake", hero::Brake()},
        {"hero FallFreely", hero::FallFreely()},
        {"hero TurnAbout", hero::TurnAbout(1)},
        {"hero Crouch", hero::Crouch()},
        {"hero TakeOff", hero::TakeOff()},
        {"hero LandSoftly", hero::LandSoftly()},
        {"hero LandHard", hero::LandHard()},
        {"hero Rise", hero::Rise()},
        {"hero Skid", hero::Skid()},
        {"hero RunStop", hero::RunStop()},
        {"hero DrawBack", hero::DrawBack()},
        {"hero ChargedBlow", hero::ChargedBlow()},
        {"hero Grab", feats::Grab()},
        {"hero HeaveCar", feats::HeaveCar()},
    };
    // Adds the variants from 0 to count - 1 of one maker, as "Cheer 0", "Cheer 1" and so on. The
    // maker is a plain function pointer, so it must take just the number of the variant.
    const auto number = [&](const char* name, Clip (*make)(int), int count) {
        for (int i = 0; i < count; i++) all.push_back({name + std::to_string(i), make(i)});
    };
    number("Cheer ", Cheer, CheerVariants);
    number("Boo ", Boo, BooVariants);
    number("Scared ", Scared, ScaredVariants);
    number("Stumble ", Stumble, StumbleVariants);
    for (int i = 0; i < hero::BlowCount; i++)
        all.push_back({"hero Strike " + std::to_string(i), hero::Strike(hero::Blow(i))});
    for (const From from : {From::Front, From::Back, From::Left, From::Right})
        all.push_back({"Bump " + std::to_string(int(from)), Bump(from, true)});
    for (const From from : {From::Front, From::Back}) {
        all.push_back({"LieDown " + std::to_string(int(from)), LieDown(from)});
        all.push_back({"StandUp " + std::to_string(int(from)), StandUp(from)});
    }
    return all;
}

/// The bone that turned most.
std::pair<float, HumanBone> LargestTurn(const BodyPose& a, const BodyPose& b) {
    std::pair<float, HumanBone> largest{0, HumanBone::Hips};
    // Pairs compare by their first part, so the angle decides, and the bone's number only when two
    // angles are equal.
    for (int i = 0; i < engine::PosedBoneCount; i++)
        largest = std::max(largest, {engine::Angle(a.Turns[i], b.Turns[i]), HumanBone(i)});
    return largest;
}

}  // namespace

TEST(FigureClips, NeverJump) {
    // The hips may move 0.12 in one frame, which at 60 frames a second is a speed of 7.2.
    constexpr float Frame = 1 / 60.f, MostWay = 0.12f;  // a leap
    const engine::Animator figure;
    for (const auto& [name, clip] : AllClips()) {
        BodyPose before = clip.Sample(0, figure);
        if (name.starts_with("hero Strike")) continue;                       // looks for somebody to hit
        const float mostDegrees = name == "hero ChargedBlow" ? 110 : 38;     // from behind him to ahead in four frames
        // A looping clip of 0.99 seconds has 59 whole frames and gets one more. The sixtieth falls
        // at 1.0, wraps to 0.01 and is compared with the pose at 0.983, so the seam is tested too.
        // A clip that does not loop stops at its last whole frame.
        const int frames = int(clip.Length / Frame) + (clip.Loops ? 1 : 0);  // and from the end to the beginning
        for (int i = 1; i <= frames; i++) {
            const float seconds = i * Frame;
            const BodyPose now =
                clip.Sample(clip.Loops ? std::fmod(seconds, clip.Length) : std::min(seconds, clip.Length), figure);
            const auto [degrees, bone] = LargestTurn(before, now);
            ASSERT_LT(degrees, mostDegrees) << name << " turns " << engine::NameOf(bone) << " at " << seconds;
            ASSERT_LT(engine::Distance(before.Hips, now.Hips), MostWay) << name << " at " << seconds;
            before = now;
        }
    }
}

TEST(FigureClips, FeetStayWhereTheyTread) {
    struct Gait {
        const char* Name;
        std::function<engine::Controls(float)> Pose;
        float Speed, Cycle;  // leg lengths a second; seconds
        float From, To;      // the right foot is flat or on its toes
    };
    const clips::Manner heavy{.Heavy = 1}, old{.Old = 1};
    const Gait gaits[] = {
        {"walk", [](float p) { return clips::Walking(p); }, clips::WalkSpeed(), clips::WalkCycle(), 0.1f, 0.6f},
        {"heavy", [=](float p) { return clips::Walking(p, heavy); }, clips::WalkSpeed(heavy), clips::WalkCycle(heavy),
         0.1f, 0.6f},
        {"old", [=](float p) { return clips::Walking(p, old); }, clips::WalkSpeed(old), clips::WalkCycle(old), 0.1f,
         0.6f},
        {"run", [](float p) { return clips::Running(p); }, clips::RunSpeed, clips::RunCycle, 0.04f, 0.24f},
        {"sprint", [](float p) { return clips::Running(p, clips::SprintSpeed, clips::SprintCycle); },
         clips::SprintSpeed, clips::SprintCycle, 0.03f, 0.15f},
    };
    const Skeleton& body = Skeleton::Standard();
    for (const Gait& gait : gaits) {
        // Turned inside out at first, so that the first sample sets both corners of the box.
        Vec3 least(1e9f), most(-1e9f);
        for (float phase = gait.From; phase <= gait.To; phase += 0.01f) {
            const engine::BodyPlaces places = engine::PlacesOf(body, engine::Solve(gait.Pose(phase)));
            // The pose is made on the spot, so the way the body has gone by this phase is added.
            // With speed 1.5, cycle 1, phase 0.5 and a leg of 0.9 that is 0.675. A planted foot
            // moves back in the pose just as fast, and the sum stays where it is.
            const Vec3 way(0, 0, gait.Speed * gait.Cycle * phase * body.LegLength());
            const Vec3 toes = places[int(HumanBone::RightToes)].Position + way;
            least = glm::min(least, toes);
            most = glm::max(most, toes);
        }
        // The diagonal of the box around all places of the toes, so sliding, sinking and slipping
        // sideways count together.
        EXPECT_LT(glm::length(most - least), 0.006f) << gait.Name;
    }
}

TEST(FigureClips, LyingAndStandingUpFitTogether) {
    const engine::Animator figure;
    for (const clips::From from : {clips::From::Front, clips::From::Back}) {
        const Clip down = clips::LieDown(from), up = clips::StandUp(from);
        // The last pose of lying down must nearly be the first of standing up from the same side,
        // since one follows the other and a gap would show as a jerk.
        const BodyPose lies = down.Sample(down.Length, figure), begins = up.Sample(0, figure);
        EXPECT_LT(LargestTurn(lies, begins).first, 8) << engine::NameOf(LargestTurn(lies, begins).second);
        EXPECT_LT(engine::Distance(lies.Hips, begins.Hips), 0.03f);
    }
}

// Compared with an empty list so that a failure prints the faults themselves.
TEST(HeroStates, NameOnlyWhatIsThere) { EXPECT_EQ(HeroStates()->Faults(), std::vector<std::string>()); }
