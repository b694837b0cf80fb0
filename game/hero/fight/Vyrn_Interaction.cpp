#include "game/hero/fight/Vyrn_Interaction.h"

#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "game/destruction/BillboardDestruction.h"
#include "game/destruction/PropDestruction.h"
#include "game/destruction/SingleBuilding.h"
#include "game/foundation/control/InputManager.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/foundation/tables/Layers.h"
#include "game/hero/VyrnController.h"
#include "game/people/GenericPedestrian.h"
#include "game/session/GameManager.h"
#include "game/traffic/GenericVehicleVisual.h"
#include "game/view/CamControl.h"
#include "game/view/CameraFeel.h"

#include <algorithm>
#include <array>

namespace game {

static constexpr double AfterHole = 0.2, AfterSlam = 0.5;  // seconds without another impact
static constexpr float Steep = 0.5f;                       // height of a wall's normal at most
static constexpr double KeepsAlong = 2.5;                  // seconds that he remembers a wall
static constexpr float SameWall = 0.9f;                    // cosine between normals
static constexpr float HeadOn = VyrnState::FRONT_SURFACE_BUILDING_HOLE_ANGLE_THRESHOLD;
static constexpr float Grazes = 70;      // degrees from head-on; beyond, also what holds costs him only a scrape
static constexpr float FlownInto = 999;  // damage to what he flies through

void Vyrn_Interaction::SetCutsceneMode(bool on) {
    _wasAt = _transform->Position();
    if (!on) return;
    _hero->state->FlightHitObstucle = nullptr;
    _lockUntil = _alongWallUntil = _leavesUntil = 0;
}

void Vyrn_Interaction::UpdateState(VyrnState::State now) {
    if (now != VyrnState::State::Flight) {
        _hero->state->FlightHitObstucle = nullptr;
        _slips = Vec3(0);
        _hangsFor = 0;
    } else {
        BreakThingsPassed();
        if (_hero->state->isFlightClipAbs) FrontSurfaceCheck();
        LeaveWedge();
        SlipOn();
    }
    _wasAt = _transform->Position();
}

/// In flight nothing in the street holds him up, so all of it breaks: from the leap on, and however fast he is.
void Vyrn_Interaction::BreakThingsPassed() {
    constexpr float Body = 0.6f, Ahead = 1, Farthest = 15;  // metres; beyond, he was put there
    constexpr LayerMask Things = 1u << Layers::Prop | 1u << Layers::Default;
    const Vec3 made = _transform->Position() - _wasAt;
    const float length = glm::length(made);
    if (length < 0.01f || length > Farthest) return;
    // As far as the next frame takes him: a car must be gone before he gets there.
    Physics::CastSphere(_passed, _wasAt, Body, made, 2 * length + Ahead, Things, Triggers::Ignored);
    for (const Hit& thing : _passed)
        if (thing.Object && (thing.Object->Layer() == Layers::Prop || std::abs(thing.Normal.y) < Steep))
            EnvironmentDamage(thing, false);  // but he lands on the roof of a car
}

void Vyrn_Interaction::FrontSurfaceCheck() {
    if (_lockUntil > Time::Now()) return;
    const Vec3 ahead = _transform->Forward(), from = _transform->Position() - ahead * FrontSurfaceCheckRadius;
    Hit hit = Physics::CastSphere(from, FrontSurfaceCheckRadius, X0Z_Normalize(ahead), FrontSurfaceCheckDistance,
                                  FlightCheckMask);
    MeetWall(hit);
    _hero->state->FlightHitObstucle = hit ? hit.Object : PersonAhead();
    if (!hit) _isInCorner = false;
    if (hit && IsStuck()) {
        if (ahead.y > Steep && BreaksIn(hit)) return;  // a balcony hangs over him
        // Up and over it, whichever of its walls he faces.
        _isInCorner = true;
        _wallNormal = -X0Z_Normalize(_hero->MainCamera_T->Forward());
        _alongWallUntil = Time::Now() + KeepsAlong;
    }
    if (hit && _stuckFor > 0) SlipPast(hit);
    if (!hit || EnvironmentDamage(hit, true)) return;
    if (std::abs(hit.Normal.y) >= Steep || _hero->state->isWallHitClipAbs || !Holds(hit)) return;
    const bool isSameSide = glm::dot(hit.Normal, _wallNormal) > SameWall;
    // The edge of a beam before it leans, and yet is no other wall: he would slam into both in turn.
    const bool isKnown =
        isSameSide || hit.Object == _wall || glm::dot(X0Z_Normalize(hit.Normal), X0Z_Normalize(_wallNormal)) > SameWall;
    if (Time::Now() > _alongWallUntil || !isKnown) {
        if (!IsTooOblique(hit.Normal, Grazes)) DoWallHit(hit, true);
        return;
    }
    _alongWallUntil = Time::Now() + KeepsAlong;  // he knows by now that it holds
    if (!isSameSide && !_isInCorner) _wallNormal = hit.Normal;
}

/// In a corner, say between a pier and an awning, he may meet each wall too aslant to break it, and yet get nowhere.
bool Vyrn_Interaction::IsStuck() {
    constexpr float Slow = 0.4f, Patience = 0.25f;  // of his speed: one wall alone leaves him half of it; seconds
    const float step = Time::Delta();
    const Vec3 made = _transform->Position() - _wasAt;  // to creep up a wall is no way ahead
    const bool getsOn = _hero->state->isInsideBuilding() ||
                        glm::dot(made, _transform->Forward()) > Slow * _hero->Flight.WantedSpeed() * step;
    _stuckFor = getsOn ? 0 : _stuckFor + step;
    return _stuckFor > Patience;
}

/// Between walls that turn him to one another, or below a ledge, he would hang until the player looks elsewhere.
void Vyrn_Interaction::LeaveWedge() {
    constexpr float Moves = 3, Far = 30, Touches = 2;  // metres
    constexpr float Patience = 0.7f, KeepsOut = 2.1f;  // seconds
    const Vec3 here = _transform->Position();
    const bool wantsOn = _hero->Input->Boost() && !_hero->state->isInsideBuilding();
    if (!wantsOn || Distance(here, _wedge) > Far) _leavesUntil = 0;
    if (!wantsOn || Distance(here, _hangsAt) > Moves) {
        _hangsAt = here;
        _hangsFor = 0;
    }
    _hangsFor += Time::Delta();
    if (_hangsFor < Patience) return;
    if (Physics::IsFree(here, Touches, FlightCheckMask, Triggers::Ignored)) return;  // where an area ends
    _hangsFor = 0;
    _leavesUntil = Time::Now() + KeepsOut;
    FindWayOut();
}

/// He slips to where his way, or one as near to it as can be, is free; elsewhere when he hangs there again.
void Vyrn_Interaction::FindWayOut() {
    constexpr float Room = 8, Far = 30, Nearby = 15, Body = 0.3f;  // metres
    const Vec3 here = _transform->Position();
    if (Distance(here, _wedge) > Nearby || _triedWays.all()) _triedWays.reset();
    _wedge = here;

    const Vec3 view = _hero->MainCamera_T->Forward(), ahead = X0Z_Normalize(view), right = glm::cross(Up, ahead);
    std::array<Vec3, 27> ways;  // to all sides, the one in the middle to none
    for (int i = 0; i < int(ways.size()); ++i)
        ways[size_t(i)] = Normalised(right * float(i % 3 - 1) + Up * float(i / 3 % 3 - 1) + ahead * float(i / 9 - 1));
    const auto free = [&](Vec3 from, Vec3 way, float most) {
        const Hit wall = Physics::CastSphere(from, Body, way, most, FlightCheckMask);
        return wall ? wall.Distance : most;
    };
    float best = -1;
    size_t found = 0;
    for (size_t aside = 0; aside < ways.size(); ++aside) {
        if (_triedWays[aside]) continue;
        const Vec3 slips = ways[aside] * free(here, ways[aside], Room);
        for (const Vec3& way : ways) {
            const float onward = glm::dot(way, view) / 2;
            if (way == Vec3(0) || 1 + onward <= best) continue;  // no better, however free
            const float counts = free(here + slips, way, Far) / Far + onward;
            if (counts <= best) continue;
            best = counts;
            found = aside;
            _slips = slips;
            _wayOut = way;
        }
    }
    _triedWays.set(found);
}

/// A pier that stands out of the wall along which he flies doesn't hold him up. What still does is more than a pier.
void Vyrn_Interaction::SlipPast(const Hit& wall) {
    constexpr float Outward = 0.8f, Deepest = 2.4f;  // metres
    constexpr double Pause = 1;                      // seconds
    if (std::abs(wall.Normal.y) >= Steep || !IsTooOblique(wall.Normal, HeadOn)) return;
    // A landmark's corner would throw him to and fro.
    if (!IsTooOblique(wall.Normal, Grazes) && !wall.Object->Get<SingleBuilding>()) return;
    if (Time::Now() > _slipsAgain) _slipped = 0;
    if (_slipped >= Deepest || _slips != Vec3(0)) return;
    _slipped += Outward;  // farther each time: he has come back to the wall
    _slipsAgain = Time::Now() + Pause;
    _slips = wall.Normal * _slipped;
}

/// Quickly, yet so that one sees him swerve and not jump.
void Vyrn_Interaction::SlipOn() {
    constexpr float Quick = 50;  // m/s
    const float left = glm::length(_slips);
    if (left == 0) return;
    const Vec3 step = _slips * std::min(Quick * Time::Delta() / left, 1.f);
    _slips -= step;
    _hero->Move(step);
}

/// However steeply he climbs along it.
bool Vyrn_Interaction::BreaksIn(const Hit& wall) {
    if (!MakeBuidlingHole_FromVyrn(wall.Object->Get<SingleBuilding>(), wall.Point, wall.Normal)) return false;
    _lockUntil = Time::Now() + AfterHole;
    return true;
}

/// Whom he flies right into; who stands beside his way is only brushed.
Ref<SceneObject> Vyrn_Interaction::PersonAhead() const {
    constexpr float Arms = 0.5f, Reach = 1.5f;  // metres
    const float step = glm::length(_hero->CapsuleController->Velocity()) * Time::Delta();
    const Hit met =
        Physics::CastSphere(_transform->Position(), Arms, _transform->Forward(), Reach + step, 1u << Layers::Npc);
    return met && met.Object->Get<GenericPedestrian>() ? met.Object : nullptr;
}

std::optional<Vyrn_Interaction::Wall> Vyrn_Interaction::Foresee(float seconds) const {
    constexpr float Slow = 10;  // m/s
    const VyrnState& state = *_hero->state;
    const float speed = glm::length(_hero->CapsuleController->Velocity());
    if (!state.isFlightClipAbs || state.isInsideBuilding() || speed < Slow) return {};  // who brakes opens nothing
    Hit hit = Physics::CastSphere(_transform->Position(), FrontSurfaceCheckRadius, _transform->Forward(),
                                  speed * seconds, FlightCheckMask);
    const Hit met = hit;
    MeetWall(hit);
    if (!hit || std::abs(hit.Normal.y) >= Steep || IsTooOblique(hit.Normal, HeadOn)) return {};
    const bool isHouse = hit.Object->Tag() == GameConstants::BUILDING_TAG;
    if (!isHouse && !IsGroundLike(*hit.Collider)) return {};
    const Ref<SingleBuilding> building = isHouse ? hit.Object->Get<SingleBuilding>() : nullptr;
    return Wall{met.Point, hit.Normal, met.Distance / speed, building && building->Opens(hit.Point, hit.Normal)};
}

/// An edge belongs to the wall that is before him. Piers, balconies and awnings give way with the wall that they stand
/// before, the last storey with the row below it; a pier's side is a part of the wall along which he flies; the rest of
/// a crown holds like a wall.
void Vyrn_Interaction::MeetWall(Hit& hit) const {
    const Ref<SingleBuilding> building = hit ? hit.Object->InParents<SingleBuilding>() : nullptr;
    if (!building) return;
    const Vec3 way = _transform->Forward();
    if (!building->Crown || hit.Collider != building->Crown) {
        if (std::abs(hit.Normal.y) < Steep) building->FindWallBehind(way, hit.Point, hit.Normal);
        return;
    }
    if (!building->FindWallBehind(way, hit.Point, hit.Normal) && !building->FindRowBelow(way, hit.Point, hit.Normal))
        building->FindWallBeside(hit.Point, hit.Normal);
    hit.Object = building->Object();
}

Vec3 Vyrn_Interaction::AlongWall(Vec3 way) const {
    constexpr float Least = 0.35f, Climbs = 0.8f;  // of his way
    if (Time::Now() < _leavesUntil) return _wayOut;
    const float into = -glm::dot(way, _wallNormal);
    if (Time::Now() > _alongWallUntil || !_hero->state->FlightHitObstucle || into <= 0) return way;
    const Vec3 along = way + _wallNormal * into;
    return Normalised(glm::length(along) < Least ? along + Up * Climbs : along);
}

bool Vyrn_Interaction::IsGroundLike(const Collider& collider) {
    constexpr Name tags[] = {GameConstants::GROUND_TAG, GameConstants::TERRAIN_TAG,
                             GameConstants::SPECIAL_BUILDING_TAG};
    return std::ranges::count(tags, collider.Object()->Tag()) > 0;
}

/// Also a building that gave no way, met head-on: he must not stand still before it.
bool Vyrn_Interaction::Holds(const Hit& hit) const {
    if (IsGroundLike(*hit.Collider)) return true;
    return hit.Object->Tag() == GameConstants::BUILDING_TAG && !_hero->state->isInsideBuilding() &&
           !_hero->state->IsLeavingBuildingHole(_transform->Forward()) && !IsTooOblique(hit.Normal, HeadOn);
}

bool Vyrn_Interaction::IsTooOblique(Vec3 normal, float maxAngle) const {
    return Angle(-normal, _transform->Forward()) > maxAngle;
}

bool Vyrn_Interaction::EnvironmentDamage(const Hit& hit, bool buildingHole) {
    const VyrnState& state = *_hero->state;
    const Name tag = hit.Object->Tag();
    const Vec3 here = _transform->Position();
    if (hit.Object->Layer() == GameConstants::NPC_LAYER) return false;

    if (buildingHole && _lockUntil < Time::Now() && tag == GameConstants::BUILDING_TAG)
        if (const Ref<SingleBuilding> building = hit.Object->Get<SingleBuilding>()) {
            if (IsTooOblique(hit.Normal, HeadOn)) return false;
            if (!state.isInsideBuilding() && state.IsLeavingBuildingHole(_transform->Forward())) return false;
            if (!MakeBuidlingHole_FromVyrn(building, hit.Point, hit.Normal)) return false;
            _lockUntil = Time::Now() + AfterHole;
            return true;
        }
    if (const Ref<BillboardDestruction> billboard = hit.Object->Get<BillboardDestruction>()) {
        billboard->CreateHole(hit.Point, -hit.Normal, true);
        return true;
    }
    if (tag == GameConstants::PROPCOLLIDER_TAG || tag == GameConstants::NO_WATER_SPLASH_TAG)
        if (const Ref<PropDestruction> prop = hit.Object->Get<PropDestruction>()) {
            prop->DestroyPropInstant(here);
            return true;
        }
    if (const Ref<GenericVehicleVisual> vehicle = hit.Object->Get<GenericVehicleVisual>()) {
        vehicle->TakeDamage(FlownInto, here, 0, true);
        return true;
    }
    return false;
}

bool Vyrn_Interaction::MakeBuidlingHole_FromVyrn(Ref<SingleBuilding> building, Vec3 from, Vec3 normal) {
    if (!building || building->isDestroyed()) return false;
    Vec3 entry;
    if (building->MakeHole(from, normal, true))
        entry = SingleBuilding::LAST_HOLE_BLOCK_START;
    else if (_hero->state->isInsideBuilding() || !building->FindTunnel(from, normal, entry))
        return false;
    _hero->SetPositionForced(entry);
    _hero->SetRotationForced(LookRotation(-normal));
    return true;
}

void Vyrn_Interaction::DoWallHit(const Hit& hit, bool crack) {
    _lockUntil = Time::Now() + AfterSlam;
    _alongWallUntil = Time::Now() + KeepsAlong;
    _wallNormal = hit.Normal;
    _wall = hit.Object;
    _hero->SetRotationForced(LookRotation(X0Z_Normalize(-hit.Normal)));
    _hero->AnimatedBody->CrossFade(AnimHashes::WallHit, 0.1f, AnimatorLayers::Air);
    GameManager::CrackGround(hit, crack);
    CameraFeel::CameraShake("hero", "wall", 0);
    if (_hero->CameraController) _hero->CameraController->MakeCenter();
    _hero->Flight.ForceHover();
}

}  // namespace game
