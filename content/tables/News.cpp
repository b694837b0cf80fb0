// What the city's paper writes as long as no server of the game's authors is asked.
#include "content/tables/News.h"

#include "content/texts/Texts.h"
#include "engine/core/Text.h"
#include "engine/platform/Clock.h"
#include "engine/platform/Files.h"
#include "engine/platform/Http.h"
#include "engine/platform/Preferences.h"
#include "game/online/Backend.h"
#include "game/online/notices/NoticeFeed.h"
#include "game/rewards/Redeemer.h"

namespace content {

using engine::LocalServer, engine::Preferences;

constexpr const char *Pictures = "news.vantrel.internal", *Reward = "THREEHATS";

/// Only pictures of the game's own, by their plain names.
static LocalServer::Answer SendPicture(const LocalServer::Question& question) {
    const std::filesystem::path name = std::filesystem::path(question.Path).filename();
    const std::optional<std::string> bytes = engine::Files::Read(engine::Files::Root() / "content/pictures" / name);
    return bytes ? LocalServer::Answer{200, *bytes} : LocalServer::Answer{404, {}};
}

/// The days on which the city throws confetti: the first and the last of the year, and the longest.
static bool IsFeast() {
    const engine::Date today = engine::Clock::Now().In(engine::Zone::Local);
    constexpr std::pair<int, int> Feasts[] = {{1, 1}, {6, 21}, {12, 31}};
    return std::ranges::find(Feasts, std::pair(today.Month, today.Day)) != std::end(Feasts);
}

void PrintNews() {
    game::NoticeBoard board;
    // Whoever has had the reward reads of the suit next.
    const bool hasReward = Preferences::Text(game::Redeemer::USED_KEY).find(Reward) != std::string::npos;
    board.notices = {{.id = "flying again",
                      .enabled = !hasReward,
                      .priority = 1,
                      .title = Say("notice/flying"),
                      .content = Say("notice/flying/text"),
                      .media = engine::Concat("https://", Pictures, "/free.jpg")},
                     {.id = "lost property",
                      .title = Say("notice/lost"),
                      .content = Say("notice/lost/text"),
                      .media = engine::Concat("https://", Pictures, "/cover4.jpg")}};
    game::Backend::NoticeFeed = game::NoticeFeedBuilder::BuildJson(board, true);
    LocalServer::Open(Pictures, SendPicture);
    game::Backend::AddCode(Reward, 250);  // who has read the paper knows them
    game::Backend::AddCode("DAYBREAK", LostSuit);
    if (IsFeast()) game::Backend::LiveEvent = "feast";
}

}  // namespace content
