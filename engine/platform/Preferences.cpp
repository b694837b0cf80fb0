#include "engine/platform/Preferences.h"

#include "engine/core/Guard.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/jobs/Jobs.h"
#include "engine/platform/Database.h"
#include "engine/platform/Files.h"

#include <unistd.h>

#include <map>
#include <mutex>
#include <optional>
#include <unordered_map>
#include <variant>
#include <vector>

namespace engine {

namespace fs = std::filesystem;

namespace {

using Value = std::variant<int, float, std::string>;

struct TextHash {
    using is_transparent = void;
    size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
};
template <class T>
using ByKey = std::unordered_map<std::string, T, TextHash, std::equal_to<>>;

/// What has changed since the last snapshot. Nothing under a key means that it was deleted.
struct Changes {
    bool AllDeleted = false;  ///< Before the others.
    ByKey<std::optional<Value>> Keys;

    bool IsEmpty() const { return !AllDeleted && Keys.empty(); }
};

// ---- the store ----

/// The file. It is written by one thread at a time.
class Store {
public:
    /// What is stored. Where nothing can be read, the game begins like new, and nothing will be stored.
    ByKey<Value> Open(const fs::path& file) {
        Write();  // to the one before
        const std::lock_guard lock(_writing);
        KeptDamaged.clear();
        IsRestored = false;
        Forget();
        for (int attempt = 1;; ++attempt) {
            _database.reset();
            try {
                if (!fs::exists(file) && !TakeCopy(file)) Create(file);
                ByKey<Value> values = Read(file);
                Copy(file);
                return values;
            } catch (const DamagedDatabase& damage) {
                if (attempt < Attempts && KeepAside(file, damage.what())) continue;
                SetProblem(damage.what());
            } catch (const LockedDatabase& locked) {
                if (attempt < Attempts) continue;  // it has waited already
                SetProblem(locked.what());
            } catch (const std::exception& other) { SetProblem(other.what()); }
            _database.reset();
            Log::Error("preferences cannot be read, nothing will be stored: ", Problem());
            return {};
        }
    }

    void Add(Changes changes) {
        const std::lock_guard lock(_adding);
        _due.push_back(std::move(changes));
    }

    /// All that is due, in one transaction. What could not be written stays due.
    void Write() {
        const std::lock_guard lock(_writing);
        std::vector<Changes> due;
        {
            const std::lock_guard adding(_adding);
            due.swap(_due);
        }
        if (due.empty() || !_database) return;
        try {
            Database::Transaction transaction(*_database);
            for (const Changes& changes : due) Write(changes);
            transaction.Commit();
            SetProblem({});
        } catch (const std::exception& problem) {
            SetProblem(problem.what());
            Log::Error("preferences cannot be stored: ", problem.what());
            const std::lock_guard adding(_adding);
            _due.insert(_due.begin(), std::move_iterator(due.begin()), std::move_iterator(due.end()));
        }
    }

    std::string Problem() {
        const std::lock_guard adding(_adding);
        return _problem;
    }

    fs::path KeptDamaged;
    bool IsRestored = false;

private:
    static constexpr int Attempts = 4;
    static fs::path CopyOf(const fs::path& file) { return file.string() + ".copy"; }

    void Forget() {  // what the one before could not take
        const std::lock_guard adding(_adding);
        _due.clear();
        _problem.clear();
    }

    void SetProblem(std::string problem) {
        const std::lock_guard adding(_adding);
        _problem = std::move(problem);
    }

    /// A new store appears complete, so an empty file is never one of ours. Of two games that start together, the first
    /// one's counts.
    static void Create(const fs::path& file) {
        fs::create_directories(file.parent_path());
        const fs::path unfinished = Concat(file.string(), ".new", getpid());
        const Finally remove([&] {
            std::error_code error;
            fs::remove(unfinished, error);
        });
        Database(unfinished).Run("CREATE TABLE preferences (key TEXT PRIMARY KEY, value) WITHOUT ROWID");
        std::error_code error;
        fs::create_hard_link(unfinished, file, error);
        if (error && !fs::exists(file)) fs::rename(unfinished, file);  // a disk that knows no links
    }

    ByKey<Value> Read(const fs::path& file) {
        if (fs::file_size(file) == 0) throw DamagedDatabase("the file is empty");
        _database.emplace(file);
        _database->Check();
        if (!_database->Query("SELECT 1 FROM sqlite_schema WHERE name = 'preferences'").Next())
            throw DamagedDatabase("the table is missing");
        ByKey<Value> values;
        for (Database::Row row = _database->Query("SELECT key, value FROM preferences"); row.Next();) {
            std::string key(row.Text(0));
            if (row.IsWhole(1))
                values.emplace(std::move(key), int(row.Whole(1)));
            else if (row.IsText(1))
                values.emplace(std::move(key), std::string(row.Text(1)));
            else
                values.emplace(std::move(key), float(row.Number(1)));
        }
        return values;
    }

