/*
 * Builds a violet-lit hall with a doorway, a corridor and a round window, hangs sparks, stones and
 * a leaping machine in mid-air, and later sets them moving at one moment as the light turns from
 * cold to warm. The constructor runs the building steps and hangs the lamps; these leave lamps,
 * light objects and loose pieces in members that Free reads afterwards. Movement is given as
 * functions of time: each works out its pose from the time since the release and not from the
 * previous frame, so before that moment things stay where they were hung. Mouth and Tooth stand
 * apart and return small flat meshes for the caller to place.
 */
#include "content/story/chapter7/hall/Hall.h"

#include "content/foes/Foes.h"
#include "content/hero/Hero.h"
#include "content/modelling/Inks.h"
#include "content/modelling/Model.h"
#include "engine/render/MeshRenderer.h"

#include <map>

namespace content::hall {

using namespace modelling;
using modelling::Finish, modelling::Side;
using staging::Chance, staging::Moves;

namespace {

constexpr float West = -8, East = 8, North = 9, High = 8.4f;
constexpr Ink Wall{0x7C8593}, Rib{0x5F6874, Finish::Coat}, Floor{0x808892, Finish::Coat}, Seam{0x3A404A},
    Trim{0xA7AFB8, Finish::Coat};
constexpr Ink Violet{0x8F55FF, Finish::Glow}, Pale{0xC9B4FF, Finish::Glow}, Sunrise{0xFFB25C, Finish::Glow},
    Ember{0xFFC46A, Finish::Glow}, Corridor{0xDDE8F4, Finish::Glow}, Gem{0x7A3DE8, Finish::Coat};
constexpr Vec3 Pupil{0.6f, 4.3f, North};
// With its centre at 4.3 the window spans heights 1.0 to 7.6, which leaves 0.8 below the ceiling
// at High.
constexpr float PupilRadius = 3.3f;

// Without a parent the object goes under the stage and is moved to At(0, 0, 0), so a model can be
// drawn in the hall's own coordinates. With a parent the position is left alone and the caller
// must set it.
Ref<engine::MeshRenderer> Put(Screenplay& s, const char* name, const Model& model, Ref<SceneObject> parent = nullptr) {
    const auto renderer = engine::NewObject(name, parent ? parent : s.Stage())->Add<engine::MeshRenderer>();
    if (!parent) renderer->Object()->SetPosition(At(0, 0, 0));
    // Made on the first call and shared by the later ones, so a value for a single object must not
    // be set on it directly.
    static const std::shared_ptr<engine::Material> material = engine::Material::Create("Set");
    renderer->Mesh = engine::Mesh::Create(model.Mesh(), name);
    renderer->Materials = {material};
    return renderer;
}

/// A wall that is seen from within only: cameras may stand behind it.
Solid Pane(Vec3 a, Vec3 b, Vec3 c, Vec3 d, Vec3 within, Ink ink) {
    Solid pane;
    pane.Faces.push_back({{a, b, c, d}, ink});
    // The corners may run either way round: a face that looks away from `within` is turned over. A
    // floor at height 0 with `within` at height 2 ends up facing upwards. `within` must therefore
    // lie on the side the cameras see.
    if (glm::dot(pane.Faces[0].Normal(), within - a) < 0) pane.Flip();
    return pane;
}

/// Frost that grows where something hung for long.
Solid Cluster(Vec3 at, float size, int seed) {
    Solid cluster;
    for (int i = 0; i < 9; ++i) {
        const float turn = FullTurn * Chance(i, seed), lean = 0.15f + 0.7f * Chance(i, seed + 1),
                    tall = size * (0.4f + 0.6f * Chance(i, seed + 2));
        const Vec3 way = glm::normalize(Vec3(std::sin(turn) * lean, 1, std::cos(turn) * lean));
        const Vec3 foot = at + Vec3(std::sin(turn), 0, std::cos(turn)) * (size * 0.28f * lean);
        // The tube starts a little below its foot so that no gap shows at the floor, and narrows
        // to a point over the last 28 percent. Crystals 0, 3 and 6 glow, the other six do not.
        cluster += Tube({foot - way * 0.05f, foot + way * (tall * 0.72f), foot + way * tall},
                        {size * 0.11f, size * 0.085f, 0.002f}, 6, i % 3 ? Gem : Violet);
    }
    return cluster;
}

}  // namespace

Hall::Hall(Screenplay& s) {
    // Build must come first: it makes the frost object under which HangSparks hangs its sparks.
    Build(s);
    HangSparks(s);
    HangRubble(s);
    HangMech(s);
    // clang-format off
    _pupil = &s.Hang({.Place = At(0.6f, 5.2f, 8.6f), .At = At(0.4f, 0.2f, -1), .Light = {0.50f, 0.42f, 1}, .Strength = 62, .Cone = 92, .Soft = 0.3f, .Range = 26});
    _glow = &s.Hang({.Place = At(Crystals.x, Crystals.y, Crystals.z), .At = At(Crystals.x, 1.9f, South), .Light = {0.62f, 0.45f, 1}, .Strength = 22, .Cone = 104, .Soft = 0.05f, .Range = 22, .InAir = false});
    // Stands inside the corridor, 3.6 beyond the doorway, and shines back into the hall.
    _door = &s.Hang({.Place = At(Door.x, 2.7f, South - 3.6f), .At = At(-1.6f, 0.2f, 0), .Light = {0.75f, 0.88f, 1}, .Strength = 16, .Cone = 52, .Soft = 0.1f, .Range = 16});
    // Sits just beside the torn cable end, the point from which HangSparks throws its sparks.
    _flash = &s.Hang({.Place = At(Cable.x - 0.1f, Cable.y - 0.25f, Cable.z - 0.2f), .Light = {1, 0.72f, 0.36f}, .Strength = 2.2f, .Cone = 360, .Soft = 0.5f, .Range = 4});
    _above = &s.Hang({.Place = At(-5.5f, 7.4f, -4.5f), .At = At(-0.6f, 1.6f, 1), .Light = {0.72f, 0.84f, 1}, .Strength = 46, .Cone = 64, .Soft = 0.15f, .Range = 20});
    // Hung at strength 0, so it gives no light until Free raises it to 230.
    _sun = &s.Hang({.Place = At(2.4f, 7.6f, 8.4f), .At = At(1.2f, 0, -2.5f), .Light = {1, 0.70f, 0.38f}, .Strength = 0, .Cone = 100, .Soft = 0.35f, .Range = 30});
    // clang-format on
}

void Hall::Build(Screenplay& s) {
    // A point inside the room, by which Pane tells the inner side of each surface.
    const Vec3 within(0, 2, 0);
    const auto corner = [](float x, float y, float z) { return Vec3(x, y, z); };
    Model walls, m;
    walls += Pane(corner(West, 0, South), corner(West, 0, North), corner(East, 0, North), corner(East, 0, South),
                  within, Floor);
    walls += Pane(corner(West, High, South), corner(West, High, North), corner(East, High, North),
                  corner(East, High, South), within, Rib);
    for (const float x : {West, East})
        walls += Pane(corner(x, 0, South), corner(x, High, South), corner(x, High, North), corner(x, 0, North), within,
                      Wall);
    walls += Pane(corner(West, 0, North), corner(West, High, North), corner(East, High, North), corner(East, 0, North),
                  within, Wall);
    // The south wall is made of three panes, left of, right of and above an opening 2.7 wide and
    // 3.3 high. The frame, the corridor and its end use the same three values, so they move
    // together with the door.
    constexpr float DoorLeft = Door.x - 1.35f, DoorRight = Door.x + 1.35f, DoorTop = 3.3f;
    walls += Pane(corner(West, 0, South), corner(West, High, South), corner(DoorLeft, High, South),
                  corner(DoorLeft, 0, South), within, Wall);
    walls += Pane(corner(DoorRight, 0, South), corner(DoorRight, High, South), corner(East, High, South),
                  corner(East, 0, South), within, Wall);
    walls += Pane(corner(DoorLeft, DoorTop, South), corner(DoorLeft, High, South), corner(DoorRight, High, South),
                  corner(DoorRight, DoorTop, South), within, Wall);
    // Seams stand 0.003 above the floor so that they don't share its plane and flicker.
    for (int i = -7; i <= 7; ++i) m += Box({i - 0.008f, 0, South}, {i + 0.008f, 0.003f, North}, Seam);
    for (int i = -8; i <= 8; ++i) m += Box({West, 0, i - 0.008f}, {East, 0.003f, i + 0.008f}, Seam);
    // The posts reach 0.02 into the opening (0.14 - 0.12) and so cover the cut edge of the wall.
    // Their outer edge is at 0.12 + 0.14 = 0.26, which is where the lintel below ends too.
    for (const float x : {DoorLeft - 0.12f, DoorRight + 0.12f})
        m += Box({x - 0.14f, 0, South - 0.3f}, {x + 0.14f, DoorTop + 0.2f, South + 0.1f}, Trim).Bevel(0.03f);
    m += Box({DoorLeft - 0.26f, DoorTop, South - 0.3f}, {DoorRight + 0.26f, DoorTop + 0.3f, South + 0.1f}, Trim)
             .Bevel(0.03f);
    // At 0.006 it is twice as high as the seams and covers them.
    m += Box({DoorLeft, 0, South - 0.3f}, {DoorRight, 0.006f, South + 0.12f}, Trim);  // the threshold

    // Corridor: light comes from its end.
    const Vec3 inside(Door.x, 1, South - 3);
    walls += Pane(corner(DoorLeft, 0, South), corner(DoorLeft, 0, South - 6), corner(DoorRight, 0, South - 6),
                  corner(DoorRight, 0, South), inside, Floor);
    walls += Pane(corner(DoorLeft, DoorTop, South), corner(DoorLeft, DoorTop, South - 6),
                  corner(DoorRight, DoorTop, South - 6), corner(DoorRight, DoorTop, South), inside, Rib);
    for (const float x : {DoorLeft, DoorRight})
        walls += Pane(corner(x, 0, South), corner(x, DoorTop, South), corner(x, DoorTop, South - 6),
                      corner(x, 0, South - 6), inside, Wall);

    // The pupil: a round window between ribs like lashes.
    for (int i = 0; i < 28; ++i) {
        // Even ribs reach 1.5 beyond the window's radius and odd ones 0.8, so long and short
        // alternate.
        const float turn = FullTurn * float(i) / 28;
        const Vec3 way(std::sin(turn), std::cos(turn), 0), from = Pupil + way * (PupilRadius + 0.25f),
                                                           to = Pupil + way * (PupilRadius + (i % 2 ? 0.8f : 1.5f));
        m += Bar(from - Vec3(0, 0, 0.16f), to - Vec3(0, 0, 0.05f), 0.07f, Rib, 6);
    }
    m += Hoop(Pupil - Vec3(0, 0, 0.1f), engine::Forward, PupilRadius + 0.14f, 0.17f, 48, Trim);
    for (const float x : {-6.4f, -3.2f, 3.6f, 6.4f}) {  // ribs of the side walls and the ceiling
        m += Box({x - 0.12f, High - 0.35f, South}, {x + 0.12f, High, North}, Rib);
        // Of the four values only -6.4 passes, so a single rib also runs down the south wall.
        if (x < -5) m += Box({x - 0.1f, 0, South}, {x + 0.1f, High, South + 0.08f}, Rib);
    }
    for (int i = -3; i <= 3; ++i)
        for (const float x : {West, East})
            m += Box({x - 0.14f, 0, i * 2.6f - 0.12f}, {x + 0.14f, High, i * 2.6f + 0.12f}, Rib);
    for (int i = 0; i < 5; ++i) m += Box({4.9f, 0, 0}, {5.0f, 0, 0}, Rib);
    m += Tube({{6.5f, High, 4.6f}, {5.8f, 6.6f, 4.5f}, {5.1f, 5.6f, 4.4f}, Cable}, {0.05f, 0.05f, 0.045f, 0.03f}, 8,
              ink::Rubber);
    // Bare strands fan out from the cable's end, mostly downwards, each with its own small
    // deviation.
    for (int i = 0; i < 5; ++i)
        m += Bar(
            Cable,
            Cable + Vec3(-0.05f - 0.03f * Chance(i, 1), -0.12f - 0.06f * Chance(i, 2), 0.1f * (Chance(i, 3) - 0.5f)),
            0.006f, ink::Brass);
    Put(s, "hall", m);
    Put(s, "walls", walls);  // apart: they are drawn last, and only where they are seen

    Model frost;
    frost += Cluster({Crystals.x - 0.1f, 0, Crystals.z + 0.45f}, 0.55f, 3) +
             Cluster({Crystals.x + 1.9f, 0, Crystals.z + 1.2f}, 1.3f, 8) +
             Cluster({Crystals.x - 1.0f, 0, Crystals.z + 1.0f}, 0.8f, 12) +
             Cluster({Crystals.x + 2.0f, 0, Crystals.z + 0.3f}, 0.7f, 21) + Cluster({-6.8f, 0, 6.6f}, 1.5f, 31) +
             Cluster({-5.6f, 0, 7.6f}, 1.0f, 34) + Cluster({6.9f, 0, 7.3f}, 1.7f, 40);
    _frost = Put(s, "frost", frost)->Object();

    const auto window = [&](const char* name, Ink light, Ink lines) {
        Model pupil;
        Solid disc = Drum(PupilRadius, 0.02f, 48, light).Turn(90, 0, 0).At(Pupil - Vec3(0, 0, 0.04f));
        pupil += disc;
        for (int i = 0; i < 16; ++i) {
            // Each line strays by at most 0.6 of a step, so it can't overtake its neighbour. With
            // i = 1 and a chance of 0.5 it lies at 1.3 / 16 of a turn, about 29 degrees.
            const float turn = FullTurn * (float(i) + 0.6f * Chance(i, 5)) / 16;
            const Vec3 way(std::sin(turn), std::cos(turn), 0);
            pupil += Bar(Pupil + way * (PupilRadius * (0.28f + 0.4f * Chance(i, 6))) - Vec3(0, 0, 0.07f),
                         Pupil + way * PupilRadius - Vec3(0, 0, 0.07f), 0.02f, lines, 4);
        }
        const auto renderer = Put(s, name, pupil);
        renderer->OwnMaterial();
        return renderer;
    };
    const auto cold = window("cold pupil", Ink(0x5A33C8, Finish::Glow), Pale),
               warm = window("warm pupil", Sunrise, Ink(0xFFE2AE, Finish::Glow));
    // The windows need different brightness, hence a material of their own in place of the one Put
    // shares.
    cold->OwnMaterial()->Set("Power", 0.75f), warm->OwnMaterial()->Set("Power", 2.1f);
    _cold = cold->Object(), _warm = warm->Object();

    Model end;
    end += Pane(corner(DoorLeft, 0, South - 6), corner(DoorLeft, DoorTop, South - 6),
                corner(DoorRight, DoorTop, South - 6), corner(DoorRight, 0, South - 6), inside, Corridor);
    const auto light = Put(s, "corridor", end);
    light->OwnMaterial()->Set("Power", 0.9f);
    _corridor = light->Object();
    // It stands 0.1 nearer than the cold end pane and would hide it, so Free shows one or the
    // other by time.
    Model morning;  // a hand's breadth before it
    morning += Pane(corner(DoorLeft, 0, South - 5.9f), corner(DoorLeft, DoorTop, South - 5.9f),
                    corner(DoorRight, DoorTop, South - 5.9f), corner(DoorRight, 0, South - 5.9f), inside, Sunrise);
    const auto sun = Put(s, "morning", morning);
    sun->OwnMaterial()->Set("Power", 1.5f);
    _morning = sun->Object();
}

// Each spark is placed where it would be some time after being thrown from the cable, and its
// speed at that instant is kept in _parts. Free carries on from both, so the flight continues
// along the same curve.
void Hall::HangSparks(Screenplay& s) {
    Model spark;
    // Thickest near the front, with a long thin tail behind, since the spark is later turned to
    // look along its flight.
    spark += Tube({{0, 0, -0.07f}, {0, 0, 0.016f}, {0, 0, 0.035f}}, {0.0015f, 0.009f, 0.001f}, 5, Ember);
    const auto first = Put(s, "spark", spark, _frost);
    first->OwnMaterial()->Set("Power", 2.6f);
    for (int i = 0; i < 90; ++i) {
        // The square root shifts ages towards the older end, so fewer sparks crowd at the cable: a
        // chance of 0.25 gives 0.08 + 0.72 * 0.5 = 0.44 seconds.
        const float turn = FullTurn * Chance(i, 11), out = 0.3f + 1.9f * Chance(i, 12),
                    since = 0.08f + 0.72f * std::sqrt(Chance(i, 13));
        const Vec3 threw(std::sin(turn) * out, 1.6f * Chance(i, 14) - 0.4f, std::cos(turn) * out);
        // Gravity has already acted for `since` seconds. Thrown upwards at 0.4, a spark aged 0.44
        // now moves at 0.4 - 4.32 = -3.92 and is about 0.77 below the cable.
        const Vec3 speed = threw - engine::Up * (9.81f * since);
        const Vec3 at = At(Cable.x, Cable.y, Cable.z) + threw * since - engine::Up * (4.9f * since * since);
        // Spark 0 is the object Put made; the others borrow its mesh and materials instead of
        // building their own.
        const auto copy = i ? engine::NewObject("spark", _frost)->Add<engine::MeshRenderer>() : first;
        copy->Mesh = first->Mesh, copy->Materials = first->Materials;
        copy->Object()->SetPose({at, engine::LookRotation(speed)});
        const float size = 0.5f + 0.8f * Chance(i, 15);
        copy->Object()->SetLocalScale(size);
        _parts.push_back({copy->Object(), at, speed, Vec3(0), size, 0.7f + Chance(i, 16)});
    }
}

void Hall::HangRubble(Screenplay& s) {
    for (int i = 0; i < 26; ++i) {
        Model stone;
        // Multiplying two chances favours small stones: 0.5 and 0.5 give 0.09, while the limit is
        // 0.21.
        const float size = 0.05f + 0.16f * Chance(i, 21) * Chance(i, 22);
        stone += Rock(Vec3(1, 0.7f, 0.8f) * size, i, i % 4 ? Wall : ink::Iron);
        const Vec3 at = At(-5.4f + 3.6f * Chance(i, 23), 0.25f + 2.1f * Chance(i, 24), -0.9f + 3.8f * Chance(i, 25));
        const Ref<SceneObject> object = Put(s, "rubble", stone)->Object();
        object->SetPose({at, engine::FromEuler(360 * Chance(i, 26), 360 * Chance(i, 27), 0)});
        // The last value is how long the piece lasts before it shrinks; 99 seconds keeps stones
        // lying there, where sparks get 0.7 and a random share more.
        _parts.push_back({object,
                          at,
                          {1.6f * (Chance(i, 28) - 0.3f), 1.5f * Chance(i, 29), 1.2f * (Chance(i, 30) - 0.5f)},
                          Vec3(200, 120, 0) * (Chance(i, 31) - 0.5f),
                          1,
                          99});
    }
}

// Shared by HangMech and Free, so that the fall begins exactly where the machine hung.
static engine::Pose Leap() { return {At(-2.95f, 0.1f, 0.35f), engine::FromEuler(0, 90, 0)}; }

/// In the middle of its leap, its hammer ahead.
void Hall::HangMech(Screenplay& s) {
    const Model form = FoeDesign{"mech", foes::Mech}.Make(DetailLevel::Near);
    std::map<std::string, Ref<SceneObject>> parts;
    const std::vector<engine::MeshData> meshes = form.MeshesOfParts();
    static const std::shared_ptr<engine::Material> material = engine::Material::Create("Set");
    _mech = engine::NewObject("mech", s.Stage());
    for (size_t i = 0; i < form.Parts.size(); ++i) {
        const Model::Part& part = form.Parts[i];
        const bool isBody = part.Parent < 0;
        // A parent is looked up by name among the objects made so far, so parts must be listed
        // after their parents and have distinct names.
        const Ref<SceneObject> object =
            engine::NewObject(part.Name, isBody ? _mech : parts[form.Parts[size_t(part.Parent)].Name]);
        // Pivots are given in the coordinates of the whole model, so the parent's pivot is taken
        // off to get a local position.
        object->SetLocalPosition(part.Pivot - (isBody ? Vec3(0) : form.Parts[size_t(part.Parent)].Pivot));
        parts[part.Name] = object;
        // A part without a mesh still keeps its object, because other parts may hang from it.
        if (meshes[i].Positions.empty()) continue;
        const auto renderer = object->Add<engine::MeshRenderer>();
        renderer->Mesh = engine::Mesh::Create(engine::MeshData(meshes[i]), part.Name);
        renderer->Materials = {material};
    }
    const auto turn = [&](const char* name, float x, float y = 0, float z = 0) {
        if (parts.contains(name)) parts[name]->SetLocalRotation(engine::FromEuler(x, y, z));
    };
    turn("body", 30), turn("turret", 10, 16);
    turn("arm left", -62, 0, 5), turn("forearm left", -6), turn("arm right", 40, 0, 26), turn("gun right", -34);
    turn("thigh left", 26), turn("shin left", 34), turn("foot left", 34);
    turn("thigh right", -64), turn("shin right", 62), turn("foot right", 16);
    // Unlike `turn`, which skips unknown names, this needs the design to have an "arm left"; the
    // same goes for "fist left" below.
    _arm = parts["arm left"];
    const engine::Quat rests = _arm->LocalRotation();
    // The sideways swing is multiplied from the left, so it turns about the parent's upright axis
    // and keeps the arm's raised pose. The closure holds the same _aside that TurnFist adds to, so
    // swings added later still take effect.
    s.Always([arm = _arm, rests, aside = _aside](float t) {
        arm->SetLocalRotation(engine::FromEuler(0, -(*aside)(t), 0) * rests);
    });
    _mech->SetLocalScale(0.92f);
    _mech->SetPose(Leap());
    // Taken after the joints, scale and pose are set, since the matrix includes them all. It is a
    // fixed point in the world and doesn't follow the fist afterwards.
    _fist = parts["fist left"]->ToWorldMatrix() * engine::Vec4(0, -0.2f, 0.15f, 1);
}

void Hall::TurnFist(Screenplay& s, float degrees, float takes) { _aside->Add(s.Now, takes, degrees); }

// Releases everything at the screenplay's current time. It needs the lamps, light objects and
// pieces the constructor made, and its closures keep copies of them along with the moment `at`.
void Hall::Free(Screenplay& s) {
    const float at = s.Now;
    s.Dim(*_pupil, 0, 0.05f), s.Dim(*_flash, 0, 0.1f), s.Dim(*_glow, 1.5f, 0.4f), s.Dim(*_sun, 230, 0.12f),
        s.Dim(*_above, 110, 0.12f);
    _above->Light.Add(s.Now, 0.1f, {1, 0.80f, 0.56f});
    s.Always([=, cold = std::array{_cold, _corridor}, warm = std::array{_warm, _morning}](float t) {
        // The two tests are exact opposites, so at any time one set shows and the other is hidden,
        // even if time is set back.
        for (const Ref<SceneObject>& light : cold) light->SetActive(t < at);
        for (const Ref<SceneObject>& light : warm) light->SetActive(t >= at);
    });
    _door->Light.Add(s.Now, 0.1f, {1, 0.78f, 0.5f});
    s.Always([=, parts = _parts](float t) {
        const float since = std::max(0.f, t - at);
        for (const Part& part : parts) {
            const float up = part.From.y - At(0, 0, 0).y;
            // The moment of touching the floor, from up + v * t - g / 2 * t * t = 0, where 19.6 is
            // twice gravity. Dropped from height 1 at rest, a piece lands after about 0.45
            // seconds.
            const float rises = part.Speed.y * since,
                        lands = (part.Speed.y + std::sqrt(part.Speed.y * part.Speed.y + 19.6f * up)) / 9.81f;
            float y = up + rises - 4.905f * since * since;
            if (since > lands) {  // one small hop
                // The bracket is the speed of impact, of which 28 percent is thrown back: 4.43
                // becomes 1.24, a hop of about 0.25 seconds. Below, max holds the piece on the
                // floor afterwards.
                const float hop = since - lands, speed = 0.28f * (9.81f * lands - part.Speed.y);
                y = std::max(0.f, speed * hop - 4.905f * hop * hop);
            }
            // Sideways travel goes on at full speed until landing, then fades out, adding at most
            // 0.35 seconds' worth of way.
            const float slides = std::min(since, lands) + 0.35f * (1 - std::exp(-3 * std::max(0.f, since - lands)));
            part.Object->SetPosition(
                {part.From.x + part.Speed.x * slides, At(0, 0, 0).y + y + 0.01f, part.From.z + part.Speed.z * slides});
            // Past its time a piece shrinks away within a third of a second: 0.2 seconds late
            // leaves 0.4 of its size. The lower bound keeps the scale from reaching zero.
            part.Object->SetLocalScale(
                std::max(0.001f, part.Size * (since < part.Lasts ? 1 : std::max(0.f, 1 - 3 * (since - part.Lasts)))));
        }
    });
    const engine::Pose hangs = Leap();
    s.Always([=, mech = _mech](float t) {  // after its own fist, past everybody
        // The flight takes 0.62 seconds. Moving on is linear while falling goes with the square,
        // so the machine first rises slightly, by about 0.04, and ends 0.4 lower.
        const float since = std::max(0.f, t - at), way = std::min(1.f, since / 0.62f), falls = way * way;
        // Once the flight is over, a further half second of rolling carries it a little onwards
        // and tips it over.
        const float rolls = staging::Eased((since - 0.62f) / 0.5f);
        mech->SetPose(
            {hangs.Position + Vec3(1.5f * way + 0.3f * rolls, 0.35f * way - 0.75f * falls, 2.6f * way + 0.5f * rolls),
             engine::FromEuler(58 * falls + 12 * rolls, 90 - 42 * way, -24 * falls - 10 * rolls)});
    });
}

Ref<SceneObject> Mouth(Screenplay& s) {
    // Both lips are parabolas over `across`, from -1 at i = 0 to 1 at i = 12. In the middle they
    // are 0.052 apart; at the corners both reach 0.022 (0.010 + 0.012 and -0.042 + 0.064), so the
    // mouth closes there. Changing one height or bow means adjusting the others.
    const auto lip = [](int i, float high, float bow) {
        const float across = float(i) / 6 - 1;
        return Vec3(across * 0.060f, high + bow * across * across, 0);
    };
    Solid open;
    for (int i = 0; i < 12; ++i)
        open.Faces.push_back(
            {{lip(i, 0.010f, 0.012f), lip(i + 1, 0.010f, 0.012f), lip(i + 1, -0.042f, 0.064f), lip(i, -0.042f, 0.064f)},
             Wall});
    Model mouth;
    mouth += open;
    return Put(s, "mouth", mouth)->Object();
}
// An uneven four-cornered sheet, wide at the top and almost pointed below, with its origin between
// the two ends.
Ref<SceneObject> Tooth(Screenplay& s) {
    Model tooth;
    tooth += Sheet({{-0.013f, 0.014f, 0}, {0.013f, 0.014f, 0}, {0.003f, -0.031f, 0}, {-0.002f, -0.032f, 0}}, Wall);
    return Put(s, "tooth", tooth)->Object();
}

}  // namespace content::hall
