// Streets with their traffic, from above and from the kerb; a hero in its way; a car that is thrown. And the same
// without pictures for ten minutes, to count who got stuck.
#include "content/city/CityScene.h"
#include "content/city/Palette.h"
#include "content/effects/Effects.h"
#include "content/figures/People.h"
#include "content/figures/Person.h"
#include "content/figures/clips/Gait.h"
#include "content/gallery/Gallery.h"
#include "content/hero/Hero.h"
#include "content/hero/clips/HeroClips.h"
#include "content/sky/Sky.h"
#include "content/traffic/RoadCar.h"
#include "content/vehicles/Vehicles.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/effects/AntiAliasing.h"
#include "engine/render/effects/Bloom.h"
#include "engine/scene/Scene.h"
#include "game/city/Signals.h"
#include "game/foundation/tables/Layers.h"

#include <cmath>
#include <map>

namespace content {

using namespace engine;
using game::Signals;

namespace {

constexpr Vec3 Middle{-300, 0, -450};  // of the crossing

/// Keeps so many vehicles around a place.
class Flow : public Component {
public:
    int Count = 30;
    bool IsShown = true;

private:
    static constexpr float Near = 100, Far = 165, Gone = 185;

    void OnPhysicsStep() override {
        if (Time::StepNumber() % 10) return;
        for (RoadCar* car : std::vector(RoadCar::All))
            if (Distance(car->Object()->Position(), Middle) > Gone) Destroy(car->Object());
        const bool isFirst = !std::exchange(_hasBegun, true);
        for (int tries = isFirst ? 4000 : 12; tries > 0 && int(RoadCar::All.size()) < Count; --tries)
            Try(isFirst ? 0 : Near);
    }

    void Try(float nearest) {
        const auto& paths = CityPlan::Whole().Paths;
        if (_starts.empty())
            for (size_t i = 0; i < paths.size(); ++i)
                for (const Vec3& point : paths[i].Points)
                    if (paths[i].Type == game::TavroWaypoint::WaypointType::Traffic && Distance(point, Middle) < Far)
                        _starts.emplace_back(i, point);
        const auto& [number, point] = _starts[size_t(Random::Range(0, int(_starts.size())))];
        const auto& points = paths[number].Points;
        if (Distance(point, Middle) < nearest) return;
        const CarKind& kind = Choose();
        std::shared_ptr<const Lane>& lane = _lanes[{number, kind.Width, kind.Aside > 0}];
        if (!lane) lane = std::make_shared<Lane>(points, kind.Aside, kind.Width, 3.2f);
        const float way = lane->Nearest(point, -1) + Random::Range(0.f, 12.f);
        const Vec3 at = lane->At(way), node = glm::round(at / CityMap::Chunk) * CityMap::Chunk;
        if (std::max(std::abs(at.x - node.x), std::abs(at.z - node.z)) < (kind.Trailer ? 34 : 24)) return;
        for (const RoadCar* other : RoadCar::All)
            if (Distance(other->Object()->Position(), at) <
                11 + other->HalfLength + (other->Trailer || kind.Trailer ? 12 : 0))
                return;
        RoadCar::Make(kind, lane, way, IsShown);
    }

    static const CarKind& Choose() {
        float all = 0;
        for (const CarKind& kind : CarKinds()) all += kind.Share;
        float chance = Random::Range(0.f, all);
        for (const CarKind& kind : CarKinds())
            if ((chance -= kind.Share) <= 0) return kind;
        return CarKinds()[0];
    }

    std::map<std::tuple<size_t, int, bool>, std::shared_ptr<const Lane>> _lanes;
    std::vector<std::pair<size_t, Vec3>> _starts;  // a path and a place on it
    bool _hasBegun = false;
};

/// Counts what must not happen.
class Judge : public Component {
public:
    double End = 600;

private:
    struct Record {
        float Still = 0, Tilted = 0, InWall = 0, Astray = 0;
    };

