#pragma once
// The words of the game. Beside this file lies one for each language: a text on each line, `tab/map = Map`, which
// translators edit. `tools/texts` adds new ones to all of them; README.md there tells translators what to know.
#include "game/language/Sentence.h"

#include <string>
#include <string_view>
#include <vector>

namespace content {

/// A text in all languages, the same one at each call: `Say("tab/map")`.
std::shared_ptr<game::Sentence> Say(std::string_view key);

/// The texts of one language.
class TextFile {
public:
    explicit TextFile(std::string content);

    /// As it stands in the file; empty when it is missing.
    std::string_view Find(std::string_view key) const;
    std::vector<std::string_view> KeysBelow(std::string_view folder) const;  ///< "subtitle/film/"
    /// What has to be mended, in a line for each fault: what cannot be read, what is missing or unknown, other tags
    /// than in English.
    std::vector<std::string> Faults(const TextFile& english) const;

    static const TextFile& Of(game::Language language);

private:
    struct Entry {
        std::string_view Key, Text;
    };

    std::shared_ptr<const std::string> _content;
    std::vector<Entry> _entries;  // parts of it, by key
    std::vector<std::string> _unreadable;
};

}  // namespace content
