// The traffic of the played game: on an avenue; on rails, on water and in the air; and what can happen to a car. And
// streets without pictures for ten minutes, with people and a hero in their way, to count who got stuck.
#include "content/traffic/Traffic.h"
#include "content/city/CityScene.h"
#include "content/gallery/Gallery.h"
#include "content/scenes/game/GameScene.h"
#include "content/sky/Sky.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "game/city/Signals.h"
#include "game/foundation/tables/Layers.h"
#include "game/traffic/AIAirController.h"
#include "game/traffic/AIBoatController.h"
#include "game/traffic/AIRailController.h"
#include "game/traffic/AIVehicleController.h"
#include "game/traffic/GenericVehicleVisual.h"

#include <cmath>
#include <map>

namespace content {

using namespace engine;
using game::AIVehicleController, game::Signals, game::TavroWaypoint;

namespace {

// A multiple of 150 on both axes, which AddWalkers relies on when it divides by 150 to get the
// crossing's number.
constexpr Vec3 Middle{-300, 0, -450};  // of the crossing

// A view of the live list, which changes as vehicles come and go. Copy it before a loop that
// destroys any.
std::span<AIVehicleController* const> Drivers() { return AIVehicleController::All(); }

/// Keeps so many vehicles around a place.
class Flow : public Component {
public:
    int Count = 30;

private:
    // Starts are gathered within Far, later vehicles appear no nearer than Near, and beyond Gone
    // they are removed. The 20 units between Far and Gone keep a new one at the rim from being
    // removed at once.
    static constexpr float Near = 100, Far = 165, Gone = 185;

    // Turns the traffic paths that pass the crossing into waypoints and notes each of their points
    // within Far as a possible start. Then it fills the streets for the first time.
    void OnStarted() override {
        const Ref<SceneObject> ways = NewObject("ways");
        for (const CityPath& path : CityPlan::Whole().Paths) {
            if (path.Type != TavroWaypoint::WaypointType::Traffic) continue;
            if (std::ranges::none_of(path.Points, [](Vec3 at) { return Distance(at, Middle) < Far; })) continue;
            const auto way = NewObject("way", ways)->Add<TavroWaypoint>();
            way->Type = path.Type;
            way->Waypoints = path.Points;
            way->worldSpacePoints = true;
            // Path and way have the same points in the same order, so one index serves for both.
            for (int i = 0; i < way->TotalWaypoints(); ++i)
                if (Distance(path.Points[size_t(i)], Middle) < Far) _starts.emplace_back(way, i);
        }
        // Many tries are refused, so their number is limited and Count may not be reached. With 0
        // as the nearest distance the first vehicles may stand anywhere, even on the approaches to
        // the crossing.
        for (int tries = 4000; tries > 0 && int(Drivers().size()) < Count; --tries) Try(0);
    }

    void OnPhysicsStep() override {
        // Every tenth step is enough for clearing away and refilling.
        if (Time::StepNumber() % 10) return;
        for (AIVehicleController* driver : std::vector(Drivers().begin(), Drivers().end()))
            if (Distance(driver->Object()->Position(), Middle) > Gone) Destroy(driver->Object());
        // From now on new vehicles keep the distance Near, so none pops up close to the crossing.
        for (int tries = 12; tries > 0 && int(Drivers().size()) < Count; --tries) Try(Near);
    }

