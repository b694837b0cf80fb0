#pragma once
#include "engine/core/Event.h"
#include "engine/core/Maths.h"
#include "engine/core/Routine.h"
#include "engine/scene/Component.h"
#include "engine/scene/OnlyOne.h"
#include "game/Game.h"
#include "game/language/Sentence.h"
#include "game/online/cloud/CloudSaveManager.h"

#include <string>

namespace engine {
class Button;
class Graphic;
}  // namespace engine

namespace game {

class LocalizedGlyvex;
class MessageBoxInstance;

/// The player's account in the main menu. Who signs in has his progress in the cloud. Whenever the menu opens, this
/// device looks there first: what he has played elsewhere comes down, what he has played here goes up now and then, or
/// when he asks for it. If he has played here and there, he is asked what counts. A device belongs to one account.
class AuthManager : public Component, public OnlyOne<AuthManager> {
public:
    struct PlayerProfile {
        std::string Id, Name;
    };

    Ref<CloudSaveManager> CloudSave;  ///< That of the same object when it isn't set.
    double AutoSaveCooldownHours = 12, ManualSaveCooldownHours = 2;
    bool ReloadMenuAfterLoad = true;  ///< So that the menu shows what came from the cloud.

    // ---- its page; whatever is missing is left out ----

    Ref<Button> SaveCloudButton;  ///< Opens it.
    Ref<Graphic> SaveCloudIcon;
    Ref<LocalizedGlyvex> SaveCloudStatus, SaveCloudId;
    Ref<Button> LoginOutButton;
    Ref<LocalizedGlyvex> LoginOutLabel, NameLabel, NameId;
    Ref<Button> ManualSaveButton;
    Ref<Graphic> ManualSaveBackground;
    Ref<LocalizedGlyvex> ManualSaveTimestamp;
    Ref<Button> BackButton;
    std::shared_ptr<Sentence> ConnectedSentence, NotLinkedSentence, GuestSentence, LoginSentence, LogoutSentence,
        LocalSaveSentence;
    Color LinkedColor{1, 0.776f, 0}, UnlinkedColor{0.5f, 0.5f, 0.5f};
    Color ManualSaveReadyColor{1, 1, 1}, ManualSaveCooldownColor{0.5f, 0.5f, 0.5f};

    static constexpr const char *LINKED_ID_KEY = "PLAYER_TOKEN_KEY", *AUTO_SAVE_TIME_KEY = "LAST_CLOUD_SAVE_TIME",
                                *MANUAL_SAVE_TIME_KEY = "LAST_MANUAL_CLOUD_SAVE_TIME";

    bool LoggedIn() const { return !Profile.Id.empty(); }
    bool CloudSaveLoaded() const { return _cloudSaveLoaded; }  ///< This device and the account belong together.
    PlayerProfile Profile;                                     ///< Empty: a guest.
    Event<PlayerProfile> OnSignedIn;

    void OpenLoginScreen();
    void CloseLoginScreen();
    void LoginButtonPressed();
    void SignOut();
    void SaveByHand() { StartRoutine(SaveProgressToCloud(true)); }

private:
    void OnCreated() override;
    void OnStarted() override;

    // Signing in.
    Routine Initialize();
    Task<bool> Connect();
    Routine SignInInBrowser();
    void SignedIn();
    Task<bool> SignInWithAccountAsync();
    Task<bool> LoadPlayerProfile();

    // Whose device it is.
    void KeepInStep();
    void AskWhoseDeviceItIs();
    Routine HandOverDevice();
    void Link();

    // The cloud.
    using Download = CloudSaveManager::Download;
    Routine SaveProgressToCloud(bool manualSave);
    Task<bool> Follow(Download download, bool manualSave);
    Task<bool> Upload(bool manualSave);
    void TakeOver(const Download& download);
    void AskWhenHeReads(const Download& download);
    Ref<MessageBoxInstance> AskWhatCounts(const Download& download);
    Ref<MessageBoxInstance> AskWhetherThisGoesUp(const Download& download);
    void TellWhenToSaveAgain(double hours);

    void RefreshPage();
    void RefreshManualSave();

    bool _signingIn = false, _cloudSaveLoaded = false;
    RoutineHandle _keepingInStep;
};

}  // namespace game
