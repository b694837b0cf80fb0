// Lower right: what the hero can do. By touch these are buttons, else they tell what to press and go when the player
// knows.
#include "game/foundation/Controls.h"

#include "content/interface/Icons.h"
#include "content/interface/KeyHint.h"
#include "content/interface/TwoPlaces.h"
#include "content/interface/hud/Hud.h"
#include "content/texts/Texts.h"
#include "engine/core/Time.h"
#include "engine/platform/Preferences.h"
#include "engine/render/Material.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Painter.h"
#include "game/foundation/control/InputManager.h"
#include "game/foundation/control/JoysticBaseShader.h"
#include "game/foundation/control/ScreenButton.h"
#include "game/foundation/control/SimpleLockJoystick.h"
#include "game/hero/VyrnController.h"
#include "game/hud/ButtonMaterials.h"
#include "game/hud/GameplayHUD.h"
#include "game/language/LocalizedText.h"
#include "game/population/CityAliveManager.h"
#include "game/races/TraversalChallengeManager.h"
#include "game/session/catalogue/VyrnProjectile.h"
#include "game/session/catalogue/VyrnResource.h"

#include <algorithm>
#include <optional>
#include <vector>

namespace content {

using namespace engine;
namespace Controls = game::Controls;

static constexpr const char* FlownKey = "_Flown";
bool HasFlown() { return Preferences::Int(FlownKey) != 0; }

namespace {

// ---- buttons ----

constexpr Vec2 KeyRow{320, 52};
constexpr float KeyStep = 58;  // from one row to the next

/// A leaning row by keys, a disc with a rim by touch, and whatever lies between the two while it changes. It lights up
/// while it is pressed, on whatever device.
class ButtonShape : public Plate {
public:
    Name Input;
    Ref<Text> Words;  ///< What it does. Discs have no room for them.

private:
    void Paint(Painter& painter, Vec2 size) override {
        constexpr float RowAspect = KeyRow.x / KeyRow.y, Rim = 5, LightSpeed = 8;
        const float round = Clamp01((RowAspect - size.x / size.y) / (RowAspect - 1));
        Lean = Slope * (1 - round);
        Radius = round * size.y / 2;
        Line = round * Rim;
        if (Words) Words->Color.a = 1 - Clamp01(2 * round);
        FillAmount = MoveTowards(FillAmount, engine::Input::IsHeld(Input) ? 1 : 0, Time::UnscaledDelta() * LightSpeed);
        Plate::Paint(painter, size);
    }
};

struct Action {
    const char *Name, *Input, *Icon, *Words;
    int Row;            ///< By keys, from below. The lowest is that of flight.
    float X, Y, Width;  ///< By touch, from the lower right.
};
// clang-format off
constexpr Action Actions[] = {
    {"Powers", Controls::HeroMenu, "powers", "hud/powers", 5, 86, 420, 112},
    {"Punch",  Controls::Attack,   "fist",   "hud/punch",  4, 56, 48, 196},
    {"Turbo",  Controls::Turbo,    "turbo",  "skill/turbo", 4, 56, 48, 196},
    {"Beam",   Controls::Laser,    "laser",  "power/beam", 3, 272, 54, 136},
    {"Lift",   Controls::Lift,     "lift",   "hud/lift",   2, 232, 208, 136},
    {"Hover",  Controls::Hover,    "hover",  "hud/hover",  1, 76, 264, 136},
};
// clang-format on

void StandAt(const Panel& part, const Spot& forKeys, const Spot& forTouch) {
    const Ref<TwoPlaces> places = part.Add<TwoPlaces>();
    places->ForKeys = forKeys;
    places->ForTouch = forTouch;
}

Spot RowSpot(float row) {
    const float above = row * KeyStep;
    return {BR, 48 + above * Slope, 36 + above, KeyRow.x, KeyRow.y};
}

Ref<Text> PutKeyAndWords(const Panel& row, Name input, const char* words) {
    KeyHint::Put(row.Group("Hint", {L, 10, 0, 96, KeyRow.y}), {C, 0, 0, Fit, 40}, input);
    return row.Text("Words", {L, 112, 0, 148, KeyRow.y}, Say(words), type::Small);
}

void PutAction(const Panel& group, const Action& action, const std::shared_ptr<Material>& material) {
    const Panel button = group.Group(action.Name, {});
    StandAt(button, RowSpot(float(action.Row)), {BR, action.X, action.Y, action.Width, action.Width});
    const Ref<ButtonShape> shape = button.Add<ButtonShape>();
    shape->Input = action.Input;
    shape->Color = Ink;
    shape->FillAmount = 0;
    shape->Material = material;
    shape->StopsPointers = true;
    button.Add<game::ScreenButton>()->Input = action.Input;

    const Ref<Image> icon = button.Icon("Icon", {}, action.Icon);
    StandAt(Panel(Ref<SceneObject>(icon->Object())), {R, 20, 0, 36, 36}, {C, 0, 0, action.Width / 2, action.Width / 2});
    shape->Words = PutKeyAndWords(button, action.Input, action.Words);
}

// ---- what they mean just now ----

enum class InHands : uint8_t { Nothing, Vehicle, Somebody, Saved, Snatched };
InHands WhatHeHolds() {
    const Ref<game::VyrnState> hero = game::VyrnState::TryGetInstance();
    if (!hero || !hero->isLiftingSomething() || hero->isInteractionClipAbs) return InHands::Nothing;
    if (hero->CurrentLiftingVehicle()) return InHands::Vehicle;
    if (hero->isDoingAction && hero->isBothArmsNull) return InHands::Nothing;  // they only walk up to each other
    if (hero->isFlyGrab) return InHands::Snatched;
    return hero->vyrn->Lifting.MayKill() ? InHands::Somebody : InHands::Saved;
}

/// In flight that would change with every roof.
bool MaySetDown() {
    const Ref<game::VyrnController> hero = game::VyrnController::Instance();
    return hero->state->state != game::VyrnState::State::Flight && hero->Lifting.MayLetGo();
}

/// With full hands, other keys do other things, or nothing.
class WordsForHands : public Component {
public:
    Ref<game::LocalizedText> Lift, Attack, Beam;
    Ref<Image> Fist;  ///< By touch it is all that tells.

private:
    void OnLateFrame() override {
        const InHands now = WhatHeHolds();
        if (std::exchange(_shown, now) != now) ShowWords();
        if (now == InHands::Saved) Offer(*Lift, MaySetDown());
        if (now != InHands::Nothing) Offer(*Beam, false);  // the HUD offers all again after a countdown
    }
    void ShowWords() {
        const bool isFree = _shown == InHands::Nothing;
        const bool mustStop = _shown == InHands::Snatched;
        Lift->SetSentence(Say(isFree ? "hud/lift" : mustStop ? "hud/let-go/stop" : "hud/let-go"));
        Attack->SetSentence(Say(isFree ? "hud/punch" : _shown == InHands::Vehicle ? "hud/throw" : "hud/kill"));
        const game::InputManager& input = *game::InputManager::Input();
        Offer(*Lift, input.LiftAvailable());
        Offer(*Beam, input.LaserAvailable());
        Offer(*Attack, _shown < InHands::Saved);
        const bool isDeadly = _shown == InHands::Somebody;
        Attack->Object()->Get<Text>()->Color = isDeadly ? Deadly : Glove;
        Fist->Sprite = Icons::Get(isDeadly ? "skull" : "fist");
        Fist->Color = isDeadly ? Deadly : Glove;
    }
    /// The whole row, key and all.
    static void Offer(const game::LocalizedText& words, bool offered) {
        words.Object()->Parent()->GetOrAdd<CanvasGroup>()->Alpha = offered ? 1 : 0;
    }
    static constexpr engine::Color Deadly = engine::Color::Hex(0xFF5A58);
    InHands _shown = InHands::Nothing;
};

/// The key that lifts him off the ground lets him down again; but not inside a house, where he always floats.
class WordsForHeight : public Component {
public:
    Ref<game::LocalizedText> Hover;
    Ref<SceneObject> Icon;  ///< Points there.
    Ref<CanvasGroup> Line;  ///< Of both.

private:
    void OnLateFrame() override {
        const Ref<game::VyrnState> hero = game::VyrnState::TryGetInstance();
        const bool isUp = hero && hero->state != game::VyrnState::State::Locomotion;
        Line->Alpha = hero && hero->isInsideBuilding() ? 0 : 1;
        if (std::exchange(_isUp, isUp) == isUp) return;
        Hover->SetSentence(Say(isUp ? "hud/down" : "hud/hover"));
        Icon->SetLocalScale(Vec3(1, isUp ? -1 : 1, 1));
    }
    bool _isUp = false;
};

/// The key of his beam may blow wind, or worse.
class WordsForPower : public Component {
public:
    Ref<game::LocalizedText> Beam;

private:
    void OnLateFrame() override {
        const Ref<game::VyrnController> hero = game::VyrnController::Instance();
        const auto& chosen = hero ? hero->Laser.ActiveProjectile : nullptr;
        if (!chosen || std::exchange(_shown, chosen) == chosen) return;
        const bool isBeam = chosen == game::VyrnResource::Data()->Projectiles.front();
        Beam->SetSentence(isBeam ? Say("power/beam") : chosen->Name);
    }
    std::shared_ptr<game::VyrnProjectile> _shown;
};

bool IsDead() {
    const Ref<game::VyrnState> hero = game::VyrnState::TryGetInstance();
    return hero && hero->IsDead();
}

/// Who plays with keys knows them after a while. They come back when one of them means something else; that in flight
/// one is quick instead of striking, he has learnt after some flights.
class HintsRest : public Component {
public:
    Ref<game::GameplayHUD> Hud;
    Ref<Image> Beam;

private:
    void OnLateFrame() override {
        constexpr float AtFirst = 10, Again = 4, FadeSpeed = 3;            // seconds; per second
        constexpr int Learnt = 6;                                          // times up and down
        if (!ComesWithPlay::IsPlayed()) return;                            // nobody has seen them yet
        const bool isHeld = game::InputManager::Input()->DisableInputs();  // before a race, say: no key does anything
        const Shown now{Hud->CurrentATButtonState, Beam->Sprite.get(), Input::LastDevice(), WhatHeHolds()};
        if (_shown != now) {
            const bool isKnown = _shown && now.Device == _shown->Device;
            const bool isOnlyFlight = isKnown && now.Beam == _shown->Beam && now.Held == _shown->Held;
            if (!isOnlyFlight || ++_flights <= Learnt) _left = std::max(_left, isKnown ? Again : AtFirst);
            _shown = now;
        }
        if (now.Held != InHands::Snatched && !isHeld) _left -= Time::Delta();            // he may not have meant to
        if (now.Held == InHands::Saved && MaySetDown()) _left = std::max(_left, Again);  // where he brings them
        const Ref<CanvasGroup> group = Object()->Get<CanvasGroup>();
        const float goal = !IsDead() && !isHeld && (Input::ByTouch() || _left > 0) ? 1 : 0;
        if (group->Alpha != goal) group->Alpha = MoveTowards(group->Alpha, goal, Time::UnscaledDelta() * FadeSpeed);
    }

