/*
 * Governs how scenery appears, repeats and fades. HasBegun starts smoke part way through its life,
 * Outlives leaves its quest when that ends and removes itself later, and Calls repeats a sound, an
 * effect and a shake at random intervals.
 */
#include "content/incidents/Lingers.h"

#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/render/particles/ParticleSystem.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/quests/QuestInstance.h"
#include "game/view/CameraFeel.h"

namespace content {

using namespace engine;

void HasBegun::OnStarted() {
    const auto smoke = Object()->Get<ParticleSystem>();
    // Runs the smoke ahead before it plays, so by default it appears as if it had been rising for
    // 20 seconds.
    smoke->Simulate(Ago);
    smoke->Play();
}

void Outlives::OnStarted() {
    // Looks for the quest among its parents, so it has to hang below one when it starts; otherwise
    // nothing ever ends it.
    if (const auto quest = Object()->InParents<game::QuestInstance>()) quest->OnQuestEnd.Add(this, &Outlives::OnOver);
}

void Outlives::OnOver(game::QuestResult) {
    // Let go first, so that removing the quest does not take the smoke along.
    Object()->SetParent(nullptr);
    for (const Ref<ParticleSystem>& smoke : Object()->InChildren<ParticleSystem>()) smoke->Stop();
    Destroy(Object(), Seconds);
}

void Calls::OnStarted() { StartRoutine(Call()); }

Routine Calls::Call() {
    while (true) {
        CallOnce();
        co_await engine::Seconds(double(Random::Range(Every)));
    }
}

void Calls::CallOnce() {
    const Vec3 here = Object()->Position();
    // "life/ship" splits into "life" and "ship" at the first slash. A name without one, and so an
    // empty one too, plays nothing.
    if (const size_t slash = Sound.find('/'); slash != std::string::npos)
        game::AudioPlayer::PlayAudio(game::AudioSelector(Sound.substr(0, slash), Sound.substr(slash + 1)), here, 1,
                                     Random::Range(0.95f, 1.05f), LoudWithin, HeardWithin);
    if (!game::SelectorUtil::isNull(Shows)) game::SelectorSpawner::SpawnSelector(Shows, {here, NoRotation});
    if (Shakes > 0) game::CameraFeel::CameraShake(game::ShakeSelector("hero", "knee", 0).Asset(), here, Shakes);
}

}  // namespace content
