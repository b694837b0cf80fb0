#pragma once
#include "engine/platform/Json.h"
#include "game/Game.h"

#include <string>

namespace game {

/// The player's progress as it travels to another machine: whole numbers and texts under the keys of
/// `ProgressStore::CloudEntries`. Credits travel as a plain number.
class CloudData {
public:
    static constexpr int Version = 1;

    static std::string Write();  ///< {"version":1,"data":{…}}

    /// Takes over what is there; the rest stays. Whoever reads numbers from elsewhere keeps them within their bounds.
    static void Import(const Json& data);
    static void Clear();  ///< As if he had never played.
};

}  // namespace game
