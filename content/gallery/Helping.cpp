// For scripts: incidents, and somebody who sees to them like a player, with the same keys and the same camera.
// `2 call burning house`, `2 call falling plane`, `3 call help`. `9 call little time` leaves little of it, and who was
// told `9 call leave it` only looks on.
#include "engine/input/Input.h"
#include "engine/input/Script.h"
#include "engine/physics/Physics.h"
#include "engine/platform/Watch.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "game/city/WorldManager.h"
#include "game/destruction/SingleBuilding.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/hero/VyrnController.h"
#include "game/people/GenericPedestrian.h"
#include "game/quests/BuidlingFireInstance.h"
#include "game/quests/BuildingFireQuest.h"
#include "game/quests/PlaneFallQuest.h"
#include "game/quests/SideQuestManager.h"
#include "game/traffic/AirWheeler.h"
#include "game/view/CamControl.h"

#include <cmath>

namespace content {
namespace {

using namespace engine;
using State = game::PlaneFallQuest::State;

// The inputs that Helper feeds. Rest lets go of each of them, so a new one has to be added there
// too.
constexpr const char *Boost = "Boost", *Turbo = "Turbo", *Hover = "Hover", *Breath = "Laser", *Lift = "Lift";

// Plays an incident through fed inputs and the camera's angles, without moving the hero itself.
// Each frame it looks up the active quest afresh and hands over to PutOut or Save, or to Land when
// there is none; FlyTo and LookAt do the steering for both.
class Helper : public Component {
public:
    /// He stays where he is and looks on.
    void GiveUp() {
        // Lets go of the keys first: once disabled, OnFrame no longer runs to do it.
        Rest();
        SetEnabled(false);
    }
    static Ref<game::QuestInstance> Quest() {
        const auto manager = game::SideQuestManager::Instance();
        return manager ? manager->CurrentActiveQuest : nullptr;
    }

private:
    game::VyrnController& Hero() const { return *game::VyrnController::Instance(); }
    Vec3 Here() const { return Hero().Object()->Position(); }

    void OnFrame() override {
        const Ref<game::QuestInstance> quest = Quest();
        if (!quest) return Land();
        // Remembers that there has been a quest, so that Land brings him down only after work and
        // leaves him alone before it.
        _worked = true;
        if (!quest->IsRunning() || game::VyrnState::Instance()->cutsceneMode) return;
        if (const auto fire = quest->Object()->Get<game::BuildingFireQuest>()) return PutOut(*fire);
        if (const auto fall = quest->Object()->Get<game::PlaneFallQuest>()) return Save(*fall);
    }

    void Rest() {
        for (const char* input : {Boost, Turbo, Hover, Breath, Lift}) InputFeed::Set(Name(input), 0);
    }
    // Lets go of everything, then holds Hover again while he is still up. Rest has to come first,
    // or it would clear Hover too.
    void Land() {
        const game::VyrnState& hero = *game::VyrnState::Instance();
        Rest();
        if (_worked && !hero.isGrounded && hero.state != game::VyrnState::State::Locomotion)
            InputFeed::Set(Name(Hover), 1);
    }
    // Down for 4 frames out of 12, so the game sees one fresh press after another instead of a
    // single long one.
    void Tap(const char* input) { InputFeed::Set(Name(input), Time::Frame() % 12 < 4 ? 1.f : 0.f); }

    void LookAt(Vec3 place) {
        // Taken from the camera and not from the hero, since it is the camera that gets turned.
        const Vec3 way = place - Camera::Main()->Object()->Position();
        const float yaw = Degrees(std::atan2(way.x, way.z));
        // Looking up is negative: a place 10 m away and 10 m higher gives -45 degrees, which the
        // clamp below limits to -35.
        const float pitch = -Degrees(std::atan2(way.y, std::hypot(way.x, way.z)));
        // Turns at a limited speed as a player would; half a turn takes 180 / 240 = 0.75 seconds.
        _yaw = MoveTowardsAngle(_yaw, yaw, 240 * Time::Delta());
        _pitch = MoveTowardsAngle(_pitch, std::clamp(pitch, -35.f, 40.f), 160 * Time::Delta());
        game::CamControl::Instance()->SetYawPitch(_yaw, _pitch, false);
    }

    /// True when he is there.
    bool FlyTo(Vec3 place, float near) {
        const float away = Distance(place, Here());
        const bool isUp = game::VyrnState::Instance()->state != game::VyrnState::State::Locomotion;
        // On foot he first has to get up: he taps Hover and isn't "there" yet, however close the
        // place is.
        if (!isUp) {
            Tap(Hover);
            return false;
        }
        InputFeed::Set(Name(Hover), 0);
        const bool isThere = away < near;
        InputFeed::Set(Name(Boost), isThere ? 0.f : 1.f);
        InputFeed::Set(Name(Turbo), away > 220 ? 1.f : 0.f);
        constexpr float Clear = 45, Ahead = 130;  // metres
        const Vec3 way = place - Here();
        // The ray leaves out the last stretch of length near, so what stands at the goal itself
        // doesn't count as a wall in the way.
        const Hit wall = Physics::CastRay(Here(), way, std::min(away - near, Ahead), game::GlobalAssets::GroundMask);
        // With a wall ahead he looks at a point 45 m on and 45 m up, and so climbs over it. Once
        // there the camera is left alone, free for the caller to aim.
        if (!isThere) LookAt(wall ? Here() + Normalised(Vec3(way.x, 0, way.z)) * Clear + Up * Clear : place);
        return isThere;
    }

