// One player, several machines: what goes up, what comes down, and what must never be lost.
#include "content/texts/Texts.h"
#include "engine/core/Text.h"
#include "engine/core/TextSlices.h"
#include "engine/platform/Address.h"
#include "engine/platform/Clock.h"
#include "engine/platform/Files.h"
#include "engine/platform/Preferences.h"
#include "engine/platform/services/AccountServer.h"
#include "engine/platform/services/Network.h"
#include "engine/platform/services/StandIns.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Selectable.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/language/LocalizedText.h"
#include "game/menus/LoadingOverlay.h"
#include "game/online/Backend.h"
#include "game/online/cloud/AuthManager.h"
#include "game/online/cloud/CloudData.h"
#include "game/online/cloud/CloudSaveManager.h"
#include "game/session/message/MessageBoxInstance.h"
#include "game/session/progress/ProgressStore.h"
#include "tests/Journal.h"
#include "tests/TestServer.h"

#include <gtest/gtest.h>

#include <atomic>
#include <fstream>
#include <mutex>

using namespace game;

namespace {

/// As a server inside the program would get it.
engine::LocalServer::Question Understand(const TestServer::Question& question) {
    engine::LocalServer::Question understood{.Path = question.Path};
    const std::string &text = question.Whole, bearer = "Authorization: Bearer ";
    // The token reaches from the end of the header's name to the end of its line. Without such a
    // header it stays empty, and the question counts as asked by nobody.
    if (const size_t token = text.find(bearer); token != text.npos)
        understood.Token = text.substr(token + bearer.size(), text.find('\r', token) - token - bearer.size());
    // The form begins after the empty line that ends the headers. It is split first and unescaped
    // afterwards, so an escaped & or = within a value does not cut it: a=1&b=x%3Dy gives a with 1
    // and b with x=y.
    for (const std::string_view field : engine::Split(std::string_view(text).substr(text.find("\r\n\r\n") + 4), '&'))
        understood.Form.emplace_back(engine::UnescapeFromAddress(field.substr(0, field.find('='))),
                                     engine::UnescapeFromAddress(field.substr(field.find('=') + 1)));
    return understood;
}

/// Machines that share a cloud. It is a real server on this one.
class Cloud : public testing::Test {
protected:
    Cloud() {
        // An earlier run may have left its machines behind, and they would bring their old
        // progress along.
        for (const char* folder : {"cloud", "first", "second", "shared", "schedule"})
            std::filesystem::remove_all(_home / folder);
        StandIns::CloudFolder = _home / "cloud";
        StandIns::Account = 0;
        engine::Network::Pretend = true;
        Backend::Use(_server.Address);
        GoTo(12);
    }
    ~Cloud() override {
        // The manager goes first, so nobody asks a server that is about to end. The user folder is
        // put back before StartAnew, which reads the preferences again from there.
        if (AuthManager::Instance()) DestroyNow(AuthManager::Instance()->Object());
        Backend::Use("");
        engine::Clock::FollowSystem();
        engine::Network::Pretend.reset();
        StandIns::CloudFolder.clear();
        StandIns::Account = 0;
        engine::Files::SetUser(_home);
        StartAnew();
    }
    // Hours since midnight of one fixed day. They may go beyond it: 24.2 is twelve minutes past
    // the next midnight, and negative hours lie before.
    static void GoTo(double hour) {
        engine::Clock::Set(engine::Moment::Of({2030, 5, 1}, engine::Zone::Local) + hour * 3600);
    }
    // As if the program had just been started: the sign-in held in memory is dropped, the
    // preferences are read from the present folder, and after them the progress.
    static void StartAnew() {
        engine::Authentication::Use(nullptr);
        engine::PlayerAccount::Use(nullptr);
        engine::Preferences::Reopen();
        ProgressStore::ReloadData();
    }
    /// He sits down at another machine, plays and earns something there, and opens the menu.
    AuthManager& Use(const std::string& machine, int credits = 0) {
        // The reference is good only until the next Use or Open, which destroys the manager behind
        // it.
        AuthManager& account = *Open(machine, credits);
        Wait();
        return account;
    }
    // Like Use, but without waiting, so a test can act while the first question is still on its
    // way. The old manager goes and the preferences are stored before the folder changes;
    // otherwise one machine's progress would land in the other's folder.
    Ref<AuthManager> Open(const std::string& machine, int credits = 0) {
        if (AuthManager::Instance()) DestroyNow(AuthManager::Instance()->Object());
        engine::Preferences::StoreNow();
        engine::Files::SetUser(_home / machine);
        StartAnew();
        // He plays before the manager exists, so the menu finds progress that the cloud has not
        // seen. With 0 credits he has done nothing there.
        if (credits) Play(credits);
        const Ref<SceneObject> object = engine::NewObject("account");
        object->Add<CloudSaveManager>();
        const Ref<AuthManager> account = object->Add<AuthManager>();
        account->ReloadMenuAfterLoad = false;
        account->AutoSaveCooldownHours = AutoSaveCooldownHours;
        return account;
    }
    // The failed mission is what makes this count as having played. Credits alone are taken for a
    // gift, which can be added to any record and leads to no question.
    static void Play(int credits) {
        ProgressStore::SetCredits(credits);
        ProgressStore::RecordMissionFailed(ProgressStore::FreeModeCategory);
    }
    /// Until nobody has asked the server anything for a while.
    static void Wait() {
        constexpr int Quiet = 25, Most = 5000;  // frames
        for (int frame = 0, quiet = 0; frame < Most && quiet < Quiet; ++frame, ++quiet) {
            // One question often leads to the next, so a single quiet frame proves nothing: 25 in
            // a row are needed, and whatever is on its way starts the count anew. The server
            // answers in real time, hence the short sleep in each frame; the limit of 5000 keeps a
            // lost answer from hanging the test.
            if (engine::HttpRequest::IsAnyOnItsWay()) quiet = 0;
            RunFrames(1, 0.02f);
            usleep(1000);
        }
    }
    // Pressed twice, as someone impatient would. Only one sign-in may come of it: the first test
    // finds a single copy afterwards.
    static void SignIn(AuthManager& account) {
        account.LoginButtonPressed();
        account.LoginButtonPressed();
        Wait();
    }
    static void Answer(bool yes) {
        const auto boxes = engine::Scene::All<MessageBoxInstance>();
        // Just one box may be open, or it would not be clear which question is answered. The
        // assertion leaves only this function, not the test that called it.
        ASSERT_EQ(boxes.size(), 1u);
        yes ? boxes[0]->Okay() : boxes[0]->Cancle();
        Wait();
    }
    /// What he is told, in English. The boxes are closed then.
    static std::string TakeWords() {
        std::string words;
        for (const Ref<MessageBoxInstance>& box : engine::Scene::All<MessageBoxInstance>()) {
            words += box->Content->Sentence->DefaultText;
            DestroyNow(box->Object());
        }
        return words;
    }
    // The same default text that TakeWords collects, so the two can be compared whatever language
    // is set.
    static std::string Words(const char* key) { return content::Say(key)->DefaultText; }
    /// Copies that the game's own server got since the last time.
    int TakeCopies() {
        // Waits first, so that a copy still on its way is counted, and then begins again at 0.
        Wait();
        const std::lock_guard lock(_guard);
        return std::exchange(_copies, 0);
    }

