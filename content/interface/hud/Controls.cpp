// Lower right: what the hero can do. By touch these are buttons, else they tell what to press and go when the player
// knows.
#include "game/foundation/Controls.h"

#include "content/interface/KeyHint.h"
#include "content/interface/TwoPlaces.h"
#include "content/interface/hud/Hud.h"
#include "engine/core/Time.h"
#include "engine/render/Material.h"
#include "engine/ui/Canvas.h"
#include "game/foundation/control/ScreenButton.h"
#include "game/foundation/control/SimpleLockJoystick.h"
#include "game/hud/ButtonMaterials.h"
#include "game/hud/GameplayHUD.h"

namespace content {

using namespace engine;
namespace Controls = game::Controls;

namespace {

// ---- buttons ----

constexpr Vec2 KeyRow{166, 60};

/// A leaning row by keys, a disc with a rim by touch, and whatever lies between the two while it changes. It lights up
/// while it is pressed, on whatever device.
class ButtonShape : public Plate {
public:
    Name Input;

private:
    void Paint(Painter& painter, Vec2 size) override {
        constexpr float RowAspect = KeyRow.x / KeyRow.y, Rim = 5, LightSpeed = 8;
        const float round = Clamp01((RowAspect - size.x / size.y) / (RowAspect - 1));
        Lean = Slope * (1 - round);
        Radius = round * size.y / 2;
        Line = round * Rim;
        FillAmount = MoveTowards(FillAmount, engine::Input::IsHeld(Input) ? 1 : 0, Time::UnscaledDelta() * LightSpeed);
        Plate::Paint(painter, size);
    }
};

struct Action {
    const char *Name, *Input, *Icon;
    int Row;            ///< By keys, from above.
    float X, Y, Width;  ///< By touch, from the lower right.
};
constexpr Action Actions[] = {
    {"Powers", Controls::HeroMenu, "powers", 0, 86, 420, 112}, {"Punch", Controls::Attack, "fist", 1, 56, 48, 196},
    {"Turbo", Controls::Turbo, "turbo", 1, 56, 48, 196},       {"Beam", Controls::Laser, "laser", 2, 272, 54, 136},
    {"Lift", Controls::Lift, "lift", 3, 232, 208, 136},        {"Hover", Controls::Hover, "hover", 4, 76, 264, 136},
};

void StandAt(const Panel& part, const Spot& forKeys, const Spot& forTouch) {
    const Ref<TwoPlaces> places = part.Add<TwoPlaces>();
    places->ForKeys = forKeys;
    places->ForTouch = forTouch;
}

Ref<SceneObject> PutAction(const Panel& group, const Action& action, const std::shared_ptr<Material>& material) {
    const float above = float(4 - action.Row);
    const Panel button = group.Group(action.Name, {});
    StandAt(button, {BR, 48 + above * 68 * Slope, 36 + above * 68, KeyRow.x, KeyRow.y},
            {BR, action.X, action.Y, action.Width, action.Width});
    const Ref<ButtonShape> shape = button.Add<ButtonShape>();
    shape->Input = action.Input;
    shape->Color = Ink;
    shape->FillAmount = 0;
    shape->Material = material;
    shape->StopsPointers = true;
    button.Add<game::ScreenButton>()->Input = action.Input;

    const Ref<Image> icon = button.Icon("Icon", {}, action.Icon);
    StandAt(Panel(Ref<SceneObject>(icon->Object())), {R, 20, 0, 36, 36}, {C, 0, 0, action.Width / 2, action.Width / 2});
    KeyHint::Put(button.Group("Hint", {L, 10, 0, 96, 60}), {C, 0, 0, Fit, 44}, action.Input);
    return button.Object();
}

/// Who plays with keys knows them after a while. They come back when one of them means something else.
class HintsRest : public Component {
public:
    Ref<game::GameplayHUD> Hud;
    Ref<Image> Beam;

private:
    void OnLateFrame() override {
        constexpr float AtFirst = 10, Again = 4, FadeSpeed = 3;  // seconds; per second
        const Shown now{Hud->CurrentATButtonState, Beam->Sprite.get(), Input::LastDevice()};
        if (now != _shown) {
            const bool isKnown = now.Device == _shown.Device;
            _until = std::max(_until, Time::UnscaledNow() + (isKnown ? Again : AtFirst));
            _shown = now;
        }
        const Ref<CanvasGroup> group = Object()->Get<CanvasGroup>();
        const float goal = Input::ByTouch() || Time::UnscaledNow() < _until ? 1 : 0;
        if (group->Alpha != goal) group->Alpha = MoveTowards(group->Alpha, goal, Time::UnscaledDelta() * FadeSpeed);
    }

