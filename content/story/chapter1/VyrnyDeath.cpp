// Sunrise on the white roof. He was gone for a minute, and hardly has he found her…
#include "content/effects/Effects.h"
#include "content/figures/clips/Gait.h"
#include "content/foes/Acts.h"
#include "content/places/Pupil.h"
#include "content/staging/Crust.h"
#include "content/staging/Film.h"
#include "content/story/Films.h"
#include "content/story/cast/Cast.h"
#include "content/story/chapter1/roof/Blow.h"
#include "engine/core/Text.h"
#include "game/cinematics/tracks/CapeControlTrack.h"

namespace content {
namespace {

using namespace staging;
using namespace blow;
using engine::Up;
using enum FaceShape;
using enum engine::BodyControl;
using enum engine::SideControl;
// Left and Right are declared here so that the bare names mean the staging::Side values wherever
// this film picks a hand.
constexpr staging::Side Left = staging::Side::Left, Right = staging::Side::Right;
constexpr Color Sun{1, 0.80f, 0.56f}, Sky{0.60f, 0.74f, 1}, Violet{0.62f, 0.34f, 1}, Fire{1, 0.45f, 0.16f};

const Mien Puzzled = Face({{BrowsUp, 40}, {Jaw, 3}}), Pleased = Face({{Smile, 44}, {Cheeks, 22}, {BrowsUp, 12}}),
           Breathless = Face({{Jaw, 16}, {BrowsUp, 40}, {Sad, 20}}), AYear = Face({{Sad, 62}, {BrowsUp, 44}, {Jaw, 5}}),
           Hopes = Face({{Sad, 40}, {BrowsUp, 40}, {Smile, 34}, {Jaw, 4}}), Calm = Face({{BrowsUp, 16}, {Smile, 10}}),
           Lost = Face({{Sad, 70}, {BrowsUp, 56}, {Jaw, 10}});

// The time is divided by the length of a cycle and not wrapped, so Running gets a phase that grows
// past 1: after two and a half cycles it is handed 2.5. Ninety-nine cycles are given so that the
// clip need not be started again within the shot.
engine::Clip Runs() {
    return {99 * clips::RunCycle, [](float t) { return clips::Running(t / clips::RunCycle); }};
}

// The cone and the pot stand here. ComesUp lies 2.7 short of it, so that he rises with the cone
// before him when he faces east.
Vec3 PupilsRim() { return On(14.1f, 0, Rim); }
Vec3 ComesUp() { return On(11.4f, 0.1f, Rim); }
Point Breast(const Role& vyrn) { return vyrn.At({0, 1.34f, 0.16f}); }
// The hold is worked out from the cone, 0.055 short of the usual ConeGrip. Wherever the cone is
// handed to a new place, its Go therefore stands before the Holds that uses this.
Hold OnCone(const Thing& cone, const Role& vyrn, Side side) {
    return cast::GripOf(cone, vyrn, side, cast::ConeGrip - 0.055f);
}

// Three cuts of WhereHeStood share this one frame, so that the picture stays where it is while he
// disappears from it. What differs between them, a push or a shake, is added by the caller.
Shot AsAMonument() {
    return Frame(Fixed(His + Vec3(-1.3f, 3.7f, 0)), 9.9f).Lens(24).From(16).Above(-3.4f).Frame(0.5f, 0.48f).Stop(11);
}

/// What he had left downstairs stands up there, and somebody has tried it.
void OneSmallBite(Screenplay& s, Role& vyrn, Thing& cone) {
    vyrn.Looks(Fixed(On(60, -20, Rim + 6))).Feels(Calm, 0);
    s.Wait(0.01f);
    s.Cut("out of the pupil", Frame(Fixed(PupilsRim() + Up * 0.12f), 1.25f)
                                  .Lens(35)
                                  .From(104)
                                  .Above(-0.095f)  // he rises before the sky, not before the dark roof
                                  .Frame(0.28f, 0.25f)
                                  .Stop(4)
                                  .Lit(140, 25, Sun, 0.9f)
                                  .Pushes(0.05f)
                                  .Pull(2.5f, vyrn.Acts->Eyes()));
    s.Wait(1.4f);  // out of the black
    // Write lets him enter 3.4 below ComesUp, so this is the whole rise, in 2.1 s. The next wait
    // is 1.9 s: he finds the cone 0.2 s before he has arrived.
    vyrn.Moves(ComesUp(), East, 2.1f);
    s.Wait(1.9f);
    vyrn.Looks(cone.Place({0, 0.1f, 0})).Feels(Puzzled, 0.4f);
    s.Wait(1);
    // He jumps to the cone at the same s.Now as the cut to the close picture, so the jump is
    // hidden by it. He needs to be near before his hand is told to hold the cone.
    vyrn.Moves(PupilsRim() + Vec3(-0.72f, 0, 0.06f), East, 0.001f);
    s.Cut("one small bite", Frame(cone.Place({0, 0.12f, 0}), 0.24f)
                                .Lens(85)
                                .From(128)
                                .Above(0.03f)
                                .Frame(0.5f, 0.5f)
                                .Stop(5.6f)
                                .Lit(60, 25, Sun, 0.25f));
    s.Wait(0.75f);
    vyrn.Holds(Left, OnCone(cone, vyrn, Left), 0.5f);
    s.Wait(0.6f);  // he takes it when nobody looks: it stands lower than his arm reaches
}

void HerRun(Screenplay& s, Role& mira) {
    // Kept because the loop for the footsteps moves s.Now about, and the cut has to find its way
    // back.
    const float runs = s.Now;
    const Vec3 from = On(74.5f, 1.2f), to = On(58.5f, 1.2f);
    // She is put in place within a thousandth of a second, and the wait of a hundredth lets that
    // end before the run starts from there. The run covers 16 in 3.2 s, which is 5 a second; the
    // shot lasts 2.5 s, so it ends while she is still running.
    mira.Moves(from, West, 0.001f);
    s.Wait(0.01f);
    mira.Plays(Runs(), 0).Moves(to, West, 3.2f).Feels(Breathless, 0).Looks(Fixed(His + Up * 1.6f));
    // One step for each half of the cycle, since each foot comes down once in it. The sounds are
    // laid out ahead by setting s.Now to the time of each. The number runs from 1 to 5 and begins
    // again: at 1.4 s int(4.2) % 5 gives stone 5, at 1.7 s int(5.1) % 5 gives stone 1.
    for (float step = 0; step < 2.5f; step += clips::RunCycle / 2)
        s.Now = runs + step, s.Sound(engine::Concat("hero/step-stone-", 1 + int(step * 3) % 5), 0.8f);
    // Back to the moment at which she began to run. Without this the cut would come at the last
    // footstep and the wait after it would count from there.
    s.Now = runs + 0.01f;
    s.Cut("her run", Frame(mira.At({0, 0.85f, 0.5f}), 2.5f)
                         .Lens(135)
                         .From(0)
                         .Above(-0.55f)
                         .Frame(0.44f, 0.5f)
                         .Stop(4)
                         .Shaky(0.5f)
                         .Lit(60, 14, Sun, 0.8f));
    s.Wait(2.5f);
}

void IHurried(Screenplay& s, Role& vyrn, Role& mira, Thing& cone) {
    // His left hand has held the cone on the rim since OneSmallBite. It lets go, the cone is tied
    // to his body, and a hundredth of a second later the hand takes hold of it again in its new
    // place.
    vyrn.Moves(His, East, 0.001f).Lowers(Left, 0.01f);
    mira.Moves(Hers, West, 0.001f);
    cone.Go(s.Now, 0, Carried(vyrn, {-0.24f, 1.02f, 0.34f}));
    s.Wait(0.01f);
    vyrn.Holds(Left, OnCone(cone, vyrn, Left), 0.01f).Looks(mira).Feels(Pleased, 0.01f);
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
    // He holds the cone out to her: it rises from 1.02 to 1.40 and goes from 0.34 to 0.58 before
    // him. His words come 0.7 s into this movement of 0.8 s, just before it ends.
    cone.Go(s.Now, 0.8f, Carried(vyrn, {-0.16f, 1.40f, 0.58f}, {0, -25, 0}));
    s.Wait(0.7f);
    vyrn.Says("vyrny-death/hurried", "I hurried.");
    s.Wait(0.45f);

    s.Cut("a year", Frame(mira.Acts->Eyes(), 0.46f)
                        .Lens(100)
                        .From(300)
                        .Frame(0.40f, 0.58f)
                        .Stop(2.8f)
                        .Pushes(0.10f)
                        .Lit(245, 30, Sky, 2.6f)
                        .Lit(50, 20, Sun, 3));
    mira.Feels(AYear, 1.1f);
    s.Wait(1.9f);
    // The step towards him takes 0.8 s, her word comes after 0.5 s, and the next scene cuts in 0.1
    // s later. So both are broken off: 0.2 s of the step are still to go when the picture changes.
    mira.Feels(Hopes, 0.8f).Goes(Hers + Vec3(-1.1f, 0, 0), West, 0.8f);
    s.Wait(0.5f);
    mira.Says("vyrny-death/vyrn", "Vyrn…");
    s.Wait(0.1f);
}

/// Slabs and embers. Then they have shoulders.
void ItStaysUp(Screenplay& s, Ashes& ashes, Heard& air) {
    s.Sound("foe/stone-move-1", 0.7f);
    ashes.Rise(0.9f);
    s.Cut("it stays up",
          Frame(Fixed(On(12, 0, Rim + 9)), 25).Lens(35).From(97).Above(-13).Frame(0.5f, 0.5f).Stop(11).Pushes(0.05f));
    s.Wait(1.15f);
    // This is the wind that Write started for 60 s. Nothing starts it again, so the hiccup stands
    // alone for a second, and the rest of the film goes on without wind.
    s.Silence(air, 0.05f);
    s.Sound("film/hiccup", 1.5f);
    s.Wait(1);
    // Begun 0.3 s before the cut, so that the next picture opens in the middle of the movement,
    // with 0.4 s of it left to see.
    ashes.Gather(0.7f);
    s.Sound("foe/blast-charge", 0.5f);
    s.Wait(0.3f);
    s.Cut(
        "shoulders",
        Frame(Fixed(On(17, 0, Rim + 12.5f)), 11).Lens(70).From(97).Above(-7).Frame(0.5f, 0.52f).Stop(11).Pushes(0.1f));
    s.Wait(0.85f);
    s.Shows("ember sparks", On(17, 0, Rim + 12), 4, 3);
    s.Sound("foe/roar-1", 0.8f);
    s.Wait(0.7f);
}

void BetweenItAndHer(Screenplay& s, Role& vyrn, Giant& mutant, Thing& cone) {
    const Vec3 before = His - Vec3(4.3f, 0, 0);
    // It is set 3 above its place, 4.3 behind him, and from the next hundredth of a second on it
    // drops 2.6 within 0.8 s, while the picture is already cut to.
    mutant.Moves(before + Up * 3.f, East, 0.001f);
    vyrn.Looks(Fixed(before + Up * 6.f), 1, 1);
    s.Wait(0.01f);
    mutant.Moves(before + Up * 0.4f, East, 0.8f).Looks(vyrn.Acts->Eyes(), 0.01f);
    // He stands at His already, so Goes only turns him from east to west, to face it. The left arm
    // leaves the cone and is spread instead.
    vyrn.Goes(His, West, 1.8f).Arm(Left, {{ArmX, -84}, {ArmZ, 14}, {Elbow, 14}, {WristX, -66}, {Fingers, 0.05f}}, 0.6f);
    // The cone changes sides, from -0.16 to 0.27, at the same s.Now as the cut, so that nobody
    // sees it pass from the left hand to the right one.
    cone.Go(s.Now, 0.01f, Carried(vyrn, {0.27f, 1.02f, 0.30f}));
    vyrn.Holds(Right, OnCone(cone, vyrn, Right), 0.01f);
    s.Cut("between it and her", Frame(Fixed(His + Vec3(-1.6f, 3.9f, 0)), 10.6f)
                                    .Lens(28)
                                    .From(34)
                                    .Above(-3.5f)
                                    .Frame(0.52f, 0.48f)
                                    .Stop(8)
                                    .Lit(110, 20, Sun, 0.5f));
    s.Wait(1.1f);
    vyrn.Feels(Calm);
    vyrn.Says("vyrny-death/one", "One…");
    // Follows his word with no wait between them: within 0.05 s his face is fixed in the middle of
    // it, and that is the face which the stone will cover.
    vyrn.Feels(MidWord(), 0.05f);
}

/// Returns when he is no longer of flesh.
float AlmostGently(Screenplay& s, const Role& vyrn, Giant& mutant, Crust& stone) {
    // The hand is worked out anew from t for every picture, so it needs its own start; s.Now will
    // have moved on by then.
    const float touches = s.Now;
    mutant.Holds(
        Left,
        [=, breast = Breast(vyrn)](float t) {
        // From 0 to 1 within 0.85 s, exactly the wait before the stone begins. The hand starts
        // 1.96 to the side of his breast and 1.44 above it and ends at 0.86 and 0.74. As the
        // breast is asked for at t too, the hand follows him if he moves.
        const float near = Eased((t - touches) / 0.85f);
        return Grip{breast(t) + Vec3(-0.86f - 1.1f * (1 - near), 0.74f + 0.7f * (1 - near), -0.05f),
                    {0.1f, -1, 0},
                    {1, 0.05f, 0}};
        },
        0.01f);
    s.Cut("almost gently", Frame(Breast(vyrn), 1.5f)
                               .Lens(70)
                               .From(346)
                               .Above(0.04f)
                               .Frame(0.46f, 0.46f)
                               .Stop(5.6f)
                               .Pushes(0.06f)
                               .Lit(260, 10, Fire, 0.9f)
                               .Lit(60, 24, Sun, 0.8f));
    s.Wait(0.85f);
    // The moment at which the stone begins to grow, 2.5 s before this function returns. Write
    // needs it later, for his body and for his cape.
    const float turned = s.Now;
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
    // The last growth takes 0.6 s and the wait 0.75 s, so it is over before the punch is prepared.
    stone.Grows(0.6f);
    s.Wait(0.75f);
    return turned;
}

/// Returns when it hits.
float WhereHeStood(Screenplay& s, Role& vyrn, Giant& mutant) {
    mutant.Lowers(Left, 0.5f).Does(foes::mutant::Punch(), 0.05f);
    // PunchHits counts pictures of the clip, 30 to a second: picture 30 would hit one second from
    // now. Everything after this is timed by that moment.
    const float hits = s.Now + foes::mutant::PunchHits / 30;
    s.Cut("his own monument", AsAMonument().Pushes(0.04f));
    // Stops 0.1 s before the hit. The hand is then led from the clip to the grip below within
    // those 0.1 s, and the next wait ends exactly at the hit.
    s.Wait(hits - s.Now - 0.1f);
    constexpr float Stand = 0.09f;  // both of them stand for two pictures
    mutant.Holds(
        Right,
        [=](float t) {  // through him, and on
        // The max keeps the hand at his chest until the hit and the pause after it are over; with
        // a negative time the exponential would throw it far backwards. After that it shoots
        // through: in the first 0.1 s it does 80 percent of its way, 1.5 onward and 2.6 up.
        const float after = std::max(t - hits - Stand, 0.f), on = 1 - std::exp(-after * 16);
        return Grip{His + Vec3(-0.9f + 1.5f * on, 1.3f + 2.6f * on, -0.1f), {0, 0.5f, 1}, {1, 0.3f + on, 0}};
        },
        0.1f);
    s.Wait(0.1f);
    s.Cut("where he stood", AsAMonument());
    s.Sound(Make(TheBlow())), s.Shakes("explosion");
    s.Shows("heavy blow", His + Vec3(0, 1.3f, 0.8f), 2.4f, 2);
    s.Wait(Stand);
    s.Shows("nullite burst", His + Up * 1.2f, 0.8f, 3);
    // He is not switched off but flung about 180 away within half a second, hidden by the burst
    // that starts at the same moment.
    vyrn.Moves(His + Vec3(150, 90, 40), West, 0.5f);
    s.Wait(0.06f);
    s.Shows("landing", His, 1.5f, 4);
    s.Sound(Make(Ringing()), 0.5f);
    s.Wait(0.45f);
    s.Cut("sky", AsAMonument().Shaky(0.3f));
    s.Wait(0.95f);
    return hits;
}

void SheHasSeenThisBefore(Screenplay& s, Role& mira, Thing& cone, float hits) {
    const Vec3 lies = His + Vec3(1.6f, 0.168f, 0.5f);
    // Until now the cone was carried by him, and so it went where he went. From here on it lies on
    // the roof, upside down.
    cone.Go(s.Now, 0, [=](float t) {
        // The rocking is counted from the hit and not from this cut, 1.55 s later. By then its 5
        // degrees have died down to about 0.4, so the cone is seen nearly at rest.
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
                                          .Lit(50, 20, Sun, 3));
    s.Wait(0.3f);
    mira.Looks(Fixed(lies), 0.7f, 0);
    s.Wait(0.7f);
    // Her eyes stay shut until one second after this, 0.7 s and then 0.3 s, with the hiccup in
    // between, and open within 0.12 s.
    mira.Shuts(100, 0.3f);
    s.Wait(0.7f);
    s.Sound("film/hiccup", 1.5f);
    s.Wait(0.3f);
    mira.Shuts(0, 0.12f).Looks(Fixed(His + Up * 1.5f), 1, 0).Feels(Face({{BrowsUp, 70}, {Jaw, 5}}), 0.2f);
    s.Wait(0.6f);
    // She has stood on this spot since her step in IHurried, so this only turns her.
    mira.Looks(mira.At({0.9f, 0.4f, -1.2f}), 1, 0.8f).Goes(Hers + Vec3(-1.1f, 0, 0), 30, 0.6f);
    s.Wait(0.8f);
}

/// His cape is of stone with him.
void HideCape(Screenplay& s, const Role& vyrn, float stiffens) {
    // Both tracks lie in the past of the script, and During starts at s.Now. It is moved to the
    // start, then to the moment of the change, and put back at the end so that Write goes on from
    // the true end.
    const float ends = s.Now;
    // Captures a bare pointer, which does not keep his figure alive: the role has to last as long
    // as the film calls this. The cape itself is asked for each time and may be absent.
    s.Always([=, body = vyrn.Acts.get()](float t) {
        if (const auto cape = body->Is().Cape) cape->Object()->SetActive(t < stiffens);
    });
    s.Now = 0, s.During<game::CapeControlTrack>(stiffens, {.Main = 5, .AngleY = 40, .Turbulence = 1.3f});
    s.Now = stiffens, s.During<game::CapeControlTrack>(60, {.Main = 0, .HideCape = true});
    s.Now = ends;
}

// The scenes are written one after another on the one clock s.Now, and each leaves it where the
// next begins, so their order is the order of the film. Two moments are handed on: turned, when
// the stone begins, and hits, when the punch lands. What needs the end of the film stands after
// the last scene, when s.Now has reached it.
void Write(Screenplay& s) {
    Role& vyrn = s.CastHero(ComesUp() - Up * 3.4f, East);
    Role& mira = cast::Mira(s, On(80, 1, White), West);
    Giant& mutant = Giant::Enters(s, foes::MutantBody(), On(17, 0, Rim + 7), East);
    const auto fire = engine::Instantiate(Effect("furnace"), mutant.Bone(HumanBone::Chest));
    fire->SetLocalPosition({0, 1.2f, -0.7f});
    s.Run([](float) { OpenPupil(1); });
    Ashes ashes(s, mutant, On(0, 0, Rim), On(12, 0, Rim + 10));
    Crust stone(s, vyrn, Touched);
    stone.Wears(cast::StiffCape(s));
    const auto pot = cast::PenPot(s);
    pot->SetPose({PupilsRim(), engine::FromEuler(0, 140, 0)});  // its pens behind the cone
    Thing& cone = s.Brings(cast::Cone(s, true), [=](float) {
        return Pose{PupilsRim() + Up * 0.022f, engine::FromEuler(4, -25, -4)};
    });
    Heard& air = s.Sound(Make(WindAbove()), 0.35f, 60, 1, 0.3f);

    OneSmallBite(s, vyrn, cone);
    // The time is taken when this line runs, right after the first scene: the pot is there for the
    // bite and gone for all that follows.
    s.Always([pot, until = s.Now](float t) { pot->SetActive(t < until); });
    HerRun(s, mira);
    IHurried(s, vyrn, mira, cone);
    ItStaysUp(s, ashes, air);
    BetweenItAndHer(s, vyrn, mutant, cone);
    const float turned = AlmostGently(s, vyrn, mutant, stone);
    const float hits = WhereHeStood(s, vyrn, mutant);
    SheHasSeenThisBefore(s, mira, cone, hits);

    stone.Goes();
    vyrn.Acts->Hang(turned, s.Now);
    // The cloth disappears 0.7 s after the stone has begun; the stiff cape which the stone wears
    // is there in its place.
    HideCape(s, vyrn, turned + 0.7f);
    // The mutant is only switched off here, at the end, and never on, so this does not disturb
    // whatever shows or hides it earlier. The cone is set both ways at every call.
    s.Always([figure = mutant.Figure(), thing = cone.Object(), ends = s.Now](float t) {
        if (t >= ends) figure->SetActive(false);
        thing->SetActive(t < ends);
    });
    // The pupil belongs to the place and not to the film, which has held it open; left alone it
    // would stay so.
    s.AtEnd([] { OpenPupil(0); });
}

const StoryFilm Added{films::VyrnyDeathKey, Write, {.Sky = "Sunrise", .Next = films::VyrnBlasted}};

}  // namespace
}  // namespace content
