// Somebody who flies races by the same keys and the same mouse as a player. `5 call race canyon 2` starts a level and
// flies it, `5 call race all canyon` flies all of that race; the log says how long he took. Limits of time follow from
// that, see Courses.cpp. `5 call race enter canyon` brings the hero into the ring where it begins, `before` in front of
// it.
#include "content/city/Buildings.h"
#include "content/city/CityPlan.h"
#include "content/players/Hands.h"
#include "content/races/Courses.h"
#include "content/races/Gates.h"
#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "engine/input/Script.h"
#include "engine/platform/Watch.h"
#include "engine/render/Camera.h"
#include "engine/scene/Application.h"
#include "engine/scene/SceneObject.h"
#include "game/foundation/Controls.h"
#include "game/hero/VyrnController.h"
#include "game/races/TraversalChallengeManager.h"
#include "game/view/CamControl.h"

#include <algorithm>
#include <cmath>

namespace content {

using namespace engine;
using game::TraversalChallengeManager;

namespace {

class Racer : public Component {
public:
    // What a good player can do.
    content::Hands Hands;
    float LooksAhead = 0.5f;  ///< Seconds of his way.
    bool UsesTurbo = true;    ///< Who doesn't is careful and brakes before bends.

    void BeBeginner() {
        Hands.TurnsAtMost = {130, 80};
        Hands.Calm = 5;
        Hands.Late = 0.15f;
        UsesTurbo = false;
    }

private:
    void OnDisabled() override { Hands.Rest(); }
    void OnStarted() override {
        Watch::Add("race", this, [this] { return Json(_told); });
    }
    void OnFrame() override {
        const Ref<TraversalChallengeManager> races = TraversalChallengeManager::Instance();
        if (!races->isInChallenge) {
            if (_flies) Land();
            return;
        }
        _flies = true;
        const Ref<Transform> last = races->CheckpointAt(races->checkpointsReached - 1);
        const Ref<Transform> next = races->CheckpointAt(races->checkpointsReached);
        if (!next) return;
        NoticeGate(*races);
        Fly(last->Pose(), next->Pose(), races->CheckpointAt(races->checkpointsReached + 1));
    }

    /// Whoever makes a way wants to know where he got lost.
    void NoticeGate(const TraversalChallengeManager& races) {
        constexpr float Long = 5;  // seconds
        const int gate = races.checkpointsReached + 1;
        if (gate == _gate) return;
        const float took = races.elapsed - _since;
        if (gate > 1 && took > Long)
            Log::Info("race: ", races.ActiveChallenge->SaveID(), " ", races.CurrentlySelectedLevelInstance + 1,
                      ", gate ", _gate, ": ", took, " s");
        _gate = gate;
        _since = races.elapsed;
        _told = Concat("gate ", gate);
    }

    void Fly(const Pose& last, const Pose& next, const Ref<Transform>& after) {
        const game::VyrnController& hero = *game::VyrnController::Instance();
        const Vec3 here = hero.Object()->Position();
        const float speed = std::max(hero.Speed(), 20.f);
        const auto wayAt = [&](float metres) { return PointAhead(here, metres, last, next, after); };
        const Vec3 aim = wayAt(std::max(speed * LooksAhead, 14.f)), later = wayAt(speed * 1.6f);
        Hands.Turn(aim - here);
        const float bend = Angle(aim - here, later - aim);
        const float off = Angle(hero.Object()->Forward(), aim - here);
        const bool slowsDown = !UsesTurbo && bend > 40 && speed > 35;
        Hands.Hold(game::Controls::Boost, (off < 75 && !slowsDown) || speed < 25);  // after a wall he has to get going
        const bool hasEnergy = hero.state->Energy > (_turbo ? 8 : 60) && !hero.state->isEnergyDrained();
        _turbo = UsesTurbo && hasEnergy && bend < (_turbo ? 14 : 7) && off < 10;
        Hands.Hold(game::Controls::Turbo, _turbo);
    }

    /// On the way through the gates, so far ahead of the point that is nearest to him.
    static Vec3 PointAhead(Vec3 here, float metres, const Pose& last, const Pose& next, const Ref<Transform>& after) {
        int nearest = 0;
        const auto away = [&](int step) { return Distance(here, OnWay(last, next, float(step) / Steps)); };
        for (int i = 1; i <= Steps; ++i)
            if (away(i) < away(nearest)) nearest = i;
        const Vec3 at = Follow(last, next, nearest, metres);
        if (metres <= 0) return at;
        return after ? Follow(next, after->Pose(), 0, metres) : at + next.Rotation * Forward * metres;
    }

    /// Takes from `metres` what it has gone.
    static Vec3 Follow(const Pose& from, const Pose& to, int step, float& metres) {
        Vec3 at = OnWay(from, to, float(step) / Steps);
        while (metres > 0 && step < Steps) {
            const Vec3 further = OnWay(from, to, float(++step) / Steps);
            metres -= Distance(at, further);
            at = further;
        }
        return at;
    }

