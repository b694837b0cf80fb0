// He comes down on the square, and the player has him. With this a session in the free city begins.
#include "content/hero/clips/HeroClips.h"
#include "content/scenes/game/GameScene.h"
#include "content/sequences/Sequences.h"
#include "content/staging/Film.h"

namespace content {
namespace {

using namespace staging;
using engine::Up;

void Write(Screenplay& s) {
    constexpr float North = 0;
    Role& vyrn = s.CastHero(HeroStart + Up * 70.f, North);
    vyrn.Plays(hero::FallFreely(), 0);

    s.Cut("before us",
          Frame(Fixed(HeroStart + Up * 1.1f), 2.7f).Lens(24).From(14).Above(-0.7f).Frame(0.5f, 0.45f).Stop(8));
    s.Wait(0.5f);
    vyrn.Moves(HeroStart, North, 0.35f);
    s.Wait(0.35f);
    vyrn.Plays(hero::LandHard(), 0.02f);
    s.Sound("hero/land-hero");
    s.Shows("landing", HeroStart), s.Shakes("landing");
    s.Wait(1.1f);
    vyrn.Plays(hero::Rise());
    s.Wait(0.8f);
    vyrn.Recovers();
    s.Wait(0.5f);

    s.Cut("his city",
          Frame(Fixed(HeroStart + Up * 1.2f), 4.4f).Lens(24).From(180).Above(0.2f).Frame(0.5f, 0.28f).Stop(8));
    s.Wait(0.9f);
}

engine::Ref<game::SequenceInstance> MakeArrival() {
    const engine::Ref<game::SequenceInstance> film = MakeSequence("arrival", Write);
    film->EndAnimationType = game::SequenceEndAnimation::Idle;
    film->CameraEndTransition = 1.2f;
    return film;
}
const Sequence Added{"arrival", MakeArrival, "story"};

}  // namespace
}  // namespace content
