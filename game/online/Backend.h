#pragma once
// Where the game's servers are, and the words that it and its backend agreed on. As long as no address is set, servers
// inside the program answer, and the game plays whole without a network.
#include <string>
#include <string_view>

namespace game::Backend {

/// Set by VANTREL_BACKEND ("https://example.org"); the other addresses then are real ones, too. Only https counts, or a
/// server on this machine.
const std::string& Host();
void Use(std::string_view address);  ///< Another one; empty: the one inside the program.
bool IsInside();                     ///< No real address is set.

inline constexpr std::string_view SavePath = "/request/api/save_player_data.php";
inline constexpr std::string_view RedeemPath = "/request/api/redeem.php";
inline constexpr std::string_view EventPath = "/request/api/fetch_events.php";
inline constexpr std::string_view NoticePath = "/request/api/notices.json";
inline constexpr std::string_view FriendsPath = "/go/";  ///< And a `SocialLink`: sends the player on to it.

// Every question ends with these.
inline constexpr std::string_view PackageField = "app", VersionField = "version", BuildField = "debug",
                                  PlatformField = "platform";

inline constexpr std::string_view PlayerIdField = "player_id", PlayerNameField = "player_name", SaveField = "save_data";
inline constexpr std::string_view SavedWord = "success";

inline constexpr std::string_view CodeField = "code";
inline constexpr std::string_view CodeAccepted = "success", CodeUsed = "used", CodeInvalid = "invalid";

inline constexpr std::string_view EventMember = "event";   ///< Of the answer: the name of the live event.
inline constexpr std::string_view SchemaField = "schema";  ///< Of the notice feed that the game understands.
inline constexpr std::string_view EmptyFeed = "{}";

// Pages that tell whether the network is really there, and whether somebody keeps ads away.
std::string PrimaryProbe();       ///< Answers 204.
std::string FallbackProbe();      ///< Answers 200.
std::string AdProbe(int number);  ///< 0..2

/// Opens the servers inside the program, unless real ones are set.
void OpenInside();

// What they answer; content and tests may change it.
inline std::string LiveEvent, NoticeFeed{EmptyFeed};
void AddCode(std::string code, int coins);  ///< Below 1: the custom reward of that number.

}  // namespace game::Backend
