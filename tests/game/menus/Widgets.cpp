// Small elements of the interface that move, hide and colour themselves.
#include "engine/FrameLoop.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Time.h"
#include "engine/platform/Display.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "game/menus/GenericUIComponent.h"
#include "game/menus/widgets/CutoutAvoider.h"
#include "game/menus/widgets/ImageColorPingPong.h"
#include "game/menus/widgets/UIFader.h"
#include "game/menus/widgets/UIRoundedCorners.h"
#include "game/menus/widgets/UIScaleByAspect.h"

#include <gtest/gtest.h>

using namespace game;

namespace {

// Puts one element of 200 by 100 on a canvas in a window of known size, adds a single widget to it
// and checks place, scale, colour or alpha after a given time. Open builds canvas and element
// anew, so a test can go through several window sizes, and Run moves the whole engine on in steps
// of 0.01 s. Display and Time are global, so whatever a test changes there has to be put back for
// the next one.
class Widgets : public testing::Test {
protected:
    void SetUp() override { Open({1600, 1080}); }
    void TearDown() override {
        DestroyNow(Canvas);
        Display::SetSize({1280, 720});
    }
    void Open(Int2 size) {
        if (Canvas) DestroyNow(Canvas);
        // The size has to be set before the canvas is made, and UpdateAll lays it out at once, so
        // that Top() is right without a frame.
        Display::SetSize(size);
        Canvas = NewObject("canvas");
        Canvas->Add<RectTransform>();
        Canvas->Add<engine::Canvas>();
        Element = NewObject("element", Canvas);
        Element->Add<RectTransform>()->SetPlace({.Size = {200, 100}});
        engine::Canvas::UpdateAll();
    }
    static void Run(float seconds) {
        for (int i = 0; i < RoundToInt(seconds * 100); ++i) engine::FrameLoop::Run(0.01);
    }
    // Upper edge in pixels, with y growing upwards. In the middle of a window 1080 high that is
    // 540 + 50 = 590.
    float Top() { return Element->Get<RectTransform>()->ScreenArea().Max.y; }

    Ref<SceneObject> Canvas, Element;
};

}  // namespace

TEST_F(Widgets, KeepOffCutouts) {
    const float home = Top();  // 590
    // The element covers 700 to 900 by 490 to 590. The first cutout begins at 540, so the top goes
    // 10 below it, to 530; the one in the corner does not touch the element and moves nothing.
    Display::Cutouts = {{{700, 540}, {900, 1080}}, {{0, 0}, {50, 50}}};
    const Ref<CutoutAvoider> avoider = Element->Add<CutoutAvoider>();
    avoider->moveDirection = CutoutAvoider::MoveDirection::Down;
    Run(0.02);
    EXPECT_EQ(Top(), 530);
    Display::Cutouts.push_back({{760, 500}, {800, 550}});  // each one that overlaps it pushes
    avoider->Refresh();
    // Each push is measured from the home place and then added: 540 - 590 - 10 = -60 and 500 - 590
    // - 10 = -100, so the top ends at 430.
    EXPECT_EQ(Top(), 530 + (500 - 590 - 10));
    Display::Cutouts.clear();
    // Nobody calls Refresh this time: the avoider has to notice the change by itself within a
    // frame.
    Display::Orientation = Orientation::Portrait;  // turned away
    Run(0.01);
    EXPECT_EQ(Top(), home);
    Display::Orientation = Orientation::LandscapeLeft;
}

TEST_F(Widgets, ButtonsAreHeardAlsoWhenTheyHideTheirPage) {
    const Ref<Button> button = Element->Add<Button>();
    Element->Add<GenericUIComponent>();
    // The click switches off the page that holds the button, yet it must leave one more source of
    // sound. Three rounds show that the component still listens after its page has been off and
    // on.
    button->OnClick.Add(Canvas.Raw(), [this] { Canvas->SetActive(false); });
    for (int time = 1; time <= 3; ++time) {
        const size_t before = Scene::All<AudioSource>().size();
        button->Click();
        EXPECT_EQ(Scene::All<AudioSource>().size(), before + 1) << "time " << time;
        Canvas->SetActive(true);
    }
}

