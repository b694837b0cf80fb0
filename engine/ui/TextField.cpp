/*
 * Lets the player edit a text, in one field at a time, which Editing holds for all of them. Edit
 * and StopEditing switch the input's writing mode along with it. Typing and deleting go through
 * Replace and Set, which raises OnChanged if the text differs. Places are counted in letters, not
 * bytes. Show brings label, placeholder and caret in line, in every late frame too.
 */
#include "engine/ui/TextField.h"

#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/ui/text/ShapedText.h"

namespace engine {
namespace {

constexpr float BlinkTime = 0.53f;
Ref<TextField> Editing;

}  // namespace

TextField* TextField::Edited() { return Editing.Raw(); }

void TextField::OnStarted() {
    Selectable::OnStarted();
    if (Label) Label->SetReadsTags(false);
    Show();
}

void TextField::OnDisabled() {
    // A field that goes away while it is edited would otherwise leave the input in writing mode.
    StopEditing();
    Selectable::OnDisabled();
}

// ---- the text ----

void TextField::SetSilently(std::string text) {
    _text = std::move(text);
    // The new text may be shorter than the caret's old place, so it is clamped again, after the
    // text is in.
    SetCaretPlace(_caret);
    Show();
}

void TextField::Set(std::string text) {
    if (text == _text) return;
    SetSilently(std::move(text));
    OnChanged(_text);
}

void TextField::SetCaretPlace(int letters) {
    _caret = std::clamp(letters, 0, int(LetterStarts(_text).size()));
    // Starts the blinking over, so the caret shows right after it moved.
    _blink = 0;
}

/// Letters `begin` to `end`, as people count them.
void TextField::Replace(int begin, int end, std::string_view by) {
    std::vector<int> starts = LetterStarts(_text);
    const int count = int(starts.size());
    // The text's end as one more start, so that `end` may equal `count`. "añb" has the starts 0,
    // 1, 3 and then 4; replacing letters 1 to 2 by nothing cuts bytes 1 and 2.
    starts.push_back(int(_text.size()));
    begin = std::clamp(begin, 0, count);
    end = std::clamp(end, begin, count);
    std::string text = _text.substr(0, size_t(starts[size_t(begin)]));
    text += by;
    // Counted in the joined text, since an inserted mark may merge with the letter before it.
    const int caret = int(LetterStarts(text).size());
    text += _text.substr(size_t(starts[size_t(end)]));
    // Too long an insertion is dropped whole: with four of five letters used, two more change
    // nothing. Deleting passes even when the text is over the limit.
    if (MostLetters > 0 && !by.empty() && int(LetterStarts(text).size()) > MostLetters) return;
    // Before Set, so that handlers of OnChanged find the caret in its new place.
    _caret = caret;
    _blink = 0;
    Set(std::move(text));
}

void TextField::Type(std::string_view text) {
    std::string visible;
    // Drops control characters, line breaks among them. Bytes from 128 on pass, so UTF-8 letters
    // stay whole.
    for (const char letter : text)
        if (uint8_t(letter) >= ' ' && letter != 127) visible += letter;
    if (!visible.empty()) Replace(_caret, _caret, visible);
}

void TextField::Press(Control key) {
    const int count = int(LetterStarts(_text).size());
    switch (key) {
        case Control::Left: SetCaretPlace(_caret - 1); break;
        case Control::Right: SetCaretPlace(_caret + 1); break;
        case Control::Home: SetCaretPlace(0); break;
        case Control::End: SetCaretPlace(count); break;
        case Control::Backspace:
            if (_caret > 0) Replace(_caret - 1, _caret, {});
            break;
        // At the end of the text the range is empty, and Set sees no change.
        case Control::Delete: Replace(_caret, _caret + 1, {}); break;
        case Control::Enter:
        case Control::PadEnter:
            // Editing ends first, so a handler may start it in another field without having it
            // stopped afterwards.
            StopEditing();
            OnSubmitted(_text);
            break;
        case Control::Escape: StopEditing(); break;
        default: break;
    }
}

// ---- editing ----

void TextField::Edit() {
    if (!IsInteractable() || IsEditing()) return;
    // The other field has to stop first, since that turns writing mode off, and the line below
    // turns it on again.
    if (Editing) Editing->StopEditing();
    Editing = this;
    Input::SetWriting(true);
    SetCaretPlace(int(LetterStarts(_text).size()));
}

void TextField::StopEditing() {
    // Keeps a field that isn't being edited from ending the writing of another, as when it is
    // disabled.
    if (!IsEditing()) return;
    Editing = nullptr;
    Input::SetWriting(false);
}

void TextField::OnPointerClick(const PointerEvent& event) {
    Edit();
    // Edit refuses a field that isn't interactable. Otherwise it has put the caret at the end, and
    // the click now moves it.
    if (!IsEditing() || !Label) return;
    const Ref<RectTransform> rect = Label->Object()->Get<RectTransform>();
    SetCaretPlace(Label->LetterAt(rect->FromScreen(event.Position).x));
}

void TextField::OnLateFrame() {
    Selectable::OnLateFrame();
    _blink += Time::UnscaledDelta();
    Show();
}

void TextField::Show() {
    if (Label) Label->Set(_text);
    if (Placeholder) Placeholder->SetEnabled(_text.empty());
    if (!Caret) return;
    // Shown for the first 0.53 s of every 1.06: on at 0.3, off at 0.6, on again at 1.1.
    Caret->SetEnabled(IsEditing() && std::fmod(_blink, 2 * BlinkTime) < BlinkTime);
    if (!IsEditing() || !Label) return;
    const Ref<RectTransform> caret = Caret->Object()->Get<RectTransform>(),
                             label = Label->Object()->Get<RectTransform>();
    // CaretAt counts from the label's pivot, the caret's position from the label's middle: in an
    // area from 0 to 200 a place at 30 becomes -70.
    caret->SetAnchoredPosition({Label->CaretAt(_caret) - label->Area().Center().x, caret->AnchoredPosition().y});
}

}  // namespace engine
