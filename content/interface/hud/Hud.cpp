/*
 * Builds the whole picture of play in one pass and moves its layers in and out as films begin and
 * end. PutHud makes one root with a GameplayHUD on it; the Put functions hang their parts below
 * and many leave references in that HUD, so it has to exist first. PutScreen puts the fade for the
 * pause on a canvas, PutLayer a ComesWithPlay on a group inside it. Each has a CanvasGroup of its
 * own, so neither overwrites the other's alpha.
 */
#include "content/interface/hud/Hud.h"

#include "content/interface/Screens.h"
#include "engine/core/Time.h"
#include "engine/render/Material.h"
#include "engine/ui/Canvas.h"
#include "game/cinematics/SequenceManager.h"
#include "game/hero/VyrnState.h"
#include "game/hud/GameplayHUD.h"
#include "game/hud/HideCanvasGroupOnPause.h"
#include "game/hud/QuestInstructionHUD.h"

namespace content {

using namespace engine;

// ---- coming and going ----

void ComesWithPlay::OnCreated() {
    Object()->GetOrAdd<CanvasGroup>()->Alpha = 0;
    _wait = After;
}

bool ComesWithPlay::IsPlayed() {
    const Ref<game::GameplayHUD> hud = game::GameplayHUD::Instance();
    const Ref<game::VyrnState> hero = game::VyrnState::TryGetInstance();
    // A missing HUD or hero counts as no film, so the layers still come in without them.
    return !(hud && hud->Letterbox) && !(hero && hero->cutsceneMode) && !game::SequenceManager::IsDark();
}

void ComesWithPlay::OnLateFrame() {
    constexpr float Seconds = 0.3f;
    const bool isPlayed = IsPlayed();
    // The delay holds for coming in alone: any frame of film refills it, and the goal drops to 0
    // at once. Unscaled time keeps this going when the game's time is slowed or stopped.
    _wait = isPlayed ? std::max(0.f, _wait - Time::UnscaledDelta()) : After;
    const float goal = isPlayed && _wait <= 0 ? 1 : 0;
    const Ref<CanvasGroup> group = Object()->Get<CanvasGroup>();
    group->BlocksPointers = isPlayed;  // a finger on a film would open the map
    if (_way == goal) return;
    _way = MoveTowards(_way, goal, Time::UnscaledDelta() / Seconds);
    // What is left of the way, cubed: quick at first, then soft. With From = {40, 0} and _way =
    // 0.5, left is 0.125, so alpha is 0.875 and the layer stands 5 units from its place.
    const float left = (1 - _way) * (1 - _way) * (1 - _way);
    group->Alpha = 1 - left;
    Object()->Get<RectTransform>()->SetAnchoredPosition(From * left);
}

namespace {

/// What quests and bosses put there fits between the hero's bars and the map: in the middle, or beside it when there is
/// little room.
class BetweenTheCorners : public Component {
    static constexpr float Corners = 1130, Narrowest = 480, Widest = 760;
    static constexpr float Bars = 535, Map = 315;  // as wide as they are

