#pragma once
#include "engine/scene/Resources.h"
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

#include <functional>
#include <map>

namespace game {

class SequenceInstance;

/// All sequences that content knows, by key.
class SequenceHolder : public DataAsset {
public:
    static constexpr const char* AssetName = "SequenceHolder";
    static constexpr const char* UngroupedLabel = "Ungrouped";

    /// The template of a sequence, made when it is first asked for: a film takes a while.
    class Template {
    public:
        Template() = default;
        template <class F>
            requires std::is_invocable_r_v<Ref<SceneObject>, F>
        Template(F make) : _make(std::move(make)) {}
        Ref<SceneObject> Get() const;

    private:
        mutable std::function<Ref<SceneObject>()> _make;  // until then
        mutable Ref<SceneObject> _made;
    };
    struct Entry {
        std::string Key;  ///< By which missions and other sequences ask for it; case counts.
        Template Prefab;
        std::string Group{};
        std::function<void()> Prepare{};  ///< Begins to make what takes long, like voices; returns at once.
    };
    std::vector<Entry> entries;  ///< Of two with the same key the first one counts.

    static std::shared_ptr<SequenceHolder> Instance();
    static void Initialize() { Instance(); }
    static std::span<const Entry> Entries();
    void RebuildCache();  ///< After a change of `entries`.

    static Ref<SceneObject> Get(std::string_view key);  ///< Logs why there is none.
    static bool TryGet(std::string_view key, Ref<SceneObject>& prefab);
    static bool Contains(std::string_view key);
    static Ref<SequenceInstance> FindSequence(const Ref<SceneObject>& root);
    static Ref<SequenceInstance> GetSequence(std::string_view key);  ///< That of the template: to read, not to play.
    static std::vector<std::string> GetKeys();
    static std::vector<std::string> GetGroups();

    /// It and what follows it without the player will be wanted soon. Unprepared ones make the game wait.
    static void Prepare(std::string_view key);

    /// A copy of it, where its template stands. Asleep it waits for `SequenceInstance::WakeUp`. None when there is no
    /// such sequence.
    static Ref<SequenceInstance> Spawn(std::string_view key, bool startAsleep);

private:
    const Entry* Find(std::string_view key);
    std::map<std::string, const Entry*, std::less<>> _byKey;
};

}  // namespace game