    // Draws one start and one kind of vehicle and makes it if there is room; otherwise it returns
    // with nothing made. It needs _starts to be filled.
    void Try(float nearest) {
        const auto& [way, number] = _starts[size_t(Random::Range(0, int(_starts.size())))];
        const Vec3 at = way->GetPath(number), next = way->GetPath((number + 1) % way->TotalWaypoints());
        if (Distance(at, Middle) < nearest) return;
        const Fleet& fleet = RoadVehicles();
        // Shares holds numbers of templates, so one that is listed more often is drawn more often.
        const int kind = fleet.Shares[size_t(Random::Range(0, int(fleet.Shares.size())))];
        const bool isLong = fleet.Templates[size_t(kind)]->Name == "lorry";
        const Vec3 node = glm::round(at / CityMap::Chunk) * CityMap::Chunk;
        // Keeps starts out of a square around the nearest crossing, larger for the long lorry. A
        // point 30 from the node along x and 3 along z will do for a car but not for a lorry.
        if (std::max(std::abs(at.x - node.x), std::abs(at.z - node.z)) < (isLong ? 34 : 24)) return;
        // A lorry on either side raises the distance to keep from 14 to 26.
        for (const AIVehicleController* other : Drivers())
            if (Distance(other->Object()->Position(), at) < (isLong || other->Object()->Name == "lorry" ? 26 : 14))
                return;
        const Ref<SceneObject> vehicle =
            Instantiate(fleet.Templates[size_t(kind)], {at, LookRotation(next - at)}, Object());
        // The vehicle already stands at the drawn point, so it heads for the one after it; the
        // remainder leads from the last point back to the first.
        vehicle->Get<AIVehicleController>()->SetWaypoint(way, (number + 1) % way->TotalWaypoints());
        vehicle->Get<game::GenericVehicleVisual>()->SetMaterialProperty();
        ++Made;
    }

public:
    // Static, so that Judge can report it without knowing any Flow.
    static inline int Made = 0;

private:
    std::vector<std::pair<Ref<TavroWaypoint>, int>> _starts;  // a way and a point of it
};

/// Counts what must not happen.
class Judge : public Component {
public:
    double End = 600;

private:
    // Still, Tilted and Astray hold the seconds for which that state has lasted without a break.
    struct Record {
        float Still = 0, Tilted = 0, InWall = 0, Astray = 0;
    };

    // Watches the driving cars and sums up one mean speed and one number of cars per frame.
    // Dividing by the frames at the end gives the averages.
    void OnFrame() override {
        ++_frames;
        double speed = 0;
        for (AIVehicleController* driver : Drivers()) {
            if (!driver->IsDriving()) continue;
            // Divided by all drivers, so a car that isn't driving counts as standing.
            speed += driver->Speed() / double(Drivers().size());
            Watch(*driver);
        }
        _speed += speed;
        _cars += double(Drivers().size());
        // The exchange is reached only after End, so the report is written once.
        if (Time::Now() < End || std::exchange(_isOver, true)) return;
        Log::Warning("SOAK cars ", _cars / _frames, " stuck ", _stuck, " longest ", _longest, " overturned ",
                     _overturned, " in a wall ", _inWall, " lost ", _lost, " seen ", Flow::Made, " mean speed ",
                     _speed / _frames);
    }

    void Watch(const AIVehicleController& driver) {
        Record& record = _records[&driver];
        const SceneObject& car = *driver.Object();
        const Vec3 at = car.Position();
        // Counts a state when its time passes the limit, not in every frame after that. Going from
        // 19.99 to 20.01 seconds counts as stuck, from 20.01 to 20.03 no longer. A break sets the
        // time to 0, so the same car can be counted again later.
        const auto count = [&](float& time, bool is, float most, int& counter, const char* what) {
            const float before = time;
            time = is ? time + Time::Delta() : 0;
            if (before > most || time <= most) return;
            ++counter;
            Log::Warning(what, ": ", car.Name, " at ", at.x, " ", at.y, " ", at.z, " ", driver.Why(), " ", Time::Now());
        };
        count(record.Still, std::abs(driver.Speed()) < 0.3f, 20, _stuck, "stuck");
        // Comes after the count above, which has just brought Still up to date.
        _longest = std::max(_longest, record.Still);
        // An up vector with y below 0.6 leans by more than about 53 degrees.
        count(record.Tilted, car.Up().y < 0.6f, 1, _overturned, "overturned");
        count(record.Astray, at.y < -1 || at.y > 6 || driver.OffLane() > 7, 0.5f, _lost, "lost");
        // The search for walls is made in every fifteenth frame only, so _inWall counts findings,
        // not cars: one that stays in a wall adds to it each time.
        if (Time::Frame() % 15) return;
        std::vector<Ref<Collider>> walls;
        Physics::OverlapBox(walls, at + Up, {0.8f, 0.4f, 1.8f}, car.Rotation(), 1u << game::Layers::Building);
        if (!walls.empty()) ++_inWall, Log::Warning("in a wall: ", car.Name);
    }

