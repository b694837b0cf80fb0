/*
 * Draws crowds of distant cars or walkers that move along the avenues by the clock alone, without
 * a state of their own. Gather cuts the avenues near the eye into stretches, asks the kind who is
 * on each, and hands places, paints and limits to one batch for each look. Draw gathers again once
 * the eye has gone far enough, sets the time and distances for the shader, and has Place work out
 * the same positions for the bounds. Courses and batch entries share one order, so they have to be
 * filled together.
 */
#include "content/traffic/Passing.h"

#include "content/city/CityMap.h"
#include "engine/core/Time.h"
#include "engine/render/InstancedBatch.h"
#include "game/population/CityAliveManager.h"

#include <cmath>
#include <limits>

namespace content {

using engine::Mat4, engine::Vec4;

// Gather steps two blocks at a time; with another length the stretches would overlap or leave
// gaps.
static_assert(Stretch::Length == 2 * CityMap::Chunk);
static constexpr float Stride = 100;  // metres until others are near

// ---- where there are streets ----

namespace {

/// Whether there is one from a crossing to the next one north or east of it.
bool HasStreet(int avenue, int from, bool alongZ) {
    if (from < CityMap::FirstChunk || from >= CityMap::EndChunk) return false;
    // Beyond the last avenue there is no block to ask, so the block before it is asked about its
    // far border.
    const bool isLast = avenue == CityMap::EndChunk;
    const int beside = isLast ? avenue - 1 : avenue;
    if (alongZ) return CityMap::HasStreet({beside, from}, isLast ? Border::East : Border::West);
    return CityMap::HasStreet({from, beside}, isLast ? Border::North : Border::South);
}

/// `way`: 1 to the north or east, else -1.
Stretch StretchOf(int avenue, int first, bool alongZ, int way) {
    constexpr float Beyond = 20;  // metres: they don't shrink where it goes on
    const bool isForward = way > 0;
    // Blocks are counted in the direction of travel. With first = 4 and way = -1 it begins at
    // crossing 6; block 0 is then 5, block 1 is 4, and -1 and 2 are the neighbours 6 and 3.
    const int begin = isForward ? first : first + 2;
    const float across = float(avenue) * CityMap::Chunk, from = float(begin) * CityMap::Chunk;
    const auto has = [&](int block) {
        return HasStreet(avenue, isForward ? first + block : first + 1 - block, alongZ);
    };
    const float low = has(-1) ? -Beyond : 0, high = has(2) ? Stretch::Length + Beyond : Stretch::Length;
    // A missing block halves the stretch: without block 0 it begins at 150 m, without block 1 it
    // ends there. With neither, Low equals High and Gather skips it.
    return {.Start = alongZ ? Vec3(across, 0, from) : Vec3(from, 0, across),
            .Along = alongZ ? Vec3(0, 0, way) : Vec3(way, 0, 0),
            .Low = has(0) ? low : Stretch::Length / 2,
            .High = has(1) ? high : Stretch::Length / 2,
            .Crossing = alongZ ? engine::Int2(avenue, begin) : engine::Int2(begin, avenue),
            .AlongZ = alongZ,
            .Seed = (avenue + 20) * 4 + int(alongZ) * 2 + int(isForward)};
}

/// The street that a film or a fight wants to have without them: x, z, radius.
Vec4 NearestCleared(const game::AISpawner& spawner, Vec3 eye) {
    // One zone is passed on, the one whose centre is nearest; without any the radius stays 0.
    Vec4 nearest(0);
    float distance = std::numeric_limits<float>::max();
    for (const auto& zone : spawner.Exclusions()) {
        if (!zone) continue;
        const Vec3 at = zone->Object()->Position();
        const float away = engine::Distance(at, eye);
        if (away >= distance) continue;
        distance = away;
        nearest = {at.x, at.z, zone->Radius, 0};
    }
    return nearest;
}

}  // namespace

// ---- who is there ----

Passing::Passing(const Kind& kind) : _kind(kind), _material(engine::Material::Create("DistantCar")) {
    _material->SetKeyword("WALKS", kind.Walks);
    for (const std::shared_ptr<engine::Mesh>& mesh : kind.Looks) {
        const auto batch = std::make_shared<engine::InstancedBatch>(mesh, _material);
        batch->Parts.resize(1);  // without the light of lamps
        batch->CastShadows = engine::Shadows::Off;
        // One entry for each mesh, in the order of Looks: Passer::Look is an index into this list.
        _looks.push_back({batch, {}});
    }
}

void Passing::Gather(Vec3 eye) {
    struct List {
        std::vector<Mat4> Places;
        std::vector<engine::Color> Paints;
        std::vector<Vec4> Stretches;
    };
    std::vector<List> lists(_looks.size());
    for (Look& look : _looks) look.Courses.clear();
    const auto add = [&](const Stretch& one) {
        const Vec3 middle = one.Start + one.Along * (Stretch::Length / 2), right(one.Along.z, 0, -one.Along.x);
        // Half a stretch is added because the distance goes to its middle. One and a half strides
        // cover the walk until the next gathering: up to 100 m on both axes, 141 m across the
        // diagonal.
        const float reach = _kind.SeenFrom + 1.5f * Stride + Stretch::Length / 2;
        if (one.Low >= one.High || engine::Distance(middle, {eye.x, 0, eye.z}) > reach) return;
        for (const Passer& passer : _kind.On(one)) {
            const Vec3 start = one.Start + right * passer.Aside;
            List& list = lists[passer.Look];
            // These lists and Courses grow together, as Place hands over one box for each entry in
            // the same order.
            list.Places.push_back(engine::ToMatrix({start, engine::LookRotation(one.Along)}));
            list.Paints.push_back(passer.Paint);
            list.Stretches.emplace_back(passer.At, one.Low, one.High, 0);
            _looks[passer.Look].Courses.push_back({start, one.Along, passer.At, one.Low, one.High});
        }
    };
    // The last avenue is included, as it runs along the far edge of the last blocks; stretches
    // begin before that edge.
    for (int avenue = CityMap::FirstChunk; avenue <= CityMap::EndChunk; ++avenue)
        for (int first = CityMap::FirstChunk; first < CityMap::EndChunk; first += 2)
            for (const bool alongZ : {false, true})
                for (const int way : {-1, 1}) add(StretchOf(avenue, first, alongZ, way));
    for (size_t i = 0; i < lists.size(); ++i) {
        _looks[i].Batch->SetPlaces(lists[i].Places);
        _looks[i].Batch->SetValues("Paint", lists[i].Paints);
        _looks[i].Batch->SetValues("Stretch", lists[i].Stretches);
    }
    _gatheredAround = eye;
}

// ---- where they are now ----

void Passing::Draw(Vec3 eye, float real, float seenFrom, const game::AISpawner* spawner) {
    static const engine::PropertyId driven("Driven"), realTraffic("RealTraffic"), cleared("Cleared");
    if (std::max(std::abs(eye.x - _gatheredAround.x), std::abs(eye.z - _gatheredAround.z)) > Stride) Gather(eye);
    // Taken modulo the length in double, so that it stays exact after hours. At 15 m/s and 1010 s,
    // 15150 m leave 150.
    const float gone = float(std::fmod(engine::Time::Now() * _kind.Speed, double(Stretch::Length)));
    const Vec4 seen(eye.x, eye.z, real, seenFrom);
    _material->Set(driven, gone);
    _material->Set(realTraffic, seen);
    _material->Set(cleared, spawner ? NearestCleared(*spawner, eye) : Vec4(0));
    for (const Look& look : _looks) {
        if (look.Courses.empty()) continue;
        Place(look, gone, seen);
        look.Batch->Draw();
    }
}

/// As the shader does it: most of them are behind the camera, too far away, or where the real ones are.
void Passing::Place(const Look& look, float gone, Vec4 real) {
    // The sums for `way` must match those of the shader, or somebody would be culled while still
    // in view.
    constexpr float Strides = 0.5f;  // metres: legs swing
    static std::vector<engine::Bounds> bounds;
    const engine::Bounds one = look.Batch->Mesh->Bounds();
    // The longer side serves for both axes, so the box fits whichever way the avenue runs.
    const float length = std::max(one.Extents.x, one.Extents.z) + Strides;
    const float nearest = real.z * real.z, farthest = real.w * real.w;
    bounds.clear();
    for (const Course& course : look.Courses) {
        // At 250 with 100 gone makes 350, so 50 m from the beginning. One subtraction is enough
        // while At lies between 0 and the length.
        const float way = course.At + gone - (course.At + gone < Stretch::Length ? 0 : Stretch::Length);
        const Vec3 at = course.Start + course.Along * way;
        const float away = engine::SquaredLength({at.x - real.x, 0, at.z - real.y});
        const bool isThere = way > course.Low && way < course.High && away > nearest && away < farthest;
        // Whoever isn't to be seen still gets an entry, or the boxes after it would belong to the
        // wrong ones.
        bounds.push_back(isThere ? engine::Bounds{at + engine::Up * one.Center.y, {length, one.Extents.y, length}}
                                 : engine::InstancedBatch::Nowhere);
    }
    look.Batch->SetBounds(bounds);
}

}  // namespace content
