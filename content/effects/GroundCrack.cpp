// Real depth without cutting the ground. Pit, flanks and plates are drawn first, then a lid over the opening that only
// writes depth. The ground itself, drawn later, fails against the lid and leaves the pit in sight; whatever stands in
// front covers it as ever.
#include "content/effects/GroundCrack.h"

#include "content/city/Buildings.h"
#include "content/modelling/Shapes.h"
#include "engine/core/Fresh.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/physics/Physics.h"
#include "engine/render/MeshRenderer.h"
#include "game/destruction/SingleBuilding.h"
#include "game/foundation/tables/Layers.h"

#include <cmath>

namespace content {

using namespace engine;
using modelling::FullTurn, modelling::Polar;

namespace {

// ---- form ----

constexpr int Corners = 15;
constexpr float PitDepth = 0.9f, Thickness = 0.22f;

struct Soil {
    Color Top, Edge, Earth;
};
constexpr Soil Soils[] = {
    {Color::Hex(0x75757D), Color::Hex(0x66615E), Color::Hex(0x574740)},  // Street: its top is the street's own paint
    {Color::Hex(0x789954), Color::Hex(0x6B4D38), Color::Hex(0x4D3829)},
    {Color::Hex(0xEBD6A8), Color::Hex(0xC7AB7A), Color::Hex(0x8C7352)},
};
constexpr Color Dark = Color::Hex(0x120F0F), Rubble = Color::Hex(0x8F8A87);

/// Collects the three meshes of one crack.
class Breaker {
public:
    explicit Breaker(const Soil& soil) : _soil(soil) {}

    Masonry Lid, Pit, Plates;

    void Break() {
        OpenPit();
        LayPlates();
        for (int i = 0; i < Corners; ++i)
            if (i % 4 != 3)
                RunCrack(_turns[i], _rims[i] * 0.96f, _random.Range(0.09f, 0.2f), _random.Range(2.6f, 6.4f));
        Scatter();
    }

private:
    void OpenPit() {
        for (int i = 0; i < Corners; ++i) {
            _rims[i] = _random.Range(2.9f, 3.8f);
            _turns[i] = (float(i) + _random.Range(-0.22f, 0.22f)) * FullTurn / Corners;
        }
        for (int i = 0; i < Corners; ++i) {
            const int next = (i + 1) % Corners;
            const Vec3 a = Polar(_rims[i], _turns[i]), b = Polar(_rims[next], _turns[next]), down(0, -PitDepth, 0);
            const Vec3 lowA = a * 0.75f + down, lowB = b * 0.75f + down, outside = (a + b) * 2.f;
            Cover(Vec3(0), a, b);
            Pit.Triangle(down, lowA, lowB, down * 2.f, Painted(Dark));
            Pit.Triangle(a, b, lowB, outside, Painted(_soil.Earth), 0.8f);
            Pit.Triangle(a, lowB, lowA, outside, Painted(_soil.Earth), 0.5f);
        }
    }

    /// Three rings of loose pieces: pressed down towards the middle, thrown up at their outer edge.
    void LayPlates() {
        struct Ring {
            int Count;
            float From, To, Inner, LowestRim, HighestRim;
        };
        constexpr Ring Rings[] = {{5, 0, 0.95f, -0.05f, -0.09f, -0.09f},
                                  {9, 1, 2, -0.26f, 0.1f, 0.26f},
                                  {13, 2.05f, 3.15f, -0.04f, 0.12f, 0.42f}};
        for (int ring = 0; ring < 3; ++ring)
            for (int i = 0; i < Rings[ring].Count; ++i) {
                const Ring& r = Rings[ring];
                const float width = FullTurn / float(r.Count), gap = 0.035f / float(ring + 1);
                const float from = (float(i) + float(ring) * 0.37f) * width + gap, to = from + width * 0.93f;
                const float outer = r.To * _random.Range(0.93f, 1.06f), rim = _random.Range(r.LowestRim, r.HighestRim);
                const float skew = _random.Range(-0.12f, 0.12f) * float(ring);
                LayPlate({Polar(r.From, from, r.Inner), Polar(outer, from, rim + skew),
                          Polar(outer * _random.Range(0.95f, 1.05f), to, rim - skew), Polar(r.From, to, r.Inner)});
            }
    }

