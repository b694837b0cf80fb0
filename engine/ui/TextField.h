#pragma once
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"

#include <string>

namespace engine {

/// One line that the player types. A click or confirming begins it, leaving or Enter ends it.
class TextField : public Selectable, public ClickHandler {
public:
    Ref<Text> Label;                    ///< Shows what was typed.
    Ref<Text> Placeholder;              ///< Shows while nothing is there.
    Ref<Graphic> Caret;
    int MostLetters = 0;                ///< 0: any number.

    Event<std::string> OnChanged;       ///< After each change, by the player or by code.
    Event<std::string> OnSubmitted;     ///< Enter.

    const std::string& Get() const { return _text; }
    void Set(std::string text);
    void SetSilently(std::string text); ///< Without the event.

    int CaretPlace() const { return _caret; }       ///< Letters in front of it, as people count them.
    void SetCaretPlace(int letters);

    bool IsEditing() const { return _editing; }
    void Edit();
    void StopEditing();

    void OnConfirm() override { Edit(); }

    // What keys do; the event system calls them for the field that is being edited.
    void Type(std::string_view text);
    enum class Key { Left, Right, Home, End, Backspace, Delete, Enter, Escape };
    void Press(Key key);

private:
    void OnDisabled() override;
    void OnLateFrame() override;
    void OnPointerClick(const PointerEvent& event) override;

    std::string _text;
    int _caret = 0;
    bool _editing = false;
};

}  // namespace engine
