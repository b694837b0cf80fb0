#pragma once
// What the canvases show in this frame: for drawing, and for pointers, which so find everything where it is seen.
#include "engine/ui/Canvas.h"
#include "engine/ui/Painter.h"

namespace engine {

class ShownInterface {
public:
    /// Something that stops pointers.
    struct Element {
        Ref<RectTransform> Rect;
        CanvasView View;
        Vec2 Size;

        bool Holds(Vec2 pixel) const;
    };

    /// Layout, then every graphic once.
    static void Gather();
    static uint32_t Gathered() { return _gathered; }  ///< How often.
    static void Draw();

    /// Topmost first. Ends when `visit` returns true.
    template <class Visit>
    static void Under(Vec2 pixel, Visit visit) {
        for (size_t l = _order.size(); l-- > 0;) {
            const std::vector<Element>& elements = _layers[_order[l]].Elements;
            for (size_t i = elements.size(); i-- > 0;)
                if (elements[i].Holds(pixel) && visit(elements[i])) return;
        }
    }

    struct Counts {
        int Shapes = 0, Draws = 0;
    };
    static Counts Shown();

private:
    struct Layer {
        Canvas* Root;
        CanvasView View;  ///< That holds where it hangs.
        bool BlocksPointers;
        int Order;
        Canvas::Highlight Marked;
        Painter::Layer Shapes;
        std::vector<Element> Elements;
    };
    static size_t Open(Canvas& canvas, const CanvasView& view, bool blocksPointers);
    static void Visit(SceneObject& object, CanvasView view, bool blocksPointers, size_t layer);

    static inline std::vector<Layer> _layers;  // those behind `_used` keep their memory
    static inline size_t _used = 0;
    static inline uint32_t _gathered = 0;
    static inline std::vector<size_t> _order;  // lowest first
    static inline Painter _painter;
};

}  // namespace engine
