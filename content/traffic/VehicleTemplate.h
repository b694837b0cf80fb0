#pragma once
// What the templates of all vehicles have in common.
#include "content/vehicles/Vehicles.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/SceneObject.h"

#include <memory>

namespace engine {
class AudioSource;
}
namespace game {
class GenericVehicleVisual;
}

namespace content {

/// A template under way: its parts as objects, by their names in the model. The hero can ride on its roof.
class VehicleTemplate {
public:
    /// `seenFrom`: metres from which on it is gone.
    VehicleTemplate(const VehicleDesign& design, float seenFrom);

    engine::Ref<engine::SceneObject> Object;
    engine::Ref<engine::SceneObject> Shell;  ///< From close by, with all parts that don't turn by themselves.
    engine::Ref<engine::SceneObject> Far;    ///< Everything in one mesh.
    modelling::Model Form;
    engine::Vec3 Low, High;  ///< Of its shell.

    engine::Ref<engine::SceneObject> Part(std::string_view name) const;  ///< None if the model has none.
    /// It turns or moves beside the shell.
    engine::Ref<engine::SceneObject> Detach(std::string_view name) const;
    /// Something more to see below `parent`.
    engine::Ref<engine::SceneObject> Show(const char* name, const engine::Ref<engine::SceneObject>& parent,
                                          engine::MeshData mesh) const;

    void AddBox(engine::Vec3 low, engine::Vec3 high) const;
    /// As many boxes as it has storeys of that height, each as wide as the shell there: one can land on it.
    void AddStoreys(float height) const;
    /// One stands within the outline of its shell, at most that high.
    void AddDeck(float height) const;
    void AddSail(std::string_view name) const;  ///< Nothing if the model has none.
    engine::Ref<engine::RigidBody> AddBody(float mass, engine::Vec3 center) const;
    /// What every kind of body needs: colours, lights, fire, its wreck.
    void SetUp(game::GenericVehicleVisual& body) const;
    engine::Ref<engine::AudioSource> AddSound(const char* path, float reach) const;

private:
    std::vector<engine::Ref<engine::SceneObject>> _parts;
};

}  // namespace content
