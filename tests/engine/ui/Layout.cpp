/*
 * Builds small trees of boxes under one canvas, has Canvas::UpdateAll lay them out, and compares
 * the places that result with numbers worked out by hand. Places are given in canvas units but
 * areas are read back in pixels, with two units to a pixel, so expected values are either halved
 * or doubled again by Sizes. Areas are measured after UpdateAll, since that is the call that
 * brings changed places up to date. The last test has no numbers of its own: it lays out a random
 * tree twice, once partly and once in full, and wants the same answer.
 */
#include "engine/core/Random.h"
#include "engine/core/Text.h"
#include "engine/platform/Display.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Text.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

using Place = RectTransform::Place;

Ref<RectTransform> Box(const Ref<SceneObject>& parent, const Place& place, std::string name = "box") {
    const Ref<RectTransform> rect = NewObject(std::move(name), parent)->Add<RectTransform>();
    rect->SetPlace(place);
    return rect;
}

/// A canvas of 1600 × 1080 units on a window of 800 × 540 pixels.
class Layout : public testing::Test {
protected:
    void SetUp() override {
        Display::SetSize({800, 540});
        Root = NewObject("canvas");
        Root->Add<RectTransform>();
        Root->Add<Canvas>();
    }
    // The display size is shared by whatever runs in this process, so it is put back for the tests
    // that follow.
    void TearDown() override {
        DestroyNow(Root);
        Display::SetSize({1280, 720});
    }
    Ref<SceneObject> Root;
};

std::string Sizes(const Ref<RectTransform>& group) {
    std::string sizes;
    for (SceneObject* child : group->Object()->Children()) {
        const Rect area = child->Get<RectTransform>()->ScreenArea(), around = group->ScreenArea();
        // Offsets count from the group's lower left corner. Doubling turns pixels back into units,
        // which is right only while the window keeps the scale from SetUp: a box 50 pixels wide is
        // reported as 100.
        const Vec2 from = (area.Min - around.Min) * 2.f, size = area.Size() * 2.f;
        sizes +=
            Concat(RoundToInt(from.x), ",", RoundToInt(from.y), " ", RoundToInt(size.x), "x", RoundToInt(size.y), "; ");
    }
    return sizes;
}

constexpr Place Fixed(float width, float height) { return {.Size = {width, height}}; }

}  // namespace

TEST_F(Layout, TheWorldIsInPixelsAndAnchorsHold) {
    // Both anchors and the pivot sit at the upper right corner, so the position is the gap to that
    // corner. 64 units are 32 pixels, which puts the right edge at 800 - 32 = 768 and the top at
    // 540 - 16 = 524.
    const auto corner =
        Box(Root, {.AnchorMin{1, 1}, .AnchorMax{1, 1}, .Pivot{1, 1}, .Position{-64, -32}, .Size{200, 100}});
    // Between anchors that lie apart, the size is added to the stretch between them: 1600 - 100 =
    // 1500 wide, and half of 1080 plus 0 high.
    const auto stretched = Box(Root, {.AnchorMin{0, 0}, .AnchorMax{1, 0.5f}, .Size{-100, 0}});
    Canvas::UpdateAll();
    EXPECT_EQ(corner->ScreenArea(), (Rect{{668, 474}, {768, 524}}));
    EXPECT_EQ(Vec2(corner->Object()->Position()), Vec2(768, 524));
    EXPECT_EQ(stretched->Size(), Vec2(1500, 540));

    Display::SetSize({1600, 540});  // twice as wide: the height decides, and there is more room at the sides
    Canvas::UpdateAll();
    // The scale is still a half, so the canvas is now 3200 units wide. The corner box keeps its
    // size and its gap of 32 pixels, and its right edge moves to 1600 - 32 = 1568.
    EXPECT_EQ(corner->ScreenArea(), (Rect{{1468, 474}, {1568, 524}}));
    EXPECT_EQ(stretched->Size(), Vec2(3100, 540));
}

TEST_F(Layout, WhatTheGameMovesStaysThere) {
    const auto panel = Box(Root, {.AnchorMin{0, 0}, .AnchorMax{1, 1}});
    const auto marker = Box(panel->Object(), {.AnchorMin{1, 1}, .AnchorMax{1, 1}, .Position{-10, -10}, .Size{20, 20}});
    Canvas::UpdateAll();
    // This position is in pixels. (100, 200) is (200, 400) in units, and seen from the anchor at
    // (1600, 1080) that gives the anchored position (-1400, -680) expected below. The layout must
    // take over the move and not put the marker back.
    marker->Object()->SetPosition({100, 200, 0});
    Canvas::UpdateAll();
    EXPECT_EQ(Vec2(marker->Object()->Position()), Vec2(100, 200));
    EXPECT_EQ(marker->AnchoredPosition(), Vec2(-1400, -680));
    // Read back without an update in between, so the value must come out exactly as it went in.
    marker->SetAnchoredPosition({-31.3f, 7});
    EXPECT_EQ(marker->AnchoredPosition(), Vec2(-31.3f, 7));

    // Hung elsewhere it keeps its place in the world, or its anchored position.
    const auto half = Box(Root, {.AnchorMin{0, 0}, .AnchorMax{0.5f, 1}});
    Canvas::UpdateAll();
    const Vec2 before(marker->Object()->Position());
    // Without a second argument the world position is kept, although the anchor now lies at the
    // right edge of the left half. The anchored position has to change to make up for it.
    marker->Object()->SetParent(half->Object());
    Canvas::UpdateAll();
    EXPECT_LT(glm::distance(Vec2(marker->Object()->Position()), before), 0.01f);
    marker->SetAnchoredPosition({-50, -60});
    // With false the anchored position is kept instead and the marker moves in the world: (1600 -
    // 50) / 2 = 775 and (1080 - 60) / 2 = 510.
    marker->Object()->SetParent(panel->Object(), false);
    Canvas::UpdateAll();
    EXPECT_LT(glm::distance(Vec2(marker->Object()->Position()), Vec2(775, 510)), 0.01f);
}

