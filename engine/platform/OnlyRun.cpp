/*
 * Holds a system lock on a file in the folder until the object is destroyed; if the file cannot be
 * opened or locks are not supported, the run counts as having it.
 */
#include "engine/platform/OnlyRun.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <thread>

namespace engine {

OnlyRun::OnlyRun(const std::filesystem::path& folder, std::chrono::milliseconds patience) {
    constexpr std::chrono::milliseconds Pause(100);
    std::error_code ignored;
    std::filesystem::create_directories(folder, ignored);
    _file = open((folder / "running").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    if (_file < 0) return;
    // With 3000 ms it pauses up to 30 times.
    for (; flock(_file, LOCK_EX | LOCK_NB) != 0; patience -= Pause) {
        _hasIt = errno != EWOULDBLOCK;  // else the disk knows no locks
        if (_hasIt || patience < Pause) return;
        std::this_thread::sleep_for(Pause);
    }
    _hasIt = true;
}

OnlyRun::~OnlyRun() {
    if (_file >= 0) close(_file);
}

}  // namespace engine
