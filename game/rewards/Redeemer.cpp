/*
 * Sends a typed code to the backend and pays what it is worth. Submit checks the code, and Send
 * finds or makes a CodeOnItsWay for it and waits for its IsAnswered, Paid and Problem. That object
 * asks and pays on its own and doesn't need the window, so a late answer still pays, though Send
 * no longer tells of it. Codes that paid are listed in the preferences and are turned down without
 * asking again.
 */
#include "game/rewards/Redeemer.h"

#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/core/TextSlices.h"
#include "engine/core/Time.h"
#include "engine/platform/Http.h"
#include "engine/platform/Json.h"
#include "engine/platform/Preferences.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/TextField.h"
#include "game/hero/suits/SuitData.h"
#include "game/menus/LoadingOverlay.h"
#include "game/menus/MainMenuManager.h"
#include "game/online/Backend.h"
#include "game/online/BackendApi.h"
#include "game/pause/CreditsText.h"
#include "game/rewards/RewardBox.h"
#include "game/session/message/MessageBoxInstance.h"

#include <algorithm>
#include <cctype>

namespace game {

namespace {

constexpr double AlreadyUsedAfter = 1;  // seconds: it looks like an answer
constexpr double PlayerWaits = 15;      // then he is free again, and the question goes on
constexpr double QuestionWaits = 600;   // seconds
constexpr char Separator = '|';

/// Places in the holder of messages.
enum class CodeMessage { InvalidCode, AlreadyUsed, ConnectionError, ServerError };
void Tell(CodeMessage message) { MessageBoxInstance::CreateMessageBox("codes", "answer", int(message)); }

bool WasUsed(std::string_view code) {
    const std::string used = Preferences::Text(Redeemer::USED_KEY);
    const std::vector<std::string_view> codes = Split(used, Separator);
    return std::ranges::find(codes, code) != codes.end();
}

void Remember(std::string_view code) {
    const std::string used = Preferences::Text(Redeemer::USED_KEY);
    if (WasUsed(code)) return;
    Preferences::Set(Redeemer::USED_KEY, used.empty() ? std::string(code) : Concat(used, Separator, code));
}

// Dropping the separator keeps a typed code from splitting the stored list: " ab|c 1" becomes
// "ABC1". toupper is undefined for most negative values, hence the cast.
std::string ToCode(std::string_view typed) {
    std::string code;
    for (const char letter : typed)
        if (letter != ' ' && letter != Separator) code += char(std::toupper(uint8_t(letter)));
    return code;
}

}  // namespace

/// A code that was sent. It waits for its answer wherever the player goes meanwhile, and pays.
class CodeOnItsWay : public Component {
public:
    std::string Code;
    std::vector<Redeemer::CustomRedeem> CustomRewards;

    bool IsAnswered = false;
    std::optional<Prize> Paid;
    // Stands until an answer is read, so it is also what Send reports when its wait runs out.
    CodeMessage Problem = CodeMessage::ConnectionError;

    // Sent again while its question still runs, a code joins that question instead of starting a
    // second one.
    static Ref<CodeOnItsWay> Find(std::string_view code) {
        for (const Ref<CodeOnItsWay>& one : _all)
            if (one && one->Code == code) return one;
        return {};
    }

private:
    void OnCreated() override {
        Object()->KeepAcrossScenes();
        // Objects that are gone leave empty refs behind; dropping them here keeps the list from
        // growing.
        std::erase_if(_all, [](const Ref<CodeOnItsWay>& one) { return !one; });
        _all.push_back(Ref<CodeOnItsWay>(this));
    }
    // Ask reads Code, which Send sets only after Add, so the question can't start in OnCreated.
    void OnStarted() override { StartRoutine(Ask()); }

    Routine Ask() {
        const HttpRequest request =
            HttpRequest::Get(BackendApi::ApiUri(Backend::Host() + std::string(Backend::RedeemPath),
                                                {{std::string(Backend::CodeField), Code}}),
                             {.Seconds = QuestionWaits});
        while (!request.IsDone()) co_await NextFrame();
        if (request.Outcome() == HttpRequest::Success)
            Take(request.Body());
        else
            Log::Warning("no answer about a code: ", request.Error());
        IsAnswered = true;
        // Send looks once a frame. Were the object destroyed at once, Send would find none and
        // report a connection error for a code that has paid.
        co_await NextFrame();  // whoever waits for it sees it
        co_await NextFrame();
        Destroy(Object());
    }

    void Take(const std::string& body) {
        const std::optional<Json> answer = Json::Parse(body);
        const std::string* const status = answer ? (*answer)["status"].Text() : nullptr;
        // Holds for an unreadable answer and for an unknown status.
        Problem = CodeMessage::ServerError;
        if (status && *status == Backend::CodeAccepted) {
            const std::string* const coins = (*answer)["coins"].Text();
            Paid = Pay(coins ? ToWholeNumber(Trimmed(*coins)) : std::nullopt);
            // Told only when Pay found nothing to give; with Paid set, Send passes over Problem.
            Problem = CodeMessage::InvalidCode;
        } else if (status && *status == Backend::CodeUsed) {
            Problem = CodeMessage::AlreadyUsed;
        } else if (status && *status == Backend::CodeInvalid) {
            Problem = CodeMessage::InvalidCode;
        } else {
            Log::Warning("the backend about a code: ", body.substr(0, 200));
        }
    }

