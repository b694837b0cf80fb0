// A panel that grows with its words.
#include "content/gallery/Backdrop.h"
#include "content/gallery/Gallery.h"
#include "content/interface/Pieces.h"
#include "content/texts/Texts.h"
#include "engine/core/Routine.h"
#include "engine/render/RenderTarget.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/TextField.h"
#include "game/language/LanguageManager.h"

namespace content {

using namespace engine;
using game::Language, game::LanguageManager;

namespace {

// The panel opens with this single line; Growing later swaps in LongTask, so the box has to be
// laid out for both lengths.
constexpr const char* ShortTask = "Bring three people down from the tower.";
constexpr const char* LongTask =
    "Bring three people down from the tower before the fire reaches the ninth floor. Two of them can't walk: carry "
    "them one by one, and put them down where the ambulance waits. <color=yellow>+1,200 credits</color>";

/// After two seconds all its texts say more.
class Growing : public Component {
public:
    // Filled from outside: ShowPanel sets Task, PutList fills Names. Both must be complete before
    // the wait in Grow ends, because Grow uses them without a check.
    Ref<Text> Task;
    std::vector<Ref<Text>> Names;

private:
    void OnStarted() override { StartRoutine(Grow()); }
    Routine Grow() {
        co_await RealSeconds(2);
        Task->Set(LongTask);
        // Appends to what the text holds at that moment, so "fire" becomes "fire, and more of it".
        for (const Ref<Text>& name : Names) name->Set(name->Get() + ", and more of it");
    }
};

// Builds the plate first, then hangs the three parts that the field drives (label, hint, caret) on
// it and hands them over.
Ref<TextField> PutTextField(const Panel& panel, std::string_view hint) {
    const Panel field(panel.Plate("Code", {C, 0, 0, 0, 72}, Quiet)->Object());
    const Ref<TextField> input = field.Add<TextField>();
    input->Label = field.Text("Label", {C, 40, 0, All, 60}, "", type::Label);
    input->Placeholder = field.Text("Hint", {C, 40, 0, All, 60}, hint, type::Label, {.Color = Glove.WithAlpha(0.4f)});
    // The caret is a child of the label's object, not of the plate, so its place is measured from
    // the label.
    input->Caret = Panel(Ref<SceneObject>(input->Label->Object())).Plate("Caret", {C, 0, 0, 3, 40}, Gold);
    return input;
}

// Every name text is also appended to the caller's vector, which is how Growing reaches the rows.
Ref<ScrollView> PutList(const Panel& panel, std::vector<Ref<Text>>& names) {
    const Panel window = panel.Group("List", {C, 0, 0, 0, 330});
    window.Add<Mask>()->Lean = Slope;
    // Draws nothing, but stops pointers over the whole window, including the gaps of 8 between the
    // rows.
    const Ref<Image> ground = window.Add<Image>();
    ground->Color = Transparent;
    ground->StopsPointers = true;
    // Its height fits the rows: eight of 64 and seven gaps of 8 make 568, more than the window's
    // 330, so there is something to scroll.
    const Panel content =
        window.Column("Content", {T, 0, 0, All, Fit}, {.Spacing = 8, .Stretches = true, .Lean = Slope});
    for (const char* icon : {"fire", "help", "flag", "bat", "cross", "meteor", "swim", "plane"}) {
        const Panel row(PutTile(content, icon, {C, 0, 0, 0, 64})->Object());
        row.Icon("Icon", {L, 30, 0, 36, 36}, icon, Gold);
        names.push_back(row.Text("Name", {L, 86, 0, 400, 60}, icon, type::Label));
    }
    const Ref<ScrollView> list = window.Add<ScrollView>();
    list->Content = content.Rect();
    list->Lean = Slope;
    return list;
}

Routine ShowPanel() {
    const Panel screen = Panel::Screen("Panel", 0);
    screen.Plate("Back", {}, PlateLook{.Color = Color::Hex(0x3A4A6B), .Lean = 0});
    // Fit in both directions: the box takes its size from the two columns and the padding, and so
    // grows when their texts do.
    const Panel box =
        screen.Row("Box", {C, 0, 0, Fit, Fit}, {.Padding = {110, 110, 50, 50}, .Spacing = 50, .Across = 1});
    box.Add<content::Plate>()->Color = Slate;
    PutCape(box);

    const Panel left =
        box.Column("Left", {C, 0, 0, 660, Fit}, {.Spacing = 16, .Across = 0, .Stretches = true, .Lean = Slope});
    left.Text("Title", {C, 0, 0, Fit, Fit}, "Objective", type::Heading);
    const Ref<Growing> growing = box.Add<Growing>();
    // Up to nine lines are allowed, since LongTask needs more than the one line shown at first.
    growing->Task =
        left.Text("Task", {C, 0, 0, Fit, Fit}, ShortTask, type::Body, {.Color = Glove.WithAlpha(0.85f), .Lines = 9});
    SliderRow(left, "Brightness", "Brightness", 0.4f, "0.80");
    PutTextField(left, "Your code")->Set("FLY-2024");
    const Panel faded = left.Row("Faded", {C, 0, 0, 0, 80}, {.Spacing = 16});
    // One alpha on the group fades both buttons together.
    faded.Add<CanvasGroup>()->Alpha = 0.4f;
    PutButton(faded, "Cancel", {C, 0, 0, 322, 80}, "Cancel");
    PutButton(faded, "Okay", {C, 0, 0, 322, 80}, "Okay", "check");

    const Panel right =
        box.Column("Right", {C, 0, 0, 560, Fit}, {.Spacing = 16, .Across = 0, .Stretches = true, .Lean = Slope});
    right.Text("Title", {C, 0, 0, Fit, Fit}, "Incidents", type::Heading);
    PutList(right, growing->Names);
    const Panel grid = right.Group("Grid", {C, 0, 0, 0, Fit});
    // Six tiles in four columns make two rows: 214 high, 442 wide.
    grid.Add<GridLayout>()->Set({.Cell = {100, 100}, .Spacing = {14, 14}, .Columns = 4, .Lean = Slope});
    for (const char* icon : {"bolt", "fist", "laser", "freeze", "lift", "hover"})
        Panel(PutTile(grid, icon, {})->Object()).Icon("Icon", {C, 0, 0, 56, 56}, icon);
    // Nothing is awaited here; this statement is what makes the function a coroutine, as its
    // return type requires.
    co_return;
}

const GalleryScene Added{"Panel", ShowPanel};

}  // namespace
}  // namespace content
