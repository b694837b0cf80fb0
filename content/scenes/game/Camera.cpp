#include "content/scenes/game/GameScene.h"
#include "game/hero/VyrnState.h"

#include "content/sky/Sky.h"
#include "engine/animation/Animator.h"
#include "engine/audio/AudioListener.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/platform/Display.h"
#include "engine/render/Camera.h"
#include "engine/render/Rendering.h"
#include "engine/render/effects/AntiAliasing.h"
#include "engine/render/effects/Bloom.h"
#include "engine/render/effects/DepthOfField.h"
#include "engine/render/effects/MotionBlur.h"
#include "engine/render/effects/Sharpen.h"
#include "engine/render/effects/Upscaler.h"
#include "game/cinematics/CamBloom.h"
#include "game/cinematics/CamDOF.h"
#include "game/foundation/assets/LayerDatabase.h"
#include "game/hero/VyrnController.h"
#include "game/view/CamControl.h"
#include "game/view/effects/DynamicResolution.h"
#include "game/view/effects/MobileBlurEffects.h"
#include "game/view/effects/RadialBlurEffect.h"
#include "game/view/effects/ScreenShockwaveManager.h"
#include "game/view/shake/ShakeTransform.h"

#include <cmath>

namespace content {

using engine::Clip, engine::NewObject;
using View = game::CamControl::ViewProperties;

// clang-format off
/// In the order of `CamControl::View`. The nearer and narrower, the more of him one sees. In flight he leaves the middle
/// of the picture free, since that is where he goes.
static std::vector<View> Views() {
    constexpr float Glides = 5;
    return {
        // name           right, up, behind     then     view  +  what else there is, see `CamControl::View`
        {"on foot",       {0.45f, 1.05f, 4.3f}, Glides,  58,   3, {2, 4.3f, 5.2f, 6.2f}},
        {"hovering",      {0.55f, 0.9f, 5},     Glides,  60,   3, {}},
        {"flying",        {0, 0.85f, 4.3f},     Glides,  60,   3, {4.4f, 3.8f, 0.167f, 0.85f, 0.8f, 2.4f}},
        {"taking off",    {0, 0.55f, 4.2f},     Glides,  66,   3, {}},
        {"in a building", {0, 0.55f, 4},        Glides,  64,   3, {3.6f, 3.8f}},
        {"laser",         {0.95f, 0.85f, 3.3f}, Glides,  54,   3, {0.85f, 0.75f}},
        {"charged punch", {0.85f, 0.6f, 3.1f},  Glides,  50,   3, {}},
        {"trapped",       {0.4f, -0.1f, 2.8f},     Glides,  46,   0, {155, 4}},
    };
}
// clang-format on

/// A camera that somebody holds: it wavers about its middle, and is back where it began after eight seconds.
static Clip Wavering(float degrees, float timesASecond) {
    constexpr float Length = 8;
    return {Length, [=](float t) {
                const auto wave = [=](int fewer, float phase) {
                    const float times = std::round(timesASecond * Length) - float(fewer);
                    return std::sin(2 * engine::Pi * times * t / Length + phase);
                };
                engine::BodyPose pose;
                pose[engine::HumanBone::Hips] = engine::FromEuler(degrees / 4 * (wave(0, 0) + wave(5, 2)),
                                                                  degrees / 4 * (wave(2, 1) + wave(7, 4)), 0);
                return pose;
            }};
}

/// Speed makes the picture tremble, turbo more so.
static std::shared_ptr<const engine::StateGraph> CameraStates() {
    using engine::Is;
    static const auto states = std::make_shared<const engine::StateGraph>(engine::StateGraph{
        .Parameters = {{"FastShake", engine::ParameterKind::Bool}},
        .Layers = {{.Name = "Base", .States = {{"Null"}}},
                   {.Name = "Action shake",
                    .Weight = 0,
                    .States = {{"Slow", Wavering(0.12f, 1.5f)}, {"Fast", Wavering(0.35f, 4.5f)}},
                    .Transitions = {{"Slow", "Fast", 0.2f, Is("FastShake")},
                                    {"Fast", "Slow", 0.4f, !Is("FastShake")}}}},
    });
    return states;
}

/// In a bend the picture leans with him, a little.
class Leaning : public engine::Component {
    void OnLateFrame() override {
        constexpr float Most = 7, PerSecond = 3;  // degrees; of the way
        const auto state = game::VyrnState::Instance();
        const bool isFlying = state->state == game::VyrnState::State::Flight;
        _roll = state->cutsceneMode ? 0
                                    : engine::Lerp(_roll, isFlying ? -Most * state->FlightLean.x : 0,
                                                   PerSecond * engine::Time::Delta());
        Object()->SetLocalRotation(engine::FromEuler(0, 0, _roll));
    }
    float _roll = 0;
};

/// However many pixels the screen has, a thumb turns the view as far.
class TurnsForThumbs : public engine::Component {
    void OnFrame() override {
        constexpr float Usual = 1.25f;  // degrees; `Controls.cpp` counts on it for mouse and stick
        constexpr float Height = 720;   // pixels: half round takes a third of the picture's width
        const float pixels = engine::Input::ByTouch() ? float(engine::Display::Size.y) / Height : 1;
        Object()->Get<game::CamControl>()->sensitive = Usual / pixels;
    }
};

static void AddEffects(SceneObject& camera, const Ref<SceneObject>& hero) {
    const auto edges = camera.Add<engine::AntiAliasing>();
    edges->IsFast = engine::Rendering::IsSoftware();
    edges->Followed = hero;
    camera.Add<engine::DepthOfField>();
    camera.Add<engine::MotionBlur>()->Followed = hero;
    camera.Add<engine::Bloom>();
    camera.Add<game::CamDOF>();
    camera.Add<game::CamBloom>();
    camera.Add<game::RadialBlurEffect>()->strength = 0;
    camera.Add<game::ScreenShockwaveManager>()->AdditiveBlur = 0.1f;   // he must be seen when he shoots off
    camera.Add<game::MobileBlurEffects>()->Modifier.lerpSpeed = 2.5f;  // short pulses only soften the picture
    camera.Add<engine::Upscaler>();
    camera.Add<engine::Sharpen>();
    AddColors(camera);
    camera.Add<game::DynamicResolution>();
    if (engine::Rendering::IsSoftware()) {  // few pixels already: fewer only while much happens
        game::DynamicResolution::MostFrames = 40;
        game::DynamicResolution::SmallestScale = 0.7f;
    }
}

Ref<game::CamControl> AddCamera(const Ref<game::VyrnController>& hero) {
    const Ref<SceneObject> rig = NewObject("camera rig"), shaken = NewObject("shaken", rig),
                           leaning = NewObject("leaning", shaken), wavering = NewObject("wavering", leaning),
                           eye = NewObject("camera", wavering);
    const auto control = rig->Add<game::CamControl>();
    control->VyrnController = hero;
    control->properties = Views();
    control->combatOffset = -1.4f;
    control->combatAside = 0.5f;
    control->pitchClamp = {-70, 78};  // he dives as steeply as the view allows
    rig->Add<TurnsForThumbs>();
    control->collision.mask = game::LayerDatabase::GetMask("Camera");
    control->CameraShake = shaken->Add<game::ShakeTransform>();
    leaning->Add<Leaning>();

    rig->Add<engine::Rig>()->Set(engine::HumanBone::Hips, wavering);
    control->CameraAnimator = rig->Add<engine::Animator>();
    control->CameraAnimator->Graph = CameraStates();

    const auto camera = eye->Add<engine::Camera>();
    camera->IsMain = true;
    eye->Add<engine::AudioListener>();
    camera->Near = 0.15f;  // it fits between him and a wall
    AddEffects(*eye, Ref<SceneObject>(hero->Object()));
    return control;
}

}  // namespace content
