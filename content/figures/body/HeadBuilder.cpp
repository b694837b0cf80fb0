/*
 * Builds the right half of a head from a HeadShape, has the model mirror it, and adds the glints
 * in the eyes last. PlaceSkin fills a grid of vertices whose indices are kept in _above and
 * _below; the two differ along the slits of eye and mouth. The later parts hang on that grid:
 * lashes grow from the upper lid and the mouth cavity from the lips, so the skin has to come
 * first. Add also records where a vertex lies in the head and, near by, how it moves with the
 * face. From afar the slits are closed and their faces get dark surfaces.
 */
#include "content/figures/body/HeadBuilder.h"

#include <algorithm>

#include "content/figures/Shaping.h"

namespace content {
namespace {

constexpr int Slices = HeadShape::Slices, Columns = HeadShape::Columns;
constexpr int MouthSlice = HeadShape::MouthSlice, MouthColumns = HeadShape::MouthColumns;
constexpr int EyeSlice = HeadShape::EyeSlice, InnerCorner = HeadShape::InnerCorner,
              OuterCorner = HeadShape::OuterCorner;

}  // namespace

void HeadBuilder::Build() {
    // The counts mark where this head begins in a model that may already hold other parts, and
    // tell Mirror what to double.
    const size_t vertices = _model.Vertices.size(), faces = _model.Faces.size();
    BuildSkin();
    if (!_hair.CoversEars()) BuildEar();
    if (Detail == Detail::Near) {
        BuildLashes();
        BuildEyeball();
        BuildBrow();
        BuildMouth();
    }
    _model.Mirror(vertices, faces);
    // Glints come after mirroring because they are not symmetrical; BuildGlints makes both itself.
    if (Detail == Detail::Near) BuildGlints();
}

int HeadBuilder::Add(const FacePoint& point, const BoneWeights& weights) {
    const int vertex = _model.Add(InFigure(point.At), weights);
    // The list is indexed by the model's own vertex numbers, so vertices added elsewhere leave
    // unused entries. This relies on a new vertex having the highest number so far; a lower one
    // would cut the list short.
    _inHead.resize(vertex + 1);
    _inHead[vertex] = point.At;
    // Rigid points and distant heads get no moves. The index has to be taken before the push, when
    // the size still equals the place of the new entry.
    if (point.Is != FacePoint::Rigid && Detail == Detail::Near) {
        _model.Vertices[vertex].Moves = int(_model.FaceMoves.size());
        _model.FaceMoves.push_back(MovesOf(_shape, point));
    }
    return vertex;
}

void HeadBuilder::BuildSkin() {
    // All vertices are placed before any face is made, since a face reaches into the next slice
    // and column.
    for (int slice = 0; slice < Slices; slice++)
        for (int column = 0; column < Columns; column++) PlaceSkin(slice, column);

    const bool far = Detail == Detail::Far;
    for (int slice = 0; slice + 1 < Slices; slice++)
        for (int column = 0; column + 1 < Columns; column++) {
            // The lower two corners decide, since the upper ones lie higher still above the
            // hairline. A bald head covers nothing and keeps all its faces.
            if (far && _hair.Covers(_inHead[_above[slice][column]]) && _hair.Covers(_inHead[_above[slice][column + 1]]))
                continue;
            // Slices count upward, so a face stands on the _above vertices of its own slice and
            // ends at the _below vertices of the next. This is what leaves the slits open: skin
            // under the eye stops at the lower lid, and skin over it starts from the upper one.
            _model.AddFace(_above[slice][column], _above[slice][column + 1], _below[slice + 1][column + 1],
                           _below[slice + 1][column], SurfaceOf(slice, column));
        }
    // Hair hides the top of a distant head, so the closing fan is left out unless the head is
    // bald.
    if (far && !_hair.Bald) return;
    const int crown = Add({{0, 98, -5}, Slices - 1, 0, FacePoint::Rigid});
    for (int column = 0; column + 1 < Columns; column++)
        _model.AddFace(_above[Slices - 1][column], _above[Slices - 1][column + 1], crown, -1, FigureModel::Skin);
}

/// From afar eyes and mouth are closed, and painted.
void HeadBuilder::PlaceSkin(int slice, int column) {
    const bool far = Detail == Detail::Far;
    int &above = _above[slice][column], &below = _below[slice][column];
    Vec3 at = _shape.Point(slice, column);
    // The last column lies on the plane of symmetry. A cosine that is merely close to zero would
    // leave a seam after mirroring.
    if (column == Columns - 1) at.x = 0;

    if (slice == EyeSlice && column >= InnerCorner && column <= OuterCorner) return PlaceLids(column, at.x);
    // The lips start 0.1 mm apart as separate vertices, each with its own role, so the mouth can
    // open. The corner column keeps one shared vertex, which is set slightly up and back.
    if (slice == MouthSlice && column < MouthColumns && !far) {
        above = Add({at + Vec3(0, 0.05f, 0), slice, column, FacePoint::UpperLip});
        below = Add({at - Vec3(0, 0.05f, 0), slice, column, FacePoint::LowerLip});
        return;
    }
    if (slice == MouthSlice && column == MouthColumns) at += Vec3(0, 0.4f, -1.4f);
    // The lowest two slices share their weight with the neck, 0.6 and 0.25, so the skin under the
    // jaw bends instead of tearing when the head turns.
    const float neck = slice == 0 ? 0.6f : slice == 1 ? 0.25f : 0;
    above = below = Add({at, slice, column}, {{HumanBone::Head, 1 - neck}, {HumanBone::Neck, neck}});
    if (!far) _model.Vertices[above].Tint = ComplexionAt(at);
}

void HeadBuilder::PlaceLids(int column, float x) {
    int &above = _above[EyeSlice][column], &below = _below[EyeSlice][column];
    const bool corner = column == InnerCorner || column == OuterCorner;
    // At the corners the share is set to exactly 0 or 1 rather than computed. Both lids nearly
    // meet there, so one rigid vertex serves for both and the slit is pinned at its ends.
    const float along = corner ? column == OuterCorner : HeadShape::AlongEye(x), upper = _shape.UpperLid(along),
                lower = _shape.LowerLid(along);
    // Takes the depth from the eyeball, so that a lid lies on the ball at whatever height it is
    // given.
    const auto lid = [&](float height, float over) { return Vec3(x, height, _shape.OnEyeball(x, height, over)); };
    if (corner)
        above = below = Add({lid(upper, along ? 1.5f : 2.5f), EyeSlice, column, FacePoint::Rigid, along});
    else if (Detail == Detail::Far)
        above = below = Add({lid((upper + lower) / 2, 1), EyeSlice, column});
    else {
        above = Add({lid(upper, 1.2f), EyeSlice, column, FacePoint::UpperLid, along});
        below = Add({lid(lower, 0.9f), EyeSlice, column, FacePoint::LowerLid, along});
    }
}

/// Cheeks and nose are rosy; where a man shaves it is darker.
Vec3 HeadBuilder::ComplexionAt(Vec3 at) const {
    const float rosy =
        0.65f * Bell((at.x - 45) / 17) * Bell((at.y + 31) / 15) + 0.6f * Bell(at.x / 14) * Bell((at.y + 38) / 9);
    // The shadow fades in below the nose and from the ears forward, is weakened round the mouth,
    // and vanishes as Female reaches 1.
    const float shaved = (1 - _shape.Has.Female) * Rising(-44, -56, at.y) * Rising(-30, 10, at.z) *
                         (1 - 0.8f * Bell((at.y + 67) / 5) * Bell(at.x / 28));
    // Both tints multiply, starting from white: a rosy of 0.65 alone gives 1.013, 0.916 and 0.903.
    return engine::Lerp(Vec3(1), {1.02f, 0.87f, 0.85f}, rosy) * engine::Lerp(Vec3(1), {0.86f, 0.87f, 0.9f}, shaved);
}

// A face is named by its lower slice and its column nearer the nose. The plain numbers are rows of
// the table in HeadShape.cpp, so they have to change with it; slice 9, for one, is the upper edge
// of the upper lip. Lips are decided before the beard, which therefore can't grow over them.
int HeadBuilder::SurfaceOf(int slice, int column) const {
    if (Detail == Detail::Far && column > InnerCorner && column < OuterCorner - 1) {
        if (slice == EyeSlice - 1 || slice == EyeSlice) return FigureModel::Lashes;
        if (slice == EyeSlice + 2) return FigureModel::Brows;
    }
    if (slice >= MouthSlice - 2 && slice <= MouthSlice + 1 && column < MouthColumns) return FigureModel::Lips;
    const bool moustache = slice == 9 && column <= MouthColumns;
    const bool chin = slice >= 2 && slice <= 4 && column <= 4,
               besideMouth = slice >= 5 && slice <= 8 && column == MouthColumns;
    // Under the mouth the jaw reaches to the middle of the face; beside it, it starts at the
    // corner of the mouth.
    const bool jaw = slice >= 1 && slice <= 8 && column >= (slice <= 4 ? 0 : MouthColumns) && column < HeadShape::Side;
    const bool sideburn = slice >= 9 && slice <= 13 && column == HeadShape::Side - 1;
    const bool covered = (Beard == Beard::Full && (moustache || jaw || sideburn)) ||
                         (Beard == Beard::Goatee && (moustache || chin || besideMouth)) ||
                         (Beard == Beard::Moustache && moustache);
    return covered ? FigureModel::Beard : FigureModel::Skin;
}

void HeadBuilder::BuildLashes() {
    const float female = _shape.Has.Female;
    Ring lid, lashes;
    for (int column = InnerCorner; column <= OuterCorner; column++) {
        lid.push_back(_above[EyeSlice][column]);
        const bool outer = column == OuterCorner;
        const float along = column == InnerCorner ? 0
                            : outer               ? 1
                                                  : HeadShape::AlongEye(HeadShape::ColumnX(EyeSlice, column));
        // Lashes are longest near the middle of the lid. With Female 0 that is 1.5 mm, and 0.8 at
        // the inner corner.
        const float width = (1.5f + 0.7f * female) *
                            (0.25f + 0.75f * std::sin(engine::Pi * std::clamp(along * 0.8f + 0.12f, 0.f, 1.f)));
        const Vec3 onLid = _inHead[lid.back()];
        Vec3 at = onLid + (outer ? Vec3(1.6f + 1.2f * female, 0.8f + female + 0.3f * width, 0) : Vec3(0, -width, 0));
        at.z = _shape.OnEyeball(at.x, at.y, 1.7f);
        // Past the corner the point may lie beside the ball, where OnEyeball falls back to the
        // depth of the eye's centre. This keeps the tip in front of the lid.
        if (outer) at.z = std::max(at.z, onLid.z + 0.6f);
        lashes.push_back(Add({at, EyeSlice, column, FacePoint::Lashes, along}));
    }
    _model.Join(lid, lashes, FigureModel::Lashes, false);
}

void HeadBuilder::BuildEyeball() {
    struct Circle {
        float Angle;  // from the line of sight
        int Surface;
    };
    // Each surface fills the belt that ends at its angle: pupil to 10.5 degrees, iris to 22.5, a
    // dark rim to 25.5, then white. Behind 62 degrees the ball stays open.
    static constexpr Circle Circles[] = {{10.5f, FigureModel::Pupil},
                                         {22.5f, FigureModel::Iris},
                                         {25.5f, FigureModel::Lashes},
                                         {62, FigureModel::EyeWhite}};
    constexpr int Sides = 14;
    const Vec3 centre = InFigure(HeadShape::EyeCentre);
    Ring last;
    for (const Circle& circle : Circles) {
        Ring ring;
        const float away = engine::Radians(circle.Angle);
        for (int i = 0; i < Sides; i++) {
            const float round = 2 * engine::Pi * i / Sides;
            const Vec3 out(std::sin(away) * std::cos(round), std::sin(away) * std::sin(round), std::cos(away));
            // Goes to the model directly: the ball turns with the bone of the eye and takes no
            // part in the moves of the face.
            ring.push_back(_model.Add(centre + out * HeadShape::EyeRadius, HumanBone::RightEye, out));
        }
        if (last.empty())
            _model.Close(ring, centre + engine::Forward * HeadShape::EyeRadius, circle.Surface);
        else
            _model.Join(last, ring, circle.Surface);
        last = ring;
    }
}

void HeadBuilder::BuildGlints() {
    for (const float side : {1.f, -1.f}) {  // the sky's reflection: in both eyes on the same side
        const Vec3 centre = InFigure(HeadShape::EyeCentre * Vec3(side, 1, 1));
        // The sideways offset is not multiplied by side, so both glints sit to the same side of
        // their pupils. The disc floats 0.35 mm in front of the ball to stay visible.
        const Vec3 middle = centre + engine::Normalised(Vec3(0.13f, 0.17f, 1)) * (HeadShape::EyeRadius + 0.35f);
        Ring ring;
        for (int i = 0; i < 6; i++) {
            const float round = engine::Radians(60.f * i);
            ring.push_back(_model.Add(middle + Vec3(std::cos(round), std::sin(round), 0) * 1.9f,
                                      side > 0 ? HumanBone::RightEye : HumanBone::LeftEye));
        }
        _model.Close(ring, middle + engine::Forward * 0.1f, FigureModel::Glint);
    }
}

void HeadBuilder::BuildBrow() {
    struct Row {
        float X, Y, HalfHeight;
    };
    static constexpr Row Brow[] = {{10.5f, 20.5f, 2.6f}, {17, 22.8f, 3.5f}, {25, 24.6f, 3.5f},
                                   {34, 25.6f, 3.1f},    {43, 24, 2.4f},    {51, 19.5f, 0.8f}};
    const float heavy = _shape.Has.Brows, female = _shape.Has.Female;
    Ring upper, ridge, lower;
    for (const Row& row : Brow) {
        // Works because row is a reference into the array; a copy would have an unrelated address.
        // Six rows give shares of 0, 0.2 and so on up to 1.
        const float along = float(&row - Brow) / (std::size(Brow) - 1);
        // Heavy brows sink by 2.6 mm at the nose and rise by 0.6 at the outer end, which gives a
        // sterner slant.
        const float height = row.Y + 1.5f * female + heavy * std::lerp(-2.6f, 0.6f, along);
        const float half = row.HalfHeight * (1 - 0.38f * female);
        const auto add = [&](float y, float lift) {
            // Depth comes from the skin at the same spot, so brows follow the brow ridge. The
            // middle line stands 2.6 mm off and both edges 0.4, like a low roof.
            return Add({{row.X, y, _shape.Front(row.X, y) + lift}, EyeSlice + 3, 0, FacePoint::Brow, along});
        };
        upper.push_back(add(height + half, 0.4f));
        ridge.push_back(add(height, 2.6f));
        lower.push_back(add(height - half, 0.4f));
    }
    _model.Join(upper, ridge, FigureModel::Brows, false);
    _model.Join(ridge, lower, FigureModel::Brows, false);
}

void HeadBuilder::BuildEar() {
    struct Rim {
        float Up, Ahead, Out;
    };
    static constexpr Rim Outline[] = {{20, 10, 1},  {28, 4, 4},   {29, -7, 7}, {21, -16, 10}, {6, -17, 10},
                                      {-8, -12, 8}, {-20, -6, 6}, {-26, 2, 4}, {-20, 8, 2},   {0, 10, 2}};
    // Follows the width of the head, so the ear stays attached to wide and narrow faces alike.
    const Vec3 root(74 * _shape.WidthAt(-10), -9, -12);
    Ring behind, rim, shell;
    for (const Rim& r : Outline) {
        const float leans = r.Up * -0.16f;
        const auto add = [&](Vec3 at) { return Add({root + at, 12, HeadShape::Side, FacePoint::Rigid}); };
        // This ring lies 6 mm inside the head, so the ear has no visible gap where it meets the
        // skin. The slant moves the top backward and the bottom forward.
        behind.push_back(add({-6, r.Up * 0.84f, r.Ahead * 0.7f + leans + 2}));
        rim.push_back(add({r.Out, r.Up, r.Ahead + leans}));
        shell.push_back(add({r.Out * 0.6f, r.Up * 0.7f, r.Ahead * 0.62f + leans + 1}));
    }
    _model.Join(behind, rim, FigureModel::Skin);
    _model.Join(rim, shell, FigureModel::Skin);
    _model.Close(shell, InFigure(root + Vec3(0, -2, 2)), FigureModel::Skin);
}

void HeadBuilder::BuildMouth() {
    struct Depth {
        float Width, Gap, Back;  // how the slit widens inward
        int Surface;
    };
    static constexpr Depth Depths[] = {{0.97f, 0.8f, 5, FigureModel::Lips}, {0.9f, 7, 26, FigureModel::Mouth}};
    Ring last;
    std::vector<FacePoint> rim;
    const auto slit = [&](int column, FacePoint::Role role) {
        const int vertex = role == FacePoint::UpperLip ? _above[MouthSlice][column] : _below[MouthSlice][column];
        last.push_back(vertex);
        rim.push_back({_inHead[vertex], MouthSlice, column, column == MouthColumns ? FacePoint::Skin : role});
    };
    // Walks the upper lip outward and the lower one back, taking the corner once. The chain starts
    // and ends at the middle of the face and is joined open; mirroring supplies the other half.
    for (int column = 0; column <= MouthColumns; column++) slit(column, FacePoint::UpperLip);
    for (int column = MouthColumns - 1; column >= 0; column--) slit(column, FacePoint::LowerLip);
    for (const Depth& depth : Depths) {
        Ring ring;
        // Copies each lip point on purpose: every depth is measured from the lips, not from the
        // ring before it, so the second lies 26 mm behind them, not 31. The copy keeps its role,
        // so the inside of the mouth is moved as part of the same lip.
        for (FacePoint point : rim) {
            const float gap = point.Is == FacePoint::UpperLip   ? depth.Gap
                              : point.Is == FacePoint::LowerLip ? -depth.Gap
                                                                : 0;
            point.At = {point.At.x * depth.Width, point.At.y + gap, point.At.z - depth.Back};
            ring.push_back(Add(point));
        }
        _model.Join(last, ring, depth.Surface, false);
        last = ring;
    }
    const int throat = Add({{0, HeadShape::MouthHeight, 50}, MouthSlice, 0, FacePoint::Rigid});
    for (size_t i = 0; i + 1 < last.size(); i++) _model.AddFace(last[i], last[i + 1], throat, -1, FigureModel::Mouth);

    for (const bool upper : {true, false}) {
        Ring edge, gum;
        for (int i = 0; i <= 4; i++) {
            // The row of teeth curves back: at x = 23.2 it lies 11.3 mm behind the front ones. The
            // upper edge reaches 1.5 mm below the lower, so the lower teeth stand 2 mm further
            // back to avoid crossing them.
            const float x = 5.8f * i, z = _shape.Front(0, HeadShape::MouthHeight) - 9.5f - x * x * 0.021f;
            const FacePoint::Role role = upper ? FacePoint::UpperTeeth : FacePoint::LowerTeeth;
            edge.push_back(Add({{x, upper ? -71.5f : -70.f, upper ? z : z - 2}, MouthSlice, InnerCorner, role}));
            gum.push_back(Add({{x * 0.97f, upper ? -57.f : -80.f, z - 2}, MouthSlice, InnerCorner, role}));
        }
        _model.Join(edge, gum, FigureModel::Teeth, false);
    }
}

}  // namespace content
