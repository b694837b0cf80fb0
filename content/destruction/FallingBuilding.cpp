/*
 * Works out how each building design breaks and falls, stores that as one animation for the walls
 * and one for the floors, and runs it in the scene with sound, dust and shadows. One Broken for
 * each design hands Break to a FractureToCome and fills both assets in Take; OnCreated calls
 * Finish before FallDown reads them. FallDown then starts the roof, the dust and the floors at set
 * moments. The simulated pieces and the roof that carries people share Sinking and the times above
 * it, so a change there moves both.
 */
#include "content/destruction/FallingBuilding.h"

#include "content/city/Buildings.h"
#include "content/destruction/FlyingPiece.h"
#include "content/destruction/Fracture.h"
#include "content/destruction/Materials.h"
#include "content/effects/Effects.h"
#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "engine/render/Light.h"
#include "game/city/WorldManager.h"
#include "game/destruction/fracture/FractureCellVATPlayer.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/foundation/tables/Layers.h"

#include <algorithm>
#include <cmath>

namespace content {

using namespace engine;
using game::FractureCellVATAsset;

namespace {

// ---- falling ----

constexpr float FailsAt = 0.2f, Tilt = 11, Pull = 0.62f;  // of its height; degrees; of gravity
constexpr float Leans = 1.3f, FirstTilt = 2.2f;           // seconds before it gives way, and degrees
// Settles is the time that the motion runs on after the computed fall; FallDown takes it off again
// to find the moment for the last sound.
constexpr float Settles = 2.4f, Azimuth = 0.6f;

/// How far what is above the break has come down.
struct Sinking {
    float Drop = 0, Speed = 0;  // metres, m/s
    /// `since`: seconds after it has given way.
    void Go(float since, float step) {
        if (since <= 0) return;
        // The pull grows from 1.5 to 6.1 m/s² within 0.9 s, when the speed is about 3.4 m/s. Speed
        // goes first and Drop uses the new value; both users rely on the same rule, though their
        // steps differ in length.
        Speed += 9.8f * Pull * (0.25f + 0.75f * std::min(since / 0.9f, 1.f)) * step;
        Drop += Speed * step;
    }
};

/// Rubble that grows while pieces come to rest on it.
class Heap {
public:
    float At(Vec3 place) const { return _height[Index(place.z) * N + Index(place.x)]; }
    /// It takes an eighth of the building's volume, and slides to a slope of 30 degrees.
    void Add(Vec3 place, Vec3 size, float volume) {
        const size_t x0 = Index(place.x - size.x / 2), x1 = Index(place.x + size.x / 2),
                     z0 = Index(place.z - size.z / 2), z1 = Index(place.z + size.z / 2);
        const float more = volume / 8 / (float((x1 - x0 + 1) * (z1 - z0 + 1)) * Side * Side);
        for (size_t z = z0; z <= z1; ++z)
            for (size_t x = x0; x <= x1; ++x) _height[z * N + x] += more;
        // Six passes let an excess run some squares outwards. Squares on the border give nothing
        // away, since their neighbours would lie outside the array, but they do receive.
        for (int again = 0; again < 6; ++again)
            for (size_t z = 1; z < N - 1; ++z)
                for (size_t x = 1; x < N - 1; ++x)
                    for (const int next : {1, -1, int(N), -int(N)}) {
                        float &here = _height[z * N + x], &there = _height[size_t(int(z * N + x) + next)];
                        const float over = here - there - Side * 0.58f;
                        if (over > 0) here -= over * 0.4f, there += over * 0.4f;
                    }
    }

private:
    static constexpr size_t N = 32;
    // 32 squares of 2.5 m reach 40 m to each side of the middle. What lands farther out counts for
    // the border squares.
    static constexpr float Side = 2.5f;
    static size_t Index(float x) { return size_t(std::clamp(int(x / Side + float(N) / 2), 0, int(N) - 1)); }
    std::array<float, N * N> _height{};
};

/// A building that comes down. What lies above the break tips over and sinks into what is below. Whatever is crushed
/// between the two breaks off, flies, and comes to rest on what lies there already.
class Fall {
public:
    // Members are set in the order in which they are declared: the pivot needs the break, and the
    // pieces draw their Softness from the random source, so both must be ready before.
    Fall(Fracture& building, Vec3 size, uint64_t seed)
        : _building(building),
          _size(size),
          _break(size.y * FailsAt),
          _pivot(Vec3(0, _break, 0) + Lean * (size.x / 4)),
          _random(seed) {
        for (const Fracture::Cell& cell : building.Cells)
            _pieces.push_back({{.Place = cell.Middle}, Piece::Holds, false, _random.Value()});
    }

