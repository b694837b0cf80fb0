#pragma once
#include "engine/core/Delegate.h"
#include "game/Game.h"

#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace game {

class GO_GraphicsSettings;

enum class PresetFileResult { Ok, Cancelled, NotAPresetFile, NewerFile, MissingSettings, ReadFailed, WriteFailed };

/// The graphics options as a small text, to be kept or given to a friend: a line for each, "SHADOWS = 2".
class GraphicsPresetFile {
public:
    static constexpr const char* HEADER = "TAVRO Games | Vantrel | GraphicsPreset";
    static constexpr int FORMAT_VERSION = 1;
    static constexpr const char *VERSION_KEY = "FORMAT_VERSION", *GAME_VERSION_KEY = "GAME_VERSION",
                                *EXPORTED_KEY = "EXPORTED";
    static constexpr const char *FILE_NAME = "Vantrel_GraphicsPreset.txt", *EXTENSION = ".txt", *EXTENSION_NAME = "txt";

    /// Without a page: the defaults.
    static std::string Build(const Ref<GO_GraphicsSettings>& page);

    struct Content {
        std::vector<std::pair<std::string, float>> Values;  ///< In the order of the file.
        std::vector<std::string> UnknownKeys, MissingKeys;
    };
    static PresetFileResult Parse(std::string_view text, Content& content);

    static void Export(const Ref<GO_GraphicsSettings>& page, Delegate<void(PresetFileResult)> done);
    /// Also a file that is newer or lacks something gives what it has.
    static void Import(const Ref<GO_GraphicsSettings>& page, Delegate<void(PresetFileResult)> done);
};

}  // namespace game
