// The interface as a player uses it: screens built from the game's own pieces, played through the game's own input.
#include "content/interface/KeyHint.h"
#include "content/interface/Pieces.h"
#include "content/interface/pause/PauseMenu.h"
#include "content/texts/Texts.h"
#include "engine/FrameLoop.h"
#include "engine/core/Text.h"
#include "engine/input/Input.h"
#include "engine/platform/Display.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/TextField.h"
#include "game/foundation/Controls.h"
#include "game/tutorial/TutorialMenuManager.h"

#include <gtest/gtest.h>

using namespace content;
using engine::Canvas, engine::Concat, engine::Control, engine::InputFeed, engine::Ref, engine::Vec2;

namespace {

// Gives each test fresh input, the game's table of controls and a window of 1600 by 1080. Tests
// build a screen, run frames so that it is laid out, feed input, and read the selection or the
// marked area.
class Interface : public testing::Test {
protected:
    void SetUp() override {
        InputFeed::Reset();
        engine::Input::Bind(game::Controls::Table());
        engine::Display::SetSize({1600, 1080});
    }
    // The loop ends only because DestroyNow takes the canvas out of Canvas::All at once; with a
    // delayed removal it would go round for ever.
    void TearDown() override {
        while (!Canvas::All().empty()) DestroyNow(Canvas::All()[0]->Object());
        InputFeed::Reset();
        engine::Display::SetSize({1280, 720});
    }
    // Runs whole frames of a sixtieth: half a second gives 30. The added 0.5 rounds to the
    // nearest, so a product just below a whole number loses no frame.
    static void Run(float seconds) {
        for (int i = 0; i < int(seconds * 60 + 0.5f); ++i) engine::FrameLoop::Run(1 / 60.0);
    }
    // Down for one frame and up for the next, so that both changes are seen. Set and taken back
    // within one frame, the press would leave no trace.
    static void Tap(Control control) {
        InputFeed::Set(control, 1);
        Run(1 / 60.f);
        InputFeed::Set(control, 0);
        Run(1 / 60.f);
    }
    // The pointer gets a frame at its new place before the button goes down. The y of the place
    // counts from the window's lower edge.
    static void Click(Vec2 at) {
        InputFeed::MoveMouse(at, Vec2(1));
        Run(1 / 60.f);
        Tap(Control::MouseLeft);
    }
    static std::string Selected() {
        return engine::EventSystem::Selected() ? engine::EventSystem::Selected()->Name : "-";
    }
};

}  // namespace

TEST_F(Interface, TheCapeFliesToWhatKeysAndMouseSelect) {
    const Panel screen = Panel::Screen("Menu", 0);
    PutCape(screen);
    const Panel menu = Menu(screen, {TL, 200, 300, 900, 500});
    std::string clicked;
    for (const char* name : {"Play", "Options", "Quit"}) {
        const Ref<engine::Button> line = MenuLine(menu, name, name);
        line->OnClick.Add(line.Raw(), [&clicked, name] { clicked += name; });
    }
    Run(0.5f);
    EXPECT_EQ(Selected(), "Play") << "the first line, as nothing else is selected";
    const engine::Rect first = screen.Object()->Get<Canvas>()->Marked.Area;
    EXPECT_LT(first.Min.x, 0) << "it comes from the window's edge";
    const engine::Rect words = menu.Object()->Children()[0]->Get<engine::RectTransform>()->ScreenArea();
    EXPECT_NEAR(first.Max.x, words.Max.x + 44, 0.1f);

    Tap(Control::Down);
    // Tap has run only two frames, so the cape is still on its way. After another half second it
    // lies on the second line, 90 lower.
    const engine::Rect flying = screen.Object()->Get<Canvas>()->Marked.Area;
    EXPECT_GT(flying.Size().y, first.Size().y) << "it stretches over both lines";
    Run(0.5f);
    EXPECT_NEAR(screen.Object()->Get<Canvas>()->Marked.Area.Min.y, first.Min.y - 90, 0.1f);
    Tap(Control::Enter);
    // The menu begins 300 below the window's top and its lines are 90 apart, so 200 further down
    // is the third line, "Quit". Enter has pressed "Options" before, hence the order in `clicked`.
    Click({260, 1080 - 300 - 200});
    EXPECT_EQ(clicked, "OptionsQuit");
    EXPECT_EQ(Selected(), "Quit");
}

