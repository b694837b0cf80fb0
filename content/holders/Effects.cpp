// What bursts, breaks and flashes.
#include "content/Offered.h"
#include "content/effects/GroundCrack.h"
#include "game/foundation/assets/Holders.h"

namespace content {

static std::vector<game::PrefabHolder::Container> MakeEffects() {
    return {
        {"ground crack",
         {MakeGroundCrack(GroundKind::Street), MakeGroundCrack(GroundKind::Terrain),
          MakeGroundCrack(GroundKind::Beach)}},
    };
}

static const Category<game::PrefabHolder> Added{"effects", MakeEffects};

}  // namespace content
