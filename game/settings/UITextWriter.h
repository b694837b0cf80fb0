#pragma once
#include "engine/scene/Component.h"
#include "game/language/Sentence.h"

#include <optional>

namespace game {

/// Writes into a text of the interface, whether it follows the player's language or not.
class UITextWriter {
public:
    /// A target that can't show sentences, and one that gets none, show the fallback. None: what they show stays.
    static void Set(const Ref<Component>& target, std::shared_ptr<Sentence> sentence,
                    std::optional<std::string_view> fallback);
    static void SetRaw(const Ref<Component>& target, std::string_view text);
};

}  // namespace game
