#pragma once
#include "engine/core/RoutineHandle.h"
#include "engine/physics/Collider.h"
#include "engine/scene/OnlyOne.h"
#include "game/Game.h"

#include <deque>

namespace engine {
class Mesh;
}

namespace game {

/// Takes collapsed buildings off the map. Below its object lie the houses as the map shows them; in each of their
/// meshes the triangles go that lie within the building's box. A background task looks for them, for one building at a
/// time.
class MiniMapDestroyer : public Component, public OnlyOne<MiniMapDestroyer> {
public:
    Ref<SceneObject> FracturedCube;  ///< Template of what one sees then, for three seconds: 2 m wide, on the ground.
    float threshold = 0.5f;          ///< Metres around the box that go as well,
    float RoofHeight = 60;           ///< and above it: roofs and upper steps stand on a building's cells.

    void DestroyBuilding(const Ref<BoxCollider>& buildingBox);
    void ResetMesh();  ///< All are back.
    bool IsCarving() const { return bool(_loop); }

private:
    /// What the task knows of a mesh. It writes `Triangles` while the main thread leaves them alone.
    struct Piece {
        std::vector<Vec3> Vertices;
        std::vector<uint32_t> Triangles, Original;  ///< What was taken away is a triangle of three zeros.
        bool IsChanged = false;
    };
    struct City {
        std::vector<Piece> Pieces;
    };
    struct CarveJob {
        Mat4 combinedMatrix{1};  ///< From the map into the building's box.
        Vec3 localCenter{0}, halfSize{0};
    };

    void OnStarted() override;
    Routine ProcessQueueAsync();
    void ShowChanges(const Ref<BoxCollider>& box);
    void Restore();
    static void CarveTriangles(City& city, const CarveJob& job);

    std::shared_ptr<City> _city;                // shared with the task, which may outlive the map
    std::vector<std::shared_ptr<Mesh>> _shown;  // a mesh for each piece; none may end in the task
    std::deque<Ref<BoxCollider>> pendingBoxes;
    RoutineHandle _loop;
    bool _isStale = false;  // a reset came while the task was at work
};

}  // namespace game