    /// That account's credits, as the cloud has them.
    int CreditsInCloud() {
        // Reads the last record that was sent to the account server. One must have gone up before,
        // as there is nothing to parse otherwise.
        const std::lock_guard lock(_guard);
        const engine::Json record = *engine::Json::Parse(_record);
        return int(record["data"]["Credits"].Whole().value());
    }
    /// What the server says to a question from now on, and whether it does as it was asked all the same.
    struct Trouble {
        std::string Path;
        TestServer::Answer Answer;
        bool Obeys = false;
    };
    // An empty optional, written as Have({}), ends the trouble.
    void Have(std::optional<Trouble> trouble) {
        const std::lock_guard lock(_guard);
        _trouble = std::move(trouble);
    }

    // Open hands this to each new manager, so a test has to set it before it opens the menu. With
    // 0 every opening may send.
    double AutoSaveCooldownHours = 0;
    std::atomic<bool> IsLate = false;  ///< No answer before it is false.
    // Read before anything calls SetUser, so it is the real folder to which the destructor
    // returns.
    const std::filesystem::path _home = engine::Files::User();

private:
    // The server answers while the test goes on. Whatever both of them touch, the copies, the
    // record and the trouble, is read and written only under this lock.
    std::mutex _guard;
    int _copies = 0;
    std::string _record;
    std::optional<Trouble> _trouble;
    // Declared last: the members that its answers use exist before the first question comes, and
    // they are still there while it ends.
    TestServer _server{[this](const TestServer::Question& question) -> TestServer::Answer {
        const engine::LocalServer::Question understood = Understand(question);
        while (IsLate && !_server.IsEnding) usleep(1000);
        // Taken only after the wait for IsLate, so the test can use the lock while an answer is
        // held back.
        const std::lock_guard lock(_guard);
        // One server plays two parts. The path for copies belongs to the game's own server further
        // down; every other path is passed on to the account server.
        if (!question.Path.starts_with(Backend::SavePath)) {
            const bool isTrouble = _trouble && _trouble->Path == question.Path;
            // Trouble that does not obey ends here, and the account server never hears of the
            // question. With Obeys the question is carried out and the record kept, and only the
            // answer is spoiled, as when a connection breaks after the work is done.
            if (isTrouble && !_trouble->Obeys) return _trouble->Answer;
            const engine::LocalServer::Answer answer = engine::AccountServer::Answer(understood);
            if (question.Path == engine::AccountServer::SavePath)
                _record = understood.Value(CloudSaveManager::CLOUD_KEY);
            return isTrouble ? _trouble->Answer : TestServer::Answer{engine::Concat(answer.Status, " "), answer.Body};
        }
        // A copy counts only if the session belongs to the player whose id stands in the form.
        // Otherwise it is refused and not counted.
        const auto player = engine::AccountServer::PlayerOfSession(understood.Token);
        if (player != understood.Value(Backend::PlayerIdField)) return {"401 Unauthorized"};
        ++_copies;
        return {.Body = std::string(Backend::SavedWord)};
    }};
};

}  // namespace

