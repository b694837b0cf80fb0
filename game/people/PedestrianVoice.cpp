/*
 * Picks what somebody in the street says next: replies to a bump by attitude with a redraw against
 * repeats, other lines through shuffle bags filled on first use, and grunts by a plain draw.
 */
#include "game/people/PedestrianVoice.h"

#include "engine/core/Log.h"

namespace game {

std::shared_ptr<SubtitleData> PedestrianVoice::VoiceInstance::GetClip(NPCAttitude attitude) {
    const Lines* const byAttitude[] = {&Timid, &Bold, &Fanatic};
    if (size_t(attitude) >= std::size(byAttitude)) {
        Log::Warning("nobody is called names by attitude ", int(attitude));
        return nullptr;
    }
    const Lines& lines = *byAttitude[size_t(attitude)];
    // A single line must not reach the loop: once _last is 0, it could draw nothing else and would
    // never end.
    if (lines.size() < 2) return lines.empty() ? nullptr : lines.front();
    int next = _last;
    while (next == _last) next = Random::Range(0, int(lines.size()));
    return lines[size_t(_last = next)];
}

std::shared_ptr<SubtitleData> PedestrianVoice::Next(Bag& bag, const Lines& lines) {
    if (!bag.isInitialized()) bag.Initialize(lines);
    return bag.GetNext();
}

std::shared_ptr<SubtitleData> PedestrianVoice::News(int chaptersOver) {
    constexpr float Latest = 0.5f;
    const int over = std::min(chaptersOver, int(AfterChapters.size()));
    if (over < 1) return nullptr;
    _news.resize(AfterChapters.size());
    // With three chapters over, the latest gets 1/2 + 1/2 * 1/3 = 2/3 of the draws.
    const auto chapter = size_t(Random::Value() < Latest ? over - 1 : Random::Range(0, over));
    return Next(_news[chapter], AfterChapters[chapter]);
}

std::shared_ptr<SoundClip> PedestrianVoice::GruntClip() const {
    return Grunt.empty() ? nullptr : Grunt[size_t(Random::Range(0, int(Grunt.size())))];
}

}  // namespace game