    struct Shown {
        int AttackOrTurbo;
        const Sprite* Beam;
        engine::Device Device;
        InHands Held;
        bool operator==(const Shown&) const = default;
    };
    std::optional<Shown> _shown;
    float _left = 0;  // seconds of play
    int _flights = 0;
};

bool MayFly() { return game::InputManager::Input()->BoostAvailable(); }

/// How one flies. It comes with the other hints, and the first time it stays until he has done it. By touch the stick
/// has a sign of its own for it.
class HowToFly : public Component {
public:
    Ref<CanvasGroup> Others;

private:
    void OnLateFrame() override {
        constexpr float LongEnough = 1.5f, FadeSpeed = 3;  // seconds in flight; per second
        const Ref<game::VyrnState> hero = game::VyrnState::TryGetInstance();
        if (hero && hero->state == game::VyrnState::State::Flight) _flown += Time::Delta();
        if (_flown > LongEnough && !_isKnown) {
            _isKnown = true;
            Preferences::Set(FlownKey, 1);
        }
        const Ref<CanvasGroup> group = Object()->Get<CanvasGroup>();
        const float goal = Input::ByTouch() || !MayFly() || IsDead() ? 0 : _isKnown ? Others->Alpha : 1;
        if (group->Alpha != goal) group->Alpha = MoveTowards(group->Alpha, goal, Time::UnscaledDelta() * FadeSpeed);
    }
    float _flown = 0;  // seconds
    bool _isKnown = HasFlown();
};

void PutHowToFly(const Panel& column, const Panel& hints) {
    const Panel row(column.Plate("Fly", RowSpot(0), Ink)->Object());
    PutKeyAndWords(row, Controls::Boost, "hud/fly")->Color = Gold;
    row.Icon("Icon", {R, 20, 0, 36, 36}, "sign", Gold);
    row.Add<CanvasGroup>();
    row.Add<HowToFly>()->Others = hints.Object()->Get<CanvasGroup>();
}

/// Who runs into people learns how one walks among them, until he has done it. Sticks walk when they are pushed less.
class HowToWalk : public Component {
public:
    Ref<CanvasGroup> Others;

private:
    void OnLateFrame() override {
        constexpr float Shows = 7, LongEnough = 1.5f, FadeSpeed = 3;  // seconds, seconds, per second
        const Ref<game::VyrnController> hero = game::VyrnController::Instance();
        const bool isOnFoot = hero && hero->state->state == game::VyrnState::State::Locomotion;
        const bool isTold = _left > 0 && isOnFoot && !_isKnown && Input::LastDevice() == Device::Keys && !IsDead();
        const Ref<CanvasGroup> group = Object()->Get<CanvasGroup>();
        const float row = Others->Alpha > 0 ? AboveOthers : 1;  // it makes way before they show
        if (_row != row) {
            _row = group->Alpha > 0 ? MoveTowards(_row, row, RowsPerSecond * Time::UnscaledDelta()) : row;
            Object()->Get<RectTransform>()->SetPlace(RowSpot(_row).ToPlace());
        }
        group->Alpha = MoveTowards(group->Alpha, isTold ? 1 : 0, Time::UnscaledDelta() * FadeSpeed);
        if (_isKnown) return;
        _left = RunsIntoSomebody() ? Shows : _left - Time::Delta();
        if (Input::IsHeld(Name(Controls::Walk))) _walked += Time::Delta();
        if (_walked < LongEnough) return;
        _isKnown = true;
        Preferences::Set(WalkedKey, 1);
    }
    static bool RunsIntoSomebody() {
        constexpr float Runs = 8, Touches = 1.3f;  // m/s, metres
        const Ref<game::VyrnController> hero = game::VyrnController::Instance();
        const Ref<game::CityAliveManager> city = game::CityAliveManager::Instance();
        if (!hero || !city || !hero->state->isGrounded || hero->state->state != game::VyrnState::State::Locomotion)
            return false;
        const Ref<SceneObject> nearest = city->PedestrianSpawner.GetNearestSpawn();
        return nearest && glm::length(hero->CapsuleController->Velocity()) > Runs &&
               Distance(nearest->Position() + Up * 0.9f, hero->Object()->Position()) < Touches;
    }

