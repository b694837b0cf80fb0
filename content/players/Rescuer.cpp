/*
 * Plays the hero through side quests by pressing his controls. A table maps each registered kind
 * of quest to a help function; in each frame OnFrame looks up the running quest there and hands
 * over to its help, which steers with FlyTo, HoverTo, Land and the carrying methods. These do one
 * frame's worth of steering, keep what is pressed in Hands and have to be called again in the next
 * frame; the first three return true on arrival. The static Guide at the end offers the script
 * commands and the values to watch.
 */
#include "content/players/Rescuer.h"

#include "content/city/Spots.h"
#include "engine/core/Enum.h"
#include "engine/core/Text.h"
#include "engine/input/Script.h"
#include "engine/physics/Physics.h"
#include "engine/platform/Watch.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "game/city/WorldManager.h"
#include "game/foundation/Controls.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/hero/VyrnController.h"
#include "game/hero/movement/VyrnInsideCheck.h"
#include "game/hud/ScreenMarker.h"
#include "game/quests/BuidlingFireInstance.h"
#include "game/quests/QuestInstance.h"
#include "game/quests/SideQuestManager.h"
#include "game/session/GameLoadManager.h"
#include "game/session/catalogue/VyrnResource.h"
#include "game/session/progress/VariablePass.h"
#include "game/story/MainQuestProgress.h"
#include "game/view/CamControl.h"

#include <algorithm>
#include <cmath>
#include <map>

