/*
 * Compares descriptions of what the player does and writes one as a JSON command. Each text passes
 * through Cut on its way into the command, and empty ones are left out altogether, so the stored
 * fields keep their full length.
 */
#include "game/online/presence/DiscordActivity.h"

#include "engine/platform/Clock.h"
#include "engine/platform/Json.h"
#include "game/Game.h"

#include <tuple>

namespace game {

constexpr size_t LongestText = 128;  // letters

static std::string Cut(const std::string& text) {
    // Counts letters, not bytes: UTF-8 continuation bytes (10xxxxxx) add nothing, so "é" is two
    // bytes but one letter. The loop stops at the first byte of the 129th letter, which keeps the
    // cut from splitting one.
    size_t letters = 0, end = 0;
    while (end < text.size() && (letters += (text[end] & 0xC0) != 0x80) <= LongestText) ++end;
    return text.substr(0, end);
}

int64_t DiscordActivity::Now() { return int64_t(Clock::Now() - Moment::Of({.Year = 1970}, Zone::Universal)); }

bool DiscordActivity::IsSame(const DiscordActivity& other) const {
    const auto texts = [](const DiscordActivity& one) {
        // The start time is left out: otherwise a description built without one would differ from
        // the same one kept with it.
        return std::tie(one.Details, one.State, one.LargeImageKey, one.LargeImageText, one.SmallImageKey,
                        one.SmallImageText);
    };
    return texts(*this) == texts(other);
}

std::string DiscordActivity::ToPayload(int processId, const std::string& nonce) const {
    const auto add = [](Json& to, const char* name, const std::string& text) {
        if (!text.empty()) to.Set(name, Cut(text));
    };
    Json activity = Json::Members{};
    add(activity, "details", Details);
    add(activity, "state", State);
    // Without details and state neither time nor pictures are added, so the activity goes out as
    // an empty object.
    if (!IsEmpty() && StartTimestamp > 0) activity.Set("timestamps", Json::Members{{"start", StartTimestamp}});
    if (!IsEmpty() && (!LargeImageKey.empty() || !SmallImageKey.empty())) {
        Json assets = Json::Members{};
        add(assets, "large_image", LargeImageKey);
        add(assets, "large_text", LargeImageText);
        add(assets, "small_image", SmallImageKey);
        add(assets, "small_text", SmallImageText);
        activity.Set("assets", std::move(assets));
    }
    return Json(Json::Members{{"cmd", "SET_ACTIVITY"},
                              {"nonce", nonce},
                              {"args", Json::Members{{"pid", processId}, {"activity", std::move(activity)}}}})
        .Write();
}

}  // namespace game
