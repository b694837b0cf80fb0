/*
 * Shows what a foe is about to do, and what his blows leave behind. `Tells` reads the animator's
 * state and sets the size of his lights; `Glow` turns that size into scale, brightness and flames.
 * Marks on the ground live on their own: they age, hand their progress to the material and are
 * destroyed after the blow. The remaining methods give a clip its sounds, effects, cracks and
 * moments of standstill, mostly at the place of a bone.
 */
#include "content/foes/Tells.h"

#include "content/modelling/Inks.h"
#include "engine/core/Time.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/Light.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/particles/ParticleSystem.h"
#include "game/city/WaterManager.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/foundation/time/TavroTimeManager.h"
#include "game/session/GameManager.h"

#include <cmath>
#include <utility>

namespace content::foes {

using namespace engine;
using modelling::Finish, modelling::Ink;

// ---- lights ----

void Glow::OnLateFrame() {
    // Two sines of different pace, which together keep the factor between 0.84 and 1.16.
    const float t = float(Time::Now()), flickers = 1 + 0.1f * std::sin(t * 47) + 0.06f * std::sin(t * 83);
    // The lower limit keeps the scale from becoming 0 when the light is out.
    Object()->SetLocalScale(std::max(0.001f, Size * (Whirls ? flickers : 1)));
    if (Whirls) Object()->SetLocalRotation(FromEuler(0, t * 200, t * 140));
    // Brightness stops growing at a size of 1.5, while the shape goes on growing.
    Shines->Intensity = Most * std::min(Size, 1.5f) * flickers;
    Burn(Size > 0.05f);
}

void Glow::Burn(bool burns) {
    // Stores the new state and compares it with the old one, so the flames are started or stopped
    // only when it changes.
    if (!Fire || std::exchange(*_burns, burns) == burns) return;
    const Ref<ParticleSystem> flames = Fire->Get<ParticleSystem>();
    if (burns)
        flames->Play();
    else
        flames->Stop();
}

static Ref<Glow> AddGlow(const Ref<SceneObject>& on, Vec3 at, const modelling::Model& form, Color color, float range,
                         float most) {
    static const modelling::Surfaces surfaces("light of a foe");
    // The lamp is a sibling of the glowing shape and not its child, so the shape's scale and
    // whirling don't reach it.
    const Ref<SceneObject> object = NewObject("glow", on), light = NewObject("light", on);
    object->SetLocalPosition(at);
    light->SetLocalPosition(at);
    MeshData mesh = form.Mesh();
    const auto shown = object->Add<MeshRenderer>();
    // Must happen before the mesh is moved away in the next step.
    shown->Materials = surfaces.Split(mesh);
    shown->Mesh = Mesh::Create(std::move(mesh), "glow");
    shown->CastShadows = Shadows::Off;
    const auto glow = object->Add<Glow>();
    glow->Shines = light->Add<Light>();
    glow->Shines->Kind = Light::Shape::Point;
    glow->Shines->Color = color;
    glow->Shines->Range = range;
    glow->Shines->Intensity = 0;
    glow->Most = most;
    return glow;
}

static Ink Shining(Color color) {
    Ink ink(0, Finish::Glow);
    ink.Color = color;
    return ink;
}

/// Short flames round a white middle.
Ref<Glow> AddEmber(const Ref<SceneObject>& on, Vec3 at, Color color, float range, float most) {
    constexpr int Flames = 12;
    modelling::Model form;
    form += modelling::Rock(Vec3(1), 3, Shining(color * 0.55f + White * 0.45f), 12);
    for (int i = 0; i < Flames; ++i) {
        // Steps of 2.4 radians, about the golden angle, with even steps in height from 0.92 down
        // to -0.92, spread the flames evenly over a ball.
        const float turn = float(i) * 2.4f, y = 1 - 2 * (float(i) + 0.5f) / Flames, r = std::sqrt(1 - y * y);
        const Vec3 out(r * std::cos(turn), y, r * std::sin(turn));
        form += modelling::Spike(out * 0.3f, out * 0.58f, 0.3f, Shining(color));
    }
    return AddGlow(on, at, form, color, range, most);
}

Ref<Glow> AddCrystals(const Ref<SceneObject>& on, Vec3 at, Vec3 way) {
    constexpr int Crystals = 9;
    const Ink nullite(0x9A58FF, Finish::Gem);
    modelling::Model form;
    for (int i = 0; i < Crystals; ++i) {
        // The root keeps the spread even over a disc: without it the crystals would crowd in the
        // middle. The first stands upright, the last leans out the most.
        const float turn = float(i) * 2.4f, r = 0.9f * std::sqrt(float(i) / Crystals);
        const Vec3 out = glm::normalize(Vec3(r * std::cos(turn), 0.9f, r * std::sin(turn)));
        const float length = 1.15f - 0.5f * r + 0.2f * float(i % 3);
        form += modelling::Tube({out * 0.1f, out * (length * 0.7f), out * length}, {0.13f, 0.17f, 0.01f}, 5, nullite);
    }
    const Ref<Glow> crystals = AddGlow(on, at, form, Violet, 7, 0.25f);
    // While it whirls, `OnLateFrame` sets the rotation anew in each frame and would overwrite the
    // one given here.
    crystals->Whirls = false;
    crystals->Object()->SetLocalRotation(FromTo(Up, way));
    return crystals;
}

// ---- marks ----

Vec3 OnGround(Vec3 place) {
    constexpr float Above = 1, Search = 40, Lift = 0.06f;  // metres
    // Starting 1 m higher finds the ground even if the place lies slightly below it. If nothing is
    // hit down to 39 m below, the place itself is used. The lift keeps a flat mark from lying
    // exactly in the surface.
    const Hit ground =
        Physics::CastRay(place + Up * Above, -Up, Search, game::GlobalAssets::GroundMask, Triggers::Ignored);
    return (ground ? ground.Point : place) + Up * Lift;
}

void ShowEffect(const char* name, Vec3 place, float scale, float seconds) {
    const Ref<SceneObject> shown =
        game::SelectorSpawner::SpawnSelector({"effects", name, 0}, {place, NoRotation}, seconds);
    if (shown && scale != 1) shown->SetLocalScale(scale);
}

void GroundMark::OnLateFrame() {
    *_age += Time::Delta();
    Show();
}

void GroundMark::Show() {
    static const PropertyId comes("Comes"), tint("Tint");
    constexpr float Fades = 0.1f;  // seconds
    PropertyBlock block;
    // The first number runs from 0 to 1 until the blow, the second falls from 1 to 0 in the 0.1 s
    // after it. For a mark of 2 s, an age of 1 gives 0.5 and 1, and an age of 2.05 gives 1 and
    // 0.5.
    block.Set(comes, Vec4(Clamp01(*_age / Seconds), 1 - Clamp01((*_age - Seconds) / Fades), IsInAir, 0));
    block.Set(tint, Vec4(Tint));
    Object()->Get<MeshRenderer>()->SetBlock(block);
}

Ref<GroundMark> MarkGround(Vec3 place, float radius, float seconds, Color tint) {
    static const auto form = [] {
        MeshData square;
        // The square reaches 2.5 units to each side and is scaled by the radius: a mark of 4 m is
        // drawn on 20 m, which leaves room outside its circle.
        for (const auto& [x, z] : {std::pair(-2.5f, -2.5f), {-2.5f, 2.5f}, {2.5f, 2.5f}, {2.5f, -2.5f}})
            square.Positions.push_back({x, 0, z});
        square.Corners = {0, 1, 2, 0, 2, 3};
        return Mesh::Create(std::move(square), "mark");
    }();
    // Shared by all marks; what differs between them goes through the property block.
    static const auto material = Material::Create("Warning");
    const Ref<SceneObject> object = NewObject("mark");
    object->SetPosition(OnGround(place));
    object->SetLocalScale(radius);
    const auto shown = object->Add<MeshRenderer>();
    shown->Mesh = form;
    shown->Materials = {material};
    shown->CastShadows = Shadows::Off;
    const auto mark = object->Add<GroundMark>();
    mark->Radius = radius;
    mark->Seconds = seconds;
    mark->Tint = tint;
    // Slightly longer than the fade of 0.1 s, which would otherwise be cut off.
    Destroy(object, seconds + 0.12f);
    return mark;
}

namespace {

struct FacesView : Component {
    Vec3 Place{0};
    float Beyond = 0;

private:
    void OnLateFrame() override {
        const Vec3 way = Normalised(Place - Camera::Main()->Object()->Position());
        // The mark's upper side is turned to the camera, and it is pushed away from it along the
        // line of sight, so it stays behind the same point from wherever one looks.
        Object()->SetPose({Place + way * Beyond, FromTo(Up, -way)});
    }
};

}  // namespace

void HangInAir(const Ref<GroundMark>& mark, Vec3 place, float beyond) {
    mark->IsInAir = true;
    const auto view = mark->Object()->Add<FacesView>();
    view->Place = place;
    view->Beyond = beyond;
}

void SlowDown() { game::TavroTimeManager::AddSlomo("a giant dies", 0.25f, 1); }

// ---- what clips say ----

void Tells::OnLateFrame() {
    const Ref<Animator> figure = Object()->Get<Animator>();
    // Counts down a standstill and gives the old speed back in the frame in which it runs out.
    if (*_stopped > 0 && (*_stopped -= Time::Delta()) <= 0) figure->Speed = *_speed;
    const StateInfo& coming = figure->Next(AttackLayer);
    // During a blend the state that is coming counts, so the lights already follow the new attack.
    const StateInfo& state = coming.Name ? coming : figure->Current(AttackLayer);
    // Cleared in a loop of its own because several rows may share a light: their sizes are added
    // below, and clearing in the same loop would wipe out an earlier row's share.
    for (const Row& row : Lights)
        if (row.Light) row.Light->Size = 0;
    // The share of the state that has passed becomes a frame at 30 a second: half of a state of 2
    // s is frame 30.
    for (const Row& row : Lights)
        if (row.Light && row.State == state.Name) row.Light->Size += row.Size.At(state.Time * state.Length * 30);
}

void Tells::Sound(const char* category, const char* id, float volume, float pitch) {
    constexpr float Near = 14, Far = 260;  // metres
    game::AudioPlayer::PlayAudio({category, id}, Object()->Position(), volume, pitch, Near, Far);
}

void Tells::Effect(const char* name, HumanBone at, float scale) {
    constexpr float Lasts = 5;  // seconds
    const Ref<SceneObject> bone = Object()->Get<Animator>()->Bone(at);
    if (bone) ShowEffect(name, bone->Position(), scale, Lasts);
}

void Tells::GroundEffect(const char* name, HumanBone below, float scale) {
    const Ref<SceneObject> bone = Object()->Get<Animator>()->Bone(below);
    if (!bone) return;
    constexpr float Shore = 1;  // metres above the sea
    const Vec3 ground = OnGround(bone->Position());
    // Ground less than 1 m above the water level counts as sea too, and then the splash is placed
    // on the water and not on the ground.
    const bool isSea = game::WaterManager::Instance() && ground.y < game::WaterManager::WATER_LEVEL + Shore;
    if (isSea)
        ShowEffect("big splash", {ground.x, game::WaterManager::WATER_LEVEL, ground.z}, scale);
    else
        ShowEffect(name, ground, scale);
}

void Tells::Crack(HumanBone below) {
    constexpr float Above = 0.3f;  // metres
    const Ref<SceneObject> bone = Object()->Get<Animator>()->Bone(below);
    if (bone) game::GameManager::CrackGround(OnGround(bone->Position()) + Up * Above);
}

void Tells::Mark(Vec3 place, float radius, float seconds) {
    // The place is given in the foe's own space and converted once, so the mark stays put when he
    // moves on.
    MarkGround(Object()->ToWorld(place), radius, seconds, Tint);
}

void Tells::Stop(float frames) {
    const Ref<Animator> figure = Object()->Get<Animator>();
    // The speed is saved only if he isn't already standing still. A second stop would otherwise
    // save 0, and he would never move again; as it is, it just sets the remaining time anew.
    if (*_stopped <= 0) *_speed = std::exchange(figure->Speed, 0.f);
    *_stopped = Frames(frames);
}

}  // namespace content::foes
