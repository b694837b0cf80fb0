// For scripts: somebody who stands before the hero. `2 call thug`, `2 call thugs`, `2 call far thugs`, `2 call
// trapped`, `4 call free them`, `2 call shields`; and nobody at all: `2 call clear street`, `9 call give street back`.
#include "engine/input/Script.h"
#include "engine/scene/SceneObject.h"
#include "game/foundation/tables/PedestrianAnimHashes.h"
#include "game/hero/VyrnController.h"
#include "game/people/AIPedestrianController.h"
#include "game/population/CityAliveManager.h"

namespace content {
namespace {

using engine::Ref, engine::Vec3;
using game::CityAliveManager, game::GenericPedestrian, game::PedestrianPreset;
using Hashes = game::PedestrianAnimHashes;

// Everybody put there since the last "free them"; further calls add to it. Entries may have gone
// in the meantime.
std::vector<Ref<GenericPedestrian>> company;
Ref<engine::SceneObject> clearing;

/// They turn their backs to him.
void Put(int count, float away, PedestrianPreset who) {
    constexpr float Apart = 2.2f;  // metres
    CityAliveManager& city = *CityAliveManager::Instance();
    const engine::SceneObject& hero = *game::VyrnController::Instance()->Object();
    for (int i = 0; i < count; ++i) {
        // Centred on the hero's line of sight: three stand at -2.2, 0 and 2.2 m, a single one at
        // 0.
        const Vec3 place = hero.ToWorld({(float(i) - float(count - 1) / 2) * Apart, 0, away});
        // The height is fixed instead of taken from the hero, so they're put at street level even
        // when he is in the air. His own rotation is what turns their backs to him.
        company.push_back(city.ManualSpawnPedestrian({place.x, 0.2f, place.z}, hero.Rotation(), false,
                                                     city.GetPedestrianPresetIndex(who), false, false));
    }
}

void Trap(const Ref<GenericPedestrian>& person) {
    // Whoever has no such controller only loses his prop and gets the animation.
    if (const auto mind = person->Object()->Get<game::AIPedestrianController>()) mind->SetCustomState(true);
    person->DestroyProp();
    person->PlayInOverrideLayer(Hashes::Stuck, 0.1f, 0);
}
// Takes back the custom state and the stuck pose, and only then hands the person over to the city.
void Free(const Ref<GenericPedestrian>& person) {
    if (const auto mind = person->Object()->Get<game::AIPedestrianController>()) mind->SetCustomState(false);
    person->PlayInOverrideLayer(Hashes::StandF, 0.1f, 0);
    CityAliveManager::Instance()->ManualToAutoPedestrian(person);
}

// Its constructor offers the calls when the program starts. The hero and the city are looked up
// only when a call runs, so they needn't exist before that.
const struct Caller : engine::Referable {
    Caller() {
        const auto offer = [this](const char* name, auto call) { engine::Script::Offer(name, {this, call}); };
        offer("thugs", [] { Put(3, 12, PedestrianPreset::Thug); });
        offer("thug", [] { Put(1, 2.4f, PedestrianPreset::Thug); });
        offer("far thugs", [] { Put(3, 110, PedestrianPreset::Thug); });
        offer("officers", [] { Put(2, 14, PedestrianPreset::Swat); });
        offer("trapped", [] {
            Put(3, 5, PedestrianPreset::Default);
            // Goes through the whole company, so thugs called earlier are trapped as well.
            for (const Ref<GenericPedestrian>& person : company) Trap(person);
        });
        offer("free them", [] {
            // The list is emptied before the first one is freed, so a second call can't free the
            // same people again.
            for (const Ref<GenericPedestrian>& person : std::exchange(company, {}))
                if (person) Free(person);
        });
        offer("clear street", [] {
            constexpr float Wide = 90;  // metres
            clearing = engine::NewObject("clear street");
            // Taken once: the zone stays where the hero was at the call and doesn't follow him.
            clearing->SetPosition(game::VyrnController::Instance()->Object()->Position());
            const auto zone = clearing->Add<game::AIRuntimeRadius>();
            zone->Radius = Wide;
            zone->_2DMode = true;
        });
        offer("give street back", [] { Destroy(clearing); });
        offer("shields", [] {
            Put(3, 5, PedestrianPreset::Default);
            for (int i = 0; i < 3; ++i) company[size_t(i)]->SetShield(2 * i);
        });
    }
} Offered;

}  // namespace
}  // namespace content