    std::optional<Prize> Pay(std::optional<int> coins) {
        const auto custom = std::ranges::find(CustomRewards, coins.value_or(0), &Redeemer::CustomRedeem::Id);
        // Above 0 the number is an amount, else the Id of a custom reward: "250" pays 250 credits,
        // "-3" gives the one with Id -3. Past this check custom points at an entry whenever the
        // number is below 1.
        if (!coins || (*coins < 1 && custom == CustomRewards.end())) {
            Log::Warning("a code is worth something that this game doesn't know");
            return std::nullopt;
        }
        Prize prize;
        if (*coins > 0) {
            prize = Prize::GiveCredits(*coins);
        } else {
            if (const std::shared_ptr<SuitData> suit = custom->Suit) {
                // With 0 for a duplicate, a suit that he has already pays nothing on top.
                Prize::GiveSuit(suit, 0);
                prize = {.Suit = suit, .Icon = suit->Icon, .Name = suit->Name};  // also who has it already sees it
            }
            if (custom->RewardName) prize.Name = custom->RewardName;
            if (custom->RewardIcon) prize.Icon = custom->RewardIcon;
            if (!custom->UnlockKey.empty()) Preferences::Set(custom->UnlockKey, 1);
        }
        // Only a code that paid is remembered; a refused one may be sent again.
        Remember(Code);
        Preferences::Flush();
        return prize;
    }

    static inline std::vector<Ref<CodeOnItsWay>> _all;
};

// ---- the window ----

void Redeemer::OnStarted() {
    if (SubmitButton) SubmitButton->OnClick.Add(this, &Redeemer::Submit);
    if (!CodeInput) return;
    CodeInput->OnChanged.Add(this, &Redeemer::Clean);
    CodeInput->OnSubmitted.Add(this, [this](const std::string&) { Submit(); });
}

void Redeemer::Clean(std::string text) {
    // Cleaning a clean text changes nothing, so writing it back can't go round in circles.
    if (const std::string code = ToCode(text); code != text) CodeInput->SetSilently(code);
}

void Redeemer::Submit() {
    const std::string code = CodeInput ? ToCode(CodeInput->Get()) : std::string();
    if (_submitting || code.empty()) return;
    // Measured after spaces and separators are gone.
    if (int(code.size()) < MinimumLength) return Tell(CodeMessage::InvalidCode);
    StartRoutine(Send(code));
}

Routine Redeemer::Send(std::string code) {
    // The destructor also runs when the routine is dropped while it waits. Its Ref is empty if the
    // window is gone by then; a copy would unlock the window too early.
    struct Window {  // it is free again however this ends
        explicit Window(Redeemer& redeemer) : Of(&redeemer) { redeemer._submitting = true; }
        Window(const Window&) = delete;
        ~Window() {
            if (Of) Of->_submitting = false;
        }
        Ref<Redeemer> Of;
    };
    std::optional<Prize> paid;
    CodeMessage problem = CodeMessage::AlreadyUsed;
    {
        const Window window(*this);
        const CoveredScreen covered;
        if (WasUsed(code)) {
            co_await RealSeconds(AlreadyUsedAfter);
        } else {
            Ref<CodeOnItsWay> sent = CodeOnItsWay::Find(code);
            if (!sent) {
                sent = NewObject("code")->Add<CodeOnItsWay>();
                sent->Code = code;
                // A copy of its own, as the window may be gone when the code pays.
                sent->CustomRewards = CustomRewards;
            }
            const double end = Time::RealNow() + PlayerWaits;
            while (sent && !sent->IsAnswered && Time::RealNow() < end) co_await NextFrame();
            problem = sent ? sent->Problem : CodeMessage::ConnectionError;
            if (sent) paid = sent->Paid;
        }
    }
    // The block above has ended, so the cover is gone and _submitting is false before a message or
    // a box appears.
    if (!paid) {
        Tell(problem);
        co_return;
    }
    CodeInput->Set("");
    if (OnRedeemed) co_await Ended(OnRedeemed(*paid));
    const Ref<RewardBox> popup = TellOf(*paid);
    if (!CloseOnSuccess) co_return;
    if (popup)
        popup->OnClose.Add(this, &Redeemer::Close);
    else
        Close();
}

Ref<RewardBox> Redeemer::TellOf(const Prize& prize) const {
    // The name decides: a custom reward shows its own even without a suit. One with neither name
    // nor credits opens no box.
    if (prize.Name) return RewardBox::ShowCopy(SuitPopup, RedeemedSentence, prize.Name, {}, prize.Icon);
    if (!prize.Credits) return {};
    return RewardBox::ShowCopy(RewardPopup, RedeemedSentence, CreditsSentence, WithThousands(prize.Credits),
                               CreditsIcon);
}

void Redeemer::Close() {
    const Ref<MainMenuManager> menu = MainMenuManager::Instance();
    // He may have gone to another screen while the box was open, and then stays there.
    if (menu && menu->CurrentScreen() == MenuScreen::Redeem) menu->OpenMainMenu();
}

}  // namespace game
