/*
 * Works out how much light reaches each vertex of a figure and keeps it as one number from 0.25 to
 * 1. Two things lower it: folds, read from the mesh alone, and cover, read from balls that stand
 * in for the trunk, head and limbs of a standing body. The model must have been through
 * `Stature::Apply` of the same stature first, because its vertices are taken back out of that
 * stature's modelled pose. The standing places serve the sum only; the vertices stay where they
 * are.
 */
#include "content/figures/body/Openness.h"

#include <algorithm>
#include <unordered_map>

namespace content {
namespace {

using enum HumanBone;
using engine::BodyPlaces, engine::Pose;

enum class Limb { Trunk, Head, RightArm, LeftArm, RightLeg, LeftLeg };

// Folds each pair of bones onto the lower-numbered one, so the masks need naming for one side
// only; `isRight` then picks the arm or leg. What no mask catches counts as trunk.
Limb LimbOf(HumanBone bone) {
    const HumanBone right = std::min(bone, engine::MirrorOf(bone));
    const bool isRight = right == bone;
    const engine::BoneMask mask = engine::MaskOf(isRight ? bone : engine::MirrorOf(bone));
    if (engine::MaskFrom(HumanBone::Head) & mask) return Limb::Head;
    if (engine::MaskFrom(RightUpperArm) & mask || right == RightShoulderHelper)
        return isRight ? Limb::RightArm : Limb::LeftArm;
    if (engine::MaskFrom(RightUpperLeg) & mask || right == RightHipHelper)
        return isRight ? Limb::RightLeg : Limb::LeftLeg;
    return Limb::Trunk;
}

/// A ball that stands for a piece of the body and keeps light away from the others.
struct Ball {
    Vec3 Centre;
    float Radius;
    Limb Of;
};

std::vector<Ball> BallsOf(const BodyPlaces& places, float size) {
    std::vector<Ball> balls;
    const auto at = [&](HumanBone bone) { return places[int(bone)].Position; };
    const auto along = [&](HumanBone from, HumanBone to, float thick, float thin, int count) {
        for (int i = 0; i < count; i++) {
            // Balls sit in the middle of equal pieces: a count of 4 puts them at 0.125, 0.375,
            // 0.625 and 0.875 of the bone, none on a joint.
            const float share = (i + 0.5f) / count;
            balls.push_back(
                {engine::Lerp(at(from), at(to), share), std::lerp(thick, thin, share) * size, LimbOf(from)});
        }
    };
    balls.push_back({places[int(HumanBone::Head)].ToWorld(Vec3(0, 0.085f, 0.02f) * size), 0.09f * size, Limb::Head});
    balls.push_back({places[int(HumanBone::Head)].ToWorld(Vec3(0, 0.015f, 0.045f) * size), 0.05f * size, Limb::Head});
    // Two columns whose balls overlap in the middle (radius 0.095, 0.07 aside) make a trunk wider
    // than it is deep.
    for (const float x : {-0.07f, 0.07f})
        for (const float up : {0.05f, 0.28f, 0.51f, 0.74f, 0.92f})  // from the hips to the neck
            balls.push_back({engine::Lerp(at(Hips), at(Neck), up * 0.85f) + engine::Right * (x * size), 0.095f * size,
                             Limb::Trunk});
    for (const bool right : {true, false}) {
        const auto side = [&](HumanBone bone) { return right ? bone : engine::MirrorOf(bone); };
        along(side(RightUpperLeg), side(RightLowerLeg), 0.075f, 0.05f, 4);
        along(side(RightLowerLeg), side(RightFoot), 0.05f, 0.035f, 4);
        along(side(RightUpperArm), side(RightLowerArm), 0.048f, 0.04f, 3);
        along(side(RightLowerArm), side(RightHand), 0.04f, 0.03f, 3);
    }
    return balls;
}

/// How far each vertex lies below its neighbours, in lengths of an edge. 0 at open edges: cloth ends there, no fold.
std::vector<float> Hollows(const FigureModel& model) {
    struct Around {
        Vec3 Sum{0};
        float Length = 0;
        int Count = 0;
        bool AtEdge = false;
    };
    std::vector<Around> around(model.Vertices.size());
    std::unordered_map<uint64_t, int> uses;
    uses.reserve(model.Faces.size() * 2);
    for (const FigureModel::Face& face : model.Faces)
        for (int i = 0; i < face.Count(); i++) {
            const int a = face.Corners[i], b = face.Corners[(i + 1) % face.Count()];
            const Vec3 from = model.Vertices[a].Place, to = model.Vertices[b].Place;
            const float length = engine::Distance(from, to);
            for (const auto& [vertex, other] : {std::pair(a, to), std::pair(b, from)}) {
                // An edge between two faces is met twice and adds its neighbour twice. Sum, length
                // and count grow alike, so the averages hold.
                around[vertex].Sum += other;
                around[vertex].Length += length;
                around[vertex].Count++;
            }
            // With the smaller index in the upper half, both faces of an edge count under one key
            // whichever way round they run: (3, 8) and (8, 3) are the same edge.
            uses[uint64_t(std::min(a, b)) << 32 | uint64_t(std::max(a, b))]++;
        }
    for (const auto& [edge, count] : uses)
        if (count == 1) around[edge >> 32].AtEdge = around[edge & 0xffffffff].AtEdge = true;

    std::vector<float> hollows(model.Vertices.size());
    for (size_t i = 0; i < hollows.size(); i++) {
        const Around& a = around[i];
        // A vertex that no face uses has no length either and would divide by zero below.
        if (a.AtEdge || a.Length == 0) continue;
        // Positive where the neighbours lie on the side that the normal points to. Neighbours 2 mm
        // out on average, with edges of 10 mm, give 0.2; the unit cancels out.
        hollows[i] =
            glm::dot(a.Sum / float(a.Count) - model.Vertices[i].Place, model.Vertices[i].Normal) / (a.Length / a.Count);
    }
    return hollows;
}

}  // namespace

void BakeOpenness(FigureModel& model, const Stature& stature) {
    engine::BodyPose standing;
    standing[RightUpperArm] = engine::FromEuler(0, 0, 12);
    standing[LeftUpperArm] = engine::FromEuler(0, 0, -12);
    standing[RightUpperLeg] = engine::FromEuler(0, 0, 2);
    standing[LeftUpperLeg] = engine::FromEuler(0, 0, -2);
    const BodyPlaces stands = engine::PlacesOf(stature.Body(), standing);
    std::array<Pose, engine::BoneCount> moved;
    // Out of the modelled pose into the bone's own space, and from there to where the bone stands.
    for (int i = 0; i < engine::BoneCount; i++) moved[i] = stands[i] * engine::Inverse(stature.Modelled()[i]);

    const std::vector<Ball> balls =
        BallsOf(stands, stature.Body().LegLength() / engine::Skeleton::Standard().LegLength());
    const std::vector<float> hollows = Hollows(model);
    for (size_t i = 0; i < model.Vertices.size(); i++) {
        FigureModel::Vertex& v = model.Vertices[i];
        Vec3 place(0), normal(0);
        for (const BoneWeights::Share& s : v.Weights.Shares()) {
            place += moved[int(s.Bone)].ToWorld(v.Place) * s.Weight;
            normal += moved[int(s.Bone)].Rotation * v.Normal * s.Weight;
        }
        const Limb own = LimbOf(v.Weights.Strongest());
        float covered = 0;
        for (const Ball& ball : balls) {
            // A limb's own balls lie within its skin and would darken all of it.
            if (ball.Of == own) continue;
            const Vec3 to = ball.Centre - place;
            // The least distance keeps a vertex inside a ball from blowing up the division: with a
            // normal of length 1, one ball adds at most about 0.53.
            const float away = std::max(glm::length(to), ball.Radius * 1.02f), facing = glm::dot(normal, to) / away;
            // A ball of radius 0.05 straight ahead at 0.1 adds 0.25 * 0.55 = 0.14. One slightly
            // behind the surface still counts, until `facing` falls to -1/3.
            covered += std::max(0.f, facing * 0.75f + 0.25f) * (ball.Radius * ball.Radius) / (away * away) * 0.55f;
        }
        // Ridges come out negative and are cut to 0; a hollow of 0.3 already gives the full 0.45.
        const float fold = std::clamp(hollows[i] * 1.5f, 0.f, 0.45f);
        // Both limits together would leave 0.55 * 0.38 = 0.21, which the last clamp lifts to 0.25.
        v.Openness = std::clamp((1 - fold) * (1 - std::min(covered, 0.62f)), 0.25f, 1.f);
    }
}

}  // namespace content