TEST_F(Widgets, SwingBetweenColours) {
    const Ref<Image> image = Element->Add<Image>();
    image->Color = Black;
    const Ref<ImageColorPingPong> swing = Element->Add<ImageColorPingPong>();
    swing->curve = Curve::Linear(0, 0, 1, 1);
    // The offset counts whole swings there and back. So 0.25 is halfway there, 1.5 is at the far
    // end, 2 is back at the start, and -0.25 is the same as 0.75, halfway back. The linear curve
    // leaves these numbers as they are.
    for (const auto& [offset, blend] : {std::pair(0.25f, 0.5f), {1.5f, 1.f}, {2.f, 0.f}, {-0.25f, 0.5f}}) {
        swing->startOffset = offset;
        swing->ResetCycle();
        EXPECT_FLOAT_EQ(swing->Blend(), blend) << offset;
        EXPECT_FLOAT_EQ(image->Color.g, 1 - blend);
    }
    // Switched off, it returns the colour that the image had before the swing was added.
    swing->SetEnabled(false);
    EXPECT_EQ(image->Color, Black);
}

TEST_F(Widgets, PanelsFadeInTheirTime) {
    const Ref<UIFader> fader = Element->Add<UIFader>();
    const Ref<CanvasGroup> group = Element->Get<CanvasGroup>();
    Time::Scale = 0;  // also during a pause
    // Half of the fade: alpha is near 0.5 and the scale is halfway down from 1.2 to 1. Time::Scale
    // is 0, so the fader must not count in scaled time.
    Run(0.125);
    EXPECT_NEAR(group->Alpha, 0.5f, 0.07f);
    EXPECT_NEAR(Element->LocalScale().x, 1.1f, 0.02f);
    Run(0.15f);
    EXPECT_EQ(group->Alpha, 1);

    // From half alpha only half of the 0.25 s is left, 0.125 s: not done after 0.1 s, but done
    // after 0.15 s. The second callback is dropped, or done would not be 1.
    group->Alpha = 0.5f;
    int done = 0;
    fader->FadeOut({fader.Raw(), [&done] { ++done; }});
    fader->FadeOut({fader.Raw(), [&done] { done += 10; }});  // it is going already
    EXPECT_FALSE(group->BlocksPointers);
    Run(0.1f);
    EXPECT_EQ(done, 0);
    Run(0.05f);
    EXPECT_EQ(done, 1);

    // The later wish wins: the element fades out and is switched off, although a fade in has just
    // been asked for.
    fader->FadeIn();
    fader->FadeOutAndDisable();
    Run(0.3f);
    EXPECT_FALSE(Element->IsActive());
    fader->FadeIn();  // nobody sees it: at once
    EXPECT_EQ(group->Alpha, 1);
    EXPECT_EQ(Element->LocalScale(), Vec3(1));
    Time::Scale = 1;
}

TEST_F(Widgets, ShrinkInWideWindows) {
    struct Case {
        Int2 Window;
        float Scale;
    };
    // The scale is 1920 / width at this height: 1920 / 2400 = 0.8 and 1920 / 1440 = 4/3. For 4320
    // it would be 0.44, but 0.5 is the lowest.
    for (const Case& c : {Case{{2400, 1080}, 0.8f}, Case{{4320, 1080}, 0.5f}, Case{{1440, 1080}, 4 / 3.f}}) {
        Open(c.Window);
        Element->Add<UIScaleByAspect>();
        EXPECT_NEAR(Element->LocalScale().x, c.Scale, 1e-4f);
    }
}

TEST_F(Widgets, RoundCornersGiveTheImageBack) {
    const Ref<Image> image = Element->Add<Image>();
    const Ref<UIRoundedCorners> corners = Element->Add<UIRoundedCorners>();
    // Radius and corners stop at 0 from below and softness stops at 32. A corner of 100 stays as
    // it is.
    corners->SetRadius(-5);
    corners->SetSoftness(40);
    corners->SetCorners({-1, 4, 8, 100});
    EXPECT_EQ(corners->Radius(), 0);
    EXPECT_EQ(corners->Softness(), 32);
    EXPECT_EQ(corners->Corners(), Vec4(0, 4, 8, 100));

    // If both shared one material, a change to one image would show on the other. Switching the
    // copy off takes its material away again.
    const Ref<SceneObject> copy = Instantiate(Element, Canvas);  // with a material of its own
    EXPECT_TRUE(image->Material && copy->Get<Image>()->Material);
    EXPECT_NE(image->Material, copy->Get<Image>()->Material);
    copy->Get<UIRoundedCorners>()->SetEnabled(false);
    EXPECT_FALSE(copy->Get<Image>()->Material);
}
