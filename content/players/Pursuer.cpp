// For scripts: `5 call chase helicopter` begins a chase and leaves it to the player; `5 call pursue` flies by the same
// keys and the same mouse as he does, `5 call pursue badly` like somebody who holds a controller for the first time. In
// the story they follow whoever flees there.
// `6 call skip to square` takes both to a place on his way. `1 call chase ways` names every wall that somebody who
// flees would touch.
#include "content/chases/Chases.h"
#include "content/chases/Freight.h"
#include "content/chases/Pilot.h"
#include "content/players/Hands.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "engine/input/Script.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/platform/Watch.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "engine/timeline/Director.h"
#include "game/destruction/PropDestruction.h"
#include "game/foundation/Controls.h"
#include "game/foundation/tables/Layers.h"
#include "game/hero/VyrnController.h"
#include "game/session/GameManager.h"
#include "game/view/CamControl.h"

#include <algorithm>
#include <deque>
#include <ranges>

namespace content {

using namespace engine;

namespace {

/// How well somebody plays.
struct Manner {
    Vec2 TurnsAtMost;  ///< As his `Hands` have it, like the next three.
    float Calm, Late, Shakes;
    bool UsesTurbo, Shoots = false;
};
// With None the limit of turning is 0, so the view never moves by his hand, yet Boost is still
// held while the target is within 45 degrees of it.
constexpr Manner Good{{190, 105}, 7, 0.2f, 0, true}, Armed{{120, 80}, 5, 0.25f, 1, false, true},
    Bad{{95, 60}, 3.2f, 0.4f, 5, false}, None{{0, 0}, 0, 0, 0, false};

// Flies after whoever flees and keeps a tally of the distance. Each frame he notes where the other
// one is, picks a point to fly to, turns towards it and then decides about the keys by how far off
// the view still is. When the quest ends, Tell logs the tally and disables him, and OnDisabled
// releases the keys.
class Pursuer : public Component {
public:
    // Both have to be set before OnStarted, which copies the manner to the hands and uses the
    // quest without a test.
    Chase Now;
    Manner Plays = Good;

private:
    void OnStarted() override {
        _hands.TurnsAtMost = Plays.TurnsAtMost;
        _hands.Calm = Plays.Calm, _hands.Late = Plays.Late, _hands.Shakes = Plays.Shakes;
        Now.Quest->OnQuestEnd.Add(this, &Pursuer::Tell);
        const auto show = [this](const char* name, auto read) {
            // The test comes before each reading, because the quest can be gone while the watch
            // still asks; it then shows an empty value.
            Watch::Add(name, this, [this, read] { return Now.Quest ? Json(read()) : Json(); });
        };
        show("distance", [this] { return Now.Quest->RemainingDistance; });
        show("flees", [this] { return Now.Quest->Timeline->Speed; });
        show("at", [this] { return Where(); });
    }

    void OnFrame() override {
        if (!Now.Quest) return SetEnabled(false);  // the story has put it away
        const float distance = Now.Quest->RemainingDistance;
        _seconds += Time::Delta();
        // Weighted by time, so that divided by the seconds it gives a mean that doesn't depend on
        // the frame rate.
        _sum += distance * Time::Delta();
        _farthest = std::max(_farthest, distance);
        // The first 8 seconds are left out, so that the gap at the start can't pass for the
        // nearest. A chase that ends sooner reports the initial 1000.
        _nearest = _seconds > 8 ? std::min(_nearest, distance) : _nearest;
        _away += distance > Now.Quest->TimeOutDistance ? Time::Delta() : 0;

        // Has to come before WhereToFly, which takes the last place of the trail and needs at
        // least one there.
        SeeHim();
        const Vec3 here = Hero().Object()->Position(), eye = Camera::Main()->Object()->Position();
        // Turn aligns the camera's forward direction. Who shoots therefore measures from the
        // camera, so that the target comes to the middle of the view; who only flies measures from
        // the hero.
        const Vec3 way = WhereToFly() - (Plays.Shoots ? eye : here);
        _hands.Turn(way);
        if (Plays.Shoots) _hands.Hold(game::Controls::Laser, distance < 45 && Hero().state->Energy > 8);
        const float off = Angle(Camera::Main()->Object()->Forward(), way);
        // While he looks too far aside he lets go, since speed would carry him away from the
        // target. Who has no turbo waits for a better aim.
        _hands.Hold(game::Controls::Boost, off < (Plays.UsesTurbo ? 80 : 45));
        // Turbo begins above 60 energy and goes on down to 8. With a single limit it would switch
        // on and off around that value.
        const bool hasEnergy = Hero().state->Energy > (_turbo ? 8 : 60) && !Hero().state->isEnergyDrained();
        const bool wantsToKnock = Now.Quest->Root->Get<Pilot>() && distance < 50;
        // Between 50 and 70 metres Boost has to do. Closer than 50 turbo returns only if the one
        // who flees has a Pilot.
        _turbo = Plays.UsesTurbo && hasEnergy && off < 10 && (distance > 70 || wantsToKnock);
        _hands.Hold(game::Controls::Turbo, _turbo);
    }

