// What the game sounds like: flight, a street, a pursuit, a falling tower, the cast, one after the other.
// `./play --headless --scene Sounds --seconds 120 --out DIR` records it.
#include "content/gallery/Gallery.h"
#include "content/gallery/Moments.h"
#include "engine/audio/AudioListener.h"
#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/scene/SceneObject.h"

namespace content {

namespace {

using engine::Ref;

class SoundTour : public engine::Component {
    void OnStarted() override { StartRoutine(Play()); }

    engine::Routine Play() {
        for (const Moment& moment : Moments()) {
            engine::Log::Info("listen: ", moment.Name);
            const Ref<MomentPlayer> player = engine::NewObject(moment.Name, Object())->Add<MomentPlayer>();
            player->What = &moment;
            while (!player->IsOver()) co_await engine::NextFrame();
            Destroy(player->Object());
        }
    }
};

engine::Routine Build() {
    const Ref<engine::SceneObject> ears = engine::NewObject("ears");
    ears->Add<engine::AudioListener>();
    ears->Add<SoundTour>();
    co_return;
}

const GalleryScene Added{"Sounds", Build};

}  // namespace

}  // namespace content
