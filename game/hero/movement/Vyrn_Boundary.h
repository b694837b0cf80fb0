#pragma once
#include "engine/scene/SceneObject.h"
#include "game/foundation/assets/Holders.h"

namespace engine {
class Mesh;
class Renderer;
}  // namespace engine

namespace game {

class Sentence;
class VyrnController;

/// The edge of the play area, a polygon on the ground: the hero cannot leave it, and the wall ripples where he tries.
class Vyrn_Boundary : public DispatchedBehaviour {
public:
    /// What a step would do.
    struct Hit {
        bool Side = false;    ///< It leaves the polygon.
        bool Height = false;  ///< It leaves the allowed heights.
        Vec3 Inward{0};       ///< The level way back; zero unless `Side`.
    };

    std::vector<Vec3> Points{{-25, 0, -25}, {-25, 0, 25}, {25, 0, 25}, {25, 0, -25}};  ///< Corners; y is not used.
    bool lockHeight = false;
    float minimumHeight = 0, maximumHeight = 100;
    bool lockPosition = true;  ///< It is in force.
    bool blockMotion = false;  ///< It also refuses steps; else it only pulls him back.
    AudioSelector ContactSFX;
    float Volume = 1;
    std::shared_ptr<Sentence> Message;  ///< Shown when he touches it.
    std::shared_ptr<Material> boundaryMaterial;
    Ref<Renderer> boundaryRenderer;

    static bool AnyBlocksMotion(Vec3 from, Vec3 motion, Hit& hit) { return false; }
    static bool AnyBlocksMotion(Vec3 from, Vec3 motion) {
        Hit hit;
        return AnyBlocksMotion(from, motion, hit);
    }
};

}  // namespace game
