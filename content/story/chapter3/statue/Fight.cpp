#include "content/story/chapter3/statue/Fight.h"

#include "content/foes/infant/InfantPlays.h"
#include "content/story/Films.h"
#include "content/story/chapter3/statue/Statue.h"
#include "engine/input/Script.h"
#include "game/cinematics/SequenceInstance.h"
#include "game/foundation/assets/SelectorSpawner.h"

namespace content {

using engine::Ref, engine::SceneObject;

Ref<SceneObject> PutStatueFight() {
    using namespace statue;
    const Ref<SceneObject> all = engine::NewObject("fight at the statue");
    Raise(*PutWave(all), 1);
    Dive(*PutGull(all), 0);
    const Ref<SceneObject> infant =
        game::SelectorSpawner::SpawnSelector({"infant", "infant", 0}, {Fights, engine::FromEuler(0, South, 0)}, all);
    infant->Get<foes::InfantPlays>()->Territory = 25;  // she stands 170 m away
    return all;
}

namespace {

/// `2 call statue` plays the film, and the fight after it.
const struct Trial : engine::Referable {
    Trial() {
        engine::Script::Offer(
            "statue", {this, [this] {
                           game::SequenceInstance::PlayFromKey(films::SkellyStartKey, true)->_onEnd.Add(this, [] {
                               PutStatueFight();
                           });
                       }});
    }
} Offered;

}  // namespace
}  // namespace content
