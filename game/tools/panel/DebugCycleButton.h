#pragma once
#include "engine/core/Ref.h"
#include "game/Game.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
class Button;
class Text;
}  // namespace engine

namespace game {

/// A button of the debug panel: each press does the next thing of its list, and shows what that was.
class DebugCycleButton : public Referable {
public:
    void Initialize(Ref<Button> button, std::string_view initialText, std::string prefix);
    void AddAction(std::string actionName, std::function<void()> action);
    void Cleanup();  ///< It answers no more presses.

private:
    void Press();
    void Show(std::string_view label);

    Ref<Text> _text;
    Ref<Button> _button;
    std::vector<std::function<void()>> _actions;
    std::vector<std::string> _labels;
    int _current = 0;
    bool _isInitialised = false;
    std::string _prefix;
};

}  // namespace game
