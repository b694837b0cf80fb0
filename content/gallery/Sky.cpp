// A day from dawn to dawn over the city, then rain, snow, a storm, and the way up into space: one picture a second.
#include "content/sky/Sky.h"

#include "content/city/CityScene.h"
#include "content/gallery/Gallery.h"
#include "content/gallery/Tour.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/render/effects/AntiAliasing.h"
#include "engine/render/effects/Bloom.h"
#include "engine/scene/Resources.h"
#include "game/city/drawing/GPURendererManager.h"
#include "game/sky/CityLighting.h"
#include "game/sky/weather/GPUParticleEmitter.h"
#include "game/view/effects/TAVROGraphicsEnhancer.h"

namespace content {

namespace {

// Turn is about the upright axis and Tilt about the sideways one. Mind the order: Turn comes first
// here, but FromEuler takes Tilt first.
struct View {
    Vec3 Place;
    float Turn, Tilt, FieldOfView;  ///< Degrees.
};
constexpr View Roofs{{-520, 118, -420}, 52, 9, 60}, West{{300, 130, -180}, -66, 4, 62},
    East{{-420, 120, -60}, 113, 3, 62}, Street{{-302.5f, 4.6f, -566}, 4, -4, 62}, Square{{75, 2.7f, -119}, 3, -5, 62},
    High{{-1650, 800, -1250}, 50, 24, 55}, Among{{-300, 760, -900}, 20, 6, 62};

enum class Weather { Fine, Rain, Storm, Snow };
// The weather comes last, so that a slide which leaves it out is fine.
struct Slide {
    float Hour;
    View From;
    Weather Is = Weather::Fine;
};
// Shown in this order. The last six have views of their own without a name, each at least as high
// as the one before, from 1500 up to 9000.
constexpr Slide Slides[] = {
    {4.5f, East},
    {5.4f, East},
    {6.2f, East},
    {7, Roofs},
    {9, Roofs},
    {12, Roofs},
    {15, West},
    {16.4f, West},
    {17.3f, West},
    {17.9f, West},
    {18.6f, West},
    {19.5f, Roofs},
    {22, Roofs},
    {1, Street},
    {11, Among},
    {17.2f, High},
    {10, Street, Weather::Rain},
    {15, Roofs, Weather::Rain},
    {21, Street, Weather::Rain},
    {20, Roofs, Weather::Storm},
    {14, Square, Weather::Snow},
    {8.5f, Roofs, Weather::Snow},
    {22, Street, Weather::Snow},
    {12, {{0, 1500, -600}, 20, 25, 62}},
    {12, {{0, 1900, -600}, 20, 25, 62}},
    {12, {{0, 2100, -600}, 20, 12, 62}},
    {15, {{0, 2500, -600}, -60, 8, 62}},
    {0, {{0, 3000, -600}, 20, 15, 62}},
    {8, {{0, 9000, -600}, 90, 30, 62}},
};

class SkyShow : public Tour {
public:
    // Build has to set Sky and Snow before the first picture, since Begin and OnFrame use them
    // without a check.
    engine::Ref<game::TavroSkyControl> Sky;
    engine::Ref<engine::SceneObject> Snow;

private:
    void OnFrame() override {
        Tour::OnFrame();
        // One flash for each storm slide. The exchange comes last in the condition, so the flag is
        // set only when the other two hold: at 0.5 nothing is touched, the first frame past 0.75
        // flashes, and later ones find the flag set. Only storm slides have a preset.
        if (Sky->staticPreset && Passed() > 0.75f && !std::exchange(_hasFlashed, true)) Sky->TriggerLightining();
    }

    void Begin(size_t number) override {
        // After the last of the 29 slides the first comes again: number 29 gives slide 0.
        const Slide& slide = Slides[number % std::size(Slides)];
        _hasFlashed = false;
        Camera->FieldOfView = slide.From.FieldOfView;
        Camera->Object()->SetPose({slide.From.Place, engine::FromEuler(slide.From.Tilt, slide.From.Turn, 0)});
        // Each slide sets every value, also back to none, so nothing stays over from the one
        // before. The preset is needed for the storm alone.
        Sky->staticPreset = slide.Is == Weather::Storm ? Storm : nullptr;
        Sky->timeline = slide.Hour;
        Sky->Rain = slide.Is == Weather::Rain || slide.Is == Weather::Storm;
        // The yes or no becomes 1 or 0, full rain or none.
        Sky->RainWeight = Sky->Rain;
        Snow->SetActive(slide.Is == Weather::Snow);
        // The keyword isn't tied to one material or object, so it has to be switched off as well
        // as on.
        engine::Shader::SetKeyword("SNOW", slide.Is == Weather::Snow);
    }

    // Loaded together with the show, not when its slide comes.
    const std::shared_ptr<game::TavroSkyStaticPreset> Storm =
        engine::Resources::Load<game::TavroSkyStaticPreset>("skies/Storm");
    bool _hasFlashed = false;
};

engine::Routine Build() {
    const auto show = engine::NewObject("show")->Add<SkyShow>();
    show->Camera = engine::NewObject("camera")->Add<engine::Camera>();
    show->Camera->IsMain = true;
    show->Camera->Object()->Add<engine::Bloom>();
    show->Camera->Object()->Add<engine::AntiAliasing>();
    show->Camera->Object()->Add<game::TAVROGraphicsEnhancer>()->profile = CameraColors();
    show->Sky = AddSky(12);
    show->Snow = AddSnow();
    // Comes last because frames may pass while it is awaited, and by then the show needs its
    // camera, sky and snow.
    co_await AddCity();
}

/// A whole day in 24 seconds.
engine::Routine BuildDay() {
    const auto camera = engine::NewObject("camera")->Add<engine::Camera>();
    camera->IsMain = true;
    camera->FieldOfView = 62;
    camera->Object()->SetPose({West.Place, engine::FromEuler(West.Tilt, West.Turn, 0)});
    camera->Object()->Add<engine::Bloom>();
    camera->Object()->Add<game::TAVROGraphicsEnhancer>()->profile = CameraColors();
    const auto sky = AddSky(5);
    // The sky moves on by itself, so no SkyShow is needed here and the camera stays where it is.
    sky->automatic = true;
    sky->speed = 75;
    co_await AddCity();
}

const GalleryScene Added{"Sky", Build}, Day{"Day", BuildDay};

}  // namespace
}  // namespace content