TEST_F(Cloud, BringsHisProgressToAnotherMachine) {
    AuthManager& first = Use("first", 5000);
    EXPECT_FALSE(first.LoggedIn());
    SignIn(first);
    EXPECT_TRUE(first.LoggedIn() && first.CloudSaveLoaded());
    EXPECT_EQ(ProgressStore::Credits(), 5000) << "nothing was up there, so all stays";
    EXPECT_EQ(TakeCopies(), 1);

    // Nobody has played on the second machine, so the cloud's progress is taken over without a
    // question.
    SignIn(Use("second"));
    EXPECT_EQ(ProgressStore::Credits(), 5000);
    EXPECT_TRUE(ProgressStore::GOOD_EVIL()) << "he has never chosen to be cruel";
    EXPECT_EQ(engine::Preferences::Int(GameConstants::SELECTED_GOOD_INTERACTION), GameConstants::RANDOM_INTERACTION);

    // No login button this time: the manager has to sign in by itself when the menu opens. The
    // session must not lie under that plain name in the preferences, though.
    AuthManager& again = Use("second");
    EXPECT_TRUE(again.LoggedIn() && again.CloudSaveLoaded()) << "the session is kept";
    EXPECT_EQ(TakeWords(), "");
    EXPECT_FALSE(LoadingOverlay::IsShowing());
    EXPECT_EQ(engine::Preferences::Text("session"), "");
}

