/*
 * Supplies what the roof films share: places measured from the laboratory, a pose and a tumbling
 * clip, a puddle, and slabs that gather into a giant. The slabs are moved by callbacks which the
 * constructor of Ashes registers; Rise and Gather only write times into an array that those
 * callbacks share. Rise comes first, then Gather, each called when the script's Now is where the
 * movement should begin.
 */
#include "content/figures/clips/Posing.h"
#include "content/figures/clips/Standing.h"
#include "content/modelling/Inks.h"
#include "content/modelling/Model.h"
#include "content/places/Places.h"
#include "content/story/cast/Cast.h"
#include "content/story/chapter1/roof/Blow.h"

namespace content::blow {

using namespace modelling;
using enum engine::BodyControl;
using enum engine::SideControl;
using engine::HumanBone, engine::Up, staging::Eased, staging::Chance, staging::Mix;

namespace {

// Used for hiding the slabs and for showing the figure, so that one replaces the other at the same
// moment.
constexpr float Stands = 0.45f;  // seconds that shoulders of slabs stand there before they burn

}  // namespace

Vec3 On(float east, float north, float high) {
    // Looked up at the first call and kept. East counts along x and north along z.
    static const Vec3 laboratory = FindPlace("laboratory")->At;
    return laboratory + Vec3(east, high, north);
}

// ---- of stone ----

const staging::Mien& MidWord() {
    using enum FaceShape;
    static const staging::Mien mien = staging::Face({{A, 30}, {O, 40}, {Jaw, 16}, {BrowsUp, 30}});
    return mien;
}

void Forbid(engine::Controls& c) {
    clips::Pose(c.Left, {{ArmX, -84}, {ArmZ, 14}, {Elbow, 14}, {WristX, -66}, {Fingers, 0.05f}, {Index, 0.02f}});
    clips::Pose(c.Right, {{ArmX, -24}, {ArmZ, 14}, {Elbow, 70}, {Fingers, 0.6f}, {Index, 0.6f}, {Thumb, 0.5f}});
}
engine::Clip Turns(float from, float speed) {
    return {20, [=](float t) {
                engine::Controls c = clips::Standing(0, 0, 1);
                Forbid(c);
                for (const int side : {0, 1})
                    clips::Pose(c.Side(side), {{Planted, 0}, {ThighX, side ? 3.f : -5.f}, {Knee, 5}, {FootX, 8}});
                // Set after the standing pose, so these win over its hips. From 10 at a speed of
                // 90, the turn is 190 after two seconds; it isn't wrapped.
                c[HipsX] = from + speed * t, c[HipsZ] = 14 + 6 * t;
                return c;
            }};
}
Ref<SceneObject> Puddle(Screenplay& s) {
    Model puddle;
    puddle += Blob(
        {0.34f, 0.014f, 0.26f}, 28, Ink(0xFFF0C4, modelling::Finish::Coat),
        {{{0.15f, 0, 0.06f}, 0.06f, 0.03f}, {{-0.12f, 0, -0.08f}, 0.06f, 0.025f}, {{-0.05f, 0, 0.12f}, 0.05f, 0.02f}});
    return cast::Put("puddle", puddle, s.Stage());
}

// ---- slabs and embers ----

Ashes::Ashes(Screenplay& s, Giant& becomes, Vec3 out, Vec3 hangs)
    : _in(s), _when(std::make_shared<std::array<float, 4>>(std::array{1e9f, 1.f, 1e9f, 1.f})) {
    // Both starts are 1e9 until Rise and Gather set them, which keeps the slabs and the figure
    // hidden. The durations divide, so `takes` must be above 0.
    constexpr int Slabs = 60;
    // Fifteen entries for 60 slabs, four each. The chest stands here three times and so gets
    // twelve.
    constexpr HumanBone Into[] = {HumanBone::Chest,         HumanBone::Chest,         HumanBone::Head,
                                  HumanBone::LeftUpperArm,  HumanBone::RightUpperArm, HumanBone::LeftLowerArm,
                                  HumanBone::RightLowerArm, HumanBone::RightHand,     HumanBone::Hips,
                                  HumanBone::LeftUpperLeg,  HumanBone::RightUpperLeg, HumanBone::Chest,
                                  HumanBone::LeftHand,      HumanBone::RightLowerLeg, HumanBone::LeftLowerLeg};
    constexpr Ink Ash{0x2A2B30}, Ember{0xFF7A26, modelling::Finish::Glow};
    for (int i = 0; i < Slabs; ++i) {
        const bool isEmber = i % 3 == 2;
        const float size = isEmber ? 0.22f + 0.3f * Chance(i) : 0.7f + 1.1f * Chance(i);
        Model slab;
        slab += Rock(Vec3(1, 0.42f + 0.3f * Chance(i, 1), 0.8f) * size, i + 3, isEmber ? Ember : Ash);
        if (!isEmber) slab += Rock(Vec3(0.9f, 0.2f, 0.7f) * size, i + 60, Ember).At(0, -0.14f * size, 0);
        const Ref<SceneObject> object = cast::Put("slab", slab, s.Stage());
        const HumanBone bone = Into[size_t(i) % std::size(Into)];
        const Vec3 from = out + Vec3(9 * (Chance(i, 2) - 0.5f), -6 - 5 * Chance(i, 3), 9 * (Chance(i, 4) - 0.5f)),
                   up =
                       hangs + Vec3(13 * (Chance(i, 5) - 0.5f), 10 * (Chance(i, 6) - 0.4f), 13 * (Chance(i, 7) - 0.5f)),
                   spot = Vec3(Chance(i, 8) - 0.5f, Chance(i, 9) - 0.5f, Chance(i, 10) - 0.5f) * 1.4f,
                   turns = Vec3(Chance(i, 11), Chance(i, 12), Chance(i, 13)) * 360.f;
        s.Always([=, when = _when, into = becomes.Bone(bone)](float t) {
            const auto& [rises, rising, gathers, gathering] = *when;
            // The delay is a share of the rise: with the longest, 0.35, a slab arrives after 1.35
            // times `takes`.
            const float late = 0.35f * Chance(i, 14), since = (t - rises) / rising - late;
            const float high = engine::Clamp01(since), flown = 1 - (1 - high) * (1 - high) * (1 - high);
            // The factor 1.3 makes up for a delay of up to 0.3, so even the last slab is home when
            // the time is over.
            const float home = engine::Clamp01((t - gathers) / gathering * 1.3f - 0.3f * Chance(i, 15));
            object->SetActive(since > 0 && t < gathers + gathering + Stands);
            const float trembles = 0.03f * std::sin(t * (23 + 9 * Chance(i, 16)));
            const Vec3 hanging = Mix(from, up, flown) + Up * trembles;
            object->SetLocalScale(1 + 0.7f * home);
            // The bone is read anew each time, so slabs follow a figure that moves. The cube lets
            // them leave slowly and arrive fast.
            object->SetPose({Mix(hanging, into->Position() + spot, home * home * home),
                             engine::FromEuler(turns * (1 + 0.9f * flown + home))});
        });
    }
    s.Always([when = _when, figure = becomes.Figure()](float t) {
        figure->SetActive(t >= (*when)[2] + (*when)[3] + Stands);
    });
}
void Ashes::Rise(float takes) { (*_when)[0] = _in.Now, (*_when)[1] = takes; }
// Gather(2) at 10 has the slabs home at 12 and the figure seen from 12.45.
void Ashes::Gather(float takes) { (*_when)[2] = _in.Now, (*_when)[3] = takes; }

}  // namespace content::blow
