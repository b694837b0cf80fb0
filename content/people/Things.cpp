/*
 * Models what people carry out of simple solids and lists each thing with the hand it belongs in.
 * `Rows` is the one table behind it: `MakeThings` turns each row into a template and an entry with
 * bone and offset. Two small components work on the finished objects: one turns a thing in the
 * hand, frame by frame, the other draws its colour. The solids are built around the grip at their
 * origin, which is therefore the point they turn about.
 */
#include "content/people/Things.h"

#include "content/modelling/Inks.h"
#include "content/modelling/Model.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/render/MeshRenderer.h"
#include "game/foundation/tables/PedestrianAnimHashes.h"

#include <cmath>
#include <optional>

namespace content {
namespace {

using namespace modelling;
using engine::HumanBone, engine::Ref, engine::SceneObject;

/// How a thing lies in a hand: like a part of it, upright whatever the wrist does, as a pendulum, or turned to the
/// hero.
enum class Hold { Firm, Upright, Hangs, Aims };

/// Turns what is not held firmly. Once nobody holds it, it is left alone.
class InHand : public engine::Component {
public:
    Hold Way = Hold::Upright;

private:
    void OnStarted() override { _rest = Object()->LocalPosition(); }  // by now it has its place in the hand
    void OnEnabled() override {
        // Without the old place the first frame measures no movement, so a thing that is taken up
        // again does not swing from the way it made meanwhile.
        _was.reset();
        _speed = _angle = _swing = 0;
    }
    void OnLateFrame() override {
        const Ref<engine::Animator> figure = Object()->InParents<engine::Animator>();
        if (!figure) return;
        const SceneObject& owner = *figure->Object();
        // The place comes from the hand, the rotation further down from the figure: so the thing
        // goes along with the hand but ignores how the wrist turns.
        const Vec3 place = Object()->Parent()->ToWorld(_rest);
        float swing = 0;
        if (Way == Hold::Hangs) {
            // The lower bound keeps the divisions below finite, the upper one keeps the pendulum
            // from building up in a long frame.
            const float dt = std::clamp(engine::Time::Delta(), 1e-3f, 0.04f);
            const float along = glm::dot(place - _was.value_or(place), owner.Forward()) / dt;
            // Pushed against the hand's acceleration, drawn back by 46 and slowed by 3.5; left
            // alone it swings once in about 0.93 s. The new speed goes into the angle at once,
            // which keeps the motion steady.
            _swing += ((along - _speed) / dt * -2.2f - _angle * 46 - _swing * 3.5f) * dt;
            _angle = std::clamp(_angle + _swing * dt, -28.f, 28.f);
            // Only now, as the line for the swing needs the speed of the frame before.
            _speed = along;
            swing = _angle;
        }
        _was = place;
        // The parameter is taken as the sine of the angle: 0.5 turns the thing by -30 degrees.
        // Beyond 1 the arc sine has no value, hence the clamp.
        if (Way == Hold::Aims)
            swing =
                -engine::Degrees(std::asin(std::clamp(figure->Get(game::PedestrianAnimHashes::AimOffset), -1.f, 1.f)));
        Object()->SetPose({place, owner.Rotation() * engine::FromEuler(swing, 0, 0)});
    }

