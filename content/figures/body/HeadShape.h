#pragma once
#include "engine/core/Maths.h"

namespace content {

using engine::Vec2, engine::Vec3;

/// What makes a face somebody's own. 0 is the common face, most values run from -1 to 1.
struct Features {
    float Female = 0;  ///< 0..1, like `Build`.
    float Fat = 0;     ///< 0..1.
    float Age = 0;     ///< 0 young, 1 old.
    float Jaw = 0;     ///< Width of the jaw, strength of the chin.
    float Nose = 0;
    float Eyes = 0;  ///< How far open.
    float Lips = 0;
    float Cheekbones = 0;
    float Brows = 0;   ///< Heavy and low.
    float Length = 0;  ///< Of the lower face.
};

/// A bare head as a surface over a grid of 22 tilted slices and 15 columns from the middle of the face to the nape.
/// Millimetres from the middle between the eyes, over the axis of the ears. Only the right half is described.
class HeadShape {
public:
    static constexpr int Slices = 22, Columns = 15;
    static constexpr int Side = 11;  ///< The column at the ear.
    static constexpr int MouthSlice = 7, MouthColumns = 5;
    static constexpr int EyeSlice = 14, InnerCorner = 3, OuterCorner = 9;  ///< Columns.

    static constexpr float MouthHeight = -67;
    static constexpr Vec3 EyeCentre{33, 0.5f, 60.9f};
    static constexpr float EyeRadius = 23.6f;

    explicit HeadShape(const Features& features) : Has(features) {}

    /// A point of the grid with the features in place.
    Vec3 Point(int slice, int column) const;
    static float ColumnX(int slice, int column);

    /// How far the face reaches forward at a place seen from the front.
    float Front(float x, float y) const;
    /// From the measures of the table to the millimetres of the figure.
    Vec3 InFigure(Vec3 p) const;
    /// The skull without a face, seen from above: `angle` in degrees from the front.
    Vec3 Skull(float angle, float y) const;
    float WidthAt(float y) const;  ///< Factor of the features on the width.

    /// Edges of the lids by share of the way from the inner corner to the outer one.
    static float AlongEye(float x);
    float UpperLid(float share) const;
    float LowerLid(float share) const;
    /// Forward, on a ball that is `over` larger than the eye.
    float OnEyeball(float x, float y, float over) const;

    const Features Has;

private:
    Vec3 Smooth(int slice, int column, float x) const;
    float Relief(float x, float y) const;
    float LipHeight(int slice, int column, float smooth) const;
};

}  // namespace content