TEST_F(Layout, GroupsLineUp) {
    using Settings = LineLayout::Settings;
    // The order is left, right, top, bottom. In the first case the height left inside is 200 - 30
    // - 40 = 130, and a child of 50 in its middle starts at 40 + 40 = 80. In the second, the row
    // ends at 400 - 20 = 380 and so begins at 180.
    const Padding padding{10, 20, 30, 40};
    struct Case {
        const char* What;
        bool Upright;
        Settings Set;
        // One entry per child, or none at all. The two children take 200 of the group's 400 units,
        // and shares of 1 and 3 split the other 200 into 50 and 150, so they become 150 and 250
        // wide.
        std::vector<Vec2> Flexible;
        // Columns fill from the top down while y is measured from below, hence the first child has
        // the larger y. With a lean of 0.5, a child is shifted by half its centre's height over
        // the group's middle: 75 and 25 units give 37.5 and 12.5, which round to 38 and 12.
        const char* Sizes;
    };
    // clang-format off
    const Case cases[] = {
        {"from the left, in the middle", false, {.Padding = padding, .Spacing = 5}, {}, "10,80 100x50; 115,80 100x50; "},
        {"at the end", false, {.Padding = padding, .Along = 1, .Across = 0}, {}, "180,40 100x50; 280,40 100x50; "},
        {"reversed and stretched", false, {.Stretches = true, .Reversed = true}, {}, "100,0 100x200; 0,0 100x200; "},
        {"shares of what is left", false, {}, {{1, 0}, {3, 0}}, "0,75 150x50; 150,75 250x50; "},
        {"from above", true, {.Padding = padding, .Spacing = 5, .Across = 0}, {}, "10,120 100x50; 10,65 100x50; "},
        {"along the slope", true, {.Across = 0, .Lean = 0.5f}, {}, "38,150 100x50; 12,100 100x50; "},
    };
    // clang-format on
    for (const auto& c : cases) {
        const auto group = Box(Root, Fixed(400, 200));
        Ref<LineLayout> line;
        if (c.Upright)
            line = group->Object()->Add<VerticalLayout>();
        else
            line = group->Object()->Add<HorizontalLayout>();
        line->Set(c.Set);
        for (size_t i = 0; i < 2; ++i) {
            const auto child = Box(group->Object(), Fixed(100, 50));
            if (!c.Flexible.empty()) child->Object()->Add<LayoutElement>()->SetFlexible(c.Flexible[i]);
        }
        Canvas::UpdateAll();
        EXPECT_EQ(Sizes(group), c.Sizes) << c.What;
        DestroyNow(group->Object());
    }
}

TEST_F(Layout, GridsFillRows) {
    const auto grid = Box(Root, {.Size{340, 0}, .FitsHeight = true});
    // The width inside is 330, and three cells with two gaps take 320, so the fourth starts a new
    // row. Two rows, one gap of 20 and 10 at the bottom make the height 130, and the upper row
    // stands at 10 + 50 + 20 = 80.
    grid->Object()->Add<GridLayout>()->Set({.Padding{10, 0, 0, 10}, .Cell{100, 50}, .Spacing{10, 20}});
    // The boxes have no size of their own; the grid gives them that of a cell.
    for (int i = 0; i < 4; ++i) Box(grid->Object(), {});
    Canvas::UpdateAll();
    EXPECT_EQ(grid->Size().y, 130);
    EXPECT_EQ(Sizes(grid), "10,80 100x50; 120,80 100x50; 230,80 100x50; 10,10 100x50; ");
}

