// What the player sees in play, with a hero to whom everything happens within a few seconds. Each round speaks another
// language, and every second one is at night.
#include "content/interface/hud/Hud.h"
#include "content/gallery/Backdrop.h"
#include "content/gallery/Gallery.h"
#include "content/interface/Icons.h"
#include "content/interface/hud/Markers.h"
#include "content/sounds/speech/Voices.h"
#include "content/texts/Texts.h"
#include "engine/core/Routine.h"
#include "engine/ui/Canvas.h"
#include "game/cinematics/subtitles/SubtitlePlayer.h"
#include "game/hero/VyrnState.h"
#include "game/hud/BossHealthBar.h"
#include "game/hud/CelebrationBox.h"
#include "game/hud/GameplayHUD.h"
#include "game/hud/QuestInstructionHUD.h"
#include "game/hud/ScreenMarker.h"
#include "game/hud/UIScreenEffectsManager.h"
#include "game/language/LanguageManager.h"
#include "game/sky/TavroSkyControl.h"

namespace content {

using namespace engine;
using game::Language, game::LanguageManager, game::VyrnState;
using Objective = game::QuestInstructionHUD;

namespace {

// One endless routine plays the whole scene, while OnLateFrame keeps the markers in place. Build
// fills Hud and Markers after adding the component. Live first touches Hud after a second's wait,
// and until Markers is filled the loops over it simply do nothing.
class HardDay : public Component {
public:
    Ref<game::GameplayHUD> Hud;
    std::vector<Ref<game::ScreenMarker>> Markers;

private:
    // The position in this list does more than pick the language. Odd places (DE, AR) are played
    // at 23 o'clock, even ones (EN, TH) at 15, and the same index picks the line of praise, so a
    // longer list needs as many lines there.
    static constexpr Language Languages[] = {Language::EN, Language::DE, Language::TH, Language::AR};

    void OnStarted() override { StartRoutine(Live()); }
    // Live has no end of its own, so the player's language can only be put back here.
    void OnDestroyed() override { LanguageManager::SaveLanguage(_home); }
    void OnLateFrame() override {  // the game's map does this in play
        // Once for all markers, and before the first of them is updated.
        game::ScreenMarker::RefreshScreenMetrics();
        for (const auto& marker : Markers) marker->UpdateMarker();
    }

    Routine Live() {
        const Ref<VyrnState> hero = VyrnState::Instance();
        // A round waits 9 seconds in all, so the four languages come round again after 36.
        for (size_t i = 0;; i = (i + 1) % std::size(Languages)) {
            // The manager and the subtitles are each told the language, before anything in this
            // round asks for words.
            LanguageManager::SaveLanguage(Languages[i]);
            game::SubtitlePlayer::SaveLanguage(Languages[i]);
            game::TavroSkyControl::SetTimeOfDay(i % 2 ? 23 : 15);
            co_await RealSeconds(1);
            hero->TakeDamage(45);
            for (const float x : {0.25f, 0.5f, 0.75f})
                game::UIScreenEffectsManager::Instance()->AddEffect_Viewport("splash", -1, x, 0.6f);
            // Goes back to 0 at the end of the round, so that the next one raises it again.
            Hud->SetHeatUI(2);
            game::UIScreenEffectsManager::TriggerHeatEffect();
            co_await RealSeconds(1);
            // State and clip flag change together here and are set back together below. Otherwise
            // the next round would begin in flight.
            hero->state = VyrnState::State::Flight;
            hero->isFlightClipAbs = true;
            VyrnState::SkillEnergy::SpendEnergy(101);
            VyrnState::HealthEnergyBarShake();
            co_await RealSeconds(1);
            // Stays for 3 seconds, the two waits of 1.5, until HideQuestInstruction below.
            ShowObjective();
            game::CelebrationBox::AddCredits("+250");
            co_await RealSeconds(1.5);
            game::GameplayHUD::HealthRestoreUpTo(100, 2.5f);
            co_await RealSeconds(1.5);
            for (const auto& marker : Markers) marker->Blink();
            // Indexed by the round, so there have to be at least four lines of praise.
            game::SubtitlePlayer::Instance()->Add(speech::Lines("woman", "praise")[i]);
            game::GameplayHUD::HideQuestInstruction();
            co_await RealSeconds(1);
            // On for one second; the call with false below ends it.
            hero->SetNulliteState(true, true);
            co_await RealSeconds(1);
            hero->SetNulliteState(false, true);
            hero->state = VyrnState::State::Locomotion;
            hero->isFlightClipAbs = false;
            game::GameplayHUD::SetLetterbox(true);
            co_await RealSeconds(1);
            game::GameplayHUD::SetLetterbox(false);
            Hud->SetHeatUI(0);
        }
    }

