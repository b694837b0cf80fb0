/*
 * Builds the list of all that is spoken from two tables. Each group is crossed with each occasion,
 * and the English texts are tried by number until one is missing; every text found becomes one
 * line for each speaker of the group. The hero's story lines follow from a table of their own.
 * AllLines() makes the list on its first call and keeps it, and SpokenLine::English() looks the
 * words up again by their key.
 */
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
// A speaker may stand in several groups, as YoungMan does in three. The order here decides the
// numbers in the clip names, so a group put in front shifts those of later groups for the speakers
// they share.
const Group Groups[] = {
    {"people", {&YoungMan, &Clerk, &HeavyMan, &OldMan, &Woman, &YoungWoman, &OldWoman, &Boy}},
    {"adults", {&YoungMan, &Clerk, &HeavyMan, &OldMan, &Woman, &YoungWoman, &OldWoman}},
    {"young", {&YoungMan, &YoungWoman, &Boy}},
    {"old", {&OldMan, &OldWoman}},
    {"thug", {&Thug}},
    {"police", {&Officer}},
    {"hero", {&Hero}},
    {"saved", {&HeavyMan, &Woman}},
};

struct Occasion {
    const char* Name;
    const Mood& How;
};
const Occasion Occasions[] = {
    {"timid", Afraid},    {"bold", Calm},       {"fanatic", Shouting}, {"struggle", Afraid}, {"drive", Shouting},
    {"praise", Shouting}, {"thanks", Shouting}, {"curse", Shouting},   {"panic", Afraid},    {"quest", Calm},
    {"retort", Calm},     {"aloft", Shouting},  {"alarm", Afraid},     {"buried", Afraid},   {"adrift", Shouting},
    {"roof", Shouting},   {"rescued", Calm},    {"after-1", Calm},     {"after-2", Calm},    {"after-3", Calm},
    {"after-4", Calm},    {"after-5", Calm},    {"after-6", Calm},     {"after-7", Calm},
};

// What the hero says in the story, by chapter.
constexpr Mood Friendly{1.02, 1.15, 1.02, 0.3, 1}, VeryCalm{0.94, 0.7, 1.14, 0.4, 0}, Slowly{0.95, 0.85, 1.2, 0.6, 0},
    Tired{0.92, 0.9, 1.14, 0.9, 0}, ToHimself{0.93, 0.85, 1.1, 0.9, -2}, Whispers{0.95, 0.5, 1.1, 3, -3},
    Puzzled{1.04, 1.35, 1.06, 0.4, 0};
struct Told {
    int Chapter;
    const char* Name;
    const Mood& How;
};
const Told Story[] = {
    {1, "LabEnterVoice", Friendly},
    {1, "PissedNow", VeryCalm},
    {1, "OfCourse", Friendly},
    {1, "WhatAMess", Slowly},
    {2, "AfterSpace", Slowly},
    {2, "Chill", Tired},
    {2, "AfterBeach", Puzzled},
    {2, "Knock", Friendly},
    {2, "HeliChase", Friendly},
    {2, "AfterHeliChase", ToHimself},
    {3, "beforeSkel", Calm},
    {3, "startSkel", Shouting},
    {3, "sheLeans", Puzzled},
    {3, "oneMinute", Shouting},
    {3, "endSkel", Puzzled},
    {3, "afterSkelTalkEnd", Slowly},
    {4, "beforeNullem", Puzzled},
    {4, "nullemIntro", Calm},
    {4, "nullemStone", ToHimself},
    {4, "aboutMira", Puzzled},
    {5, "beforeMira", Calm},
    {5, "miraStart", Shouting},
    {5, "miraEnd", Tired},
    {6, "starbridgeHide", Whispers},
    {6, "beforeAlien", Friendly},
    {6, "afterAlien", Calm},
    {6, "afterAlienBoss", ToHimself},
    {7, "labClues", Calm},
    {7, "labStart", Whispers},
};

std::vector<SpokenLine> GatherLines() {
    const TextFile& english = TextFile::Of(game::Language::EN);
    std::vector<SpokenLine> lines;
    std::map<std::string, int> counts;  // of each speaker on each occasion
    for (const Group& group : Groups)
        for (const Occasion& occasion : Occasions)
            for (int i = 1;; ++i) {
                const std::string key = Concat("subtitle/", group.Name, '/', occasion.Name, '/', i);
                // Texts must be numbered from 1 without gaps: with 1, 2 and 4 present, the fourth
                // is never spoken.
                if (english.Find(key).empty()) break;
                for (const Speaker* speaker : group.Speakers) {
                    // Numbers run on across groups. With two praises for "people" and one for
                    // "adults", Woman gets woman/praise-1 to woman/praise-3, and the third has the
                    // key subtitle/adults/praise/1.
                    const std::string name = Concat(speaker->Name, '/', occasion.Name);
                    lines.push_back({Concat(name, '-', ++counts[name]), *speaker, occasion.How, key});
                }
            }
    // These go in without a look at the texts. The "-1" gives their names the same form as the
    // others, so that a search for "hero" and "1-OfCourse" finds its line.
    for (const Told& told : Story)
        lines.push_back({Concat("hero/", told.Chapter, "-", told.Name, "-1"), Hero, told.How,
                         Concat("subtitle/story/", told.Chapter, "/", told.Name)});
    return lines;
}

}  // namespace

std::string_view SpokenLine::English() const { return TextFile::Of(game::Language::EN).Find(Text); }

const std::vector<SpokenLine>& AllLines() {
    // Not changed after it is built, so references to its lines stay good; the speech recipes hold
    // such references.
    static const std::vector<SpokenLine> lines = GatherLines();
    return lines;
}

}  // namespace content::speech
