/*
 * Reads a text file for each language and turns its keys into sentences that hold all
 * translations. The first `Say` of a key goes through `MakeSentence`, which asks `TextFile::Of`
 * for each language; the first call of that reads all the files at once. Both results are kept
 * until the program ends, so later changes to the files don't show. `Faults` is apart from this
 * path and compares one language with English.
 */
#include "content/texts/Texts.h"

#include "engine/core/Log.h"
#include "engine/core/TextSlices.h"
#include "engine/platform/Files.h"
#include "game/language/LanguageInfo.h"

#include <algorithm>
#include <map>

namespace content {

using engine::Concat, engine::Log, engine::Trimmed, game::Language, game::LanguageInfo, game::Sentence;

namespace {

/// These are kept and handed on as they are, so a missing translation has to be English already.
constexpr std::string_view NeverEmpty[] = {"subtitle/", "notification/"};

/// "\n" begins a new line.
std::string WithLines(std::string_view text) {
    // A text has to fit on one line of its file, so a break is written there as a backslash and an
    // n. Those two characters become one, and the search goes on behind it.
    std::string lines(text);
    for (size_t at = 0; (at = lines.find("\\n", at)) != std::string::npos; ++at) lines.replace(at, 2, "\n");
    return lines;
}

// Each tag is cut from its "<" up to, but without, its ">": "<b>Go</b>" gives "</b" and "<b". A
// tag that isn't closed reaches to the end of the text. Sorting lets a translation put its tags in
// another order, while their number and content still count.
std::vector<std::string_view> TagsIn(std::string_view text) {
    std::vector<std::string_view> tags;
    for (size_t begin = 0; (begin = text.find('<', begin)) != std::string_view::npos; ++begin)
        tags.push_back(text.substr(begin, text.find('>', begin) - begin));
    std::ranges::sort(tags);
    return tags;
}

std::shared_ptr<Sentence> MakeSentence(std::string_view key) {
    const std::string_view english = TextFile::Of(Language::EN).Find(key);
    // An unknown key still gives a sentence, with the key as its English words, so that callers
    // need not expect null.
    if (english.empty()) Log::Error("no text has the key ", key);
    const bool neverEmpty =
        std::ranges::any_of(NeverEmpty, [key](std::string_view kind) { return key.starts_with(kind); });
    std::vector<game::LocalizationData> translations;
    for (const Language language : LanguageInfo::AllCodes()) {
        const std::string_view text = TextFile::Of(language).Find(key);
        // A missing translation stays empty except for the kinds in `NeverEmpty`, which take the
        // English text. If that is missing too, they stay empty as well.
        translations.push_back({language, WithLines(text.empty() && neverEmpty ? english : text)});
    }
    auto sentence = std::make_shared<Sentence>(WithLines(english.empty() ? key : english), std::move(translations));
    sentence->Name = key;
    return sentence;
}

}  // namespace

// The comparison by `std::less<>` lets a view be looked up without making a string of it. Unknown
// keys are kept too, so each is logged only once.
std::shared_ptr<Sentence> Say(std::string_view key) {
    static std::map<std::string, std::shared_ptr<Sentence>, std::less<>> known;
    const auto found = known.find(key);
    return found != known.end() ? found->second : known.emplace(key, MakeSentence(key)).first->second;
}

// ---- files ----

TextFile::TextFile(std::string content) : _content(std::make_shared<const std::string>(std::move(content))) {
    // Keys and texts are views into the content, which is why it lies behind a shared pointer: a
    // TextFile may be copied or moved, as when the vector in `Of` grows, and the characters stay
    // where they are.
    for (std::string_view rest = *_content; !rest.empty();) {
        const size_t length = std::min(rest.find('\n'), rest.size());
        const std::string_view line = Trimmed(rest.substr(0, length));
        // The last line may lack its line break; then length + 1 would go past the end, which
        // `remove_prefix` doesn't allow.
        rest.remove_prefix(std::min(length + 1, rest.size()));
        if (line.empty()) continue;
        const size_t equals = line.find('=');
        // Only the first "=" divides: "a = b = c" has the text "b = c". A line without one becomes
        // a key without text and is listed as unreadable.
        const Entry entry{Trimmed(line.substr(0, equals)),
                          equals < line.size() ? Trimmed(line.substr(equals + 1)) : ""};
        if (entry.Key.empty() || entry.Text.empty())
            _unreadable.push_back(Concat("no \"key = text\": ", line));
        else
            _entries.push_back(entry);
    }
    // `Find` searches by halves and needs this order. Being stable, the sort leaves twins as they
    // stood in the file, so the first one is found.
    std::ranges::stable_sort(_entries, {}, &Entry::Key);
}

// Compares only beginnings, so a folder should end in its slash: "tab" would also match "table/x".
// The views last as long as this file's content.
std::vector<std::string_view> TextFile::KeysBelow(std::string_view folder) const {
    std::vector<std::string_view> keys;
    for (const Entry& entry : _entries)
        if (entry.Key.starts_with(folder)) keys.push_back(entry.Key);
    return keys;
}

// An empty answer can only mean a missing key, as entries without text are not taken in.
std::string_view TextFile::Find(std::string_view key) const {
    const auto found = std::ranges::lower_bound(_entries, key, {}, &Entry::Key);
    return found != _entries.end() && found->Key == key ? found->Text : "";
}

std::vector<std::string> TextFile::Faults(const TextFile& english) const {
    std::vector<std::string> faults = _unreadable;
    for (size_t i = 0; i < _entries.size(); ++i) {
        const auto& [key, text] = _entries[i];
        const std::string_view original = english.Find(key);
        // Twins are neighbours after the sort. The second gets this fault alone, whatever else is
        // wrong with it.
        if (i > 0 && key == _entries[i - 1].Key)
            faults.push_back(Concat("twice: ", key));
        else if (original.empty())
            faults.push_back(Concat("unknown: ", key));
        else if (TagsIn(text) != TagsIn(original))
            faults.push_back(Concat("other tags than in English: ", key));
    }
    for (const Entry& entry : english._entries)
        if (Find(entry.Key).empty()) faults.push_back(Concat("missing: ", entry.Key));
    return faults;
}

const TextFile& TextFile::Of(Language language) {
    static const std::vector<TextFile> files = [] {
        std::vector<TextFile> all;
        for (const Language each : LanguageInfo::AllCodes()) {
            const auto file = engine::Files::Root() / "content/texts" / Concat(LanguageInfo::TextCode(each), ".txt");
            std::optional<std::string> content = engine::Files::Read(file);
            if (!content) Log::Error("no texts at ", file.string());
            // A file that can't be read still takes its place as an empty one, or the languages
            // after it would move up.
            all.emplace_back(content.value_or(""));
        }
        return all;
    }();
    // The enum's number is the index, so `AllCodes` has to list the languages in the enum's order
    // and without gaps.
    return files[size_t(language)];
}

}  // namespace content