    void OnFrame() override {
        const float delta = Time::Delta();
        const double used = RoadCar::Seconds - std::exchange(_before, RoadCar::Seconds);
        _worst = std::max(_worst, used);
        ++_frames;
        double speed = 0;
        for (RoadCar* car : RoadCar::All) {
            Record& record = _records[car];
            speed += car->Speed() / double(RoadCar::All.size());
            const auto count = [&](float& time, bool is, float most, int& counter, const char* what) {
                const float before = time;
                time = is ? time + delta : 0;
                if (before <= most && time > most) {
                    ++counter;
                    const Vec3 at = car->Object()->Position();
                    Log::Warning(what, ": ", car->Kind->Design, " at ", at.x, " ", at.y, " ", at.z, " ", car->Why(),
                                 " ", Time::Now());
                }
            };
            const Vec3 at = car->Object()->Position();
            count(record.Still, std::abs(car->Speed()) < 0.3f, 20, _stuck, "stuck");
            _longest = std::max(_longest, record.Still);
            count(record.Tilted, car->Object()->Up().y < 0.6f, 1, _overturned, "overturned");
            count(record.Astray, at.y < -1 || at.y > 6 || car->OffLane() > 7, 0.5f, _lost, "lost");
            if (Time::Frame() % 15) continue;
            std::vector<Ref<Collider>> walls;
            Physics::OverlapBox(walls, at + Up, {car->HalfWidth, 0.4f, car->HalfLength}, car->Object()->Rotation(),
                                1u << game::Layers::Building);
            if (!walls.empty()) ++_inWall, Log::Warning("in a wall: ", car->Kind->Design);
        }
        _speed += speed;
        _cars += double(RoadCar::All.size());
        if (Time::Now() < End || _isOver) return;
        _isOver = true;
        Log::Warning("SOAK cars ", _cars / _frames, " stuck ", _stuck, " longest ", _longest, " overturned ",
                     _overturned, " in a wall ", _inWall, " lost ", _lost, " seen ", RoadCar::Made, " crashes ",
                     RoadCar::Crashes, " people hit ", RoadCar::PeopleHit, " hero hit ", RoadCar::HeroHit,
                     " mean speed ", _speed / _frames, " ms a frame ", RoadCar::Seconds / _frames * 1000, " worst ",
                     _worst * 1000);
    }

    std::map<RoadCar*, Record> _records;
    int _stuck = 0, _overturned = 0, _inWall = 0, _lost = 0, _frames = 0;
    double _before = 0, _worst = 0, _speed = 0, _cars = 0;
    float _longest = 0;
    bool _isOver = false;
};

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

void Dress(const Ref<SceneObject>& somebody, const Look& look, engine::Clip clip) {
    const Person person = Embody(NewObject("figure", somebody), look);
    person.Animator->Graph =
        std::make_shared<StateGraph>(StateGraph{.Layers = {{.Name = "Base", .States = {{"Only", clip}}}}});
}

/// Crosses the same zebra again and again while the cars of that street wait; now and then he doesn't look.
class Walker : public Component {
public:
    Vec3 From, To;
    Int2 Crossing;
    bool AlongZ;  ///< The street that he crosses.

private:
    void OnPhysicsStep() override {
        const Vec3 way = To - From;
        const float length = glm::length(way);
        if (_gone <= 0) {
            if ((_wait -= Time::Step) > 0) return;
            const bool isSafe =
                Signals::At(Crossing, !AlongZ, Time::Now()) == Signals::Light::Green &&
                Signals::At(Crossing, !AlongZ, Time::Now() + 7) == Signals::Light::Green;  // 18 m take 12 s
            if (!isSafe && !Random::Chance(0.0008f)) return;
        }
        const auto body = Object()->Get<RigidBody>();
        const bool isBlocked =
            !Physics::IsFree(Object()->Position() + Normalised(way) * 0.4f + Up, 0.75f, 1u << game::Layers::Default);
        _blocked = isBlocked ? _blocked + Time::Step : 0;
        if (isBlocked && _blocked < 2) return;
        body->Object()->Get<CapsuleCollider>()->SetTrigger(isBlocked);  // squeezes past
        _gone += 1.5f * Time::Step;
        body->MoveTo(From + way * std::min(_gone / length, 1.f));
        body->TurnTo(LookRotation(way));
        if (_gone < length) return;
        std::swap(From, To);
        _gone = 0;
        _wait = Random::Range(0.f, 15.f);
    }

