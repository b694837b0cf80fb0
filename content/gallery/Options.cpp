// What options do to the picture: for each of them a second with the lowest value, then one with the highest.
// `tools/pictures` puts half of each into content/pictures/options.
#include "content/city/CityScene.h"
#include "content/gallery/Gallery.h"
#include "content/gallery/Tour.h"
#include "content/sky/Sky.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/render/effects/AntiAliasing.h"
#include "engine/render/effects/Bloom.h"
#include "engine/render/effects/DepthOfField.h"
#include "engine/render/effects/MotionBlur.h"
#include "engine/scene/Scene.h"
#include "game/cinematics/CamDOF.h"
#include "game/settings/GO_GraphicsSettings.h"

namespace content {

namespace {

using Page = game::GO_GraphicsSettings;

// A place from which one option can be seen at work, with the hour and the lens that show it best.
struct View {
    game::OptionKey Option;
    float Hour;
    Vec3 Eye;
    float Turn, Tilt, FieldOfView;  ///< Degrees.
    float Speed = 0;                ///< Ahead, in metres a second.
    float Focus = 0;                ///< Metres, if not everything is sharp.
};
// The order of the pictures: each entry takes two turns of the tour, low and high. Speed stands
// before Focus, so a still view with a focus needs the 0 in between, as for DEPTH_OF_FIELD.
constexpr View Views[] = {
    {Page::INTERIOR_MAPPING, 20, {-300, 140, -100}, 14.3f, 9.8f, 7},
    {Page::SHADOWS, 15, {75.4f, 2.1f, -130.3f}, 0, -2, 58},
    {Page::SHADOW_RESOLUTION, 15, {60, 20, -140}, 30, 43, 18},
    {Page::SHADOW_DISTANCE, 16, {-300, 60, 250}, 10, 20, 25},
    {Page::LOD, 12, {-900, 150, -700}, 52, 9, 22},
    {Page::DRAW_DISTANCE, 12, {-302.5f, 60, -1200}, 0, 4, 10},
    {Page::MOTION_BLUR, 12, {-302.5f, 12, -566}, 4, 2, 60, 70},
    {Page::DEPTH_OF_FIELD, 12, {-309.8f, 1.9f, -330}, 8, 8, 36, 0, 8},
    {Page::BLOOM, 0, {75, 2.7f, -119}, 3, -5, 62},
    {Page::DYNAMIC_CLOUD, 12, {-1650, 900, -1250}, 50, 6, 50},
};

// Each number of the tour is one picture: Begin sets options, light, lens and camera for it from
// scratch, and OnFrame only moves the camera on.
class OptionTour : public Tour {
public:
    engine::Ref<Page> Options;

private:
    void Begin(size_t number) override {
        // Numbers 0 and 1 show the first view, 2 and 3 the second; after the ten views, 20 starts
        // again with the first.
        const View& view = Views[number / 2 % std::size(Views)];
        // All options go to the top first, which also brings back the one that the number before
        // had lowered. So a pair of pictures differs in a single option.
        for (const std::shared_ptr<game::GO_Option>& option : Options->Options()) option->SetValue(100, false, true);
        if (number % 2 == 0) Options->Find(view.Option)->SetValue(0, false, true);
        const auto lens = game::CamDOF::Instance();
        lens->SetValues(view.Focus, 2, 50);
        // Switched off as well as on, or the blur of one view would stay for the next.
        view.Focus > 0 ? lens->EnableDOF() : lens->DisableDOF();
        game::TavroSkyControl::SetTimeOfDay(view.Hour);
        Camera->FieldOfView = view.FieldOfView;
        _speed = view.Speed;
        // Also for the second picture of a pair: a moving view goes back to its start, so that
        // both show the same stretch.
        Camera->Object()->SetPose({view.Eye, engine::FromEuler(view.Tilt, view.Turn, 0)});
    }
    void OnFrame() override {
        // The override would otherwise replace the tour's own work in each frame.
        Tour::OnFrame();
        // Along the camera's own direction, and by time rather than frames: at 70 m a second a
        // frame of 0.02 s moves it 1.4 m. Views without a speed stand still.
        Camera->Object()->TranslateLocal(engine::Forward * _speed * engine::Time::Delta());
    }

    float _speed = 0;
};

engine::Routine Build() {
    const engine::Ref<engine::SceneObject> camera = engine::NewObject("camera");
    const auto tour = engine::NewObject("tour")->Add<OptionTour>();
    tour->Options = tour->Object()->Add<Page>();
    tour->Camera = camera->Add<engine::Camera>();
    tour->Camera->IsMain = true;
    camera->Add<engine::AntiAliasing>();
    camera->Add<engine::DepthOfField>();
    camera->Add<engine::MotionBlur>();
    camera->Add<engine::Bloom>();
    camera->Add<game::CamDOF>();
    AddColors(*camera);
    // Only a beginning, since each view sets its own hour.
    AddSky(12);
    co_await AddCity();
}

const GalleryScene Added{"Options", Build};

}  // namespace
}  // namespace content
