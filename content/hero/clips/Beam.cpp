/*
 * Builds the beam's clip from three overlapping curves, for gathering, firing and recoil, and
 * mixes them into one pose at each evaluation. They meet at 15 f: gathering has sunk to 0, firing
 * is full and the recoil begins. Trunk and neck get opposite signs, so the head moves against the
 * shoulders.
 */
#include "content/hero/clips/Feats.h"

namespace content::feats {

using namespace acting;

// ---- the beam ----

/// He gathers himself, head down and back; then the head shoots forward and the beam throws the shoulders back.
Clip Beam() {
    return {6, [](float t, const Animator&) {
                // clang-format off
        const float gathers = Through({{0, 0}, {8 * f, 1}, {13 * f, 1}, {15 * f, 0}}, t);
        const float fires = Through({{13 * f, 0}, {15 * f, 1}, {18 * f, 0.72f}, {24 * f, 0.8f}}, t);
        const float kicks = Through({{15 * f, 0}, {17 * f, 1}, {26 * f, 0.35f}}, t), shakes = 0.5f * fires;
        Controls c;
        // The trunk is at -18 at 13 f and at 30 at 15 f; the tremble is scaled by firing and so is
        // absent while he gathers.
        Pose(c, {{TrunkX, -18 * gathers + 30 * fires - 14 * kicks + shakes * Tremble(t, 71)},
                 {NeckX, 30 * gathers - 12 * fires + 0.7f * shakes * Tremble(t, 83)},
                 {HipsX, -4 * gathers + 6 * fires}, {MoveZ, -0.03f * gathers + 0.02f * fires}});
        for (const int side : {0, 1})
            Pose(c.Side(side), {{ArmX, 14 * gathers + 40 * fires + 10 * kicks + shakes * Tremble(t, 67, side)},
                                {ArmZ, 12 * gathers + 24 * fires}, {Elbow, 44 * gathers + 16 * fires},
                                {ShoulderUp, 10 * gathers - 4 * fires}, {ShoulderAhead, -20 * fires + 8 * gathers},
                                {Fingers, 0.7f * std::max(gathers, fires)}, {Index, 0.7f * std::max(gathers, fires)},
                                {Thumb, 0.6f * std::max(gathers, fires)}});
        AddSquat(c, 7 * gathers + 16 * fires, 1);
        // Takes the pitch of the hips out of both thighs, so the legs do not swing with it. It
        // stands last because it needs the final HipsX.
        for (const int side : {0, 1}) c.Side(side)[ThighX] -= c[HipsX];
        return c;
    }};
    // clang-format on
}

}  // namespace content::feats
