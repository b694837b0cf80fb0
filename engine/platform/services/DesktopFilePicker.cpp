// Each desktop has a small program that opens its window for files and writes down what was chosen there. No shell sees
// the words, and the game goes on meanwhile.
#include "engine/core/Log.h"
#include "engine/core/TextSlices.h"
#include "engine/platform/Window.h"
#include "engine/platform/services/FilePicker.h"
#include "engine/platform/services/Later.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <csignal>
#include <cstdlib>
#include <functional>
#include <vector>

namespace engine {

namespace fs = std::filesystem;

namespace {

constexpr struct {
    std::string_view Extension, Type;
} Types[] = {{"txt", "text/plain"}, {"json", "application/json"}, {"png", "image/png"}, {"jpg", "image/jpeg"}};

bool IsInstalled(std::string_view program) {
    const char* const places = std::getenv("PATH");
    const auto hasIt = [&](std::string_view place) { return access((fs::path(place) / program).c_str(), X_OK) == 0; };
    return places && std::ranges::any_of(Split(places, ':'), hasIt);
}

std::string Variable(const char* name) {
    const char* const value = std::getenv(name);
    return value ? value : "";
}

/// A window that is open. It closes with this.
class FileWindow {
public:
    using Then = std::function<void(const fs::path& chosen)>;  ///< Empty: nothing.

    explicit FileWindow(Then then) : _then(std::move(then)) {}
    ~FileWindow() {
        if (_process > 0) {
            kill(_process, SIGTERM);
            waitpid(_process, nullptr, 0);
        }
        if (_output >= 0) close(_output);
    }
    FileWindow(const FileWindow&) = delete;

    bool Ask(const std::vector<std::string>& words) {
        int ends[2];
        if (pipe2(ends, O_CLOEXEC | O_NONBLOCK) != 0) return false;
        _output = ends[0];
        std::vector<char*> arguments;
        for (const std::string& word : words) arguments.push_back(const_cast<char*>(word.c_str()));
        arguments.push_back(nullptr);
        posix_spawn_file_actions_t actions;
        posix_spawn_file_actions_init(&actions);
        posix_spawn_file_actions_adddup2(&actions, ends[1], STDOUT_FILENO);
        const bool isAsked = posix_spawnp(&_process, arguments[0], &actions, nullptr, arguments.data(), environ) == 0;
        posix_spawn_file_actions_destroy(&actions);
        close(ends[1]);
        if (!isAsked) _process = 0;
        return isAsked;
    }

    /// Looks again and again whether the player has answered.
    static void Await(const std::weak_ptr<FileWindow>& window) {
        constexpr double Interval = 0.1;  // seconds
        Later::Do(Interval, [window] {
            const std::shared_ptr<FileWindow> asked = window.lock();
            if (!asked) return;
            int status = 0;
            if (waitpid(asked->_process, &status, WNOHANG) == 0) return Await(window);
            asked->_process = 0;
            const bool hasChosen = WIFEXITED(status) && WEXITSTATUS(status) == 0;
            asked->_then(hasChosen ? asked->Read() : fs::path());
        });
    }

private:
    fs::path Read() const {
        std::string all(4096, '\0');  // the longest path
        all.resize(size_t(std::max<ssize_t>(read(_output, all.data(), all.size()), 0)));
        return fs::path(all.substr(0, all.find('\n')));
    }

    pid_t _process = 0;
    int _output = -1;
    Then _then;
};

class DesktopFilePicker final : public FilePicker {
public:
    explicit DesktopFilePicker(std::string program) : _program(std::move(program)), _isKDialog(_program == "kdialog") {}

    void Export(const fs::path& file, Delegate<void(Given)> done) override {
        const std::string proposed = (_folder / file.filename()).string();
        const auto give = [this, file, done](const fs::path& place) {
            if (place.empty()) return done(Given::No);
            _folder = place.parent_path();
            std::error_code error;
            fs::copy_file(file, place, fs::copy_options::overwrite_existing, error);
            if (error) Log::Error(place.string(), " can't be written: ", error.message());
            done(error ? Given::Failed : Given::Yes);
        };
        Ask(_isKDialog ? Words{"--getsavefilename", proposed}
                       : Words{"--file-selection", "--save", "--confirm-overwrite", "--filename=" + proposed},
            give);
    }

    void Pick(const std::string& type, Delegate<void(std::optional<fs::path>)> done) override {
        const std::string files = type.empty() ? "*" : "*." + ExtensionOf(type);
        const auto take = [this, done](const fs::path& file) {
            if (!file.empty()) _folder = file.parent_path();
            done(file.empty() ? std::nullopt : std::optional(file));
        };
        Ask(_isKDialog ? Words{"--getopenfilename", _folder.string(), files}
                       : Words{"--file-selection", "--filename=" + _folder.string() + "/", "--file-filter=" + files},
            take);
    }

private:
    using Words = std::vector<std::string>;

    /// It would open behind a game that fills the screen.
    void Ask(Words words, FileWindow::Then then) {
        words.insert(words.begin(), {_program, "--title", "Vantrel"});
        if (Window* const game = Window::Main(); game && game->IsFullScreen()) {
            game->SetFullScreen(false);
            _filledScreen = true;
        }
        const auto finish = [this, then](const fs::path& chosen) {
            if (std::exchange(_filledScreen, false) && Window::Main()) Window::Main()->SetFullScreen(true);
            then(chosen);
        };
        _window = std::make_shared<FileWindow>(finish);
        if (_window->Ask(words)) return FileWindow::Await(_window);
        Log::Error(_program, " can't be started");
        finish({});
    }

    std::string _program;
    bool _isKDialog;
    bool _filledScreen = false;           // the game, until the first of his windows opened
    fs::path _folder = Variable("HOME");  // where he was last
    std::shared_ptr<FileWindow> _window;
};

}  // namespace

std::string FilePicker::TypeOf(std::string_view extension) {
    const auto known = std::ranges::find(Types, extension, [](const auto& type) { return type.Extension; });
    return known == std::end(Types) ? "" : std::string(known->Type);
}

std::string FilePicker::ExtensionOf(std::string_view type) {
    const auto known = std::ranges::find(Types, type, [](const auto& one) { return one.Type; });
    return known == std::end(Types) ? "*" : std::string(known->Extension);
}

std::unique_ptr<FilePicker> FilePicker::MakeForDesktop() {
    std::vector<std::string> programs{"zenity", "kdialog"};
    if (Variable("XDG_CURRENT_DESKTOP").find("KDE") != std::string::npos) std::ranges::reverse(programs);
    const auto program = std::ranges::find_if(programs, IsInstalled);
    return program == programs.end() ? nullptr : std::make_unique<DesktopFilePicker>(*program);
}

}  // namespace engine
