// What one sees of the hero's speed and weight, see `game::Vyrn_Visuals`.
#include "content/effects/Effects.h"
#include "content/effects/Emitter.h"
#include "content/hero/HeroLooks.h"
#include "content/props/Leaves.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/physics/Physics.h"
#include "engine/render/MeshRenderer.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/foundation/tables/Layers.h"
#include "game/hero/VyrnController.h"
#include "game/hero/body/Vyrn_Visuals.h"

#include <cmath>

namespace content {

using namespace engine;

namespace {

using enum Emitter::Stuff;

constexpr Color Magenta = Color::Hex(0xfa1a70);

// ---- skids: what flies up, and the furrow that stays behind ----

struct Ground {
    // Names the template that MakeSkid builds, not the tag of the ground.
    const char* Name;
    // Handed on as the TagList of the skid, so a ground with a new tag must be entered here to get
    // this skid.
    std::vector<std::string> Tags;
    Color Dust, Lumps, Furrow;
    // Only stone strikes sparks; MakeSkid leaves that emitter out for earth and sand.
    bool Sparks;
};
// clang-format off
const Ground Grounds[] = {
    {"skid on stone", {"Ground", "Bridge", "Building", "SpecialBuilding"}, Color::Hex(0xD6C7B0), Color::Hex(0x8C8A8C),
     Color::Hex(0x8f8880), true},
    {"skid on earth", {"Terrain"}, Color::Hex(0xA88A66), Color::Hex(0x5e4630), Color::Hex(0x6B4D38), false},
    {"skid on sand", {"Beach"}, Color::Hex(0xF0DFB6), Color::Hex(0xD9BF8A), Color::Hex(0xC7AB7A), false},
};
// clang-format on

Ref<ParticleSystem> AddFurrow(const Ref<SceneObject>& object, Color soil) {
    // One material for all furrows, in the ground and in walls. Their colour comes from Tints, so
    // changing the material would change them all.
    static const std::shared_ptr<Material> material = Material::Create("Furrow");
    const auto furrow = object->Add<ParticleSystem>();
    furrow->Loops = true;
    furrow->Rate = 16;
    furrow->Life = {1.7f, 2};  // it is gone with its object, two seconds after the skid
    furrow->Size = {3, 3.8f};
    furrow->Shape.Center = {0, 0.05f, 0};  // else it flickers with the ground
    // The pieces lie as Turn says instead of facing the camera: 90 degrees about x lays them flat.
    // A random turn would break the line that they form together.
    furrow->Faces = ParticleSettings::Facing::Turn;
    furrow->Turn = {90, 0, 0};
    furrow->RandomTurn = false;
    // Untouched for the first 60% of its life, then worn away: a piece that lives 2 s begins to
    // fade after 1.2 s.
    furrow->Wear = Curve{{0, 0}, {0.6f, 0}, {1, 1}};
    furrow->Tints = {soil};
    furrow->Material = material;
    return furrow;
}

// Puts the source on the object itself, so the sound moves, and goes, with the effect.
Ref<AudioSource> AddSound(const Ref<SceneObject>& object, const char* sound, float volume) {
    const auto source = object->Add<AudioSource>();
    source->Resource = Resources::Load<Sound>(sound);
    source->Volume = volume;
    source->Positional = true;
    source->MinDistance = 8;
    source->MaxDistance = 120;
    return source;
}

void AddLoop(const Ref<SceneObject>& object, const char* sound, float volume, float pitch = 1) {
    const auto source = AddSound(object, sound, volume);
    source->Loop = true;
    source->Pitch = pitch;
}

// The furrow sits on the root and the other emitters are its children. The root's system is
// returned, and Templates stores it as the prefab.
Ref<ParticleSystem> MakeSkid(const Ground& ground) {
    // clang-format off
    const Emitter dust{.Name = "dust", .Count = 44, .Streams = true, .Radius = 0.5f, .Spread = Emitter::Ring, .Lift = 0.12f,
                       .Speed = {3, 8}, .Life = {0.35f, 0.8f}, .Size = {0.22f, 0.45f}, .Drag = 2.6f, .Gravity = 0.02f,
                       .Growth = Curve{{0, 0.5f}, {0.2f, 1}, {1, 2.7f}}, .Wear = Curve{{0, 0.05f}, {0.4f, 0.3f}, {1, 0.97f}},
                       .From = ground.Dust, .To = ground.Dust, .Opacity = 0.85f};
    const Emitter lumps{.Name = "lumps", .Of = Lumps, .Count = 90, .Streams = true, .Radius = 0.7f, .Spread = 60,
                        .Lift = 0.8f, .Speed = {4, 11}, .Life = {0.8f, 1.6f}, .Size = {0.08f, 0.36f}, .Drag = 0.2f,
                        .Gravity = 1.2f, .Growth = Curve{{0, 1}, {0.85f, 1}, {1, 0}}, .From = ground.Lumps,
                        .To = ground.Lumps};
    const Emitter sparks{.Name = "sparks", .Of = Sparks, .Count = 160, .Streams = true, .Radius = 0.3f, .Spread = 60,
                         .Lift = 0.5f, .Speed = {5, 15}, .Life = {0.2f, 0.5f}, .Size = {0.03f, 0.05f}, .Gravity = 1.1f,
                         .Heat = Curve{{0, 7}, {0.5f, 3}, {1, 0}}, .From = Color::Hex(0xFFC978),
                         .To = Color::Hex(0xFF8038)};
    // clang-format on
    const Ref<SceneObject> skid = NewTemplate(ground.Name);
    const Ref<ParticleSystem> first = AddFurrow(skid, ground.Furrow);
    // The address tells the sparks from the other two. Each emitter that is added throws upwards,
    // whatever axis Add gave it.
    for (const Emitter* emitter : {&dust, &lumps, &sparks})
        if (emitter != &sparks || ground.Sparks) Add(*emitter, NewObject(emitter->Name, skid))->Shape.Axis = Up;
    AddLoop(skid, "sounds/hero/ground-crack-loop", 0.9f);
    return first;
}

// ---- speed ----

/// Lines are born on a disc ahead of him whose middle is open, so that none crosses his body or the camera's way.
Ref<Renderer> AddBirthplace(const Ref<SceneObject>& parent) {
    constexpr float Inner = 2, Outer = 5.5f;
    constexpr int Sides = 16;
    MeshData disc;
    for (int i = 0; i < Sides; ++i) {
        const float angle = 2 * Pi * float(i) / Sides;
        // The points come in pairs, inner then outer: side i has its inner point at 2i and its
        // outer one at 2i + 1.
        for (const float radius : {Inner, Outer})
            disc.Positions.push_back({std::cos(angle) * radius, std::sin(angle) * radius, 0});
        // The remainder closes the ring: for side 15, a is 30 and c is 0, so the last pair joins
        // the first.
        const uint32_t a = uint32_t(2 * i), c = uint32_t(2 * ((i + 1) % Sides));
        // In this order of corners the cross product of the edges points along -z, back from the
        // disc towards him. Swapping two corners would turn the face away.
        disc.AddTriangle(a, c, a + 1);
        disc.AddTriangle(a + 1, c, c + 1);
    }
    const auto place = NewObject("ahead", parent)->Add<MeshRenderer>();
    place->Mesh = Mesh::Create(std::move(disc), "birthplace of speed lines");
    place->SetEnabled(false);  // nobody sees it
    // The slowest and shortest-lived line still covers 75 * 0.26 = 19.5 m, more than these 17, so
    // it gets past him before it ends. Move the disc and the speed or life must follow.
    place->Object()->SetLocalPosition({0, 0, 17});
    return place;
}

Ref<ParticleSystem> AddSpeedLines(const Ref<SceneObject>& parent) {
    const Emitter line{.Name = "speed lines",
                       .Of = Sparks,
                       .Streams = true,
                       .Spread = 0,
                       .Speed = {75, 95},
                       .Life = {0.26f, 0.34f},
                       .Size = {0.02f, 0.032f},
                       .Heat = Curve{{0, 0}, {0.25f, 0.8f}, {0.8f, 0.8f}, {1, 0}}};
    const Ref<ParticleSystem> lines = Add(line, NewObject(line.Name, parent));
    // Replaces the shape that Add made, so it has to come after it.
    lines->Shape.Kind = ParticleShape::Form::Surface;
    lines->Shape.Surface = AddBirthplace(parent);
    // Keeps the lines around him at any speed; in world space he would outrun the disc on which
    // they are born.
    lines->In = ParticleSettings::Space::Object;
    lines->Streak = 0.045f;
    return lines;
}

/// Effects that are part of him wait for their moment.
Ref<ParticleSystem> Waiting(Ref<ParticleSystem> effect) {
    // Goes through the whole effect, since each system starts by its own flag. It returns what it
    // was given, so that it can wrap the call that makes the effect.
    for (const Ref<ParticleSystem>& part : effect->Object()->InChildren<ParticleSystem>(true))
        part->PlaysWhenEnabled = false;
    return effect;
}

Ref<ParticleSystem> AddBoostWind(const Ref<SceneObject>& parent) {
    const Emitter vapour{.Name = "boost wind",
                         .Count = 55,
                         .Streams = true,
                         .Radius = 0.25f,
                         .Spread = 9,
                         .Speed = {4, 9},
                         .Life = {0.25f, 0.5f},
                         .Size = {0.14f, 0.26f},
                         .Growth = Curve{{0, 0.5f}, {1, 3}},
                         .Wear = Curve{{0, 0.35f}, {0.5f, 0.55f}, {1, 0.98f}},
                         .Opacity = 0.4f,
                         .Bulk = 0.25f};
    const Ref<SceneObject> feet = NewObject(vapour.Name, parent);
    // Behind the middle of his body, as the parent lies there and not at his feet.
    feet->SetLocalPosition({0, 0, -1.4f});
    const Ref<ParticleSystem> wind = Add(vapour, feet);
    wind->Shape.Axis = -Forward;
    return Waiting(wind);
}

Ref<ParticleSystem> AddSmokeTrail(const Ref<SceneObject>& parent) {
    // clang-format off
    const Emitter smoke{.Name = "smoke trail", .Count = 110, .Over = 2.4f, .Radius = 0.5f, .Speed = {0, 1.5f},
                        .Life = {0.7f, 1.4f}, .Size = {0.5f, 0.9f}, .Drag = 2, .Growth = Curve{{0, 0.5f}, {1, 3}},
                        .Wear = Curve{{0, 0.1f}, {1, 0.97f}}, .From = Color::Hex(0xD6C7B0), .To = Color::Hex(0xF0E6D6)};
    return Waiting(Add(smoke, NewObject(smoke.Name, parent)));
}

Ref<ParticleSystem> MakeFistGlow() {
    const Emitter glow{.Name = "fist", .Of = Sparks, .Count = 70, .Streams = true, .Radius = 0.16f, .Speed = {0.3f, 1.4f},
                       .Life = {0.15f, 0.4f}, .Size = {0.02f, 0.06f}, .Heat = Curve{{0, 5}, {0.6f, 3}, {1, 0}},
                       .From = Magenta, .To = Magenta};
    const Emitter core{.Name = "core", .Of = Sparks, .Count = 24, .Streams = true, .Life = {0.08f, 0.14f},
                       .Size = {0.14f, 0.2f}, .Heat = Curve{{0, 1.2f}, {1, 0}}, .From = Magenta, .To = Magenta};
    // clang-format on
    const Ref<SceneObject> fist = NewTemplate("charged fist");
    // The glow sits on the root, so the system returned is the one that heads the whole effect.
    // Both parts live in the fist's space and follow each blow.
    const Ref<ParticleSystem> first = Add(glow, fist);
    Add(core, NewObject(core.Name, fist))->In = ParticleSettings::Space::Object;
    first->In = ParticleSettings::Space::Object;
    return first;
}

/// Where he drags along a wall, sparks and dust fly on with him, windows burst just ahead of him, and a furrow stays.
class TornWall : public Component {
public:
    Ref<SceneObject> Furrow;  ///< A template; a new one for each wall.

private:
    // The furrow is made without a parent, so it would go on by itself if this component did not
    // end it.
    void OnDisabled() override { End(); }
    // Reads his movement from where the object was a frame ago. A drag goes on or ends here;
    // TakeAlong, Tear and BreakAhead then work with the _out stored in this call.
    void OnLateFrame() override {
        constexpr float SameWall = 0.95f, Farthest = 8;  // cosine; metres, beyond he was put there
        // The object faces the wall, so the opposite of its forward points out of it.
        const Vec3 here = Object()->Position(), out = -Object()->Forward(), way = here - _wasAt;
        const float made = glm::length(way);
        const bool drags = Object()->Get<ParticleSystem>()->IsEmitting();
        // A cosine of 0.95 allows about 18 degrees of turn between two frames; a sharper corner
        // counts as a new wall. On the very first frame _out is still zero, so the product is 0
        // and only the position is noted.
        const bool goesOn = drags && glm::dot(out, _out) > SameWall && made < Farthest;
        // Stored before the returns below, or the next frame would measure its way from an old
        // place.
        _wasAt = here;
        _out = out;
        if (!goesOn) return End();
        // Below a centimetre the direction means nothing, and way / made could divide by zero. The
        // furrow is kept, so a short halt does not cut it in two.
        if (made < 0.01f) return;
        TakeAlong(way / Time::Delta());
        Tear(here, way / made);
        _sinceLast += made;
        BreakAhead(here, way / made);
    }

