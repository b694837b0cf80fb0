#include "content/story/chapter3/statue/Fight.h"

#include "content/foes/infant/InfantPlays.h"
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

/// `2 call statue` plays the film, and the fight after it. Who has lost sees less of it: `2 call statue again`.
const struct Trial : engine::Referable {
    Trial() {
        engine::Script::Offer("statue", {this, [this] { Play(); }});
        engine::Script::Offer("statue again", {this, [this] {
                                                   const Ref<game::SequenceInstance> film = Play();
                                                   film->_onStart.Add(this, [film] { film->JumpToMarker("again"); });
                                               }});
    }
    Ref<game::SequenceInstance> Play() {
        const Ref<game::SequenceInstance> film = game::SequenceInstance::PlayFromKey("at the statue", true);
        film->_onEnd.Add(this, [] { PutStatueFight(); });
        return film;
    }
} Offered;

}  // namespace
}  // namespace content
