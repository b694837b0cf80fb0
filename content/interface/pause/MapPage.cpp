// The city in blue ink, and at its lower edge the hour and the weather.
#include "content/interface/Arrives.h"
#include "content/interface/Pieces.h"
#include "content/interface/pause/PauseMenu.h"
#include "content/texts/Texts.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "game/foundation/Controls.h"
#include "game/hud/GameplayHUD.h"
#include "game/hud/MinimapRenderer.h"
#include "game/language/LocalizedGlyvex.h"
#include "game/pause/PauseMenuManager.h"
#include "game/session/GameManager.h"

namespace content {

using namespace engine;

namespace {

constexpr float Height = 108, ToggleWidth = 150, PanelWidth = 700;

/// The game makes its button red while it rains. Here that is white, with ink on it.
class ShowsRain : public Component {
public:
    Ref<Plate> Back;
    Ref<Image> Icon;

private:
    void OnLateFrame() override {
        // The game's colour arrives in the Signal, and its red alone decides: 0.8 means rain, 0.2
        // means none.
        const bool rains = Object()->Get<Signal>()->Color.r > 0.5f;
        Back->Color = Glove.WithAlpha(rains ? 1 : 0.1f);
        Icon->Color = rains ? Ink : Glove.WithAlpha(Object()->Get<Button>()->Interactable ? 1 : 0.4f);
    }
};

/// Fingers and the mouse pull the map by themselves; keys and sticks do it here, and choose what lies in its middle.
class MovesMap : public Component {
public:
    Ref<SceneObject> Middle;  ///< The sign there, while there is no pointer to choose with.

private:
    // A first guess from the device used last; Move corrects it as soon as something is touched or
    // pushed.
    void OnEnabled() override { _hasPointer = Input::LastDevice() != Device::Pad; }
    void OnFrame() override {
        const Ref<game::MinimapRenderer> map = game::MinimapRenderer::Instance();
        const bool isFree = map && map->Interactable && !game::PauseMenuManager::Instance()->isTimeOfDayOpen();
        // Move comes before the ring is shown or hidden, because it may change _hasPointer: the
        // first push of a stick brings the ring in the same frame.
        if (isFree) Move(*map);
        Middle->SetActive(isFree && !_hasPointer);
        // The middle of the picture, in shares of its size, which is where the ring stands.
        if (isFree && Input::WasPressed(game::Controls::MapPin)) map->TapAt(Vec2(0.5f));
    }
    void Move(game::MinimapRenderer& map) {
        constexpr float Speed = 0.9f, ZoomSpeed = 0.9f;  // of the camera's height, and of the whole way; a second
        // Unscaled time runs on while the game stands still. The way grows with the camera's
        // height, so the picture slides equally fast near and far: from 500 up, a full push goes
        // 0.9 * 500 = 450 units a second.
        const float step = Time::UnscaledDelta(), height = map._minimapCamera->Object()->Position().y;
        const Vec3 way(Input::Axis(game::Controls::MapX), 0, Input::Axis(game::Controls::MapY));
        const Vec3 hero = game::GameManager::Instance()->VyrnPosition();
        const Vec3 pan = map._pan + way * (Speed * height * step);
        // The pan is counted from the hero, so he is taken off both bounds: with bounds from 0 to
        // 1000 and him at 300, the pan may go from -300 to 700. FlatOnly keeps its height at 0.
        // Without a push the pan stays as the fingers left it.
        if (way != Vec3(0))
            map._pan = glm::clamp(pan, map.panBounds.Min() - hero, map.panBounds.Max() - hero) * FlatOnly;
        // A positive axis comes closer, since it lowers _zoomOut. The whole way from 1 to 0 takes
        // 1 / 0.9, about 1.1 seconds.
        map._zoomOut = Clamp01(map._zoomOut - Input::Axis(game::Controls::MapZoom) * ZoomSpeed * step);
        if (way != Vec3(0)) _hasPointer = false;
        // Asked last, so a pointer wins when both are used in one frame. Zooming alone changes
        // nothing here.
        if (Input::MouseDelta() != Vec2(0) || !Input::Touches().empty()) _hasPointer = true;
    }
    static constexpr Vec3 FlatOnly{1, 0, 1};
    bool _hasPointer = true;
};

/// A ring, and below it the key that puts the pin there.
Ref<SceneObject> PutMiddle(const Panel& page) {
    const Panel middle = page.Group("Middle", {});
    middle.Add<CanvasGroup>()->BlocksPointers = false;
    middle.Ring("Ring", {C, 0, 0, 52, 52}, 4, Gold);
    const Panel hint = middle.Row("Hint", {C, 0, 62, Fit, 48}, {.Padding = {14, 14}, .Spacing = 10});
    hint.Add<Plate>()->Color = Glass;
    KeyHint::Put(hint, {C, 0, 0, Fit, 40}, game::Controls::MapPin);
    hint.Icon("Pin", {C, 0, 0, 30, 30}, "pin", Gold);
    return middle.Object();
}

/// Keys begin at the clock, and reach the hour only while it shows.
class KeysOfHour : public Component {
public:
    Ref<CanvasGroup> Inside;
    Ref<SceneObject> Clock;

private:
    void OnEnabled() override { _isDue = true; }
    void OnLateFrame() override {
        // Both go together: while the panel is closed, neither keys nor pointers may reach the
        // slider and the buttons in it.
        Inside->Interactable = Inside->BlocksPointers = game::PauseMenuManager::Instance()->isTimeOfDayOpen();
        if (std::exchange(_isDue, false)) EventSystem::Select(Clock);
    }
    bool _isDue = false;
};

// ShowsRain looks for the Signal and the Button on its own object, so all three must stay on this
// one.
Ref<Button> PutRain(const Panel& row) {
    const Panel button = row.Group("Rain", {C, 0, 0, 84, 84});
    button.Add<Signal>();
    const Ref<ShowsRain> shows = button.Add<ShowsRain>();
    shows->Back = button.Plate("Back", {}, Quiet);
    shows->Icon = button.Icon("Icon", {C, 0, 0, 46, 46}, "rain");
    return MakeButton(button);
}

Ref<Slider> PutHours(const Panel& row) {
    const Panel way = row.Group("Way", {C, 0, 0, 230, 84});
    way.Add<Image>()->Color = Transparent;
    const Ref<Slider> slider = way.Add<Slider>();
    slider->Fill = way.Bar("Fill", {C, 0, 0, All, 12});
    slider->Handle = way.Ring("Handle", {L, 0, 0, 30, 30}, Ring::Disc)->Object()->Get<RectTransform>();
    slider->Handle->SetPivot(Vec2(0.5f));
    return slider;
}

/// What slides out of the button.
void PutPanel(const Panel& window, game::PauseMenuManager& menu) {
    const Panel panel = window.Group("Panel", {L, 0, 0, PanelWidth, Height});
    menu.TimeOfDayPanel = panel.Object();
    // The two ends of its slide. At -740 it lies wholly left of the 700 wide window, whose mask
    // cuts it off; at 0 it fills the window.
    menu.TimeOfDayPanelX = {-PanelWidth - 40, 0};
    panel.Plate("Back", {}, Glass);
    PutCape(panel);
    const Panel row = panel.Row("Row", {}, {.Padding = {34, 30}, .Spacing = 16});
    menu.TimeOfDayHourText = row.Text("Time", {C, 0, 0, 130, 84}, "", type::Heading);
    menu.TimeOfDaySlider = PutHours(row);
    const Ref<Button> mode = PutButton(row, "Mode", {C, 0, 0, 170, 84}, Say("hour/runs"));
    menu.TimeOfDayModeButton = mode;
    menu.TimeOfDayModeLabel = mode->Object()->FirstInChildren<game::LocalizedGlyvex>(true);
    menu.TimeOfDayAutoLabel = Say("hour/runs");
    menu.TimeOfDayManualLabel = Say("hour/stands");
    menu.TimeOfDayRainButton = PutRain(row);
    menu.TimeOfDaySlider->NextDown = mode;  // left and right move the hour
}

}  // namespace

// Later pieces lie over earlier ones, so the map comes first, then its names, the ring and the
// hour. PutPanel must run before the slider it makes is linked to the toggle.
void PutMapPage(const Panel& page, game::GameplayHUD& hud, game::PauseMenuManager& menu) {
    hud.MapMenu = page.Group("Map", {}).Add<RawImage>();
    hud.MapMenu->StopsPointers = true;
    PutMapNames(page, hud.MapMenu);
    hud.MapMenu->Object()->Add<MovesMap>()->Middle = PutMiddle(page);
    PutCape(page);  // over the map

    const Panel section = Arrives::Put(page, "Hour", {BL, 64, 40, ToggleWidth + PanelWidth, Height}, 0.1f, {0, -90});
    menu.TimeOfDaySection = section.Object();
    const Panel window = section.Group("Window", {BL, ToggleWidth + 6, 0, PanelWidth, Height});
    window.Add<Mask>()->Lean = Slope;
    PutPanel(window, menu);
    const Ref<Button> toggle = PutTile(section, "Toggle", {BL, 0, 0, ToggleWidth, Height});
    toggle->Object()->Get<Plate>()->Color = Glass;
    const Panel inside(Ref<SceneObject>(toggle->Object()));
    inside.Icon("Icon", {L, 30, 0, 52, 52}, "clock");
    menu.TimeOfDayToggleButton = toggle;
    menu.TimeOfDaySlider->NextUp = toggle;
    const Ref<KeysOfHour> keys = section.Add<KeysOfHour>();
    // On the window and not on the section: the toggle stands outside it and can be reached while
    // the panel is shut.
    keys->Inside = window.Add<CanvasGroup>();
    keys->Clock = toggle->Object();
    const Ref<Image> arrow = inside.Icon("Arrow", {C, 42, 0, 26, 26}, "next", Glove.WithAlpha(0.8f));
    menu.TimeOfDayArrow = arrow->Object()->Get<RectTransform>();
}

}  // namespace content