    /// Else he would have left them behind before anybody sees them.
    void TakeAlong(Vec3 velocity) {
        constexpr float Spread = 24, Away = 0.35f;
        // Adds 0.35 of the wall's outward direction to the unit way, which tilts the stream about
        // 19 degrees off the wall. It is turned to local because Shape.Axis is measured in the
        // object's space.
        const Vec3 way = Object()->DirectionToLocal(Normalised(velocity) + _out * Away);
        for (const Ref<ParticleSystem>& part : Object()->InChildren<ParticleSystem>()) {
            part->Shape.Axis = Normalised(way);
            part->Shape.Spread = Spread;
            // Between half his speed and a tenth more: at 30 m/s the pieces fly at 15 to 33, so
            // some keep up with him and some fall behind.
            part->Speed = Vec2(0.5f, 1.1f) * glm::length(velocity);
            part->Streak = 0.012f;
        }
    }

    void Tear(Vec3 here, Vec3 way) {
        constexpr float Ahead = 1.5f, HalfLength = 2, Off = 0.06f;  // metres
        // Looks for wall where the far end of the next piece would lie, 1.5 + 2 = 3.5 m ahead.
        // Without it the furrow would stick out into the air past a corner.
        if (!IsWall(here + way * (Ahead + HalfLength))) return End();
        // Six centimetres off the wall, so that the two surfaces do not flicker. The pose has no
        // rotation because Turn carries it for the pieces.
        const Pose place{here + way * Ahead + _out * Off, NoRotation};
        // Made when it is first needed. End clears the field, so the next stretch of wall gets an
        // object of its own and the old one can fade in peace.
        if (!_furrow) _furrow = Instantiate(Furrow, place)->Get<ParticleSystem>();
        _furrow->Object()->SetPose(place);
        // Each piece faces into the wall and has its upper edge along his way.
        _furrow->Turn = ToEuler(LookRotation(-_out, way));
    }

