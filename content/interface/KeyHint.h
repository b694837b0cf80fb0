#pragma once
#include "content/interface/Panel.h"
#include "engine/input/Input.h"

namespace content {

/// Shows what to press for a named input on the device that was used last: a key, a mouse button, or the place of a
/// gamepad's button. By touch it shows nothing and takes no room.
class KeyHint : public engine::Component {
public:
    engine::Name Input;

    static engine::Ref<KeyHint> Put(const Panel& panel, const Spot& spot, engine::Name input);
    /// Words in which names in braces stand for keys: "Hold {Boost}." becomes "Hold F.", with what marks a key around
    /// it. By touch they name the buttons on the screen.
    static std::string Named(std::string words, std::string_view before = "", std::string_view after = "");

private:
    void OnEnabled() override { Show(); }
    void OnLateFrame() override;
    void Show();

    engine::Ref<engine::SceneObject> _plate, _icon, _pad;
    engine::Device _device{};
    engine::PadLabels _labels{};
};

}  // namespace content
