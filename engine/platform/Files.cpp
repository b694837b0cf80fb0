/*
 * Finds the folders that the program works with, and reads or replaces whole files. Each folder is
 * worked out at first use and kept in a static, which the setters overwrite. Both ways of writing
 * go through Replace, which fills a new file beside the old one and renames it into place; only
 * Write waits for the disk, and only WriteToCache asks for room first.
 */
#include "engine/platform/Files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstdlib>
#include <fstream>

namespace engine {

namespace fs = std::filesystem;

namespace {

// Climbs from the program's folder to the nearest one that holds both content and engine, so a
// build folder inside the project works. If none does, the current folder is taken.
fs::path FindRoot() {
    std::error_code error;
    for (fs::path folder = Files::Program(); folder.has_relative_path(); folder = folder.parent_path())
        if (fs::exists(folder / "content", error) && fs::exists(folder / "engine", error)) return folder;
    return fs::current_path(error);
}

/// $`ours`, else the user's `standard` folder, else `usual` below the home folder.
fs::path FindFolder(const char* ours, const char* standard, const char* usual) {
    if (const char* folder = std::getenv(ours); folder && *folder) return folder;
    // A relative or empty value is passed over. /var/c gives /var/c/vantrel, while the program's
    // own variable is used as it stands.
    if (const char* folder = std::getenv(standard); folder && *folder == '/') return fs::path(folder) / "vantrel";
    const char* home = std::getenv("HOME");
    return fs::path(home && *home ? home : "/tmp") / usual / "vantrel";
}

fs::path& RootFolder() {
    static fs::path folder = FindRoot();
    return folder;
}
fs::path& CacheFolder() {
    static fs::path folder = FindFolder("VANTREL_CACHE", "XDG_CACHE_HOME", ".cache");
    return folder;
}
fs::path& UserFolder() {
    static fs::path folder = FindFolder("VANTREL_USER", "XDG_DATA_HOME", ".local/share");
    return folder;
}

bool WriteAll(int file, std::string_view bytes) {
    while (!bytes.empty()) {
        // May take only a part of the bytes, so the loop goes on with the rest; a call that a
        // signal interrupted is repeated.
        const ssize_t written = ::write(file, bytes.data(), bytes.size());
        if (written < 0 && errno == EINTR) continue;
        if (written <= 0) return false;
        bytes.remove_prefix(size_t(written));
    }
    return true;
}

bool Replace(const fs::path& file, std::string_view bytes, Files::Access access, bool waitsForDisk) {
    std::error_code error;
    if (file.has_parent_path()) fs::create_directories(file.parent_path(), error);
    // In the same folder and thus on the same file system, without which rename could not swap the
    // files in one step.
    std::string beside = file.string() + ".XXXXXX";
    const int out = ::mkstemp(beside.data());  // readable by the user alone
    if (out < 0) return false;
    bool written = WriteAll(out, bytes) && (!waitsForDisk || ::fsync(out) == 0);
    // Rights are widened before the rename, so the file never appears under its name with the
    // wrong ones.
    if (access == Files::Access::Everyone) written = ::fchmod(out, 0644) == 0 && written;
    ::close(out);
    if (written && ::rename(beside.c_str(), file.c_str()) == 0) return true;
    ::unlink(beside.c_str());
    return false;
}

}  // namespace

const fs::path& Files::Program() {
    static const fs::path folder = [] {
        std::error_code error;
        // An error gives an empty path, and FindRoot then goes straight to the current folder.
        return fs::read_symlink("/proc/self/exe", error).parent_path();
    }();
    return folder;
}
const fs::path& Files::Root() { return RootFolder(); }
const fs::path& Files::Cache() { return CacheFolder(); }
const fs::path& Files::User() { return UserFolder(); }
void Files::SetRoot(fs::path folder) { RootFolder() = std::move(folder); }
void Files::SetCache(fs::path folder) { CacheFolder() = std::move(folder); }
void Files::SetUser(fs::path folder) { UserFolder() = std::move(folder); }

std::optional<std::string> Files::Read(const fs::path& file) {
    std::error_code error;
    const uintmax_t size = fs::file_size(file, error);
    if (error) return std::nullopt;
    std::ifstream in(file, std::ios::binary);
    std::string bytes(size, '\0');
    // Fails if the file has shrunk since its size was taken. An empty file gives an empty string,
    // not none.
    if (!in.read(bytes.data(), std::streamsize(size))) return std::nullopt;
    return bytes;
}

bool Files::Write(const fs::path& file, std::string_view bytes, Access access) {
    return Replace(file, bytes, access, true);
}
bool Files::WriteToCache(const fs::path& file, std::string_view bytes) {
    return HasRoomToCache() && Replace(file, bytes, Access::Everyone, false);
}
bool Files::HasRoomToCache(uintmax_t megabytes) {
    std::error_code error;
    fs::create_directories(Cache(), error);
    const fs::space_info disk = fs::space(Cache(), error);
    // The shift makes bytes of megabytes: 100 becomes 104857600.
    return !error && disk.available >= megabytes << 20;
}

}  // namespace engine
