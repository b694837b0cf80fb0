/*
 * Puts buttons, sliders, lists and text fields on canvases and works them with made-up fingers,
 * keys and a pad, then checks what was hit, clicked, selected or told. The usual path is to build
 * boxes, call Show to gather the interface, and send events to EventSystem, which finds its
 * targets among what was gathered. Clicks are collected by name in Clicked, so one string shows
 * both which buttons answered and in which order. Units and pixels are the same here, so
 * coordinates in boxes and pointers can be compared directly.
 */
#include "engine/FrameLoop.h"
#include "engine/core/Text.h"
#include "engine/input/Input.h"
#include "engine/platform/Display.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/ShownInterface.h"
#include "engine/ui/Slider.h"
#include "engine/ui/TextField.h"

#include <gtest/gtest.h>

#include <array>

using namespace engine;

namespace {

/// A canvas of 1600 × 1080 units and as many pixels.
class Pointers : public testing::Test {
protected:
    void SetUp() override {
        Display::SetSize({1600, 1080});
        Root = NewCanvas();
    }
    // Tests add canvases besides Root, so the list is emptied until none is left. It is read anew
    // on each turn because destroying an object changes it, and a canvas inside another may go
    // along.
    void TearDown() override {
        while (!Canvas::All().empty()) DestroyNow(Canvas::All()[0]->Object());
        Display::SetSize({1280, 720});
    }
    static Ref<SceneObject> NewCanvas(int order = 0) {
        const Ref<SceneObject> root = NewObject("canvas");
        root->Add<RectTransform>();
        root->Add<Canvas>()->Order = order;
        return root;
    }
    /// Its lower left corner lies at that point.
    static Ref<SceneObject> Box(const Ref<SceneObject>& parent, std::string name, Vec2 at, Vec2 size,
                                bool stopsPointers = true) {
        const Ref<SceneObject> box = NewObject(std::move(name), parent);
        box->Add<RectTransform>()->SetPlace(
            {.AnchorMin{0, 0}, .AnchorMax{0, 0}, .Pivot{0, 0}, .Position = at, .Size = size});
        // Pointers find a box by its image. With stopsPointers off the box still stands there, but
        // Under does not list it and clicks go to what lies behind.
        box->Add<Image>()->StopsPointers = stopsPointers;
        return box;
    }
    Ref<Button> NewButton(const Ref<SceneObject>& parent, std::string name, Vec2 at, Vec2 size) {
        const Ref<Button> button = Box(parent, name, at, size)->Add<Button>();
        // The name is copied into the handler because it has to outlast this call. Clicked belongs
        // to the fixture, and TearDown destroys the buttons before that goes.
        button->OnClick.Add(button.Raw(), [this, name] { Clicked += name + " "; });
        return button;
    }
    // Needed after boxes are built or moved and before a pointer looks for them.
    static void Show() { ShownInterface::Gather(); }
    static std::string Under(Vec2 point) {
        std::vector<Ref<RectTransform>> found;
        EventSystem::Under(point, found);
        std::string names;
        for (const auto& rect : found) names += rect->Object()->Name + " ";
        return names;
    }
    // Lifting takes no point: the pointer goes up where it was last put down or moved to.
    static void Click(Vec2 point, int pointer = 0) {
        EventSystem::PointerDown(pointer, point);
        EventSystem::PointerUp(pointer);
    }

    Ref<SceneObject> Root;
    std::string Clicked;
};

}  // namespace

TEST_F(Pointers, FindWhatIsSeenTopmostFirst) {
    const auto low = Box(Root, "low", {0, 0}, {400, 400});
    Box(low, "child", {100, 100}, {50, 50});
    Box(Root, "high", {100, 100}, {100, 100});
    Box(Root, "glass", {100, 100}, {100, 100}, false);
    const auto above = NewCanvas(5), below = NewCanvas(-5);
    Box(above, "above", {120, 120}, {5, 5});
    Box(below, "below", {0, 0}, {400, 400});
    Show();
    // Higher canvases come first. Within one canvas later siblings lie over earlier ones together
    // with their children, so high covers both low and its child. The glass is there too but lets
    // pointers through.
    EXPECT_EQ(Under({122, 122}), "above high child low below ");
    EXPECT_EQ(Under({300, 300}), "low below ");

    // A child with a canvas of its own lies over everything, wherever it stands.
    const Ref<Canvas> own = low->Children()[0]->Add<Canvas>();
    own->Order = 9;
    Show();
    EXPECT_EQ(Under({122, 122}), "child above high low below ");
    // Without an order of its own the canvas falls back to its place in the tree, between high and
    // low.
    own->HasOwnOrder = false;
    const Ref<CanvasGroup> group = low->Add<CanvasGroup>();
    group->Alpha = 0;
    Show();
    EXPECT_EQ(Under({122, 122}), "above high child low below ") << "invisible controls can still be touched";
    // This takes out low and the child below it, though the child carries a canvas.
    group->BlocksPointers = false;
    Show();
    EXPECT_EQ(Under({122, 122}), "above high below ");
}

