/*
 * Turns a design into a template object that the makers of cars, space craft and helicopters then
 * complete. The constructor hangs one object for each part of the near model under Object, and
 * beside them a single hidden mesh for the distance. Part and Detach find these objects by name,
 * the Add methods put colliders, a body and sounds on Object, and SetUp connects paint, headlight
 * and wreck. Shell is the first part, and Low and High are its bounds alone, which colliders and
 * callers measure by.
 */
#include "content/traffic/VehicleTemplate.h"

#include "content/Offered.h"
#include "content/city/Palette.h"
#include "content/modelling/Assembly.h"
#include "engine/audio/AudioSource.h"
#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"
#include "game/city/levels/LODComponent.h"
#include "game/destruction/PropDestruction.h"
#include "game/foundation/assets/ColorHolder.h"
#include "game/foundation/scenery/MovablePlatform.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/traffic/GenericVehicleVisual.h"

namespace content {

using engine::MeshRenderer, engine::NewObject, engine::Ref, engine::Resources, engine::SceneObject, engine::Vec3;
using modelling::DetailLevel, modelling::Model;

static const modelling::Surfaces& Coats() {
    static const modelling::Surfaces coats("vehicle", "VEHICLE");
    return coats;
}

static std::shared_ptr<engine::DataAsset> MakeColors() {
    const auto colors = std::make_shared<game::ColorHolder>();
    colors->palettes.emplace_back().Colors.assign(std::begin(palette::CarPaint), std::end(palette::CarPaint));
    return colors;
}
// SetUp loads the palette by this same path, so the two must agree.
static const Offered Colors{"tables/colors/vehicles", MakeColors};

static std::shared_ptr<game::LODProfile> Detail(float seenFrom) {
    const auto profile = std::make_shared<game::LODProfile>();
    profile->MaxDistance = seenFrom;
    profile->lodDistances = {0.28f, 0.36f, 0.36f, 0};
    profile->Radius = 8;
    return profile;
}

VehicleTemplate::VehicleTemplate(const VehicleDesign& design, float seenFrom)
    : Object(engine::NewTemplate(design.Name)), Form(design.Make(DetailLevel::Near)) {
    Object->SetTag(game::GameConstants::VEHICLE_TAG);
    Object->Add<game::MovablePlatform>();
    Object->Add<game::LODComponent>()->lodProfile = Detail(seenFrom);
    Low = Form.Parts[0].Form.Low();
    High = Form.Parts[0].Form.High();
    std::vector<engine::MeshData> meshes = Form.MeshesOfParts();
    // A parent must stand before its children in Form.Parts, since its object is looked up in
    // _parts while that list is still growing. Pivots count from the whole model, hence the
    // difference: a pivot at z 1.4 under a parent at 0.2 is placed at 1.2.
    for (size_t i = 0; i < Form.Parts.size(); ++i) {
        const Model::Part& part = Form.Parts[i];
        const Ref<SceneObject> parent = part.Parent < 0 ? Object : _parts[size_t(part.Parent)];
        _parts.push_back(Show(part.Name.c_str(), parent, std::move(meshes[i])));
        _parts.back()->SetLocalPosition(part.Parent < 0 ? part.Pivot
                                                        : part.Pivot - Form.Parts[size_t(part.Parent)].Pivot);
    }
    Shell = _parts.front();
    Far = NewObject("from afar", Object);
    const auto whole = Far->Add<MeshRenderer>();
    // One mesh for the whole vehicle, with two materials: the coat and the beams.
    whole->Mesh = design.Mesh(DetailLevel::Middle);
    whole->Materials = {Coats().Full, Coats().Beams};
    Far->SetActive(false);
}

Ref<SceneObject> VehicleTemplate::Show(const char* name, const Ref<SceneObject>& parent, engine::MeshData mesh) const {
    const Ref<SceneObject> object = NewObject(name, parent);
    // A part without corners still gets its object, without a renderer, so that it can mark a
    // place or a pivot.
    if (mesh.Corners.empty()) return object;
    const bool isBeam = std::string_view(name) == "beam";
    const auto renderer = object->Add<MeshRenderer>();
    renderer->Materials = {isBeam ? Coats().Beams : Coats().Full};
    if (isBeam) renderer->CastShadows = engine::Shadows::Off;
    renderer->Mesh = engine::Mesh::Create(std::move(mesh), name);
    return object;
}

Ref<SceneObject> VehicleTemplate::Part(std::string_view name) const {
    const int index = Form.Find(name);
    return index < 0 ? nullptr : _parts[size_t(index)];
}
// The object stays in _parts, so Part finds it afterwards, too. An unknown name gives null.
Ref<SceneObject> VehicleTemplate::Detach(std::string_view name) const {
    const Ref<SceneObject> part = Part(name);
    if (part) part->SetParent(Object);
    return part;
}

constexpr engine::SurfaceMaterial CoatedMetal{0.35f, 0.05f};

// Both corners are in the space of the vehicle, and `low` must not exceed `high` on any axis, or
// the size turns negative.
void VehicleTemplate::AddBox(Vec3 low, Vec3 high) const {
    const auto box = Object->Add<engine::BoxCollider>();
    box->SetCenter((low + high) / 2.f);
    box->SetSize(high - low);
    box->SetMaterial(CoatedMetal);
}

// Cuts the body into slices and gives each a box around what lies in it, which follows a tapering
// shape better than one big box. From 0 to 14 m with storeys of 6 m the slices are 0 to 6, 6 to 12
// and 12 to 14. A remainder of at most 0.1 m gets no box of its own.
void VehicleTemplate::AddStoreys(float height) const {
    const engine::MeshData& form = Shell->Get<MeshRenderer>()->Mesh->Data();
    const Vec3 foot = Shell->LocalPosition();
    const auto corner = [&](size_t i) { return form.Positions[form.Corners[i]] + foot; };
    for (float floor = Low.y; floor < High.y - 0.1f; floor += height) {
        const float roof = std::min(floor + height, High.y);
        // Begins inside out, so that the first points set the bounds; a slice without any points
        // stays so and is dropped below.
        Vec3 low(High), high(Low);
        for (size_t i = 0; i < form.Corners.size(); ++i) {
            // Three corners make a triangle, so the last of each leads back to its first: 5 goes
            // to 3.
            const Vec3 a = corner(i), b = corner(i % 3 == 2 ? i - 2 : i + 1);
            if (std::max(a.y, b.y) < floor || std::min(a.y, b.y) > roof) continue;
            for (const float y : {floor, roof}) {  // the part of this edge that lies in the storey
                // An edge from 2 to 10 m gives, for the storey from 0 to 6, the shares 0 and 0.5.
                // A level edge would divide by zero; its start is enough, since the next edge of
                // the triangle begins at its end.
                const float share = a.y == b.y ? 0 : engine::Clamp01((y - a.y) / (b.y - a.y));
                const Vec3 at = engine::Lerp(a, b, share);
                low = glm::min(low, at), high = glm::max(high, at);
            }
        }
        if (glm::all(glm::lessThan(low, high))) AddBox(low, high);
    }
}

/// The convex hull of these corners.
static void AddHull(SceneObject& object, std::vector<Vec3> corners) {
    const auto form = std::make_shared<engine::MeshData>();
    form->Positions = std::move(corners);
    const auto hull = object.Add<engine::MeshCollider>();
    hull->SetMesh(form);
    hull->SetConvex(true);
    hull->SetMaterial(CoatedMetal);
}

void VehicleTemplate::AddDeck(float height) const {
    // Whatever rises above `height` is pressed down to it, so that a mast does not stretch the
    // hull: a corner at 20 m counts as one at 3 when the deck is there.
    std::vector<Vec3> corners;
    for (const Vec3& corner : Shell->Get<MeshRenderer>()->Mesh->Data().Positions) {
        const Vec3 at = Shell->LocalPosition() + corner;
        corners.push_back({at.x, std::min(at.y, height), at.z});
        corners.push_back({at.x, Low.y, at.z});  // others would climb on slanting sides
    }
    AddHull(*Object, std::move(corners));
}

void VehicleTemplate::AddSail(std::string_view name) const {
    const Ref<SceneObject> sail = Part(name);
    if (!sail) return;
    std::vector<Vec3> corners;
    // Goes through world space, as the sail may hang under another part, whereas the collider sits
    // on Object.
    for (const Vec3& corner : sail->Get<MeshRenderer>()->Mesh->Data().Positions)
        corners.push_back(Object->ToLocal(sail->ToWorld(corner)));
    AddHull(*Object, std::move(corners));
}

Ref<engine::RigidBody> VehicleTemplate::AddBody(float mass, Vec3 center) const {
    const auto body = Object->Add<engine::RigidBody>();
    body->Mass = mass;
    body->CenterOfMass = center;
    body->AngularDamping = 1.5f;
    body->IsInterpolated = true;
    return body;
}

Ref<engine::AudioSource> VehicleTemplate::AddSound(const char* path, float reach) const {
    // Each sound has an object of its own, so that a caller can move or switch it apart from the
    // vehicle, as AddSiren does.
    const auto source = NewObject(path, Object)->Add<engine::AudioSource>();
    source->Resource = Resources::Load<engine::Sound>(path);
    source->Positional = true;
    source->MinDistance = 4;
    source->MaxDistance = reach;
    return source;
}

void VehicleTemplate::SetUp(game::GenericVehicleVisual& body) const {
    body.ColorPalette = Resources::Load<game::ColorHolder>("tables/colors/vehicles");
    // Null for a design without a beam; otherwise the light is off in the template.
    body.VehicleLight = Part("beam");
    if (body.VehicleLight) body.VehicleLight->SetActive(false);
    body.VehicleBodyForFire = Shell->Get<MeshRenderer>();
    const auto wreck = Object->Add<game::PropDestruction>();
    wreck->AutoRegisterLaserTarget = false;  // the body itself feels the beam
    wreck->DestructionPrefab = {"wrecks", Object->Name, 0};
    wreck->ApplyInternalMPB = true;
    wreck->useDestroyNearby = true;
    wreck->DestroyNearbyRadius = 6;
    wreck->CameraShake = {"impact", "flash", 3};
    wreck->CameraShakeRadius = 60;
}

}  // namespace content
