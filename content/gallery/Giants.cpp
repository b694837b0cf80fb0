// Foes who act: `SEQUENCE="giants" ./play --scene Sequence`.
#include "content/foes/Acts.h"
#include "content/scenes/game/GameScene.h"
#include "content/sequences/Sequences.h"
#include "content/staging/Film.h"
#include "content/staging/Giant.h"

namespace content {
namespace {

using namespace staging;
using engine::Up;
using namespace foes;

void Write(Screenplay& s) {
    // The foes, the hero and the camera are placed relative to this point, so the whole scene can
    // be moved here.
    const Vec3 square = HeroStart + Vec3(0, 0, 34);
    Fear fear(s);
    Giant& stone = Giant::Enters(s, GolemBody(), square + Vec3(-7, 0, -3), 170);
    Giant& fire = Giant::Enters(s, MutantBody(), square + Vec3(2, 1.5f, 3), 180);
    // Only the machine minds the fear; stone and fire carry on while it hangs.
    Giant& machine = Giant::Enters(s, MechBody(), square + Vec3(12, 0, 12), 250).Minds(fear);
    Role& vyrn = s.CastHero(square + Vec3(1, 0, -16), 0);

    s.Cut("three of them", Frame(Fixed(square + Up * 4.f), 14).Lens(28).From(176).Above(-1).Stop(11));
    s.Wait(0.4f);
    fire.Does(mutant::Blast()).Looks(vyrn.Acts->Eyes());
    machine.Does(mech::Punch(), 0.1f).Moves(square + Vec3(7, 4, 2), 250, 0.7f);
    s.Wait(0.45f);
    // The leap was given 0.7 seconds and 0.45 have gone by, so it is caught before it lands.
    fear.Begins();  // it hangs in the middle of its leap
    s.Wait(0.6f);
    stone.Does(golem::Summon()).Looks(vyrn.Acts->Eyes());
    stone.Says("", "One… minute.", speech::Boy, 2.4f);
    s.Wait(0.4f);
    // Aims at the point where the leap ends, ready before the fear lets go.
    s.Cut("it goes on", Frame(Fixed(square + Vec3(7, 4, 2)), 11).Lens(35).From(150).Above(-1).Stop(11));
    s.Wait(0.4f);
    // The fear has lasted 0.6 + 0.4 + 0.4 = 1.4 seconds; now the machine finishes its leap in view
    // of the new shot.
    fear.Ends();
    // Leaves time for the landing before the film ends.
    s.Wait(1.2f);
}

engine::Ref<game::SequenceInstance> MakeGiants() {
    const engine::Ref<game::SequenceInstance> film = MakeSequence("giants", Write);
    film->usePlayerEndAnimationTransition = true;
    film->PlayerEndAnimationTransition = 1.5f;
    return film;
}
const Sequence Added{"giants", MakeGiants, "trials"};

}  // namespace
}  // namespace content
