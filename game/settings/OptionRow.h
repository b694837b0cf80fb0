#pragma once
#include "engine/scene/Component.h"
#include "game/settings/GO_Option.h"

namespace engine {
class Button;
class Slider;
}  // namespace engine

namespace game {

/// Joins an option to the elements that show it. The first child of its root holds the name, the second the value: a
/// slider or a button.
class OptionRow : public Referable {
public:
    Ref<GO_Option> Option;
    Ref<SceneObject> Root;
    Ref<Button> RowButton;  ///< On the root; may be missing, like all that follow.
    Ref<Component> LabelText, ValueText;
    Ref<Button> ValueButton;
    Ref<engine::Slider> Slider;
    Delegate<void(OptionRow&)> OnSelected;  ///< By a click on the row, by pointing or by keys.
    Delegate<void(OptionRow&)> OnChanged;   ///< By the player.

    void Bind(Ref<GO_Option> option, Ref<SceneObject> root, Delegate<void(OptionRow&)> onSelected,
              Delegate<void(OptionRow&)> onChanged);
    void Refresh();                 ///< Shows what the option holds now.
    void ValueChangedExternally();  ///< The player has changed it elsewhere.

private:
    void Select();
    void FollowSelection();
    void ChangeValue();
    void Step(int direction);
    void TakeSliderValue(float value);
    void ShowValue();

    bool Refreshing = false;  // the slider follows the option and not the other way
};

}  // namespace game
