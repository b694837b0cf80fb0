// People under stones, as an incident brings them: one waits, over the other they break one after the other.
#include "content/gallery/Gallery.h"
#include "content/gallery/Toys.h"
#include "content/people/Pedestrian.h"
#include "content/people/Townsfolk.h"
#include "content/sky/Sky.h"
#include "engine/core/Routine.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "game/destruction/PropDestruction.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/people/AIPedestrianController.h"
#include "game/population/CityAliveManager.h"
#include "game/quests/StuckBetweenInstance.h"

namespace content {
namespace {

using namespace engine;

// The holder object stays inactive until the fields are filled, so what hangs on it cannot start
// half set up. The city component itself is disabled as well, and still lends its zones and its
// pedestrian controller to whoever asks for them.
void AddPeople() {
    const Ref<SceneObject> life = NewObject("people");
    life->SetActive(false);
    const auto city = life->Add<game::CityAliveManager>();
    city->SetEnabled(false);  // nobody else comes
    city->PedestrainZones = NewObject("looks", life)->Add<game::AISpawnerZone>();
    city->PedestrainZones->Presets = Townsfolk::Everybody().Figures;
    city->PedestrainZones->PresetIndices = Townsfolk::Everybody().Citizens;
    city->Pursuit.HeatZone = NewObject("zone", life)->Add<game::ZoneInstance>();
    city->Pedestrain_Controller = PedestrianTemplate();
    life->SetActive(true);
}

class StonesShow : public Component {
    // Hands back the part of the spawned object that knows its stones. The aside value moves it
    // along x, and turn is in degrees about the upright axis.
    static Ref<game::StuckBetweenInstance> Bury(float aside, float turn) {
        const Pose place{{aside, 0, 0}, AngleAxis(turn, Up)};
        return game::SelectorSpawner::SpawnSelector({"under stones", "somebody", 0}, place)
            ->Get<game::StuckBetweenInstance>();
    }
    void OnStarted() override {
        // The result is dropped on purpose: nothing frees this one, so it stays under its stones
        // beside the other for comparison.
        Bury(-2, 90);
        StartRoutine(Free(Bury(2, 60)));
    }
    Routine Free(Ref<game::StuckBetweenInstance> one) {
        constexpr double First = 2, Next = 1;  // seconds
        co_await Seconds(First);
        // Walks a copy of the list, because the routine sleeps between two stones and the copy
        // stays the same whatever happens to the original meanwhile.
        for (const auto& stone : std::vector(one->Stones)) {
            // A reference may have gone empty before its turn comes. It is skipped, but its second
            // is still waited out: the first stone goes at 2 s, the next at 3 s, then 4 s.
            if (stone) stone->DestroyPropInstant(Vec3(0));
            co_await Seconds(Next);
        }
    }
};

Routine Build() {
    const Ref<Camera> camera = NewObject("camera")->Add<Camera>();
    camera->IsMain = true;
    camera->FieldOfView = 42;
    camera->Object()->SetPosition({0, 3.4f, -6.5f});
    camera->Object()->LookAt({0, 0.4f, 0});
    AddSky(11);
    const Ref<SceneObject> floor = NewObject("pavement");
    content::Show(floor, BoxMesh({30, 0.2f, 30}, {0, -0.1f, 0}), Color::Hex(0xB9B4AA));
    floor->Add<BoxCollider>()->SetSize({30, 0.2f, 30});
    AddPeople();
    NewObject("show")->Add<StonesShow>();
    co_return;
}

const GalleryScene Added{"UnderStones", Build};

}  // namespace
}  // namespace content
