// The game on a busy pavement: by day, in the rain, at night; its people from three metres, one after another; and all
// that can happen to them.
#include "content/city/CityScene.h"
#include "content/gallery/Gallery.h"
#include "content/people/Birds.h"
#include "content/scenes/game/GameScene.h"
#include "content/sky/Sky.h"
#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/platform/Watch.h"
#include "engine/render/Camera.h"
#include "game/hero/VyrnController.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/people/AIPedestrianController.h"
#include "game/people/BirdsFlock.h"
#include "game/people/NPCRagdoll.h"
#include "game/people/NPCUtils.h"
#include "game/population/CityAliveManager.h"
#include "game/view/CamControl.h"

#include <cmath>

namespace content {
namespace {

using engine::Ref, engine::Routine;

constexpr Vec3 Pavement{440.6f, 0, 406};  ///< Beside a crossing of two avenues.

/// Where everybody is, as the hero sees it: metres to his right and ahead.
class Census : public engine::Component {
    // Registers a value named "street" that is worked out anew whenever it is asked for. The
    // lambda captures nothing and looks up the hero and the people each time, so it holds on to
    // nobody.
    void OnStarted() override {
        engine::Watch::Add("street", this, [] {
            std::string places;
            const SceneObject& hero = *engine::Scene::First<game::VyrnController>()->Object();
            for (const Ref<SceneObject>& one : game::CityAliveManager::Instance()->PedestrianSpawner.SpawnedNPCs())
                if (one) {
                    // In the hero's own axes, rounded to whole metres: somebody 3.4 to his right
                    // and 7.6 ahead adds "3,8 " to the text, somebody behind him has a negative
                    // second number.
                    const Vec3 at = hero.ToLocal(one->Position());
                    places += engine::Concat(int(std::lround(at.x)), ",", int(std::lround(at.z)), " ");
                }
            return places;
        });
    }
};

// The order matters: the camera is given the hero, so he is made first, and the people come only
// once the city has been awaited. Census goes last, when there is a hero to measure from.
Routine BuildStreet(float hour, bool rains) {
    AddSession();
    const auto sky = AddSky(hour);
    sky->Rain = rains;
    sky->RainWeight = rains;
    AddCamera(AddHero(Pavement));
    co_await AddCity();
    co_await AddPopulation();
    AddAmbience();
    AddPlayArea();
    AddHud();
    engine::NewObject("census")->Add<Census>();
}
Routine BuildNoon() { return BuildStreet(12, false); }
Routine BuildRain() { return BuildStreet(11, true); }
// Hours are decimal: 21.5 is half past nine in the evening.
Routine BuildNight() { return BuildStreet(21.5f, false); }

/// Somebody in the street, seen from a few metres.
void Show(const Ref<SceneObject>& whom, Vec3 eye, float fieldOfView) {
    const Ref<engine::Camera> camera = engine::Camera::Main();
    camera->Object()->SetPosition(eye);
    // Aims 0.9 above the position, so the body and not the ground at its feet is in the middle of
    // the picture.
    camera->Object()->LookAt(whom->Position() + Vec3(0, 0.9f, 0));
    camera->FieldOfView = fieldOfView;
}

/// Stands before somebody for two seconds, then before the next one.
class Visitor : public engine::Component {
    void OnLateFrame() override {
        constexpr double Stays = 2;
        const auto city = game::CityAliveManager::Instance();
        const auto people = city->PedestrianSpawner.SpawnedNPCs();
        if (people.empty()) return;
        // A new person is picked when there is none or when the two seconds are over; otherwise
        // the camera just keeps following the present one.
        if (!_whom || engine::Time::Now() > _until) {
            // The list can change its length between two visits, so the running number is wrapped
            // by the present size: number 7 among five people gives index 2.
            _whom = people[size_t(_next++) % people.size()];
            _until = engine::Time::Now() + Stays;
            // Alternates between 1 and -1, so that people are seen from the left and the right in
            // turn.
            _side = -_side;
        }
        // The offset is turned with the person, so the camera stays before the face even when they
        // turn: 1.2 to the side and 3.2 ahead is about 3.4 metres away. The chosen entry can be
        // empty, hence the check.
        if (_whom) Show(_whom, _whom->Position() + _whom->Rotation() * Vec3(1.2f * _side, 1.5f, 3.2f), 46);
    }

