/*
 * Builds the screen that covers the change from menu to game, and hands its parts to the
 * LoadingScreenManager. The page holds the cover, a tip and the progress bar; a black screen of
 * its own serves the fades. Small components do the rest in each frame: one moves the sign along
 * with the bar, one rests the menu's camera while the page is opaque, and one puts the names of
 * keys into the tip. The menu must have its camera before this is called.
 */
#include "content/interface/Pictures.h"
#include "content/interface/Screens.h"
#include "content/interface/hud/Hud.h"
#include "content/scenes/menu/MenuScene.h"
#include "content/texts/Texts.h"
#include "engine/animation/SimpleAnimation.h"
#include "engine/audio/AudioSource.h"
#include "engine/render/Camera.h"
#include "engine/scene/Resources.h"
#include "engine/ui/Canvas.h"
#include "game/foundation/Controls.h"
#include "game/language/LocalizedGlyvex.h"
#include "game/menus/LoadingScreenManager.h"
#include "game/menus/MainMenuManager.h"

namespace content {

using namespace engine;

namespace {

/// The sign flies ahead of the cape that loads.
class FliesAhead : public Component {
public:
    Ref<Bar> Behind;

private:
    void OnLateFrame() override {
        // The filled part in the bar's own width: half full at a width of 1920 gives 960, and the
        // sign stands 14 further on.
        const float way = Behind->FillAmount * Behind->Object()->Get<RectTransform>()->Size().x;
        Object()->Get<RectTransform>()->SetAnchoredPosition({way + 14, 4});
    }
};

/// Nobody sees the city behind the loading screen: its time belongs to the next one.
class RestsCamera : public Component {
public:
    Ref<Camera> Camera;

private:
    void OnFrame() override {
        // While the page fades, its alpha is below 1 and the city shows through, so the camera has
        // to draw until the page is opaque.
        const bool covered = Object()->Get<CanvasGroup>()->Alpha >= 1;
        if (Camera->IsEnabled() == covered) Camera->SetEnabled(!covered);
    }
    // OnFrame no longer runs once the page is off, so a camera resting at that moment would stay
    // off.
    void OnDisabled() override {
        if (Camera) Camera->SetEnabled(true);
    }
};

/// "{Boost}" becomes the key that does it, on the device in his hands.
class NamesKeys : public Component {
    // Set() overwrites the braces with a key's name, so after a change of device there is nothing
    // left to replace. That is why the sentence is fetched afresh first and the keys are named
    // after it. A new tip brings its own braces and is caught by the same search.
    void OnLateFrame() override {
        const std::pair device(Input::LastDevice(), Input::LabelsOnPad());
        // Stores the new pair and compares the old one with it, so the text is refreshed only when
        // the device or its labels change.
        if (std::exchange(_device, device) != device)
            Object()->Get<game::LocalizedText>()->RefreshText(game::Language::EN);
        const Ref<Text> text = Object()->Get<Text>();
        if (text->Get().find('{') != std::string::npos) text->Set(KeyHint::Named(text->Get()));
    }
    std::pair<Device, PadLabels> _device;
};

/// Who has never flown hears of nothing else.
std::vector<std::shared_ptr<game::Sentence>> Tips() {
    // Three tips for a beginner, seven for who has flown.
    std::vector tips{Say("tip/fly"), Say("tip/dive"), Say("tip/land")};
    if (HasFlown())
        for (const char* key : {"tip/punch", "tip/lift", "tip/cross", "tip/roofs"}) tips.push_back(Say(key));
    return tips;
}

}  // namespace

Ref<game::LoadingScreenManager> PutLoadingScreen(game::MainMenuManager& menu, Ref<SceneObject> parent) {
    const auto loading = NewObject("Loading", parent)->Add<game::LoadingScreenManager>();
    loading->StartCameraAnimation = "Away";
    loading->DelayBeforeLoadingScreen = 1.4f;  // he takes off
    loading->RevealFadeDuration = 0.3f;
    loading->MinimumLoadingTime = 2;
    loading->BarSmoothing = 8;
    loading->FadeToBlackDuration = 0.4f;
    loading->BlackHoldDuration = 0;
    loading->LoadingStartSFX = loading->Object()->Add<AudioSource>();
    loading->LoadingStartSFX->Resource = Resources::Load<Sound>("sounds/menu/start");

    const auto [page, group] = PutMenuPage(Panel::Screen("Loading screen", int(Order::Loading), parent), "Page");
    loading->LoadingCanvas = group;
    menu.ExtraScreens.push_back({.Screen = game::MenuScreen::LoadingScreen, .Canvas = group});
    page.Add<RestsCamera>()->Camera = menu.Camera->Object()->Get<Camera>();
    page.Veil(1);
    loading->CoverImage = page.Group("Cover", {}).Add<CoveringImage>();
    for (const char* name : {"cover1", "cover2", "cover3", "cover4"})
        loading->Covers.push_back(std::make_shared<Sprite>(Sprite{.Texture = Pictures::Get(name)}));
    page.Plate("Shade", {B, -200, 0, All, 460}, {.Color = Ink.WithAlpha(0.9f), .Lean = 0, .Fade = {1, 1, 1, 0}});

    const Panel tip = page.Group("Tip", {BL, 64, 70, 1100, 160});
    const auto words = tip.Text("Words", {TL, 0, 0, 1000, 100}, Say("tip/fly"), type::Body, {.Lines = 2});
    words->Object()->Add<NamesKeys>();
    loading->TipText = words->Object()->Get<game::LocalizedText>();
    // HasFlown() is asked here, once, when the screen is built.
    loading->Tips = Tips();
    loading->TipInterval = 6;
    loading->NextTipButton = PutPromptButton(tip, {BL, 0, 0, Fit, 44}, {game::Controls::NextTip, Say("tip/next")});
    loading->NextTipButton->Shortcut = game::Controls::NextTip;

    const auto bar = page.Bar("Progress", {B, 0, 0, All, 28}, Magenta, 0.8f);
    bar->Ground = Transparent;
    loading->ProgressBar = bar;
    // Comes after the bar, because the sign reads the bar's fill and width.
    page.Icon("Sign", {BL, 0, 4, 46, 46}, "sign")->Object()->Add<FliesAhead>()->Behind = bar;

    const Panel black = Panel::Screen("Black", int(Order::Fader), parent).Group("Black", {});
    black.Veil(1)->Color = Black;
    loading->BlackFader = black.Add<CanvasGroup>();
    loading->BlackFader->Alpha = 0;
    // It lies over the page even at alpha 0, and would otherwise take the clicks meant for the
    // button of the next tip.
    loading->BlackFader->BlocksPointers = false;
    return loading;
}

}  // namespace content
