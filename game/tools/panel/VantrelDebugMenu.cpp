/*
 * Builds the debug panel's titles and buttons when the component starts, and gives each button an
 * action that changes the running game. OnStarted calls the Add methods in the order in which
 * their entries go onto the panel, and passes over optional components that are not set. The
 * actions outlive these methods: the lambdas hold copies of the component references, or look up
 * singletons and the shared Quality::Current when pressed. Setting another component on the menu
 * later therefore does not reach the lambdas already made. AddValues serves the lists of plain
 * numbers.
 */
#include "game/tools/panel/VantrelDebugMenu.h"

#include "engine/core/Text.h"
#include "engine/render/Camera.h"
#include "engine/render/Quality.h"
#include "engine/render/effects/Bloom.h"
#include "engine/render/effects/Sharpen.h"
#include "engine/render/effects/Upscaler.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "game/cinematics/SequenceInstance.h"
#include "game/city/WorldManager.h"
#include "game/hero/VyrnController.h"
#include "game/online/notices/TAVRO_Notice.h"
#include "game/session/GameManager.h"
#include "game/sky/CloudSpawner.h"
#include "game/sky/TavroSkyControl.h"
#include "game/tools/panel/DebugUIManager.h"
#include "game/view/effects/DynamicResolution.h"
#include "game/view/effects/RadialBlurEffect.h"
#include "game/view/effects/TAVROGraphicsEnhancer.h"

#include <span>

