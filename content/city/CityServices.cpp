/*
 * Adds what the finished city needs besides things to look at: trigger volumes for sea and lake,
 * the marker round the hospital, and the one "world" object whose WorldManager gets the marker,
 * messages, materials and the list of renderers. AddCityServices is the only way in. It expects
 * the land's renderers in its list, for it picks the sea out of them by name.
 */
#include "content/city/CityScene.h"

#include "content/city/CityMeter.h"
#include "content/modelling/Masonry.h"
#include "content/modelling/Shapes.h"
#include "content/places/Places.h"
#include "content/texts/Texts.h"
#include "engine/physics/Collider.h"
#include "game/city/WaterManager.h"
#include "game/city/WorldManager.h"
#include "game/foundation/tables/GameConstants.h"

namespace content {

namespace {

using engine::Material, engine::Mesh, engine::MeshRenderer, engine::NewObject, engine::Ref, engine::SceneObject;

/// Around the roof on which one lands with somebody to save, as high as one can set her down there, the yard, and the
/// pavement before it. What points there points at the roof.
Ref<MeshRenderer> AddHospitalMarker() {
    constexpr float deck = places::HospitalDeck, height = deck + 26, kerb = CityMap::Chunk / 2 - CityMap::Kerb;
    // The origin lies at the height of the deck, so heights in the mesh count from there: the
    // street is at `-deck`, the upper edge at 26.
    constexpr Vec3 middle(375, deck, -375), half(kerb, 0, kerb);
    Masonry walls;
    walls.Block(-half - engine::Up * deck, half + engine::Up * (height - deck), {}, Masonry::Sides);
    // Falls evenly from 1 at the street to 0 at the upper edge. If the deck were at 20 m, the wall
    // would be 46 m high, and at the deck the value would be 1 - 20 / 46, about 0.57.
    for (size_t i = 0; i < walls.Mesh.VertexCount(); ++i)
        walls.Mesh.Openness[i] = 1 - (walls.Mesh.Positions[i].y + deck) / height;

    const Ref<SceneObject> object = NewObject("hospital marker");
    object->SetPosition(middle);
    // Made switched off; it is handed to the WorldManager as `HospitalMarker`.
    object->SetActive(false);
    const auto marker = object->Add<MeshRenderer>();
    marker->Mesh = Mesh::Create(std::move(walls.Mesh), "hospital marker");
    marker->Materials = {Material::Create("Marker")};
    marker->CastShadows = engine::Shadows::Off;
    return marker;
}

void AddWater() {
    constexpr float Reach = 12000, Depth = 60;
    const Ref<SceneObject> water = NewObject("water");
    water->SetPosition({0, CityMap::SeaLevel, 0});
    water->SetTag(game::GameConstants::WATER_TAG);
    const auto volume = water->Add<engine::BoxCollider>();
    // Half the depth below the object, so the top of the box is the surface of the sea. It reaches
    // 6000 m from the middle to each side.
    volume->SetCenter({0, -Depth / 2, 0});
    volume->SetSize({Reach, Depth, Reach});
    // A trigger: it reports what enters and doesn't hold it up.
    volume->SetTrigger(true);
    const auto splashes = water->Add<game::WaterManager>();
    splashes->WaterSplash = game::PrefabSelector("effects", "splash", 0);
    splashes->WaterSplashBig = game::PrefabSelector("effects", "big splash", 0);
}

/// Its floor lies as high as the lawn: nobody swims, and he hovers over it.
void AddLake() {
    constexpr int Corners = 40;
    const auto surface = std::make_shared<engine::MeshData>();
    // The hub of a fan; the corners of the shore follow as numbers 1 to 40.
    surface->Positions.push_back(Vec3(0));
    for (int i = 0; i < Corners; ++i) {
        const float angle = modelling::FullTurn * float(i) / Corners;
        surface->Positions.push_back(modelling::Polar(places::LakeShore(angle) - 0.5f, angle));
        // The remainder is taken before 1 is added, which closes the ring: the last triangle, with
        // `i` at 39, has the corners 0, 40 and 1.
        surface->AddTriangle(0, 1 + uint32_t(i), 1 + uint32_t(i + 1) % Corners);
    }
    const Ref<SceneObject> lake = NewObject("lake");
    lake->SetPosition(FindPlace("park")->At + engine::Up * 0.12f);
    lake->SetTag(game::GameConstants::WATER_TAG);
    const auto water = lake->Add<engine::MeshCollider>();
    water->SetMesh(surface);
    water->SetTrigger(true);
}

}  // namespace

void AddCityServices(std::vector<Ref<MeshRenderer>> hidden) {
    AddWater();
    AddLake();
    const Ref<SceneObject> object = NewObject("world");
    object->Add<CityMeter>();
    const auto world = object->Add<game::WorldManager>();
    world->HospitalMarker = AddHospitalMarker();
    world->FlyHeightLimitMessage = Say("toast/fly_lower");
    world->DestructionShakeLoop = game::ShakeLoopSelector("effects", "destruction", 0).Asset();
    // If no renderer has this name, `WaterMesh` isn't set.
    for (const Ref<MeshRenderer>& renderer : hidden)
        if (renderer->Object()->Name == "sea") world->WaterMesh = renderer;
    world->Water_High = Material::Create("Sea");
    // A material of its own, not a second pointer to the first, because the keyword set next would
    // otherwise change both.
    world->Water_Potato = Material::Create("Sea");
    world->Water_Potato->SetKeyword("PLAIN", true);
    // Last, since the search for the sea still reads the list.
    world->CityMeshs = std::move(hidden);
}

}  // namespace content
