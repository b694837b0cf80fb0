/*
 * Feeds made-up mouse, key, pad and touch input through the control table into the InputManager
 * and reads back what a player would get: attack codes, stick values, look, pan and zoom. The
 * fixture sets up a hero, a window of known size and, where needed, a lock joystick built from
 * plain images. Input set on the feed only shows after a frame has run, so the tests alternate
 * between feeding and RunFrames. Feed, window size and time scale are shared by the whole program,
 * which is why TearDown puts them back.
 */
#include "game/foundation/Controls.h"

#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "engine/platform/Display.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "game/foundation/control/InputManager.h"
#include "game/foundation/control/SimpleLockJoystick.h"
#include "tests/Journal.h"

#include <gtest/gtest.h>

using namespace game;

namespace {

struct Player : Component {};

/// The hero is there to be played, the window has 1600 × 1080 pixels, and so has the canvas.
class PlayersHands : public testing::Test {
protected:
    void SetUp() override {
        Journal.clear();
        InputFeed::Reset();
        engine::Input::Bind(Controls::Table());
        Display::SetSize({1600, 1080});
        Hero = NewObject("hero");
        Hands = InputManager::Input();
        Hands->PlayFor(Hero->Add<Player>());
        RunFrames(1);
    }
    void TearDown() override {
        while (!Canvas::All().empty()) DestroyNow(Canvas::All()[0]->Object());
        DestroyNow(Hero);
        DestroyNow(Hands->Object());
        InputFeed::Reset();
        Display::SetSize({1280, 720});
        Time::Scale = 1;
    }

    /// The codes of so many frames of 0.1 s, one digit each.
    std::string Codes(int frames) {
        // The frame runs before the code is read, so the first digit already answers input that
        // was set just before the call.
        std::string codes;
        while (frames-- > 0) {
            RunFrames(1);
            codes += std::to_string(Hands->Attack());
        }
        return codes;
    }
    std::string Sticks() const {
        const Vec2 stick = Hands->LStick();
        return Concat(ToText(stick.x, 2), ' ', ToText(stick.y, 2), Hands->Boost() ? " boost" : "");
    }

    static Ref<SceneObject> PutImage(const Ref<SceneObject>& parent, const char* name, Vec2 at, Vec2 size) {
        const Ref<SceneObject> image = NewObject(name, parent);
        // Both anchors lie at the lower left corner, so positions read as pixels from there and
        // can be compared with touch positions directly.
        image->Add<RectTransform>()->SetPlace({.AnchorMin{0}, .AnchorMax{0}, .Position = at, .Size = size});
        image->Add<Image>();
        return image;
    }
    /// At rest at 200, 200; it takes touches on the lower left quarter of the window.
    static Ref<SimpleLockJoystick> PutStick() {
        const Ref<SceneObject> canvas = NewObject("canvas");
        canvas->Add<RectTransform>();
        canvas->Add<Canvas>();
        // Centred at 400, 270 with 800 × 540 pixels it spans 0 to 800 and 0 to 540, half the
        // window each way.
        const Ref<SceneObject> ground = PutImage(canvas, "ground", {400, 270}, {800, 540});
        ground->Get<Image>()->StopsPointers = true;
        ground->SetActive(false);  // until the stick knows its parts
        const Ref<SimpleLockJoystick> stick = ground->Add<SimpleLockJoystick>();
        stick->JoystickBase = PutImage(ground, "base", {200, 200}, {150, 150})->Get<Image>();
        stick->Stick = PutImage(ground, "stick", {200, 200}, {70, 70})->Get<Image>();
        stick->LockIcon = PutImage(ground, "lock", {200, 400}, {40, 40})->Get<RectTransform>();
        ground->SetActive(true);
        RunFrames(2);
        return stick;
    }
    // Down, halfway and end get a frame each, so the stick sees a movement and not a jump. With
    // lift false the finger stays down, and the caller has to send TouchUp(1) before the next
    // drag.
    static void Drag(Vec2 from, Vec2 to, bool lift = true) {
        InputFeed::TouchDown(1, from);
        RunFrames(1);
        InputFeed::TouchMove(1, (from + to) / 2.f);
        RunFrames(1);
        InputFeed::TouchMove(1, to);
        RunFrames(1);
        if (!lift) return;
        InputFeed::TouchUp(1);
        RunFrames(2);
    }