    Ref<SceneObject> _whom;
    double _until = 0;
    int _next = 0;
    float _side = 1;
};

using Person = game::AIPedestrianController;
using Reaction = game::PedestrianReaction;
using game::LaserType;

Vec3 At(const Person& person, float height) { return person.Object()->Position() + Vec3(0, height, 0); }

// The body is taken by value so that the Ref lives in the coroutine through the wait, and it is
// tested afterwards because the ragdoll may be gone by then.
Routine Break(Ref<game::NPCRagdoll> body) {
    co_await engine::Seconds(1.8);
    if (body) game::NPCUtils::RagdollLetLose(body->Hips, body->Object()->Position(), 2, 200);
}
// Takes the last ragdoll in the scene for the one just made. It must therefore be called straight
// after something has created a ragdoll; with none in the scene, back() would be undefined. The
// routine runs on the hero, not on the person who was hit.
void BreakSoon() {
    game::VyrnController::Instance()->StartRoutine(Break(engine::Scene::All<game::NPCRagdoll>().back()));
}

// The source of the blast is fixed once, twelve metres ahead of the person at a height of one, and
// does not move along as they are driven off.
Routine Blow(Ref<Person> person) {
    const Vec3 from = At(*person, 1) + person->Object()->Forward() * 12.f;
    // The wait for the next frame stands in the loop's step, so the Ref is tested again after each
    // wait and before the next push.
    for (; person; co_await engine::NextFrame()) person->BlowImpact(from);
}

/// What can happen to somebody, by name.
struct Event {
    const char* Name;
    // A plain function pointer, so the lambdas in the table can't capture; what they need comes
    // through the person or is looked up.
    void (*Do)(Person& person);
};
// Fate goes through the entries in this order and starts over after the last: 22 entries of three
// seconds make a round of 66 seconds. Where an entry has two calls, the comma runs them left to
// right, and that order counts: the shield is set before the hit, the ragdoll made before
// BreakSoon looks for it.
constexpr Event Events[] =
    {
        {"stares", [](Person& p) { p.ForceStartReaction(Reaction::Stare, 0); }},
        {"takes a picture", [](Person& p) { p.DestroyProp(), p.ForceStartReaction(Reaction::Photo, 0); }},
        {"cheers", [](Person& p) { p.ForceStartReaction(Reaction::Cheer, 0); }},
        {"boos", [](Person& p) { p.ForceStartReaction(Reaction::Boo, 0); }},
        {"throws", [](Person& p) { p.DestroyProp(), p.ForceStartReaction(Reaction::Throw, 0); }},
        {"is scared", [](Person& p) { p.ForceStartReaction(Reaction::Scared, 0); }},
        {"is startled", [](Person& p) { p.Scare(); }},
        {"is bumped", [](Person& p) { p.DoBumpReaction(At(p, 0) + p.Object()->Forward(), true); }},
        {"is bumped hard", [](Person& p) { p.DoBumpReaction(At(p, 0) + p.Object()->Right(), false); }},
        {"flees", [](Person& p) { p.FleeScare(); }},
        {"holds out", [](Person& p) { p.SetShield(4), p.TargetCombat->OnHit(50); }},
        {"is struck", [](Person& p) { p.TargetCombat->OnHit(50); }},
        {"is thrown", [](Person& p) { p.CreateRagdoll(true); }},
        {"loses his head", [](Person& p) { p.LaserImpact(At(p, 1.7f), LaserType::Normal); }},
        {"loses his legs", [](Person& p) { p.LaserImpact(At(p, 0.4f), LaserType::Normal); }},
        {"freezes and breaks", [](Person& p) { p.LaserImpact(At(p, 1), LaserType::Freeze), BreakSoon(); }},
        {"falls and bursts", [](Person& p) { p.CreateRagdoll(true), BreakSoon(); }},
        {"is blown away", [](Person& p) { game::VyrnController::Instance()->StartRoutine(Blow(&p)); }},
        {"is pinned down", [](Person& p) { p.SetCustomState(true), p.PlayInOverrideLayer("Stuck", 0, 0); }},
        {"is dragged",
         [](Person& p) {
    p.Add_BackBlood(0.8f), p.Object()->Rotate({0, 180, 0});
         }},
        {"burns", [](Person& p) { game::NPCUtils::CreateRagdoll(&p, true)->BodyFire(); }},
        {"falls",
         [](Person& p) {
    // Lifted nine metres first, so that there is a height to fall from.
    p.Object()->Translate({0, 9, 0}), p.FallState(true);
         }},
                };

/// Does all of it in turn, three seconds each.
class Fate : public engine::Component {
    void OnLateFrame() override {
        constexpr double Lasts = 3;
        // The first two seconds are left empty. After that the slot is the whole part of the time
        // divided by three: 7.4 seconds give slot 2.
        const double now = engine::Time::Now() - 2;
        if (now < 0) return;
        // When nobody suitable is near, Begin leaves _which alone, so it is tried again in the
        // next frame. If a whole slot passes that way, its event is left out.
        if (int(now / Lasts) != _which && !Begin(int(now / Lasts))) return;
        // The last known place is kept, so the camera goes on looking there when the person has
        // been removed.
        if (_whom) _place = _whom->Position();
        const Ref<engine::Camera> camera = engine::Camera::Main();
        // The eye stays where Begin put it; only the direction follows, so somebody who is thrown
        // or flees moves away from the viewer.
        camera->Object()->SetPosition(_eye);
        camera->Object()->LookAt(_place + Vec3(0, 0.7f, 0));
        camera->FieldOfView = 50;
    }
    // Finds somebody within 60 metres of the hero, does the event to them and returns true. The
    // state is changed only once a person has been found.
    bool Begin(int which) {
        const auto people = game::CityAliveManager::Instance()->PedestrianSpawner.GetSpawnsInsideRadius<Person>(
            engine::Scene::First<game::VyrnController>()->Object()->Position(), 60);
        for (const Ref<Person>& person : people) {
            // Only people who are walking undisturbed will do, and not the same one twice running,
            // so that one event doesn't show the traces of the one before.
            if (person->state != game::PedestrianState::Locomotion || !person->Animator || person == _last) continue;
            _which = which;
            _last = person;
            _whom = person->Object();
            _eye = person->Object()->Position() + person->Object()->Rotation() * Vec3(1.8f, 1.7f, 4.2f);
            // The slot number grows without end and is wrapped by the table's size: slot 22 is
            // "stares" again.
            const Event& event = Events[size_t(which) % std::size(Events)];
            engine::Log::Info("somebody ", event.Name);
            event.Do(*person);
            return true;
        }
        return false;
    }

