// Among the stone heads, in a low sun. Somebody has drawn him, and somebody else takes care of a blanket.
#include "content/figures/clips/Gait.h"
#include "content/foes/Acts.h"
#include "content/foes/Tells.h"
#include "content/hero/clips/HeroClips.h"
#include "content/places/Places.h"
#include "content/staging/Film.h"
#include "content/staging/Giant.h"
#include "content/story/Films.h"
#include "content/story/cast/Cast.h"
#include "content/story/chapter4/Drawing.h"

namespace content {
namespace {

using namespace staging;
using namespace drawing;
using engine::Up;
using enum FaceShape;
constexpr staging::Side Right = staging::Side::Right;
constexpr Color Sky{0.6f, 0.72f, 1}, Sun{1, 0.72f, 0.42f};
const Mien Curious = Face({{BrowsUp, 26}}), Counts = Face({{BrowsUp, 12}, {Anger, 18}, {Jaw, 3}}),
           Tries = Face({{Grin, 90}, {BrowsUp, 20}}), Offended = Face({{Anger, 26}, {Sad, 26}}),
           Wonder = Face({{BrowsUp, 50}, {Smile, 16}, {Jaw, 5}}), Hears = Face({{BrowsUp, 40}, {Sad, 30}});

constexpr float Passes = 2.4f;  // seconds of a foot over a blanket

/// He would rather not tread on anything.
void TreadsSoftly(foes::Puppet& p, float seconds) {
    // The golem's place moves 1.3 m forward in Passes seconds, in ItTreadsOnNothing, and the first
    // foot is shifted back here by the same amount, so it stays put on the ground. The second foot
    // covers 3.1 m in all. If Body and that move differ, the standing foot slides.
    constexpr float Body = 1.3f, Foot = 3.1f, High = 1.15f;  // metres
    foes::golem::Breathe(p, seconds);
    // Past 3.2 s nothing but the breathing is left, and the shifts of both feet are gone at once.
    // The scene has to leave this pose before then.
    if (seconds <= 0 || seconds > Passes + 0.8f) return;
    // The lift comes up in the first 0.7 s, begins to sink at Passes - 0.6 = 1.8 s and is gone at
    // 2.6 s. This counts on Eased staying at 0 before its span and at 1 after it. At 1.2 s up is
    // 1, and the foot hangs at its full 1.15 m.
    const float on = Eased(seconds / Passes), up = Eased(seconds / 0.7f) - Eased((seconds - Passes + 0.6f) / 0.8f);
    p.Feet[0].Off.z -= Body * on;
    p.Feet[1].Off += Vec3(0, High * up, Foot * Eased((seconds - 0.4f) / (Passes - 0.7f)) - Body * on);
    p.Feet[1].Pitch -= 9 * up;
    p.Add("body", foes::TurnZ, 5 * up);
    p.Add("arm*", foes::TurnZ, 34 * Eased(seconds / 0.7f));  // for balance
    p.Add("chest", foes::TurnX, 16 * up);
}

// The place is given as seen from the stone, turned by Looks. It is the same at whatever time one
// asks, which is why ThatShort may take small(0) for the whole scene.
Point OnStone(Vec3 at) { return Fixed(engine::Pose{Stone, engine::FromEuler(0, Looks, 0)}.ToWorld(at)); }

void SevenAndABlanket(Screenplay& s, Role& vyrn) {
    vyrn.Looks(Fixed(Beside(Hill, 90, 50, 18))).Feels(Curious, 0).Goes(Beside(Hill, GapLies, 33), GapLies, 0.9f);
    s.Cut("seven of them", Frame(Fixed(Beside(Hill, GapLies, 12, 3)), 78)  // one has to see the gap
                               .Lens(21)
                               .From(GapLies - 8)
                               .Above(32)
                               .Frame(0.5f, 0.42f)
                               .Stop(16)
                               .Pushes(0.05f));
    s.Wait(3.4f);
    // A move of a thousandth of a second is a jump. The short wait after it lets the jump end
    // before the next move begins, and the cut follows at once, so he isn't seen on the way from
    // one place to the other.
    vyrn.Moves(Beside(Blanket, Looks + 10, 3.6f), GapLies, 0.001f);
    s.Wait(0.01f);
    vyrn.Goes(Beside(Blanket, Looks + 10, 1.0f), GapLies, 0.9f).Looks(Fixed(Blanket));
    s.Cut("a blanket", Frame(Fixed(Blanket + Up * 0.1f), 0.95f)
                           .Lens(35)
                           .From(GapLies - 12)
                           .Above(0.34f)
                           .Frame(0.5f, 0.30f)
                           .Stop(5.6f)
                           .Pushes(0.06f));
    s.Wait(2.8f);
}

/// Three people are drawn there. One of them has teeth.
void SomebodyHasDrawnHim(Screenplay& s, Role& vyrn) {
    const Point teeth = OnStone({-0.27f, 0.85f, 0.32f});
    vyrn.Moves(Beside(Beside(Stone, Looks, 1.05f), Looks - 90, 0.86f), 135, 0.001f);
    s.Wait(0.01f);
    vyrn.Takes(Sitting(), 0.01f).Looks(teeth);
    s.Cut("three people", Frame(Fixed(Beside(Beside(Stone, Looks, 0.3f, 0.6f), Looks + 90, 0.14f)), 1.25f)
                              .Lens(60)
                              .From(Looks)
                              .Above(0.1f)
                              .Frame(0.5f, 0.5f)
                              .Stop(8)
                              .Pushes(0.07f));
    s.Wait(3);
    const float counts = s.Now;
    vyrn.Moves(Beside(Beside(Stone, Looks, 0.84f), Looks - 90, 0.74f), 125, 0.001f);
    vyrn.Feels(Counts).Holds(
        Right,
        [=](float t) {
        // The finger waits 0.4 s, as long as the hand takes to arrive, then goes on by one tooth
        // in 0.28 s. floor makes it hop instead of slide. One second after counts that is 0.6 /
        // 0.28 = 2.14, so tooth 2, at -0.02 m. The clamp ends it at tooth 6, at 0.08 m, after 2.08
        // s, just within the wait of 2.2 s below.
        const float tooth = std::floor(std::clamp((t - counts - 0.4f) / 0.28f, 0.f, 6.f));
        return Grip{teeth(t) + engine::FromEuler(0, Looks, 0) * Vec3(-0.07f + 0.025f * tooth, -0.10f, 0.10f),
                    Vec3(0, 0.5f, 0) + engine::FromEuler(0, Looks, 0) * -engine::Forward, -Up, 0.85f, true};
        },
        0.4f);
    s.Cut("he counts", Frame(Fixed(Beside(Beside(Stone, Looks, 0.68f, 1), Looks - 90, 0.57f)), 0.85f)
                           .Lens(60)
                           .From(10)
                           .Frame(0.5f, 0.5f)
                           .Stop(5.6f)
                           .Lit(60, 25, Sky, 1));
    s.Wait(2.2f);
    // His own, with his tongue. Seven heads look on.
    vyrn.Lowers(Right).Looks(Fixed(Beside(Stone, 352, 9, 2.6f)), 1, 0.2f).Feels(Tries, 0.3f);
    s.Wait(0.9f);
    vyrn.Feels(Offended, 0.3f);
    s.Wait(0.3f);
    vyrn.Says("nullem-start/teeth", "I don't have that many teeth.");
    s.Wait(0.9f);
}

void ThatShort(Screenplay& s, Role& vyrn) {
    const Point small = OnStone(Small);
    // Makes a hold for a hand laid flat: fingers towards the stone, palm down, almost no curl. The
    // inner function keeps its own copy of where, since the parameter is gone once flat has
    // returned.
    const auto flat = [](Point where) {
        return [where](float t) {
            return Grip{where(t), engine::FromEuler(0, Looks - 180, 0) * engine::Forward, -Up, 0.02f};
        };
    };
    // Both are measured from small: first 4 cm above it and close by, then 22 cm above it and 0.75
    // m out. So the hand leaves the stone and ends 18 cm higher than it began.
    const Point beside = Fixed(Beside(small(0), Looks, 0.08f, 0.04f)),
                high = Fixed(Beside(Beside(small(0), Looks, 0.75f, 0.22f), Looks + 90, 0.35f));
    vyrn.Moves(Beside(Beside(Stone, Looks, 1), Looks - 90, 0.5f), 125, 0.001f);
    vyrn.Looks(small).Feels(Curious).Holds(Right, flat(beside), 0.01f);
    s.Cut("that short", Frame(Fixed(Beside(Stone, Looks, 0.6f, 0.62f)), 1.7f)
                            .Lens(50)
                            .From(Looks + 62)
                            .Above(0.15f)
                            .Frame(0.5f, 0.5f)
                            .Stop(5.6f)
                            .Lit(40, 25, Sky, 0.8f));
    s.Wait(1.3f);
    vyrn.Holds(Right, flat(high), 0.7f).Looks(high);
    s.Wait(0.9f);
    vyrn.Says("nullem-start/short", "That short.");
    s.Wait(0.6f);
}

void TheEighthIsBack(Screenplay& s, Role& vyrn, Giant& golem, Heard& air) {
    const Vec3 behind = Beside(Stone, Looks + 3, 9.5f);
    golem.Moves(Beside(Stone, Looks - 40, 17), Looks - 180, 0.001f);
    s.Cut("a shadow", Frame(Fixed(Beside(Stone, Looks, 0.3f, 0.6f)), 1.65f)
                          .Lens(60)
                          .From(Looks + 8)
                          .Above(0.1f)
                          .Frame(0.5f, 0.45f)
                          .Stop(8));
    s.Wait(0.01f);
    // From 17 m out to 9.5 m, and 43 degrees round the stone: about twelve metres in 1.3 s. The
    // hiccup comes after 1.1 s, while the golem is still on its way.
    golem.Moves(behind, Looks - 180, 1.3f);
    s.Sound("foe/giant-step-1", 0.5f), s.Shakes("step of a giant");
    s.Wait(1.1f);
    s.Silence(air, 0.05f);
    s.Sound("film/hiccup", 1.5f);
    s.Wait(0.8f);
    vyrn.Stands(0.9f).Looks(golem.Eyes(), 1, 0.8f).Lowers(Right).Feels(Wonder);
    golem.Looks(vyrn.Acts->Eyes(), 0.01f);
    s.Cut("the eighth", Frame(Fixed(behind + Up * 4.6f), 13)
                            .Lens(24)
                            .From(117)
                            .Above(-2.8f)
                            .Frame(0.55f, 0.52f)
                            .Stop(11)
                            .Pushes(0.05f)
                            .Lit(110, 10, Sky, 0.7f));
    s.Wait(2.2f);
}

void ItTreadsOnNothing(Screenplay& s, Role& vyrn, Giant& golem) {
    // It starts 1.9 m before the blanket and 0.35 m to one side, and its body goes 1.3 m. So the
    // body ends 0.6 m short of the blanket, while the lifted foot, with its 3.1 m, comes down
    // about 1.2 m beyond it.
    const Vec3 before = Beside(Blanket, Looks, 1.9f),
               over = before + engine::FromEuler(0, Looks - 180, 0) * Vec3(0.35f, 0, 0);
    golem.Moves(over, Looks - 180, 0.001f).LooksAhead(0.01f).Looks(Fixed(Blanket), 0.01f);
    vyrn.Stands(0.01f).Moves(Beside(Stone, Looks + 75, 5), Looks, 0.001f);
    s.Wait(0.01f);
    // TreadsSoftly has to count its seconds from here. The step, the move and the wait of Passes
    // start at the same moment, or the foot would lift while the body is somewhere else.
    golem.RestsAnew();
    golem.Moves(over + engine::FromEuler(0, Looks - 180, 0) * Vec3(0, 0, 1.3f), Looks - 180, Passes);
    s.Sound("foe/stone-move-1", 0.6f);
    s.Cut("careful", Frame(Fixed(Blanket + Up * 1.15f), 4.3f)
                         .Lens(28)
                         .From(Looks - 102)
                         .Above(-0.6f)
                         .Frame(0.5f, 0.45f)
                         .Stop(8)
                         .Lit(200, 20, Sky, 0.6f));
    s.Wait(Passes);
    s.Sound("foe/giant-step-2", 0.25f);
    // The foot is down 0.2 s after Passes. This wait brings the scene to 2.9 s, before
    // TreadsSoftly lets go of the step at 3.2 s, and OneMinute then puts the golem elsewhere at
    // once.
    s.Wait(0.5f);
}

/// So many people have heard that from him.
void OneMinute(Screenplay& s, Role& vyrn, Giant& golem) {
    golem.Moves(Guards, 315, 0.001f).Looks(vyrn.Acts->Eyes(), 0.01f);
    vyrn.Moves(Beside(Guards, 315, 12), GapLies, 0.001f);
    s.Wait(0.01f);
    vyrn.Looks(golem.Eyes()).Feels(Hears, 0);
    s.Cut("before the drawing", Frame(Fixed(Guards + Up * 4.4f), 10.5f)
                                    .Lens(28)
                                    .From(325)
                                    .Above(-3.4f)
                                    .Frame(0.5f, 0.5f)
                                    .Stop(11)
                                    .Pushes(0.05f));
    s.Wait(0.7f);
    golem.Says("nullem-start/minute", "One… minute.", speech::Boy, 2.2f);
    s.Wait(0.5f);
    s.Cut("how it sounds", Frame(vyrn.Acts->Eyes(), 0.55f)
                               .Lens(85)
                               .From(GapLies + 22)
                               .Frame(0.45f, 0.6f)
                               .Stop(2.8f)
                               .Pushes(0.06f)
                               .Lit(110, 20, Sky, 1.2f)
                               .Lit(250, 20, Sun, 0.8f));
    s.Wait(0.9f);
    vyrn.Says("nullem-start/sounds", "So that's how it sounds.");
    s.Wait(0.7f);
}

void SomethingYellowRuns(Screenplay& s, Role& mira) {
    // Mira is cast at the beginning and kept out of sight until this moment. The check goes by t
    // alone, so it gives the same answer in whatever order the times are asked.
    s.Always([her = mira.Acts->Is().Object, runs = s.Now](float t) { her->SetActive(t >= runs); });
    const auto down = [](float radius) {
        return Beside(Hill, GapLies, radius, places::HillHeight(radius - 2) - 24.3f);
    };
    mira.Moves(down(88), GapLies, 0.001f);
    s.Wait(0.01f);
    mira.Plays({99 * clips::RunCycle, [](float t) { return clips::Running(t / clips::RunCycle); }}, 0)
        .Moves(down(106), GapLies, 4);
    s.Cut("something yellow",
          Frame(mira.At({0, 0.9f, 0}), 3.6f).Lens(85).From(315).Above(11).Frame(0.5f, 0.46f).Stop(8).Shaky(0.4f));
    s.Wait(1.7f);
}

/// In its fists.
void Violet(Screenplay& s, const Role& vyrn, Giant& golem) {
    const float shown = s.Now;
    s.Sound("foe/blast-charge", 0.7f);
    s.Cut("before the golem",
          Frame(vyrn.At({0, 1.3f, 0}), 4).Lens(24).From(315).Above(0.5f).Frame(0.5f, 0.42f).Stop(11));
    s.Wait(1.5f);
    golem.Stays();

    for (const HumanBone hand : {HumanBone::LeftHand, HumanBone::RightHand}) {
        const auto glow = foes::AddEmber(golem.Bone(hand), {0, -0.9f, 0.2f}, {0.54f, 0.28f, 1});
        // The glow is added after the wait but counts from shown, the start of the shot. It grows
        // for 1.2 s and then stays at 1.5, so both fists are at their brightest before the shot's
        // first 1.5 s are over.
        s.Always([=](float t) { glow->Size = 1.5f * Eased((t - shown) / 1.2f); });
    }
}

void Write(Screenplay& s) {
    Role& vyrn = s.CastHero(Beside(Hill, GapLies, 26), GapLies);
    Role& mira = cast::Mira(s, Beside(Hill, GapLies, 96, places::HillHeight(96) - 25), GapLies);
    foes::FoeBody body = foes::GolemBody();
    body.Rests = TreadsSoftly;
    Giant& golem = Giant::Enters(s, body, Beside(Hill, Looks, 30), Looks - 180);
    PutStone(s.Stage()), PutBlanket(s.Stage());
    Heard& air = s.Sound("air/roof", 0.5f, 60, 1, 0.1f);

    SevenAndABlanket(s, vyrn);
    SomebodyHasDrawnHim(s, vyrn);
    ThatShort(s, vyrn);

    s.Again();
    // The golem is on the stage from the beginning, but not shown until the first three scenes are
    // over. falls is taken here, after them, so a longer scene above this line delays it by
    // itself.
    s.Always([figure = golem.Figure(), falls = s.Now](float t) { figure->SetActive(t >= falls); });
    TheEighthIsBack(s, vyrn, golem, air);
    ItTreadsOnNothing(s, vyrn, golem);
    OneMinute(s, vyrn, golem);
    SomethingYellowRuns(s, mira);
    Violet(s, vyrn, golem);
}

const StoryFilm Added{films::NullemStartKey, Write, {.Sky = "Evening", .Leaves = game::SequenceEndAnimation::Idle}};

}  // namespace
}  // namespace content
