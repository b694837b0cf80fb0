/*
 * Walks the canvases once per Gather and keeps what they show as layers, each with painted shapes
 * and with the elements that stop pointers. Draw goes through the layers from the lowest to the
 * topmost, and Under goes through the same ones backwards, so a pointer meets what is seen on top.
 * Both use the state that the last Gather left and need it to have run. Layers are reused from one
 * Gather to the next, and `_used` says how many count.
 */
#include "engine/ui/ShownInterface.h"

#include "engine/core/Guard.h"
#include "engine/core/Time.h"
#include "engine/platform/Display.h"
#include "engine/render/Drawing.h"
#include "engine/render/Rendering.h"
#include "engine/ui/Graphic.h"

#include <algorithm>
#include <numeric>

namespace engine {

bool ShownInterface::Element::Holds(Vec2 pixel) const {
    // The point is taken into the rectangle's own coordinates, so turned ones work too. They start
    // at its centre, hence the doubling: with a size of 100 by 40 the point (50, 20) lies just on
    // the corner and still counts.
    if (!Rect || !View.MaskShows(pixel)) return false;
    const Vec2 at = glm::abs(View.FromWindow(pixel)) * 2.f;
    return at.x <= Size.x && at.y <= Size.y;
}

// ---- gathering ----

namespace {

/// The rectangle's own view in that of what holds it. In the world a unit is a pixel, so the object's matrix says it
/// all.
CanvasView ViewOf(const RectTransform& rect, CanvasView view) {
    // The first two columns are the axes, the fourth is the position. Center is first the object's
    // position and then moves to the middle of its rectangle, which differs when the pivot isn't
    // in the middle. Masks and alpha stay as the holder handed them down.
    const Mat4& toWorld = rect.Object()->ToWorldMatrix();
    view.Right = Vec2(toWorld[0]);
    view.Up = Vec2(toWorld[1]);
    view.Center = Vec2(toWorld[3]);
    view.Center = view.ToWindow(rect.Area().Center());
    return view;
}

/// Masks within masks: upright ones and leaning ones are each a plain box, the latter in the coordinates (x - lean ·
/// y, y).
void Narrow(CanvasView& view, const Mask& mask, Vec2 size) {
    // Half the upright box around the rectangle, even when it is turned: 100 by 40 turned by a
    // quarter gives (20, 50).
    const Vec2 half = (glm::abs(view.Right) * size.x + glm::abs(view.Up) * size.y) * 0.5f;
    view.Masked = true;
    // Taking the larger minimum and the smaller maximum means that a mask can narrow what the
    // outer ones left but not widen it.
    view.Mask.Min.y = std::max(view.Mask.Min.y, view.Center.y - half.y);
    view.Mask.Max.y = std::min(view.Mask.Max.y, view.Center.y + half.y);
    if (mask.Lean == 0) {
        view.Mask.Min.x = std::max(view.Mask.Min.x, view.Center.x - half.x);
        view.Mask.Max.x = std::min(view.Mask.Max.x, view.Center.x + half.x);
    } else {
        // The centre in leaning coordinates: x 300 and y 100 with a lean of 0.2 become 280.
        const float center = view.Center.x - mask.Lean * view.Center.y;
        view.Slant = {std::max(view.Slant.x, center - half.x), std::min(view.Slant.y, center + half.x), mask.Lean};
    }
}

}  // namespace

size_t ShownInterface::Open(Canvas& canvas, const CanvasView& view, bool blocksPointers) {
    // This may move all layers in memory, so no reference to one may be kept across a call. Reused
    // ones are emptied by hand below, which leaves their memory in place.
    if (_used == _layers.size()) _layers.emplace_back();
    Layer& layer = _layers[_used];
    layer.Root = &canvas;
    layer.View = view;
    layer.BlocksPointers = blocksPointers;
    layer.Order = canvas.Order;
    layer.Shapes.Used = 0;
    layer.Elements.clear();
    return _used++;
}

void ShownInterface::Gather() {
    Canvas::UpdateAll();
    ++_gathered;
    _used = 0;
    _painter.Begin(Vec2(Display::Size));
    for (Canvas* canvas : Canvas::All())
        if (canvas->IsRoot()) Open(*canvas, {}, true);
    // By index, and with `_used` read anew each time, since Visit may open more: two roots, one of
    // which holds a canvas with its own order, make three rounds.
    for (size_t i = 0; i < _used; ++i) {  // grows by the canvases below these
        Visit(*_layers[i].Root->Object(), _layers[i].View, _layers[i].BlocksPointers, i);
        _layers[i].Marked = _layers[i].Root->Marked;  // a graphic may move it while it is painted
    }
    _order.resize(_used);
    std::iota(_order.begin(), _order.end(), size_t(0));
    // Layers of equal order stay as they were opened, so canvases found on the way come over the
    // roots: orders 0, 5, 0 give the indices 0, 2, 1.
    std::ranges::sort(_order, {}, [](size_t i) { return std::pair(_layers[i].Order, i); });
}

void ShownInterface::Visit(SceneObject& object, CanvasView view, bool blocksPointers, size_t layer) {
    const Ref<RectTransform> rect = object.Get<RectTransform>();
    // What hangs below an object without a rectangle isn't visited either.
    if (!rect) return;
    // Such a canvas gets its own layer and is visited later by the loop in Gather. The comparison
    // with Root lets it through then; otherwise it would open itself again without end.
    if (const Ref<Canvas> canvas = object.Get<Canvas>();
        canvas && canvas->HasOwnOrder && canvas->IsEnabled() && canvas.Raw() != _layers[layer].Root) {
        Open(*canvas, view, blocksPointers);
        return;
    }
    view = ViewOf(*rect, view);
    if (const Ref<CanvasGroup> group = object.Get<CanvasGroup>(); group && group->IsEnabled()) {
        // Alphas multiply on the way down, 0.5 in 0.5 gives 0.25, and once a group lets pointers
        // through, no group below it can take that back.
        view.Alpha *= group->Alpha;
        blocksPointers = blocksPointers && group->BlocksPointers;
    }
    if (const Ref<Mask> mask = object.Get<Mask>(); mask && mask->IsEnabled()) Narrow(view, *mask, rect->Size());
    // Before the children, so these are painted over it and stand behind it in Elements, which
    // Under reads from the back. Group and mask are applied by now and hold for the object's own
    // graphic too.
    if (const Ref<Graphic> graphic = object.Get<Graphic>(); graphic && graphic->IsEnabled()) {
        _painter.Now = view;
        _painter.PaintInto(_layers[layer].Shapes);
        // One graphic that throws is reported, and the rest of the interface is still gathered.
        try {
            graphic->Paint(_painter, rect->Size());
        } catch (...) { detail::Report(*graphic, "painting"); }
        if (blocksPointers && graphic->StopsPointers) _layers[layer].Elements.push_back({rect, view, rect->Size()});
    }
    for (SceneObject* child : object.Children())
        if (child->IsActive()) Visit(*child, view, blocksPointers, layer);
}

// ---- drawing ----

void ShownInterface::Draw() {
    using Quad = Painter::Quad;
    using Kind = VertexStream::Kind;
    // The places are those of Canvas.glsl.
    static VertexStream quads({{0, Kind::Float4, offsetof(Quad, Center)},
                               {1, Kind::Float4, offsetof(Quad, Up)},
                               {2, Kind::Float4, offsetof(Quad, Room)},
                               {3, Kind::Float4, offsetof(Quad, A)},
                               {4, Kind::Float4, offsetof(Quad, B)},
                               {5, Kind::Float4, offsetof(Quad, Mask)},
                               {6, Kind::Float3, offsetof(Quad, Slant)},
                               {7, Kind::UInt3, offsetof(Quad, First)}},
                              sizeof(Quad), VertexStream::Row::Quad);
    static const KeywordId masked("MASKED");
    static const PropertyId time("CanvasTime"), markedPlace("MarkedPlace"), markedColor("MarkedColor"),
        picture("Picture");
    static PropertyBlock values;
    if (!Rendering::IsStarted()) return;

    Drawing::SetTarget(nullptr);
    values.Set(time, float(Time::UnscaledNow()));
    for (const size_t index : _order) {
        const Layer& layer = _layers[index];
        const Rect& area = layer.Marked.Area;
        const Color letters = layer.Marked.Letters;
        // Without a marked area the place lies far outside the window, where it touches nothing.
        values.Set(markedPlace, area.Size().x > 0 ? Vec4(area.Center(), area.Size()) : Vec4(-1e6f, -1e6f, 1, 1));
        values.Set(markedColor, Vec4(letters.r, letters.g, letters.b, layer.Marked.Lean));
        // Batches beyond Used are left from earlier frames. The others are drawn in the order of
        // painting, so that later ones cover earlier ones.
        for (size_t i = 0; i < layer.Shapes.Used; ++i) {
            const Painter::Batch& batch = layer.Shapes.Batches[i];
            Shader::SetKeyword(masked, batch.Masked);
            values.Set(picture, batch.Texture);
            Drawing::Rows(quads, quads.Write(std::span<const Quad>(batch.Quads)), *batch.Material, 0, Shape::Strip,
                          &values);
        }
    }
    // The keyword would otherwise stay as the last batch had it, for whatever is drawn next.
    Shader::SetKeyword(masked, false);
}

ShownInterface::Counts ShownInterface::Shown() {
    Counts counts;
    for (size_t i = 0; i < _used; ++i)
        for (size_t j = 0; j < _layers[i].Shapes.Used; ++j) {
            ++counts.Draws;
            counts.Shapes += int(_layers[i].Shapes.Batches[j].Quads.size());
        }
    return counts;
}

}  // namespace engine
