#pragma once
#include "engine/platform/Clock.h"
#include "engine/platform/Json.h"
#include "engine/scene/Resources.h"
#include "game/Game.h"
#include "game/language/Sentence.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace game {

enum class NoticePlatform { Android, iOS, Windows, macOS, Linux, WebGL };

/// A sentence on its way through the network.
struct LocalizedString {
    struct Translation {
        std::string l, v;  ///< The language by its name, the text.
    };
    std::string def;  ///< English.
    std::vector<Translation> t;

    static LocalizedString Of(const std::shared_ptr<Sentence>& sentence);
    std::shared_ptr<Sentence> ToSentence() const;
    void ApplyTo(Sentence& sentence) const;
};

/// One announcement, as the feed has it.
struct NoticePayload {
    std::string id;
    int priority = 0;                    ///< The highest one shows.
    bool showAlways = false;             ///< Also to who has seen it.
    std::string publishedAt, expiresAt;  ///< It shows between them.
    std::string media, moreInfo;         ///< Addresses: a picture, and what its button opens.
    std::vector<std::string> platforms;  ///< Empty: all.
    std::string minVersion, maxVersion;
    LocalizedString title, content, buttonText;

    bool HasBody() const { return !title.def.empty() || !content.def.empty(); }
    bool HasAction() const { return !moreInfo.empty() && !buttonText.def.empty(); }
    /// Why it isn't for this player now; empty when it is.
    std::string_view Refusal() const;
};

struct NoticeFeed {
    int schema = 1;
    std::string generated;
    std::vector<NoticePayload> notices;

    /// None, with a line in the log, when it can't be read or is meant for newer games.
    static std::optional<NoticeFeed> Read(std::string_view text);
    std::string Write() const;
    const NoticePayload* Pick() const;  ///< For this player, now.
};

struct NoticeVersionUtil {
    static constexpr int Version = 1;                                    ///< Of feeds that this game understands.
    static int CompareVersions(std::string_view a, std::string_view b);  ///< −1, 0 or 1.
};

/// What the game's authors have to say.
struct NoticeEntry {
    std::string id;
    bool enabled = true;
    int priority = 0;
    bool showAlways = false;
    std::shared_ptr<Sentence> title, content;
    std::string moreInfo;
    std::shared_ptr<Sentence> buttonText;
    std::string media;
    std::vector<NoticePlatform> platforms;
    std::string minVersion, maxVersion, publishedAt, expiresAt;
};

class NoticeBoard : public DataAsset {
public:
    std::vector<NoticeEntry> notices;
};

/// Makes the feed of a board. `warn` names entries that are left out.
struct NoticeFeedBuilder {
    static NoticeFeed Build(const NoticeBoard& board, bool warn);
    static std::string BuildJson(const NoticeBoard& board, bool warn) { return Build(board, warn).Write(); }
};

}  // namespace game
