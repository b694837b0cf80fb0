// How the last film ends: on the white roof at sunrise, and at the other end of the city.
#include "content/story/chapter7/Morning.h"

#include "content/city/Spots.h"
#include "content/hero/clips/HeroClips.h"
#include "content/staging/Film.h"
#include "content/story/cast/Stand.h"
#include "content/story/chapter7/LastMinute.h"

namespace content {

using namespace staging;
using namespace cast::stand;
using engine::Up, engine::Ref, engine::SceneObject;
using enum FaceShape;

namespace {

constexpr staging::Side Left = staging::Side::Left, Right = staging::Side::Right;
constexpr float East = 90, West = 270;
constexpr Color Low{1, 0.74f, 0.46f}, Blue{0.6f, 0.74f, 1};
constexpr Vec3 Avenue(-1243, Floor + 2.6f, 0);

const Mien Gentle = Face({{Sad, 16}, {BrowsUp, 18}, {Smile, 24}}), Dry = Face({{BrowsUp, 12}}),
           Bright = Face({{Smile, 70}, {Cheeks, 40}, {BrowsUp, 14}});

Vec3 Roof() { return SpotCalled("on eye").Feet; }
Vec3 His() { return Roof() + Vec3(-0.4f, 0, 0.5f); }

// Used before and after the shot of the watch, so both cuts return to the same picture. It is
// fixed to the roof and doesn't follow him when he leaps.
Shot AllThree() {
    return Frame(Fixed(Roof() + Vec3(0.25f, 1.02f, -0.4f)), 2.6f)
        .Lens(45)
        .From(196)
        .Frame(0.5f, 0.58f)  // below them there is room for who is small, and for what he says
        .Stop(5.6f)
        .Lit(290, 24, Blue, 1.5f);
}

void AYearAndStillNone(Screenplay& s, Role& vyrn, Role& mira, Role& vyrny, Thing& helmet) {
    s.Sky("Sunrise");
    s.Sound("air/harbour", 0.5f, 60, 1, 2), s.Sound("life/gull-2", 0.3f);
    const Ref<SceneObject> eaten = cast::EmptyCone(s);
    Thing& empty = s.Brings(eaten, Carried(mira, {-0.13f, 1.27f, 0.34f}, {0, 0, -12}));
    // The cone exists from the moment the film is built, so it has to stay hidden until its scene
    // begins.
    s.Always([=, from = s.Now](float t) { eaten->SetActive(t >= from); });

    const Point mouth = empty.Place({0, 0.105f, 0});
    s.Cut("nothing in it", Frame(mouth, 0.13f)
                               .Lens(85)
                               .From(214)
                               .Above(0.62f)
                               .Frame(0.5f, 0.54f)
                               .Stop(5.6f)
                               .Pushes(0.05f)
                               .Lit(290, 34, Blue, 1.6f)
                               .Lit(100, 30, Low, 1));
    // The three come from an earlier scene in whatever pose it left them. All of that is undone
    // within 0.01 s, right at the cut.
    mira.Recovers(0.01f).Stands(0.01f).Leans(0, 0.01f).Shuts(0, 0.01f);
    vyrny.Recovers(0.01f).Stands(0.01f), vyrn.Recovers(0.01f).Stands(0.01f).Leans(0, 0.01f).Shuts(0, 0.01f);
    mira.Moves(Roof() + Vec3(0.9f, 0, -0.5f), West, 0.001f), vyrny.Moves(Roof() + Vec3(0.55f, 0, -1.2f), West, 0.001f);
    vyrn.Moves(His(), West, 0.001f);
    helmet.Go(s.Now, 0.001f, cast::OnHead(vyrny));
    vyrn.Lowers(Left, 0.01f).Lowers(Right, 0.01f), mira.Lowers(Right, 0.01f);
    // Lets the moves and resets above finish, so that she takes hold of the cone from where she
    // now stands.
    s.Wait(0.01f);
    mira.Holds(Left, cast::GripOf(empty, mira, Left, cast::ConeGrip - 0.04f), 0.01f).Looks(mouth).Feels(Dry, 0);
    s.Wait(1.5f);
    s.Cut("a year, and still none",
          Frame(mira.Acts->Eyes(), 0.95f).Lens(70).From(236).Frame(0.46f, 0.6f).Stop(4).Lit(290, 24, Blue, 1.5f));
    s.Wait(0.5f);
    mira.Says("vyrny-scared/year", "A year. And still no ice cream.");
    s.Wait(0.4f);
}

void SomebodyElseSaysIt(Screenplay& s, Role& vyrn, Role& mira, Role& vyrny) {
    s.Cut(
        "the whole city",
        Frame(vyrn.At({0, 1.35f, 0}), 2.6f).Lens(28).From(96).Above(0.25f).Frame(0.38f, 0.42f).Stop(11).Pushes(0.04f));
    vyrn.Looks(Fixed(Vec3(-1200, 30, 0)));
    s.Wait(1.3f);
    mira.Looks(vyrn);
    mira.Says("vyrny-scared/go", "Go.");
    s.Wait(0.3f);
    s.Cut("one minute", AllThree());
    // Closer to him than in the scene before, moved under the cut so that nobody sees the step.
    vyrny.Moves(Roof() + Vec3(0.12f, 0, -0.9f), West, 0.001f);
    s.Wait(0.01f);
    vyrn.Leans(-7, 0.5f);
    s.Wait(0.55f);
    vyrny.Says("vyrny-scared/one-minute", "One minute.");
    vyrn.Looks(vyrny), mira.Looks(vyrny);
    s.Wait(0.9f);
    mira.Looks(vyrn).Feels(Bright, 0.4f);
    s.Wait(0.8f);
}

void TheWatchRuns(Screenplay& s, Role& vyrn, Role& mira, const Ref<SceneObject>& watch) {
    const Point palm = mira.At({0.10f, 1.12f, 0.34f});
    // Shared, because the hold below is still asked for poses after this function has returned. A
    // movement added later therefore reaches the hand that is already holding.
    const auto opens = std::make_shared<Moves<float>>(0.55f);
    mira.Holds(
        Right,
        [=, body = mira.Acts.get()](float t) {
        // The directions are given relative to her body and turned with it, so the hand stays
        // right if she turns.
        const Quat turn = body->BodyAt(t).Rotation;
        return Grip{palm(t), turn * Vec3(-0.7f, 0.1f, 0.7f), turn * Vec3(0.1f, 1, -0.3f), (*opens)(t)};
        },
        0.01f);
    mira.Looks(palm, 0.7f, 0);
    s.Cut("it runs", Frame(palm, 0.15f)
                         .Lens(85)
                         .From(West + 103)
                         .Above(0.7f)
                         .Frame(0.5f, 0.5f)
                         .Stop(4)
                         .Lit(290, 40, Blue, 1.5f)
                         .Lit(100, 30, Low, 1));
    s.Wait(0.45f);
    opens->Add(s.Now, 0.2f, 0.28f);
    s.Wait(0.15f);
    s.Sound("film/watch", 0.7f, 3, 0.02f, 0.4f);
    s.Always([watch, from = s.Now](float t) {
        // Six degrees a second, in four steps of 1.5. After 1.1 s floor(4.4) / 4 is 1, so the
        // watch stands at 6 degrees.
        if (t > from) watch->SetLocalRotation(engine::FromEuler(0, 6 * std::floor(4 * (t - from)) / 4, 0));
    });
    s.Wait(1.1f);
    s.Cut("he leaps", AllThree());
    mira.Looks(vyrn);
    vyrn.Leans(0, 0.2f).Looks(Fixed(Vec3(-1200, 30, 0)));
    s.Wait(0.5f);
    // The flight takes 1.2 s and the wait below 1.3 s, so it is over before LastYears puts him at
    // the cart.
    vyrn.Plays(hero::TakeOff(), 0.1f).Moves(His() + Vec3(-90, 26, 0), West, 1.2f);
    s.Sound("hero/take-off", 0.8f);
    s.Wait(1.3f);
}

/// She doesn't look up. He pays, at last.
Thing& LastYears(Screenplay& s, Role& vyrn) {
    const Vec3 serves = Hers - Vec3(0.42f, 0, 0), counter = Cart - Vec3(0.64f, 0, 0.1f),
               over = Cart + Vec3(-0.02f, 1.24f, -0.12f);  // there both reach it
    Role& bruna = cast::Bruna(s, serves, West);
    Thing& cone = s.Brings(cast::Cone(s), Carried(bruna, {-0.20f, 1.16f, 0.34f}));
    const Ref<SceneObject> money = cast::Coin(s);
    Thing& coin = s.Brings(money, Carried(vyrn, {0.2f, 1.15f, 0.36f}));
    // Like the empty cone: built with the film, seen only from here on.
    s.Always([=, from = s.Now](float t) { money->SetActive(t >= from); });
    // Both hold it with the left hand for a moment. Their grips are 3.5 cm apart, so the hands
    // don't run into each other.
    const Hold offers = cast::GripOf(cone, bruna, Left, cast::ConeGrip - 0.055f),
               takes = cast::GripOf(cone, vyrn, Left, cast::ConeGrip - 0.02f);
    bruna.Looks(Fixed(Cart + Up * 1.05f), 1, 0.2f).Feels(Dry, 0).Holds(Left, offers, 0.01f);
    vyrn.Recovers(0.01f).Moves(counter, East, 0.001f);
    s.Wait(0.01f);
    s.Cut("without looking up", Frame(Fixed(Cart + Vec3(-0.02f, 1.42f, -0.1f)), 1.45f)
                                    .Lens(50)
                                    .From(320)
                                    .Above(0.1f)
                                    .Frame(0.5f, 0.45f)
                                    .Stop(4)
                                    .Lit(250, 24, Blue, 1.4f)
                                    .Lit(30, 20, Low, 1));
    vyrn.Looks(bruna).Feels(Gentle, 0);
    s.Wait(0.9f);
    cone.Go(s.Now, 0.7f, Lies(over));
    s.Wait(0.6f);
    // He reaches for it 0.6 s after it set off and has it at 1.1 s. She lets go at 1.2 s, so it is
    // never without a hand.
    vyrn.Looks(cone.Place({0, 0.1f, 0})).Holds(Left, takes, 0.5f);
    s.Wait(0.6f);
    s.Cut("last year's", Frame(Fixed(over + Vec3(-0.02f, 0.02f, 0.12f)), 0.62f)
                             .Lens(60)
                             .From(330)
                             .Above(0.12f)
                             .Frame(0.5f, 0.5f)
                             .Stop(5.6f)
                             .Lit(250, 24, Blue, 1.4f)
                             .Lit(30, 20, Low, 1));
    bruna.Lowers(Left, 0.5f);
    const Vec3 pays = Cart + Vec3(0.07f, 1.17f, 0.06f);
    bruna.Holds(
        Right,
        [pays](float) {
        return Grip{pays - Up * 0.012f, {-1, 0, -0.2f}, Up, 0.2f};
        },
        0.5f);
    vyrn.Holds(
        Right,
        [&coin](float t) {
        return Grip{coin.PoseAt(t).ToWorld({-0.02f, 0.02f, 0}), {1, -0.35f, 0}, -Up, 0.5f};
        },
        0.3f);
    vyrn.Leans(13, 0.5f), bruna.Looks(Fixed(pays), 1, 0);
    coin.Go(s.Now, 0.6f, Lies(pays));
    s.Wait(0.4f);
    // He draws the cone in while the coin still has 0.2 s to go. The clasp sounds at 0.7 s, just
    // after the coin has come to rest at 0.6 s.
    cone.Go(s.Now, 0.8f, Carried(vyrn, {-0.2f, 1.2f, 0.4f}));
    s.Wait(0.3f);
    s.Sound("film/clasp", 0.4f);
    vyrn.Lowers(Right, 0.6f).Leans(0, 0.7f);
    s.Wait(0.2f);
    bruna.Says("vyrny-scared/last-year", "That's for last year's.");
    s.Wait(0.7f);
    return cone;
}

void BetweenTheNeedles(Screenplay& s, Role& vyrn) {
    // Shared with the film's sky, so changing Hour later moves the sun while the film runs.
    const auto dawn = std::make_shared<game::TavroSkyStaticPreset>();
    dawn->Hour = 6.4f;
    s.Sky(dawn);
    const float rises = s.Now;
    s.Always([=](float t) {
        // This is asked at every moment of the film, and the sun must not turn in the scenes
        // before.
        if (t < rises) return;
        TurnSunToBridge(1);
        // From 6.3 to 6.56 within 5 s, then it stays. This shot lasts 3.4 s and ends near 6.48, so
        // the sun is still rising in the next one.
        dawn->Hour = Mix(6.3f, 6.56f, std::min(1.f, (t - rises) / 5));
    });
    s.Sound("film/morning", 0.5f);
    s.Cut("between the needles",
          Frame(Fixed({1380, 132, 0}), 130).Lens(260).From(West).Above(-78).Frame(0.5f, 0.5f).Stop(16).Shaky(0.06f));
    // Put in the avenue while the camera looks at the far bridge, so he already hovers there when
    // it comes back to him.
    vyrn.Plays(hero::Hover(), 0).Moves(Avenue, East, 0.001f);
    s.Wait(3.4f);
}

/// Time goes on, and he is in no hurry.
void ItDrips(Screenplay& s, Role& vyrn, Thing& cone) {
    const Ref<SceneObject> vanilla = cast::Drop(s);
    const float drips = s.Now;
    s.Brings(vanilla, [=, &cone](float t) {
        // Starts after 0.4 s and runs for 2.2 s, so the drop is down exactly when the shot's 2.6 s
        // end. It slides 7 cm down the cone.
        const float runs = Eased((t - drips - 0.4f) / 2.2f);
        // Measured from the cone, so the drop goes along wherever the cone is carried.
        return Pose{cone.PoseAt(t).ToWorld({0.012f * (1 - runs), 0.112f - 0.07f * runs, -0.035f + 0.018f * runs})};
    });
    s.Always([=](float t) { vanilla->SetActive(t >= drips); });
    cone.Go(s.Now, 0.01f, Carried(vyrn, {-0.40f, 1.60f, 0.52f}));
    s.Cut("it drips", Frame(cone.Place({0, 0.115f, 0}), 0.40f)
                          .Lens(85)
                          .From(West - 3)
                          .Above(0.01f)
                          .Frame(0.42f, 0.52f)
                          .Stop(5.6f)
                          .Pushes(0.05f)
                          .Lit(300, 30, Low, 1.4f));
    s.Wait(2.6f);

    // ---- the city is one minute wide ----
    cone.Go(s.Now, 0.8f, Carried(vyrn, {-0.48f, 1.47f, 0.28f}));  // beside him: one has to see it from behind
    s.Cut("one minute wide",
          Frame(vyrn.At({0, 1.2f, 0}), 4.4f).Lens(24).From(West).Above(0.8f).Frame(0.5f, 0.42f).Stop(16).Pushes(0.05f));
    vyrn.Looks(Fixed(Vec3(1200, 30, 0)));
    s.Wait(2.6f);
}

}  // namespace

// Each part writes on from where s.Now stands, so the order of the calls is the order on the
// screen. LastYears has to come before ItDrips, which needs its cone.
void Morning(Screenplay& s, Role& vyrn, Role& mira, Role& vyrny, Thing& helmet, const Ref<SceneObject>& watch) {
    AYearAndStillNone(s, vyrn, mira, vyrny, helmet);
    SomebodyElseSaysIt(s, vyrn, mira, vyrny);
    TheWatchRuns(s, vyrn, mira, watch);
    Thing& cone = LastYears(s, vyrn);
    BetweenTheNeedles(s, vyrn);
    ItDrips(s, vyrn, cone);
    // Play takes over from here: BeginLastMinute gives him a cone of its own to carry, since this
    // one belongs to the film.
    s.Leaves([] { BeginLastMinute(); });
    s.Wait(0.2f);
}

}  // namespace content
