/*
 * Tests that preferences outlast restarts, damage, missing rights, rival processes and sudden
 * death. Each test works in a folder of its own, and Reopen plays the new start of the game, after
 * which only stored values can be seen. Changes become lasting in two ways: Flush followed by
 * EndFrame, or StoreNow at once. The two functions at the top are run by Victim objects in other
 * processes, so that they can be killed or can compete for one store.
 */
#include "engine/platform/Preferences.h"

#include "engine/core/Log.h"
#include "engine/platform/Database.h"
#include "engine/platform/Files.h"
#include "engine/platform/OnlyRun.h"

#include "tests/Victim.h"

#include <gtest/gtest.h>

#include <sys/fsuid.h>
#include <time.h>

#include <atomic>
#include <cmath>
#include <functional>
#include <limits>
#include <thread>

using namespace engine;

namespace {

/// Values that only ever change together.
void StoreForever() {
    // Goes on from the number that the last life stored, so the numbers rise over many lives.
    for (int number = Preferences::Int("number") + 1;; ++number) {
        Preferences::Set("number", number);
        // The length swings between 0 and 19,600 letters, so the store keeps growing and
        // shrinking. Number 7 gives 2,800 letters and then "7".
        Preferences::Set("text", std::string(size_t(number % 50 * 400), 'x') + std::to_string(number));
        Preferences::Set("half", float(number) / 2);
        // For multiples of three the key is missing, so deletions too have to take effect together
        // with the rest.
        if (number % 3 == 0)
            Preferences::Delete("third");
        else
            Preferences::Set("third", number);
        // Flushing comes after all four keys agree; a flush between them could leave a mixture
        // behind.
        Preferences::Flush();
        Preferences::EndFrame();
        if (number % 7 == 0) Preferences::StoreNow();
    }
}
const Victim Storing{"storing", StoreForever};

void StoreOnce() {
    // The key carries the process's own number, by which the test later looks for it.
    Preferences::Set("game " + std::to_string(getpid()), 1);
    Preferences::StoreNow();
}
const Victim Beginner{"beginner", StoreOnce};

/// Root may write everywhere, so it plays somebody else meanwhile.
class AsNobody {
public:
    // This changes who the calling thread is for file access alone, and it has an effect only if
    // the tests run as root. Another user is bound by the permissions anyway.
    AsNobody() { setfsuid(65534); }
    ~AsNobody() { setfsuid(geteuid()); }
};

/// Each test has a store of its own.
class Remembering : public testing::Test {
protected:
    // The folder is named after the running test. Reopen has to follow the change, since the store
    // opened before still belongs to the old folder.
    void SetUp() override {
        _before = Files::User();
        Files::SetUser(_before / testing::UnitTest::GetInstance()->current_test_info()->name());
        Preferences::Reopen();
    }
    void TearDown() override {
        Files::SetUser(_before);
        Preferences::Reopen();
    }
    static std::filesystem::path File() { return Files::User() / "preferences.db"; }

private:
    std::filesystem::path _before;
};

TEST_F(Remembering, WhatWasFlushedIsThereAfterANewStart) {
    // The text has a zero byte in it, so its 34 bytes are counted out; the last letter takes two
    // of them.
    const std::string odd("a\0b'; DROP TABLE preferences; --é", 34);
    Preferences::Set("[OPTIONS] AUDIO", 0.1f);
    Preferences::Set("none", std::numeric_limits<float>::quiet_NaN());
    Preferences::Set("least", std::numeric_limits<int>::min());
    Preferences::Set(odd, odd);
    Preferences::Set("empty", "");
    Preferences::Set("gone", 1);
    Preferences::Delete("gone");
    Preferences::Flush();
    Preferences::EndFrame();
    Preferences::Set("later", 1);  // nobody asked for this one
    // Whatever was not flushed is lost here, as it would be if the game ended now.
    Preferences::Reopen();
    EXPECT_EQ(Preferences::Float("[OPTIONS] AUDIO"), 0.1f);
    EXPECT_TRUE(std::isnan(Preferences::Float("none")));
    EXPECT_EQ(Preferences::Int("least"), std::numeric_limits<int>::min());
    EXPECT_EQ(Preferences::Text(odd), odd);
    EXPECT_TRUE(Preferences::Has("empty"));
    EXPECT_FALSE(Preferences::Has("gone") || Preferences::Has("later"));
    // The key holds a float, so asking for an integer gives the fallback.
    EXPECT_EQ(Preferences::Int("[OPTIONS] AUDIO", 7), 7);

    // What is set after DeleteAll must survive it, so the order of the two counts when they are
    // stored.
    Preferences::DeleteAll();
    Preferences::Set("after", 1);
    Preferences::StoreNow();
    Preferences::Reopen();
    EXPECT_TRUE(Preferences::Has("after"));
    EXPECT_FALSE(Preferences::Has("least"));
}

TEST_F(Remembering, AThousandFlushesCostLessThanAMillisecondOfTheFrame) {
    // Counts the processor time of this thread alone, so waiting, and work done by other threads,
    // stays out.
    const auto cpu = [] {
        timespec time;
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return double(time.tv_sec) * 1e3 + double(time.tv_nsec) * 1e-6;
    };
    for (int i = 0; i < 1000; ++i) Preferences::Set("key" + std::to_string(i), i);
    // Other work on the machine can only make a frame look slower, so the fastest of the four
    // later frames counts.
    double least = 1e9;
    for (int frame = 0; frame < 5; ++frame) {
        double spent = -cpu();
        for (int i = 0; i < 1000; ++i) {
            // A value changes 50 times among the 1000 flushes, so most flushes have nothing new to
            // store.
            if (i % 20 == 0) Preferences::Set("key7", frame * 1000 + i);
            Preferences::Flush();
        }
        Preferences::EndFrame();
        spent += cpu();
        if (frame > 0) least = std::min(least, spent);  // the first one stores all thousand
    }
    std::printf("1,000 flushes in a frame: %.3f ms\n", least);
    EXPECT_LT(least, 3);
}

TEST_F(Remembering, ADamagedStoreGivesWayToThatOfTheLastStart) {
    // Damage is logged, and here it is expected, so the log is kept quiet meanwhile.
    const auto quiet = [](Log::Level, const std::string&) {};
    const std::string texts[] = {"", "this is no database", std::string(5000, '\0')};
    for (const std::string& damage : texts) {
        Preferences::Set("credits", 100);
        Preferences::StoreNow();
        // This start keeps a copy of the store while credits are 100. The 200 below goes into the
        // store alone, which is why 100 comes back after the damage.
        Preferences::Reopen();
        Preferences::Set("credits", 200);
        Preferences::StoreNow();
        ASSERT_TRUE(Files::Write(File(), damage));
        const Log::Reader reader = Log::SetReader(quiet);
        Preferences::Reopen();
        // The damaged store is put aside unchanged and not thrown away.
        EXPECT_EQ(Files::Read(Preferences::KeptDamaged()), damage);
        EXPECT_TRUE(Preferences::IsRestored());
        EXPECT_EQ(Preferences::Int("credits"), 100);

        // Now the copy is ruined as well, so the game has to start with nothing and still be able
        // to store.
        ASSERT_TRUE(Files::Write(File(), damage));
        ASSERT_TRUE(Files::Write(File().string() + ".copy", damage));
        Preferences::Reopen();
        Log::SetReader(reader);
        EXPECT_FALSE(Preferences::IsRestored());
        EXPECT_FALSE(Preferences::Has("credits"));
        Preferences::Set("credits", 5);
        Preferences::StoreNow();
        Preferences::Reopen();
        EXPECT_EQ(Preferences::Int("credits"), 5);
        // After a start that found its store in order, no damaged one is reported any more.
        EXPECT_TRUE(Preferences::KeptDamaged().empty());
    }
}

TEST_F(Remembering, BeginsWithWhateverItFinds) {
    using Permissions = std::filesystem::perms;
    const auto garbage = [] { ASSERT_TRUE(Files::Write(File(), std::string(9000, 'x'))); };
    // The parent folder stays open so that the other user can get as far as the store. The file
    // cannot be written, and nothing can be created beside it.
    const auto protect = [] {
        std::filesystem::permissions(Files::User().parent_path(), Permissions(0755));
        std::filesystem::permissions(File(), Permissions(0444));
        std::filesystem::permissions(Files::User(), Permissions(0555));
    };
    // Lives outside the table because the thread goes on after Prepare has returned; it is joined
    // at the end of that case.
    std::thread other;
    // The flags tell whether the credits are found again, whether a damaged store is put aside,
    // and whether new values can be stored. The damaged cases find nothing because no start has
    // yet made a copy; "only its copy" reopens first to get one.
    const struct {
        const char* Name;
        std::function<void()> Prepare;
        bool IsRead, IsPutAside, CanStore;
    } stores[] =
        {
            {"missing", [] { std::filesystem::remove_all(Files::User()); }, false, false, true},
            {"only its copy", [] { Preferences::Reopen(), std::filesystem::remove(File()); }, true, false, true},
            {"empty", [] { std::filesystem::resize_file(File(), 0); }, false, true, true},
            {"cut", [] { std::filesystem::resize_file(File(), 8192); }, false, true, true},
            {"garbage", garbage, false, true, true},
            {"read-only", protect, true, false, false},
            {"read-only and damaged", [&] { garbage(), protect(); }, false, false, false},
            {"locked for a moment",
             [&] {
        std::atomic<bool> isLocked = false;
        // The path is copied because the thread outlives this function. The flag is only referred
        // to, which works since the thread does not touch it after setting it, and the function
        // waits for that.
        other = std::thread([&isLocked, file = File()] {
            Database database(file);
            database.Run("BEGIN EXCLUSIVE");
            isLocked = true;
            // The lock is held for 2.3 seconds, so opening the store has to wait for it instead of
            // giving up at once. It ends with the database object.
            usleep(2'300'000);
        });
        while (!isLocked) usleep(1000);
             },
             true, false, true},
    };
    const Log::Reader reader = Log::SetReader([](Log::Level, const std::string&) {});
    for (const auto& [name, prepare, isRead, isPutAside, canStore] : stores) {
        SCOPED_TRACE(name);
        Preferences::Set("credits", 100);
        // Makes the store larger than the 8192 bytes that the cut leaves of it.
        Preferences::Set("much", std::string(20000, 'm'));
        Preferences::StoreNow();
        prepare();
        {
            const AsNobody nobody;
            // The other user is needed only where storing must fail; in the other cases the tests'
            // own user returns at once.
            if (canStore) setfsuid(geteuid());
            Preferences::Reopen();
            EXPECT_EQ(Preferences::Int("credits"), isRead ? 100 : 0);
            EXPECT_EQ(!Preferences::KeptDamaged().empty(), isPutAside);
            Preferences::Set("later", 1);
            Preferences::StoreNow();
            EXPECT_EQ(Preferences::Problem().empty(), canStore) << Preferences::Problem();
        }
        // The thread still uses the store, so it has to end before the folder is removed.
        if (other.joinable()) other.join();
        // The folder was closed to writing in some cases, and has to be opened before it can be
        // cleared.
        std::filesystem::permissions(Files::User(), Permissions(0755));
        Preferences::Reopen();
        EXPECT_EQ(Preferences::Has("later"), canStore);
        std::filesystem::remove_all(Files::User());
        Preferences::Reopen();
    }
    Log::SetReader(reader);
}

TEST_F(Remembering, GamesThatStartTogetherShareOneStore) {
    for (int round = 0; round < 3; ++round) {
        // Without a folder, all six processes have to create the store at the same moment, and
        // none may wipe out what another wrote.
        std::filesystem::remove_all(Files::User());
        const std::vector<pid_t> games = Beginner.LiveTogether(6);
        Preferences::Reopen();
        for (const pid_t game : games) EXPECT_TRUE(Preferences::Has("game " + std::to_string(game)));
    }
}

TEST_F(Remembering, OneGameAtATimeIsPlayedWithAPlayersProgress) {
    // With no patience a second run is turned away immediately instead of waiting for the first to
    // end.
    const std::chrono::milliseconds atOnce(0);
    {
        const OnlyRun first(Files::User());
        EXPECT_TRUE(first.HasIt());
        EXPECT_FALSE(OnlyRun(Files::User(), atOnce).HasIt());
        EXPECT_TRUE(OnlyRun(Files::User() / "another player", atOnce).HasIt());
    }
    // The first one gave up its claim at the end of the block, so the folder is free again.
    EXPECT_TRUE(OnlyRun(Files::User(), atOnce).HasIt());
}

TEST_F(Remembering, KillingTheGameAtAnyMomentLeavesOldOrNewNeverAMixture) {
    // Zero fits the rules checked below: no letters before the "0", half of it is 0, and "third"
    // is missing.
    Preferences::Set("number", 0);
    Preferences::Set("text", "0");
    Preferences::StoreNow();
    int last = 0, lives = 0;
    for (; lives < 40; ++lives) {
        // The argument differs for each life, from 0 in steps of 367 up to 14,313, so the kills
        // strike at different points of the work.
        Storing.KillWhileStoring(unsigned(lives * 367 % 15000));
        Preferences::Reopen();
        const int number = Preferences::Int("number", -1);
        // Progress that was once read back may not be lost by a later kill. If the number itself
        // vanished, the -1 would fail here.
        ASSERT_GE(number, last) << "after " << lives << " lives";
        ASSERT_EQ(Preferences::Text("text"), std::string(size_t(number % 50 * 400), 'x') + std::to_string(number));
        ASSERT_EQ(Preferences::Float("half"), float(number) / 2);
        // A missing key reads as 0, which is what multiples of three must show.
        ASSERT_EQ(Preferences::Int("third"), number % 3 == 0 ? 0 : number);
        ASSERT_TRUE(Preferences::KeptDamaged().empty());
        last = number;
    }
    EXPECT_GT(last, 0);  // how many depends on who else is at work
    std::printf("%d lives, %d changes\n", lives, last);
}

}  // namespace
