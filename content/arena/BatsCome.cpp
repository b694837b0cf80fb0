// "Bats come". He meets a bat in the sky, and asks.
#include "content/arena/Arena.h"
#include "content/foes/swarms/Swarms.h"
#include "content/hero/clips/HeroClips.h"
#include "content/sequences/Sequences.h"
#include "content/staging/Film.h"

#include <array>

namespace content {
namespace {

using namespace staging;
using engine::Mat4, engine::ToMatrix, engine::Up, engine::White;
using enum FaceShape;

constexpr float North = 0, South = 180;
constexpr int Bats = 100;
// The bat hangs 3.1 m in front of him and 1.75 m above the point where he is placed, turned south
// to face him.
const Vec3 Stands = ArenaMiddle - Up, Hangs = Stands + Vec3(0.15f, 1.75f, 3.1f);  // he, and the first bat

const Mien Friendly = Face({{Smile, 24}, {BrowsUp, 20}}), Corrected = Face({{BrowsUp, 52}, {Jaw, 2}});

/// The first one hangs before him; from `come` on the others rise behind it.
class Visitors {
public:
    // So late that the others wait out of sight below until Write sets the real moment.
    float Come = 1e6f;

    void Show(float t) {
        // Two different rates keep its path from repeating soon. Its roll below shares the first,
        // so it leans as it sways.
        const Vec3 sways(0.12f * std::sin(t * 1.7f), 0.1f * std::sin(t * 2.3f), 0);
        _places[0] = ToMatrix({Hangs + sways, engine::FromEuler(0, South, 5 * std::sin(t * 1.7f))}, Vec3(BatSize));
        for (int i = 1; i < Bats; ++i) {
            constexpr float Below = 75, Takes = 1.1f;
            // Each starts up to 0.7 s late and rises for 1.1 s, so after 1.8 s all are up; the
            // wait of 2 s in Write leaves room for that.
            const float up = Eased((t - Come - 0.7f * Chance(i)) / Takes);
            const float away = Mix(9.f, 75.f, Chance(i, 1));
            // The spread grows with the distance: up to about 8.6 m aside at 9 m, 71 m aside at 75
            // m. Near and far bats thus fill the same part of the picture.
            const Vec3 place(away * Mix(-0.95f, 0.95f, Chance(i, 2)), away * Mix(-0.32f, 0.5f, Chance(i, 3)), away);
            // They begin 75 m lower and bob by a metre, each at its own phase.
            const Vec3 now = Hangs + place + Up * (std::sin(t * 2 + float(i)) - Below * (1 - up));
            // They face him all the while, tilted by 25 degrees at the start of the climb and
            // level at its end.
            const engine::Quat turn = engine::LookRotation(Stands - now) * engine::FromEuler(-25 * (1 - up), 0, 0);
            _places[size_t(i)] = ToMatrix({now, turn}, Vec3(BatSize));
        }
        DrawBats(_places, t);
    }

private:
    std::array<Mat4, Bats> _places;
};

void Write(Screenplay& s) {
    Role& vyrn = s.CastHero(Stands, North);
    const auto bats = std::make_shared<Visitors>();
    // The function shares ownership, so the bats outlive Write. It reads Come anew at each call,
    // which is why that can be set further down.
    s.Always([bats](float t) { bats->Show(t); });
    const Point his = vyrn.Acts->Eyes(), first = Fixed(Hangs);
    // Kept as a value and copied for both cuts to him, so that his answer is seen from the same
    // side as his question.
    const Shot him = Frame(his, 0.9f).Lens(50).From(22).Frame(0.4f, 0.6f).Stop(4).Lit(60, 25, White, 1.2f);

    s.Sound("air/high", 0.4f, 20, 0.5f, 1);
    vyrn.Plays(hero::Hover(), 0);
    // Aimed halfway between him and the bat, so that both are in the picture.
    s.Cut("one bat",
          Frame(Fixed((Stands + Up + Hangs) / 2.f), 7).Lens(28).From(80).Frame(0.5f, 0.46f).Stop(8).Pushes(0.06f));
    s.Wait(0.5f);
    s.Sound("foe/bat-1", 0.6f);
    s.Wait(0.9f);

    vyrn.Recovers(0.01f).Looks(first).Feels(Friendly);
    s.Cut("he asks", Shot(him));
    s.Wait(0.3f);
    vyrn.Says("arena/alone", "Alone?");
    s.Wait(0.35f);

    vyrn.Plays(hero::Hover(), 0);
    s.Cut("it answers", Frame(first, 5.5f).Lens(24).From(176).Above(0.3f).Frame(0.5f, 0.5f).Stop(8));
    s.Wait(0.3f);
    s.Sound("foe/bat-2", 0.8f);
    s.Wait(0.4f);
    // On the same clock as the t that Show gets; the others rise from this moment of the film.
    bats->Come = s.Now;
    s.Sound("foe/swarm-loop", 0.9f, 4, 0.8f, 1);
    s.Wait(2);

    // He looks past the first bat to one side, then to the other, before he answers.
    vyrn.Recovers(0.01f).Looks(Fixed(Hangs + Vec3(-14, 6, 16)), 0.6f, 0).Feels(Corrected, 0.3f);
    s.Cut("he sees", Shot(him));
    s.Wait(0.45f);
    vyrn.Looks(Fixed(Hangs + Vec3(14, 4, 16)), 0.6f, 0);
    s.Wait(0.5f);
    vyrn.Says("arena/no", "No.");
    s.Wait(0.3f);
}

Ref<game::SequenceInstance> MakeBatsCome() {
    const Ref<game::SequenceInstance> film = MakeSequence("bats come", Write);
    film->LetterboxStart = true;
    film->EndAnimationType = game::SequenceEndAnimation::Hover;
    return film;
}
const Sequence Added{"bats come", MakeBatsCome, "arena"};

}  // namespace
}  // namespace content