TEST_F(Pointers, MasksWithinMasksHide) {
    const auto upright = Box(Root, "upright", {100, 100}, {300, 300}, false),
               leaning = Box(upright, "leaning", {100, 0}, {300, 300}, false);
    upright->Add<Mask>();
    // Leaning covers x from 200 to 500 and y from 100 to 400, and its sides shift by half the
    // height above its middle at 250. At y = 380 the left side is at 200 + 65 = 265, so 270 shows
    // and 205 does not; at y = 110 it is at 130, so 140 shows.
    leaning->Add<Mask>()->Lean = 0.5f;
    // Far larger than both masks, so only they decide where it can be touched. At x = 410 the
    // leaning mask would still let it through, but the upright one ends at 400.
    Box(leaning, "content", {-500, -500}, {2000, 2000});
    Show();
    const struct {
        Vec2 At;
        bool Shows;
    } cases[] = {{{250, 250}, true},  {{390, 250}, true}, {{410, 250}, false}, {{150, 250}, false},
                 {{205, 380}, false}, {{270, 380}, true}, {{140, 110}, true},  {{250, 90}, false}};
    for (const auto& c : cases) EXPECT_EQ(Under(c.At) == "content ", c.Shows) << c.At.x << ", " << c.At.y;
}

TEST_F(Pointers, ClicksGoToTheNearestButtonAndNeedBothEnds) {
    const auto outer = NewButton(Root, "outer", {0, 0}, {400, 400});
    NewButton(outer->Object(), "inner", {100, 100}, {100, 100});
    // The icon stops pointers but is no button, so a click on it goes up to outer.
    Box(outer->Object(), "icon", {300, 300}, {50, 50});
    Show();
    Click({150, 150});
    Click({310, 310});
    EXPECT_EQ(Clicked, "inner outer ");

    // Two fingers, each with its own button; the second leaves its one.
    Clicked.clear();
    EventSystem::PointerDown(1, {150, 150});
    EventSystem::PointerDown(2, {20, 20});
    // The second finger landed on outer itself, beside inner, so both buttons are held at once.
    EXPECT_TRUE(EventSystem::IsTaken(1) && outer->IsPressed());
    // Leaving the button before lifting gives up the click, while the first finger is not
    // disturbed.
    EventSystem::PointerMove(2, {900, 900});
    EventSystem::PointerUp(2);
    EventSystem::PointerUp(1);
    EXPECT_EQ(Clicked, "inner ");
    EXPECT_FALSE(outer->IsPressed());

    Clicked.clear();
    outer->Interactable = false;
    Click({20, 20});
    // Switching off outer alone would leave inner working. The group switches off what hangs below
    // it as well.
    outer->Object()->Add<CanvasGroup>()->Interactable = false;
    Click({150, 150});
    EXPECT_EQ(Clicked, "");
}

