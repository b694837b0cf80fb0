/*
 * Sets up the boss fights in a switched-off state and hands back the object to switch on together
 * with the boss's component. Each of the `Put` functions also notes its object in `Last`, which
 * scripts read through `FightPutLast`. The golem and the infant get a sign from `MarkFoe`, which
 * goes away with the event that ends their fight.
 */
#include "content/foes/Fights.h"

#include "content/foes/Showdown.h"
#include "content/foes/swarms/Onslaught.h"
#include "content/foes/swarms/Swarms.h"
#include "content/interface/hud/Markers.h"
#include "engine/timeline/Director.h"
#include "game/enemies/InfantBoss.h"
#include "game/enemies/InfantMind.h"
#include "game/enemies/LarvaBunch.h"
#include "game/enemies/Nullem.h"
#include "game/enemies/SuperMutant.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/hud/ScreenMarker.h"
#include "game/session/GameManager.h"

namespace content {

using namespace engine;

// Holds just the latest fight; the next one put replaces it.
static Ref<SceneObject> Last;
Ref<SceneObject> FightPutLast() { return Last; }

/// Who has flown far away wants to know which of the dots he is.
class HidesNearBy : public Component {
public:
    float Plain = 0;  ///< Metres.

private:
    // Measured anew each frame from the hero to the sign, not to the foe's feet. With `Plain` at
    // 120 the sign over him is off at 119 m and on at 120 m.
    void OnFrame() override {
        const float away = Distance(game::GameManager::Instance()->VyrnPosition(), Object()->Position());
        Object()->Get<game::ScreenMarker>()->Settings->DisableOnScreen = away < Plain;
    }
};

// The sign is a child of the foe, so it follows him. `middle` is in his own axes and lifts it from
// his feet to his body.
void MarkFoe(const Ref<SceneObject>& foe, Vec3 middle, Event<>& ends, float plain) {
    const Ref<SceneObject> sign = NewObject("where he is", foe);
    sign->SetLocalPosition(middle);
    PutOnMap(sign, "skull", Magenta);
    const auto marker = sign->Add<game::ScreenMarker>();
    marker->Target = sign;
    marker->Settings = MarkerWith("skull", Magenta);
    sign->Add<HidesNearBy>()->Plain = plain;
    ends.Add(sign.Raw(), [sign] { Destroy(sign); });
}

// The foe's own object serves as `All`; the boss component may sit anywhere below it.
template <class Boss>
static Fight<Boss> Put(const char* foe, const Pose& at) {
    const Ref<SceneObject> all = game::SelectorSpawner::SpawnSelector({foe, foe, 0}, at);
    all->SetActive(false);
    Last = all;
    return {all, all->FirstInChildren<Boss>(true)};
}

Fight<game::SuperMutant> PutMutant(const Pose& at) { return Put<game::SuperMutant>("mutant", at); }
Fight<game::Nullem> PutGolem(const Pose& at) {
    const Fight<game::Nullem> fight = Put<game::Nullem>("golem", at);
    MarkFoe(fight.Foe->Object(), Up * 5.f, fight.Foe->OnDead);
    return fight;
}

// The stage is switched off before the infant is put below it, so `insideWater` and `Territory`
// are set before the fight goes on.
Fight<game::InfantBoss> PutInfant(const Pose& at, float territory) {
    constexpr double Length = 265;  // seconds; the chapter begins at 55
    // No distance in play reaches this, so the sign over him stays off and the arrow at the edge
    // remains.
    constexpr float Never = 1e6f;
    const Ref<SceneObject> stage = NewObject("fight with the infant");
    stage->SetActive(false);
    Last = stage;
    const Ref<SceneObject> infant = game::SelectorSpawner::SpawnSelector({"infant", "infant", 0}, at, stage);
    const Fight<game::InfantBoss> fight{stage, infant->Get<game::InfantBoss>()};
    fight.Foe->insideWater = true;
    infant->Get<game::InfantMind>()->Territory = territory;
    MarkFoe(infant, Up * 40.f, fight.Foe->OnBeaten, Never);  // he has another one for that
    // It sits below the stage, so the time starts with the fight. At 265 s it holds its last
    // moment, and a victory pauses it earlier.
    const auto clock = NewObject("time left", stage)->Add<Director>();
    clock->Timeline.Length = Length;
    clock->AtEnd = Director::Wrap::Hold;
    clock->PlayOnAwake = true;
    fight.Foe->OnBeaten.Add(clock.Raw(), &Director::Pause);
    return fight;
}

// The larvae are switched off first, then given their onslaught and showdown, so both are in place
// when the fight goes on.
Fight<game::LarvaBunch> PutLarvae(Vec3 at) {
    const Ref<game::LarvaBunch> larvae = AddLarvae(at, true);
    larvae->Object()->SetActive(false);
    LeadOnslaught(larvae);
    Last = larvae->Object();
    foes::BeginShowdown(larvae);
    return {larvae->Object(), larvae};
}

}  // namespace content
