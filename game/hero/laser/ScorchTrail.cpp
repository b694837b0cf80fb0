/*
 * Turns the spots that a beam burns into a ribbon mesh that fades and shrinks from its old end.
 * Points enter through AddPoint, kept in the object's own space and in order of time. UpdateMe
 * drops the expired ones and lets RebuildMesh write the strip anew when points have changed or the
 * colours have aged. OnCreated has to run first, as it makes the mesh that the others fill.
 */
#include "game/hero/laser/ScorchTrail.h"

#include "engine/core/Random.h"
#include "engine/core/Time.h"

#include <algorithm>
#include <cmath>

namespace game {

static constexpr float OffSurface = 0.02f;  // metres; else it flickers

void ScorchTrail::OnCreated() {
    constexpr size_t Points = 64;
    _points->reserve(Points);
    _strip->Positions.reserve(2 * Points);
    _strip->Colors.reserve(2 * Points);
    _strip->Uvs.reserve(2 * Points);
    _strip->Corners.reserve(6 * Points);
    _mesh = Mesh::Create({}, "scorch trail");
    if (const Ref<MeshRenderer> shown = Object()->Get<MeshRenderer>()) shown->Mesh = *_mesh;
}

void ScorchTrail::AddPoint(Vec3 pos, Vec3 norm) {
    if (!*isEmitting) return;
    const Vec3 p = Object()->ToLocal(pos), n = Object()->DirectionToLocal(norm);
    Vec3 forward = Forward;
    float distance = 0;
    if (!_points->empty()) {
        const float step = Distance(p, _lastPoint);
        // Steps are measured from the last point kept, so slow ones add up: at 0.05 a move of 0.03
        // is dropped, but another 0.03 the same way makes 0.06 and counts.
        if (step < minVertexDistance) return;
        forward = Normalised(p - _lastPoint);
        distance = _points->back().distance + step;
    }
    _points->push_back({p + n * OffSurface, Normalised(glm::cross(forward, n)), forward, Time::Now(), distance,
                        Random::Range(randomWidthMultiplier.x, randomWidthMultiplier.y)});
    _dirty = true;
    _lastPoint = p;
}

void ScorchTrail::UpdateMe() {
    // Points stand in order of birth, so the first one still alive ends the expired run. With none
    // alive this is the end, and the list empties.
    const auto expired = std::ranges::find_if(
        *_points, [&](const TrailPoint& point) { return Time::Now() - point.spawnTime <= double(lifetime); });
    if (expired != _points->begin()) {
        _points->erase(_points->begin(), expired);
        _dirty = true;
    }
    if (!*isEmitting && _points->size() < 2) {
        (*_mesh)->SetData({});
        if (_points->empty()) Destroy(Object());
        return;
    }
    constexpr double Cools = 0.1;  // seconds in which one doesn't see it
    if (*_dirty || Time::Now() - _builtAt > Cools) RebuildMesh();
}

Color ScorchTrail::ColorOf(const TrailPoint& point) const {
    return colorGradient.At(1 - Clamp01(float(Time::Now() - point.spawnTime) / lifetime));
}

void ScorchTrail::AddVertex(Vec3 position, Color color, Vec2 uv) {
    _strip->Positions.push_back(position);
    _strip->Colors.push_back(color);
    _strip->Uvs.push_back(uv);
}

void ScorchTrail::RebuildMesh() {
    if (_points->size() < 2) return;
    _strip->Positions.clear();
    _strip->Colors.clear();
    _strip->Uvs.clear();
    _strip->Corners.clear();
    if (generateCap) AddCap(_points->front(), true);
    for (const TrailPoint& point : *_points) {
        const uint32_t b = uint32_t(_strip->VertexCount());
        const Vec3 half = point.right * (trailWidth * 0.5f * point.widthMultiplier);
        const Color color = ColorOf(point);
        AddVertex(point.center + half, color, {point.distance * uvMultiplier.x, 0});
        AddVertex(point.center - half, color, {point.distance * uvMultiplier.x, uvMultiplier.y});
        // A quad needs b + 2 and b + 3, which the next point adds, so the last point makes none.
        // After a start cap of 7 vertices the first b is 7, which gives 7, 9, 8 and 8, 9, 10.
        if (&point == &_points->back()) continue;
        _strip->AddTriangle(b, b + 2, b + 1);
        _strip->AddTriangle(b + 1, b + 2, b + 3);
    }
    if (generateCap) AddCap(_points->back(), false);
    _strip->RecalculateNormals();
    (*_mesh)->SetData(*_strip);
    _dirty = false;
    _builtAt = Time::Now();
}

/// Half a disc; it bulges away from the strip.
void ScorchTrail::AddCap(const TrailPoint& point, bool isStart) {
    // A fan: rim vertex i stands at middle + 1 + i, so triangle i joins rims i - 1 and i. A
    // capResolution of 5 gives 6 rim vertices, 36 degrees apart; it has to be at least 1, as share
    // divides by it.
    const uint32_t middle = uint32_t(_strip->VertexCount());
    const Color color = ColorOf(point);
    const float u = point.distance * uvMultiplier.x;
    AddVertex(point.center, color, {u, 0.5f * uvMultiplier.y});
    for (int i = 0; i <= capResolution; ++i) {
        const float share = float(i) / float(capResolution), angle = share * Pi;
        const Vec3 out = point.right * std::cos(angle) + point.forward * std::sin(angle);
        AddVertex(point.center + (isStart ? -out : out) * (trailWidth * 0.5f), color, {u, share * uvMultiplier.y});
        if (i > 0) _strip->AddTriangle(middle, middle + uint32_t(i), middle + uint32_t(i) + 1);
    }
}

}  // namespace game
