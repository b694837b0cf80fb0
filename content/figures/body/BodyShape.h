#pragma once
#include <vector>

#include "engine/core/Maths.h"

namespace content {

using engine::Vec3;

/// What kind of body somebody has. Each value runs from 0 to 1 and goes with every other.
struct Build {
    float Female = 0;
    float Fat = 0;
    float Muscle = 0.3f;
};

/// Joints of a body in the pose in which it is modelled: standing, arms hanging a little away from the trunk.
/// Like all modelling of figures in millimetres, for a man of 1.80 m; x right, y up, z forward. The right side is
/// given.
struct Joints {
    static constexpr float ArmsOut = 34;  ///< Degrees between arm and trunk.
    static constexpr float UpperArm = 285, Forearm = 255;

    explicit Joints(const Build& build);

    Vec3 Shoulder, Hip, Knee, Ankle;
    Vec3 ArmAxis;  ///< From the shoulder to the wrist.
};

/// A measure that changes along a limb or the trunk: up to four radii by place, smooth between the rows of a table.
class Profile {
public:
    struct Row {
        float At;
        float Radii[4];
    };

    explicit Profile(std::vector<Row> rows);

    Row Sample(float at) const;
    std::vector<Row>& Rows() { return _rows; }  ///< Call `Refine` after changes.
    void Refine();

    float From() const { return _rows.front().At; }
    float To() const { return _rows.back().At; }

private:
    Row Between(float at) const;

    std::vector<Row> _rows;
    std::vector<Row> _fine;  // evenly spaced: the shape is asked 200,000 times for one body
    float _steps = 0;        // of the fine table, per unit
};

/// The bare body as a field: how far a point lies outside the skin, negative within. Silhouettes come from tables,
/// limbs grow out of the trunk by smooth unions, muscles are soft bumps. Nothing here knows of vertices.
class BodyShape {
public:
    explicit BodyShape(const Build& build);

    float Whole(Vec3 p) const;  ///< Everything but hands, feet and head.
    float Trunk(Vec3 p) const;
    float TrunkWithArm(Vec3 p) const;  ///< The arm on the side of the point.
    float TrunkWithLeg(Vec3 p) const;
    float Arm(Vec3 p) const;  ///< Alone, without muscles.

    using Field = float (BodyShape::*)(Vec3) const;
    /// How far it is from a point within or outside to where the field reaches `thickness`.
    float Way(Field field, Vec3 from, Vec3 direction, float thickness = 0) const;
    /// The place nearby that lies `thickness` above the skin.
    Vec3 Settle(Field field, Vec3 p, float thickness) const;
    Vec3 Normal(Field field, Vec3 p) const;

    const Build Kind;
    const content::Joints Joints;

    /// Silhouettes, which clothes may change: loose ones never fall below a straight line.
    /// Trunk by height: half width, front, back, exponent. Limbs by share of their length: outer, inner, front, back.
    Profile TrunkProfile, ArmProfile, LegProfile;

private:
    struct Bump {
        Vec3 Centre, Radii;
        float Height;
    };

    void Swell(Vec3 centre, Vec3 radii, float height);
    float Muscles(Vec3 p) const;
    float PlainTrunk(Vec3 p) const;
    float Leg(Vec3 p) const;

    std::vector<Bump> _bumps;  // of the right side and the middle; the body is symmetric
};

}  // namespace content
