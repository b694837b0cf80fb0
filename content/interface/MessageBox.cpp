/*
 * Builds the template of a message box once: a veil over the screen, and on it a plate with title,
 * content and two buttons. Fill stores these parts in the fields of the MessageBoxInstance.
 * Callers get the one shared template, so what they change in it would change it for the others.
 */
#include "content/interface/Pieces.h"
#include "content/interface/Screens.h"
#include "content/texts/Texts.h"
#include "engine/ui/Canvas.h"
#include "game/language/LocalizedGlyvex.h"
#include "game/session/message/MessageBoxInstance.h"

namespace content {

using namespace engine;

/// As wide as two buttons, as high as its words.
static void Fill(game::MessageBoxInstance& box, const Panel& panel) {
    // Two buttons of 400 and the gap of 16 are 816, which with 62 at each side makes 940.
    const Panel plate =
        panel.Column("Box", {C, 0, 0, 940, Fit},
                     {.Padding = {62, 62, 44, 40}, .Spacing = 14, .Across = 0, .Stretches = true, .Lean = Slope});
    plate.Add<Plate>()->Color = Slate;
    box.LayoutRoot = plate.Rect();
    PutCape(plate);

    const WordsLook quiet{.Color = Glove.WithAlpha(0.85f), .Lines = 12};
    box.Title = Localized(plate.Text("Title", {C, 0, 0, Fit, Fit}, "", type::Heading, {.Lines = 2}));
    box.Content = Localized(plate.Text("Content", {C, 0, 0, Fit, Fit}, "", type::Body, quiet));

    // The height of 116 is 80 for the buttons and 36 above them. The width of 0 is left to the
    // column, which stretches its lines.
    const Panel buttons = plate.Row("Buttons", {C, 0, 0, 0, 116}, {.Padding = {0, 0, 36, 0}, .Spacing = 16});
    box.CancleButton = PutButton(buttons, "Cancel", {C, 0, 0, 400, 80}, Say("ui/cancel"));
    box.OkayButton = PutButton(buttons, "Okay", {C, 0, 0, 400, 80}, Say("ui/okay"));
}

Ref<game::MessageBoxInstance> MessageBoxTemplate() {
    static const Ref<game::MessageBoxInstance> made = [] {
        const Ref<SceneObject> root = NewTemplate("Message box");
        const Ref<game::MessageBoxInstance> box = root->Add<game::MessageBoxInstance>();
        const Panel panel = Panel::Screen("Screen", int(Order::MessageBoxes), root).Group("Panel", {});
        box->Panel = panel.Add<CanvasGroup>();
        panel.Veil(0.72f);  // larger than the window while the panel still shrinks
        Fill(*box, panel);
        return box;
    }();
    return made;
}

}  // namespace content
