/*
 * Turns texts into file names and spaced labels, and deletes files with a log line for each
 * outcome. The functions share no state and can be called in any order.
 */
#include "game/foundation/helpers/GameUtils.h"

#include "engine/core/Log.h"
#include "engine/core/TextSlices.h"

#include <system_error>

namespace game::GameUtils {

std::string ToSafeFileName(std::string_view input, std::string_view replacement) {
    constexpr std::string_view Forbidden = "<>:\"/\\|?*", Nameless = "unnamed";
    constexpr int MostLetters = 100;
    std::string name;
    for (const char c : input) {
        // The cast keeps bytes from 0x80 up, which are negative where char is signed, from passing
        // for control characters. With "_" as replacement, "a:b" becomes "a_b".
        if (uint8_t(c) < ' ' || Forbidden.find(c) != std::string_view::npos)
            name += replacement;
        else
            name += c;
    }
    // Trimming follows the replacing, so an input of "..." ends up empty and is named "unnamed".
    name = std::string(Trimmed(name, " ."));
    if (name.empty()) return std::string(Nameless);

    // Never in the middle of a letter: all of its bytes but the first begin with the bits 10.
    int letters = 0;
    for (size_t i = 0; i < name.size(); ++i)
        if ((name[i] & 0xC0) != 0x80 && ++letters > MostLetters) return name.substr(0, i);
    return name;
}

bool SafeDeleteFile(const std::filesystem::path& path) {
    std::error_code error;
    // False means either failure or no such file; the error code tells them apart.
    if (std::filesystem::remove(path, error)) {
        Log::Info("deleted ", path.string());
        return true;
    }
    if (error)
        Log::Error("could not delete ", path.string(), ": ", error.message());
    else
        Log::Warning("no file to delete at \"", path.string(), "\"");
    return false;
}

std::string AddSpaceBeforeCapital(std::string_view text) {
    std::string spaced;
    for (const char c : text) {
        // Each capital counts by itself: "MaxHP" becomes "Max H P".
        if (c >= 'A' && c <= 'Z' && !spaced.empty() && spaced.back() != ' ') spaced += ' ';
        spaced += c;
    }
    return spaced;
}

}  // namespace game::GameUtils
