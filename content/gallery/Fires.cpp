// Fires on a wall, as an incident brings them: young, grown, blown at, and one that goes out.
#include "content/gallery/Gallery.h"
#include "content/gallery/Toys.h"
#include "content/sky/Sky.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/render/effects/Bloom.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/hero/fight/VyrnLaserTarget.h"
#include "game/quests/BuidlingFireInstance.h"

namespace content {
namespace {

using namespace engine;
using game::LaserType;

class FiresShow : public Component {
    // Lights one fire and returns its laser target, through which OnFrame can blow at it later.
    // The strength has to be in Health before the first hit, because that hit is what gives the
    // fire its size.
    Ref<game::VyrnLaserTarget> Light(float aside, float strength) {
        const auto fire =
            game::SelectorSpawner::SpawnSelector({"fires", "wall", 0}, {{aside, 12, -0.1f}, LookRotation(-Forward)});
        fire->Get<game::BuidlingFireInstance>()->Health = strength;
        const auto target = fire->Get<game::VyrnLaserTarget>();
        target->TakeDamage(Vec3(0), Forward, LaserType::Normal);  // it takes the size of its strength
        return target;
    }
    // The first two fires are left to burn, so their targets are dropped; the other two are kept
    // for OnFrame.
    void OnStarted() override {
        Light(-16, 100);
        Light(-7, 190);
        _blown = Light(4, 300);
        _out = Light(14, 150);
    }
    void OnFrame() override {
        constexpr double Until = 3;  // seconds
        // Blown at from the first frame on, with no end.
        if (_blown) _blown->TakeDamage(Vec3(0), Forward, LaserType::Air);
        // This one burns undisturbed for three seconds, then gets air in each frame. The check of
        // the reference comes first, so an empty one is passed over.
        if (_out && Time::Now() > Until) _out->TakeDamage(Vec3(0), Forward, LaserType::Air);
    }
    Ref<game::VyrnLaserTarget> _blown, _out;
};

Routine Build() {
    const Ref<Camera> camera = NewObject("camera")->Add<Camera>();
    camera->IsMain = true;
    camera->FieldOfView = 50;
    camera->Object()->SetPose({{0, 12, -38}, FromEuler(-4, 0, 0)});
    camera->Object()->Add<Bloom>();
    AddSky(15);
    const Ref<SceneObject> wall = NewObject("wall");
    Show(wall, BoxMesh({46, 44, 8}, {0, 18, 4}), Color::Hex(0xD8C4A8));
    NewObject("show")->Add<FiresShow>();
    co_return;
}

const GalleryScene Added{"Fires", Build};

}  // namespace
}  // namespace content
