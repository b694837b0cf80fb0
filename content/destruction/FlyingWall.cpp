/*
 * Breaks a square of wall into pieces, works out their flight in advance as a table of frames, and
 * plays it when a hole opens. `Prepare` starts cutting a front in a job, filed under a key.
 * `OnStarted` later builds the same key, waits for the job if it must and hands the asset to the
 * player beside it. Inner walls share one asset. Of the two components at an outer wall one throws
 * the pieces; the other adds its effect and goes.
 */
#include "content/destruction/FlyingWall.h"

#include "content/city/Buildings.h"
#include "content/city/CityMap.h"
#include "content/destruction/Fracture.h"
#include "content/destruction/HoleEdge.h"
#include "content/destruction/Materials.h"
#include "content/effects/Effects.h"
#include "engine/core/Random.h"
#include "engine/jobs/Jobs.h"
#include "game/destruction/BuildingRoom.h"
#include "game/destruction/SingleBuilding.h"
#include "game/destruction/buildings/BuildingHole.h"
#include "game/destruction/fracture/FractureCellVATPlayer.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/hero/VyrnState.h"
#include "game/session/GameManager.h"
#include "game/view/CameraFeel.h"

#include <algorithm>
#include <cmath>
#include <list>

namespace content {

using namespace engine;
using game::BuildingHole, game::BuildingRoom, game::FractureCellVATAsset, game::FractureCellVATPlayer;

namespace {

/// Thrown along z; a few pieces fly back to whoever comes behind.
void Throw(Fracture& wall, uint64_t seed, float back) {
    constexpr float Step = 1 / 60.f;
    struct Body {
        Vec3 Place, Speed, Spin;
        Quat Turn = NoRotation;
    };
    RandomSource random(seed);
    // The cells must be cut by now, as their number sets the size of the table.
    wall.BeginMotion(41, 20);
    std::vector<Body> bodies;
    for (const Fracture::Cell& cell : wall.Cells) {
        const Vec3 p = cell.Middle;
        const float off = glm::length(Vec2(p));
        const bool flies = !random.Chance(back);
        // The middle flies fastest: the factor is 1.25 there, 1 at 1 m and 0.55 at 2.8 m.
        const float ahead = flies ? random.Range(12.f, 26.f) * (1.25f - 0.25f * off) : -random.Range(3.f, 9.f);
        bodies.push_back({p,
                          {p.x * random.Range(1.5f, 4.f), p.y * random.Range(1.5f, 4.f) + 2, ahead},
                          {random.Range(-9.f, 9.f), random.Range(-9.f, 9.f), random.Range(-5.f, 5.f)}});
    }
    for (int step = 0, frame = 0; frame < wall.Frames; ++step) {
        // Three steps of 1/60 s make one frame at 20 a second. Frame 0 is written before anything
        // moves, so the wall starts whole.
        if (step % 3 == 0) {
            // Full size up to frame 28, then a twelfth less each frame, down to nothing in frame
            // 40, the last.
            const float size = std::min(1.f, float(wall.Frames - 1 - frame) / 12);
            for (size_t i = 0; i < bodies.size(); ++i) wall.Write(frame, int(i), bodies[i].Place, bodies[i].Turn, size);
            ++frame;
        }
        for (Body& b : bodies) {
            b.Speed.y -= 9.8f * Step;
            b.Speed *= 1 - 0.3f * Step;
            b.Place += b.Speed * Step;
            b.Turn = glm::normalize(glm::angleAxis(glm::length(b.Spin) * Step, glm::normalize(b.Spin)) * b.Turn);
        }
    }
}

constexpr float PlugHalf = 2.8f;

Fracture BreakWall(const MeshData& skin, float from, float to, uint64_t seed, float back) {
    Cutter cutter;
    RandomSource random(seed);
    constexpr int Pieces = 44;
    for (int i = 0; i < Pieces; ++i) {
        // A spiral that turns by the golden angle. An exponent of 0.5 would spread the seeds
        // evenly; with 0.68 seed 21 lies about 1.72 m out instead of 1.96, before the random
        // shift. All have the same depth, so the cuts go straight through the wall.
        const float a = float(i) * 2.39996f,
                    r = PlugHalf * std::pow((float(i) + 0.5f) / Pieces, 0.68f);  // small ones in the middle
        cutter.Seeds.emplace_back(std::cos(a) * r + random.Range(-0.2f, 0.2f),
                                  std::sin(a) * r + random.Range(-0.2f, 0.2f), (from + to) / 2);
    }
    Fracture wall = cutter.Cut(skin, {{{-PlugHalf, -PlugHalf, from}, {PlugHalf, PlugHalf, to}}}, 9);
    Throw(wall, seed, back);
    return wall;
}

constexpr float Thickness = 0.55f;                    // of a front
constexpr Vec3 Low{-12, -12, -12}, High{12, 12, 40};  // where its pieces fly

// ---- fronts, with their windows as they were ----

/// A piece of a design's front. Its place in metres and the way in which it flies, as seen from the building.
struct FrontKey {
    // Compared by address and not owned: the mesh must live until the job that reads it is done.
    const Mesh* Design = nullptr;
    Int3 Place{0}, Way{0};
    bool IntoBuilding = true;
    bool operator==(const FrontKey&) const = default;
};

// Rounds in the building's own space, so that `Prepare` and the later hole find the same key
// though their places differ a little: (3.1, 8, 5.9) and (2.9, 8.2, 6.1) both give (3, 8, 6).
// Buildings that share a mesh share their fronts too.
FrontKey KeyOf(const SceneObject& building, Vec3 place, Vec3 way, bool intoBuilding) {
    return {building.Get<MeshRenderer>()->Mesh.get(), Int3(glm::round(building.ToLocal(place))),
            Int3(glm::round(building.DirectionToLocal(way))), intoBuilding};
}

Fracture CutFront(const FrontKey& front) {
    MeshData skin = front.Design->Data();
    skin.Submeshes.clear();
    // Brings the place to the origin and the way of flight onto z, as `BreakWall` expects.
    skin.Transform(glm::inverse(ToMatrix({Vec3(front.Place), LookRotation(Vec3(front.Way))})));
    skin = Within(skin, {-PlugHalf, -PlugHalf, -0.6f}, {PlugHalf, PlugHalf, 0.6f});
    // The place lies on the outer face. For pieces flying in, the wall is ahead of it, from 0 to
    // 0.55; for those flying out it is behind, from -0.55 to 0.
    const float from = front.IntoBuilding ? 0 : -Thickness;
    return BreakWall(skin, from, from + Thickness, front.IntoBuilding ? 4 : 7, front.IntoBuilding ? 0.3f : 0);
}

/// Those that were cut last, or are being cut.
class Fronts {
public:
    static void Prepare(const FrontKey& key) { Find(key); }
    static std::shared_ptr<FractureCellVATAsset> Take(const FrontKey& key) {
        Front& front = Find(key);
        // Without an earlier `Prepare` the caller waits here for the whole cut.
        front.Work.Complete();
        if (!front.Made) front.Made = front.Pieces->ToAsset(BrokenWalls(), Low, High);
        return front.Made;
    }

private:
    struct Front {
        FrontKey Key;
        std::shared_ptr<Fracture> Pieces = std::make_shared<Fracture>();
        JobHandle Work;
        std::shared_ptr<FractureCellVATAsset> Made;
    };
    static Front& Find(const FrontKey& key) {
        constexpr size_t Kept = 48;
        // A list keeps the returned reference valid while other entries come and go. No lock
        // guards it, so all calls belong on one thread.
        static std::list<Front> all;
        const auto known = std::ranges::find(all, key, &Front::Key);
        if (known != all.end()) return *known;
        // Drops the entry added first, even if it was used a moment ago.
        if (all.size() == Kept) all.pop_front();
        Front& front = all.emplace_back(Front{key});
        // The job shares ownership of the pieces and doesn't refer to the entry, which may be
        // dropped meanwhile.
        front.Work = ParallelFor(1, 1, [key, pieces = front.Pieces](int) { *pieces = CutFront(key); });
        return front;
    }
};

const std::shared_ptr<FractureCellVATAsset>& InnerWall() {
    // Runs once, at the first call; `MakeInnerWall` exists to have that happen early.
    static const auto made = [] {
        Masonry skin;
        skin.Block({-PlugHalf, -PlugHalf, -0.25f}, {PlugHalf, PlugHalf, 0.3f}, {.Paint = Paint::Wall}, Masonry::All);
        return BreakWall(skin.Mesh, -0.25f, 0.3f, 5, 0.15f).ToAsset(BrokenWalls(), Low, High);
    }();
    return made;
}

}  // namespace

void FlyingWall::MakeInnerWall() { InnerWall(); }

void FlyingWall::Prepare(const Ref<SceneObject>& building, Vec3 place, Vec3 out) {
    constexpr float ToWall = 4;  // metres from the middle of a cell
    std::vector<Vec3> cells;
    if (!building->Get<game::SingleBuilding>()->GetGridCellsAlongRay(place, out, cells)) return;
    // The flight goes along `-out`: in through the front beyond the last cell, out through the one
    // before the first.
    Fronts::Prepare(KeyOf(*building, cells.back() + out * ToWall, -out, true));
    Fronts::Prepare(KeyOf(*building, cells.front() - out * ToWall, -out, false));
}

// ---- what one sees, hears and feels ----

/// His beam has cut it open.
static bool IsMelted() {
    const Ref<game::VyrnState> hero = game::VyrnState::TryGetInstance();
    return hero && hero->isLaserBlasting;
}

void FlyingWall::OnStarted() {
    const SceneObject& building = *Object()->InParents<BuildingHole>()->Building()->Object();
    const WallKind kind = Object()->InParents<HoleEdge>()->Kind();
    const Vec3 here = Object()->Position(), way = Object()->Forward();
    const auto sound = [&](const char* name) {
        constexpr float LoudWithin = 25, HeardWithin = 450;  // metres
        game::AudioPlayer::PlayAudio(game::AudioSelector("destruction", name), here, 1, Random::Range(0.92f, 1.08f),
                                     LoudWithin, HeardWithin);
    };
    if (IntoRoom) AddEffect("paper", 5);
    if (kind == WallKind::Inner) {
        sound("room");
        const Ref<BuildingRoom> room = Object()->InParents<BuildingRoom>();
        return Throw(InnerWall(), room->RoomRenderer->Block().GetColor("Wall"));
    }
    const bool isStruck = kind == WallKind::Struck;
    if (!IntoRoom) AddEffect(!isStruck ? "wall out" : IsMelted() ? "wall burst" : "wall in", 5);
    // For a struck wall the component in the room stays, for one broken from within the outer one.
    // The effects above come first, so both sides show theirs.
    if (isStruck != IntoRoom) return Destroy(Object());  // the pieces fly to the other side
    sound("wall");
    ShakeView();
    Throw(Fronts::Take(KeyOf(building, here, way, isStruck)), WallColorAt(building.Position()));
}

void FlyingWall::Throw(const std::shared_ptr<FractureCellVATAsset>& pieces, Color wall) {
    const BuildingHole& hole = *Object()->InParents<BuildingHole>();
    const Vec3 home = hole.Building()->Object()->Position();
    const Ref<FractureCellVATPlayer> player = Object()->Get<FractureCellVATPlayer>();
    // Holes with the same key share the asset, so what differs between them goes into the
    // renderer's block. Starting from the present block keeps its other values.
    PropertyBlock block = player->targetRenderer->Block();
    block.Set("Wall", wall);
    block.Set("Accent", AccentColorAt(home));
    block.Set("Seed", CityMap::ChanceAt(home, 5));
    if (IntoRoom) {  // the lamps there shine on them
        // Needs a hole with at least one room.
        const Vec4 lamps = hole.Rooms().front()->RoomRenderer->Block().GetVector("Lamps");
        block.Set("Indoors", Vec4(Vec3(lamps), 0.75f));
    }
    player->targetRenderer->SetBlock(block);
    player->asset = pieces;
    player->ApplyAsset();
}

void FlyingWall::AddEffect(std::string_view name, float seconds) {
    Destroy(Instantiate(Effect(name), Object()->Pose()), seconds);
}

/// For who flies through it himself.
void FlyingWall::ShakeView() const {
    using game::CameraFeel, game::GameManager, game::VyrnState;
    constexpr float Near = 16;
    CameraFeel::ShockWave(Object()->Position(), 3, true);
    // The shock wave comes at any distance; the two modifiers below need a hero in flight within
    // 16 m.
    if (VyrnState::Instance()->state != VyrnState::State::Flight ||
        Distance(GameManager::Instance()->VyrnPosition(), Object()->Position()) > Near)
        return;
    CameraFeel::FOVModifier(9, 0.5f, "wall");
    CameraFeel::RadialBlurModifier(0.5f, 0.35f, "wall");
}

}  // namespace content
