/*
 * Leads the player from the start of the game to the main menu, as one chain of coroutines that
 * Run awaits in turn: consent, intro, language, privacy, textures, network, and then the menu
 * scene. Language and privacy are asked for on a first launch, which is told by a stored
 * preference. The buttons don't drive the chain themselves: their handlers set flags or
 * preferences, and the waiting coroutine goes on when it sees its flag. Panels and labels that
 * aren't set are mostly skipped, so a scene may leave them out.
 */
#include "game/menus/SplashScreenManager.h"

#include "engine/core/Enum.h"
#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/platform/Desktop.h"
#include "engine/platform/Preferences.h"
#include "engine/platform/services/Consent.h"
#include "engine/scene/Scene.h"
#include "engine/timeline/Director.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "game/foundation/helpers/CanvasGroupExtensions.h"
#include "game/foundation/helpers/GameUtils.h"
#include "game/foundation/loading/TextureBundle.h"
#include "game/language/LanguageInfo.h"
#include "game/language/LanguageManager.h"
#include "game/language/LanguageSelectorScreen.h"
#include "game/online/InternetChecker.h"
#include "game/online/ads/AdsManager.h"
#include "game/settings/GO_AudioSettings.h"
#include "game/settings/GO_DisplaySettings.h"
#include "game/settings/GO_GameSettings.h"

