// What the people of the story carry and hand round.
#include "content/hero/Hero.h"
#include "content/modelling/Inks.h"
#include "content/modelling/Model.h"
#include "content/story/cast/Cast.h"
#include "engine/render/MeshRenderer.h"

namespace content::cast {

using namespace modelling;

// The tip is at the origin and the rim at 0.113. Both cones share this, so `ConeGrip` and whatever
// lies on top count from the tip.
static Model Waffle() {
    constexpr Ink Waffle{0xC98A45}, Crust{0xA96C2E}, Within{0x7A4A20};
    Model cone;
    cone += Lathe({{0.004f, 0}, {0.030f, 0.105f}, {0.033f, 0.113f}, {0.028f, 0.113f}}, 18, Waffle).Smooth(40);
    // The inner wall is listed from the rim downward, against the outer one, so that it faces
    // inward. It stops at 0.02 and leaves the tip solid.
    cone += Lathe({{0.028f, 0.113f}, {0.003f, 0.02f}}, 18, Within).Smooth(40);
    for (int i = 0; i < 9; ++i)  // its pattern
        for (const float way : {-1.f, 1.f}) {
            // Nine bars wind one way and nine the other, each by 0.9 radians, about 52 degrees,
            // between tip and rim. Where they cross, the lozenges appear.
            const float from = float(i) * FullTurn / 9, to = from + way * 0.9f;
            cone += Bar(Polar(0.007f, from, 0.012f), Polar(0.0305f, to, 0.105f), 0.0009f, Crust, 3);
        }
    return cone;
}

Ref<SceneObject> EmptyCone(Screenplay& s) { return Put("empty cone", Waffle(), s.Stage()); }

Ref<SceneObject> Cone(Screenplay& s, bool isBitten) {
    constexpr Ink Vanilla{0xFFF0C4, modelling::Finish::Coat};
    Model cone = Waffle();
    // A positive last number raises a bump, a negative one presses a dent. They are placed from
    // the middle of the ball, before it is lifted onto the waffle.
    std::vector<Bump> lumps{{{0.02f, 0.02f, 0.01f}, 0.02f, 0.004f}, {{-0.02f, -0.01f, 0.02f}, 0.016f, 0.004f}};
    if (isBitten)  // by a small mouth: right through the edge, so one sees it from the side
        for (const float up : {14.f, 40.f})
            for (const float aside : {-50.f, -25.f, 0.f, 25.f, 50.f}) {
                // Two rows of five dents, at 14 and 40 degrees up and from 13 to 113 degrees
                // round. They sit 0.035 from the middle, just within the ball's surface at 0.036,
                // so their edges run together into one bite.
                const Vec3 out = engine::FromEuler(-up, 63 + aside, 0) * engine::Forward;
                lumps.push_back({out * 0.035f, 0.0115f, -0.0125f});
            }
    // The dents are small against the ball, so the bitten one needs a much finer mesh; 20 would
    // blur them.
    cone += Blob({0.072f, 0.066f, 0.072f}, isBitten ? 64 : 20, Vanilla, lumps).At(0, 0.134f, 0);
    // A collar of ice, wider than the waffle's rim (0.038 against 0.033), which hides the seam
    // between ball and cone.
    cone += Lathe({{0.026f, 0.112f}, {0.0375f, 0.113f}, {0.038f, 0.119f}, {0.03f, 0.126f}}, 18, Vanilla).Smooth(60);
    // The curl thins from 0.02 to 0.002 and ends at 0.184. `ConeHigh` says 0.185, so whoever
    // changes the curl has to change that too.
    cone +=
        Tube({{0, 0.158f, 0}, {0.006f, 0.172f, 0.002f}, {0.002f, 0.184f, 0.004f}}, {0.02f, 0.011f, 0.002f}, 10, Vanilla)
            .Smooth(60);
    return Put("cone", cone, s.Stage());
}

Ref<SceneObject> Drop(Screenplay& s) {
    Model drop;
    drop += Lathe({{0.0001f, -0.0100f},
                   {0.0030f, -0.0092f},
                   {0.0045f, -0.0066f},
                   {0.0043f, -0.0036f},
                   {0.0026f, -0.0008f},
                   {0.0013f, 0.001f},
                   {0.0005f, 0.0034f},
                   {0.0001f, 0.0054f}},
                  18, Ink(0xFFF0C4, modelling::Finish::Gem))
                .Smooth(70);
    return Put("drop", drop, s.Stage());
}

Ref<SceneObject> Helmet(Screenplay& s) {
    constexpr Ink Yellow{0xF5B912, modelling::Finish::Coat}, Inside{0x3B3A36};
    Solid shell = Lathe({{0.150f, 0},
                         {0.149f, 0.040f},
                         {0.140f, 0.080f},
                         {0.116f, 0.120f},
                         {0.075f, 0.147f},
                         {0.03f, 0.157f},
                         {0.001f, 0.158f}},
                        28, Yellow)
                      .Smooth(60);
    // Both tests are needed: the normal finds faces that look down, the height keeps to the disc
    // at the bottom. It goes before the lining, so that one sees the inside through the opening.
    shell.Drop([](Vec3 normal, Vec3 at) { return normal.y < -0.9f && at.y < 0.001f; });  // it is open below
    Model helmet;
    // Narrower than long, as a head is. The brim below has the same scale and must keep it, or it
    // parts from the shell.
    helmet += shell.Lined(Inside).Scale({0.9f, 1, 1.05f});
    helmet += Band({0, 0.001f, 0}, 0.134f, 0.162f, 28, Yellow).Lined(Inside).Scale({0.9f, 1, 1.05f});
    // Only corners with positive x are listed, and `Both` adds the other side. The peak reaches
    // 0.205 ahead, about 0.035 beyond the brim.
    helmet += Hull(
        Both({{0.085f, 0.002f, 0.125f}, {0.060f, 0.000f, 0.205f}, {0.085f, 0.012f, 0.125f}, {0.06f, 0.006f, 0.205f}}),
        Yellow);
    // The ribs are not scaled, so their points already count the stretch in. At 0.08 up the shell
    // reaches 0.140 * 1.05 = 0.147, and the ribs start there at 0.150.
    for (const float x : {-0.035f, 0.f, 0.035f})  // ribs
        helmet += Tube({{x, 0.078f, 0.150f},
                        {x, 0.116f, 0.126f},
                        {x, 0.144f, 0.088f},
                        {x, 0.158f, 0.045f},
                        {x, 0.163f, 0},
                        {x, 0.158f, -0.045f},
                        {x, 0.144f, -0.088f},
                        {x, 0.116f, -0.126f},
                        {x, 0.078f, -0.150f}},
                       {0.008f}, 6, Yellow)
                      .Smooth(60);
    return Put("helmet", helmet, s.Stage());
}

Ref<SceneObject> Clipboard(Screenplay& s) {
    constexpr Ink Board{0x7A5230}, Sheet{0xF2EFE6}, Ruled{0x8FA3B5};
    Model m;
    // The layers follow each other along z: board up to 0, sheet up to 0.002, ruled lines half a
    // millimetre more. Nothing lies in the same plane as the face below it, so nothing flickers.
    m += Box({-0.115f, -0.16f, -0.004f}, {0.115f, 0.16f, 0}, Board) +
         Box({-0.105f, -0.15f, 0}, {0.105f, 0.135f, 0.002f}, Sheet) +
         Box({-0.04f, 0.13f, 0}, {0.04f, 0.165f, 0.012f}, ink::Steel);
    // Each third line stops at 0.02 instead of 0.09, like the end of a paragraph.
    for (int i = 0; i < 9; ++i)
        m +=
            Box({-0.09f, 0.1f - 0.027f * i, 0.002f}, {i % 3 == 2 ? 0.02f : 0.09f, 0.102f - 0.027f * i, 0.0025f}, Ruled);
    return Put("clipboard", m, s.Stage());
}

Ref<SceneObject> Radio(Screenplay& s) {
    constexpr Ink Case{0x22262C}, Yellow{0xF5B912, modelling::Finish::Coat};
    Model m;
    m += Box({-0.030f, 0, -0.017f}, {0.030f, 0.125f, 0.017f}, Case) +
         Box({-0.031f, 0.085f, -0.018f}, {0.031f, 0.100f, 0.018f}, Yellow) +
         Bar({0.018f, 0.12f, 0}, {0.018f, 0.235f, 0}, 0.0045f, Case, 6) +
         Drum(0.008f, 0.012f, 10, Yellow).At(-0.014f, 0.125f, 0);
    // The slits stand out 1.5 mm from the case on its -z side. That is the side it speaks from, so
    // it has to be turned towards the listener.
    for (int i = 0; i < 4; ++i)
        m += Box({-0.018f, 0.030f + 0.011f * i, -0.0185f}, {0.018f, 0.035f + 0.011f * i, -0.016f}, ink::Iron);
    return Put("radio", m, s.Stage());
}

Ref<SceneObject> PenPot(Screenplay& s) {
    constexpr Ink Pot{0x24456B, modelling::Finish::Coat};
    Model m;
    // One profile makes the whole pot: up the outside, over the rim, down the inside and across
    // the floor at 0.01. So it is hollow without a lining.
    m +=
        Lathe({{0.0385f, 0}, {0.041f, 0.004f}, {0.041f, 0.095f}, {0.0375f, 0.095f}, {0.0365f, 0.012f}, {0.001f, 0.01f}},
              24, Pot)
            .Smooth(40);
    // Both pens stand on the -z side, which leaves the middle free for the cone.
    m += Bar({0.022f, 0.012f, -0.024f}, {0.045f, 0.155f, -0.040f}, 0.004f, Ink(0xC8402E), 8) +
         Bar({-0.020f, 0.012f, -0.026f}, {-0.036f, 0.150f, -0.046f}, 0.004f, Ink(0x1D2430), 8);
    return Put("pen pot", m, s.Stage());
}

static Ref<SceneObject> PutChalk(Screenplay& s, Ink ink) {
    Model m;
    // Half its length down, so that its middle is at the origin. It can then be turned behind an
    // ear or between fingers without leaving its place.
    m += Drum(0.0055f, 0.075f, 10, ink).At(0, -0.0375f, 0);
    return Put("chalk", m, s.Stage());
}
Ref<SceneObject> Chalk(Screenplay& s) { return PutChalk(s, Ink(0xF6F4EE)); }
// The same blue as the fresh strokes on her wall in Stand.cpp; the two are written down separately
// and have to be changed together.
Ref<SceneObject> BrunasChalk(Screenplay& s) { return PutChalk(s, Ink(0x2B64A0)); }

Ref<SceneObject> Coin(Screenplay& s) {
    Model m;
    // Both discs stand on the origin, and the inner one is 0.4 mm higher. So the raised middle
    // shows on the upper side only.
    m += Drum(0.013f, 0.0022f, 20, Ink(0xD9A93C, modelling::Finish::Coat)) +
         Drum(0.0085f, 0.0026f, 16, Ink(0xF0CB6A, modelling::Finish::Coat));
    return Put("coin", m, s.Stage());
}

Ref<SceneObject> Handkerchief(Screenplay& s) {
    constexpr Ink Linen{0xF2F0EA}, Stripe{0x8FA3B5}, Violet{0x8F55FF, modelling::Finish::Glow};
    Model m;
    // The upper layer is a little smaller and off the middle, so that the edges do not meet and it
    // looks folded by hand. The stripe stands out by a millimetre all round and shows only as a
    // line along the sides.
    m += Box({-0.06f, 0, -0.06f}, {0.06f, 0.007f, 0.06f}, Linen) +
         Box({-0.056f, 0.007f, -0.058f}, {0.058f, 0.013f, 0.055f}, Linen) +
         Box({-0.061f, 0.004f, -0.061f}, {0.061f, 0.0052f, 0.061f}, Stripe) +
         Hull({{0.050f, 0.006f, 0.058f}, {0.060f, 0.006f, 0.058f}, {0.056f, 0.013f, 0.070f}, {0.055f, 0.006f, 0.064f}},
              Violet);  // it grows out of the fold
    return Put("handkerchief", m, s.Stage());
}

Ref<SceneObject> Stethoscope(Screenplay& s) {
    constexpr Ink Hose{0x2E4A55, modelling::Finish::Coat};
    Model m;
    m += Drum(0.022f, 0.010f, 18, ink::Steel) +
         Tube({{0, 0.010f, 0}, {0, 0.10f, 0.03f}, {0, 0.24f, 0.02f}}, {0.0045f}, 8, Hose).Smooth(60);
    // Both hoses begin exactly where the middle one ends, at (0, 0.24, 0.02), and the steel begins
    // where they end. Whoever moves one joint has to move its twin as well. The ends are 0.144
    // apart, a head's width.
    for (const float side : {-1.f, 1.f})
        m += Tube({{0, 0.24f, 0.02f}, {side * 0.05f, 0.36f, 0.03f}, {side * 0.085f, 0.48f, 0.01f}}, {0.0045f}, 8, Hose)
                 .Smooth(60) +
             Tube({{side * 0.085f, 0.48f, 0.01f}, {side * 0.09f, 0.56f, 0}, {side * 0.072f, 0.60f, 0}}, {0.0035f}, 6,
                  ink::Steel);
    return Put("stethoscope", m, s.Stage());
}

/// Mint and white. Its bib goes with her chest, its skirt with her hips.
void PutApron(const Person& on, float size) {
    constexpr Ink Mint{0x8FD6BA}, White{0xF7F4EA};
    // Cuts a strip out of a cone that stands round the body. `wide` is its angle in radians,
    // `round` its radii to the side and ahead, and `flare` how much wider the hem is than the top.
    // The skirt's 2.1 are about 120 degrees; straight ahead it is 0.303 from the bone at the top
    // and 0.303 * 1.5 = 0.45 at the hem.
    const auto panel = [=](float top, float bottom, float wide, Vec2 round, float flare, float ahead) {
        // Odd, so that both outer stripes are mint and the panel looks the same from either side.
        constexpr int Stripes = 9;
        Solid cloth;
        for (int i = 0; i < Stripes; ++i) {
            const auto at = [&](float share, float high, float out) {
                // Share 0.5 is straight ahead, so the panel spreads evenly to the left and the
                // right.
                const float turn = (share - 0.5f) * wide;
                // The size multiplies heights, radii and the step ahead alike, so the apron keeps
                // its cut on a smaller woman.
                return Vec3(std::sin(turn) * round.x * out, high, std::cos(turn) * round.y * out + ahead) * size;
            };
            const float a = float(i) / Stripes, b = float(i + 1) / Stripes;
            cloth.Faces.push_back(
                {{at(a, bottom, flare), at(b, bottom, flare), at(b, top, 1), at(a, top, 1)}, i % 2 ? White : Mint});
        }
        Model model;
        model += cloth.Lined(White);
        return model;
    };
    Put("apron", panel(0.10f, -0.40f, 2.1f, {0.338f, 0.303f}, 1.50f, 0), on.Animator->Bone(HumanBone::Hips))
        ->SetLocalPose({});
    Put("bib", panel(0.20f, -0.15f, 1.20f, {0.245f, 0.225f}, 1.18f, 0.012f), on.Animator->Bone(HumanBone::Chest))
        ->SetLocalPose({});
}

void PutSunglasses(const Role& who) {
    constexpr Ink Dark{0x0E1014, modelling::Finish::Gem};
    const Ref<SceneObject> head = who.Acts->Bone(HumanBone::Head);
    for (const HumanBone eye : {HumanBone::LeftEye, HumanBone::RightEye}) {
        Model lens;
        lens += Blob({0.046f, 0.036f, 0.008f}, 16, Dark);
        // Each lens hangs from the head and not from the eye, so it stays still when the eye looks
        // about. It sits 0.024 before the eye and a little below its middle.
        Put("lens", lens, head)
            ->SetLocalPose({who.Acts->Bone(eye)->Position() - head->Position() + Vec3(0, -0.002f, 0.024f)});
    }
}

staging::Hold GripOf(const staging::Thing& cone, const Role& who, staging::Side side, float high) {
    // The cone is held by reference and the body by a bare pointer. Both must outlive the hold, so
    // a temporary `Thing` must not be passed.
    return [&cone, body = who.Acts.get(), side, high](float t) {
        const engine::Quat turn = body->BodyAt(t).Rotation;
        // Points from the hand towards the middle of the body: +x for the left hand, -x for the
        // right. One formula then serves both sides.
        const float in = side == staging::Side::Left ? 1.f : -1.f;
        // The place follows the cone, but the directions follow the body. So a tilted cone moves
        // the hand without twisting the wrist.
        return staging::Grip{cone.PoseAt(t).ToWorld({0, high, 0}) - turn * Vec3(in * 0.012f, 0, 0),
                             turn * Vec3(in * 0.35f, 0.1f, 1), turn * Vec3(in, 0, -0.3f), 0.62f};
    };
}

Ref<SceneObject> GiveWatch(const Role& who) {
    using namespace modelling;
    const auto put = [](const char* name, const Solid& form, const Ref<SceneObject>& parent) {
        Model model;
        model += form;
        const Ref<SceneObject> object = Put(name, model, parent);
        object->SetLocalPose({});
        return object;
    };
    // The layers rise in small steps so that none cuts another: the dial ends at 0.0123, the marks
    // at 0.0126, and the hand begins at 0.0128.
    Solid body = Drum(0.031f, 0.012f, 20, ink::Steel) + Drum(0.027f, 0.0002f, 20, ink::Chalk).At(0, 0.0121f, 0) +
                 Box({-0.004f, 0.002f, 0.031f}, {0.004f, 0.010f, 0.041f}, ink::Brass);
    // Each mark is modelled at the same edge of the dial and then turned about the middle, 30
    // degrees farther each time.
    for (int i = 0; i < 12; ++i)
        body += Box({-0.0009f, 0.0122f, 0.020f}, {0.0009f, 0.0126f, 0.0255f}, ink::Dark).Turn(0, float(i) * 30, 0);
    const Ref<SceneObject> watch = put("watch", body, who.Acts->Bone(HumanBone::RightHand));
    // Replaces the empty pose that `put` has given it. The quarter turn about z lays the watch's
    // axis, its y, across the hand, so that the dial faces away from the palm.
    watch->SetLocalPose({{-0.030f, -0.088f, 0.004f}, engine::FromEuler(0, 0, 90)});
    // Its origin is the middle of the dial and its short end goes past it, so a turn about y moves
    // it as a hand should go. Nothing here turns it: the caller does, by 6 degrees a second for
    // one round a minute.
    return put("second hand", Box({-0.0011f, 0.0128f, -0.006f}, {0.0011f, 0.0134f, 0.023f}, ink::Enamel), watch);
}

Ref<SceneObject> StiffCape(Screenplay& s) {
    constexpr int Columns = 28, Rows = 20;
    // Taken from the hero's own look, so the colours follow his. That look must have a cape, since
    // it is not asked whether there is one.
    const CapeColours colours = *HeroLook().Cape;
    Ink outside, inside;
    outside.Color = colours.Outside, inside.Color = colours.Inside;
    const auto at = [](int column, int row) {
        const float across = float(column) / Columns * 2 - 1, down = float(row) / Rows;
        // From 0.38 wide at the clasp to 1.24 at the hem. The power below 1 lets it widen sooner
        // near the shoulders.
        const float half = staging::Mix(0.19f, 0.62f, std::pow(down, 0.8f));
        // The folds grow with the way down and vanish at the clasp, where the cloth is gathered.
        const float folds = std::cos(across * 14.f) * 0.055f * down + std::cos(across * 5 + 1) * 0.05f * down * down;
        // At the clasp the middle lies 0.06 behind and the edges 0.04 ahead, so the cape closes
        // round the neck. That curve fades towards the hem, which stands about 0.66 behind, apart
        // from the folds.
        const float behind = 0.06f + 0.62f * std::sin(down * 1.35f) + folds - 0.10f * std::abs(across) * (1 - down);
        return Vec3(across * half, 0.02f - 1.18f * down + 0.20f * down * down - 0.03f * std::abs(across), -behind);
    };
    Solid cloth;
    for (int row = 0; row < Rows; ++row)
        for (int column = 0; column < Columns; ++column)
            cloth.Faces.push_back(
                {{at(column, row), at(column + 1, row), at(column + 1, row + 1), at(column, row + 1)}, outside, 70});
    // The outside must look back, towards -z. All faces are wound alike, so the first one answers
    // for the rest. This comes before the lining, which takes its side from it.
    if (cloth.Faces[0].Normal().z > 0) cloth.Flip();
    Model cape;
    cape += cloth.Lined(inside);
    // Does not go through `Put`: it wears the material "Set" instead of the people's one, and its
    // finishes stay as modelled.
    const auto renderer = engine::NewObject("stiff cape", s.Stage())->Add<engine::MeshRenderer>();
    renderer->Mesh = engine::Mesh::Create(cape.Mesh(), "stiff cape");
    renderer->Materials = {engine::Material::Create("Set")};
    return renderer->Object();
}

}  // namespace content::cast
