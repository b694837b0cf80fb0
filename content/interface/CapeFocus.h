#pragma once
#include "engine/ui/Graphic.h"
#include "engine/ui/RectTransform.h"

namespace content {

/// The cape behind what is selected: one piece of cloth for the whole interface, which flies from choice to choice.
/// Letters turn dark exactly where it lies.
///
/// Each screen has one of these behind its plates; the cape shows in the innermost that holds the selected element.
/// If none is selected that can be reached, the one before it is, or the first of the screen.
class CapeFocus : public engine::Graphic {
public:
    /// A place that isn't the selected element's: a prize that is being drawn, the bar of a screen without choices.
    /// None: it follows the selection again.
    static void HoldAt(engine::Ref<engine::RectTransform> place);
    /// Where the next flight begins, in window pixels: the hero's shoulders, when it leaves them.
    static void ComeFrom(const engine::Rect& place);
    /// Where it goes when what is selected is gone, as if it had been there before.
    static void ComeBackTo(const engine::Ref<engine::SceneObject>& element);
    /// Who comes back finds the first line chosen, not the one where he was.
    static void Forget();

    void Paint(engine::Painter& painter, engine::Vec2 size) override;

private:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnLateFrame() override;
    static CapeFocus* GroundOf(const engine::SceneObject& element);
};

/// On an element whose place for the cape isn't its rectangle.
class CapeSeat : public engine::Component {
public:
    /// How far it reaches beyond the element, in canvas units.
    float Left = 0, Right = 0, Above = 0, Below = 0;
    bool FromWindowEdge = false;            ///< It comes from the window's left edge: lines of menus.
    engine::Ref<engine::RectTransform> Of;  ///< Whose rectangle counts instead of the element's: its words.
    float Wind = 0.5f;                      ///< How fast folds and hem move: 1 under lines, 0.5 under small things.
};

}  // namespace content