    void LayPlate(const std::array<Vec3, 4>& corners) {
        const Vec3 middle = (corners[0] + corners[1] + corners[2] + corners[3]) / 4.f;
        Vec3 up = Normalised(glm::cross(corners[1] - corners[0], corners[2] - corners[0]));
        if (up.y < 0) up = -up;
        const Vec3 inside = middle - up;
        Plates.Triangle(corners[0], corners[1], corners[2], inside, Painted(_soil.Top));
        if (Distance(corners[0], corners[3]) > 0.01f)
            Plates.Triangle(corners[0], corners[2], corners[3], inside, Painted(_soil.Top));
        for (size_t i = 0; i < 4; ++i) {
            const Vec3 a = corners[i], b = corners[(i + 1) % 4], down = -up * Thickness;
            if (Distance(a, b) < 0.05f) continue;
            Pit.Triangle(a, b, b + down, middle, Painted(_soil.Edge), 0.9f);
            Pit.Triangle(a, b + down, a + down, middle, Painted(_soil.Edge), 0.6f);
        }
    }

    /// Bends on its way out, forks once, and closes.
    void RunCrack(float angle, float radius, float width, float length) {
        const int steps = 3 + int(length * 1.1f);
        Vec3 place = Polar(radius, angle);
        float heading = angle;
        for (int step = 0; step < steps; ++step) {
            heading += _random.Range(-0.42f, 0.42f) - (heading - angle) * 0.35f;
            const auto widthAt = [&](int at) { return width * (1 - float(at) / float(steps)); };
            const Vec3 next = place + Polar(length / float(steps), heading);
            Split(place, next, widthAt(step), widthAt(step + 1));
            place = next;
            if (step == steps / 2) Fork(place, heading, widthAt(step + 1) * 0.7f, length * 0.16f);
        }
    }

    void Fork(Vec3 place, float heading, float width, float length) {
        heading += _random.Chance(0.5f) ? 0.75f : -0.75f;
        for (int step = 0; step < 3; ++step) {
            const Vec3 next = place + Polar(length, heading);
            Split(place, next, width * float(3 - step) / 3, width * float(2 - step) / 3);
            place = next;
            heading += _random.Range(-0.4f, 0.4f);
        }
    }

    /// One piece of a crack: an opening with two flanks that meet in the dark.
    void Split(Vec3 from, Vec3 to, float width, float nextWidth) {
        const Vec3 side = glm::cross(Up, Normalised(to - from));
        const Vec3 bottom = from - Up * (0.12f + 2.1f * width), nextBottom = to - Up * (0.1f + 2.1f * nextWidth);
        Cover(from - side * width, to - side * nextWidth, to + side * nextWidth);
        Cover(from - side * width, to + side * nextWidth, from + side * width);
        for (const float way : {-1.f, 1.f}) {
            const Vec3 a = from + side * (width * way), b = to + side * (nextWidth * way), outside = a + side * way;
            const Vec3 midA = LerpUnclamped(a, bottom, 0.2f), midB = LerpUnclamped(b, nextBottom, 0.2f);
            const float openness = way < 0 ? 0.8f : 0.5f;
            Pit.Triangle(a, b, midB, outside, Painted(_soil.Edge), openness);
            Pit.Triangle(a, midB, midA, outside, Painted(_soil.Edge), openness);
            Pit.Triangle(midA, midB, nextBottom, outside, Painted(Dark));
            Pit.Triangle(midA, nextBottom, bottom, outside, Painted(Dark));
        }
    }

    void Scatter() {
        for (int i = 0; i < 34; ++i) {
            const float away = 2.2f + 4.2f * _random.Value() * _random.Value(), size = _random.Range(0.07f, 0.26f);
            Pit.Ball(Polar(away, _random.Range(0.f, FullTurn), size * 0.3f), Vec3(1, 0.7f, 1.1f) * size,
                     Painted(Rubble), i, 0.3f, true);
        }
    }

