// Whatever game code can spawn by category and id: one after the other, each variant in its turn.
#include "content/city/CityView.h"
#include "content/city/Daylight.h"
#include "content/gallery/Gallery.h"
#include "engine/core/Routine.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/foundation/assets/SelectorSpawner.h"

namespace content {

using namespace engine;

namespace {

class Show : public Component {
private:
    void OnStarted() override { StartRoutine(Play()); }
    Routine Play() {
        for (int i = 0;; ++i) {
            game::SelectorSpawner::SpawnSelector("effects", "ground crack", {{-296.5f, 0.03f, -538}, NoRotation}, nullptr, i % 3, 5.5f);
            co_await Seconds(6);
        }
    }
};

Routine Build() {
    const Ref<Light> sun = NewObject("sun")->Add<Light>();
    Daylight::Noon.Apply(*sun);
    NewObject("city")->Add<CityView>();
    const Ref<Camera> camera = NewObject("camera")->Add<Camera>();
    camera->IsMain = true;
    camera->Object()->SetPose({{-300, 3.6f, -550}, FromEuler(14, 16, 0)});
    NewObject("show")->Add<Show>();
    co_return;
}

const GalleryScene Added{"Templates", Build};

}  // namespace
}  // namespace content
