#pragma once
#include "engine/scene/Component.h"
#include "game/Game.h"

#include <map>
#include <string>
#include <vector>

namespace game {

/// Keeps one of several variants of an object and lets the others go. Then it goes itself.
class RandomDestroy : public Component {
public:
    struct DestroyOption {
        Ref<SceneObject> Target;
        int Weight = 1;  ///< How often it is kept, against the others.
    };
    /// Objects with the same key take turns, so that all variants come in proportion. Their options are alike. Empty:
    /// each draws for itself.
    std::string Key;
    std::vector<DestroyOption> Options;
    bool SetActiveTheRemaining = false;

private:
    void OnCreated() override;
    size_t Choose() const;
    size_t Draw() const;
    size_t TakeTurn() const;

    // For the whole run, by key: the options in the order in which they are kept, and whose turn is next.
    static inline std::map<std::string, std::vector<size_t>> ShuffleMemory;
    static inline std::map<std::string, size_t> MemoryPointer;
};

}  // namespace game
