/*
 * Shows a dent where something was struck and fits it to the surface. AddWallDent prepares a
 * template with three looks: the ground mark it already has, broken stone and broken glass. When a
 * copy is created, WallDent keeps the ground mark on flat surfaces; otherwise it casts a ray for
 * the wall, and Front reads that wall's mesh in the dent's own space, where y points out of the
 * wall, to tell glass from stone and how much room there is. Afterwards the dent removes itself
 * when its wall moves, disappears or is broken open.
 */
#include "content/effects/WallDent.h"

#include "content/city/Buildings.h"
#include "content/effects/Cracks.h"
#include "content/effects/Effects.h"
#include "content/modelling/Shapes.h"
#include "engine/physics/Physics.h"
#include "game/destruction/SingleBuilding.h"
#include "game/foundation/tables/Layers.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <optional>
#include <vector>

namespace content {

using namespace engine;
using modelling::FullTurn, modelling::Polar;

namespace {

// ---- form ----

constexpr float HollowRadius = 1.05f, CracksEnd = 1.9f, PaneHalf = 2;  // metres

/// Broken stone, deepest in the middle.
class Hollow : public Cracks {
public:
    Hollow() : Cracks(Color::Hex(0x404040), 11) {
        constexpr int Corners = 9;
        constexpr float Radii[] = {1, 0.84f, 0.42f}, Depths[] = {0, 0.13f, 0.26f};
        std::array<std::array<Vec3, Corners>, 3> rings;
        for (size_t ring = 0; ring < 3; ++ring)
            for (int i = 0; i < Corners; ++i) {
                // Each ring is turned half a step against the one outside it. The jitter stays
                // below half a step, so the corners of a ring keep their order.
                const float turn = (float(i) + 0.5f * float(ring) + Random.Range(-0.35f, 0.35f)) * FullTurn / Corners;
                // The middle ring follows the outer one corner by corner, so it stays inside even
                // where the rim is drawn in.
                const float rim = ring == 1 ? glm::length(rings[0][size_t(i)]) : HollowRadius * Random.Range(0.7f, 1.f);
                const float radius = rim * Radii[ring] * Random.Range(ring == 2 ? 0.6f : 0.94f, 1.f);
                rings[ring][size_t(i)] = Polar(radius, turn, -Depths[ring] * Random.Range(0.7f, 1.3f));
            }
        // Below the innermost ring, whose corners go down to 0.338 at most.
        const Vec3 deepest(0.12f, -0.38f, -0.1f);
        for (size_t i = 0; i < Corners; ++i) {
            const size_t next = (i + 1) % Corners;
            Cover(Vec3(0), rings[0][i], rings[0][next]);
            for (size_t ring = 0; ring < 2; ++ring) {
                const auto &outer = rings[ring], &inner = rings[ring + 1];
                const float shade = ring ? 1.f : 0.7f;
                // Thanks to the half step, inner[i] lies between the two outer corners, so these
                // two triangles fill the gap between the rings.
                Break(outer[i], outer[next], inner[i], shade);
                Break(outer[next], inner[next], inner[i], shade);
            }
            Break(rings[2][i], rings[2][next], deepest, 0.85f);
            // Six of the nine corners send out a crack, which keeps the star uneven.
            if (i % 3 != 1)
                Run(std::atan2(rings[0][i].z, rings[0][i].x), glm::length(rings[0][i]) * 0.96f,
                    Random.Range(0.02f, 0.05f), Random.Range(0.3f, 1.f));
        }
    }

private:
    /// The wall above it throws its shadow; z points down.
    void Break(Vec3 a, Vec3 b, Vec3 c, float shade) {
        // At the top edge, z = -1.05, the factor is 0.45; at the bottom edge it is 1.15.
        shade *= 0.8f + 0.35f * (a + b + c).z / 3 / HollowRadius;
        const float grey = 0.42f * Clamp01(shade) * Random.Range(0.9f, 1.08f) + 0.04f;
        Pit.Triangle(a, b, c, (a + b + c) / 3.f - Up, Painted({grey, grey, grey}), Clamp01(shade));
    }
};

/// Room for the star in a broken window.
Masonry Pane() {
    Masonry pane;
    pane.Quad({-PaneHalf, 0, -PaneHalf}, {-PaneHalf, 0, PaneHalf}, {PaneHalf, 0, PaneHalf}, {PaneHalf, 0, -PaneHalf},
              {});
    return pane;
}

// ---- the wall that it is in ----

/// What one sees of a wall, in the space of a dent: shop windows lie deeper than what is solid.
class Front {
public:
    struct Spot {
        float Height;  ///< Metres out of the dent's plane.
        Color Color;
        bool IsGlass;
    };

