// One player, several machines: what goes up, what comes down, and what must never be lost.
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
#include <mutex>

using namespace game;

namespace {

/// As a server inside the program would get it.
engine::LocalServer::Question Understand(const TestServer::Question& question) {
    engine::LocalServer::Question understood{.Path = question.Path};
    const std::string &text = question.Whole, bearer = "Authorization: Bearer ";
    if (const size_t token = text.find(bearer); token != text.npos)
        understood.Token = text.substr(token + bearer.size(), text.find('\r', token) - token - bearer.size());
    for (const std::string_view field : engine::Split(std::string_view(text).substr(text.find("\r\n\r\n") + 4), '&'))
        understood.Form.emplace_back(engine::UnescapeFromAddress(field.substr(0, field.find('='))),
                                     engine::UnescapeFromAddress(field.substr(field.find('=') + 1)));
    return understood;
}

/// Machines that share a cloud. It is a real server on this one.
class Cloud : public testing::Test {
protected:
    Cloud() {
        for (const char* folder : {"cloud", "first", "second", "shared", "schedule"})
            std::filesystem::remove_all(_home / folder);
        StandIns::CloudFolder = _home / "cloud";
        StandIns::Account = 0;
        engine::Network::Pretend = true;
        Backend::Use(_server.Address);
        GoTo(12);
    }
    ~Cloud() override {
        if (AuthManager::Instance()) DestroyNow(AuthManager::Instance()->Object());
        Backend::Use("");
        engine::Clock::FollowSystem();
        engine::Network::Pretend.reset();
        StandIns::CloudFolder.clear();
        StandIns::Account = 0;
        engine::Files::SetUser(_home);
        StartAnew();
    }
    static void GoTo(double hour) {
        engine::Clock::Set(engine::Moment::Of({2030, 5, 1}, engine::Zone::Local) + hour * 3600);
    }
    static void StartAnew() {
        engine::Authentication::Use(nullptr);
        engine::PlayerAccount::Use(nullptr);
        engine::Preferences::Reopen();
        ProgressStore::ReloadData();
    }
    /// He sits down at another machine and opens the menu.
    AuthManager& Use(const char* machine) {
        if (AuthManager::Instance()) DestroyNow(AuthManager::Instance()->Object());
        engine::Preferences::StoreNow();
        engine::Files::SetUser(_home / machine);
        StartAnew();
        const Ref<SceneObject> object = engine::NewObject("account");
        object->Add<CloudSaveManager>();
        const Ref<AuthManager> account = object->Add<AuthManager>();
        account->ReloadMenuAfterLoad = false;
        Wait();
        return *account;
    }
    /// Until nobody has asked the server anything for a while.
    static void Wait() {
        constexpr int Quiet = 25, Most = 2000;  // frames
        for (int frame = 0, quiet = 0; frame < Most && quiet < Quiet; ++frame, ++quiet) {
            if (_isAnswering || _wasAsked.exchange(false)) quiet = 0;
            RunFrames(1, 0.02f);
            usleep(1000);
        }
    }
    static void SignIn(AuthManager& account) {
        account.LoginButtonPressed();
        account.LoginButtonPressed();
        Wait();
    }
    static void Answer(bool yes) {
        const auto boxes = engine::Scene::All<MessageBoxInstance>();
        ASSERT_EQ(boxes.size(), 1u);
        yes ? boxes[0]->Okay() : boxes[0]->Cancle();
        Wait();
    }
    /// What stands in boxes that are open, which are closed then.
    static int CloseBoxes() {
        const auto boxes = engine::Scene::All<MessageBoxInstance>();
        for (const Ref<MessageBoxInstance>& box : boxes) DestroyNow(box->Object());
        return int(boxes.size());
    }
    /// Copies that the game's own server got since the last time.
    int TakeCopies() {
        Wait();
        const std::lock_guard lock(_guard);
        return std::exchange(_copies, 0);
    }

    std::atomic<bool> IsBroken = false;
    const std::filesystem::path _home = engine::Files::User();

private:
    static inline std::atomic<bool> _isAnswering = false, _wasAsked = false;
    std::mutex _guard;
    int _copies = 0;
    TestServer _server{[this](const TestServer::Question& question) -> TestServer::Answer {
        struct Answering {
            Answering() { _isAnswering = true; }
            ~Answering() {
                _wasAsked = true;
                _isAnswering = false;
            }
        } const answering;
        const engine::LocalServer::Question understood = Understand(question);
        if (question.Path == engine::AccountServer::LoadPath && IsBroken) return {"503 Busy"};
        if (!question.Path.starts_with(Backend::SavePath)) {
            const engine::LocalServer::Answer answer = engine::AccountServer::Answer(understood);
            return {engine::Concat(answer.Status, " "), answer.Body};
        }
        const std::lock_guard lock(_guard);
        const auto player = engine::AccountServer::PlayerOfSession(understood.Token);
        if (player != understood.Value(Backend::PlayerIdField)) return {"401 Unauthorized"};
        ++_copies;
        return {.Body = std::string(Backend::SavedWord)};
    }};
};

}  // namespace

