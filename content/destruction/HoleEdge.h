#pragma once
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Component.h"

namespace game {
class BuildingRoom;
}

namespace content {

enum class WallKind : uint8_t { Struck, Inner, Burst };  ///< The front where one comes in, between rooms, and out.

/// What a wall looks like around a hole: its thickness, bent steel, cracks that run on. It covers the circle that the
/// walls' shader cuts. One half lies in the light of the street, the other in that of the room.
class HoleEdge : public engine::Component {
public:
    WallKind Kind() const;
    static void MakeMeshes();  ///< Before anybody needs them.

private:
    void OnStarted() override;
    void AddLit(const game::BuildingRoom& room, const std::shared_ptr<engine::Mesh>& mesh, bool atEntrance,
                int openEnds);
};

}  // namespace content
