/*
 * Builds the clips of the hero on his feet: standing, walking, running, turning on the spot and
 * two ways to stop. Each clip has a length and a function that turns the time t into Controls.
 * That function takes a shared pose, Standing, Walking or Running, and bends it by weights between
 * fixed keys. Walk and Run also read Lean from the animator. In the clips based on Standing the
 * weights end at 0, which leaves the plain stance.
 */
#include "content/hero/clips/HeroClips.h"

#include "content/figures/clips/Acting.h"
#include "content/figures/clips/Standing.h"

namespace content::hero {

using namespace acting;

/// Into the bend, the head stays up.
static Controls LeanInto(Controls c, const Animator& hero, float most) {
    // The clamp keeps the lean within `most`. With `most` 24 and Lean 0.5, lean is 12: hips -7.2
    // and trunk -4.8 make -12, of which the neck gives 8.4 back.
    const float lean = most * std::clamp(hero.Get("Lean"), -1.f, 1.f);
    Bend(c, {{MoveX, 0.004f * lean}, {HipsZ, -0.6f * lean}, {TrunkZ, -0.4f * lean}, {NeckZ, 0.7f * lean}});
    Bend(c, {{TrunkY, 0.6f * lean}, {NeckY, 0.8f * lean}});
    return c;
}

Clip Stand() {
    constexpr float Sway = 7.6f;  // after which a standing body is back where it was
    return Clip(
               3 * Sway,
               [](float t) {
        // The two windows must not overlap: left is over at 10.8 before right begins at 14.6, so
        // aside stays between -1 and 1. Both are 0 from 19.8 to the end at 22.8 and until 6.4, so
        // the loop closes.
        const float left = Through({{6.4f, 0}, {7.4f, 1}, {9.4f, 1}, {10.8f, 0}}, t);
        const float right = Through({{14.6f, 0}, {15.8f, 1}, {18.4f, 1}, {19.8f, 0}}, t), aside = right - left;
        Controls c = clips::Standing(std::fmod(t, Sway), 0, 1);
        Bend(c, {{MoveX, 0.045f * aside}, {HipsZ, -4 * aside}, {HipsY, 6 * aside}, {TrunkZ, 5 * aside}});
        Bend(c, {{TrunkY, 9 * aside}, {NeckY, 34 * aside}, {NeckX, 4 * left - 6 * right}});
        Bend(c.Right,
             {{ShoulderAhead, -5 * right}, {Elbow, 12 * right}, {Fingers, 0.4f * right}, {Index, 0.4f * right}});
        Bend(c.Left, {{ShoulderAhead, -5 * left}, {Elbow, 10 * left}});
        return c;
               })
        .OutOfStep();
}
Clip Walk() {
    const clips::Manner brisk{.Brisk = 1};
    const float cycle = clips::WalkCycle(brisk);
    // The cycle must come from the same manner that Walking gets, or the steps would not fit the
    // clip's length.
    return {cycle, [=](float t, const Animator& hero) { return LeanInto(clips::Walking(t / cycle, brisk), hero, 7); }};
}
Clip Run() {
    using namespace clips;
    return {SprintCycle, [](float t, const Animator& hero) {
                return LeanInto(Running(t / SprintCycle, SprintSpeed, SprintCycle), hero, 24);
            }};
}

Clip TurnInPlace() {
    constexpr float Length = 0.6f;
    return Clip(
               Length,
               [](float t) {
        Controls c = clips::Standing(0, 0, 1);
        const float turns = std::sin(engine::Pi * t / Length);
        Bend(c, {{MoveY, -0.02f * turns}, {TrunkY, 10 * turns}, {NeckY, 14 * turns}});
        for (const int side : {0, 1}) {
            // Cutting off the negative half wave lets one foot step after the other. At t 0.15
            // side 0 is at 1 and side 1 at 0; at 0.45 it is the reverse.
            const float lifted = std::max(0.f, std::sin(2 * engine::Pi * (t / Length - 0.5f * float(side))));
            Bend(c.Side(side), {{StepY, 0.07f * lifted}, {StepPitch, 14 * lifted}, {StepYaw, 16 * lifted}});
        }
        return c;
               })
        .Once();
}

Clip RunStop() {
    return Clip(
               15 * f,
               [](float t) {  // 3 the foot is far ahead, 6 the knee gives, 15 stands
        const float lean = Through({{0, 0.2f}, {3 * f, 1}, {7 * f, 0.7f}, {15 * f, 0}}, t);
        const float gives = Through({{0, 0}, {3 * f, 0.3f}, {6 * f, 1}, {15 * f, 0}}, t);
        Controls c = clips::Standing(0, 0, 1);
        // At 3 * f lean is 1 and gives 0.3, so the body sinks by 0.05 + 0.027 = 0.077.
        Bend(c, {{MoveY, -0.05f * lean - 0.09f * gives}, {MoveZ, -0.15f * lean}, {HipsX, -9 * lean + 7 * gives}});
        Bend(c, {{HipsY, 12 * lean}, {TrunkX, 8 * gives}, {TrunkY, -10 * lean}, {NeckX, -4 * gives}});
        Bend(c.Right, {{StepZ, 0.26f * lean}, {StepPitch, -14 * lean + 14 * gives}});
        Bend(c.Left, {{StepZ, -0.16f * lean}, {StepPitch, 34 * lean}});
        Bend(c.Left, {{ArmX, -34 * lean}, {Elbow, 40 * lean}});
        Bend(c.Right, {{ArmX, 26 * lean}, {ArmZ, 12 * lean}, {Elbow, 24 * lean}});
        return c;
               })
        .Once();
}

Clip SprintStop() {
    constexpr float Length = 0.7f;
    return Clip(
               Length,
               [](float t) {
        const float lean = Through({{0, 0.3f}, {0.12f, 1}, {0.40f, 0.8f}, {Length, 0}}, t);
        Controls c = clips::Standing(0, 0, 1);
        Bend(c, {{MoveY, -0.14f * lean}, {MoveZ, -0.16f * lean}});
        Bend(c, {{HipsX, -12 * lean},
                 {HipsY, -24 * lean},
                 {TrunkX, 6 * lean},
                 {TrunkY, 10 * lean},
                 {NeckX, 8 * lean},
                 {NeckY, 14 * lean}});
        // The step adds to the place Standing gave the foot; the pitch replaces what was there.
        c.Left[StepZ] += 0.24f * lean;
        c.Left[StepPitch] = -12 * lean;
        Bend(c.Right, {{StepZ, -0.05f * lean}, {StepYaw, 30 * lean}});
        for (const int side : {0, 1}) Bend(c.Side(side), {{ArmZ, 40 * lean}, {ArmX, 14 * lean}, {Elbow, 20 * lean}});
        return c;
               })
        .Once();
}

}  // namespace content::hero
