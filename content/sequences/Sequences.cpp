/*
 * Gathers the sequences that content registers, and offers them to scripts and as one asset. An
 * entry comes in through AddSequence, either directly or by way of a Sequence object. MakeHolder
 * copies the list and sorts it by key, so an entry added later is not in a holder already made.
 * NewSequence and StandIn build the objects of which a film consists.
 */
#include "content/sequences/Sequences.h"

#include "content/Offered.h"
#include "engine/input/Script.h"
#include "engine/scene/Scene.h"
#include "game/cinematics/SequenceHolder.h"
#include "game/cinematics/commands/DynamicSignalReceiver.h"
#include "game/cinematics/flow/SequenceFlowController.h"

#include <algorithm>

namespace content {

using game::SequenceHolder, game::SequenceInstance;

// Made on first use, so a static object in another file can register before this file's own
// statics are set up.
static std::vector<SequenceHolder::Entry>& All() {
    static std::vector<SequenceHolder::Entry> all;
    return all;
}

void SkipFilms() {
    constexpr double Rest = 0.2;  // seconds of it that still play
    for (const Ref<SequenceInstance>& film : engine::Scene::All<SequenceInstance>()) {
        const Ref<engine::Director> director = film->Object()->Get<engine::Director>();
        // The later of the two times wins, so no film is thrown back: of 60 seconds, one at 20
        // jumps to 59.8, while one at 59.9 stays there.
        if (film->IsRunning()) director->SetTime(std::max(director->Time(), director->Duration() - Rest));
    }
}

void AddSequence(SequenceHolder::Entry entry) {
    static struct Projectionist : engine::Referable {  // as long as the program runs
        /// `8 call skip film`: for who rehearses what comes after it.
        Projectionist() { engine::Script::Offer("skip film", &SkipFilms); }
    } all;
    // The function keeps its own copy of the key, and this has to happen before the entry is moved
    // away below.
    engine::Script::Offer("sequence " + entry.Key,
                          {&all, [key = entry.Key] { SequenceInstance::PlayFromKey(key, true); }});
    All().push_back(std::move(entry));
}

Sequence::Sequence(std::string key, Ref<SequenceInstance> (*make)(), std::string group) {
    AddSequence({std::move(key), [make]() -> Ref<SceneObject> { return make()->Object()->Root(); }, std::move(group)});
}

static std::shared_ptr<SequenceHolder> MakeHolder() {
    const auto holder = std::make_shared<SequenceHolder>();
    holder->entries = All();
    std::ranges::sort(holder->entries, {}, &SequenceHolder::Entry::Key);
    return holder;
}
static const Offered Holder{SequenceHolder::AssetName, MakeHolder};

Ref<SequenceInstance> NewSequence(const std::string& name, Vec3 place, float turn) {
    const Ref<SceneObject> stage = engine::NewTemplate(name), player = engine::NewObject(name, stage);
    stage->SetPose({place, engine::FromEuler(0, turn, 0)});
    player->Add<engine::Director>();
    player->Add<game::SequenceFlowController>();
    player->Add<game::DynamicSignalReceiver>();
    return player->Add<SequenceInstance>();
}

Ref<SceneObject> StandIn(const Ref<SequenceInstance>& sequence, std::string name, const engine::Pose& place) {
    const Ref<SceneObject> standIn = engine::NewObject(std::move(name), sequence->Object()->Parent());
    standIn->SetLocalPose(place);
    return standIn;
}

}  // namespace content
