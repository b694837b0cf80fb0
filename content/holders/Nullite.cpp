/*
 * Offers the stone made by MakeNulliteStone as the single entry of the prefab category "nullite".
 */
#include "content/effects/Nullite.h"
#include "content/Offered.h"
#include "game/foundation/assets/Holders.h"

namespace content {

static std::vector<game::PrefabHolder::Container> MakeNullite() {
    return {
        {"nullite stone", {MakeNulliteStone()}},
    };
}

static const Category<game::PrefabHolder> AddedNullite{"nullite", MakeNullite};

}  // namespace content
