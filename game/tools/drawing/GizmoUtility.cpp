/*
 * Builds shapes out of straight lines and sends them to DebugLines, or to Gizmos where `gizmo`
 * asks for it; Pen makes that choice for the round shapes that offer it. Larger shapes call
 * smaller ones: a cast draws capsules, a capsule is a cylinder with half spheres, a sphere is
 * three discs. Texts take another path: DrawString hands them to DebugText, which keeps them in
 * Strings until a purge finds their time over.
 */
#include "game/tools/drawing/GizmoUtility.h"

#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "game/foundation/helpers/GameUtils.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/tools/drawing/DebugLines.h"

#include <array>

namespace game {

namespace {

// Compared with dot products, so it means a length of 1e-5.
constexpr float NoLength = 1e-10f;  // squared
constexpr int FewestCorners = 3;

/// Where the lines of a shape go.
struct Pen {
    engine::Color Color;
    bool IsGizmo;
    // Only DebugLines heeds it; a gizmo line lasts one frame whatever stands here.
    float Time;

    void Line(Vec3 from, Vec3 to) const {
        if (!IsGizmo) return DebugLines::Draw(from, to, Color, Time);
        Gizmos::Color = Color;
        Gizmos::DrawLine(from, to);
    }
};

/// From the middle of something round to its rim.
Vec3 RimOf(Vec3 axis, float radius) {
    // An axis along Up has no cross product with it, so the next line takes Right instead: (0, 1,
    // 0) with radius 2 gives (0, 0, -2).
    const Vec3 rim = Normalised(glm::cross(axis, Up)) * radius;
    return glm::dot(rim, rim) < NoLength ? Normalised(glm::cross(axis, Right)) * radius : rim;
}

/// One side of the shaft and of the head; turned about z it becomes an arrow.
template <class Line>
void DrawArrow(Vec3 pos, Quat rot, Vec3 size, bool cross, Line line) {
    // Lies in the yz plane: the shaft is half as wide as the head, which begins at z 0 and has its
    // tip at z 1.
    constexpr std::array<Vec3, 5> Outline{{{0, 0, -1}, {0, 0.5f, -1}, {0, 0.5f, 0}, {0, 1, 0}, {0, 0, 1}}};
    const int sides = cross ? 4 : 2;
    for (int side = 0; side < sides; ++side) {
        const Mat4 place = ToMatrix({pos, rot}, size);
        for (size_t i = 1; i < Outline.size(); ++i) line(place, Outline[i - 1], Outline[i]);
        // Multiplied from the right, so it turns in the arrow's own frame: 180 degrees give the
        // other half of a flat arrow, 90 give two that cross.
        rot = rot * AngleAxis(360.f / float(sides), Forward);
    }
}

// From -size.z to size.z, so the arrow is 4 * size long and 2 * size wide.
constexpr Vec3 ArrowSize(float size) { return {size, size, 2 * size}; }

}  // namespace

void GizmoUtility::DrawParabolaLerp(Vec3 start, Vec3 end, float height, Color color, int segments, float time) {
    // Asked for i = segments too, so that the last line ends at 1. With no segments the loop never
    // calls it, and nothing is divided by zero.
    const auto at = [&](int i) { return GameUtils::ParabolaLerp(start, end, height, float(i) / float(segments)); };
    for (int i = 0; i < segments; ++i) DebugLines::Draw(at(i), at(i + 1), color, time);
}

// ---- arrows ----

void GizmoUtility::DrawWireArrow(Vec3 pos, Quat rot, Vec3 size, bool cross) {
    DrawArrow(pos, rot, size, cross, [](const Mat4& place, Vec3 from, Vec3 to) {
        Gizmos::Matrix = place;
        Gizmos::DrawLine(from, to);
    });
    // Back to identity, not to what the caller had: whoever needs a matrix sets it again after an
    // arrow.
    Gizmos::Matrix = Mat4(1);
}

void GizmoUtility::DrawWireArrow(Vec3 pos, Quat rot, float size, bool cross) {
    DrawWireArrow(pos, rot, ArrowSize(size), cross);
}

void GizmoUtility::DrawWireArrowPoint(Vec3 pos, Vec3 dir, float size, bool cross) {
    DrawWireArrowPoint(pos, dir, ArrowSize(size), cross);
}

// The tail lies at -size.z, so the middle moves by size.z along dir to bring it to pos. This needs
// a dir of length 1: with pos 0, size.z 2 and dir (0, 0, 1) the arrow goes from z 0 to z 4.
void GizmoUtility::DrawWireArrowPoint(Vec3 pos, Vec3 dir, Vec3 size, bool cross) {
    DrawWireArrow(pos + dir * size.z, LookRotation(dir), size, cross);
}

void GizmoUtility::DrawWireArrowDebug(Vec3 pos, Quat rot, Vec3 size, bool cross, Color color, float time) {
    const Color seen = color == Transparent ? White : color;
    DrawArrow(pos, rot, size, cross, [&](const Mat4& place, Vec3 from, Vec3 to) {
        DebugLines::Draw(TransformPoint(place, from), TransformPoint(place, to), seen, time);
    });
}

void GizmoUtility::DrawWireArrowDebugPoint(Vec3 pos, Vec3 dir, float size, bool cross, Color color, float time) {
    // No rotation can look along a dir without length, so nothing is drawn.
    if (glm::dot(dir, dir) < NoLength) return;
    const Vec3 whole = ArrowSize(size);
    DrawWireArrowDebug(pos + dir * whole.z, LookRotation(dir), whole, cross, color, time);
}

// ---- round things ----

void GizmoUtility::DrawWireDisc(Vec3 center, Vec3 normal, float radius, Color color, int segments, float time) {
    const int corners = std::max(segments, FewestCorners);
    // LookRotation takes z to the normal, so x lies in the disc. Turned about the normal it
    // follows the rim, and at(corners) is back at 360 degrees, which closes it.
    const Vec3 first = LookRotation(normal) * Vec3(radius, 0, 0);
    const auto at = [&](int i) { return center + AngleAxis(360.f * float(i) / float(corners), normal) * first; };
    for (int i = 0; i < corners; ++i) DebugLines::Draw(at(i), at(i + 1), color, time);
}

/// Arcs from its top to its rim.
void GizmoUtility::DrawHalfSphere(Vec3 center, Vec3 direction, float radius, Color color, int segments, bool gizmo,
                                  float time) {
    constexpr int Steps = 6;
    const Pen pen{color, gizmo, time};
    const Vec3 top = direction * radius, rim = RimOf(direction, radius);
    for (int arc = 0; arc < segments; ++arc) {
        const Vec3 foot = AngleAxis(360.f * float(arc) / float(segments), direction) * rim;
        // A quarter circle in six steps of 15 degrees: i = 0 is the top, i = 6 the foot on the
        // rim. The top is as far away as the rim only if direction has length 1.
        const auto at = [&](int i) {
            const float down = Pi / 2 * float(i) / Steps;
            return center + top * std::cos(down) + foot * std::sin(down);
        };
        for (int i = 0; i < Steps; ++i) pen.Line(at(i), at(i + 1));
    }
}

void GizmoUtility::DrawWireCylinder(Vec3 start, Vec3 end, float radius, Color color, int segments, bool gizmo,
                                    bool sphere, float time) {
    const Vec3 axis = Normalised(end - start);
    if (sphere) {
        DrawHalfSphere(end, axis, radius, color, segments, gizmo, time);
        // The opposite axis makes this half bulge away from the other. It also turns the rim
        // vector round, so an even number of segments is needed for its arcs to end where the side
        // lines begin.
        DrawHalfSphere(start, -axis, radius, color, segments, gizmo, time);
    }
    const Pen pen{color, gizmo, time};
    const Vec3 rim = RimOf(axis, radius);
    const auto at = [&](int i) { return AngleAxis(360.f * float(i) / float(segments), axis) * rim; };
    for (int i = 0; i < segments; ++i) {
        const Vec3 a = at(i), b = at(i + 1);
        pen.Line(start + a, start + b);
        pen.Line(end + a, end + b);
        pen.Line(start + a, end + a);
    }
}

// The points are the centres of the half spheres, so the shape reaches beyond them by radius:
// heights 0.5 and 1.5 with radius 0.5 span 0 to 2.
void GizmoUtility::DrawWireCapsule(Vec3 _p1, Vec3 _p2, float radius, Color color, int segments, bool gizmo,
                                   float time) {
    DrawWireCylinder(_p1, _p2, radius, color, segments, gizmo, true, time);
}

void GizmoUtility::DrawWireSphere(Vec3 center, float radius, Color color, int segments, float time) {
    // The usual 6 segments give each disc 24 corners, 15 degrees apart.
    constexpr int RoundEnough = 4;  // corners for each of them
    for (const Vec3 normal : {Right, Up, Forward})
        DrawWireDisc(center, normal, radius, color, RoundEnough * segments, time);
}

void GizmoUtility::DrawWireCube(Vec3 center, Vec3 size, Quat rotation, Color color, float duration) {
    // The corners below lie at -1 and 1, two apart, hence half the size.
    const Mat4 place = ToMatrix({center, rotation}, size / 2.f);
    for (int axis = 0; axis < 3; ++axis)
        for (const float u : {-1.f, 1.f})
            for (const float v : {-1.f, 1.f}) {
                // The edge runs along `axis`, while u and v fix the other two coordinates: axis 2
                // goes from (u, v, -1) to (u, v, 1). Three axes with four pairs each make the
                // twelve edges.
                Vec3 from(-1), to(1);
                from[(axis + 1) % 3] = to[(axis + 1) % 3] = u;
                from[(axis + 2) % 3] = to[(axis + 2) % 3] = v;
                DebugLines::Draw(TransformPoint(place, from), TransformPoint(place, to), color, duration);
            }
}

void GizmoUtility::DrawLineWithSphere(Vec3 start, Vec3 end, float radius, Color color, float time) {
    DebugLines::Draw(start, end, color, time);
    DrawWireSphere(end, radius, color, 6, time);
}

// ---- queries ----

void GizmoUtility::DrawCapsuleCast(Vec3 _p1, Vec3 _p2, float radius, Vec3 _hit, Color color, int segments, bool gizmo,
                                   float time) {
    // Height is left out: from _p2 (1, 2, 0) to a _hit at (3, 5, 0) the capsule goes by (2, 0, 0).
    // A Vec3 in third place picks the other overload.
    DrawCapsuleCast(_p1, _p2, X0Z(_hit) - X0Z(_p2), radius, color, segments, gizmo, time);
}

void GizmoUtility::DrawCapsuleCast(Vec3 _p1, Vec3 _p2, Vec3 _dirDist, float radius, Color color, int segments,
                                   bool gizmo, float time) {
    DrawWireCapsule(_p1, _p2, radius, color, segments, gizmo, time);
    DrawWireCapsule(_p1 + _dirDist, _p2 + _dirDist, radius, color, segments, gizmo, time);
    for (const Vec3 end : {_p1, _p2})
        DrawWireCylinder(end, end + _dirDist, radius, color, segments, gizmo, false, time);
}

void GizmoUtility::DrawBoxCast(Vec3 origin, Vec3 halfExtents, Vec3 direction, Quat orientation, float distance,
                               Color color) {
    const Vec3 way = Normalised(direction) * distance;
    // DrawWireCube wants the full size and halves it again.
    DrawWireCube(origin, halfExtents * 2.f, orientation, color);
    DrawWireCube(origin + way, halfExtents * 2.f, orientation, color);
    for (const float x : {-1.f, 1.f})
        for (const float y : {-1.f, 1.f})
            for (const float z : {-1.f, 1.f}) {
                // Scaled before it is turned, so that halfExtents lie along the box's own axes.
                const Vec3 corner = origin + orientation * (Vec3(x, y, z) * halfExtents);
                DebugLines::Draw(corner, corner + way, color);
            }
}

void GizmoUtility::DrawSphereCast(Vec3 start, Vec3 end, float radius, Color color, int segments, float time) {
    DrawWireCapsule(start, end, radius, color, segments, false, time);
}

void GizmoUtility::DrawGizmoSphereCast(Vec3 start, Vec3 end, float radius, Color color, int segments) {
    DrawWireCapsule(start, end, radius, color, segments, true);
}

void GizmoUtility::DrawHandleCapsue(Vec3 start, Vec3 end, float radius, Color color, int segments) {
    DrawWireCapsule(start, end, radius, color, segments, true);
}

// ---- texts ----

void GizmoUtility::DrawString(std::string_view text, Vec3 worldPos, std::optional<Color> colour, float oX, float oY) {
    const Ref<Camera> camera = Camera::Main();
    // The shift follows the camera's axes, so it looks the same from wherever one stands; without
    // a main camera the text stays at worldPos.
    const Vec3 aside = camera ? camera->Object()->DirectionToWorld({oX, oY, 0}) : Vec3(0);
    DebugText::DrawText(worldPos + aside, std::string(text), colour);
}

Ref<GizmoUtility::DebugText> GizmoUtility::DebugText::instance() {
    if (Ref<DebugText> there = Instance()) return there;
    const Ref<DebugText> made = NewObject("debug texts")->Add<DebugText>();
    // Raised only for a new component, before DrawText has put the first text into it.
    OnMade(*made);
    return made;
}

void GizmoUtility::DebugText::DrawText(Vec3 pos, std::string text, std::optional<Color> color,
                                       std::optional<Color> bgColor, float duration) {
    // With duration 0 eraseTime would equal the current time, and the Purge at the end would take
    // the new text out at once.
    constexpr float OutlivesPurge = 0.0001f;  // seconds
    DebugText& texts = *instance();
    // Makes OnFrame pass over its next due purge, so that a text with duration 0 is not gone
    // before it is seen. OnFrame clears the mark as it reads it, and the next DrawText purges
    // regardless.
    texts._skipPurge = true;
    texts.Strings.push_back({pos, std::move(text), color, bgColor, Time::Now() + duration + OutlivesPurge});
    texts.Purge();
}

void GizmoUtility::DebugText::OnFrame() {
    constexpr double Interval = 0.1;  // seconds
    if (Time::Now() <= _nextPurge) return;
    _nextPurge = Time::Now() + Interval;
    if (!std::exchange(_skipPurge, false)) Purge();
}

void GizmoUtility::DebugText::Purge() {
    std::erase_if(Strings, [](const Debug2String& text) { return text.eraseTime <= Time::Now(); });
}

}  // namespace game
