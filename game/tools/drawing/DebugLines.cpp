/*
 * Keeps the lines in one static list, which Draw fills and ShowTo, called after a camera has
 * rendered, hands to Sketch for the main camera alone. Draw and Shown both have DropOld clear the
 * list first, which works once a frame.
 */
#include "game/tools/drawing/DebugLines.h"

#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/render/lines/Sketch.h"

#include <vector>

namespace game {

static std::vector<DebugLines::Segment> Segments;

void DebugLines::Draw(Vec3 from, Vec3 to, Color color, float seconds) {
    DropOld();
    // Asked before the push: after it the list is never empty, and ShowTo would not be added.
    if (Segments.empty()) Camera::OnAfterRender.Add(&DebugLines::ShowTo);
    Segments.push_back({from, to, color, Time::Now() + seconds, Time::Frame()});
}

// The span looks into the list itself, so it holds only until the next Draw or DropOld.
std::span<const DebugLines::Segment> DebugLines::Shown() {
    DropOld();
    return Segments;
}

void DebugLines::ShowTo(Camera& camera) {
    if (!camera.IsMain) return;
    for (const Segment& line : Shown()) Sketch::Line(line.From, line.To, line.Color);
    if (Segments.empty()) Camera::OnAfterRender.Remove(&DebugLines::ShowTo);
}

/// Once a frame: each has shown in its own, however short it lasts.
void DebugLines::DropOld() {
    static uint32_t droppedIn = 0;
    if (std::exchange(droppedIn, Time::Frame()) == Time::Frame()) return;
    std::erase_if(Segments,
                  [](const Segment& line) { return line.Frame != Time::Frame() && line.Until <= Time::Now(); });
}

void Gizmos::DrawLine(Vec3 from, Vec3 to) {
    DebugLines::Draw(TransformPoint(Matrix, from), TransformPoint(Matrix, to), Color);
}

}  // namespace game