    void Land() {
        _flies = false;
        _gate = 0;
        const TraversalChallengeManager& races = *TraversalChallengeManager::Instance();
        Hands.Rest();
        _told = races.timeLeft > 0 ? "won" : "lost";
        Log::Info("race: ", races.ActiveChallenge->SaveID(), " ", races.CurrentlySelectedLevelInstance + 1, " ", _told,
                  " after ", races.elapsed, " of ", races.timeLimit, " s");
    }

    static constexpr int Steps = 40;  // of the way between two gates
    std::string _told = "none";
    bool _flies = false, _turbo = false;
    int _gate = 0;     // that he flies to
    float _since = 0;  // seconds of the race
};

void Race(std::string_view name, int level) {
    TraversalChallengeManager& races = *TraversalChallengeManager::Instance();
    races.Object()->GetOrAdd<Racer>();
    for (const Ref<game::TraversalChallenge>& race : races.AllChallenges()) {
        if (race->SaveID() != name) continue;
        for (const Ref<game::TraversalChallengeInstance>& each : race->Levels) each->isLocked = false;
        races.StartChallenge(race, level);
    }
}

/// Level by level, without a picture, and then the program ends. LEVELS="13,20" in the environment names some.
Routine RaceAll(std::string name, int levels) {
    Camera::Main()->Layers = 0;
    const Ref<TraversalChallengeManager> races = TraversalChallengeManager::Instance();
    const char* const some = std::getenv("LEVELS");
    const std::string chosen = some ? Concat(",", some, ",") : "";
    for (int level = 0; level < levels; ++level) {
        if (some && chosen.find(Concat(",", level + 1, ",")) == std::string::npos) continue;
        Race(name, level);
        co_await Until([races] { return races->isInChallenge; });
        co_await Until([races] { return !races->isInChallenge; });
        co_await Seconds(1);
    }
    Application::Quit();
}

bool IsIn(const CityPlan::Building& house, Vec3 place) {
    constexpr float Aside = 2;  // metres of room beside him, and a gate's above the roof
    const Vec3 at = house.Pose().ToLocal(place);
    return std::ranges::any_of(BuildingDesigns()[size_t(house.Design)].Outline(), [&](const BuildingDesign::Box& box) {
        return box.High.y > box.Low.y && at.y < box.High.y + GateRadius && at.x > box.Low.x - Aside &&
               at.x < box.High.x + Aside && at.z > box.Low.z - Aside && at.z < box.High.z + Aside;
    });
}

/// Names every house that stands in the way of a race, and where.
void Survey() {
    constexpr float Step = 1 / 60.f;
    for (const RaceCourse& course : RaceCourses())
        for (size_t level = 0; level < course.Levels.size(); ++level) {
            const std::vector<Pose> gates = course.Levels[level].Poses();
            for (size_t i = 1; i < gates.size(); ++i)
                for (const CityPlan::Building& house : CityPlan::Whole().Buildings)
                    for (float t = 0; t < 1; t += Step) {
                        const Vec3 at = OnWay(gates[i - 1], gates[i], t);
                        if (!IsIn(house, at)) continue;
                        Log::Info("survey: ", course.Name, " ", level + 1, ": a house before gate ", i, ", at ", at.x,
                                  " ", at.y, " ", at.z);
                        break;
                    }
        }
}

/// So many metres before the ring where it begins.
void Visit(const RaceCourse& course, float before) {
    game::VyrnController& hero = *game::VyrnController::Instance();
    const Quat turn = FromEuler(0, course.Turn, 0);
    hero.SetPositionForced(course.Entrance - turn * Forward * before);
    hero.SetRotationForced(turn);
    game::CamControl::Instance()->SuddenCenter();
}

/// Owns what is offered, as long as the program runs.
const struct Guide : Referable {
    Guide() {
        for (const RaceCourse& course : RaceCourses()) {
            const int levels = int(course.Levels.size());
            for (int i = 0; i < levels; ++i)
                Script::Offer(Concat("race ", course.Name, " ", i + 1), {this, [&course, i] { Race(course.Name, i); }});
            Script::Offer(Concat("race enter ", course.Name), {this, [&course] { Visit(course, 0); }});
            Script::Offer(Concat("race before ", course.Name), {this, [&course] { Visit(course, 22); }});
            Script::Offer(Concat("race all ", course.Name),
                          {this, [&course, levels] {
                               TraversalChallengeManager::Instance()->StartRoutine(RaceAll(course.Name, levels));
                           }});
        }
        Script::Offer("race survey", {this, [] { Survey(); }});
        const auto pilot = [] { return TraversalChallengeManager::Instance()->Object()->GetOrAdd<Racer>(); };
        Script::Offer("race pilot", {this, [pilot] { pilot(); }});
        Script::Offer("race beginner", {this, [pilot] { pilot()->BeBeginner(); }});
    }
} Offered;

}  // namespace
}  // namespace content
