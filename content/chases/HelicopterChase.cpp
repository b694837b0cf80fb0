// The doctor gets away, with a crate of files on a rope. Everything that he does can be seen coming: he leans before he
// turns, two lines hang in the air where he has gone, and each gate stands in sight from the last one.
#include "content/chases/Chases.h"

#include "content/chases/Burden.h"
#include "content/chases/Pilot.h"
#include "content/chases/Wears.h"
#include "content/effects/Effects.h"
#include "content/effects/Emitter.h"
#include "content/traffic/VehicleTemplate.h"
#include "engine/physics/Collider.h"
#include "engine/render/Light.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/lines/Ribbon.h"
#include "game/destruction/PropDestruction.h"
#include "game/foundation/scenery/AutoRotMove.h"
#include "game/foundation/tables/Layers.h"
#include "game/hero/fight/VyrnCombatTarget.h"

namespace content {

using namespace engine;

namespace {

// The names are more than labels: AddHelicopterChase asks for the moments of six of them, and one
// that isn't found gives 0, the start. Pace holds from a bend to the next: 1.3 at the seafront and
// between the towers lets him fly 70 m/s where the turns allow it, and the first towers bring him
// back to 54.
constexpr Bend Bends[] = {
    {"apron", {2000, 9.5f, -108}, 30},
    {"runway", {1900, 13, -180}, 60},
    {"end of the runway", {1690, 13, -196}, 60},
    {"below the bridge", {1425, 7.2f, 0}, 70},
    {"bay", {1290, 14, 104}, 70},
    {"seafront", {1180, 32, 150}, 60, 1.3f},
    {"between the towers", {860, 29, 150}, 60, 1.3f},
    {"first towers", {300, 27, 150}, 55},
    {"avenue of the sun", {300, 27, 0}, 55},
    {"square", {75, 25, 0}, 55},
    {"behind the sundial", {75, 25, -150}, 48},
    {"avenue of the hospital", {300, 27, -150}, 55},
    {"hospital", {300, 29, -350}, 60},
    {"above the roofs", {300, 88, -555}, 50},
    {"roof", {331, 83, -628}, 35},
    {"next roof", {346, 80, -730}, 45},
    {"gardens", {374, 36, -870}, 60, 1.3f},
    {"last houses", {385, 36, -1090}, 60},
    {"under the giraffe", {385, 12, -1254}, 40},
    {"sea", {385, 5, -1345}, 75},
    {"islet", {110, 9, -1560}, 75},
    {"her back", {78, 40, -1735}, 75},
    {"her left", {-80, 76, -1740}, 75},
    {"her right", {-84, 108, -1560}, 70},
    {"before her face", {0, 126, -1555}, 50},
    {"through the sun", {0, 129, -1649}, 40},
    {"out", {0, 140, -1760}, 60},
    {"sunset", {-260, 150, -1800}, 60},
};
constexpr Escape Flight{};
constexpr float Size = 1.2f;  // of the helicopters in traffic: he must be seen from afar

// Worked out at the first call and kept until the program ends. The chase holds a pointer to it
// and the timeline a reference, so it must not become a local. The same goes for Round.
const EscapeWay& Way() {
    static const EscapeWay way(Bends, Flight);
    return way;
}

/// It flies itself, high above the roofs, as straight as it can: over the hospital, once round the city, and away.
constexpr Bend Rounds[] = {
    {"beside the first", {-268, 146, -1685}, 40},
    {"shore", {-262, 152, -1330}, 80},
    {"gardens", {-250, 172, -900}, 90},
    {"shops", {-120, 182, -430}, 90},
    {"above the hospital", {375, 182, -375}, 90},
    {"docks", {560, 176, -820}, 90},
    {"quay", {220, 172, -1060}, 90},
    {"station", {-40, 178, -640}, 90},
    {"above the sundial", {75, 186, -75}, 90},
    {"park", {-250, 180, 380}, 90},
    {"stone heads", {-760, 174, 620}, 100},
    {"beach", {-1060, 168, 150}, 100},
    {"graveyard", {-860, 172, -480}, 100},
    {"avenue", {-300, 182, -300}, 90},
    {"once more", {375, 184, -375}, 90},
    {"harbour", {700, 186, -900}, 90},
    {"out at sea", {900, 200, -1500}, 60},
};
const EscapeWay& Round() {
    static const EscapeWay way(Rounds, {.Speed = 46});
    return way;
}

const Emitter Files{.Name = "files",
                    .Of = Emitter::Stuff::Sheets,
                    .Count = 240,
                    .Streams = true,
                    .Radius = 1.5f,
                    .Spread = 120,
                    .Speed = {3, 12},
                    .Life = {4, 6},
                    .Size = {0.5f, 0.8f},  // one flies through them at 60 m/s
                    .Drag = 1.4f,
                    .Gravity = 0.08f,
                    .Growth = Curve{{0, 1}, {0.85f, 1}, {1, 0}},
                    .From = Color::Hex(0xF7F5ED),
                    .To = Color::Hex(0xF7F5ED)};

// Makes the template at the first call and hands out the same one ever after. Put copies it for
// each chase and scales the copy, so the template keeps its size.
Ref<SceneObject> Helicopter() {
    static const Ref<SceneObject> made = [] {
        constexpr float SeenFrom = 3000;  // metres
        const VehicleTemplate copter(*FindVehicle("helicopter"), SeenFrom);
        // A helicopter must have a rotor, while a missing tail rotor is let pass.
        copter.Part("rotor")->Add<game::AutoRotMove>()->Degree = {0, 1500, 0};
        if (const auto tail = copter.Part("tail rotor")) tail->Add<game::AutoRotMove>()->Degree = {1900, 0, 0};
        PropertyBlock hospitals;  // as in the films
        hospitals.Set("Paint", Color::Hex(0xE9E6DE));
        hospitals.Set("Trim", Color::Hex(0x2F6F8F));
        // One block of colours for all its renderers; the materials themselves aren't touched.
        for (const auto& part : copter.Object->InChildren<MeshRenderer>(true)) part->SetBlock(hospitals);
        return copter.Object;
    }();
    return made;
}

/// Two lines in the air from the tips of his rotor: they frame him, and who lost him around a corner sees where he
/// went.
void AddTrails(const Ref<SceneObject>& copter) {
    for (const float side : {-1.f, 1.f}) {
        const Ref<SceneObject> tip = NewObject("tip", copter);
        // What is called copter here is the root that Put gives, not the model scaled by 1.2 below
        // it. So these are metres, and the lines run 12.8 m apart.
        tip->SetLocalPosition({6.4f * side, 3.5f, 0});
        const auto trail = tip->Add<Trail>();
        trail->Lifetime = 3.2f;
        trail->LeastStep = 1.5f;
        trail->StartWidth = trail->EndWidth = 0.05f;
        trail->Widens = 0.0025f;
        trail->Colors = Gradient(
            {{0, Color::Hex(0xFFF3E4, 0.6f)}, {0.2f, Color::Hex(0xFFF3E4, 0.3f)}, {1, Color::Hex(0xD9CFE8, 0)}});
    }
}

/// So that he is found in a dark street: lamps at both sides, a flash at his tail, and a light that runs along the
/// walls.
void AddLamps(const Ref<SceneObject>& copter) {
    struct Lamp {
        Vec3 Place;
        Color Glows;
        float Size, Over;  ///< Seconds between two flashes; 0: it stays on.
    };
    constexpr Lamp lamps[] = {{{-1.3f, 1.3f, 0.5f}, Color::Hex(0xFF4030), 0.5f, 0},
                              {{1.3f, 1.3f, 0.5f}, Color::Hex(0x40FF80), 0.5f, 0},
                              {{0, 2.8f, -7.5f}, Color::Hex(0xFFF2DC), 1.5f, 0.7f}};
    for (const Lamp& lamp : lamps) {
        constexpr float Steady = 0.2f;
        // A steady lamp is a chain of sparks that overlap: one every 0.2 s that lives 0.4 s, so
        // the light has no gap. A flash lives 0.12 s out of 0.7 s and leaves the rest dark.
        const float life = lamp.Over > 0 ? 0.12f : 2 * Steady;
        const Emitter glare{.Name = "lamp",
                            .Of = Emitter::Stuff::Sparks,
                            .Count = 1,
                            .Life = {life, life},
                            .Size = {lamp.Size, lamp.Size},
                            .Heat = Curve::Constant(2.6f),
                            .From = lamp.Glows,
                            .To = lamp.Glows};
        const Ref<SceneObject> place = NewObject("lamp", copter);
        place->SetLocalPosition(lamp.Place);
        const Ref<ParticleSystem> glow = Add(glare, place);
        // The sparks go along with him. Left in the world, one that lives 0.4 s would end 21.6 m
        // behind him at 54 m/s.
        glow->In = ParticleSettings::Space::Object;
        glow->Loops = true;
        glow->Duration = lamp.Over > 0 ? lamp.Over : Steady;
    }
    const Ref<Light> beam = NewObject("search light", copter)->Add<Light>();
    beam->Object()->SetLocalPosition({0, -2, 9});
    beam->Kind = Light::Shape::Point;
    beam->Color = Color::Hex(0xFFE2B8);
    beam->Range = 30;
    beam->Intensity = 1.6f;
}

/// What he does on his way, told by its timeline.
class Doctor : public Component {
public:
    // Both must be set before the timeline runs, as the methods below don't test them.
    // AddHelicopterChase does so while the chase is still off.
    Ref<ParticleSystem> Papers;
    Ref<Burden> Crate;