    void OnStarted() override {
        const Ref<RectTransform> layer = Object()->Parent()->Get<RectTransform>();
        layer->OnResized.Add(this, &BetweenTheCorners::Fit);
        Fit();
    }
    void Fit() {
        const Ref<RectTransform> rect = Object()->Get<RectTransform>();
        const float all = Object()->Parent()->Get<RectTransform>()->Size().x;
        constexpr float Least = 360;  // rather over the map than unreadable
        // At 1920 it is 760 wide and stays in the middle. At 1300 the gap is 450, so x = 535 +
        // (450 - 1300) / 2 = 110, which puts the left edge right at the end of the bars. At 1100
        // the gap of 250 gives way to 360, and it reaches 110 over the map.
        const float width = std::max(std::min(std::clamp(all - Corners, Narrowest, Widest), all - Bars - Map), Least);
        rect->SetSize({width, 0});
        rect->SetAnchoredPosition({std::max(0.f, Bars + (width - all) / 2), rect->AnchoredPosition().y});
    }
};

/// A canvas that is gone while the game is paused.
Panel PutScreen(const Ref<SceneObject>& hud, const char* name, Order order) {
    const Panel screen = Panel::Screen(name, int(order), hud);
    screen.Add<CanvasGroup>();
    screen.Add<game::HideCanvasGroupOnPause>()->fadeSpeed = 8;
    return screen;
}

Panel PutLayer(const Panel& screen, const char* name, Vec2 from, float after) {
    const Panel layer = screen.Group(name, {});
    const Ref<ComesWithPlay> comes = layer.Add<ComesWithPlay>();
    comes->From = from;
    comes->After = after;
    return layer;
}

void PutLetterbox(game::GameplayHUD& hud, const Ref<SceneObject>& root) {
    const Panel screen = Panel::Screen("Letterbox", int(Order::Letterbox), root);
    // Each bar waits just outside its edge. The lower one goes in first, because PutHud hands
    // Letterboxes.front() to the subtitles as the lower bar.
    for (const Anchor edge : {B, T}) {
        const Ref<Plate> bar = screen.Plate("Bar", {edge, 0, -80, All, 80}, PlateLook{.Color = Black, .Lean = 0});
        hud.Letterboxes.push_back(bar->Object()->Get<RectTransform>());
    }
}

/// Crystals grow in from all sides of the picture.
void PutNullite(const Panel& screen, game::GameplayHUD& hud) {
    const Panel layer = screen.Group("Nullite", {});
    hud.NulliteEffect = layer.Add<CanvasGroup>();
    hud.NulliteEffect->Alpha = 0;
    hud.NulliteEffectCurve = Curve::Linear(0, 0, 1, 0.6f);
    layer.Plate("Crystals", {}, White)->Material = Material::Create("Crystals");
}

}  // namespace

Ref<game::GameplayHUD> PutHud() {
    game::QuestInstructionHUD::ResetStatics();
    const Ref<SceneObject> root = NewObject("HUD");
    const Ref<game::GameplayHUD> hud = root->Add<game::GameplayHUD>();

    const Panel markers = PutScreen(root, "Markers", Order::Markers);
    PutNullite(PutLayer(markers, "Nullite", Vec2(0), 0), *hud);
    hud->SmallAeroIndicator = IndicatorTemplate();
    hud->IndicatorPanel = PutLayer(markers, "Indicators", Vec2(0), 0).Rect();
    PutAim(PutLayer(markers, "Aim", Vec2(0), 0));

    const Panel screen = PutScreen(root, "In play", Order::Bars);
    hud->GameplayCanvas = screen.Object()->Get<Canvas>();
    PutMap(PutLayer(screen, "Map", {40, 0}, 0.08f), *hud);  // clocks may reach over it
    const Panel hero = PutLayer(screen, "Hero", {-40, 0}, 0);
    PutBars(hero, *hud);
    PutObjective(hero, *hud);
    const Panel quests = hero.Column("Quests", {T, 0, 44, 480, 0}, {.Spacing = 14, .Along = 0, .Stretches = true});
    quests.Add<BetweenTheCorners>();
    hud->QuestTopBar = quests.Object();
    PutControls(PutLayer(screen, "Controls", {40, 0}, 0.16f), *hud);

    PutMessages(PutScreen(root, "Messages", Order::Messages));
    PutChapterTitle(PutScreen(root, "Chapter", Order::Messages));
    PutScreenEffects(PutScreen(root, "Effects", Order::ScreenEffects));
    PutLetterbox(*hud, root);
    PutSubtitles(root, hud->Letterboxes.front());
    PutSkip(root);
    PutStopScreens(root, *hud);
    // Made without PutScreen, so films hide the prompts but the fade for the pause is not put on
    // them.
    const Panel prompts = PutLayer(Panel::Screen("Prompts", int(Order::Prompt), root), "In play", Vec2(0), 0);
    hud->NulliteQTE = {"prompts", "nullite", 0};
    hud->NulliteQTE_Parent = prompts.Group("Place", {C, 0, 20, 460, 460}).Rect();
    return hud;
}

}  // namespace content
