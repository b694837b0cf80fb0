// How a player beats robbers, breaks the stones over people, and takes swimmers out of the water.
#include "content/players/Rescuer.h"
#include "engine/input/Script.h"
#include "engine/scene/Scene.h"
#include "game/destruction/PropDestruction.h"
#include "game/foundation/Controls.h"
#include "game/hero/VyrnController.h"
#include "game/hero/nullite/NulliteStone.h"
#include "game/people/AIPedestrianController.h"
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
using game::SideQuestType;
namespace Controls = game::Controls;

/// Flies into the street before it, comes down and hits it until it is gone.
void Strike(Rescuer& player, const game::QuestInstance& quest, Vec3 place) {
    constexpr float Walks = 2.4f, Far = 40, Near = 7;  // metres
    constexpr Vec3 Before{0, 6, 12};
    const Vec3 way = place - Rescuer::Here(), street = place + quest.Object()->DirectionToWorld(Before);
    const float away = std::hypot(way.x, way.z);
    const bool isThere = Distance(street, Rescuer::Here()) < Near || (Rescuer::Here().y < Before.y && away < Far);
    if (!isThere) {
        player.Hands.Walk(Vec3(0));
        player.FlyTo(street, Near);
        return;
    }
    if (!player.Land()) return;
    player.LookAt(place + Up);
    player.Hands.Walk(away > Walks ? way : Vec3(0));
    if (away < 2 * Walks) player.Hands.Tap(Controls::Attack);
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
    std::optional<Vec3> next;
    if (crime.ThugCount > 0)
        next = Nearest(Scene::All<game::AIPedestrianController>(), [](const auto& person) {
            return person->gender == game::NPCGender::Thug ? std::optional(person->Object()->Position()) : std::nullopt;
        });
    if (!next)
        next = Nearest(Scene::All<game::NulliteStone>(), [](const auto& stone) {
            return std::optional(stone->Object()->Position());
        });
    Strike(player, quest, next.value_or(quest.Object()->Position()));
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
    Strike(player, quest, next.value_or(quest.Object()->Position()));
}
const Rescue Stones{SideQuestType::StuckBetween, Free};

void PullOut(Rescuer& player, game::QuestInstance& quest) {
    constexpr float Above = 2, Near = 3;  // metres
    const auto& rescue = static_cast<game::SwimRescueQuest&>(quest);
    if (Rescuer::Hero().Lifting.CurrentLiftingPed) return player.BringToHospital();
    const std::optional<Vec3> next = Nearest(rescue.Swimmers(), [](const auto& swimmer) {
        return swimmer ? std::optional(swimmer->Object()->Position()) : std::nullopt;
    });
    if (!next) return player.Hands.Rest();
    player.FlyTo(*next + Up * Above, Near);
}
const Rescue Swimmers{SideQuestType::WaterRescue, PullOut};

// ---- for pictures ----

/// So far before it and above it; he hovers, and looks at it.
void Watch(float before, float above) {
    const Ref<game::QuestInstance> quest = Rescuer::Quest();
    if (!quest) return;
    const Vec3 out = quest->Object()->Forward();
    game::VyrnController& hero = Rescuer::Hero();
    hero.SetPositionForced(quest->Object()->Position() + out * before + Up * above);
    hero.SetRotationForced(LookRotation(-out));
    hero.state->state = game::VyrnState::State::Hover;
    game::CamControl::Instance()->SuddenCenter();
}

const struct Views : Referable {
    Views() {
        Script::Offer("quest from afar", {this, [] { Watch(450, 90); }});
        Script::Offer("quest from the street", {this, [] { Watch(11, 2.5f); }});
        Script::Offer("quest from close by", {this, [] { Watch(5, 0.6f); }});
    }
} Offered;

}  // namespace
}  // namespace content
