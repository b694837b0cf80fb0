// Shows what each input reads, for trying out scripts and gamepads: `./play --headless --scene Controls --script FILE`
// writes it to state.jsonl.
#include "content/gallery/Gallery.h"
#include "engine/core/Routine.h"
#include "engine/platform/Watch.h"
#include "game/foundation/Controls.h"

namespace content {

namespace {

class ShownControls : public engine::Component {
    void OnEnabled() override {
        engine::Input::SetInPlay(true);
        for (const engine::Binding& binding : game::Controls::Table())
            engine::Watch::Add(std::string(binding.Input), this, [name = engine::Name(binding.Input)] {
                return engine::Input::Axis(name);
            });
        engine::Watch::Add("touches", this, [] { return engine::Input::Touches().size(); });
    }
};

engine::Routine Build() {
    engine::NewObject("controls")->Add<ShownControls>();
    co_return;
}

const GalleryScene Added{"Controls", Build};

}  // namespace

}  // namespace content