    Front(const MeshRenderer& wall, const Pose& dent)
        : _mesh(wall.Mesh->Data()),
          _place(wall.Object()->Position()),
          _isHouse(wall.Object()->Get<game::SingleBuilding>()),
          _dent(dent) {
        constexpr float Facing = 0.95f, Deepest = 2;
        // From the space of the wall's mesh into that of the dent.
        const Mat4 move = glm::inverse(ToMatrix(dent)) * ToMatrix(wall.Object()->Pose());
        // Without these no pieces are gathered, so At finds nothing and Open leaves the dent
        // hidden.
        if (_mesh.Normals.empty() || _mesh.Colors.empty()) return;
        for (size_t i = 0; i + 2 < _mesh.Corners.size(); i += 3) {
            const uint32_t* const corner = &_mesh.Corners[i];
            // Keeps what faces the same way as the dent, to within about 18 degrees, judged by the
            // first corner's normal.
            if ((move * Vec4(_mesh.Normals[*corner], 0)).y < Facing) continue;
            Piece piece{corner, {}};
            for (size_t k = 0; k < 3; ++k) piece.Places[k] = Vec3(move * Vec4(_mesh.Positions[corner[k]], 1));
            if (std::abs(piece.Places[0].y) < Deepest) _pieces.push_back(piece);
        }
    }

    // Of all pieces that cover the place, the one furthest out wins, as it hides the others. A
    // piece counts as level, at the height of its first corner. Empty where there is no wall.
    std::optional<Spot> At(Vec3 place) const {
        const Piece* first = nullptr;
        Vec3 shares;
        for (const Piece& piece : _pieces)
            if (!first || piece.Height() > first->Height())
                if (const Vec3 found = piece.SharesAt(place); std::min({found.x, found.y, found.z}) >= 0)
                    first = &piece, shares = found;
        if (!first) return {};
        return Spot{first->Height(), ColorOf(*first), IsGlass(*first, shares)};
    }

    /// The middle of the dent: a window that is hit with the pier beside it breaks.
    Vec3 Weakest() const {
        // Tries the middle first, then two widening circles, so the nearest window wins. GoesOn
        // must come before At is dereferenced, because it proves that there is a spot.
        for (const float away : {0.f, 0.35f, 0.7f})
            for (int i = 0; i < Ways; ++i)
                if (const Vec3 place = Polar(away, FullTurn * float(i) / Ways); GoesOn(place) && At(place)->IsGlass)
                    return place;
        return Vec3(0);
    }

    /// How far the wall goes on without a window, at most. Below the ground nobody sees its end.
    float Reach(float most) const {
        constexpr float Least = 0.3f;
        const auto isWall = [&](Vec3 place) {
            // What lies below the foot of the wall counts as wall, so a dent near the street is
            // not made smaller.
            return _dent.ToWorld(place).y < _place.y + 0.1f || (GoesOn(place) && !At(place)->IsGlass);
        };
        const auto goesOn = [&](float away) {
            for (int i = 0; i < Ways; ++i) {
                const Vec3 place = Polar(away, FullTurn * float(i) / Ways);
                // Also tests the circle halfway in, so that a window between the middle and the
                // edge is noticed.
                if (!isWall(place) || !isWall(place / 2.f)) return false;
            }
            return true;
        };
        while (most > Least && !goesOn(most)) most *= 0.85f;
        // Shrinks from 1.9 over 1.615 and so on. Once it is no more than 0.3 it is taken without a
        // test, which makes 0.27 the smallest result.
        return most;
    }

private:
    static constexpr int Ways = 12;

