/*
 * Builds the debug panel on a screen of its own: a plate with a search field and a scrolling list,
 * plus the tab that toggles it. The manager gets the list's content, two row templates and the tab
 * as plain fields. All is wired while the manager's object is inactive, so it wakes complete.
 * Afterwards a small component reads the open state each late frame and switches list, body and
 * tab to match.
 */
#include "content/interface/DebugPanel.h"

#include "content/interface/Pieces.h"
#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/TextField.h"
#include "game/foundation/control/InputManager.h"
#include "game/tools/authoring/FieldAttributes.h"
#include "game/tools/panel/DebugUIManager.h"

#include <algorithm>

namespace content {

using namespace engine;

namespace {

constexpr float Width = 620, Margin = 24, RowHeight = 44, TitleHeight = 52;

/// Once the panel is out of sight nothing of it is drawn, and the tab shows only where there is a mouse to press it.
class Attends : public Component {
public:
    Ref<game::DebugUIManager> Manager;
    Ref<ScrollView> List;
    Ref<SceneObject> Body, Tab;

private:
    void OnLateFrame() override {
        const bool isOpen = Manager->IsOpen();
        List->SetEnabled(isOpen);
        // At rest the panel lies at x = -622, just past -Width, so the closed body goes off. While
        // it still slides, say at -300, the body stays on.
        Body->SetActive(isOpen || Manager->debugPanel->AnchoredPosition().x > -Width);
        Tab->SetActive(isOpen || !Input::IsInPlay());
    }
};

Ref<Button> ButtonTemplate() {
    const Panel row(NewTemplate("button"));
    row.Add<RectTransform>()->SetPlace(Spot{C, 0, 0, 0, RowHeight}.ToPlace());
    const Ref<content::Plate> plate = row.Add<content::Plate>();
    plate->Color = Quiet.Color;
    plate->Opens = true;
    row.Text("text", {L, 26, 0, All, RowHeight}, "", type::Small);
    return MakeButton(row);
}

Ref<Image> TitleTemplate() {
    const Panel row(NewTemplate("title"));
    row.Add<RectTransform>()->SetPlace(Spot{C, 0, 0, 0, TitleHeight}.ToPlace());
    const Ref<content::Plate> plate = row.Add<content::Plate>();
    // Takes the colour a BannerHeader has when it is made from a text alone, so these titles
    // follow its default.
    plate->Color = game::BannerHeader("").color;
    row.Text("text", {L, 26, 0, All, TitleHeight}, "", type::Label);
    return plate;
}

Ref<ScrollView> PutList(const Panel& body) {
    const Panel window = body.Group("list", {TL, Margin, 96, All, All});
    window.Add<Mask>();
    const Ref<Image> ground = window.Add<Image>();
    ground->Color = Transparent;
    // Nothing is seen of this image, but it catches the pointer in the gaps between rows.
    ground->StopsPointers = true;
    const Panel rows = window.Column("rows", {T, 0, 0, All, Fit}, {.Spacing = 6, .Stretches = true});
    const Ref<ScrollView> list = window.Add<ScrollView>();
    list->Content = rows.Rect();
    // 264 units; a button and its gap take 50, so one step moves a little over five of them.
    list->WheelStep = 6 * RowHeight;
    return list;
}

// Goes byte by byte. The unsigned parameter matters, since std::tolower is undefined for a
// negative char.
std::string Lower(std::string text) {
    std::ranges::transform(text, text.begin(), [](unsigned char c) { return char(std::tolower(c)); });
    return text;
}

void PutFinder(const Panel& body, const Ref<ScrollView>& list) {
    const Panel field(body.Plate("find", {TL, Margin, 24, Width - 2 * Margin, 56}, Quiet)->Object());
    const Ref<TextField> input = field.Add<TextField>();
    input->Label = field.Text("label", {C, 26, 0, All, 56}, "", type::Small);
    input->Placeholder = field.Text("hint", {C, 26, 0, All, 56}, "find", type::Small, {.Color = Glove.WithAlpha(0.4f)});
    input->Caret = Panel(Ref<SceneObject>(input->Label->Object())).Plate("caret", {C, 0, 0, 3, 32}, Gold);
    // Runs when the text changes and matches any part of a row's words, in either case. An empty
    // search is found at position 0 of any string, so all rows with a text come back; a row
    // without one is hidden.
    input->OnChanged.Add(list.Raw(), [list](const std::string& wanted) {
        for (SceneObject* row : list->Content->Object()->Children()) {
            const Ref<Text> text = row->FirstInChildren<Text>(true);
            row->SetActive(text && Lower(text->Get()).find(Lower(wanted)) != std::string::npos);
        }
        list->SetNormalizedPosition({0, 1});
    });
}

}  // namespace

Ref<game::DebugUIManager> PutDebugPanel() {
    constexpr int OverAllScreens = 890;
    const Panel screen = Panel::Screen("debug panel", OverAllScreens);
    const Panel panel = screen.Group("panel", {L, -Width - 2, 0, Width, All});
    const Panel body = panel.Group("body", {});
    body.Plate("back", {}, {.Color = Ink.WithAlpha(0.92f), .Lean = 0})->StopsPointers = true;
    PutCape(body);
    const Ref<ScrollView> list = PutList(body);
    PutFinder(body, list);

    const Ref<SceneObject> holder = NewObject("manager", screen.Object());
    holder->SetActive(false);  // until it has everything
    const auto manager = holder->Add<game::DebugUIManager>();
    manager->toggleButton = PutButton(panel, "tab", {R, -64, 0, 64, 64}, "", "options");
    manager->toggleButton->Object()->Get<content::Plate>()->Color = Glass;
    manager->debugPanel = panel.Rect();
    manager->buttonContainer = list->Content;
    manager->buttonPrefab = ButtonTemplate();
    manager->titlePrefab = TitleTemplate();
    const auto attends = holder->Add<Attends>();
    attends->Manager = manager;
    attends->List = list;
    attends->Body = body.Object();
    attends->Tab = manager->toggleButton->Object();
    holder->SetActive(true);
    // Gets the list rather than the panel, because the list is what Attends enables and disables
    // with the open state.
    game::InputManager::Input()->PointFor(list);
    return manager;
}

}  // namespace content