    /// As it was at this start, for the day when it is damaged. One can play without.
    void Copy(const fs::path& file) {
        const fs::path unfinished = Concat(CopyOf(file).string(), ".new", getpid());
        std::error_code error;
        try {
            _database->Query("VACUUM INTO ?", unfinished.string()).Next();
            fs::rename(unfinished, CopyOf(file), error);
        } catch (const std::exception& problem) { Log::Info("preferences have no copy: ", problem.what()); }
        fs::remove(unfinished, error);
    }

    /// The store has gone alone, or the game was killed while it put a damaged one aside. One that another game has
    /// just begun stays.
    static bool TakeCopy(const fs::path& file) {
        std::error_code error;
        return fs::copy_file(CopyOf(file), file, error);
    }

    /// The copy takes its place, if there is one. False where it has to stay.
    bool KeepAside(const fs::path& file, const char* damage) {
        std::error_code error;
        fs::path aside;
        for (int number = 1; aside.empty() || fs::exists(aside, error); ++number)
            aside = Concat(file.string(), ".damaged", number);
        fs::rename(file, aside, error);
        if (error) return false;
        KeptDamaged = aside;
        fs::rename(file.string() + "-journal", aside.string() + "-journal", error);
        fs::rename(CopyOf(file), file, error);
        IsRestored = !error;
        Log::Error("preferences are damaged (", damage, "); kept as ", aside.string(), ", starting ",
                   IsRestored ? "with those of the last start" : "anew");
        return true;
    }

    void Write(const Changes& changes) {
        if (changes.AllDeleted) _database->Run("DELETE FROM preferences");
        for (const auto& [key, value] : changes.Keys) {
            if (!value) {
                _database->Query("DELETE FROM preferences WHERE key = ?", key).Next();
                continue;
            }
            std::visit(
                [&, &key = key](const auto& plain) {
                _database->Query("INSERT OR REPLACE INTO preferences VALUES (?, ?)", key, plain).Next();
                },
                *value);
        }
    }

    std::mutex _writing, _adding;
    std::optional<Database> _database;
    std::vector<Changes> _due;
    std::string _problem;
};

Store& File() {
    static Store& store = *new Store;  // a background task may still hold it while the program ends
    return store;
}

// ---- in memory ----

struct State {
    ByKey<Value> Values;
    Changes Changed;
    bool IsFlushDue = false;
};

State& Now() {
    static State state{File().Open(Files::User() / "preferences.db"), {}, false};
    return state;
}

template <class T>
const T* Find(std::string_view key) {
    const auto found = Now().Values.find(key);
    return found == Now().Values.end() ? nullptr : std::get_if<T>(&found->second);
}

void Change(std::string_view key, Value value) {
    const auto found = Now().Values.find(key);
    if (found != Now().Values.end() && found->second == value) return;
    Now().Changed.Keys.insert_or_assign(std::string(key), value);
    Now().Values.insert_or_assign(std::string(key), std::move(value));
}

bool TakeSnapshot() {
    Now().IsFlushDue = false;
    if (Now().Changed.IsEmpty()) return false;
    File().Add(std::exchange(Now().Changed, {}));
    return true;
}

}  // namespace

bool Preferences::Has(std::string_view key) { return Now().Values.contains(key); }

int Preferences::Int(std::string_view key, int missing) {
    const int* value = Find<int>(key);
    return value ? *value : missing;
}

float Preferences::Float(std::string_view key, float missing) {
    const float* value = Find<float>(key);
    return value ? *value : missing;
}

std::string Preferences::Text(std::string_view key, std::string_view missing) {
    const std::string* value = Find<std::string>(key);
    return value ? *value : std::string(missing);
}

void Preferences::Set(std::string_view key, int value) { Change(key, value); }
void Preferences::Set(std::string_view key, float value) { Change(key, value); }
void Preferences::Set(std::string_view key, std::string_view value) { Change(key, std::string(value)); }

void Preferences::Delete(std::string_view key) {
    const auto found = Now().Values.find(key);
    if (found == Now().Values.end()) return;
    Now().Values.erase(found);
    Now().Changed.Keys.insert_or_assign(std::string(key), std::nullopt);
}

void Preferences::DeleteAll() {
    Now().Values.clear();
    Now().Changed = {.AllDeleted = true, .Keys = {}};
}

void Preferences::Flush() { Now().IsFlushDue = true; }

void Preferences::EndFrame() {
    // A background task might wait for minutes behind others.
    if (Now().IsFlushDue && TakeSnapshot()) ParallelFor(1, 1, [](int) { File().Write(); });
}

void Preferences::StoreNow() {
    TakeSnapshot();
    File().Write();
}

std::string Preferences::Problem() {
    Now();
    return File().Problem();
}

const fs::path& Preferences::KeptDamaged() {
    Now();
    return File().KeptDamaged;
}

bool Preferences::IsRestored() {
    Now();
    return File().IsRestored;
}

void Preferences::Reopen() { Now() = {File().Open(Files::User() / "preferences.db"), {}, false}; }

}  // namespace engine