    Ref<SceneObject> Hero;
    Ref<InputManager> Hands;
};

}  // namespace

// ---- buttons ----

TEST_F(PlayersHands, APunchIsTheSameOnEveryDevice) {
    const auto button = std::make_shared<ScreenInput>(Controls::Attack);
    engine::Input::Register(button);
    const std::pair<const char*, std::function<void(bool)>> devices[] = {
        {"mouse", [](bool down) { InputFeed::Set(Control::MouseLeft, down); }},
        {"pad", [](bool down) { InputFeed::Set(Control::PadWest, down); }},
        {"touch", [&](bool down) { InputFeed::Set(Name(Controls::Attack), down); }}};
    for (const auto& [device, press] : devices) {
        press(true);
        std::string codes = Codes(1);
        press(false);
        // A short tap reads 5 in the frame of the press and 4 in the frame of the release, then 0.
        EXPECT_EQ(codes + Codes(2), "540") << device;
        press(true);
        codes = Codes(7);
        press(false);
        // Held for seven frames, the press gives 5, three frames of 0 follow, then 1 once as the
        // hold begins and 2 as long as it lasts. Letting go of a hold gives 3 instead of the 4 of
        // a tap.
        EXPECT_EQ(codes + Codes(2), "500012230") << device;
    }
}

TEST_F(PlayersHands, AHeldPunchWaitsThroughAPauseAndStartsAnewAfterALock) {
    InputFeed::Set(Name(Controls::Attack), 1);
    EXPECT_EQ(Codes(3), "500");
    Time::Scale = 0;
    // Paused frames add nothing to the time held. Three frames went by before the pause, so
    // afterwards one more 0 comes and then the 1, as in the unbroken "50001".
    EXPECT_EQ(Codes(9), "000000000");
    Time::Scale = 1;
    EXPECT_EQ(Codes(3), "012");
    Hands->SetDisableInputs(true);
    // Locking drops the hold without the 3 of a release, so nothing that waits for a release is
    // set off.
    EXPECT_EQ(Codes(2), "00");
    Hands->SetDisableInputs(false);
    // The button was never let go, so there is no new 5, but the hold is timed from zero again and
    // its 1 comes in the fourth frame.
    EXPECT_EQ(Codes(5), "00012");
    InputFeed::Set(Name(Controls::Attack), 0);
    EXPECT_EQ(Codes(1), "3");
}

TEST_F(PlayersHands, AMenuTakesMouseAndKeysAndGivesThemBack) {
    const Ref<SceneObject> menu = NewObject("menu");
    InputFeed::Set(Control::MouseLeft, 1);
    InputFeed::Set(Control::W, 1);
    EXPECT_EQ(Codes(6), "500012");
    Hands->PointFor(menu->Add<Player>());
    EXPECT_FALSE(engine::Input::IsInPlay());
    EXPECT_EQ(Codes(2), "30") << "whoever opens a menu lets go";
    EXPECT_EQ(Sticks(), "0.00 0.00");
    // The menu's component holds the pointer, so destroying it is enough to hand control back. W
    // is still down and counts again without a new press.
    DestroyNow(menu);
    RunFrames(1);
    EXPECT_EQ(Sticks(), "0.00 1.00");
    EXPECT_TRUE(engine::Input::IsInPlay());
}

