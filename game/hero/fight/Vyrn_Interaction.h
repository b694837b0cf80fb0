#pragma once
#include "game/foundation/assets/LayerDatabase.h"
#include "game/hero/HeroAbility.h"

#include <bitset>
#include <optional>

namespace game {

/// What happens when the flying hero meets something: he breaks through it, or slams into it.
class Vyrn_Interaction : public HeroAbility {
public:
    LayerSelector FlightCheckMask{"FlightFront"};
    float FrontSurfaceCheckDistance = 2, FrontSurfaceCheckRadius = 0.5f;  ///< Metres ahead of him.

    void UpdateState(VyrnState::State state);
    void SetCutsceneMode(bool on) override;

    /// Does his force to what was hit. False: it doesn't mind.
    bool EnvironmentDamage(const Hit& hit, bool buildingHole);
    /// Opens a tunnel and puts him at its beginning. False: the wall holds.
    bool MakeBuidlingHole_FromVyrn(Ref<SingleBuilding> building, Vec3 from, Vec3 normal);
    /// He slams into it and hangs there for a moment. `crack`: it breaks.
    void DoWallHit(const Hit& hit, bool crack);
    /// For a while after a slam his way bends along that wall, up it if he meets it head-on.
    Vec3 AlongWall(Vec3 way) const;

    /// The wall that he meets if he flies on.
    struct Wall {
        Vec3 Place, Normal;
        float Seconds;  ///< Until then.
        bool Opens;     ///< For him; else he slams into it.
    };
    std::optional<Wall> Foresee(float seconds) const;

private:
    void BreakThingsPassed();
    Ref<SceneObject> PersonAhead() const;
    void FrontSurfaceCheck();
    bool IsStuck();
    void LeaveWedge();
    void FindWayOut();
    void SlipPast(const Hit& wall);
    void SlipOn();
    bool BreaksIn(const Hit& wall);
    static bool IsGroundLike(const Collider& collider);
    bool IsTooOblique(Vec3 normal, float maxAngle) const;
    void MeetWall(Hit& hit) const;
    bool Holds(const Hit& hit) const;

    double _lockUntil = 0;       // game time; until then he meets nothing, and opens no wall
    double _alongWallUntil = 0;  // game time
    Vec3 _wallNormal{0};         // of the last one that held,
    Ref<SceneObject> _wall;      // and whose it is: a round trunk has many sides
    bool _isInCorner = false;    // out of which leads only the way up
    Vec3 _wasAt{0};              // in the last frame
    float _stuckFor = 0;         // seconds
    Vec3 _hangsAt{0};            // where he has been
    float _hangsFor = 0;         // for these seconds
    Vec3 _wedge{0};              // the last that he left
    Vec3 _wayOut{0};             // of it
    double _leavesUntil = 0;     // game time
    std::bitset<27> _triedWays;  // out of it
    float _slipped = 0;          // metres, past what stands out of a wall
    Vec3 _slips{0};              // what is left of it
    double _slipsAgain = 0;      // game time
    std::vector<Hit> _passed;
};

}  // namespace game
