/*
 * Builds a row of tabs between two key hints and, every late frame, moves the tabs and the white
 * plate towards where they belong. Put comes first, because Add builds into the row that it leaves
 * behind; _widths then runs parallel to Tabs. Which tab is open is read from the colours of the
 * buttons' images and isn't stored here.
 */
#include "content/interface/pause/TabBar.h"

#include "content/interface/pause/PauseMenu.h"
#include "engine/core/Time.h"
#include "game/foundation/Controls.h"
#include "game/language/LocalizedText.h"

namespace content {

using namespace engine;

namespace {

constexpr float BarHeight = 108, Height = 76, Closed = 88, IconSize = 44, Inset = 26, Gap = 16;
constexpr float Leads = 26, Follows = 13, Widens = 16;  // of the remaining way, a second

// The same share of the way goes in the same time at any frame rate. In a sixtieth of a second, a
// rate of 26 covers about 35 percent and 13 about 19. Unscaled time keeps it moving while the
// game's own time stands still.
float Towards(float from, float to, float rate) { return Lerp(from, to, 1 - std::exp(-rate * Time::UnscaledDelta())); }

void Place(const Panel& panel, float left, float width) {
    panel.Rect()->SetPlace(Spot{L, left, 0, width, Height}.ToPlace());
}

}  // namespace

Ref<TabBar> TabBar::Put(const Panel& screen) {
    const Panel back = screen.Group("Bar", {T, 0, 0, All, BarHeight});
    back.Plate("Back", {}, PlateLook{.Color = Ink.WithAlpha(0.94f), .Lean = 0});
    PutCape(back);  // pointers take it here; keys don't
    const Panel line = back.Row("Line", {L, 56, 0, Fit, Height}, {.Spacing = 10});
    KeyHint::Put(line, {C, 0, 0, Fit, 40}, game::Controls::TabLeft);
    const Panel row = line.Group("Tabs", {C, 0, 0, 0, Height});
    KeyHint::Put(line, {C, 0, 0, Fit, 40}, game::Controls::TabRight);

    const Ref<TabBar> bar = row.Add<TabBar>();
    bar->_row = row;
    row.Add<LayoutElement>();
    bar->_plate = row.Group("Open", {L, 0, 0, 0, Height});
    bar->_plate.Plate("White", {}, Set);
    const Panel window = bar->_plate.Group("Window", {});
    // The words have 800 to spread in, more than the plate is wide, so the mask cuts them at its
    // edge while it grows.
    window.Add<Mask>()->Lean = Slope;
    const Panel words = window.Group("Words", {L, Inset + IconSize + Gap, 0, 800, Height});
    bar->Header = words.Text("Header", {L, 0, 0, Fit, Height}, "", type::Heading, {.Color = Ink});
    bar->Header->Object()->GetOrAdd<CanvasGroup>();
    return bar;
}

void TabBar::Add(std::string name, std::string_view icon) {
    const Panel tab = _row.Group(std::move(name), {L, 0, 0, Closed, Height});
    tab.Add<Signal>()->Color = Black;
    // 22 + 44 + 22 = 88 puts the icon in the middle of a closed tab.
    tab.Icon("Icon", {L, Inset - 4, 0, IconSize, IconSize}, icon);
    const Ref<Button> button = MakeButton(tab);
    button->SelectInstead = button;  // Q and E come here, arrows don't
    Tabs.push_back(button);
    _widths.push_back(Closed);
}

int TabBar::OpenTab() const {
    for (size_t i = 0; i < Tabs.size(); ++i)
        if (Tabs[i]->Object()->Get<Image>()->Color.r > 0.5f) return int(i);
    return -1;
}

// 120 and the name: a header 100 wide makes the tab 220.
float TabBar::OpenWidth() const { return Inset + IconSize + Gap + Header->PreferredSize().x + Inset + 8; }

void TabBar::OnLateFrame() {
    const int open = OpenTab();
    // x adds up the widths of this frame, goal the final ones. The plate heads for the final place
    // while the tabs before it still move: with the third tab open, that is 2 × 88 = 176.
    float x = 0, goalLeft = 0, goal = 0;
    for (size_t i = 0; i < Tabs.size(); ++i) {
        const float width = int(i) == open ? OpenWidth() : Closed;
        if (int(i) == open) goalLeft = goal;
        Tabs[i]->Interactable = int(i) != open;  // the cape goes on to the page
        goal += width;
        _widths[i] = _placed ? Towards(_widths[i], width, Widens) : width;
        content::Place(Panel(Ref<SceneObject>(Tabs[i]->Object())), x, _widths[i]);
        x += _widths[i];
    }
    // The row tells the layout its present width, so the hint behind it can move along.
    _row.Object()->Get<LayoutElement>()->Set({.Preferred = {x, Height}});
    // Without an open tab the plate stays put. _placed stays false until there is one, so the
    // first placing is a jump and not a flight from zero.
    if (open < 0) return;
    const float goalRight = goalLeft + OpenWidth();
    // The edge in front goes at twice the rate of the one behind, so the plate stretches on its
    // way and closes up on arrival.
    _left = _placed ? Towards(_left, goalLeft, goalLeft < _left ? Leads : Follows) : goalLeft;
    _right = _placed ? Towards(_right, goalRight, goalRight > _right ? Leads : Follows) : goalRight;
    content::Place(_plate, _left, _right - _left);
    _placed = true;
}

}  // namespace content
