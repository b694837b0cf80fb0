// What the game does when the network goes.
#include "engine/platform/services/Network.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/platform/Address.h"
#include "engine/platform/Http.h"
#include "engine/scene/SceneObject.h"
#include "game/foundation/time/TavroTimeManager.h"
#include "game/online/Backend.h"
#include "game/online/InternetChecker.h"
#include "tests/Journal.h"

#include <gtest/gtest.h>

using namespace game;

namespace {

/// Servers that answer what the test wants, and a checker that looks every second.
class Connection : public testing::Test {
protected:
    // The server's handler captures this fixture and reads _status and _blockedAds at each
    // question, so a test can change the answers in the middle of its run.
    Connection() {
        Backend::OpenInside();
        LocalServer::Delay = 0;
        LocalServer::Open(std::string(engine::HostOf(Backend::PrimaryProbe())),
                          [this](const LocalServer::Question& question) {
            // The last character of an /ad path is its number, and numbers below _blockedAds get
            // status 0: with _blockedAds = 2, number 1 is refused and number 2 gets 200. These
            // questions return before _asked is written, so they leave no P or F.
            const int ad = question.Path.starts_with("/ad") ? question.Path.back() - '0' : -1;
            if (ad >= 0) return LocalServer::Answer{ad < _blockedAds ? 0 : 200, {}};
            _asked += question.Path == "/" ? 'F' : 'P';
            return LocalServer::Answer{question.Path == "/" ? 200 : _status, {}};
        });
        _checker->_noInternet = NewObject("no internet", _checker->Object());
        _checker->_noInternet->SetActive(false);
        _checker->checkInterval = 1;
    }
    ~Connection() override {
        DestroyNow(_checker->Object());
        TavroTimeManager::ForceResume();
        DestroyNow(TavroTimeManager::Instance()->Object());
        Backend::OpenInside();
        LocalServer::Delay = 0.1;
    }

    int _status = 204, _blockedAds = 0;
    std::string _asked;  // P: the first server, F: the other one
    Ref<InternetChecker> _checker = NewObject("network")->Add<InternetChecker>();
};

}  // namespace

TEST_F(Connection, HoldsTheGameUntilItIsBack) {
    _checker->LoopCheckStart();
    RunFrames(5);
    EXPECT_TRUE(_checker->isConnected);
    RunFrames(30);
    EXPECT_EQ(_asked, "P") << "once is enough";

    Network::Pretend = false;
    RunFrames(12);
    EXPECT_TRUE(_checker->_noInternet->IsActive() && TavroTimeManager::isInternalPaused());
    TavroTimeManager::ForceResume();  // as a new scene does
    // One frame is enough for the checker to take back a pause that ForceResume has cleared, as
    // long as the connection is gone.
    RunFrames(1);
    EXPECT_TRUE(TavroTimeManager::isInternalPaused());

    _checker->Retry();
    RunFrames(15);
    EXPECT_TRUE(_checker->_noInternet->IsActive());
    Network::Pretend = true;
    _checker->Retry();
    RunFrames(15);
    EXPECT_FALSE(_checker->_noInternet->IsActive() || TavroTimeManager::isInternalPaused());
}

TEST_F(Connection, LeavesThePausesOfOthersAlone) {
    // This pause is on before the checker starts, so it must outlast the return of the connection.
    TavroTimeManager::SetInternalPause(true);
    Network::Pretend = false;
    _checker->LoopCheckStart();
    RunFrames(2);
    Network::Pretend = true;
    _checker->Retry();
    RunFrames(15);
    EXPECT_TRUE(_checker->isConnected && TavroTimeManager::isInternalPaused());
}

TEST_F(Connection, AsksAnotherServerAfterSixFailures) {
    _status = 200;  // somebody's login page
    // Each Retry asks one server once. A 200 is not enough from the first server, so six tries
    // fail there; the seventh goes to the other one, whose 200 counts. That success starts the
    // count again, which is why the next question is a P.
    for (int i = 0; i < 7; ++i) {
        _checker->Retry();
        RunFrames(15);
    }
    EXPECT_EQ(_asked, "PPPPPPF");
    EXPECT_TRUE(_checker->isConnected);
    _status = 204;
    _checker->Retry();
    RunFrames(15);
    EXPECT_EQ(_asked, "PPPPPPFP");
}

TEST_F(Connection, KnowsWhoKeepsAdsAway) {
    for (_blockedAds = 0; _blockedAds <= 3; ++_blockedAds) {
        std::optional<bool> active;
        _checker->StartRoutine(InternetChecker::IsAdblockDNSActive([&](bool found) { active = found; }));
        RunFrames(5);
        // An empty optional equals neither true nor false, so this also checks that the callback
        // has run. One blocked address gives false, two give true.
        EXPECT_EQ(active, _blockedAds > 1);
    }
    _blockedAds = 3;
    LocalServer::Delay = 100;  // a slow network is no reason to let the player wait
    std::optional<bool> active;
    // Three blocked addresses would mean true, but no answer comes in time, and the routine must
    // then report false within 40 frames.
    _checker->StartRoutine(InternetChecker::IsAdblockDNSActive([&](bool found) { active = found; }));
    RunFrames(40);
    EXPECT_EQ(active, false);
}