    void Cover(Vec3 a, Vec3 b, Vec3 c) { Lid.Triangle(a, b, c, (a + b + c) / 3.f - Up, {}); }
    static Facing Painted(Color color) { return {.Color = color}; }

    const Soil& _soil;
    RandomSource _random{5};
    std::array<float, Corners> _rims, _turns;
};

// ---- motion ----

/// Opens the ground in a tenth of a second, lets the plates settle, and closes it. In a wall all is smaller, and made
/// of the wall; no crack runs beyond its edge.
class CrackGrowth : public Component {
private:
    static constexpr float Closes = 4.9f, Closing = 0.6f;  // seconds

    void OnCreated() override {
        constexpr float Upright = 0.5f, InWalls = 0.4f;
        if (std::abs(Object()->Up().y) > Upright) return;
        Object()->SetLocalScale(InWalls);
        for (_reach = 3.5f; _reach > 1 && !IsWallAround(_reach); _reach -= 0.5f) {}
        _reach = _reach / InWalls;
        if (const Hit wall = WallAt(Object()->Position()))
            if (const auto building = wall.Object->InParents<game::SingleBuilding>())
                _wall = WallColorAt(building->Object()->Position());
    }
    Hit WallAt(Vec3 place) const {
        constexpr float Before = 0.6f;  // metres
        const Vec3 out = Object()->Up();
        return Physics::CastRay(place + out * Before, -out, 2 * Before, 1u << game::Layers::Building,
                                Triggers::Ignored);
    }
    bool IsWallAround(float away) const {
        constexpr int Ways = 8;
        for (int i = 0; i < Ways; ++i)
            if (!WallAt(Object()->Position() + Object()->Rotation() * Polar(away, FullTurn * float(i) / Ways)))
                return false;
        return true;
    }

    void OnEnabled() override { Show(); }
    void OnLateFrame() override {
        _age += Time::Delta();
        Show();
    }

    void Show() {
        const auto ease = [](float t) { return 1 - (1 - Clamp01(t)) * (1 - Clamp01(t)); };
        const float rising = 1.45f * ease(_age / 0.09f), settling = _age - 0.09f;
        const float rise = settling < 0 ? rising : 1 + 0.45f * std::exp(-11 * settling) * std::cos(24 * settling);
        const float open = 1 - Clamp01((_age - Closes) / Closing);
        static const PropertyId growth("Growth"), wall("Wall");
        PropertyBlock block;
        block.Set(growth, Vec2((0.3f + (_reach - 0.3f) * ease(_age / 0.16f)) * open, rise * open));
        block.Set(wall, Vec4(_wall));
        for (const Ref<MeshRenderer>& part : Object()->GetAll<MeshRenderer>()) part->SetBlock(block);
    }

    Fresh<float> _age{0.f};
    float _reach = 10.8f;  // metres that the cracks run
    Color _wall = Transparent;
};

}  // namespace

Ref<SceneObject> MakeGroundCrack(GroundKind kind) {
    Breaker breaker(Soils[size_t(kind)]);
    breaker.Break();

    const Ref<SceneObject> effect = NewTemplate("ground crack"), crack = NewObject("crack", effect);
    const auto add = [&](const Masonry& form, const char* shader, bool painted = false) {
        const Ref<MeshRenderer> part = crack->Add<MeshRenderer>();
        part->Mesh = Mesh::Create(form.Mesh, "ground crack");
        part->Materials = {Material::Create(shader)};
        part->Materials[0]->SetKeyword("STREET_PAINT", painted);
        part->CastShadows = Shadows::Off;
    };
    add(breaker.Pit, "GroundCrack");
    add(breaker.Plates, "GroundCrack", kind == GroundKind::Street);
    add(breaker.Lid, "GroundCrackLid");
    crack->Add<CrackGrowth>();
    return effect;
}

}  // namespace content
