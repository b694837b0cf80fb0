#include "engine/platform/services/Accounts.h"
#include "engine/platform/services/CloudSave.h"
#include "engine/platform/services/FilePicker.h"
#include "engine/platform/services/Network.h"
#include "engine/platform/services/StandIns.h"

#include "engine/FrameLoop.h"
#include "engine/platform/Files.h"
#include "engine/scene/SceneObject.h"

#include <gtest/gtest.h>

#include <chrono>
#include <thread>

using namespace engine;

namespace {

// Game time passes in frames of 0.05 seconds without real waiting, so 2 seconds are about 40
// frames.
void Play(double seconds) {
    for (double t = 0; t < seconds; t += 0.05) FrameLoop::Run(0.05);
}

/// A player with an account, and what he is told.
class Player : public Component {
public:
    std::string Id, Name, Saved, Failure;

    Routine SignInAndSave() {
        // The token is fetched by this handler, so it has to be added before the sign-in starts;
        // the next step signs in with it.
        PlayerAccount::Get().OnSignedIn.Add(this, [this] { Token = PlayerAccount::Get().AccessToken(); });
        co_await PlayerAccount::Get().StartSignIn();
        co_await Authentication::Get().SignInWithAccount(Token);
        Id = Authentication::Get().PlayerId();
        Name = co_await Authentication::Get().PlayerName(true);
        co_await CloudSave::Get().Save({{"VANTREL_SAVE", "{\"version\":1}"}});
    }
    Routine ComeBack() {
        co_await Authentication::Get().SignInAnonymously();
        Id = Authentication::Get().PlayerId();
        // "OTHER" was never saved, so exactly one value may come back. An empty entry for it would
        // make the size 2 and leave Saved empty.
        CloudSave::Values values = co_await CloudSave::Get().Load({"VANTREL_SAVE", "OTHER"});
        Saved = values.size() == 1 ? values["VANTREL_SAVE"] : "";
    }
    // The key is taken by value because the routine can go on after the call, when the caller's
    // text may be gone.
    Routine SaveUnder(std::string key) {
        try {
            co_await CloudSave::Get().Save({{key, "1"}});
        } catch (const CloudSave::ValidationError& error) {
            Failure = "refused " + error.Details.at(0).Key;
        } catch (const AuthenticationError&) { Failure = "who are you?"; } catch (const RequestFailure& error) {
            Failure = error.what();
        }
    }

private:
    std::string Token;
};

TEST(Services, AProgressSavedWithAnAccountIsThereAfterANewStart) {
    const Ref<Player> player = NewObject("player")->Add<Player>();
    player->StartRoutine(player->SignInAndSave());
    Play(2);
    const std::string id = player->Id;
    ASSERT_FALSE(id.empty());
    EXPECT_FALSE(player->Name.empty());

    // Dropping the service makes the next Get begin anew, as after a restart. The session is still
    // known, but the player is not signed in until he asks.
    Authentication::Use(nullptr);
    EXPECT_TRUE(Authentication::Get().HasSession() && !Authentication::Get().IsSignedIn());
    player->StartRoutine(player->ComeBack());
    Play(1);
    // Even an anonymous sign-in takes up the remembered session, so it leads to the same player.
    EXPECT_EQ(player->Id, id);
    EXPECT_EQ(player->Saved, "{\"version\":1}");

    // Failure is not cleared between calls, so each case below expects a different text; a
    // repeated one could be left from before.
    const auto save = [&](const char* key) {
        player->StartRoutine(player->SaveUnder(key));
        Play(0.5);
        return player->Failure;
    };
    EXPECT_EQ(save("not a key"), "refused not a key");
    Network::Pretend = false;
    EXPECT_EQ(save("KEY"), "no connection");
    // Without this the network would stay cut off for the next check and for later tests.
    Network::Pretend.reset();
    // This forgets the session as well, where a plain restart would keep it.
    Authentication::Get().SignOut(true);
    EXPECT_EQ(save("KEY"), "who are you?");
    EXPECT_FALSE(Authentication::Get().HasSession());
    DestroyNow(player->Object());
}

TEST(Services, ARewardIsReportedBeforeItsAdCloses) {
    const Ref<SceneObject> listener = NewObject("listener");
    // Each event adds its name, so one comparison at the end covers which events came, how often
    // and in which order.
    std::string heard;
    const std::unique_ptr<Ad> ad = Ads::Get().Make(Ads::Kind::Rewarded, "unit");
    ad->OnLoadFailed.Add(listener.Raw(),
                         [&](std::optional<AdError> error) { heard += "failed " + std::to_string(error->Code) + ","; });
    ad->OnLoaded.Add(listener.Raw(), [&] { heard += "loaded,"; });
    ad->OnDisplayed.Add(listener.Raw(), [&] { heard += "displayed,"; });
    ad->OnRewarded.Add(listener.Raw(), [&](AdReward reward) { heard += "reward,"; });
    ad->OnClosed.Add(listener.Raw(), [&] { heard += "closed"; });
    // The error holds for one load: the first attempt fails with 509 and the second succeeds.
    StandIns::NextAdLoadError = AdError{509, "no ad"};
    ad->Load();
    Play(0.5);
    EXPECT_FALSE(ad->IsReady());
    ad->Load();
    Play(0.5);
    EXPECT_TRUE(ad->IsReady());
    ad->Show("");
    Play(1);
    EXPECT_EQ(heard, "failed 509,loaded,displayed,reward,closed");

    // The ad is destroyed at the end of this statement, while its load is still under way; the
    // frames after it show that a late answer does no harm.
    Ads::Get().Make(Ads::Kind::Interstitial, "brief")->Load();  // gone before its answer
    Play(0.5);
    DestroyNow(listener);
}

TEST(Services, AFileGivenAwayCanBeChosenAgain) {
    const Ref<SceneObject> page = NewObject("page");
    const std::filesystem::path file = Files::User() / "graphics.txt";
    ASSERT_TRUE(Files::Write(file, "LOD = 3"));
    std::string chosen;
    FilePicker& picker = FilePicker::Get();
    picker.Export(file, {page.Raw(), [&](FilePicker::Given given) {
                             chosen = given == FilePicker::Given::Yes ? "given " : "kept ";
                         }});
    Play(0.5);
    // The chooser hands back the file exported above, recognised by its type. This is added to
    // "given ", so the text also proves the order.
    picker.Pick(FilePicker::TypeOf("txt"), {page.Raw(), [&](std::optional<std::filesystem::path> path) {
                                                chosen += Files::Read(path.value()).value();
                                            }});
    Play(0.5);
    EXPECT_EQ(chosen, "given LOD = 3");
    // No PNG was exported, so the answer is an empty path, as if nothing had been chosen.
    picker.Pick("image/png", {page.Raw(), [&](std::optional<std::filesystem::path> path) {
                                  chosen = path ? "something" : "nothing";
                              }});
    Play(0.5);
    EXPECT_EQ(chosen, "nothing");
    DestroyNow(page);
}

/// A program of the desktop, written by the test, answers in the player's place.
TEST(Services, ThePlayerChoosesWhereAFileGoes) {
    const std::filesystem::path folder = Files::User() / "desktop", program = folder / "zenity";
    const std::filesystem::path file = Files::User() / "graphics.txt", place = folder / "my own name.txt";
    // A copy is needed, since setenv below can make the pointer from getenv invalid.
    const std::string path = std::getenv("PATH");
    // Writes a new script in place of the program, which has to be executable before it can be
    // started.
    const auto answer = [&](const std::string& script) {
        ASSERT_TRUE(Files::Write(program, "#!/bin/sh\n" + script));
        std::filesystem::permissions(program, std::filesystem::perms::owner_all);
    };
    // The script runs in real time while its answer is delivered in frames, so each turn gives a
    // little of both, for about 2 seconds at most. The flag is taken by reference, or the loop
    // would never see it change.
    const auto await = [](const bool& done) {
        for (int i = 0; i < 200 && !done; ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
            Play(0.1);
        }
    };
    // The quotes keep the blanks in the name together when the shell prints it.
    answer("echo '" + place.string() + "'");
    ASSERT_TRUE(Files::Write(file, "LOD = 3"));
    // The folder goes to the front of the search path before the chooser is made, so that the
    // script is found ahead of an installed program.
    setenv("PATH", (folder.string() + ":" + path).c_str(), 1);
    const std::unique_ptr<FilePicker> picker = FilePicker::MakeForDesktop();
    ASSERT_TRUE(picker);
    const Ref<SceneObject> page = NewObject("page");

    FilePicker::Given given = FilePicker::Given::No;
    bool isDone = false;
    const auto take = [&](FilePicker::Given result) { given = result, isDone = true; };
    picker->Export(file, {page.Raw(), take});
    await(isDone);
    EXPECT_EQ(given, FilePicker::Given::Yes);
    EXPECT_EQ(Files::Read(place), "LOD = 3");

    // The player did choose, but the file cannot be written there, which is to be told apart from
    // a refusal.
    answer("echo /nowhere/at/all.txt");
    isDone = false;
    picker->Export(file, {page.Raw(), take});
    await(isDone);
    EXPECT_EQ(given, FilePicker::Given::Failed);

    answer("exit 1");  // he has closed the window
    isDone = false;
    // Begins with a path, so that an empty result can only come from the callback.
    std::optional<std::filesystem::path> chosen = place;
    picker->Pick("text/plain",
                 {page.Raw(), [&](std::optional<std::filesystem::path> picked) { chosen = picked, isDone = true; }});
    await(isDone);
    EXPECT_FALSE(chosen);
    // The search path belongs to the whole process and would otherwise lead later tests to the
    // script.
    setenv("PATH", path.c_str(), 1);
    DestroyNow(page);
}

}  // namespace
