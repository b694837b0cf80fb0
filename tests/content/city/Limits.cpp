// The whole city at its finest, as a graphics card shows it.
#include "content/city/CityPlan.h"
#include "content/city/CityScene.h"
#include "game/city/drawing/StaticGenericRenderer.h"
#include "game/settings/GO_GraphicsSettings.h"
#include "tests/engine/physics/Stage.h"

#include <random>

namespace content {
namespace {

using namespace engine;
using game::GO_GraphicsSettings, game::StaticGenericRenderer;

constexpr int Usual = 3, Finest = 4;  // levels of detail

// Looks at the whole city through a wide camera, so that much is in view at once. The level of
// detail is shared by the whole program, so the destructor sets the usual one again for later
// tests.
class WholeCity : public Stage {
protected:
    WholeCity() {
        Eye->IsMain = true;
        Eye->Aspect = 21 / 9.f;
        Eye->FieldOfView = 66;
        AddCityKeepers();
        AddToCity(CityPlan::Whole());
        FrameLoop::Run(0.02);
        GO_GraphicsSettings::ApplyLevelOfDetail(Finest);
    }
    ~WholeCity() override { GO_GraphicsSettings::ApplyLevelOfDetail(Usual); }

    // Made before the constructor's body runs, which already sets its lens.
    Ref<Camera> Eye = NewObject("camera")->Add<Camera>();
};

/// What a full batch refuses is missing somewhere: a street without its trees, a quay without its containers.
TEST_F(WholeCity, NeverHasMoreOfAKindThanIsDrawn) {
    constexpr int Views = 800;
    // Indexed by level of detail: 0 and 1 have the same capacity, 2 has its own.
    constexpr size_t Room[] = {StaticGenericRenderer::LOD_BATCH_CAPACITY, StaticGenericRenderer::LOD_BATCH_CAPACITY,
                               StaticGenericRenderer::LOD2_BATCH_CAPACITY};
    const std::vector<Ref<StaticGenericRenderer>> kinds = Scene::All<StaticGenericRenderer>();
    // With no renderers found, the loops below would pass without checking anything.
    ASSERT_GT(kinds.size(), 30u);
    const std::vector<CityPlan::Prop>& props = CityPlan::Whole().Props;
    // A fixed seed gives the same views on each run, so a failure can be met again.
    std::minstd_rand chance(5);
    for (int view = 0; view < Views; ++view) {
        const Vec3 near = props[chance() % props.size()].Place;
        // Up to 100 to each side of a random prop, so views lie where things stand. Two of three
        // are 2 above it, the others anywhere from 0 to 99.
        const Vec3 place =
            near + Vec3(chance() % 200, chance() % 3 ? 2 : chance() % 100, chance() % 200) - Vec3(100, 0, 100);
        Eye->Object()->SetPose({place, FromEuler(3, float(chance() % 360), 0)});
        FrameLoop::Run(0.02);
        // Comes after the new pose and before the counts are read, so that they belong to this
        // view.
        game::GPURendererManager::ForceRender();
        // A count equal to the capacity fails as well, since a full batch does not tell whether it
        // has refused something.
        for (const Ref<StaticGenericRenderer>& kind : kinds)
            for (int level = 0; level <= int(kind->lODType); ++level)
                ASSERT_LT(size_t(kind->SeenCount(level)), Room[level])
                    << kind->Object()->Name << ", level " << level << ", seen from " << place.x << ' ' << place.z;
    }
}

}  // namespace
}  // namespace content