namespace content {

using namespace engine;
using game::SideQuestManager, game::SideQuestType, game::VyrnState;
namespace Controls = game::Controls;

// The map sits inside the function so that it is built on first use. Rescue objects in other files
// add themselves while static objects are still being constructed, in no fixed order between
// files, and a plain global might not exist yet.
static std::map<SideQuestType, Rescue::Help>& Rescues() {
    static std::map<SideQuestType, Rescue::Help> rescues;
    return rescues;
}
Rescue::Rescue(SideQuestType kind, Help help) { Rescues()[kind] = help; }

Ref<game::QuestInstance> Rescuer::Quest() {
    const auto manager = SideQuestManager::Instance();
    return manager ? manager->CurrentActiveQuest : nullptr;
}
game::VyrnController& Rescuer::Hero() { return *game::VyrnController::Instance(); }
Vec3 Rescuer::Here() { return Hero().Object()->Position(); }
Vec3 Rescuer::Eye() { return Camera::Main()->Object()->Position(); }

std::optional<Vec3> Rescuer::WhereHeIsWanted() {
    for (const Ref<game::VyrnInsideCheck>& region : Scene::All<game::VyrnInsideCheck>())
        if (region->Object()->Get<game::ScreenMarker>()) return region->Object()->Position();
    const Ref<game::MainQuestProgress> chapter = game::MainQuestProgress::ActiveChapter;
    const bool isTold = chapter && chapter->ChapterIndex == game::VariablePass::STORY_CHAPTER_COUNT &&
                        chapter->CurrentStep > game::VariablePass::STORY_COMPLETE_STEP;
    return isTold ? std::optional(SpotCalled("on eye").Feet) : std::nullopt;
}

void Rescuer::OnStarted() {
    const auto text = [](Vec3 place) { return Concat(int(place.x), " ", int(place.y), " ", int(place.z)); };
    Watch::Add("rescuer", this, [this, text] { return Concat(text(Here()), " goes to ", text(_goal)); });
}

// During a cutscene the keys are released in each frame. Without a quest they are released just
// once, and only if a help has run before.
void Rescuer::OnFrame() {
    const Ref<game::QuestInstance> quest = Quest();
    if (!quest) {
        if (std::exchange(_hasHelped, false)) Hands.Rest();
        return;
    }
    if (VyrnState::Instance()->cutsceneMode) return Hands.Rest();
    const auto help = Rescues().find(quest->QuestType);
    if (!quest->IsRunning() || help == Rescues().end()) return;
    _hasHelped = true;
    help->second(*this, *quest);
}

// ---- what he can do ----

void Rescuer::Choose(Power power) {
    // The helps call this in each frame, so it loads only when another projectile is active. The
    // enum's order has to match the Projectiles table.
    if (Hero().Laser.ActiveProjectile != game::VyrnResource::Data()->Projectiles[power])
        Hero().Laser.ForceLoadProjectile(power);
}

/// What lies straight below or above he reaches in a bend.
static Vec3 AsSteepAsOneLooks(Vec3 way) {
    // The horizontal part sets how much height is allowed: 30 m ahead and 40 m up becomes 30 ahead
    // and 24 up. With less than 1 m to go horizontally the way gives no heading, so one metre
    // along the view is used, and a point 50 m straight below becomes 1 ahead and 0.8 down.
    constexpr float Steepest = 0.8f;  // metres up or down for each metre ahead
    const Vec3 ahead = Camera::Main()->Object()->Forward();
    Vec3 flat(way.x, 0, way.z);
    if (glm::length(flat) < 1) flat = Normalised(Vec3(ahead.x, 0, ahead.z));
    const float most = Steepest * glm::length(flat);
    return flat + Up * std::clamp(way.y, -most, most);
}

/// What lies far below or above he leaves behind him until it is no steeper than he can look.
static Vec3 WithRoomToTurn(Vec3 way) {
    // With 100 m to drop and 50 m ahead, the limit is the larger of 60 and 40, so he flies on
    // along his view, sinking 0.8 m per metre. With 200 m ahead the limit is 160 and the way is
    // returned as it is.
    constexpr float Steepest = 0.8f, Far = 60;  // metres up or down for each metre ahead; metres
    const Vec3 ahead = Camera::Main()->Object()->Forward();
    const bool isSteep = std::abs(way.y) > std::max(Far, Steepest * std::hypot(way.x, way.z));
    return isSteep ? Normalised(Vec3(ahead.x, 0, ahead.z)) + Up * std::copysign(Steepest, way.y) : way;
}

// On the ground it only taps Hover and returns false; steering starts in a later frame, once the
// state is no longer Locomotion. Arrival is measured in a straight line, height included.
bool Rescuer::FlyTo(Vec3 place, float near) {
    constexpr float Clear = 45, Ahead = 130, Far = 220, Off = 75;  // metres, degrees
    constexpr float Tired = 12, Rested = 60;                       // energy
    if (Hero().state->state == VyrnState::State::Locomotion) {
        Hands.Tap(Controls::Hover);
        return false;
    }
    Hands.Hold(Controls::Hover, false);
    _goal = place;
    const Vec3 way = place - Here();
    const float away = glm::length(way);
    const bool isThere = away < near;
    // Looks at most 130 m ahead and stops `near` metres short, so that what stands right at the
    // goal doesn't count as a wall.
    const Hit wall = Physics::CastRay(Here(), way, std::clamp(away - near, 0.f, Ahead), game::GlobalAssets::GroundMask);
    // Before a wall in level flight the aim is 45 m ahead and 45 m up, which the slope limit cuts
    // to 36 up.
    const Vec3 aim = AsSteepAsOneLooks(wall ? Vec3(way.x, 0, way.z) / away * Clear + Up * Clear : WithRoomToTurn(way));
    if (!isThere) Hands.Turn(aim);
    const float off = Angle(Camera::Main()->Object()->Forward(), aim);
    Hands.Hold(Controls::Boost, !isThere && off < Off);
    // Turbo starts above 60 energy and, once held, goes on down to 12, so it doesn't flicker
    // around one limit. Holds has to be read before the next line changes it.
    const bool hasEnergy = Hero().state->Energy > (Hands.Holds(Controls::Turbo) ? Tired : Rested);
    Hands.Hold(Controls::Turbo, away > Far && off < 15 && hasEnergy);
    return isThere;
}

// He walks along his view, so he moves only while it is within 40 degrees of the aim, and turns on
// the spot otherwise.
bool Rescuer::HoverTo(Vec3 place, float near) {
    constexpr float Off = 40;  // degrees
    Hands.Hold(Controls::Boost, false);
    Hands.Hold(Controls::Turbo, false);
    _goal = place;
    const Vec3 way = place - Here();
    const float away = glm::length(way);
    const bool isThere = away < near,
               isBlocked =
                   bool(Physics::CastRay(Here(), way, std::max(0.f, away - near), game::GlobalAssets::GroundMask));
    // When blocked, the height is set to the whole distance and then cut by the slope limit: 20 m
    // straight ahead asks for 20 up and gets 16.
    const Vec3 aim = AsSteepAsOneLooks(isBlocked ? Vec3(way.x, away, way.z) : way);  // over it
    if (!isThere) Hands.Turn(aim);
    const bool goes = !isThere && Angle(Camera::Main()->Object()->Forward(), aim) < Off;
    Hands.Walk(goes ? Camera::Main()->Object()->Forward() : Vec3(0));
    return isThere;
}

bool Rescuer::Land() {
    Hands.Hold(Controls::Boost, false);
    Hands.Hold(Controls::Turbo, false);
    if (Hero().state->isGrounded) return true;
    if (Hero().state->state == VyrnState::State::Locomotion)
        Hands.Hold(Controls::Hover, false);
    else
        Hands.Tap(Controls::Hover);  // held, it may have counted already, while he still flew
    return false;
}

// A flight to within 15 m of a point above the swimmer, then a hover to a spot 1.9 m beside him.
// The || keeps HoverTo from running during the flight, where it would release the Boost that FlyTo
// has just set.
void Rescuer::PullOut(Vec3 swimmer) {
    constexpr float Above = 4, Brakes = 15, Before = 1.9f, Near = 1.3f;  // metres
    const bool isNear = FlyTo(swimmer + Up * Above, Brakes);
    if (!isNear) Hands.Walk(Vec3(0));
    const Vec3 side = game::X0Z_Normalize(Here() - swimmer);  // he has to see whom he takes
    if (!isNear || !HoverTo(swimmer + side * Before + Up, Near)) return Hands.Hold(Controls::Lift, false);
    LookAt(swimmer);
    Hands.Tap(Controls::Lift);
}

// He lands once he is within 11 m horizontally, whatever his height. FlyTo arrives within 8 m,
// which is inside those 11, so arriving leads on to the landing.
void Rescuer::BringToHospital() {
    constexpr float Above = 14, Near = 11;  // metres
    const Vec3 deck = game::WorldManager::HospitalPoint()->Position(), way = deck - Here();
    if (std::hypot(way.x, way.z) > Near)
        FlyTo(deck + Up * Above, 8);
    else if (Land() && !Hero().state->isDoingAction)
        Hands.Tap(Controls::Lift);
    else
        Hands.Hold(Controls::Lift, false);  // else he would pick her up again
}

// ---- for scripts ----

static void Begin(SideQuestType kind) {
    const auto manager = SideQuestManager::Instance();
    manager->AbortQuest();
    manager->StartQuest(kind);
}

static void Look() {
    const Ref<game::QuestInstance> quest = Rescuer::Quest();
    if (!quest) return;
    const Vec3 way = quest->Object()->Position() - Camera::Main()->Object()->Position();
    // Yaw 0 looks along +z. The pitch is passed negated: a quest 10 m below and 10 m away has -45
    // degrees here and goes in as 45.
    const float pitch = Degrees(std::atan2(way.y, std::hypot(way.x, way.z)));
    game::CamControl::Instance()->SetYawPitch(Degrees(std::atan2(way.x, way.z)), -pitch, true);
}

/// He hovers before it, with all of it in view.
static void StandOff() {
    constexpr float Away = 120, Above = 70;  // metres
    const Ref<game::QuestInstance> quest = Rescuer::Quest();
    if (!quest) return;
    const Vec3 place = quest->Object()->Position(), from = place + Normalised(Vec3(1, 0, -1)) * Away + Up * Above;
    Rescuer::Hero().SetPositionForced(from);
    Rescuer::Hero().SetRotationForced(LookRotation(Vec3(place.x, from.y, place.z) - from));
    Rescuer::Hero().state->state = VyrnState::State::Hover;
    game::CamControl::Instance()->SuddenCenter();
}

/// None comes by itself any more.
static void Forbid() {
    constexpr float Never = 1e6f;  // seconds
    SideQuestManager::Instance()->AbortQuest();
    if (const auto session = game::GameLoadManager::Instance()) {
        session->FreeModeQuestDelay = Vec2(Never);
        session->questTimer = Never;
    }
}

static const struct Guide : Referable {
    Guide() {
        const auto offer = [this](std::string_view name, auto call) {
            Script::Offer(Concat("quest ", name), {this, call});
        };
        // Show comes after Begin, so that an end reported while the old quest is aborted is wiped
        // and not taken for the new one's.
        for (const SideQuestType kind : EnumValues<SideQuestType>())
            offer(EnumName(kind), [this, kind] { Begin(kind), Show(); });
        offer("help", [] { NewObject("rescuer")->Add<Rescuer>(); });
        offer("give up", [] {
            // Disabling releases the keys through OnDisabled. A later `help` makes a new rescuer.
            for (const Ref<Rescuer>& rescuer : Scene::All<Rescuer>()) rescuer->SetEnabled(false);
        });
        offer("none", Forbid);
        offer("look", Look);
        offer("stand off", StandOff);
        using game::QuestInstance, game::QuestResult;
        QuestInstance::OnAnyQuestEnd.Add(this, [this](const Ref<QuestInstance>&, QuestResult end) { _ended = end; });
    }
    void Show() {
        _ended.reset();
        Watch::Add("ended", this, [this] { return Json(_ended ? std::string(EnumName(*_ended)) : "not yet"); });
        Watch::Add("fires", this, [] {
            const auto fires = Scene::All<game::BuidlingFireInstance>();
            return std::ranges::count_if(fires, [](const auto& fire) { return !fire->IsOut(); });
        });
        Watch::Add("away", this, [] {
            const Ref<game::QuestInstance> quest = Rescuer::Quest();
            return Json(quest ? Distance(quest->Object()->Position(), Rescuer::Here()) : 0.f);
        });
    }
    std::optional<game::QuestResult> _ended;
} Offered;

}  // namespace content
