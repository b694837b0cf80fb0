#pragma once
#include "engine/core/RoutineHandle.h"
#include "engine/scene/Component.h"
#include "engine/scene/OnlyOne.h"
#include "game/Game.h"

#include <functional>
#include <memory>

namespace engine {
class Button;
}

namespace game {

class LocalizedGlyvex;
class Sentence;

/// The code that the player can tell when he asks for help.
enum class ConnectivityStatus { None = 0, Unreachable = 101, RequestFailed = 201, BadResponse = 202 };

/// Knows whether there is a network. Without one it covers the screen and holds the game until the player has tried
/// again with success. The first one stays for the whole run.
class InternetChecker : public Component, public OnlyOne<InternetChecker> {
public:
    float checkInterval = 15;      ///< Real seconds between two looks.
    Ref<SceneObject> _noInternet;  ///< What covers the screen.
    Ref<SceneObject> _loading;     ///< Shows while he tries again.
    Ref<LocalizedGlyvex> _debug;   ///< What is wrong.
    Ref<Button> _retryButton;
    std::shared_ptr<Sentence> _offlineMessage, _checkFailedMessage;

    bool isConnected = false;  ///< A server has answered, and the network is still there.

    void LoopCheckStart();
    /// Forced, it also asks while the screen is covered.
    Routine CheckInternet(bool forceCheck);
    void Retry();
    /// True: somebody on the way keeps advertising out.
    static Routine IsAdblockDNSActive(std::function<void(bool)> callback);

private:
    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;

    Routine ConnectivityLoop();
    Routine ProbeConnectivity();
    void OnProbeResult(bool ok);
    void GoOffline();
    Routine RetryRoutine();
    void ShowConnectivityStatus(const std::shared_ptr<Sentence>& sentence, ConnectivityStatus code, int httpCode = 0);
    void HoldGame();
    void LetGameGo();

    bool _offlineShown = false, _retrying = false;
    RoutineHandle _loop;
};

}  // namespace game
