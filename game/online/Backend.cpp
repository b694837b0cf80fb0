/*
 * Decides which host the game talks to and answers its requests inside the program when no
 * acceptable address is set. Host reads the environment on its first call and Use can replace the
 * address later; both go through Choose, which sets the account server's address along with it.
 * OpenInside registers one local server for the backend's paths and one for the probe pages, but
 * only if the choice made by then is the inside host.
 */
#include "game/online/Backend.h"

#include "engine/core/Text.h"
#include "engine/platform/Address.h"
#include "engine/platform/Http.h"
#include "engine/platform/Json.h"
#include "engine/platform/services/AccountServer.h"
#include "engine/platform/services/Network.h"

#include <cstdlib>
#include <map>
#include <set>

namespace game {

using engine::Concat, engine::Json, engine::LocalServer;

namespace {

constexpr std::string_view InsideHost = "https://backend.vantrel.internal", InsideWeb = "web.vantrel.internal";

/// Coins by code.
std::map<std::string, int>& Codes() {
    static std::map<std::string, int> codes;
    return codes;
}

Json Redeem(const LocalServer::Question& question) {
    static std::set<std::string> used;
    const auto code = Codes().find(question.Value(Backend::CodeField));
    if (code == Codes().end())
        return Json::Members{{"status", Backend::CodeInvalid}, {"message", "no such code"}, {"coins", "0"}};
    // insert returns false for a code that is already in the set, so each pays once in a run of
    // the program, whoever asks. Setting its coins again with AddCode doesn't make it fresh.
    if (!used.insert(code->first).second)
        return Json::Members{{"status", Backend::CodeUsed}, {"message", "only once"}, {"coins", "0"}};
    return Json::Members{{"status", Backend::CodeAccepted}, {"message", ""}, {"coins", Concat(code->second)}};
}

LocalServer::Answer AnswerBackend(const LocalServer::Question& question) {
    if (question.Path == Backend::SavePath) {
        const std::string player = question.Value(Backend::PlayerIdField);
        // The save is acknowledged only if the id is given and belongs to the session of the
        // token.
        if (player.empty() || engine::AccountServer::PlayerOfSession(question.Token) != player)
            return {401, "who are you?"};
        return {200, std::string(Backend::SavedWord)};
    }
    // A refused code gets a 200 as well; the outcome stands in the status member of the body.
    if (question.Path == Backend::RedeemPath) return {200, Redeem(question).Write()};
    if (question.Path == Backend::EventPath)
        return {200, Json(Json::Members{{std::string(Backend::EventMember), Backend::LiveEvent}}).Write()};
    if (question.Path == Backend::NoticePath) return {200, Backend::NoticeFeed};
    return {404, {}};
}

}  // namespace

/// What a player sends there concerns nobody in between.
static bool IsPrivate(std::string_view address) {
    return engine::IsWebAddress(address) && (address.starts_with("https://") || engine::HostOf(address) == "127.0.0.1");
}

/// Accounts and the cloud are asked there, too.
static std::string& Choose(std::string_view address) {
    static std::string host;
    const bool isReal = IsPrivate(address);
    host = isReal ? address : InsideHost;
    engine::AccountServer::Address = isReal ? address : std::string_view();
    return host;
}

const std::string& Backend::Host() {
    // The lambda runs once, but it yields a reference to the string inside Choose, so Host shows
    // what a later Use has put there.
    static const std::string& host = []() -> const std::string& {
        const char* const address = std::getenv("VANTREL_BACKEND");
        return Choose(address ? address : "");
    }();
    return host;
}

void Backend::Use(std::string_view address) {
    // Without this, the first Host call after Use would run its lambda and overwrite the new
    // address with that of the environment.
    Host();  // what the environment says comes first
    Choose(address);
}

bool Backend::IsInside() { return Host() == InsideHost; }

std::string Backend::PrimaryProbe() {
    return IsInside() ? Concat("https://", InsideWeb, "/generate_204") : Host() + "/generate_204";
}
std::string Backend::FallbackProbe() {
    return IsInside() ? Concat("https://", InsideWeb, "/") : "https://www.debian.org/";
}
std::string Backend::AdProbe(int number) {
    // With a real backend there is no such page; the empty text tells the ad check to leave this
    // probe out.
    return IsInside() ? Concat("https://", InsideWeb, "/ad", number) : std::string();
}

void Backend::OpenInside() {
    if (!IsInside()) return;
    engine::Network::Pretend = true;
    LocalServer::Open(engine::HostOf(InsideHost), AnswerBackend);
    LocalServer::Open(std::string(InsideWeb), [](const LocalServer::Question& question) -> LocalServer::Answer {
        // Every path but one gives 200, which covers the fallback page and the ad pages.
        return {question.Path == "/generate_204" ? 204 : 200, {}};
    });
}

void Backend::AddCode(std::string code, int coins) { Codes().insert_or_assign(std::move(code), coins); }

}  // namespace game