namespace game {

/// A button that gives each of these values in turn.
static void AddValues(DebugUIManager& panel, const char* prefix, std::span<const float> values,
                      const std::function<void(float)>& set) {
    // Empty until the first value makes the button with its prefix; each later value only adds an
    // action to it. An empty list makes no button.
    std::shared_ptr<DebugCycleButton> button;
    for (const float value : values) {
        // Whole numbers ask for no decimals, others for one: 65 equals its floor and gets 0, while
        // 2.5 would get 1.
        const std::string label = ToText(value, value == std::floor(value) ? 0 : 1);
        // The capture copies the function itself, not the caller's reference, so the action still
        // works after AddValues has returned.
        const auto give = [=] { set(value); };
        if (button)
            button->AddAction(label, give);
        else
            button = panel.AddSimpleButton(label, give, prefix);
    }
}

void VantrelDebugMenu::OnStarted() {
    // Comes before the panel is looked up, so the notices are tried even where there is no panel.
    if (NoticeBoard) TryNotices();
    const Ref<DebugUIManager> there = DebugUIManager::Instance();
    if (!there) return;
    DebugUIManager& panel = *there;
    // Flight, destruction, shadows and sequences depend on no field of this menu, so they are
    // added without a test.
    AddFlight(panel);
    if (Statistics) panel.AddOnOffButton("Statistics", Statistics);
    if (Upscaler) AddUpscaler(panel);
    AddSky(panel);
    panel.AddTitle("Picture");
    AddDestruction(panel);
    if (DynamicResolution) panel.AddOnOffButton("Dynamic resolution", DynamicResolution);
    AddShadows(panel);
    if (ColorGrading) panel.AddOnOffButton("Colour grading", ColorGrading);
    if (Bloom) panel.AddOnOffButton("Bloom", Bloom);
    if (RadialBlurEffect) panel.AddOnOffButton("Radial blur", RadialBlurEffect);
    if (Sharpen) AddSharpen(panel);
    if (MainCamera) AddViewDistance(panel);
    panel.AddTitle("Sequences");
    AddSequences(panel);
}

void VantrelDebugMenu::TryNotices() {
    const Ref<TAVRO_Notice> notices = Scene::First<TAVRO_Notice>(true);
    if (!notices) return;
    // The board is handed over before the fetch is asked for.
    notices->debugBoard = NoticeBoard;
    notices->FetchMessage(true, false);
}

void VantrelDebugMenu::AddFlight(DebugUIManager& panel) {
    static constexpr float Fastest[] = {65, 85, 120, 150};  // m/s
    // Only the y part of FlightSpeed is written. The manager and its hero are looked up at the
    // press, so they must exist then, not when the button is made.
    AddValues(panel, "Flight speed", Fastest,
              [](float speed) { GameManager::Instance()->VyrnController->Flight.FlightSpeed.y = speed; });
}

void VantrelDebugMenu::AddUpscaler(DebugUIManager& panel) {
    // A function that makes actions: set(3) changes nothing yet, but returns what will call
    // SetQuality(3) when the button is pressed.
    const auto set = [upscaler = Upscaler](int quality) { return [=] { upscaler->SetQuality(quality); }; };
    const auto button = panel.AddSimpleButton("off", set(-1), "Upscaler");
    // Counted up before each use, so the names get 1 to 6 in this order and none gets 0. Inserting
    // or moving a name shifts the numbers of those after it.
    int quality = 0;
    for (const char* name :
         {"native anti-aliasing", "ultra quality", "quality", "balanced", "performance", "ultra performance"})
        button->AddAction(name, set(++quality));
}

void VantrelDebugMenu::AddSky(DebugUIManager& panel) {
    if (CloudSpawner) {
        const auto set = [clouds = CloudSpawner](int preset, bool hidden) {
            return [=] {
                // The preset is applied while cull is false, and the wanted value is written last.
                // "hidden" and "beautiful" share preset 0 and differ only in cull.
                clouds->cull = false;
                clouds->ApplyPreset(preset);
                clouds->cull = hidden;
            };
        };
        const auto button = panel.AddSimpleButton("hidden", set(0, true), "Clouds");
        button->AddAction("beautiful", set(0, false));
        button->AddAction("cheap", set(1, false));
    }
    if (!tavroSky) return;
    const auto rain = [sky = tavroSky](bool rains) { return [=] { sky->Rain = rains; }; };
    panel.AddSimpleButton("no", rain(false), "Rain")->AddAction("yes", rain(true));
    static constexpr float Speeds[] = {5, 10, 30, 50};
    AddValues(panel, "Speed of the sky", Speeds, [sky = tavroSky](float speed) { sky->speed = speed; });
}

void VantrelDebugMenu::AddDestruction(DebugUIManager& panel) {
    const auto set = [](bool detailed) { return [=] { WorldManager::Instance()->DetailedDestruction = detailed; }; };
    panel.AddSimpleButton("yes", set(true), "Detailed destruction")->AddAction("no", set(false));
}

void VantrelDebugMenu::AddShadows(DebugUIManager& panel) {
    constexpr int Low = 768, Medium = 1024, High = 1536, VeryHigh = 2048;  // texels along a side
    const auto size = [](int texels) { return [=] { Quality::Current.ShadowSize = texels; }; };
    const auto button = panel.AddSimpleButton(
        "off", [] { Quality::Current.Shadows = Light::Edge::None; }, "Shadows");
    // Only this step turns shadows on. The larger sizes after it write ShadowSize alone, so they
    // count on the cycle having come through here.
    button->AddAction("low", [=] {
        Quality::Current.Shadows = Light::Edge::Soft;
        Quality::Current.ShadowSize = Low;
    });
    button->AddAction("medium", size(Medium));
    button->AddAction("high", size(High));
    button->AddAction("very high", size(VeryHigh));
}

void VantrelDebugMenu::AddSharpen(DebugUIManager& panel) {
    const auto button = panel.AddSimpleButton(
        "off", [sharpen = Sharpen] { sharpen->SetEnabled(false); }, "Sharpen");
    // This step both sets a strength and enables the effect. The stronger ones after it change the
    // strength only, so it has to stay the first after "off".
    button->AddAction("0.2", [sharpen = Sharpen] {
        sharpen->Strength = 0.2f;
        sharpen->SetEnabled(true);
    });
    for (const float strength : {0.4f, 0.6f, 0.8f, 1.f})
        button->AddAction(ToText(strength, 1), [sharpen = Sharpen, strength] { sharpen->Strength = strength; });
}

void VantrelDebugMenu::AddViewDistance(DebugUIManager& panel) {
    static constexpr float Distances[] = {800, 1000, 2000, 3000, 4000};  // metres
    AddValues(panel, "View distance", Distances, [camera = MainCamera](float distance) { camera->Far = distance; });
}

/// One that plays when it is switched on plays.
void VantrelDebugMenu::AddSequences(DebugUIManager& panel) {
    for (const Ref<SequenceInstance>& sequence : Scene::All<SequenceInstance>(true)) {
        const SceneObject* parent = sequence->Object()->Parent();
        // The action keeps its own copy of the Ref, because the list it came from is gone by the
        // time of a press. It switches on the root of the tree, not just the sequence's own
        // object, and then toggles the menu.
        panel.AddSimpleButton(
            (parent ? parent : sequence->Object())->Name,
            [=] {
            sequence->Object()->Root()->SetActive(true);
            DebugUIManager::ToggleDebugMenu();
            },
            DebugUIManager::Spacer);
    }
}

}  // namespace game
