#pragma once
// Where things lie on this machine, and whole files in one call.
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

class Files {
public:
    /// The project: shaders, fonts and tables are read below it. Found from the program's own place.
    static const std::filesystem::path& Root();
    /// Where the program lies, with what belongs to it.
    static const std::filesystem::path& Program();
    /// For what can be made again: generated meshes, sounds, compiled shaders. Shared by all runs.
    static const std::filesystem::path& Cache();
    /// What belongs to the player: preferences, session, pictures.
    static const std::filesystem::path& User();

    /// Tests and headless runs keep to folders of their own. Call it before anything reads or writes there.
    static void SetRoot(std::filesystem::path folder);
    static void SetCache(std::filesystem::path folder);
    static void SetUser(std::filesystem::path folder);

    /// None when there is no such file or it cannot be read.
    static std::optional<std::string> Read(const std::filesystem::path& file);

    enum class Access { Everyone, OnlyUser };
    /// Makes missing folders. Whoever reads meanwhile, or after a crash, sees the old file or the new one whole.
    static bool Write(const std::filesystem::path& file, std::string_view bytes, Access access = Access::Everyone);
    /// The same for what can be made again. It doesn't wait for the disk: a power cut may leave a damaged file.
    static bool WriteToCache(const std::filesystem::path& file, std::string_view bytes);
    /// Whether so much is left on the cache's disk. The last of it belongs to the player's progress.
    static bool HasRoomToCache(uintmax_t megabytes = 100);
};

}  // namespace engine
