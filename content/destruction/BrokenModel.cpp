/*
 * Computes in advance how the parts of a model fly apart, and records it frame by frame into a
 * Fracture. The constructor turns each part that has a mesh into one cell. Burst and Topple both
 * begin with fresh pieces from Start and hand Record a function that advances them by one step;
 * Fly is the shared step for a piece that is loose. The random numbers are seeded from the
 * azimuth, so the same call on the same model gives the same motion.
 */
#include "content/destruction/BrokenModel.h"

#include "content/destruction/FlyingPiece.h"
#include "engine/core/Random.h"

#include <algorithm>
#include <cmath>

namespace content {

using namespace engine;

static constexpr int Rate = 20, StepsInFrame = 3;  // recorded frames a second
// One step is 1/60 of a second: three of them to each of the 20 frames.
static constexpr float Step = 1 / float(Rate * StepsInFrame), Gravity = 9.8f;

// Start fills these flags by position, so Stays and Withers must remain the first two.
struct BrokenModel::Piece : FlyingPiece {
    bool Stays = false, Withers = false, Flies = false;
};

// Cells, _stays and _withers share one index. A part without triangles is left out of all three,
// so that index can differ from the part's own.
BrokenModel::BrokenModel(const modelling::Model& model) {
    std::vector<MeshData> meshes = model.MeshesOfParts();
    for (size_t i = 0; i < meshes.size(); ++i) {
        MeshData& mesh = meshes[i];
        mesh.Corners.resize(mesh.Part(0).Count);  // without light in the air
        mesh.Submeshes.clear();
        if (mesh.Corners.empty()) continue;
        // Moves the part from its pivot to its place in the model. Measuring comes after it, so
        // the cell's middle is in the model's space too.
        mesh.Transform(ToMatrix({model.Parts[i].Pivot, NoRotation}));
        const Bounds box = mesh.Measure();
        // The number of cells so far is the index of the one added next, so this must run before
        // the push.
        for (size_t v = 0; v < mesh.VertexCount(); ++v) Fracture::SetCell(mesh, v, int(Pieces.Cells.size()));
        Pieces.Cells.push_back({box.Center, box.Size(), glm::length(box.Extents)});
        _stays.push_back(i == 0 || model.Parts[i].Name.starts_with("stays"));
        _withers.push_back(model.Parts[i].Name == "leaves");
        Pieces.Skin.Append(mesh);
    }
}

std::vector<BrokenModel::Piece> BrokenModel::Start() const {
    std::vector<Piece> pieces;
    for (size_t i = 0; i < Pieces.Cells.size(); ++i)
        pieces.push_back(
            {{.Place = Pieces.Cells[i].Middle, .Half = Pieces.Cells[i].Size / 2.f}, _stays[i], _withers[i]});
    return pieces;
}

// Moves one loose piece on by a single step and keeps it above the ground.
void BrokenModel::Fly(Piece& piece) const {
    constexpr float Withering = 1.1f;  // seconds
    // Shrinks by 1/66 a step, so a leaf of size 1 is gone after 66 steps, which is 1.1 seconds.
    if (piece.Withers) piece.Size = std::max(piece.Size - Step / Withering, 0.f);
    piece.Fall(Step, 0.15f);
    piece.Move(Step);
    const Mat3 axes = glm::mat3_cast(piece.Turn);
    const Vec3 half = piece.Half;
    // How far the turned box reaches below its middle. With halves of 1, 0.1 and 0.5 that is 0.1
    // when it lies flat, and 1 when it stands on end along x.
    const float reach = std::abs(axes[0].y) * half.x + std::abs(axes[1].y) * half.y + std::abs(axes[2].y) * half.z;
    if (piece.Place.y > Ground + reach) return;
    piece.Place.y = Ground + reach;
    // Sliding loses 14 percent a step. A fall faster than 1.5 m/s bounces with 0.3 of its speed,
    // so 5 becomes 1.5; anything slower stops, or the piece would tremble for ever.
    piece.Speed = {piece.Speed.x * 0.86f, piece.Speed.y < -1.5f ? -0.3f * piece.Speed.y : 0, piece.Speed.z * 0.86f};
    // It comes to lie on its broad side.
    const int flat = half.x < half.y ? (half.x < half.z ? 0 : 2) : (half.y < half.z ? 1 : 2);
    // Turns the thinnest axis towards the vertical, by whichever end already points up. The cross
    // product shrinks to zero as it gets there, so the push fades by itself.
    piece.Spin += glm::cross(axes[flat] * (axes[flat].y < 0 ? -1.f : 1.f), Up) * (14 * Step);
    // Takes a twelfth of the spin away each step.
    piece.Spin *= 1 - 5 * Step;
}

/// `move` takes a step of all pieces.
template <class Move>
void BrokenModel::Record(float seconds, Move move) {
    std::vector<Piece> pieces = Start();
    const int frames = int(seconds * Rate);
    Pieces.BeginMotion(frames, Rate);
    for (int step = 0, frame = 0; frame < frames; ++step) {
        // Writing comes before moving, so frame 0 shows the model still whole, and the frames
        // after it are three steps apart.
        if (step % StepsInFrame == 0) {
            for (size_t i = 0; i < pieces.size(); ++i)
                Pieces.Write(frame, int(i), pieces[i].Place, pieces[i].Turn, pieces[i].Size);
            ++frame;
        }
        move(pieces, step);
    }
}

void BrokenModel::Burst(float azimuth, float force) {
    const Vec3 ahead(std::sin(azimuth), 0, std::cos(azimuth));
    // Goes through a signed number because a negative float has no defined conversion to an
    // unsigned one. An azimuth of 0.5 gives the seed 50.
    RandomSource random(uint64_t(int64_t(azimuth * 100)));
    const auto spread = [&](float most) { return random.Range(-most, most); };
    // Higher things need longer: 6 m above the ground gives 4.8 seconds.
    const float seconds = 3 + 0.3f * (Height() - Ground);  // until all lie still
    Record(seconds, [&](std::vector<Piece>& pieces, int step) {
        for (Piece& piece : pieces) {
            if (piece.Stays) continue;
            if (step == 0) {
                // Away from the upright axis, drawn a little towards the azimuth. The 0.3 upwards
                // also keeps the vector from being zero for a piece right on the axis.
                const Vec3 out = Normalised(Vec3(piece.Place.x, 0.3f, piece.Place.z) + ahead * 0.4f);
                piece.Speed =
                    (out * random.Range(2.f, 6.f) + ahead * random.Range(1.f, 5.f) + Up * random.Range(2.f, 6.f)) *
                    force;
                piece.Spin = Vec3(spread(7), spread(5), spread(7)) * force;
            }
            Fly(piece);
        }
    });
}

// Never less than 1, so Topple can divide by it even when there are no cells.
float BrokenModel::Height() const {
    float height = 1;
    for (const Fracture::Cell& cell : Pieces.Cells) height = std::max(height, cell.Middle.y + cell.Size.y / 2);
    return height;
}

void BrokenModel::Topple(float azimuth) {
    // Level and at right angles to the azimuth, so that a positive angle tips the top towards it.
    const Vec3 axis(std::cos(azimuth), 0, -std::sin(azimuth));
    const float height = Height();
    // It starts with a slight lean and some speed, as a perfectly upright thing would feel no
    // pull. Tall things start slower: 0.45 at 6 m, 0.225 at 24 m.
    float angle = 0.08f, speed = 0.45f / std::sqrt(height / 6);
    const float seconds = 2.6f + 0.8f * std::sqrt(height);
    RandomSource random(uint64_t(int64_t(azimuth * 100)));
    Record(seconds, [&](std::vector<Piece>& pieces, int) {
        // The equation of a thin rod tipping about its foot: the further it leans, the faster it
        // gains speed, and a taller one gains it more slowly.
        speed += 1.5f * Gravity / height * std::sin(angle) * Step;
        angle += speed * Step;
        const Quat turn = glm::angleAxis(angle, axis);
        for (size_t i = 0; i < pieces.size(); ++i) {
            Piece& piece = pieces[i];
            if (piece.Stays) continue;
            if (piece.Flies) {
                Fly(piece);
                continue;
            }
            piece.Turn = turn;
            piece.Place = turn * Pieces.Cells[i].Middle;
            // Still attached while it is clear of the ground and the whole has not reached a
            // quarter turn. At that angle everything left comes loose.
            if (piece.Place.y > piece.Half.x * 0.6f + 0.05f && angle < Pi / 2) continue;
            piece.Flies = true;
            // The cross product is the speed this point has in the turning whole. About a third of
            // it is kept, and the downward share becomes a small hop.
            piece.Speed = glm::cross(axis, piece.Place) * (speed * 0.35f);
            piece.Speed.y = std::abs(piece.Speed.y) * 0.2f;
            piece.Spin = axis * (speed * 0.4f);
            if (piece.Withers)
                piece.Speed += Vec3(random.Range(-4.f, 4.f), random.Range(1.f, 5.f), random.Range(-4.f, 4.f));
        }
    });
}

}  // namespace content
