/*
 * Builds a scene that plays one written film in the city. It sets the sky, a main camera with its
 * effects and a place for subtitles, then a stage whose director runs the film through that
 * camera. The city is awaited last.
 */
#include "content/city/CityScene.h"
#include "content/gallery/Gallery.h"
#include "content/interface/hud/Hud.h"
#include "content/sky/Sky.h"
#include "engine/audio/AudioListener.h"
#include "engine/render/Camera.h"
#include "engine/render/effects/AntiAliasing.h"
#include "engine/render/effects/Bloom.h"
#include "engine/render/effects/DepthOfField.h"
#include "game/cinematics/CamDOF.h"
#include "game/view/effects/TAVROGraphicsEnhancer.h"
#include "content/staging/Film.h"
namespace content {
void WriteOneMinute(staging::Script&);
namespace {
using engine::Ref; using staging::Film;
// TEMP
engine::Routine Look1() {
    // The environment variable HOUR chooses the time of day, and without it the film is at seven
    // in the morning. Text that is not a number counts as 0, because atof returns that.
    AddSky(std::getenv("HOUR") ? float(std::atof(std::getenv("HOUR"))) : 7.f);
    const auto camera = engine::NewObject("camera")->Add<engine::Camera>();
    camera->IsMain = true, camera->Near = 0.05f;
    camera->Object()->Add<engine::AudioListener>();
    camera->Object()->Add<engine::AntiAliasing>();
    camera->Object()->Add<engine::DepthOfField>();
    camera->Object()->Add<game::CamDOF>();
    camera->Object()->Add<engine::Bloom>();
    camera->Object()->Add<game::TAVROGraphicsEnhancer>()->profile = CameraColors();
    PutSubtitles(engine::NewObject("interface"), nullptr);
    const Ref<engine::SceneObject> stage = engine::NewObject("stage");
    // The director plays as soon as it awakes. The stage stays off until the film has its script
    // and its camera, and is switched on only then.
    stage->SetActive(false);
    const auto director = stage->Add<engine::Director>();
    director->AtEnd = engine::Director::Wrap::Hold, director->PlayOnAwake = true;
    const auto film = stage->Add<Film>();
    film->Write = WriteOneMinute, film->Camera = camera;
    stage->SetActive(true);
    co_await AddCity();
}
const GalleryScene Added{"OneMinute", Look1};


}}