    float _gone = 0, _blocked = 0, _wait = Random::Range(0.f, 10.f);
};

void AddWalkers(bool isShown) {
    for (int i = 0; i < 16; ++i) {
        const Int2 node = Int2(int(Middle.x), int(Middle.z)) / 150 + Int2(i / 8, 0);
        const bool alongZ = i % 2;
        const float side = i % 4 < 2 ? -1.f : 1.f, off = 11 + 0.5f * float(i % 8 / 2);
        const Vec3 middle = Vec3(node.x, 0, node.y) * 150.f;
        const Vec3 from = alongZ ? Vec3(-9, 0, side * off) : Vec3(side * off, 0, -9),
                   to = alongZ ? Vec3(9, 0, side * off) : Vec3(side * off, 0, 9);
        const auto walker = AddSomebody("walker", middle + from, game::Layers::Npc)->Object()->Add<Walker>();
        walker->From = middle + from;
        walker->To = middle + to;
        walker->Crossing = node;
        walker->AlongZ = alongZ;
        if (isShown && i < 8) Dress(walker->Object(), RandomPerson(uint64_t(i + 1)), clips::Walk({}));
    }
}

/// Lands before somebody's bonnet, stands there for a while and goes.
class Nuisance : public Component {
public:
    float Stays = 14, Pause = 6, FirstAt = 8;
    bool IsShown = false;

private:
    void OnPhysicsStep() override {
        const float now = float(Time::Now());
        const auto body = Object()->Get<RigidBody>();
        if (now < _next) return;
        _isThere = !_isThere;
        _next = now + (_isThere ? Stays : Pause);
        if (!_isThere) return Object()->SetPosition({0, 300, 0});
        std::vector<RoadCar*> fast;
        for (RoadCar* car : RoadCar::All)
            if (car->Speed() > 7 && (IsShown ? IsInPicture(*car) : Distance(car->Object()->Position(), Middle) < 130))
                fast.push_back(car);
        if (fast.empty()) return _isThere = false, _next = now + 0.2f, void();
        const RoadCar& car = *fast[size_t(Random::Range(0, int(fast.size())))];
        const Vec3 at = car.Way->At(car.At() + car.HalfLength + (IsShown ? 13 : Random::Range(6.f, 25.f)));
        Object()->SetPose({at, LookRotation(-car.Object()->Forward())});
        if (IsShown) Destroy(Instantiate(Effect("landing"), {at, NoRotation}), 4);
    }

    static bool IsInPicture(const RoadCar& car) {
        const Vec3 at = car.Object()->Position();
        return car.Object()->Forward().z > 0.9f && at.z > -566 && at.z < -545 && std::abs(at.x - Middle.x) < 5;
    }

