/*
 * Moves a group of props in and out of a renderer. `_rendering` tells whether they are in it;
 * places and marks are parallel lists.
 */
#include "game/city/drawing/StaticRendererEntity.h"

#include "game/city/drawing/StaticGenericRenderer.h"

#include <algorithm>

namespace game {

void StaticRendererEntity::AddNew(const Mat4& matrix) {
    points.push_back(matrix);
    pointsCull.push_back(false);
}

void StaticRendererEntity::Add() {
    if (!IsAvailable() || _rendering || !_renderer) return;
    _renderer->Add(points, pointsCull);
    _rendering = true;
}

void StaticRendererEntity::Remove() {
    if (!std::exchange(_rendering, false) || !_renderer) return;
    _renderer->Remove(points, pointsCull);
}

void StaticRendererEntity::Clear() {
    Remove();
    points.clear();
    pointsCull.clear();
}

void StaticRendererEntity::ResetCull() {
    const bool wasRendering = _rendering;
    // Takes them out while the marks still tell which ones are in.
    Remove();
    std::ranges::fill(pointsCull, false);
    if (wasRendering) Add();
}

bool StaticRendererEntity::Cull(Vec3 position) {
    if (!_renderer) return false;
    for (size_t i = 0; i < points.size(); ++i) {
        // Compared exactly: the caller has to pass the stored position, not one computed anew.
        if (pointsCull[i] || Vec3(points[i][3]) != position) continue;
        pointsCull[i] = true;
        if (_rendering) _renderer->Remove(points[i]);
        return true;
    }
    return false;
}

}  // namespace game
