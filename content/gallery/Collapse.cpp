// A tower comes down. "Collapse" shows it over the hero's shoulder, "CollapsePavement" from the street.
#include "content/destruction/Collapse.h"

#include "content/city/CityPlan.h"
#include "content/city/CityScene.h"
#include "content/gallery/Gallery.h"
#include "content/scenes/game/GameScene.h"
#include "content/sky/Sky.h"
#include "engine/core/Routine.h"
#include "engine/render/Camera.h"
#include "engine/render/effects/AntiAliasing.h"
#include "engine/render/effects/Bloom.h"
#include "engine/scene/Scene.h"
#include "game/city/grid/ChunkCollector.h"
#include "game/city/grid/TavroChunksGlobal.h"
#include "game/destruction/SingleBuilding.h"
#include "game/foundation/tables/AnimHashes.h"
#include "game/hero/VyrnController.h"
#include "game/view/CamControl.h"

namespace content {
namespace {

using namespace engine;

// Brings down one tower of the finished city, seen by a hovering hero or by a fixed camera in the
// street. Build chooses the viewpoint and adds a Wrecker, which after a second takes the standing
// tower out of the city and starts the falling one in the same pose. All of them find the tower
// through the same search, for the building nearest to a fixed point, so they agree on it without
// sharing it.
const CityPlan::Building& Tower() {
    const auto& all = CityPlan::Whole().Buildings;
    return *std::ranges::min_element(all, {}, [](const CityPlan::Building& building) {
        return Distance(building.Place, Vec3(117, 0, 29));  // "ribbons", on the north side of the square
    });
}

class Wrecker : public Component {
public:
    Ref<game::VyrnController> Hero;
    Ref<game::CamControl> Camera;
    Vec3 Place{0};

private:
    void OnStarted() override {
        // There is no hero in the view from the street. Here his controller is switched off so
        // that it doesn't compete with the pose set in every frame.
        if (Hero) Hero->SetEnabled(false);
        StartRoutine(Show());
    }
    Routine Show() {
        co_await Seconds(1);
        const CityPlan::Building& tower = Tower();
        const Ref<game::SingleChunk> chunk = game::TavroChunksGlobal::Instance()->GetChunkAt(tower.Place);
        // The scene's buildings are matched to the plan by place, to within 1.
        for (const Ref<game::SingleBuilding>& building : Scene::All<game::SingleBuilding>(true))
            if (Distance(building->Object()->Position(), tower.Place) < 1) chunk->CullBuilding(building->Object());
        // What stands on the roof is culled apart from the building, by place and kind, so each
        // prop's place is taken from the design into the world first.
        for (const BuildingDesign::RoofProp& prop : BuildingDesigns()[size_t(tower.Design)].RoofProps())
            game::ChunkCollector::Cull_StaticRendererEntity(tower.Pose().ToWorld(prop.Place), prop.Kind);
        chunk->Force_RefreshLOD();  // from afar it stands in a batch, which doesn't notice by itself
        Collapse(BuildingDesigns()[size_t(tower.Design)], tower.Pose());
    }
    void OnFrame() override {
        if (!Hero) return;
        using game::AnimHashes;
        // Raises the target by the hero's own height. With the tower's foot at height 0 both ends
        // are level, so he faces it without tipping forward or back.
        const Quat turn = LookRotation(Tower().Place + Vec3(0, Place.y, 0) - Place);
        Hero->state->state = game::VyrnState::State::Hover;
        Hero->Object()->SetPose({Place, turn});
        Hero->AnimatedBody->Set(AnimHashes::Mode, 1);
        Hero->AnimatedBody->SetLayerWeight(game::AnimatorLayers::Air, 1);
        // Only once: begun anew in every frame, the fade would never get anywhere.
        if (!std::exchange(_hovers, true))
            Hero->AnimatedBody->CrossFade(AnimHashes::Hover, 0.1f, game::AnimatorLayers::Air);
        Camera->SetYawPitch(ToEuler(turn).y - 10, -12, false);
    }
    bool _hovers = false;
};

Routine Build(bool fromStreet) {
    AddSky(15);
    co_await AddCity();
    FallingBuilding::Of(BuildingDesigns()[size_t(Tower().Design)]);
    const Vec3 foot = Tower().Place;
    // Added after the city is there, as the wrecker looks up the tower's chunk. Its fields have to
    // be filled before it starts, so no co_await may come in between.
    const Ref<Wrecker> wrecker = NewObject("wrecker")->Add<Wrecker>();
    if (!fromStreet) {
        wrecker->Place = {40, 30, -58};
        wrecker->Hero = AddHero(wrecker->Place);
        wrecker->Camera = AddCamera(wrecker->Hero);
        // AddCamera has already given this view its camera; what follows is for the street.
        co_return;
    }
    const Ref<Camera> camera = NewObject("camera")->Add<Camera>();
    camera->IsMain = true;
    camera->FieldOfView = 62;
    const Vec3 eye(92, 1.7f, -42);
    camera->Object()->SetPose({eye, LookRotation(foot + Vec3(0, 46, 0) - eye)});
    camera->Object()->Add<Bloom>();
    camera->Object()->Add<AntiAliasing>();
}

const GalleryScene Followed{"Collapse", [] { return Build(false); }};
const GalleryScene Below{"CollapsePavement", [] { return Build(true); }};

}  // namespace
}  // namespace content
