/*
 * Works out how far one point of a head shifts for each expression, speech sound and blink.
 * `MovesOf` builds a `Mover`, whose constructor settles once how strongly lips, cheeks, brows and
 * lids act on the point. Each expression is then a sum of fixed offsets in millimetres times these
 * weights, plus turns of the jaw and lid moves fitted to the eyeball. Results are shifts from the
 * resting place, not new places.
 */
#include "content/figures/body/FaceMoves.h"

#include <algorithm>

#include "content/figures/Shaping.h"

namespace content {
namespace {

/// One point while its moves are worked out: how much each part of the face has to say here.
class Mover {
public:
    // Weights not set here stay 0, so a point outside a region is left alone by it. Brows, teeth
    // and rigid parts take no part in the moves of the soft skin.
    Mover(const HeadShape& head, const FacePoint& point) : _head(head), _is(point), _at(point.At) {
        const bool loose = point.Is == FacePoint::Brow || IsTooth() || point.Is == FacePoint::Rigid;
        const int slice = point.Slice, column = point.Column;
        if (!loose && slice >= 3 && slice <= 10) {
            // Lip points belong to their own lip whatever their slice. Skin counts as above from
            // slice 8 and as below up to 6; slice 7 gets neither, so the lips can part.
            const bool above = point.Is == FacePoint::UpperLip || (slice >= 8 && point.Is != FacePoint::LowerLip);
            const bool below = point.Is == FacePoint::LowerLip || (slice <= 6 && point.Is != FacePoint::UpperLip);
            Lips = Near({0, -67}, {30, 17});
            Corner = Near({26, -67}, {13, 13});
            UpperLip = above ? Near({0, -64}, {24, 9}) : 0;
            LowerLip = below ? Near({0, -70}, {22, 10}) : 0;
        }
        if (!loose && column < HeadShape::Side && slice <= 12) Cheekbone = Near({42, -32}, {17, 15});
        if (!loose && column <= HeadShape::Side) Cheek = Near({44, -56}, {18, 15});
        if (!loose && (slice == 10 || slice == 11)) Nostril = Near({11, -41}, {6, 7});
        if (point.Is == FacePoint::Brow)
            Brow = 1;
        else if (!loose && column < HeadShape::Side && slice >= 16 && slice <= 18)
            Brow = slice == 16 ? 0.45f : slice == 17 ? 0.75f : 0.3f;
        // Hair of the brow fades evenly from its inner to its outer end. Skin goes by its distance
        // from x = 12; passing the point's own height switches off the vertical falloff.
        InnerBrow = Brow * (point.Is == FacePoint::Brow ? 1 - point.Along : Near({12, _at.y}, {16, 1}));

        // 0 at both corners of the eye and 1 halfway, so the corners stay put when lids move.
        const float middleOfEye = std::sin(engine::Pi * std::clamp(EyeShare(), 0.f, 1.f));
        if (point.Is == FacePoint::UpperLid || point.Is == FacePoint::Lashes) UpperLid = middleOfEye;
        // The row of skin just under the eye follows the lower lid, or a gap or fold would open
        // between them.
        if (point.Is == FacePoint::LowerLid || IsSkinRoundEye(HeadShape::EyeSlice - 1)) LowerLid = middleOfEye;
    }

