// Sunset. Somebody very tall wants to be picked up.
#include "content/hero/clips/HeroClips.h"
#include "content/staging/Fear.h"
#include "content/staging/Film.h"
#include "content/story/Films.h"
#include "content/story/chapter3/statue/Statue.h"

namespace content {
namespace {

using namespace staging;
using namespace statue;
using engine::Up;
using statue::Gull, statue::Wave;
using enum FaceShape;
constexpr staging::Side Left = staging::Side::Left, Right = staging::Side::Right;

const Mien Friendly = Face({{Smile, 30}, {BrowsUp, 12}}), Puzzled = Face({{BrowsUp, 46}, {Sad, 18}, {Jaw, 3}}),
           Struck = Face({{BrowsUp, 30}, {Sad, 40}});
constexpr Color Sky{0.6f, 0.72f, 1};
constexpr float SunStands = 106;  // degrees on the compass from which one looks into it

/// Out of the sea, one after the other, faster and faster.
void PutOnArmour(Screenplay& s, Giant& infant, Child& child) {
    // Over is the part of the body that this plate covers, Side the share of 70 metres from the
    // middle at which it starts, and After the wait before this plate, not behind it.
    struct Plate {
        const char *Name, *Over;
        float Side, After;
    };
    // The waits sum to 1.6 seconds. A Side of 1 starts a plate 70 metres to one side of Fights,
    // while -0.3 starts the back plate 21 metres to the other.
    constexpr Plate plates[] = {{"plate forearm left", "forearm left", 1, 0.5f},
                                {"plate forearm right", "forearm right", -1, 0.35f},
                                {"plate arm left", "arm left", 1, 0.25f},
                                {"plate arm right", "arm right", -1, 0.2f},
                                {"plate back", "chest", -0.3f, 0.3f}};
    for (const Plate& plate : plates) {
        s.Wait(plate.After);
        infant.Closes(plate.Name, Fights + Vec3(70 * plate.Side, -20, -30), 1.4f, 1).Adds(Shudders());
        child.Sheds(plate.Over);
        s.Sound("foe/part-off-1", 0.8f);
    }
}

void Write(Screenplay& s) {
    const Vec3 between = Vec3(0, 60, -1612), leans = Kneels - Vec3(0, 0, 14);
    Role& vyrn = s.CastHero(between + Vec3(-260, 420, 150), North);
    Giant& infant = Giant::Enters(s, foes::InfantBody(), Kneels, South);
    Child child(s, infant);
    Fear fear(s);
    const Point face = infant.Eyes(), his = vyrn.Acts->Eyes();
    const auto on = [&](Vec3 place) {
        // The place is given in his own space and worked out again for the time asked, so a shot
        // or a glance built with it goes along when he moves.
        return [body = vyrn.Acts.get(), place](float t) { return body->BodyAt(t).ToWorld(place); };
    };
    const engine::Ref<engine::SceneObject> wave = PutWave(s.Stage()), gull = PutGull(s.Stage());
    // A thousand seconds stand for not yet: until the fall is written below, since lies far below
    // zero and neither wave nor gull has begun. It is shared because the function copies the
    // pointer now and finds the true time through it later.
    const auto plops = std::make_shared<float>(1000.f);  // when it sits down in the sea
    s.Always([=](float t) {
        const float since = fear(t) - *plops;
        Raise(*wave, since / Rises);
        Dive(*gull, since - Rises);
    });

    // ---- up ----
    Heard& sea = s.Sound("air/harbour", 0.5f, 40, 1, 2);
    Heard& hums = s.Sound(Make(MusicOfTheKey()), 0.8f);
    infant.Does(Begs(), 0).Looks(Fixed(HerFace), 0.01f);
    WantsUp(infant, 0.9f, 1);
    s.Cut("she lifts the sun",
          Frame(Fixed(HerSun), 215).Lens(100).From(SunStands).Above(-121).Frame(0.34f, 0.76f).Stop(16).Pushes(0.05f));
    s.Wait(1.5f);
    s.Sound("life/gull-2", 0.6f);
    s.Wait(2.4f);

    // A new start for the beat: the hands rest for a quarter of a second and then reach twice, now
    // straight up instead of ahead.
    WantsUp(infant, s.Now + 0.25f, 0);
    s.Cut("up", Frame(face, 100).Lens(28).From(150).Above(30).Frame(0.5f, 0.56f).Stop(16).Pushes(0.06f));
    s.Wait(0.9f);
    child.Blinks();
    s.Wait(0.5f);
    infant.Looks(Fixed(HerFace), 0.8f, 14);
    s.Wait(1.2f);
    s.Cut("she does not bend down", Frame(Fixed(HerFace), 85).Lens(30).From(38).Above(-50).Frame(0.5f, 0.55f).Stop(16));
    s.Wait(1.4f);

    // ---- it pulls ----
    const auto hem = [](float side) {
        return [side](float t) {
            // Both hands rise and sink together by 1.2 about a height of 10, so between 8.8 and
            // 11.2 above the point at the hem, once in about 1.26 seconds.
            return Grip{HerHem + Vec3(side * 9, 10 + 1.2f * std::sin(t * 5), 2), {0, 0.35f, -1}, {0, -1, -0.3f}};
        };
    };
    infant.Does(Leans(), 0.7f)
        .Moves(leans, South, 0.7f)
        .Holds(Left, hem(1), 0.6f)
        .Holds(Right, hem(-1), 0.7f)
        .Looks(Fixed(HerHem + Up * 40.f), 0.6f);
    s.Cut("it pulls",
          Frame(Fixed(HerHem + Up * 14.f), 90).Lens(30).From(76).Above(4).Frame(0.36f, 0.45f).Stop(16).Shaky(0.6f));
    s.Wait(0.7f);
    s.Sound("destruction/groan-1"), s.Shakes("step of a giant");
    for (const Vec3 place : {Vec3(-10, 34, -1630), Vec3(8, 44, -1633), Vec3(12, 28, -1628)})
        s.Shows("trickle", place, 5, 3);
    s.Wait(1.1f);

    // ---- somebody small ----
    s.Sound("hero/sonic-boom"), s.Silence(hums, 0.05f);
    infant.Lowers(Left, 0.35f).Lowers(Right, 0.35f).Does(Begs(), 0.5f).Moves(Kneels + Vec3(0, 0, 3), South, 0.5f);
    // He comes from about 516 metres off in 0.45 seconds, more than three times as fast as sound.
    // The hover starts after 0.42, just before he arrives.
    vyrn.Plays(hero::Fly(), 0).Moves(between, North, 0.45f);
    s.Wait(0.2f);
    s.Cut("a speck", Frame(Fixed(between + Vec3(0, 3, 6)), 46).Lens(35).From(78).Above(-4).Frame(0.5f, 0.5f).Stop(16));
    s.Wait(0.22f);
    vyrn.Plays(hero::Hover(), 0.3f);
    s.Shows("wind blast", between, 3, 2), s.Shakes("sonic boom");
    infant.Looks(Fixed(HerFace), 0.5f);
    s.Wait(0.9f);

    // Kept because it is cut to twice, here and when it sees him: the two pictures have to match.
    // Cut gets a copy both times.
    const Shot both = Frame(on({0, 1.2f, 0}), 17).Lens(21).From(177).Above(-1.2f).Frame(0.5f, 0.22f).Stop(16);
    s.Cut("hey", Shot(both));
    s.Wait(0.2f);
    vyrn.Says("skelly-start/hey", "Hey.");
    infant.Looks(his, 0.7f, -6);
    s.Wait(0.45f);
    child.Blinks();
    s.Wait(0.45f);

    vyrn.Recovers(0.01f).Looks(face).Feels(Friendly);
    s.Cut("she is busy", Frame(his, 0.85f).Lens(60).From(335).Frame(0.44f, 0.6f).Stop(4).Lit(30, 25, Sky, 1.6f));
    s.Wait(0.15f);
    vyrn.Says("skelly-start/busy", "She's busy.");
    // Turns the clock back: his look to her begins 0.55 seconds before this point, and the wait of
    // 0.75 that follows ends 0.2 beyond it.
    s.Wait(-0.55f);
    vyrn.Looks(Fixed(HerFace), 0.8f, 0.3f);
    s.Wait(0.75f);
    s.Cut("so she is", Frame(Fixed(HerSun - Up * 14.f), 74).Lens(40).From(40).Above(-52).Frame(0.5f, 0.56f).Stop(16));
    s.Wait(0.35f);
    s.Sound("life/gull-3", 0.7f);
    s.Wait(0.75f);

    // ---- it is afraid ----
    vyrn.Plays(hero::Hover(), 0);
    s.Again();
    // It turned to him at the first greeting. Its gaze goes back to her at once, so that the same
    // shot can show it finding him 0.45 seconds later.
    infant.Looks(Fixed(HerFace), 0.01f);
    s.Cut("it sees him", Shot(both));
    s.Wait(0.45f);  // it has had to see for itself
    infant.Looks(his, 0.4f, -6);
    s.Wait(0.3f);
    child.Opens(1.25f, 0.2f);
    s.Wait(0.45f);
    infant.Holds(Left, OverEye(infant, Left), 0.45f).Holds(Right, OverEye(infant, Right), 0.4f).Does(Bows(), 0.7f);
    child.Opens(0, 0.35f);
    s.Wait(0.7f);
    s.Cut("it falls back", Frame(Fixed({20, 40, -1545}), 150).Lens(30).From(100).Above(-28).Frame(0.5f, 0.5f).Stop(16));
    infant.Does(Plops(), 0.1f).Moves(Fights, South, 0.85f).LooksAhead(0.4f);
    s.Wait(0.75f);
    *plops = s.Now;
    Heard &splash = s.Sound("hero/splash-1"), &rumble = s.Sound("destruction/collapse-start", 0.7f);
    for (const Vec3 place : {Vec3(36, 14, 6), Vec3(-36, 14, 6), Vec3(0, 14, 44)})
        fear.Shows("big splash", Fights + place, 3.5f);
    s.Shakes("explosion");
    // Just as long as the wave takes to rise. With fear(t) in step with t up to here, since now
    // equals Rises: Raise has reached 1 and Dive stands at 0 when the fear begins. Another wait
    // would catch the wave half risen or the gull already under way.
    s.Wait(Rises);
    fear.Begins();
    infant.Adds(Hiccups());
    for (Heard* falls : {&sea, &splash, &rumble}) s.Silence(*falls, 0.05f);
    s.Sound("film/great-hiccup", 0.75f);
    s.Sound("film/stillness", 0.5f, 8, 0.5f, 2);
    s.Wait(0.5f);

    s.Cut(
        "a wave stands",
        Frame(Fixed(Gull), 6.4f).Lens(24).From(SunStands + 12).Above(-3.7f).Frame(0.6f, 0.74f).Stop(11).Pushes(0.04f));
    s.Wait(2);

    // ---- one minute ----
    vyrn.Looks(face).Feels(Puzzled).Moves(Hovers, North, 0.8f);
    s.Cut("it hides", Frame(on({0, 1, 0}), 11).Lens(28).From(152).Above(0.5f).Frame(0.2f, 0.56f).Stop(16).Pushes(0.1f));
    s.Wait(0.5f);
    // Just the right hand goes down. The left stays over its eye until both words are spoken, and
    // is lowered after the next cut.
    infant.Does(Peeks(), 0.8f).Lowers(Right, 1);
    s.Wait(0.3f);
    child.Opens(1.1f);
    s.Wait(0.2f);
    PutOnArmour(s, infant, child);
    s.Wait(0.1f);
    infant.Says("skelly-start/one", "One.", speech::Boy, 1.5f);
    s.Wait(0.25f);
    infant.Closes("plate mask", Fights + Vec3(-30, -30, -70), 1.3f, 0.9f).Adds(Shudders());
    // This takes the eyes away along with the face, so a blink or an opening written after it
    // would not be seen.
    child.Sheds("head");
    s.Sound("destruction/wall-1"), s.Shakes("step of a giant");
    s.Wait(0.3f);
    infant.Says("skelly-start/minute", "Minute.", speech::Boy, 1.5f);
    s.Wait(0.2f);

    vyrn.Recovers(0.01f);
    s.Cut("his words",
          Frame(his, 0.42f).Lens(85).From(350).Frame(0.46f, 0.58f).Stop(2.8f).Pushes(0.08f).Lit(30, 25, Sky, 1.6f));
    infant.Lowers(Left, 0.4f).Does(nullptr, 0.8f);
    vyrn.Feels(Struck, 0.8f);
    s.Wait(0.5f);
    vyrn.Glances(on({0.5f, 1.1f, 1.6f}));
    s.Wait(0.6f);
    vyrn.Looks(face);
    s.Wait(0.7f);
    vyrn.Plays(hero::Hover(), 0);
    s.Cut("before its eyes", Frame(on({0, 1.55f, 0}), 4).Lens(24).From(180).Above(0.5f).Frame(0.5f, 0.5f).Stop(16));
    s.Wait(0.9f);
    infant.GoesOn();
}

// Nothing here calls Write; constructing this object hands it over together with the key under
// which the film is asked for.
const StoryFilm Added{films::SkellyStartKey, Write, {.Sky = "Sunset"}};

}  // namespace
}  // namespace content
