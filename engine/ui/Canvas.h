#pragma once
// A canvas lies over the window and shows all graphics below its object.
#include "engine/ui/RectTransform.h"

#include <span>

namespace engine {

class Painter;

/// Screens are canvases of their own only for their order: what lies in one canvas costs the same in several.
/// Below another canvas it is a layer with its own order, and pointers find it in that order, too.
class Canvas : public Component {
public:
    Vec2 LeastSize{1600, 1080};         ///< Canvas units that the window always shows; its scale factor follows from them.
    int Order = 0;                      ///< Higher ones lie over lower ones, wherever they stand in the scene.
    bool HasOwnOrder = true;            ///< False: below another canvas it lies where it stands in the tree.

    float ScaleFactor() const;          ///< Pixels for each canvas unit.
    Ref<Canvas> Root();                 ///< The topmost canvas above it, or itself.

    /// Letters and icons in it turn to another colour exactly where this box lies, as long as it is set: what moves from
    /// choice to choice behind them.
    struct Highlight {
        Rect Area;                      ///< Window pixels. Empty: none.
        float Lean = 0;                 ///< Of its sides: how far right they go for each step up.
        Color Letters = Black;
    };
    Highlight Marked;

    /// Lays out what changed, in all canvases, now. Cheap when nothing did.
    static void UpdateAll();
    static std::span<Canvas* const> All();

private:
    void OnEnabled() override;
    void OnDisabled() override;
};

/// Holds for everything at and below its object. The three are independent.
class CanvasGroup : public Component {
public:
    float Alpha = 1;
    bool Interactable = true;           ///< False: buttons show and stop pointers, but do nothing.
    bool BlocksPointers = true;         ///< False: pointers reach what lies behind.
    bool IgnoresGroupsAbove = false;
};

/// Nothing below its object shows or is touched outside of its rectangle, nor outside of masks further up.
class Mask : public Component {
public:
    float Lean = 0;                     ///< Of its sides: how far right they go for each step up.
};

}  // namespace engine
