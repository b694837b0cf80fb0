// For scripts: what can happen to the hero. `2 call Somebody` brings whoever is nearest, `2 call Fling` throws him off
// his feet, `2 call Missile` fires one at him.
#include "engine/input/Script.h"
#include "engine/render/Camera.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/hero/VyrnController.h"
#include "game/hero/projectiles/ProjectileBase.h"
#include "game/population/CityAliveManager.h"

#include <algorithm>

namespace content {
namespace {

using namespace engine;

// Offers its calls when the program starts; each finds the hero through his state only when it
// runs, so he must exist by then.
const struct Dangers {
    Dangers() {
        Script::Offer("Somebody", &Call);
        // The plus makes a plain function pointer of the lambda, the same kind of thing as &Call
        // above.
        Script::Offer(
            "Trap", +[] { game::VyrnState::Instance()->vyrn->TriggerNulliteState(); });
        Script::Offer(
            "evil", +[] { game::VyrnState::Instance()->SetGoodMode(false); });
        Script::Offer(
            "good", +[] { game::VyrnState::Instance()->SetGoodMode(true); });
        Script::Offer(
            "Knock", +[] { Knock(false); });
        Script::Offer(
            "Fling", +[] { Knock(true); });
        Script::Offer(
            "Missile", +[] { Fire(game::GlobalAssets::Missile); });
        Script::Offer(
            "Fireball", +[] {
                Fire({"effects", "projectile", 0});
            });
        Script::Offer(
            "Stone", +[] {
                const SceneObject& hero = *game::VyrnState::Instance()->vyrn->Object();
                const Vec3 place = hero.Position() + hero.Forward() * 6.f - Up * 0.9f;
                game::SelectorSpawner::SpawnSelector(game::GlobalAssets::NulliteStone, {place, NoRotation});
            });
    }
    /// Whoever is nearest comes over.
    static void Call() {
        // The nearest one isn't led over but set down at once, 2.4 m from the hero in the
        // direction the camera looks, flattened to the ground plane.
        const SceneObject& hero = *game::VyrnState::Instance()->vyrn->Object();
        const auto people = game::CityAliveManager::Instance()->PedestrianSpawner.SpawnedNPCs();
        // Squared distances give the same order without a root. One who is gone counts as 1e9,
        // some 31 km away, and so loses to anybody nearer.
        const auto nearest = std::ranges::min_element(people, {}, [&](const Ref<SceneObject>& one) {
            return one ? SquaredDistance(one->Position(), hero.Position()) : 1e9f;
        });
        // An empty list gives the end, which must be ruled out before it is dereferenced; the
        // second test catches a list in which everybody is gone.
        if (nearest == people.end() || !*nearest) return;
        (*nearest)->SetPosition(hero.Position() +
                                glm::normalize(ProjectOnPlane(engine::Camera::Main()->Object()->Forward(), Up)) * 2.4f -
                                Up * 0.9f);
    }
    static void Knock(bool flies) {
        game::VyrnController& hero = *game::VyrnState::Instance()->vyrn;
        // The blow comes from 3 m in front of him, and the push goes against his own forward, so
        // he is driven backwards, harder if he is to fly.
        const Vec3 from = hero.Object()->Position() + hero.Object()->Forward() * 3.f;
        hero.BigHitReaction(from, hero.Object()->Forward() * (flies ? -24.f : -14.f), flies, false, "fireball");
    }
    static void Fire(const game::PrefabSelector& what) {
        const Ref<SceneObject> hero = game::VyrnState::Instance()->vyrn->Object();
        // About 35 m away, mostly ahead but also to the right and above, so the shot comes in at a
        // slant.
        const Vec3 from = hero->Position() + hero->Forward() * 34.f + hero->Right() * 6.f + Up * 5.f;
        const Ref<SceneObject> shot =
            game::SelectorSpawner::SpawnSelector(what, {from, LookRotation(hero->Position() - from)});
        // The target is set after spawning, so whatever is fired needs a ProjectileBase on the
        // spawned object itself.
        shot->Get<game::ProjectileBase>()->Target = hero;
    }
} Offered;

}  // namespace
}  // namespace content
