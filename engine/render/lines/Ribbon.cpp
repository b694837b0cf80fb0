/*
 * Draws lines and trails as strips of triangles that face the eye. For each ribbon on a visible
 * layer, Collect asks Lay for points in the world, widens them, drops the ribbon when its bounds
 * are out of view, and has Write put the corners straight into the stream's memory. Line lays its
 * fixed points; Trail lays the places that Advance has gathered and aged. All ribbons share one
 * stream and one vector of points, which is emptied for each.
 */
#include "engine/render/lines/Ribbon.h"

#include "engine/render/Camera.h"
#include "engine/render/frame/DrawList.h"

#include <algorithm>

namespace engine {

using namespace detail;

namespace {

/// See engine/render/shaders/Ribbon.glsl.
struct Vertex {
    // Collect reads Place and Across as one Float4, and Along, Length and Width as one Float3, so
    // these must stay next to each other in this order.
    Vec3 Place;
    float Across;         // -1..1
    float Along, Length;  // metres from the beginning; of the whole
    float Width;
    uint32_t Color;
};

/// Where the strip's edges lie beside a point, as the camera sees them.
Vec3 SideAt(std::span<const Ribbon::Point> points, size_t i, Vec3 eye) {
    // The first and last point have one neighbour and stand in for the other themselves.
    const Vec3 before = points[i ? i - 1 : 0].Place, after = points[std::min(i + 1, points.size() - 1)].Place;
    return Normalised(glm::cross(after - before, points[i].Place - eye));
}

void Write(std::span<const Ribbon::Point> points, Vec3 eye, Vertex* to) {
    // Each corner carries the whole length, so it has to be known before the first is written.
    float length = 0;
    for (size_t i = 1; i < points.size(); ++i) length += Distance(points[i - 1].Place, points[i].Place);
    std::array<Vertex, 4> corners;  // left and right, here and at the next point
    float along = 0;
    for (size_t i = 0; i < points.size(); ++i) {
        const Ribbon::Point& point = points[i];
        if (i) along += Distance(points[i - 1].Place, point.Place);
        const Vec3 side = SideAt(points, i, eye) * (point.Width / 2);
        corners[0] = corners[2];
        corners[1] = corners[3];
        corners[2] = {point.Place - side, -1, along, length, point.Width, PackColor(point.Color)};
        corners[3] = {point.Place + side, 1, along, length, point.Width, PackColor(point.Color)};
        // The first point only fills the right-hand pair of corners. Each later one closes a piece
        // of two triangles that share the edge 1-2, so n points give (n - 1) * 6 corners, just
        // what Collect takes from the stream.
        if (i)
            for (const size_t corner : {0, 1, 2, 2, 1, 3}) *to++ = corners[corner];
    }
}

}  // namespace

void Ribbon::Collect(const View& view, const Camera& camera, DrawList& list) {
    static const std::shared_ptr<engine::Material> plain = Material::Create("Ribbons");
    static std::vector<Point> points;
    using Kind = VertexStream::Kind;
    static VertexStream stream({{0, Kind::Float4, offsetof(Vertex, Place)},
                                {1, Kind::Float3, offsetof(Vertex, Along)},
                                {2, Kind::Bytes4, offsetof(Vertex, Color)}},
                               sizeof(Vertex));
    All.ForEach("showing its ribbon", [&](const Ribbon& ribbon) {
        if (!(view.Layers >> ribbon.Object()->Layer() & 1)) return;
        points.clear();
        ribbon.Lay(points);
        // One point has no piece to draw, and with none the unsigned size - 1 below would wrap
        // round.
        if (points.size() < 2) return;
        if (ribbon.Widens > 0)
            for (Point& point : points) point.Width *= 1 + ribbon.Widens * Distance(point.Place, view.Eye);
        Bounds bounds{points.front().Place, Vec3(0)};
        for (const Point& point : points) bounds.Include(point.Place);
        bounds.Extents += std::max(ribbon.StartWidth, ribbon.EndWidth);
        if (view.Volume.Holds(bounds) == ViewVolume::Answer::Outside) return;

        DrawItem item;
        item.Material = ribbon.Material ? ribbon.Material.get() : plain.get();
        item.Stream = &stream;
        item.Rows = stream.Take((points.size() - 1) * 6);
        item.Distance = Distance(bounds.Center, view.Eye);
        Write(points, view.Eye, reinterpret_cast<Vertex*>(item.Rows.Memory));
        list.Add(item);
    });
}

void Line::Lay(std::vector<Point>& points) const {
    const Mat4 toWorld = InWorld ? Mat4(1) : Object()->ToWorldMatrix();
    // Subtracts as a float, so that no points give -1 instead of a huge number. At least 1, so
    // that a single point doesn't divide 0 by 0. Of five points the second has the share 1 / 4,
    // however far apart they lie.
    const float last = std::max(float(Points.size()) - 1, 1.f);
    for (size_t i = 0; i < Points.size(); ++i) {
        const float share = float(i) / last;
        points.push_back({TransformPoint(toWorld, Points[i]), LerpUnclamped(StartWidth, EndWidth, share),
                          Lerp(StartColor, EndColor, share)});
    }
}

void Trail::OnEnabled() {
    Ribbon::OnEnabled();
    Moving.Add(*this);
}

void Trail::OnDisabled() {
    Ribbon::OnDisabled();
    Moving.Remove(*this);
    // Otherwise a trail that is enabled again would stretch from its old place to the new one.
    Clear();
}

void Trail::AdvanceAll(float delta) {
    Moving.ForEach("drawing its trail", [delta](Trail& trail) { trail.Advance(delta); });
}

void Trail::Advance(float delta) {
    std::vector<Past>& way = *_way;
    for (Past& past : way) past.Age += delta;
    // All age alike and new ones go to the back, so the outlived ones are at the front. When none
    // is young enough, the whole way goes.
    way.erase(way.begin(), std::ranges::find_if(way, [this](const Past& past) { return past.Age < Lifetime; }));
    const Vec3 here = Object()->Position();
    if (IsEmitting && (way.empty() || Distance(way.back().Place, here) >= LeastStep)) way.push_back({here, 0});
}

void Trail::Lay(std::vector<Point>& points) const {
    const auto add = [&](Vec3 place, float age) {
        const float share = Clamp01(age / Lifetime);
        points.push_back({place, LerpUnclamped(StartWidth, EndWidth, share), Colors.At(share)});
    };
    // The object itself comes first, so that the strip reaches it between two steps; then the way
    // from newest to oldest.
    if (IsEmitting) add(Object()->Position(), 0);
    for (size_t i = _way->size(); i-- > 0;) add((*_way)[i].Place, (*_way)[i].Age);
}

}  // namespace engine
