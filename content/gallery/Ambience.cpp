// What the city sounds like where players are: each place for some seconds, by day, at night and in the rain, then a
// flight from the street to where the air ends, and a pursuit. Only the ears are there.
// `./play --headless --scene Ambience --seconds 300 --out DIR` records it.
#include "content/ambience/Ambience.h"
#include "content/gallery/Gallery.h"
#include "content/scenes/game/GameScene.h"
#include "engine/audio/AudioListener.h"
#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "game/foundation/sound/AudioPlayer.h"

namespace content {

namespace {

enum Weather { Dry, Wet };
// The table below fills these by position, so a new field belongs at the end, with a default.
struct Stop {
    const char* Name;
    Vec3 To;
    float Seconds;
    bool Night = false;
    Weather Sky = Dry;
    bool Flies = false;  ///< There from the last stop; else he is simply there.
    int Music = 0;       ///< Reasons for it.
    // It strikes once, more than nine seconds in, so a shorter stop would never see it.
    bool Flash = false;
    const char* Says = nullptr;  ///< Somebody two steps away.
};
// The order matters, since a flight starts where the stop before it lies: the first covers 860 m
// in 18 seconds, about 48 m/s. Together the stops last 266 seconds, which has to stay below the
// 300 that the command above records.
constexpr Stop Stops[] = {
    {"avenue", {150, 1.7f, -560}, 20},
    {"somebody speaks", {150, 1.7f, -560}, 6, false, Dry, false, 0, false, "speech/woman/praise-1"},
    {"side street", {225, 1.7f, -525}, 12},
    {"park", {-300, 1.7f, 420}, 12},
    {"shore", {-1290, 0, -300}, 16},
    {"harbour", {600, 1.7f, -1215}, 12},
    {"over the sea", {-1500, 12, -300}, 12},
    {"roofs", {225, 90, -525}, 12},
    {"above the city", {225, 330, -525}, 12},
    {"avenue at night", {150, 1.7f, -560}, 12, true},
    {"park at night", {-300, 1.7f, 400}, 12, true},
    {"avenue in the rain", {150, 1.7f, -560}, 24, false, Wet, false, 0, true},
    {"flight along the avenue", {150, 25, 300}, 18, false, Dry, true},
    {"flight over the roofs", {-300, 120, 450}, 10, false, Dry, true},
    {"flight to the shore", {-1420, 30, 300}, 20, false, Dry, true},
    {"flight into space", {-1420, 2500, 300}, 22, false, Dry, true},
    {"pursuit, one reason", {150, 1.7f, -560}, 8, false, Dry, false, 1},
    {"pursuit, two", {150, 1.7f, -560}, 8, false, Dry, false, 2},
    {"pursuit, three", {150, 1.7f, -560}, 10, false, Dry, false, 3},
    {"it is over", {150, 1.7f, -560}, 8},
};

/// Long enough to hear whether anything comes again.
constexpr Stop Still[] = {{"avenue", {150, 1.7f, -560}, 170}};

class Listening : public engine::Component {
public:
    // Doesn't own the stops; both tables are constants that last as long as the program. It must
    // not be empty, because Listen reads the first one straight away.
    std::span<const Stop> Stops;

private:
    void OnStarted() override { StartRoutine(Listen()); }

    engine::Routine Listen() {
        using game::CityAmbience;
        const Ref<CityAmbience> city = CityAmbience::Instance();
        bool night = false;
        Vec3 from = Stops[0].To;
        for (const Stop& stop : Stops) {
            // The time in the log tells where in the recording a place begins.
            engine::Log::Info("listen: ", engine::Time::Now(), ' ', stop.Name);
            // exchange stores the new value and returns the old, so the switch is made only when
            // day and night change. The two loops below ask for music or release it until the
            // count fits: after "pursuit, three", the last stop releases three times.
            if (std::exchange(night, stop.Night) != stop.Night) city->SwitchNight(night);
            while (city->ActionMusicRequests() < stop.Music) CityAmbience::RequestActionMusic();
            while (city->ActionMusicRequests() > stop.Music) CityAmbience::ReleaseActionMusic();
            city->SetRainWeight(stop.Sky == Wet, 1);
            if (stop.Says)
                game::AudioPlayer::PlayAudio(
                    engine::Resources::Load<engine::SoundClip>(std::string("sounds/") + stop.Says),
                    stop.To + engine::Forward * 2.f, 1, 1, 3, 40);
            // Time passed is read off the clock, not summed up frame by frame, so rounding can't
            // pile up over a long stop.
            const double begin = engine::Time::Now();
            // A stop without lightning counts as having flashed already.
            bool flashed = !stop.Flash;
            for (float passed = 0; passed < stop.Seconds; passed = float(engine::Time::Now() - begin)) {
                if (!flashed && passed > 9) {
                    engine::Log::Info("flash: ", engine::Time::Now());
                    city->PlayLightning();
                    flashed = true;
                }
                // The loop ends before the fraction reaches 1, so a flight stops just short of its
                // goal. The next one starts from the exact goal nevertheless, through `from`.
                Object()->SetPosition(stop.Flies ? engine::Lerp(from, stop.To, passed / stop.Seconds) : stop.To);
                co_await engine::NextFrame();
            }
            from = stop.To;
        }
        engine::Log::Info("listen: ", engine::Time::Now(), " end");
    }
};

engine::Routine Build(std::span<const Stop> stops) {
    const Ref<SceneObject> ears = engine::NewObject("ears");
    ears->SetPosition(stops[0].To);
    ears->Add<engine::Camera>()->IsMain = true;
    ears->Add<engine::AudioListener>();
    AddAmbience();
    ears->Add<Listening>()->Stops = stops;
    // Nothing is awaited here; this line is what makes the function a routine at all.
    co_return;
}

const GalleryScene Everywhere{"Ambience", [] { return Build(Stops); }};
const GalleryScene AtOnePlace{"AmbienceAtOnePlace", [] { return Build(Still); }};

}  // namespace

}  // namespace content