    float _next = FirstAt;
    bool _isThere = false;
};

void AddNuisance(bool isShown) {
    const auto hero = AddSomebody("hero", {0, 300, 0}, game::Layers::Hero)->Object();
    hero->Add<Nuisance>()->IsShown = isShown;
    if (isShown) Dress(hero, HeroLook(), hero::Stand());
}

void AddStreets() {
    const auto ground = NewObject("ground");
    ground->SetLayer(game::Layers::Ground);
    ground->Add<BoxCollider>()->SetSize({4000, 2, 4000});
    ground->SetPosition({0, -1, 0});
}

Ref<Flow> AddFlow(int count, bool isShown) {
    const auto flow = NewObject("flow")->Add<Flow>();
    flow->Count = count;
    flow->IsShown = isShown;
    return flow;
}

/// Where the camera stands: over the crossing, or at the kerb.
struct View {
    Vec3 From, At;
    float FieldOfView;
};

/// Somebody large who turns right at the crossing: `inside` lies in that bend.
void AddTurning(size_t kind, Vec3 inside, Vec3 start) {
    for (const CityPath& path : CityPlan::Whole().Paths) {
        if (path.Type != game::TavroWaypoint::WaypointType::Traffic) continue;
        const auto lane = std::make_shared<Lane>(path.Points, 0.f, CarKinds()[kind].Width, 3.2f);
        const float way = lane->Nearest(start, -1);
        if (Distance(lane->At(lane->Nearest(inside, -1)), inside) > 2.5f || Distance(lane->At(way), start) > 2)
            continue;
        RoadCar::Make(CarKinds()[kind], lane, way, true);
        return;
    }
}

/// In every third bay.
void ParkCars(bool isShown) {
    constexpr const char* designs[] = {"sedan", "hatchback", "off-roader", "sports car", "pick-up", "van"};
    const auto coat = Material::Create("Model", "parked");
    for (const Pose& bay : CityPlan::Whole().ParkingBays) {
        if (Distance(bay.Position, Middle) > 190 || !Random::Chance(0.35f)) continue;
        const VehicleDesign& design = *FindVehicle(designs[Random::Range(0, 6)]);
        const auto mesh = design.Mesh(modelling::DetailLevel::Near);
        const auto car = NewObject("parked");
        car->SetPose(bay);
        const auto box = car->Add<BoxCollider>();
        box->SetCenter({0, 0.75f, 0});
        box->SetSize({1.9f, 1.4f, 4.4f});
        if (!isShown) continue;
        const auto renderer = car->Add<MeshRenderer>();
        renderer->Mesh = mesh;
        renderer->Materials = {coat, Material::Create("LightCone")};
        PropertyBlock block;
        block.Set("Paint", palette::CarPaint[Random::Range(0, int(std::size(palette::CarPaint)))]);
        block.Set("Trim", palette::White);
        renderer->SetBlock(block);
    }
}

/// Cars that lose their ground: one blown over, which rolls, burns and bursts; one punched, which bursts where it
/// lands.
class Throws : public Component {
    void OnStarted() override { StartRoutine(Show()); }
    void OnLateFrame() override {
        const Ref<SceneObject> seen = _car ? Ref<SceneObject>(_car->Object()) : RoadCar::LastWreck;
        if (!seen) return;
        const Vec3 at = seen->Position(), from(-308.3f, 2.6f, at.z - 9);
        Camera::Main()->Object()->SetPose({from, LookRotation(at + Vec3(0, 0.4f, 0) - from)});
    }

    Ref<RoadCar> Put(size_t kind, Vec3 at, float turn) {
        std::vector<Vec3> ring;
        for (int i = 0; i < 12; ++i)
            ring.push_back(at + AngleAxis(float(i) * 30 + turn - 90, Up) * Vec3(0, 0, 60) + Vec3(60, 0, 0));
        const auto car = RoadCar::Make(CarKinds()[kind], std::make_shared<Lane>(ring, 0.f, 4, 3.f), 0, true);
        car->Object()->SetPose({at, AngleAxis(turn, Up)});
        car->Body->SetVelocity(Vec3(0));
        return car;
    }