    // Expects unit vectors, as the distances are multiplied straight onto them.
    void BreakAhead(Vec3 here, Vec3 way) {
        constexpr float Apart = 5, Ahead = 9, Aside = 1.6f, Lasts = 5.5f, DustSize = 0.42f;  // metres, seconds
        // The cross product lies in the wall, across his way, so the breaks scatter up to 1.6 m to
        // either side of his line.
        const Vec3 place = here + way * Ahead + glm::cross(way, _out) * Random::Range(-Aside, Aside);
        // When the spot misses the wall, _sinceLast stays as it is, and the next frame tries again
        // with another sideways distance.
        if (_sinceLast < Apart || !IsWall(place)) return;
        // Starting at -2 to 0 makes the next break come 5 to 7 m later, so that they do not look
        // evenly spaced.
        _sinceLast = Random::Range(-2.f, 0.f);
        // The crack is made for the ground. The quarter turn about Right brings its upper side to
        // point out of the wall.
        game::SelectorSpawner::SpawnSelector(game::GlobalAssets::GroundCrack[0],
                                             {place + _out * 0.03f, LookRotation(_out) * AngleAxis(90, Right)}, Lasts);
        const Ref<SceneObject> dust = Instantiate(Effect("wall in"), Pose{place, LookRotation(_out)});
        dust->SetLocalScale(DustSize);
        Destroy(dust, 3);
    }