    struct Shown {
        int AttackOrTurbo = -2;
        const Sprite* Beam = nullptr;
        engine::Device Device{};
        bool operator==(const Shown&) const = default;
    };
    Shown _shown;
    double _until = 0;
};

// ---- the stick ----

constexpr float StickRange = 88, LockAbove = 190;

/// Only fingers need to see it.
class StickForFingers : public Component {
    void OnLateFrame() override {
        if (_isShown == Input::ByTouch()) return;
        _isShown = Input::ByTouch();
        Object()->Get<game::SimpleLockJoystick>()->Hide(!_isShown);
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

void PutStick(const Panel& group, game::GameplayHUD& hud) {
    const Panel ground = group.Group("Stick", {BL, 0, 0, 800, 540});
    ground.Object()->SetActive(false);  // until the stick knows its parts
    const Ref<Image> area = ground.Add<Image>();
    area->Color = Transparent;
    area->StopsPointers = true;

    const auto stick = ground.Add<game::SimpleLockJoystick>();
    stick->MovementRange = StickRange;
    const Ref<Ring> base = ground.Ring("Base", {C, -162, 48, 300, 300}, Ring::Disc, Ink.WithAlpha(0.34f));
    Panel(Ref<SceneObject>(base->Object())).Ring("Rim", {}, 5, Glove.WithAlpha(0.45f));
    stick->JoystickBase = base;
    stick->Stick = ground.Ring("Thumb", {C, -162, 48, 124, 124}, Ring::Disc, Glove.WithAlpha(0.9f));
    const Ref<Image> lock = ground.Icon("Run", {C, -162, 48 - LockAbove, 52, 52}, "run", Glove, 3);
    lock->Object()->Add<AboveStick>()->Base = base->Object()->Get<RectTransform>();
    stick->LockIcon = lock->Object()->Get<RectTransform>();
    stick->LockHoverColor = Gold;
    ground.Add<StickForFingers>();
    ground.Object()->SetActive(true);
    hud.Joystick = stick;
}

}  // namespace

void PutControls(const Panel& layer, game::GameplayHUD& hud) {
    const Panel group = layer.Group("Hands", {});
    hud.GameplayGroup = group.Add<CanvasGroup>();
    PutStick(group, hud);

    const Panel column = group.Group("Buttons", {});
    hud.BottomControls = {column.Add<CanvasGroup>()};
    const Panel hints = column.Group("Hints", {});
    hints.Add<CanvasGroup>();
    const std::shared_ptr<Material> material = Material::Create(game::ButtonMaterials::Shader);
    for (const Action& action : Actions) hud.SizeControlButtons.push_back(PutAction(hints, action, material));

    const auto button = [&](const char* name) { return hints.Object()->Find(name); };
    hud.VyrnButton = button("Powers")->Add<CanvasGroup>();
    hud.LaserButton = button("Beam")->Add<CanvasGroup>();
    hud.TelekinisisButton = button("Lift")->Add<CanvasGroup>();
    hud.AttackButton = button("Punch");
    hud.TurboButton = button("Turbo");
    hud.ProjectileButton = button("Beam");

    const auto rest = hints.Add<HintsRest>();
    rest->Hud = &hud;
    rest->Beam = hud.ProjectileButton->Children()[0]->Get<Image>();
}

}  // namespace content
