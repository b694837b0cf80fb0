// For who comes back later: what she sees.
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
const Mien Lost = Face({{Sad, 70}, {BrowsUp, 56}, {Jaw, 10}});

void Write(Screenplay& s) {
    Role& vyrn = s.CastHero(High, West);
    constexpr float There = 348;  // on the compass, between two lashes of the eye
    // From where she stands both places lie on one bearing: -5 by 23 and -18 by 84 each come to
    // about 348 degrees, which is There. So he shrinks along her line of sight instead of drifting
    // across it.
    const Vec3 stands = Hers - Vec3(2, 0, 0), lies = stands + Vec3(-2.6f, 0.168f, -1.2f),
               near = stands + Vec3(-5, 14, 23), far = stands + Vec3(-18, 58, 84);  // first it is somebody
    Role& mira = cast::Mira(s, stands, There);
    s.Brings(cast::Cone(s, true), [=](float) { return Pose{lies, engine::FromEuler(177, 30, 12)}; });
    Puddle(s)->SetPose({lies - Up * 0.163f});
    Crust stone(s, vyrn, Touched);
    stone.Wears(cast::StiffCape(s));
    s.Now = -0.1f;  // he has long been of stone
    stone.Grows(0.001f);
    s.Now = 0;
    // A point is asked for its place at a given time, so this one follows him through the moves
    // below.
    const Point dot = vyrn.At({0, 1, 0});
    s.During<game::CapeControlTrack>(7, {.Main = 0, .HideCape = true});
    s.Sound(Make(WindAbove()), 0.4f, 6.4f, 1, 0.3f);
    // A jump, not a flight: it takes a thousandth of a second, and the wait of a hundredth keeps
    // it out of the first shot.
    vyrn.Moves(near, There, 0.001f);
    mira.Looks(dot, 1, 0.2f).Feels(Lost, 0);
    s.Wait(0.01f);
    vyrn.Plays(Turns(0, 70), 0);
    s.Cut("a puddle", Frame(Fixed(lies - Up * 0.05f), 0.8f)
                          .Lens(60)
                          .From(245)
                          .Above(0.14f)
                          .Frame(0.34f, 0.34f)
                          .Stop(4)
                          .Pull(2.1f, mira.Acts->Eyes()));
    s.Wait(2.8f);
    vyrn.Moves(far, There, 2);
    s.Cut("a dot", Frame(mira.Acts->Eyes(), 1.5f)
                       .Lens(35)
                       .From(There + 176)
                       .Above(-0.75f)
                       .Frame(0.40f, 0.34f)
                       .Focus(dot)
                       .Stop(16)
                       .Pushes(0.05f));
    s.Wait(2);
    vyrn.Moves(High, There, 1.6f);
    s.Cut("after it",
          Frame(dot, 140).Lens(24).From(There + 180).Above(-78).Rises(75).Frame(0.5f, 0.5f).Stop(16).Pushes(0.96f));
    s.Wait(1.6f);
    // The cape is looked up once, while the film is written; a hero without one passes the check.
    s.Always([cape = vyrn.Acts->Is().Cape](float) {
        if (cape) cape->Object()->SetActive(false);
    });
}

const StoryFilm Added{films::IntroductionKey, Write, {.Sky = "Sunrise", .Next = films::VyrnBlasted}};

}  // namespace
}  // namespace content