    // The ray starts half a metre outside and runs a metre inwards, so ledges and recesses up to
    // 0.5 m still count. It needs the current _out, and only things on the Building layer answer.
    bool IsWall(Vec3 place) const {
        constexpr float Uneven = 0.5f;
        return bool(Physics::CastRay(place + _out * Uneven, -_out, 2 * Uneven, 1u << game::Layers::Building,
                                     Triggers::Ignored));
    }

    // May be called at any time, and does nothing without a furrow. The pieces live up to 5.8 s,
    // so 6 s lets the last one wear off before the object goes; raise both together.
    void End() {
        constexpr float Lasts = 6;
        if (!_furrow) return;
        _furrow->Stop();
        Destroy(_furrow->Object(), Lasts);
        _furrow = nullptr;
    }

    Ref<ParticleSystem> _furrow;
    Vec3 _wasAt{0}, _out{0};
    // Metres since the last break; below zero just after one, which adds to the distance until the
    // next.
    float _sinceLast = 0;
};

Ref<SceneObject> MakeWallFurrow() {
    const Ref<SceneObject> object = NewTemplate("furrow in a wall");
    const Ref<ParticleSystem> furrow = AddFurrow(object, Color::Hex(0xB8AFA4));
    // That is 34 * 2 = 68 m/s. Pieces of 2.6 and more still overlap there, so the furrow shows no
    // gaps.
    furrow->Rate = 34;  // 2 m apart at full speed
    furrow->Size = {2.6f, 3.2f};
    furrow->Life = {5, 5.8f};
    // Undoes the lift that AddFurrow gives for the ground, because Tear already holds the furrow
    // off the wall.
    furrow->Shape.Center = Vec3(0);
    return object;
}

Ref<ParticleSystem> MakeWallDrag() {
    const Ref<SceneObject> drag = Instantiate(Effect("wall drag"), NewTemplate("drag along a wall"));
    AddLoop(drag, "sounds/hero/wall-crack-loop", 0.6f);
    // TornWall copies this template for each stretch of wall, so it has to be set before he first
    // drags.
    drag->Add<TornWall>()->Furrow = MakeWallFurrow();
    return drag->Get<ParticleSystem>();
}

/// Lies below him on whatever he stands on or flies over, wider and paler the higher he is.
class SoftSpot : public Component {
    void OnLateFrame() override {
        constexpr float Gone = 5, Narrow = 0.62f, Wide = 1.7f, Darkest = 0.62f, OffGround = 0.04f;  // metres
        static const PropertyId dark("Dark");
        const auto hero = Object()->InParents<game::VyrnController>();
        const game::GroundCheck& ground = hero->GroundCheck;
        // 0 up to a height of 1 m and 1 from 6 m on. At 3.5 m it is 0.5, which gives a darkness of
        // 0.62 * 0.25 = 0.155 and a scale of 1.16.
        const float high = Clamp01((ground.height - 1) / Gone);
        const auto shown = Object()->Get<MeshRenderer>();
        // Hidden once it has faded out entirely, and in films.
        shown->SetEnabled(high < 1 && !hero->state->cutsceneMode);
        PropertyBlock block;
        block.Set(dark, Darkest * (1 - high) * (1 - high));
        shown->SetBlock(block);
        const Vec3 here = hero->Object()->Position();
        // Set in world space each frame: it takes x and z from him but the height and slope from
        // the ground, and so stays down there while its parent flies.
        Object()->SetPose({{here.x, ground._hitPoint.y + OffGround, here.z}, FromTo(Up, ground._hitNormal)});
        Object()->SetLocalScale(Lerp(Narrow, Wide, high));
    }
};

void AddSoftSpot(const Ref<SceneObject>& parent) {
    // Reaches from -1 to 1, so a scale of 0.62 makes it 1.24 m wide. All heroes share the mesh.
    static const std::shared_ptr<Mesh> square = Mesh::Create(
        {.Positions = {{-1, 0, -1}, {-1, 0, 1}, {1, 0, 1}, {1, 0, -1}}, .Corners = {0, 1, 2, 0, 2, 3}}, "soft spot");
    const auto shown = NewObject("soft spot", parent)->Add<MeshRenderer>();
    shown->Mesh = square;
    shown->Materials = {Material::Create("SoftSpot")};
    shown->CastShadows = Shadows::Off;
    shown->Object()->Add<SoftSpot>();
}

/// Made once; all heroes share them.
struct Templates {
    std::vector<game::Vyrn_Visuals::FloorCrackPrefab> Skids;
    Ref<ParticleSystem> FistGlow = MakeFistGlow(), WallDrag = MakeWallDrag();

