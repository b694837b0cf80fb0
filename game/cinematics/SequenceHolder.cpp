/*
 * Finds sequences by key and makes copies of their templates. `Instance` loads the asset and
 * builds `_byKey`, and the static lookups go through it; a template is made at the first
 * `Template::Get` and then kept. `Spawn` copies that template, so the holder's own one isn't
 * played. `Prepare` walks ahead along connected sequences, to have their templates made before
 * they are needed.
 */
#include "game/cinematics/SequenceHolder.h"

#include "engine/core/Log.h"
#include "game/cinematics/SequenceInstance.h"

#include <algorithm>

namespace game {

Ref<SceneObject> SequenceHolder::Template::Get() const {
    // Taken out before it is called: it runs once at most, even if it yields nothing or asks for
    // itself meanwhile.
    if (const auto make = std::exchange(_make, nullptr)) _made = make();
    return _made;
}

std::shared_ptr<SequenceHolder> SequenceHolder::Instance() {
    static std::shared_ptr<SequenceHolder> instance;
    if (instance) return instance;
    // After a failed load `instance` stays null, so the next call tries again and logs again.
    instance = Resources::Load<SequenceHolder>(AssetName);
    if (instance)
        instance->RebuildCache();
    else
        Log::Error("there is no ", AssetName, " to find sequences in");
    return instance;
}

std::span<const SequenceHolder::Entry> SequenceHolder::Entries() {
    const std::shared_ptr<SequenceHolder> holder = Instance();
    return holder ? std::span<const Entry>(holder->entries) : std::span<const Entry>();
}

// The map points into `entries`. When that vector grows or is replaced, the pointers dangle until
// this is called again.
void SequenceHolder::RebuildCache() {
    _byKey.clear();
    for (const Entry& entry : entries)
        if (!entry.Key.empty() && !_byKey.emplace(entry.Key, &entry).second)
            Log::Warning("two sequences are called ", entry.Key, "; the first one counts");
}

const SequenceHolder::Entry* SequenceHolder::Find(std::string_view key) {
    if (_byKey.empty()) RebuildCache();
    const auto found = _byKey.find(key);
    return found == _byKey.end() ? nullptr : found->second;
}

bool SequenceHolder::TryGet(std::string_view key, Ref<SceneObject>& prefab) {
    prefab = nullptr;
    if (key.empty()) return false;
    const std::shared_ptr<SequenceHolder> holder = Instance();
    if (const Entry* entry = holder ? holder->Find(key) : nullptr) prefab = entry->Prefab.Get();
    return bool(prefab);
}

// Asks for the template itself, so the first question can take as long as making it.
bool SequenceHolder::Contains(std::string_view key) {
    Ref<SceneObject> prefab;
    return TryGet(key, prefab);
}

Ref<SceneObject> SequenceHolder::Get(std::string_view key) {
    Ref<SceneObject> prefab;
    if (!TryGet(key, prefab) && !key.empty() && Instance())
        Log::Warning(Instance()->Find(key) ? "no template for the sequence " : "there is no sequence ", key);
    return prefab;
}

Ref<SequenceInstance> SequenceHolder::FindSequence(const Ref<SceneObject>& root) {
    return root ? root->FirstInChildren<SequenceInstance>(true) : nullptr;
}

Ref<SequenceInstance> SequenceHolder::GetSequence(std::string_view key) {
    const Ref<SceneObject> prefab = Get(key);
    const Ref<SequenceInstance> sequence = FindSequence(prefab);
    if (prefab && !sequence) Log::Warning("nothing plays in the template of the sequence ", key);
    return sequence;
}

void SequenceHolder::Prepare(std::string_view key) {
    const std::shared_ptr<SequenceHolder> holder = Instance();
    // Bounded by the number of entries: if a holder has just two sequences that follow each other
    // in a ring, each is visited once and the walk ends.
    for (size_t links = 0; holder && links < holder->entries.size(); ++links) {
        const Entry* const entry = holder->Find(key);
        if (!entry) return;
        if (entry->Prepare) entry->Prepare();
        const Ref<SequenceInstance> sequence = FindSequence(entry->Prefab.Get());
        if (!sequence || !sequence->PlayConnectedSequence) return;
        key = sequence->ConnectedSequenceKey;
    }
}

Ref<SequenceInstance> SequenceHolder::Spawn(std::string_view key, bool startAsleep) {
    // Makes sure that the template holds a `SequenceInstance`, so that the copy has one too and
    // needs no check.
    if (!GetSequence(key)) return nullptr;
    const Ref<SequenceInstance> sequence = FindSequence(Instantiate(Get(key)));
    sequence->SourceKey = key;
    if (startAsleep) sequence->Object()->SetActive(false);
    return sequence;
}

// Keeps the order of `entries` and drops empty and repeated texts. In `GetGroups`, the groups "a",
// none and "a" give "a" and "Ungrouped".
template <class Of>
static std::vector<std::string> Distinct(Of of) {
    std::vector<std::string> texts;
    for (const SequenceHolder::Entry& entry : SequenceHolder::Entries())
        if (std::string text = of(entry); !text.empty() && std::ranges::find(texts, text) == texts.end())
            texts.push_back(std::move(text));
    return texts;
}

std::vector<std::string> SequenceHolder::GetKeys() {
    return Distinct([](const Entry& entry) { return entry.Key; });
}

std::vector<std::string> SequenceHolder::GetGroups() {
    return Distinct([](const Entry& entry) { return entry.Group.empty() ? UngroupedLabel : entry.Group; });
}

}  // namespace game