    std::map<const AIVehicleController*, Record> _records;
    int _stuck = 0, _overturned = 0, _inWall = 0, _lost = 0, _frames = 0;
    double _speed = 0, _cars = 0;
    float _longest = 0;
    bool _isOver = false;
};

// Stands with the feet at the given place: a capsule 1.8 high with its center at 0.9 begins at 0.
// The body is kinematic, so cars can't push it away and it goes where it is told.
Ref<RigidBody> AddSomebody(const char* name, Vec3 at, int layer) {
    const auto somebody = NewObject(name);
    somebody->SetPosition(at);
    somebody->SetLayer(layer);
    const auto capsule = somebody->Add<CapsuleCollider>();
    capsule->SetCenter({0, 0.9f, 0});
    capsule->SetRadius(0.3f);
    capsule->SetHeight(1.8f);
    const auto body = somebody->Add<RigidBody>();
    body->IsKinematic = true;
    body->IsInterpolated = true;
    return body;
}

/// Crosses the same zebra again and again while the cars of that street wait; now and then he doesn't look.
class Walker : public Component {
public:
    Vec3 From, To;
    Int2 Crossing;
    bool AlongZ;  ///< The street that he crosses.

private:
    // With _gone at 0 he waits at the kerb; above 0 he is on his way. Reaching the other side
    // swaps the ends and starts a new wait.
    void OnPhysicsStep() override {
        const Vec3 way = To - From;
        const float length = glm::length(way);
        if (_gone <= 0) {
            if ((_wait -= Time::Step) > 0) return;
            // Asks for the light of the other direction: while that is green, the street that he
            // crosses has to wait.
            const bool isSafe =
                Signals::At(Crossing, !AlongZ, Time::Now()) == Signals::Light::Green &&
                Signals::At(Crossing, !AlongZ, Time::Now() + 7) == Signals::Light::Green;  // 18 m take 12 s
            // The chance is drawn anew in each step. At 50 steps a second, for example, he would
            // step out on red about once in 25 seconds.
            if (!isSafe && !Random::Chance(0.0008f)) return;
        }
        const auto body = Object()->Get<RigidBody>();
        // Looks a little ahead on the Default layer. He is on the Npc layer himself, so he doesn't
        // stand in his own way.
        const bool isBlocked =
            !Physics::IsFree(Object()->Position() + Normalised(way) * 0.4f + Up, 0.75f, 1u << game::Layers::Default);
        _blocked = isBlocked ? _blocked + Time::Step : 0;
        // Stops for up to two seconds, then goes on as a trigger, so that he and a standing car
        // can't block each other for good.
        if (isBlocked && _blocked < 2) return;
        body->Object()->Get<CapsuleCollider>()->SetTrigger(isBlocked);  // squeezes past
        _gone += 1.5f * Time::Step;
        // The share of the way is held at 1, so the last step ends exactly at To.
        body->MoveTo(From + way * std::min(_gone / length, 1.f));
        body->TurnTo(LookRotation(way));
        if (_gone < length) return;
        std::swap(From, To);
        _gone = 0;
        _wait = Random::Range(0.f, 15.f);
    }

    float _gone = 0, _blocked = 0, _wait = Random::Range(0.f, 10.f);
};

void AddWalkers() {
    for (int i = 0; i < 16; ++i) {
        // The first eight go to the crossing (-2, -3), the others to its neighbor (-1, -3).
        const Int2 node = Int2(int(Middle.x), int(Middle.z)) / 150 + Int2(i / 8, 0);
        const bool alongZ = i % 2;
        // Number 5 crosses the street along z on the side -1, at 11 + 0.5 * 2 = 12 from the
        // middle: from (-9, 0, -12) to (9, 0, -12). The steps of 0.5 keep walkers on one zebra
        // from sharing a line.
        const float side = i % 4 < 2 ? -1.f : 1.f, off = 11 + 0.5f * float(i % 8 / 2);
        const Vec3 middle = Vec3(node.x, 0, node.y) * 150.f;
        const Vec3 from = alongZ ? Vec3(-9, 0, side * off) : Vec3(side * off, 0, -9),
                   to = alongZ ? Vec3(9, 0, side * off) : Vec3(side * off, 0, 9);
        const auto walker = AddSomebody("walker", middle + from, game::Layers::Npc)->Object()->Add<Walker>();
        walker->From = middle + from;
        walker->To = middle + to;
        walker->Crossing = node;
        walker->AlongZ = alongZ;
    }
}

/// Lands before somebody's bonnet, stands there for a while and goes.
class Nuisance : public Component {
public:
    float Stays = 14, Pause = 6, FirstAt = 8;

private:
    // Switches between being there and being away, and sets the time of the next switch with each
    // change.
    void OnPhysicsStep() override {
        const float now = float(Time::Now());
        const auto body = Object()->Get<RigidBody>();
        if (now < _next) return;
        _isThere = !_isThere;
        _next = now + (_isThere ? Stays : Pause);
        // Away means 300 units up, out of reach of the traffic; he is also created there.
        if (!_isThere) return Object()->SetPosition({0, 300, 0});
        std::vector<SceneObject*> fast;
        for (AIVehicleController* driver : Drivers())
            if (driver->Speed() > 7 && Distance(driver->Object()->Position(), Middle) < 130)
                fast.push_back(driver->Object());
        // Nobody is fast enough, so the switch is taken back and tried again in 0.2 seconds. The
        // void() at the end lets the whole expression be returned from a void method.
        if (fast.empty()) return _isThere = false, _next = now + 0.2f, void();
        const SceneObject& car = *fast[size_t(Random::Range(0, int(fast.size())))];
        const Vec3 at = car.Position() + car.Forward() * Random::Range(8.f, 27.f);
        // He faces the car that he has landed in front of.
        Object()->SetPose({at, LookRotation(-car.Forward())});
    }

