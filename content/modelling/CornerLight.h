#pragma once
#include "content/Kept.h"
#include "content/modelling/Model.h"

namespace content::modelling {

/// Soft shadow in the corners of a thing: the share of the sky that a place on it sees past the rest of it and the
/// ground. Without it simple forms look like paper.
class CornerLight {
public:
    explicit CornerLight(const Model& model);

    float At(Vec3 place, Vec3 normal) const;  ///< 0..1.
    /// Of everything that may stand in the light.
    Fingerprint MadeOf() const;

private:
    struct Triangle {
        Vec3 A, B, C, Middle;
        float Radius;  ///< Of the ball round it.
    };
    float WayTo(Vec3 place, Vec3 direction, const std::vector<const Triangle*>& near) const;

    std::vector<Triangle> _triangles;
    float _size = 0, _reach = 0, _ground = 0;
};

}  // namespace content::modelling
