// He has saved them all. From below it looks different. And then he is on time.
#include "content/hero/clips/HeroClips.h"
#include "content/staging/Fear.h"
#include "content/staging/Film.h"
#include "content/story/Films.h"
#include "content/story/cast/Cabin.h"
#include "content/story/cast/Shell.h"
#include "content/story/chapter6/Brood.h"
#include "game/cinematics/tracks/BloomTrack.h"

namespace content {
namespace {

using namespace staging;
using namespace brood;
using engine::Ref, engine::SceneObject, engine::Up;
using enum FaceShape;
// Plays a film in two places on one clock: first a blow and a fire in space, then a cabin at the
// harbour, by day and again at sunset. Write casts everybody and calls the scenes in order; they
// place their cues at s.Now and push it on. Two moments tie the parts together: below, when the
// giant appears, and evening, when he and those in the cabin vanish and from which the strokes of
// the bell are counted. The chalk is made in one scene and handed on to the next two.
constexpr staging::Side Left = staging::Side::Left, Right = staging::Side::Right;
constexpr Color Earth{0.45f, 0.62f, 1}, Sunny{1, 0.80f, 0.56f}, Fire{1, 0.46f, 0.14f}, Sky{0.6f, 0.7f, 1};
constexpr float ToSun = InTheEvening.Compass;

const Mien Works = Face({{Anger, 34}}), Breathes = Face({{O, 44}, {BrowsUp, 20}}),
           Pleased = Face({{Smile, 40}, {Cheeks, 18}, {BrowsUp, 16}}), Wide = Face({{BrowsUp, 95}, {Sad, 10}}),
           Pleads = Face({{Sad, 44}, {BrowsUp, 40}}), Knows = Face({{Sad, 56}, {BrowsUp, 30}}),
           Hopes = Face({{Smile, 26}, {BrowsUp, 26}}), Missing = Face({{Sad, 40}, {BrowsUp, 30}}),
           Waits = Face({{Sad, 22}, {BrowsUp, 12}});

Point LampOf(const Pose& crane) { return Fixed(crane.ToWorld(cast::cabin::Hook - Up * 0.3f)); }

/// In each of his eyes stands a man with a cape.
void StandsIn(Screenplay& s, const Role& child, float from, float until) {
    const Vec3 left = child.Acts->Bone(engine::HumanBone::LeftEye)->Position(),
               right = child.Acts->Bone(engine::HumanBone::RightEye)->Position();
    // The distance between the eyes is the unit for size and offset, so the reflection fits a head
    // of another scale. With eyes 0.06 apart, the figure is scaled to about 0.028 and stands about
    // 0.028 in front of the eye. It is measured once, when the scene is written.
    const float apart = engine::Distance(left, right);
    for (const auto eye : {engine::HumanBone::LeftEye, engine::HumanBone::RightEye}) {
        const auto fire = cast::HisFire(s.Stage());
        fire->SetLocalScale(apart * 0.46f);
        s.Brings(fire, On(child, eye, {Vec3(0, -0.28f, 0.47f) * apart, engine::FromEuler(0, 180, 0)}));
        s.Always([=, acts = child.Acts.get()](float t) {
            constexpr float Shut = 40;  // percent
            // The figure stands in front of the eye and not in it, so it would be seen before a
            // closed lid. From 40 percent of a blink it is therefore hidden.
            fire->SetActive(t >= from && t < until && acts->Shape(Blink) < Shut);
        });
    }
}

/// In space, between him and the shell.
Vec3 At(float right, float up, float ahead) { return Midst + engine::FromEuler(0, ToSun, 0) * Vec3(right, up, ahead); }
const Pose& Crane = cast::cabin::Place;
constexpr float Ahead = cast::cabin::Looks, Back = Ahead + 180;
// From the cabin 1500 over 2600 fills about 30 degrees of the view. To keep him as large, change
// both in the same proportion.
constexpr float Away = 2600, Tall = 1500;  // metres: a burning man, as large as the sky

void TheLastOne(Screenplay& s, Role& vyrn) {
    const Ref<SceneObject> last = PutLarva(s.Stage(), 1.1f);
    const Vec3 meets = At(0.15f, 1.5f, 5.1f);
    const float bursts = s.Now + 2.7f;
    s.Always([=](float t) {
        // Measured from t = 0 and not from the start of the scene, so this has to remain the
        // film's first scene. The square lets the larva gather speed: at half the time it has
        // covered a quarter of the way, and min stops it at meets.
        const float share = t / bursts;
        last->SetActive(t < bursts);
        last->SetPose({Mix(At(3, 3, 14), meets, std::min(share * share, 1.f)),
                       engine::LookRotation(At(0, 1, 0) - meets) * engine::FromEuler(0, 0, 30 * std::sin(t * 6))});
    });
    vyrn.Feels(Works, 0).Looks(Fixed(meets));
    vyrn.Holds(Right, Before(vyrn, {0.26f, 1.30f, 0.10f}, {0, 0.3f, 1}, {-1, 0, 0}, 1), 0.01f);
    s.Cut("the last one", Frame(Fixed(At(0.1f, 1.35f, 4)), 4.6f)
                              .Lens(32)
                              .From(ToSun + 118)
                              .Above(0.2f)
                              .Frame(0.5f, 0.5f)
                              .Stop(11)
                              .Lit(ToSun + 60, 20, Earth, 1));
    // Reckoned back from bursts, so that the fist, which takes 0.12 s, sets off 0.16 s before and
    // has arrived when the larva disappears. Waits put in above are absorbed as long as they stay
    // under 2.54 s in all.
    s.Wait(bursts - 0.16f - s.Now);
    vyrn.Holds(Right, Before(vyrn, {0.10f, 1.50f, 0.72f}, {0, 0, 1}, {0, -1, 0}, 1), 0.12f).Leans(10, 0.12f);
    s.Wait(0.16f);
    s.Shows("nullite burst", meets, 1.2f, 3), s.Shows("cold hit", meets, 2.5f, 3);
    s.Sound("foe/stone-move-1", 0.6f), s.Sound("hero/punch-1", 0.9f), s.Shakes("blow");
    s.Wait(1.2f);
}

/// Behind him it burns, and he is pleased.
void ItCatchesFire(Screenplay& s, cast::Shell& shell, Role& vyrn) {
    vyrn.Lowers(Right, 0.01f).Leans(0, 0.01f).Plays(hero::Hover(), 0);
    shell.Burns(5.5f);
    s.Cut("it catches fire", Frame(Fixed(At(0, 1.6f, 15)), 11)
                                 .Lens(35)
                                 .From(ToSun + 180)
                                 .Above(-16 * 0.292f)
                                 .Frame(0.5f, 0.5f)
                                 .Stop(11)
                                 .Pushes(0.06f));
    s.Sound("destruction/fire-loop", 0.5f, 5, 1, 0.1f);
    // Lasts as long as the Wait below, so the glare ends with the cut to his face.
    s.During<game::BloomTrack>(2.9f, {.intensity = 9, .threshold = 0.6f});
    s.Wait(2.9f);
    vyrn.Recovers(0.01f).Looks(Fixed(At(0, 2, 15))).Feels(Works, 0);
    s.Cut("he has done it", Frame(vyrn.Acts->Eyes(), 0.66f)
                                .Lens(75)
                                .From(ToSun + 22)
                                .Frame(0.46f, 0.56f)
                                .Stop(4)
                                .Lit(ToSun - 40, 5, Fire, 0.5f)
                                .Lit(ToSun + 100, 15, Earth, 1.1f));
    s.Wait(0.5f);
    vyrn.Feels(Breathes, 0.4f);
    s.Wait(0.9f);
    vyrn.Feels(Pleased, 0.6f);
    s.Wait(1.1f);
}

/// What it looks like to whom he wanted to save. Returns what one hears of it.
std::array<Heard*, 3> TheSameFromBelow(Screenplay& s, SceneObject& giant, Role& mira, Role& vyrny) {
    // 2600 out, two degrees beside the cabin's own direction, and 0.03 * 2600 = 78 above its
    // height.
    const Vec3 stands = Crane.Position + engine::FromEuler(0, Ahead + 2, 0) * Vec3(0, 0.03f, 1) * Away;
    giant.SetPose({stands, engine::FromEuler(0, Ahead + 2, 0)});
    giant.SetLocalScale(Tall);
    Heard& harbour = s.Sound("air/harbour", 0.5f, 60, 0.2f, 0.05f);
    Heard& roars = s.Sound("destruction/fire-loop", 0.25f, 30, 0.4f, 0.4f);
    vyrny.Looks(Fixed(stands + Up * (Tall * 0.6f)), 1, 0).Feels(Wide, 0);
    mira.Looks(Fixed(stands + Up * (Tall * 0.6f)), 1, 0).Feels(Pleads, 0);
    s.Cut("as large as the sky", Frame(Fixed(Crane.ToWorld({0.12f, 1.0f, 0.8f})), 1.45f)
                                     .Lens(24)
                                     .From(Back - 5)
                                     .Above(-0.10f)
                                     .Frame(0.54f, 0.20f)
                                     .Stop(11)
                                     .Pushes(0.06f));
    s.Wait(3.4f);
    s.Cut("in his eyes", Frame(vyrny.Acts->Eyes(), 0.24f)
                             .Lens(100)
                             .From(Ahead - 5)
                             .Above(0.01f)
                             .Frame(0.5f, 0.5f)
                             .Stop(8)
                             .Pushes(0.1f)
                             .Lit(Ahead + 35, 20, Fire, 1.6f));
    // The waits from here to the end of the scene come to 1.7 + 0.75 + 0.45 = 2.9 s, so 2.95 s
    // covers the shot with a little to spare. A longer shot needs a longer window.
    StandsIn(s, vyrny, s.Now, s.Now + 2.95f);
    s.Wait(1.7f);
    Heard& thunder = s.Sound("air/thunder-1", 1);
    s.Shakes("step of a giant");
    vyrny.Starts(1);
    s.Wait(0.75f);
    vyrny.Covers(Left, 0.35f).Covers(Right, 0.3f);
    s.Wait(0.45f);
    // Pointers, because an array can't hold references. Write silences all three at the same
    // moment.
    return {&harbour, &roars, &thunder};
}

void ThatsOnlyHim(Screenplay& s, Role& mira, const Role& vyrny) {
    mira.Looks(vyrny, 1, 0.4f).Leans(12, 0.4f);
    mira.Holds(Right, Before(mira, {0.30f, 1.02f, 0.52f}, {0.3f, 0.3f, 1}, {1, -0.2f, 0}, 0.2f), 0.5f);
    s.Cut("only him", Frame(Fixed(Crane.ToWorld({-0.08f, 1.22f, 0.4f})), 1.45f)
                          .Lens(40)
                          .From(Ahead - 16)
                          .Above(0.05f)
                          .Frame(0.5f, 0.5f)
                          .Stop(8)
                          .Lit(Ahead + 40, 20, Fire, 1.5f)
                          .Lit(Ahead - 70, 25, Sky, 1));
    s.Wait(0.7f);
    mira.Says("alien-space-end/only-him", "That's only him. | Vyrny. | That's only…",
              {[&] { mira.Leans(18, 0.5f); }, [&] { mira.Looks(LampOf(Crane), 1, 0); }}, Whisper);
    s.Wait(0.5f);
    s.Cut("in mid-swing", Frame(LampOf(Crane), 0.95f)
                              .Lens(50)
                              .From(Ahead - 24)
                              .Above(-0.25f)
                              .Frame(0.5f, 0.6f)
                              .Stop(5.6f)
                              .Circles(5)
                              .Lit(Ahead + 40, 20, Fire, 1.3f));
    s.Wait(1.9f);
}

constexpr float Between = 1.2f;  // seconds from stroke to stroke of the bell

/// He has never been on time before.
void SevenOClock(Screenplay& s, Role& vyrn) {
    const float evening = s.Now;
    const Vec3 before = Crane.ToWorld({0.05f, -0.34f, 1.74f});
    // Puts him at his starting point in next to no time. The short wait lets that end before the
    // real flight is cued, which then sets out from there and not from space.
    vyrn.Moves(before + Vec3(-6, -10, -5), Back, 0.001f).Feels(Hopes, 0);
    s.Wait(0.01f);
    const auto strikes = Make(Bell());
    // A sound starts at s.Now, so the clock is set by hand to each stroke: evening + 0.3, + 1.5
    // and so on to + 7.5. The last ones fall into the next scene, which is why they are all laid
    // down beforehand.
    for (int i = 0; i < 7; ++i) s.Now = evening + 0.3f + Between * float(i), s.Sound(strikes, 0.6f);
    // Back to where the clock stood before the loop; otherwise the flight and the cut would wait
    // for the last stroke.
    s.Now = evening + 0.01f;
    s.Sky("Sunset");
    vyrn.Plays(hero::Hover(), 0).Moves(before, Back, 3.9f);
    s.Cut("on time", Frame(Fixed(Crane.ToWorld({0, 0.4f, 0})), 14)
                         .Lens(40)
                         .From(Ahead - 163)
                         .Above(-2.6f)
                         .Frame(0.5f, 0.5f)
                         .Stop(11)
                         .Pushes(0.05f));
    s.Wait(3.9f);
    vyrn.Plays(hero::Hover(), 0.4f);
    s.Wait(0.5f);
}

// evening has to be the value SevenOClock began with, since the strokes were laid from that. In
// Write nothing may move the clock between taking it and calling that scene.
void NobodyIsThere(Screenplay& s, Role& vyrn, float evening) {
    vyrn.Recovers(0.01f).Looks(Fixed(Crane.ToWorld({0, 1.2f, 0})));
    vyrn.Holds(
        Right,
        [head = vyrn.Acts.get(), from = s.Now](float t) {
        const Ref<SceneObject> bone = head->Bone(engine::HumanBone::Head);
        // Runs from 0 to 1 and back in about 1.5 s, beginning at 0 because from is the start of
        // the hold. The hand travels from 0.07 before the head bone to 0.08 behind it, and follows
        // the head as it reads the bone at that moment.
        const float strokes = 0.5f - 0.5f * std::cos((t - from) * 4.2f);
        return Grip{
            bone->Position() + bone->Rotation() * Vec3(0.045f, 0.225f - 0.02f * strokes, 0.07f - 0.15f * strokes),
            bone->Rotation() * Vec3(-0.5f, 0, -1), bone->Rotation() * Vec3(0, -1, 0), 0.1f};
        },
        0.01f);
    s.Cut("his hair", Frame(vyrn.At({0, 1.52f, 0}), 1.7f)
                          .Lens(35)
                          .From(Back - 17)
                          .Above(0.02f)
                          .Frame(0.40f, 0.50f)
                          .Stop(8)
                          .Lit(Back - 45, 15, Sky, 1.3f)
                          .Lit(Back + 60, 20, Sunny, 0.6f));
    s.Wait(1.7f);
    vyrn.Lowers(Right, 0.5f);
    // Waits for the bell and not for a fixed time: the clock stands at evening + 6.11 and the cut
    // is due at evening + 7.65, which leaves 1.54 s. If the shots before grow longer than that,
    // the wait turns negative.
    s.Wait(evening + 0.3f + 6 * Between + 0.15f - s.Now);  // the seventh stroke
    s.Cut("nobody", Frame(Fixed(Crane.ToWorld({0, 1.32f, -0.1f})), 1.7f)
                        .Lens(24)
                        .From(Ahead - 12)
                        .Above(0.1f)
                        .Frame(0.5f, 0.48f)
                        .Stop(11)
                        .Pushes(0.05f));
    s.Wait(2.6f);
    s.Cut("the sea, the seat", Frame(vyrn.Acts->Eyes(), 1.0f)
                                   .Lens(60)
                                   .From(Back - 17)
                                   .Frame(0.42f, 0.58f)
                                   .Stop(5.6f)
                                   .Pushes(0.05f)
                                   .Lit(Back - 50, 15, Sky, 1.3f)
                                   .Lit(Back + 60, 20, Sunny, 0.5f));
    vyrn.Feels(Missing, 0.8f);
    s.Wait(0.6f);
    vyrn.Looks(Fixed(Crane.ToWorld({-30, -6, 12})), 1, 0.2f);
    s.Wait(1.4f);
    vyrn.Looks(Fixed(Crane.ToWorld({0, 0.5f, -0.3f})), 1, 0);
    s.Wait(1.2f);
}

Thing& AStumpOfChalk(Screenplay& s, Role& vyrn) {
    const Vec3 sill = Crane.ToWorld(cast::cabin::Sill);
    const engine::Quat turn = Crane.Rotation;
    Thing& chalk = s.Brings(cast::Chalk(s), Lies(sill, engine::ToEuler(turn * engine::FromEuler(0, 25, 90))));
    // The hand follows the chalk and not the other way round. So OneStroke need only move the
    // chalk, and the fingers go along until Lowers lets go. The chalk is caught by reference, so
    // it must live as long as the hold; turn is a copy, as it is a local.
    const Hold pinches = [&chalk, turn](float t) {
        return Grip{chalk.PoseAt(t).Position + turn * Vec3(0, 0.035f, 0.01f), turn * Vec3(0.2f, -0.45f, -1),
                    turn * Vec3(0.3f, -1, 0.3f), 0.75f};
    };
    vyrn.Looks(Fixed(sill), 1, 0);
    s.Cut("a stump of chalk",
          Frame(Fixed(sill + Up * 0.03f), 0.24f).Lens(60).From(Ahead - 60).Above(0.16f).Frame(0.5f, 0.42f).Stop(8));
    s.Wait(0.8f);
    vyrn.Holds(Right, pinches, 0.6f);
    s.Wait(0.75f);
    chalk.Go(s.Now, 0.5f,
             Lies(sill + turn * Vec3(0, 0.2f, 0.06f), engine::ToEuler(turn * engine::FromEuler(0, 25, 60))));
    s.Wait(0.45f);
    return chalk;
}

void OneStroke(Screenplay& s, Role& vyrn, Thing& chalk) {
    const Vec3 pane = Crane.ToWorld(cast::cabin::Stroke);
    const engine::Quat turn = Crane.Rotation;
    // The two waits before the chalk goes down, 0.6 and 0.3 s, add up to these 0.9 s. Shift one
    // without the other and the line appears before or after the chalk.
    const float draws = s.Now + 0.9f;
    constexpr float Takes = 0.8f, Long = 0.24f;
    const auto stroke = cast::ChalkStroke(s.Stage());
    stroke->SetPose({pane, turn});
    s.Always([=](float t) {
        const float share = engine::Clamp01((t - draws) / Takes);
        // Hidden until the drawing starts, then stretched along y from a hundredth to its full
        // length. The lower bound keeps the scale off zero, where the transform couldn't be
        // inverted.
        stroke->SetActive(share > 0), stroke->SetLocalScale({1, std::max(share, 0.01f), 1});
    });
    const engine::Quat writes = turn * engine::FromEuler(70, 0, 0);
    chalk.Go(s.Now, 0.01f, Lies(pane + turn * Vec3(0, 0.02f, 0.10f), engine::ToEuler(writes)));
    s.Cut("one stroke", Frame(Fixed(pane - Up * 0.08f), 0.72f)  // from inside: he, his hand, and the pane between
                            .Lens(40)
                            .From(Back - 4)
                            .Above(0.02f)
                            .Frame(0.36f, 0.5f)
                            .Stop(4)
                            .Pushes(0.05f)
                            .Lit(Back - 45, 15, Sky, 1.3f)
                            .Lit(Back + 60, 20, Sunny, 0.6f));
    vyrn.Looks(Fixed(pane), 1, 0).Feels(Waits, 0.3f);
    s.Wait(0.6f);
    chalk.Go(s.Now, 0.3f, Lies(pane + turn * Vec3(0, 0, 0.04f), engine::ToEuler(writes)));
    s.Wait(0.3f);
    // Goes down by Long in the same Takes in which the stroke grows, at the same moment, so the
    // end of the line keeps up with the chalk if both run evenly.
    chalk.Go(s.Now, Takes, Lies(pane + turn * Vec3(0, -Long, 0.04f), engine::ToEuler(writes)));
    s.Sound(Make(Chalks()), 1);
    s.Wait(Takes + 0.35f);
    vyrn.Lowers(Right, 0.8f);
    s.Wait(1.2f);
    s.Cut("so this is waiting", Frame(vyrn.Acts->Eyes(), 0.80f)
                                    .Lens(60)
                                    .From(Back - 6)
                                    .Frame(0.56f, 0.58f)
                                    .Stop(4)
                                    .Pushes(0.05f)
                                    .Lit(Back - 45, 15, Sky, 1.3f));
    s.Wait(1.9f);
}

void BeforeTheWindow(Screenplay& s, Role& vyrn, Thing& chalk) {
    vyrn.Lowers(Right, 0.01f).Plays(hero::Hover(), 0);
    // Moved under the cut, after the hand has been lowered. It lies at 40 degrees and not at 25 as
    // before, for somebody has had it in his hand.
    chalk.Go(s.Now, 0,
             Lies(Crane.ToWorld(cast::cabin::Sill), engine::ToEuler(Crane.Rotation * engine::FromEuler(0, 40, 90))));
    s.Cut("before the window",
          Frame(vyrn.At({0, 1.55f, 0}), 4).Lens(24).From(Ahead).Above(0.5f).Frame(0.5f, 0.5f).Stop(11));
    s.Wait(1.8f);
}

void Write(Screenplay& s) {
    cast::Shell shell(s, At(0, 0.4f, 15), ToSun, InTheEvening.Steep);
    Role& vyrn = s.CastHero(At(0, 0, 3), ToSun);
    Role& mira = cast::Mira(s, Crane.ToWorld({-0.58f, 0, 0.16f}), Ahead);
    Role& vyrny = cast::Vyrny(s, Crane.ToWorld(cast::cabin::Desk + Vec3(0.12f, 0, 0)), Ahead);
    Fear fear(s);
    const auto lamp = cast::CabinLamp(s.Stage());
    // LampSwings is given fear(t) in place of the plain time. The function copies fear here,
    // before Begins and Ends are called, so those reach the lamp through what copies of a Fear
    // share.
    s.Always([=](float t) { lamp->SetPose(Crane * Pose{cast::cabin::Hook, cast::LampSwings(fear(t))}); });
    const Thing& helmet = s.Brings(cast::Helmet(s), cast::OnHead(vyrny));

    Heard& air = s.Sound("air/space", 0.5f, 30, 0.8f, 0.2f);
    TheLastOne(s, vyrn);
    ItCatchesFire(s, shell, vyrn);
    s.Silence(air, 0.05f);

    const float below = s.Now;
    s.Sky("Afternoon");
    const Ref<SceneObject> giant = cast::HisFire(s.Stage());
    const auto heard = TheSameFromBelow(s, *giant, mira, vyrny);
    fear.Begins();
    for (Heard* sound : heard) s.Silence(*sound, 0.05f);
    s.Sound("film/hiccup");
    Heard& stillness = s.Sound("film/stillness", 0.6f, 60, 0.3f, 0.3f);
    ThatsOnlyHim(s, mira, vyrny);
    fear.Ends();
    s.Silence(stillness, 0.4f);

    const float evening = s.Now;
    // Can be hung up only now that evening is known. The window opens with the first shot in the
    // cabin and closes with the last before sunset, so he is seen neither in space nor behind the
    // empty window.
    s.Always([=](float t) { giant->SetActive(t >= below && t < evening); });
    // Mira, Vyrny and his helmet are gone from evening on, as NobodyIsThere shows the cabin empty.
    // The functions hold their own copy of gone, since the loop variable ends with each round.
    for (const Ref<SceneObject>& gone : {mira.Acts->Is().Object, vyrny.Acts->Is().Object, helmet.Object()})
        s.Always([=](float t) { gone->SetActive(t < evening); });
    Heard& dusk = s.Sound("air/harbour", 0.4f, 60, 0.5f, 1);
    SevenOClock(s, vyrn);
    NobodyIsThere(s, vyrn, evening);
    Thing& chalk = AStumpOfChalk(s, vyrn);
    OneStroke(s, vyrn, chalk);
    BeforeTheWindow(s, vyrn, chalk);
    s.Silence(dusk, 0.8f);
}

const StoryFilm Added{films::AlienSpaceEndKey, Write, {.Sky = "Space"}};

}  // namespace
}  // namespace content
