/*
 * Builds Mira's boat and the coat front that she wears over somebody. The boat is a copy of the
 * speedboat in traffic, made larger, with a wheel and a beacon added; `AtWheel` derives her
 * standing place from the seat of the same design, and the wheel is set by it. `Lap` makes two
 * coat halves and a jumper as sheets that follow the curve of her chest, hangs them on her chest
 * bone, and `Open` swings the halves aside.
 */
#include "content/story/cast/Boat.h"

#include "content/modelling/Model.h"
#include "content/props/LampFlare.h"
#include "content/story/cast/Cast.h"
#include "content/traffic/VehicleTemplate.h"

#include <cmath>

namespace content::cast {

namespace {

constexpr float Size = 1.25f;  // of those in traffic

const VehicleTemplate& Design() {
    // Made at the first call and kept, so boat and `AtWheel` measure the same design. The vehicle
    // list must know "speedboat", as the result is used at once.
    static const VehicleTemplate design(*FindVehicle("speedboat"), 3000);
    return design;
}

using modelling::Solid, modelling::Ink;

constexpr float Seam = 0.19f, Top = 1.36f, Hem = 0.74f;  // metres, as seen from between her feet

/// How far her front is before her middle.
float Chest(float x) { return 0.150f * std::sqrt(std::max(0.f, 1 - x * x / (0.225f * 0.225f))); }

/// A sheet from her neck to her hips, between two edges, `ahead` of her. 0 is its top, 1 its hem.
template <class Edge, class Ahead>
Solid Sheet(Edge from, Edge to, Ink ink, Ahead ahead) {
    constexpr int Across = 14, Down = 20;
    // A corner of the grid: the row sets the height, from 1.36 at row 0 over 1.05 at row 10 to
    // 0.74 at row 20, and the column goes from one edge to the other at that height.
    const auto at = [&](int column, int row) {
        const float down = float(row) / Down;
        const float x = staging::Mix(from(down), to(down), float(column) / Across);
        return Vec3(x, staging::Mix(Top, Hem, down), ahead(x, down));
    };
    Solid sheet;
    for (int row = 0; row < Down; ++row)
        for (int column = 0; column < Across; ++column)
            sheet.Faces.push_back(
                {{at(column, row), at(column + 1, row), at(column + 1, row + 1), at(column, row + 1)}, ink, 70});
    // Which way the faces look depends on the order of the two edges. The first face decides for
    // the whole sheet, which has to look ahead, towards +z.
    if (sheet.Faces[0].Normal().z < 0) sheet.Flip();
    return sheet;
}

/// From the seam to the buttons, over whoever sits below it.
Solid Front(float out) {
    constexpr Ink Oilskin{0xF5B912, modelling::Finish::Coat}, Lining{0xC08A1E};
    const auto ahead = [](float x, float down) {
        // `belly` is fullest about halfway down and fades to the hem; `round` falls from 1 in the
        // middle to 0 at the seam. Rounding can push either sine or cosine just below 0, and a
        // broken power of that would be no number, hence the `max`. In the middle at its fullest
        // it lies 0.305 before her: 0.15 - 0.06 + 0.065 + 0.15.
        const float belly = std::pow(std::max(0.f, std::sin(engine::Pi * (0.04f + down * 0.96f))), 1.3f),
                    round = std::cos(engine::Pi / 2 * std::min(1.f, std::abs(x) / Seam));
        return Chest(x) - 0.06f + 0.065f * std::min(1.f, 4 * belly) +
               0.15f * belly * std::pow(std::max(0.f, round), 0.8f);
    };
    using Edge = float (*)(float down);
    // The button edge starts 0.114 from the middle and reaches it a quarter of the way down, which
    // leaves the neck open in a V.
    const Edge buttons = [](float down) { return Seam * 0.6f * std::max(0.f, 1 - 4 * down); },
               seam = [](float) { return Seam; };
    Solid front = Sheet(seam, buttons, Oilskin, ahead);
    // The other half is the same one mirrored, so the two meet at x = 0.
    if (out < 0) front.Scale({-1, 1, 1});
    return front.Lined(Lining);
}
Solid Jumper() {
    constexpr Ink Wool{0x2B3A4C};
    // Half its width: 0.012 at the neck, 0.157 from five eighths of the way down.
    const auto edge = [](float out) {
        return [out](float down) { return out * (0.012f + 0.145f * std::sqrt(std::min(1.f, 1.6f * down))); };
    };
    return Sheet(edge(-1), edge(1), Wool, [](float x, float) { return Chest(x) + 0.004f; });
}

/// On a column before her, as high as her right hand holds it.
void AddWheel(const Ref<SceneObject>& boat) {
    using namespace modelling;
    constexpr Ink Grey{0x3A4450}, Rubber{0x1B2026}, Spokes{0xD8DDE2};
    constexpr float Radius = 0.17f, Rim = 0.016f, High = 1.03f, Ahead = 0.47f;  // metres, as seen from between her feet
    const Vec3 axis = engine::Normalised(Vec3(0, 0.45f, -1));
    Solid wheel = Hoop({}, axis, Radius, Rim, 24, Rubber);
    for (const float turn : {0.f, 120.f, 240.f}) {
        // Turned about z first, then tipped by some 24 degrees like the axis; without the tip the
        // spokes would leave the plane of the rim.
        const Vec3 out = engine::FromEuler(engine::Degrees(std::atan2(axis.y, -axis.z)), 0, 0) *
                         (engine::FromEuler(0, 0, turn) * engine::Up) * Radius;
        wheel += Tube({{}, out}, {0.012f}, 6, Spokes);
    }
    Model helm;
    helm += wheel.At(0, High, Ahead) + Tube({{0, High, Ahead}, {0, High - 0.08f, Ahead + 0.16f}}, {0.03f}, 8, Spokes) +
            Box({0.34f, High - 0.06f, 0.2f}, Grey).Bevel(0.03f, engine::Up).At(0, 0, Ahead + 0.2f);
    const Ref<SceneObject> object = Put("helm", helm, boat);
    // The wheel is measured in real metres, but a child of the boat grows with it. Dividing place
    // and scale by `Size` cancels that: 0.8 times 1.25 is 1.
    object->SetLocalPosition(AtWheel() / Size);
    object->SetLocalScale(1 / Size);
}

}  // namespace

Ref<SceneObject> Speedboat(const Ref<SceneObject>& parent) {
    const Ref<SceneObject> boat = engine::Instantiate(Design().Object, parent);
    boat->SetLocalScale(Size);
    AddWheel(boat);
    AddBeacon({0.8f, 1.2f, -2.2f}, *boat);  // by night one sees little else of her
    return boat;
}

Vec3 AtWheel() {
    constexpr Vec3 BeforeSeat{0, -0.205f, 0.51f};
    // Already enlarged, in metres from the boat's origin. As a local position below the boat it
    // must be divided by `Size` again, as `AddWheel` does.
    return (Design().Part("seat")->LocalPosition() + BeforeSeat) * Size;
}

Lap::Lap(const Person& mira) {
    const Ref<SceneObject> chest = mira.Animator->Bone(engine::HumanBone::Chest);
    // How far the chest bone is from her origin, along her own axes, in the pose she has at this
    // moment.
    const Vec3 above = engine::Inverse(mira.Object->Rotation()) * (chest->Position() - mira.Object->Position());
    const auto put = [&](const char* name, Solid form, Vec3 hinge) {
        modelling::Model model;
        // The form is shifted to have its hinge at the origin, and the object is put back by as
        // much. So it lies where it was measured, yet turns about the seam. With the bone 1.2 up,
        // a hinge at (0.19, 0, 0.06) goes to (0.19, -1.2, 0.06).
        model += form.At(-hinge);
        const Ref<SceneObject> object = Put(name, model, chest);
        object->SetLocalPose({hinge - above});
        return object;
    };
    for (const int side : {0, 1}) {
        const float out = side ? -1.f : 1.f;
        _halves[size_t(side)] = put("lap", Front(out), {out * Seam, 0, 0.06f});
    }
    _jumper = put("jumper", Jumper(), {});
    Open(0);
}

void Lap::Open(float share) const {
    constexpr float Wide = 160, Flat = 0.25f, Narrow = 0.34f;  // degrees; what is left of its belly, and of it
    for (const int side : {0, 1}) {
        // Halfway, a half has turned by 80 degrees and keeps 0.67 of its width and 0.625 of its
        // depth. The angle is not limited here, so `share` has to stay between 0 and 1.
        _halves[size_t(side)]->SetLocalRotation(engine::FromEuler(0, (side ? -Wide : Wide) * share, 0));
        _halves[size_t(side)]->SetLocalScale({staging::Mix(1.f, Narrow, share), 1, staging::Mix(1.f, Flat, share)});
    }
    _jumper->SetActive(share > 0.01f);
}

}  // namespace content::cast