    static constexpr const char* WalkedKey = "_Walked";
    static constexpr float AboveOthers = 6, RowsPerSecond = 25;
    float _left = 0, _walked = 0;  // seconds
    float _row = 1;
    bool _isKnown = Preferences::Int(WalkedKey) != 0;
};

void PutHowToWalk(const Panel& column, const Panel& hints) {
    const Panel row(column.Plate("Walk", RowSpot(1), Ink)->Object());
    PutKeyAndWords(row, Controls::Walk, "hud/walk")->Color = Gold;
    row.Icon("Icon", {R, 20, 0, 36, 36}, "run", Gold);
    row.Add<CanvasGroup>()->Alpha = 0;
    row.Add<HowToWalk>()->Others = hints.Object()->Get<CanvasGroup>();
}

/// Thumbs lie there before it comes: on the stick in a film or a countdown, on the fist as he takes off and it becomes
/// turbo. It holds them once it is shown.
class TakesThumbs : public Component {
public:
    Ref<RectTransform> Place;  ///< Where they were put down. Who began elsewhere looks around.

private:
    void OnEnabled() override {
        _early.clear();
        for (const Touch& touch : Input::Touches()) Notice(touch);
    }
    void OnLateFrame() override {
        const std::span<const Touch> touches = Input::Touches();
        for (const Touch& touch : touches)
            if (touch.Phase == TouchPhase::Began && !EventSystem::IsTaken(touch.Finger)) Notice(touch);
        std::erase_if(_early, [&](int finger) {
            const auto touch = std::ranges::find(touches, finger, &Touch::Finger);
            return touch == touches.end() || touch->Phase == TouchPhase::Ended || Takes(*touch);
        });
    }

