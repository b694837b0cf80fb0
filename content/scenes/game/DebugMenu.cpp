// F4 opens a panel that changes the running game: speeds, effects, sky, and everything that scripts can `call`. Players
// have none. It is made when it is first asked for; `2 call debug panel` does the same.
#include "content/Scenes.h"
#include "content/city/CityMeter.h"
#include "content/interface/DebugPanel.h"
#include "content/scenes/game/GameScene.h"
#include "engine/input/Input.h"
#include "engine/input/Script.h"
#include "engine/render/Camera.h"
#include "engine/render/effects/Bloom.h"
#include "engine/render/effects/Sharpen.h"
#include "engine/render/effects/Upscaler.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "game/sky/CloudSpawner.h"
#include "game/sky/TavroSkyControl.h"
#include "game/tools/panel/DebugUIManager.h"
#include "game/tools/panel/VantrelDebugMenu.h"
#include "game/view/effects/DynamicResolution.h"
#include "game/view/effects/RadialBlurEffect.h"
#include "game/view/effects/TAVROGraphicsEnhancer.h"

namespace content {

using game::DebugUIManager;

namespace {

/// Follows the menu's own entries.
class Calls : public engine::Component {
    // The names are read once, when this component starts, so a call that is offered later gets no
    // button. Each button keeps its own copy of the name, because the loop's reference does not
    // outlive the loop.
    void OnStarted() override {
        DebugUIManager& panel = *DebugUIManager::Instance();
        panel.AddTitle("Calls");
        for (const std::string& name : engine::Script::Offered())
            panel.AddSimpleButton(
                name, [name] { engine::Script::Call(name); }, "call");
    }
};

// Runs when Toggle finds no panel, and hands the menu what the scene holds at that moment. The
// meter and the main camera may be missing; the fields that would come from them then stay as the
// menu made them.
void BuildMenu() {
    SceneObject& holder = *PutDebugPanel()->Object();
    const auto menu = holder.Add<game::VantrelDebugMenu>();
    menu->CloudSpawner = game::CloudSpawner::Instance();
    menu->tavroSky = game::TavroSkyControl::Instance();
    if (const auto meter = engine::Scene::First<CityMeter>()) menu->Statistics = meter->Shown();
    if (const Ref<engine::Camera> camera = engine::Camera::Main()) {
        const SceneObject& eye = *camera->Object();
        menu->MainCamera = camera;
        menu->Upscaler = eye.Get<engine::Upscaler>();
        menu->DynamicResolution = eye.Get<game::DynamicResolution>();
        menu->Sharpen = eye.Get<engine::Sharpen>();
        menu->Bloom = eye.Get<engine::Bloom>();
        menu->RadialBlurEffect = eye.Get<game::RadialBlurEffect>();
        menu->ColorGrading = eye.Get<game::TAVROGraphicsEnhancer>();
    }
    // Calls writes into the panel's instance without a check, so it can only be added once
    // PutDebugPanel has run.
    holder.Add<Calls>();
}

class DebugKey : public engine::Component {
    void OnCreated() override { engine::Script::Offer("debug panel", {this, &DebugKey::Toggle}); }
    void OnFrame() override {
        if (engine::Input::WasPressed(engine::Control::F4)) Toggle();
    }
    // The key and the script both end here. No instance means that there is no panel yet: the
    // first call builds it and then toggles it, later ones only toggle.
    void Toggle() {
        if (!DebugUIManager::Instance()) BuildMenu();
        DebugUIManager::ToggleDebugMenu();
    }
};

}  // namespace

// Without HasTools no object is made, and so neither the key nor the offered call exists.
void AddDebugMenu() {
    if (HasTools) engine::NewObject("debug key")->Add<DebugKey>();
}

}  // namespace content