    // No slot has this number, so slot 0 counts as new.
    int _which = -1;
    Ref<Person> _last;
    Ref<SceneObject> _whom;
    Vec3 _eye{0}, _place{0};
};

// Waits for the whole street first, so the visitor is added after the population.
Routine BuildVisit() {
    co_await BuildNoon();
    engine::NewObject("visitor")->Add<Visitor>();
}
Routine BuildFates() {
    co_await BuildNoon();
    engine::NewObject("fate")->Add<Fate>();
}

/// Pigeons on the pavement before the hero, and some on their way.
Routine BuildBirds() {
    co_await BuildNoon();
    for (const Vec3& place : {Vec3(0, 0, 13), Vec3(3, 6, 22)}) {
        const auto flock =
            Instantiate(FlockOf(Bird::Pigeon), {Pavement + place, engine::NoRotation})->Get<game::BirdsFlock>();
        // The height of the place decides: the flock at 0 is on the ground, the one at 6 is
        // flying.
        flock->FlockType = place.y > 0 ? game::FlockType::Flying : game::FlockType::Ground;
        flock->CreateOnStart = true;
    }
}

const GalleryScene Noon{"Street", BuildNoon}, Rain{"StreetRain", BuildRain}, Night{"StreetNight", BuildNight},
    Visit{"Passersby", BuildVisit}, Fates{"Fates", BuildFates}, Flocks{"Birds", BuildBirds};

}  // namespace
}  // namespace content