    /// In one plane with what was hit.
    bool GoesOn(Vec3 place) const {
        constexpr float Uneven = 0.06f;
        // Measured against the spot at the dent's origin. If there is no wall there, no place goes
        // on.
        const std::optional<Spot> hit = At(Vec3(0)), spot = At(place);
        return hit && spot && std::abs(spot->Height - hit->Height) < Uneven;
    }

    // Corner points at the three indices in the mesh; Places are the same corners in the dent's
    // space.
    struct Piece {
        const uint32_t* Corner;
        std::array<Vec3, 3> Places;

        float Height() const { return Places[0].y; }
        /// Of its corners, seen from before it. One is below 0 beside it.
        Vec3 SharesAt(Vec3 place) const {
            const auto area = [](Vec3 a, Vec3 b, Vec3 c) {
                // Twice the signed area as seen along y. Dividing by the whole triangle cancels
                // the sign, so the winding does not matter, and the three shares add up to 1.
                return (b.x - a.x) * (c.z - a.z) - (b.z - a.z) * (c.x - a.x);
            };
            const auto& [a, b, c] = Places;
            return Vec3(area(place, b, c), area(a, place, c), area(a, b, place)) / area(a, b, c);
        }
    };

    Color ColorOf(const Piece& piece) const {
        // On a building the alpha selects a paint instead of opacity: below 0.25 the corner's own
        // colour, below 0.75 the wall's, above that the accent's. The own colour is therefore made
        // opaque.
        const Color own = _mesh.Colors[*piece.Corner];
        return !_isHouse || own.a < 0.25f ? own.WithAlpha(1)
               : own.a < 0.75f            ? WallColorAt(_place)
                                          : AccentColorAt(_place);
    }
    /// As the shader "Building" draws it.
    bool IsGlass(const Piece& piece, Vec3 shares) const {
        constexpr float Recessed = -0.3f;
        if (!_isHouse) return false;
        const float slot = _mesh.Colors[*piece.Corner].a;
        // Here the depth decides: more than 0.3 m behind the dent's plane is the window.
        if (slot > 0.75f && slot < 0.9f) return piece.Height() < Recessed;  // a shop; above it is its sign
        Vec2 bay(0);
        for (size_t k = 0; k < 3; ++k) bay += _mesh.Uvs[piece.Corner[k]] * shares[int(k)];
        const MeshData::Traits& window = _mesh.Details[*piece.Corner];
        // 0 in the middle of a bay and 1 at its edge. With a window value of 128 the glass spans
        // about a quarter to three quarters of the bay; with 0 there is none.
        const Vec2 off = glm::abs(glm::fract(bay) - 0.5f) * 2.f;
        return off.x < float(window[0]) / 255 && off.y < float(window[1]) / 255;
    }

    // A reference, and the pieces point into its indices as well, so a Front must not outlive the
    // wall's mesh. Open keeps it as a local.
    const MeshData& _mesh;
    Vec3 _place;
    bool _isHouse;
    Pose _dent;
    std::vector<Piece> _pieces;
};

/// Chooses what shows.
class WallDent : public Component {
public:
    Ref<SceneObject> Ground, Stone, Glass;

private:
    void OnCreated() override {
        constexpr float Upright = 0.5f, Before = 0.6f;
        const Vec3 out = Object()->Up();
        // Tilted more than 30 degrees out of the vertical, it is no wall, and the ground mark
        // stays.
        if (std::abs(out.y) > Upright) return;
        // Hidden before the wall is known, so a dent that finds none shows nothing.
        Ground->SetActive(false);
        // Starts 0.6 m in front, since the dent may lie on the surface or slightly in it, and ends
        // 0.6 m behind.
        const Hit wall = Physics::CastRay(Object()->Position() + out * Before, -out, 2 * Before,
                                          1u << game::Layers::Building | 1u << game::Layers::Ground, Triggers::Ignored);
        if (!wall) return;
        _house = wall.Object->InParents<game::SingleBuilding>();
        const auto drawn = wall.Object->InParents<MeshRenderer>();
        if (!drawn) return;
        _wall = drawn->Object();
        // Being set also marks that there is a wall to watch; OnLateFrame does nothing without it.
        _stood = _wall->Position();
        Open(*drawn);
    }

