// What a driver sees of the street, and the courtesies that keep it flowing.
#include "engine/core/Time.h"
#include "engine/navigation/NavAgent.h"
#include "engine/physics/Physics.h"
#include "engine/physics/RigidBody.h"
#include "game/city/Signals.h"
#include "game/city/grid/TavroChunksGlobal.h"
#include "game/foundation/tables/Layers.h"
#include "game/traffic/AIVehicleController.h"
#include "game/traffic/GenericVehicleVisual.h"

#include <cmath>

namespace game {

static constexpr float Margin = 0.25f;  // metres beside the vehicle

static Vec3 VelocityOf(const Hit& hit) {
    if (hit.Body) return hit.Body->Velocity();
    const Ref<NavAgent> walker = hit.Owner->Get<NavAgent>();
    return walker ? walker->Velocity() : Vec3(0);
}

bool AIVehicleController::IsOwn(const Hit& hit) const {
    return hit.Body == _body || (_trailer && hit.Body == _trailer);
}

/// Who is driven goes on by himself, and so does his trailer.
bool AIVehicleController::IsDriven(const Hit& hit) const {
    return hit.Body && std::ranges::any_of(_all, [&](const AIVehicleController* other) {
               return other->IsDriving() && other->IsOwn(hit);
           });
}

/// The nearest thing on the own way between two places of it: one box for a straight, several round a bend.
Hit AIVehicleController::CastAlong(float from, float to, float aside, float margin, LayerMask layers) const {
    constexpr float Leg = 4, ForCyclists = 0.5f, Straight = 0.01f;  // metres, metres, 1/m
    const auto place = [&](float way) { return _lane->At(way) + _lane->RightOf(way) * aside + Up * boxHeight; };
    for (float way = from; way < to - 0.1f;) {
        const bool isFirst = way == from && aside == _aside;
        const Vec3 start = isFirst ? Object()->ToWorld({0, boxHeight, _halfLength - 1}) : place(way);
        // Who is about to swing out does it at once, not little by little until the end.
        const bool swings = isFirst && SwingsOut();
        float end = std::min(way + Leg, to);
        while (!swings && end < to && std::abs(_lane->Bend(end)) < Straight && std::abs(_lane->Bend(way)) < Straight)
            end = std::min(end + Leg, to);
        // Round a bend to the right also over the track beside the lane.
        const float wider = Manner.Aside == 0 && _lane->Bend(end) > 0.03f ? ForCyclists : 0;
        const Vec3 leg = place(end) - start, right = Normalised(Vec3(leg.z, 0, -leg.x));
        const Vec3 half(boxSize.x / 2 + margin + wider, boxSize.y / 2, 0.15f);
        Hit hit = Physics::CastBox(start + right * wider, half, LookRotation(Normalised(leg)), leg, glm::length(leg),
                                   layers, Triggers::Ignored);
        if (hit && !IsOwn(hit)) {
            hit.Distance += way - from;
            return hit;
        }
        way = end;
    }
    return {};
}

/// He isn't yet as far beside his lane as he wants to be, or not yet back.
bool AIVehicleController::SwingsOut() const {
    constexpr float Far = 0.3f;  // metres
    return std::abs(glm::dot(Object()->Position() - _lane->At(_at), _lane->RightOf(_at)) - _aside) > Far;
}

AIVehicleController::Ahead AIVehicleController::Look(float reach) const {
    constexpr LayerMask People = 1u << Layers::Npc;
    constexpr float Sidelong = 1.4f, Near = 8, Walking = 0.3f;  // metres, metres, m/s
    const LayerMask layers = vehicle->PanicMode ? obstacleLayers & ~People : obstacleLayers.Mask();
    const float nose = _at + _halfLength - 1;
    Ahead ahead;
    ahead.What = CastAlong(nose, nose + reach + 1, _aside, Margin, layers);
    // Who turns looks for people beside his way too: they will be on it. Those who stand wait at the kerb.
    const bool turns =
        !_lane->IsStraight(_at) || !_lane->IsStraight(_at + _halfLength) || !_lane->IsStraight(_at + _halfLength + 6);
    if (turns && (layers & People)) {
        const Hit walker = CastAlong(nose, nose + Near, _aside, Sidelong, People);
        const bool walks = walker && glm::length(VelocityOf(walker)) > Walking;
        if (walks && (!ahead.What || walker.Distance < ahead.What.Distance)) ahead.What = walker;
    }
    if (!ahead.What) return ahead;
    ahead.Gap = std::max(ahead.What.Distance - 1, 0.05f);
    ahead.Speed = std::max(glm::dot(VelocityOf(ahead.What), Object()->Forward()), 0.f);
    return ahead;
}

bool AIVehicleController::IsFree(float aside, float reach) const {
    return !CastAlong(_at + _halfLength + 0.5f, _at + _halfLength + reach, aside, Margin, obstacleLayers);
}

// ---- crossings ----

/// Metres from the nose to the line where he has to stop; endless when he may go on.
float AIVehicleController::SignalAhead() const {
    constexpr float Sight = 60, Comfortable = 3.5f, Near = 12;  // metres, m/s², metres
    float distance = 0;
    const Lane::StopLine* line = _lane->Next(_at + _halfLength - 1, distance);
    if (!line || distance > Sight) return Physics::Endless;
    distance -= 1;
    if (distance < -0.8f) return Physics::Endless;
    const float stop = std::max(distance, 0.05f);
    const Signals::Light light = Signals::At(line->Crossing, line->AlongZ, Time::Now());
    if (light == Signals::Light::Yellow && _speed * _speed > 2 * Comfortable * stop) return Physics::Endless;
    if (light != Signals::Light::Green) return stop;
    return distance < Near && (IsCrossingFull(*line) || IsCrossed(*line)) ? stop : Physics::Endless;
}

/// Only a bridge can be gone: on the ground nobody looks.
bool AIVehicleController::HasRoad(float way) const {
    constexpr float High = 3, Above = 1.5f, Below = 4;  // metres
    static const LayerSelector road("Road");
    const Vec3 place = _lane->At(way);
    return place.y < High || Physics::CastRay(place + Up * Above, -Up, Above + Below, road, Triggers::Ignored);
}

/// Metres from the nose to where a piece of the bridge is missing; endless when it goes on. He looks at one place in
/// each step, farther and farther ahead.
float AIVehicleController::RoadEnd() {
    constexpr float Sight = 80, Stride = 5, Edge = 2;  // metres
    const float nose = _at + _halfLength;
    if (_roadEnds < 0) {
        _probed = _probed > Sight ? 0 : _probed + Stride;
        float way = nose + _probed;
        if (HasRoad(way)) return Physics::Endless;
        while (way > nose && !HasRoad(way - Edge)) way -= Edge;
        _roadEnds = way;
    } else if (_roadEnds < nose - Edge || HasRoad(_roadEnds)) {  // it is whole again
        _roadEnds = -1;
        return Physics::Endless;
    }
    return std::max(_roadEnds - nose, 0.05f);
}

/// The road is gone: he goes back on the lane beside his own, once it is free. Buses and lorries can't.
void AIVehicleController::TurnBack() {
    constexpr float Longest = 2.9f, Apart = 5.2f, Near = 2, SameWay = 0.9f;  // metres, the last one a cosine
    if (_trailer || _halfLength > Longest || IsSomebodyComing()) return;
    const Vec3 back = -Object()->Forward(), beside = _lane->At(_at) - _lane->RightOf(_at) * Apart;
    const Ref<SingleChunk> chunk = TavroChunksGlobal::GetChunkAt(beside);
    if (!chunk) return;
    for (const Ref<TavroWaypoint>& way : chunk->TrafficPaths.Waypoints) {
        const int next = way->GetCurrentPathIndex(beside, back, false), count = way->TotalWaypoints();
        const Vec3 to = way->GetPath(next), along = Normalised(to - way->GetPath((next + count - 1) % count));
        const Vec3 off = beside - to;
        if (glm::dot(along, back) < SameWay || glm::length(off - along * glm::dot(off, along)) > Near) continue;
        _stranded = _aside = _asideWanted = 0;
        _roadEnds = -1;
        return SetWaypoint(way, next);
    }
}

/// Green is not enough: somebody may still be on his way across.
bool AIVehicleController::IsCrossed(const Lane::StopLine& line) const {
    constexpr float Crossing = 9, Slow = 1, Across = 0.6f;
    const Vec3 middle = Vec3(line.Crossing.x, 0, line.Crossing.y) * float(TavroChunksGlobal::CELLSIZE);
    for (const AIVehicleController* other : _all) {
        if (other == this || other->_speed < Slow) continue;
        const Vec3 away = other->Object()->Position() - middle, forward = other->Object()->Forward();
        const float reach = Crossing + other->_halfLength;
        if (std::abs(away.x) > reach || std::abs(away.z) > reach) continue;
        if (std::abs(line.AlongZ ? forward.x : forward.z) < Across) continue;
        const float past = line.AlongZ ? away.x * forward.x : away.z * forward.z;
        if (past < other->_halfLength) return true;
    }
    return false;
}

/// Whoever would have to stop on a crossing waits before it: that alone keeps a jam from closing round a block.
bool AIVehicleController::IsCrossingFull(const Lane::StopLine& line) const {
    constexpr float Slow = 2.5f, Trailer = 10, LaneWidth = 1.8f;
    const float room = 2 * _halfLength + (_trailer ? Trailer : 0) + 2, way = line.Clear + room / 2;
    const Vec3 exit = _lane->At(way);
    for (const AIVehicleController* other : _all) {
        if (other == this || other->_speed > Slow || *other->controlLost || other->Manner.Aside != Manner.Aside)
            continue;
        const Vec3 to = other->Object()->Position() - exit;
        if (std::abs(to.y) < 3 && std::abs(glm::dot(to, _lane->Along(way))) < room / 2 + other->_halfLength &&
            std::abs(glm::dot(to, _lane->RightOf(way))) < LaneWidth)
            return true;
    }
    return false;
}

/// Cyclists let those beside them turn first.
bool AIVehicleController::IsCutOff() const {
    constexpr float Turning = 0.03f;
    if (Manner.Aside == 0) return false;
    for (const AIVehicleController* other : _all) {
        if (other->Manner.Aside > 0 || !other->IsDriving() || other->_speed < 0.5f) continue;
        const Vec3 to = Object()->ToLocal(other->Object()->Position());
        if (to.x > 0.5f || to.x < -5 || to.z < -other->_halfLength - 1 || to.z > other->_halfLength + 7) continue;
        const float nose = other->_at + other->_halfLength;
        for (const float way : {other->_at, nose, nose + 5})
            if (other->_lane->Bend(way) > Turning) return true;
    }
    return false;
}

// ---- round what will not go away ----

/// Who only waits there comes soon, too: the two would stand nose to nose. But not for ever.
bool AIVehicleController::IsSomebodyComing() const {
    constexpr float Far = 50, Waits = 1.5f;  // metres, m/s
    constexpr float Endless = 15;            // seconds
    return std::ranges::any_of(_all, [&](const AIVehicleController* other) {
        const Vec3 to = Object()->ToLocal(other->Object()->Position());
        const bool mayCome = other->_speed > Waits || (other->IsDriving() && _patience < Endless);
        return mayCome && to.z > 0 && to.z < Far && to.x < -2 && to.x > -8 &&
               glm::dot(other->Object()->Forward(), Object()->Forward()) < -0.7f;
    });
}

/// Whoever has driven up on his lane meanwhile keeps him out of it.
bool AIVehicleController::IsLaneTaken() const {
    constexpr float Aside = 1.8f, Above = 3, Apart = 1;  // metres
    return std::ranges::any_of(_all, [&](const AIVehicleController* other) {
        const Vec3 to = other->Object()->Position() - _lane->At(_at);
        return other != this && std::abs(to.y) < Above && std::abs(glm::dot(to, _lane->RightOf(_at))) < Aside &&
               std::abs(glm::dot(to, _lane->Along(_at))) < _halfLength + other->_halfLength + Apart;
    });
}

/// With the siren on he goes by on the left of whoever waits or is slow.
void AIVehicleController::PassOthers(const Ahead& ahead) {
    constexpr float Near = 26, Room = 14;  // metres
    if (_asideWanted != 0 && IsFree(0, Near)) _asideWanted = 0;
    if (!ahead.What || ahead.Gap > Near || (_asideWanted != 0 && IsFree(_asideWanted, Room))) return;
    for (const float aside : {-3.2f, -4.6f, 2.4f})
        if (IsFree(aside, Room)) {
            _asideWanted = aside;
            return;
        }
}

/// A hero, a wreck; and what he can no longer stop for.
void AIVehicleController::ThinkAside(const Ahead& ahead) {
    if (Chases()) return PassOthers(ahead);
    constexpr float Patient = 2, BeforeLine = 8, WithTrailer = 20;  // seconds
    constexpr float LineRoom = 22, Beyond = 9;                      // metres
    constexpr double Keeps = 3;                                     // whoever changes his mind hits
    const float since = std::fmod(_at - _asideUntil + 2 * _lane->Length(), _lane->Length());
    if (_asideWanted != 0 && since < _lane->Length() / 2 && IsFree(0, 8) && !IsLaneTaken()) _asideWanted = 0;
    // Who stands nose to nose with somebody makes room.
    const auto isOpposed = [&] {
        return ahead.What.Body && glm::dot(ahead.What.Body->Object()->Forward(), Object()->Forward()) < -0.7f;
    };
    if (!ahead.What || (IsDriven(ahead.What) && !isOpposed())) return;
    if (glm::length(VelocityOf(ahead.What)) > 0.3f) return;  // he is on his way
    float toLine = 0;
    if (_lane->Next(_at, toLine) && toLine < ahead.Gap + LineRoom && _patience < BeforeLine) return;
    if (!_lane->IsStraight(_at) || !_lane->IsStraight(_at + 8) || (_trailer && _patience < WithTrailer)) return;
    const float stops = _speed * _speed / 14 + _speed * 0.15f;
    const bool isLate = _speed > 3 && ahead.Gap < stops && ahead.Gap > 1;
    if ((!isLate && _patience < Patient) || (_asideWanted != 0 && Time::Now() < _asideSince + Keeps)) return;
    const float past = ahead.Gap + Beyond;
    constexpr float OwnHalf = -1.2f;  // farther to the left he is in the way of those who come
    for (const float aside : {OwnHalf, 1.2f, -1.9f, -2.9f, 2.f, -4.2f, -5.4f}) {
        if (!IsFree(aside, isLate ? ahead.Gap + 5 : past + 6)) continue;
        if (!isLate && aside < OwnHalf && IsSomebodyComing()) continue;
        _asideWanted = aside;
        _asideUntil = _at + past;
        _asideSince = Time::Now();
        _patience = 0;
        return;
    }
}

/// −1: he is about to go left, 1: right.
int AIVehicleController::Indicator() const {
    constexpr float Ahead = 24, Turn = 0.25f, Shift = 0.5f;  // metres, radians, metres
    float turn = 0;
    for (float way = 0; way < Ahead; way += 3) turn += _lane->Bend(_at + way) * 3;
    if (std::abs(_asideWanted - _aside) > Shift) turn = _asideWanted - _aside;
    return turn > Turn ? 1 : turn < -Turn ? -1 : 0;
}

}  // namespace game
