#pragma once
// A canvas lies over the window and shows all graphics at and below its object.
#include "engine/ui/RectTransform.h"

#include <span>

namespace engine {

/// Screens are canvases of their own for their order alone: what lies in one canvas costs the same in several. One
/// that hangs below another is a layer of its own, and pointers find things in the same order.
///
/// The topmost one fills the window, and its object's scale is the scale factor: what shrinks or turns hangs below it.
class Canvas : public Component {
public:
    Vec2 LeastSize{1600, 1080};  ///< Canvas units that the window always shows; the scale factor follows from them.
    int Order = 0;               ///< Higher ones lie over lower ones, wherever they stand in the scene.
    bool HasOwnOrder = true;     ///< False: below another canvas it lies where it stands in the tree.

    /// Letters and icons in it take another colour exactly where this box lies: it moves from choice to choice behind
    /// them.
    struct Highlight {
        Rect Area;       ///< Window pixels. Empty: there is none.
        float Lean = 0;  ///< How far right its sides go for each step up.
        Color Letters = Black;
    };
    Highlight Marked;

    float ScaleFactor() const;  ///< Pixels for each canvas unit.
    Ref<Canvas> Root();         ///< The topmost canvas above it, or itself.
    bool IsRoot() { return Root().Raw() == this; }

    /// Lays out what changed, in all canvases, now. Cheap when nothing did.
    static void UpdateAll();
    static std::span<Canvas* const> All();  ///< That are on.

private:
    void OnEnabled() override;
    void OnDisabled() override;
    void Fit(Vec2 window);
};

/// Holds for everything at and below its object. The three are independent.
class CanvasGroup : public Component {
public:
    float Alpha = 1;
    bool Interactable = true;    ///< False: buttons show and stop pointers, but do nothing.
    bool BlocksPointers = true;  ///< False: pointers reach what lies behind.
};

/// Nothing at or below its object shows or is touched outside of its rectangle, nor outside of masks further up.
class Mask : public Component {
public:
    float Lean = 0;  ///< How far right its sides go for each step up.
};

}  // namespace engine
