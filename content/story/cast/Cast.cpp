/*
 * Dresses four of the story's people, casts them into a screenplay, and turns modelled things into
 * scene objects lit like them. A casting function hands a finished `Look` to `Screenplay::Cast`
 * and then hangs on the role whatever the look cannot carry: a name, an apron, chalk, dark lenses.
 * Those extras need the bones of the cast body, so they come after `Cast`. `Put` is the common way
 * from a `Model` to an object under a parent; the beard here and nearly all carried things go
 * through it.
 */
#include "content/story/cast/Cast.h"

#include "content/figures/clothes/Wardrobe.h"
#include "content/modelling/Inks.h"
#include "content/modelling/Model.h"
#include "engine/render/MeshRenderer.h"

namespace content::cast {

namespace {

/// So much brighter than cloth: oilskin, rubber.
Outfit Shiny(Outfit outfit) {
    // Only the last garment of the outfit gets the finish. That is why `MiraLook` wraps boots and
    // coat one by one before it adds them up, instead of wrapping the sum.
    outfit.Garments.back().Cloth.Finish = Finish::Suit;
    return outfit;
}

Look PilotLook() {
    using namespace wear;
    Look look;
    look.Build = {0, 0.55f, 0.4f}, look.Height = 1.84f;
    look.Face = {.Age = 0.45f, .Jaw = 0.7f, .Nose = 0.3f, .Cheekbones = 0.2f};
    look.Hair = HairStyle::Cropped();
    look.SkinColour = Color::Hex(0x8a5a3c), look.HairColour = Color::Hex(0x1d1a18);
    look.OnHead = {{Headgear::Glasses, Color::Hex(0xc9a24a)}};
    look.Wears = Trousers(Color::Hex(0x262c3a)) + Shoes(Color::Hex(0x1c1a1a)) + Overall(Color::Hex(0x4d5a44)) +
                 Vest(Color::Hex(0x2b3038));
    return look;
}

}  // namespace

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

// Declared in Looks.h as well as in Cast.h, so a change of its signature has to be made in both.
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

// The stand on the promenade builds its own Bruna from this look and sizes her apron by its
// height, so a change here shows there as well as in films.
Look BrunaLook() {
    using namespace wear;
    Look look;
    look.Build = {1, 1.35f, 0}, look.Height = 1.55f;
    look.Proportions = {.Legs = 0.92f, .Neck = 0.72f, .Shoulders = 1.06f, .Hips = 1.16f, .Limbs = 1.16f, .Head = 1.14f};
    look.Face = {.Age = 0.95f, .Jaw = 0.2f, .Nose = 0.5f, .Eyes = 0.2f, .Length = -0.4f};
    look.Hair = HairStyle::Knot();
    look.SkinColour = Color::Hex(0xdca884), look.HairColour = Color::Hex(0xf0ece4);
    look.EyeColour = Color::Hex(0x3f6b4e), look.LipColour = Color::Hex(0xb8685c);
    look.Wears = Leggings(Color::Hex(0x6b5a4a)) + Dress(Color::Hex(0x36586c), Color::Hex(0xf4efe2)) +
                 Shoes(Color::Hex(0x5a4636));
    return look;
}

Role& Mira(Screenplay& s, Vec3 place, float facing) {
    Role& mira = s.Cast("mira", MiraLook(), speech::Woman, place, facing);
    mira.NameText = "speaker/Mira";
    return mira;
}
Role& Olm(Screenplay& s, Vec3 place, float facing) {
    Role& olm = s.Cast("olm", OlmLook(), speech::Clerk, place, facing);
    // The role is cast as "olm" but speaks under another name, so neither can be derived from the
    // other.
    olm.NameText = "speaker/Doctor";
    return olm;
}

Role& Bruna(Screenplay& s, Vec3 place, float facing) {
    Role& bruna = s.Cast("bruna", BrunaLook(), speech::OldWoman, place, facing);
    PutApron(bruna.Acts->Is(), bruna.Acts->Size());
    const Ref<SceneObject> chalk = BrunasChalk(s);
    // The chalk is modelled along y. 78 degrees about x tip it almost level, from front to back,
    // and 0.088 sets it beside the head bone.
    s.Brings(chalk, staging::On(bruna, HumanBone::Head, {{0.088f, 0.085f, 0.02f}, engine::FromEuler(78, 12, 0)}));
    return bruna;
}

Role& Pilot(Screenplay& s, Vec3 place, float facing) {
    Role& pilot = s.Cast("pilot", PilotLook(), speech::HeavyMan, place, facing);
    // The look already wears glasses; this adds dark lenses before both eyes. It measures the eye
    // bones, so it needs the body that `Cast` has made.
    PutSunglasses(pilot);
    return pilot;
}

// Gives the object no pose: whoever calls places it. The name is used for the object and again for
// the mesh, so it must not be moved away in between.
Ref<SceneObject> Put(std::string name, const modelling::Model& model, const Ref<SceneObject>& parent) {
    const auto renderer = engine::NewObject(name, parent)->Add<engine::MeshRenderer>();
    engine::MeshData mesh = model.Mesh();
    for (auto& detail : mesh.Details) {
        const auto was = modelling::Finish(detail[0]);
        // Models and people number their finishes differently, so each vertex is translated: Coat
        // becomes Leather, Gem becomes Eye, Glow stays Glow, and whatever else there is becomes
        // Cloth. The other two bytes are overwritten too, so nothing a model keeps there survives.
        const Finish is = was == modelling::Finish::Glow   ? Finish::Glow
                          : was == modelling::Finish::Coat ? Finish::Leather
                          : was == modelling::Finish::Gem  ? Finish::Eye
                                                           : Finish::Cloth;
        detail = {uint8_t(is), 0, 255};
    }
    renderer->Mesh = engine::Mesh::Create(std::move(mesh), name);
    // One material serves the whole mesh, so differences in shine have to travel in the vertex
    // details set above.
    renderer->Materials = {PeopleMaterial()};
    return renderer->Object();
}

using namespace modelling;

staging::Whereabouts OnHead(const Role& who) {
    const Ref<SceneObject> head = who.Acts->Bone(HumanBone::Head);
    const Vec3 left = who.Acts->Bone(HumanBone::LeftEye)->Position(),
               right = who.Acts->Bone(HumanBone::RightEye)->Position();
    // The distance between the eyes is the measure, so the helmet's seat grows with the head. With
    // eyes 0.06 apart it lies 0.025 above their middle and 0.069 behind it.
    const float apart = engine::Distance(left, right);
    return staging::On(who, HumanBone::Head,
                       {(left + right) * 0.5f - head->Position() + Vec3(0, 0.42f, -1.15f) * apart});
}

// Needs nothing of the screenplay, since the beard hangs from the head bone and goes wherever that
// goes.
Ref<SceneObject> Beard(Screenplay&, const Role& who) {
    constexpr Ink Vanilla{0xFFF4D6, modelling::Finish::Coat};
    Solid beard;
    const auto lump = [&](float x, float y, float z, float size, float tall) {
        beard += Blob(Vec3(size, tall, size * 0.8f), 14, Vanilla).At(x, y, z);
    };
    for (int i = -4; i <= 4; ++i) {  // from ear to ear, longest at the chin
        // `side` runs from -1 to 1, and `round` is 1 at the chin and about 0.22 at the ears. So
        // the lumps are 0.145 tall in the middle and 0.086 at the ends, where they also sit higher
        // and farther back.
        const float side = float(i) / 4, round = std::cos(side * 1.35f);
        lump(side * 0.060f, -0.070f - 0.045f * round, 0.052f * round + 0.012f, 0.046f, 0.070f + 0.075f * round);
    }
    for (const float side : {-1.f, 1.f})
        lump(side * 0.02f, -0.052f, 0.086f, 0.040f, 0.016f), lump(side * 0.038f, -0.062f, 0.074f, 0.026f, 0.026f);
    // Three lumps of unequal height and place, so that the tip does not end in a smooth ball.
    lump(0, -0.155f, 0.062f, 0.034f, 0.10f), lump(0.016f, -0.125f, 0.070f, 0.03f, 0.09f),
        lump(-0.018f, -0.13f, 0.068f, 0.03f, 0.08f);
    Model model;
    model += beard;
    const Ref<SceneObject> head = who.Acts->Bone(HumanBone::Head), object = Put("beard", model, head);
    // Only the height of the eye is taken. The left eye lies off the middle, and its x would pull
    // the beard to one side. All heights above are therefore counted from eye level.
    object->SetLocalPose({{0, who.Acts->Bone(HumanBone::LeftEye)->Position().y - head->Position().y, 0.012f}});
    return object;
}

}  // namespace content::cast
