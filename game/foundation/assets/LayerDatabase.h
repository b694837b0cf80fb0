#pragma once
#include "engine/physics/Physics.h"
#include "engine/scene/Resources.h"
#include "game/Game.h"

#include <string>
#include <vector>

namespace game {

/// Which layers count as ground, what enemy shots hit, and so on: masks by name, written by content.
class LayerDatabase : public DataAsset {
public:
    static constexpr const char* Path = "tables/LayerDatabase";

    struct LayerEntry {
        std::string ID;
        LayerMask Mask = 0;
    };
    std::vector<LayerEntry> entries;  ///< Of two with the same name the last counts.

    /// Loaded by the first who asks; none if content has none.
    static std::shared_ptr<LayerDatabase> Instance();
    /// Runs before the first scene; until then every mask is empty.
    static void Initialize() { Instance(); }
    void RebuildCache();

    static bool isAvailable(std::string_view id);
    static LayerMask GetMask(std::string_view id);  ///< Empty for an unknown name.
};

/// Names a mask of the database in a field: `LayerSelector Ground{"Ground"};`
class LayerSelector {
public:
    std::string id;

    LayerSelector() = default;
    explicit LayerSelector(std::string id) : id(std::move(id)) {}

    /// Looked up once.
    LayerMask Mask() const {
        if (!_isCached) {
            _mask = LayerDatabase::GetMask(id);
            _isCached = true;
        }
        return _mask;
    }
    operator LayerMask() const { return Mask(); }

private:
    mutable LayerMask _mask = 0;
    mutable bool _isCached = false;
};

}  // namespace game
