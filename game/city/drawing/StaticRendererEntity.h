#pragma once
#include "engine/core/Maths.h"
#include "engine/core/Ref.h"
#include "game/foundation/tables/StaticRendererType.h"

#include <vector>

namespace game {

class StaticGenericRenderer;

/// The props of one kind in one chunk. They are in play while the chunk is near enough; destroyed ones are kept for the
/// day when the world is whole again.
class StaticRendererEntity {
public:
    std::vector<Mat4> points;      ///< In the world.
    std::vector<char> pointsCull;  ///< 1: destroyed.

    void Initialize(const Ref<StaticGenericRenderer>& target) { _renderer = target; }
    bool IsAvailable() const { return !points.empty(); }
    bool isRendering() const { return _rendering; }
    int count() const { return int(points.size()); }  ///< With destroyed ones.

    void AddNew(const Mat4& matrix);  ///< Shown from the next `Add` on.
    void Add();
    void Remove();
    void Clear();
    void ResetCull();
    /// Destroys the one that stands exactly there. False: none does.
    bool Cull(Vec3 position);

private:
    Ref<StaticGenericRenderer> _renderer;
    bool _rendering = false;
};

}  // namespace game
