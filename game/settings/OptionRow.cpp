/*
 * Ties one option to the scene objects of its row. Bind finds the label and the control and hooks
 * up their events; from then on a click, a step or a slider's move changes the option, shows the
 * new value and tells the owner through OnChanged. Refresh goes the other way, from the option to
 * the row, and Refreshing keeps that from coming back as a change by the player.
 */
#include "game/settings/OptionRow.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "game/language/LocalizedText.h"
#include "game/settings/ChoiceButton.h"
#include "game/settings/UITextWriter.h"

namespace game {

/// What shows the words of a part of the row.
static Ref<Component> FindText(const SceneObject& part) {
    // A LocalizedText wins over a plain Text, wherever in the part it is. Without either the
    // result is null.
    const SceneObject& first = part.Children().empty() ? part : *part.Children()[0];
    if (const Ref<LocalizedText> found = first.Get<LocalizedText>()) return found;
    if (const Ref<LocalizedText> found = part.FirstInChildren<LocalizedText>(true)) return found;
    return part.FirstInChildren<Text>(true);
}

void OptionRow::Bind(Ref<GO_Option> option, Ref<SceneObject> root, Delegate<void(OptionRow&)> onSelected,
                     Delegate<void(OptionRow&)> onChanged) {
    Option = option;
    Root = root;
    OnSelected = std::move(onSelected);
    OnChanged = std::move(onChanged);

    const auto parts = Root->Children();
    // The first child is the label and the second the control. A row with a single child can be
    // selected but has no value to change.
    if (parts.size() > 0) {
        RowButton = Root->Get<Button>();
        LabelText = FindText(*parts[0]);
    }
    if (parts.size() > 1) {
        Slider = parts[1]->Get<engine::Slider>();
        // A slider rules out the button, so a row never has both.
        if (!Slider) ValueButton = parts[1]->Get<Button>();
        ValueText = FindText(*parts[1]);
    }

    if (RowButton) RowButton->OnClick.Add(this, &OptionRow::Select);
    EventSystem::OnSelected.Add(this, &OptionRow::FollowSelection);
    if (ValueButton) ValueButton->OnClick.Add(this, &OptionRow::ChangeValue);
    if (const Ref<ChoiceButton> both = ValueButton ? ValueButton->Object()->Get<ChoiceButton>() : nullptr)
        both->OnStep.Add(this, &OptionRow::Step);
    if (Slider) {
        // The range is set before the listener is added, and under Refreshing, so that a value
        // moved by it isn't stored as the player's.
        Refreshing = true;
        Slider->SetRange(Option->Min, Option->Max);
        Refreshing = false;
        Slider->OnChanged.Add(this, &OptionRow::TakeSliderValue);
    }
    Refresh();
}

void OptionRow::Refresh() {
    if (!Option || !Root) return;
    UITextWriter::Set(LabelText, Option->Label(), Option->Key);
    Refreshing = true;
    // TakeSliderValue returns at once while Refreshing is set, so this doesn't write the slider's
    // value back into the option.
    if (Slider && !Approximately(Slider->Value(), Option->Value)) Slider->SetValue(Option->Value);
    Refreshing = false;
    ShowValue();
}

void OptionRow::ShowValue() {
    // The option decides here, not whether the row has found a slider.
    if (Option->isSlider())
        UITextWriter::SetRaw(ValueText, Option->GetValueText());
    else
        UITextWriter::Set(ValueText, Option->GetValueSentence(), Option->GetValueText());
}

void OptionRow::ValueChangedExternally() {
    Refresh();
    if (OnChanged) OnChanged(*this);
}

// ---- what the player does ----

void OptionRow::Select() {
    if (OnSelected) OnSelected(*this);
}

void OptionRow::FollowSelection() {
    const Ref<SceneObject> selected = EventSystem::Selected();
    // Each bound row hears of every selection, and only the one that holds the selected object
    // answers.
    if (selected && Root && selected->IsBelow(*Root)) Select();
}

void OptionRow::ChangeValue() {
    // A picker changes the value in its own time and reports back through ValueChangedExternally,
    // so no step is taken here.
    if (Option->Picker) return Option->Picker(*Option, {this, &OptionRow::ValueChangedExternally});
    Step(1);
}

void OptionRow::Step(int direction) {
    Option->Cycle(direction, true);
    ValueChangedExternally();
}

void OptionRow::TakeSliderValue(float value) {
    if (Refreshing) return;
    Option->SetValue(value, true, true);
    // Only the text is renewed; Refresh could set the slider while the player is still moving it.
    ShowValue();
    if (OnChanged) OnChanged(*this);
}

}  // namespace game
