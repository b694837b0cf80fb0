#pragma once
#include "engine/input/Control.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"

#include <string>

namespace engine {

/// One line that the player types. A click or confirming begins it; Enter, Escape or a press elsewhere ends it.
class TextField : public Selectable, public ClickHandler {
public:
    Ref<Text> Label;           ///< Shows what was typed.
    Ref<Graphic> Placeholder;  ///< Shows while nothing is there.
    Ref<Graphic> Caret;        ///< Hangs below the label.
    int MostLetters = 0;       ///< 0: any number.

    Event<std::string> OnChanged;    ///< After each change, by the player or by code.
    Event<std::string> OnSubmitted;  ///< Enter was pressed.

    const std::string& Get() const { return _text; }
    void Set(std::string text);
    void SetSilently(std::string text);  ///< Without the event.

    int CaretPlace() const { return _caret; }  ///< Letters in front of it, as people count them.
    void SetCaretPlace(int letters);

    void Edit();
    void StopEditing();
    bool IsEditing() const { return Edited() == this; }
    static TextField* Edited();  ///< The one that the keyboard writes into.

    void Type(std::string_view text);
    void Press(Control key);

    void OnConfirm() override { Edit(); }

private:
    void OnStarted() override;
    void OnDisabled() override;
    void OnLateFrame() override;
    void OnPointerClick(const PointerEvent& event) override;
    void Replace(int begin, int end, std::string_view by);
    void Show();

    std::string _text;
    int _caret = 0;
    float _blink = 0;  // real seconds since the caret moved
};

}  // namespace engine
