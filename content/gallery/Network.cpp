// What the player sees when his network is gone, and at the start when it keeps ads away.
#include "engine/platform/services/Network.h"
#include "content/gallery/Backdrop.h"
#include "content/gallery/Gallery.h"
#include "content/scenes/start/StartScene.h"
#include "engine/platform/Address.h"
#include "engine/platform/Http.h"
#include "game/online/Backend.h"
#include "game/online/InternetChecker.h"

namespace content {

using namespace engine;
using game::InternetChecker;

namespace {

/// The network goes after a second and is back after four; then "Try again" helps.
class Interruption : public Component {
    void OnStarted() override {
        InternetChecker::Instance()->checkInterval = 0.2f;
        InternetChecker::Instance()->LoopCheckStart();
        StartRoutine(Interrupt());
    }
    Routine Interrupt() {
        co_await RealSeconds(1);
        Network::Pretend = false;
        co_await RealSeconds(3);
        Network::Pretend = true;
    }
};

Routine ShowOffline() {
    co_await PutCityBehind();
    AddNetworkWatch();
    NewObject("Interruption")->Add<Interruption>();
}

Routine ShowAdsBlocked() {
    LocalServer::Open(std::string(HostOf(game::Backend::AdProbe(0))), [](const LocalServer::Question& question) {
        return LocalServer::Answer{question.Path.starts_with("/ad") ? 0 : 204, {}};
    });
    return BuildStart();
}

const GalleryScene Scenes[] = {{"Offline", ShowOffline}, {"AdsBlocked", ShowAdsBlocked}};

}  // namespace
}  // namespace content
