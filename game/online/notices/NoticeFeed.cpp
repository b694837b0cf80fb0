/*
 * Turns the authors' board of announcements into JSON text, reads such text back, and picks the
 * notice that suits this player now. A board goes through NoticeFeedBuilder::Build and then Write;
 * the game goes the other way, through Read and then Pick, which asks the notices for their
 * Refusal. Sentences travel as LocalizedString, with English in `def` and other languages beside
 * it by name. Missing fields get defaults; text that is no JSON, or a schema that is too new,
 * fails the whole feed. Both directions share their keys, so they have to change together.
 */
#include "game/online/notices/NoticeFeed.h"

#include "engine/core/Enum.h"
#include "engine/core/Log.h"
#include "engine/core/TextSlices.h"
#include "game/foundation/GameVersion.h"
#include "game/online/BackendApi.h"

#include <algorithm>
#include <charconv>
#include <set>

namespace game {

namespace {

// Upper and lower case count as the same. An unknown name gives nullopt and ApplyTo passes over
// that translation, so a feed may carry languages that this game doesn't have.
std::optional<Language> LanguageNamed(std::string_view name) {
    for (const Language language : EnumValues<Language>())
        if (IsSameInAnyCase(EnumName(language), name)) return language;
    return std::nullopt;
}

// A missing value and one of another type both end as an empty string, which the checks in Refusal
// and HasBody take for "not given".
std::string TextOf(const Json& value) {
    const std::string* const text = value.Text();
    return text ? *text : std::string();
}

LocalizedString ReadTexts(const Json& json) {
    LocalizedString texts{.def = TextOf(json["def"])};
    for (const Json& translation : json["t"].Items())
        texts.t.push_back({TextOf(translation["l"]), TextOf(translation["v"])});
    return texts;
}

NoticePayload ReadNotice(const Json& json) {
    NoticePayload notice{.id = TextOf(json["id"]),
                         .priority = int(json["priority"].Whole().value_or(0)),
                         .showAlways = json["showAlways"].Truth().value_or(false),
                         .publishedAt = TextOf(json["publishedAt"]),
                         .expiresAt = TextOf(json["expiresAt"]),
                         .media = TextOf(json["media"]),
                         .moreInfo = TextOf(json["moreInfo"]),
                         .minVersion = TextOf(json["minVersion"]),
                         .maxVersion = TextOf(json["maxVersion"]),
                         .title = ReadTexts(json["title"]),
                         .content = ReadTexts(json["content"]),
                         .buttonText = ReadTexts(json["buttonText"])};
    // An item that is no text goes in as an empty string. It still counts: the list isn't empty
    // then, and so doesn't come to mean all platforms.
    for (const Json& platform : json["platforms"].Items()) notice.platforms.push_back(TextOf(platform));
    return notice;
}

// The translations go out as a list of pairs, not as an object with languages for keys, so their
// order is kept.
Json WriteTexts(const LocalizedString& texts) {
    Json::List translations;
    for (const auto& [language, text] : texts.t) translations.push_back(Json::Members{{"l", language}, {"v", text}});
    return Json::Members{{"def", texts.def}, {"t", std::move(translations)}};
}

Json WriteNotice(const NoticePayload& notice) {
    return Json::Members{{"id", notice.id},
                         {"priority", notice.priority},
                         {"showAlways", notice.showAlways},
                         {"publishedAt", notice.publishedAt},
                         {"expiresAt", notice.expiresAt},
                         {"media", notice.media},
                         {"moreInfo", notice.moreInfo},
                         {"platforms", Json::List(notice.platforms.begin(), notice.platforms.end())},
                         {"minVersion", notice.minVersion},
                         {"maxVersion", notice.maxVersion},
                         {"title", WriteTexts(notice.title)},
                         {"content", WriteTexts(notice.content)},
                         {"buttonText", WriteTexts(notice.buttonText)}};
}

}  // namespace

// ---- texts ----

void LocalizedString::ApplyTo(Sentence& sentence) const {
    // Whatever the sentence held before is replaced. The loop below runs after Sync and searches
    // the list instead of taking it for empty, so a language that already has an entry gets its
    // text there and no second one. When a language comes twice, the later text that isn't empty
    // wins.
    sentence.DefaultText = def;
    sentence.Translations.clear();
    sentence.Sync();
    for (const auto& [name, text] : t) {
        const std::optional<Language> language = LanguageNamed(name);
        if (!language || text.empty()) continue;
        const auto place = std::ranges::find(sentence.Translations, *language, &LocalizationData::Language);
        // English lives in DefaultText and not among the translations, so an entry for it
        // overrides `def`.
        if (*language == Language::EN)
            sentence.DefaultText = text;
        else if (place != sentence.Translations.end())
            place->Text = text;
        else
            sentence.Translations.push_back({*language, text});
    }
}

std::shared_ptr<Sentence> LocalizedString::ToSentence() const {
    const auto sentence = std::make_shared<Sentence>();
    ApplyTo(*sentence);
    return sentence;
}

// The way back from ApplyTo. A null sentence gives empty texts; English is left out of the list
// because `def` has it already, and blank translations are left out so that they don't travel for
// nothing.
LocalizedString LocalizedString::Of(const std::shared_ptr<Sentence>& sentence) {
    if (!sentence) return {};
    LocalizedString texts{.def = sentence->DefaultText};
    for (const auto& [language, text] : sentence->Translations)
        if (language != Language::EN && !Trimmed(text).empty())
            texts.t.push_back({std::string(EnumName(language)), text});
    return texts;
}

// ---- for whom ----

int NoticeVersionUtil::CompareVersions(std::string_view a, std::string_view b) {
    // The number that a part begins with; the part is taken from the front.
    const auto take = [](std::string_view& version) {
        const std::string_view part = version.substr(0, version.find('.'));
        // The dot goes too, hence the one more; min keeps the last part, which has no dot behind
        // it, from running past the end. "1.10" gives the part "1" and leaves "10", then gives
        // "10" and leaves nothing.
        version.remove_prefix(std::min(part.size() + 1, version.size()));
        // from_chars leaves the number alone when it finds no digits or too large a value, so such
        // a part counts as 0. Of "7b" it takes the 7.
        uint64_t number = 0;
        std::from_chars(part.data(), part.data() + part.size(), number);
        return number;
    };
    // It goes on until both are used up, and the shorter one yields zeros: "1.2" equals "1.2.0".
    // Parts compare as numbers, so "1.10" is newer than "1.9", which a comparison of texts would
    // turn round.
    while (!a.empty() || !b.empty()) {
        const uint64_t left = take(a), right = take(b);
        if (left != right) return left < right ? -1 : 1;
    }
    return 0;
}

// The first reason that applies is returned, as a view of a literal, so it stays valid after the
// notice is gone. Both version limits are inclusive: with minVersion and maxVersion at "1.4", a
// game of version "1.4" still gets the notice.
std::string_view NoticePayload::Refusal() const {
    if (!HasBody()) return "it says nothing";
    if (!platforms.empty() && std::ranges::find(platforms, BackendApi::Platform) == platforms.end())
        return "it is for another platform";
    if (!minVersion.empty() && NoticeVersionUtil::CompareVersions(GameVersion, minVersion) < 0)
        return "it is for newer games";
    if (!maxVersion.empty() && NoticeVersionUtil::CompareVersions(GameVersion, maxVersion) > 0)
        return "it is for older games";
    // A date that is empty or can't be read sets no limit on its side.
    const std::optional<Moment> begin = Moment::Read(publishedAt), end = Moment::Read(expiresAt);
    if (begin && Clock::Now() < *begin) return "its time is yet to come";
    if (end && Clock::Now() > *end) return "its time is over";
    return {};
}

// The pointer leads into `notices`, so it holds only as long as the feed lives and its list isn't
// changed. Null means that nothing suits. With equal priority the earlier notice stays, because
// only a higher one replaces it: of 5, 9 and 9 the second is picked.
const NoticePayload* NoticeFeed::Pick() const {
    const NoticePayload* best = nullptr;
    for (const NoticePayload& notice : notices) {
        if (const std::string_view refusal = notice.Refusal(); !refusal.empty())
            Log::Info("the notice ", notice.id, " isn't shown: ", refusal);
        else if (!best || notice.priority > best->priority)
            best = &notice;
    }
    return best;
}

// ---- the feed ----

std::optional<NoticeFeed> NoticeFeed::Read(std::string_view text) {
    std::string problem;
    const std::optional<Json> json = Json::Parse(text, &problem);
    if (!json) {
        Log::Warning("the feed of notices can't be read: ", problem);
        return std::nullopt;
    }
    NoticeFeed feed{.schema = int((*json)["schema"].Whole().value_or(0)), .generated = TextOf((*json)["generated"])};
    // A feed without a schema counts as 0 and passes; only a higher number than the game knows is
    // turned away, before its notices are read.
    if (feed.schema > NoticeVersionUtil::Version) {
        Log::Warning("the feed of notices has the form ", feed.schema, "; this game knows ",
                     NoticeVersionUtil::Version);
        return std::nullopt;
    }
    for (const Json& notice : (*json)["notices"].Items()) feed.notices.push_back(ReadNotice(notice));
    return feed;
}

std::string NoticeFeed::Write() const {
    Json::List list;
    for (const NoticePayload& notice : notices) list.push_back(WriteNotice(notice));
    return Json(Json::Members{{"schema", schema}, {"generated", generated}, {"notices", std::move(list)}}).Write();
}

// ---- what its authors write ----

/// As universal time; what is no date stays as it is.
static std::string Normalised(const std::string& date, std::string_view id, bool warn) {
    // Blank means no date and brings no warning, unlike text that isn't one. The date is read with
    // the local zone here, on the author's side.
    if (Trimmed(date).empty()) return {};
    if (const std::optional<Moment> moment = Moment::Read(date, Zone::Local)) return moment->Write();
    if (warn) Log::Warning("the notice ", id, " has no date but ", date);
    return date;
}

NoticeFeed NoticeFeedBuilder::Build(const NoticeBoard& board, bool warn) {
    NoticeFeed feed{.generated = Clock::Now().Write()};
    // These are views of the ids in the board, which stays unchanged while the set is in use.
    std::set<std::string_view> known;
    const auto leaveOut = [warn](std::string_view id, const char* why) {
        if (warn) Log::Warning("the notice \"", id, "\" is left out: ", why);
    };
    for (const NoticeEntry& entry : board.notices) {
        // Entries that are switched off go before their id is noted, so a draft may have the same
        // id as a live notice.
        if (!entry.enabled) continue;
        if (Trimmed(entry.id).empty()) {
            leaveOut(entry.id, "it has no id");
        } else if (!known.insert(entry.id).second) {
            // The insertion happens in the condition itself, so the first of two enabled entries
            // claims the id, and the order in the board decides.
            leaveOut(entry.id, "there is another one with its id");
        } else if (!entry.title && !entry.content) {
            leaveOut(entry.id, "it says nothing");
        } else {
            // Without a date of its own the notice gets the time of the feed, so it begins at once
            // and the page still has a day to show.
            const std::string published = Normalised(entry.publishedAt, entry.id, warn);
            NoticePayload& notice =
                feed.notices.emplace_back(NoticePayload{.id = entry.id,
                                                        .priority = entry.priority,
                                                        .showAlways = entry.showAlways,
                                                        .publishedAt = published.empty() ? feed.generated : published,
                                                        .expiresAt = Normalised(entry.expiresAt, entry.id, warn),
                                                        .media = entry.media,
                                                        .moreInfo = entry.moreInfo,
                                                        .minVersion = entry.minVersion,
                                                        .maxVersion = entry.maxVersion,
                                                        .title = LocalizedString::Of(entry.title),
                                                        .content = LocalizedString::Of(entry.content),
                                                        .buttonText = LocalizedString::Of(entry.buttonText)});
            for (const NoticePlatform platform : entry.platforms) {
                const std::string name(EnumName(platform));
                // A platform that was listed twice goes out once. The reference `notice` is good
                // until the next emplace_back, which comes only with the next entry.
                if (std::ranges::find(notice.platforms, name) == notice.platforms.end())
                    notice.platforms.push_back(name);
            }
        }
    }
    return feed;
}

}  // namespace game
