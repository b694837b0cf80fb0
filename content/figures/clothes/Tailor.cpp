/*
 * Hangs drapes round the body and lays patches on it by sending rays against the body's shape to
 * find where the cloth goes. Each new vertex takes its bone weights from nearby body vertices,
 * from its height and side, or from a blend of both. The constructor lists the body vertices that
 * may lend weights, so the body must be in the model by then; cloth added later is not in that
 * list. Add works on the model, while Collar returns a separate one.
 */
#include "content/figures/clothes/Tailor.h"

#include <algorithm>

#include "content/figures/Shaping.h"
#include "engine/animation/Cape.h"

namespace content {
namespace {

using enum HumanBone;

constexpr int DrapeColumns = 9;  // of the right half, above those of the trunk: other ones would cut through it
constexpr float Crotch = 900;    // below it cloth hangs round both legs

}  // namespace

Tailor::Tailor(FigureModel& model, const BodyShape& shape, const Worn& worn)
    : _model(model), _shape(shape), _worn(worn) {
    const engine::BoneMask arms = engine::MaskFrom(RightUpperArm) | engine::MaskFrom(LeftUpperArm) |
                                  engine::MaskOf(RightShoulderHelper) | engine::MaskOf(LeftShoulderHelper);
    // Keeps indices rather than pointers, since the vertex list grows while cloth is added. A
    // vertex is left out when its strongest bone belongs to an arm or is a shoulder helper.
    for (int i = 0; i < int(model.Vertices.size()); i++)
        if (!(engine::MaskOf(model.Vertices[i].Weights.Strongest()) & arms)) _trunk.push_back(i);
}

// Takes the same outfit from which `worn` was made, because the garment's index also picks its
// surface.
void Tailor::Add(const Outfit& outfit) {
    for (size_t i = 0; i < outfit.Garments.size(); i++) {
        const Garment& garment = outfit.Garments[i];
        for (const Drape& drape : garment.Drapes) {
            const size_t vertices = _model.Vertices.size(), faces = _model.Faces.size();
            Hang(drape, _worn.Surfaces[i], garment.Thickness);
            _model.Mirror(vertices, faces);
        }
        for (const Patch& patch : garment.Patches) LayOn(patch);
    }
}

// Builds the right half, ring by ring from the top. With Top 1100, Bottom 945 and 3 rows, the
// rings lie at 1100, 1048, 997 and 945, then the hem at 975, 12 further in.
void Tailor::Hang(const Drape& drape, int surface, float thickness) {
    constexpr float HemInside = 12, HemTurnsUp = 30;
    float widest[DrapeColumns] = {};
    FigureModel::Ring above;
    for (int row = 0; row <= drape.Rows + 1; row++) {  // the last row is the hem, turned inward
        const bool hem = row > drape.Rows;
        const float down = std::min(1.f, float(row) / drape.Rows);
        const float height = std::lerp(drape.Top, drape.Bottom, down) + (hem ? HemTurnsUp : 0);
        FigureModel::Ring ring;
        for (int column = 0; column < DrapeColumns; column++) {
            // The sine of 180 degrees is not exactly 0 in floats. The front and back columns need
            // x = 0 so that the mirrored half meets them without a gap.
            const bool middle = column == 0 || column == DrapeColumns - 1;
            const float angle = engine::Radians(22.5f * column);
            const Vec3 out(middle ? 0 : std::sin(angle), 0, std::cos(angle)), inside(0, std::max(height, Crotch), 0);
            // The ray starts on the body's axis, but not below the crotch, where it would start
            // between the legs and measure a single thigh. The top ring lies only 1.5 over its
            // garment, so that the drape grows out of it.
            float reach = _shape.Way(&BodyShape::Whole, inside, out) + (row == 0 ? thickness + 1.5f : drape.Lift);
            if (row > 0) reach = widest[column] = std::max(reach, widest[column]);  // cloth never goes in again
            // The flare is added after `widest` is stored, so it doesn't build up from row to row.
            // It grows faster further down: 0.375 of it halfway, the whole at the bottom.
            reach += drape.Flare * (down + down * down) / 2 - (hem ? HemInside : 0);

            const Vec3 place = Vec3(0, height, 0) + out * reach;
            Vec3 normal(0);
            // The top two rows take the body's normals, levelled a little by halving the vertical
            // part, so that the drape is shaded like the cloth it starts from.
            if (row <= 1)
                normal = engine::Normalised(_shape.Normal(&BodyShape::Whole, inside + out * reach) * Vec3(1, 0.5f, 1));
            ring.push_back(_model.Add(place, HangingWeights(place), normal));
        }
        if (!above.empty()) _model.Join(above, ring, surface, false);
        above = ring;
    }
}

/// At the waist cloth moves with the body; further down it hangs between the thighs, at its hem it also feels the
/// shins.
BoneWeights Tailor::HangingWeights(Vec3 place) const {
    const float atWaist = Rising(700, 920, place.y), legs = 0.85f * Rising(1020, 800, place.y),
                shins = 0.35f * Rising(600, 350, place.y);
    const float spine = Rising(1020, 1130, place.y), right = Rising(-80, 80, place.x);
    // The six shares sum to 1 whatever the height. Far enough to the right at height 350, the hips
    // get 0.15, the right thigh 0.55 and the right shin 0.30.
    BoneWeights weights{{Hips, (1 - legs) * (1 - spine)},
                        {Spine, (1 - legs) * spine},
                        {RightUpperLeg, legs * right * (1 - shins)},
                        {RightLowerLeg, legs * right * shins},
                        {LeftUpperLeg, legs * (1 - right) * (1 - shins)},
                        {LeftLowerLeg, legs * (1 - right) * shins}};
    // Up to 700 nothing clings, which spares the search. Above that, scaling by the rest before
    // adding keeps the sum; from 920 up the body's weights count alone.
    if (atWaist <= 0) return weights;
    weights.Scale(1 - atWaist);
    weights.Add(_model.Cling(place, _trunk), atWaist);
    return weights;
}

// Sends each point from 400 before or behind the body straight towards it, so a patch keeps its
// outline as seen from the front, whatever the body's curves.
void Tailor::LayOn(const Patch& patch) {
    constexpr float Before = 400;
    const float facing = patch.Behind ? -1 : 1;
    const int surface = _model.AddSurface(patch.Cloth);
    const size_t vertices = _model.Vertices.size(), faces = _model.Faces.size();
    FigureModel::Ring last;
    for (const std::vector<Vec2>& row : patch.Rows) {
        FigureModel::Ring ring;
        for (const Vec2& at : row) {
            const Vec3 from(at.x, at.y, Before * facing), in(0, 0, -facing);
            // Measured from the outermost layer at this height, not from the patch's own garment:
            // a lift of 2 on a shirt 10 thick gives 12, and more if a thicker garment lies over
            // it.
            const float lift = _worn.Trunk.Top(at.y).Thickness + patch.Lift;
            const Vec3 place = from + in * _shape.Way(&BodyShape::Whole, from, in, lift);
            ring.push_back(_model.Add(place, _model.Cling(place, _trunk), _shape.Normal(&BodyShape::Whole, place)));
        }
        if (!last.empty()) _model.Join(last, ring, surface, false);
        last = ring;
    }
    if (patch.Mirrored) _model.Mirror(vertices, faces);
}

FigureModel Tailor::Collar() const {
    constexpr int Columns = engine::Cape::Columns;
    constexpr float OverNeck = 14, OverShoulders = 25,
                    Between = 27;  // the cloth runs straight between its points
    std::vector<Vec3> neckline, middle, shoulders;
    for (int i = 0; i < Columns; i++) {
        const float across = 2.f * i / (Columns - 1) - 1;  // -1 left, 1 right
        // 0 points straight back and the sign of `across` picks the side. A reach of 150 goes
        // round the neck almost to the front, one of 98 ends just ahead of the shoulders.
        const auto outward = [&](float reach) {
            const float angle = engine::Radians(reach * across);
            return Vec3(std::sin(angle), 0, -std::cos(angle));
        };
        // The neckline drops towards the front, from 1530 at the nape to about 1472 at its ends.
        const Vec3 fromNeck = outward(150),
                   neck(0, 1530 - 60 * std::max(0.f, fromNeck.z) - 12 * std::abs(fromNeck.x), -18);
        neckline.push_back(_shape.Settle(&BodyShape::Whole,
                                         neck + fromNeck * _shape.Way(&BodyShape::Whole, neck, fromNeck), OverNeck));

        // Measured against the trunk alone, as the whole body would let the arms push the points
        // outward. Settling afterwards takes the whole body into account, so the cape still clears
        // the arms.
        const Vec3 fromSpine = outward(98), spine(0, 1450 + 12 * std::abs(fromSpine.x), -20);
        const Vec3 onTrunk = spine + fromSpine * _shape.Way(&BodyShape::Trunk, spine, fromSpine) +
                             engine::Up * (30 * fromSpine.x * fromSpine.x);
        shoulders.push_back(_shape.Settle(&BodyShape::Whole, onTrunk, OverShoulders));
        middle.push_back(_shape.Settle(&BodyShape::Whole, (neckline.back() + shoulders.back()) / 2.f, Between));
    }
    FigureModel collar;
    // The points go in row by row, with Columns to a row and no faces between them.
    for (const std::vector<Vec3>* row : {&neckline, &middle, &shoulders})
        for (const Vec3& place : *row)
            collar.Add(place, _model.Cling(place, _trunk), _shape.Normal(&BodyShape::Whole, place));
    return collar;
}

}  // namespace content