    Routine Show() {
        const Vec3 stage(-299, 0.05f, -528);
        for (;;) {
            Ref<RoadCar> car = _car = Put(0, stage, 20);
            co_await Seconds(1);
            car->LoseControl();
            car->Body->SetVelocity({2, 6.5f, 13});
            car->Body->SetAngularVelocity({2.5f, 1.5f, -6});
            car->Burn(30);
            co_await Seconds(7);
            car = _car = Put(4, stage, 0);
            co_await Seconds(1);
            car->LoseControl();
            car->Health = 1;
            car->Body->SetVelocity({0, 5, 21});
            car->Body->SetAngularVelocity({4.5f, 0.4f, 0});
            co_await Seconds(7);
        }
    }

    Ref<RoadCar> _car;
};

Routine ShowThrows() {
    constexpr View view{{-308, 3.6f, -531}, {-298, 1.2f, -514}, 44};
    Random::Seed(7);
    const auto camera = NewObject("camera")->Add<Camera>();
    camera->IsMain = true;
    camera->FieldOfView = view.FieldOfView;
    camera->Object()->SetPose({view.From, LookRotation(view.At - view.From)});
    camera->Object()->Add<Bloom>();
    camera->Object()->Add<AntiAliasing>();
    AddSky(12.5f);
    AddStreets();
    co_await AddCity();
    NewObject("throws")->Add<Throws>();
}

template <int Count, bool AsWritten, bool HasPeople = true>
Routine Soak() {
    Random::Seed(7);
    RoadCar::AsWritten = AsWritten;
    AddStreets();
    for (const CityPlan::Building& building : CityPlan::Whole().Buildings) {
        const auto object = NewObject("building");
        object->SetPose(building.Pose());
        object->SetLayer(game::Layers::Building);
        const Vec3 size = BuildingDesigns()[size_t(building.Design)].Size();
        object->Add<BoxCollider>()->SetSize(size);
        object->Get<BoxCollider>()->SetCenter({0, size.y / 2, 0});
    }
    RoadCar::LogsCrashes = true;
    ParkCars(false);
    AddFlow(Count, false);
    if (HasPeople) AddWalkers(false), AddNuisance(false);
    NewObject("judge")->Add<Judge>();
    co_return;
}

template <int Number, bool HasHero = false>
Routine Show() {
    constexpr View views[] = {{{-300, 50, -452.5f}, {-300, 0, -452}, 52},
                              {{-291.2f, 2.3f, -476}, {-299, 0.4f, -460}, 62}};
    const View& view = HasHero && Number == 0 ? View{{-303.5f, 9, -578}, {-298.5f, 0, -548}, 50} : views[Number % 2];
    Random::Seed(7);
    const auto camera = NewObject("camera")->Add<Camera>();
    camera->IsMain = true;
    camera->FieldOfView = view.FieldOfView;
    camera->Object()->SetPose({view.From, LookRotation(view.At - view.From)});
    camera->Object()->Add<Bloom>();
    camera->Object()->Add<AntiAliasing>();
    AddSky(Number < 2 ? 12.5f : 0);
    AddStreets();
    co_await AddCity();
    ParkCars(true);
    if (!HasHero) {
        AddTurning(9, {-295.8f, 0, -454.2f}, {-297.4f, 0, -505});
        AddTurning(8, {-304.2f, 0, -445.8f}, {-302.6f, 0, -400});
    }
    AddFlow(40, true);
    AddWalkers(true);
    if (HasHero) AddNuisance(true);
}

// clang-format off
const GalleryScene Added[] = {{"TrafficThrow", ShowThrows},
                              {"Traffic", Show<0>},          {"TrafficKerb", Show<1>},        {"TrafficNight", Show<2>},
                              {"TrafficNightKerb", Show<3>}, {"TrafficSoak10", Soak<10, false>}, {"TrafficSoak", Soak<30, false>},
                              {"TrafficSoak60", Soak<60, false>}, {"TrafficSoakAsWritten", Soak<30, true>},
                              {"TrafficHero", Show<0, true>}, {"TrafficHeroKerb", Show<1, true>}, {"TrafficSoakFree", Soak<30, false, false>}};
// clang-format on

}  // namespace
}  // namespace content
