/*
 * Cuts a building into cells, works out once how they fall, and plays that back wherever a
 * building of the design comes down. Break makes the cells from the near mesh; Fall steps them 60
 * times a second and writes 15 poses a second, which become the motion texture.
 * FallingBuilding::Of keeps the result by design, so the first call bears the cost. Collapse
 * builds the scene from it: two renderers on one motion, two heaps of rubble, dust, and an
 * Aftermath timed by the motion. Seeds are fixed, so a design falls alike each time.
 */
#include "content/destruction/Collapse.h"

#include "content/city/BuildingForms.h"
#include "content/city/Buildings.h"
#include "content/effects/Effects.h"
#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/render/Light.h"
#include "engine/render/Texture.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/session/GameManager.h"

#include <algorithm>
#include <cmath>
#include <map>

namespace content {

using namespace engine;

namespace {

// ---- falling ----

constexpr float FailsAt = 0.2f, Tilt = 11, Pull = 0.62f,
                Trembles = 0.35f;  // of its height; degrees; of gravity; seconds
// Seconds that the motion goes on after the computed fall, so that late pieces can land; and the
// direction of the lean in radians from x towards z.
constexpr float Settles = 2.4f, Azimuth = 0.6f;

/// Rubble that grows while pieces come to rest on it.
class Heap {
public:
    float At(Vec3 place) const { return _height[Index(place.z) * N + Index(place.x)]; }
    /// It takes an eighth of the building's volume, and slides to a slope of 30 degrees.
    void Add(Vec3 place, Vec3 size, float volume) {
        // The footprint in squares, both ends included, so even a small piece covers one and the
        // division below is never by zero.
        const size_t x0 = Index(place.x - size.x / 2), x1 = Index(place.x + size.x / 2),
                     z0 = Index(place.z - size.z / 2), z1 = Index(place.z + size.z / 2);
        // Spread evenly: 100 cubic metres on 2 by 2 squares of 6.25 square metres give 12.5 / 25 =
        // 0.5 m more on each.
        const float more = volume / 8 / (float((x1 - x0 + 1) * (z1 - z0 + 1)) * Side * Side);
        for (size_t z = z0; z <= z1; ++z)
            for (size_t x = x0; x <= x1; ++x) _height[z * N + x] += more;
        for (int again = 0; again < 6; ++again)
            for (size_t z = 1; z < N - 1; ++z)
                for (size_t x = 1; x < N - 1; ++x)
                    for (const int next : {1, -1, int(N), -int(N)}) {
                        float &here = _height[z * N + x], &there = _height[size_t(int(z * N + x) + next)];
                        // Neighbours may differ by 2.5 * 0.58 = 1.45 m. If they differ by 2.45,
                        // the excess is 1 m: 0.4 leaves one square and 0.4 arrives on the other,
                        // so 0.2 remains and the step never overshoots.
                        const float over = here - there - Side * 0.58f;
                        if (over > 0) here -= over * 0.4f, there += over * 0.4f;
                    }
    }

private:
    static constexpr size_t N = 32;
    static constexpr float Side = 2.5f;
    // The middle of the building falls on square 16. -40 m gives 0; 40 m would give 32 and is held
    // at 31, as is all beyond.
    static size_t Index(float x) { return size_t(std::clamp(int(x / Side + float(N) / 2), 0, int(N) - 1)); }
    std::array<float, N * N> _height{};
};

// A body holds its place in the building, then flies, then rests, and never goes back. What holds
// follows a formula from drop and angle; what flies is simulated, with the heap as its ground.
// Body i is cell i and also number i in the written motion, so the order must stay.
void Fall(Fracture& tower, Vec3 size, uint64_t seed) {
    constexpr float Step = 1 / 60.f;
    enum State { Holds, Flies, Rests };
    struct Body {
        Vec3 Place, Speed{0}, Spin{0};
        Quat Turn = NoRotation;
        State Now = Holds;
        bool HasBounced = false;
        float Softness;
    };
    RandomSource random(seed);
    // Time to fall 0.92 of the height under the reduced gravity: 60 m give sqrt(110.4 / 6.076) =
    // 4.26 s. With trembling and settling that is 7.01 s, so 106 frames.
    const float falls = std::sqrt(2 * size.y * 0.92f / (9.8f * Pull));
    tower.BeginMotion(int((Trembles + falls + Settles) * 15) + 1, 15);
    std::vector<Body> bodies;
    for (const Fracture::Cell& cell : tower.Cells) {
        bodies.push_back({cell.Middle});
        bodies.back().Softness = random.Value();
    }
    Heap heap;
    const auto ball = [&] { return Vec3(random.Range(-1.f, 1.f), random.Range(-1.f, 1.f), random.Range(-1.f, 1.f)); };
    const Vec3 lean(std::cos(Azimuth), 0, std::sin(Azimuth)), axis = glm::normalize(glm::cross(Up, lean));
    const float fail = size.y * FailsAt, steepest = Radians(Tilt);
    const Vec2 reach = Vec2(size.x, size.z) / 2.f + 9.f;
    float drop = 0, speed = 0, angle = 0, turning = 0;

    for (int step = 0, frame = 0; frame < tower.Frames; ++step) {
        const float time = float(step) * Step, since = time - Trembles;
        // Four steps of 1/60 s make a frame. Writing comes before moving, so frame 0 shows the
        // building unbroken.
        if (step % 4 == 0) {
            for (size_t i = 0; i < bodies.size(); ++i) tower.Write(frame, int(i), bodies[i].Place, bodies[i].Turn);
            ++frame;
        }
        if (since > 0) {
            speed += 9.8f * Pull * (0.25f + 0.75f * std::min(since / 0.9f, 1.f)) * Step;
            drop += speed * Step;
            turning += steepest * 0.55f * Step * std::min(1.f, since);
            if (angle < steepest) angle += turning * Step;
        }
        // The height where things are being crushed. For a building of 60 m it starts at 12 m, is
        // at 8.6 after 10 m of drop, and stays at 1 m from about 32 m of drop on.
        const float front = std::max(fail - drop * 0.34f, 1.f);  // crushed from both sides
        const Quat tip = glm::angleAxis(angle, axis);
        const Vec3 pivot = Vec3(0, fail, 0) + lean * (size.x / 4);
        for (size_t i = 0; i < bodies.size(); ++i) {
            Body& b = bodies[i];
            const Fracture::Cell& cell = tower.Cells[i];
            const Vec3 home = cell.Middle, out = Vec3(home.x, 0, home.z);
            if (b.Now == Holds) {
                const bool isUpper = home.y > fail;
                Vec3 place = home;
                if (isUpper) {
                    const float late = std::max(0.f, since - 1.1f - 1.6f * b.Softness);
                    // Extra bend that grows with height: a cell near the top gets 0.8 * 0.9 = 0.72
                    // of the angle once more, nearly 19 degrees in all when the tilt is 11.
                    const Quat more = glm::angleAxis(angle * (home.y - fail) / size.y * 0.9f, axis);
                    place = pivot + tip * (more * (home - pivot)) - Vec3(0, drop, 0) +
                            glm::normalize(out + 1e-3f) * (late * late * 0.35f);
                    b.Turn = tip * more;
                } else if (since <= 0) {
                    const float shake = std::min(1.f, time / Trembles) * 0.04f * (home.y / fail);
                    place += Vec3(std::sin(time * 70 + float(i)), 0, std::cos(time * 63 + float(i) * 2)) * shake;
                }
                if (step) b.Speed = (place - b.Place) / Step;
                b.Place = place;
                // An upper piece breaks when its lower part sinks to the front, a lower one when
                // the front comes down to it; Softness scatters both, so that no clean line shows.
                // Some low pieces stay for good: with the front at 1 m and a Softness of 1, a
                // middle below 2.5 m is never reached.
                if (since <= 0 || !(isUpper ? place.y - cell.Size.y * 0.35f < front + 2 * b.Softness
                                            : home.y > front - 1.5f + 3 * b.Softness))
                    continue;
                b.Now = Flies;  // ground between the two
                const Vec3 aside(place.x, 0, place.z);
                const float away = glm::length(aside), edge = std::clamp(away / (size.x / 2), 0.2f, 1.f);
                const Vec3 way = away > 0.5f ? aside / away : ball();
                // It keeps part of the speed of the sinking mass. At 20 m/s the throw outwards is
                // 1.2 times 2 to 9 m/s at the edge, so 2.4 to 10.8, and a fifth of that near the
                // middle.
                b.Speed = Vec3(0, isUpper ? -speed * 0.45f : -speed * 0.15f, 0) +
                          way * (random.Range(2.f, 9.f) * edge * (0.6f + speed * 0.03f)) + ball() * 1.5f;
                b.Spin = ball() * random.Range(0.6f, 2.6f);
            } else if (b.Now == Flies) {
                b.Speed.y -= 9.8f * Step;
                b.Speed *= 1 - 0.12f * Step;
                b.Place += b.Speed * Step;
                if (const float turn = glm::length(b.Spin) * Step; turn > 1e-5f)
                    b.Turn = glm::normalize(glm::angleAxis(turn, glm::normalize(b.Spin)) * b.Turn);
                for (const int k : {0, 2})
                    if (const float limit = reach[k / 2]; std::abs(b.Place[k]) > limit) {
                        b.Place[k] = std::copysign(limit, b.Place[k]);
                        b.Speed[k] *= -0.2f;
                    }
                const float half = std::min({cell.Size.x, cell.Size.y, cell.Size.z}) * 0.25f, ground = heap.At(b.Place);
                if (b.Place.y - half >= ground) continue;
                b.Place.y = ground + half;
                // One bounce at most, and only from more than 6 m/s: a landing at 10 m/s leaves
                // with 1 m/s upwards. Any other landing ends the flight.
                if (std::abs(b.Speed.y) > 6 && !std::exchange(b.HasBounced, true)) {
                    b.Speed = {b.Speed.x * 0.6f, std::abs(b.Speed.y) * 0.1f, b.Speed.z * 0.6f};
                    b.Spin *= 0.6f;
                } else {
                    b.Now = Rests;
                    // The heap grows after this piece has got its final height, so it lifts those
                    // that land later but not this one.
                    heap.Add(b.Place, cell.Size, cell.Volume);
                }
            }
        }
    }
}

/// 70 to 440 cells: two storeys high in towers, one in houses, so that floors break along floors.
Fracture Break(const BuildingDesign& design) {
    std::vector<FullBox> full;
    float volume = 0;
    for (const BuildingDesign::Box& box : design.Outline()) {
        if (box.High.y <= 0) continue;
        // Never beyond the mesh, or broken faces show before anything breaks.
        full.push_back({box.Low + Vec3(0.1f, 0, 0.1f), box.High - 0.1f});
        const Vec3 size = box.High - box.Low;
        volume += size.x * size.y * size.z;
    }
    RandomSource random(7);
    // A cell should hold 90 cubic metres, within 90 to 380 cells. A box of 20 x 20 x 60 m has
    // 24000, so 267 cells with a mean edge of 4.48 m; that is above 4, so they become 8 m high and
    // sqrt(90 / 8) = 3.35 m wide.
    const float mean = std::clamp(std::cbrt(volume / std::clamp(volume / 90, 90.f, 380.f)), 2.8f, 7.5f),
                height = mean > 4 ? 8 : 4, width = std::sqrt(mean * mean * mean / height);
    Cutter cutter;
    cutter.Stretch = {1, width / height, 1};
    for (const FullBox& box : full) {
        // At least one cell along each axis, even in a box thinner than half a cell. The box of 20
        // x 20 x 60 m, less its margins, gets 6 x 7 x 6 = 252.
        const Vec3 size = box.High - box.Low, count = glm::max(Vec3(1), glm::round(size / Vec3(width, height, width)));
        // One seed in each slot, moved by at most 0.34 of the slot sideways and 0.16 in height. It
        // can't leave its slot, and the storeys stay roughly level.
        for (float y = 0; y < count.y; ++y)
            for (float z = 0; z < count.z; ++z)
                for (float x = 0; x < count.x; ++x)
                    cutter.Seeds.push_back(box.Low + size *
                                                         (Vec3(x, y, z) + 0.5f +
                                                          Vec3(random.Range(-0.34f, 0.34f), random.Range(-0.16f, 0.16f),
                                                               random.Range(-0.34f, 0.34f))) /
                                                         count);
    }
    Fracture broken = cutter.Cut(design.Mesh(DetailLevel::Near)->Data(), full, width * 3.2f);
    Fall(broken, design.Size(), 3);
    return broken;
}

// ---- what stays ----

/// 20 m across: floors lie on each other like cards, pieces of the front stand up with their windows, steel sticks out,
/// and here and there lies something bright from inside.
Masonry Rubble() {
    Masonry heap;
    RandomSource random(21);
    const auto plain = [](uint32_t color) { return Facing{Color::Hex(color)}; };
    const std::array dust{plain(0x8F857A), plain(0x9E9487), plain(0x807870)},
        slabs{plain(0xC2BAAD), plain(0xADA69C), plain(0xD4C9BA)};
    const std::array bright{plain(0xE86638), plain(0x298C94), plain(0xF2B83D), plain(0xF2EDE0)};
    const Facing steel = plain(0x80422E);
    constexpr int N = 13, Rings = 4;
    std::array<std::array<Vec3, Rings>, N> at;
    for (int i = 0; i < N; ++i)
        for (int k = 0; k < Rings; ++k) {
            constexpr std::array Radii{9.2f, 6.6f, 3.8f, 1.2f}, Heights{-0.3f, 1.2f, 2.6f, 3.3f};
            // A spoke strays by at most 0.3 of the distance to the next, so neighbours can't
            // change places round the middle.
            const float a = (float(i) + random.Range(-0.3f, 0.3f)) * 2 * Pi / N,
                        r = Radii[size_t(k)] * random.Range(0.74f, 1.16f);
            at[size_t(i)][size_t(k)] = {std::sin(a) * r, Heights[size_t(k)] * (k ? random.Range(0.6f, 1.4f) : 1),
                                        std::cos(a) * r};
        }
    const auto face = [&](Vec3 a, Vec3 b, Vec3 c, int look) {
        heap.Triangle(a, b, c, (a + b + c) / 3.f - Up, dust[size_t(look % 3)]);
    };
    for (int i = 0; i < N; ++i) {
        const auto &a = at[size_t(i)], &b = at[size_t((i + 1) % N)];
        for (size_t k = 0; k + 1 < Rings; ++k) {
            face(a[k], a[k + 1], b[k + 1], i + int(k));
            face(a[k], b[k + 1], b[k], i * 2 + int(k));
        }
        face(a[3], b[3], {0, 3.4f, 0}, 0);
    }
    const auto piece = [&](Vec3 place, Vec3 size, Vec3 turn, const Facing& sides, const Facing& rim) {
        // Built round its own middle first, so that it turns there and not round the middle of the
        // heap.
        Masonry box;
        box.Block(-size / 2.f, size / 2.f, sides, rim, Masonry::All);
        heap.Mesh.Append(box.Mesh, ToMatrix({place, FromEuler(turn)}));
    };
    const auto spot = [&](float from, float to) {
        const float a = random.Range(0.f, 2 * Pi), r = random.Range(from, to);
        // The height follows a cone: 1.6 m at 5 m from the middle, zero at 10 m, and below zero
        // farther out.
        return Vec3(std::sin(a) * r, 3.2f * (1 - r / 10), std::cos(a) * r);
    };
    for (int i = 0; i < 8; ++i) {  // floors
        const float a = float(i) * 2, r = i < 5 ? 4.4f : 1.8f;
        piece({std::sin(a) * r, i < 5 ? 2 + 0.3f * float(i % 3) : 3.4f + 0.45f * float(i - 5), std::cos(a) * r},
              {random.Range(5.f, 7.5f), 0.38f, random.Range(4.f, 6.f)},
              {random.Range(7.f, 24.f), Degrees(a), random.Range(-14.f, 14.f)}, slabs[size_t(i % 3)],
              slabs[size_t((i + 1) % 3)]);
    }
    for (int i = 0; i < 9; ++i) {  // pieces of the front
        // 2.4 radians are about 137 degrees, so pieces made one after the other stand far apart.
        // The distance goes through 2.4, 4.5 and 6.6 m.
        const float a = float(i) * 2.4f + 0.4f, r = 2.4f + float(i % 3) * 2.1f;
        // clang-format off
        const Facing front{.Paint = Paint::Wall, .WindowWidth = 0.55f, .WindowHeight = 0.62f, .Bay = 1.9f, .Floor = 2.4f, .Lit = 0, .Glass = 0.3f};
        piece({std::sin(a) * r, 4.3f - 0.32f * r + random.Range(-0.2f, 0.9f), std::cos(a) * r},
              {random.Range(4.f, 6.8f), random.Range(3.2f, 6.2f), 0.45f},
              {random.Range(-60.f, 14.f), Degrees(a) + random.Range(-34.f, 34.f), random.Range(-20.f, 20.f)}, front, front.Plain());
    }
    for (int i = 0; i < 11; ++i)
        piece(spot(1, 7.5f) + Up * 0.9f, {0.24f, 0.28f, random.Range(3.f, 6.5f)}, {random.Range(-40.f, 40.f), random.Range(0.f, 360.f), 0}, steel, steel);
    for (int i = 0; i < 12; ++i)
        piece(spot(3, 9.6f) + Up * 0.25f, {random.Range(0.4f, 1.1f), random.Range(0.3f, 0.8f), random.Range(0.4f, 0.9f)},
              {random.Range(-34.f, 34.f), random.Range(0.f, 360.f), random.Range(-28.f, 28.f)}, bright[size_t(i % 4)], bright[size_t(i % 4)]);
    // clang-format on
    for (int i = 0; i < 26; ++i) {
        const Vec3 place = spot(5, 11.5f);
        const float size = random.Range(0.25f, 0.95f);
        // Some lie beyond 10 m, where the cone is below zero, so the height is held at the ground
        // first.
        heap.Ball({place.x, std::max(place.y, 0.f) + size / 4, place.z}, Vec3(1, 0.7f, 0.8f) * size,
                  slabs[size_t(i % 3)], i, 0.3f, true);
    }
    return heap;
}

/// What the fall does to the rest of the world.
class Aftermath : public Component {
public:
    float Over = 0;

private:
    void OnStarted() override { StartRoutine(Show()); }
    Routine Show() {
        using Shakes = game::GlobalAssets::CameraShakes;
        constexpr int Steps = 8;
        // Nine rounds, an eighth of Over apart. With 7 s the shadows are renewed at 0, 3.5 and 7
        // s, and the shakes end at about 4.4 s.
        for (int i = 0; i <= Steps; ++i) {
            if (i % 4 == 0) Light::RenewShadows();  // the map of the whole city stands still otherwise
            if (i < 6) game::GameManager::CameraShake(Shakes::GroundSmash_Impact.Asset(), Object()->Position(), 300);
            co_await Seconds(Over / Steps);
        }
    }
};

/// Bounds that hold it to its end.
void Widen(MeshData& mesh, Vec3 size) {
    // Two corners that belong to no triangle: they draw nothing, but bounds taken from the
    // positions include them. Flying pieces keep their middles within 9 m of the walls, so 14 m
    // leave 5 for their size. Every list gets an entry, as the lists must stay equally long.
    for (const Vec3& corner :
         {Vec3(-size.x / 2 - 14, -30, -size.z / 2 - 14), Vec3(size.x / 2 + 14, size.y + 30, size.z / 2 + 14)}) {
        mesh.Positions.push_back(corner);
        mesh.Normals.push_back(Up);
        mesh.Openness.push_back(1);
        mesh.Uvs.emplace_back(0);
        mesh.Colors.push_back(White);
        mesh.Details.push_back({});
    }
}

}  // namespace

// The key is the design's address, so a design must stay where it is and as it is. References
// handed out stay good, since a std::map doesn't move its entries when others are added.
const FallingBuilding& FallingBuilding::Of(const BuildingDesign& design) {
    static std::map<const BuildingDesign*, FallingBuilding> all;
    const auto known = all.find(&design);
    if (known != all.end()) return known->second;
    Fracture broken = Break(design);
    Widen(broken.Skin, design.Size());
    Widen(broken.Inside, design.Size());
    return all[&design] = {Mesh::Create(std::move(broken.Skin), "falling building"),
                           Mesh::Create(std::move(broken.Inside), "broken floors"), broken.Table(),
                           float(broken.Frames), broken.Rate};
}

Ref<SceneObject> Collapse(const BuildingDesign& design, const Pose& at) {
    // Shared by all collapses; what differs from one to the next goes into property blocks on the
    // renderers.
    static const std::shared_ptr<Material> skin =
                                               [] {
        const auto material = WallMaterial(true);
        material->SetKeyword("BROKEN", true);
        return material;
    }(),
        inside = Material::Create("BrokenFloors"), rubble = WallMaterial(true);
    static const std::shared_ptr<Mesh> heap = Mesh::Create(Rubble().Mesh, "rubble");

    const FallingBuilding& falling = FallingBuilding::Of(design);
    const Ref<SceneObject> all = NewObject("collapse"), pieces = NewObject("pieces", all);
    all->SetPose(at);
    PropertyBlock block;
    block.Set("Motion", falling.Motion);
    for (const auto& [mesh, material] : {std::pair(falling.Skin, skin), std::pair(falling.Inside, inside)}) {
        const Ref<MeshRenderer> part = pieces->Add<MeshRenderer>();
        part->Mesh = mesh;
        part->Materials = {material};
        part->SetBlock(block);
        if (material == inside) part->CastShadows = Shadows::Off;  // the skin's are enough, at a sixth of the corners
    }
    const Ref<BrokenThing> motion = pieces->Add<BrokenThing>();
    motion->Frames = falling.Frames;
    motion->Rate = falling.Rate;
    motion->Sinks = 24;

    const Vec3 size = design.Size();
    PropertyBlock colors;
    colors.Set("Wall", WallColorAt(at.Position));
    // The same heap twice, turned by 0 and by 180 degrees, so that the two don't look alike.
    for (const float side : {-1.f, 1.f}) {
        const Ref<SceneObject> object = NewObject("rubble", all);
        object->SetLocalPose({{side * size.x / 5, -0.3f, side * 2}, AngleAxis(90 + side * 90, Up)});
        object->SetLocalScale(0.8f);
        const Ref<MeshRenderer> part = object->Add<MeshRenderer>();
        part->Mesh = heap;
        part->Materials = {rubble};
        part->SetBlock(colors);
    }
    // A belt of dust where it breaks; what rolls through the streets comes from its foot.
    const Vec3 breaks = Up * (size.y * FailsAt);
    const Ref<SceneObject> dust = Instantiate(Effect("collapse"), Pose{at.Position + breaks, NoRotation}, all);
    // In a building of 60 m that breaks at 12 m, "bits" stay at 12, "front" goes to 7.2, and the
    // others go to the foot.
    for (SceneObject* const part : dust->Children())
        part->SetLocalPosition(part->Name == "bits" ? Vec3(0) : part->Name == "front" ? breaks * -0.4f : -breaks);
    all->Add<Aftermath>()->Over = falling.Duration();
    return all;
}

}  // namespace content