namespace game {

using GameUtils::CanvasFaderCoroutine;

constexpr int MainMenuScene = 1;
constexpr float PanelAppears = 5, PanelGoes = 3, BlackFade = 1.5f;  // times a second

// PrivacyRoutine writes 1 here once the policy is agreed to, so the answer changes in the middle
// of Run.
bool SplashScreenManager::IsFirstLaunch() { return Preferences::Int(PRIVACY_KEY) == 0; }

void SplashScreenManager::OnCreated() {
    // Invisible as well as inactive, so that the later fade begins from nothing when the panel is
    // switched on.
    for (const Ref<CanvasGroup>& panel : {PrivacyPanel, LanguagePanel}) {
        if (!panel) continue;
        SetVisibleX(*panel, false);
        panel->Object()->SetActive(false);
    }
    if (LanguageButton) LanguageButton->OnClick.Add(this, &SplashScreenManager::OpenLanguageList);
    if (LanguageNextButton) LanguageNextButton->OnClick.Add(this, &SplashScreenManager::ConfirmLanguage);
    for (const Ref<SceneObject>& panel : {DnsDetectedPanel, AssetLoadingPanel})
        if (panel) panel->SetActive(false);
}

void SplashScreenManager::OnStarted() {
    GO_DisplaySettings::RestoreFrameRate();
    GO_AudioSettings::RestoreMasterAudio();
    StartRoutine(Run());
}

Routine SplashScreenManager::Run() {
    // Kept from before the privacy step, because IsFirstLaunch turns false there and the later
    // steps still need to know.
    const bool isNew = IsFirstLaunch();
    co_await Seconds(1);
    co_await ConsentRoutine();
    co_await IntroRoutine();
    co_await Seconds(0.5);
    if (LanguagePanel && IsFirstLaunch()) co_await LanguageRoutine();
    if (PrivacyPanel && IsFirstLaunch()) co_await PrivacyRoutine();
    co_await AssetLoadingRoutine();
    // AssetLoadingRoutine has just hidden the panel; it comes back so that it also covers the
    // network checks before CityRoutine.
    if (isNew && AssetLoadingPanel) AssetLoadingPanel->SetActive(true);  // the city follows
    co_await InternetRoutine();
    co_await AdblockDnsRoutine();
    if (Intro && !isNew) Intro->Object()->SetActive(false);  // while a bar fills the sign stays
    co_await Seconds(0.5);
    if (isNew) co_await CityRoutine();
    Scene::Load(MainMenuScene);
}

// ---- what ads may know ----

/// Its answer may come at any time, also when the menu is there already.
Routine SplashScreenManager::ConsentRoutine() {
    co_await EndOfFrame();
    // Run doesn't wait for the answer, only for this call. The callbacks are static, so they don't
    // depend on this object when the answer comes late.
    Consent::Get().Initialise(&OnConsentStatus);
}

void SplashScreenManager::OnConsentStatus(ConsentStatus status) {
    Log::Info("consent to ads: ", EnumName(status));
    // Either way ends in ApplyAdConsent: after the form when one is required, otherwise at once.
    if (Consent::Get().IsFormRequired())
        Consent::Get().ShowFormIfRequired(&ApplyAdConsent);
    else
        ApplyAdConsent();
}

void SplashScreenManager::ApplyAdConsent() { AdsManager::SetConsent(Consent::Get().MayShowPersonalisedAds()); }

// ---- the first start ----

Routine SplashScreenManager::IntroRoutine() {
    if (!Intro) co_return;
    Intro->Object()->SetActive(true);
    Intro->Play();
    // Whichever comes first ends the wait: the director stops, or its time reaches the end while
    // it still counts as playing.
    const double duration = Intro->Duration();
    while (Intro->IsPlaying() && Intro->Time() < duration) co_await NextFrame();
}

Routine SplashScreenManager::LanguageRoutine() {
    _languageConfirmed = false;
    // The guess from the system's locale is made only while no language is stored, so an earlier
    // choice isn't overwritten. It takes the same way as a choice from the list.
    if (!Preferences::Has(LanguageManager::LANG_KEY)) OnLanguagePicked(LanguageInfo::ForLocale(Desktop::Locale()));
    RefreshLanguageLabel();
    LanguagePanel->Object()->SetActive(true);
    if (LanguageNextButton) EventSystem::Select(LanguageNextButton->Object());  // mostly it is the right one
    // The second argument is the direction: false brings the panel in, true takes it away.
    co_await CanvasFaderCoroutine(LanguagePanel, false, PanelAppears);
    co_await Until([this] { return _languageConfirmed; });
    // The list may still be open over the panel when the choice is confirmed.
    if (_openSelector) _openSelector->Close();
    co_await CanvasFaderCoroutine(LanguagePanel, true, PanelGoes);
    LanguagePanel->Object()->SetActive(false);
}

void SplashScreenManager::RefreshLanguageLabel() {
    if (LanguageLabel) LanguageLabel->Set(LanguageInfo::ToNativeName(LanguageManager::CurrentLanguage()));
}

void SplashScreenManager::OpenLanguageList() {
    if (!LanguageSelectorPrefab) return Log::Warning(*Object(), " has no list of languages to open");
    // One list at a time: while _openSelector is set, further clicks do nothing. Closing the list
    // clears it, and the button works again.
    if (_openSelector) return;
    _openSelector = Instantiate(LanguageSelectorPrefab);
    _openSelector->DestroyOnClose = true;
    _openSelector->OnClose.Add(this, [this] {
        _openSelector->Object()->SetActive(false);  // what it covers can be selected again
        _openSelector = nullptr;
        if (LanguageNextButton) EventSystem::Select(LanguageNextButton->Object());  // chosen: the way leads on
    });
    _openSelector->Open(LanguageManager::CurrentLanguage(), {this, &SplashScreenManager::OnLanguagePicked});
}

void SplashScreenManager::OnLanguagePicked(Language language) {
    GO_GameSettings::Set_TextLanguageValue(language);
    if (LanguageAlsoSetsSubtitles) GO_GameSettings::Set_SubtitleLanguageValue(language);
    RefreshLanguageLabel();
}

Routine SplashScreenManager::PrivacyRoutine() {
    _policyAgreed = false;
    PrivacyPanel->Object()->SetActive(true);
    co_await CanvasFaderCoroutine(PrivacyPanel, false, PanelAppears);
    co_await Until([this] { return _policyAgreed; });
    // Written and flushed before the fade, so that quitting while the panel goes doesn't bring the
    // question back on the next start.
    Preferences::Set(PRIVACY_KEY, 1);
    Preferences::Flush();
    co_await CanvasFaderCoroutine(PrivacyPanel, true, PanelGoes);
    PrivacyPanel->Object()->SetActive(false);
}

void SplashScreenManager::OpenURL(std::string_view url) { Desktop::OpenLink(url); }

// ---- textures ----

Routine SplashScreenManager::AssetLoadingRoutine() {
    const double start = Time::RealNow();
    if (AssetLoadingPanel) AssetLoadingPanel->SetActive(true);
    const auto fill = [this](float share) {
        if (AssetLoadingProgressFill) AssetLoadingProgressFill->FillAmount = share;
    };
    fill(0);
    co_await TextureBundle::EnsureLoadedAsync(fill, [this](const std::string& name) {
        if (AssetLoadingProgressContext) AssetLoadingProgressContext->Set(name);
    });

    // A panel that only flashes up would be a riddle.
    const float from = AssetLoadingProgressFill ? AssetLoadingProgressFill->FillAmount : 1;
    // What is left of the minimum time. If MinPanelSeconds were 2 and loading took 0.5, the bar
    // would glide for another 1.5 seconds; from 0.4 it would stand at 0.7 halfway. When loading
    // took longer, the rest is not above zero and the loop is skipped, which also keeps the
    // division below from meeting a zero.
    const float rest = MinPanelSeconds - float(Time::RealNow() - start);
    for (float t = 0; t < rest;) {
        co_await NextFrame();
        t += Time::UnscaledDelta();
        fill(Lerp(from, 1, t / rest));
    }
    // The last step seldom lands exactly on the end, and without a glide the bar may have stopped
    // anywhere.
    fill(1);
    if (AssetLoadingPanel) AssetLoadingPanel->SetActive(false);
}

/// On a new machine the city behind the menu takes some seconds. He sees how far it is.
Routine SplashScreenManager::CityRoutine() {
    // Run calls Scene::Load after this in any case; if there is no load to follow, the loop ends
    // at once and that call does the work.
    const SceneLoad menu = Scene::LoadInSlices(Scene::Name(MainMenuScene));
    if (AssetLoadingPanel) AssetLoadingPanel->SetActive(true);
    while (menu.Exists()) {
        if (CityProgressFill) CityProgressFill->FillAmount = menu.Progress();
        co_await NextFrame();
    }
}

// ---- the network ----

Routine SplashScreenManager::InternetRoutine() {
    const Ref<InternetChecker> checker = InternetChecker::Instance();
    // Without a checker the start goes on instead of waiting for a connection that nobody reports.
    if (!checker) {
        Log::Warning("nobody here looks after the network");
        co_return;
    }
    checker->LoopCheckStart();
    // There is no time limit: the game stays here until a connection is found.
    co_await Until([checker] { return checker->isConnected; });
    co_await Seconds(1);
}

Routine SplashScreenManager::AdblockDnsRoutine() {
    bool detected = false;
    // The check is awaited to its end before the result is read, and the captured variable lives
    // on in this coroutine meanwhile.
    co_await InternetChecker::IsAdblockDNSActive([&detected](bool active) { detected = active; });
    if (detected && DnsDetectedPanel) co_await PenaltyRoutine();
}

/// Ads pay for the game, so it begins a minute later where they are kept away.
Routine SplashScreenManager::PenaltyRoutine() {
    const auto show = [this](int seconds, float share) {
        if (DnsPenaltyCountdown) DnsPenaltyCountdown->Set(Concat(seconds));
        if (DnsPenaltyFill) DnsPenaltyFill->FillAmount = share;
    };
    // The panels are exchanged while the screen is black, here and again at the end, so the change
    // itself isn't seen.
    co_await FadeToBlackRoutine();
    co_await Seconds(0.5);
    DnsDetectedPanel->SetActive(true);
    if (AssetLoadingPanel) AssetLoadingPanel->SetActive(false);
    show(0, 0);
    co_await EndOfFrame();
    co_await RevealRoutine();
    for (float t = 0; t < DnsPenaltySeconds;) {
        co_await NextFrame();
        // Unscaled time, so the countdown doesn't depend on the game's time scale.
        t += Time::UnscaledDelta();
        // Counts upwards in whole seconds while the bar moves smoothly: with 60 seconds in all,
        // 12.7 shows 12 and a fill of about 0.21. The last frame may overshoot, so both values are
        // capped.
        show(int(std::min(t, DnsPenaltySeconds)), Clamp01(t / DnsPenaltySeconds));
    }
    // Rounded, not cut off: a length of 59.6 would end the loop at 59, but the final number is 60.
    show(RoundToInt(DnsPenaltySeconds), 1);
    co_await FadeToBlackRoutine();
    co_await Seconds(1);
    DnsDetectedPanel->SetActive(false);
    co_await RevealRoutine();
}

// Without a Fader there is no black, and the caller goes straight on.
Routine SplashScreenManager::FadeToBlackRoutine() {
    if (!Fader) co_return;
    Fader->Object()->SetActive(true);
    co_await CanvasFaderCoroutine(Fader, false, BlackFade);
}

Routine SplashScreenManager::RevealRoutine() { co_await CanvasFaderCoroutine(Fader, true, BlackFade); }

}  // namespace game
