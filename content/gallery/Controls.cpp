// Shows what the hero hears from the player, whatever he plays with: sticks, buttons, punches. `./play --scene Controls
// --script FILE` plays a script to it; without a window all of it stands in state.jsonl.
#include "game/foundation/Controls.h"
#include "content/gallery/Gallery.h"
#include "content/interface/Pieces.h"
#include "engine/core/Routine.h"
#include "engine/core/Text.h"
#include "engine/platform/Watch.h"
#include "game/foundation/control/InputManager.h"
#include "game/foundation/control/SimpleLockJoystick.h"

namespace content {

using namespace engine;
using game::InputManager;
namespace Controls = game::Controls;

namespace {

constexpr size_t Kept = 16;  // codes of punches, the latest

class ShownControls : public Component {
public:
    Ref<Text> Sticks, Buttons, Punches;

private:
    void OnEnabled() override {
        InputManager::Input()->PlayFor(this);
        for (const Binding& binding : Controls::Table())
            Watch::Add(std::string(binding.Input), this, [name = Name(binding.Input)] { return Input::Axis(name); });
        Watch::Add("touches", this, [] { return Input::Touches().size(); });
        Watch::Add("looked", this, [this] { return _looked; });
        Watch::Add("pressed last", this, [this] { return std::string(_pressedLast); });
        Watch::Add("punches", this, [this] { return _punches; });
    }

    void OnFrame() override {
        const Ref<InputManager> hands = InputManager::Input();
        const Vec2 stick = hands->LStick();
        _looked += hands->RStick();
        Sticks->Set(Concat("moves ", ToText(stick.x, 2), "  ", ToText(stick.y, 2), "\nlooked ", ToText(_looked.x, 1),
                           "  ", ToText(_looked.y, 1)));

        std::string held;
        for (const Binding& binding : Controls::Table()) {
            if (Input::WasPressed(binding.Input)) _pressedLast = binding.Input;
            if (Input::IsHeld(binding.Input)) held += Concat(binding.Input, "  ");
        }
        Buttons->Set(held);

        // A hold tells the same in every frame; once is enough.
        const char code = char('0' + hands->Attack());
        if (_punches.empty() ? code == '0' : code == _punches.back()) return;
        _punches += code;
        if (_punches.size() > Kept) _punches.erase(0, 1);
        Punches->Set(_punches);
    }

    Vec2 _looked{0};
    std::string_view _pressedLast;
    std::string _punches;
};

/// What moves stands by its middle, so that it comes to the thumb.
void PutStick(const Panel& screen) {
    const Panel ground = screen.Group("Ground", {BL, 0, 0, 800, 540});
    ground.Object()->SetActive(false);  // until the stick knows its parts
    const Ref<Image> area = ground.Add<Image>();
    area->Color = Transparent;
    area->StopsPointers = true;
    const Ref<game::SimpleLockJoystick> stick = ground.Add<game::SimpleLockJoystick>();
    stick->JoystickBase = ground.Ring("Base", {C, -160, 50, 200, 200}, 8, Glove.WithAlpha(0.5f));
    stick->Stick = ground.Ring("Stick", {C, -160, 50, 100, 100}, Ring::Disc);
    stick->LockIcon = ground.Icon("Lock", {C, -160, -160, 60, 60}, "run")->Object()->Get<RectTransform>();
    ground.Object()->SetActive(true);
}

Routine Build() {
    const Panel screen = Panel::Screen("Controls", 0);
    screen.Plate("Back", {}, PlateLook{.Color = Slate, .Lean = 0});
    const Ref<ShownControls> controls = screen.Add<ShownControls>();
    controls->Sticks = screen.Text("Sticks", {TL, 80, 60, 900, 160}, "", type::Heading, {.Lines = 2});
    controls->Buttons = screen.Text("Buttons", {TL, 80, 250, 1400, 60}, "", type::Label, {.Color = Gold});
    controls->Punches = screen.Text("Punches", {TL, 80, 330, 1400, 80}, "", type::Heading, {.Color = Magenta});
    PutStick(screen);
    co_return;
}

const GalleryScene Added{"Controls", Build};

}  // namespace

}  // namespace content