    Vec3 _rest{0};             // in the hand
    std::optional<Vec3> _was;  // in the world, a frame ago
    float _speed = 0, _angle = 0, _swing = 0;
};

/// Bags and umbrellas have any colour.
class Coloured : public engine::Component {
    void OnCreated() override {
        static constexpr uint32_t Colours[] = {0xe4572e, 0x2a9d8f, 0x3f9fd0, 0xd9d2c4, 0x2f3a4f,
                                               0xf2c14e, 0x8b8f94, 0x3a3b40, 0xc8323c, 0x5d6f86};
        engine::PropertyBlock look;
        // Set on this renderer alone, because the material is shared by all the things.
        look.Set("Paint", engine::Color::Hex(Colours[engine::Random::Range(0, int(std::size(Colours)))]));
        Object()->Get<engine::MeshRenderer>()->SetBlock(look);
    }
};

using Ink = modelling::Ink;
constexpr auto Paint = modelling::Finish::Paint;

Solid Phone() {
    Solid phone = Box({-0.037f, -0.076f, -0.005f}, {0.037f, 0.076f, 0.005f}, Ink(0x1B1D24));
    phone.Decal(Side::Back, {-0.032f, -0.068f}, {0.032f, 0.068f}, Ink(0xBFE3FF, modelling::Finish::Neon), 0.002f);
    return phone;
}
Solid Cup() {
    return Lathe({{0.028f, -0.05f}, {0.039f, 0.05f}}, 8, Ink(0xF4F0E6)) +
           Lathe({{0.036f, -0.02f}, {0.038f, 0.02f}}, 8, Ink(0xA8744A)) +
           Lathe({{0.042f, 0.05f}, {0.038f, 0.064f}}, 8, Ink(0x3A2C26));
}
// Both handles run together at the origin, where the hand holds them, and the bag hangs below.
// White with the `Paint` finish marks the part for `Coloured`, as on the handbag and the umbrella.
Solid ShoppingBag() {
    return Box({-0.06f, -0.46f, -0.15f}, {0.06f, -0.14f, 0.15f}, Ink(0xFFFFFF, Paint)) +
           Bar({0, -0.14f, -0.08f}, {0, 0, 0}, 0.006f, Ink(0x55504A), 3) +
           Bar({0, -0.14f, 0.08f}, {0, 0, 0}, 0.006f, Ink(0x55504A), 3);
}
Solid Handbag() {
    return Box({-0.045f, -0.36f, -0.13f}, {0.045f, -0.18f, 0.13f}, Ink(0xFFFFFF, Paint)) +
           Bar({0, -0.18f, -0.09f}, {0, 0, 0}, 0.008f, Ink(0x3A2C26), 3) +
           Bar({0, -0.18f, 0.09f}, {0, 0, 0}, 0.008f, Ink(0x3A2C26), 3);
}
Solid Briefcase() {
    return Box({-0.045f, -0.36f, -0.2f}, {0.045f, -0.06f, 0.2f}, Ink(0x4A3326)) +
           Box({-0.012f, -0.06f, -0.06f}, {0.012f, 0.0f, 0.06f}, Ink(0x2B1E18));
}
Solid Umbrella() {
    Solid canopy = Lathe({{0.56f, 0.62f}, {0.46f, 0.74f}, {0.25f, 0.84f}, {0.015f, 0.89f}}, 8, Ink(0xFFFFFF, Paint));
    // Takes away the faces that look straight down, so the canopy is open below and its lining
    // shows.
    canopy.Drop([](Vec3 normal, Vec3) { return normal.y < -0.9f; });
    return canopy.Lined(Ink(0x50545C)) + Bar({0, -0.12f, 0}, {0, 0.93f, 0}, 0.009f, Ink(0x2A2A30), 4);
}
/// Its barrel points along z.
Solid Gun() {
    const Ink steel(0x2A2D34), dark(0x17181C);
    return Box({-0.02f, 0.02f, -0.22f}, {0.02f, 0.09f, 0.24f}, steel) +
           Bar({0, 0.06f, 0.24f}, {0, 0.06f, 0.46f}, 0.012f, dark, 6) +
           Box({-0.016f, -0.09f, -0.05f}, {0.016f, 0.02f, 0.0f}, dark) +
           Box({-0.014f, -0.13f, 0.06f}, {0.014f, 0.02f, 0.11f}, dark) +
           Box({-0.016f, -0.02f, -0.40f}, {0.016f, 0.07f, -0.22f}, dark);
}
Solid Bottle() {
    return Lathe({{0.034f, -0.10f}, {0.036f, 0.05f}, {0.014f, 0.11f}, {0.014f, 0.15f}}, 8, Ink(0x3E7A4C));
}
Solid Rock() { return Lathe({{0.03f, -0.05f}, {0.065f, -0.01f}, {0.05f, 0.04f}, {0.01f, 0.055f}}, 6, Ink(0x8A857C)); }

// One thing to hold. `Form` is a plain function, so a row can be recognised by it, as
// `MakeTemplate` does with the gun.
struct Row {
    const char* Name;
    Solid (*Form)();
    HumanBone Hand;
    Hold Way;
    bool IsColoured;
    Vec3 Offset, Turned;  // in the hand
};
// clang-format off
const Row Rows[] = {
    {"phone",        Phone,       HumanBone::RightHand, Hold::Firm,    false, {-0.03f, -0.10f, 0.01f},  {0, 0, 0}},
    {"cup",          Cup,         HumanBone::RightHand, Hold::Upright, false, {0, -0.085f, 0.01f},      {0, 0, 0}},
    {"shopping bag", ShoppingBag, HumanBone::LeftHand,  Hold::Hangs,   true,  {0, -0.085f, 0.01f},      {0, 0, 0}},
    {"handbag",      Handbag,     HumanBone::LeftHand,  Hold::Hangs,   true,  {0, -0.085f, 0.01f},      {0, 0, 0}},
    {"briefcase",    Briefcase,   HumanBone::LeftHand,  Hold::Hangs,   false, {0, -0.085f, 0.01f},      {0, 0, 0}},
    {"umbrella",     Umbrella,    HumanBone::RightHand, Hold::Upright, true,  {0, -0.085f, 0.01f},      {0, 0, 0}},
    {"gun",          Gun,         HumanBone::RightHand, Hold::Aims,    false, {0, -0.07f, 0.01f},       {0, 0, 0}},
    {"bottle",       Bottle,      HumanBone::RightHand, Hold::Firm,    false, {0, -0.09f, 0.02f},       {90, 0, 0}},
    {"rock",         Rock,        HumanBone::RightHand, Hold::Firm,    false, {0, -0.10f, 0.02f},       {0, 0, 0}},
};
// clang-format on

Ref<SceneObject> MakeTemplate(const Row& row) {
    // One material for all; the colours of the parts are in the mesh.
    static const std::shared_ptr<engine::Material> material = engine::Material::Create("Model");
    const Ref<SceneObject> object = engine::NewTemplate(row.Name);
    const auto renderer = object->Add<engine::MeshRenderer>();
    Model model;
    model += row.Form();
    renderer->Mesh = engine::Mesh::Create(model.Mesh(), row.Name);
    renderer->Materials = {material};
    // What is held firmly needs no component: as a child of the hand it follows by itself.
    if (row.Way != Hold::Firm) object->Add<InHand>()->Way = row.Way;
    if (row.IsColoured) object->Add<Coloured>();
    // One centimetre before the end of the barrel, which lies at z = 0.46, and at the same height.
    // If the gun's form changes, this has to follow.
    if (row.Form == Gun) NewObject("muzzle", object)->SetLocalPosition({0, 0.06f, 0.47f});
    return object;
}

}  // namespace

// Each call builds all the templates anew, and the entries keep the order of the table.
std::shared_ptr<game::PropRegistry> MakeThings() {
    const auto things = std::make_shared<game::PropRegistry>();
    things->Name = "what people hold";
    for (const Row& row : Rows) {
        const auto thing = std::make_shared<game::PropAttatchment>();
        thing->Name = row.Name;
        thing->PropPrefab = MakeTemplate(row);
        thing->AttachBone = row.Hand;
        // `InHand` later takes its place in the hand from where the thing lies at its start, so
        // this offset also decides the point about which it swings.
        thing->PositionOffset = row.Offset;
        thing->RotationOffset = row.Turned;
        things->items.push_back(thing);
    }
    return things;
}

}  // namespace content