    void Write() {
        constexpr int Rate = 15, Steps = 4;  // frames a second, and of each
        const float falls = std::sqrt(2 * _size.y * 0.92f / (9.8f * Pull));
        // 60 m take 4.26 s to fall. With 1.3 s of leaning and 2.4 s of settling that is 7.96 s, so
        // 120 frames.
        _building.BeginMotion(int((Leans + falls + Settles) * Rate) + 1, Rate);
        for (int frame = 0, step = 0; frame < _building.Frames; ++frame) {
            for (size_t i = 0; i < _pieces.size(); ++i)
                _building.Write(frame, int(i), _pieces[i].Place, _pieces[i].Turn);
            // Rate times Steps must stay 60, the inverse of Step, or the motion would play faster
            // or slower than it was worked out. The poses are written first, so frame 0 is the
            // building at rest.
            for (int i = 0; i < Steps; ++i) Go(float(step++) * Step);
        }
    }

private:
    struct Piece : FlyingPiece {
        enum { Holds, Flies, Rests } Now = Holds;
        bool HasBounced = false;
        float Softness;  // 0..1
    };
    static constexpr float Step = 1 / 60.f;  // seconds
    static inline const Vec3 Lean{std::cos(Azimuth), 0, std::sin(Azimuth)}, Axis = glm::normalize(glm::cross(Up, Lean));

    void Go(float time) {
        // First of all, since Hold and IsCrushed read the angle and the drop of this step. A piece
        // that breaks off here starts to fly in the next step; one that rests is passed over and
        // keeps its pose.
        Tip(time);
        for (size_t i = 0; i < _pieces.size(); ++i) {
            Piece& piece = _pieces[i];
            if (piece.Now == Piece::Flies) {
                Fly(piece, _building.Cells[i]);
            } else if (piece.Now == Piece::Holds) {
                Hold(piece, i, time);
                if (IsCrushed(piece, _building.Cells[i], time - Leans)) BreakOff(piece, _building.Cells[i]);
            }
        }
    }

    void Tip(float time) {
        constexpr float Steepest = Radians(Tilt);
        const float since = time - Leans;
        if (since <= 0) {
            // It starts from rest and grows with the square of the time: 0.55 degrees halfway, 2.2
            // when it gives way. From there on the turning below adds to it.
            _angle = Radians(FirstTilt) * std::pow(time / Leans, 2.f);
            return;
        }
        _sinking.Go(since, Step);
        _turning += Steepest * 0.55f * Step * std::min(1.f, since);
        // The turning gathers pace over the first second. The angle stops growing once it has
        // reached 11 degrees, within one step.
        if (_angle < Steepest) _angle += _turning * Step;
    }

    // ---- a piece that is still part of the building ----

    bool IsUpper(const Fracture::Cell& cell) const { return cell.Middle.y > _break; }

    void Hold(Piece& piece, size_t number, float time) {
        const Fracture::Cell& cell = _building.Cells[number];
        Vec3 place = cell.Middle;
        if (IsUpper(cell)) place = Sunk(piece, cell, time - Leans);
        if (time <= Leans) {
            // Up to 5 cm at the break and above it, less below: halfway up to the break it is 2.5
            // cm at the end. The piece's number puts neighbours out of step.
            const float shake = std::min(1.f, time / Leans) * 0.05f * std::min(cell.Middle.y / _break, 1.f);
            place += Vec3(std::sin(time * 70 + float(number)), 0, std::cos(time * 63 + float(number) * 2)) * shake;
        }
        if (time > 0) piece.Speed = (place - piece.Place) / Step;
        piece.Place = place;
    }

    /// The higher, the more it leans; walls come loose on the way.
    Vec3 Sunk(Piece& piece, const Fracture::Cell& cell, float since) const {
        const Vec3 home = cell.Middle, out(home.x, 0, home.z);
        // Each piece comes loose at its own moment, 1.1 to 2.7 s after the break, and then drifts
        // outwards with the square of the time: 1.4 m after 2 s.
        const float late = std::max(0.f, since - 1.1f - 1.6f * piece.Softness);
        const Quat tip = glm::angleAxis(_angle, Axis);
        const Quat more = glm::angleAxis(_angle * (home.y - _break) / _size.y * 0.9f, Axis);
        // Both turns have the same axis, so they add up. The turn is set here, beside the place
        // that is returned, as the two must belong together.
        piece.Turn = tip * more;
        // The pivot lies a quarter of the width towards the lean, so that side dips while the
        // other rises. The small number keeps normalize from a zero vector for pieces right on the
        // middle axis.
        return _pivot + tip * (more * (home - _pivot)) - Vec3(0, _sinking.Drop, 0) +
               glm::normalize(out + 1e-3f) * (late * late * 0.35f);
    }