    std::string Where() const {
        // A chase of the story comes without a Way, so there is no place to name.
        return Now.Way ? std::string(Now.Way->Before(Now.Quest->Timeline->Time())) : "in the story";
    }

    void SeeHim() {
        constexpr size_t Remembers = 120;  // places
        constexpr float Apart = 5;         // metres
        const Vec3 him = Now.Quest->Root->Position() + Now.Quest->markerOffset;
        // The newest place is replaced until it is 5 metres from the one before it. After 0 and 3
        // metres, 4 takes the place of 3; 6 is then added and 4 stays. So hovering doesn't push
        // the useful part of the trail out.
        if (_trail.size() > 1 && Distance(_trail[_trail.size() - 2], him) < Apart) _trail.pop_back();
        _trail.push_back(him);
        if (_trail.size() > Remembers) _trail.pop_front();
    }

    /// Straight at him while he is in sight; else along the trail that he leaves.
    Vec3 WhereToFly() const {
        const Vec3 here = Hero().Object()->Position(), target = _trail.back();
        constexpr LayerMask walls = 1u << game::Layers::Building | 1u << game::Layers::Ground;
        const Vec3 way = target - here;
        // Stops 6 metres short, so that a wall close to the target doesn't hide it.
        if (!Physics::CastSphere(here, 1.5f, way, glm::length(way) - 6, walls, Triggers::Ignored)) return target;
        // Newest first, to cut off as much of the trail as he can. Unlike the target, a place must
        // be free all the way, because he is going to fly right to it.
        for (const Vec3& place : std::views::reverse(_trail)) {
            const Vec3 there = place - here;
            if (glm::length(there) > 12 &&
                !Physics::CastSphere(here, 1.5f, there, glm::length(there), walls, Triggers::Ignored))
                return place;
        }
        // Nothing is free, so he tries the direct way rather than stop.
        return target;
    }

    void Tell(game::QuestResult result) {
        // Indexed by the result, so the order has to follow that of QuestResult.
        constexpr const char* names[] = {"caught up", "lost him", "aborted"};
        Log::Info("chase: ", Now.Name, " ", names[int(result)], " after ", _seconds, " s at ", Where(), ", distance ",
                  _sum / _seconds, " m, ", _nearest, " to ", _farthest, ", too far for ", _away, " s");
        SetEnabled(false);
    }
    void OnDisabled() override { _hands.Rest(); }

    static game::VyrnController& Hero() { return *game::VyrnController::Instance(); }