/// The first machine sends 6000 credits, or still has the 5000 that both had. The second one may have earned 7000.
TEST_F(Cloud, NothingIsLostBetweenTwoMachines) {
    // The first question is whether he takes what the cloud has, the second whether his own
    // progress goes up instead. Yes gives 6000 in both places; no and then yes gives 7000 in both.
    // Twice no leaves them apart, and so he is asked again the next time. Where only one side has
    // played there is no question at all.
    const struct {
        bool KnowsTheAccount, HasPlayedThere, HasPlayedHere;
        std::vector<bool> Answers;
        int Here, InCloud;
        bool IsAskedAgain = false;
    } cases[] = {
        {true, false, false, {}, 5000, 5000},
        {true, true, false, {}, 6000, 6000},
        {true, false, true, {}, 7000, 7000},
        {true, true, true, {true}, 6000, 6000},
        {true, true, true, {false, true}, 7000, 7000},
        {true, true, true, {false, false}, 7000, 6000, true},
        {false, true, false, {}, 6000, 6000},
        {false, true, true, {true}, 6000, 6000},
        {false, true, true, {false, true}, 7000, 7000},
        {false, true, true, {false, false}, 7000, 6000, true},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(&c - cases);
        // Each case has an account and two machines of its own, named by its index, so nothing
        // carries over from the case before. The constructor does not know these folders, so they
        // are removed here.
        StandIns::Account = int(&c - cases);
        const std::string first = engine::Concat("first", StandIns::Account),
                          second = engine::Concat("second", StandIns::Account);
        for (const std::string& machine : {first, second}) std::filesystem::remove_all(_home / machine);
        SignIn(Use(first, 5000));
        // Signing in while both have 5000 gives the second machine the common state by which it
        // can later tell who has played since.
        if (c.KnowsTheAccount) SignIn(Use(second));
        // The cooldown is 0, so opening the menu with 6000 credits also sends them.
        if (c.HasPlayedThere) Use(first, 6000);
        EXPECT_EQ(TakeWords(), "");

        AuthManager& account = Use(second, c.HasPlayedHere ? 7000 : 0);
        if (!c.KnowsTheAccount) SignIn(account);
        for (const bool answer : c.Answers) {
            // As long as a question is open nothing is decided: his 7000 stay here and the 6000
            // stay in the cloud.
            EXPECT_EQ(ProgressStore::Credits(), 7000);
            EXPECT_EQ(CreditsInCloud(), 6000);
            Answer(answer);
        }
        EXPECT_EQ(ProgressStore::Credits(), c.Here);
        EXPECT_EQ(CreditsInCloud(), c.InCloud);
        EXPECT_TRUE(account.LoggedIn());
        // Closes what is still open, so that the words after the next opening are new ones.
        TakeWords();
        Use(second);
        EXPECT_EQ(ProgressStore::Credits(), c.Here);
        EXPECT_EQ(TakeWords() != "", c.IsAskedAgain);
    }
}

