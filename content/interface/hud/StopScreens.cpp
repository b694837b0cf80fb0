// What shows when play stops by itself: he fell, it was too late, the arena is cleared. And how far the chapter has
// come.
#include "content/interface/Confetti.h"
#include "content/interface/Pieces.h"
#include "content/interface/Screens.h"
#include "content/interface/hud/Hud.h"
#include "content/texts/Texts.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/ParticleImage.h"
#include "game/arena/BatSwarmChallenge.h"
#include "game/foundation/Controls.h"
#include "game/hero/VyrnState.h"
#include "game/hud/FaderIntro.h"
#include "game/hud/GameplayHUD.h"
#include "game/hud/QuestInstructionHUD.h"
#include "game/language/LocalizedGlyvex.h"
#include "game/session/GameManager.h"
#include "game/session/progress/VariablePass.h"
#include "game/view/effects/TAVROGraphicsEnhancer.h"

#include <utility>

namespace content {

using namespace engine;

namespace {

/// Most of the colour leaves the picture behind the screen, and comes back with play.
class ColourLeaves : public Component {
    static constexpr float Seconds = 0.6f, Lost = 0.8f;

    void OnEnabled() override {
        const Ref<game::GameManager> game = game::GameManager::Instance();
        _picture = game && game->MainCamera ? game->MainCamera->Object()->Get<game::TAVROGraphicsEnhancer>() : nullptr;
        _way = 0;
        if (_picture) _before = _picture->InternalSaturation();
    }
    void OnLateFrame() override {
        if (!_picture || _way >= 1) return;
        _way = std::min(1.f, _way + Time::UnscaledDelta() / Seconds);
        _picture->SetInternalSaturation(_before - Lost * _way);
    }
    void OnDisabled() override {
        if (_picture) _picture->SetInternalSaturation(_before);
    }

    Ref<game::TAVROGraphicsEnhancer> _picture;
    float _before = 0, _way = 0;
};

/// He gets up once. The second fall ends the day, and says so.
class LastFall : public Component {
    void OnEnabled() override {
        const Ref<game::VyrnState> hero = game::VyrnState::TryGetInstance();
        const bool isLast = hero && hero->RevivedOnce;
        const auto say = [&](const char* part, const char* first, const char* last) {
            Object()->Find(part)->Get<game::LocalizedGlyvex>()->SetSentence(Say(isLast ? last : first));
        };
        say("Title", "screen/dead", "screen/dead/again");
        say("Words", "screen/dead/text", "screen/dead/again/text");
    }
};

/// The story goes on at its last step. Without it, and after a fight with the bats, a new day begins on the square.
class SaysWhereHeWillStand : public Component {
    void OnEnabled() override {
        const bool isStory = !game::VariablePass::Current()->_freeMode && !game::BatSwarmChallenge::IsRunning();
        Object()->Get<game::LocalizedGlyvex>()->SetSentence(
            Say(isStory ? "screen/dead/earlier" : "screen/dead/square"));
    }
};

/// It says what he has lost.
class LostMission : public Component {
    void OnEnabled() override {
        const auto& wanted = game::QuestInstructionHUD::Data();
        const auto words = wanted && wanted->Lost ? wanted->Lost : Say("screen/failed/text");
        Object()->Find("Words")->Get<game::LocalizedGlyvex>()->SetSentence(words);
    }
};

/// Who lost begins again where the story, or the day, began.
class OnceMore : public Component {
public:
    void Begin() {
        if (!std::exchange(_hasBegun, true)) StartRoutine(Load());
    }

private:
    static Routine Load() {
        constexpr float FadeSpeed = 1.5f;
        if (const Ref<game::FaderIntro> black = game::FaderIntro::Instance()) co_await black->FadeIn(FadeSpeed);
        Scene::Load("Game");
    }

