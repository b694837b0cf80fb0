// "One minute". Sunrise at a hero's grave. She has counted for a year, and has come to stop.
#include "content/hero/clips/HeroClips.h"
#include "content/sequences/Sequences.h"
#include "content/staging/Film.h"
#include "content/story/chapter1/grave/Grave.h"
#include "game/cinematics/tracks/CapeControlTrack.h"
#include "game/sky/TavroSkyStaticPreset.h"

namespace content {
namespace {

using namespace staging;
using engine::Up;
using grave::At, grave::Stone, grave::Flowers;
using enum FaceShape;
constexpr staging::Side Left = staging::Side::Left, Right = staging::Side::Right;
constexpr speech::Mood Low{0.95, 0.85, 1.06, 1.2, 0};

// ---- who feels what ----

const Mien Numb = Face({{Sad, 30}, {BrowsUp, 10}}), Hurt = Face({{Sad, 54}, {BrowsUp, 34}}),
           Afraid = Face({{BrowsUp, 62}, {Sad, 40}, {Jaw, 3}}), Tender = Face({{Sad, 26}, {BrowsUp, 24}, {Smile, 26}}),
           Bright = Face({{Smile, 46}, {BrowsUp, 16}, {Sad, 8}}), Earnest = Face({{Anger, 12}, {Sad, 16}}),
           Stricken = Face({{Sad, 56}, {BrowsUp, 40}, {Jaw, 2}}), Ready = Face({{Anger, 20}, {Smile, 18}});

constexpr Color Sunlight{1, 0.74f, 0.42f}, Sky{0.55f, 0.72f, 1};

// ---- the film ----
void Write(Screenplay& s) {
    Role& mara = s.Cast("mara", grave::Mara(), speech::Woman, At(-1.2f, -11.2f), 5);
    const Vec3 lands = At(3.2f, -4.9f);  // the sun stands behind him, and his shadow falls on the flowers
    // He is kept 300 above the landing place until the shadow shot fetches him down. He faces 285
    // and she later turns to 101, nearly the opposite, so they stand face to face.
    Role& vyrn = s.CastHero(lands + Up * 300.f, 285);
    // Turns a place in somebody's own body space into a Point that follows them: for a time t it
    // asks the body where it is then. It holds a plain pointer, so the body must live as long as
    // the Point is used.
    const auto on = [](const Role& who, Vec3 place) {
        return [body = who.Acts.get(), place](float t) { return body->BodyAt(t).ToWorld(place); };
    };
    const Point stone = Fixed(Stone), smoke = Fixed({-585, 72, -592}), palm = on(mara, {0.03f, 1.13f, 0.34f});
    const Hold watch = [=, body = mara.Acts.get()](float t) {
        const engine::Quat turn = body->BodyAt(t).Rotation;
        return Grip{palm(t), turn * Vec3(-0.7f, 0.1f, 0.7f), turn * Vec3(0.1f, 1, -0.3f), 0.28f};
    };
    // Measured on his chest, though it is her left hand that takes it later. It follows him and
    // not her, so she has to be near before she takes it.
    const Hold heart = [at = on(vyrn, {-0.04f, 1.37f, 0.17f}), body = vyrn.Acts.get()](float t) {
        const engine::Quat turn = body->BodyAt(t).Rotation;
        return Grip{at(t), turn * Vec3(0.15f, 1, 0.1f), turn * Vec3(0, 0, -1), 0.06f};
    };
    // Shared, because the function given to Always keeps copies of what it captures, and it must
    // still see the clicks added further down. The first entry lies 23 seconds before the film, so
    // the hand begins at 23 seconds, or 138 degrees.
    const auto runs = std::make_shared<std::vector<float>>(1, -23.f);  // since when, until when, since when…
    s.Always([=, second = grave::GiveWatch(mara)](float t) {
        float seconds = 0;
        // Even entries start the watch, odd ones stop it, and one still to come counts as 0.
        // Stopped at 10, it gives 38 - 5 = 33 seconds at t = 15 and 43 - 10 = 33 at t = 20. As
        // nothing is carried over between calls, the hand is also right after a jump in time.
        for (size_t i = 0; i < runs->size(); ++i) seconds += std::max(t - (*runs)[i], 0.f) * (i % 2 ? -1.f : 1.f);
        second->SetLocalRotation(engine::FromEuler(0, 6 * seconds, 0));
    });
    const auto click = [&] { runs->push_back(s.Now), s.Sound("film/watch-stops"); };
    // Hands back the sound, so that the first ticking can be silenced when she stops the watch.
    const auto tick = [&]() -> Heard& { return s.Sound("film/watch", 0.6f, 70, 0.1f); };

    // ---- pictures that come back ----
    const Shot hers = Close(mara).From(128).Frame(0.42f, 0.6f).Lit(20, 25, Sky, 0.8f),
               his = Close(vyrn).From(218).Frame(0.58f, 0.6f).Lit(262, 12, Sunlight, 1.7f).Lit(80, 25, Sunlight, 2),
               near = Close(mara).From(160).Frame(0.38f, 0.6f).Lit(60, 25, Sky, 0.8f),
               dial = Frame(palm, 0.26f).Lens(85).Above(0.8f).Frame(0.5f, 0.5f).Stop(4);

    // ---- she keeps her word ----
    s.Sound("air/park-day", 0.5f, 70, 1.5f, 2);
    s.Sound("film/alone");
    Heard& counting = tick();
    mara.Looks(stone).Feels(Numb).Holds(Right, watch, 0.01f);
    mara.Goes(At(0, -4.3f), 0, 0.9f);
    s.During<game::CapeControlTrack>(70, {.Main = 5, .AngleY = 30, .Turbulence = 1.2f});

    s.Cut("sunrise",
          Frame(Fixed(At(-0.5f, -3) + Up * 4.2f), 12.5f).Lens(24).From(198).Above(-3.1f).Pushes(0.08f).Stop(8));
    s.Wait(5.8f);

    s.Cut("the watch", Shot(dial).From(145).Above(0.7f).Pushes(0.08f));
    s.Wait(2.4f);

    s.Cut("she has counted", Close(mara).From(42).Frame(0.56f, 0.6f).Pushes(0.06f).Lit(330, 15, Sky, 1.1f));
    s.Wait(0.8f);
    mara.Looks(stone);
    s.Wait(0.5f);
    mara.Says("One minute, you said.", {}, Low);
    s.Wait(0.3f);

    s.Cut("he does not answer",
          Frame(Fixed(Stone), 2.5f).Lens(35).From(190).Above(-0.5f).Frame(0.5f, 0.56f).Pushes(0.05f).Stop(4));
    s.Wait(2);

    s.Cut("a year", Close(mara).From(38).Frame(0.56f, 0.6f).Pushes(0.12f).Lit(330, 15, Sky, 1.1f));
    mara.Feels(Hurt, 1.4f);
    s.Wait(0.4f);
    mara.Says("That was a year ago.", {}, Low);
    s.Wait(0.9f);
    mara.Looks(palm, 0.5f, 0.1f);
    s.Wait(0.5f);
    mara.Says("Today | I stop counting.", {[&] { mara.Leans(3); }}, Low);
    // The clock goes back half a second, so the cut to the watch comes that much before the time
    // reached with her line.
    s.Wait(-0.5f);

    s.Cut("she stops", Shot(dial).From(145).Above(0.7f).Pushes(0.05f));
    s.Wait(1.1f);
    // The hand and its ticking have to stop at the same moment. This click adds the second entry,
    // an odd one, so the count halts.
    click(), s.Silence(counting);
    s.Wait(1.9f);

    // ---- the turn ----
    s.Cut("a shadow",
          Frame(Fixed(Flowers), 1.15f).Lens(50).From(300).Above(0.05f).Frame(0.42f, 0.4f).Pull(1, Fixed(lands)));
    s.Wait(0.7f);
    s.Sound("hero/cape-down-1", 0.8f);
    // A move of 0.001 seconds is a jump, from 300 up to 2.5 above the ground. The 0.05 after it
    // lets the jump end before the real descent begins.
    vyrn.Plays(hero::Hover(), 0).Moves(lands + Up * 2.5f, 285, 0.001f);
    s.Wait(0.05f);
    vyrn.Moves(lands, 285, 0.8f);
    s.Wait(0.6f);
    // Begins 0.6 seconds into a descent of 0.8, so the clip has 0.2 seconds to run before he
    // reaches the ground.
    vyrn.Plays(hero::LandSoftly());
    s.Sound("hero/land-soft-1", 0.7f);
    s.Wait(0.9f);
    vyrn.Recovers();

    s.Cut("she knows", Close(mara).From(20).Frame(0.5f, 0.58f).Pushes(0.12f).Lit(95, 14, Sunlight, 1.1f));
    s.Wait(0.4f);
    mara.Glances(on(mara, {1.2f, 0.9f, 0.5f})).Feels(Afraid, 0.5f);
    s.Wait(1.1f);
    mara.Shuts(100, 0.5f);
    s.Wait(0.7f);
    vyrn.Looks(mara).Feels(Earnest);
    vyrn.Says("I'm late.");
    s.Wait(0.7f);

    s.Cut("he stands there", Over(mara, vyrn).Lens(35).Pushes(0.04f).Lit(262, 12, Sunlight, 1.2f).Stop(4));
    mara.Shuts(0, 0.3f).Looks(vyrn, 1, 0.7f).Goes(At(0.3f, -4.3f), 101);
    s.Wait(2.6f);

    s.Cut("she looks", Shot(hers).Pushes(0.08f));
    mara.Feels(Hurt, 1);
    s.Wait(1);
    mara.Says("A year.", {}, Low);
    s.Wait(0.4f);

    s.Cut("he did not know", Shot(his).Pushes(0.1f));
    s.Wait(0.5f);
    vyrn.Says("For me | it was one minute.", {[&] { mara.Feels(Afraid, 0.8f); }});
    s.Wait(0.3f);
    vyrn.Looks(stone, 0.35f, 0).Feels(Stricken, 0.9f);
    s.Wait(1);
    // About 0.63 from where he stands and at his height, which brings his chest within reach. Her
    // hand is sent there 2.1 seconds after she sets off.
    mara.Goes(lands + Vec3(-0.62f, 0, 0.12f), 101, 1.1f);
    s.Wait(0.9f);

    s.Cut("is he real", Frame(Fixed(lands + Vec3(-0.45f, 1.3f, 0)), 1.75f)
                            .Lens(50)
                            .From(190)
                            .Frame(0.5f, 0.55f)
                            .Stop(4)
                            .Lit(135, 20, Sunlight, 0.8f)
                            .Lit(250, 20, Sky, 0.6f));
    s.Wait(1.2f);
    mara.Holds(Left, heart, 0.8f).Looks(on(vyrn, {0, 1.37f, 0.2f}));
    vyrn.Looks(mara).Feels(Tender, 1.2f);
    s.Wait(1.1f);
    s.Cut("his heart", Frame(on(vyrn, {0, 1.36f, 0.17f}), 0.46f)
                           .Lens(85)
                           .From(205)
                           .Frame(0.55f, 0.5f)
                           .Pushes(0.06f)
                           .Lit(150, 30, Sunlight, 0.8f));
    s.Wait(1.3f);
    mara.Looks(vyrn).Feels(Tender, 0.8f);
    s.Cut("he is", Shot(near).Pushes(0.05f));
    s.Wait(1.3f);

    // ---- the city wants him too ----
    s.Shows("explosion", smoke(0), 9), s.Shows("fire", smoke(0), 8, 40);
    // Far things are seen before they are heard: the bang comes 0.2 seconds after the blast, he
    // looks at 0.4 and she at 0.55.
    s.Wait(0.2f);
    s.Sound("destruction/explosion-2", 0.45f);
    s.Wait(0.2f);
    vyrn.Looks(smoke, 1, 0.5f).Feels(Ready, 0.3f);
    s.Wait(0.15f);
    mara.Looks(smoke, 1, 0.4f);
    s.Wait(0.3f);
    s.Cut("smoke", Frame(Fixed(lands + Vec3(-0.3f, 1.3f, 0)), 2.1f)
                       .Lens(40)
                       .From(224)
                       .Above(0.15f)
                       .Frame(0.5f, 0.3f)
                       .Focus(smoke)
                       .Stop(8)
                       .Pushes(0.03f));
    s.Sound("life/siren-1", 0.8f);
    s.Wait(1.9f);
    s.Cut("go", Shot(near).Pushes(0.05f));
    mara.Looks(vyrn).Feels(Bright, 0.9f);
    s.Wait(0.8f);
    mara.Says("Go.");
    vyrn.Looks(mara).Feels(Bright, 0.8f);
    s.Wait(0.35f);
    s.Cut("his word", Over(mara, vyrn).Lens(75).Pushes(0.06f).Lit(262, 12, Sunlight, 1.7f));
    s.Wait(0.5f);
    vyrn.Says("One minute.");
    s.Wait(0.35f);
    s.Cut("she starts", Shot(dial).From(168));
    // Her hand lets go as he sets off, since the grip is tied to his chest and would reach after
    // him.
    mara.Lowers(Left, 0.3f).Looks(palm);
    vyrn.Looks(smoke).Goes(lands + Vec3(1.9f, 0, -1.2f), 48, 1.3f);
    s.Wait(0.35f);
    // The third entry is an even one, so the count goes on from where it stopped. A fresh ticking
    // goes with it, and nothing in the film silences this one.
    click(), tick();
    s.Wait(0.9f);

    // ---- and off he goes, into the hands of the player ----
    s.Cut("off", Frame(on(vyrn, {0, 1, 0}), 3.2f).Lens(24).From(215).Above(-0.6f).Frame(0.5f, 0.4f).Stop(8));
    vyrn.Plays(hero::Crouch());
    s.Wait(hero::CrouchLeaps);
    // The music begins Leaves before the take-off, and the clock then returns to where it was, so
    // that moment of the piece falls on the leap. The two waits must cancel out, or everything
    // after them would shift.
    s.Wait(-grave::Leaves), s.Sound("film/back"), s.Wait(grave::Leaves);
    s.Sound("hero/take-off");
    mara.Looks(vyrn).Starts(0.5f);
    vyrn.Plays(hero::TakeOff()).Moves(lands + Vec3(12, 24, -9), 48, 1.6f);
    s.Wait(0.7f);
    s.Cut("above it all",
          Frame(on(vyrn, {0, 1.1f, 0}), 5.8f).Lens(21).From(228).Above(0.5f).Frame(0.46f, 0.45f).Stop(8));
    s.Wait(0.4f);
    // Called 1.1 seconds into a flight of 1.6, so its 0.5 is over just as he reaches the end of
    // his path.
    vyrn.Plays(hero::Hover(), 0.5f);
    s.Wait(0.4f);
    s.Titles("Vantrel", 3);
    s.Wait(3.2f);
}

/// From his hover the player flies on, into the same morning.
engine::Ref<game::SequenceInstance> MakeOneMinute() {
    const engine::Ref<game::SequenceInstance> film = MakeSequence("one minute", Write);
    film->LetterboxStart = true;
    film->StartLightingPreset = engine::Resources::Load<game::TavroSkyStaticPreset>("skies/Sunrise");
    film->EndLighting = game::SequenceEndLighting::Time;
    // Read from the preset that lights the film, so the hour in which play goes on matches the
    // light of the pictures.
    film->EndTimeOfDay = film->StartLightingPreset->Hour;
    film->EndAnimationType = game::SequenceEndAnimation::Hover;
    film->usePlayerEndAnimationTransition = true;
    film->PlayerEndAnimationTransition = 1.5f;
    film->CameraEndTransition = 0.8f;
    return film;
}
const Sequence Added{"one minute", MakeOneMinute, "story"};

}  // namespace
}  // namespace content