    bool IsCrushed(const Piece& piece, const Fracture::Cell& cell, float since) const {
        if (since <= 0) return false;
        // It sinks about a third as fast as the mass above, and ends 1 m over the ground, so a
        // stump can remain.
        const float front = std::max(_break - _sinking.Drop * 0.34f, 1.f);  // it comes down as well
        return IsUpper(cell) ? piece.Place.y - cell.Size.y * 0.35f < front + 2 * piece.Softness
                             : cell.Middle.y > front - 1.5f + 3 * piece.Softness;
    }

    // ---- one that has broken off ----

    void BreakOff(Piece& piece, const Fracture::Cell& cell) {
        piece.Now = Piece::Flies;
        const Vec3 aside(piece.Place.x, 0, piece.Place.z);
        const float away = glm::length(aside), edge = std::clamp(away / (_size.x / 2), 0.2f, 1.f);
        // Within half a metre of the axis there is no clear way outwards, so a random one is
        // taken.
        const Vec3 way = away > 0.5f ? aside / away : Anywhere();
        piece.Speed = Vec3(0, IsUpper(cell) ? -_sinking.Speed * 0.45f : -_sinking.Speed * 0.15f, 0) +
                      way * (_random.Range(2.f, 9.f) * edge * (0.6f + _sinking.Speed * 0.03f)) + Anywhere() * 1.5f;
        piece.Spin = Anywhere() * _random.Range(0.6f, 2.6f);
    }

    void Fly(Piece& piece, const Fracture::Cell& cell) {
        piece.Fall(Step, 0.12f);
        piece.Move(Step);
        // Before the heap is asked: the piece may be put back here, and the ground must be that of
        // its final place.
        StayNear(piece);
        const float half = std::min({cell.Size.x, cell.Size.y, cell.Size.z}) * 0.25f, ground = _heap.At(piece.Place);
        if (piece.Place.y - half >= ground) return;
        piece.Place.y = ground + half;
        // The flag is set only when the landing is fast enough. The second landing, or a slow
        // first one, brings it to rest and adds it to the heap.
        if (std::abs(piece.Speed.y) > 6 && !std::exchange(piece.HasBounced, true)) {
            piece.Speed = {piece.Speed.x * 0.6f, std::abs(piece.Speed.y) * 0.1f, piece.Speed.z * 0.6f};
            piece.Spin *= 0.6f;
        } else {
            piece.Now = Piece::Rests;
            _heap.Add(piece.Place, cell.Size, cell.Volume);
        }
    }

    /// Other houses stand round it.
    void StayNear(Piece& piece) const {
        constexpr float Street = 9;  // metres
        for (const int side : {0, 2}) {
            // A building 20 m wide lets the middle of a piece go 19 m out. There it stops and
            // turns back with a fifth of its speed.
            const float limit = _size[side] / 2 + Street;
            if (std::abs(piece.Place[side]) <= limit) continue;
            piece.Place[side] = std::copysign(limit, piece.Place[side]);
            piece.Speed[side] *= -0.2f;
        }
    }

    Vec3 Anywhere() { return {_random.Range(-1.f, 1.f), _random.Range(-1.f, 1.f), _random.Range(-1.f, 1.f)}; }

