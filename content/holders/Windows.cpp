// What glows at night in the walls of the city.
#include "content/Offered.h"
#include "content/city/BuildingForms.h"
#include "game/foundation/assets/Holders.h"

namespace content {

static std::vector<game::assets::MaterialHolder::Container> MakeCity() {
    return {{"lit windows", {NearWalls(), FarWalls()}}};
}

static const Category<game::assets::MaterialHolder> City{"city", MakeCity};

}  // namespace content
