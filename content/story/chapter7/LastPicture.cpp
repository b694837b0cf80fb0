// Nobody waits any more.
#include "content/city/Spots.h"
#include "content/staging/Film.h"
#include "content/story/Films.h"
#include "content/story/cast/Cast.h"
#include "content/story/chapter1/roof/Blow.h"
#include "content/story/chapter7/LastMinute.h"

namespace content {
namespace {

using namespace staging;
using enum FaceShape;
constexpr float East = 90, West = 270;
constexpr Color Blue{0.6f, 0.74f, 1};
// Glad has the same values as in LastMinute.cpp, so her face doesn't jump when the film hands over
// to play.
const Mien Glad = Face({{Smile, 46}, {Cheeks, 24}, {BrowsUp, 10}}), Tastes = Face({{Smile, 30}, {Cheeks, 30}});

void Write(Screenplay& s) {
    const Vec3 roof = SpotCalled("on eye").Feet, city = roof + Vec3(-2000, 60, 0);
    // The same places to which ShowsLastPicture moves the waiting pair. Change them in the header,
    // or they jump when the film ends.
    Role& vyrn = s.CastHero(roof + HisPlace, West);
    Role& mira = cast::Mira(s, roof + HerPlace, West);
    Role& vyrny = cast::Vyrny(s, roof + TheChilds, West);
    s.Brings(cast::Helmet(s), cast::OnHead(vyrny));
    Thing& cone = s.Brings(cast::Cone(s), Carried(mira, {0.14f, 1.25f, 0.32f}));
    // On a later day nobody else has turned the sun, so the film does it itself.
    s.Always([](float) { TurnSunToBridge(1); });
    s.Sound("air/harbour", 0.5f, 60, 1, 2);
    Heard& watch = s.Sound("film/watch", 0.6f, 60, 0.5f, 0.05f);

    // ---- after a year ----
    s.Cut("her ice cream",
          Frame(mira.Acts->Eyes(), 0.95f).Lens(70).From(236).Frame(0.46f, 0.6f).Stop(4).Lit(290, 24, Blue, 1.5f));
    // Nearly no time, so the shot opens with her hand already at the cone.
    mira.Holds(staging::Side::Right, cast::GripOf(cone, mira, staging::Side::Right), 0.01f);
    mira.Looks(cone.Place({0, 0.15f, 0})).Feels(Glad, 0);
    vyrn.Looks(mira), vyrny.Looks(mira);
    s.Wait(1.3f);
    // Up and towards her face in 0.7 s. The wait of 0.8 s lets it get there before her eyes close.
    cone.Go(s.Now, 0.7f, Carried(mira, {0.02f, 1.335f, 0.235f}));
    mira.Looks(mira.At({0, 1.38f, 1}), 1, 0);
    s.Wait(0.8f);
    mira.Shuts(100, 0.3f).Feels(Tastes, 0.4f);
    s.Silence(watch, 0.05f);  // nobody needs it
    s.Wait(1.8f);

    // ---- three ----
    cone.Go(s.Now, 0.01f, Carried(mira, {0.14f, 1.22f, 0.32f}));
    mira.Shuts(0, 0.01f).Looks(Fixed(city)), vyrn.Looks(Fixed(city)), vyrny.Looks(Fixed(city));
    s.Sound(Make(blow::Vantrel()), 0.7f, 12, 0.3f, 3);
    s.Cut("three", Frame(Fixed(roof + Vec3(0, 1, 0.05f)), 5.4f)
                       .Lens(24)
                       .From(East + 4)
                       .Above(0.3f)
                       .Frame(0.5f, 0.27f)
                       .Stop(16)
                       .Pushes(-0.06f));
    s.Wait(2.2f);
    s.Titles("VANTREL", 5);
    s.Wait(1.4f);
    vyrny.Looks(vyrn);
    s.Wait(1);
    vyrn.Looks(vyrny);
    s.Wait(3.4f);
    // Framed like "one minute wide" in Morning.cpp, but facing the other way.
    s.Cut("he may go", Frame(vyrn.At({0, 1, 0}), 4.4f).Lens(24).From(East).Above(0.8f).Frame(0.5f, 0.42f).Stop(16));
    s.Wait(1.2f);
}
// ShowsLastPicture spawns the film by this same key.
const StoryFilm Added{films::LastPictureKey, Write, {.Sky = "Sunrise", .Leaves = game::SequenceEndAnimation::Idle}};

}  // namespace
}  // namespace content
