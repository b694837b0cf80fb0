/*
 * Signs the player in and keeps the progress on this device in step with his cloud record. A
 * resumed session and a sign-in with an account both end in LoadPlayerProfile, which sets Profile
 * and calls KeepInStep. From there SaveProgressToCloud fetches the record, and Follow takes it
 * over, asks the player, uploads or merely notes that both are alike. Profile tells who is in,
 * LINKED_ID_KEY to whom the device belongs, and _cloudSaveLoaded whether the two agree. Link must
 * come before the first upload, because it clears the times that would hold that upload back.
 */
#include "game/online/cloud/AuthManager.h"

#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/platform/Clock.h"
#include "engine/platform/Preferences.h"
#include "engine/platform/services/Accounts.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Selectable.h"
#include "game/language/LanguageManager.h"
#include "game/language/LocalizedGlyvex.h"
#include "game/menus/LoadingOverlay.h"
#include "game/menus/LoadingScreenManager.h"
#include "game/menus/MainMenuManager.h"
#include "game/menus/MenuPopupQueue.h"
#include "game/online/Backend.h"
#include "game/online/cloud/CloudData.h"
#include "game/session/message/MessageBoxInstance.h"
#include "game/session/progress/ProgressStore.h"

#include <cmath>
#include <cstdio>

