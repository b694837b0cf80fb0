// What comes in the place of things that break.
#include "content/Offered.h"
#include "content/city/BuildingForms.h"
#include "content/destruction/BentPost.h"
#include "content/destruction/BrokenProps.h"
#include "content/destruction/FlyingWall.h"
#include "content/destruction/HoleEdge.h"
#include "content/destruction/Materials.h"
#include "content/destruction/Rooms.h"
#include "engine/core/Enum.h"
#include "game/destruction/fracture/FractureCellVATPlayer.h"
#include "game/foundation/assets/Holders.h"

namespace content {

using engine::MeshRenderer, engine::NewTemplate, engine::Ref, engine::SceneObject;

// Sets the material but no mesh.
static Ref<SceneObject> MakeEdge() {
    const Ref<SceneObject> edge = NewTemplate("edge of a hole");
    const Ref<MeshRenderer> outside = edge->Add<MeshRenderer>();
    outside->Materials = {NearWalls()};
    outside->CastShadows = engine::Shadows::Off;
    edge->Add<HoleEdge>();
    return edge;
}

// Serves both directions; they differ in nothing but IntoRoom.
static Ref<SceneObject> MakeFlyingWall(bool intoRoom) {
    const Ref<SceneObject> wall = NewTemplate("flying wall");
    const Ref<MeshRenderer> pieces = wall->Add<MeshRenderer>();
    pieces->CastShadows = engine::Shadows::Off;
    pieces->Materials = {BrokenWalls()};
    const auto player = wall->Add<game::FractureCellVATPlayer>();
    player->targetRenderer = pieces;
    // It has to run out once, since autoDestroy clears the object away at the end and a loop has
    // none.
    player->loop = false;
    player->autoDestroy = true;
    wall->Add<FlyingWall>()->IntoRoom = intoRoom;
    return wall;
}

static std::vector<game::PrefabHolder::Container> MakeDestruction() {
    std::vector<Ref<SceneObject>> rooms;
    // The holder wants objects, not components. The order stays that of RoomTemplates, so an index
    // means the same room in both.
    for (const Ref<game::BuildingRoom>& room : RoomTemplates()) rooms.push_back(room->Object());
    // The list of rooms is moved away here and must not be used afterwards.
    return {
        {"room", std::move(rooms)},
        {"edge of a hole", {MakeEdge()}},
        {"out of a hole", {MakeFlyingWall(false)}},
        {"into a room", {MakeFlyingWall(true)}},
    };
}

// One entry for each kind, under the name from its design, so a new kind of prop or furniture
// comes in by itself. Count marks the end of an enum and is no kind; Debrie is left out as well.
// Both enums fill one list, so a name found in both would stand there twice.
static std::vector<game::PrefabHolder::Container> MakeBrokenProps() {
    std::vector<game::PrefabHolder::Container> props;
    for (const StaticRendererType kind : engine::EnumValues<StaticRendererType>())
        if (kind != StaticRendererType::Count && kind != StaticRendererType::Debrie)
            props.push_back({DesignOf(kind).Name, BrokenProp::TemplatesOf(kind)});
    for (const Furniture kind : engine::EnumValues<Furniture>())
        if (kind != Furniture::Count) props.push_back({DesignOf(kind).Name, BrokenProp::TemplatesOf(kind)});
    return props;
}

static std::vector<game::PrefabHolder::Container> MakeTornOut() { return {{"post", BentPost::Templates()}}; }

// Each category is handed the function that makes its list, not the list itself.
static const Category<game::PrefabHolder> Added{"destruction", MakeDestruction}, Props{"broken props", MakeBrokenProps},
    TornOut{"torn out", MakeTornOut};

}  // namespace content
