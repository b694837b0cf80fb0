// At the harbour, when the lamps go on. He has brought two; she needs three.
#include "content/chases/Chases.h"
#include "content/effects/StandingWave.h"
#include "content/hero/clips/HeroClips.h"
#include "content/modelling/Model.h"
#include "content/staging/Fear.h"
#include "content/staging/Film.h"
#include "content/story/Films.h"
#include "content/story/cast/Boat.h"
#include "content/story/cast/Cast.h"
#include "content/story/chapter5/quay/Junk.h"

namespace content {
namespace {

using namespace staging;
using engine::Ref, engine::SceneObject, engine::Up;
using enum FaceShape;
using enum engine::SideControl;

constexpr staging::Side Left = staging::Side::Left, Right = staging::Side::Right;
constexpr Color Glow{1, 0.62f, 0.42f}, Sky{0.6f, 0.72f, 1}, Lamps{1, 0.86f, 0.62f};
constexpr speech::Mood Low{0.93, 0.85, 1.06, 1.2, 0}, Please{0.98, 0.9, 1.12, 1.5, 0};

const Mien Works = Face({{Anger, 12}, {BrowsUp, 6}}), Proud = Face({{Smile, 42}, {BrowsUp, 22}}),
           Counts = Face({{BrowsUp, 46}, {Jaw, 3}}), Hurt = Face({{Sad, 48}, {BrowsUp, 26}}),
           Begs = Face({{Sad, 56}, {BrowsUp, 40}}), Struck = Face({{BrowsUp, 40}, {Sad, 34}, {Jaw, 4}}),
           Winces = Face({{Blink, 70}, {Sad, 30}, {BrowsUp, 10}});

constexpr Vec3 Bollard{438, 0.12f, -1268}, Hers{439.1f, 0.12f, -1267.3f}, Lands{446, 0.12f, -1266.6f},
    Edge{439.5f, 0.12f, -1268.6f};
// Degrees of compass: 268 looks along falling x, 88 is half a turn away. He lands at x 446 and she
// stands at 439.1, so West turns him to her and East turns her to him.
constexpr float West = 268, East = 88, ToSea = 200;

/// What is left of it lies on the bollard: two ice creams stand in it as in a vase.
Ref<SceneObject> Coil(Screenplay& s) {
    using namespace modelling;
    constexpr Ink Hemp{0xC9B48A};
    Model coil;
    // Turns lie 0.020 apart and the rope is 0.024 thick, so they sink into each other and leave no
    // gap. The top one keeps an opening with a radius of 0.058, in which SideBySide() stands the
    // cones.
    for (const float turn : {0.f, 1.f, 2.f})  // each lies a little askew on the one below
        coil += Hoop({0.006f * turn, 0.012f + 0.020f * turn, -0.005f * turn},
                     engine::Normalised(Vec3(0.09f * turn, 1, 0.05f)), 0.086f - 0.008f * turn, 0.012f, 24, Hemp)
                    .Smooth(60);
    return cast::Put("coil", coil, s.Stage());
}

/// A loop round the bollard, and what goes down to the boat.
Ref<SceneObject> Rope(Screenplay& s) {
    using namespace modelling;
    constexpr Ink Hemp{0xC9B48A};
    Model rope;
    rope +=
        Hoop({0, 0, 0}, Up, 0.74f, 0.028f, 26, Hemp) +
        Tube({{0.1f, 0, -0.72f}, {0.2f, -0.3f, -1.2f}, {0.3f, -0.7f, -1.9f}, {0.4f, -2.2f, -2.3f}}, {0.028f}, 8, Hemp)
            .Smooth(60);
    return cast::Put("rope", rope, s.Stage());
}

constexpr Vec3 StepsTo = Lands + Vec3(-0.75f, 0, 0);

Shot OnHer(const Role& mira) {
    return Frame(mira.Acts->Eyes(), 0.62f)
        .Lens(85)
        .From(264)
        .Frame(0.42f, 0.58f)
        .Stop(2.8f)
        .Lit(215, 18, Glow, 1.5f)
        .Lit(40, 30, Sky, 1.2f);
}

Shot WithBothHands(const Role& vyrn) {
    return Frame(vyrn.At({0, 1.52f, 0}), 1.25f)
        .Lens(70)
        .From(245)
        .Frame(0.5f, 0.52f)
        .Stop(4)
        .Lit(290, 18, Glow, 1.4f)
        .Lit(140, 30, Sky, 0.9f);
}

Shot FromWhereHeStands() {
    return Frame(Fixed(Hers + Vec3(0, 2.1f, 0)), 5.2f).Lens(28).From(84).Above(-0.7f).Frame(0.46f, 0.44f).Stop(11);
}

void SheCastsOff(Screenplay& s, Role& vyrn, Role& mira, Thing& rope) {
    // Asks the rope for its pose at each moment, so her hand goes along when the rope is lifted
    // further down. The point lies 0.72 from the middle, within the thickness of the 0.74 loop
    // that Rope() makes. The rope is captured by reference and has to outlive the hold.
    const Hold onRope = [&rope](float t) {
        return Grip{rope.PoseAt(t).ToWorld({0.52f, 0.02f, 0.50f}), {-0.6f, 0, -0.8f}, {0, -1, 0}, 0.8f};
    };
    const Hold round = [body = mira.Acts.get()](float t) {  // whoever is under her coat
        const Pose at = body->BodyAt(t);
        return Grip{at.ToWorld({0.05f, 1.05f, 0.37f}), at.Rotation * Vec3(1, 0.1f, 0.1f), at.Rotation * Vec3(0, 0, -1),
                    0.2f};
    };
    mira.Holds(Right, onRope, 0.01f).Holds(Left, round, 0.01f).Looks(rope.Place()).Leans(22, 0.01f).Feels(Works, 0);
    s.Cut("beneath the giraffes",
          Frame(Fixed(Hers + Up * 1.f), 13).Lens(24).From(86).Above(-0.5f).Frame(0.40f, 0.19f).Pushes(0.05f).Stop(11));
    s.Wait(3);
    // Write() has put him nine metres above Lands; this brings him down in 1.7 seconds. The only
    // wait before Recovers() is 1.6, so he begins to come out of it a tenth of a second before he
    // arrives.
    vyrn.Plays(hero::Hover(), 0).Moves(Lands, West, 1.7f);
    s.Cut("only his boots", Frame(Fixed(Hers + Up * 0.95f), 2.2f)
                                .Lens(50)
                                .From(290)
                                .Above(-0.2f)
                                .Frame(0.60f, 0.47f)
                                .Stop(4)
                                .Lit(245, 15, Glow, 1.3f)
                                .Lit(60, 30, Sky, 0.8f));
    rope.Go(s.Now + 0.2f, 0.9f, Lies(Bollard + Vec3(0.1f, 1.05f, 0.1f), {12, 0, 8}));
    mira.Leans(6, 1.2f);
    s.Wait(1.6f);
    vyrn.Recovers(0.3f).Looks(mira).Feels(Proud, 0);
    s.Sound("hero/cape-down-1", 0.25f);
    s.Wait(1);
    vyrn.Says("mira-start/mira", "Mira.");
    // This point lies at a lower x than hers, while he stands at a higher one: she hears him and
    // doesn't turn to him. That comes with her Goes() in HeTakesAStep().
    mira.Leans(0, 0.25f).Tenses(0.8f, 0.2f).Looks(Fixed(Hers + Vec3(-3, 1.55f, -2)));
    s.Wait(0.9f);
}

void OneTooFew(Screenplay& s, Role& vyrn, Role& mira, const Thing& first, const Thing& second) {
    s.Cut("how many", OnHer(mira).Pushes(0.05f));
    mira.Feels(Hurt, 1);
    s.Wait(0.8f);
    mira.Says("mira-start/how-many", "How many did you buy?", {}, Low);
    s.Wait(0.2f);
    s.Cut("two", WithBothHands(vyrn));
    s.Wait(0.3f);
    vyrn.Says("mira-start/two", "Two.");
    s.Wait(0.5f);
    s.Cut("too few", OnHer(mira));
    mira.Looks(Fixed(Hers + Vec3(-0.3f, 1.0f, -0.4f)), 0.8f, 0);
    s.Wait(0.7f);
    mira.Says("mira-start/too-few", "One too few.", {}, Low);
    s.Wait(0.6f);
    s.Cut("he counts", WithBothHands(vyrn));
    vyrn.Feels(Counts, 0.4f).Looks(first.Place({0, 0.12f, 0}));
    s.Wait(0.6f);
    vyrn.Looks(second.Place({0, 0.12f, 0}));
    s.Wait(0.6f);
    vyrn.Looks(mira);
    s.Wait(0.4f);
}

/// What lies about has been listening.
void HeTakesAStep(Screenplay& s, Fear& fear, Heard& sea, quay::Junk& junk, Moves<float>& rises, Role& vyrn,
                  Role& mira) {
    s.Cut("a step", FromWhereHeStands().Lit(20, 30, Sky, 1));
    s.Wait(0.3f);
    // The step takes 0.9 seconds and the fear begins 0.5 into it, so everything rises while he is
    // still on the way.
    vyrn.Goes(StepsTo, West, 0.9f);
    s.Wait(0.5f);
    fear.Begins();
    s.Sound("film/hiccup"), s.Silence(sea, 0.05f);
    s.Sound("film/stillness", 0.5f, 20, 0.3f, 0.1f);
    rises.Add(s.Now, 0.9f, 1);
    junk.Rises();
    mira.Goes(Hers, East, 1);
    // Long enough for Junk::Rises(): with Chance between 0 and 1, a piece starts up to 0.15 late
    // and takes up to 1.0, so all of them hang after 1.15 seconds, before Gathers() calls them.
    s.Wait(1.3f);
    junk.Gathers();
    // This is the spot on which Write() stands the junk, Hers + (-3.7, 0, 0.7), raised by 5.2,
    // close to the head at 5.12. Whoever moves the junk has to move this as well.
    vyrn.Feels(Struck, 0.3f).Looks(Fixed(Hers + Vec3(-3.7f, 5.2f, 0.7f)));
    s.Wait(1.3f);
}

/// He has never heard that word from her.
void NotOneStep(Screenplay& s, Role& vyrn, Role& mira) {
    s.Cut("they have shoulders", Frame(Fixed(Hers + Up * 1.75f), 3.1f)
                                     .Lens(32)
                                     .From(85)
                                     .Above(-0.9f)
                                     .Frame(0.42f, 0.35f)
                                     .Pushes(0.05f)
                                     .Stop(11)
                                     .Lit(150, 20, Lamps, 1.1f));
    const Hold halts = [body = mira.Acts.get()](float t) {
        const Pose at = body->BodyAt(t);
        return Grip{at.ToWorld({0.20f, 1.34f, 0.50f}), at.Rotation * Vec3(0, 1, 0.1f), at.Rotation * Vec3(0, 0, 1),
                    0.05f};
    };
    mira.Looks(vyrn).Holds(Right, halts, 0.5f).Feels(Begs, 0.5f);
    s.Wait(1.2f);
    mira.Says("mira-start/not-one-step", "Not one step. | Please.", {}, Please);
    s.Wait(0.5f);
    s.Cut("that word", Frame(vyrn.Acts->Eyes(), 0.6f)
                           .Lens(85)
                           .From(250)
                           .Frame(0.5f, 0.58f)
                           .Stop(2.8f)
                           .Lit(290, 18, Glow, 1.4f)
                           .Lit(140, 30, Sky, 0.9f));
    vyrn.Looks(mira);
    s.Wait(1.4f);
    // Fixed to the quay at StepsTo and not to him, so that the foot is seen to leave its place
    // when he slides the 0.75 back to Lands.
    s.Cut("his foot", Frame(Fixed(StepsTo + Vec3(0.3f, 0.28f, 0)), 0.95f)
                          .Lens(60)
                          .From(190)
                          .Above(0.05f)
                          .Frame(0.5f, 0.46f)
                          .Stop(4)
                          .Lit(250, 20, Glow, 1.4f));
    s.Wait(0.4f);
    vyrn.Slides(Lands, West, 1);
    s.Wait(1);
}

void LikeAKitchen(Screenplay& s, Fear& fear, quay::Junk& junk, Role& vyrn) {
    s.Cut("like a kitchen", FromWhereHeStands().Lit(20, 30, Sky, 1));
    s.Wait(0.25f);
    // Closes what fear.Begins() opened in HeTakesAStep(). Drops() waits 0.3 seconds itself before
    // it makes its noise, so he starts at the clatter and not at the end of the fear.
    fear.Ends();
    junk.Drops();
    vyrn.Starts(1).Feels(Winces, 0.1f);
    s.Wait(1.7f);
}

void SheGoes(Screenplay& s, const Ref<SceneObject>& boat, Role& vyrn, Role& mira) {
    const Pose away = WhereMiraStarts();
    const Vec3 wheel = cast::AtWheel(), moored{446.5f, -3, -1275.5f};
    Thing& hull = s.Brings(boat, Lies(moored, {0, 232, 0}));
    mira.Moves((Pose{moored, engine::FromEuler(0, 232, 0)}).ToWorld(wheel), 232, 0.001f).Looks(Fixed(away.Position));
    s.Wait(0.01f);
    // From here on she carries the hull, shifted by -wheel, so that its wheel is where she stands,
    // and moving her moves the boat. She has to be at the wheel first, hence the move in 0.001
    // seconds and the wait of 0.01: hooked on while she was on the quay, the hull would jump
    // there.
    hull.Go(s.Now, 0, Carried(mira, -wheel));
    const Hold steers = [body = mira.Acts.get()](float t) {
        const Pose at = body->BodyAt(t);
        return Grip{at.ToWorld({0.16f, 1.08f, 0.44f}), at.Rotation * Vec3(-0.4f, 0.2f, 1),
                    at.Rotation * Vec3(-1, -0.4f, 0), 0.8f};
    };
    mira.Holds(Right, steers, 0.01f).Feels(Hurt, 0);
    // The goal is a pose for the boat, turned here into the place of whoever stands at its wheel.
    // The waits from her Moves() to the end of SideBySide() add up to 7.82 seconds, so her 7.6 are
    // over by then; shorter scenes need a shorter trip.
    const Vec3 ends = away.ToWorld(wheel);
    const float facing = engine::ToEuler(away.Rotation).y;
    mira.Moves(ends, facing, 7.6f);
    s.Sound("traffic/boat-loop", 0.5f, 12, 0.4f, 1.5f);
    s.Cut("in the boat", Frame(mira.At({0.1f, 1.0f, 0.2f}), 2.9f)
                             .Lens(50)
                             .From(2)
                             .Above(1.9f)
                             .Frame(0.45f, 0.5f)
                             .Stop(5.6f)
                             .Lit(250, 15, Glow, 1.5f)
                             .Lit(90, 30, Sky, 1));
    vyrn.Moves(Edge, ToSea, 0.001f).Feels(Struck, 0);
    s.Wait(0.8f);
    mira.Looks(vyrn, 1, 0.3f);
    s.Wait(1.1f);
}

void OnHisBoots(Screenplay& s, Moves<float>& rises, Role& vyrn, const Role& mira) {
    vyrn.Looks(mira);
    s.Cut("on his boots", Frame(vyrn.At({0, 0.95f, 0}), 2.6f)
                              .Lens(40)
                              .From(62)
                              .Above(-0.2f)
                              .Frame(0.60f, 0.46f)
                              .Stop(5.6f)
                              .Lit(250, 20, Glow, 1.4f)
                              .Lit(60, 30, Sky, 0.8f));
    s.Wait(0.35f);
    // Brings down the wave that HeTakesAStep() raised. It takes 0.4 seconds, and the splash comes
    // when half of them are over.
    rises.Add(s.Now, 0.4f, 0);
    s.Wait(0.2f);
    s.Sound("hero/splash-1", 0.8f);
    s.Shows("splash", Edge + Vec3(-3.5f, -2.6f, -4.5f), 1, 3);
    vyrn.Starts(0.7f);
    s.Wait(1.4f);
}

/// Both of hers. Somebody might come back for them.
void SideBySide(Screenplay& s, Role& vyrn, const Role& mira, Thing& first, Thing& second) {
    // The unit vector near points from the bollard to Edge, about (0.93, 0, -0.37). The coil lies
    // 0.52 along it, and he is put at 0.99, looking back. His 292 is the compass of -near, worked
    // out by hand, so it has to change when Bollard or Edge does.
    const Vec3 near = engine::Normalised(Edge - Bollard), top = Bollard + Up * 0.89f + near * 0.52f;
    const Ref<SceneObject> coil = Coil(s);
    coil->SetPosition(top);
    // With side at -1 or 1 the cones stand 0.048 apart, and each leans 15 degrees to its own side,
    // so they spread.
    const auto stands = [&](float side) { return Lies(top + Vec3(side * 0.024f, 0.004f, 0), {0, 0, side * -15}); };
    vyrn.Moves(Bollard + near * 0.99f, 292, 0.001f);
    s.Wait(0.01f);
    s.Cut("side by side", Frame(Fixed(top + Up * 0.12f), 0.62f)
                              .Lens(60)
                              .From(14)
                              .Above(0.10f)
                              .Frame(0.56f, 0.44f)
                              .Stop(4)
                              .Lit(300, 25, Glow, 1.4f)
                              .Lit(80, 25, Sky, 1));
    // The first stands already when the picture opens. The second starts 0.2 above the coil and
    // goes down between 0.25 and 1.05 seconds; his left hand is lowered at 1.25, after it has
    // arrived.
    first.Go(s.Now, 0, stands(-1));
    vyrn.Looks(second.Place({0, 0.1f, 0}), 1, 0.3f).Lowers(Right, 0.5f);
    second.Go(s.Now, 0, Lies(top + Vec3(0.12f, 0.2f, 0.05f)));
    s.Wait(0.25f);
    second.Go(s.Now, 0.8f, stands(1));
    s.Wait(1);
    vyrn.Lowers(Left, 0.7f);
    s.Wait(1.1f);
    vyrn.Moves(Edge, ToSea, 0.001f);
    s.Wait(0.01f);
    s.Cut("at the edge",
          Frame(vyrn.At({0, 1.3f, 0}), 4).Lens(24).From(ToSea + 180).Above(0.3f).Frame(0.5f, 0.45f).Stop(11));
    vyrn.Looks(mira);
    s.Wait(1.6f);
    s.Leaves(coil);
    // The pose is worked out now and kept by value beside the object, so the callback needs
    // neither the Thing nor the screenplay when it runs. Both cones have come to rest by this
    // time, so it is their final place.
    for (const Thing* cone : {&first, &second}) {
        s.Leaves(
            [cone = cone->Object(), at = cone->PoseAt(s.Now)] { cone->SetPose(at); });  // also when he was in a hurry
        s.Leaves(cone->Object());
    }
}

// People and things come first, then the scenes in the order in which they are seen. Each scene
// writes on from s.Now and relies on where the one before has left everybody, so they can't change
// places freely. What is set between two scenes with a duration of 0 falls on the cut that opens
// the next.
void Write(Screenplay& s) {
    Role& vyrn = s.CastHero(Lands + Up * 9.f, West);
    Role& mira = cast::Mira(s, Hers, 236);
    const cast::Lap lap(mira.Acts->Is());
    quay::Junk junk(s, Hers + Vec3(-3.7f, 0, 0.7f), East);
    Fear fear(s);

    const Ref<SceneObject> wave = PutStandingWave(s.Stage()), boat = cast::Speedboat(s.Stage());
    // Shared, because the callback still reads the curve after Write() has returned, while the
    // scenes add to the same curve as they are written. It starts at 0 and stays there until
    // HeTakesAStep().
    const auto rises = std::make_shared<Moves<float>>(0.f);
    s.Always([=](float t) { RaiseStandingWave(*wave, {{427, -3, -1277}, 8, 0.2f}, (*rises)(t)); });
    constexpr float Tip = cast::ConeGrip - 0.055f;  // held low: one has to see what he brings
    Thing& first = s.Brings(cast::Cone(s), Carried(vyrn, {0.19f, 1.25f, 0.44f}));
    Thing& second = s.Brings(cast::Cone(s), Carried(vyrn, {-0.19f, 1.25f, 0.44f}));
    vyrn.Holds(Right, cast::GripOf(first, vyrn, Right, Tip), 0.01f)
        .Holds(Left, cast::GripOf(second, vyrn, Left, Tip), 0.01f);
    Thing& rope = s.Brings(Rope(s), Lies(Bollard + Up * 0.5f));
    Heard& sea = s.Sound("air/harbour", 0.5f, 60, 1, 0.5f);

    SheCastsOff(s, vyrn, mira, rope);
    OneTooFew(s, vyrn, mira, first, second);

    first.Go(s.Now, 0, Carried(vyrn, {0.30f, 1.02f, 0.32f})),
        second.Go(s.Now, 0, Carried(vyrn, {-0.30f, 1.02f, 0.32f}));
    // The rope drops beside the bollard. Her right hand still has a grip that follows the rope's
    // pose, so it is let down at the same moment or it would be drawn along.
    rope.Go(s.Now, 0, Lies(Bollard + Vec3(-0.7f, -0.05f, -1)));
    mira.Lowers(Right, 0.01f).Feels(Hurt, 0);
    HeTakesAStep(s, fear, sea, junk, *rises, vyrn, mira);
    NotOneStep(s, vyrn, mira);
    LikeAKitchen(s, fear, junk, vyrn);
    s.Again();
    SheGoes(s, boat, vyrn, mira);
    OnHisBoots(s, *rises, vyrn, mira);
    SideBySide(s, vyrn, mira, first, second);
}

const StoryFilm Added{films::MiraStartKey, Write, {.Sky = "Dusk", .Leaves = game::SequenceEndAnimation::Idle}};

}  // namespace
}  // namespace content
