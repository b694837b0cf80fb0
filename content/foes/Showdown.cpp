/*
 * Accompanies a boss fight with music and ends it with a celebration. A showdown is an object of
 * its own that watches either a giant or a swarm. Its frame step fades the music in and out by
 * whether the fight is on, and mutes the city's action music meanwhile. Beside it a routine waits
 * for the end, starts the fanfare and calls the passers-by, then destroys the object, and the
 * music with it.
 */
#include "content/foes/Showdown.h"

#include "engine/audio/AudioSource.h"
#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "game/cinematics/SequenceManager.h"
#include "game/enemies/Swarm.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/people/AIPedestrianController.h"
#include "game/people/CityAmbience.h"
#include "game/population/CityAliveManager.h"
#include "game/session/GameManager.h"

namespace content::foes {

using namespace engine;

namespace {

Ref<AudioSource> AddMusic(SceneObject& parent, const std::string& piece) {
    // The source sits on a child of its own and is silent until the caller plays it.
    const auto music = NewObject(piece, &parent)->Add<AudioSource>();
    music->Resource = Resources::Load<Sound>("sounds/music/" + piece);
    return music;
}

/// One plays, or the picture already grows dark for it.
bool IsFilmTime() {
    const Ref<game::SequenceManager> films = game::SequenceManager::Instance();
    return films && films->IsBusy();
}

/// It outlives the giant, who leaves nothing but stones.
class Showdown : public Component {
public:
    Ref<game::VyrnCombatTarget> Giant;
    Ref<game::Swarm> Swarm;  ///< Or this one.

    // Static, so one call hushes whichever showdown runs, and also one that begins before the time
    // is up.
    static inline double HushedUntil = 0;  // game time

private:
    void OnStarted() override {
        _music = AddMusic(*Object(), "boss");
        _music->Loop = true;
        _music->Volume = 0;
        StartRoutine(Last());
    }
    // The frame step no longer runs after this, so it couldn't give the city its music back.
    void OnDisabled() override { Quieten(false); }

    void OnFrame() override {
        constexpr float Loud = 0.6f, Comes = 1, Goes = 2.5f;  // seconds
        if (_fanfare && IsFilmTime()) Hush();
        const float wanted = IsFought() ? Loud : 0;
        // The step is scaled by `Loud`, so the whole way from 0 to 0.6 takes 1 s, and the way back
        // 2.5 s.
        _music->Volume = MoveTowards(_music->Volume, wanted, Time::Delta() * Loud / (wanted > 0 ? Comes : Goes));
        const bool isHeard = _music->Volume > 0;
        // Goes on only when the music begins to be heard or has just faded out, so playing,
        // stopping and muting happen once per change and not in each frame.
        if (isHeard == _music->IsPlaying()) return;
        isHeard ? _music->Play() : _music->Stop();
        Quieten(isHeard);
    }

    /// The film that follows has its own music.
    void Hush() {
        constexpr float Takes = 0.8f;  // seconds
        _fanfare->Volume = MoveTowards(_fanfare->Volume, 0, Time::Delta() / Takes);
        if (_fanfare->Volume <= 0) _fanfare->Stop();
    }

    bool IsHere() const { return Giant || Swarm; }
    bool IsOn() const { return Giant ? Giant->Object()->IsActive() : Swarm->Object()->IsActive(); }
    bool IsBeaten() const { return Giant ? Giant->Health <= 0 : Swarm->KilledCount() >= Swarm->TargetCount; }
    bool IsFought() const {
        constexpr float Near = 120;  // metres
        // `IsHere` must come first: the two questions after it follow one of the references, which
        // are empty once the foe is gone.
        if (!IsHere() || !IsOn() || IsBeaten() || IsFilmTime() || Time::Now() < HushedUntil) return false;
        // A swarm counts wherever the hero is, a giant only within 120 m of him.
        return Swarm || Distance(Giant->Object()->Position(), game::GameManager::Instance()->VyrnPosition()) < Near;
    }
    /// The city's own music of pursuits would play on beside it.
    void Quieten(bool isQuiet) {
        if (const auto city = game::CityAmbience::Instance()) city->ForceMuteActionMusic = isQuiet;
    }

    Routine Last() {
        constexpr float Falls = 3, Ends = 20;  // seconds
        // The wait ends in two ways: the foe is beaten, or he is gone without that, and then
        // nobody celebrates.
        co_await Until([this] { return !IsHere() || IsBeaten(); });
        // Asked before the pause, because a beaten giant may have vanished when it is over.
        const bool isWon = IsHere();
        co_await Seconds(Falls);
        if (isWon && !IsFilmTime()) Celebrate();
        // The fanfare is a child of this object and would break off if it were destroyed at once.
        co_await Seconds(Ends);
        Destroy(Object());
    }

    /// They run to the hero, to where he sees them.
    void Celebrate() {
        constexpr float Far = 80, Room = 5, Crowd = 4;  // metres
        constexpr float Wide = 75, Lasts = 18;          // degrees to both sides, seconds
        _fanfare = AddMusic(*Object(), "victory");
        _fanfare->Play();
        const Ref<game::CityAliveManager> city = game::CityAliveManager::Instance();
        // The fanfare plays in any case; the crowd needs a city, and one that isn't in heat.
        if (!city || city->inHeat()) return;
        game::Terror::Relieve();
        const Vec3 hero = city->VyrnNavPoint();
        const float yaw = Camera::Main()->Object()->EulerAngles().y;
        using Person = game::AIPedestrianController;
        for (const Ref<Person>& person : city->PedestrianSpawner.GetSpawnsInsideRadius<Person>(hero, Far)) {
            // Counted from where the camera looks: at a yaw of 90° the places lie between 15° and
            // 165°, so people gather on the side he sees, 5 to 9 m from him.
            const Vec3 way = FromEuler(0, yaw + Random::Range(-Wide, Wide), 0) * Forward;
            person->Celebrate(hero + way * (Room + Random::Range(0.f, Crowd)), Lasts);
        }
    }

    Ref<AudioSource> _music, _fanfare;
};

}  // namespace

void BeginShowdown(const Ref<game::VyrnCombatTarget>& giant) { NewObject("showdown")->Add<Showdown>()->Giant = giant; }
void HushShowdown(double seconds) { Showdown::HushedUntil = Time::Now() + seconds; }
void BeginShowdown(const Ref<game::Swarm>& swarm) { NewObject("showdown")->Add<Showdown>()->Swarm = swarm; }

}  // namespace content::foes
