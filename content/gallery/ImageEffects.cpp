// What can be laid over the game's picture, one effect a second. The log tells what each costs in a frame.
#include "content/city/CityScene.h"
#include "content/gallery/Gallery.h"
#include "content/sky/Sky.h"
#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/render/Camera.h"
#include "engine/render/Drawing.h"
#include "engine/render/Light.h"
#include "engine/render/Rendering.h"
#include "engine/render/effects/AntiAliasing.h"
#include "engine/render/effects/Bloom.h"
#include "engine/render/effects/DepthOfField.h"
#include "engine/render/effects/Sharpen.h"
#include "game/view/effects/MobileBlurEffects.h"
#include "game/view/effects/RadialBlurEffect.h"
#include "game/view/effects/ScreenShockwaveManager.h"

#include <chrono>

namespace content {
namespace {

using engine::Int2, engine::NewObject, engine::Ref, engine::SceneObject;

// One row of the table below. The name goes into the log. Set is a plain function pointer, so a
// lambda in a row can't capture anything and gets all it needs from the camera.
struct Switch {
    const char* Name;
    void (*Set)(SceneObject& camera, bool on);
};

template <class Effect>
void Turn(SceneObject& camera, bool on) {
    // The component is used without a check, so the camera must already have it. A new row in the
    // table also needs its effect added in Build.
    camera.Get<Effect>()->SetEnabled(on);
}

constexpr Switch Switches[] =
    {
        {"idle",
         [](SceneObject& camera, bool on) {
    // Turns on three effects without giving them anything to do, to show what they cost at rest.
    // The strength of the radial blur is 0 by then, since Show has switched each row off once
    // before.
    Turn<game::RadialBlurEffect>(camera, on);
    Turn<game::ScreenShockwaveManager>(camera, on);
    Turn<game::MobileBlurEffects>(camera, on);
         }},
        {"anti-aliasing", Turn<engine::AntiAliasing>},
        {"depth of field", Turn<engine::DepthOfField>},
        {"bloom", Turn<engine::Bloom>},
        {"sharpening", Turn<engine::Sharpen>},
        {"radial blur",
         [](SceneObject& camera, bool on) {
    Turn<game::RadialBlurEffect>(camera, on);
    camera.Get<game::RadialBlurEffect>()->strength = on ? 0.4f : 0;
         }},
                 {"shock waves",
                  [](SceneObject& camera, bool on) {
    Turn<game::ScreenShockwaveManager>(camera, on);
    // Two waves for each time it is switched on, 12 and 20 ahead of the camera. They are placed in
    // the camera's space and turned into world positions.
    for (const Vec3& ahead : {Vec3(0, 0, 12), Vec3(4, 2, 20)})
        if (on) camera.Get<game::ScreenShockwaveManager>()->SpawnShockwave(camera.ToWorld(ahead), 0.8f);
                  }},
    {"blur",
     [](SceneObject& camera, bool on) {
    Turn<game::MobileBlurEffects>(camera, true);  // it fades by itself
    // Off only starts the fade. The component has to stay enabled, or there would be nothing left
    // to draw it.
    camera.Get<game::MobileBlurEffects>()->FadeBlur = !on;
     }},
    };

/// Milliseconds that it takes for a picture of that size. The least of a few, since others work on this machine too.
float CostOf(engine::ImageEffect& effect, Int2 size) {
    using Clock = std::chrono::steady_clock;
    const engine::RenderTarget::Temporary from(size.x, size.y), to(size.x, size.y);
    // An effect that draws over its source gets the same target twice; the others write into a
    // second one.
    const std::shared_ptr<engine::RenderTarget>& target = effect.DrawsOver() ? from.Shared() : to.Shared();
    // Gives the shortest of six runs, each with that many draws and one reading at the end.
    const auto time = [&](int draws) {
        float least = 1e9f;
        for (int i = 0; i < 6; ++i) {
            const auto begin = Clock::now();
            for (int draw = 0; draw < draws; ++draw) effect.Draw(from.Shared(), target);
            // Reading the picture back makes the clock wait until the draws are done, not just
            // until they have been ordered.
            engine::Drawing::ReadNow(*target);
            least = std::min(least, std::chrono::duration<float, std::milli>(Clock::now() - begin).count());
        }
        return least;
    };
    constexpr int More = 8;
    const float once = time(1);
    // Both times contain the same reading, so their difference is eight draws alone. With 3 ms for
    // one draw and 7 ms for nine, an effect costs (7 - 3) / 8 = 0.5 ms. Noise can make the
    // difference negative, which counts as 0.
    return std::max(0.f, time(1 + More) - once) / More;
}

class Show : public engine::Component {
public:
    Ref<SceneObject> Camera;

private:
    void OnStarted() override {
        // Brings all effects to a known state, in the order of the table. Camera is used at once,
        // so Build sets it in the same statement that adds this component.
        for (const Switch& effect : Switches) effect.Set(*Camera, false);
        StartRoutine(Play());
    }
    engine::Routine Play();
};

engine::Routine Show::Play() {
    co_await engine::Seconds(1);  // until everything has been drawn once
    // Goes through the table once and then ends.
    for (const Switch& effect : Switches) {
        effect.Set(*Camera, true);
        co_await engine::Seconds(0.9);
        // Logs each enabled effect under the name of the row, so "idle" writes three lines. An
        // effect that calls itself idle counts as 0 without being measured.
        for (engine::Component* component : Camera->Components())
            if (auto* shown = dynamic_cast<engine::ImageEffect*>(component); shown && component->IsEnabled())
                engine::Log::Info(effect.Name, ": ",
                                  shown->IsIdle() ? 0 : CostOf(*shown, engine::Rendering::PictureSize()), " ms");
        co_await engine::Seconds(0.1);
        effect.Set(*Camera, false);
    }
}

engine::Routine Build() {
    AddSky(15);
    const Ref<SceneObject> camera = NewObject("camera");
    camera->SetPose({{-302.5f, 4.6f, -566}, engine::FromEuler(-4, 4, 0)});
    camera->Add<engine::Camera>()->IsMain = true;
    // All effects are on the camera before Show is added, because Show switches every one of them
    // when it starts.
    camera->Add<engine::AntiAliasing>();
    camera->Add<engine::DepthOfField>();
    camera->Add<engine::Bloom>();
    camera->Add<engine::Sharpen>();
    camera->Add<game::RadialBlurEffect>();
    camera->Add<game::ScreenShockwaveManager>();
    camera->Add<game::MobileBlurEffects>();
    NewObject("show")->Add<Show>()->Camera = camera;
    co_await AddCity();
}

const GalleryScene Added{"ImageEffects", Build};

}  // namespace
}  // namespace content