/// A panel as wide as content allows, whose paragraph breaks where it must and makes it as high as it needs.
TEST_F(Layout, PanelsGrowWithTheirTexts) {
    const auto panel = Box(Root, {.Size{400, 0}, .FitsHeight = true});
    panel->Object()->Add<VerticalLayout>()->Set({.Padding{20, 20, 10, 10}, .Spacing = 10, .Across = 0});
    const auto title = Box(panel->Object(), {.FitsWidth = true, .FitsHeight = true});
    const auto words = Box(panel->Object(), {.FitsWidth = true, .FitsHeight = true});
    title->Object()->Add<Text>()->Set("Objective");
    const Ref<Text> paragraph = words->Object()->Add<Text>();
    paragraph->SetMostLines(9);
    paragraph->Set("Short");
    int resized = 0;
    panel->OnResized.Add(panel.Raw(), [&] { ++resized; });
    Canvas::UpdateAll();
    const float low = panel->Size().y;
    // Padding of 10 above and below, spacing of 10, and two lines of text at 32 × 1.35 = 43.2
    // each, about 116.4 in all.
    EXPECT_NEAR(low, 20 + 10 + 2 * 32 * 1.35f, 0.1f);
    paragraph->Set(
        "Fly to the tower in the north, find the three people on its roof and bring them down to the square.");
    Canvas::UpdateAll();
    // The paragraph now takes five lines where it had one, so just four line heights are added. It
    // wraps at 400 - 20 - 20 = 360 units.
    EXPECT_NEAR(panel->Size().y, low + 4 * 32 * 1.35f, 0.1f);
    EXPECT_LE(words->Size().x, 360.5f);
    // Once for each of the two layouts above. An update that finds nothing new must not tell
    // listeners again.
    EXPECT_EQ(resized, 2);
    Canvas::UpdateAll();
    EXPECT_EQ(resized, 2) << "nothing changed";
}

/// Whatever changes, and in whichever order: only entering what is marked must give the same places as laying out all
/// anew.
TEST_F(Layout, EnteringOnlyWhatChangedIsEnough) {
    // The fixed seed makes a failing round come back on the next run.
    RandomSource random(3);
    std::vector<Ref<SceneObject>> objects{Root};
    // The upper end of Range is left out, so the index stays inside the list. Root is in it too
    // and can become a parent.
    const auto any = [&]() -> Ref<SceneObject>& { return objects[size_t(random.Range(0, int(objects.size())))]; };
    const auto number = [&] { return float(random.Range(0, 200)); };
    for (int i = 0; i < 60; ++i) {
        const auto rect = Box(any(), {.AnchorMin{0.25f * float(random.Range(0, 3)), 0},
                                      .AnchorMax{0.75f, 1},
                                      .Pivot{random.Value(), 0.5f},
                                      .Position{number(), number()},
                                      .Size{number(), number()},
                                      .FitsWidth = random.Chance(0.4f),
                                      .FitsHeight = random.Chance(0.4f)});
        // At most one of these is added, so a box is a row, a column, a text or plain.
        if (random.Chance(0.3f))
            rect->Object()->Add<HorizontalLayout>()->Set({.Spacing = number(), .Stretches = random.Chance(0.3f)});
        else if (random.Chance(0.3f))
            rect->Object()->Add<VerticalLayout>()->Set({.Padding{1, 2, 3, 4}});
        else if (random.Chance(0.6f))
            rect->Object()->Add<Text>()->Set("ab");
        objects.push_back(rect->Object());
    }
    for (int round = 0; round < 600; ++round) {
        for (int changes = random.Range(1, 4); changes > 0; --changes) {
            const Ref<SceneObject> object = any();
            const Ref<RectTransform> rect = object->Get<RectTransform>();
            // The canvas itself stays as it is; the draw still counts as one of the round's
            // changes.
            if (object == Root) continue;
            switch (random.Range(0, 7)) {
                case 0: rect->SetSize({number(), number()}); break;
                case 1: object->SetActive(!object->IsSwitchedOn()); break;
                case 2:
                    // A group decides where its children stand, so only boxes outside of groups
                    // are moved by hand.
                    if (!object->Parent()->Get<LayoutGroup>()) rect->SetAnchoredPosition({number(), number()});
                    break;
                case 3:
                    if (const Ref<Text> text = object->Get<Text>())
                        text->Set(std::string(size_t(random.Range(0, 9)), 'x'));
                    break;
                case 4: rect->SetPivot({random.Value(), random.Value()}); break;
                case 5:
                    // Hanging an object under one of its own descendants would close the tree into
                    // a loop.
                    if (const Ref<SceneObject> to = any(); !to->IsBelow(*object)) object->SetParent(to, false);
                    break;
                case 6: object->SetSiblingIndex(random.Range(0, 5)); break;
            }
        }
        Canvas::UpdateAll();
        // Inactive objects are recorded as well, to keep the indices the same as in objects. They
        // are left out of the comparison below.
        std::vector<Rect> places;
        for (const auto& object : objects) places.push_back(object->Get<RectTransform>()->ScreenArea());
        // Marking everything forces the full layout that the partial one is measured against. The
        // tree is not rebuilt between rounds, so the changes pile up.
        for (const auto& object : objects) object->Get<RectTransform>()->MarkChanged();
        Canvas::UpdateAll();
        for (size_t i = 0; i < objects.size(); ++i) {
            const Rect now = objects[i]->Get<RectTransform>()->ScreenArea();
            if (!objects[i]->IsActive()) continue;
            ASSERT_LT(glm::distance(now.Min, places[i].Min) + glm::distance(now.Max, places[i].Max), 0.01f)
                << "round " << round << ", object " << i;
        }
    }
}