    void OnLateFrame() override {
        if (_stood && (HasWallMoved() || (_house && !IsWallThere()))) Destroy(Object());
    }

    /// A door opens, or bursts.
    bool HasWallMoved() const {
        constexpr float Far = 0.05f;  // metres
        return !_wall || !_wall->IsActive() || Distance(_wall->Position(), *_stood) > Far;
    }

    /// A hole may open where he has only dented it.
    bool IsWallThere() const {
        constexpr float Around = 1;  // metres
        // The tunnels' bounds are compared in the building's space, widened by 1 m on each side,
        // so a dent on the rim of a hole goes too.
        const Vec3 place = _house->Object()->ToLocal(Object()->Position());
        return !_house->isDestroyed() && std::ranges::none_of(_house->Tunnels(), [&](const auto& tunnel) {
            return Bounds{tunnel.bounds.Center, tunnel.bounds.Extents + Around}.Contains(place);
        });
    }

    void Open(const MeshRenderer& wall) {
        constexpr float Off = 0.03f;  // metres
        const Front front(wall, Object()->Pose());
        const Vec3 middle = front.Weakest();
        const std::optional<Front::Spot> spot = front.At(middle);
        if (!spot) return;
        // Onto the surface found there and 3 cm in front of it: a pane at -0.4 puts the dent at
        // -0.37. Front holds a copy of the earlier pose, so Reach still measures correctly after
        // this move.
        Object()->SetPosition(Object()->ToWorld(middle + Up * (spot->Height + Off)));
        if (spot->IsGlass)
            OpenGlass();
        else
            OpenStone(front.Reach(CracksEnd), spot->Color);
    }

    void OpenStone(float reach, Color color) {
        // The hollow shrinks with the room, but not below 0.4 unless the room itself is smaller: a
        // reach of 0.95 gives scale 0.5, a reach of 0.5 gives 0.4 instead of 0.26.
        const float least = std::min(0.4f, reach), scale = std::clamp(reach / CracksEnd, least, 1.f);
        Object()->SetLocalScale(scale);
        const auto growth = Stone->Get<CrackGrowth>();
        // Undoes the scale, as the cracks grow in the scaled space: 0.5 at scale 0.4 becomes 1.25
        // and still ends 0.5 m out.
        growth->Reach = reach / scale;
        growth->Wall = color;
        Stone->SetActive(true);
    }

    void OpenGlass() {
        Glass->SetActive(true);
        // Uses the position that Open has just set. The shards fly out of the wall and are removed
        // after 2 s.
        Destroy(Instantiate(Effect("shards"), {Object()->Position(), LookRotation(Object()->Up())}), 2);
    }

    Ref<game::SingleBuilding> _house;
    Ref<SceneObject> _wall;
    std::optional<Vec3> _stood;  // where that was
};

}  // namespace

void AddWallDent(SceneObject& crack) {
    const auto dent = crack.Add<WallDent>();
    // The crack must already have its ground mark as the first child when this is called.
    dent->Ground = crack.Children().front();
    dent->Stone = NewObject("stone", &crack);
    AddCracks(*dent->Stone, Hollow());
    dent->Glass = NewObject("glass", &crack);
    AddCrackPart(*dent->Glass, Pane(), "BrokenGlass");
    for (const Ref<SceneObject>& hidden : {dent->Stone, dent->Glass}) {
        hidden->Add<CrackGrowth>();
        // Both start hidden, so that a copy shows neither until it knows its wall.
        hidden->SetActive(false);
    }
}

}  // namespace content