TEST_F(PlayersHands, WhatIsTakenAwayIsTold) {
    Hands->OnInputAvailabilityChanged.Add(Hands.Raw(), [this] {
        Note(Concat(Hands->LaserAvailable() ? "laser" : "-", '/', Hands->BoostAvailable() ? "boost" : "-"));
    });
    for (const Control control : {Control::F, Control::MouseRight}) InputFeed::Set(control, 1);
    RunFrames(1);
    EXPECT_TRUE(Hands->Boost() && Hands->Laser());
    Hands->SetDisableLaser(true);
    // The repeated call changes nothing and so tells nothing; the journal below has one "-/boost"
    // for both.
    Hands->SetDisableLaser(true);
    EXPECT_TRUE(Hands->Boost() && !Hands->Laser());
    Hands->SetDisableInputs(true);
    EXPECT_FALSE(Hands->Boost());
    // This lifts the ban on the laser but not the general lock. It still tells its listeners,
    // which is the second "-/-" in the journal, and the laser only returns when the lock is taken
    // off.
    Hands->EnableAllInputs();
    EXPECT_TRUE(Hands->DisableInputs());
    Hands->SetDisableInputs(false);
    EXPECT_TRUE(Hands->Laser());
    EXPECT_EQ(TakeJournal(), "-/boost, -/-, -/-, laser/boost");

    const Ref<SceneObject> mission = NewObject("mission");
    // A ban can belong to an object. EnableAllInputs clears the ban without an owner but leaves
    // this one, which ends in the frame after its owner is destroyed.
    Hands->SetDisableLaser(true, mission);
    Hands->SetDisableLaser(true);
    Hands->EnableAllInputs();
    EXPECT_FALSE(Hands->Laser()) << "the mission has not ended";
    DestroyNow(mission);
    RunFrames(1);
    EXPECT_TRUE(Hands->Laser());
    EXPECT_EQ(TakeJournal(), "-/boost, laser/boost");
}

// ---- looking around ----

TEST_F(PlayersHands, OnlyTheRightThumbLooksAround) {
    // Wishes are held between 0.5 and 4. The setting is static, so the last pair also puts it back
    // to 1, on which the numbers below rely.
    for (const auto& [wanted, used] : {std::pair(10.f, 4.f), {0.2f, 0.5f}, {1.f, 1.f}}) {
        InputManager::SetLookSensitivity(wanted);
        EXPECT_EQ(InputManager::LookSensitivity(), used);
    }
    InputFeed::TouchDown(1, {300, 300});
    InputFeed::TouchDown(2, {1200, 300});
    RunFrames(1);
    InputFeed::TouchMove(1, {380, 300});
    InputFeed::TouchMove(2, {1230, 335});
    RunFrames(1);
    // Only the finger on the right half counts. Its unequal moves of 30 and 35 both come out as
    // 10, and y is turned round.
    EXPECT_EQ(Hands->RStick(), Vec2(10, -10));
    // Panning takes the mean of both fingers, (80 + 30) / 2 = 55 pixels. Zooming takes the change
    // of their distance, from 900 to about 850.7, so pinching is negative.
    EXPECT_NEAR(Hands->GetPanAmount().x, 55 / 96.f, 1e-4f);
    EXPECT_NEAR(Hands->GetZoomAmount(), (glm::length(Vec2(850, 35)) - 900) / 96, 1e-4f);
    InputFeed::TouchDown(3, {100, 100});
    RunFrames(1);
    // Zoom is for exactly two fingers; a third one ends it.
    EXPECT_EQ(Hands->GetZoomAmount(), 0);

    InputFeed::MoveMouse({0, 0}, {40, 20});  // the mouse again: 6.25 degrees are 5
    RunFrames(1);
    EXPECT_NEAR(Hands->RStick().x, 40 * 0.055f / 1.25f, 1e-4f);
    EXPECT_NEAR(Hands->RStick().y, -20 * 0.055f / 1.25f, 1e-4f);
}

// ---- the stick ----