TEST_F(Cloud, SaysThatItIsSavedOnlyWhenItIs) {
    const std::string load = engine::AccountServer::LoadPath, save = engine::AccountServer::SavePath;
    const std::string noAnswer = Words("message/cloud_no_answer");
    // A page from somebody else's network, a record that breaks off, a number or a list in place
    // of a record: none of them may be taken for an empty cloud. Only {} says that nothing is up
    // there, and then he is asked whether to send. In the last row the record does arrive,
    // although the answer says otherwise.
    const struct {
        Trouble What;
        std::string Words;
    } cases[] = {
        {{load, {"503 Busy"}}, noAnswer},
        {{load, {.Body = "<html>Welcome to the hotel!</html>"}}, noAnswer},
        {{load, {.Body = R"({"VANTREL_SAVE": "{\"version\": 1"})"}}, noAnswer},
        {{load, {.Body = R"({"VANTREL_SAVE": 0})"}}, noAnswer},
        {{load, {.Body = "[]"}}, noAnswer},
        {{load, {.Body = "{}"}}, Words("message/cloud_send/text")},
        {{save, {"503 Busy"}}, noAnswer},
        {{save, {.Body = "<html>Welcome to the hotel!</html>"}}, noAnswer},
        {{save, {"504 Gateway Timeout"}, true}, noAnswer},
    };
    int credits = 5000;
    SignIn(Use("first", credits));
    for (const auto& c : cases) {
        SCOPED_TRACE(&c - cases);
        // One credit more in each case, so there is something new to send. In the first one before
        // is 5000 and credits is 5001, and as long as the save fails the cloud must still have
        // 5000.
        const int before = credits++;
        Have(c.What);
        // First the menu opens and tries by itself, then he presses the button in the same menu.
        // If the server obeyed the first time, the second try finds the same record up there and
        // says that nothing has changed.
        for (const bool byHand : {false, true}) {
            if (byHand) AuthManager::Instance()->SaveByHand();
            if (!byHand) Use("first", credits);
            Wait();
            EXPECT_EQ(TakeWords(), byHand && c.What.Obeys ? Words("message/cloud_unchanged") : c.Words);
            EXPECT_EQ(ProgressStore::Credits(), credits);
            EXPECT_EQ(CreditsInCloud(), c.What.Obeys ? credits : before);
        }
        // The trouble is over, and the next opening has to make up for it without a word.
        Have({});
        Use("first");
        EXPECT_EQ(TakeWords(), "") << "it knows its own record, also when nobody has confirmed it";
        EXPECT_EQ(CreditsInCloud(), credits);
    }
}

TEST_F(Cloud, WhatHeDoesWhileTheServerThinksIsNotLost) {
    SignIn(Use("first", 5000));
    SignIn(Use("second"));
    Use("first", 6000);
    Use("second");
    EXPECT_EQ(ProgressStore::Credits(), 6000);

    // Holds the server back, opens the menu, and lets something happen after the question has gone
    // out but before its answer. It has to be Open, because Use would wait in vain for an answer
    // that is held back.
    const auto openLate = [this](void (*meanwhile)()) {
        IsLate = true;
        Open("second");
        RunFrames(20, 0.02f);
        meanwhile();
        IsLate = false;
        Wait();
    };
    Use("first", 7000);
    // The record with 7000 comes down after the gift was given. The 200 must be added to it, not
    // overwritten.
    openLate([] { ProgressStore::AddCredits(200); });
    EXPECT_EQ(ProgressStore::Credits(), 7200) << "a gift goes with any progress";

    Use("first", 8000);
    // This time he has really played, so 7300 here and 8000 in the cloud exclude each other, and
    // he is asked. Neither side changes until he has answered.
    openLate([] { Play(7300); });
    EXPECT_EQ(ProgressStore::Credits(), 7300);
    EXPECT_EQ(CreditsInCloud(), 8000);
    Answer(true);
    EXPECT_EQ(ProgressStore::Credits(), 8000);
}

TEST_F(Cloud, ADeviceChangesHandsWholeOrNotAtAll) {
    AuthManager& first = Use("shared", 5000);
    SignIn(first);
    first.SignOut();
    EXPECT_EQ(ProgressStore::Credits(), 5000);

    // Another player at the same device. The progress on it belongs to the first one, so he is
    // asked before his own replaces it, and no leaves him signed out.
    StandIns::Account = 1;
    SignIn(first);
    Answer(false);
    EXPECT_FALSE(first.LoggedIn());
    EXPECT_EQ(ProgressStore::Credits(), 5000);

    SignIn(first);
    // Set only after the question is on the screen: signing in succeeds, and it is the load after
    // his yes that fails. The old progress may go only when the new one is there.
    Have(Trouble{engine::AccountServer::LoadPath, {"503 Busy"}});
    Answer(true);
    EXPECT_FALSE(first.LoggedIn());
    EXPECT_EQ(ProgressStore::Credits(), 5000) << "nothing came, so nothing goes";
    EXPECT_EQ(TakeWords(), Words("message/cloud_no_answer"));

    Have({});
    SignIn(first);
    Answer(true);
    EXPECT_TRUE(first.LoggedIn());
    // He has no record in the cloud, so he begins with the 100 credits of a new game and does not
    // inherit the 5000.
    EXPECT_EQ(ProgressStore::Credits(), 100) << "he has never played";

    first.SignOut();
    StandIns::Account = 0;
    SignIn(first);
    Answer(true);
    EXPECT_EQ(ProgressStore::Credits(), 5000);
}

/// Without a server he has a second copy on his own machine.
TEST_F(Cloud, WhoeverHasLostHisSecondCopyKeepsTheFirst) {
    // With no address the program answers its own questions, and the second copy lies in a file in
    // the cloud folder.
    Backend::Use("");
    const double delay = std::exchange(engine::LocalServer::Delay, 0);
    AuthManager& account = Use("first", 5000);
    const auto signIn = [&account] {
        account.LoginButtonPressed();
        Wait();
    };
    signIn();
    for (const char* damage : {"", "damaged"}) {
        account.SignOut();
        // Opening the file empties it, so the first round leaves nothing in it and the second one
        // something unreadable. The stream closes at the end of the line, before he signs in
        // again.
        std::ofstream(_home / "cloud/services.db") << damage;
        signIn();
        EXPECT_TRUE(account.LoggedIn());
        EXPECT_EQ(ProgressStore::Credits(), 5000);
        EXPECT_EQ(TakeWords(), "") << "nobody is asked whether he takes over his own progress";
    }
    // The delay is static and counts for later tests, too.
    engine::LocalServer::Delay = delay;
}

TEST_F(Cloud, GoesUpNowAndThen) {
    // Has to come before the first Use, which hands it to the manager.
    AutoSaveCooldownHours = 12;
    AuthManager& account = Use("schedule");
    SignIn(account);
    // Throws away the copy that signing in at noon has sent.
    TakeCopies();
    int credits = 1000;
    const auto save = [&](double hour, bool byHand) {
        GoTo(hour);
        // Each call changes the credits, so a refusal comes from the clock and not from an
        // unchanged record.
        ProgressStore::SetCredits(++credits);
        if (byHand) {
            account.SaveByHand();
            return TakeCopies();
        }
        // Opening the menu destroys the manager behind account. That is why the calls by hand come
        // first and the later ones go through Instance.
        Use("schedule");
        return TakeCopies();
    };
    EXPECT_EQ(save(13, true), 1);
    // 14.5 is an hour and a half after the save at 13, and 15.1 is a little more than two. The
    // copy from noon did not hold back the one at 13.
    EXPECT_EQ(save(14.5, true), 0) << "once in two hours";
    EXPECT_EQ(save(15.1, true), 1);
    AuthManager::Instance()->SaveByHand();
    EXPECT_EQ(TakeCopies(), 0) << "nothing has changed";
    TakeWords();
    // Counted from the copy at noon: 23.8 is 11.8 hours later and 24.2 is 12.2. The saves by hand
    // in between do not put it off.
    EXPECT_EQ(save(23.8, false), 0) << "by itself once in twelve";
    EXPECT_EQ(save(24.2, false), 1);
    // The clock goes back 300 days, so the last save seems to lie in the future. If that time
    // counted, nothing would be sent until the clock had caught up with it.
    EXPECT_EQ(save(24.2 - 24 * 300, false), 1) << "a time that hasn't come yet never was";
    TakeWords();
}

TEST_F(Cloud, TakesWhatItUnderstands) {
    // Not 0, so that the 0 below can only come from the import.
    ProgressStore::SetCredits(50);
    // Numbers are brought into their range, -5 to 0 and 99999 to 1000. Text in place of a number
    // does not stop the fields after it, a name that nobody knows is not stored, and in 0:3,2,1
    // quest 0 stands at chapter 3.
    CloudData::Import(*engine::Json::Parse(
        R"({"Credits": -5, "Reputation_Value_v1": 99999, "GOODEVIL": "much", "MainQuest_SaveData": "0:3,2,1", "x": 1})"));
    EXPECT_EQ(ProgressStore::Credits(), 0);
    EXPECT_EQ(ProgressStore::Reputation(), 1000);
    EXPECT_EQ(ProgressStore::GetMainQuest(0).CurrentChapter, 3);
    EXPECT_FALSE(engine::Preferences::Has("x"));
}