    /// The lower jaw swings down about a joint before the ears and takes half the face along.
    Vec3 Jaw(float degrees) const {
        const Vec3 joint(0, -38, -6), from = _at - joint;
        // The share scales the angle and not the shift, so points keep to an arc round the joint.
        // x does not change.
        return engine::AngleAxis(degrees * JawShare(), engine::Right) * from - from;
    }
    /// Lips pushed forward to a ring of this share of their width.
    Vec3 Pout(float width, float ahead) const {
        // With full weight x becomes x * `width`: at 0.48 a point at 20 moves to 9.6.
        return {-_at.x * (1 - width) * Lips, 0, ahead * Lips * Bell(_at.x / 26)};
    }
    /// Lids that move stay on the eye.
    Vec3 RaiseLowerLid(float height) const {
        if (LowerLid <= 0) return Vec3(0);
        Vec3 to = _at + engine::Up * (height * LowerLid);
        // The lid may stand before the eyeball but never sink into it; the skin below keeps a
        // greater clearance than the lid's edge.
        to.z = std::max(to.z, _head.OnEyeball(to.x, to.y, _is.Is == FacePoint::LowerLid ? 0.9f : 1.7f));
        return to - _at;
    }
    Vec3 Blink() const {
        const float share = std::clamp(EyeShare(), 0.f, 1.f);
        // Both lids meet near the lower one, slightly raised in the middle. The upper edge stops
        // 0.9 above this line and the lashes 0.7 below it.
        const float closed = _head.LowerLid(share) + 1.4f * std::sin(engine::Pi * share);
        const auto onEye = [&](float height, float over) {
            return Vec3(0, height - _at.y, _head.OnEyeball(_at.x, height, over) - _at.z);
        };
        if (_is.Is == FacePoint::UpperLid) return onEye(closed + 0.9f, 1.5f);
        if (_is.Is == FacePoint::LowerLid) return onEye(closed, 0.9f);
        if (_is.Is == FacePoint::Lashes) return share > 0.99f ? Vec3(0, -1.5f, 0) : onEye(closed - 0.7f, 2);
        if (!IsSkinRoundEye(HeadShape::EyeSlice + 1)) return Vec3(0);
        // The fold above the eye takes 42 % of the lid's travel: 10 mm at the edge pull it down by
        // 4.2. It may sink back by at most 1.5 mm.
        const float height = _at.y - (_head.UpperLid(share) - closed) * 0.42f;
        return {0, height - _at.y, std::max(-1.5f, _head.OnEyeball(_at.x, height, 1.8f) - _at.z)};
    }

    float Lips = 0, Corner = 0, UpperLip = 0, LowerLip = 0;  // 0..1 each
    float Cheekbone = 0, Cheek = 0, Nostril = 0;
    float Brow = 0, InnerBrow = 0, UpperLid = 0, LowerLid = 0;

private:
    // The places used with this have x of 0 or more, so the weights describe the right half of a
    // face.
    float Near(Vec2 place, Vec2 radii) const {
        return Bell((_at.x - place.x) / radii.x) * Bell((_at.y - place.y) / radii.y);
    }
    bool IsTooth() const { return _is.Is == FacePoint::UpperTeeth || _is.Is == FacePoint::LowerTeeth; }
    bool IsSkinRoundEye(int slice) const {
        return _is.Is == FacePoint::Skin && _is.Slice == slice && _is.Column >= HeadShape::InnerCorner &&
               _is.Column <= HeadShape::OuterCorner;
    }
    // For skin this can lie outside 0 to 1, hence the clamping by those who call it.
    float EyeShare() const { return _is.Is == FacePoint::Skin ? HeadShape::AlongEye(_at.x) : _is.Along; }

    float JawShare() const {
        if (_is.Is == FacePoint::LowerLip || _is.Is == FacePoint::LowerTeeth) return 1;
        // Also guards the table by slice, which ends at 10.
        if (_is.Is != FacePoint::Skin || _is.Slice > 10) return 0;
        static constexpr float ByColumn[HeadShape::Columns] = {1, 1, 1, 1, 1, 1, 1, 0.93f, 0.83f, 0.68f, 0.42f, 0.14f};
        static constexpr float BySlice[] = {0.1f, 0.68f, 1, 1, 1, 0.96f, 0.82f, 0.5f, 0.2f, 0.08f, 0};
        const bool besideMouth = _is.Column >= HeadShape::MouthColumns;  // there the skin stretches from jaw to cheek
        // Within the mouth's columns the share jumps from 1 to 0 at the mouth, which lets it open;
        // beside it the change is gradual. Slice 1 in column 8 gets 0.68 * 0.83 = 0.56, so a jaw
        // turned by 15 degrees takes it along by 8.5.
        const float share = besideMouth || _is.Slice < 2 ? BySlice[_is.Slice] : _is.Slice < HeadShape::MouthSlice;
        return share * ByColumn[_is.Column];
    }

