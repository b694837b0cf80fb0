#include "content/figures/Person.h"
#include "content/hero/Hero.h"
#include "content/hero/HeroStates.h"
#include "content/scenes/menu/MenuHero.h"
#include "content/scenes/menu/MenuScene.h"
#include "content/sky/Sky.h"
#include "engine/animation/SimpleAnimation.h"
#include "engine/animation/WindZone.h"
#include "engine/audio/AudioListener.h"
#include "engine/audio/AudioSource.h"
#include "engine/platform/Display.h"
#include "engine/render/Camera.h"
#include "engine/render/Rendering.h"
#include "engine/render/effects/AntiAliasing.h"
#include "engine/render/effects/Bloom.h"
#include "engine/scene/Resources.h"
#include "game/hero/suits/SuitEquip.h"
#include "game/menus/MainMenuManager.h"
#include "game/view/effects/DynamicResolution.h"

#include <algorithm>

namespace content {

using namespace engine;

namespace {

/// Above the roofs south-east of the towers; the sun goes down behind them.
constexpr Vec3 HeroPlace{720, 104, -520};
constexpr float HeroYaw = -52;  // towards the sun

/// Where the camera stands and looks, seen from the hero's feet as he looks at the sun: right, up, ahead.
struct Shot {
    std::string_view Name;
    Vec3 From;
    float Turn, Tilt, FieldOfView;  ///< Degrees, from the way he looks.
};
constexpr Shot Shots[] = {
    {"Title", {-1.05f, 1.28f, -2.5f}, 0, -3, 40},
    {"Menu", {-0.95f, 1.42f, -2.7f}, 0, -1, 36},
    {"Away", {-0.6f, 1.7f, -3.4f}, 4, -4, 52},
    {"Gifts",
     {-0.95f, -2.2f, 0.6f},
     98,
     8,
     36},  // below his feet, towards the bridge: the sun lies on what stands there
    {"Draw", {-0.95f, -2.2f, 0.6f}, -75, 0, 36},  // across a street, to a house in the shade
};
constexpr float Sway = 0.012f, SwaySeconds = 9;  // metres: a camera in somebody's hands

/// Narrow windows see as much from side to side as usual ones, so that he stays in the picture.
float Widened(float fieldOfView) {
    constexpr float Usual = 16 / 9.f;
    const float aspect = float(Display::Size.x) / float(Display::Size.y);
    if (aspect >= Usual) return fieldOfView;
    return 2 * Degrees(std::atan(std::tan(Radians(fieldOfView / 2)) * Usual / aspect));
}

Pose ViewOf(const Shot& shot) {
    return {HeroPlace + FromEuler(0, HeroYaw, 0) * shot.From, FromEuler(shot.Tilt, HeroYaw + shot.Turn, 0)};
}

SimpleAnimation::Clip ClipOf(const Shot& shot, const Ref<Camera>& camera) {
    const auto [from, rotation] = ViewOf(shot);
    const auto pose = [=](float t) {
        const float way = 2 * Pi * t / SwaySeconds;
        return Pose{from + rotation * Vec3(std::sin(way), std::sin(2 * way) / 2, 0) * Sway, rotation};
    };
    return {std::string(shot.Name),
            SwaySeconds,
            {Moves(camera->Object(), pose),
             Change(camera, &Camera::FieldOfView, [=](float) { return Widened(shot.FieldOfView); })},
            true};
}

Ref<AudioSource> PutMusic(const Ref<SceneObject>& parent, std::string name, float volume) {
    const auto music = NewObject(name, parent)->Add<AudioSource>();
    music->Resource = Resources::Load<Sound>("sounds/music/" + name);
    music->Volume = volume;
    music->Loop = true;
    return music;
}

}  // namespace

Pose MenuView(std::string_view shot) { return ViewOf(*std::ranges::find(Shots, shot, &Shot::Name)); }

Ref<MenuHero> AddMenuStage(game::MainMenuManager& menu) {
    AddSky(17.1f);
    const auto wind = NewObject("Wind")->Add<WindZone>();
    wind->Object()->SetEulerAngles({0, HeroYaw - 115, 0});
    wind->Wind = {.Main = 26, .Turbulence = 0.5f};

    const auto camera = NewObject("Camera")->Add<Camera>();
    camera->IsMain = true;
    camera->Object()->Add<AudioListener>();
    camera->Object()->Add<Bloom>();
    camera->Object()->Add<AntiAliasing>();
    AddColors(*camera->Object());
    if (!Rendering::IsSoftware()) camera->Object()->Add<game::DynamicResolution>();
    menu.Camera = camera->Object()->Add<SimpleAnimation>();
    menu.Camera->UnscaledTime = true;
    for (const Shot& shot : Shots) menu.Camera->Clips.push_back(ClipOf(shot, camera));
    menu.TapToStartCameraAnimation = "Title";
    menu.MainMenuCameraAnimation = "Menu";
    menu.CameraBlendTime = 0.9f;

    const auto hero = NewObject("Hero")->Add<MenuHero>();
    hero->Object()->SetPose({HeroPlace, FromEuler(0, HeroYaw, 0)});
    const Person body = Embody(NewObject("Body", hero->Object()), HeroLook());
    body.Animator->Graph = HeroStates();
    hero->Body = body.Animator;
    body.Cape->Object()->SetActive(false);  // each suit brings its own
    hero->Suits = hero->Object()->Add<game::SuitEquip>();
    hero->Suits->PartsRoot = body.Object;
    hero->Suits->DefaultBody = body.Body;

    const auto air = NewObject("Air")->Add<AudioSource>();  // before there is music, one chooses a language
    air->Resource = Resources::Load<Sound>("sounds/air/roof");
    air->Loop = air->PlayWhenEnabled = true;

    menu.TouchToStartMusic = PutMusic(menu.Object(), "theme", 0.8f);
    menu.MainMenuMusic = PutMusic(menu.Object(), "menu", 0.7f);
    return hero;
}

}  // namespace content