    void Notice(const Touch& touch) {
        const auto from = EventSystem::PressedAt(touch.Finger);
        if (from && Place && Place->Contains(*from)) _early.push_back(touch.Finger);
    }
    bool Takes(const Touch& touch) const {
        static std::vector<Ref<RectTransform>> under;  // keeps its memory
        EventSystem::Under(touch.Position, under);
        if (under.empty() || under[0]->Object() != Object()) return false;  // not shown yet
        EventSystem::PointerDown(touch.Finger, touch.Position);
        return true;
    }

    std::vector<int> _early;
};

/// Before a race and in it the thumb waits where turbo will be. Until he flies that is the fist, and who draws back for
/// a blow doesn't take off.
class FistWaits : public Component {
    void OnFrame() override {
        const Ref<game::VyrnState> hero = game::VyrnState::TryGetInstance();
        const bool isReady =
            hero && hero->state != game::VyrnState::State::Flight && !hero->isLiftingSomething();  // or he throws
        const bool waits = isReady && Input::ByTouch() && game::TraversalChallengeManager::IsRunning();
        if (std::exchange(_waits, waits) != waits) game::InputManager::Input()->SetDisableAttack(waits, this);
    }
    bool _waits = false;
};

// ---- the stick ----

constexpr float StickRange = 88, LockAbove = 190;

/// Only fingers need to see it.
class StickForFingers : public Component {
    void OnLateFrame() override {
        if (_isShown == Input::ByTouch()) return;
        _isShown = Input::ByTouch();
        Object()->Get<game::SimpleLockJoystick>()->Hide(!_isShown);
        Object()->Find("Ground")->SetActive(_isShown);
    }
    bool _isShown = true;
};

/// Stands above the place where the finger was put down.
class AboveStick : public Component {
public:
    Ref<RectTransform> Base;

private:
    void OnEnabled() override {
        if (Base) Object()->Get<RectTransform>()->SetAnchoredPosition(Base->AnchoredPosition() + Vec2(0, LockAbove));
    }
};

/// The thumb lies as far from the corner in every window.
void PutUnderThumb(const Ref<SceneObject>& part, float above = 0) {
    constexpr Vec2 Thumb{238, 222};
    const Ref<RectTransform> rect = part->Get<RectTransform>();
    RectTransform::Place place = rect->GetPlace();
    place.AnchorMin = place.AnchorMax = {0, 0};
    place.Position = Thumb + Vec2(0, above);
    rect->SetPlace(place);
}

/// Above the thumb an arrow shows the way to where it may let go. While he goes on by himself, only the thumb's disc is
/// left, with his sign: who touches it has him in hand again.
void PutLockSigns(game::JoysticBaseShader& look, const Ring& ground, const Image& thumb, const Ref<Image>& lock) {
    look.LockImage = lock;
    look.LockColor = Gold;
    look.UnlockColor = Glove;
    const Panel way = Panel(Ref<SceneObject>(ground.Object())).Group("Way", {T, 0, 20, 30, 30});
    way.Icon("Arrow", {}, "arrow", Glove.WithAlpha(0.7f));
    look.LockedGroup = way.Add<CanvasGroup>();
    const Panel goesOn = Panel(Ref<SceneObject>(thumb.Object())).Group("Goes on", {C, 0, 0, 72, 72});
    goesOn.Icon("Run", {}, "run", Ink);
    look.UnlockedGroup = goesOn.Add<CanvasGroup>();
}

void PutStick(const Panel& group, game::GameplayHUD& hud) {
    constexpr float Height = 540;
    const Panel ground = group.Group("Stick", {});
    ground.Rect()->SetPlace({{0, 0}, {0.5f, 0}, {0, 0}, {0, 0}, {0, Height}});  // the other half turns the view
    ground.Object()->SetActive(false);                                          // until the stick knows its parts
    const Ref<Image> area = ground.Add<Image>();
    area->Color = Transparent;
    area->StopsPointers = true;

    const auto stick = ground.Add<game::SimpleLockJoystick>();
    stick->MovementRange = StickRange;
    // The stick moves one that nobody sees, and what shows glides after it.
    const Spot place{C, 0, 0, 300, 300};
    const Ref<Image> base = ground.Group("Base", place).Add<Image>();
    base->Color = Transparent;
    stick->JoystickBase = base;
    const Ref<Ring> shown = ground.Ring("Ground", place, Ring::Disc);
    shown->Material = Painter::MaterialOf("StickBase");
    const auto look = ground.Add<game::JoysticBaseShader>();
    look->JoystickBase = shown->Object()->Get<RectTransform>();
    look->BaseSmooth = 16;
    look->StickSmooth = 16;
    stick->JoystickBaseShader = look;
    stick->Stick = ground.Ring("Thumb", {C, 0, 0, 124, 124}, Ring::Disc, Glove.WithAlpha(0.9f));
    const Ref<Image> lock = ground.Icon("Run", {C, 0, 0, 52, 52}, "run", Glove, 3);
    PutLockSigns(*look, *shown, *stick->Stick, lock);
    for (const char* part : {"Base", "Ground", "Thumb"}) PutUnderThumb(ground.Object()->Find(part));
    PutUnderThumb(Ref<SceneObject>(lock->Object()), LockAbove);
    lock->Object()->Add<AboveStick>()->Base = base->Object()->Get<RectTransform>();
    stick->LockIcon = lock->Object()->Get<RectTransform>();
    stick->LockHoverColor = Gold;
    ground.Add<StickForFingers>();
    ground.Add<TakesThumbs>()->Place = ground.Rect();
    ground.Object()->SetActive(true);
    hud.Joystick = stick;
}

/// The player's size for buttons moves them apart, too: all grow together from the lower right corner, up to the map.
class FitsBelowMap : public Component {
    void OnLateFrame() override {
        constexpr float Rows = 36 + 6 * KeyStep, Discs = 540, MapAndStars = 360;
        SceneObject& around = *Object()->Parent();
        const float room = around.Get<RectTransform>()->Size().y - MapAndStars;
        const float most = room / (Input::ByTouch() ? Discs : Rows);
        const float fits = std::min(1.f, most / Object()->LocalScale().x);
        if (around.LocalScale().x != fits) around.SetLocalScale(fits);
    }
};

/// All of the window, but it grows from the lower right corner.
Panel PutCorner(const Panel& panel, const char* name) {
    const Panel corner = panel.Group(name, {});
    corner.Rect()->SetPlace({{0, 0}, {1, 1}, {1, 0}, {0, 0}, {0, 0}});
    return corner;
}

}  // namespace

void PutControls(const Panel& layer, game::GameplayHUD& hud) {
    const Panel group = layer.Group("Hands", {});
    hud.GameplayGroup = group.Add<CanvasGroup>();
    PutStick(group, hud);

    const Panel column = PutCorner(PutCorner(group, "Corner"), "Buttons");
    hud.BottomControls = {column.Add<CanvasGroup>()};
    const Panel hints = column.Group("Hints", {});
    hints.Add<CanvasGroup>();
    PutHowToFly(column, hints);
    PutHowToWalk(column, hints);
    const std::shared_ptr<Material> material = Material::Create(game::ButtonMaterials::Shader);
    column.Add<FitsBelowMap>();
    hud.SizeControlButtons = {column.Object()};
    for (const Action& action : Actions) PutAction(hints, action, material);

    const auto button = [&](const char* name) { return hints.Object()->Find(name); };
    hud.VyrnButton = button("Powers")->Add<CanvasGroup>();
    hud.LaserButton = button("Beam")->Add<CanvasGroup>();
    hud.TelekinisisButton = button("Lift")->Add<CanvasGroup>();
    hud.AttackButton = button("Punch");
    hud.TurboButton = button("Turbo");
    hud.TurboButton->Add<TakesThumbs>()->Place = hud.AttackButton->Get<RectTransform>();
    hints.Add<FistWaits>();
    hud.ProjectileButton = button("Beam");

    const auto words = hints.Add<WordsForHands>();
    words->Lift = hud.TelekinisisButton->Object()->FirstInChildren<game::LocalizedText>(true);
    words->Attack = hud.AttackButton->FirstInChildren<game::LocalizedText>(true);
    words->Beam = hud.ProjectileButton->FirstInChildren<game::LocalizedText>(true);
    words->Fist = hud.AttackButton->Find("Icon")->Get<Image>();

    const auto height = hints.Add<WordsForHeight>();
    height->Hover = button("Hover")->FirstInChildren<game::LocalizedText>(true);
    height->Icon = button("Hover")->Find("Icon");
    height->Line = height->Hover->Object()->Parent()->GetOrAdd<CanvasGroup>();
    hints.Add<WordsForPower>()->Beam = hud.ProjectileButton->FirstInChildren<game::LocalizedText>(true);

    const auto rest = hints.Add<HintsRest>();
    rest->Hud = &hud;
    rest->Beam = hud.ProjectileButton->Children()[0]->Get<Image>();
}

}  // namespace content