    Templates() {
        // Skids keep the order of Grounds. MultipleTags is set even for a single tag, so that
        // TagList holds the tags in each case.
        for (const Ground& ground : Grounds)
            Skids.push_back({.Prefab = MakeSkid(ground), .MultipleTags = true, .TagList = ground.Tags});
    }
};

}  // namespace

Ref<SceneObject> MakeSkimming() {
    // clang-format off
    const Emitter spray{.Name = "spray", .Count = 620, .Streams = true, .Radius = 0.2f, .Spread = 14, .Speed = {6, 12},
                        .Life = {0.25f, 0.5f}, .Size = {0.07f, 0.16f}, .Drag = 0.8f, .Gravity = 1,
                        .Growth = Curve{{0, 1}, {1, 3.5f}}, .Wear = Curve{{0, 0.3f}, {0.4f, 0.5f}, {1, 0.98f}},
                        .From = Color::Hex(0xEDFCFF), .Opacity = 0.8f, .Bulk = 0.2f};
    const Emitter drops{.Name = "drops", .Of = Lumps, .Count = 90, .Streams = true, .Radius = 0.2f, .Spread = 20,
                        .Speed = {7, 14}, .Life = {0.4f, 0.8f}, .Size = {0.04f, 0.13f}, .Gravity = 1.1f,
                        .From = Color::Hex(0xDBFAFC), .To = Color::Hex(0xDBFAFC)};
    // clang-format on
    const Ref<SceneObject> wake = NewTemplate("skimming");
    // Two wings, one to each side: he flies between them and stays in sight.
    for (const float side : {1.f, -1.f})
        for (const Emitter* emitter : {&spray, &drops}) {
            // The first spray goes onto the root, so that the wake has a particle system at its
            // top; the other three become its children.
            const bool isFirst = side > 0 && emitter == &spray;
            const auto wing = Add(*emitter, isFirst ? wake : NewObject(emitter->Name, wake));
            wing->Shape.Center = {side * 1.1f, 0, 0};
            // (1, 0.75) has the length 1.25, so the axis is (0.8, 0.6): outwards and about 37
            // degrees up, mirrored for the other side.
            wing->Shape.Axis = Normalised(Vec3(side, 0.75f, 0));
        }
    AddLoop(wake, "sounds/air/surf", 0.8f, 1.5f);
    return wake;
}

Ref<ParticleSystem> AddDashTrail(const Ref<SceneObject>& feet) {
    const Emitter air{.Name = "dash",
                      .Count = 120,
                      .Streams = true,
                      .Radius = 0.4f,
                      .Speed = {0, 1.2f},
                      .Life = {0.14f, 0.3f},
                      .Size = {0.12f, 0.24f},
                      .Drag = 2,
                      .Growth = Curve{{0, 0.6f}, {1, 2.4f}},
                      .Wear = Curve{{0, 0.3f}, {0.5f, 0.55f}, {1, 0.98f}},
                      .Opacity = 0.4f,
                      .Bulk = 0.25f};
    const Ref<SceneObject> middle = NewObject(air.Name, feet);
    // The same height as the object "effects" in AddHeroEffects, so that the trail leaves the
    // middle of his body.
    middle->SetLocalPosition({0, 0.9f, 0});
    return Waiting(Add(air, middle));
}

// Call it once for each hero: Vyrn_Visuals is reused if it is there already, but the object
// "effects" with all its children is made anew by each call.
void AddHeroEffects(const Ref<SceneObject>& feet) {
    // Built at the first call and kept for the whole run, so later heroes cost only their own
    // copies.
    static const Templates templates;
    const auto visuals = feet->GetOrAdd<game::Vyrn_Visuals>();
    const Ref<SceneObject> object = NewObject("effects", feet);
    object->SetLocalPosition({0, 0.9f, 0});  // the middle of his body
    AddSoftSpot(object);
    visuals->SpeedLines = AddSpeedLines(object);
    visuals->BoostWind = AddBoostWind(object);
    visuals->FlightImpactSmokeTrail = AddSmokeTrail(object);
    // A copy of his own, unlike the skids, the wall drag and the fist below, which are shared
    // templates and must not be changed for one hero.
    visuals->VegetationLeaves = Waiting(Instantiate(Effect("leaves"), object)->Get<ParticleSystem>());
    // Works on the copy just made, so it has to follow the line above.
    DyeLikeTrees(*visuals->VegetationLeaves);
    AddSound(visuals->VegetationLeaves->Object(), "sounds/hero/leaves", 0.8f);
    visuals->FloorCracks = templates.Skids;
    visuals->WallCrack = templates.WallDrag;
    visuals->ChargePunchVFX = templates.FistGlow;
    // Refers to the wake by name, where the other effects here are handed over as objects; a new
    // name for it must be changed here too.
    visuals->WaterSplash = {"effects", "skimming", 0};
    visuals->CrashLandShake = std::make_shared<game::ShakeTransformLoopData>();
    visuals->CrashLandShake->Init(1.1f, 12, game::ShakeTarget::Rotation);

    visuals->localWind = NewObject("cape wind", object)->Add<WindZone>();
    visuals->localWind->Wind = {.Main = 10, .Turbulence = 0.2f, .DirectionAngleX = 90, .DirectionAngleY = 180};
}

}  // namespace content
