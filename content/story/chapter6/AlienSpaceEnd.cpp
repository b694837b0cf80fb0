// He has saved them all. From below it looks different. And then he is on time.
#include "content/hero/clips/HeroClips.h"
#include "content/staging/Fear.h"
#include "content/staging/Film.h"
#include "content/story/Films.h"
#include "content/story/cast/Cabin.h"
#include "content/story/cast/Shell.h"
#include "content/story/chapter6/Brood.h"

namespace content {
namespace {

using namespace staging;
using namespace brood;
using engine::Ref, engine::SceneObject, engine::Up;
using enum FaceShape;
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
    const float apart = engine::Distance(left, right);
    for (const auto eye : {engine::HumanBone::LeftEye, engine::HumanBone::RightEye}) {
        const auto fire = cast::HisFire(s.Stage());
        fire->SetLocalScale(apart * 0.46f);
        s.Brings(fire, On(child, eye, {Vec3(0, -0.28f, 0.47f) * apart, engine::FromEuler(0, 180, 0)}));
        s.Always([=, acts = child.Acts.get()](float t) {
            constexpr float Shut = 40;  // percent
            fire->SetActive(t >= from && t < until && acts->Shape(Blink) < Shut);
        });
    }
}

void Write(Screenplay& s) {
    const auto at = [](float right, float up, float ahead) {
        return Midst + engine::FromEuler(0, ToSun, 0) * Vec3(right, up, ahead);
    };
    const Pose crane = cast::cabin::Place;
    const float ahead = cast::cabin::Looks, back = ahead + 180;
    cast::Shell shell(s, at(0, 0.4f, 15), ToSun, InTheEvening.Steep);
    Role& vyrn = s.CastHero(at(0, 0, 3), ToSun);
    Role& mira = cast::Mira(s, crane.ToWorld({-0.58f, 0, 0.16f}), ahead);
    const Vec3 desk = crane.ToWorld(cast::cabin::Desk + Vec3(0.12f, 0, 0));
    Role& vyrny = cast::Vyrny(s, desk, ahead);
    const Point his = vyrn.Acts->Eyes(), eyes = vyrny.Acts->Eyes();
    Fear fear(s);

    const auto lamp = cast::CabinLamp(s.Stage());
    s.Always([=](float t) { lamp->SetPose(crane * Pose{cast::cabin::Hook, cast::LampSwings(fear(t))}); });
    const Thing& helmet = s.Brings(cast::Helmet(s), cast::OnHead(vyrny));

    // ---- the last one ----
    const Ref<SceneObject> last = PutLarva(s.Stage(), 1.1f);
    const Vec3 meets = at(0.15f, 1.5f, 5.1f);
    const float bursts = s.Now + 2.7f;
    s.Always([=](float t) {
        const float share = t / bursts;
        last->SetActive(t < bursts);
        last->SetPose({Mix(at(3, 3, 14), meets, std::min(share * share, 1.f)),
                       engine::LookRotation(at(0, 1, 0) - meets) * engine::FromEuler(0, 0, 30 * std::sin(t * 6))});
    });
    Heard& air = s.Sound("air/space", 0.5f, 30, 0.8f, 0.2f);
    vyrn.Feels(Works, 0).Looks(Fixed(meets));
    vyrn.Holds(Right, Before(vyrn, {0.26f, 1.30f, 0.10f}, {0, 0.3f, 1}, {-1, 0, 0}, 1), 0.01f);
    s.Cut("the last one", Frame(Fixed(at(0.1f, 1.35f, 4)), 4.6f)
                              .Lens(32)
                              .From(ToSun + 118)
                              .Above(0.2f)
                              .Frame(0.5f, 0.5f)
                              .Stop(11)
                              .Lit(ToSun + 60, 20, Earth, 1));
    s.Wait(bursts - 0.16f - s.Now);
    vyrn.Holds(Right, Before(vyrn, {0.10f, 1.50f, 0.72f}, {0, 0, 1}, {0, -1, 0}, 1), 0.12f).Leans(10, 0.12f);
    s.Wait(0.16f);
    s.Shows("nullite burst", meets, 1.2f, 3), s.Shows("cold hit", meets, 2.5f, 3);
    s.Sound("foe/stone-move-1", 0.6f), s.Sound("hero/punch-1", 0.9f);
    s.Wait(1.2f);

    // ---- the shell catches fire ----
    vyrn.Lowers(Right, 0.01f).Leans(0, 0.01f).Plays(hero::Hover(), 0);
    shell.Burns(5.5f);
    s.Cut("it catches fire", Frame(Fixed(at(0, 1.6f, 15)), 11)
                                 .Lens(35)
                                 .From(ToSun + 180)
                                 .Above(-16 * 0.292f)
                                 .Frame(0.5f, 0.5f)
                                 .Stop(11)
                                 .Pushes(0.06f));
    s.Sound("destruction/fire-loop", 0.5f, 5, 1, 0.1f);
    s.Wait(2.9f);
    vyrn.Recovers(0.01f).Looks(Fixed(at(0, 2, 15))).Feels(Works, 0);
    s.Cut("he has done it", Frame(his, 0.66f)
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

    // ---- the same from below ----
    s.Silence(air, 0.05f);
    const float below = s.Now;
    s.Sky("Afternoon");
    const auto giant = cast::HisFire(s.Stage());
    constexpr float Away = 2600, Tall = 1500;
    const Vec3 stands = crane.Position + engine::FromEuler(0, ahead + 2, 0) * Vec3(0, 0.03f, 1) * Away;
    giant->SetPose({stands, engine::FromEuler(0, ahead + 2, 0)});
    giant->SetLocalScale(Tall);
    Heard& harbour = s.Sound("air/harbour", 0.5f, 60, 0.2f, 0.05f);
    Heard& roars = s.Sound("destruction/fire-loop", 0.25f, 30, 0.4f, 0.4f);
    vyrny.Looks(Fixed(stands + Up * (Tall * 0.6f)), 1, 0).Feels(Wide, 0);
    mira.Looks(Fixed(stands + Up * (Tall * 0.6f)), 1, 0).Feels(Pleads, 0);
    s.Cut("as large as the sky", Frame(Fixed(crane.ToWorld({0.12f, 1.0f, 0.8f})), 1.45f)
                                     .Lens(24)
                                     .From(back - 5)
                                     .Above(-0.10f)
                                     .Frame(0.54f, 0.20f)
                                     .Stop(11)
                                     .Pushes(0.06f));
    s.Wait(3.4f);
    s.Cut("in his eyes", Frame(eyes, 0.24f)
                             .Lens(100)
                             .From(ahead - 5)
                             .Above(0.01f)
                             .Frame(0.5f, 0.5f)
                             .Stop(8)
                             .Pushes(0.1f)
                             .Lit(ahead + 35, 20, Fire, 1.6f));
    StandsIn(s, vyrny, s.Now, s.Now + 2.95f);
    s.Wait(1.7f);
    Heard& thunder = s.Sound("air/thunder-1", 1);
    vyrny.Starts(1);
    s.Wait(0.75f);
    vyrny.Covers(Left, 0.35f).Covers(Right, 0.3f);
    s.Wait(0.45f);

    // ---- that's only him ----
    fear.Begins();
    s.Silence(harbour, 0.05f), s.Silence(roars, 0.05f), s.Silence(thunder, 0.05f), s.Sound("film/hiccup");
    Heard& stillness = s.Sound("film/stillness", 0.6f, 60, 0.3f, 0.3f);
    mira.Looks(vyrny, 1, 0.4f).Leans(12, 0.4f);
    mira.Holds(Right, Before(mira, {0.30f, 1.02f, 0.52f}, {0.3f, 0.3f, 1}, {1, -0.2f, 0}, 0.2f), 0.5f);
    s.Cut("only him", Frame(Fixed(crane.ToWorld({-0.08f, 1.22f, 0.4f})), 1.45f)
                          .Lens(40)
                          .From(ahead - 16)
                          .Above(0.05f)
                          .Frame(0.5f, 0.5f)
                          .Stop(8)
                          .Lit(ahead + 40, 20, Fire, 1.5f)
                          .Lit(ahead - 70, 25, Sky, 1));
    s.Wait(0.7f);
    mira.Says("alien-space-end/only-him", "That's only him. | Vyrny. | That's only…",
              {[&] { mira.Leans(18, 0.5f); }, [&] { mira.Looks(LampOf(crane), 1, 0); }}, Whisper);
    s.Wait(0.5f);
    s.Cut("in mid-swing", Frame(LampOf(crane), 0.95f)
                              .Lens(50)
                              .From(ahead - 24)
                              .Above(-0.25f)
                              .Frame(0.5f, 0.6f)
                              .Stop(5.6f)
                              .Circles(5)
                              .Lit(ahead + 40, 20, Fire, 1.3f));
    s.Wait(1.9f);

    // ---- seven o'clock ----
    fear.Ends();
    s.Silence(stillness, 0.4f);
    const float evening = s.Now;
    const Vec3 before = crane.ToWorld({0.05f, -0.34f, 1.74f});
    vyrn.Moves(before + Vec3(-6, -10, -5), back, 0.001f).Feels(Hopes, 0);
    s.Always([=, her = mira.Acts->Is().Object, child = vyrny.Acts->Is().Object, hat = helmet.Object()](float t) {
        hat->SetActive(t < evening);
        giant->SetActive(t >= below && t < evening);
        her->SetActive(t < evening), child->SetActive(t < evening);
    });
    s.Wait(0.01f);
    Heard& dusk = s.Sound("air/harbour", 0.4f, 60, 0.5f, 1);
    const auto strikes = Make(Bell());
    constexpr float Between = 1.2f;
    for (int i = 0; i < 7; ++i) s.Now = evening + 0.3f + Between * float(i), s.Sound(strikes, 0.6f);
    s.Now = evening + 0.01f;
    s.Sky("Sunset");
    vyrn.Plays(hero::Hover(), 0).Moves(before, back, 3.9f);
    s.Cut("on time", Frame(Fixed(crane.ToWorld({0, 0.4f, 0})), 14)
                         .Lens(40)
                         .From(ahead - 163)
                         .Above(-2.6f)
                         .Frame(0.5f, 0.5f)
                         .Stop(11)
                         .Pushes(0.05f));
    s.Wait(3.9f);
    vyrn.Plays(hero::Hover(), 0.4f);
    s.Wait(0.5f);

    // ---- he smooths his hair ----
    vyrn.Recovers(0.01f).Looks(Fixed(crane.ToWorld({0, 1.2f, 0})));
    vyrn.Holds(
        Right,
        [head = vyrn.Acts.get(), from = s.Now](float t) {
        const Ref<SceneObject> bone = head->Bone(engine::HumanBone::Head);
        const float strokes = 0.5f - 0.5f * std::cos((t - from) * 4.2f);
        return Grip{
            bone->Position() + bone->Rotation() * Vec3(0.045f, 0.225f - 0.02f * strokes, 0.07f - 0.15f * strokes),
            bone->Rotation() * Vec3(-0.5f, 0, -1), bone->Rotation() * Vec3(0, -1, 0), 0.1f};
        },
        0.01f);
    const Shot inside = Frame(vyrn.At({0, 1.52f, 0}), 1.7f)
                            .Lens(35)
                            .From(back - 17)
                            .Above(0.02f)
                            .Frame(0.40f, 0.50f)
                            .Stop(8)
                            .Lit(back - 45, 15, Sky, 1.3f)
                            .Lit(back + 60, 20, Sunny, 0.6f);
    s.Cut("his hair", Shot(inside));
    s.Wait(1.7f);
    vyrn.Lowers(Right, 0.5f);
    s.Wait(evening + 0.3f + 6 * Between + 0.15f - s.Now);
    s.Cut("nobody", Frame(Fixed(crane.ToWorld({0, 1.32f, -0.1f})), 1.7f)
                        .Lens(24)
                        .From(ahead - 12)
                        .Above(0.1f)
                        .Frame(0.5f, 0.48f)
                        .Stop(11)
                        .Pushes(0.05f));
    s.Wait(2.6f);
    s.Cut("the sea, the seat", Frame(his, 1.0f)
                                   .Lens(60)
                                   .From(back - 17)
                                   .Frame(0.42f, 0.58f)
                                   .Stop(5.6f)
                                   .Pushes(0.05f)
                                   .Lit(back - 50, 15, Sky, 1.3f)
                                   .Lit(back + 60, 20, Sunny, 0.5f));
    vyrn.Feels(Missing, 0.8f);
    s.Wait(0.6f);
    vyrn.Looks(Fixed(crane.ToWorld({-30, -6, 12})), 1, 0.2f);
    s.Wait(1.4f);
    vyrn.Looks(Fixed(crane.ToWorld({0, 0.5f, -0.3f})), 1, 0);
    s.Wait(1.2f);

    // ---- one stroke ----
    const Vec3 sill = crane.ToWorld(cast::cabin::Sill), pane = crane.ToWorld(cast::cabin::Stroke);
    const engine::Quat turn = crane.Rotation;
    Thing& chalk = s.Brings(cast::Chalk(s), Lies(sill, engine::ToEuler(turn * engine::FromEuler(0, 25, 90))));
    const Hold pinches = [&chalk, turn](float t) {
        return Grip{chalk.PoseAt(t).Position + turn * Vec3(0, 0.035f, 0.01f), turn * Vec3(0.2f, -0.45f, -1),
                    turn * Vec3(0.3f, -1, 0.3f), 0.75f};
    };
    vyrn.Looks(Fixed(sill), 1, 0);
    s.Cut("a stump of chalk",
          Frame(Fixed(sill + Up * 0.03f), 0.24f).Lens(60).From(ahead - 60).Above(0.16f).Frame(0.5f, 0.42f).Stop(8));
    s.Wait(0.8f);
    vyrn.Holds(Right, pinches, 0.6f);
    s.Wait(0.75f);
    chalk.Go(s.Now, 0.5f,
             Lies(sill + turn * Vec3(0, 0.2f, 0.06f), engine::ToEuler(turn * engine::FromEuler(0, 25, 60))));
    s.Wait(0.45f);
    const float draws = s.Now + 0.9f;
    constexpr float Takes = 0.8f, Long = 0.24f;
    const auto stroke = cast::ChalkStroke(s.Stage());
    stroke->SetPose({pane, turn});
    s.Always([=](float t) {
        const float share = engine::Clamp01((t - draws) / Takes);
        stroke->SetActive(share > 0), stroke->SetLocalScale({1, std::max(share, 0.01f), 1});
    });
    const engine::Quat writes = turn * engine::FromEuler(70, 0, 0);
    chalk.Go(s.Now, 0.01f, Lies(pane + turn * Vec3(0, 0.02f, 0.10f), engine::ToEuler(writes)));
    s.Cut("one stroke", Frame(Fixed(pane - Up * 0.08f), 0.72f)  // from inside: he, his hand, and the pane between
                            .Lens(40)
                            .From(back - 4)
                            .Above(0.02f)
                            .Frame(0.36f, 0.5f)
                            .Stop(4)
                            .Pushes(0.05f)
                            .Lit(back - 45, 15, Sky, 1.3f)
                            .Lit(back + 60, 20, Sunny, 0.6f));
    vyrn.Looks(Fixed(pane), 1, 0).Feels(Waits, 0.3f);
    s.Wait(0.6f);
    chalk.Go(s.Now, 0.3f, Lies(pane + turn * Vec3(0, 0, 0.04f), engine::ToEuler(writes)));
    s.Wait(0.3f);
    chalk.Go(s.Now, Takes, Lies(pane + turn * Vec3(0, -Long, 0.04f), engine::ToEuler(writes)));
    s.Sound(Make(Chalks()), 1);
    s.Wait(Takes + 0.35f);
    vyrn.Lowers(Right, 0.8f);
    s.Wait(1.2f);
    s.Cut("so this is waiting", Frame(his, 0.80f)
                                    .Lens(60)
                                    .From(back - 6)
                                    .Frame(0.56f, 0.58f)
                                    .Stop(4)
                                    .Pushes(0.05f)
                                    .Lit(back - 45, 15, Sky, 1.3f));
    s.Wait(1.9f);

    vyrn.Lowers(Right, 0.01f).Plays(hero::Hover(), 0);
    chalk.Go(s.Now, 0, Lies(sill, engine::ToEuler(turn * engine::FromEuler(0, 40, 90))));
    s.Cut("before the window",
          Frame(vyrn.At({0, 1.55f, 0}), 4).Lens(24).From(ahead).Above(0.5f).Frame(0.5f, 0.5f).Stop(11));
    s.Wait(1.8f);
    s.Silence(dusk, 0.8f);
}

const StoryFilm Added{films::AlienSpaceEndKey, Write, {.Sky = "Space"}};

}  // namespace
}  // namespace content