    float _next = FirstAt;
    bool _isThere = false;
};

/// In every third bay.
void ParkCars() {
    for (const Pose& bay : CityPlan::Whole().ParkingBays) {
        // Bays far from the crossing are left out, as no car of Flow gets there.
        if (Distance(bay.Position, Middle) > 190 || !Random::Chance(0.35f)) continue;
        const auto car = NewObject("parked");
        car->SetPose(bay);
        const auto box = car->Add<BoxCollider>();
        // The box starts 0.05 above the ground and so doesn't touch it.
        box->SetCenter({0, 0.75f, 0});
        box->SetSize({1.9f, 1.4f, 4.4f});
    }
}

// The number is a template argument because a gallery scene takes a function without arguments.
template <int Count>
Routine Soak() {
    // Must come before everything that draws a number, parked cars included, so that runs start
    // alike.
    Random::Seed(7);
    const auto ground = NewObject("ground");
    ground->SetLayer(game::Layers::Ground);
    // With a height of 2 and its center at -1 the ground has its surface at 0.
    ground->Add<BoxCollider>()->SetSize({4000, 2, 4000});
    ground->SetPosition({0, -1, 0});
    for (const CityPlan::Building& building : CityPlan::Whole().Buildings) {
        const auto object = NewObject("building");
        object->SetPose(building.Pose());
        object->SetLayer(game::Layers::Building);
        const Vec3 size = BuildingDesigns()[size_t(building.Design)].Size();
        object->Add<BoxCollider>()->SetSize(size);
        // The pose is at the foot of the building, so the box is raised by half its height.
        object->Get<BoxCollider>()->SetCenter({0, size.y / 2, 0});
    }
    ParkCars();
    NewObject("flow")->Add<Flow>()->Count = Count;
    AddWalkers();
    AddSomebody("hero", {0, 300, 0}, game::Layers::Hero)->Object()->Add<Nuisance>();
    NewObject("judge")->Add<Judge>();
    co_return;
}

/// Looks down an avenue of the played game, from over the heads of its people.
class Overlook : public Component {
    // Sets the camera in every late frame, not once, so that what moves it earlier in the frame
    // has no effect on the picture.
    void OnLateFrame() override {
        constexpr Vec3 from{441, 9, 392}, at{451, 0, 430};
        Camera::Main()->Object()->SetPose({from, LookRotation(at - from)});
        Camera::Main()->FieldOfView = 62;
    }
};

Routine Avenue() {
    AddSession();
    AddSky(12);
    AddCamera(AddHero({439.6f, 0, 416}));
    co_await AddCity();
    co_await AddPopulation();
    AddAmbience();
    NewObject("overlook")->Add<Overlook>();
}

/// Follows what moves on rails, on water and in the air, seven seconds each.
class Spotter : public Component {
    template <class T>
    static Ref<SceneObject> FirstOf() {
        const Ref<T> first = Scene::First<T>();
        return first ? Ref<SceneObject>(first->Object()) : nullptr;
    }
    void OnLateFrame() override {
        constexpr double Each = 7;
        // After 30 seconds 30 / 7 gives 4 and the remainder 1, a boat; the round begins again
        // after 21.
        const int which = int(Time::Now() / Each) % 3;
        const Ref<SceneObject> seen = which == 0   ? FirstOf<game::AIRailController>()
                                      : which == 1 ? FirstOf<game::AIBoatController>()
                                                   : FirstOf<game::AIAirController>();
        // As long as there is nothing of the kind, the camera stays where it was.
        if (!seen) return;
        const Vec3 size = which == 0 ? Vec3(14, 6, 26) : which == 1 ? Vec3(10, 4, 12) : Vec3(22, 6, 30);
        // The place is to the right, above and in front of the vehicle, so the camera looks back
        // at it; larger kinds are seen from farther off.
        const Vec3 from = seen->Position() + seen->Right() * size.x + Up * size.y + seen->Forward() * size.z;
        Camera::Main()->Object()->SetPose({from, LookRotation(seen->Position() + Up * 1.5f - from)});
        Camera::Main()->FieldOfView = 55;
    }
};

Routine Elsewhere() {
    AddSession();
    AddSky(12);
    AddCamera(AddHero({560, 0, -1160}));
    co_await AddCity();
    co_await AddPopulation();
    NewObject("spotter")->Add<Spotter>();
}

/// What can happen to a car, six seconds each: a blow, fire, frost, an explosion beside it.
class Havoc : public Component {
    // Picks a car at the start of each six seconds and treats it according to _which % 4, while a
    // fixed camera turns after it.
    void OnLateFrame() override {
        constexpr double Each = 6;
        // The first four seconds let the traffic get going.
        const double now = Time::Now() - 4;
        if (now < 0) return;
        if (int(now / Each) != _which) Choose(int(now / Each));
        if (_car) {
            const auto body = _car->Get<game::GenericVehicleVisual>();
            const Vec3 from = _car->Position() + Up;
            const double since = std::fmod(now, Each);
            // The exchange is reached only after the first second and lets the blow through once.
            // The beams below have no such flag and work in each frame of their time.
            if (_which % 4 == 0 && since > 1 && !std::exchange(_isDone, true))
                body->PunchLaunch(_car->Right() * -0.2f + _car->Forward(), 24);
            if (_which % 4 == 1 && since < 0.6) body->LaserDamage(from, _car->Forward(), Beam::Normal);
            if (_which % 4 == 1 && since > 0.6 && since < 1.5) body->LaserDamage(from, _car->Forward(), Beam::Fire);
            if (_which % 4 == 2 && since < 2) body->LaserDamage(from, _car->Forward(), Beam::Freeze);
            if (_which % 4 == 3 && since > 1 && !std::exchange(_isDone, true))
                body->ExplosionDamage(_car->Position() + _car->Right() * 3.f - Up, 6, false);
            // Remembered apart from the car, so the camera still has something to look at when
            // there is none.
            _place = _car->Position();
        }
        Camera::Main()->Object()->SetPose({_eye, LookRotation(_place + Up * 0.5f - _eye)});
        Camera::Main()->FieldOfView = 50;
    }
    // Notes the turn before it searches, so there is one search per turn. If no car fits, the
    // earlier one is kept.
    void Choose(int which) {
        _which = which;
        _isDone = false;
        for (const AIVehicleController* driver : Drivers()) {
            constexpr Vec3 middle{450, 0, 430};
            if (!driver->IsDriving() || driver->Speed() < 3 || driver->Object()->Name == "lorry") continue;
            if (Distance(driver->Object()->Position(), middle) > 90) continue;
            _car = driver->Object();
            // Taken once, 14 ahead, 4 to the left and 3 up, so the car drives toward the camera
            // and is not followed.
            _eye = _car->Position() + _car->Forward() * 14.f + _car->Right() * -4.f + Up * 3.f;
            return;
        }
    }
    using Beam = game::LaserType;

    Ref<SceneObject> _car;
    Vec3 _eye{0}, _place{0};
    int _which = -1;
    bool _isDone = false;
};

Routine WreckCars() {
    co_await Avenue();
    // Overlook sets the main camera in the late frame too, so it has to go before Havoc takes
    // over.
    DestroyNow(Scene::First<Overlook>());
    NewObject("havoc")->Add<Havoc>();
}

const GalleryScene Added[] = {{"Avenue", Avenue},          {"TrafficElsewhere", Elsewhere},
                              {"TrafficHavoc", WreckCars}, {"TrafficSoak10", Soak<10>},
                              {"TrafficSoak", Soak<30>},   {"TrafficSoak60", Soak<60>}};

}  // namespace
}  // namespace content
