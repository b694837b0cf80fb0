/*
 * Builds the street person once, part by part, and hands out that same object from then on. The
 * controller goes on last, because it is given the combat target and reads its walking speed from
 * the agent. Since callers share the object, whatever one of them changes on it shows for the
 * others too.
 */
#include "content/people/Pedestrian.h"

#include "engine/audio/AudioSource.h"
#include "engine/navigation/NavAgent.h"
#include "engine/physics/Collider.h"
#include "game/city/levels/LODComponent.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/foundation/tables/Layers.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/people/AIPedestrianController.h"

namespace content {

using engine::Ref, engine::SceneObject;

static std::shared_ptr<game::LODProfile> Detail() {
    const auto profile = std::make_shared<game::LODProfile>();
    profile->MaxDistance = 75;
    // Each share is the width of a band, not its far end, so they add up: 7 + 52 + 16 = 75.
    // Whoever widens one band has to narrow another.
    profile->lodDistances = {7 / 75.f, 52 / 75.f, 16 / 75.f, 0};  // to 7, 59 and 75 m
    profile->Radius = 6;  // who walks behind the camera still throws his shadow before it
    return profile;
}

static Ref<game::AIPedestrianController> MakePedestrian() {
    constexpr float Height = 1.75f, Width = 0.28f;
    const Ref<SceneObject> object = engine::NewTemplate("pedestrian");
    object->SetTag(game::GameConstants::PEDESTRIANS_TAG);
    object->SetLayer(game::Layers::Npc);
    const auto capsule = object->Add<engine::CapsuleCollider>();
    // The centre at half the height puts the capsule's lower end at the object's origin, on the
    // ground.
    capsule->SetCenter({0, Height / 2, 0});
    capsule->SetHeight(Height);
    capsule->SetRadius(Width);

    const auto agent = object->Add<engine::NavAgent>();
    agent->Speed = 1.35f;
    agent->Acceleration = 2.2f;
    agent->TurnSpeed = 150;
    agent->StoppingDistance = 0.4f;
    agent->Radius = Width;
    agent->Height = Height;

    const auto voice = object->Add<engine::AudioSource>();
    voice->Positional = true;
    voice->MinDistance = 2;
    voice->MaxDistance = 60;
    object->Add<game::LODComponent>()->lodProfile = Detail();
    const auto target = object->Add<game::VyrnCombatTarget>();
    target->SnapRadiusOffset = {0.9f, 1};
    target->Priority = -1;  // foes come first

    const auto person = object->Add<game::AIPedestrianController>();
    person->TargetCombat = target;
    person->WalkSpeed = agent->Speed;
    person->DetectionRadius = game::Within(13);
    person->DetectionAlertRadius = game::Within(8);  // whoever knows him turns only when he stands beside him
    return person;
}

Ref<game::AIPedestrianController> PedestrianTemplate() {
    // Made at the first call and kept; later calls skip the building.
    static const Ref<game::AIPedestrianController> made = MakePedestrian();
    return made;
}

}  // namespace content
