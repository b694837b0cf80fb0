/*
 * Runs the nerves of a fleeing helicopter frame by frame: it measures how far away the hero is,
 * adds up how long he stays near, and turns a knock or a long pursuit into a fright. OnFrame leads
 * to LoseNerve, directly or through HearKnock; LoseNerve answers by loudspeaker and starts Flee,
 * which starts Throw. While _flees is set no new fright can happen, and the third one pauses the
 * quest's timeline instead of starting another flight.
 */
#include "content/chases/Pilot.h"

#include "content/chases/Freight.h"
#include "content/chases/Loudspeaker.h"
#include "content/interface/hud/Markers.h"
#include "content/sounds/speech/Voices.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/timeline/Director.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/hero/VyrnController.h"
#include "game/hud/ScreenMarker.h"
#include "game/quests/ChaseQuest.h"
#include "game/session/GameManager.h"
#include "game/view/CameraFeel.h"

#include <cmath>

namespace content {

using namespace engine;

namespace {

constexpr float TakesOff = 9;  // seconds: until then he is near anyway
constexpr Vec3 Hull{0, 2, 0}, Door{1.4f, 1.6f, 0};

/// The doctor has recorded it, for whoever calls while he is away.
constexpr struct {
    const char *Text, *Words;
} Answers[] = {{"subtitle/chase/closed", "The practice is closed."},
               {"subtitle/chase/appointment", "Please make an appointment."}};

}  // namespace

void Pilot::OnStarted() {
    constexpr float Explains = 8;  // seconds
    const Ref<SceneObject> door = NewObject("where one knocks", Object());
    _door = door->Add<game::ScreenMarker>();
    _door->Settings = MarkerWith("hand");
    _door->Settings->ClampOffScreen = false;
    _door->SetTarget(Object(), Up * 7.f);
    _was = Object()->Position();
    game::GameManager::Vyrn_PlayVoice(speech::Lines("hero", "2-Knock").front(), Explains);
}

void Pilot::OnFrame() {
    constexpr float Reach = 9.5f, Follows = 45, Nerves = 15;  // metres, seconds
    // A frame without time would divide by zero below.
    if (Time::Delta() <= 0 || !Quest->IsRunning()) return;
    _velocity = (Object()->Position() - _was) / Time::Delta();
    _was = Object()->Position();
    const float away = Distance(Object()->ToWorld(Hull), game::VyrnController::Instance()->Object()->Position());
    ShowWhereToKnock(away);
    Rock();
    _flownFor += Time::Delta();
    // These seconds add up, even while he flees, and falling behind does not reset them; LoseNerve
    // does.
    if (away < Follows) _followedFor += Time::Delta();
    if (_flees || _flownFor < TakesOff) return;
    if (away < Reach)
        HearKnock();
    else if (_followedFor > Nerves)
        LoseNerve();
}

void Pilot::ShowWhereToKnock(float away) const {
    constexpr float Near = 70;  // metres
    _door->Visible = !_flees && away < Near && _flownFor > TakesOff;
    // Fills by thirds: 1/3 before the first fright, 2/3 after it, full before the last.
    _door->SetFill(float(_frights + 1) / Frights);
}

void Pilot::Rock() {
    constexpr float Most = 17, Calms = 1.9f, Beats = 8;  // degrees, a second
    _sinceKnock += Time::Delta();
    // A damped swing: it peaks at about 12 degrees 0.17 s after a knock and stays below 2.6
    // degrees after one second. As _sinceKnock starts at 100, practically nothing moves before the
    // first knock.
    Copter->SetLocalRotation(FromEuler(0, 0, Most * std::exp(-Calms * _sinceKnock) * std::sin(Beats * _sinceKnock)));
}

void Pilot::HearKnock() {
    _sinceKnock = 0;
    for (const char* sound : {"metal-middle", "metal-hard"})
        game::AudioPlayer::PlayAudio("impact", sound, -1, Object()->Position(), 1, 1, 30, 300);
    game::CameraFeel::CameraShake("hero", "hurt", 0);
    LoseNerve();
}

void Pilot::LoseNerve() {
    ++_frights;
    _followedFor = 0;
    if (_frights >= Frights) return Quest->Timeline->Pause();  // he has caught up
    // Fright 1 takes index 0 and fright 2 index 1; the third has returned above.
    const auto& answer = Answers[size_t(_frights - 1) % std::size(Answers)];
    SayByLoudspeaker(answer.Text, answer.Words);
    StartRoutine(Flee());
}

Routine Pilot::Flee() {
    constexpr Vec2 Panics{2.5f, 1.15f};     // as `MinMaxSpeed`
    constexpr double For = 2.6, Minds = 4;  // seconds; for a while he looks behind himself
    _flees = true;
    ThrowsOut();
    // OnFrame starts no fright while _flees is set, so this does not save Panics as the usual
    // speed.
    const Vec2 usual = std::exchange(Quest->MinMaxSpeed, Panics);
    co_await Seconds(For);
    Quest->MinMaxSpeed = usual;
    co_await Seconds(Minds);
    _flees = false;
}

void Pilot::ThrowsOut() { StartRoutine(Throw()); }

Routine Pilot::Throw() {
    constexpr float Aside[] = {-6, 5, 0}, Lifts = 3;  // m/s
    constexpr double Pause = 0.35;                    // seconds
    for (const float aside : Aside) {
        // Place and velocity are read anew for each throw, so things that leave 0.35 s apart start
        // from where the helicopter is by then.
        ThrowFreight({Object()->ToWorld(Door), Object()->Rotation()},
                     _velocity + Object()->Right() * aside + Up * Lifts);
        co_await Seconds(Pause);
    }
}

}  // namespace content