TEST_F(PlayersHands, TheStickFollowsTheThumb) {
    const Ref<SimpleLockJoystick> stick = PutStick();
    struct {
        Vec2 To;
        const char* Sticks;
        Vec2 Base;
    } const drags[] = {
        {{325, 300}, "0.50 0.00", {300, 300}},
        {{400, 400}, "1.00 1.00", Vec2(300) + Vec2(100) * (1 - 50 / glm::length(Vec2(100)))},  // each by itself
        {{500, 300}, "1.00 0.00", {450, 300}}};                                                // it trails the thumb
    for (const auto& [to, sticks, base] : drags) {
        InputFeed::TouchDown(1, {300, 300});
        RunFrames(1);
        InputFeed::TouchMove(1, to);
        RunFrames(1);
        EXPECT_EQ(Sticks(), sticks);
        EXPECT_LT(glm::distance(stick->JoystickBase->Object()->Get<RectTransform>()->AnchoredPosition(), base), 0.01f);
        InputFeed::TouchUp(1);
        RunFrames(2);
        EXPECT_EQ(Sticks(), "0.00 0.00");
    }
    EXPECT_EQ(stick->Stick->Object()->Get<RectTransform>()->AnchoredPosition(), Vec2(200));
}

TEST_F(PlayersHands, ADragFarUpLocksAutoRun) {
    const Ref<SimpleLockJoystick> stick = PutStick();
    // 140 pixels up are too few and 160 are enough. The lock only closes when the finger lifts;
    // until then the icon and the highlight announce it.
    Drag({300, 200}, {300, 340});
    EXPECT_EQ(Sticks(), "0.00 0.00") << "not far enough";
    Drag({300, 200}, {300, 360}, false);
    EXPECT_TRUE(stick->HighlightLock && stick->LockIcon->Object()->IsActive());
    InputFeed::TouchUp(1);
    RunFrames(2);
    EXPECT_EQ(Sticks(), "0.00 1.00 boost");
    EXPECT_FALSE(stick->LockIcon->Object()->IsActive());

    Drag({300, 300}, {325, 300}, false);
    EXPECT_EQ(Sticks(), "0.50 0.00") << "a touch frees it and is a drag of its own";
    InputFeed::TouchUp(1);
    RunFrames(1);
    stick->SetLockEnabled(false);
    Drag({300, 200}, {300, 360});
    EXPECT_EQ(Sticks(), "0.00 0.00");
    stick->SetLockEnabled(true);

    // Each lambda has a type of its own. The plus turns them into the same plain function pointer,
    // so that one braced list can hold them.
    for (void (*const free)(InputManager&, SimpleLockJoystick&) :
         {+[](InputManager&, SimpleLockJoystick& s) { s.SetLockEnabled(false); },
          +[](InputManager& h, SimpleLockJoystick&) { h.SetDisableTurbo(true); },
          +[](InputManager&, SimpleLockJoystick& s) { s.SetEnabled(false); }}) {
        Drag({300, 200}, {300, 360});
        // Without a lock to begin with, the zero below would prove nothing, hence the ASSERT.
        ASSERT_EQ(Sticks(), "0.00 1.00 boost");
        free(*Hands, *stick);
        RunFrames(1);
        EXPECT_EQ(Sticks(), "0.00 0.00");
        // All three ways are undone after each pass, whichever was used, or the next drag could
        // not lock.
        stick->SetLockEnabled(true);
        stick->SetEnabled(true);
        Hands->EnableAllInputs();
    }
}

TEST_F(PlayersHands, AutoRunHasAKeyAndAPadButton) {
    const Ref<SimpleLockJoystick> stick = PutStick();
    const auto tap = [](Control control) {
        // Press and release arrive before the same frame, so a tap shorter than a frame must still
        // count. By the time the stick is read the key is up, and what remains is the lock alone.
        InputFeed::Set(control, 1);
        InputFeed::Set(control, 0);
        RunFrames(3);
    };
    for (const Control control : {Control::C, Control::PadLeftStick}) {
        tap(control);
        EXPECT_EQ(Sticks(), "0.00 1.00 boost");
        tap(Control::A);
        EXPECT_EQ(Sticks(), "0.00 1.00 boost") << "he can be steered";
        tap(control);
        EXPECT_EQ(Sticks(), "0.00 0.00");
        tap(control);
        tap(Control::S);
        EXPECT_EQ(Sticks(), "0.00 0.00") << "pulling back frees it";
    }
    Hands->SetDisableLStick(true);
    tap(Control::C);
    EXPECT_FALSE(stick->isLocked);
}