    Hands _hands;
    std::deque<Vec3> _trail;  // where he was who flees, the newest last
    // The nearest starts high and the farthest at 0, so that the first distance that counts
    // replaces them.
    float _seconds = 0, _sum = 0, _nearest = 1000, _farthest = 0, _away = 0;
    bool _turbo = false;
};

/// What would be touched, once for each stretch of the way.
void CheckWay(const Chase& chase) {
    constexpr double Step = 0.04;  // seconds
    // Everything counts as a wall except the layers of the hero and of people.
    constexpr LayerMask walls = ~(1u << game::Layers::Hero | 1u << game::Layers::Npc);
    // The box needn't lie evenly around the pose: from -6 to 2 along one axis, its middle is at -2
    // and its half size 4.
    const Vec3 middle = (chase.Low + chase.High) / 2.f, half = (chase.High - chase.Low) / 2.f;
    std::vector<Ref<Collider>> touched;
    std::string_view told;
    int faults = 0;
    for (double time = 0; time < chase.Way->Seconds(); time += Step) {
        const Pose pose = chase.Way->At(time);
        Physics::OverlapBox(touched, pose.ToWorld(middle), half, pose.Rotation, walls, Triggers::Ignored);
        // A stretch is named by the last place passed. Later touches on the same stretch are
        // skipped, so the count at the end is one of stretches, not of touches.
        if (touched.empty() || chase.Way->Before(time) == told) continue;
        told = chase.Way->Before(time);
        ++faults;
        Log::Error("chase: ", chase.Name, " touches ", touched.front()->Object()->Name, " after ", told, " at ",
                   pose.Position.x, " ", pose.Position.y, " ", pose.Position.z);
    }
    Log::Info("chase: ", chase.Name, " flees for ", chase.Way->Seconds(), " s, ", faults, " walls");
}

// The chase that a script began last. Skip works on it, and Flees prefers it to the story's.
Chase Running;

/// Takes both of them there.
void Skip(std::string_view place) {
    constexpr double Before = 1, Behind = 0.5;  // seconds
    const double time = Running.Way->Passes(place) - Before;
    // For a place that he passes at 20 seconds, the one who flees is set to 19 and the hero to
    // where that one was at 18.5. So the hero starts half a second behind, on a stretch that was
    // just flown.
    const Pose last = Running.Way->At(time - Behind);
    game::VyrnController& hero = *game::VyrnController::Instance();
    Running.Quest->Timeline->SetTime(time);
    hero.SetPositionForced(last.Position + Running.Quest->markerOffset);
    // Facing along the way at that moment keeps the other one ahead of him. The camera is centred
    // afterwards, because it has to follow the new rotation.
    hero.SetRotationForced(LookRotation(Running.Way->Velocity(time - Behind)));
    game::CamControl::Instance()->SuddenCenter();
}

void Begin(Chase (*add)()) {
    Running = add();
    game::VyrnController& hero = *game::VyrnController::Instance();
    game::GameManager::SetTimeOfDayAuto(false);
    hero.SetPositionForced(Running.Start.Position);
    hero.SetRotationForced(Running.Start.Rotation);
    game::CamControl::Instance()->SuddenCenter();
    // Comes after the hero and the camera are placed, so that the running quest doesn't measure
    // from where he was before.
    Running.Quest->Object()->SetActive(true);
    for (const std::string_view place : Running.Way->Places())
        Script::Offer(Concat("skip to ", place), {&*Running.Quest, [place] { Skip(place); }});
}

/// Tells when it is broken.
Chase AddTarget() {
    Ref<game::PropDestruction> body;
    // Fills `body` through the reference, so it can only be used after this call.
    const Chase chase = AddSecondHelicopter(body);
    body->onDestroy.Add(&*chase.Quest, [quest = chase.Quest](Vec3 where, Quat) {
        Log::Info("chase: brought it down at ", where.x, " ", where.y, " ", where.z);
        Watch::Add("it", &*quest, [] { return Json("broken"); });
    });
    return chase;
}

/// The one that a script has begun, or else the story's.
Chase Flees() {
    if (Running.Quest) return Running;
    // The story's chase has neither a way nor a box here. Pursuing it works, but whatever needs
    // the Way must test for null first.
    for (const auto& quest : Scene::All<game::ChaseQuest>())
        if (quest->IsRunning()) return {.Name = "the story's", .Way = nullptr, .Quest = quest};
    return {};
}

void Pursue(const Manner& manner) {
    const Chase chase = Flees();
    if (!chase.Quest) return Log::Error("nobody flees");
    const auto pursuer = NewObject("pursuer")->Add<Pursuer>();
    // Follows directly on Add, as OnStarted relies on both values.
    pursuer->Now = chase;
    pursuer->Plays = manner;
}

const struct Guide : Referable {
    Guide() {
        const auto offer = [this](const char* name, auto call) { Script::Offer(name, {this, call}); };
        offer("chase helicopter", [] { Begin(AddHelicopterChase); });
        offer("chase boat", [] { Begin(AddBoatChase); });
        offer("chase second helicopter", [] { Begin(AddTarget); });
        offer("pursue", [] { Pursue(Good); });
        offer("pursue armed", [] { Pursue(Armed); });
        offer("pursue badly", [] { Pursue(Bad); });
        offer("pursue without hands", [] { Pursue(None); });
        offer("freight", [] {  // flies at him
            const SceneObject& hero = *game::VyrnController::Instance()->Object();
            // Starts 22 metres ahead and comes at him with 18 metres a second, so it needs about
            // 1.2 seconds if he stands still.
            ThrowFreight({hero.ToWorld({0, 1, 22}), hero.Rotation()}, hero.Forward() * -18.f + Up * 2.f);
        });
        offer("look away", [] { Camera::Main()->Layers = 0; });  // only the outcome counts, and comes sooner
        offer("chase ways", [] {
            CheckWay(AddHelicopterChase());
            CheckWay(AddTarget());
            const Chase boat = AddBoatChase();
            CheckWay(boat);
            // CheckWay reads just the name, the way and the box, so this one does without a quest
            // and borrows the size of the boat.
            CheckWay({.Name = "home", .Way = &MirasWayHome(), .Low = boat.Low, .High = boat.High});
        });
    }
} Offered;

}  // namespace
}  // namespace content
