// What message boxes say.
#include "content/Offered.h"
#include "content/texts/Texts.h"
#include "game/foundation/assets/Holders.h"
#include "game/online/Backend.h"
#include "game/session/message/MessageBoxData.h"

namespace content {

using engine::Concat;

using Message = std::shared_ptr<game::MessageBoxData>;

/// With one button: there is nothing to decide.
static Message Tell(std::string_view key) {
    const auto message = std::make_shared<game::MessageBoxData>();
    // One key gives two texts: "damaged" takes its title from "message/damaged" and its content
    // from "message/damaged/text". Both must exist for each key used with Tell or Ask.
    message->Title = Say(Concat("message/", key));
    message->Content = Say(Concat("message/", key, "/text"));
    message->OnlyOkayButton = true;
    return message;
}

/// A line is enough.
static Message Mention(std::string_view key) {
    const auto message = std::make_shared<game::MessageBoxData>();
    // The title stays unset, and the text is the key itself, without "/text".
    message->Content = Say(Concat("message/", key));
    message->OnlyOkayButton = true;
    return message;
}

// Starts from Tell, so it needs the same two texts, then takes back the single button.
// Ask("purchase", "ui/buy") offers "ui/buy" against "ui/cancel"; a third argument replaces the
// latter.
static Message Ask(std::string_view key, std::string_view yes, std::string_view no = "ui/cancel") {
    const Message message = Tell(key);
    message->OnlyOkayButton = false;
    message->OkayButton = Say(yes);
    message->CancleButton = Say(no);
    return message;
}

static std::vector<game::MessageHolder::Container> MakeShop() {
    return {{"purchase", {Ask("purchase", "ui/buy")}},
            {"not enough credits", {Tell("not_enough_credits")}},
            {"restore health", {Ask("restore_health", "ui/buy")}}};
}

static std::vector<game::MessageHolder::Container> MakeStorage() {
    // The texts of "not_stored" appear twice: alone as news with one button, and as the second
    // message of "quit", where they become a question.
    return {{"not stored", {Tell("not_stored")}},
            {"quit", {Ask("leave", "menu/quit"), Ask("not_stored", "menu/quit")}},
            {"damaged", {Tell("damaged")}},
            {"restored", {Tell("restored")}}};
}

static std::vector<game::MessageHolder::Container> MakePause() {
    // Asks the same two questions in the same order as "quit" in MakeStorage, but the button leads
    // to the menu.
    return {{"leave", {Ask("leave", "ui/to_menu"), Ask("not_stored", "ui/to_menu")}},
            {"no suits now", {Tell("no_suits_now")}},
            {"replace trial", {Ask("replace_trial", "suit/wear")}},
            {"trial ended", {Tell("trial_ended")}}};
}

static std::vector<game::MessageHolder::Container> MakeCloud() {
    // Four names share this one object, so whatever changes it for one changes it for all four.
    const Message noAnswer = Mention("cloud_no_answer");
    // IsInside is asked when the list is made, not when the box opens, so the wording is settled
    // from then on.
    return {{"saved", {Mention(game::Backend::IsInside() ? "cloud_copied" : "cloud_saved")}},
            {"already saved", {Mention("cloud_unchanged")}},
            {"wait", {Mention("cloud_wait")}},
            {"save failed", {noAnswer}},
            {"load failed", {noAnswer}},
            {"no connection", {noAnswer}},
            {"unexpected", {noAnswer}},
            {"sign in failed", {Mention("cloud_sign_in")}},
            {"sign out", {Ask("cloud_sign_out", "cloud/sign_out")}},
            {"other account", {Ask("cloud_other_account", "cloud/take_over")}},
            {"played elsewhere", {Ask("cloud_elsewhere", "cloud/take", "cloud/keep")}},
            {"send this", {Ask("cloud_send", "cloud/send", "letter/later")}}};
}

static std::vector<game::MessageHolder::Container> MakeCodes() {
    // In order: 0 invalid, 1 used, 2 no answer, 3 nonsense.
    return {{"answer",
             {Mention("code_invalid"), Mention("code_used"), Mention("code_no_answer"), Mention("code_nonsense")}}};
}

/// The game counts on the order of those for files, ads and codes.
static std::vector<game::MessageHolder::Container> MakeGeneral() {
    // Add new messages at the end of a list. One put in between would shift those behind it: after
    // "preset_imported" at 1, "preset_invalid" would move from 2 to 3.
    return {{"Graphics Preset",
             {Tell("preset_exported"), Tell("preset_imported"), Tell("preset_invalid"), Tell("preset_newer"),
              Tell("preset_missing"), Tell("preset_failed")}},
            {"ambient occlusion", {Tell("ambient_occlusion")}},
            {"Ads", {Mention("ads_unavailable"), Mention("ads_limit"), Mention("ads_offline")}}};
}

// Each takes a function, so the texts are looked up where the list is made.
static const Category<game::MessageHolder> Shop{"shop", MakeShop}, Storage{"storage", MakeStorage},
    Pause{"pause", MakePause}, General{"General", MakeGeneral}, Cloud{"cloud", MakeCloud}, Codes{"codes", MakeCodes};

}  // namespace content
