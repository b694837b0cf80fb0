/*
 * Builds the police helicopter at the first call and returns the same template ever after. Make
 * finds the parts of the design by name, lets both rotors spin, and adds a box, a kinematic body,
 * noise and flashing lamps. SwatCopter comes last, as it is handed the rope and two of the parts.
 */
#include "content/traffic/SwatHelicopter.h"

#include "content/traffic/SirenLight.h"
#include "content/traffic/VehicleTemplate.h"
#include "engine/audio/AudioSource.h"
#include "game/foundation/scenery/AutoRotMove.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/population/SwatCopter.h"

namespace content {

using engine::Color, engine::Ref, engine::SceneObject;

static Ref<SceneObject> Make() {
    constexpr float SeenFrom = 700;  // metres
    const VehicleTemplate copter(*FindVehicle("SWAT helicopter"), SeenFrom);
    copter.Part("rotor")->Add<game::AutoRotMove>()->Degree = {0, 1500, 0};
    copter.Part("tail rotor")->Add<game::AutoRotMove>()->Degree = {1900, 0, 0};
    copter.AddBox({-1.4f, 0.5f, -9}, {1.4f, 3.8f, 4.5f});
    copter.AddBody(4000, {0, 2, 0})->IsKinematic = true;
    const auto target = copter.Object->Add<game::VyrnCombatTarget>();
    target->Health = 60;
    target->SnapRadiusOffset = {3, 2};

    const Ref<engine::AudioSource> noise = copter.AddSound("sounds/traffic/helicopter-loop", 420);
    noise->Loop = noise->PlayWhenEnabled = true;
    noise->MinDistance = 25;

    // An object without a mesh, only to carry the lights; at size 3.2 the range of their point
    // light is 35.2 m.
    const Ref<SceneObject> lamps = engine::NewObject("siren", copter.Object);
    lamps->SetLocalPosition({0, 0.7f, 1});
    SirenLight::AddTo(lamps, 2.4f, 3.2f);

    const Ref<engine::Line> rope = engine::NewObject("rope", copter.Object)->Add<engine::Line>();
    rope->InWorld = true;
    rope->StartWidth = rope->EndWidth = 0.05f;
    rope->StartColor = rope->EndColor = Color::Hex(0x23252c);
    // Off in the template; SwatCopter gets hold of it through its Rope below.
    rope->SetEnabled(false);

    copter.SetUp(*copter.Object->Add<game::AirWheeler>());
    const auto crew = copter.Object->Add<game::SwatCopter>();
    crew->spawnPoint = copter.Part("rope anchor");
    crew->MuzzlePoint = copter.Part("muzzle");
    crew->Rope = rope;
    crew->Approach = 60;
    return copter.Object;
}

Ref<SceneObject> SwatHelicopter() {
    static const Ref<SceneObject> made = Make();
    return made;
}

}  // namespace content