    // Held by reference, so head and point must outlive the `Mover`; here it lives no longer than
    // one call of `MovesOf`.
    const HeadShape& _head;
    const FacePoint& _is;
    const Vec3 _at;
};

}  // namespace

FigureModel::Moves MovesOf(const HeadShape& head, const FacePoint& point) {
    FigureModel::Moves moves{};
    if (point.Is == FacePoint::Rigid) return moves;
    const Mover m(head, point);
    const auto shape = [&](FaceShape s) -> Vec3& { return moves[int(s)]; };

    shape(FaceShape::Jaw) = m.Jaw(15);
    shape(FaceShape::A) = m.Jaw(12.5f) + Vec3(-1, 0, 0) * m.Corner + Vec3(0, 1.6f, 0) * m.UpperLip;
    shape(FaceShape::E) =
        m.Jaw(5.5f) + Vec3(3.5f, 0.8f, -2) * m.Corner + Vec3(0, 1.6f, 0) * m.UpperLip + Vec3(0, -1.2f, 0) * m.LowerLip;
    shape(FaceShape::I) =
        m.Jaw(2.5f) + Vec3(5, 1.4f, -3) * m.Corner + Vec3(0, 2, 0) * m.UpperLip + Vec3(0, -2.4f, 0) * m.LowerLip;
    shape(FaceShape::O) = m.Jaw(8) + m.Pout(0.62f, 6) + Vec3(0, 0.8f, 0) * m.UpperLip;
    shape(FaceShape::U) = m.Jaw(3) + m.Pout(0.48f, 9) + Vec3(0, 1, 1) * m.UpperLip + Vec3(0, -1.4f, 1) * m.LowerLip;

    shape(FaceShape::BlinkRight) = shape(FaceShape::Blink) = m.Blink();
    shape(FaceShape::BrowsUp) = Vec3(0, 6, 0.5f) * m.Brow + Vec3(0, 1.3f, 0) * m.UpperLid;

    shape(FaceShape::Smile) = Vec3(5.5f, 6.5f, -3.5f) * m.Corner + Vec3(1.5f, 3.5f, 2.2f) * m.Cheekbone +
                              m.RaiseLowerLid(2.2f) + Vec3(0, 0.6f, -0.8f) * m.UpperLip +
                              Vec3(0, 0.8f, -0.8f) * m.LowerLip;
    shape(FaceShape::Grin) = Vec3(7, 3, -4) * m.Corner + Vec3(1, 3, 2.5f) * m.Cheekbone + m.RaiseLowerLid(2.4f) +
                             Vec3(0, 4.6f, -0.5f) * m.UpperLip + Vec3(0, -4.6f, -0.5f) * m.LowerLip;
    shape(FaceShape::Cheeks) = Vec3(7, 0, 5) * m.Cheek + Vec3(-2, 0, 3) * m.Lips;

    const float outerBrow = point.Is == FacePoint::Brow ? point.Along : 0;
    // The hairs of the brow tilt: 5.5 up at the inner end, 3 down at the outer. The skin beneath
    // does not follow.
    shape(FaceShape::Sad) = Vec3(0.5f, -5, 0) * m.Corner + Vec3(0, 0.8f, 0.8f) * m.LowerLip +
                            (point.Is == FacePoint::Brow ? Vec3(0, 5.5f - 8.5f * outerBrow, 0) : Vec3(0));
    shape(FaceShape::Fright) = m.Jaw(3.5f) + Vec3(3, -3, -2) * m.Corner + Vec3(0, 1.2f, 0) * m.UpperLip +
                               Vec3(0, 2.2f, 0) * m.UpperLid + m.RaiseLowerLid(-1) +
                               (point.Is == FacePoint::Brow ? Vec3(-1, 7.5f - 5 * outerBrow, 0.5f) : Vec3(0));
    // The brow's inner end drops by 6.2 while its outer end rises by 1.8; halfway both weights are
    // 0.5 and it sinks by 2.2.
    shape(FaceShape::Anger) = Vec3(-1.8f, -6.2f, 0.8f) * m.InnerBrow + Vec3(0, 1.8f, 0) * outerBrow +
                              Vec3(0, -2.6f, 0.5f) * (m.UpperLid * (1.2f - 0.5f * point.Along)) +
                              m.RaiseLowerLid(1.8f) + Vec3(0, -2.2f, 0) * m.Corner + Vec3(0, 1.2f, 0) * m.UpperLip +
                              Vec3(1, 0.8f, 0) * m.Nostril;
    return moves;
}

}  // namespace content
