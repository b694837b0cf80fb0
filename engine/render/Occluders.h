#pragma once
#include "engine/core/Maths.h"

#include <span>
#include <vector>

namespace engine {

/// Large solid things close to the main camera. What stands wholly behind one of them is left out of its picture.
class Occluders {
public:
    struct Box {
        Vec3 Center{0};
        Mat3 HalfSides{1};  ///< From the centre to the middles of three faces, at right angles.
    };
    /// Until they are set again. Each is asked about everything: a dozen is many.
    static void Set(std::span<const Box> boxes) { _boxes.assign(boxes.begin(), boxes.end()); }
    static std::span<const Box> All() { return _boxes; }

private:
    static inline std::vector<Box> _boxes;
};

}  // namespace engine
