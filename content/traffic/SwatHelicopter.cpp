#include "content/traffic/SwatHelicopter.h"

#include "content/modelling/Assembly.h"
#include "content/traffic/VehicleTemplate.h"
#include "content/vehicles/Vehicles.h"
#include "engine/audio/AudioSource.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/MeshRenderer.h"
#include "game/city/levels/LODComponent.h"
#include "game/foundation/assets/ColorHolder.h"
#include "game/foundation/scenery/AutoRotMove.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/population/SwatCopter.h"

namespace content {

using engine::Color, engine::Ref, engine::SceneObject;

static Ref<SceneObject> Make() {
    const Ref<SceneObject> copter = engine::NewTemplate("police helicopter");
    copter->SetTag(game::GameConstants::VEHICLE_TAG);
    const Ref<SceneObject> hull =
        modelling::Assemble(FindVehicle("SWAT helicopter")->Make(modelling::DetailLevel::Near),
                            modelling::Surfaces("police helicopter"), copter.Raw());
    const auto part = [&](std::string_view name) { return hull->Find(name); };
    part("rotor")->Add<game::AutoRotMove>()->Degree = {0, 1500, 0};
    part("tail rotor")->Add<game::AutoRotMove>()->Degree = {1900, 0, 0};

    const auto shell = copter->Add<engine::BoxCollider>();
    shell->SetCenter({0, 2.2f, -2});
    shell->SetSize({3, 3, 13});
    const auto body = copter->Add<engine::RigidBody>();
    body->Mass = 4000;
    body->IsKinematic = true;
    const auto target = copter->Add<game::VyrnCombatTarget>();
    target->Health = 60;
    target->SnapRadiusOffset = {3, 2};

    const auto noise = copter->Add<engine::AudioSource>();
    noise->Resource = engine::Resources::Load<engine::Sound>("sounds/traffic/helicopter-loop");
    noise->Loop = noise->Positional = noise->PlayWhenEnabled = true;
    noise->MinDistance = 25;
    noise->MaxDistance = 420;

    const Ref<engine::Line> rope = engine::NewObject("rope", copter)->Add<engine::Line>();
    rope->InWorld = true;
    rope->StartWidth = rope->EndWidth = 0.05f;
    rope->StartColor = rope->EndColor = Color::Hex(0x23252c);
    rope->SetEnabled(false);

    const auto wheeler = copter->Add<game::AirWheeler>();
    wheeler->ColorPalette = engine::Resources::Load<game::ColorHolder>("tables/colors/vehicles");
    wheeler->VehicleBodyForFire = hull->Get<engine::MeshRenderer>();
    copter->Add<game::LODComponent>()->lodProfile = VehicleTemplate::Detail(900);
    VehicleTemplate::AddWreck(*copter, "SWAT helicopter");
    const auto crew = copter->Add<game::SwatCopter>();
    crew->spawnPoint = part("rope anchor");
    crew->MuzzlePoint = part("muzzle");
    crew->Rope = rope;
    return copter;
}

Ref<SceneObject> SwatHelicopter() {
    static const Ref<SceneObject> made = Make();
    return made;
}

}  // namespace content