    // Goes to the nearest fire still burning, stops in front of it and breathes at it. The choice
    // is made anew each frame, so when one fire is out the next follows by itself.
    void PutOut(game::BuildingFireQuest& quest) {
        constexpr float Before = 19, Near = 15, Level = 9;  // metres
        Ref<game::BuidlingFireInstance> next;
        for (const auto& fire : Scene::All<game::BuidlingFireInstance>())
            if (!fire->IsOut() && (!next || Cost(*fire) < Cost(*next))) next = fire;
        if (!next) return;
        const Vec3 place = next->Object()->Position() + next->Object()->Forward();
        const bool isLevel = std::abs(place.y - Here().y) < Level;
        // Nineteen metres out from a point that is already one metre before the fire.
        const Vec3 wanted = place + next->Object()->Forward() * Before;
        // At the wrong height he must come within 9 m of the spot, which makes him climb or sink.
        // Once he breathes, 22.5 m will do instead of 15, so a little drift doesn't break it off.
        const float near = !isLevel ? Level : _breathes ? 1.5f * Near : Near;
        // FlyTo may have reached just a corner on the way round, so the distance to the wanted
        // spot is checked as well.
        const bool isNear = FlyTo(GoRound(*quest.Building, wanted), near) && Distance(wanted, Here()) < 1.5f * Near;
        const float energy = game::VyrnState::Instance()->Energy;
        // Starts above 30 and goes on down to 2. With an energy of 20 he keeps breathing if he
        // already is, but doesn't begin; a single limit would make him stutter.
        _breathes = isNear && energy > (_breathes ? 2 : 30);
        InputFeed::Set(Name(Breath), _breathes ? 1.f : 0.f);
        if (isNear) LookAt(place);
    }
    /// The next corner of a way round the house, if he is on its other side.
    Vec3 GoRound(const game::SingleBuilding& house, Vec3 wanted) const {
        constexpr float Aside = 24, Turn = 50;  // metres, degrees
        const Vec3 middle = house.Object()->Position(), here = Here() - middle, there = wanted - middle;
        const float from = Degrees(std::atan2(here.x, here.z)), to = Degrees(std::atan2(there.x, there.z));
        // If he is at 0 degrees and the spot at 120, the corner lies at 50. It is worked out again
        // each frame and so moves on ahead of him until 50 degrees or less are left.
        const float next = MoveTowardsAngle(from, to, Turn);
        // The remainder takes the short way round: from 170 to -170 is 20 degrees, not 340. Far
        // from the house he needs no detour either.
        if (std::abs(std::remainder(to - from, 360.f)) <= Turn || std::hypot(here.x, here.z) > 140) return wanted;
        const Vec3 half = house.localBounds.Extents;
        const Vec3 out(std::sin(Radians(next)), 0, std::cos(Radians(next)));
        // Half the diagonal plus 24 m clears the house's corners in whatever direction he passes,
        // and the height is already that of the goal.
        return Vec3(middle.x, wanted.y, middle.z) + out * (std::hypot(half.x, half.z) + Aside);
    }
    float Cost(const game::BuidlingFireInstance& fire) const { return Distance(fire.Object()->Position(), Here()); }

    void Save(game::PlaneFallQuest& quest) {
        constexpr float Speed = 62, Falls = 12;  // m/s
        if (quest.currentState == State::CatchToPlane) {
            FlyTo(quest.biPlane->Object()->Position(), 5);
        } else if (quest.currentState == State::Falling) {
            const Vec3 body = quest.FallingNPC->Object()->Position() + Up;
            // The time he needs to reach the falling body, at most 6 seconds. From 186 m that is 3
            // seconds, so he aims 3 * 12 = 36 m below it, where it will be by then.
            const float takes = std::min(Distance(body, Here()) / Speed, 6.f);
            FlyTo(body - Up * (Falls * takes), 0.5f);
            // Comes after FlyTo, which may have set Turbo: the point it aims at lies lower and can
            // be more than 220 m away when the body is not.
            if (Distance(body, Here()) < 220) InputFeed::Set(Name(Turbo), 0);
        } else {
            BringHome();
        }
    }

