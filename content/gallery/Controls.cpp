// Shows what each input reads, for trying out scripts and gamepads: `./play --headless --scene Controls --script FILE`
// writes it to state.jsonl.
#include "game/foundation/Controls.h"
#include "content/gallery/Gallery.h"
#include "engine/core/Routine.h"
#include "engine/platform/Watch.h"

namespace content {

namespace {

class ShownControls : public engine::Component {
    void OnEnabled() override {
        engine::Input::SetInPlay(true);
        for (const engine::Binding& binding : game::Controls::Table())
            engine::Watch::Add(std::string(binding.Input), this,
                               [name = engine::Name(binding.Input)] { return engine::Input::Axis(name); });
        engine::Watch::Add("touches", this, [] { return engine::Input::Touches().size(); });
        engine::Watch::Add("looked", this, [this] { return _looked; });
        engine::Watch::Add("pressed last", this, [this] { return std::string(_pressedLast); });
    }
    void OnFrame() override {
        _looked += engine::Vec2(engine::Input::Axis(game::Controls::LookX), engine::Input::Axis(game::Controls::LookY));
        for (const engine::Binding& binding : game::Controls::Table())
            if (engine::Input::WasPressed(binding.Input)) _pressedLast = binding.Input;
    }

    engine::Vec2 _looked{0};
    std::string_view _pressedLast;
};

engine::Routine Build() {
    engine::NewObject("controls")->Add<ShownControls>();
    co_return;
}

const GalleryScene Added{"Controls", Build};

}  // namespace

}  // namespace content
