#pragma once
#include "engine/core/RoutineHandle.h"
#include "engine/scene/Component.h"
#include "game/Game.h"
#include "game/language/Language.h"

namespace engine {
class Button;
class CanvasGroup;
class Director;
class Image;
class Text;
enum class ConsentStatus;
}  // namespace engine

namespace game {

class LanguageSelectorScreen;

/// The first scene, from the first picture to the main menu: an intro, the player's language and his consent when he is
/// here for the first time, textures, the network. What content leaves out is passed over.
class SplashScreenManager : public Component {
public:
    static constexpr const char* PRIVACY_KEY = "_PrivacyPolicy";
    static bool IsFirstLaunch();  ///< He hasn't agreed yet.

    Ref<Director> Intro;
    Ref<SceneObject> AssetLoadingPanel;
    Ref<Image> AssetLoadingProgressFill;
    Ref<Text> AssetLoadingProgressContext;  ///< What is being loaded.
    Ref<Image> CityProgressFill;            ///< On the same panel, on a first start.
    Ref<CanvasGroup> LanguagePanel;
    Ref<Button> LanguageButton, LanguageNextButton;
    Ref<Text> LanguageLabel;
    Ref<LanguageSelectorScreen> LanguageSelectorPrefab;
    bool LanguageAlsoSetsSubtitles = true;
    Ref<CanvasGroup> PrivacyPanel;
    Ref<CanvasGroup> Fader;  ///< Black over everything.
    Ref<SceneObject> DnsDetectedPanel;
    Ref<Image> DnsPenaltyFill;
    Ref<Text> DnsPenaltyCountdown;
    float DnsPenaltySeconds = 60;  ///< How long somebody waits whose network keeps ads away.
    float MinPanelSeconds = 2;     ///< For the panel of textures, at least.
    bool KeepScreenAwake = true;   ///< On phones.

    // For buttons.
    void ConfirmLanguage() { _languageConfirmed = true; }
    void OpenLanguageList();
    void AgreePolicy() { _policyAgreed = true; }
    void OpenURL(std::string_view url);

private:
    void OnCreated() override;
    void OnStarted() override;

    Routine Run();
    Routine ConsentRoutine();
    static void OnConsentStatus(ConsentStatus status);
    static void ApplyAdConsent();
    Routine IntroRoutine();
    Routine LanguageRoutine();
    void RefreshLanguageLabel();
    void OnLanguagePicked(Language language);
    Routine PrivacyRoutine();
    Routine AssetLoadingRoutine();
    Routine CityRoutine();
    Routine InternetRoutine();
    Routine AdblockDnsRoutine();
    Routine PenaltyRoutine();
    Routine FadeToBlackRoutine();
    Routine RevealRoutine();

    bool _policyAgreed = false, _languageConfirmed = false;
    Ref<LanguageSelectorScreen> _openSelector;
};

}  // namespace game
