#pragma once
#include "content/destruction/Fracture.h"
#include "engine/scene/SceneObject.h"

namespace content {

struct Room;

/// A straight way through a building, as wide as one of its cells. Whoever flies along it finds each wall open, and a
/// furnished room behind it.
class WayThrough : public engine::Component {
public:
    static constexpr float Cell = 8;

    /// The way that begins where somebody would hit a building. None when he would fly past it.
    static engine::Ref<WayThrough> Into(const engine::Ref<engine::SceneObject>& building, Vec3 from, Vec3 way);

    /// Opens what he will have reached in a moment.
    void Pass(Vec3 who, float speed);
    bool Holds(Vec3 who) const;
    Vec3 Entrance() const { return Object()->Position(); }
    Vec3 Way() const { return Object()->Forward(); }
    float Length() const { return float(_rooms) * Cell; }

private:
    void Open(int wall);
    void PierceFacade();
    void AddRoom(int number);
    void AddExit();
    engine::Ref<engine::MeshRenderer> AddPart(int room, const std::shared_ptr<engine::Mesh>& mesh,
                                              const std::shared_ptr<engine::Material>& material, engine::Color wall);
    void ThrowWall(int wall);
    void ThrowDust(int wall);
    const Room& RoomAt(int number) const;
    bool IsFacade(int wall) const { return wall == 0 || wall == _rooms; }

    engine::Ref<engine::SceneObject> _building;
    engine::Ref<engine::MeshRenderer> _pierced;            // what stands in its place
    int _rooms = 0, _open = 0;                             // walls that are open
    std::vector<engine::Ref<engine::SceneObject>> _shown;  // the rooms
};

}  // namespace content
