#pragma once
#include "game/traffic/GenericVehicleVisual.h"

namespace engine {
class Material;
}

namespace game {

/// The body of a plane, helicopter or airship. Frozen or shot down it falls; a building is its end.
class AirWheeler : public GenericVehicleVisual {
public:
    Ref<SceneObject> LOD0, LOD1;             ///< From close by and from afar.
    bool CrashBuildingOnCollide = false;     ///< A building on which it falls goes with it.
    bool AutoSetupMaterialProperty = false;  ///< It colours itself; nobody else does.
    bool UseRandomMaterial = false;          ///< It wears one of the following.
    std::vector<std::shared_ptr<Material>> RandomMaterials;
    Ref<Transform> Propeller;
    Vec3 PropellerRotation{0};  ///< Degrees a second about its own axes.
    bool ConfirmCrash = false;  ///< It goes down.

    void ManageLOD(int lod);
    void LaserDamage(Vec3 from, Vec3 fwd, LaserType type) override;

protected:
    void OnStarted() override;
    void UpdateMe() override;
    void OnContactBegan(const Contact& contact) override;

private:
    void ApplyRandomMaterial();
};

}  // namespace game