TEST_F(Interface, APageBeginsAtWhatItHasChosen) {
    const Panel other = Panel::Screen("Handle", 1);  // of a tool: no screen of the game
    // This button exists before all others and could be selected, so finding "Whole page" below
    // shows that its screen was passed over.
    PutButton(other, "Pull", {TL, 0, 0, 60, 60}, "Pull");
    const Panel screen = Panel::Screen("Menu", 0);
    PutCape(screen);
    const Panel first = screen.Group("First", {}), second = screen.Group("Second", {});
    PutButton(first, "Whole page", {C, 0, 0, 900, 500}, "Whole page");
    for (const float x : {-900.f, 0.f, 300.f}) PutButton(second, Concat("Tile ", x), {C, x, 0, 200, 80}, "Tile");
    Run(0.1f);  // each has its place
    second.Object()->SetActive(false);
    Run(0.5f);
    EXPECT_EQ(Selected(), "Whole page");

    first.Object()->SetActive(false);
    second.Object()->SetActive(true);
    std::string all;
    // Collects each selection from here on, not just the last, so a short detour over another tile
    // would show in `all`.
    engine::EventSystem::OnSelected.Add(second.Object()->Get<engine::RectTransform>().Raw(),
                                        [&] { all += Selected(); });
    // Selects before the new page has had a frame. The second child is the tile at x = 0.
    engine::EventSystem::Select(second.Object()->Children()[1]);
    Run(0.5f);
    EXPECT_EQ(all, "Tile 0") << "what the last page left free is no reason to begin there";
}

TEST_F(Interface, RowsChangeByKeysAndKeepTheCapeUnderAllOfThem) {
    const Panel screen = Panel::Screen("Options", 0);
    PutCape(screen);
    const Panel rows = screen.Column("Rows", {TL, 400, 100, 720, 800}, {.Spacing = 12, .Stretches = true});
    int steps = 0;
    const Ref<engine::Button> choice = ChoiceRow(rows, "preset", "Preset", "Vivid");
    choice->OnClick.Add(choice.Raw(), [&] { ++steps; });
    const Ref<engine::Slider> slider = SliderRow(rows, "contrast", "Contrast", 0.5f, "0.50");
    Run(0.5f);
    // The marked area must be the whole row, not only its words.
    EXPECT_EQ(screen.Object()->Get<Canvas>()->Marked.Area,
              rows.Object()->Children()[0]->Get<engine::RectTransform>()->ScreenArea());
    Tap(Control::Enter);
    EXPECT_EQ(steps, 1);
    Tap(Control::Down);
    // Down has gone on to the slider. Each Right adds 0.05, so 0.5 becomes 0.55 and then 0.6.
    Tap(Control::Right);
    Tap(Control::Right);
    EXPECT_NEAR(slider->Value(), 0.6f, 1e-5f);
    // The column begins at 400 from the left and 100 from the top, so this point is 50 to the
    // right and 30 down within it. Such a click selects the row but does not press it: `steps`
    // stays 1.
    Click({450, 1080 - 130});  // the name of the first row
    EXPECT_EQ(engine::EventSystem::Selected(), choice->Object());
    EXPECT_EQ(steps, 1);
}

TEST_F(Interface, KeysScrollListsMadeFromATemplate) {
    const Panel original(engine::NewTemplate("Tile"));
    // The width may be 0, as the column stretches its children: each copy becomes 500 wide like
    // the window and keeps its height of 100.
    original.Add<engine::RectTransform>()->SetPlace(Spot{C, 0, 0, 0, 100}.ToPlace());
    original.Add<Plate>();
    original.Add<engine::Button>();
    original.Text("Name", {L, 20, 0, Fit, 60}, "Tile", type::Label);

    const Panel screen = Panel::Screen("List", 0);
    const Panel window = screen.Group("Window", {C, 0, 0, 500, 350});
    window.Add<engine::Mask>();
    const Panel column = window.Column("Content", {T, 0, 0, All, Fit}, {.Stretches = true});
    const Ref<engine::ScrollView> list = window.Add<engine::ScrollView>();
    list->Content = column.Rect();
    for (int i = 0; i < 12; ++i) {
        const Ref<engine::SceneObject> tile = Instantiate(original.Object(), column.Object());
        tile->Children()[0]->Get<engine::Text>()->Set(Concat("Tile ", i));
    }
    Run(0.1f);
    // Twelve tiles of 100, with no spacing between them.
    EXPECT_EQ(column.Rect()->Size().y, 1200);
    // Eight steps end at index 7, so one of them goes into selecting the first tile.
    for (int i = 0; i < 8; ++i) Tap(Control::Down);
    Run(1);
    const engine::Rect selected = engine::EventSystem::Selected()->Get<engine::RectTransform>()->ScreenArea();
    EXPECT_EQ(engine::EventSystem::Selected(), column.Object()->Children()[7]);
    EXPECT_EQ(selected.Size(), Vec2(500, 100));
    // Tile 7 reaches from 700 to 800 in the column while the window shows 350, so the list must
    // have scrolled by at least 450.
    EXPECT_GE(selected.Min.y, window.Rect()->ScreenArea().Min.y);
    EXPECT_LE(selected.Max.y, window.Rect()->ScreenArea().Max.y);
}

