/*
 * Covers the infant with a china skin and living eyes, and supplies the poses and hand holds for
 * its scenes. The constructor hides parts of the infant, hangs a skin on them and lets both eyes
 * follow one shared track of lid openings. Opens and Blinks write to that track at the play's
 * present time, so they belong between the waits of a film. Sheds undoes the exchange part by
 * part. The motions are built once and shared, while Up and OverEye return functions that work out
 * a hand's place whenever they are asked.
 */
#include "content/foes/Foes.h"
#include "content/foes/Kit.h"
#include "content/story/chapter3/statue/Statue.h"
#include "engine/render/Mesh.h"
#include "engine/render/MeshRenderer.h"

namespace content::statue {

using namespace modelling;
using engine::Ref, engine::SceneObject, modelling::Finish;
using foes::Motion, foes::Hits, staging::Giant, staging::Hold, staging::Grip;
using enum foes::Turn;

namespace {

constexpr Ink China(0xF3ECE0, Finish::Coat), Blush(0xE79C84, Finish::Coat), Rim(0x2C3A44, Finish::Coat),
    Cold(0x67F3DC, Finish::Glow), Gold(0xE0A63A, Finish::Coat), Lips(0xC8705E, Finish::Coat),
    Shine(0xFFFFFF, Finish::Glow);
constexpr Vec3 Skull(0, 57, 33);  // as the infant is written, before it is made larger
constexpr float Larger = 1.2f;

/// `form` in the places in which the infant is written.
Ref<SceneObject> Put(const std::string& name, Solid form, const Ref<SceneObject>& on, Vec3 pivot) {
    static const Surfaces surfaces("giant skin");
    // The pivot comes off before the scaling, so it lands on the origin of the part and the form
    // grows about it. The middle of the skull, (0, 57, 33) with the head's pivot (0, 43, 19), ends
    // at (0, 14, 14) times 1.2, which is 16.8 up and 16.8 forward.
    form.At(-pivot);
    form.Scale(Larger);
    Model model;
    model += form;
    engine::MeshData mesh = model.Mesh();
    const Ref<SceneObject> object = engine::NewObject(name, on);
    object->SetLocalPose({});
    const auto renderer = object->Add<engine::MeshRenderer>();
    // Split needs the mesh, so it has to run before the next line moves it away.
    renderer->Materials = surfaces.Split(mesh);
    renderer->Mesh = engine::Mesh::Create(std::move(mesh), name);
    return object;
}

std::vector<Vec2> Oval(Vec2 middle, Vec2 half, int corners = 14) {
    std::vector<Vec2> points;
    for (int i = 0; i < corners; ++i) {
        const float angle = float(i) * FullTurn / float(corners);
        points.push_back(middle + Vec2(std::cos(angle), std::sin(angle)) * half);
    }
    return points;
}

/// Round cheeks, a small nose, brows that ask, a mouth that has nothing to say.
Solid ChildFace() {
    Solid face =
        Blob({37.8f, 36.8f, 38.8f}, 34, China,
             {{{10.5f, -7, 15}, 7, 2.6f}, {{-10.5f, -7, 15}, 7, 2.6f}, {{0, -16, 13}, 6, 1.6f}, {{0, 11, 16}, 10, 2}})
            .Smooth(70)
            .Drop([](Vec3, Vec3 middle) { return middle.z < -6; });  // the rest lies below its crown
    for (const float s : {-1.f, 1.f}) {
        face.Decal(Side::Front, Oval({s * 12.2f, -8.2f}, {3.4f, 2.9f}), Blush, 0.06f, 0.05f);
        // The dark rim is painted on the face and reaches 0.9 to 1 beyond the eye of 8 by 9.8 that
        // the constructor sets at the same spot. It stays when the lids close.
        face.Decal(Side::Front, Oval({s * 7.6f, -0.6f}, {4.9f, 5.9f}, 18), Rim, 0.12f, 0.05f);
        foes::AddCrack(face, Side::Front, {{s * 10.8f, 7}, {s * 7.2f, 9.4f}, {s * 3.4f, 10.6f}}, 1.3f, Gold, 0.1f);
    }
    foes::AddCrack(face, Side::Front, {{-3, -12.7f}, {-1.3f, -11.5f}, {1.3f, -11.5f}, {3, -12.7f}}, 1.1f, Lips, 0.12f);
    return face + Blob({4.2f, 3.6f, 3.6f}, 8, China).At(0, -5, 19.4f);
}

Solid Eye() { return Blob({8, 9.8f, 2.4f}, 16, Cold) + Blob({2.4f, 2.8f, 1}, 8, Shine).At(-1.4f, 2, 1.1f); }

/// A pose that stays.
Motion Still(std::vector<Motion::Row> rows) {
    // The clip has two keys and so needs two equal values in a row. The poses below can then give
    // one value; an empty row is not allowed, as front() needs something to read.
    for (Motion::Row& row : rows) row.Values = {row.Values.front(), row.Values.front()};
    return {{{0}, {30}}, rows};
}

}  // namespace

Child::Child(staging::Screenplay& in, Giant& infant) : _in(in), _infant(infant) {
    // The infant's own part is hidden, not removed: it carries the skin and comes back in Sheds,
    // which finds the skin by the same name, "skin " and the part.
    const auto skin = [&](std::string part, const Solid& form, Vec3 pivot) {
        infant.Shows(part, false);
        return Put("skin " + part, form, infant.Part(part), pivot);
    };
    skin("chest",
         Blob({34, 28, 45}, 20, China, {{{0, -13, 4}, 12, 3}}).Smooth(70).At(0, 33, -3) +
             Blob({39, 27, 27}, 18, China).Smooth(70).At(0, 38, 11) +
             Tube({{0, 40, 10}, {0, 46, 22}, {0, 50, 28}}, {12, 11, 9}, 14, China).Smooth(70),
         {0, 36, -6});
    for (const float s : {-1.f, 1.f}) {
        const Vec3 shoulder(s * 16, 38, 14), elbow(s * 20, 21, 17), wrist(s * 18, 6, 21);
        // A ring lies at a share of the way from a to b, and shares below 0 or above 1 reach past
        // the joints so that neighbours overlap. The upper arm's last ring at 1.15 has a height of
        // 38 - 17 * 1.15 = 18.45, below the elbow at 21.
        const auto limb = [](Vec3 a, Vec3 b, std::initializer_list<std::pair<float, float>> rings) {
            std::vector<Vec3> path;
            std::vector<float> radii;
            for (const auto& [way, radius] : rings)
                path.push_back(engine::LerpUnclamped(a, b, way)), radii.push_back(radius);
            return Tube(path, radii, 16, China).Smooth(80);
        };
        skin(foes::Sided("arm", s),
             limb(shoulder, elbow, {{-0.34f, 2}, {-0.22f, 5.5f}, {0, 7.4f}, {0.5f, 7.6f}, {0.9f, 6.4f}, {1.15f, 3}}),
             shoulder);
        skin(foes::Sided("forearm", s),
             limb(elbow, wrist, {{-0.2f, 4}, {0, 6.4f}, {0.4f, 6.9f}, {0.85f, 4.8f}, {1, 4.8f}}) +
                 Blob({10.4f, 9, 10.4f}, 12, China).Smooth(70).At(wrist - Vec3(0, 1, 0)),
             elbow);
    }
    skin("head", ChildFace().At(Skull), {0, 43, 19});
    infant.Shows("jaw", false);
    const Ref<SceneObject> face = infant.Part("skin head");
    for (const float s : {-1.f, 1.f}) {
        const Ref<SceneObject> eye = Put(foes::Sided("skin eye", s), Eye(), face, Vec3(0));
        eye->SetLocalPose(
            {(Skull - Vec3(0, 43, 19) + Vec3(s * 7.6f, -0.6f, 17.9f)) * Larger, engine::FromEuler(2, s * 23, 0)});
        // Just the height follows the lids. It stops at 0.06, so a closed eye remains as a thin
        // line.
        in.Always([eye, lids = _lids](float t) { eye->SetLocalScale(Vec3(1, std::max((*lids)(t), 0.06f), 1)); });
    }
}

void Child::Opens(float wide, float takes) { _lids->Add(_in.Now, takes, wide); }
void Child::Blinks() {
    // Closes within 0.1 seconds and is back at the present opening after 0.34. Called while Opens
    // is still under way, it would return to the half-way value instead of the one aimed at.
    const float wide = (*_lids)(_in.Now);
    _lids->Add(_in.Now, 0.1f, 0), _lids->Add(_in.Now + 0.14f, 0.2f, wide);
}

void Child::Sheds(std::string_view part) {
    _infant.Shows(part, true).Shows("skin " + std::string(part), false);
    if (part == "head") _infant.Shows("jaw", true).Shows("skin eye left", false).Shows("skin eye right", false);
}

// ---- what it does; degrees and metres ----

// clang-format off
/// On its knees, as high as it can.
const Motion& Begs() {
    // In this pose and in Leans and Bows the thighs turn by as much as the body does, the other
    // way: 50 against -50 here. That keeps the legs kneeling while the trunk tilts.
    static const Motion motion = Still({
        {"body", TurnX, {-50}}, {"body", MoveY, {-6}}, {"thigh*", TurnX, {50}},
        {"chest", TurnX, {-8}}, {"head", TurnX, {26}}});
    return motion;
}
const Motion& Leans() {
    static const Motion motion = Still({
        {"body", TurnX, {-14}}, {"body", MoveY, {2}}, {"thigh*", TurnX, {14}}, {"chest", TurnX, {-4}}, {"head", TurnX, {-8}}});
    return motion;
}
const Motion& Bows() {
    static const Motion motion = Still({
        {"body", TurnX, {-40}}, {"body", MoveY, {-8}}, {"thigh*", TurnX, {40}}, {"chest", TurnX, {6}}, {"head", TurnX, {38}}});
    return motion;
}
/// Off its knees and onto its bottom.
const Motion& Plops() {
    // The first column is the pose of Bows, from which the film goes over into this, so the fall
    // starts without a jump. The body is lowest at the key marked Hits, -30, springs up to -20 and
    // settles at -23.
    static const Motion motion({{0}, {9}, Hits(24), {31}, {42}}, {
        {"body", TurnX,   {-40, -24, -58, -42, -44}},
        {"body", MoveY,   {-8, 10, -30, -20, -23}},
        {"thigh*", TurnX, {40, 10, 30, 34, 34}},
        {"chest", TurnX,  {6, -6, 16, 4, 6}},
        {"head", TurnX,   {38, 24, 52, 34, 38}}});
    return motion;
}
const Motion& Peeks() {
    static const Motion motion = Still({
        {"body", TurnX, {-42}}, {"body", MoveY, {-20}}, {"thigh*", TurnX, {36}}, {"chest", TurnX, {0}}, {"head", TurnX, {30}}, {"head", TurnZ, {9}}});
    return motion;
}
const Motion& Hiccups() {
    // Begins and ends at 0, as Shudders does, because it is added on top of another pose and must
    // leave nothing behind.
    static const Motion motion({{0}, {3}, {10}}, {
        {"body", MoveY, {0, 3.5f, 0}}, {"chest", TurnX, {0, -9, 0}}, {"head", TurnX, {0, -8, 0}}});
    return motion;
}
/// A plate has struck home.
const Motion& Shudders() {
    static const Motion motion({{0}, {2}, {6}, {10}, {16}}, {
        {"body", TurnZ, {0, 2.4f, -1.4f, 0.6f, 0}}, {"chest", TurnX, {0, 3.5f, -1.5f, 0.5f, 0}}, {"head", TurnX, {0, -5, 3, -1, 0}}});
    return motion;
}
// clang-format on

/// Twice, and then it waits.
Hold Up(const Giant& infant, staging::Side side, float since, float ahead) {
    const float s = side == staging::Side::Left ? -1.f : 1.f;
    return [=, figure = infant.Figure()](float t) {
        const float beat = std::fmod(std::max(t - since, 0.f), 2.5f);
        // Two swells in 1.3 seconds, then rest until 2.5. At 0.325 and 0.975 the sine squared is 1
        // and the hands are 17 higher, at 0.65 it is 0 again. Before since the beat is held at 0,
        // so the hands wait in the low place.
        const float begs = beat < 1.3f ? std::pow(std::sin(beat / 1.3f * 2 * engine::Pi), 2.f) : 0;
        const engine::Quat turn = figure->Rotation(),
                           hand = turn * engine::FromEuler(-70 + 28 * ahead - 34 * begs, 0, 0);
        return Grip{figure->ToWorld({s * (32 - 5 * ahead - 3 * begs), 110 - 8 * ahead + 17 * begs, 24 + 28 * ahead}),
                    hand * engine::Forward, hand * Vec3(-s * 0.4f, 1, 0) * -1.f};
    };
}

void WantsUp(Giant& infant, float since, float ahead) {
    for (const staging::Side side : {staging::Side::Left, staging::Side::Right})
        infant.Holds(side, Up(infant, side, since, ahead), 0.01f);
}

Hold OverEye(const Giant& infant, staging::Side side) {
    const float s = side == staging::Side::Left ? -1.f : 1.f;
    // The time is ignored: the hold asks the head bone where it is at this moment, so the hand
    // keeps to the eye when the head bows. It lies 4.6 in front of the eye's middle before the
    // enlargement, about 5.5 after it.
    return [=, head = infant.Bone(engine::HumanBone::Head)](float) {
        const engine::Quat turn = head->Rotation();
        return Grip{head->ToWorld((Skull - Vec3(0, 43, 19) + Vec3(s * 7.2f, 0.5f, 22.5f)) * Larger),
                    turn * Vec3(-s * 0.22f, 1, 0.02f), turn * -engine::Forward};
    };
}

}  // namespace content::statue
