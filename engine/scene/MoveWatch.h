#pragma once
#include "engine/core/Ref.h"

#include <span>
#include <vector>

namespace engine {

class SceneObject;

/// Tells which of some objects moved, by their own doing or with their parents. Costs nothing for what stands still.
/// There can be eight of them; each subsystem keeps one.
class MoveWatch {
public:
    enum Change : uint8_t {
        Moved = 1,  ///< Or turned.
        Scaled = 2,
        Reparented = 4,  ///< It, or something above it. Also: it got another place among its siblings.
        Relayered = 8,
    };
    struct News {
        SceneObject* Object;
        uint8_t What;  ///< One or more changes.
    };

    MoveWatch();
    MoveWatch(const MoveWatch&) = delete;
    ~MoveWatch();

    void Add(SceneObject& object);
    void Remove(SceneObject& object);
    /// What happened to the living since the last call, in the order of first happening. Good until the next call.
    std::span<const News> Take();

private:
    friend class SceneObject;
    int _shift;
    std::vector<Ref<SceneObject>> _noted;
    std::vector<News> _taken;
};

}  // namespace engine
