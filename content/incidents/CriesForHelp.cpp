/*
 * Lets people who wait for help speak while the hero is near. One endless routine starts with the
 * component and, on each round, asks Who for the people anew, drops those who cannot speak or are
 * too far off, and gives a random one the next line. The line goes to the subtitle player with
 * that person's own audio source.
 */
#include "content/incidents/CriesForHelp.h"

#include "content/sounds/speech/Speakers.h"
#include "content/sounds/speech/Voices.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "game/cinematics/subtitles/SubtitlePlayer.h"
#include "game/people/AIPedestrianController.h"
#include "game/session/GameManager.h"
#include "game/session/catalogue/VyrnResource.h"

namespace content {

using namespace engine;

void CriesForHelp::OnStarted() { StartRoutine(Cry()); }

Routine CriesForHelp::Cry() {
    constexpr Vec2 Pause{4, 8};  // seconds
    constexpr float Heard = 55;  // metres
    const auto ofMen = speech::Lines(speech::HeavyMan.Name, About), ofWomen = speech::Lines(speech::Woman.Name, About);
    // The wait stands in the loop header, so a continue below still pauses; otherwise a round with
    // nobody near would spin without end.
    for (size_t next = size_t(Random::Range(0, 9));; co_await Seconds(double(Random::Range(Pause)))) {
        People people = Who(*Object());
        const Vec3 hero = game::GameManager::Instance()->VyrnPosition();
        std::erase_if(people, [hero](const auto& person) {
            return !person || person->isCurrentlyLifting() || Distance(person->Object()->Position(), hero) > Heard;
        });
        const Ref<game::SubtitlePlayer> player = game::SubtitlePlayer::Instance();
        if (people.empty() || !player) continue;
        const SceneObject& person = *people[size_t(Random::Range(0, int(people.size())))]->Object();
        const game::NPCGender gender = person.Get<game::AIPedestrianController>()->gender;
        const auto& lines = gender == game::NPCGender::Female ? ofWomen : ofMen;
        const auto& speakers = game::VyrnResource::Data()->NPCGender_Speaker;
        // Guards the modulo against a division by zero. With five lines and next at 8, the ninth
        // step speaks index 9 % 5 = 4.
        if (!lines.empty())
            player->Add(lines[++next % lines.size()], person.Get<AudioSource>(),
                        size_t(gender) < speakers.size() ? speakers[size_t(gender)] : nullptr, 0);
    }
}

}  // namespace content