    void BringHome() {
        constexpr float Deck = 88, Above = 14;
        const Vec3 deck = game::WorldManager::HospitalPoint()->Position() + Up * Deck;
        const Vec3 way = deck - Here();
        // First to a point above the deck. FlyTo stops within 8 m, well inside these 11, so the
        // descent is sure to take over.
        if (std::hypot(way.x, way.z) > 11) {
            FlyTo(deck + Up * Above, 8);
            return;
        }
        InputFeed::Set(Name(Boost), 0);
        InputFeed::Set(Name(Turbo), 0);
        const game::VyrnState& hero = *game::VyrnState::Instance();
        const bool falls = hero.state == game::VyrnState::State::Locomotion;
        // Standing on the deck, he taps Lift.
        if (hero.isGrounded) return Tap(Lift);
        InputFeed::Set(Name(Hover), falls ? 0.f : 1.f);
    }

    float _yaw = 0, _pitch = 0;
    bool _breathes = false, _worked = false;
};

void Begin(game::SideQuestType kind) {
    const auto manager = game::SideQuestManager::Instance();
    // Ends a running quest first, so that the new one can take its place.
    manager->AbortQuest();
    manager->StartQuest(kind);
}

// Its one object offers the commands as the program starts; they do nothing until a script calls
// them.
const struct Guide : Referable {
    Guide() {
        const auto offer = [this](const char* name, auto call) { Script::Offer(name, {this, call}); };
        offer("burning house", [this] { Begin(game::SideQuestType::BuildingFire), Show(); });
        offer("falling plane", [this] { Begin(game::SideQuestType::PlaneFall), Show(); });
        offer("help", [] { NewObject("helper")->Add<Helper>(); });
        offer("leave it", [] {
            for (const Ref<Helper>& helper : Scene::All<Helper>()) helper->GiveUp();
        });
        offer("stand off", [] {
            // Puts him at once 95 m out from the house on the side the first fire faces, 12 m up
            // and looking back at it. Without a fire he stands off along Forward.
            constexpr float Away = 95, Above = 12;  // metres
            const auto quest = Helper::Quest() ? Helper::Quest()->Object()->Get<game::BuildingFireQuest>() : nullptr;
            if (!quest) return;
            const auto fires = Scene::All<game::BuidlingFireInstance>();
            const Vec3 out = fires.empty() ? Forward : fires.front()->Object()->Forward();
            game::VyrnController& hero = *game::VyrnController::Instance();
            hero.SetPositionForced(quest->Object()->Position() + out * Away + Up * Above);
            hero.SetRotationForced(LookRotation(-out));
            // He has been put in midair, so whatever state he was in before no longer fits.
            game::VyrnState::Instance()->state = game::VyrnState::State::Hover;
            game::CamControl::Instance()->SuddenCenter();
        });
        offer("little time", [] {
            constexpr float Little = 25;
            const Ref<game::QuestInstance> quest = Helper::Quest();
            if (!quest) return;
            if (const auto fire = quest->Object()->Get<game::BuildingFireQuest>()) fire->RemainingTime = Little;
            // A quarter of the fire's time, 6.25.
            if (const auto fall = quest->Object()->Get<game::PlaneFallQuest>()) fall->catchTimer = Little / 4;
        });
        offer("look there", [] {
            const Vec3 way = Place() - Camera::Main()->Object()->Position();
            // The same angles as in LookAt, but at once and without its limits.
            game::CamControl::Instance()->SetYawPitch(Degrees(std::atan2(way.x, way.z)),
                                                      -Degrees(std::atan2(way.y, std::hypot(way.x, way.z))), true);
        });
    }
    // The plane if there is one, otherwise the quest's own object, and zero without a quest.
    static Vec3 Place() {
        const auto quest = Helper::Quest();
        const auto fall = quest ? quest->Object()->Get<game::PlaneFallQuest>() : nullptr;
        if (fall && fall->biPlane) return fall->biPlane->Object()->Position();
        return quest ? quest->Object()->Position() : Vec3(0);
    }
    void Show() {
        Watch::Add("incident", this, [] { return Json(Helper::Quest() ? Helper::Quest()->Object()->Name : "none"); });
        Watch::Add("away", this,
                   [] { return Json(Distance(Place(), game::VyrnController::Instance()->Object()->Position())); });
        // -1 without a quest; otherwise the spawn count of a fire or the number of the plane
        // quest's state.
        Watch::Add("step", this, [] {
            const auto quest = Helper::Quest();
            if (!quest) return Json(-1);
            if (const auto fire = quest->Object()->Get<game::BuildingFireQuest>()) return Json(fire->SpawnCount);
            return Json(int(quest->Object()->Get<game::PlaneFallQuest>()->currentState));
        });
        Watch::Add("left", this, [] {
            const auto quest = Helper::Quest();
            const auto fire = quest ? quest->Object()->Get<game::BuildingFireQuest>() : nullptr;
            const auto fall = quest ? quest->Object()->Get<game::PlaneFallQuest>() : nullptr;
            // Time for a fire but distance for a plane, so the number has to be read together with
            // "incident".
            return Json(fire ? fire->RemainingTime : fall ? fall->RemainingDistance : 0.f);
        });
    }
} Offered;

}  // namespace
}  // namespace content
