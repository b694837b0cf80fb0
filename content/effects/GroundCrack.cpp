/*
 * Builds a template of broken ground and fits its copies to the place where they appear. `Breaker`
 * gathers two meshes: the plates' painted tops go to `Plates`, while the pit, the undersides and
 * the rubble go to the `Pit` it has from `Cracks`. `MakeGroundCrack` breaks first, then hangs both
 * meshes and their growth on one object. On streets `StopsAtEdge` probes around each copy when it
 * is created and shrinks it until it fits.
 */
#include "content/effects/GroundCrack.h"

#include "content/effects/Cracks.h"
#include "content/effects/WallDent.h"
#include "content/modelling/Shapes.h"
#include "engine/physics/Physics.h"
#include "game/foundation/tables/Layers.h"

#include <algorithm>
#include <cmath>

namespace content {

using namespace engine;
using modelling::FullTurn, modelling::Polar;

namespace {

// ---- form ----

constexpr int Corners = 15;
constexpr float PitDepth = 0.9f, Thickness = 0.22f, NarrowestRim = 2.9f;

struct Soil {
    Color Top, Edge, Earth;
};
// In the order of `GroundKind`, whose value is the index.
constexpr Soil Soils[] = {
    {Color::Hex(0x75757D), Color::Hex(0x66615E), Color::Hex(0x574740)},  // Street: its top is the street's own paint
    {Color::Hex(0x789954), Color::Hex(0x6B4D38), Color::Hex(0x4D3829)},
    {Color::Hex(0xEBD6A8), Color::Hex(0xC7AB7A), Color::Hex(0x8C7352)},
};
constexpr Color Rubble = Color::Hex(0x8F8A87);

/// A pit, its loose plates, and cracks all round.
class Breaker : public Cracks {
public:
    // Keeps a reference, so the soil must outlive the breaker; the entries of `Soils` do.
    explicit Breaker(const Soil& soil) : Cracks(soil.Edge, 5), _soil(soil) {}

    Masonry Plates;

    // `OpenPit` has to come first: it draws the rims and turns from which the cracks start.
    // Corners 3, 7 and 11 get none, which leaves 12 cracks, and each begins at 0.96 of its rim, so
    // that no gap shows between it and the pit.
    void Break() {
        OpenPit();
        LayPlates();
        for (int i = 0; i < Corners; ++i)
            if (i % 4 != 3) Run(_turns[i], _rims[i] * 0.96f, Random.Range(0.09f, 0.2f), Random.Range(2.6f, 6.4f));
        Scatter();
    }

private:
    void OpenPit() {
        for (int i = 0; i < Corners; ++i) {
            _rims[i] = Random.Range(NarrowestRim, 3.8f);
            // Corners stand 24 degrees apart and stray by 0.22 of that at most, so two neighbours
            // keep at least 13 degrees between them and never swap places.
            _turns[i] = (float(i) + Random.Range(-0.22f, 0.22f)) * FullTurn / Corners;
        }
        for (int i = 0; i < Corners; ++i) {
            const int next = (i + 1) % Corners;
            const Vec3 a = Polar(_rims[i], _turns[i]), b = Polar(_rims[next], _turns[next]), down(0, -PitDepth, 0);
            // The floor has three quarters of the rim's width, so the walls slope. `outside` lies
            // beyond the wall and `down * 2` below the floor, which turns these faces towards the
            // inside of the pit.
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
                // Each ring is shifted by 0.37 of a plate against the one before, so that the
                // joints don't line up. A plate fills 0.93 of its share: in the inner ring 67 of
                // 72 degrees, with 5 left open.
                const float from = (float(i) + float(ring) * 0.37f) * width + gap, to = from + width * 0.93f;
                const float outer = r.To * Random.Range(0.93f, 1.06f), rim = Random.Range(r.LowestRim, r.HighestRim);
                // Tilts a plate sideways, one outer corner up and the other down. It is 0 in the
                // inner ring and at most 0.24 in the outer one.
                const float skew = Random.Range(-0.12f, 0.12f) * float(ring);
                LayPlate({Polar(r.From, from, r.Inner), Polar(outer, from, rim + skew),
                          Polar(outer * Random.Range(0.95f, 1.05f), to, rim - skew), Polar(r.From, to, r.Inner)});
            }
    }

