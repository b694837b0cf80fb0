#pragma once
#include "engine/physics/Touch.h"
#include "engine/render/MeshRenderer.h"
#include "game/foundation/assets/Holders.h"

namespace game {

class BuildingHole;
class GenericPedestrian;

/// A room behind a wall. It shows when the wall before it opens; it breaks when the hero touches it or his beam rests
/// on it, and then opens the way to the next one. Its object's colliders are what he touches.
class BuildingRoom : public Component, public TriggerListener {
public:
    // ---- set in content ----

    bool DoubleSized = false;          ///< It fills two cells, one behind the other.
    bool IsShop = false;               ///< It lies behind the windows of the street, and only there.
    std::shared_ptr<Mesh> DamgedRoom;  ///< What it looks like once it has broken.
    /// Where one can stand in it: switched off, with the place of somebody as its first child. None: it is empty.
    Ref<SceneObject> NavMesh;
    Ref<MeshRenderer> RoomMesh, RoomRenderer;  ///< What wears its mesh and its light; the same thing here.
    MaterialSelector Material;                 ///< None: it keeps the one that it has.

    // ---- set by its hole ----

    Ref<BuildingHole> ownerHole;
    bool isLastRoom = false;

    Vec3 GetPoint(bool enterence) const;  ///< On the wall where one comes in, or where one leaves.
    void EnteranceHole(bool createHoleCover);
    void ExitHole();
    /// `damage`: health that it loses a second; 0 breaks it at once.
    void DestroyRoom(float damage);
    bool IsBroken() const { return broken; }

private:
    void OnDestroyed() override;
    void OnTriggerEntered(const Ref<Collider>& other) override;
    void Show(int openEnds, int bakedLight);
    void PutOccupant(Vec3 entrance);
    void ThrowOccupantOut();

    std::array<Vec4, 2> roomHoleVectors{};  // entrance and exit, and how far they are open
    float roomHealth = 100;
    Ref<GenericPedestrian> occupant;
    bool broken = false;
};

}  // namespace game
