// For scripts: the hero before things that break. `2 call FaceTower` puts him before a tower, `2 call FellNearest` lets
// one fall, `2 call ResetWorld` makes all whole again.
#include "content/calls/Towers.h"

#include "content/city/CityPlan.h"
#include "content/effects/Nullite.h"
#include "engine/input/Script.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Scene.h"
#include "game/city/WorldManager.h"
#include "game/destruction/BridgeDestruction.h"
#include "game/destruction/PropDestruction.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/hero/VyrnController.h"
#include "game/view/CamControl.h"

#include <algorithm>
#include <cmath>

namespace content {

using namespace engine;

Vec3 FootOfTowerAt(Vec3 place) {
    return std::ranges::min_element(CityPlan::Whole().Buildings, {},
                                    [&](const CityPlan::Building& building) { return Distance(building.Place, place); })
        ->Place;
}

Ref<game::SingleBuilding> TowerAt(Vec3 place) {
    const Vec3 foot = FootOfTowerAt(place);
    for (const Ref<game::SingleBuilding>& building : Scene::All<game::SingleBuilding>(true))  // perhaps not awake yet
        if (Distance(building->Object()->Position(), foot) < 1) return building;
    return {};
}

namespace {

void Face(Vec3 place, float away, float yaw = 0) {
    const game::VyrnController& hero = *game::VyrnState::Instance()->vyrn;
    hero.Object()->SetPose({place - Forward * away, AngleAxis(yaw, Up)});
    if (hero.CameraController) hero.CameraController->SetYawPitch(yaw, 0, false);
}

/// Puts the hero before the tower on the north side of the square, each time before another storey.
void FaceTower() {
    constexpr float Away = 45, Storeys = 4;  // metres from its middle
    static float storey = 0;
    storey = std::fmod(storey + 1, Storeys);
    const SceneObject& tower = *TowerAt(NorthSide)->Object();
    Face(tower.ToWorld({4, 20 + 8 * storey, 0}), Away);
}

/// From so far away that one sees all of its front.
void SeeTower() { Face(TowerAt(NorthSide)->Object()->ToWorld({-6, 45, 0}), 105); }
/// At one end of its front, about to fly along it.
void SkirtTower() {
    const SceneObject& tower = *TowerAt(NorthSide)->Object();
    const Vec3 half = tower.Get<game::SingleBuilding>()->localBounds.Extents;
    constexpr float Off = 9, Aslant = 62;  // metres, degrees
    Face(tower.ToWorld({-half.x - 8, 45, -half.z}), Off, Aslant);
}
/// Across the street from the same tower.
void WatchTower() { Face(TowerAt(NorthSide)->Object()->Position() + Vec3(-16, 1, 0), 44); }
/// The building nearest to the hero comes down.
void FellNearest() { TowerAt(game::VyrnController::Instance()->Object()->Position())->DestroyBuilding(false); }

/// Onto the roof of that tower, from so high that it is awake when he comes down.
void StandOnTower() {
    const SceneObject& tower = *TowerAt(NorthSide)->Object();
    const Bounds& box = tower.Get<game::SingleBuilding>()->localBounds;
    Face(tower.ToWorld({4, box.Max().y + 12, 4}), 0);
}

/// A stone of nullite a few steps ahead of the hero, for his fists.
void GrowNullite() {
    constexpr float Ahead = 6;  // metres
    const SceneObject& hero = *game::VyrnController::Instance()->Object();
    Instantiate(MakeNulliteStone(), Pose{game::SetY(hero.ToWorld({0, 0, Ahead}), 0), NoRotation});
}

/// Before the trunk of a tree.
void FaceTree() {
    constexpr Vec3 Near(75, 0, 40);
    const CityPlan::Prop* nearest = nullptr;
    for (const CityPlan::Prop& prop : CityPlan::Whole().Props)
        if (prop.Kind == game::StaticRendererType::Tree &&
            (!nearest || Distance(prop.Place, Near) < Distance(nearest->Place, Near)))
            nearest = &prop;
    Face(nearest->Place + Up * 2.4f, 30);
}

/// The middle of the great bridge falls; the hero stands on the part before it.
void BreakBridge() {
    constexpr float Before = 75, Deck = 20;  // metres
    const Ref<game::BridgeDestruction> bridge = engine::Scene::First<game::BridgeDestruction>();
    const Ref<game::PropDestruction> section = bridge->Parts[bridge->Parts.size() / 2].PartDestruction;
    const Vec3 at = section->Object()->FirstInChildren<engine::Collider>()->WorldBounds().Center;
    game::VyrnController& hero = *game::VyrnController::Instance();
    hero.SetPositionForced({at.x - Before, Deck, 0});
    hero.SetRotationForced(engine::LookRotation(engine::Right));
    game::CamControl::Instance()->SuddenCenter();
    section->DestroyProp(at, true);
}

const struct Calls {
    Calls() {
        Script::Offer("FaceTower", &FaceTower);
        Script::Offer("SeeTower", &SeeTower);
        Script::Offer("SkirtTower", &SkirtTower);
        Script::Offer("WatchTower", &WatchTower);
        Script::Offer("FellNearest", &FellNearest);
        Script::Offer(
            "plain falls", +[] { game::WorldManager::Instance()->DetailedDestruction = false; });
        Script::Offer("FaceTree", &FaceTree);
        Script::Offer("BreakBridge", &BreakBridge);
        Script::Offer("StandOnTower", &StandOnTower);
        Script::Offer("GrowNullite", &GrowNullite);
        Script::Offer("ResetWorld", &game::WorldManager::ResetWorld);
    }
} Offered;

}  // namespace
}  // namespace content
