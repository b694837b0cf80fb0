#pragma once
#include "engine/platform/Files.h"

#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <map>
#include <string>
#include <vector>

/// A game that stores something over and over, in a process of its own, until a test kills it.
class Victim {
public:
    Victim(const char* name, void (*live)()) : _name(name) { All()[name] = live; }

    /// It lives on what the one before has stored, and dies so long after it has begun to store something itself.
    void KillWhileStoring(unsigned microseconds) const {
        namespace fs = std::filesystem;
        const pid_t child = Start();

        const fs::path store = engine::Files::User() / "preferences.db";
        const auto before = fs::file_time_type::clock::now();
        std::error_code error;
        for (int i = 0; i < 5000 && !(fs::last_write_time(store, error) > before); ++i) usleep(1000);
        usleep(microseconds);
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
    }

    /// So many at once, until each has come to its end. Returns their numbers.
    std::vector<pid_t> LiveTogether(int count) const {
        std::vector<pid_t> lives;
        while (count-- > 0) lives.push_back(Start());
        for (const pid_t life : lives) waitpid(life, nullptr, 0);
        return lives;
    }

    /// What `main` does when it was started as one.
    [[noreturn]] static void Live(const std::string& name, const char* folder) {
        engine::Files::SetUser(folder);
        All().at(name)();
        _exit(EXIT_SUCCESS);
    }

private:
    pid_t Start() const {
        std::string name = _name, folder = engine::Files::User().string();
        char program[] = "/proc/self/exe", victim[] = "--victim";
        char* const arguments[] = {program, victim, name.data(), folder.data(), nullptr};
        pid_t child = 0;
        if (posix_spawn(&child, program, nullptr, nullptr, arguments, environ) != 0)
            throw std::runtime_error("no victim");
        return child;
    }
    static std::map<std::string, void (*)()>& All() {
        static std::map<std::string, void (*)()> all;
        return all;
    }
    const char* _name;
};