    Fracture& _building;
    Vec3 _size;
    float _break;  // metres above the ground
    Vec3 _pivot;
    RandomSource _random;
    std::vector<Piece> _pieces;
    Heap _heap;
    Sinking _sinking;
    float _angle = 0, _turning = 0;  // radians, and a second
};

/// 70 to 440 cells: two storeys high in towers, one in houses, so that floors break along floors.
Fracture Break(const MeshData& mesh, const std::array<BuildingDesign::Box, 4>& outline, Vec3 whole) {
    std::vector<FullBox> full;
    float volume = 0;
    for (const BuildingDesign::Box& box : outline) {
        if (box.High.y <= 0) continue;
        // Never beyond the mesh, or broken faces show before anything breaks.
        full.push_back({box.Low + Vec3(0.1f, 0, 0.1f), box.High - 0.1f});
        const Vec3 size = box.High - box.Low;
        volume += size.x * size.y * size.z;
    }
    RandomSource random(7);
    const float mean = std::clamp(std::cbrt(volume / std::clamp(volume / 90, 90.f, 380.f)), 2.8f, 7.5f),
                height = mean > 4 ? 8 : 4, width = std::sqrt(mean * mean * mean / height);
    Cutter cutter;
    // The ratio that takes a cell's height down to its width: 0.42 for cells of 3.35 by 8 m.
    cutter.Stretch = {1, width / height, 1};
    for (const FullBox& box : full) {
        const Vec3 size = box.High - box.Low, count = glm::max(Vec3(1), glm::round(size / Vec3(width, height, width)));
        for (float y = 0; y < count.y; ++y)
            for (float z = 0; z < count.z; ++z)
                for (float x = 0; x < count.x; ++x)
                    cutter.Seeds.push_back(box.Low + size *
                                                         (Vec3(x, y, z) + 0.5f +
                                                          Vec3(random.Range(-0.34f, 0.34f), random.Range(-0.16f, 0.16f),
                                                               random.Range(-0.34f, 0.34f))) /
                                                         count);
    }
    Fracture broken = cutter.Cut(mesh, full, width * 3.2f);
    Fall(broken, whole, 3).Write();
    return broken;
}

// ---- all designs ----

/// What one design breaks into.
struct Broken {
    // Declared before Pieces and so made before it, because Take fills them.
    std::shared_ptr<FractureCellVATAsset> Skin = std::make_shared<FractureCellVATAsset>(),
                                          Inside = std::make_shared<FractureCellVATAsset>();
    Ref<SceneObject> Template;
    FractureToCome Pieces;

