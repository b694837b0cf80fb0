#pragma once
#include <chrono>
#include <filesystem>

namespace engine {

/// Two games that store into one folder would undo each other's progress. While a run has this, no other gets it for
/// the same folder. The system takes it back from one that has crashed.
class OnlyRun {
public:
    /// One that is just ending may take a moment: this waits for it.
    explicit OnlyRun(const std::filesystem::path& folder, std::chrono::milliseconds patience = std::chrono::seconds(3));
    OnlyRun(const OnlyRun&) = delete;
    ~OnlyRun();

    bool HasIt() const { return _hasIt; }  ///< Also where nobody can know.

private:
    int _file = -1;
    bool _hasIt = true;
};

}  // namespace engine
