#pragma once
// What the scene "Capsule" needs: the room and its things, who plays, and the sounds that only it has.
#include "content/sounds/Recipe.h"
#include "content/staging/Screenplay.h"
#include "engine/render/MeshRenderer.h"

namespace content::capsule {

using engine::Vec3;
using staging::ArmPose, staging::Mien;

constexpr Vec3 Capsule{0, 0, 2.3f}, Switch{0.98f, 1.04f, 0.3f}, Monitor{-1.25f, 1.42f, 2.0f}, Door{4.55f, 0, -1.6f};
constexpr float Glass = 0.64f;  // metres from its middle

/// The room stands when it is made.
struct Place {
    Place();
    std::shared_ptr<engine::Material> Glass;   ///< "Frost"
    engine::Ref<engine::MeshRenderer> Screen;  ///< "Pulse"
    engine::Ref<engine::SceneObject> Lever, Doors;
    std::shared_ptr<engine::Material> Column;  ///< Its two lights.
    std::vector<std::shared_ptr<engine::Material>> AlarmLights;
};

Look Mara();
Look Otto();

std::shared_ptr<engine::SoundClip> Hum(), Beep(), Klaxon(), Clunk(), DoorOpens(), Thaw(), Heart(), Waking();

}  // namespace content::capsule
