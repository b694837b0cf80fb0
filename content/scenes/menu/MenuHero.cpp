/*
 * Moves the hero behind the menu: he turns to the player, sends his cape to the first line,
 * blinks, and takes off when loading begins. OnFrame reads the manager's screen and starts the
 * routines, guarded by flags so that they don't start again in each frame. The turn is kept as a
 * share from 0 to 1, which OnFrame applies to the whole body and Look to neck and head. Time is
 * unscaled throughout, so a paused game clock doesn't stop him.
 */
#include "content/scenes/menu/MenuHero.h"

#include "content/figures/FigureModel.h"
#include "content/hero/clips/HeroClips.h"
#include "content/interface/CapeFocus.h"
#include "engine/animation/BodyGoals.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "game/hero/suits/SuitEquip.h"
#include "game/menus/LoadingScreenManager.h"
#include "game/menus/MainMenuManager.h"

namespace content {

using namespace engine;
using game::MenuScreen;

constexpr float TurnSeconds = 0.9f, TurnsBy = -152;  // degrees, over his left shoulder
constexpr float HeadTurn = 38;                       // he goes on looking at the city

void MenuHero::OnStarted() {
    // Kept as the base of the turn, since OnFrame sets the whole angle anew and adds nothing to
    // the last one.
    _yaw = Object()->EulerAngles().y;
    Body->OnGoals.Add(this, &MenuHero::Look);
}

void MenuHero::OnFrame() {
    const Ref<game::MainMenuManager> menu = game::MainMenuManager::Instance();
    const MenuScreen screen = menu->CurrentScreen();
    const bool greets = screen != MenuScreen::TouchToStart && screen != MenuScreen::InitialSetup;
    _greets = greets;
    // It arrives together with the words that it lies behind.
    if (!greets)
        _hasSentCape = false;
    else if (menu->MainMenuCanvas->Alpha > 0 && !std::exchange(_hasSentCape, true))
        SendCape();
    const Ref<game::LoadingScreenManager> loading = game::LoadingScreenManager::Instance();
    // The flag is set only once loading has begun, and nothing sets it back: he takes off a single
    // time, and turns away again as he does.
    if (loading && loading->IsLoading() && !std::exchange(_leaves, true)) StartRoutine(TakeOff());
    // At 60 frames a second a step is about 0.0185, so the turn takes 54 frames. Halfway he stands
    // 76 degrees from where he began.
    _turned = MoveTowards(_turned, _greets && !_leaves ? 1 : 0, Time::UnscaledDelta() / TurnSeconds);
    Object()->SetEulerAngles({0, _yaw + TurnsBy * SmoothStep(0, 1, _turned), 0});
    Blink();
}

void MenuHero::Look(BodyGoals& goals) {
    const float turn = HeadTurn * SmoothStep(0, 1, _turned);
    goals.Turn(HumanBone::Neck, FromEuler(0, turn * 0.4f, 0));
    goals.Turn(HumanBone::Head, FromEuler(0, turn * 0.6f, 0));
}

/// It leaves his shoulders where they are on the screen.
void MenuHero::SendCape() {
    const Ref<Camera> camera = Camera::Main();
    constexpr Vec3 Corners[] = {{-0.35f, 1.5f, -0.1f}, {0.35f, 1.5f, -0.1f}, {-0.5f, 0.4f, -0.4f}, {0.5f, 0.4f, -0.4f}};
    // Begins inside out, so that the first corner replaces both ends.
    Rect place{Vec2(1e9f), Vec2(-1e9f)};
    for (const Vec3& corner : Corners) {
        const Vec2 seen = camera->WorldToScreen(Object()->ToWorld(corner));
        place = {glm::min(place.Min, seen), glm::max(place.Max, seen)};
    }
    CapeFocus::ComeFrom(place);
    StartRoutine(HoldCape());
}

/// It waits where the first line will appear.
Routine MenuHero::HoldCape() {
    CapeFocus::HoldAt(FirstLine->Object()->Get<RectTransform>());
    // Lets the cape go however the routine ends.
    const Finally letGo([] { CapeFocus::HoldAt(nullptr); });
    const Ref<CanvasGroup> lines = FirstLine->Object()->InParents<CanvasGroup>();
    const auto isElsewhere = [] { return game::MainMenuManager::Instance()->CurrentScreen() != MenuScreen::MainMenu; };
    co_await Until([lines, isElsewhere] { return lines->BlocksPointers || isElsewhere(); });
    // Either reason may have ended the wait. On another screen the selection isn't touched.
    if (!isElsewhere()) EventSystem::Select(FirstLine->Object());
}

void MenuHero::Blink() {
    constexpr float Every = 3.4f, Lasts = 0.07f;
    // The lids are shut at 0.07 seconds into each round of 3.4 and open again at 0.14; at 0.035
    // the weight is 50.
    const float closed = std::max(0.f, 1 - std::abs(std::fmod(float(Time::UnscaledNow()), Every) - Lasts) / Lasts);
    for (const FaceShape eye : {FaceShape::BlinkLeft, FaceShape::BlinkRight})
        Suits->EquippedFace()->SetBlendWeight(int(eye), 100 * closed);
}

Routine MenuHero::TakeOff() {
    enum AnimatorLayer { Base, Air };
    Body->SetLayerWeight(Air, 1);
    Body->Play("LandBoost", Air);
    co_await RealSeconds(hero::CrouchLeaps + 0.25);
    Body->Set("Flight", 1);
    constexpr float Acceleration = 45;
    Vec3 velocity = Object()->Rotation() * Vec3(0, 14, 4);
    for (;;) {
        co_await NextFrame();
        const float delta = Time::UnscaledDelta();
        // The push counts in his own directions. After one second he rises at 8 and flies forward
        // at 49.
        velocity += Object()->Rotation() * Vec3(0, -6, Acceleration) * delta;
        Object()->Translate(velocity * delta);
    }
}

}  // namespace content
