/*
 * Offers a voice for each speaker in a table, under "tables/voices/" and the speaker's name.
 * VoiceOf() fills the voice occasion by occasion through Lines(), which picks from AllLines() by
 * the beginning of the name and joins each clip to its subtitle. Grunts are not spoken lines but
 * clips shared by many speakers.
 */
#include "content/sounds/speech/Voices.h"

#include "content/Offered.h"
#include "content/sounds/speech/Lines.h"
#include "content/texts/Texts.h"
#include "engine/core/Text.h"
#include "game/people/PedestrianVoice.h"
#include "game/session/progress/VariablePass.h"

namespace content::speech {

using engine::Concat, engine::Resources;

std::vector<std::shared_ptr<game::SubtitleData>> Lines(std::string_view speaker, std::string_view occasion) {
    std::vector<std::shared_ptr<game::SubtitleData>> lines;
    // The last dash keeps occasions apart: without it "after-1" would also match "after-10-1".
    const std::string begin = Concat(speaker, '/', occasion, '-');
    for (const SpokenLine& line : AllLines()) {
        if (!line.Name.starts_with(begin)) continue;
        const auto& said = lines.emplace_back(std::make_shared<game::SubtitleData>());
        said->Name = line.Name;
        said->audioClip = Resources::Load<engine::SoundClip>("sounds/speech/" + line.Name);
        // The content:: is needed, as a bare Say would find the one in speech, which makes sound.
        said->subtitles = {{0, content::Say(line.Text)}};
    }
    return lines;
}

namespace {

std::vector<std::shared_ptr<engine::SoundClip>> Grunts(const Speaker& speaker) {
    constexpr int Count = 5;
    // Chosen by larynx, so Boy, who has the woman's, grunts as "woman", and the Scotsman's
    // speakers as "man".
    const char* const kind = speaker.Voice == Larynx::Woman ? "woman" : "man";
    std::vector<std::shared_ptr<engine::SoundClip>> grunts;
    for (int i = 1; i <= Count; ++i)
        grunts.push_back(Resources::Load<engine::SoundClip>(Concat("sounds/people/grunt-", kind, '-', i)));
    return grunts;
}

std::shared_ptr<engine::DataAsset> VoiceOf(const Speaker& speaker) {
    const auto voice = std::make_shared<game::PedestrianVoice>();
    const auto lines = [&](const char* occasion) { return Lines(speaker.Name, occasion); };
    voice->BumpReaction.Timid = lines("timid");
    voice->BumpReaction.Bold = lines("bold");
    voice->BumpReaction.Fanatic = lines("fanatic");
    voice->Struggle = lines("struggle");
    voice->WhileDriving = lines("drive");
    voice->Praising = lines("praise");
    voice->Thanking = lines("thanks");
    voice->Cursing = lines("curse");
    // Compared by address, so an equal copy of Thug would not count. His bold and struggling lines
    // follow the curses.
    if (&speaker == &Thug)  // a fight is long, and he has one of each
        for (const char* occasion : {"bold", "struggle"})
            for (const auto& line : lines(occasion)) voice->Cursing.push_back(line);
    voice->CursingAloft = lines("aloft");
    voice->Panicing = lines("panic");
    voice->Relieved = lines("rescued");
    voice->Alarming = lines("alarm");
    // Chapter 1 lands at index 0. A chapter without lines still adds an empty list, so that the
    // later ones keep their places.
    for (int chapter = 1; chapter <= game::VariablePass::STORY_CHAPTER_COUNT; ++chapter)
        voice->AfterChapters.push_back(Lines(speaker.Name, Concat("after-", chapter)));
    voice->Grunt = Grunts(speaker);
    return voice;
}

struct Offer : Offered {
    Offer(const Speaker& speaker)
        : Offered(Concat("tables/voices/", speaker.Name), [&speaker] { return VoiceOf(speaker); }) {}
};
/// Groans like others. What he has to say he says in the story.
constexpr Speaker Wordless{"wordless", Larynx::Man, 1.08, 128, 1.2, 1.02};

// Wordless stands in no group of Lines.cpp, so his lists of lines stay empty and only the grunts
// remain.
const Offer Offers[] = {YoungMan, Clerk, HeavyMan, OldMan, Woman, YoungWoman, OldWoman, Boy, Thug, Officer, Wordless};

}  // namespace

}  // namespace content::speech
