/*
 * Works out how much light reaches a point on a model by sending rays from it and measuring how
 * far they get. The constructor breaks the model into triangles, each with a ball round it, and
 * takes the reach and the ground from their extent. At picks the triangles nearby, and WayTo
 * follows each ray through them. Nothing changes after construction.
 */
#include "content/modelling/CornerLight.h"

#include <algorithm>
#include <cmath>

namespace content::modelling {

CornerLight::CornerLight(const Model& model) {
    constexpr float FarthestReach = 9;  // metres, however large a place is
    Vec3 low(1e9f), high(-1e9f);
    for (const Model::Part& part : model.Parts)
        for (const Solid::Face& face : part.Form.Faces) {
            if (face.IsDecal || face.Ink.Finish == Finish::Beam) continue;
            // A fan from the first point: four points give two triangles, fewer than three give
            // none. It fits convex faces.
            for (size_t i = 1; i + 1 < face.Points.size(); ++i) {
                const Vec3 a = face.Points[0], b = face.Points[i], c = face.Points[i + 1], middle = (a + b + c) / 3.f;
                const float radius =
                    std::max({glm::distance(a, middle), glm::distance(b, middle), glm::distance(c, middle)});
                _triangles.push_back({a, b, c, middle, radius});
                low = glm::min(low, glm::min(a, glm::min(b, c)));
                high = glm::max(high, glm::max(a, glm::max(b, c)));
            }
        }
    if (_triangles.empty()) return;
    _size = glm::length(high - low);
    // A thing 2 metres across looks 0.7 metres far; from about 26 metres on, the limit of 9 holds.
    _reach = std::min(_size * 0.35f, FarthestReach);
    _ground = std::min(low.y, 0.f);
}

Fingerprint CornerLight::MadeOf() const {
    Fingerprint print({"content/modelling/CornerLight", "content/modelling/Model", "content/modelling/Solid"});
    // Size, reach and ground follow from the triangles, so these are enough.
    for (const Triangle& triangle : _triangles) {
        print.Add(triangle.A);
        print.Add(triangle.B);
        print.Add(triangle.C);
    }
    return print;
}

float CornerLight::At(Vec3 place, Vec3 normal) const {
    constexpr int Rays = 28;
    constexpr float GoldenAngle = 2.399963f;
    if (_triangles.empty()) return 1;
    // A little off the surface, or the rays would hit the face they start from.
    place += normal * std::min(_size * 0.004f, 0.1f);
    std::vector<const Triangle*> near;
    for (const Triangle& triangle : _triangles) {
        const Vec3 to = triangle.Middle - place;
        const float reach = _reach + triangle.Radius;
        // Keeps what has its ball partly within reach and partly in front of the surface. The
        // normal must have length 1.
        if (glm::dot(to, to) < reach * reach && glm::dot(to, normal) > -triangle.Radius) near.push_back(&triangle);
    }
    float open = 0, all = 0;
    for (int i = 0; i < Rays; ++i) {
        // Even steps in height and a golden turn each time spread the rays evenly over the sphere,
        // the same way at every call.
        const float y = 1 - 2 * (float(i) + 0.5f) / Rays, out = std::sqrt(1 - y * y), angle = float(i) * GoldenAngle;
        const Vec3 direction(std::cos(angle) * out, y, std::sin(angle) * out);
        const float weight = glm::dot(direction, normal);
        if (weight <= 0.05f) continue;
        float seen = WayTo(place, direction, near) / _reach;
        // A ray downwards also ends at the ground, but softly: right at it 0.45 is still seen, and
        // from 1.1 times the reach along the ray it takes nothing away.
        if (y < 0) seen = std::min(seen, 0.45f + (place.y - _ground) / (-y * _reach * 2));
        open += weight * std::clamp(seen, 0.f, 1.f);
        all += weight;
    }
    constexpr float Darkest = 0.22f;  // light finds its way into every corner
    // Half open gives 0.22 + 0.78 × 0.5 = 0.61.
    return all > 0 ? engine::Lerp(Darkest, 1, open / all) : 1;
}

/// Metres until something stands in the way; at most the reach.
float CornerLight::WayTo(Vec3 place, Vec3 direction, const std::vector<const Triangle*>& near) const {
    float way = _reach;
    for (const Triangle* triangle : near) {
        const Vec3 to = triangle->Middle - place;
        const float along = glm::dot(to, direction), radius = triangle->Radius;
        // The ball lies behind, or the ray passes it by, which spares the dearer test of the
        // triangle.
        if (along < -radius || glm::dot(to, to) - along * along > radius * radius) continue;
        const float distance = DistanceToTriangle(place, direction, triangle->A, triangle->B, triangle->C);
        if (distance > 1e-4f) way = std::min(way, distance);
    }
    return way;
}

}  // namespace content::modelling