    bool _hasBegun = false;
};

struct StopScreen {
    const char *Name, *Head, *Title, *Words;
    bool IsSad;
};

/// Its first child holds the words and pops in. Returns the column for the lines of its menu.
Panel PutStopScreen(const Ref<SceneObject>& hud, const StopScreen& about, Ref<SceneObject>& object) {
    const Panel screen = Panel::Screen(about.Name, int(Order::StopsPlay), hud);
    object = screen.Object();
    const Ref<Plate> shade = screen.Add<Plate>();
    shade->Color = Ink.WithAlpha(0.95f);
    shade->Lean = 0;
    shade->Fade = {1, 0.15f, 1, 1};
    shade->StopsPointers = true;
    if (about.IsSad) screen.Add<ColourLeaves>();

    const Panel content = screen.Group("Content", {L, 150, 0, 1250, 620});
    content.Add<CanvasGroup>();
    PutCape(content);
    // As wide as its words: so each line begins at the left in every language.
    content.Text("Kind", {TL, 4, 0, Fit, 44}, Say(about.Head), type::Label, {.Color = Gold});
    content.Text("Title", {TL, 0, 44, Fit, 120}, Say(about.Title), type::Title);
    if (about.Words)
        content.Text("Words", {TL, 4, 180, Fit, 50}, Say(about.Words), type::Body, {.Color = Glove.WithAlpha(0.85f)});
    const Prompt choose[] = {{game::Controls::Confirm, Say("ui/choose")}};
    PutPrompts(screen, choose);
    return Menu(content, {TL, 0, 316, 900, 300});
}

Ref<Button> OfferToBeginAgain(const Panel& menu, const Ref<SceneObject>& screen, const char* words) {
    const Ref<Button> line = MenuLine(menu, "Once more", Say(words));
    line->OnClick.Add(screen->Add<OnceMore>().Raw(), &OnceMore::Begin);
    return line;
}

/// How long the fight took, and whether he was ever faster.
void PutTimes(const Ref<SceneObject>& won) {
    const Panel content(won->Find("Content"));
    const Panel row = content.Row("Times", {TL, 4, 178, Fit, 64}, {.Spacing = 36});
    Localized(row.Text("Time", {C, 0, 0, Fit, 64}, Say("screen/won/time"), type::Heading));
    const Panel best = row.Row("New best", {C, 0, 0, Fit, 64}, {.Spacing = 14});
    best.Icon("Star", {C, 0, 0, 40, 40}, "star", Gold);
    best.Text("Words", {C, 0, 0, Fit, 64}, Say("screen/won/new-best"), type::Label, {.Color = Gold});
    Localized(content.Text("Best", {TL, 4, 244, Fit, 50}, Say("screen/won/best"), type::Body,
                           {.Color = Glove.WithAlpha(0.85f)}));
}

/// They fly from the end of a bar while it grows.
Ref<ParticleSystem> PutSparks(Slider& bar) {
    const Panel end = Panel(Ref<SceneObject>(bar.Object())).Group("Sparks", {L, 0, 0, 20, 20});
    bar.Handle = end.Rect();
    end.Add<ParticleImage>();
    const Ref<ParticleSystem> sparks = end.Add<ParticleSystem>();
    sparks->PlaysWhenEnabled = false;
    sparks->UnscaledTime = sparks->Loops = true;
    sparks->Rate = 45;
    sparks->Shape.Axis = Up;
    sparks->Shape.Spread = 75;
    sparks->Speed = {150, 480};  // canvas units, as all lengths here
    sparks->Gravity = 90;
    sparks->Life = {0.3f, 0.7f};
    sparks->Size = {7, 15};
    sparks->Growth = Curve{{0, 1}, {1, 0}};
    sparks->Tints = {Magenta, Gold, Glove};
    return sparks;
}

void PutProgression(const Ref<SceneObject>& root, game::GameplayHUD& hud) {
    const Panel screen = Panel::Screen("Progression", int(Order::Messages), root);
    const Panel panel = screen.Group("Place", {B, 0, 176, 0, 0}).Group("Progression", {B, 0, 0, 760, 128});
    panel.Object()->SetActive(false);
    hud.ProgressionRect = panel.Rect();
    panel.Plate("Back", {}, Glass);
    hud.ProgressionIcon = panel.Icon("Icon", {L, 52, 0, 76, 76}, "mask", Gold);
    panel.Text("Name", {TL, 154, 16, 370, 60}, Say("hud/progress"), type::Heading);
    hud.ProgressionPercentText =
        panel.Text("Percent", {TR, 56, 16, 180, 60}, "", type::Heading, {.Align = TextAlign::Right});
    const Panel way = panel.Group("Slider", {BL, 144, 24, 552, 20});
    hud.ProgressionSlider = way.Add<Slider>();
    hud.ProgressionSlider->Interactable = false;
    hud.ProgressionSlider->Fill = way.Bar("Fill", {}, Magenta, 0.8f);
    hud.ProgressionIncreasingEffect = PutSparks(*hud.ProgressionSlider);
    hud.ProgressionFullEffect = PutConfetti(panel, "Full", {C, 0, 0, 40, 40});
}

}  // namespace

void PutStopScreens(const Ref<SceneObject>& root, game::GameplayHUD& hud) {
    const Panel dead =
        PutStopScreen(root, {"Dead", "screen/dead/head", "screen/dead", "screen/dead/text", true}, hud.DeadScreen);
    hud.DeadScreen->Find("Content")->Add<LastFall>();
    const Ref<Button> again =
        OfferToBeginAgain(dead, hud.DeadScreen, "screen/dead/earlier");  // first: it costs nothing
    again->Object()->FirstInChildren<Text>(true)->Object()->Add<SaysWhereHeWillStand>();
    hud.ReviveButton = MenuLine(dead, "Revive", Say("screen/dead/here"), type::Heading, "play");
    const Panel failed = PutStopScreen(
        root, {"Failed", "screen/failed/head", "screen/failed", "screen/failed/text", true}, hud.MissionFailedScreen);
    hud.MissionFailedScreen->Find("Content")->Add<LostMission>();
    OfferToBeginAgain(failed, hud.MissionFailedScreen, "network/retry");
    const Panel won =
        PutStopScreen(root, {"Won", "screen/won/head", "screen/won", nullptr, false}, hud.ChallengeCompletedScreen);
    PutTimes(hud.ChallengeCompletedScreen);
    MenuLine(won, "Go on", Say("screen/revive"));
    for (const Panel& menu : {dead, failed, won})
        hud.ToMainMenuButtons.push_back(MenuLine(menu, "To the menu", Say("ui/to_menu")));
    for (const auto& screen : {hud.DeadScreen, hud.MissionFailedScreen, hud.ChallengeCompletedScreen})
        screen->SetActive(false);
    PutProgression(root, hud);
}

}  // namespace content