TEST_F(Pointers, ListsScrollAndSlidersSlide) {
    const auto view = Box(Root, "view", {0, 0}, {400, 300});
    view->Add<Mask>();
    const auto content = Box(view, "content", {0, 0}, {400, 900}, false);
    // Hung from the top edge of the view, the content reaches from 300 down to -600. The button
    // then shows at 200 to 300 and the slider at 100 to 200, which is where the drags below begin.
    content->Get<RectTransform>()->SetPlace({.AnchorMin{0, 1}, .AnchorMax{0, 1}, .Pivot{0, 1}, .Size{400, 900}});
    const Ref<ScrollView> list = view->Add<ScrollView>();
    list->Content = content->Get<RectTransform>();
    NewButton(content, "button", {0, 800}, {400, 100});
    const Ref<Slider> slider = Box(content, "slider", {0, 700}, {400, 100})->Add<Slider>();
    Show();
    EXPECT_EQ(list->NormalizedPosition().y, 1);

    const auto drag = [](Vec2 from, Vec2 to) {
        EventSystem::PointerDown(0, from);
        // Ten small steps, as a real finger would make, so that the direction can be told before
        // the drag is over.
        for (int i = 1; i <= 10; ++i) EventSystem::PointerMove(0, glm::mix(from, to, i / 10.f));
        EventSystem::PointerUp(0);
        // The content may have moved, and the next press has to find it in its new place.
        Show();
    };
    // Mostly sideways, so the slider takes it: x = 300 on a width of 400 is 0.75.
    drag({200, 150}, {300, 160});
    EXPECT_NEAR(slider->Value(), 0.75f, 0.01f);
    EXPECT_EQ(list->NormalizedPosition().y, 1);
    drag({200, 250}, {210, 290});
    EXPECT_EQ(Clicked, "") << "a scrolled list presses no button";
    // The finger rises by 40. The margin leaves room for a small part of the way being spent
    // before scrolling begins.
    EXPECT_NEAR(content->Get<RectTransform>()->AnchoredPosition().y, 36, 5);
    // After the first scroll the slider stands at about 136 to 236, so this drag begins on it but
    // goes straight up.
    drag({200, 190}, {200, 250});
    EXPECT_NEAR(slider->Value(), 0.75f, 0.01f) << "a finger that scrolls leaves sliders alone";
    EXPECT_NEAR(content->Get<RectTransform>()->AnchoredPosition().y, 90, 12);
    // The slider has moved up to about 190 to 290 by now, and x = 100 is a quarter of its width.
    Click({100, 220});
    EXPECT_NEAR(slider->Value(), 0.25f, 0.01f);

    list->SetNormalizedPosition({0, 0});
    // Zero is the lower end: 900 of content less 300 of view leaves 600 to scroll.
    EXPECT_EQ(content->Get<RectTransform>()->AnchoredPosition().y, 600);
    content->Get<RectTransform>()->SetSize({400, 200});  // now all of it fits
    Show();
    list->SetNormalizedPosition({0, 0});
    // Content shorter than its view has nowhere to go, so both ends mean the same place.
    EXPECT_EQ(content->Get<RectTransform>()->AnchoredPosition().y, 0);
}

TEST_F(Pointers, KeysGoToTheNearestAndStayInTheBoxAbove) {
    NewButton(Root, "a", {100, 800}, {200, 60});
    NewButton(Root, "c", {500, 720}, {200, 60});
    const Ref<Button> b = NewButton(Root, "b", {130, 700}, {200, 60});
    Show();
    const auto go = [](Vec2 way) {
        EventSystem::Navigate(way);
        return EventSystem::Selected()->Name;
    };
    // With nothing selected, the first key press only picks where to begin.
    EventSystem::Select(nullptr);
    EXPECT_EQ(go({0, -1}), "a");
    // Both b and c lie lower than a, and c is less far down, but b is nearly straight below and
    // wins.
    EXPECT_EQ(go({0, -1}), "b");
    EXPECT_EQ(go({1, 0}), "c");
    EXPECT_EQ(go({-1, 0}), "b");
    EXPECT_EQ(go({0, 1}), "a");
    EXPECT_EQ(go({0, 1}), "a") << "nothing lies further up";
    b->Interactable = false;
    // From a again, where b was the answer before: a button that cannot be used is passed over.
    EXPECT_EQ(go({0, -1}), "c");

    const auto box = NewCanvas(1);
    // The veil covers the screen and stops pointers, so keys may not reach the buttons behind it
    // either. The selection still stands on c and has to jump into the box first.
    Box(box, "veil", {0, 0}, {1600, 1080});
    NewButton(box, "ok", {700, 300}, {200, 60});
    Show();
    EXPECT_EQ(go({0, -1}), "ok");
    EXPECT_EQ(go({0, 1}), "ok");
    EventSystem::Confirm();
    EXPECT_EQ(Clicked, "ok ");
}

