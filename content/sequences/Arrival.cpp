// He comes down on the city, and the player has him. With this a session in the free city begins.
#include "content/hero/clips/HeroClips.h"
#include "content/scenes/game/GameScene.h"
#include "content/sequences/Sequences.h"
#include "content/staging/Film.h"

namespace content {
namespace {

using namespace staging;
using engine::Up, engine::Vec3;

struct Landing {
    const char* Key;
    Vec3 Place;
};
// The makers below keep references into this table, so it has to last as long as the program does.
// A Key serves twice: the film is made under it, and it is asked for by it.
constexpr Landing Landings[] = {
    {"arrival", HeroStart},
    {"arrival on the hospital", {375, 88.08f, -375}},
    {"arrival in the park", {-300, 0.06f, 330}},
    {"arrival before the heads", {-900, 25.04f, 890}},
};

void Write(Screenplay& s, Vec3 place) {
    constexpr float North = 0;
    Role& vyrn = s.CastHero(place + Up * 70.f, North);
    vyrn.Plays(hero::FallFreely(), 0);

    s.Cut("before us", Frame(Fixed(place + Up * 1.1f), 2.7f).Lens(24).From(14).Above(-0.7f).Frame(0.5f, 0.45f).Stop(8));
    s.Wait(0.5f);
    // He was cast 70 above the place and covers that in 0.35 seconds, which is 200 a second. The
    // wait below is just as long, so the landing clip, the sound and the shake start as he touches
    // the ground.
    vyrn.Moves(place, North, 0.35f);
    s.Wait(0.35f);
    vyrn.Plays(hero::LandHard(), 0.02f);
    s.Sound("hero/land-hero");
    s.Shows("landing", place), s.Shakes("landing");
    s.Wait(1.1f);
    vyrn.Plays(hero::Rise());
    s.Wait(0.8f);
    vyrn.Recovers();
    s.Wait(0.5f);

    s.Cut("his city", Frame(Fixed(place + Up * 1.2f), 4.4f).Lens(24).From(180).Above(0.2f).Frame(0.5f, 0.28f).Stop(8));
    s.Wait(0.9f);
}

Ref<SceneObject> MakeArrival(const Landing& landing) {
    const Ref<game::SequenceInstance> film =
        MakeSequence(landing.Key, [&landing](Screenplay& s) { Write(s, landing.Place); });
    film->EndAnimationType = game::SequenceEndAnimation::Idle;
    film->CameraEndTransition = 1.2f;
    return film->Object()->Root();
}

// The constructor runs as the program starts and registers one entry for each row. A film itself
// is built when its entry's maker is called.
const struct Arrivals {
    Arrivals() {
        for (const Landing& landing : Landings)
            AddSequence({landing.Key, [&landing] { return MakeArrival(landing); }, "story"});
    }
} Added;

}  // namespace
}  // namespace content