namespace game {

namespace {

constexpr size_t ShownIdLength = 8;
constexpr double SecondsPerHour = 3600;

void Say(const Ref<LocalizedGlyvex>& text, const std::shared_ptr<Sentence>& sentence) {
    if (!text) return;
    // pre and tail go first, or a piece set for the earlier sentence would still stand around the
    // new one.
    text->pre.clear();
    text->tail.clear();
    text->SetSentence(sentence);
}
/// Not to be translated; a sentence in its place when there is nothing to say.
void SayPlainly(const Ref<LocalizedGlyvex>& text, const std::string& plain,
                const std::shared_ptr<Sentence>& otherwise) {
    Say(text, plain.empty() ? otherwise : std::make_shared<Sentence>(plain));
}

void Paint(const Ref<Graphic>& graphic, Color color) {
    if (graphic) graphic->Color = color;
}

/// Hours since then. None when it never was; a time that hasn't come yet was written by a clock that went wrong.
std::optional<double> HoursSince(const char* key) {
    // Both callers treat none as "the cooldown is over", so a missing, unreadable or future time
    // can't lock saving. A time 5400 seconds ago gives 1.5.
    const std::optional<Moment> then = Moment::Read(Preferences::Text(key), Zone::Local);
    if (!then || *then > Clock::Now()) return std::nullopt;
    return (Clock::Now() - *then) / SecondsPerHour;
}

/// "31.12. 23:59"
std::string TimeOf(const char* key) {
    const std::optional<Moment> then = Moment::Read(Preferences::Text(key), Zone::Local);
    if (!then) return "–";
    const Date date = then->In(Zone::Local);
    char text[32];
    // Only the minutes are padded: the 7th of March at five past nine becomes "7.3. 9:05".
    std::snprintf(text, sizeof text, "%d.%d. %d:%02d", date.Day, date.Month, date.Hour, date.Minute);
    return text;
}

/// The same in all languages.
void AddToContent(const Ref<MessageBoxInstance>& box, std::string tail) {
    const auto content = box && box->Content ? box->Content->Object()->Get<LocalizedGlyvex>() : nullptr;
    if (!content) return;
    content->tail = std::move(tail);
    content->RefreshText(LanguageManager::CurrentLanguage());
}

/// Each # of what it says becomes one of the numbers, in every language.
void FillIn(const Ref<MessageBoxInstance>& box, std::initializer_list<int> numbers) {
    // A number replaces the first # still left, so their order decides: "# of #" with {3, 5}
    // becomes "3 of 5". Surplus numbers are dropped, and a surplus # stays in the text.
    const auto fill = [numbers](std::string& text) {
        for (const int number : numbers)
            if (const size_t at = text.find('#'); at != text.npos) text.replace(at, 1, Concat(number));
    };
    // Works on a copy, since the sentence is held by a shared pointer and another holder would
    // otherwise lose its # for good. The box must not be null here; AskWhatCounts returns earlier
    // if it is.
    const auto filled = std::make_shared<Sentence>(*box->Content->Sentence);
    fill(filled->DefaultText);
    for (LocalizationData& translation : filled->Translations) fill(translation.Text);
    box->Content->SetSentence(filled);
}

/// False when the server no longer knows this machine; his account may still open a new session.
Task<bool> ContinueSession() {
    // Only an AuthenticationError ends the session. Any other exception leaves before SignOut and
    // is caught in Initialize, so the session isn't given up for it.
    try {
        co_return co_await Authentication::Get().SignInAnonymously();
    } catch (const AuthenticationError& error) { Log::Info("the session is over: ", error.what()); }
    Authentication::Get().SignOut(true);
    co_return false;
}

/// Into the game.
bool IsLeaving() {
    // TakeOver asks this before it reloads the menu, so that its own scene load doesn't cut into
    // one already under way.
    const Ref<LoadingScreenManager> loading = LoadingScreenManager::Instance();
    return loading && loading->IsLoading();
}

}  // namespace

// ---- the page ----

void AuthManager::OnCreated() {
    // May still be null afterwards, when the object has no such component; SaveProgressToCloud
    // then does nothing.
    if (!CloudSave) CloudSave = Object()->Get<CloudSaveManager>();
    if (SaveCloudButton) SaveCloudButton->OnClick.Add(this, &AuthManager::OpenLoginScreen);
    if (LoginOutButton) LoginOutButton->OnClick.Add(this, &AuthManager::LoginButtonPressed);
    if (ManualSaveButton) ManualSaveButton->OnClick.Add(this, &AuthManager::SaveByHand);
    if (BackButton) BackButton->OnClick.Add(this, &AuthManager::CloseLoginScreen);
}

void AuthManager::OnStarted() { StartRoutine(Initialize()); }

void AuthManager::OpenLoginScreen() {
    if (const Ref<MainMenuManager> menu = MainMenuManager::Instance()) menu->OpenLoginPage();
    // The colour of the cooldown is worked out only when it is refreshed, and hours may have
    // passed since the last time.
    RefreshManualSave();
}

void AuthManager::CloseLoginScreen() {
    if (const Ref<MainMenuManager> menu = MainMenuManager::Instance()) menu->OpenMainMenu();
}

// Draws everything from Profile, so whoever changes Profile calls this afterwards. An empty name
// or id falls back to the sentence for a guest.
void AuthManager::RefreshPage() {
    const bool isIn = LoggedIn();
    const std::string& id = Profile.Id;
    Paint(SaveCloudIcon, isIn ? LinkedColor : UnlinkedColor);
    Say(SaveCloudStatus, isIn ? ConnectedSentence : NotLinkedSentence);
    // An id of 8 characters is shown whole; "abcdefghij" becomes "abcdefgh…". NameId below gets
    // the full id.
    SayPlainly(SaveCloudId, id.size() > ShownIdLength ? id.substr(0, ShownIdLength) + "…" : id, GuestSentence);
    SayPlainly(NameLabel, Profile.Name, LocalSaveSentence);
    SayPlainly(NameId, id, GuestSentence);
    Say(LoginOutLabel, isIn ? LogoutSentence : LoginSentence);
    if (ManualSaveButton) ManualSaveButton->Object()->SetActive(isIn);
    RefreshManualSave();
}

void AuthManager::RefreshManualSave() {
    const std::optional<double> hours = HoursSince(MANUAL_SAVE_TIME_KEY);
    // This decides only the colour; the button can still be pressed, and Upload is what refuses.
    // With a cooldown of 2 hours, a save 1.5 hours ago leaves it grey.
    const bool isReady = !hours || *hours > ManualSaveCooldownHours;
    Paint(ManualSaveBackground, isReady ? ManualSaveReadyColor : ManualSaveCooldownColor);
    if (!ManualSaveTimestamp) return;
    ManualSaveTimestamp->tail = Concat(" ", TimeOf(AUTO_SAVE_TIME_KEY));
    ManualSaveTimestamp->RefreshText(LanguageManager::CurrentLanguage());
}

// ---- signing in ----

Task<bool> AuthManager::Connect() {
    // Runs at the start and again before signing in by the browser, so it initialises only what
    // isn't initialised yet. It reports failure by an exception; the result is true whenever it
    // returns.
    if (!Authentication::Get().IsInitialised()) co_await Authentication::Get().Initialise();
    PlayerAccount::Get().OnSignedIn.Add(this, &AuthManager::SignedIn);
    co_return true;
}

Routine AuthManager::Initialize() {
    // Shows the guest's page at once, before anything waits for the network.
    RefreshPage();
    try {
        co_await Connect();
        Authentication& authentication = Authentication::Get();
        // The result isn't needed, because IsSignedIn is asked again below. If the session was
        // refused, the account gets its turn in the same pass.
        if (!authentication.IsSignedIn() && authentication.HasSession()) co_await ContinueSession();
        if (authentication.IsSignedIn())
            co_await LoadPlayerProfile();
        else if (PlayerAccount::Get().IsSignedIn())
            co_await SignInWithAccountAsync();
    } catch (const std::exception& error) { Log::Warning("the player stays a guest: ", error.what()); }
}

void AuthManager::LoginButtonPressed() {
    // While the browser sign-in is under way, further presses do nothing; otherwise two of them
    // could run side by side.
    if (_signingIn) return;
    if (!Authentication::Get().IsSignedIn()) return void(StartRoutine(SignInInBrowser()));
    const Ref<MessageBoxInstance> question = MessageBoxInstance::CreateMessageBox("cloud", "sign out", 0);
    // Without a box nobody could confirm, so the press itself counts as the answer. With a box,
    // only okay signs out.
    if (!question) return SignOut();
    question->OnOkayClick = {this, &AuthManager::SignOut};
}

Routine AuthManager::SignInInBrowser() {
    // Set before the first wait, so that a second press already finds it. The catch below lets the
    // routine go on to the line that resets it, after a failure as well.
    _signingIn = true;
    try {
        co_await Connect();  // perhaps there was no network when the menu opened
        // The profile isn't loaded here. That happens in SignedIn, which Connect has registered
        // with the player account.
        co_await PlayerAccount::Get().StartSignIn();
    } catch (const std::exception& error) {
        Log::Warning("signing in by the browser: ", error.what());
        CloudSaveManager::Show("sign in failed");
    }
    _signingIn = false;
}

// Nobody waits for the result: SignInWithAccountAsync catches the exceptions itself and shows the
// player what went wrong.
void AuthManager::SignedIn() { SignInWithAccountAsync().Start(); }

Task<bool> AuthManager::SignInWithAccountAsync() {
    const char* problem = nullptr;
    std::string reason;
    try {
        co_await Authentication::Get().SignInWithAccount(PlayerAccount::Get().AccessToken());
        // Awaited inside the try, so a failure to get the player's name is reported like a failed
        // sign-in and also makes him a guest again.
        co_return co_await LoadPlayerProfile();
    } catch (const AuthenticationError& error) {
        problem = "sign in failed";
        reason = error.what();
    } catch (const RequestFailure& error) {
        problem = "no connection";
        reason = error.what();
    } catch (const std::exception& error) {
        problem = "unexpected";
        reason = error.what();
    }
    // Reached only through one of the catches, so problem is set by now.
    Log::Warning("signing in with an account: ", reason);
    CloudSaveManager::Show(problem);
    Profile = {};
    RefreshPage();
    co_return false;
}

Task<bool> AuthManager::LoadPlayerProfile() {
    Authentication& authentication = Authentication::Get();
    // SendLast in CloudSaveManager picks the id in the same way and compares it with the one that
    // Link stored. If the two differed, nothing would be sent at the end.
    const std::string id = authentication.PlayerInfoId().value_or(authentication.PlayerId());
    const std::string name = co_await authentication.PlayerName(true);
    // Set only once the name has arrived; if that request throws, the old profile stays until the
    // caller deals with it.
    Profile = {id, name};
    OnSignedIn(Profile);
    RefreshPage();
    // An empty id counts as a guest, and then nothing is compared or sent.
    if (LoggedIn()) KeepInStep();
    co_return true;
}

// LINKED_ID_KEY stays, so the same account finds its device again, and another one is recognised
// as another. A save still waiting for its download notices the change by Profile and stops.
void AuthManager::SignOut() {
    Authentication::Get().SignOut(true);
    // Were the player account left signed in, Initialize could sign him in again through it when
    // the menu next starts.
    PlayerAccount::Get().SignOut();
    Profile = {};
    _cloudSaveLoaded = false;
    RefreshPage();
    Log::Info("the player is a guest again");
}

// ---- whose device it is ----

/// The second copy on this machine belongs to nobody else. If it doesn't know him, it was lost, or he has brought his
/// progress from another machine: then it begins anew.
void AuthManager::KeepInStep() {
    const std::string linked = Preferences::Text(LINKED_ID_KEY);
    // For a profile "B", a link to "A" is another's device, a link to "B" is his own, and no link
    // at all is neither: the last case goes on with _cloudSaveLoaded false.
    const bool isOther = !linked.empty() && linked != Profile.Id;
    if (isOther && !Backend::IsInside()) return AskWhoseDeviceItIs();
    // What was last agreed with the other account says nothing about this one. Left in place, it
    // would make Compare see a conflict when this cloud is empty.
    if (isOther) Preferences::Delete(CloudSaveManager::LAST_DATA_KEY);
    _cloudSaveLoaded = !linked.empty() && !isOther;
    // The handle lets a save by hand wait until this one has ended.
    StartRoutine(_keepingInStep, SaveProgressToCloud(false));
}

void AuthManager::AskWhoseDeviceItIs() {
    const Ref<MessageBoxInstance> question = MessageBoxInstance::CreateMessageBox("cloud", "other account", 0);
    if (!question) {
        Log::Warning("this device belongs to another account, and nothing can ask the player; he is signed out");
        return SignOut();
    }
    // KeepInStep has returned without starting its save, so the answer decides how it goes on:
    // okay fetches the new account's progress, cancel signs out.
    question->OnOkayClick = {this, [this] { StartRoutine(HandOverDevice()); }};
    question->OnCancleClick = {this, &AuthManager::SignOut};
}

/// What was here goes only when the other's progress has arrived, and all of that in one frame: nothing in between is
/// ever stored.
Routine AuthManager::HandOverDevice() {
    Download download;
    {
        // The cover lasts for this block only and is gone before a message appears or the menu is
        // reloaded.
        const CoveredScreen covered;
        download = co_await CloudSave->Fetch();
    }
    if (!download.Succeeded) {
        CloudSaveManager::Show("load failed");
        SignOut();
        co_return;
    }
    // Must come before TakeOver. Import overwrites only the keys that the record has, so the
    // former player's other values would pass to the new one. If the new account's cloud is empty,
    // this is what lets him start afresh.
    CloudSaveManager::DELETE_SAVE_DATA();
    TakeOver(download);
}

/// From now on it is his, and what he does here may go up at once.
void AuthManager::Link() {
    // Profile.Id must be filled by now, since it becomes the owner. Without the two times
    // HoursSince finds none, and a cooldown begun earlier can't hold up the next upload.
    _cloudSaveLoaded = true;
    Preferences::Delete(AUTO_SAVE_TIME_KEY);
    Preferences::Delete(MANUAL_SAVE_TIME_KEY);
    Preferences::Set(LINKED_ID_KEY, std::string_view(Profile.Id));
    Preferences::Flush();
    RefreshManualSave();
}

// ---- up to the cloud, and down ----

/// Another machine may have been there, so this one looks before it sends anything.
Routine AuthManager::SaveProgressToCloud(bool manualSave) {
    // The automatic save may be between its download and its upload; two at once would compare and
    // count against each other.
    if (manualSave) co_await Ended(_keepingInStep);
    if (!CloudSave) co_return;
    const bool isWaitedFor = manualSave || !_cloudSaveLoaded;
    // Held until the routine ends, so the screen stays covered during the upload as well. For a
    // linked device the automatic save runs without a cover.
    const auto covered = isWaitedFor ? std::optional<CoveredScreen>(std::in_place) : std::nullopt;

    // A copy, because Profile can change during the wait. If "A" leaves and "B" signs in, the
    // download of "A" is dropped.
    const std::string player = Profile.Id;
    const Download download = co_await CloudSave->Fetch();
    if (!LoggedIn() || Profile.Id != player) co_return;  // he has left meanwhile
    if (download.Succeeded) {
        co_await Follow(download, manualSave);
        co_return;
    }
    // An automatic look that fails stays quiet if the device is linked and has nothing unsent.
    if (isWaitedFor || !CloudSaveManager::AlreadySaved()) CloudSaveManager::Show("load failed");
    // As long as the device isn't linked, nobody knows what the account holds, so he can't stay
    // signed in on the strength of a failed download.
    if (!_cloudSaveLoaded) SignOut();
}

// The download comes by value: a coroutine keeps its parameters while it waits, whereas a
// reference would rely on the caller's object. True means that both sides now agree.
Task<bool> AuthManager::Follow(Download download, bool manualSave) {
    using News = CloudSaveManager::News;
    const News news = CloudSaveManager::Compare(download);
    if (news == News::There) TakeOver(download);
    if (news == News::Both) AskWhenHeReads(download);
    if (news == News::There || news == News::Both) co_return false;

    // Only the first time. Linking again at each save would clear the times and with them the
    // cooldown that Upload checks.
    if (!_cloudSaveLoaded) Link();
    if (news == News::Here) co_return co_await Upload(manualSave);
    CloudSaveManager::NoteThatBothAreAlike(download);
    if (manualSave) CloudSaveManager::Show("already saved");
    co_return true;
}

Task<bool> AuthManager::Upload(bool manualSave) {
    const char* const key = manualSave ? MANUAL_SAVE_TIME_KEY : AUTO_SAVE_TIME_KEY;
    const double cooldown = manualSave ? ManualSaveCooldownHours : AutoSaveCooldownHours;
    const std::optional<double> hours = HoursSince(key);
    // Without a usable time it is never too soon. With 2 hours of cooldown and a save 0.5 hours
    // ago, 1.5 hours remain, and the player reads "2 h".
    const bool isTooSoon = hours && *hours < cooldown;
    if (isTooSoon && manualSave) TellWhenToSaveAgain(cooldown - *hours);
    // When it is too soon, SaveData isn't even called, so no record is counted. The automatic save
    // passes true for silence, which spares the player the message of success but not that of
    // failure.
    const bool isSaved = !isTooSoon && co_await CloudSave->SaveData(!manualSave);
    if (isSaved) {
        // Written after success only, so a failed attempt can be repeated at once.
        Preferences::Set(key, std::string_view(Clock::Now().Write()));
        Preferences::Flush();
        // The backend's copy is an extra: nothing waits for it, and its failure doesn't change the
        // result.
        CloudSave->SavePlayerDataAsync(Profile.Id, Profile.Name).Start();
    }
    RefreshManualSave();
    co_return isSaved;
}

/// In place of what is here.
void AuthManager::TakeOver(const Download& download) {
    CloudSaveManager::TakeOver(download);
    // Also runs when the cloud was empty and there was nothing to import: the device then belongs
    // to the account all the same.
    Link();
    if (ReloadMenuAfterLoad && !IsLeaving()) Scene::Load(Scene::Index());
}

// ---- when he has played here and there ----

/// At the title any key leads on, and would answer. On the page of the cloud he waits for it.
void AuthManager::AskWhenHeReads(const Download& download) {
    const Ref<MainMenuManager> menu = MainMenuManager::Instance();
    if (!menu || menu->CurrentScreen() == MenuScreen::LoginPage) return void(AskWhatCounts(download));
    constexpr int BeforeAllGreetings = 1000;
    // Asked when the queue gets to it, perhaps much later. By then he may have signed out, or the
    // two sides may have come to agree. Both lambdas keep their own copy of the download, because
    // the caller's is gone by that time.
    const auto isOpen = [this, download] {
        return LoggedIn() && CloudSaveManager::Compare(download) == CloudSaveManager::News::Both;
    };
    const auto ask = [this, download] {
        if (const Ref<MessageBoxInstance> question = AskWhatCounts(download)) question->ComeUnasked();
    };
    MenuPopupQueue::Enqueue({.Id = "cloud",
                             .Priority = BeforeAllGreetings,
                             .CanShow = isOpen,
                             .Show = ask,
                             .IsBusy = &MessageBoxInstance::IsAsking,
                             .Timeout = 0});
}

/// Nothing goes, here or there, unless he says so. Else he is asked again next time.
Ref<MessageBoxInstance> AuthManager::AskWhatCounts(const Download& download) {
    // With no record there is nothing to set side by side, so only the second question is left.
    if (!download.Data) return AskWhetherThisGoesUp(download);
    const Ref<MessageBoxInstance> question = MessageBoxInstance::CreateMessageBox("cloud", "played elsewhere", 0);
    if (!question) return {};
    const Json here = CloudData::Gather();
    const auto chapterIn = [](const Json& data) {
        const std::string* const story = data[ProgressStore::CLOUD_STORY_KEY].Text();
        return ProgressStore::ChapterIn(story ? *story : "");
    };
    // The order is chapter there, chapter here, credits there, credits here, and a translation
    // must place its # accordingly. {4, 6, 1200, 300} in "# / #, # / #" gives "4 / 6, 1200 / 300".
    FillIn(question, {chapterIn(*download.Data), chapterIn(here), CloudData::CreditsIn(*download.Data),
                      CloudData::CreditsIn(here)});
    question->OnOkayClick = {this, [this, download] { TakeOver(download); }};
    // Declining the cloud's progress doesn't overwrite it yet; that takes a second okay.
    question->OnCancleClick = {this, [this, download] { AskWhetherThisGoesUp(download); }};
    return question;
}

Ref<MessageBoxInstance> AuthManager::AskWhetherThisGoesUp(const Download& download) {
    const Ref<MessageBoxInstance> question = MessageBoxInstance::CreateMessageBox("cloud", "send this", 0);
    if (!question) return {};
    question->OnOkayClick = {this, [this, download] {
                                 // Disregard makes the record known, so the next Compare answers
                                 // Here, and Link lifts the cooldown. SaveByHand then fetches once
                                 // more: if another machine has sent something new in the
                                 // meantime, he is asked again instead of overwriting it.
                                 CloudSaveManager::Disregard(download);
                                 Link();
                                 SaveByHand();
                             }};
    return question;
}

void AuthManager::TellWhenToSaveAgain(double hours) {
    // Rounds up, so he never comes back too early: 1.5 gives "2 h", 0.75 gives "45 min", and 0.01,
    // which is 0.6 minutes, gives "1 min" rather than 0.
    constexpr double MinutesPerHour = 60;
    AddToContent(MessageBoxInstance::CreateMessageBox("cloud", "wait", 0),
                 hours >= 1 ? Concat(" ", int(std::ceil(hours)), " h")
                            : Concat(" ", int(std::ceil(hours * MinutesPerHour)), " min"));
}

}  // namespace game
