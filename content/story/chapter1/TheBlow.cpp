// "The blow" and "Above the bay". Sunrise on the white roof. He was gone for a minute, and hardly has he found her…
#include "content/effects/Effects.h"
#include "content/figures/clips/Gait.h"
#include "content/figures/clips/Posing.h"
#include "content/figures/clips/Standing.h"
#include "content/foes/Acts.h"
#include "content/hero/clips/HeroClips.h"
#include "content/sequences/Sequences.h"
#include "content/staging/Crust.h"
#include "content/staging/Film.h"
#include "content/story/cast/Cast.h"
#include "content/story/chapter1/roof/Blow.h"
#include "content/story/chapter7/hall/Hall.h"
#include "engine/core/Text.h"
#include "game/cinematics/tracks/CapeControlTrack.h"
#include "game/sky/TavroSkyStaticPreset.h"

namespace content {
namespace {

using namespace staging;
using namespace blow;
using engine::Up;
using enum FaceShape;
using enum engine::BodyControl;
using enum engine::SideControl;
constexpr staging::Side Left = staging::Side::Left, Right = staging::Side::Right;
constexpr Color Sun{1, 0.80f, 0.56f}, Sky{0.60f, 0.74f, 1}, Violet{0.62f, 0.34f, 1}, Fire{1, 0.45f, 0.16f};

const Mien Puzzled = Face({{BrowsUp, 40}, {Jaw, 3}}), Pleased = Face({{Smile, 44}, {Cheeks, 22}, {BrowsUp, 12}}),
           Breathless = Face({{Jaw, 16}, {BrowsUp, 40}, {Sad, 20}}), AYear = Face({{Sad, 62}, {BrowsUp, 44}, {Jaw, 5}}),
           Hopes = Face({{Sad, 40}, {BrowsUp, 40}, {Smile, 34}, {Jaw, 4}}), Calm = Face({{BrowsUp, 16}, {Smile, 10}}),
           MidWord = Face({{A, 30}, {O, 40}, {Jaw, 16}, {BrowsUp, 30}}),
           Lost = Face({{Sad, 70}, {BrowsUp, 56}, {Jaw, 10}}), Dark = Face({{Anger, 26}, {Sad, 20}});

// Headings in degrees, 180 apart, so the two of them face each other when he stands at His looking
// East and she stands at Hers looking West.
constexpr float East = 90, West = 270;
const Vec3 His = On(48, 0), Hers = On(77, 0), Touched{0, 0.36f, 0.15f};

/// One hand raised against what comes, the other one still holds a cone.
void Forbid(engine::Controls& c) {
    // The left arm takes the same angles Vyrn raises in "between it and her". The stone figure
    // continues that gesture in another scene, so change both places together or his arm jumps
    // between them.
    clips::Pose(c.Left, {{ArmX, -84}, {ArmZ, 14}, {Elbow, 14}, {WristX, -66}, {Fingers, 0.05f}, {Index, 0.02f}});
    clips::Pose(c.Right, {{ArmX, -24}, {ArmZ, 14}, {Elbow, 70}, {Fingers, 0.6f}, {Index, 0.6f}, {Thumb, 0.5f}});
}
/// The same in stone, head over heels.
engine::Clip Turns(float from, float speed) {
    // The lambda keeps its own copies of from and speed, so the clip stays valid after this call
    // returns. It lasts 20 seconds, longer than the shots that play it.
    return {20, [=](float t) {
                engine::Controls c = clips::Standing(0, 0, 1);
                Forbid(c);
                // The thighs differ, -5 degrees on side 0 and 3 on side 1, so that the legs don't
                // lie exactly parallel.
                for (const int side : {0, 1})
                    clips::Pose(c.Side(side), {{Planted, 0}, {ThighX, side ? 3.f : -5.f}, {Knee, 5}, {FootX, 8}});
                // The pose is worked out from t alone, with nothing added up from picture to
                // picture. Turns(-20, 58) reaches -20 + 58 * 3 = 154 degrees after three seconds,
                // while the sideways lean has gone from 14 to 32.
                c[HipsX] = from + speed * t, c[HipsZ] = 14 + 6 * t;
                return c;
            }};
}
engine::Clip Runs() {
    // Running wants its time in cycles, not seconds, hence the division by RunCycle. The length is
    // 99 whole cycles, so the clip doesn't run out within a shot.
    return {99 * clips::RunCycle, [](float t) { return clips::Running(t / clips::RunCycle); }};
}

Whereabouts Carried(const Role& who, Vec3 at, Vec3 turned = Vec3(0)) {
    // The offset is multiplied onto the body's pose at time t, so the thing moves and turns along
    // with the body. Only a bare pointer to Acts is kept: the role has to live as long as the film
    // asks for this.
    return [body = who.Acts.get(), at, turned](float t) {
        return body->BodyAt(t) * Pose{at, engine::FromEuler(turned)};
    };
}
Hold GripOf(const Thing& cone, const Role& who, staging::Side side) {
    // The hand follows the cone, not the other way round. Give the cone a new path with Go and the
    // hand goes along without another Holds. The cone is captured by reference and the body by
    // bare pointer, so both must outlive the returned Hold.
    return [&cone, body = who.Acts.get(), side](float t) {
        const Quat turn = body->BodyAt(t).Rotation;
        // Mirrors the sideways parts of the grip, so one set of numbers serves both hands: the
        // palm is shifted by 0.012 along the body's x for the right hand and by -0.012 for the
        // left.
        const float in = side == Left ? 1.f : -1.f;
        return Grip{cone.PoseAt(t).ToWorld({0, cast::ConeGrip - 0.055f, 0}) - turn * Vec3(in * 0.012f, 0, 0),
                    turn * Vec3(in * 0.35f, 0.1f, 1), turn * Vec3(in, 0, -0.3f), 0.62f};
    };
}

// Writes everything along the cursor s.Now, which Wait pushes on. Some passages set it back to
// place things earlier and must then restore it. The hero is returned because the next scene goes
// on with the same role.
Role& WriteTheBlow(Screenplay& s) {
    const Vec3 rim = On(14.1f, 0, Rim), comes = On(11.4f, 0.1f, Rim);
    // He starts 3.4 below the place where he will appear, so the later move to comes lifts him
    // straight up into the picture.
    Role& vyrn = s.CastHero(comes - Up * 3.4f, East);
    Role& mira = cast::Mira(s, On(80, 1, White), West);
    Giant& mutant = Giant::Enters(s, foes::MutantBody(), On(17, 0, Rim + 7), East);
    const auto fire = engine::Instantiate(Effect("furnace"), mutant.Bone(HumanBone::Chest));
    fire->SetLocalPosition({0, 1.2f, -0.7f});
    OpenPupil(s);
    Ashes ashes(s, mutant, On(0, 0, Rim), On(12, 0, Rim + 10));
    Crust stone(s, vyrn, Touched);
    stone.Wears(hall::StiffCape(s));
    // Turns a place in a body's own frame into a point that is worked out anew for each time, so a
    // camera or a hand aimed at it stays with the moving body.
    const auto on = [](const Role& who, Vec3 place) {
        return [body = who.Acts.get(), place](float t) { return body->BodyAt(t).ToWorld(place); };
    };

    // ---- the pupil ----
    const auto pot = PenPot(s);
    pot->SetPose({rim});
    // Until the first Go the cone stands at a fixed, slightly tilted pose just above the rim,
    // whatever the time.
    Thing& cone = s.Brings(cast::Cone(s, true), [=](float) {
        return Pose{rim + Up * 0.022f, engine::FromEuler(4, -25, -4)};
    });
    Heard& air = s.Sound(Make(WindAbove()), 0.35f, 60, 1, 0.3f);
    vyrn.Looks(Fixed(On(60, -20, Rim + 6))).Feels(Calm, 0);
    s.Wait(0.01f);
    s.Cut("out of the pupil", Frame(Fixed(rim + Up * 0.12f), 1.25f)
                                  .Lens(35)
                                  .From(104)
                                  .Above(0.05f)
                                  .Frame(0.28f, 0.25f)
                                  .Stop(4)
                                  .Pushes(0.05f)
                                  .Pull(2.5f, vyrn.Acts->Eyes()));
    s.Wait(1.4f);  // out of the black
    // The rise takes 2.1 seconds but the next Wait is only 1.9, so his eyes find the cone while he
    // still has 0.2 seconds to rise.
    vyrn.Moves(comes, East, 2.1f);
    s.Wait(1.9f);
    vyrn.Looks(cone.Place({0, 0.1f, 0})).Feels(Puzzled, 0.4f);
    s.Wait(1);
    // The jump to the cone takes a thousandth of a second and falls together with the cut, so
    // nobody sees him travel.
    vyrn.Moves(rim + Vec3(-0.72f, 0, 0.06f), East, 0.001f);
    s.Cut("one small bite", Frame(cone.Place({0, 0.12f, 0}), 0.24f)
                                .Lens(85)
                                .From(128)
                                .Above(0.03f)
                                .Frame(0.5f, 0.5f)
                                .Stop(5.6f)
                                .Lit(60, 25, Sun, 0.25f));
    s.Wait(0.35f);
    // The hand gets 0.5 seconds to reach the cone and the cone leaves after 0.6. Start the cone
    // sooner and it would set off before the fingers have closed.
    vyrn.Holds(Left, GripOf(cone, vyrn, Left), 0.5f);
    s.Wait(0.6f);
    cone.Go(s.Now, 0.9f, Carried(vyrn, {-0.22f, 1.20f, 0.40f}));
    s.Wait(0.55f);

    // ---- her run ----
    const float runs = s.Now;
    const Vec3 from = On(74.5f, 1.2f), to = On(58.5f, 1.2f);
    mira.Moves(from, West, 0.001f);
    s.Wait(0.01f);
    // She has 16 to cover in 3.2 seconds, about 5 a second, but the shot is over after 2.5. She is
    // cut away from while still running, so her arrival needs no pose.
    mira.Plays(Runs(), 0).Moves(to, West, 3.2f).Feels(Breathless, 0).Looks(Fixed(His + Up * 1.6f));
    // One footfall for each half cycle, each placed by setting the cursor. The file number runs
    // from 1 to 5 and wraps: step 0 gives 1, step 1.4 gives 1 + 4 % 5 = 5, step 1.7 gives 1 + 5 %
    // 5 = 1.
    for (float step = 0; step < 2.5f; step += clips::RunCycle / 2)
        s.Now = runs + step, s.Sound(engine::Concat("hero/step-stone-", 1 + int(step * 3) % 5), 0.8f);
    // The loop has left the cursor at the last footfall. Without setting it back the shot would
    // start when the run is nearly over.
    s.Now = runs + 0.01f;
    s.Cut("her run", Frame(on(mira, {0, 0.85f, 0.5f}), 2.5f)
                         .Lens(135)
                         .From(0)
                         .Above(-0.55f)
                         .Frame(0.44f, 0.5f)
                         .Stop(4)
                         .Shaky(0.5f)
                         .Lit(60, 14, Sun, 0.8f));
    s.Wait(2.5f);

    // Both of them and the cone change places behind the cut. The left hand lets go first and
    // takes hold again after the short Wait, once the cone is at its new place.
    vyrn.Moves(His, East, 0.001f).Lowers(Left, 0.01f);
    mira.Moves(Hers, West, 0.001f);
    cone.Go(s.Now, 0, Carried(vyrn, {-0.24f, 1.02f, 0.34f}));
    s.Wait(0.01f);
    vyrn.Holds(Left, GripOf(cone, vyrn, Left), 0.01f).Looks(mira).Feels(Pleased, 0.01f);
    mira.Recovers(0.01f).Looks(vyrn);
    s.Cut("thirty metres",
          Frame(Fixed(Hers + Up * 1.1f), 18).Lens(50).From(275).Above(0.5f).Frame(0.29f, 0.40f).Stop(16).Pushes(0.03f));
    s.Wait(2.6f);

    s.Cut("I hurried", Frame(vyrn.Acts->Eyes(), 1.1f)
                           .Lens(70)
                           .From(38)
                           .Frame(0.62f, 0.66f)
                           .Stop(4)
                           .Pushes(0.04f)
                           .Lit(110, 16, Sun, 0.7f));
    s.Wait(0.4f);
    // Lifts the cone by 0.38 and moves it 0.24 further forward in his frame. The hand needs no new
    // order, since GripOf reads where the cone is.
    cone.Go(s.Now, 0.8f, Carried(vyrn, {-0.16f, 1.40f, 0.58f}, {0, -25, 0}));
    s.Wait(0.7f);
    vyrn.Says("I hurried.");
    s.Wait(0.45f);

    s.Cut("a year", Frame(mira.Acts->Eyes(), 0.46f)
                        .Lens(100)
                        .From(300)
                        .Frame(0.40f, 0.58f)
                        .Stop(2.8f)
                        .Pushes(0.10f)
                        .Lit(250, 20, Sky, 1.1f)
                        .Lit(70, 20, Sun, 1.4f));
    mira.Feels(AYear, 1.1f);
    s.Wait(1.9f);
    // Her step takes 0.8 seconds and the next cut comes after 0.6, so she is still on her way to
    // him when the picture leaves her.
    mira.Feels(Hopes, 0.8f).Goes(Hers + Vec3(-1.1f, 0, 0), West, 0.8f);
    s.Wait(0.5f);
    mira.Says("Vyrn…");
    s.Wait(0.1f);

    // ---- it stays up ----
    s.Sound("foe/stone-move-1", 0.7f);
    ashes.Rise(0.9f);
    s.Cut("it stays up",
          Frame(Fixed(On(12, 0, Rim + 9)), 25).Lens(35).From(97).Above(-13).Frame(0.5f, 0.5f).Stop(11).Pushes(0.05f));
    s.Wait(1.15f);
    s.Silence(air, 0.05f);
    s.Sound("film/hiccup", 1.8f);
    s.Wait(1);
    ashes.Gather(0.7f);
    s.Sound("foe/blast-charge-1", 0.5f);
    s.Wait(0.3f);
    s.Cut(
        "shoulders",
        Frame(Fixed(On(17, 0, Rim + 12.5f)), 11).Lens(70).From(97).Above(-7).Frame(0.5f, 0.52f).Stop(11).Pushes(0.1f));
    s.Wait(0.85f);
    s.Shows("ember sparks", On(17, 0, Rim + 12), 4, 3);
    s.Sound("foe/roar-1", 0.8f);
    s.Wait(0.7f);

    // ---- between it and her ----
    const Vec3 before = His - Vec3(4.3f, 0, 0);
    // Follows his chest as he turns. The giant's hand and the camera in "almost gently" both aim
    // at it, so they can't drift apart.
    const Point breast = on(vyrn, {0, 1.34f, 0.16f});
    // First a jump to 3 above the spot, then, once the short Wait has let it finish, a visible
    // drop of 2.6 within 0.8 seconds.
    mutant.Moves(before + Up * 3.f, East, 0.001f);
    vyrn.Looks(Fixed(before + Up * 6.f), 1, 1);
    s.Wait(0.01f);
    mutant.Moves(before + Up * 0.4f, East, 0.8f).Looks(vyrn.Acts->Eyes(), 0.01f);
    // He goes to the place he already stands on, so only the heading changes. The 1.8 seconds
    // outlast the next Wait of 1.1: he is still turning when he begins to speak.
    vyrn.Goes(His, West, 1.8f).Arm(Left, {{ArmX, -84}, {ArmZ, 14}, {Elbow, 14}, {WristX, -66}, {Fingers, 0.05f}}, 0.6f);
    // The left hand is needed for the gesture, so the cone changes to his other side, x from -0.16
    // to 0.27, and the right hand takes it. Both happen in a hundredth of a second under the cut.
    cone.Go(s.Now, 0.01f, Carried(vyrn, {0.27f, 1.02f, 0.30f}));
    vyrn.Holds(Right, GripOf(cone, vyrn, Right), 0.01f);
    s.Cut("between it and her", Frame(Fixed(His + Vec3(-1.6f, 3.2f, 0)), 9)
                                    .Lens(28)
                                    .From(34)
                                    .Above(-2.8f)
                                    .Frame(0.52f, 0.48f)
                                    .Stop(8)
                                    .Lit(110, 20, Sun, 0.5f));
    s.Wait(1.1f);
    vyrn.Feels(Calm);
    vyrn.Says("One…");
    // The mouth stays open on a word he doesn't finish. The stone man above the bay wears the same
    // face, so the two scenes match.
    vyrn.Feels(MidWord, 0.05f);

    // ---- almost gently ----
    const float touches = s.Now;
    mutant.Holds(
        Left,
        [=](float t) {
        // The approach is timed to the Wait of 0.85 after the cut, so the stone begins to grow
        // just as the hand arrives. Change one and the other has to follow.
        const float near = Eased((t - touches) / 0.85f);
        // The distance shrinks with near: at 0 the hand is 1.96 out along x and 1.44 above the
        // breast, at 1 it is 0.86 out and 0.74 above. The breast is asked at t, so his turning is
        // included.
        return Grip{breast(t) + Vec3(-0.86f - 1.1f * (1 - near), 0.74f + 0.7f * (1 - near), -0.05f),
                    {0.1f, -1, 0},
                    {1, 0.05f, 0}};
        },
        0.01f);
    s.Cut("almost gently", Frame(breast, 1.5f)
                               .Lens(70)
                               .From(346)
                               .Above(0.04f)
                               .Frame(0.46f, 0.52f)
                               .Stop(5.6f)
                               .Pushes(0.06f)
                               .Lit(260, 10, Fire, 0.9f)
                               .Lit(60, 24, Sun, 0.8f));
    s.Wait(0.85f);
    // The moment he begins to turn to stone. The cape's visibility, its control tracks and Hang
    // below are all measured from it.
    const float turned = s.Now;
    // The stone comes in three pushes that overlap: the second is ordered 0.65 seconds after this
    // one and the third 1.1 after that, so the growth doesn't halt between them.
    stone.Grows(0.9f, 0.31f);
    s.Sound(Make(StoneGrows()), 0.9f);
    s.Wait(0.55f);
    s.Cut("in mid-word", Frame(vyrn.Acts->Eyes(), 0.50f)
                             .Lens(85)
                             .From(322)
                             .Frame(0.42f, 0.56f)
                             .Stop(4)
                             .Pushes(0.08f)
                             .Lit(330, 20, Sun, 0.9f)
                             .Lit(200, 10, Violet, 1.2f));
    s.Wait(0.1f);
    stone.Grows(1.5f, 0.66f);  // over his face: the eyes last
    s.Wait(1.1f);
    stone.Grows(0.6f);
    s.Wait(0.75f);

    // ---- the blow ----
    const Shot monument =
        Frame(Fixed(His + Vec3(-1.3f, 2.9f, 0)), 7.8f).Lens(24).From(16).Above(-2.7f).Frame(0.5f, 0.48f).Stop(11);
    mutant.Lowers(Left, 0.5f).Does(foes::mutant::Punch(), 0.05f);
    // The clip gives its hit as a picture number, and dividing by 30 makes seconds of it. The
    // fist, the cone's rocking and the Wait below are reckoned from this moment, so it has to be
    // taken right after Does.
    const float hits = s.Now + foes::mutant::PunchHits / 30;
    s.Cut("his own monument", Shot(monument).Pushes(0.04f));
    // Stops a tenth of a second short of the hit. The right hand uses that tenth to blend into its
    // path, and the next Wait of 0.1 lands exactly on the hit.
    s.Wait(hits - s.Now - 0.1f);
    constexpr float Stand = 0.09f;  // both of them stand for two pictures
    mutant.Holds(
        Right,
        [=](float t) {  // through him, and on
        // Up to Stand after the hit, max holds after at 0 and the fist still; without it the
        // exponent would turn positive and throw the fist backwards. Then it shoots off and slows:
        // 0.1 seconds later on is 1 - exp(-1.6), about 0.8, so x has gone from -0.9 to 0.3. This
        // on hides the helper of the same name.
        const float after = std::max(t - hits - Stand, 0.f), on = 1 - std::exp(-after * 16);
        return Grip{His + Vec3(-0.9f + 1.5f * on, 1.3f + 2.6f * on, -0.1f), {0, 0.5f, 1}, {1, 0.3f + on, 0}};
        },
        0.1f);
    s.Wait(0.1f);
    s.Cut("where he stood", Shot(monument).Shaky(5));
    s.Sound(Make(TheBlow()));
    s.Shows("heavy blow", His + Vec3(0, 1.3f, 0.8f), 2.4f, 2);
    s.Wait(Stand);
    s.Shows("nullite burst", His + Up * 1.2f, 0.8f, 3);
    // He leaves only after the standstill and covers some 179 in half a second. The two Waits up
    // to the cut "sky" add up to 0.51, so by then he is out there.
    vyrn.Moves(His + Vec3(150, 90, 40), West, 0.5f);
    s.Wait(0.06f);
    s.Shows("landing", His, 1.5f, 4);
    s.Sound(Make(Ringing()), 0.5f);
    s.Wait(0.45f);
    s.Cut("sky", Shot(monument).Shaky(0.3f));
    s.Wait(0.95f);

    // ---- upside down ----
    const Vec3 lies = His + Vec3(1.6f, 0.168f, 0.5f);
    // The rocking is counted from the hit, not from this cut, so the cone has been swinging
    // unseen. The Waits since the hit come to 1.55 seconds, which leaves 5 * exp(-2.48), about 0.4
    // degrees, to be seen.
    cone.Go(s.Now, 0, [=](float t) {
        const float rocks = 5 * std::exp(-1.6f * (t - hits)) * std::sin(9 * (t - hits));
        return Pose{lies, engine::FromEuler(180 + rocks, 30, 9 + rocks)};
    });
    s.Cut("upside down", Frame(Fixed(lies - Up * 0.07f), 0.62f)
                             .Lens(60)
                             .From(273)
                             .Above(0.05f)
                             .Frame(0.36f, 0.40f)
                             .Focus(Fixed(lies))
                             .Stop(4)
                             .Pull(1.1f, mira.Acts->Eyes()));
    mira.Feels(Lost, 0.1f).Looks(Fixed(His + Up * 2.f));
    s.Wait(2.1f);
    s.Cut("she has seen this before", Frame(mira.Acts->Eyes(), 0.50f)
                                          .Lens(100)
                                          .From(292)
                                          .Frame(0.42f, 0.58f)
                                          .Stop(2.8f)
                                          .Pushes(0.06f)
                                          .Lit(240, 20, Sky, 1)
                                          .Lit(70, 20, Sun, 1.4f));
    s.Wait(0.3f);
    mira.Looks(Fixed(lies), 0.7f, 0);
    s.Wait(0.7f);
    // Her eyes stay closed for a second in all, and the hiccup falls into that darkness. They open
    // much faster than they closed, 0.12 seconds against 0.3.
    mira.Shuts(100, 0.3f);
    s.Wait(0.7f);
    s.Sound("film/hiccup", 1.8f);
    s.Wait(0.3f);
    mira.Shuts(0, 0.12f).Looks(Fixed(His + Up * 1.5f), 1, 0).Feels(Face({{BrowsUp, 70}, {Jaw, 5}}), 0.2f);
    s.Wait(0.6f);
    // She is already standing at this spot, so Goes only turns her, from 270 to 30. The point she
    // looks at lies behind her in her own frame and turns with her.
    mira.Looks(on(mira, {0.9f, 0.4f, -1.2f}), 1, 0.8f).Goes(Hers + Vec3(-1.1f, 0, 0), 30, 0.6f);
    s.Wait(0.8f);

    stone.Goes();
    vyrn.Acts->Hang(turned, s.Now);
    const float ends = s.Now;
    // Asked at any time t, this decides from t alone who is visible: the pot until her run, the
    // cone until the scene ends, the cape until 0.7 seconds into the stone. The giant is only
    // switched off, never on. A body may have no cape, hence the check.
    s.Always([=, figure = mutant.Figure(), body = vyrn.Acts.get(), thing = cone.Object()](float t) {
        if (t >= ends) figure->SetActive(false);
        pot->SetActive(t < runs), thing->SetActive(t < ends);
        if (const auto cape = body->Is().Cape) cape->Object()->SetActive(t < turned + 0.7f);
    });
    // During starts at the cursor, so the cursor is set back for both stretches: the cape blows
    // until 0.7 seconds into the stone, then hides. Afterwards it must return to ends, because the
    // next scene takes its beginning from there.
    s.Now = 0, s.During<game::CapeControlTrack>(turned + 0.7f, {.Main = 5, .AngleY = 40, .Turbulence = 1.3f});
    s.Now = turned + 0.7f, s.During<game::CapeControlTrack>(ends - s.Now, {.Main = 0, .HideCape = true});
    s.Now = ends;
    return vyrn;
}

// ---- above the bay ----

const Vec3 Stops{2560, -3, 800};  ///< On the sea.
// Where the fires burn. He later looks at a point 52 above the sixth of them, at x 1180, so move
// the two together.
const Vec3 Smokes[] = {{2250, 27, 225}, {2080, 2, 60},  {1760, 18, 0},  {1590, 18, 4}, {1425, 18, -4},
                       {1180, 8, 0},    {760, 12, 120}, {240, 16, 330}, {-230, 6, 440}};

// Comes to (2230, 557, 500). WriteTheRoof lets him end here and WriteAboveTheBay starts here,
// which joins the two scenes without a jump.
const Vec3 High = Stops + Vec3(-330, 560, -300);

// Can follow either WriteTheBlow or WriteTheRoof, so it assumes nothing about the clock and
// measures from begins. It puts its own stone on the hero; the scene before must have let its own
// go.
void WriteAboveTheBay(Screenplay& s, Role& vyrn) {
    Crust stone(s, vyrn, Touched);
    stone.Wears(hall::StiffCape(s));
    const Point hips = [body = vyrn.Acts.get()](float t) { return body->BodyAt(t).ToWorld({0, 0.95f, 0}); };
    const float begins = s.Now;
    // Must agree with the flight below: both moves add equal amounts to x and z, which is a
    // heading of 45 degrees.
    constexpr float front = 45;  // he looks where he flies
    vyrn.Moves(High, front, 0.001f);
    s.Wait(0.01f);
    const auto turns = [&](float from, float speed) { vyrn.Plays(Turns(from, speed), 0).Feels(MidWord, 0); };
    stone.Grows(0.001f);
    Heard& wind = s.Sound(Make(WindAbove()), 0.7f, 20, 0.02f, 0.1f);
    turns(-20, 58), vyrn.Moves(High + Vec3(66, -30, 66), front, 3.6f);
    // Takes back the hundredth of a second spent on the jump, so the first shot joins the previous
    // scene without a gap.
    s.Now = begins;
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
    // From here to the burst the Waits add up to 3.24 seconds, and the flight takes 4, so he is
    // still moving when the stone breaks. By then the slow turn has gone from -18 to about -37
    // degrees.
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
    const float bursts = s.Now;
    stone.Bursts();
    s.Sound("hero/punch-charged-1"), s.Sound("destruction/glass-1");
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
    // A fall of 14.08 in 0.12 seconds. Hover starts a hundredth before its end, so there is no
    // picture of him lying still at the bottom.
    vyrn.Moves(Stops - Up * 0.08f, West, 0.12f);
    s.Wait(0.11f);
    vyrn.Plays(hero::Hover(), 0.14f);
    s.Sound("hero/sonic-boom", 0.6f);
    s.Wait(0.75f);
    s.Cut("before the sun", Shot(stop).Pushes(0.04f));
    s.Wait(1.3f);

    // ---- his name ----
    s.Sound(Make(Vantrel()), 1, 6.9f, 0, 2.6f);  // gone before he is the player's
    constexpr float AtSmoke = 246;
    const Point chest =
                    [body = vyrn.Acts.get()](float t) {
        return body->BodyAt(t).ToWorld({0, 1, 0});
    },
        smoke = Fixed({1180, 60, 0});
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
    // The hand holds nothing, on the side where the cone was before the blow, 0.28 higher. His
    // gaze takes its own copy of this and looks at Place, so eyes and hand share one point.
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

    // The fires have to burn from the first picture of this scene, so the cursor goes back to
    // begins for them. The loop's smoke hides the point of the same name above.
    s.Now = begins;
    for (const Vec3& smoke : Smokes) s.Shows("fire", smoke, 24, 90);
    s.Now = ends;
    s.Always([=, body = vyrn.Acts.get()](float t) {
        // Before begins the cape belongs to the previous scene, hence the check. After
        // WriteTheBlow, that scene's rule still switches the cape off at these times, so this one
        // has to have the last word.
        if (const auto cape = body->Is().Cape; cape && t >= begins) cape->Object()->SetActive(t >= bursts);
    });
    s.Now = begins, s.During<game::CapeControlTrack>(bursts - begins, {.Main = 0, .HideCape = true});
    s.Now = bursts, s.During<game::CapeControlTrack>(ends - bursts, {.Main = 6, .AngleY = 20, .Turbulence = 1.4f});
    s.Now = ends;
}

// The argument is worked out first, so the whole blow is written, and the cursor stands at its
// end, before the bay begins.
void WriteBoth(Screenplay& s) { WriteAboveTheBay(s, WriteTheBlow(s)); }
/// For who comes back later: what she sees.
void WriteTheRoof(Screenplay& s, Role& vyrn) {
    // The heading from her to him: near lies (-17, 78) away from her in x and z, far (-48, 225),
    // and both come out at about 348 degrees. Move either and this has to be worked out again.
    constexpr float There = 348;  // on the compass, between two lashes of the eye
    const Vec3 stands = Hers - Vec3(2, 0, 0), lies = stands + Vec3(-2.6f, 0.168f, -1.2f),
               near = stands + Vec3(-17, 44, 78), far = stands + Vec3(-48, 160, 225);
    Role& mira = cast::Mira(s, stands, There);
    s.Brings(cast::Cone(s, true), [=](float) { return Pose{lies, engine::FromEuler(177, 30, 12)}; });
    // The cone lies 0.168 above her ground, so this leaves the puddle 0.005 above it, enough to
    // keep the two surfaces apart.
    Puddle(s)->SetPose({lies - Up * 0.163f});
    Crust stone(s, vyrn, Touched);
    stone.Wears(hall::StiffCape(s));
    stone.Grows(0.001f);
    const Point dot = [body = vyrn.Acts.get()](float t) { return body->BodyAt(t).ToWorld({0, 1, 0}); };
    // As long as the scene itself: the Waits below come to about 6.4 seconds. Lengthen one and
    // this has to grow with it.
    s.During<game::CapeControlTrack>(6.4f, {.Main = 0, .HideCape = true});
    s.Sound(Make(WindAbove()), 0.4f, 6.4f, 1, 0.3f);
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
    // The move lasts as long as the Wait after the cut, so he reaches High just as the next scene
    // takes him over there.
    vyrn.Moves(High, There, 1.6f);
    s.Cut("after it",
          Frame(dot, 270).Lens(24).From(There + 180).Above(-150).Rises(147).Frame(0.5f, 0.5f).Stop(16).Pushes(0.975f));
    s.Wait(1.6f);
    stone.Goes();
}

void WriteAlone(Screenplay& s) {
    Role& vyrn = s.CastHero(High, West);
    // The comma keeps the order: the roof is written in full, and has let its stone go, before the
    // bay puts on a new one.
    WriteTheRoof(s, vyrn), WriteAboveTheBay(s, vyrn);
}

engine::Ref<game::SequenceInstance> MakeMorning(const char* name, void (*write)(Screenplay&)) {
    const engine::Ref<game::SequenceInstance> film = MakeSequence(name, write);
    film->LetterboxStart = true;
    film->StartLightingPreset = engine::Resources::Load<game::TavroSkyStaticPreset>("skies/Sunrise");
    film->EndLighting = game::SequenceEndLighting::Time;
    // The hour is read from the preset set above, so the game goes on in the light the film ended
    // with. The order of these lines matters.
    film->EndTimeOfDay = film->StartLightingPreset->Hour;
    // Goes with the end of the bay scene, where he is last given the Hover clip.
    film->EndAnimationType = game::SequenceEndAnimation::Hover;
    film->usePlayerEndAnimationTransition = true;
    film->PlayerEndAnimationTransition = 1.5f;
    film->CameraEndTransition = 0.8f;
    return film;
}
// The lambdas make a film only when called, not while the program starts up.
const Sequence Both{"the blow", [] { return MakeMorning("the blow", WriteBoth); }, "story"},
    Alone{"above the bay", [] { return MakeMorning("above the bay", WriteAlone); }, "story"};

}  // namespace
}  // namespace content
