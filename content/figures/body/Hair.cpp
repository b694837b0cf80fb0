/*
 * Turns a hair style into mesh laid over the skull of a HeadShape. The presets fill in a
 * HairStyle, several of them by altering Combed. HairBuilder::Build then makes a shell from the
 * hairline up to the crown, and adds locks, a bun or a tail where the style asks for them. Points
 * are worked out in the head's own space and pass through Add into the figure, while the closing
 * points of rings go straight to the model and have to be in figure space already. Covers reads
 * the same hairline, so that HeadBuilder can leave out skin under the hair.
 */
#include "content/figures/body/Hair.h"

#include <algorithm>

#include "content/figures/Shaping.h"

namespace content {
namespace {

// Columns run from the front down the right side to the back and return on the left: column 20
// takes hairline entry 8 with its angle negated. Thickness repeats its clumps every four columns,
// so the count must stay a multiple of four for the pattern to close; 28 gives seven waves.
constexpr int Columns = 28, Half = Columns / 2;
constexpr float Crown = 98;

/// Where hair begins, from the forehead over the temple and the ear to the nape.
struct Edge {
    float Angle, Height;
};
// Angles must rise from 0 to 180, because Covers searches them in order and interpolates between
// neighbours.
constexpr Edge Hairline[Half + 1] = {{0, 59},  {12, 60},   {25, 61},   {38, 59},   {50, 53},
                                     {60, 38}, {68.5f, 6}, {77, 2},    {86, 22},   {97, 24},
                                     {108, 4}, {120, -28}, {138, -46}, {158, -52}, {180, -54}};
constexpr int HangsFrom = 6;  // columns behind the face carry long hair

}  // namespace

HairStyle HairStyle::Hero() {
    HairStyle s{.Sides = 4, .Top = 13, .Front = 9, .Parting = 0.3f};
    for (int i = 0; i < 7; i++) {  // combed up and over
        const float angle = -40 + 13.3f * i;
        // The first and last lock start 3 mm lower than the rest. Each sweeps further round than
        // the one before, from 26 degrees up to 38, and the middle one stands highest: 7 mm
        // against 4.3 at both ends.
        s.Locks.push_back({{angle, i % 6 ? 57.5f : 54.5f},
                           {angle + 26 + 2 * i, 90 - std::abs(i - 2.f) * 1.5f},
                           12.5f,
                           7 - std::abs(i - 3.f) * 0.9f});
    }
    return s;
}

HairStyle HairStyle::Cropped() { return {.Sides = 2, .Top = 5, .Front = 1}; }

HairStyle HairStyle::Tousled() {
    HairStyle s{.Sides = 5, .Top = 12, .Front = 4};
    for (int i = 0; i < 9; i++)
        s.Locks.push_back(
            {{-64 + 16.f * i, 70 + 8.f * (i & 1)}, {-58 + 16.f * i + 10 * (i % 3 - 1), 36 + 6.f * (i % 3)}, 12, 5});
    for (int i = 0; i < 8; i++) s.Locks.push_back({{45.f * i - 180, 86}, {45.f * i - 150, 48 + 5.f * (i & 1)}, 15, 5});
    return s;
}

HairStyle HairStyle::Combed() {
    HairStyle s{.Sides = 4, .Top = 10, .Front = 4};
    // A local angle, not the field of the same name, which stays 0 here. Four locks fall to the
    // right from -14, -7, 0 and 7 degrees, three to the left from -22, -28 and -34, which leaves
    // the parting between them.
    constexpr float Parting = -18;
    for (int i = 0; i < 4; i++)
        s.Locks.push_back({{Parting + 4 + 7 * i, 88 - 2.5f * i}, {58 + 6.f * i, 46 - 9.f * i}, 14, 6, 9});
    for (int i = 0; i < 3; i++)
        s.Locks.push_back({{Parting - 4 - 6 * i, 88 - 2.5f * i}, {-60 - 7.f * i, 44 - 10.f * i}, 14, 6, 7});
    return s;
}

HairStyle HairStyle::Curly() { return {.Sides = 26, .Top = 34, .Front = 6, .Clumps = 5}; }

HairStyle HairStyle::Bob() {
    HairStyle s = Combed();
    s.Sides = 12, s.Top = 15, s.Parting = 0.3f, s.Length = 66;
    return s;
}

HairStyle HairStyle::Long() {
    HairStyle s = Combed();
    s.Sides = 10, s.Top = 13, s.Front = 3, s.Length = 150;
    return s;
}

HairStyle HairStyle::PonyTail() {
    HairStyle s = Combed();
    s.Top = 9, s.Front = 1, s.Tail = true;
    return s;
}

HairStyle HairStyle::Knot() {
    HairStyle s = Combed();
    s.Sides = 6, s.Top = 12, s.Front = 3, s.Bun = true;
    return s;
}

HairStyle HairStyle::None() { return {.Bald = true}; }

// Finds the stretch of hairline at the angle of the point, measured about the skull's axis at z =
// -6, and asks whether the point lies more than 9 mm above it. Straight ahead the line is at 59,
// so skin counts as covered from just above 68. Long hair makes no difference: what hangs below
// the hairline is not counted.
bool HairStyle::Covers(Vec3 inHead) const {
    constexpr float Overlap = 9;
    const float angle = engine::Degrees(std::atan2(std::abs(inHead.x), inHead.z + 6));
    int next = 1;
    while (next < Half && Hairline[next].Angle < angle) next++;
    const Edge &a = Hairline[next - 1], &b = Hairline[next];
    const float line = std::lerp(a.Height, b.Height, engine::InverseLerp(a.Angle, b.Angle, angle));
    return !Bald && inHead.y > line + Overlap;
}

void HairBuilder::Build() {
    if (_style.Bald) return;
    BuildShell();
    if (Detail == Detail::Near)
        for (const Lock& lock : _style.Locks) BuildLock(lock);
    if (_style.Bun) BuildBun();
    if (_style.Tail) BuildTail();
}

int HairBuilder::Add(Vec3 inHead) {
    // Long strands follow the chest in part, so that they don't swing through the shoulders when
    // the head turns. The two weights add up to 1.
    const float onShoulders = 0.6f * Rising(-70, -190, inHead.y);
    return _model.Add(_head.InFigure(inHead),
                      {{HumanBone::Head, 1 - onShoulders}, {HumanBone::UpperChest, onShoulders}});
}

HairBuilder::Root HairBuilder::RootAt(float angle, float height) const {
    Root root;
    root.Place = _head.Skull(angle, height);
    const Vec3 p = root.Place;
    // The normal of an ellipsoid round the skull with radii 75, 90 and 92. The height is held at
    // -10 from its centre, so that low roots point outward rather than down. Skull answers for the
    // right side alone, hence the sign of x is restored afterwards, in both vectors.
    root.Out = engine::Normalised(
        Vec3(p.x / (75 * 75.f), std::max(height - 15, -10.f) / (90 * 90.f), (p.z + 6) / (92 * 92.f)));
    if (angle < 0) {
        root.Place.x = -root.Place.x;
        root.Out.x = -root.Out.x;
    }
    return root;
}

// Height blends from the sides to the top. The extra for the forehead swells behind the edge and
// is gone at the crown, where fromEdge is 1. Clumps are a sine that advances a quarter turn per
// column and twists by 2.4 radians on the way up, so the ridges run aslant.
float HairBuilder::Thickness(float angle, float height, float fromEdge, float clump) const {
    const float up = Rising(20, 85, height), ahead = Rising(80, 15, std::abs(angle));
    return std::lerp(_style.Sides, _style.Top, up) + _style.Front * ahead * Rising(0, 0.1f, fromEdge) * (1 - fromEdge) +
           _style.Clumps * std::sin(clump * engine::Pi / 2 + fromEdge * 2.4f) * (1 - fromEdge) *
               Rising(0, 0.2f, fromEdge);
}

Vec3 HairBuilder::Combed(Vec3 place, float angle, float fromEdge) const {
    const float ahead = Rising(80, 15, std::abs(angle));
    place.x += _style.Parting * 5 * Rising(20, 85, place.y);
    place.z += _style.Front * 0.35f * ahead * Rising(0, 0.2f, fromEdge) * (1 - fromEdge);
    place.y += _style.Front * 0.25f * ahead * (1 - fromEdge);
    return place;
}

void HairBuilder::BuildShell() {
    const bool isLong = _style.Length > 0;
    const int rows = isLong ? 12 : 9;
    Ring below;
    for (int row = 0; row < rows; row++) {
        Ring ring;
        for (int k = 0; k < Columns; k++) {
            const int column = k <= Half ? k : Columns - k;
            const float side = k <= Half ? 1 : -1, angle = Hairline[column].Angle;
            const bool hangs = isLong && column >= HangsFrom;
            // Long hair starts with a hidden inner edge; over the face all early rows lie on the hairline.
            const int edge = hangs ? 1 : isLong ? 3 : 1;
            // Clamping puts the rows up to the edge on the hairline, while the last row gives 1 in
            // every column, so all meet at the crown. In short hair rows 0 and 1 give 0, row 4
            // gives 3/7 and row 8 gives 1.
            const float share = std::clamp(float(row - edge) / float(rows - 1 - edge), 0.f, 1.f);

            float line = Hairline[column].Height;
            if (column <= 4) line -= _style.Fringe * (22 - 2.5f * column + 1.5f * _style.Parting * side * column);
            // Neighbouring tips differ in length and the strands next to the face end 14 mm
            // higher. With Length 66 and Clumps 2, tips lie at -66 and -63, beside the face at
            // -52.
            if (hangs) line = -_style.Length + (column == HangsFrom ? 14 : 0) + (k & 1 ? _style.Clumps * 1.5f : 0);
            float height =
                line + (Crown - line) * std::sin(share * 0.5f * engine::Pi);  // closer where the skull is flat
            if (hangs && row == 0) height = 0;                                // the lining, seen beside the neck

            // Below height 4 hanging hair keeps the outline of the skull at 4 and drops straight
            // down; otherwise it would follow the jaw and neck inward.
            Root root = RootAt(angle * side, std::max(height, hangs ? 4.f : -200.f));
            root.Place.y = height;
            float lift = Thickness(angle, height, share, float(k));
            if (hangs) {
                // Hanging hair first stands off a little, then draws in towards its tips: at
                // height -66, down is 0.7 and the lift changes by 4 - 4.41. The lining and the
                // tips sit 6.5 mm further in. Short hair tucks its row before the edge 2.5 mm
                // under the skin, so no gap shows at the hairline.
                const float down = std::max(0.f, (4 - height) / 100);
                lift += 4 * std::min(1.f, down * 3) - 9 * down * down - (angle > 150 ? 6 * down : 0) -
                        (row <= 1 ? 6.5f : 0);
            } else if (row < edge)
                lift = -2.5f;
            else if (row == edge)
                lift = column <= 5 ? 1.5f + 4 * _style.Fringe : std::max(lift * 0.55f, column >= 10 ? 7.f : 2.f);
            else if (column <= 5 && share < 0.3f)
                lift *= std::min(1.f, 0.55f + 1.5f * share + 0.45f * _style.Fringe);
            const Vec3 place = root.Place + root.Out * lift;
            ring.push_back(Add(row < edge ? place : Combed(place, angle, share)));
        }
        if (!below.empty()) _model.Join(below, ring, FigureModel::Hair);
        below = ring;
    }
    Vec3 middle(0);
    // Vertices are already in figure space, so this mean must not go through InFigure again.
    for (const int vertex : below) middle += _model.Vertices[vertex].Place / float(Columns);
    _model.Close(below, middle + engine::Up, FigureModel::Hair);
}

void HairBuilder::BuildLock(const Lock& lock) {
    constexpr int Parts = 6;
    Vec3 path[Parts + 1], out[Parts + 1];
    for (int i = 0; i <= Parts; i++) {
        const float along = float(i) / Parts;
        const Vec2 at = engine::Lerp(lock.From, lock.To, along) + Vec2(0, lock.Sag * std::sin(engine::Pi * along));
        const Root root = RootAt(at.x, std::min(at.y, 92.f));
        const float fromEdge = std::clamp((at.y - 58) / 40, 0.f, 1.f);
        float lift = Thickness(at.x, root.Place.y, std::max(fromEdge, 0.12f), 1);
        if (at.y < 62 && std::abs(at.x) < 60) lift *= 0.35f + 0.65f * Rising(48, 62, at.y);
        // Arches the lock over the hair below and sinks its tip: a Lift of 5 adds 1.2 mm at the
        // root and takes away 1.7 at the end.
        lift += lock.Lift * std::sin(engine::Pi * std::min(1.f, along * 0.9f + 0.08f)) - (i == Parts ? 2 : 0);
        path[i] = root.Place + root.Out * lift;
        const float ahead = Rising(80, 15, std::abs(at.x)) * (1 - fromEdge);
        path[i] += Vec3(0, 0.25f, 0.35f) * (_style.Front * ahead);
        out[i] = root.Out;
    }
    Ring last;
    for (int i = 0; i <= Parts; i++) {
        const Vec3 along = engine::Normalised(path[std::min(i + 1, Parts)] - path[std::max(i - 1, 0)]);
        const Vec3 aside = engine::Normalised(glm::cross(out[i], along));
        // Widest about a third of the way along. The lower bound keeps a rounded sine of pi from
        // going negative under the root and leaves a blunt tip: Width 12 gives 9.6 at the root and
        // 1.7 at the tip.
        const float half =
            lock.Width * std::sqrt(std::max(0.02f, std::sin(engine::Pi * std::min(1.f, 0.22f + 0.78f * i / Parts))));
        // A flat triangle: both edges sink 6 mm below the path into the hair, and only the ridge
        // rises above it.
        const Ring ring = {Add(path[i] + aside * half - out[i] * 6.f), Add(path[i] + out[i] * (half * 0.42f)),
                           Add(path[i] - aside * half - out[i] * 6.f)};
        if (i == 0)
            _model.Close(ring, _head.InFigure(path[0] - along), FigureModel::Hair);
        else
            _model.Join(last, ring, FigureModel::Hair);
        last = ring;
    }
    _model.Close(last, _head.InFigure(path[Parts] + (path[Parts] - path[Parts - 1]) * 0.4f), FigureModel::Hair);
}

void HairBuilder::BuildBun() {
    constexpr int Sides = 10, Belts = 6;
    const Vec3 centre(0, 58, -104), radii(30, 28, 28);
    Ring last;
    for (int belt = 1; belt < Belts; belt++) {
        // Belts stop short of the poles, at 30 to 150 degrees, because the poles are the closing
        // points.
        const float down = engine::Pi * belt / Belts;
        Ring ring;
        for (int i = 0; i < Sides; i++) {
            const float round = 2 * engine::Pi * i / Sides;
            ring.push_back(
                Add(centre +
                    Vec3(std::sin(down) * std::cos(round), std::cos(down), std::sin(down) * std::sin(round)) * radii));
        }
        if (last.empty())
            _model.Close(ring, _head.InFigure(centre + Vec3(0, radii.y, 0)), FigureModel::Hair);
        else
            _model.Join(last, ring, FigureModel::Hair);
        last = ring;
    }
    _model.Close(last, _head.InFigure(centre - Vec3(0, radii.y, 0)), FigureModel::Hair);
}

void HairBuilder::BuildTail() {
    constexpr int Sides = 8, Parts = 6;
    Ring last;
    for (int part = 0; part <= Parts; part++) {
        const float along = float(part) / Parts;
        // Leaves the head at z = -109, swings out to about -130 and returns to -76 at the neck.
        // The minimum stops the sine at pi, where it would turn negative.
        const Vec3 centre(0, 56 - 165 * along,
                          -96 - 42 * std::sin(engine::Pi * std::min(1.f, along * 1.05f + 0.1f)) + 20 * along);
        const float radius = part == 0 ? 12 : part == 1 ? 20 : 29 - 20 * along * along;
        Ring ring;
        for (int i = 0; i < Sides; i++) {
            const float round = 2 * engine::Pi * i / Sides;
            ring.push_back(Add(centre + Vec3(std::cos(round), 0, std::sin(round) * 0.8f) * radius));
        }
        if (last.empty())
            _model.Close(ring, _head.InFigure(centre + Vec3(0, 6, 6)), FigureModel::Hair);
        else
            _model.Join(last, ring, FigureModel::Hair);
        last = ring;
    }
    _model.Close(last, _head.InFigure({0, -104, -92}), FigureModel::Hair);
}

}  // namespace content