    void ThrowsFiles() { Papers->Play(); }
    void KeepsFiles() { Papers->Stop(); }
    void ShavesRoof() {
        // The crate hangs down 1.7 m from its origin, so this is its floor, where it scrapes along
        // the roof.
        for (const char* effect : {"wall drag", "splinters"})
            Destroy(Instantiate(Effect(effect), {Crate->Object()->Position() - Up * 1.7f, Object()->Rotation()}), 2);
    }
    void DropsCrate() { Crate->LetGo(); }
};

}  // namespace

static Chase Put(const char* name, const EscapeWay& way,
                 const std::function<std::vector<Marker>(const Ref<SceneObject>&)>& load) {
    const Ref<SceneObject> chase = NewObject(name);
    // Off while it is built, so that it doesn't begin before its parts know each other. Whoever
    // asked for the chase switches it on.
    chase->SetActive(false);
    const Ref<SceneObject> root = NewObject("fugitive", chase);
    root->SetPose(way.At(0));
    const Ref<SceneObject> copter = Instantiate(Helicopter(), root);
    copter->SetLocalScale(Size);
    copter->Name = "copter";
    AddTrails(root);
    AddLamps(root);
    // `load` runs before PutChase is entered: it finds the copter by the name given above, but
    // there is no quest yet.
    const auto quest = PutChase(
        root, "sounds/traffic/helicopter-loop", way.Seconds(), [&way](float time) { return way.At(time); }, load(root));
    quest->MinMaxDistance = {5, 52};
    // The box goes 8.2 m down, as much as 6.5 m of rope and 1.7 m of crate, and 0.2 m beyond the
    // tips of the rotor at the sides. Both helicopters get this name, box and start; the second
    // one then sets its own start.
    return {"helicopter", {{2030, 1, -90}, FromEuler(0, -110, 0)}, &way, {-6.6f, -8.2f, -7.9f}, {6.6f, 4, 6.4f}, quest};
}

Ref<SceneObject> DoctorsHelicopter() { return Helicopter(); }

Chase AddHelicopterChase() {
    const Chase chase = Put("helicopter chase", Way(), [](const Ref<SceneObject>& root) {
        const auto doctor = root->Add<Doctor>();
        const Ref<SceneObject> door = NewObject("door", root);
        door->SetLocalPosition({1.2f, 1.4f, 0});
        doctor->Papers = Add(Files, door);
        doctor->Papers->PlaysWhenEnabled = false;
        // The crate becomes a neighbour of the root and not its child: it goes on and off with the
        // chase, but follows him just by its rope.
        doctor->Crate = HangBurden(root);
        const auto pilot = root->Add<Pilot>();
        pilot->Copter = root->Find("copter");
        // Moments hang on places and not on seconds, so they move along when the bends or the
        // speeds change. The files, for one, fly from 1.2 to 4 s after he passes the avenue of the
        // hospital.
        const auto at = [](const char* bend, double later = 0) { return Way().Passes(bend) + later; };
        return std::vector<Marker>{{at("seafront"), Signal(pilot, &Pilot::ThrowsOut)},
                                   {at("avenue of the sun", 0.8), Signal(pilot, &Pilot::ThrowsOut)},
                                   {at("avenue of the hospital", 1.2), Signal(doctor, &Doctor::ThrowsFiles)},
                                   {at("avenue of the hospital", 4), Signal(doctor, &Doctor::KeepsFiles)},
                                   {at("gardens", 0.5), Signal(pilot, &Pilot::ThrowsOut)},
                                   {at("roof"), Signal(doctor, &Doctor::ShavesRoof)},
                                   {at("sea", 1), Signal(doctor, &Doctor::DropsCrate)}};
    });
    chase.Quest->MinMaxSpeed = {1.7f, 0.3f};
    // The load could not do this, as the quest is made after it. The chase is still off, so the
    // pilot has his quest before it begins.
    chase.Quest->Root->Get<Pilot>()->Quest = chase.Quest;
    return chase;
}

Pose WhereSecondHelicopterStarts() { return Round().At(0); }

Chase AddSecondHelicopter(Ref<game::PropDestruction>& body) {
    // The load takes `body` by reference, which holds because Put calls it before it returns. The
    // caller finds it filled when this function ends.
    Chase chase = Put("second helicopter", Round(), [&](const Ref<SceneObject>& root) {
        root->SetLayer(game::Layers::Prop);
        const auto hull = root->Add<BoxCollider>();
        // In metres, since the root isn't scaled: the hull reaches from 0.4 below the root to 3.6
        // above it.
        hull->SetCenter({0, 1.6f, 0});
        hull->SetSize({4, 4, 11});
        const auto target = root->Add<game::VyrnCombatTarget>();
        target->SnapRadiusOffset = {3.5f, 1.6f};
        body = root->Add<game::PropDestruction>();
        body->AutoRegisterCombatTarget = true;
        body->Health = 40;  // hits of the beam, ten a second at most, or blows
        body->DestructionPrefab = {"wrecks", "helicopter", 0};
        body->CameraShake = {"impact", "flash", 3};
        root->Add<Wears>()->Copter = root->Find("copter");
        // Its timeline has the way alone: no files, no crate, nothing thrown out.
        return std::vector<Marker>{};
    });
    chase.Quest->MinMaxSpeed = {1.75f, 0.3f};  // one hangs 22 m behind him, as long as one likes
    chase.Quest->giveRewards = false;          // its end means that the doctor has got away
    // In the axes of the world. The first leg leads towards +z, so this is 14 m behind it, 12 m
    // aside and at the same height: -256, 146, -1699.
    chase.Start = {Round().At(0).Position + Vec3(12, 0, -14), FromEuler(0, -20, 0)};
    return chase;
}

}  // namespace content