    void LayPlate(const std::array<Vec3, 4>& corners) {
        const Vec3 middle = (corners[0] + corners[1] + corners[2] + corners[3]) / 4.f;
        Vec3 up = Normalised(glm::cross(corners[1] - corners[0], corners[2] - corners[0]));
        // The corners may run either way round, so the normal is turned upwards. Then `inside`
        // lies below the plate and `down` leads into the ground.
        if (up.y < 0) up = -up;
        const Vec3 inside = middle - up;
        Plates.Triangle(corners[0], corners[1], corners[2], inside, Painted(_soil.Top));
        // Plates of the inner ring start at radius 0, where corners 0 and 3 coincide. They are
        // wedges, and one triangle covers them.
        if (Distance(corners[0], corners[3]) > 0.01f)
            Plates.Triangle(corners[0], corners[2], corners[3], inside, Painted(_soil.Top));
        const Vec3 down = -up * Thickness;
        const Facing earth = Painted(_soil.Earth);
        for (const size_t i : {1, 2})  // giants throw them up above his eyes
            Pit.Triangle(corners[0] + down, corners[i] + down, corners[i + 1] + down, middle, earth, 0.5f);
        for (size_t i = 0; i < 4; ++i) {
            const Vec3 a = corners[i], b = corners[(i + 1) % 4];
            // Skips the side without length that such a wedge has at the middle.
            if (Distance(a, b) < 0.05f) continue;
            Pit.Triangle(a, b, b + down, middle, Painted(Edge), 0.9f);
            Pit.Triangle(a, b + down, a + down, middle, Painted(Edge), 0.6f);
        }
    }

    void Scatter() {
        for (int i = 0; i < 34; ++i) {
            // The product of two random numbers is mostly small, so the rubble lies between 2.2
            // and 6.4 from the middle and is densest near the pit.
            const float away = 2.2f + 4.2f * Random.Value() * Random.Value(), size = Random.Range(0.07f, 0.26f);
            Pit.Ball(Polar(away, Random.Range(0.f, FullTurn), size * 0.3f), Vec3(1, 0.7f, 1.1f) * size, Painted(Rubble),
                     i, 0.3f, true);
        }
    }

    const Soil& _soil;
    std::array<float, Corners> _rims, _turns;
};

/// Where a roof or a quay ends, the cracks end, too.
class StopsAtEdge : public Component {
    void OnCreated() override {
        constexpr float Smallest = 0.5f, Least = 0.8f, Step = 1.3f;
        // A crack tilted by more than 60 degrees, or one without ground under its own middle,
        // keeps its size.
        if (std::abs(Object()->Up().y) < 0.5f || !GoesOn(Vec3(0))) return;
        const auto growth = Object()->Get<CrackGrowth>();
        const float most = growth->Reach;
        float reach = most;
        // Looks in 12 directions, 30 degrees apart, in steps that grow by 1.3: 0.8, 1.04, 1.35 and
        // so on. A miss cuts `reach` back to the step before, which ends this direction and
        // shortens the search in the next ones.
        for (int way = 0; way < Ways; ++way)
            for (float away = Least; away < reach; away *= Step)
                if (!GoesOn(Polar(away, float(way) * FullTurn / Ways))) reach = away / Step;
        float scale = reach / most;
        // Example with a `Reach` of 6: a miss at 3.86 leaves 2.97, a scale of 0.495. `Reach` then
        // drops to 2.9 and the scale becomes 0.5. A miss at the first step leaves 0.62 and a scale
        // of 0.21.
        if (scale < Smallest) {  // there is only room for the pit
            growth->Reach = NarrowestRim;
            scale = std::min(reach / NarrowestRim, Smallest);
        }
        Object()->SetLocalScale(scale);
    }

    /// Or a wall stands before that place, and nobody sees it.
    bool GoesOn(Vec3 place) const {
        constexpr float Above = 2, Below = 0.25f;  // metres; what runs round a roof is lower
        constexpr LayerMask Solid = 1u << game::Layers::Building | 1u << game::Layers::Ground;
        const Vec3 up = Object()->Up() * Above, from = Object()->Position() + up, to = Object()->ToWorld(place) + up;
        const float away = Distance(from, to);
        // The first ray falls from 2 metres above the place to 0.25 below it. The second runs
        // level from above the middle; `away` is 0 when the middle itself is asked about, and
        // would be a division by zero.
        return Physics::CastRay(to, -up / Above, Above + Below, Solid, Triggers::Ignored) ||
               (away > 0 && Physics::CastRay(from, (to - from) / away, away, Solid, Triggers::Ignored));
    }

    static constexpr int Ways = 12;
};

}  // namespace

Ref<SceneObject> MakeGroundCrack(GroundKind kind) {
    Breaker breaker(Soils[size_t(kind)]);
    breaker.Break();

    // `StopsAtEdge` scales `ground` only, so the dent is put on its parent `crack`.
    const Ref<SceneObject> effect = NewTemplate("ground crack"), crack = NewObject("crack", effect),
                           ground = NewObject("ground", crack);
    AddCracks(*ground, breaker);
    AddCrackPart(*ground, breaker.Plates, "GroundCrack")
        ->Materials[0]
        ->SetKeyword("STREET_PAINT", kind == GroundKind::Street);
    // Must be on the same object as `StopsAtEdge`, which fetches it and changes its `Reach`.
    ground->Add<CrackGrowth>();
    if (kind == GroundKind::Street) ground->Add<StopsAtEdge>();
    AddWallDent(*crack);
    return effect;
}

}  // namespace content
