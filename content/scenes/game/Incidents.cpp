#include "content/scenes/game/GameScene.h"
#include "game/foundation/areas/ShapeArea.h"
#include "game/quests/SideQuestDifficultyData.h"
#include "game/quests/SideQuestManager.h"

namespace content {

void AddIncidents() {
    constexpr float AboveRoofs = 255, Wide = 620;  // metres
    const Ref<SceneObject> object = engine::NewObject("incidents");
    const auto manager = object->Add<game::SideQuestManager>();
    manager->Difficulty = std::make_shared<game::SideQuestDifficultyData>();
    manager->BuildingFirePreset = {"incidents", "building fire", 0};
    manager->PlaneFallPreset = {"incidents", "plane fall", 0};

    const Ref<SceneObject> sky = engine::NewObject("where planes burn", object);
    sky->SetPosition({0, AboveRoofs, 0});
    manager->PlaneSpawnArea = sky->Add<game::ShapeArea>();
    manager->PlaneSpawnArea->mainShape.points = {
        {-Wide, 0, -Wide}, {-Wide, 0, Wide}, {Wide, 0, Wide}, {Wide, 0, -Wide}};
}

}  // namespace content
