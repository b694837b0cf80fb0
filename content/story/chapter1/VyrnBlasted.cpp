// A man of stone flies over the bay.
#include "content/hero/clips/HeroClips.h"
#include "content/staging/Crust.h"
#include "content/staging/Film.h"
#include "content/story/Films.h"
#include "content/story/cast/Cast.h"
#include "content/story/chapter1/roof/Blow.h"
#include "game/cinematics/tracks/CapeControlTrack.h"

namespace content {
namespace {

using namespace staging;
using namespace blow;
using engine::Up;
using enum FaceShape;
constexpr staging::Side Left = staging::Side::Left, Right = staging::Side::Right;
constexpr Color Sun{1, 0.80f, 0.56f}, Sky{0.60f, 0.74f, 1};

const Mien Dark = Face({{Anger, 26}, {Sad, 20}});

// High is not worked out from this place here, so when moving Stops, check that the jump from the
// flight down to the sea still fits.
const Vec3 Stops{2560, -3, 800};  ///< On the sea.
const Vec3 Smokes[] = {{2250, 27, 225}, {2080, 2, 60},  {1760, 18, 0},  {1590, 18, 4}, {1425, 18, -4},
                       {1180, 8, 0},    {760, 12, 120}, {240, 16, 330}, {-230, 6, 440}};

// Written from time 0 as a film of its own, so the times below can be taken as they are. The stone
// has to be on him before the first picture and bursts about halfway; after that he falls, stops
// above the sea and turns to the smoke.
void Write(Screenplay& s) {
    constexpr float front = 45;  // he looks where he flies
    Role& vyrn = s.CastHero(High, front);
    Crust stone(s, vyrn, Touched);
    stone.Wears(cast::StiffCape(s));
    const Point hips = vyrn.At({0, 0.95f, 0});
    const auto turns = [&](float from, float speed) { vyrn.Plays(Turns(from, speed), 0).Feels(MidWord(), 0); };
    s.Now = -0.1f;  // so the first picture finds him
    // Both start a tenth of a second early, so at time 0 he is already all stone and turning: -20
    // + 58 * 0.1 gives -14.2 degrees.
    stone.Grows(0.001f), turns(-20, 58);
    s.Now = 0;
    Heard& wind = s.Sound(Make(WindAbove()), 0.7f, 20, 0.02f, 0.1f);
    // Equal steps along x and z make a course of 45 degrees, the same as front. The flight takes
    // 3.6 seconds and the shot 3.5, so he doesn't come to rest before the cut.
    vyrn.Moves(High + Vec3(66, -30, 66), front, 3.6f);
    for (const Vec3& smoke : Smokes) s.Leaves("fire", smoke, 24, 90);
    s.Cut("a stone man",
          Frame(hips, 4.6f).Lens(21).From(62).Above(2.6f).Frame(0.5f, 0.5f).Stop(16).Rolls(-14, 196).Circles(24));
    s.Wait(3.5f);

    s.Cut("one heartbeat", Frame(hips, 1.95f)
                               .Lens(50)
                               .From(front + 30)
                               .Above(0.2f)
                               .Frame(0.5f, 0.36f)
                               .Stop(8)
                               .Rolls(10, -8)
                               .Lit(100, 10, Sun, 0.7f));
    // Starts the turn afresh under the cut, now slow and the other way round. The flight of 4
    // seconds outlasts the 3.24 until the burst, so he doesn't hang still while he cracks.
    turns(-18, -6), vyrn.Moves(High + Vec3(90, -60, 90), front, 4);
    s.Silence(wind, 0.5f);
    s.Wait(1);
    s.Sound(Make(Heartbeat()));
    stone.Beats();
    s.Wait(0.24f);
    stone.Cracks(0.34f, 0.1f);
    s.Sound(Make(StoneCracks(0)), 0.7f);
    s.Wait(1.25f);
    stone.Cracks(0.75f, 0.12f);
    s.Sound(Make(StoneCracks(1)), 0.8f);
    s.Wait(0.45f);
    stone.Cracks(1.8f, 0.25f), stone.Beats();
    s.Sound(Make(StoneCracks(2)), 0.9f);
    s.Wait(0.3f);
    // By the Waits above this is 3.5 + 3.24 = 6.74 seconds. The cape's return and both of its
    // tracks hang on it, so the Waits can be changed without touching those.
    const float bursts = s.Now;
    stone.Bursts();
    s.Sound("hero/punch-charged-1"), s.Sound("destruction/glass-1"), s.Shakes("blow");
    s.Wait(0.22f);

    // ---- a hand's breadth ----
    vyrn.Recovers(0.01f).Plays(hero::FallFreely(), 0.01f).Moves(Stops + Up * 14.f, West, 0.001f);
    vyrn.Feels(Dark, 0.01f).Lowers(Right, 0.01f).Lowers(Left, 0.01f);
    const Shot stop = Frame(Fixed(Stops + Up * 0.95f), 2.9f)
                          .Lens(35)
                          .From(300)
                          .Above(-0.6f)
                          .Frame(0.5f, 0.51f)
                          .Stop(5.6f)
                          .Lit(250, 14, Sky, 0.8f);
    s.Cut("a hand's breadth", Frame(Fixed(Stops + Up * 0.16f), 0.95f)
                                  .Lens(50)
                                  .From(296)
                                  .Above(0.08f)
                                  .Frame(0.5f, 0.42f)
                                  .Stop(5.6f)
                                  .Lit(250, 14, Sky, 0.8f));
    s.Wait(0.35f);
    // Falls 14.08 in 0.12 seconds, and Hover takes over a hundredth of a second before the bottom,
    // so the stop is abrupt but not frozen.
    vyrn.Moves(Stops - Up * 0.08f, West, 0.12f);
    s.Wait(0.11f);
    vyrn.Plays(hero::Hover(), 0.14f);
    s.Sound("hero/sonic-boom", 0.6f), s.Shakes("sonic boom");
    s.Wait(0.75f);
    s.Cut("before the sun", Shot(stop).Pushes(0.04f));
    s.Wait(1.3f);

    // ---- his name ----
    s.Sound(Make(Vantrel()), 1, 6.9f, 0, 2.6f);  // gone before he is the player's
    constexpr float AtSmoke = 246;
    const Point chest = vyrn.At({0, 1, 0}), smoke = Fixed({1180, 60, 0});
    vyrn.Moves(Stops + Up * 3.4f, AtSmoke, 2.6f);
    s.Cut("Vantrel", Frame(chest, 9).Lens(38).From(58).Above(0.6f).Frame(0.5f, 0.27f).Stop(16).Pushes(0.10f));
    s.Wait(0.1f);
    s.Titles("VANTREL", 3.3f);
    s.Wait(3.6f);
    s.Cut("his empty hand", Frame(vyrn.Acts->Eyes(), 1.15f)
                                .Lens(60)
                                .From(276)
                                .Frame(0.5f, 0.74f)
                                .Stop(4)
                                .Lit(220, 16, Sky, 0.8f)
                                .Lit(90, 20, Sun, 1));
    vyrn.Recovers(0.01f).Feels(Dark, 0.6f);
    // One grip serves both hand and eyes: the gaze below keeps a copy and looks at its Place. It
    // is reckoned in the body's frame, so it stays right while he hovers.
    const Hold empty = [body = vyrn.Acts.get()](float t) {
        const Pose at = body->BodyAt(t);
        return Grip{at.ToWorld({0.27f, 1.30f, 0.40f}), at.Rotation * Vec3(-0.1f, 0.35f, 1),
                    at.Rotation * Vec3(0, 1, -0.35f), 0.2f};
    };
    vyrn.Holds(Right, empty, 0.01f).Looks([empty](float t) { return empty(t).Place; }, 1, 0.1f);
    s.Wait(1.5f);
    vyrn.Looks(smoke, 1, 0.3f);
    s.Wait(0.6f);
    vyrn.Lowers(Right, 0.01f).Plays(hero::Hover(), 0.01f);
    s.Cut("the smoke before him",
          Frame(chest, 4.4f).Lens(24).From(AtSmoke - 180).Above(0.8f).Frame(0.5f, 0.42f).Stop(16));
    s.Wait(1.1f);
    const float ends = s.Now;

    // The cape is off while he is stone and on from the burst, decided from t alone. The check is
    // there because a body may have no cape.
    s.Always([=, body = vyrn.Acts.get()](float t) {
        if (const auto cape = body->Is().Cape; cape) cape->Object()->SetActive(t >= bursts);
    });
    // During begins at the cursor, so it is set to the start of each stretch. The two meet at
    // bursts without a gap, and the last line puts the cursor back at the end.
    s.Now = 0, s.During<game::CapeControlTrack>(bursts, {.Main = 0, .HideCape = true});
    s.Now = bursts, s.During<game::CapeControlTrack>(ends - bursts, {.Main = 6, .AngleY = 20, .Turbulence = 1.4f});
    s.Now = ends;
}

const StoryFilm Added{films::VyrnBlasted, Write, {.Sky = "Sunrise"}};

}  // namespace
}  // namespace content
