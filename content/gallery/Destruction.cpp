// What breaks. "Rooms" shows a room after the other, whole and then broken; "Holes" a front that is struck, and where
// one comes out; "Collapse" and "CollapsePavement" a tower that comes down.
#include "content/destruction/Destruction.h"
#include "content/calls/Towers.h"
#include "content/city/CityPlan.h"
#include "content/city/CityScene.h"
#include "content/destruction/Rooms.h"
#include "content/gallery/Gallery.h"
#include "content/props/Props.h"
#include "content/scenes/game/GameScene.h"
#include "content/sky/Sky.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/render/effects/AntiAliasing.h"
#include "engine/render/effects/Bloom.h"
#include "engine/scene/Scene.h"
#include "game/city/drawing/CityRenderers.h"
#include "game/destruction/BillboardDestruction.h"
#include "game/destruction/BridgeDestruction.h"
#include "game/destruction/BuildingDestructionSystem.h"
#include "game/destruction/FerrisDestruction.h"
#include "game/destruction/GoreManager.h"
#include "game/destruction/PropDestruction.h"
#include "game/destruction/SingleBuilding.h"
#include "game/destruction/buildings/BuildingHole.h"
#include "game/hero/VyrnController.h"

namespace content {
namespace {

using namespace engine;

// Makes the main camera. The two points must differ, since the direction is their difference. The
// near plane is close because some scenes stand inside rooms, where walls are within arm's reach.
Ref<Camera> AddEye(Vec3 from, Vec3 to, float fieldOfView) {
    const Ref<Camera> camera = NewObject("camera")->Add<Camera>();
    camera->IsMain = true;
    camera->Near = 0.15f;
    camera->FieldOfView = fieldOfView;
    camera->Object()->SetPose({from, LookRotation(to - from)});
    camera->Object()->Add<Bloom>();
    camera->Object()->Add<AntiAliasing>();
    return camera;
}

constexpr Vec3 Square{33, 0, 33};

// ---- rooms ----

class Visitor : public Component {
public:
    // Show uses it in its first step, before any wait, so it must be set before OnStarted runs.
    Ref<Camera> Eye;

private:
    void OnStarted() override { StartRoutine(Show()); }
    // Opens one hole to get at the rooms behind it, then visits them in turn: a second whole, a
    // second broken.
    Routine Show() {
        const Ref<game::SingleBuilding> tower = TowerAt(Square);
        // A point in the tower's own axes: 4 m aside, 44 m up, and on the face with the greatest
        // z, whichever way the tower is turned.
        const Vec3 front = tower->Object()->ToWorld({4, 44, tower->localBounds.Max().z});
        tower->MakeHole(front, tower->Object()->Forward(), true);
        // Taken without a check, so it relies on MakeHole having entered the hole, with its
        // visual, by the time it returns.
        const auto& holes = *game::BuildingHoleManager::Instance()->HolesInTheBuilding(tower);
        // Walks a copy of the list, because the rooms are broken and frames go by inside the loop;
        // a change to the hole's own list then cannot upset it.
        for (const Ref<game::BuildingRoom>& room : std::vector(holes.front()->visual->Rooms())) {
            // The eye stands 0.6 m into the view from the room's point and 0.4 m above it, and
            // looks along the room's forward axis, about 6 degrees down.
            const Vec3 way = room->Object()->Forward(), from = room->GetPoint(true) + way * 0.6f + Up * 0.4f;
            Eye->Object()->SetPose({from, LookRotation(way - Up * 0.1f)});
            co_await Seconds(1);
            room->DestroyRoom(0);
            co_await Seconds(1);
        }
    }
};

// The city has to be complete before the visitor is added, because he looks up his tower at once.
// The camera's first pose is a mere start; the visitor sets it for each room.
Routine BuildRooms() {
    AddSky(15);
    co_await AddCity();
    NewObject("visitor")->Add<Visitor>()->Eye = AddEye(Vec3(0), Forward, 80);
}

// ---- holes and falls ----

class Wrecker : public Component {
public:
    // Read in the first step of Show, so it must be set in the same stretch of code that adds the
    // component, as Build does.
    Vec3 Place{0};
    // True brings down the whole tower; false strikes one hole and breaks the rooms behind it.
    bool All = false;

private:
    void OnStarted() override { StartRoutine(Show()); }
    Routine Show() {
        const Ref<game::SingleBuilding> tower = TowerAt(Place);
        co_await Seconds(1);
        if (All) {
            tower->DestroyBuilding(false);
            co_return;
        }
        tower->MakeHole(tower->Object()->ToWorld({4, 44, tower->localBounds.Max().z}), tower->Object()->Forward(),
                        true);
        const auto& holes = *game::BuildingHoleManager::Instance()->HolesInTheBuilding(tower);
        for (const Ref<game::BuildingRoom>& room : std::vector(holes.front()->visual->Rooms())) {
            // The rooms go one shortly after the other, in the order of the hole's list, and not
            // all in one frame.
            co_await Seconds(0.12);
            room->DestroyRoom(0);
        }
    }
};

// Eye and target are offsets from the foot of the tower, so a view holds wherever the tower
// stands. The foot is asked for after the city has been added, since it depends on the tower.
Routine Build(Vec3 place, bool all, Vec3 eye, Vec3 to, float fieldOfView) {
    AddSky(15);
    co_await AddCity();
    const Ref<Wrecker> wrecker = NewObject("wrecker")->Add<Wrecker>();
    wrecker->Place = place;
    wrecker->All = all;
    const Vec3 foot = FootOfTowerAt(place);
    AddEye(foot + eye, foot + to, fieldOfView);
    co_await DrawInAdvance();
}

// ---- props ----

/// One of each kind in a row on the square, each broken a moment after the one before.
class Vandal : public Component {
    void OnStarted() override { StartRoutine(Show()); }
    Routine Show() {
        co_await Seconds(0.8);
        for (const CityPlan::Prop& prop : Row().Props) {
            // The prop is named by place, rotation and kind, so these must be the values it was
            // put up with. They are, because BuildRow adds the same Row to the city. With 0.1 s
            // between them the last of the 14 goes about 2.1 s after the start.
            game::CityRenderers::Instance()->DestroyPropFromDistance(prop.Place, prop.Pose().Rotation, prop.Kind, false,
                                                                     false);
            co_await Seconds(0.1);
        }
    }

public:
    // Made on the first call and kept, so the builder and the routine that breaks things work from
    // one and the same plan.
    static const CityPlan& Row() {
        static const CityPlan row = [] {
            CityPlan plan;
            using enum StaticRendererType;
            Vec3 at(52, 0, -118);
            for (const StaticRendererType kind : {Tree, Bench, FireHydrant, Pole, TrashBin, MailBox, Umbrella, Fence,
                                                  Dumpster, WaterTank, Billboard, SkyLight, Bush, AnimatedBillboard}) {
                // Half the width, in spite of its name. The place moves on by this half and a gap
                // before the prop, and by the half again after it: with halves of 1 and 2 m the
                // centres are at 53.8 and 57.6, which leaves 0.8 m between the two.
                const float width = DesignOf(kind).Mesh(DetailLevel::Near)->Bounds().Size().x / 2;
                at.x += width + 0.8f;
                plan.Props.push_back({.Kind = kind, .Place = at});
                at.x += width;
            }
            return plan;
        }();
        return row;
    }
};

/// The same with what else stands in the streets.
class Rowdy : public Component {
    void OnStarted() override { StartRoutine(Show()); }
    Routine Show() {
        co_await Seconds(0.8);
        for (const CityPlan::Furnishing& thing : Row().Furniture) {
            // Goes by place alone, so the kind of the thing does not matter here.
            game::BuildingDestructionSystem::OnStreetBuried(thing.Place, 0.5f);
            co_await Seconds(0.2);
        }
    }

public:
    static const CityPlan& Row() {
        static const CityPlan row = [] {
            CityPlan plan;
            using enum Furniture;
            Vec3 at(56, 0, -118);
            for (const Furniture kind :
                 {Planter, Kiosk, CafeTable, FlowerBox, Stall, Banner, LifeguardTower, Signal, Pennants}) {
                const Bounds size = DesignOf(kind).Mesh(DetailLevel::Near)->Bounds();
                // The pennants are turned by 90 degrees, so the x extent of their mesh does not
                // lie along the row; a fixed half width is used for them instead.
                const float turn = kind == Pennants ? 90 : 180, width = kind == Pennants ? 8.8f : size.Extents.x;
                // Makes up for a mesh that is not centred on its origin. Turned by 180 degrees, a
                // centre at x = 0.3 comes out at -0.3, so the thing is placed 0.3 further on and
                // its middle falls on at.x.
                const float middle = kind == Pennants ? 0 : -size.Center.x;
                at.x += width + 0.8f;
                plan.Furniture.push_back({kind, at - Vec3(middle, 0, 0), turn});
                at.x += width;
            }
            return plan;
        }();
        return row;
    }
};

// Shows a row without the rest of the city. T has to be a component with a static Row(). It is
// added last, when the things it is to break are in place, and the eye looks straight at the row's
// line at z = -118.
template <class T>
Routine BuildRow(Vec3 eye) {
    AddSky(15);
    AddCityKeepers();
    co_await NextFrame();
    AddLand();
    AddToCity(T::Row());
    AddEye(eye, {eye.x, 1.5f, -118}, 66);
    NewObject("vandal")->Add<T>();
}

// ---- landmarks ----

template <class T>
class Breaker : public Component {
    void OnStarted() override { StartRoutine(Show()); }
    Routine Show() {
        co_await Seconds(1);
        // Searches below the object that carries T, so the landmark must be in the scene by now;
        // neither a missing landmark nor an empty list is checked for.
        std::vector<Ref<game::PropDestruction>> targets =
            Scene::First<T>()->Object()->template InChildren<game::PropDestruction>();
        // Takes the part in the middle of the list, the fifth of nine for instance. Whatever
        // follows from its loss is left to the landmark.
        targets[targets.size() / 2]->DestroyPropInstant(Vec3(0));
    }
};

template <class T>
Routine BuildLandmark(Vec3 eye, Vec3 to, float fieldOfView) {
    AddSky(15);
    co_await AddCity();
    AddEye(eye, to, fieldOfView);
    NewObject("breaker")->Add<Breaker<T>>();
}

// ---- blood ----

class Violence : public Component {
    void OnStarted() override { StartRoutine(Show()); }
    Routine Show() {
        using game::GoreManager;
        // The place set by BuildGore right after adding the component; all the effects are laid
        // out round it.
        const Vec3 middle = Object()->Position();
        const Ref<SceneObject> wounded = NewObject("wounded");
        wounded->SetPosition(middle + Vec3(-4, 0.9f, 2));
        // The trail is tied to the object before it moves, so that it can follow the walk below.
        GoreManager::CreateBloodTrail(wounded);
        co_await Seconds(1);
        GoreManager::CreateGore(middle + Vec3(0, 1.2f, 0), {}, true, true, true, true);
        GoreManager::CreateBloodSplash(middle + Vec3(3, 1.2f, 0), 2, true);
        GoreManager::SmokeImpact(middle + Vec3(-3, 0.2f, 0));
        GoreManager::CreateDirectionalBloodPool(middle + Vec3(2, 1, 3), middle + Vec3(2, 0, 2), Up);
        // Walks 2 m a second for about 7 m, from 4 m left of the middle to 3 m right of it. The
        // step is measured by the frame's time, so the speed does not depend on the frame rate.
        for (float walked = 0; walked < 7; walked += 2 * Time::Delta()) {
            wounded->Translate(Vec3(2 * Time::Delta(), 0, 0));
            co_await NextFrame();
        }
    }
};

// Does without the full city: the keepers, the land and the destruction are added one by one, and
// the keepers get a frame before the rest.
Routine BuildGore() {
    AddSky(15);
    AddCityKeepers();
    co_await NextFrame();
    AddLand();
    AddDestruction();
    AddEye({82, 2.2f, -124}, {82, 0.5f, -118}, 60);
    NewObject("violence")->Add<Violence>()->Object()->SetPosition({82, 0, -118});
}

// ---- billboards ----

/// Boards with running pictures take two holes, then they break.
class Shooter : public Component {
    void OnStarted() override { StartRoutine(Show()); }
    Routine Show() {
        co_await Seconds(1.5);
        // Points in the board's own axes, one round each. The boards are looked up anew in every
        // round, so one that has gone is simply not met again.
        for (const Vec2& at : {Vec2(-2.5f, 5.5f), Vec2(2.2f, 4), Vec2(0, 5), Vec2(1, 5)}) {
            for (const Ref<game::BillboardDestruction>& board : Scene::All<game::BillboardDestruction>()) {
                const SceneObject& object = *board->Object();
                // Strikes boards standing less than a metre from the shooter. The corner board is
                // planned more than 11 m away and so is left alone.
                if (Distance(object.Position(), Object()->Position()) < 1)
                    board->CreateHole(object.ToWorld({at.x, at.y, 0.35f}), object.Forward(), false);
            }
            co_await Seconds(0.8);
        }
    }
};

Routine BuildBoards() {
    AddSky(15);
    AddCityKeepers();
    co_await NextFrame();
    AddLand();
    CityPlan plan;
    const Vec3 place(82, 0, -118);
    // Turned by 180 degrees, so that the boards face the camera, which stands on the side of
    // smaller z.
    plan.Props = {{game::StaticRendererType::AnimatedBillboard, place, 180},
                  {game::StaticRendererType::CornerAnimatedBillboard, place + Vec3(-11, 0, 3), 180}};
    AddToCity(plan);
    AddHero(place + Vec3(3, 0, -5));
    AddEye(place + Vec3(-1, 4.5f, -17), place + Vec3(-1, 4.5f, 0), 62);
    NewObject("shooter")->Add<Shooter>()->Object()->SetPosition(place);
}

const GalleryScene Boards{"Billboards", BuildBoards};
const GalleryScene Blood{"Gore", BuildGore};
// The lambda binds the view, since a scene is built by a function without arguments.
const GalleryScene Props{"BreakingProps", [] { return BuildRow<Vandal>({82, 6, -146}); }};
const GalleryScene Furnished{"BreakingFurniture", [] { return BuildRow<Rowdy>({80, 6, -146}); }};
const GalleryScene Bridge{"BridgeFalls", [] {
                              return BuildLandmark<game::BridgeDestruction>({1400, 34, -120}, {1425, 10, 0}, 62);
                          }};
const GalleryScene Wheel{"WheelFalls", [] {
                             return BuildLandmark<game::FerrisDestruction>({-1280, 22, -130}, {-1385, 34, 0}, 62);
                         }};

const GalleryScene Inside{"Rooms", BuildRooms};
const GalleryScene Struck{"Holes", [] { return Build(Square, false, {17, 43, 42}, {5, 44.5f, 16}, 56); }};
// The same blow as in "Holes", seen from the other side of the tower: the eye's z changes from 42
// to -42.
const GalleryScene Burst{"HolesBehind", [] { return Build(Square, false, {17, 42, -42}, {5, 44, -16}, 54); }};
const GalleryScene Falls{"Collapse", [] { return Build(NorthSide, true, {-75, 38, -95}, {0, 40, 0}, 62); }};
// The same fall as in "Collapse", but from eye height, 1.7 m above the tower's foot.
const GalleryScene Below{"CollapsePavement", [] { return Build(NorthSide, true, {-25, 1.7f, -71}, {0, 46, 0}, 62); }};

}  // namespace
}  // namespace content
