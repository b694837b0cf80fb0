/*
 * Turns a row of the table of places into objects of the scene. PutPlace has the model built,
 * assembles it, puts it where the row says and hands it to SetInMotion, which walks down the tree
 * and looks for parts by name. Those names are the only link to the code that makes the models: a
 * renamed part simply stands still, without an error. AddBeacons works from the table alone and
 * needs no place to be put up first.
 */
#include "content/places/PlaceObjects.h"

#include "content/modelling/Assembly.h"
#include "content/places/Turning.h"
#include "content/props/LampFlare.h"
#include "engine/render/Material.h"
#include "engine/render/MeshRenderer.h"

namespace content {

using engine::Ref, engine::SceneObject;

namespace {

/// How parts of places move, by their names.
struct Motion {
    std::string_view Part;
    engine::Vec3 Axis;
    float Speed;  ///< Degrees a second.
    bool HangsUpright = false;
};
constexpr Motion Motions[] = {{"wheel", engine::Right, 2, true},
                              {"carousel", engine::Up, 25},
                              {"radar", engine::Up, 40},
                              {"lamp", engine::Up, 30}};

/// Cranes rest with their necks up; every other one works.
constexpr float CraneAtRest = 58;

void SetInMotion(SceneObject& part, const Place& place) {
    for (const Motion& motion : Motions) {
        if (part.Name != motion.Part) continue;
        const auto turning = part.Add<Turning>();
        turning->Axis = motion.Axis;
        turning->Speed = motion.Speed;
        turning->HangsUpright = motion.HangsUpright;
    }
    // The place's index in the table, odd or even. It has to be a reference into Places(), as a
    // copy would have no index. At present cranes 2 and 4 work, and a row added above them swaps
    // the pairs.
    const bool isWorking = (&place - Places().data()) % 2;
    if (part.Name == "neck" && !isWorking) part.SetLocalEulerAngles({CraneAtRest, 0, 0});
    for (SceneObject* child : part.Children()) SetInMotion(*child, place);
}

}  // namespace

Ref<SceneObject> PutPlace(const Place& place, DetailLevel level, SceneObject* parent) {
    // Make opens a scope of its own; this one holds the level for Assemble too.
    const modelling::DetailScope scope(level);
    const modelling::Surfaces surfaces(place.Name, "PLACE");
    for (const auto& material : {surfaces.Full, surfaces.Matte}) material->Set("Trim", place.Trim);
    const Ref<SceneObject> body = modelling::Assemble(place.Make(level), surfaces, parent);
    body->Name = place.Name;
    body->SetLocalPosition(place.At);
    body->SetLocalRotation(engine::AngleAxis(place.Turn, engine::Up));
    SetInMotion(*body, place);
    for (const Ref<engine::MeshRenderer>& part : body->InChildren<engine::MeshRenderer>(true)) part->IsEndless = true;
    return body;
}

void AddBeacons(SceneObject& parent) {
    struct Beacon {
        std::string_view Place;
        engine::Vec3 Lamp;
    };
    constexpr Beacon Beacons[] = {
        {"lighthouse", {0, 55.4f, 0}},      {"great bridge", {-113, 124.5f, 0}},
        {"great bridge", {113, 124.5f, 0}}, {"cargo ship", {78, 27.5f, 0}},
        {"crane 1", {0, 33, 14}},           {"crane 2", {0, 33, 14}},
        {"crane 3", {0, 33, 14}},           {"crane 4", {0, 33, 14}},
    };
    for (const Beacon& beacon : Beacons) {
        // Dereferenced at once, so each name above must stand in the table.
        const Place& place = *FindPlace(beacon.Place);
        // The lamp is given in the place's own coordinates and turned with it: the bridge's second
        // one comes to {1538, 142.5, 0}.
        AddBlinker(place.At + engine::AngleAxis(place.Turn, engine::Up) * beacon.Lamp, parent);
    }
}

}  // namespace content
