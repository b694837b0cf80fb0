#pragma once
#include <filesystem>
#include <string>
#include <string_view>

namespace engine {

/// What the game remembers from run to run: whole numbers, decimals and texts, each under a key. Reading and changing
/// them happens in memory. Storing is asked for with `Flush` and happens after the frame, beside the game: all that the
/// frame has changed, or nothing of it. They belong to the main thread.
class Preferences {
public:
    static bool Has(std::string_view key);
    /// `missing` is also the answer when something of another kind lies under the key.
    static int Int(std::string_view key, int missing = 0);
    static float Float(std::string_view key, float missing = 0);
    static std::string Text(std::string_view key, std::string_view missing = {});

    static void Set(std::string_view key, int value);
    static void Set(std::string_view key, float value);
    static void Set(std::string_view key, std::string_view value);
    static void Delete(std::string_view key);
    static void DeleteAll();

    static void Flush();  ///< Costs nothing, however often it is called.

    static void EndFrame();  ///< Called by the frame loop.
    static void StoreNow();  ///< With all that has changed, flushed or not; returns when it is done.

    /// Why nothing can be stored, in technical English; empty while all is well.
    static std::string Problem();
    /// A store that could not be read was kept here; empty when all was well.
    static const std::filesystem::path& KeptDamaged();
    /// In its place came what it held at the start before; else a new one was begun.
    static bool IsRestored();

    static void Reopen();  ///< As after a new start: reads what is stored in `Files::User()`.
};

}  // namespace engine