TEST_F(Interface, CardsAreChosenByFingerAndMouse) {
    const Panel page = Panel::Screen("Cards", 0);
    page.Object()->SetActive(false);  // until it knows its parts
    const Ref<game::TutorialMenuManager> menu = PutLessonsPage(page);
    page.Object()->SetActive(true);
    Run(1);
    const game::TutorialEntry& fourth = *menu->Rows()[3];
    // The place is read from the row itself, so the frames above must have laid it out first.
    Click(fourth.Object()->Get<engine::RectTransform>()->ScreenArea().Center());
    EXPECT_EQ(menu->Selected(), fourth.Data);
}

TEST_F(Interface, WritingEndsWithEnterAndPressesNothing) {
    const Panel screen = Panel::Screen("Redeem", 0);
    const Panel box(screen.Plate("Code", {C, 0, 0, 600, 72}, Quiet)->Object());
    const Ref<engine::TextField> field = box.Add<engine::TextField>();
    field->Label = box.Text("Label", {C, 40, 0, All, 60}, "", type::Label);
    Run(0.1f);
    // The middle of the window, where the box is centred.
    Click({800, 540});
    EXPECT_TRUE(field->IsEditing());
    // A tag that a player types is plain letters: Backspace takes only the y, and both the field
    // and its label give "<b>fl".
    InputFeed::Write("<b>fly");
    Run(1 / 60.f);
    Tap(Control::Backspace);
    Tap(Control::Enter);
    Run(0.1f);
    EXPECT_EQ(field->Get(), "<b>fl");
    EXPECT_EQ(field->Label->Get(), "<b>fl");
    EXPECT_FALSE(field->IsEditing()) << "the same Enter must not open it again";
}

TEST_F(Interface, HintsShowThePlaceOfTheDeviceInUse) {
    const Panel screen = Panel::Screen("Hints", 0);
    KeyHint::Put(screen, {C, 0, 0, Fit, 40}, "Confirm");
    // Joins the names of all active children, so two hints shown at once would read "PlatePad" and
    // fail as well.
    const auto shown = [&] {
        std::string names;
        for (const engine::SceneObject* look : screen.Object()->Children()[0]->Children())
            if (look->IsActive()) names += look->Name;
        return names;
    };
    Tap(Control::Down);
    EXPECT_EQ(shown(), "Plate");
    Tap(Control::PadSouth);
    EXPECT_EQ(shown(), "Pad");
    // While a finger is down, neither the key nor the pad button is shown.
    InputFeed::TouchDown(0, {10, 10});
    Run(0.05f);
    EXPECT_EQ(shown(), "");
    InputFeed::TouchUp(0);
    Run(0.05f);
}

TEST_F(Interface, WordsNameWhatIsUnderThePlayersHands) {
    Tap(Control::W);
    EXPECT_EQ(KeyHint::Named("Hold {Boost}."), "Hold F.");
    Tap(Control::PadSouth);
    EXPECT_EQ(KeyHint::Named("Hold {Boost}."), "Hold RB.");
    constexpr std::pair<engine::PadLabels, const char*> Pads[] = {
        {engine::PadLabels::ABXY, "X hits, Y lifts, RB flies."},
        {engine::PadLabels::BAYX, "Y hits, X lifts, R flies."},
        {engine::PadLabels::Shapes, "□ hits, △ lifts, R1 flies."}};
    for (const auto& [labels, words] : Pads) {
        // Changes the labels without a button being pressed; the actions stay the same, only their
        // names differ.
        InputFeed::TakePad(labels);
        EXPECT_EQ(KeyHint::Named("{Attack} hits, {Lift} lifts, {Boost} flies."), words);
    }
    InputFeed::TouchDown(1, {100, 100});
    Run(1 / 60.f);
    EXPECT_EQ(KeyHint::Named("{Attack} hits, {Lift} lifts."), "Punch hits, Lift lifts.");
    // Here the whole sentence gives way to another text, not just the word in braces.
    EXPECT_EQ(KeyHint::Named("Hold {Boost}."), Say("card/fly/touch")->DefaultText) << "the stick does that";
}
