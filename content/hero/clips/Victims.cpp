/*
 * Gives the pose of a victim after a blow, for each direction in which the blow can send him. Two
 * weights drive it: hit moves what was struck at once, late follows a moment behind. The switch
 * poses hips, trunk and neck with them, and then limbs adds arms and legs, which also swing by
 * sines. Neither weight returns to 0, so he stays bent to the end of the clip.
 */
#include "content/hero/clips/Feats.h"

namespace content::victims {

using namespace acting;

/// In the first frame already he is where the fist put him; then what is loose swings after it.
engine::Clip Reels(Reel how) {
    return {4,
            [how](float t, const Animator&) {
        const float hit = Through({{0, 0.7f}, {1 * f, 1}, {6 * f, 0.85f}, {20 * f, 0.55f}, {60 * f, 0.5f}}, t);
        // Is 0 in the first frame and full at 3 * f, two steps after hit; then it dips to 0.5 and
        // swings back to 0.8.
        const float late = Through({{0, 0}, {3 * f, 1}, {9 * f, 0.5f}, {16 * f, 0.8f}, {60 * f, 0.7f}}, t);
        // The swing fades in over the first 0.25 seconds, as 4 * t reaches 1 there, so the first
        // frame is free of it. The phase keeps the two sides out of step.
        const auto loose = [&](float speed, float phase) { return std::sin(speed * t + phase) * std::min(1.f, 4 * t); };
        Controls c;
        // The legs share the angles unevenly. For Up at late 1, swing aside, side 0 gets thigh 13
        // and knee 58, side 1 thigh 26 and knee 35.
        const auto limbs = [&](float armX, float armZ, float elbow, float thigh, float knee) {
            // clang-format off
            for (const int side : {0, 1})
                Pose(c.Side(side), {{ArmX, armX * late + 14 * loose(9, 2.f * side)}, {ArmZ, 12 + armZ * late + 8 * loose(7, 1.f * side)},
                                    {Elbow, 14 + elbow * late}, {ThighX, thigh * late * (side ? 1 : 0.5f) + 9 * loose(8, 3.f * side)},
                                    {ThighZ, 8}, {Knee, 12 + knee * late * (side ? 0.5f : 1)}, {FootX, 26}, {Fingers, 0.15f}});
            // clang-format on
        };
        // There is no default: a new Reel without a case would leave the Controls untouched, limbs
        // included.
        switch (how) {
            case Reel::Back:
                Pose(c, {{HipsX, -10 * late}, {TrunkX, -30 * hit}, {NeckX, -46 * hit}});
                limbs(-60, 30, 20, -30, 30);
                break;
            case Reel::Side:
                Pose(c, {{HipsY, -20 * late},
                         {TrunkY, -44 * hit},
                         {TrunkZ, 24 * hit},
                         {NeckY, -66 * hit},
                         {NeckZ, 18 * hit}});
                limbs(-30, 46, 30, -20, 40);
                break;
            case Reel::Spin:
                Pose(c, {{HipsY, -50 * late},
                         {TrunkY, -44 * hit},
                         {TrunkX, -18 * hit},
                         {TrunkZ, 22 * hit},
                         {NeckY, -60 * hit}});
                limbs(-10, 76, 10, -14, 40);
                break;
            case Reel::Up:
                Pose(c, {{HipsX, -16 * hit}, {TrunkX, -44 * hit}, {NeckX, -52 * hit}});
                limbs(34, 30, 14, 26, 46);
                break;
            case Reel::Down:
                Pose(c, {{HipsX, 70 * hit}, {TrunkX, -30 * late}, {NeckX, -30 * late}});
                limbs(60, 50, 30, 30, 70);
                break;
            case Reel::Folded:
                Pose(c, {{HipsX, -30 * hit}, {TrunkX, 62 * hit}, {NeckX, 30 * late}});
                limbs(-104, 10, 4, -96, 10);
                break;
        }
        return c;
            }};
}

}  // namespace content::victims
