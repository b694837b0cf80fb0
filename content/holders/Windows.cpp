// The windows of the city.
#include "content/Offered.h"
#include "content/city/BuildingForms.h"
#include "content/destruction/Materials.h"
#include "game/foundation/assets/Holders.h"

namespace content {

// The lists share their first two materials; the third is FarWalls for lit windows and
// PiercedWalls for those close by.
static std::vector<game::assets::MaterialHolder::Container> MakeCity() {
    return {{"lit windows", {NearWalls(), ShopFronts(), FarWalls()}},
            {"windows close by", {NearWalls(), ShopFronts(), PiercedWalls()}}};
}

static const Category<game::assets::MaterialHolder> City{"city", MakeCity};

}  // namespace content
