// Markers keep to the window and point to what is out of sight; splashes go by themselves.
#include "content/interface/hud/Markers.h"
#include "content/interface/hud/Hud.h"
#include "engine/FrameLoop.h"
#include "engine/input/Input.h"
#include "engine/platform/Display.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "engine/render/Rendering.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Text.h"
#include "game/hero/VyrnState.h"
#include "game/hud/GameplayHUD.h"
#include "game/hud/ScreenMarker.h"
#include "game/hud/UIScreenEffectsManager.h"
#include "game/session/GameManager.h"
#include "tests/Near.h"

using namespace game;

namespace {

// Each test has a window of 1920 by 1080 and a main camera left at its starting pose, which looks
// along z. A place at (0, 0, 50) is therefore in the middle, at (960, 540).
class Markers : public testing::Test {
protected:
    void SetUp() override {
        // Must be read before the resize, as TearDown puts this size back.
        Window = Rendering::WindowSize();
        SetWindow({1920, 1080});
        Eye = NewObject("eye")->Add<Camera>();
        Eye->IsMain = true;
        Hud = content::PutHud();
        Run(0.02f);
    }
    void TearDown() override {
        for (const Ref<SceneObject>& object :
             {Ref<SceneObject>(Eye->Object()), Ref<SceneObject>(Hud->Object()),
              Ref<SceneObject>(VyrnState::Instance()->Object()), Ref<SceneObject>(GameManager::Instance()->Object())})
            DestroyNow(object);
        SetWindow(Window);
    }
    // Both hold a size of their own and must agree, or what is drawn and what is touched would be
    // measured differently.
    static void SetWindow(Int2 size) {
        Rendering::Resize(size.x, size.y);
        Display::SetSize(size);
    }
    static void Run(float seconds) {
        for (int i = 0; i < RoundToInt(seconds * 100); ++i) engine::FrameLoop::Run(0.01);
    }

    Int2 Window{0};
    Ref<Camera> Eye;
    Ref<GameplayHUD> Hud;
};

}  // namespace

TEST_F(Markers, PointToWhatIsOutOfSight) {
    const Ref<SceneObject> place = NewObject("place");
    const auto marker = place->Add<ScreenMarker>();
    marker->Settings = content::MarkerWith("fire");
    marker->SetTarget(place);
    Run(0.02f);
    const Ref<SceneObject> shown = Hud->IndicatorPanel->Object()->Children()[0], arrow = shown->Children()[1];
    struct Case {
        const char* What;
        Vec3 At;
        Vec2 Shown;
        float Arrow;  // degrees to the left from up; -1: none
    };
    // Signs out of view stop 45 pixels inside the window: 1920 - 45 = 1875, 1080 - 45 = 1035. The
    // arrow points from the centre to the sign; for the last case that is 880 to the left and 495
    // down, and 90 + atan(495 / 880) gives 119.4 degrees. Straight behind there is no direction to
    // go by, and the sign goes to the lower left.
    for (const Case& c : {Case{"ahead", {0, 0, 50}, {960, 540}, -1},
                          {"at the right", {500, 0, 5}, {1875, 540}, 270},
                          {"behind, at the right", {500, 0, -5}, {1875, 540}, 270},
                          {"behind, a little above", {-3, 10, -50}, {45, 814.5f}, 73.3f},
                          {"behind and above", {0, 500, -5}, {960, 1035}, 0},
                          {"right behind", {0, 0, -50}, {80, 45}, 119.4f}}) {
        place->SetPosition(c.At);
        marker->UpdateMarker();
        ExpectNear(shown->Position(), Vec3(c.Shown, 0), 0.5f);
        EXPECT_EQ(arrow->IsActive(), c.Arrow >= 0) << c.What;
        // Compared round the circle, so that 359.9 counts as close to 0.
        if (c.Arrow >= 0) EXPECT_NEAR(DeltaAngle(arrow->LocalEulerAngles().z, c.Arrow), 0, 0.5f) << c.What;
    }
    // The place is turned to face the camera, and the offset turns with it: 100 m forward from 300
    // m away leaves 200.
    place->SetPose({{0, 0, 300}, FromEuler(0, 180, 0)});
    marker->Offset = Forward * 100.f;
    marker->UpdateMarker();
    EXPECT_EQ(shown->Get<MarkerDistance>()->Metres->Get(), "200 m") << "to the sign, which hangs before it";
    // A hidden marker keeps its object and is merely transparent.
    marker->Visible = false;
    marker->UpdateMarker();
    EXPECT_EQ(shown->Get<CanvasGroup>()->Alpha, 0);
    DestroyNow(place);
}

TEST_F(Markers, AreButtonsForFingersWhileTheyShow) {
    const Ref<SceneObject> place = NewObject("place");
    place->SetPosition({0, 0, 50});
    const auto marker = place->Add<ScreenMarker>();
    marker->Settings = content::MarkerInReach(content::Deed::Meet);
    marker->SetTarget(place);
    Run(0.02f);
    marker->AddButton(marker->Settings->Marker, "Interaction");
    // Puts a finger on the middle of the window, where the marker stands, and asks whether the
    // control is held. The finger is lifted before returning, so the next call starts with none
    // down.
    const auto isHeldBelowAFinger = [&](bool visible) {
        marker->Visible = visible;
        marker->UpdateMarker();
        // Lets the change reach the interface before the finger comes down.
        Run(0.02f);
        engine::EventSystem::PointerDown(1, {960, 540});
        const bool isHeld = engine::Input::IsHeld("Interaction");
        engine::EventSystem::PointerUp(1);
        return isHeld;
    };
    EXPECT_TRUE(isHeldBelowAFinger(true));
    // Being transparent isn't enough: a hidden marker must not catch the finger either.
    EXPECT_FALSE(isHeldBelowAFinger(false));
    DestroyNow(place);
}

TEST_F(Markers, SplashesGoByThemselves) {
    const Ref<UIScreenEffectsManager> effects = UIScreenEffectsManager::Instance();
    const auto left = [&] { return effects->parent->Object()->Children().size(); };
    // An index of -1 adds nothing, whereas 99 below still gives a picture.
    effects->AddEffect_Viewport("nothing", -1, 0.5f, 0.5f);
    EXPECT_EQ(left(), 0u);
    effects->AddEffect_Viewport("splash", 99, 0.25f, 0.5f);
    ASSERT_EQ(left(), 1u);
    const Ref<Image> last = effects->parent->Object()->Children()[0]->Get<Image>();
    Run(0.01f);
    EXPECT_EQ(last->Object()->Get<RectTransform>()->Size().x, 110);
    // The place is given as a share of the window: 0.25 * 1920 = 480 and 0.5 * 1080 = 540.
    ExpectNear(last->Object()->Position(), {480, 540, 0}, 0.5f);
    // At 1.51 s it is half dissolved, and by 2.06 s it has removed itself, with no call from here.
    Run(1.5f);
    EXPECT_NEAR(last->Material->GetFloat("Dissolve"), 0.5f, 0.02f);
    Run(0.55f);
    EXPECT_EQ(left(), 0u);
}