TEST_F(Cloud, BringsHisProgressToAnotherMachine) {
    AuthManager& first = Use("first");
    EXPECT_FALSE(first.LoggedIn());
    ProgressStore::SetCredits(5000);
    SignIn(first);
    EXPECT_TRUE(first.LoggedIn() && first.CloudSaveLoaded());
    EXPECT_EQ(ProgressStore::Credits(), 5000) << "nothing was up there, so all stays";
    EXPECT_EQ(TakeCopies(), 1);

    AuthManager& second = Use("second");
    ProgressStore::SetCredits(7);
    SignIn(second);
    EXPECT_EQ(ProgressStore::Credits(), 5000);
    ProgressStore::SetCredits(6000);

    AuthManager& again = Use("second");
    EXPECT_TRUE(again.LoggedIn() && again.CloudSaveLoaded()) << "the session is kept";
    EXPECT_EQ(CloseBoxes(), 0);
    EXPECT_FALSE(LoadingOverlay::IsShowing());
    EXPECT_EQ(engine::Preferences::Text("session"), "");
}

TEST_F(Cloud, ADeviceChangesHandsWholeOrNotAtAll) {
    AuthManager& first = Use("shared");
    ProgressStore::SetCredits(5000);
    SignIn(first);
    first.SignOut();
    EXPECT_EQ(ProgressStore::Credits(), 5000);

    StandIns::Account = 1;
    SignIn(first);
    Answer(false);
    EXPECT_FALSE(first.LoggedIn());
    EXPECT_EQ(ProgressStore::Credits(), 5000);

    SignIn(first);
    IsBroken = true;
    Answer(true);
    EXPECT_FALSE(first.LoggedIn());
    EXPECT_EQ(ProgressStore::Credits(), 5000) << "nothing came, so nothing goes";
    EXPECT_EQ(CloseBoxes(), 1);

    IsBroken = false;
    SignIn(first);
    Answer(true);
    EXPECT_TRUE(first.LoggedIn());
    EXPECT_EQ(ProgressStore::Credits(), 100) << "he has never played";

    first.SignOut();
    StandIns::Account = 0;
    SignIn(first);
    Answer(true);
    EXPECT_EQ(ProgressStore::Credits(), 5000);
}

TEST_F(Cloud, GoesUpNowAndThen) {
    AuthManager& account = Use("schedule");
    SignIn(account);
    TakeCopies();
    int credits = 1000;
    const auto save = [&](double hour, bool byHand) {
        GoTo(hour);
        ProgressStore::SetCredits(++credits);
        if (byHand) {
            account.SaveByHand();
            return TakeCopies();
        }
        Use("schedule");
        return TakeCopies();
    };
    EXPECT_EQ(save(13, true), 1);
    EXPECT_EQ(save(14.5, true), 0) << "once in two hours";
    EXPECT_EQ(save(15.1, true), 1);
    AuthManager::Instance()->SaveByHand();
    EXPECT_EQ(TakeCopies(), 0) << "nothing has changed";
    CloseBoxes();
    EXPECT_EQ(save(23.8, false), 0) << "by itself once in twelve";
    EXPECT_EQ(save(24.2, false), 1);
    EXPECT_EQ(save(24.2 - 24 * 300, false), 1) << "a time that hasn't come yet never was";
    CloseBoxes();
}

TEST_F(Cloud, TakesWhatItUnderstands) {
    ProgressStore::SetCredits(50);
    CloudData::Import(*engine::Json::Parse(
        R"({"Credits": -5, "Reputation_Value_v1": 99999, "GOODEVIL": "much", "MainQuest_SaveData": "0:3,2,1", "x": 1})"));
    EXPECT_EQ(ProgressStore::Credits(), 0);
    EXPECT_EQ(ProgressStore::Reputation(), 1000);
    EXPECT_EQ(ProgressStore::GetMainQuest(0).CurrentChapter, 3);
    EXPECT_FALSE(engine::Preferences::Has("x"));
}