    // The first function holds copies and a share of the mesh, so it needs neither the design nor
    // this object. The second writes into this object, which therefore must not move or go away
    // before the work is taken over.
    explicit Broken(const BuildingDesign& design)
        : Pieces(
              [mesh = design.Mesh(DetailLevel::Near), outline = design.Outline(), size = design.Size()] {
        // A copy, so the design's own mesh keeps its submeshes.
        MeshData whole = mesh->Data();
        whole.Submeshes.clear();
        return Break(whole, outline, size);
              },
              [this, size = design.Size()](const Fracture& made) { Take(made, size); }) {}

private:
    void Take(const Fracture& made, Vec3 size) {
        constexpr float Around = 14, Below = 30;
        const Vec3 low(-size.x / 2 - Around, -Below, -size.z / 2 - Around),
            high(size.x / 2 + Around, size.y + Below, size.z / 2 + Around);
        Fracture skin = made, inside = made;
        // Each copy loses the other's mesh, but both keep the cells and the motion.
        skin.Inside = inside.Skin = {};
        // The walls must be filled first, since the floors take over their animation texture; with
        // one texture, both parts of a cell move together.
        skin.Fill(*Skin, BrokenWalls(), low, high);
        inside.Fill(*Inside, BrokenFloors(), low, high, Skin->animationTexture);
    }
};

std::vector<std::unique_ptr<Broken>>& AllBroken() {
    // Filled once, in the order of BuildingDesigns(), so a design's number is its index here. The
    // pointers keep each Broken at its address while the vector grows.
    static std::vector<std::unique_ptr<Broken>> all;
    if (all.empty())
        for (const BuildingDesign& design : BuildingDesigns()) all.push_back(std::make_unique<Broken>(design));
    return all;
}

Ref<MeshRenderer> AddPieces(const Ref<SceneObject>& object, const std::shared_ptr<FractureCellVATAsset>& asset) {
    const auto player = object->Add<game::FractureCellVATPlayer>();
    player->asset = asset;
    player->loop = false;
    return player->targetRenderer = object->Add<MeshRenderer>();
}

}  // namespace

// ---- one that falls ----

void FallingBuilding::OnCreated() { AllBroken()[size_t(Design)]->Pieces.Finish(); }

void FallingBuilding::OnStarted() { StartRoutine(FallDown()); }

void FallingBuilding::RaiseDust() const {
    constexpr float DustLasts = 18;  // seconds
    // A belt of dust where it breaks; what rolls through the streets comes from its foot.
    const Vec3 breaks = Up * (BuildingDesigns()[size_t(Design)].Size().y * FailsAt);
    const Ref<SceneObject> dust = Instantiate(Effect("collapse"), Pose{Object()->Position() + breaks, NoRotation});
    for (SceneObject* const part : dust->Children())
        part->SetLocalPosition(part->Name == "bits" ? Vec3(0) : part->Name == "front" ? breaks * -0.4f : -breaks);
    // The dust isn't a child of the building, so it has to be cleared by itself: after its time,
    // or earlier when the world is reset.
    Destroy(dust, DustLasts);
    game::WorldManager::OnReset.Add(dust.Raw(), [dust] { Destroy(dust); });
}

/// Floors come to light. What flies at the camera now shrinks before it fills the picture; a wall didn't.
Routine FallingBuilding::BreakOpen() {
    constexpr float HalfPiece = 5, Within = 0.6f;  // metres, seconds
    const auto parts = Object()->InChildren<game::FractureCellVATPlayer>();
    for (const Ref<game::FractureCellVATPlayer>& part : parts) part->targetRenderer->SetEnabled(true);
    for (float passed = 0; passed < Within;) {
        passed += Time::Delta();
        // Half a second's growth in small steps: 2.5 at 0.3 s. The time is added before the value
        // is set, so the last round always ends at exactly 5.
        for (const Ref<game::FractureCellVATPlayer>& part : parts)
            part->SetMaterialFloat("Bulk", HalfPiece * Clamp01(passed / Within));
        co_await NextFrame();
    }
}

/// Who stands on it goes down with it.
Routine FallingBuilding::CarryRoof() {
    constexpr float Thickness = 2, Ends = 0.85f;  // metres; of its height
    const BuildingDesign& design = BuildingDesigns()[size_t(Design)];
    const Ref<SceneObject> roof = NewObject("roof", Object());
    roof->SetLayer(game::Layers::Ground);
    for (const BuildingDesign::Box& box : design.Outline()) {
        if (box.High.y <= 0 || box.IsSpire) continue;
        const auto floor = roof->Add<BoxCollider>();
        // The upper face of the collider lies level with the top of the box, and its thickness
        // goes downwards.
        floor->SetCenter({(box.Low.x + box.High.x) / 2, box.High.y - Thickness / 2, (box.Low.z + box.High.z) / 2});
        floor->SetSize({box.High.x - box.Low.x, Thickness, box.High.z - box.Low.z});
    }
    Sinking sinking;
    // The same sinking as in the animation, stepped by the frame instead of 1/60 s. The roof waits
    // through the leaning, goes straight down without tilting, and is removed after 51 of 60 m.
    for (float time = 0; sinking.Drop < design.Size().y * Ends; time += Time::Delta()) {
        sinking.Go(time - Leans, Time::Delta());
        roof->SetLocalPosition({0, -sinking.Drop, 0});
        co_await NextFrame();
    }
    Destroy(roof);
}

Routine FallingBuilding::FallDown() {
    const double duration = double(AllBroken()[size_t(Design)]->Skin->duration);
    const Vec3 foot = Object()->Position();
    constexpr int Steps = 2;
    game::AudioPlayer::PlayAudio("destruction", "groan", 1, foot + Up * 20.f, 1, 0.7f, 60, 500);
    StartRoutine(CarryRoof());
    // The dust comes 0.2 s before it gives way, and the floors begin to show at the same moment.
    co_await Seconds(Leans - 0.2f);
    RaiseDust();
    StartRoutine(BreakOpen());
    for (int i = 0; i < Steps; ++i) {
        Light::RenewShadows();  // the map of the whole city stands still otherwise
        // With 8 s of motion each wait is (8 - 3.7) / 2 = 2.15 s. The last sound then comes at 1.1
        // + 4.3 = 5.4 s, about when the top arrives, while pieces still settle.
        co_await Seconds((duration - double(Settles + Leans)) / Steps);
    }
    game::AudioPlayer::PlayAudio("destruction", "collapse-end", 0, foot, 1, 1, 60, 500);
}

// Made at the first call for a design and kept with its Broken. The number must be a valid index
// into BuildingDesigns().
const Ref<SceneObject>& FallingBuilding::TemplateOf(int design) {
    Broken& broken = *AllBroken()[size_t(design)];
    if (broken.Template) return broken.Template;
    broken.Template = NewTemplate(BuildingDesigns()[size_t(design)].Name);
    // Inactive before the components are added, so that none of them can start before its fields
    // are set.
    broken.Template->SetActive(false);
    broken.Template->Add<FallingBuilding>()->Design = design;
    AddPieces(broken.Template, broken.Skin);
    const Ref<MeshRenderer> floors = AddPieces(NewObject("broken floors", broken.Template), broken.Inside);
    floors->CastShadows = Shadows::Off;  // its shadow is the skin's, at a sixth of the corners
    floors->SetEnabled(false);           // nobody sees them while it stands
    return broken.Template;
}

}  // namespace content
