/*
 * Gives a townsman more to do than walk his round: go in company, stand and talk, cross to the
 * next block, or rest on a seat. `OnStarted` draws how he begins; after that `OnFrame` moves a
 * small state machine in `_doing`, with sitting, glances and turning done per frame and decisions
 * five times a second. One of a company is the host and decides; the others hold him in `_host`,
 * follow him in `Accompany`, and share his ring and his turns at speaking. `isPathProcessing` is
 * true while this code sets the destination, and false gives the walk back to the controller.
 */
#include "content/people/Outing.h"

#include "content/city/CityMap.h"
#include "engine/animation/Animator.h"
#include "engine/core/Time.h"
#include "engine/navigation/NavAgent.h"
#include "game/city/Signals.h"
#include "game/city/grid/TavroChunksGlobal.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/people/AIPedestrianController.h"
#include "game/population/CityAliveManager.h"
#include "game/sky/TavroSkyControl.h"

#include <cmath>

namespace content {

using engine::Distance, engine::RotateTowards, engine::SquaredLength, engine::Time, engine::Up;
using game::PedestrianState;

namespace {

// Metres above a person's position at which others look him in the face.
constexpr float Eyes = 1.55f;

/// The longer side of a way along one of the two streets.
Vec3 AlongStreet(Vec3 way) {
    // (3, 0, -5) gives (0, 0, -1). Equal sides go to z, and so does a way of zero: the result has
    // length one even for somebody who stands still.
    return std::abs(way.x) > std::abs(way.z) ? Vec3(std::copysign(1.f, way.x), 0, 0)
                                             : Vec3(0, 0, std::copysign(1.f, way.z));
}

}  // namespace

void Outing::OnStarted() {
    _person = Object()->InParents<game::AIPedestrianController>();
    // Without a controller or a round there is nothing to vary, and a shooter keeps to his own
    // business.
    if (!_person || !_person->waypoint || _person->isShooter) return SetEnabled(false);
    _chance = engine::RandomSource(uint64_t(Object()->InstanceId()) * 7 + 3);
    _person->isPathProcessing = bool(_host);
    // A companion leaves it at that: he neither brings company of his own nor looks for a seat, or
    // groups would grow without end.
    if (_host) return;
    // If there is room for everybody, 42 of 100 have company, about 10 of them with a third
    // person, and about 17 begin by standing together. The other 58 look for a seat near by.
    constexpr float InCompany = 0.42f, OfThree = 0.25f, Stand = 0.4f, SeatBeside = 6;  // chances; metres
    if (_chance.Chance(InCompany)) {
        BringCompany();
        if (_chance.Chance(OfThree)) BringCompany();
        if (!_companions.empty() && _chance.Chance(Stand)) StandTogether(Time::Now());
    } else {
        ConsiderSeat(SeatBeside);
    }
}

// Whether the controller has nothing more pressing for him, so that an outing may steer him.
bool Outing::IsLeft() const {
    return _person->state == PedestrianState::Locomotion && !_person->isReacting && !_person->dontMoveRot &&
           !_person->isCurrentlyLifting() && !_person->IsCelebrating();
}
// Narrower than the opposite of `IsLeft`: somebody who merely reacts or celebrates is not left
// alone, but not frightened either, and keeps his company.
bool Outing::IsFrightened() const {
    using enum PedestrianState;
    const PedestrianState state = _person->state;
    return state == Scared || state == ScaredForzen || state == Fall || state == Custom ||
           _person->isCurrentlyLifting();
}

void Outing::OnFrame() {
    const double now = Time::Now();
    // Comes before the check for `IsLeft`, since `Sit` has its own way out: he has to rise and get
    // back onto the navmesh, which `BreakOff` does not do.
    if (_doing == Doing::Sits) return Sit(now);
    if (!IsLeft()) return BreakOff();
    Converse(now);
    if (_doing == Doing::Talks) Face(_ring);
    if (now < _next) return;
    constexpr double Thinks = 0.2;
    _next = now + Thinks;
    if (_host) return Accompany();
    Decide(now);
}

// For hosts and those who go alone; a companion takes what he does from his host.
void Outing::Decide(double now) {
    switch (_doing) {
        case Doing::Walks:
            _person->isPathProcessing = false;
            _person->Agent->Speed = _person->WalkSpeed;  // he may have kept step with somebody who is gone
            ConsiderCrossing();
            // Five draws a second at 0.05 make one try in about four seconds. `_doing` is asked
            // again because `ConsiderCrossing` may just have changed it.
            if (_companions.empty() && _doing == Doing::Walks && _chance.Chance(0.05f)) ConsiderSeat(4);
            return;
        case Doing::Talks:
            // The host has number 0 in the ring, his companions count from 1.
            GoTo(PlaceInRing(0));
            if (now > _until) _doing = Doing::Walks;
            return;
        case Doing::Waits:
        case Doing::Crosses: return Cross(now);
        case Doing::GoesToSeat: return GoToSeat(now);
        case Doing::Sits: return;
    }
}

/// A fright ends it; who only stops to look at the hero goes on with it.
void Outing::BreakOff() {
    Hands = Habit::None;
    LooksAt = {};
    if (!IsFrightened()) return;
    // The others move up in the list and find their new numbers in `Accompany`. If it is the host
    // who is frightened, his list is emptied, and each companion then sees that he is no longer in
    // it and lets go of him.
    if (_host) std::erase(_host->_companions, this);
    _host = nullptr;
    _companions.clear();
    _seat.reset();
    _doing = Doing::Walks;
    _person->isPathProcessing = false;
}

void Outing::GoTo(Vec3 place) {
    _person->isPathProcessing = true;
    if (_person->Agent && _person->Agent->IsOnMesh()) _person->Agent->SetDestination(place);
}

void Outing::Face(Vec3 place) {
    constexpr float Slow = 0.25f, Turns = 160;  // m/s, degrees a second
    const Vec3 way = game::X0Z(place - _person->Object()->Position());
    // Leaves the turning to his legs while he still walks, and does nothing within 0.1 m of the
    // place, where the direction says little.
    if (SquaredLength(way) < 0.01f || glm::length(_person->Agent->Velocity()) > Slow) return;
    _person->Object()->SetRotation(
        RotateTowards(_person->Object()->Rotation(), engine::LookRotation(way), Turns * Time::Delta()));
}

// ---- company ----

/// He comes with him, at his side from the first moment on.
void Outing::BringCompany() {
    // The first walks at his left, the second straight behind him.
    constexpr float Beside = 0.72f, Behind = 0.8f;  // metres
    const auto city = game::CityAliveManager::Instance();
    if (!city || city->PedestrianSpawner.ReachedMaxCount()) return;
    const SceneObject& mine = *_person->Object();
    const bool isSecond = !_companions.empty();
    const Vec3 at =
        mine.Position() + mine.Right() * (isSecond ? 0.f : -Beside) - mine.Forward() * (isSecond ? Behind : 0.f);
    const auto ground = engine::Navigation::CastRay(mine.Position(), at);
    // Nobody is set down where something lies between the two, such as a wall beside a narrow
    // pavement.
    if (!ground || ground->IsObstacle) return;
    const auto friendly = city->ManualSpawnPedestrian(at, mine.Rotation(), _person->waypoint, true, -1, false, false);
    if (!friendly || !friendly->Animator) return;
    friendly->SetWaypoint(_person->waypoint, _person->currentPath, _person->reversed);
    const auto his = friendly->Animator->Object()->Get<Outing>();
    // Has to be set before his `OnStarted`, which knows a companion by it.
    his->_host = this;
    // Read before he joins the list: the first companion gets 1, the second 2.
    his->_number = CompanySize();
    _companions.push_back(his);
}

/// Beside the host, in step with him; behind the two when they are three.
void Outing::Accompany() {
    constexpr float Beside = 0.72f, Behind = 0.85f, Ahead = 3;  // metres
    constexpr float CatchesUp = 1.2f, Slowest = 0.4f, Fastest = 2.4f;
    const Outing& host = *_host;
    const auto mine = std::ranges::find(host._companions, this);
    // The host has dropped him, so he goes on alone from here.
    if (mine == host._companions.end()) {
        _host = nullptr;
        return;
    }
    _number = 1 + int(mine - host._companions.begin());  // another one may have left
    const game::AIPedestrianController& leads = *host._person;
    if (_person->waypoint != leads.waypoint || _person->currentPath != leads.currentPath)
        _person->SetWaypoint(leads.waypoint, leads.currentPath, leads.reversed);  // should they lose each other
    // When the host waits, crosses or heads for somewhere else, a companion just walks: keeping to
    // his side is enough to bring him along.
    _doing = host._doing == Doing::Talks ? Doing::Talks : Doing::Walks;
    engine::NavAgent& legs = *_person->Agent;
    if (_doing == Doing::Talks) {
        _ring = host._ring;
        legs.Speed = _person->WalkSpeed;
        return GoTo(host.PlaceInRing(_number));
    }
    const SceneObject& his = *leads.Object();
    const Vec3 walks = leads.Agent->Velocity();
    const float speed = glm::length(walks);
    // Below 0.3 m/s the velocity gives no steady direction, so the way he faces stands in. `right`
    // is a quarter turn: (0, 0, 1) gives (1, 0, 0).
    const Vec3 way = speed > 0.3f ? walks / speed : his.Forward(), right(way.z, 0, -way.x);
    const Vec3 place = his.Position() + (_number == 1 ? right * -Beside : way * -Behind);
    if (speed < 0.3f) {
        legs.Speed = _person->WalkSpeed;
        return GoTo(place);
    }
    // Metres he lags behind his place, negative when he is ahead. With the host at 1.3 m/s, half a
    // metre late makes 1.9 m/s and half a metre early 0.7.
    const float late = glm::dot(place - _person->Object()->Position(), way);
    legs.Speed = std::clamp(speed + late * CatchesUp, Slowest, Fastest);
    // The goal lies ahead of his place, so that he does not slow down or stop on reaching it; his
    // speed alone keeps him level.
    GoTo(place + way * Ahead);
}

/// Where others get past them: towards the side that has more room.
void Outing::StandTogether(double now) {
    constexpr float Looks = 2.6f, FromWall = 0.9f, Farthest = 1.5f, Apart = 10;  // metres
    const SceneObject& mine = *_person->Object();
    Vec3 aside(0);
    for (const float side : {-1.f, 1.f}) {
        const auto room =
            engine::Navigation::CastRay(mine.Position(), mine.Position() + mine.Right() * (side * Looks), 1u << 1);
        // A hit at 2 m leaves 1.1 m to move aside, one at 0.5 m gives less than nothing and loses
        // to staying put. No result counts as no room.
        const float free = room ? std::min(room->Distance - FromWall, Farthest) : 0;
        if (free > glm::length(aside)) aside = mine.Right() * (side * free);
    }
    _ring = mine.Position() + aside;
    // Two talking groups closer than 10 m would crowd the pavement; then they simply walk on.
    for (const Outing* other : _all)
        if (other->_doing == Doing::Talks && Distance(other->_ring, _ring) < Apart) return;
    _doing = Doing::Talks;
    _until = now + double(_chance.Range(25.f, 80.f));
}

Vec3 Outing::PlaceInRing(int number) const {
    constexpr float Radius = 0.55f;
    // Two stand opposite each other, three at 120 degrees. The id turns the whole ring so that
    // groups do not all stand alike; as it is the id of the object asked, everyone must ask the
    // host.
    const float turn = 360 * float(number) / float(CompanySize()) + float(Object()->InstanceId() % 360);
    return _ring + engine::AngleAxis(turn, Up) * engine::Forward * Radius;
}

/// One speaks, the others look at him; he looks at them in turn, and away to think.
void Outing::Converse(double now) {
    Hands = Habit::None;
    Outing& host = _host ? *_host : *this;
    // Companions that no longer exist go first, as size and numbers below count on the list.
    std::erase(host._companions, nullptr);
    const int size = host.CompanySize();
    if (size == 1) return LooksAt.reset();
    if (now > host._speaks) {
        host._speaks = now + double(host._chance.Range(2.2f, 6.5f));
        // The draw runs from 1 to size - 1, so the turn passes to somebody else: of three, speaker
        // 2 with a draw of 1 hands over to 0. Whoever of them gets here first after the time is up
        // does it for all.
        host._speaker = (host._speaker + host._chance.Range(1, size)) % size;
    }
    const bool speaks = host._speaker == _number;
    if (_doing == Doing::Talks) Hands = speaks ? Habit::Explain : Habit::Listen;
    if (now < _glance) return;
    const bool walks = _doing != Doing::Talks;
    _glance = now + double(_chance.Range(0.9f, 2.8f));
    // Number 0 is the host and n the companion at n - 1. A number can be out of date for a moment
    // after somebody left, hence the checks for the range and for himself.
    const int other = speaks ? (_number + _chance.Range(1, size)) % size : host._speaker;
    const Outing* face = other == 0                              ? &host
                         : other <= int(host._companions.size()) ? host._companions[size_t(other) - 1].Raw()
                                                                 : nullptr;
    if (!face || face == this || _chance.Chance(walks ? 0.55f : 0.2f)) return LooksAt.reset();
    // The place is taken once and kept until the next glance, not followed.
    LooksAt = face->Object()->Position() + Up * Eyes;
}

// ---- to the next block ----

/// At each corner of his round he may go straight on instead.
void Outing::ConsiderCrossing() {
    constexpr float Corner = 13.4f, Crosses = 0.5f, Beside = 4;  // metres; chance; metres
    const Vec3 here = _person->Object()->Position();
    // Crossings lie at whole multiples of `Chunk`; `off` is where he stands as seen from the
    // nearest one.
    const Vec3 node = glm::round(here / CityMap::Chunk) * CityMap::Chunk, off = game::X0Z(here - node);
    // Remembers the last answer, so that he draws once on coming to a corner and not at every
    // thought while he is there.
    const bool wasThere = std::exchange(_isAtCorner, std::max(std::abs(off.x), std::abs(off.z)) < Corner);
    if (!_isAtCorner || wasThere || !_chance.Chance(Crosses)) return;
    const Vec3 way = AlongStreet(_person->Agent->Velocity());
    if (glm::dot(way, off) > -9) return;  // he has just come round it
    // Sets his distance along the way to `Walk` past the middle of the crossing: at 13 m before
    // it, that is `Walk` + 13 m from here. His distance to the side stays.
    const Vec3 beyond = here + way * (CityMap::Walk - glm::dot(way, off));
    const engine::Ref<game::SingleChunk> block = game::TavroChunksGlobal::GetChunkAt(beyond);
    if (!block) return;
    _nextRound = nullptr;
    const game::TavroWaypoint::WaypointEntity& rounds = block->PedestrianPaths;
    // Looks for a round of the other block that passes within 4 m of where he would arrive; if
    // several do, the last one counts.
    for (int i = 0; i < rounds.Count(); ++i)
        for (const Vec3& point : rounds.GetPathGroup(i).points)
            if (Distance(point, beyond) < Beside) _nextRound = rounds.Waypoints[size_t(i)];
    if (!_nextRound || _nextRound == _person->waypoint) return;
    _way = way;
    _beyond = beyond;
    _crossing = engine::Int2(glm::round(node.x / CityMap::Chunk), glm::round(node.z / CityMap::Chunk));
    _doing = Doing::Waits;
    // Two rounds of the signals to get to the kerb and find a gap, then he gives it up.
    _until = Time::Now() + 2 * game::Signals::Round;
}

/// Waits at the kerb, and is over before the cars start.
void Outing::Cross(double now) {
    constexpr float AtKerb = CityMap::Kerb + 0.7f, Hurries = 1.25f, Arrives = 1.8f;
    const Vec3 here = _person->Object()->Position();
    const float ways = Distance(game::X0Z(here), game::X0Z(_beyond));
    // Ends the crossing either way. With a round he joins it near `_beyond`, without one he stays
    // on his old one.
    const auto stop = [&](Ref<game::TavroWaypoint> round) {
        _doing = Doing::Walks;
        _person->isPathProcessing = false;
        _nextRound = nullptr;
        if (round)
            _person->SetWaypoint(round, round->GetCurrentPathIndex(_beyond, _way, _person->reversed),
                                 _person->reversed);
    };
    const float pace = std::max(_person->WalkSpeed, 1.25f) * Hurries;
    if (_doing == Doing::Waits) {
        // On the near side, `AtKerb` metres before the middle of the crossing.
        const Vec3 kerb = _beyond - _way * (CityMap::Walk + AtKerb);
        const bool alongZ = _way.x != 0;  // the street that he crosses
        const double stand = game::Signals::TimeToCross(_crossing, alongZ, now);
        if (now > _until || !_nextRound) return stop(nullptr);
        GoTo(kerb);
        // With 20 m to go at 1.56 m/s he needs 11.2 s of free street, as the last 2.5 m are not
        // counted. Once he may go, he starts in this same call.
        if (Distance(game::X0Z(here), game::X0Z(kerb)) > 2 || stand < double((ways - 2.5f) / pace)) return;
        _doing = Doing::Crosses;
    }
    _person->OverlookHero(3);
    _person->Agent->Speed = pace;
    // Aims 2 m too far so that he does not slow down on the street; the next line ends it once he
    // is near `_beyond` or past it.
    GoTo(_beyond + _way * 2.f);
    if (ways < Arrives || glm::dot(here - _beyond, _way) > 0) stop(_nextRound);
}

// ---- a rest ----

void Outing::ConsiderSeat(float reach) {
    const auto sky = game::TavroSkyControl::Instance();
    if ((sky && sky->Rain) || !_chance.Chance(0.8f)) return;
    const std::vector<Seat> seats = SeatsNear(_person->Object()->Position(), reach);
    if (seats.empty()) return;
    const Seat& seat = seats[size_t(_chance.Range(0, int(seats.size())))];
    // A seat counts as taken from the moment somebody sets out for it. He does not try another one
    // then.
    for (const Outing* other : _all)
        if (other->_seat && Distance(other->_seat->At.Position, seat.At.Position) < 0.5f) return;
    _seat = seat;
    _doing = Doing::GoesToSeat;
    // Nine seconds to get there, in case something is in his way.
    _until = Time::Now() + 9;
}

void Outing::GoToSeat(double now) {
    const SceneObject& mine = *_person->Object();
    if (now > _until) {
        _seat.reset();
        _doing = Doing::Walks;
        return;
    }
    GoTo(_seat->Before);
    if (Distance(game::X0Z(mine.Position()), game::X0Z(_seat->Before)) > 0.6f) return;
    // The seat itself need not be on the navmesh, and `Sit` moves him by hand from here on.
    _person->ToggleNavmesh(false);
    _doing = Doing::Sits;
    _until = now + double(_chance.Range(30.f, 120.f));
    if (!_person->ActiveProp && _chance.Chance(0.5f)) _person->AttachProp(game::CityAliveManager::GetProp("phone"));
}

/// Turns about, sits down, and gets up again when it is time or something happens.
void Outing::Sit(double now) {
    constexpr float Turns = 220, SitsDown = 1.1f, JumpsUp = 0.35f;  // degrees a second, seconds
    SceneObject& mine = *_person->Object();
    const bool isLeft = IsLeft();
    // Something else moves his body now, so the seat is dropped at once, without easing him back.
    if (_person->isCurrentlyLifting() || _person->state == PedestrianState::Custom) {
        SeatHeight = _seated = 0;
        _seat.reset();
        _doing = Doing::Walks;
        return;
    }
    const bool stays = isLeft && now < _until;
    if (stays) {
        mine.SetRotation(RotateTowards(mine.Rotation(), _seat->At.Rotation, Turns * Time::Delta()));
        // First turns his back to the seat: he starts to sit when he is within about 20 degrees of
        // its direction. Once he has begun, this no longer holds him up.
        if (_seated == 0 && glm::dot(mine.Forward(), _seat->At.Rotation * engine::Forward) < 0.94f) return;
    }
    // Runs to 1 while he stays and back to 0 when he leaves, in 1.1 s at leisure or 0.35 s when
    // startled.
    _seated = engine::MoveTowards(_seated, stays, Time::Delta() / (isLeft ? SitsDown : JumpsUp));
    SeatHeight = stays ? _seat->At.Position.y - _seat->Before.y : 0;
    // Slides level with the ground; how high he sits goes into `SeatHeight` instead.
    const Vec3 seat(_seat->At.Position.x, _seat->Before.y, _seat->At.Position.z);
    mine.SetPosition(engine::Lerp(_seat->Before, seat, engine::SmoothStep(0, 1, _seated)));
    // Only when he is fully back at `Before`, where he had walked to, does he return to the
    // navmesh and his round.
    if (stays || _seated > 0) return;
    _seat.reset();
    _doing = Doing::Walks;
    _person->isPathProcessing = false;
    _person->ToggleNavmesh(true);
}

}  // namespace content
