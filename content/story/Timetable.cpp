#include "content/story/Timetable.h"

#include "engine/core/Maths.h"
#include "engine/core/Time.h"
#include "game/session/GameLoadManager.h"
#include "game/sky/TavroSkyControl.h"
#include "game/story/Chapter1Prologue.h"
#include "game/story/Chapter2Space.h"
#include "game/story/Chapter3Skelly.h"
#include "game/story/Chapter4Nullem.h"
#include "game/story/Chapter5Mira.h"
#include "game/story/Chapter6AlienInvasion.h"
#include "game/story/Chapter7Lab.h"

#include <algorithm>
#include <span>
#include <utility>

namespace content {

using namespace engine;

namespace {

using game::AlienInvasionStep, game::LabStep, game::MiraStep, game::NullemStep, game::PrologueStep, game::SkellyStep,
    game::SpaceStep;

// How the day goes on, in hours a second.
constexpr float Passes = -1;      // by itself, if `SetTimeOfDayAuto` lets it
constexpr float Hurries = 0.19f;  // no shadow may race. Who begins there on another day finds it at its hour
constexpr float Flies = 1.17f;    // a night is over within seconds
constexpr float Stands = 0;

/// In that step the day goes on like that until that hour.
struct Stretch {
    std::pair<int, int> Where;  ///< Chapter and step.
    float Until;                ///< O'clock.
    float PerSecond;

    template <class Step>
    constexpr Stretch(int chapter, Step step, float until, float perSecond)
        : Where(chapter, int(step)), Until(until), PerSecond(perSecond) {}
};

// Several of a step follow one another, and after the last one the day stands. It passes in steps that have none.
// clang-format off
constexpr Stretch Timetable[] = {
    {1, PrologueStep::FlightTutorial,     8,     0.02f},   // the sun rises while he flies
    {1, PrologueStep::SkinlessBoss,       9,     0.01f},
    {2, SpaceStep::Crimes,                16.3f, Passes},
    {2, SpaceStep::Beach,                 16.3f, Passes},
    {2, SpaceStep::Beach,                 16.4f, Stands},  // until Bruna's film, which ends later
    {2, SpaceStep::Beach,                 17.2f, 0.015f},  // the helicopter flees into the sunset
    {3, SkellyStep::Crimes,               7.5f,  Flies},
    {3, SkellyStep::Crimes,               16.3f, Passes},
    {3, SkellyStep::SkellyStart,          7.5f,  Flies},
    {3, SkellyStep::SkellyStart,          16.3f, Passes},
    {4, NullemStep::Crimes,               16.5f, Passes},
    {4, NullemStep::NullemStart,          16.5f, Hurries},
    {5, MiraStep::Crimes,                 18.3f, Passes},
    {5, MiraStep::MiraStart,              18.3f, Hurries},
    {6, AlienInvasionStep::Crimes,        12,    Passes},
    {6, AlienInvasionStep::AlienInvStart, 12,    Hurries},
    {6, AlienInvasionStep::SwarmBoss,     16.4f, 0.045f},  // it was noon, and he has promised to be back at seven
    {7, LabStep::Crimes,                  4.9f,  Passes},
    {7, LabStep::ToTheLab,                4.9f,  Hurries},
};
// clang-format on
static_assert(std::ranges::is_sorted(Timetable, {}, &Stretch::Where), "a step is looked up in it");

/// Of the step that is told. While he lands, of the one that he will go on with: its light is there already.
std::span<const Stretch> StretchesNow() {
    std::pair<int, int> where;
    if (const Ref<game::MainQuestProgress> chapter = game::MainQuestProgress::ActiveChapter) {
        where = {chapter->ChapterIndex, chapter->CurrentStep};
    } else {
        const Ref<game::GameLoadManager> session = game::GameLoadManager::Instance();
        if (!session || session->FreeMode || session->State != game::SessionState::Intro) return {};
        const game::MainQuestSlot slot = game::MainQuestProgress::Slot();
        where = {slot.CurrentChapter, slot.SubSteps};
    }
    return std::ranges::equal_range(Timetable, where, {}, &Stretch::Where);
}

float PaceAt(float hour, std::span<const Stretch> step) {
    constexpr float Day = 24, Late = 1.7f;  // hours; whoever comes later waits for the next day
    if (step.empty()) return Passes;
    if (Repeat(hour - step.back().Until, Day) < Late) return Stands;
    const auto missing = [hour](const Stretch& one) { return Repeat(one.Until - hour, Day); };
    return std::ranges::min_element(step, {}, missing)->PerSecond;
}

class StoryClock : public Component {
    void OnFrame() override {
        const Ref<game::TavroSkyControl> sky = game::TavroSkyControl::Instance();
        if (!sky) return;
        const std::span<const Stretch> step = StretchesNow();
        float pace = PaceAt(sky->timeline, step);
        const bool begins = !step.empty() && !std::exchange(_hasBegun, true);
        if (begins && pace == Hurries) sky->timeline = step.back().Until, pace = Stands;
        if (const bool leads = pace != Passes; std::exchange(_leads, leads) != leads)
            std::swap(sky->speed, _otherSpeed);
        if (pace > 0) sky->timeline = Repeat(sky->timeline + pace * Time::Delta(), 24);
    }

    bool _hasBegun = false;
    bool _leads = false;    // the sky's own speed is 0 then,
    float _otherSpeed = 0;  // and kept here
};

}  // namespace

void FollowTimetable(SceneObject& story) { story.Add<StoryClock>(); }

}  // namespace content
