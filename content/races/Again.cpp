/*
 * Offers to begin a race again, by key or by button, while it runs and for some seconds after it
 * has ended. A component watches the race manager each frame: when a race starts it notes race and
 * level, and when one ends it decides whether the offer is the same level or the next. Both ways
 * of accepting lead to the same method, which starts whatever race and level are noted at that
 * moment. The component needs its references set right after it is added, since its frame method
 * uses them unchecked.
 */
#include "content/races/Again.h"

#include "content/interface/Pieces.h"
#include "content/interface/Screens.h"
#include "content/interface/hud/Hud.h"
#include "content/texts/Texts.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"
#include "game/foundation/Controls.h"
#include "game/foundation/time/TavroTimeManager.h"
#include "game/hero/VyrnState.h"
#include "game/hud/GameplayHUD.h"
#include "game/language/LocalizedGlyvex.h"
#include "game/population/CityAliveManager.h"
#include "game/races/TraversalChallengeManager.h"

namespace content {

using namespace engine;

namespace {

constexpr float Highest = 140;  // canvas units from the upper edge

class RaceAgain : public Component {
public:
    Ref<game::TraversalChallengeManager> Races;
    Ref<game::LocalizedGlyvex> Words;
    Ref<Text> Time;

    // The button calls this directly, outside the frame method, so the offer is checked here
    // again. The check also makes sure that a race has been noted.
    void Begin() {
        if (!IsOffered()) return;
        Races->AbortCurrentChallenge();
        Races->StartChallenge(_race, _level);
    }

private:
    void OnLateFrame() override {
        // The exchange stores the new state and returns the old one, so the branch runs only in
        // the frame of a change, and _races then already tells which change it was.
        if (std::exchange(_races, Races->isInChallenge) != Races->isInChallenge) _races ? Depart() : Arrive();
        const bool isOffered = IsOffered() && ComesWithPlay::IsPlayed() && !game::TavroTimeManager::isTimeFrozen();
        const Ref<CanvasGroup> group = Object()->Get<CanvasGroup>();
        constexpr float FadeSpeed = 4;  // per second
        // Takes a quarter of a second. Unscaled time lets the row fade out even while game time is
        // frozen, which is one of the reasons to hide it.
        group->Alpha = MoveTowards(group->Alpha, isOffered ? 1 : 0, engine::Time::UnscaledDelta() * FadeSpeed);
        // Input ends at once, though the row is still visible while it fades.
        group->BlocksPointers = group->Interactable = isOffered;
        if (isOffered) StandBelowBars();
        if (isOffered && Input::WasPressed(game::Controls::Interaction)) Begin();
    }
    /// That of the race, and those of a call that waits meanwhile.
    void StandBelowBars() {
        constexpr float Gap = 12;  // canvas units
        const Ref<RectTransform> screen = Object()->Parent()->Get<RectTransform>();
        const Ref<game::GameplayHUD> hud = game::GameplayHUD::Instance();
        if (!hud || !hud->QuestTopBar) return;
        // The lowest bar decides, but the row never stands higher than Highest: a bar ending 170
        // units below the upper edge puts it at 182, while one ending at 100 gives 112 and leaves
        // it at 140.
        float from = Highest;
        for (const SceneObject* bar : hud->QuestTopBar->Children()) {
            const Vec2 lower = screen->FromScreen(bar->Get<RectTransform>()->Corners()[0]);
            from = std::max(from, screen->Area().Max.y - lower.y + Gap);
        }
        Object()->Get<RectTransform>()->SetAnchoredPosition({0, -from});
    }
    bool IsOffered() const {
        const Ref<game::CityAliveManager> city = game::CityAliveManager::Instance();
        const Ref<game::VyrnState> hero = game::VyrnState::TryGetInstance();
        // These refuse even while a race runs; the last line then asks for a running race or one
        // that ended shortly before.
        if (!_race || Races->isStarting || (city && city->inHeat()) || (hero && hero->IsDead())) return false;
        return _races || engine::Time::Now() < _until;
    }

    void Depart() {
        _race = Races->ActiveChallenge;
        _level = Races->CurrentlySelectedLevelInstance;
        Time->Object()->SetActive(false);
        // Otherwise the level number that Arrive may have set would still stand behind the words.
        Words->tail = "";
        Words->SetSentence(Say("network/retry"));
    }
    void Arrive() {
        constexpr double Stays = 12;  // seconds
        _until = engine::Time::Now() + Stays;
        // Too few gates means that the race was lost or left: level and words stay as Depart set
        // them, so the offer is to try again.
        if (Races->checkpointsReached < int(_race->GetLevel(_level)->Checkpoints.size())) return;
        Time->Object()->SetActive(true);
        Time->Set(game::TraversalChallengeManager::FormatTime(Races->elapsed));
        if (_level + 1 >= int(_race->Levels.size())) return;
        // The level counts from 0 but is shown from 1: after level 0 this becomes 1 and the text
        // ends in 2. After the last level the method has already returned, and the same level is
        // offered again.
        ++_level;
        Words->tail = Concat(" ", _level + 1);
        Words->SetSentence(Say("race/level"));
    }

    Ref<game::TraversalChallenge> _race;
    int _level = 0;
    bool _races = false;
    double _until = 0;  // game time
};

}  // namespace

void PutRaceAgain(const Ref<game::TraversalChallengeManager>& races) {
    constexpr float Height = 56;
    const Panel screen = Panel::Screen("Race again", int(Order::Bars), races->Object());
    const Panel row = screen.Row("Again", {T, 0, Highest, Fit, Height}, {.Padding = {30, 30}, .Spacing = 26});
    row.Add<Plate>()->Color = Glass;
    // Begins invisible; the component fades this same group, so the row must have one.
    row.Add<CanvasGroup>()->Alpha = 0;
    const Ref<RaceAgain> again = row.Add<RaceAgain>();
    again->Races = races;
    again->Time = row.Text("Time", {C, 0, 0, Fit, Height}, "", type::Label, {.Color = Gold});
    const Ref<Button> button =
        PutPromptButton(row, {C, 0, 0, Fit, Height}, {game::Controls::Interaction, Say("network/retry")});
    button->OnClick.Add(again.Raw(), &RaceAgain::Begin);
    again->Words = Localized(button->Object()->Find("Words")->Get<Text>());
}

}  // namespace content
