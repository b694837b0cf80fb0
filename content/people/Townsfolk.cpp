#include "content/people/Townsfolk.h"

#include "content/figures/Person.h"
#include "content/figures/clips/Mishaps.h"
#include "content/figures/clips/Standing.h"
#include "content/figures/clothes/Wardrobe.h"
#include "content/modelling/Inks.h"
#include "content/modelling/Model.h"
#include "engine/animation/Animator.h"
#include "engine/animation/Rig.h"
#include "engine/core/Time.h"

#include <array>

namespace content {
namespace {

using engine::Color, engine::NewObject, engine::RandomSource;
using namespace wear;

constexpr Color Rgb(uint32_t rgb) { return Color::Hex(rgb); }

template <class T, size_t N>
const T& Pick(RandomSource& random, const T (&list)[N]) {
    return list[random.Range(0, int(N))];
}

// A street is mostly quiet: two of five wear a strong colour, the others what hangs in every wardrobe.
constexpr Color StrongTops[] = {Rgb(0xe4572e), Rgb(0xf2c14e), Rgb(0x2a9d8f), Rgb(0xc8323c), Rgb(0x3f9fd0),
                                Rgb(0x7654b8), Rgb(0x2f6fd6), Rgb(0x6aa84f), Rgb(0xf08a24)};
constexpr Color QuietTops[] = {Rgb(0xf1ede4), Rgb(0xd9d2c4), Rgb(0x9fb3c4), Rgb(0x5d6f86),
                               Rgb(0x2f3a4f), Rgb(0x8b8f94), Rgb(0xb9a58a), Rgb(0x6e7d62),
                               Rgb(0xc9a9a0), Rgb(0x3a3b40), Rgb(0xe7dfc8), Rgb(0xa8646a)};
constexpr Color Bottoms[] = {Rgb(0x3d5a80), Rgb(0x2b3f5c), Rgb(0x5f7fa6), Rgb(0x2b2d35), Rgb(0x6b705c),
                             Rgb(0xb7a27f), Rgb(0x4a5568), Rgb(0x23272e), Rgb(0x7a6a5a), Rgb(0xd8d0c0)};
constexpr Color Suits[] = {Rgb(0x2f3a4f), Rgb(0x3a3b40), Rgb(0x5d6f86), Rgb(0x8a7f70)};
constexpr Color Coats[] = {Rgb(0xb08a5c), Rgb(0x33415a), Rgb(0x70747c), Rgb(0x7c3844),
                           Rgb(0x44604e), Rgb(0xd8a83e), Rgb(0x3a3b40)};
constexpr Color ShoeColours[] = {Rgb(0xf0f0ec), Rgb(0x2c2c30), Rgb(0x4a2c2a),
                                 Rgb(0xd9d4c8), Rgb(0x6a5038), Rgb(0xd24040)};

/// One row of the cast. Chance alone gives clumps: most of them in vests and shorts.
struct Role {
    bool Woman;
    float Age, Fat, Muscle, Height;
    int Skin;  // 0 fair .. 7 dark
    HairStyle (*Hair)();
    uint32_t HairColour;
    Outfit (*Wears)();
    Headgear::Kind Gear = Headgear::Kind(-1);
    Beard Beard{};
    bool IsSuit = false;  // trousers as the jacket
};
constexpr uint32_t SkinTones[] = {0xf2cdb0, 0xe8bc98, 0xe0ac86, 0xd09a72, 0xc18a62, 0xa06a48, 0x8a5638, 0x6b4029};
constexpr Color White = Rgb(0xf4f2ec), Grey = Rgb(0x808890), Leather = Rgb(0x3a2a22);

Outfit Top(Outfit outfit) { return outfit.Dyed(Dye::First); }
Outfit Bottom(Outfit outfit) { return outfit.Dyed(Dye::Second); }
Outfit OnFeet(Outfit outfit) { return outfit.Dyed(Dye::Third); }
constexpr Color Any = Rgb(0x7f7f81);  // dyed anew for each person

// clang-format off
const Role Cast[] = {
    {true, 0.15f, 0, 0.15f, 1.72f, 1, HairStyle::Bob, 0xc8924a, [] { return Bottom(Trousers(Any)) + Top(Blazer(Any, White)) + Shoes(Leather); }},
    {false, 0.35f, 0.15f, 0.25f, 1.83f, 2, HairStyle::Combed, 0x3a2a20, [] { return Bottom(Trousers(Any)) + Top(Jacket(Any, White)) + Tie(Rgb(0xa83238)) + Shoes(Leather); }, Headgear::Glasses, {}, true},
    {true, 0.05f, 0.05f, 0.1f, 1.68f, 4, HairStyle::Long, 0x2b1b14, [] { return Top(Dress(Any, White)) + OnFeet(Sneakers(Any)); }},
    {false, 0.1f, 0, 0.3f, 1.79f, 6, HairStyle::Curly, 0x15100e, [] { return Bottom(Jeans(Any)) + Top(Hoodie(Any)) + OnFeet(Sneakers(Any)); }},
    {true, 0.95f, 0.35f, 0.2f, 1.60f, 1, HairStyle::Knot, 0xc4c4c6, [] { return Bottom(Leggings(Any)) + Top(Coat(Any)) + Shoes(Leather); }, Headgear::Glasses},
    {false, 0.4f, 0.85f, 0.3f, 1.76f, 5, HairStyle::Cropped, 0x1c1512, [] { return Bottom(Trousers(Any)) + Top(Shirt(Any)) + Shoes(Leather); }, Headgear::Kind(-1), Beard::Full},
    {true, 0.2f, 0.1f, 0.15f, 1.66f, 7, HairStyle::Curly, 0x15100e, [] { return Bottom(Jeans(Any)) + Top(OpenCoat(Any, Rgb(0xe8d8b8))) + Boots(Leather); }},
    {false, 0.05f, 0, 0.15f, 1.74f, 0, HairStyle::Tousled, 0xa8562e, [] { return Bottom(Jeans(Any)) + ChestBand(Top(TShirt(Any)), White) + OnFeet(Sneakers(Any)); }},
    {true, 0.3f, 0.65f, 0.2f, 1.63f, 3, HairStyle::PonyTail, 0x4a3020, [] { return Bottom(Jeans(Any)) + Top(Blouse(Any)) + OnFeet(Sneakers(Any)); }},
    {false, 1, 0.25f, 0.15f, 1.71f, 2, HairStyle::None, 0xb9b9bd, [] { return Bottom(Trousers(Any)) + Top(Coat(Any)) + Shoes(Leather); }, Headgear::Glasses, Beard::Full, true},
    {true, 0.1f, 0, 0.35f, 1.70f, 2, HairStyle::PonyTail, 0xe2b65a, [] { return Leggings(Rgb(0x23262e)) + Top(TankTop(Any)) + OnFeet(Sneakers(Any)); }},
    {false, 0.2f, 0.05f, 0.55f, 1.86f, 7, HairStyle::Cropped, 0x15100e, [] { return Socks(White) + Bottom(Shorts(Any)) + Top(TShirt(Any)) + OnFeet(Sneakers(Any)); }},
    {true, 0.45f, 0.2f, 0.1f, 1.65f, 0, HairStyle::Bob, 0x7a3a24, [] { return Bottom(Skirt(Any)) + Top(Blouse(Any)) + Shoes(Leather); }},
    {false, 0.3f, 0.1f, 0.3f, 1.80f, 3, HairStyle::Hero, 0x2b1f1a, [] { return Bottom(Jeans(Any)) + Top(OpenCoat(Any, White)) + Boots(Leather); }, Headgear::Kind(-1), Beard(2), true},
    {true, 0.05f, 0.05f, 0.15f, 1.62f, 5, HairStyle::Long, 0x1c1512, [] { return Bottom(Leggings(Any)) + Top(Hoodie(Any)) + OnFeet(Sneakers(Any)); }, Headgear::Beanie},
    {false, 0.35f, 0.3f, 0.6f, 1.78f, 4, HairStyle::Cropped, 0x2b1b14, [] { return Bottom(Overall(Any)) + Vest(Rgb(0xf08a24)) + Boots(Leather); }, Headgear::Cap, Beard(1)},
    {true, 0.25f, 0, 0.1f, 1.75f, 6, HairStyle::Knot, 0x15100e, [] { return Bottom(Skirt(Any)) + Top(Blazer(Any, Rgb(0xe8d0c0))) + Shoes(Leather); }},
    {false, 0.6f, 0.5f, 0.2f, 1.74f, 1, HairStyle::Combed, 0x8c8c92, [] { return Bottom(Trousers(Any)) + Top(Shirt(Any)) + OnFeet(Sneakers(Any)); }, Headgear::Cap},
};
// clang-format on
static_assert(std::size(Cast) == BodyCount);

struct Body {
    Ref<SceneObject> Template;
    Look Look;
};

const Body& BodyOf(int which) {
    static std::array<Body, BodyCount> made;
    Body& body = made[size_t(which)];
    if (body.Template) return body;
    const Role& role = Cast[which];
    Look& look = body.Look =
        RandomPerson(uint64_t(which) * 77 + 5, role.Woman ? Crowd::Women : Crowd::Men);  // the face
    look.Build = {role.Woman ? 1.f : 0.f, role.Fat, role.Muscle};
    look.Face.Age = role.Age;
    look.Height = role.Height;
    look.SkinColour = Rgb(SkinTones[role.Skin]);
    look.EyeColour = role.Skin > 2 ? Rgb(0x3b2416) : which % 3 ? Rgb(0x3f7fa8) : Rgb(0x4f8a54);
    look.LipColour = engine::Lerp(look.SkinColour, Rgb(0xa8323c), role.Woman ? 0.6f : 0.2f);
    look.Hair = role.Hair();
    look.HairColour = Rgb(role.HairColour);
    look.Beard = role.Beard;
    look.Wears = role.Wears();
    look.OnHead.clear();
    if (role.Gear == Headgear::Cap || role.Gear == Headgear::Beanie) look.Hair.Locks.clear();
    if (int(role.Gear) >= 0) look.OnHead.push_back({role.Gear, Rgb(which % 2 ? 0x2f4a6a : 0xb0483c)});
    body.Template = engine::NewTemplate("townsman");
    const Person person = Embody(body.Template, look, {2000, 900, 380});
    person.Face->SetBlendWeight(int(FaceShape::Smile), 18);
    body.Template->Add<Stride>();
    return body;
}

}  // namespace

const std::shared_ptr<const engine::StateGraph>& TownStates() {
    using namespace clips;
    using engine::Clip;
    static const auto graph = std::make_shared<const engine::StateGraph>(engine::StateGraph{
        // clang-format off
        .Layers = {{.Name = "Body",
                    .States = {{"Live", Clip(1, [](float, const engine::Animator& figure) {
                                    return figure.Object()->Get<Stride>()->Pose();
                                })}}},
                   {.Name = "Above",
                    .Mask = engine::MaskFrom(engine::HumanBone::Spine),
                    .States = {{"Null"}, {"Pump", Cheer(1)}, {"Clap", Cheer(2)}, {"Fist", Boo(0)}, {"Shout", Boo(1)}, {"ThumbDown", Boo(2)}, {"Wave", Wave()}}},
                   {.Name = "Whole",
                    .States = {{"Null"},
                               {"Jump", Cheer(0)},
                               {"Stumble", Stumble(0), {}, {"Null", 0.3f}},
                               {"Bump", Bump(From::Front, true), {}, {"Null", 0.25f}},
                               {"FallAhead", LieDown(From::Back), {}, {}},
                               {"FallBack", LieDown(From::Front), {}, {}},
                               {"RiseAhead", StandUp(From::Back), {}, {"Null", 0.35f}},
                               {"RiseBack", StandUp(From::Front), {}, {"Null", 0.35f}}}}}});
    // clang-format on
    return graph;
}

Townsman MakeTownsman(uint64_t seed) {
    RandomSource random(seed * 7919 + 13);
    const Body& body = BodyOf(int(seed % BodyCount));
    Townsman man{
        .Object = engine::Instantiate(body.Template), .Age = body.Look.Face.Age, .Female = body.Look.Build.Female};
    man.IsSporty = seed % BodyCount == 10 || seed % BodyCount == 11;
    man.Object->Name = "townsman " + std::to_string(seed);
    man.Object->SetLocalScale(0.95f + 0.10f * random.Value());
    man.Stride = man.Object->Get<Stride>();
    man.Stride->Bearing = Bearing::Random(random, body.Look.Build.Female, body.Look.Build.Fat, body.Look.Face.Age);
    man.Animator = man.Object->Get<engine::Animator>();
    man.Animator->Graph = TownStates();
    for (engine::SceneObject* child : man.Object->Children())
        if (child->Name.starts_with("Level")) man.Levels.push_back(child);
    man.Face = man.Levels[0]->FirstInChildren<engine::SkinnedMeshRenderer>(true);

    engine::PropertyBlock dyes;
    const bool isSuit = Cast[seed % BodyCount].IsSuit;
    const bool wearsCoat = seed % BodyCount == 4 || seed % BodyCount == 6;
    const Color top = wearsCoat             ? Pick(random, Coats)
                      : isSuit              ? Pick(random, Suits)
                      : random.Chance(0.4f) ? Pick(random, StrongTops)
                                            : Pick(random, QuietTops);
    dyes.Set("_ColorTL", top);
    dyes.Set("_ColorTR", isSuit ? top : Pick(random, Bottoms));
    dyes.Set("_ColorBL", Pick(random, ShoeColours));
    for (const auto& renderer : man.Object->InChildren<engine::SkinnedMeshRenderer>(true)) {
        renderer->SetBlock(dyes);
        if (renderer->Object()->Parent()->Name != "Level0") renderer->CastShadows = engine::Shadows::Off;
    }
    return man;
}

void Townsman::ShowFrom(float distance) {
    constexpr float Ends[] = {5, 12, 30};
    int level = distance < 0.8f ? -1 : 0;  // never a head that fills the picture
    while (level >= 0 && level < 3 && distance > Ends[level] * (level < Level ? 0.92f : 1)) level++;
    if (Shown && Level == level) return;
    Shown = true;
    Level = level;
    // Beyond the nearest form the coarsest one throws the shadow. From close by one would see that its feet have none.
    const int last = int(Levels.size()) - 1;
    for (int i = 0; i < last; i++) Levels[size_t(i)]->SetActive(i == level);
    Levels[size_t(last)]->SetActive(level != 0);
    Levels[size_t(last)]->FirstInChildren<engine::SkinnedMeshRenderer>(true)->CastShadows =
        level == last ? engine::Shadows::On : engine::Shadows::Only;
}

// ---- things ----

namespace {

using namespace modelling;

Solid FormOf(Thing thing) {
    using namespace ink;
    switch (thing) {
        case Thing::Phone: {
            Solid phone = Box({-0.037f, -0.076f, -0.005f}, {0.037f, 0.076f, 0.005f}, Ink(0x1B1D24));
            phone.Decal(Side::Back, {-0.032f, -0.068f}, {0.032f, 0.068f}, Ink(0xBFE3FF, modelling::Finish::Neon),
                        0.002f);
            return phone;
        }
        case Thing::Cup:
            return Lathe({{0.028f, -0.05f}, {0.039f, 0.05f}}, 8, Ink(0xF4F0E6)) +
                   Lathe({{0.036f, -0.02f}, {0.038f, 0.02f}}, 8, Ink(0xA8744A)) +
                   Lathe({{0.042f, 0.05f}, {0.038f, 0.064f}}, 8, Ink(0x3A2C26));
        case Thing::ShoppingBag:
            return Box({-0.06f, -0.46f, -0.15f}, {0.06f, -0.14f, 0.15f}, Ink(0xFFFFFF, modelling::Finish::Paint)) +
                   Bar({0, -0.14f, -0.08f}, {0, 0, 0}, 0.006f, Ink(0x55504A), 3) +
                   Bar({0, -0.14f, 0.08f}, {0, 0, 0}, 0.006f, Ink(0x55504A), 3);
        case Thing::Briefcase:
            return Box({-0.045f, -0.36f, -0.2f}, {0.045f, -0.06f, 0.2f}, Ink(0x4A3326)) +
                   Box({-0.012f, -0.06f, -0.06f}, {0.012f, 0.0f, 0.06f}, Ink(0x2B1E18));
        case Thing::Umbrella: {
            Solid canopy = Lathe({{0.56f, 0.62f}, {0.46f, 0.74f}, {0.25f, 0.84f}, {0.015f, 0.89f}}, 8,
                                 Ink(0xFFFFFF, modelling::Finish::Paint));
            canopy.Drop([](Vec3 normal, Vec3) { return normal.y < -0.9f; });
            return canopy.Lined(Ink(0x50545C)) + Bar({0, -0.12f, 0}, {0, 0.93f, 0}, 0.009f, Ink(0x2A2A30), 4);
        }
        default: return {};
    }
}

const std::shared_ptr<engine::Mesh>& MeshOf(Thing thing) {
    static std::array<std::shared_ptr<engine::Mesh>, size_t(Thing::Count)> made;
    std::shared_ptr<engine::Mesh>& mesh = made[size_t(thing)];
    if (!mesh) {
        Model model;
        model += FormOf(thing);
        mesh = engine::Mesh::Create(model.Mesh(), "thing in a hand");
    }
    return mesh;
}

/// Hangs from a hand, or is held upright: it never turns with the wrist.
class InHand : public engine::Component {
public:
    Ref<SceneObject> Hand, Owner;
    Vec3 Offset{0};  ///< In the hand.
    float Tilt = 0;
    bool Hangs = false, Turns = false;  ///< Turns: goes with the hand like a part of it.

private:
    void OnLateFrame() override {
        const Vec3 place = Hand->ToWorld(Offset);
        if (Turns) return Object()->SetPose({place, Hand->Rotation() * engine::FromEuler(Tilt, 0, 0)});
        float swing = Tilt;
        if (Hangs) {  // a pendulum behind the hand
            const float dt = std::max(engine::Time::Delta(), 1e-3f);
            const float along = glm::dot(place - _was, Owner->Forward()) / dt;
            _swing += ((along - _speed) / dt * -2.2f - _angle * 46 - _swing * 3.5f) * std::min(dt, 0.04f);
            _angle = std::clamp(_angle + _swing * std::min(dt, 0.04f), -28.f, 28.f);
            _speed = along;
            swing = _angle;
        }
        _was = place;
        Object()->SetPose({place, Owner->Rotation() * engine::FromEuler(swing, 0, 0)});
    }
    Vec3 _was{0};
    float _speed = 0, _angle = 0, _swing = 0;
};

}  // namespace

Ref<SceneObject> Give(const Townsman& to, Thing thing, RandomSource& random) {
    static const std::shared_ptr<engine::Material> material = engine::Material::Create("Model");
    const Ref<SceneObject> object = NewObject("thing", to.Object);
    const auto renderer = object->Add<engine::MeshRenderer>();
    renderer->Mesh = MeshOf(thing);
    renderer->Materials = {material};
    engine::PropertyBlock look;
    look.Set("Paint", random.Chance(0.5f) ? Pick(random, StrongTops) : Pick(random, QuietTops));
    renderer->SetBlock(look);
    const auto held = object->Add<InHand>();
    const bool left = thing == Thing::ShoppingBag || thing == Thing::Briefcase;
    held->Hand = to.Animator->Bone(left ? engine::HumanBone::LeftHand : engine::HumanBone::RightHand);
    held->Owner = to.Object;
    held->Offset = {0, -0.085f, 0.01f};
    held->Hangs = left;
    held->Turns = thing == Thing::Phone;
    if (thing == Thing::Phone) held->Offset = {-0.03f, -0.10f, 0.01f};
    return object;
}

}  // namespace content
