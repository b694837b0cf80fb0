/*
 * Stores and loads a signed-in player's values as rows of a table, one row for each player and
 * key. Both ways begin with the same wait and then RequirePlayer, which supplies the id that keeps
 * players apart. Save checks the whole set before it opens the tables, so a set with one bad entry
 * changes nothing. Nothing is held in memory between calls.
 */
#include "engine/platform/services/Accounts.h"
#include "engine/platform/services/CloudSave.h"
#include "engine/platform/services/ServiceTables.h"
#include "engine/platform/services/StandIns.h"

#include <algorithm>

namespace engine {

namespace {

// Both count bytes, not letters: 5 << 20 is 5 * 1,048,576 = 5,242,880.
constexpr size_t LongestKey = 255, LongestValue = 5 << 20;

class StandInCloudSave final : public CloudSave {
public:
    Task<bool> Save(Values values) override {
        co_await RealSeconds(StandIns::Delay);
        const std::string player = RequirePlayer();
        Check(values);
        Database tables = OpenServiceTables();
        // All values go into one transaction that is committed after the last of them, so a set
        // isn't stored half.
        Database::Transaction transaction(tables);
        for (const auto& [key, value] : values)
            tables.Query("INSERT OR REPLACE INTO saves VALUES (?, ?, ?)", player, key, value).Next();
        transaction.Commit();
        co_return true;
    }

    Task<Values> Load(std::vector<std::string> keys) override {
        co_await RealSeconds(StandIns::Delay);
        const std::string player = RequirePlayer();
        Database tables = OpenServiceTables();
        Values values;
        for (const std::string& key : keys) {
            Database::Row row = tables.Query("SELECT value FROM saves WHERE player = ? AND key = ?", player, key);
            // A key without a row is left out of the answer and is no error; the caller sees it by
            // its absence.
            if (row.Next()) values.emplace(key, row.Text(0));
        }
        co_return values;
    }

private:
    static std::string RequirePlayer() {
        // The network comes first, so without one the caller hears of that and not of a missing
        // sign-in.
        RequireNetwork();
        if (!Authentication::Get().IsSignedIn()) throw AuthenticationError("nobody is signed in");
        return Authentication::Get().PlayerId();
    }

    static void Check(const Values& values) {
        const auto isPlain = [](char c) {
            return (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') || c == '_' || c == '-';
        };
        // Collects every complaint before throwing, so the caller can correct all at once. An
        // empty key with a value that is too long gives one detail with two messages.
        std::vector<ValidationError::Detail> details;
        for (const auto& [key, value] : values) {
            std::vector<std::string> messages;
            if (key.empty() || key.size() > LongestKey || !std::ranges::all_of(key, isPlain))
                messages.push_back("a key has 1 to 255 letters, digits, _ and -");
            if (value.size() > LongestValue) messages.push_back("a value has at most 5 MB");
            if (!messages.empty()) details.push_back({key, std::move(messages)});
        }
        if (!details.empty()) throw ValidationError("not accepted", std::move(details));
    }
};

}  // namespace

std::unique_ptr<CloudSave> CloudSave::MakeStandIn() { return std::make_unique<StandInCloudSave>(); }

}  // namespace engine