    // Makes new data in each round. Texts, icon and bar are filled in before the HUD is asked to
    // show them, so the instruction doesn't come up with those of the round before.
    static void ShowObjective() {
        const auto train = std::make_shared<game::QuestInstructionData>();
        train->Title = Say("objective/last_train");
        train->Description = Say("objective/last_train/text");
        train->Icon = Icons::Get("flag");
        Objective::SetVisibleX(true);
        Objective::SetData(train);
        Objective::SetFillBar(true, 0.4f);
        game::GameplayHUD::ShowQuestInstruction();
    }

    // Read when the component is made, before Live saves its first language. Read any later, it
    // would hold one of the tour's own.
    Language _home = LanguageManager::LoadLanguage();
};

void PutQuest(const Panel& bar) {
    const Panel quest = bar.Group("Quest", {C, 0, 0, 480, 84});
    // The same size as the group above; change both together.
    quest.Add<LayoutElement>()->Set({.Preferred = {480, 84}});
    quest.Plate("Back", {}, Glass);
    quest.Text("Time", {L, 44, -4, 240, 76}, "01:24", type::Heading);
    // Aligned to the right, so that a short number keeps clear of the icon, which starts 91 from
    // the same edge.
    quest.Text("Count", {R, 44, -4, 90, 76}, "3", type::Heading, {.Align = TextAlign::Right});
    quest.Icon("Kind", {R, 91, -4, 44, 44}, "fire", Gold);
    quest.Bar("Left", {B, 0, 0, All, 8})->FillAmount = 0.47f;
}

// The marker's target is the object it sits on, so it stays at the given place. Whoever calls this
// has to put the result into HardDay's Markers, or nothing here updates it.
Ref<game::ScreenMarker> PutMarker(Vec3 place, std::string_view icon) {
    const Ref<SceneObject> object = NewObject("Place");
    object->SetPosition(place);
    const auto marker = object->Add<game::ScreenMarker>();
    marker->Settings = icon == "lift" ? MarkerInReach() : MarkerWith(icon);
    marker->SetTarget(object);
    return marker;
}

Routine Build() {
    co_await PutCityBehind();
    const Ref<HardDay> day = NewObject("day")->Add<HardDay>();
    day->Hud = PutHud();
    day->Markers = {PutMarker({-100, 60, -150}, "fire"), PutMarker({-500, 100, -600}, "help"),
                    PutMarker({-480, 90, -380}, "lift")};
    // The bar belongs to the HUD, so this has to come after PutHud.
    PutQuest(Panel(Ref<SceneObject>(day->Hud->QuestTopBar)));
}

/// A boss, a chapter that gets on, and the screens that stop play.
class Endings : public Component {
public:
    Ref<game::GameplayHUD> Hud;

private:
    void OnStarted() override { StartRoutine(Show()); }
    // A round takes 13.5 seconds: 0.5 and 7 for the bars, then 2 for each of the three screens.
    Routine Show() {
        _boss.Name = Say("boss/founder");
        _boss.Preset = {"hud", "boss", 0};
        _boss.Create(this);
        while (true) {
            co_await RealSeconds(0.5);
            // The round ends with a full bar, so the drop to 0.64 can be seen each time.
            _boss.SetFill(0.64f, true);
            game::GameplayHUD::SetProgression(90);
            game::GameplayHUD::ShowProgression(100);
            co_await RealSeconds(7);
            // Even steps show a screen and odd ones hide it again: 0 and 1 are the dead screen, 2
            // and 3 the failed mission, 4 and 5 the completed challenge.
            for (int i = 0; i < 6; ++i) {
                const bool shows = i % 2 == 0;
                if (i < 2)
                    Hud->SetDeadScreen(shows);
                else if (i < 4)
                    game::GameplayHUD::SetMissionFailedScreen(shows);
                else
                    game::GameplayHUD::SetChallengeCompletedScreen(shows);
                co_await RealSeconds(shows ? 1.5 : 0.5);
            }
            _boss.SetFill(1, false);
        }
    }
    // Held by value and made once, before the loop; all rounds fill the same bar.
    game::BossHealthBar _boss;
};

Routine BuildEndings() {
    co_await PutCityBehind();
    // The right side of an assignment is evaluated first, so the HUD is there before Endings is
    // added.
    NewObject("endings")->Add<Endings>()->Hud = PutHud();
}

const GalleryScene Scenes[] = {{"Hud", Build}, {"Endings", BuildEndings}};

}  // namespace
}  // namespace content
