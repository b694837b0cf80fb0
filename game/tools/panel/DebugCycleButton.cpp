/*
 * Ties a button to a list of labelled actions and goes round them, one for each press. Initialize
 * must come first and find a text, for AddAction refuses until then. A press runs the current
 * action, shows its label after the prefix, and moves on to the next.
 */
#include "game/tools/panel/DebugCycleButton.h"

#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"

namespace game {

static constexpr std::string_view Separator = " <color=yellow>";  // the label stands out

void DebugCycleButton::Initialize(Ref<Button> button, std::string_view initialText, std::string prefix) {
    _button = button;
    _text = button->Object()->FirstInChildren<Text>(true);
    // Leaves before the click is subscribed, so Show is never called by a press without a text.
    if (!_text) return Log::Error("a button of the debug panel has no text: ", *button);
    _prefix = std::move(prefix);
    Show(initialText);
    button->OnClick.Add(this, &DebugCycleButton::Press);
    _isInitialised = true;
}

void DebugCycleButton::AddAction(std::string actionName, std::function<void()> action) {
    if (!_isInitialised) return Log::Error("a button without text can't do \"", actionName, "\"");
    // Both lists grow together, since one index serves them both.
    _labels.push_back(std::move(actionName));
    _actions.push_back(std::move(action));
}

void DebugCycleButton::Cleanup() {
    if (_button) _button->OnClick.Remove(this, &DebugCycleButton::Press);
}

void DebugCycleButton::Press() {
    if (_actions.empty()) return;
    const auto now = size_t(_current);
    // An empty action is skipped, but its label is still shown and its turn passes.
    if (_actions[now]) _actions[now]();
    Show(_labels[now]);
    // With three actions the index goes 0, 1, 2 and back to 0. The check for an empty list above
    // also keeps this from dividing by zero.
    _current = (_current + 1) % int(_actions.size());
}

void DebugCycleButton::Show(std::string_view label) { _text->Set(Concat(_prefix, Separator, label)); }

}  // namespace game
