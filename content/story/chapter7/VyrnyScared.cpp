// The hall in which nothing falls.
#include "content/city/Spots.h"
#include "content/figures/clips/Gait.h"
#include "content/hero/clips/HeroClips.h"
#include "content/rooms/west/Rooms.h"
#include "content/staging/Film.h"
#include "content/story/Films.h"
#include "content/story/cast/Stand.h"
#include "content/story/chapter7/LastMinute.h"
#include "content/story/chapter7/hall/Hall.h"
#include "game/cinematics/tracks/CapeControlTrack.h"

namespace content {

using namespace staging;
using engine::Up, engine::Ref, engine::SceneObject;
using hall::At;
using enum FaceShape;
using enum engine::SideControl;

namespace {

constexpr staging::Side Left = staging::Side::Left, Right = staging::Side::Right;
constexpr Color Cold{0.62f, 0.55f, 1}, Ice{0.66f, 0.80f, 1}, Day{1, 0.93f, 0.84f}, Sun{1, 0.76f, 0.48f};

const Mien Careful = Face({{BrowsUp, 22}, {Sad, 12}}), Puzzled = Face({{BrowsUp, 44}, {Jaw, 5}}),
           Knows = Face({{Sad, 46}, {BrowsUp, 30}}), Gentle = Face({{Sad, 16}, {BrowsUp, 18}, {Smile, 24}}),
           Bright = Face({{Smile, 70}, {Cheeks, 40}, {BrowsUp, 14}}),
           Breathless = Face({{Jaw, 14}, {BrowsUp, 34}, {Sad, 22}}),
           Stricken = Face({{Sad, 40}, {BrowsUp, 30}, {Jaw, 4}}), Dry = Face({{BrowsUp, 12}}),
           Running = Face({{BrowsUp, 46}, {Sad, 30}, {Jaw, 16}}), Scared = Face({{BrowsUp, 90}, {Sad, 20}}),
           Curious = Face({{BrowsUp, 30}}),
           Laughs = Face({{Smile, 90}, {Grin, 30}, {Cheeks, 70}, {A, 34}, {BrowsUp, 20}});

/// Both feet off the ground: half a step before the next one lands.
constexpr float InTheAir = 0.37f;
engine::Clip Stride(float from, float steps) {
    return {99, [=](float t) { return clips::Running(from + std::min(t / clips::RunCycle, steps)); }};
}

/// The white roof, and the other end of the city.
void Morning(Screenplay& s, Role& vyrn, Role& mira, Role& vyrny, Thing& helmet, Ref<SceneObject> watch) {
    using namespace cast::stand;
    constexpr float East = 90, West = 270;
    constexpr Color Low{1, 0.74f, 0.46f}, Blue{0.6f, 0.74f, 1};
    const Vec3 roof = SpotCalled("on eye").Feet, his = roof + Vec3(-0.4f, 0, 0.5f), avenue(-1243, Floor + 2.6f, 0);
    s.Sky("Sunrise");
    s.Sound("air/harbour", 0.5f, 60, 1, 2), s.Sound("life/gull-2", 0.3f);
    const Ref<SceneObject> eaten = cast::EmptyCone(s);
    Thing& empty = s.Brings(eaten, Carried(mira, {-0.13f, 1.27f, 0.34f}, {0, 0, -12}));
    s.Always([=, from = s.Now](float t) { eaten->SetActive(t >= from); });

    // ---- a year ----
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
    mira.Recovers(0.01f).Stands(0.01f).Leans(0, 0.01f).Shuts(0, 0.01f);
    vyrny.Recovers(0.01f).Stands(0.01f), vyrn.Recovers(0.01f).Stands(0.01f).Leans(0, 0.01f).Shuts(0, 0.01f);
    mira.Moves(roof + Vec3(0.9f, 0, -0.5f), West, 0.001f), vyrny.Moves(roof + Vec3(0.55f, 0, -1.2f), West, 0.001f);
    vyrn.Moves(his, West, 0.001f);
    helmet.Go(s.Now, 0.001f, cast::OnHead(vyrny));
    vyrn.Lowers(Left, 0.01f).Lowers(Right, 0.01f), mira.Lowers(Right, 0.01f);
    s.Wait(0.01f);
    mira.Holds(Left, cast::GripOf(empty, mira, Left, cast::ConeGrip - 0.04f), 0.01f).Looks(mouth).Feels(Dry, 0);
    s.Wait(1.5f);
    s.Cut("a year, and still none",
          Frame(mira.Acts->Eyes(), 0.95f).Lens(70).From(236).Frame(0.46f, 0.6f).Stop(4).Lit(290, 24, Blue, 1.5f));
    s.Wait(0.5f);
    mira.Says("vyrny-scared/year", "A year. And still no ice cream.");
    s.Wait(0.4f);
    s.Cut(
        "the whole city",
        Frame(vyrn.At({0, 1.35f, 0}), 2.6f).Lens(28).From(96).Above(0.25f).Frame(0.38f, 0.42f).Stop(11).Pushes(0.04f));
    vyrn.Looks(Fixed(Vec3(-1200, 30, 0)));
    s.Wait(1.3f);
    mira.Looks(vyrn);
    mira.Says("vyrny-scared/go", "Go.");
    s.Wait(0.3f);
    const Shot three = Frame(Fixed(roof + Vec3(0.25f, 1.02f, -0.4f)), 2.35f)
                           .Lens(45)
                           .From(196)
                           .Frame(0.5f, 0.5f)
                           .Stop(5.6f)
                           .Lit(290, 24, Blue, 1.5f);
    s.Cut("one minute", Shot(three));
    vyrny.Moves(roof + Vec3(0.12f, 0, -0.9f), West, 0.001f);
    s.Wait(0.01f);
    vyrn.Leans(-7, 0.5f);
    s.Wait(0.55f);
    vyrny.Says("vyrny-scared/one-minute", "One minute.");
    vyrn.Looks(vyrny), mira.Looks(vyrny);
    s.Wait(0.9f);
    mira.Looks(vyrn).Feels(Bright, 0.4f);
    s.Wait(0.8f);

    // ---- it runs ----
    const Point palm = mira.At({0.10f, 1.12f, 0.34f});
    const auto opens = std::make_shared<Moves<float>>(0.55f);
    mira.Holds(
        Right,
        [=, body = mira.Acts.get()](float t) {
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
        if (t > from) watch->SetLocalRotation(engine::FromEuler(0, 6 * std::floor(4 * (t - from)) / 4, 0));
    });
    s.Wait(1.1f);
    s.Cut("he leaps", Shot(three));
    mira.Looks(vyrn);
    vyrn.Leans(0, 0.2f).Looks(Fixed(Vec3(-1200, 30, 0)));
    s.Wait(0.5f);
    vyrn.Plays(hero::TakeOff(), 0.1f).Moves(his + Vec3(-90, 26, 0), West, 1.2f);
    s.Sound("hero/take-off", 0.8f);
    s.Wait(1.3f);

    // ---- last year's ----
    const Vec3 serves = Hers - Vec3(0.42f, 0, 0), counter = Cart - Vec3(0.64f, 0, 0.1f),
               over = Cart + Vec3(-0.02f, 1.24f, -0.12f);  // there both reach it
    Role& bruna = cast::Bruna(s, serves, West);
    Thing& cone = s.Brings(cast::Cone(s), Carried(bruna, {-0.20f, 1.16f, 0.34f}));
    const Ref<SceneObject> money = cast::Coin(s);
    Thing& coin = s.Brings(money, Carried(vyrn, {0.2f, 1.15f, 0.36f}));
    s.Always([=, from = s.Now](float t) { money->SetActive(t >= from); });
    const Hold offers = cast::GripOf(cone, bruna, Left, cast::ConeGrip - 0.055f),
               takes = cast::GripOf(cone, vyrn, Left, cast::ConeGrip - 0.02f);
    bruna.Looks(Fixed(Cart + Up * 1.05f), 1, 0.2f).Feels(Dry, 0).Holds(Left, offers, 0.01f);
    vyrn.Recovers(0.01f).Moves(counter, East, 0.001f);
    s.Wait(0.01f);
    s.Cut("without looking up", Frame(Fixed(Cart + Vec3(-0.02f, 1.42f, -0.1f)), 1.35f)
                                    .Lens(50)
                                    .From(320)
                                    .Above(0.1f)
                                    .Frame(0.5f, 0.5f)
                                    .Stop(4)
                                    .Lit(250, 24, Blue, 1.4f)
                                    .Lit(30, 20, Low, 1));
    vyrn.Looks(bruna).Feels(Gentle, 0);
    s.Wait(0.9f);
    cone.Go(s.Now, 0.7f, Lies(over));
    s.Wait(0.6f);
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
    cone.Go(s.Now, 0.8f, Carried(vyrn, {-0.2f, 1.2f, 0.4f}));
    s.Wait(0.3f);
    s.Sound("film/clasp", 0.4f);
    vyrn.Lowers(Right, 0.6f).Leans(0, 0.7f);
    s.Wait(0.2f);
    bruna.Says("vyrny-scared/last-year", "That's for last year's.");
    s.Wait(0.7f);

    // ---- between the needles ----
    const auto dawn = std::make_shared<game::TavroSkyStaticPreset>();
    dawn->Hour = 6.4f;
    s.Sky(dawn);
    const float rises = s.Now;
    s.Always([=](float t) {
        if (t < rises) return;
        TurnSunToBridge(1);
        dawn->Hour = Mix(6.3f, 6.56f, std::min(1.f, (t - rises) / 5));
    });
    s.Sound("film/morning", 0.5f);
    s.Cut("between the needles",
          Frame(Fixed({1380, 132, 0}), 130).Lens(260).From(West).Above(-78).Frame(0.5f, 0.5f).Stop(16).Shaky(0.06f));
    vyrn.Plays(hero::Hover(), 0).Moves(avenue, East, 0.001f);
    s.Wait(3.4f);

    // ---- it drips ----
    const Ref<SceneObject> vanilla = cast::Drop(s);
    const float drips = s.Now;
    s.Brings(vanilla, [=, &cone](float t) {
        const float runs = Eased((t - drips - 0.4f) / 2.2f);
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
    cone.Go(s.Now, 0.8f, Carried(vyrn, {-0.2f, 1.2f, 0.4f}));
    s.Cut("one minute wide",
          Frame(vyrn.At({0, 1.2f, 0}), 4.4f).Lens(24).From(West).Above(0.8f).Frame(0.5f, 0.42f).Stop(16).Pushes(0.05f));
    vyrn.Looks(Fixed(Vec3(1200, 30, 0)));
    s.Wait(2.6f);
    s.Leaves([] { BeginLastMinute(); });
    s.Wait(0.2f);
}

/// From the door to where the child hides, past everybody who ran after him.
Ref<SceneObject> PutFootprints(Screenplay& s, Vec3 hides) {
    constexpr int Steps = 22;
    constexpr float Apart = 0.11f, High = 0.012f;  // metres
    const Vec3 from = At(hall::Door.x, 0, hall::South - 1), bend = At(-0.4f, 0, -2.4f);
    modelling::Model prints;
    for (int i = 0; i < Steps; ++i) {
        const float share = float(i) / Steps;
        const Vec3 at = Mix(Mix(from, bend, share), Mix(bend, hides, share), share),
                   way = Mix(bend - from, hides - bend, share);
        const Quat turn = engine::LookRotation(way);
        prints += laboratory::west::Print(at - At(0, 0, 0) + turn * Vec3(i % 2 ? Apart : -Apart, High, 0),
                                          engine::ToEuler(turn).y);
    }
    const Ref<SceneObject> object = cast::Put("footprints", prints, s.Stage());
    object->SetPosition(At(0, 0, 0));
    return object;
}

void Write(Screenplay& s) {
    hall::Hall place(s);
    const Vec3 threshold = At(-2.85f, 0, -7.75f), stops = At(-2.3f, 0, -5.6f), passes = At(-0.75f, 0, -0.1f),
               before = At(3.1f, 0, -0.75f);
    const Vec3 hides = At(3.25f, 0, 1.25f), stride = At(0.75f, 0.16f, 1.2f),
               lamp = At(hall::Crystals.x, hall::Crystals.y, hall::Crystals.z);

    const Ref<SceneObject> prints = PutFootprints(s, hides);
    Role& vyrn = s.CastHero(threshold, 17);
    Role& mira = cast::Mira(s, stride, 90);
    Role& olm = cast::Olm(s, At(-2.4f, 0, -40), 0);
    Role& vyrny = cast::Vyrny(s, hides, 188);

    // ---- things, and who holds them ----
    const auto rim = [](const Thing& helmet, Side side) -> Hold {
        return [&helmet, side](float t) {
            const Pose at = helmet.PoseAt(t);
            const float out = side == Left ? -1.f : 1.f;
            return Grip{at.ToWorld({out * 0.137f, 0.012f, 0.03f}), at.Rotation * Vec3(0, 0.9f, 0.4f),
                        at.Rotation * Vec3(-out, 0, 0), 0.3f};
        };
    };
    Thing& helmet = s.Brings(cast::Helmet(s), [=](float t) {  // it trembles, now and then
        const float trembles = std::sin(t * 31) * std::max(0.f, std::sin(t * 1.9f));
        return Pose{hides + Vec3(0, 0.155f + 0.002f * trembles, -0.02f),
                    engine::FromEuler(7 + 0.8f * trembles, 188, 0)};
    });
    Thing& cone = s.Brings(cast::Cone(s), Carried(olm, {0.222f, 1.165f, 0.425f}, {0, 0, 5}));
    Thing& second = s.Brings(cast::Cone(s), Carried(olm, {0.278f, 1.15f, 0.40f}, {0, 0, -5}));
    Thing& third = s.Brings(cast::Cone(s), Carried(olm, {-0.20f, 1.18f, 0.42f}));
    olm.Holds(Right, cast::GripOf(second, olm, Right), 0.01f).Holds(Left, cast::GripOf(third, olm, Left), 0.01f);

    mira.Plays(Stride(InTheAir, 0), 0).Feels(Running, 0).Looks(Fixed(hides));
    vyrny.Takes(Hiding(), 0.01f).Feels(Scared, 0);
    vyrn.Looks(Fixed(stride + Up * 1.3f)).Feels(Careful, 0);
    const float begins = s.Now;
    Heard& stillness = s.Sound("film/stillness", 0.7f, 200, 1.5f, 0.1f);

    // ---- a room that does not move ----
    s.Cut("the threshold", Frame(vyrn.Acts->Eyes(), 0.95f)
                               .Lens(60)
                               .From(30)
                               .Above(-0.12f)
                               .Frame(0.44f, 0.6f)
                               .Pushes(0.08f)
                               .Stop(4)
                               .Lit(342, 12, Cold, 2.6f)
                               .Lit(75, 25, Day, 2));
    s.Wait(2.6f);
    s.Cut("nothing moves", Frame(Fixed(At(0.35f, 1.75f, 1.1f)), 4.9f)
                               .Lens(35)
                               .From(193)
                               .Above(-0.6f)
                               .Frame(0.5f, 0.47f)
                               .Pushes(0.05f)
                               .Stop(8)
                               .Lit(150, 20, Day, 1.1f));
    s.Wait(5);
    s.Cut("sparks", Frame(Fixed(At(4.65f, 3.75f, 4.2f)), 2.0f)
                        .Lens(50)
                        .From(205)
                        .Above(-0.8f)
                        .Circles(9)
                        .Frame(0.5f, 0.5f)
                        .Stop(5.6f));
    s.Wait(2.2f);
    s.Cut("her run", Frame(Fixed(stride + Up * 0.95f), 2.3f)
                         .Lens(85)
                         .From(180)
                         .Above(-0.5f)
                         .Circles(6)
                         .Frame(0.45f, 0.5f)
                         .Stop(4)
                         .Lit(120, 18, Day, 2.4f));
    s.Wait(3.4f);
    s.Cut("two white feet", Frame(Fixed(hides + Up * 0.17f), 0.72f)
                                .Lens(70)
                                .From(200)
                                .Above(0.06f)
                                .Frame(0.56f, 0.46f)
                                .Pushes(0.06f)
                                .Lit(150, 35, Day, 1.5f));
    s.Wait(2.6f);

    // ---- last time it took a year ----
    olm.Moves(At(-2.3f, 0, -11), 0, 0.001f);
    s.Wait(0.01f);
    olm.Goes(threshold + Vec3(0.72f, 0, -0.35f), 12, 1.6f).Feels(Breathless, 0).Tenses(0.8f, 0);
    s.Cut("three cones", Frame(Fixed(threshold + Vec3(0.36f, 1.52f, 0)), 1.42f)
                             .Lens(50)
                             .From(14)
                             .Frame(0.5f, 0.56f)
                             .Pushes(0.05f)
                             .Stop(5.6f)
                             .Lit(325, 20, Cold, 2)
                             .Lit(75, 12, Day, 2.4f));
    s.Wait(1.9f);
    olm.Looks(vyrn);
    olm.Says("vyrny-scared/dont", "Don't. | Last time it took a year.", {[&] { vyrn.Looks(olm, 0.7f, 0.1f); }});
    s.Wait(0.5f);
    vyrn.Looks(cone.Place({0, 0.1f, 0}));
    s.Wait(0.4f);
    vyrn.Holds(Right, cast::GripOf(cone, vyrn, Right), 0.6f);
    s.Wait(0.65f);
    cone.Go(s.Now, 0.8f, Carried(vyrn, {0.25f, 1.17f, 0.40f}));
    olm.Looks(cone.Place()).Feels(Stricken, 0.6f);
    s.Wait(0.6f);
    vyrn.Looks(Fixed(hides + Up * 0.2f));
    s.Wait(0.7f);

    // ---- the cape stays ----
    vyrn.Goes(stops, 20);
    s.Wait(0.4f);
    const float stiffens = s.Now;
    s.Cut("his cape stops", Frame(Fixed(stops + Vec3(0.05f, 1.1f, 0.1f)), 2.3f)
                                .Lens(50)
                                .From(338)
                                .Above(0.1f)
                                .Frame(0.46f, 0.48f)
                                .Stop(5.6f)
                                .Lit(280, 15, Cold, 1.6f)
                                .Lit(40, 25, Day, 1.9f));
    vyrn.Moves(stops + Vec3(-0.3f, 0, -1), 20, 0.001f);
    s.Wait(0.01f);
    vyrn.Goes(stops, 20, 1.1f);
    const float still = s.Now + 1.1f;
    s.Wait(still - s.Now);
    vyrn.Starts(0.9f).Leans(-11, 0.14f);
    s.Wait(0.5f);
    vyrn.Leans(0, 0.6f).Feels(Puzzled, 0.3f);
    s.Wait(0.4f);
    vyrn.Looks(Fixed(stops + Vec3(-0.6f, 1.2f, -0.7f)), 1, 0.8f);
    s.Wait(1.2f);
    vyrn.Looks(Fixed(hides + Up * 0.2f)).Feels(Careful);
    const Hold clasp = [body = vyrn.Acts.get()](float t) {
        const Pose at = body->BodyAt(t);
        return Grip{at.ToWorld({-0.03f, 1.55f, 0.13f}), at.Rotation * Vec3(0.9f, 0.4f, 0), at.Rotation * Vec3(0, 0, -1),
                    0.5f};
    };
    vyrn.Holds(Left, clasp, 0.6f);
    s.Wait(0.75f);
    s.Sound("film/clasp");
    s.Wait(0.2f);
    vyrn.Lowers(Left, 0.7f);
    s.Wait(0.2f);
    const Vec3 mid = At(-1.75f, 0, -4.1f);
    vyrn.Slides(mid, 25, 0.9f);
    s.Wait(3.2f);

    // ---- in slippers ----
    s.Cut("her boots", Frame(Fixed(stride + Up * 0.22f), 0.9f)
                           .Lens(70)
                           .From(186)
                           .Above(-0.05f)
                           .Frame(0.46f, 0.5f)
                           .Stop(4)
                           .Lit(140, 30, Day, 1.8f));
    s.Wait(1.5f);
    const Point soles = [body = vyrn.Acts.get()](float t) { return body->BodyAt(t).ToWorld({0, 0.2f, 0.1f}); };
    s.Cut("his own",
          Frame(soles, 0.85f).Lens(60).From(300).Above(0.05f).Frame(0.5f, 0.46f).Stop(4).Lit(250, 30, Day, 1.6f));
    s.Wait(0.9f);
    vyrn.Slides(mid + Vec3(0.5f, 0, 1.2f), 25, 0.8f);
    s.Wait(1.7f);

    const Vec3 fist = place.Fist() - At(0, 0, 0);
    const float beside = fist.z - 1.05f;  // an arm's length
    const Vec3 comes = At(-2.5f, 0, beside), pushes = At(fist.x - 0.35f, 0, beside), leaves = At(2.6f, 0, beside);
    s.Cut("slippers", Frame(Fixed(At(0.15f, 1.25f, 0.3f)), 3.0f)
                          .Lens(50)
                          .From(183)
                          .Above(-0.45f)
                          .Frame(0.5f, 0.46f)
                          .Stop(8)
                          .Lit(125, 20, Day, 2)
                          .Lit(200, 15, Day, 1.5f)
                          .Lit(340, 35, Ice, 2.2f));
    vyrn.Moves(comes, 90, 0.001f);
    s.Wait(0.01f);
    vyrn.Slides(pushes, 90, 0.8f).Looks(Fixed(place.Fist()));
    s.Wait(1.3f);
    vyrn.Holds(
        Left,
        [fist = place.Fist(), aside = place.Aside()](float t) {
        return Grip{fist + Vec3(0.05f, 0, -0.56f + 0.012f * (*aside)(t)), {0.15f, 0, 1}, {0, -1, 0}, 0.85f, true};
        },
        0.7f);
    s.Wait(0.8f);
    place.TurnFist(s, 30, 1), s.Sound("destruction/creak-loop", 0.12f, 1, 0.2f, 0.3f);
    s.Wait(1);
    vyrn.Lowers(Left, 0.7f).Looks(Fixed(stride + Up * 1.5f));
    vyrn.Slides(leaves, 90, 0.9f);
    s.Wait(3.3f);

    // ---- what a child sees ----
    s.Cut("before it", Frame(Fixed(At(3.1f, 0.95f, 0)), 2.5f)
                           .Lens(40)
                           .From(78)
                           .Above(-0.55f)
                           .Frame(0.5f, 0.46f)
                           .Stop(5.6f)
                           .Lit(130, 20, Day, 1.5f)
                           .Lit(350, 12, Cold, 1.2f));
    vyrn.Moves(before + Vec3(-0.5f, 0, -0.35f), 10, 0.001f);
    s.Wait(0.01f);
    vyrn.Slides(before, 8, 0.5f).Looks(Fixed(hides + Up * 0.25f));
    s.Wait(2.2f);
    s.Cut("eyes", Frame(Fixed(hides + Up * 0.27f), 0.56f)
                      .Lens(85)
                      .From(196)
                      .Above(0.02f)
                      .Frame(0.5f, 0.48f)
                      .Pushes(0.05f)
                      .Lit(150, 30, Day, 1.6f));
    s.Wait(0.3f);
    vyrny.Holds(Right, rim(helmet, Right), 0.4f).Holds(Left, rim(helmet, Left), 0.4f);
    s.Wait(0.4f);
    vyrny.Takes(Huddled(), 0.9f).Looks(vyrn);
    helmet.Go(s.Now, 0.9f, cast::OnHead(vyrny));
    s.Wait(1.5f);
    vyrny.Looks(Fixed(At(0.6f, 4.6f, hall::South))).Starts(0.8f).Lowers(Right, 0.5f).Lowers(Left, 0.5f);
    s.Sound("film/hiccup");
    s.Wait(1.4f);
    const Ref<SceneObject> mouth = hall::Mouth(s), tooth = hall::Tooth(s);
    const auto lips = [head = vyrn.Acts.get(), lamp](float) {
        const Ref<SceneObject> bone = head->Bone(HumanBone::Head);
        const Vec3 at = bone->Position() + bone->Rotation() * Vec3(0, 0.045f, 0.02f),
                   out = engine::Normalised(lamp - at);
        return Pose{at + out * 0.12f, engine::LookRotation(out)};
    };
    const Vec3 offers(0.20f, 1.24f, 0.42f);
    s.Brings(mouth, lips);
    s.Brings(tooth, [=, &cone, body = vyrn.Acts.get()](float t) {  // as the ice cream moves
        const Vec3 moved = body->BodyAt(t).ToLocal(cone.PoseAt(t).Position) - offers;
        Pose at = lips(t);
        at.Position += at.Rotation * Vec3(-moved.x, moved.y, 0);
        return at;
    });
    Moves<float> rises(0.f);  // the light over him, as he sinks: in the end hardly anything is left
    rises.Add(s.Now + 6.5f, 1.5f, 0.14f), rises.Add(s.Now + 8.7f, 2, 1.1f);
    s.Throws(vyrn, {.Lasts = 14,
                    .Lamp = [=](float t) { return lamp + Up * rises(t); },
                    .Wall = At(5.5f, 3, hall::South),
                    .Normal = engine::Forward,
                    .Things = {cone.Object()},
                    .Holes = {mouth},
                    .Teeth = {tooth}});
    const float giant = s.Now;
    s.Cut("a giant", Frame(Fixed(At(4.2f, 2.9f, hall::South)), 8.4f)
                         .Lens(42)
                         .From(3)
                         .Above(-2.2f)
                         .Frame(0.5f, 0.5f)
                         .Stop(11)
                         .Lit(330, 15, Cold, 0.3f));
    cone.Go(s.Now, 0.5f, Carried(vyrn, offers));
    vyrn.Looks(Fixed(At(5.0f, 3.4f, hall::South)), 1, 1).Goes(before, 20, 0.8f);
    s.Wait(2.4f);
    s.Cut("it has a tooth",
          Frame(Fixed(At(4.7f, 4.75f, hall::South)), 2.7f).Lens(70).From(3).Above(-3.2f).Frame(0.5f, 0.5f).Stop(11));
    s.Wait(0.7f);
    for (const float aside : {0.035f, -0.035f, 0.f}) {
        cone.Go(s.Now, 0.3f, Carried(vyrn, offers + Vec3(aside, 0, 0)));
        s.Wait(0.55f);
    }
    s.Cut("he shrinks it", Frame(Fixed(At(4.2f, 2.9f, hall::South)), 8.4f)
                               .Lens(42)
                               .From(3)
                               .Above(-2.2f)
                               .Frame(0.5f, 0.5f)
                               .Stop(11)
                               .Lit(330, 15, Cold, 0.3f));
    s.Wait(0.6f);
    vyrn.Feels(Knows, 0.8f).Looks(vyrny).Goes(before, 8, 0.8f);
    s.Wait(1.4f);
    vyrn.Takes(Sitting(), 1.5f);
    cone.Go(s.Now, 1.5f, Carried(vyrn, {0.22f, 0.62f, 0.42f}));
    s.Wait(2.4f);
    const Vec3 air = hides + Vec3(0.08f, 0.29f, -0.70f);
    vyrn.Takes(LyingProne(), 2.2f);
    cone.Go(s.Now, 2.2f, Lies(air));
    s.Wait(2.8f);
    s.Dim(place.Glow(), 7, 1);
    s.Always([=, frost = place.Frost(), until = s.Now](float t) { frost->SetActive(t < giant || t >= until); });

    // ---- it stays in the air ----
    s.Cut("it stays", Frame(Fixed(At(3.15f, 0.30f, 0.5f)), 1.3f)
                          .Lens(60)
                          .From(95)
                          .Above(0.02f)
                          .Frame(0.5f, 0.42f)
                          .Stop(5.6f)
                          .Lit(140, 25, Day, 1.3f)
                          .Lit(350, 15, Cold, 1));
    s.Wait(1.2f);
    vyrn.Arm(Right, {{ArmX, -130}, {ArmZ, 30}, {Elbow, 60}}, 1);
    s.Wait(1.6f);
    vyrn.Covers(Left, 0.7f);
    s.Wait(0.25f);
    vyrn.Covers(Right, 0.7f);
    s.Wait(1.4f);
    const Vec3 face = vyrn.Acts->Eyes()(s.Now);
    s.Cut("nothing", Frame(Fixed(At(2.5f, 0.55f, 0.35f)), 2.6f)
                         .Lens(35)
                         .From(226)
                         .Above(1.25f)
                         .Frame(0.5f, 0.5f)
                         .Stop(8)
                         .Lit(170, 35, Day, 1));
    s.Wait(4);

    // ---- small feet ----
    const Vec3 near(face.x + 0.02f, hides.y, face.z + 0.45f);
    vyrny.Stands(0.8f);
    vyrny.Goes(near, 184, 0.8f);
    s.Cut("small feet", Frame(Fixed(face + Vec3(0.05f, -0.1f, 0.25f)), 0.7f)
                            .Lens(70)
                            .From(75)
                            .Above(-0.02f)
                            .Frame(0.5f, 0.42f)
                            .Stop(4)
                            .Lit(130, 30, Day, 1.2f));
    s.Wait(3.2f);
    const Shot both = Frame(Fixed(face + Vec3(0, 0.07f, 0.20f)), 0.80f)
                          .Lens(70)
                          .From(98)
                          .Frame(0.5f, 0.5f)
                          .Stop(5.6f)
                          .Lit(140, 25, Day, 1.5f)
                          .Lit(350, 15, Cold, 1),
               asks = Frame(vyrny.Acts->Eyes(), 0.42f)
                          .Lens(85)
                          .From(132)
                          .Frame(0.52f, 0.56f)
                          .Stop(4)
                          .Lit(110, 20, Day, 1.7f)
                          .Lit(330, 15, Cold, 1.2f);
    s.Cut("scared", Shot(asks).Pushes(0.05f));
    vyrny.Looks(Fixed(face)).Leans(10).Feels(Curious);
    s.Wait(1.3f);
    vyrny.Says("vyrny-scared/scared", "Scared?");
    s.Wait(0.4f);
    s.Cut("nobody ever asked", Shot(both).Pushes(0.06f));
    s.Wait(1.7f);
    vyrn.Says("vyrny-scared/yes", "Yes.");
    s.Wait(0.8f);
    s.Cut("the child thinks", Shot(asks));
    vyrny.Leans(0).Glances(Fixed(face + Vec3(0.3f, 0.3f, 0.2f)));
    s.Wait(1.1f);
    vyrny.Looks(Fixed(face + Up * 0.1f));
    s.Wait(0.6f);
    vyrny.Holds(Right, rim(helmet, Right), 0.5f).Holds(Left, rim(helmet, Left), 0.5f);
    s.Wait(0.5f);
    s.Cut("his helmet", Shot(both));
    vyrny.Goes(near + Vec3(0, 0, -0.1f), 184, 0.8f);
    helmet.Go(s.Now, 1.5f, cast::OnHead(vyrn), 0.08f);
    vyrny.Leans(24, 1);
    s.Wait(1.6f);
    vyrny.Lowers(Right).Lowers(Left);
    s.Wait(0.8f);
    vyrny.Looks(cone.Place({0, 0.12f, 0}), 0.5f, 0).Leans(0).Goes(near, 184, 0.8f);
    s.Wait(0.5f);
    vyrny.Holds(Right, cast::GripOf(cone, vyrny, Right), 0.6f);
    s.Wait(0.8f);
    const auto beforeFace = [eyes = vyrny.Acts->Eyes(), body = vyrny.Acts.get()](float below,
                                                                                 float ahead) -> Whereabouts {
        return [=](float t) {
            const Quat turn = body->BodyAt(t).Rotation;
            return Pose{eyes(t) + turn * Vec3(0, -below, ahead), turn * engine::FromEuler(-8, 0, 0)};
        };
    };
    cone.Go(s.Now, 0.9f, beforeFace(0.232f, 0.082f));
    vyrny.Holds(Left, cast::GripOf(cone, vyrny, Left), 0.8f);
    s.Wait(0.8f);
    s.Cut("licks", Frame(vyrny.Acts->Eyes(), 0.38f)
                       .Frame(0.5f, 0.58f)
                       .Lens(85)
                       .From(142)
                       .Above(-0.03f)
                       .Lit(95, 25, Day, 1.5f)
                       .Lit(330, 15, Cold, 1.2f));
    s.Wait(0.6f);
    for (int i = 0; i < 2; ++i) {
        vyrny.Leans(9, 0.3f).Feels(Face({{Jaw, 60}, {BrowsUp, 20}}), 0.2f), s.Sound("film/lick", 0.8f);
        s.Wait(0.45f);
        vyrny.Leans(0, 0.4f).Feels(Curious, 0.3f);
        s.Wait(0.7f);
    }

    // ---- a drop ----
    vyrny.Lowers(Right, 0.01f);
    cone.Go(s.Now, 0.01f, beforeFace(0.214f, 0.076f));
    const Ref<SceneObject> vanilla = cast::Drop(s);
    const Point edge = cone.Place({0, 0.108f, 0.0375f});
    vyrny.Looks(edge, 1, 0.2f);
    const float gathers = s.Now;
    const auto sinks = [=](float t) {
        return Up * (-0.007f * Eased((t - gathers - 2.8f) / 0.5f));
    };  // off the edge, and no farther
    Thing& drop = s.Brings(vanilla, [=](float t) { return Pose{edge(t) + sinks(t)}; });
    s.Dim(place.Glow(), 1.2f, 0.01f);
    s.Silence(stillness, 3);  // now there is nothing at all to hear
    s.Cut("a drop", Frame(edge, 0.095f)
                        .Lens(100)
                        .From(268)
                        .Above(0.002f)
                        .Frame(0.60f, 0.60f)
                        .Pushes(0.12f)
                        .Stop(11)
                        .Shaky(0.08f)
                        .Lit(225, 25, Day, 1.5f)
                        .Lit(120, 15, Cold, 2));
    s.Wait(8.6f);
    const float lets = s.Now;
    drop.Fall(lets, At(0, 0, 0).y);
    s.Wait(0.26f);
    s.Sound("film/tock");
    s.Always([=](float t) {
        const float size = Eased((t - gathers) / 2.6f), trembles = t < lets ? 0.03f * std::sin(t * 9) * size : 0;
        vanilla->SetLocalScale(Vec3(size * (1 - trembles),
                                    size * (1 + 0.5f * Eased((t - gathers - 1.5f) / 4) + trembles),
                                    size * (1 - trembles)));
    });
    s.Wait(0.3f);

    // ---- and everything at once ----
    place.Free(s);
    const float free = s.Now;
    s.Always([=](float t) { prints->SetActive(t < free); });
    const Vec3 heap(face.x - 0.40f, hides.y, face.z + 0.20f);
    s.Sound("destruction/metal-1", 0.7f), s.Sound("film/morning", 0.8f);
    mira.Plays(Stride(InTheAir, 1.1f), 0).Moves(heap, 90, 0.46f);
    s.Cut("everything", Frame(Fixed(At(1.5f, 1.45f, 1)), 3.9f)
                            .Lens(28)
                            .From(187)
                            .Above(-0.5f)
                            .Frame(0.5f, 0.48f)
                            .Stop(8)
                            .Lit(150, 25, Day, 1.8f));
    s.Wait(0.4f);
    mira.Recovers(0.25f).Takes(Sitting(), 0.3f).Leans(84, 0.3f).Shuts(100, 0.2f);
    mira.Holds(
        Left,
        [body = vyrny.Acts.get()](float t) {
        const Pose at = body->BodyAt(t);
        return Grip{at.ToWorld({-0.06f, 0.22f, -0.08f}), at.Rotation * Vec3(-1, -0.1f, 0.2f),
                    at.Rotation * Vec3(0, 0, 1), 0.25f};
        },
        0.3f);
    mira.Holds(
        Right,
        [face](float) {
        return Grip{face + Vec3(0.10f, -0.10f, -0.34f), {1, -0.3f, 0}, {-0.2f, -1, 0.1f}, 0.2f};
        },
        0.3f);
    s.Wait(0.2f);
    s.Sound("destruction/wall-1", 0.8f), s.Sound("destruction/debris-1", 0.6f);
    s.Wait(1.3f);
    const float drops = s.Now + 0.25f;
    s.Cut("the cape", Frame(Fixed(stops + Vec3(-0.1f, 0.85f, -0.5f)), 2.2f)
                          .Lens(50)
                          .From(24)
                          .Above(-0.1f)
                          .Frame(0.5f, 0.48f)
                          .Stop(5.6f)
                          .Lit(60, 25, Sun, 2));
    s.Sound("hero/cape-down-1", 0.8f);
    s.Wait(1.3f);
    s.Cut("whatever she can hold", Frame(Fixed(face + Vec3(-0.1f, 0.22f, 0.2f)), 1.15f)
                                       .Lens(60)
                                       .From(112)
                                       .Above(0.1f)
                                       .Frame(0.5f, 0.5f)
                                       .Pushes(0.08f)
                                       .Stop(5.6f)
                                       .Lit(60, 25, Sun, 1.8f)
                                       .Lit(200, 25, Day, 0.9f));
    s.Wait(3.5f);

    // ---- one minute ----
    s.Cut("how long", Frame(Fixed(face + Vec3(-0.06f, 0.16f, 0.06f)), 0.86f)
                          .Lens(70)
                          .From(66)
                          .Frame(0.5f, 0.5f)
                          .Stop(5.6f)
                          .Lit(100, 25, Sun, 2)
                          .Lit(30, 25, Day, 1.4f));
    vyrn.Lowers(Left, 0.7f).Lowers(Right, 0.9f).Feels(Careful), mira.Leans(34, 1.2f).Shuts(0, 0.5f).Feels(Gentle, 1);
    mira.Looks(vyrn);
    s.Wait(1.2f);
    vyrn.Looks(mira);
    vyrn.Says("vyrny-scared/how-long", "How long?");
    s.Wait(0.3f);

    const float together = 206;  // they look to the door
    const Vec3 his = At(3.1f, 0, 0.25f), hers = At(2.42f, 0, 0.55f), small = At(2.93f, 0, -0.10f);
    const Hold watch = [body = mira.Acts.get()](float t) {
        const Pose at = body->BodyAt(t);
        return Grip{at.ToWorld({0.06f, 0.72f, 0.36f}), at.Rotation * Vec3(-0.7f, 0.1f, 0.7f),
                    at.Rotation * Vec3(0.1f, 1, -0.3f), 0.28f};
    };
    s.Cut("it stood still", Frame([watch](float t) { return watch(t).Place; }, 0.24f)
                                .Lens(85)
                                .Above(0.55f)
                                .From(190)
                                .Frame(0.5f, 0.5f)
                                .Stop(5.6f)
                                .Lit(140, 40, Day, 2.2f)
                                .Lit(330, 40, Sun, 1.5f));
    vyrn.Moves(his, together, 0.001f).Takes(Huddled(), 0.001f),
        mira.Moves(hers, together, 0.001f).Leans(6, 0.001f).Shuts(0, 0.001f), vyrny.Moves(small, together, 0.001f);
    mira.Lowers(Left, 0.01f).Lowers(Right, 0.01f);
    const Ref<SceneObject> stopped = cast::GiveWatch(mira);
    cone.Go(s.Now, 0, Carried(vyrny, {0.02f, 0.10f, 0.12f}));
    vyrny.Leans(0, 0.01f);
    vyrn.Holds(
            Left,
            [child = vyrny.Acts.get()](float t) {  // held at last
        const Pose at = child->BodyAt(t);
        return Grip{at.ToWorld({-0.10f, 0.16f, -0.04f}), at.Rotation * Vec3(0.1f, -0.25f, 1),
                    at.Rotation * Vec3(1, 0, 0), 0.2f};
            },
            0.01f)
        .Arm(Right, {{ArmX, -58}, {ArmZ, 16}, {Elbow, 34}, {WristX, 10}}, 0.01f);
    s.Wait(0.01f);
    mira.Holds(Right, watch, 0.01f).Looks(Fixed(hers + Vec3(0, 0.7f, -0.3f)), 1, 0.2f).Feels(Gentle, 0.1f);
    olm.Moves(At(-2.72f, 0, -7.9f), 62, 0.001f)
        .Lowers(Left, 0.01f)
        .Lowers(Right, 0.01f)
        .Looks(mira)
        .Takes(Stooping(), 0.01f)
        .Feels(Dry, 0.1f)
        .Tenses(0, 0.1f);
    s.Wait(2);

    const float oldMan = s.Now;
    const std::array eaten{second.Object(), third.Object()};
    const Ref<SceneObject> beard = cast::Beard(s, olm);
    const Ref<SceneObject> papers = cast::Clipboard(s);
    const Thing& board = s.Brings(papers, Carried(olm, {-0.14f, 1.12f, 0.30f}, {-58, 180, 0}));
    olm.Holds(
        Left,
        [&board, body = olm.Acts.get()](float t) {
        const Pose at = body->BodyAt(t);
        return Grip{board.PoseAt(t).ToWorld({0.09f, -0.12f, -0.01f}), at.Rotation * Vec3(0.5f, 0.3f, 1),
                    at.Rotation * Vec3(0.4f, 1, 0), 0.4f};
        },
        0.01f);
    s.Cut("an old man", Frame(Fixed(At(-2.75f, 1.15f, -7.9f)), 2.05f)
                            .Lens(50)
                            .From(2)
                            .Above(-0.25f)
                            .Frame(0.5f, 0.48f)
                            .Pushes(0.05f)
                            .Stop(5.6f)
                            .Lit(50, 20, Day, 1.2f));
    s.Wait(2.8f);
    vyrn.Looks(olm).Feels(Puzzled, 0.2f), mira.Looks(olm).Feels(Face({{BrowsUp, 60}, {Jaw, 8}}), 0.2f),
        vyrny.Looks(olm).Feels(Curious, 0.2f);
    s.Cut("three faces", Frame(Fixed(At(2.75f, 0.62f, 0.3f)), 1.35f)
                             .Lens(60)
                             .From(together)
                             .Above(-0.05f)
                             .Frame(0.5f, 0.47f)
                             .Stop(8)
                             .Lit(165, 22, Day, 3)
                             .Lit(20, 30, Sun, 2.4f));
    s.Wait(2.2f);
    s.Cut("vanilla", Frame(Fixed(At(-2.60f, 1.42f, -7.72f)), 1.12f)
                         .Lens(85)
                         .From(16)
                         .Frame(0.5f, 0.54f)
                         .Stop(4)
                         .Lit(330, 20, Day, 1.5f)
                         .Lit(120, 25, Sun, 1.5f));
    s.Wait(0.7f);
    const float wipes = s.Now;
    const Hold sleeve = [body = olm.Acts.get(), wipes](float t) {
        const Quat turn = body->BodyAt(t).Rotation;
        const Vec3 mouth =
            body->Bone(HumanBone::Head)->Position() + body->Bone(HumanBone::Head)->Rotation() * Vec3(0, 0.005f, 0.13f);
        const float across = Mix(-0.30f, 0.22f, Eased((t - wipes - 0.45f) / 0.7f));
        return Grip{mouth + turn * Vec3(-across - 0.10f, 0.01f, 0.03f), turn * Vec3(-1, 0.15f, 0.1f),
                    turn * Vec3(0, 0.2f, -1), 0.5f};
    };
    olm.Holds(Right, sleeve, 0.5f);
    s.Wait(1.3f);
    olm.Lowers(Right, 0.6f).Stands(0.9f).Goes(At(-2.72f, 0, -7.9f), 24).Feels(Dry);
    s.Wait(0.35f);
    s.Cut("they were melting", Frame(Fixed(At(-2.72f, 1.64f, -7.85f)), 1.0f)
                                   .Lens(85)
                                   .From(20)
                                   .Frame(0.5f, 0.52f)
                                   .Stop(4)
                                   .Lit(330, 20, Day, 1.7f)
                                   .Lit(120, 25, Sun, 1.5f));
    s.Wait(0.3f);
    olm.Says("vyrny-scared/melting", "They were melting.");
    s.Wait(0.5f);
    olm.Looks(board.Place());
    s.Wait(1.2f);
    olm.Looks(mira);
    s.Wait(0.4f);
    olm.Says("vyrny-scared/one-minute", "One minute.");
    s.Wait(0.5f);
    s.Cut("we have never heard that", Close(mira)
                                          .From(together - 12)
                                          .Frame(0.5f, 0.56f)
                                          .Pushes(0.05f)
                                          .Lit(165, 22, Day, 2.6f)
                                          .Lit(20, 30, Sun, 2.4f));
    s.Wait(0.5f);
    mira.Feels(Bright, 0.5f);
    s.Wait(0.7f);
    mira.Feels(Laughs, 0.25f).Leans(-14, 0.4f).Shuts(60, 0.2f).Laughs();
    s.Wait(1.4f);
    s.Cut("three people", Frame(Fixed(At(2.72f, 0.64f, 0.3f)), 1.25f)
                              .Lens(70)
                              .From(together - 2)
                              .Above(-0.05f)
                              .Frame(0.5f, 0.48f)
                              .Pushes(-0.08f)
                              .Stop(8)
                              .Lit(165, 22, Day, 2.6f)
                              .Lit(20, 30, Sun, 2.4f));
    vyrn.Looks(mira).Feels(Bright, 0.7f), vyrny.Looks(mira);
    s.Wait(1.3f);
    mira.Looks(vyrn).Leans(4, 0.8f).Shuts(0, 0.4f).Feels(Bright, 0.8f), vyrny.Looks(vyrn);
    s.Wait(2.4f);
    s.Always([=, from = oldMan](float t) {
        beard->SetActive(t >= from), papers->SetActive(t >= from);
        beard->SetLocalScale(Vec3(1, 1, 1) * std::max(0.001f, 1 - Eased((t - wipes - 0.62f) / 0.4f)));
        for (const Ref<SceneObject>& cone : eaten) cone->SetActive(t < from);
    });

    // ---- what hangs ----
    const float ends = s.Now;
    s.Now = begins, s.During<game::CapeControlTrack>(stiffens - begins, {.Main = 0.5f, .Turbulence = 0.2f});
    s.Now = stiffens, s.During<game::CapeControlTrack>(ends - stiffens, {.Main = 0, .HideCape = true});
    s.Now = ends;
    const Ref<SceneObject> cape = cast::StiffCape(s);
    mira.Acts->Hang(begins, free);
    s.Always([=, body = vyrn.Acts.get()](float t) {
        cape->SetActive(t >= stiffens);
        Pose at = body->BodyAt(std::min(t, still)) * Pose{{0, 1.56f, -0.1f}};
        const float high = at.Position.y - At(0, 0, 0).y,
                    falls = t > drops ? Fallen(t - drops, high - 0.06f, 0) / (high - 0.06f) : 0;
        at.Position.y -= (high - 0.06f) * falls;
        cape->SetPose(at);
        cape->SetLocalScale(Vec3(1 + 0.25f * falls, 1 - 0.94f * falls * falls, 1 + 0.5f * falls));
        if (const auto live = body->Is().Cape) live->Object()->SetActive(t < stiffens || t >= ends);
    });
    Morning(s, vyrn, mira, vyrny, helmet, stopped);
}

const StoryFilm Added{films::VyrnyScaredKey, Write, {.Sky = "Stage"}};

}  // namespace
}  // namespace content
