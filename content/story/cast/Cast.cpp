#include "content/story/cast/Cast.h"

#include "content/figures/clothes/Wardrobe.h"
#include "content/modelling/Inks.h"
#include "content/modelling/Model.h"
#include "content/story/cast/Looks.h"
#include "engine/render/MeshRenderer.h"

namespace content::cast {

namespace {

/// So much brighter than cloth: oilskin, rubber.
Outfit Shiny(Outfit outfit) {
    outfit.Garments.back().Cloth.Finish = Finish::Suit;
    return outfit;
}

Look MiraLook() {
    using namespace wear;
    Look look;
    look.Build = {1, 0.12f, 0.25f}, look.Height = 1.70f,
    look.Proportions = {.Legs = 1.03f, .Neck = 0.74f, .Head = 1.05f};
    look.Face = {.Age = 0.12f, .Jaw = -0.4f, .Eyes = 0.6f, .Lips = 0.3f, .Cheekbones = 0.6f};
    look.Hair = HairStyle::PonyTail();
    look.SkinColour = Color::Hex(0xc98d66), look.HairColour = Color::Hex(0x2b1b14);
    look.EyeColour = Color::Hex(0x6a4526), look.LipColour = Color::Hex(0xa8554a);
    look.Wears =
        Trousers(Color::Hex(0x27313c)) + Shiny(Boots(Color::Hex(0x1f3b38))) + Shiny(Coat(Color::Hex(0xf5b912)));
    return look;
}

}  // namespace

Look OlmLook() {
    using namespace wear;
    Look look;
    look.Build = {0, 0, 0}, look.Height = 1.96f;
    look.Proportions = {
        .Legs = 1.1f, .Arms = 1.06f, .Neck = 1.12f, .Shoulders = 0.88f, .Hips = 0.9f, .Limbs = 0.8f, .Head = 0.98f};
    look.Face = {.Age = 0.5f, .Jaw = -0.6f, .Nose = 0.9f, .Eyes = 0.3f, .Cheekbones = 0.7f, .Length = 0.8f};
    look.Hair = HairStyle::Combed();
    look.SkinColour = Color::Hex(0xe6bfa0), look.HairColour = Color::Hex(0x5c5a58),
    look.EyeColour = Color::Hex(0x6f8797);
    look.OnHead = {{Headgear::Glasses}};
    look.Wears = Trousers(Color::Hex(0x3a3d44)) + Shoes(Color::Hex(0x26221f)) +
                 OpenCoat(Color::Hex(0xc9ccca), Color::Hex(0x7f9bb0)) + Tie(Color::Hex(0x2f4a3c));
    return look;
}

Role& Mira(Screenplay& s, Vec3 place, float facing) { return s.Cast("mira", MiraLook(), speech::Woman, place, facing); }
Role& Olm(Screenplay& s, Vec3 place, float facing) { return s.Cast("olm", OlmLook(), speech::Clerk, place, facing); }

Ref<SceneObject> Put(std::string name, const modelling::Model& model, const Ref<SceneObject>& parent) {
    const auto renderer = engine::NewObject(name, parent)->Add<engine::MeshRenderer>();
    engine::MeshData mesh = model.Mesh();
    for (auto& detail : mesh.Details) {
        const auto was = modelling::Finish(detail[0]);
        const Finish is = was == modelling::Finish::Glow   ? Finish::Glow
                          : was == modelling::Finish::Coat ? Finish::Leather
                          : was == modelling::Finish::Gem  ? Finish::Eye
                                                           : Finish::Cloth;
        detail = {uint8_t(is), 0, 255};
    }
    renderer->Mesh = engine::Mesh::Create(std::move(mesh), name);
    renderer->Materials = {PeopleMaterial()};
    return renderer->Object();
}

using namespace modelling;

Ref<SceneObject> Cone(Screenplay& s, bool isBitten) {
    constexpr Ink Waffle{0xC98A45}, Crust{0xA96C2E}, Vanilla{0xFFF0C4, modelling::Finish::Coat};
    Model cone;
    cone += Lathe({{0.004f, 0}, {0.030f, 0.105f}, {0.033f, 0.113f}, {0.028f, 0.113f}}, 18, Waffle).Smooth(40);
    for (int i = 0; i < 9; ++i)  // its pattern
        for (const float way : {-1.f, 1.f}) {
            const float from = float(i) * FullTurn / 9, to = from + way * 0.9f;
            cone += Bar(Polar(0.007f, from, 0.012f), Polar(0.0305f, to, 0.105f), 0.0009f, Crust, 3);
        }
    std::vector<Bump> lumps{{{0.02f, 0.02f, 0.01f}, 0.02f, 0.004f}, {{-0.02f, -0.01f, 0.02f}, 0.016f, 0.004f}};
    if (isBitten)  // by a small mouth
        for (const float x : {-0.012f, 0.f, 0.012f})
            lumps.push_back({{0.028f - std::abs(x) * 0.3f, 0.019f, 0.014f + x}, 0.017f, -0.019f});
    cone += Blob({0.072f, 0.066f, 0.072f}, isBitten ? 40 : 20, Vanilla, lumps).At(0, 0.134f, 0);
    cone += Lathe({{0.026f, 0.112f}, {0.0375f, 0.113f}, {0.038f, 0.119f}, {0.03f, 0.126f}}, 18, Vanilla).Smooth(60);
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
    shell.Drop([](Vec3 normal, Vec3 at) { return normal.y < -0.9f && at.y < 0.001f; });  // it is open below
    Model helmet;
    helmet += shell.Lined(Inside).Scale({0.9f, 1, 1.05f});
    helmet += Band({0, 0.001f, 0}, 0.134f, 0.162f, 28, Yellow).Lined(Inside).Scale({0.9f, 1, 1.05f});
    helmet += Hull(
        Both({{0.085f, 0.002f, 0.125f}, {0.060f, 0.000f, 0.205f}, {0.085f, 0.012f, 0.125f}, {0.06f, 0.006f, 0.205f}}),
        Yellow);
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

staging::Whereabouts OnHead(const Role& who) {
    const Ref<SceneObject> head = who.Acts->Bone(HumanBone::Head);
    const Vec3 left = who.Acts->Bone(HumanBone::LeftEye)->Position(),
               right = who.Acts->Bone(HumanBone::RightEye)->Position();
    const float apart = engine::Distance(left, right);
    return staging::On(who, HumanBone::Head,
                       {(left + right) * 0.5f - head->Position() + Vec3(0, 0.42f, -1.15f) * apart});
}

Ref<SceneObject> Beard(Screenplay&, const Role& who) {
    constexpr Ink Vanilla{0xFFF4D6, modelling::Finish::Coat};
    Solid beard;
    const auto lump = [&](float x, float y, float z, float size, float tall) {
        beard += Blob(Vec3(size, tall, size * 0.8f), 14, Vanilla).At(x, y, z);
    };
    for (int i = -4; i <= 4; ++i) {  // from ear to ear, longest at the chin
        const float side = float(i) / 4, round = std::cos(side * 1.35f);
        lump(side * 0.060f, -0.070f - 0.045f * round, 0.052f * round + 0.012f, 0.046f, 0.070f + 0.075f * round);
    }
    for (const float side : {-1.f, 1.f})
        lump(side * 0.02f, -0.052f, 0.086f, 0.040f, 0.016f), lump(side * 0.038f, -0.062f, 0.074f, 0.026f, 0.026f);
    lump(0, -0.155f, 0.062f, 0.034f, 0.10f), lump(0.016f, -0.125f, 0.070f, 0.03f, 0.09f),
        lump(-0.018f, -0.13f, 0.068f, 0.03f, 0.08f);
    Model model;
    model += beard;
    const Ref<SceneObject> head = who.Acts->Bone(HumanBone::Head), object = Put("beard", model, head);
    object->SetLocalPose({{0, who.Acts->Bone(HumanBone::LeftEye)->Position().y - head->Position().y, 0.012f}});
    return object;
}

Ref<SceneObject> Clipboard(Screenplay& s) {
    constexpr Ink Board{0x7A5230}, Sheet{0xF2EFE6}, Ruled{0x8FA3B5};
    Model m;
    m += Box({-0.115f, -0.16f, -0.004f}, {0.115f, 0.16f, 0}, Board) +
         Box({-0.105f, -0.15f, 0}, {0.105f, 0.135f, 0.002f}, Sheet) +
         Box({-0.04f, 0.13f, 0}, {0.04f, 0.165f, 0.012f}, ink::Steel);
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
    for (int i = 0; i < 4; ++i)
        m += Box({-0.018f, 0.030f + 0.011f * i, -0.0185f}, {0.018f, 0.035f + 0.011f * i, -0.016f}, ink::Iron);
    return Put("radio", m, s.Stage());
}

Ref<SceneObject> PenPot(Screenplay& s) {
    constexpr Ink Pot{0x24456B, modelling::Finish::Coat};
    Model m;
    m +=
        Lathe({{0.0385f, 0}, {0.041f, 0.004f}, {0.041f, 0.095f}, {0.0375f, 0.095f}, {0.0365f, 0.012f}, {0.001f, 0.01f}},
              24, Pot)
            .Smooth(40);
    m += Bar({0.022f, 0.012f, -0.024f}, {0.045f, 0.155f, -0.040f}, 0.004f, Ink(0xC8402E), 8) +
         Bar({-0.020f, 0.012f, -0.026f}, {-0.036f, 0.150f, -0.046f}, 0.004f, Ink(0x1D2430), 8);
    return Put("pen pot", m, s.Stage());
}

}  // namespace content::cast
