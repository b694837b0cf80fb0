/*
 * Keeps each secret in a file of its own in the user's folder, named after it.
 */
#include "engine/platform/Secrets.h"

#include "engine/platform/Files.h"

#include <cassert>

namespace engine {

static std::filesystem::path FileOf(std::string_view name) {
    // A slash or a dot could lead out of the folder.
    assert(!name.empty() && name.find_first_of("/.") == name.npos);
    return Files::User() / "secrets" / name;
}

std::optional<std::string> Secrets::Read(std::string_view name) { return Files::Read(FileOf(name)); }

bool Secrets::Store(std::string_view name, std::string_view secret) {
    return Files::Write(FileOf(name), secret, Files::Access::OnlyUser);
}

void Secrets::Forget(std::string_view name) {
    std::error_code error;
    // A file that can't be removed is passed over without an exception.
    std::filesystem::remove(FileOf(name), error);
}

}  // namespace engine
