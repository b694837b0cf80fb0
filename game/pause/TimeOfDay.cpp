// Beside the map the player chooses the hour and the weather, where the story doesn't.
#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "game/hud/GameplayHUD.h"
#include "game/language/LocalizedText.h"
#include "game/pause/PauseMenuManager.h"
#include "game/sky/TavroSkyControl.h"
#include "game/view/CameraFeel.h"

namespace game {

namespace {

constexpr float HoursOfDay = 24;
constexpr int MinutesOfDay = 24 * 60;
// The snap values end the easing in Ease: once the rest of the way is smaller than this, the goal
// is taken exactly.
constexpr float ArrowOpen = 180, ArrowSnap = 0.1f, PanelSnap = 0.5f;  // degrees; canvas units
constexpr Color RainOn{1, 0, 0, 1}, RainOff{0.1f, 0.1f, 0.1f, 1};

/// Moves a share of the way, and the last bit at once.
float Ease(float from, float to, float rate, float snap) {
    if (Approximately(from, to)) return from;
    // The share is clamped to 1, so a long frame lands on the goal instead of overshooting: rate
    // 10 over 0.02 s moves a fifth of the way, over 0.5 s all of it. The unscaled time keeps it
    // moving whatever the time scale is.
    const float now = from + (to - from) * Clamp01(rate * Time::UnscaledDelta());
    return std::fabs(to - now) < snap ? to : now;
}

std::string TwoDigits(int number) { return Concat(number < 10 ? "0" : "", number); }

}  // namespace

Ref<TavroSkyControl> PauseMenuManager::Sky() { return TavroSkyControl::Instance(); }

void PauseMenuManager::WireTimeOfDay() {
    if (TimeOfDaySlider) {
        // The range comes before the listener, so a change of value it may cause doesn't reach
        // OnSlider from here.
        TimeOfDaySlider->SetRange(0, HoursOfDay);
        TimeOfDaySlider->OnChanged.Add(this, &PauseMenuManager::OnSlider);
    }
    if (TimeOfDayPanel) _timeOfDayPanelRect = TimeOfDayPanel->Get<RectTransform>();
    if (TimeOfDayToggleButton) TimeOfDayToggleButton->OnClick.Add(this, &PauseMenuManager::ToggleTimeOfDayPanel);
    if (TimeOfDayModeButton) TimeOfDayModeButton->OnClick.Add(this, &PauseMenuManager::ToggleTimeOfDayAuto);
    if (TimeOfDayRainButton) TimeOfDayRainButton->OnClick.Add(this, &PauseMenuManager::ToggleRain);
    // Needs the rectangle fetched above; without it the call returns before it puts the panel in
    // its closed place.
    SetTimeOfDayPanel(false, true);
    SyncSlider();
    RefreshMode();
    RefreshRain();
    RefreshTimeOfDaySection();
}

void PauseMenuManager::SetTimeOfDayAvailable(bool available) {
    _timeOfDayAvailable = available;
    // Without a menu just the flag is set. With one, the section follows at once, and an open
    // panel closes if the choice is withdrawn.
    if (const Ref<PauseMenuManager> menu = Instance()) menu->RefreshTimeOfDaySection();
}

void PauseMenuManager::RefreshTimeOfDaySection() {
    const bool shows = _timeOfDayAvailable && Pause && CurrentTab == Map;
    // Closed at once, not eased, because the section is about to be hidden. This also brings back
    // the map image.
    if (!shows && _timeOfDayOpen) SetTimeOfDayPanel(false, true);
    if (TimeOfDaySection) TimeOfDaySection->SetActive(shows);
}

// ---- the panel ----

void PauseMenuManager::SetTimeOfDayPanel(bool open, bool instant) {
    if (!TimeOfDayPanel) return;
    // Asking to open while the choice isn't available closes the panel instead.
    _timeOfDayOpen = open && _timeOfDayAvailable;
    // StepTimeOfDay leaves these controls alone while the panel is closed, so they are brought up
    // to date before it is seen.
    if (_timeOfDayOpen) {
        SyncSlider();
        RefreshMode();
        RefreshRain();
    }
    ShowMapImage(!_timeOfDayOpen);  // one sees the city at its hour
    CameraFeel::SetBlur(Pause && !_timeOfDayOpen);
    // Without `instant` just the goal has changed, and StepTimeOfDay eases the arrow and the panel
    // there.
    if (!instant || !_timeOfDayPanelRect) return;
    _arrowAngle = _timeOfDayOpen ? ArrowOpen : 0;
    _timeOfDayPanelRect->SetAnchoredPosition(
        {_timeOfDayOpen ? TimeOfDayPanelX.y : TimeOfDayPanelX.x, _timeOfDayPanelRect->AnchoredPosition().y});
}

void PauseMenuManager::ShowMapImage(bool show) {
    const Ref<GameplayHUD> hud = GameplayHUD::Instance();
    if (!hud || !hud->MapMenu) return;
    // Remembered once, before the first write below. Read later, it could be the 0 of a hidden
    // map, and the map would stay invisible.
    if (!_mapMenuAlpha) _mapMenuAlpha = hud->MapMenu->Color.a;
    hud->MapMenu->Color.a = show ? *_mapMenuAlpha : 0;
}

void PauseMenuManager::StepTimeOfDay() {
    if (_timeOfDayOpen) {
        // A manual sky leaves the slider to the player; an automatic one moves on, and the slider
        // follows it.
        if (Sky() && Sky()->automatic) SyncSlider();
        RefreshRain();
    }
    if (TimeOfDayArrow) {
        _arrowAngle = Ease(_arrowAngle, _timeOfDayOpen ? ArrowOpen : 0, TimeOfDayArrowSpeed, ArrowSnap);
        TimeOfDayArrow->Object()->SetLocalEulerAngles({0, 0, _arrowAngle});
    }
    if (!_timeOfDayPanelRect) return;
    const Vec2 place = _timeOfDayPanelRect->AnchoredPosition();
    const float goal = _timeOfDayOpen ? TimeOfDayPanelX.y : TimeOfDayPanelX.x;
    // At its goal Ease returns the same number, so a resting panel isn't written to again.
    if (const float x = Ease(place.x, goal, TimeOfDayPanelSpeed, PanelSnap); x != place.x)
        _timeOfDayPanelRect->SetAnchoredPosition({x, place.y});
}

// ---- the hour ----

void PauseMenuManager::SyncSlider() {
    if (!TimeOfDaySlider || !Sky()) return;
    // Setting the value can raise OnChanged. The flag lets OnSlider update the label but keeps it
    // from sending the sky's own hour back as the player's choice.
    _syncingSlider = true;
    TimeOfDaySlider->SetValue(Sky()->timeline);
    _syncingSlider = false;
    ShowHour(TimeOfDaySlider->Value());
}

void PauseMenuManager::OnSlider(float hour) {
    ShowHour(hour);
    if (!_syncingSlider && Sky()) Sky()->SetTimeOfDay(hour);
}

void PauseMenuManager::ShowHour(float hour) {
    if (!TimeOfDayHourText) return;
    // Wraps any hour into one day: 25.5 becomes 1.5 and -1 becomes 23. The clamp catches what
    // rounding leaves just outside.
    const float ofDay = std::clamp(hour - std::floor(hour / HoursOfDay) * HoursOfDay, 0.f, HoursOfDay);
    // The remainder is taken after rounding: 23.995 hours round to 1440 minutes, which shows as
    // 00:00 and not 24:00.
    const int minutes = RoundToInt(ofDay * 60) % MinutesOfDay;
    TimeOfDayHourText->Set(Concat(TwoDigits(minutes / 60), ":", TwoDigits(minutes % 60)));
}

void PauseMenuManager::RefreshMode() {
    if (TimeOfDayModeLabel)
        TimeOfDayModeLabel->SetSentence(Sky() && Sky()->automatic ? TimeOfDayAutoLabel : TimeOfDayManualLabel);
}

void PauseMenuManager::ToggleTimeOfDayAuto() {
    if (!Sky()) return;
    Sky()->automatic = !Sky()->automatic;
    // Going manual fixes the sky at the hour the slider shows. The rain button isn't refreshed
    // here; StepTimeOfDay does that while the panel is open.
    if (!Sky()->automatic && TimeOfDaySlider) Sky()->SetTimeOfDay(TimeOfDaySlider->Value());
    RefreshMode();
}

// ---- rain ----

void PauseMenuManager::RefreshRain() {
    if (!TimeOfDayRainButton) return;
    if (const Ref<Image> plate = TimeOfDayRainButton->Object()->Get<Image>())
        plate->Color = Sky() && Sky()->Rain ? RainOn : RainOff;
    // Rain can be switched by hand just while the sky is manual, and not at all without a sky.
    TimeOfDayRainButton->Interactable = Sky() && !Sky()->automatic;
}

void PauseMenuManager::ToggleRain() {
    if (!Sky()) return;
    Sky()->Rain = !Sky()->Rain;
    RefreshRain();
}

}  // namespace game
