// How a player beats robbers, breaks the stones over people, and takes swimmers out of the water.
#include "content/players/Rescuer.h"
#include "engine/core/Time.h"
#include "engine/input/Script.h"
#include "engine/physics/CharacterCapsule.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Scene.h"
#include "game/destruction/PropDestruction.h"
#include "game/foundation/Controls.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/hero/VyrnController.h"
#include "game/hero/nullite/NulliteStone.h"
#include "game/people/AIPedestrianController.h"
#include "game/quests/BuildingFireQuest.h"
#include "game/quests/CrimeThugQuest.h"
#include "game/quests/StuckBetweenInstance.h"
#include "game/quests/StuckBetweenQuest.h"
#include "game/quests/SwimRescueQuest.h"
#include "game/view/CamControl.h"

#include <cmath>
#include <optional>

namespace content {
namespace {

using namespace engine;
using game::SetY, game::SideQuestType;
namespace Controls = game::Controls;

float Across(Vec3 to) { return std::hypot(to.x - Rescuer::Here().x, to.z - Rescuer::Here().z); }

float Speed() { return glm::length(Rescuer::Hero().CapsuleController->Velocity()); }

/// High above that place he lets himself fall. True when he stands near what he wants.
bool ComeDown(Rescuer& player, Vec3 landing, Vec3 wanted) {
    constexpr float Above = 70, Brakes = 24, Over = 5, Low = 14, Runs = 45;  // metres
    constexpr float Calm = 5, Stuck = 0.5f;                                  // m/s
    constexpr float FarBelow = 300;                                          // metres: from the clouds he flies
    const game::VyrnState& hero = *Rescuer::Hero().state;
    const float height = Rescuer::Here().y;
    if (height > landing.y + FarBelow) return player.FlyTo(landing + Up * Above, Brakes), false;
    const bool isNear = Across(wanted) < Runs,
               falls = !hero.isGrounded && hero.state == game::VyrnState::State::Locomotion;
    const bool isOver = Across(landing) < Over && Speed() < Calm;  // else he would drift into a wall
    const bool isOnRoof = height > wanted.y + Low;
    if (falls && isNear && height < Low && Speed() < Stuck) return true;  // between two crystals: his fists free him
    if (hero.isGrounded ? isNear && !isOnRoof : falls || (isNear && height < Low) || isOver) return player.Land();
    player.Hands.Hold(Controls::Attack, false);
    player.Hands.Walk(Vec3(0));
    if (player.FlyTo(Across(landing) > Brakes ? landing + Up * Above : SetY(landing, height), Brakes))
        player.HoverTo(SetY(landing, height), Over - 1);
    return false;
}

/// A blow has carried him through the wall of the house before which it happens: back to the street.
bool ComeOut(Rescuer& player, const game::QuestInstance& quest) {
    constexpr float Deep = 40, Storey = 8, Before = 6;  // metres
    const Vec3 here = quest.Object()->ToLocal(Rescuer::Here());
    if (here.z > 0 || here.z < -Deep || here.y > Storey) return false;
    player.Hands.Hold(Controls::Attack, false);
    player.HoverTo(quest.Object()->ToWorld({here.x, here.y, Before}), 1);
    return true;
}

/// So far before it, seen from the quest; or on another side, where nothing hangs over it.
Vec3 UnderTheSky(const game::QuestInstance& quest, Vec3 place, Vec3 before) {
    constexpr float High = 90, Wide = 3, Low = 5;  // metres
    const auto at = [&](Vec3 side) { return place + quest.Object()->DirectionToWorld(before * side); };
    for (const Vec3& side : {Vec3(1), Vec3(-1, 1, 1), Vec3(0, 1, 1.6f), Vec3(2.4f, 1, 0), Vec3(-2.4f, 1, 0)})
        if (!Physics::CastSphere(at(side) + Up * High, Wide, -Up, High - Low, game::GlobalAssets::GroundMask))
            return at(side);
    return at(Vec3(1));
}

/// He comes down so far before it, seen from the quest, walks there and hits it until it is gone.
void Strike(Rescuer& player, const game::QuestInstance& quest, Vec3 place, Vec3 before) {
    constexpr float Reach = 4.6f, Touches = 2.2f, Blocked = 0.4f;  // metres, m/s
    if (ComeOut(player, quest)) return;
    if (!ComeDown(player, UnderTheSky(quest, place, before), place)) return;
    player.LookAt(place + Up);
    player.Hands.Walk(Across(place) > Touches ? place - Rescuer::Here() : Vec3(0));
    const bool standsOnIt = Across(place) < Touches && std::fmod(Time::Now(), 6.) < 1;  // his fists go over it
    if (standsOnIt) player.Hands.Walk(Rescuer::Here() - place);
    const bool strikesFree = Speed() < Blocked && std::fmod(Time::Now(), 2.) < 0.7;  // and then tries to walk again
    if (Across(place) < Reach || strikesFree)
        player.Hands.Tap(Controls::Attack);
    else
        player.Hands.Hold(Controls::Attack, false);
}

template <class Things, class Place>
std::optional<Vec3> Nearest(const Things& things, Place placeOf) {
    std::optional<Vec3> nearest;
    for (const auto& thing : things) {
        const std::optional<Vec3> place = placeOf(thing);
        if (place && (!nearest || Distance(*place, Rescuer::Here()) < Distance(*nearest, Rescuer::Here())))
            nearest = place;
    }
    return nearest;
}

void Fight(Rescuer& player, game::QuestInstance& quest) {
    const auto& crime = static_cast<game::CrimeThugQuest&>(quest);
    std::vector<Ref<SceneObject>> foes;
    for (const auto& person : Scene::All<game::AIPedestrianController>())
        if (person->gender == game::NPCGender::Thug) foes.push_back(person->Object());
    for (const auto& stone : crime.NulliteStone)
        if (stone && stone->Object()->IsActive()) foes.push_back(stone->Object());
    const auto next = Nearest(foes, [](const auto& foe) { return std::optional(foe->Position()); });
    Strike(player, quest, next.value_or(quest.Object()->Position()), {4, 3, 9});
}
const Rescue Robberies{SideQuestType::Crime, Fight};

void Free(Rescuer& player, game::QuestInstance& quest) {
    std::optional<Vec3> next;
    for (const auto& person : Scene::All<game::StuckBetweenInstance>()) {
        const std::optional<Vec3> stone = Nearest(person->Stones, [](const auto& one) {
            return one ? std::optional(one->Object()->Position()) : std::nullopt;
        });
        if (stone && (!next || Distance(*stone, Rescuer::Here()) < Distance(*next, Rescuer::Here()))) next = stone;
    }
    Strike(player, quest, next.value_or(quest.Object()->Position()), {0, 3, 9});
}
const Rescue Stones{SideQuestType::StuckBetween, Free};

void PullOut(Rescuer& player, game::QuestInstance& quest) {
    const auto& rescue = static_cast<game::SwimRescueQuest&>(quest);
    if (Rescuer::Hero().Lifting.CurrentLiftingPed) {
        player.Hands.Walk(Vec3(0));
        return player.BringToHospital();
    }
    const std::optional<Vec3> next = Nearest(rescue.Swimmers(), [](const auto& swimmer) {
        return swimmer ? std::optional(swimmer->Object()->Position()) : std::nullopt;
    });
    next ? player.PullOut(*next) : player.Hands.Rest();
}
const Rescue Swimmers{SideQuestType::WaterRescue, PullOut};

// ---- for pictures ----

/// So far before it and above it; he hovers, and looks at it. From close by at somebody who lies there.
void Watch(float before, float above) {
    constexpr float CloseBy = 5;  // metres
    const Ref<game::QuestInstance> quest = Rescuer::Quest();
    if (!quest) return;
    const Vec3 out = quest->Object()->Forward();
    const auto trapped = Scene::First<game::StuckBetweenInstance>();
    const Ref<SceneObject> seen = trapped && before < CloseBy ? trapped->Object() : quest->Object();
    game::VyrnController& hero = Rescuer::Hero();
    hero.SetPositionForced(seen->Position() + out * before + Up * above);
    hero.SetRotationForced(LookRotation(-out));
    hero.state->state = game::VyrnState::State::Hover;
    game::CamControl::Instance()->SuddenCenter();
}

/// From when he comes; a fire doesn't wait for him.
void HaveLittleTime() {
    constexpr float Little = 6;  // seconds
    const Ref<game::QuestInstance> quest = Rescuer::Quest();
    if (!quest) return;
    if (const auto stones = quest->Object()->Get<game::StuckBetweenQuest>()) stones->questTimer = Little;
    if (const auto swimmers = quest->Object()->Get<game::SwimRescueQuest>()) swimmers->questTimer = Little;
    if (const auto fire = quest->Object()->Get<game::BuildingFireQuest>()) fire->RemainingTime = Little;
}

const struct Views : Referable {
    Views() {
        Script::Offer("quest from afar", {this, [] { Watch(450, 90); }});
        Script::Offer("quest from the street", {this, [] { Watch(11, 2.5f); }});
        Script::Offer("quest from close by", {this, [] { Watch(2.4f, 0.6f); }});
        Script::Offer("quest little time", {this, HaveLittleTime});
    }
} Offered;

}  // namespace
}  // namespace content
