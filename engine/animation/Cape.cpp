#include "engine/animation/Cape.h"

#include "engine/animation/Rig.h"
#include "engine/physics/Physics.h"

namespace engine {
namespace {

using enum HumanBone;

constexpr int Columns = Cape::Columns, Rows = Cape::Rows, Pinned = Cape::PinnedRows;
constexpr int At(int row, int column) { return row * Columns + column; }

constexpr float UsualLeg = 0.985f;          // metres: lengths below are those of such a body
constexpr float StepTime = 1 / 120.f;       // seconds
constexpr int Rounds = 5;                   // of tightening the cloth in a step
constexpr float Gathering = 1.12f;          // the first free row is wider than what it hangs on: that makes the folds
constexpr float MostWind = 20;              // metres a second: faster flight looks no different
constexpr float Wake = 0.2f;                // of the headwind swirls off the wearer's back
constexpr float MostPull = 12;              // metres a second²: who starts like a shot keeps his cape off his face
constexpr float Teleport = 60;              // metres a second: nobody speeds up by that in a frame

/// What the cloth cannot enter. Rows that are not in the middle count for both sides.
struct BodyPart {
    HumanBone From;
    Vec3 FromPlace;
    HumanBone To;
    Vec3 ToPlace;
    float Radius;
    bool IsMiddle = false;
};
const BodyPart Body[] = {
    {Hips,          {0.06f, -0.04f, -0.005f},   Spine,          {0.05f, 0.05f, 0},          0.118f},
    {Chest,         {0.07f, 0, 0},              UpperChest,     {0.085f, 0.05f, 0},         0.122f},
    {RightUpperLeg, {0, 0, 0},                  RightLowerLeg,  {0, 0, 0},                  0.088f},
    {RightLowerLeg, {0, 0, 0},                  RightFoot,      {0, 0, 0},                  0.072f},
    {RightUpperArm, {0, 0, 0},                  RightLowerArm,  {0, 0, 0},                  0.070f},
    {RightLowerArm, {0, 0, 0},                  RightHand,      {0, 0, 0},                  0.052f},
    {UpperChest,    {-0.13f, 0.085f, -0.01f},   UpperChest,     {0.13f, 0.085f, -0.01f},    0.085f, true},
    {Neck,          {0, 0, 0},                  Head,           {0, 0.02f, 0},              0.070f, true},
};

Vec3 ClampedTo(Vec3 v, float most) {
    const float length = glm::length(v);
    return length > most ? v * (most / length) : v;
}

/// The corners of a sheet with a front and a back, which lie apart by a few millimetres.
constexpr int FineRows = 2 * Rows - 1, FineColumns = 2 * Columns - 1, FineCount = FineRows * FineColumns;
constexpr float HalfThickness = 0.0025f;

MeshData Sheet(Color outside, Color inside) {
    MeshData sheet;
    for (const bool back : {false, true}) {
        const uint32_t first = uint32_t(sheet.Positions.size());
        for (int row = 0; row < FineRows; ++row)
            for (int column = 0; column < FineColumns; ++column) {
                sheet.Uvs.push_back({float(column) / (FineColumns - 1), 1 - float(row) / (FineRows - 1)});
                sheet.Colors.push_back(back ? inside : outside);
                sheet.Positions.push_back(Vec3(0));
                if (row + 1 == FineRows || column + 1 == FineColumns) continue;
                const uint32_t a = first + uint32_t(row * FineColumns + column), b = a + 1;
                const uint32_t c = a + FineColumns, d = c + 1;
                if (back) sheet.AddTriangle(a, c, b), sheet.AddTriangle(b, c, d);
                else sheet.AddTriangle(a, b, c), sheet.AddTriangle(b, d, c);
            }
    }
    sheet.Normals.assign(sheet.Positions.size(), Up);
    return sheet;
}

}  // namespace

void Cape::OnCreated() {
    Ref<MeshRenderer> renderer = Object()->Get<MeshRenderer>();
    if (!renderer) renderer = Object()->Add<MeshRenderer>();
    renderer->Mesh = nullptr;               // that of the original, if it is a copy
}
void Cape::OnEnabled() {
    Reset();
    All.Add(*this);
}
void Cape::OnDisabled() { All.Remove(*this); }

void Cape::Pin(const MeshData& collar, std::vector<Ref<Transform>> bones) {
    _bones = std::move(bones);
    _points.clear();
    for (size_t i = 0; i < collar.VertexCount(); ++i) {
        const SkinWeights& weights = collar.Weights[i];
        Point& point = _points.emplace_back(Point{weights.Bones, {}, weights.Shares});
        for (int k = 0; k < 4; ++k)
            point.Places[k] = TransformPoint(collar.BindPoses[weights.Bones[k]], collar.Positions[i]);
    }
    Reset();
}

void Cape::ReplaceBones(const std::function<Ref<Transform>(const std::string& name)>& find) {
    for (Ref<Transform>& bone : _bones)
        if (bone)
            if (const Ref<Transform> other = find(bone->Name)) bone = other;
    Reset();
}

void Cape::AdvanceAll(float delta, float unscaledDelta) {
    All.ForEach("hanging", [=](Cape& cape) { cape.Advance(cape.UnscaledTime ? unscaledDelta : delta); });
}

void Cape::Advance(float delta) {
    if (_points.size() != size_t(Columns * Pinned) || _bones.empty()) return;
    const Wearer wearer = Look(delta);
    if (_particles->empty()) HangDown(wearer);

    const int steps = std::clamp(int(std::lround(delta / StepTime)), delta > 0 ? 1 : 0, 6);
    for (int step = 0; step < steps; ++step) {
        Move(wearer, delta / float(steps), 1 / float(steps - step));
        for (int round = 0; round < Rounds; ++round) {
            Tighten();
            if (round % 2 == 0) KeepOut(wearer);
        }
    }
    WriteMesh(wearer);
}

Cape::Wearer Cape::Look(float delta) {
    const Ref<Rig> rig = _bones.front()->InParents<Rig>();
    if (!rig) detail::ThrowMissing("the rig of a cape");
    const Ref<Transform> chest = rig->Bone(UpperChest);

    Wearer wearer{.Origin = chest->Position(), .Front = chest->Forward(), .Rotation = chest->Rotation()};
    wearer.Scale = rig->LegLength / UsualLeg * rig->Object()->WorldScale().y;
    const Hit ground = Physics::CastRay(wearer.Origin, -Up, 1.6f * wearer.Scale, DefaultLayers, Triggers::Ignored);
    wearer.Floor = ground ? ground.Point.y - wearer.Origin.y + 0.015f : -1e9f;

    wearer.Turbulence = Wind.Turbulence;
    if (!IndependentWind) wearer.Wind = WindZone::Velocity(wearer.Turbulence);
    else wearer.Wind = Wind.Velocity(WindRelativeTransform ? WindRelativeTransform->Rotation() : Object()->Rotation());

    if (delta > 0) {
        const Vec3 velocity = (wearer.Origin - _lastOrigin) / delta;
        const bool jumped = _particles->empty() || glm::length(velocity - _lastVelocity) > Teleport;
        const Vec3 felt = jumped ? Vec3(0) : velocity;
        const Vec3 headwind = ClampedTo(felt * -MotionWeight, MostWind);
        wearer.Wind += headwind - wearer.Front * (Wake * glm::length(headwind));
        if (!jumped) wearer.Pull = ClampedTo((_lastVelocity - velocity) / delta, MostPull) * MotionWeight;
        _lastVelocity = _particles->empty() ? Vec3(0) : velocity;  // at first nobody knows where he was
    }
    _lastOrigin = wearer.Origin;
    _gusts += delta;

    _pins.clear();
    for (const Point& point : _points) {
        Vec3 place(0);
        for (int k = 0; k < 4; ++k)
            if (point.Shares[k] > 0)
                place += (_bones[point.Bones[k]]->ToWorld(point.Places[k]) - wearer.Origin) * point.Shares[k];
        _pins.push_back(place);
    }
    FindBody(*rig, wearer);
    Measure(wearer);
    return wearer;
}

void Cape::FindBody(const Rig& rig, const Wearer& wearer) {
    _body.clear();
    const float offsets = rig.LegLength / UsualLeg;
    for (const BodyPart& part : Body)
        for (const float side : {1.f, -1.f}) {
            if (side < 0 && part.IsMiddle) continue;
            const auto bone = [&](HumanBone of) { return rig.Bone(side < 0 ? MirrorOf(of) : of); };
            const Ref<SceneObject> from = bone(part.From), to = bone(part.To);
            if (!from || !to) continue;
            const Vec3 mirrored = Vec3(side, 1, 1) * offsets;
            const Vec3 a = from->ToWorld(part.FromPlace * mirrored) - wearer.Origin,
                       b = to->ToWorld(part.ToPlace * mirrored) - wearer.Origin;
            _body.push_back({a, b - a, part.Radius * wearer.Scale});
        }
}

/// How far apart the particles of each row are.
void Cape::Measure(const Wearer& wearer) {
    const Vec3* const last = &_pins[At(Pinned - 1, 0)];
    float collar = 0;
    for (int column = 0; column + 1 < Columns; ++column) collar += Distance(last[column], last[column + 1]);
    _rowHeight = Length * wearer.Scale / (Rows - Pinned);
    for (int row = 0; row < Rows; ++row) {
        const float down = std::max(0.f, float(row - Pinned + 1) / (Rows - Pinned));
        _columnWidths[row] =
            Lerp(row < Pinned ? collar : collar * Gathering, Width * wearer.Scale, down) / (Columns - 1);
    }
}

void Cape::HangDown(const Wearer& wearer) {
    for (int row = 0; row < Rows; ++row)
        for (int column = 0; column < Columns; ++column) {
            const int free = row - Pinned + 1;
            const float spread =
                (float(column) - 0.5f * (Columns - 1)) * (_columnWidths[row] - _columnWidths[Pinned - 1]) * 0.7f;
            const float fold = 0.022f * std::sin(float(column) * Pi / 2) - 0.05f - 0.02f * float(row);
            const Vec3 hanging = wearer.Rotation * Vec3(spread, 0, fold) - Up * (_rowHeight * float(free));
            _particles->push_back(free <= 0 ? _pins[At(row, column)] : _pins[At(Pinned - 1, column)] + hanging);
        }
    *_before = *_particles;
}

/// One step of free fall in the wind; what is fixed goes its share of the way to where the body has it.
void Cape::Move(const Wearer& wearer, float seconds, float shareOfPins) {
    std::vector<Vec3>&now = *_particles, &before = *_before;
    for (int i = 0; i < At(Pinned, 0); ++i) {
        now[i] += (_pins[i] - now[i]) * shareOfPins;
        before[i] = now[i];
    }
    const float strength = glm::length(wearer.Wind);
    for (int row = Pinned; row < Rows; ++row)
        for (int column = 0; column < Columns; ++column) {
            const int i = At(row, column);
            const Vec3 across = now[At(row, std::min(column + 1, Columns - 1))] - now[At(row, std::max(column - 1, 0))];
            const Vec3 down = now[At(std::min(row + 1, Rows - 1), column)] - now[At(row - 1, column)];
            const Vec3 normal = Normalised(glm::cross(across, down));

            const float r = float(row), c = float(column), t = _gusts;
            const float swell = 0.55f * std::sin(7.3f * t + 0.55f * r + 0.35f * c) * std::sin(3.1f * t + 0.8f * c);
            const Vec3 flutter(std::sin(9.1f * t - 0.7f * r), std::sin(11.3f * t - 0.85f * r + 0.5f * c), 0);
            const Vec3 gust =
                wearer.Wind * (1 + wearer.Turbulence * swell) + flutter * (0.22f * wearer.Turbulence * strength);

            const Vec3 velocity = (now[i] - before[i]) / seconds, blown = gust - velocity;
            const Vec3 push = Physics::Gravity + wearer.Pull + normal * (2.6f * glm::dot(blown, normal)) + blown * 0.55f;
            before[i] = now[i];
            now[i] += velocity * (0.995f * seconds) + push * (seconds * seconds);
        }
}

void Cape::Tighten() {
    Vec3* const now = _particles->data();
    const auto hold = [now](int a, int b, float length, float stiffness) {
        const Vec3 way = now[b] - now[a];
        const float wanted = length * length, is = glm::dot(way, way);
        Vec3 correction = way * (stiffness * (is - wanted) / (is + wanted));        // as good as a root near the length
        if (a >= At(Pinned, 0)) now[a] += correction *= 0.5f;  // `b` always hangs below or beside `a`
        now[b] -= correction;
    };
    for (int row = Pinned - 1; row < Rows; ++row) {
        const float width = _columnWidths[row], diagonal = std::sqrt(_rowHeight * _rowHeight + width * width);
        for (int column = 0; column < Columns; ++column) {
            const int i = At(row, column);
            const bool hasRight = column + 1 < Columns, isFree = row >= Pinned;
            if (row + 1 < Rows) hold(i, i + Columns, _rowHeight, 1);
            if (isFree && hasRight) hold(i, i + 1, width, 0.9f);
            if (row + 1 < Rows && hasRight) {
                hold(i, i + Columns + 1, diagonal, 0.35f);
                hold(i + 1, i + Columns, diagonal, 0.35f);
            }
            if (row + 2 < Rows) hold(i, i + 2 * Columns, 2 * _rowHeight, 0.12f);        // against sharp folds
            if (isFree && column + 2 < Columns) hold(i, i + 2, 2 * width, 0.02f);
        }
    }
    // No thread is further from the shoulder than it is long.
    for (int row = Pinned + 1; row < Rows; ++row)
        for (int column = 0; column < Columns; ++column) {
            const Vec3 top = now[At(Pinned - 1, column)], way = now[At(row, column)] - top;
            const float most = 1.02f * _rowHeight * float(row - Pinned + 1), squared = glm::dot(way, way);
            if (squared > most * most) now[At(row, column)] = top + way * (most / std::sqrt(squared));
        }
}

/// Out of the body, off the floor, and not in front of the chest. Cloth that touches something slides with some
/// friction.
void Cape::KeepOut(const Wearer& wearer) {
    for (int row = Pinned; row < Rows; ++row)
        for (int i = At(row, 0); i < At(row + 1, 0); ++i) {
            Vec3 &now = (*_particles)[i], &before = (*_before)[i];
            for (const Capsule& part : _body) {
                const Vec3 from = now - part.From;
                const float along = Clamp01(glm::dot(from, part.Way) / (glm::dot(part.Way, part.Way) + 1e-9f));
                const Vec3 out = from - part.Way * along;
                const float squared = glm::dot(out, out);
                if (squared >= part.Radius * part.Radius || squared < 1e-10f) continue;
                const Vec3 push = out * (part.Radius / std::sqrt(squared) - 1);
                now += push;
                before += push * 0.6f + (now - before) * 0.06f;
            }
            const float ahead = glm::dot(now, wearer.Front) - (0.035f + 0.01f * float(row - Pinned)) * wearer.Scale;
            if (ahead > 0) {
                now -= wearer.Front * (ahead * 0.5f);
                before -= wearer.Front * (ahead * 0.45f);
            }
            if (now.y < wearer.Floor) {
                now.y = wearer.Floor;
                before += (now - before) * 0.3f;
            }
        }
}

/// Twice as fine as the particles: a smooth curve through each row, then through each column of these.
void Cape::WriteMesh(const Wearer& wearer) {
    const auto between = [](Vec3 a, Vec3 b, Vec3 c, Vec3 d) { return (b + c) * 0.5625f - (a + d) * 0.0625f; };
    const std::vector<Vec3>& now = *_particles;
    _fine.resize(FineCount);
    for (int row = 0; row < Rows; ++row)
        for (int column = 0; column < Columns; ++column) {
            const auto at = [&](int c) { return now[At(row, std::clamp(c, 0, Columns - 1))]; };
            Vec3* const to = &_fine[2 * row * FineColumns + 2 * column];
            to[0] = at(column);
            if (column + 1 < Columns) to[1] = between(at(column - 1), at(column), at(column + 1), at(column + 2));
        }
    for (int row = 0; row + 1 < Rows; ++row)
        for (int column = 0; column < FineColumns; ++column) {
            const auto at = [&](int r) { return _fine[2 * std::clamp(r, 0, Rows - 1) * FineColumns + column]; };
            _fine[(2 * row + 1) * FineColumns + column] = between(at(row - 1), at(row), at(row + 1), at(row + 2));
        }

    const Mat4 toObject = glm::inverse(Object()->ToWorldMatrix()) * glm::translate(Mat4(1), wearer.Origin);
    _vertices.resize(2 * FineCount);
    _normals.resize(2 * FineCount);
    for (int row = 0; row < FineRows; ++row)
        for (int column = 0; column < FineColumns; ++column) {
            const auto at = [&](int r, int c) {
                return _fine[std::clamp(r, 0, FineRows - 1) * FineColumns + std::clamp(c, 0, FineColumns - 1)];
            };
            const Vec3 out = Normalised(
                glm::cross(at(row, column + 1) - at(row, column - 1), at(row + 1, column) - at(row - 1, column)));
            const int i = row * FineColumns + column;
            const Vec3 normal = Normalised(TransformVector(toObject, out));
            _vertices[i] = TransformPoint(toObject, _fine[i] + out * HalfThickness);
            _vertices[i + FineCount] = TransformPoint(toObject, _fine[i] - out * HalfThickness);
            _normals[i] = normal;
            _normals[i + FineCount] = -normal;
        }
    const Ref<MeshRenderer> renderer = Object()->Get<MeshRenderer>();
    if (!renderer->Mesh) renderer->Mesh = Mesh::Create(Sheet(Outside, Inside), "cape");
    renderer->Mesh->SetVertices(_vertices, _normals);
}

}  // namespace engine