TEST_F(Pointers, SettingASliderTellsAndATextFieldCanBeSetSilently) {
    const Ref<Slider> slider = Box(Root, "slider", {0, 0}, {100, 10})->Add<Slider>();
    std::string told;
    slider->OnChanged.Add(slider.Raw(), [&](float value) { told += Concat(value, " "); });
    // The last argument asks for whole numbers, so 3.4 becomes 3.
    slider->SetRange(0, 10, true);
    slider->SetValue(3.4f);
    slider->SetValue(3);
    slider->SetValueSilently(5);
    slider->SetValue(99);
    // Setting 3 again changes nothing and 5 was set silently, so neither is told. 99 is cut to the
    // upper end, 10.
    EXPECT_EQ(told, "3 10 ");

    const Ref<TextField> field = Box(Root, "field", {0, 0}, {100, 10})->Add<TextField>();
    told.clear();
    field->OnChanged.Add(field.Raw(), [&](std::string text) {
        told += text + " ";
        for (char& letter : text) letter = char(std::toupper(letter));
        const int caret = field->CaretPlace();
        // Setting the text from within its own handler must be silent, or the handler would call
        // itself. The caret is read before and put back after, so that typing goes on in the same
        // place.
        field->SetSilently(text);
        field->SetCaretPlace(caret);
    });
    field->Edit();
    field->Type("abd\n");
    field->Press(Control::Left);
    // The caret stands before D, so the handler is told ABcD and makes it ABCD, with the caret at
    // 3.
    field->Type("c");
    EXPECT_EQ(field->Get(), "ABCD");
    EXPECT_EQ(field->CaretPlace(), 3);
    field->Press(Control::Backspace);
    field->Press(Control::Home);
    field->Press(Control::Delete);
    EXPECT_EQ(field->Get(), "BD");
    // The line break typed at first is dropped, and moving the caret tells nothing. Each text is
    // told as it was before the handler raised its letters.
    EXPECT_EQ(told, "abd ABcD ABD BD ");
    field->MostLetters = 3;
    field->Set("");
    // The limit counts letters as people see them: the second is made of several code points but
    // counts as one, so three fit and the question mark is refused.
    for (const char* letter : {"é", "क्ष", "!", "?"}) field->Type(letter);
    EXPECT_EQ(field->Get(), "éक्ष!");
    field->Press(Control::Enter);
    EXPECT_FALSE(field->IsEditing());
}

TEST_F(Pointers, APadLeadsOnFromATextField) {
    constexpr float FrameTime = 0.02f;
    Input::Bind(std::array{Binding{"Down", {Control::PadDown}}});
    const Ref<TextField> field = Box(Root, "field", {100, 500}, {200, 60})->Add<TextField>();
    const Ref<Button> send = NewButton(Root, "send", {100, 400}, {200, 60});
    // A whole frame runs before the pad is touched, in place of Show, so the press falls into the
    // next one.
    FrameLoop::Run(FrameTime);
    EventSystem::Select(field->Object());
    field->Edit();
    InputFeed::Set(Control::PadDown, 1);
    FrameLoop::Run(FrameTime);
    EXPECT_EQ(EventSystem::Selected(), Ref<SceneObject>(send->Object()));
    EXPECT_FALSE(field->IsEditing());
    // The pad would otherwise stay pressed for the tests that follow.
    InputFeed::Reset();
}

TEST_F(Pointers, KeysStayInAColumnWhateverItsLinesMeasure) {
    const Ref<Button> top = NewButton(Root, "top", {100, 500}, {200, 60});
    const Ref<Button> longer = NewButton(Root, "longer", {100, 400}, {400, 60});
    const Ref<Button> beside = NewButton(Root, "beside", {700, 380}, {200, 60});
    Show();
    const auto goes = [](const Ref<Button>& from, Vec2 direction) { return from->Neighbour(direction); };
    EXPECT_EQ(goes(top, {0, -1}), Ref<Selectable>(longer));
    EXPECT_EQ(goes(longer, {1, 0}), Ref<Selectable>(beside));
    // The middle of longer lies 100 further right than that of top, because it is wider. It is
    // still a line of the same column and does not count as being to the right.
    EXPECT_EQ(goes(top, {1, 0}), Ref<Selectable>(beside)) << "not down to the longer line";
    EXPECT_EQ(goes(longer, {-1, 0}), Ref<Selectable>()) << "not up to the shorter one";
}
