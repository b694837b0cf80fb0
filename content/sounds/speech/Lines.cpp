#include "content/sounds/speech/Lines.h"

#include "content/texts/Texts.h"
#include "engine/core/Text.h"

#include <initializer_list>
#include <map>

namespace content::speech {

using engine::Concat;

namespace {

/// Who shares the same words.
struct Group {
    const char* Name;
    std::initializer_list<const Speaker*> Speakers;
};
const Group Groups[] = {
    {"people", {&YoungMan, &Clerk, &HeavyMan, &OldMan, &Woman, &YoungWoman, &OldWoman, &Boy}},
    {"young", {&YoungMan, &YoungWoman, &Boy}},
    {"old", {&OldMan, &OldWoman}},
    {"thug", {&Thug}},
    {"police", {&Officer}},
    {"hero", {&Hero}},
};

struct Occasion {
    const char* Name;
    const Mood& How;
};
const Occasion Occasions[] = {
    {"timid", Afraid},    {"bold", Calm},       {"fanatic", Shouting}, {"struggle", Afraid}, {"drive", Shouting},
    {"praise", Shouting}, {"thanks", Shouting}, {"curse", Shouting},   {"panic", Afraid},    {"quest", Calm},
    {"retort", Calm},     {"aloft", Shouting},  {"alarm", Afraid},
};

std::vector<SpokenLine> GatherLines() {
    const TextFile& english = TextFile::Of(game::Language::EN);
    std::vector<SpokenLine> lines;
    std::map<std::string, int> counts;  // of each speaker on each occasion
    for (const Group& group : Groups)
        for (const Occasion& occasion : Occasions)
            for (int i = 1;; ++i) {
                const std::string key = Concat("subtitle/", group.Name, '/', occasion.Name, '/', i);
                if (english.Find(key).empty()) break;
                for (const Speaker* speaker : group.Speakers) {
                    const std::string name = Concat(speaker->Name, '/', occasion.Name);
                    lines.push_back({Concat(name, '-', ++counts[name]), *speaker, occasion.How, key});
                }
            }
    return lines;
}

}  // namespace

std::string_view SpokenLine::English() const { return TextFile::Of(game::Language::EN).Find(Text); }

const std::vector<SpokenLine>& AllLines() {
    static const std::vector<SpokenLine> lines = GatherLines();
    return lines;
}

}  // namespace content::speech
