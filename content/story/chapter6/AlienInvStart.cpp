// Noon, and the sundial shows nothing. Somebody says a real time.
#include "content/effects/Effects.h"
#include "content/figures/clips/Posing.h"
#include "content/hero/clips/HeroClips.h"
#include "content/modelling/Inks.h"
#include "content/modelling/Model.h"
#include "content/staging/Film.h"
#include "content/story/Films.h"
#include "content/story/cast/Cabin.h"
#include "content/story/chapter6/Brood.h"

namespace content {
namespace {

using namespace staging;
using namespace brood;
using engine::Up;
using enum FaceShape;
// Scripts one film by moving a clock: Write casts the figures, hangs functions of the time t on
// the stage and calls the scenes in the order of the plot. The scenes place cuts, gazes, sounds
// and lines at s.Now and push it on with Wait. The light of the square is a curve that two scenes
// cue and Write turns into sun and ambient colour; the helmet has two curves of its own. Scenes
// build on what earlier ones left, such as hands, sky and Mira's radio switch, so their order
// matters.
constexpr staging::Side Left = staging::Side::Left, Right = staging::Side::Right;
constexpr Color Sky{0.62f, 0.76f, 1}, Day{1, 0.93f, 0.80f};
constexpr float South = 180;

const Mien Proud = Face({{Smile, 22}, {BrowsUp, 16}}), Winces = Face({{Blink, 50}, {Sad, 26}, {BrowsUp, 12}}),
           Puzzled = Face({{BrowsUp, 46}, {Jaw, 4}}), Objects = Face({{BrowsUp, 40}, {Jaw, 16}, {Anger, 8}}),
           GivesIn = Face({{Sad, 24}, {BrowsUp, 20}, {Smile, 8}}), Tempted = Face({{Anger, 20}, {Sad, 10}}),
           Thinks = Face({{BrowsUp, 30}, {Sad, 24}, {Anger, 8}}), Sure = Face({{Smile, 18}, {BrowsUp, 10}}),
           Gentle = Face({{Sad, 16}, {BrowsUp, 18}, {Smile, 22}}), Earnest = Face({{Sad, 26}, {BrowsUp, 14}}),
           Stumped = Face({{BrowsUp, 36}, {Sad, 14}});

/// Bolt upright, both legs straight ahead: below his helmet one sees two soles, and nothing else.
const Posture& OnLap() {
    using enum engine::BodyControl;
    using enum engine::SideControl;
    static const Posture sits([] {
        engine::Controls c;
        clips::Pose(c, {{MoveY, -0.84f}, {MoveZ, -0.12f}, {HipsX, -6}, {TrunkX, 14}, {NeckX, 22}});
        for (const int side : {0, 1})
            clips::Pose(c.Side(side), {{ThighX, -84}, {ThighZ, 12}, {FootX, 0}, {ArmX, -4}, {ArmZ, 2}, {Elbow, 10}});
        return c;
    }());
    return sits;
}

// Twelve works out at (75, 0.10, -34). Landing, crack, gazes and the view of the dial hang on it,
// so moving Square moves them together.
constexpr Vec3 Square{75, 0.10f, -75}, Twelve = Square + Vec3(0, 0, 41);

/// Out from under his boots, as if somebody had dropped an anvil.
engine::Ref<engine::SceneObject> Crack(Screenplay& s) {
    using namespace modelling;
    constexpr Ink Gap{0x2E2A28};
    Model m;
    for (int i = 0; i < 7; ++i) {
        // Seven rays, 2π/7 or about 0.90 radians apart. As long as Chance gives 0 to 1, each is
        // turned on by at most 0.5, so neighbours can't change places, and is 0.7 to 1.6 long.
        const float turn = float(i) * FullTurn / 7 + 0.5f * Chance(i), length = 0.7f + 0.9f * Chance(i, 1);
        std::vector<engine::Vec2> line;
        for (int step = 0; step <= 4; ++step) {
            // Starts 0.04 off the centre, so the lines don't meet in a single point. The direction
            // is shaken anew at each of the five steps, which makes the line jagged.
            const float away = 0.04f + length * float(step) / 4, bends = turn + 0.34f * (Chance(i, step + 3) - 0.5f);
            line.push_back({away * std::sin(bends), away * std::cos(bends)});
        }
        m += Way(line, 0.045f, 0, Gap);
        m += Sheet({Polar(0.05f, turn - 1.1f, 0), Polar(0.45f * length, turn, 0), Polar(0.05f, turn + 1.1f, 0)}, Gap);
    }
    return cast::Put("crack", m, s.Stage());
}

/// Noon without its light: a sky for those who look up, and what is left of the sun. It looks back.
engine::Ref<engine::SceneObject> DarkNoon(Screenplay& s) {
    using namespace modelling;
    constexpr float Sun = 17, Rim = 2.2f, Wide = 190;  // metres
    constexpr int Rings = 160;                         // so many that one sees none
    Model m;
    for (int i = 0; i < Rings; ++i) {
        // The power of 1.6 crowds the rings near the sun, where the glow changes fastest: the
        // first is about 0.05 wide, the last about 1.7. Each band ends where the next begins, from
        // 17 out to 190, so there are no gaps.
        const auto radius = [](int ring) { return Sun + (Wide - Sun) * std::pow(float(ring) / Rings, 1.6f); };
        m += Band(Vec3(0), radius(i), radius(i + 1), 48,
                  Ink(0x46588F, modelling::Finish::Glow).Shade(0.86f * std::pow(0.88f, 20.f * float(i) / Rings)));
    }
    // The rim begins 0.3 inside the disc, so no gap shows between the two, and lies 0.2 higher, so
    // it shares no plane with the disc or the sky rings it covers.
    m += Disc(Vec3(0), Sun, 48, Ink(0xFFE7BC, modelling::Finish::Glow)) +
         Band(Up * 0.2f, Sun - 0.3f, Sun + Rim, 48, Ink(0xFFC98A, modelling::Finish::Glow));
    // Everything so far lies flat, facing up. Turning the parts by -90 about x stands the picture
    // upright, so that SomethingFalls can aim it with a plain LookRotation.
    Model standing;
    for (const Model::Part& part : m.Parts) standing += Solid(part.Form).Turn(-90, 0, 0);
    return cast::Put("a dark noon", standing, s.Stage());
}

/// The light of the whole square, which goes.
std::shared_ptr<game::TavroSkyStaticPreset> Noon() {
    const auto noon = std::make_shared<game::TavroSkyStaticPreset>();
    noon->Hour = 11.45f;  // then the shadow lies on twelve
    noon->OverrideLighting = true;
    noon->SunColor = {1.08f, 0.93f, 0.70f};
    return noon;
}

/// The same darkness, as one sees it over the sea: then the whole sky has gone, not only the light on a square.
struct Darkness {
    // Harbour has a default, so Darkness{sky} fills in Square alone, which must stay the first
    // member for that. Square is the very preset that Write dims, not a copy, so it goes on
    // following the light.
    std::shared_ptr<game::TavroSkyStaticPreset> Square, Harbour = OverSea();

    static std::shared_ptr<game::TavroSkyStaticPreset> OverSea() {
        const auto sky = std::make_shared<game::TavroSkyStaticPreset>();
        sky->Hour = 5.2f;
        return sky;
    }
};

const Pose& Crane = cast::cabin::Place;
constexpr float Ahead = cast::cabin::Looks;

/// Below it somebody sits. It shakes itself, and one may lift it a little.
struct Helmet {
    Thing& Is;
    std::shared_ptr<Moves<float>> Shakes, Tips;  // degrees
};

Shot TheDial() {
    return Frame(Fixed(Twelve + Vec3(0, 0, -3)), 25).Lens(28).From(38).Above(22).Frame(0.5f, 0.5f).Stop(11);
}

Shot InCabin() {
    return Frame(Fixed(Crane.ToWorld({0, 0.95f, 0})), 1.16f)
        .Lens(60)
        .From(Ahead + 24)
        .Above(0.05f)
        .Frame(0.5f, 0.5f)
        .Stop(5.6f)
        .Lit(Ahead - 40, 25, Day, 1.9f)
        .Lit(Ahead + 70, 30, Sky, 1.3f);
}

Shot OnHim(const Role& vyrn) {
    return Frame(vyrn.At({0, 1.63f, 0}), 0.90f)
        .Lens(75)
        .From(South - 26)
        .Above(-0.16f)
        .Frame(0.54f, 0.49f)
        .Stop(4)
        .Lit(South + 45, 25, Sky, 1.6f)
        .Lit(South - 70, 30, Day, 1.0f);
}

/// She sits in it, and he on her lap.
Helmet PutThemInCabin(Screenplay& s, Role& mira, Role& vyrny, const Thing& radio) {
    const auto lamp = cast::CabinLamp(s.Stage());
    s.Always([=](float t) { lamp->SetPose(Crane * Pose{cast::cabin::Hook, cast::LampSwings(t)}); });
    mira.Takes(Seated(), 0).Feels(Gentle, 0);
    vyrny.Takes(OnLap(), 0);
    const auto shakes = std::make_shared<Moves<float>>(0.f), tips = std::make_shared<Moves<float>>(0.f);
    // The helmet is placed from Vyrny's body at t and so goes along when he moves. Its pitch is 7
    // minus Tips: a tip of 12 gives -5, one of 26 gives -19. The body is held by a bare pointer,
    // so the role must live as long as the helmet's function.
    Thing& helmet = s.Brings(cast::Helmet(s), [=, body = vyrny.Acts.get()](float t) {
        return body->BodyAt(t) * Pose{{0, 0.185f, 0.03f}, engine::FromEuler(7 - (*tips)(t), (*shakes)(t), 0)};
    });
    mira.Holds(Right, GripOfRadio(radio, Right), 0)
        .Holds(Left, Before(mira, {-0.20f, 0.74f, 0.26f}, {0.5f, 0, 1}, {1, -0.2f, 0}, 0.3f), 0);
    return {helmet, shakes, tips};
}

/// Quietly, for him. One slab cracks.
Heard& HeLandsOnTwelve(Screenplay& s, Role& vyrn) {
    Heard& city = s.Sound("air/city-day", 0.5f, 90, 1, 1);
    // The flight takes 4.2 s, and the waits before the landing clip add up to 3.7 + 0.6 = 4.3 s,
    // so he is down just before LandSoftly begins. Change one and the other has to follow.
    vyrn.Plays(hero::Hover(), 0).Moves(Twelve, South, 4.2f);
    s.Cut("on twelve", TheDial().Pushes(0.06f));
    s.Wait(3.7f);
    const auto crack = Crack(s);
    crack->SetPosition(Twelve + Up * 0.035f);
    s.Cut("one slab",
          Frame(Fixed(Twelve + Up * 0.26f), 1.6f).Lens(50).From(24).Above(0.8f).Frame(0.5f, 0.5f).Stop(5.6f));
    s.Wait(0.6f);
    vyrn.Plays(hero::LandSoftly(), 0.05f);
    s.Sound("hero/step-stone-1", 0.5f);
    s.Wait(0.55f);
    const float cracks = s.Now;
    // Until the moment of cracking it is shrunk to a thousandth, as a scale of zero would leave a
    // transform that can't be inverted. Then it springs to a fifth and grows to full size in 0.12
    // s.
    s.Always([=](float t) { crack->SetLocalScale(t < cracks ? 0.001f : 0.2f + 0.8f * Eased((t - cracks) / 0.12f)); });
    s.Leaves(crack);
    s.Sound("foe/stone-move-1", 0.3f), s.Sound("film/tock", 0.5f);
    vyrn.Recovers(0.5f);
    s.Wait(1.1f);
    return city;
}

void SomebodyUnderAHelmet(Screenplay& s, Role& mira, const Helmet& helmet) {
    s.Cut("under a giraffe's chin", Frame(Fixed(Crane.ToWorld({0, 1.6f, 0})), 13)
                                        .Lens(50)
                                        .From(Ahead - 42)
                                        .Above(-3)
                                        .Frame(0.42f, 0.44f)
                                        .Stop(11)
                                        .Pushes(0.08f));
    Heard& sea = s.Sound("air/harbour", 0.4f, 90, 0.3f, 0.3f);
    s.Wait(2);
    mira.Looks(helmet.Is.Place({0, 0.1f, 0}), 1, 0);
    s.Cut("a yellow helmet", InCabin().Pushes(0.06f));
    s.Wait(0.8f);
    mira.Says("alien-inv-start/scared", "Scared?", {}, Low);
    s.Wait(0.55f);
    // One way, the other, less far the first way, then 0, which leaves the helmet straight for the
    // next scene. A turn lasts 0.28 s but the next starts after 0.25 s, so the head doesn't stop
    // in between.
    for (const float turn : {34.f, -34.f, 28.f, 0.f}) helmet.Shakes->Add(s.Now, 0.28f, turn), s.Wait(0.25f);
    s.Sound("film/small-step-1", 0.25f);
    mira.Feels(Sure, 0.5f);
    s.Wait(0.9f);
    s.Silence(sea, 0.2f);
}

/// The shadow on the dial goes.
void NoonIsCancelled(Screenplay& s, Role& vyrn, const Thing& radio, Moves<float>& light) {
    vyrn.Holds(Right, GripOfRadio(radio, Right), 0.01f)
        .Recovers(0)
        .Looks(Fixed(Twelve + Vec3(0, 0, -0.5f)))
        .Feels(Winces, 0);
    Heard& square = s.Sound("air/city-day", 0.5f, 90, 0.2f, 0.8f);
    s.Cut("it grows pale", TheDial());
    s.Wait(0.6f);
    // Runs the light to 0 in 2.1 s; the function in Write makes that 0.02 of sun and a dark
    // ambient colour. The wait of 2.5 s leaves 0.4 s of darkness at the end.
    light.Add(s.Now, 2.1f, 0);
    s.Silence(square, 2);
    s.Sound("film/stillness", 0.5f, 60, 2, 1);
    s.Wait(2.5f);
}

/// Before the sun, and slowly.
void SomethingFalls(Screenplay& s, Role& vyrn) {
    const Vec3 way = AtNoon.Way(), sun = Square + Vec3(-80, 130, 0) + way * 420.f;
    s.Cut("he looks up", OnHim(vyrn));
    vyrn.Looks(Fixed(Twelve + way * 400.f), 1, 0.2f).Feels(Puzzled, 0.6f);
    s.Wait(1.4f);
    const float falls = s.Now;
    for (int i = 0; i < 14; ++i) {
        // Number 0 is the big one, 17 in size and near the middle. The others are 5 to 9 if Chance
        // gives 0 to 1, and off sets them 60 to 150 behind it: forward points down at the ground,
        // so a negative z lies farther out.
        const auto larva = PutLarva(s.Stage(), i ? 5.f + 4 * Chance(i) : 17.f);
        const engine::Quat turn = engine::LookRotation(-way);
        const Vec3 off =
            i ? Vec3(120 * (Chance(i, 1) - 0.5f), 60 * Chance(i, 2) - 12, -60 - 90 * Chance(i, 3)) : Vec3(2, 9, 0);
        s.Always([=](float t) {
            // They show from 3 s before falls and are moving by then: the big one starts 1.6 * 3 =
            // 4.8 above its place, so the fall is under way when the shot opens.
            larva->SetActive(t >= falls - 3);
            larva->SetPose({sun + turn * (off - Vec3(0, (t - falls) * (i ? 2.2f : 1.6f), 0)),
                            turn * engine::FromEuler(20 * Chance(i, 4) + 4 * t, 40 * (Chance(i, 5) - 0.5f),
                                                     6 * t + 50 * float(i))});
        });
    }
    s.Cut("many mouths", Frame(Fixed(sun), 57)
                             .Lens(120)
                             .From(AtNoon.Compass + 180)
                             .Above(-420 * way.y)
                             .Frame(0.5f, 0.5f)
                             .Stop(16)
                             .Shaky(0.1f));
    s.Sound("foe/stone-move-1", 0.2f);
    const auto noon = DarkNoon(s);
    noon->SetPose({sun + way * 320.f, engine::LookRotation(way)});
    // The window is as long as the Wait below, so the picture is gone when the next cut comes.
    // from and until are taken now, because s.Now will have moved on when the function runs.
    s.Always([=, from = s.Now, until = s.Now + 2.8f](float t) { noon->SetActive(t >= from && t < until); });
    s.Wait(2.8f);
}

void VyrnyLaughed(Screenplay& s, const Darkness& dark, Role& vyrn, Role& mira, const Helmet& helmet, Thing& radio) {
    const Whereabouts talks = Carried(vyrn, {0.15f, 1.50f, 0.24f}, {-16, -24, -8});
    radio.Go(s.Now, 0.5f, talks);
    // Her words sound over a picture of him, so they come by radio. The switch stays on until it
    // is reset, which has to happen before she speaks in her own cabin.
    mira.ByRadio = true;
    s.Cut("why now", OnHim(vyrn));
    s.Sound("film/radio", 0.5f);
    s.Wait(0.6f);
    vyrn.Says("alien-inv-start/why-now", "Why now?");
    s.Wait(0.3f);
    mira.Says("alien-inv-start/laughed", "Vyrny laughed.", {}, Low);
    vyrn.Looks(Fixed(Twelve + Vec3(-3, 1.6f, -8)));
    s.Wait(0.5f);
    vyrn.Says("alien-inv-start/vyrny", "Vyrny?");
    s.Wait(0.2f);
    mira.ByRadio = false;
    // The sky belongs to the place: a cut to the cabin needs Harbour and a cut back needs Square,
    // or the new shot would keep the light of the old place.
    s.Sky(dark.Harbour);
    s.Cut("means well", InCabin());
    mira.Looks(helmet.Is.Place({0, 0.1f, 0}), 0.8f, 0);
    s.Wait(0.3f);
    mira.Says("alien-inv-start/means-well", "He breaks everything | and means well.",
              {[&] { helmet.Tips->Add(s.Now, 0.4f, 12); }}, Low);
    s.Wait(0.6f);
    s.Sky(dark.Square);
    s.Cut("he objects", OnHim(vyrn));
    vyrn.Feels(Objects, 0.3f);
    s.Wait(0.7f);
    vyrn.Looks(Fixed(Twelve + Vec3(0.1f, 0, -0.35f)), 1, 0.1f);
    s.Wait(0.8f);
    vyrn.Feels(GivesIn, 0.6f);
    s.Wait(0.9f);
}

void ItWouldBeSoEasy(Screenplay& s, const Darkness& dark, Role& vyrn, Role& mira, const Helmet& helmet) {
    // Undoes what VyrnyLaughed left: the helmet is still tipped by 12 and keeps that until another
    // cue comes.
    mira.Feels(Earnest, 0).Looks(Fixed(Crane.ToWorld({-4, 2, 9})), 0.8f, 0), helmet.Tips->Add(s.Now, 0.1f, 0);
    s.Sky(dark.Harbour);
    s.Cut("scare him", InCabin().Pushes(0.05f));
    s.Wait(0.7f);
    mira.Says("alien-inv-start/scare-him", "Scare him, | and they'd stop.",
              {[&] { mira.Looks(helmet.Is.Place(), 1, 0); }}, Whisper);
    s.Wait(0.5f);
    // One point for hand and gaze. The second hold keeps it and takes the last value of Before
    // from 1 down to 0.15, so the fist opens on the spot.
    const Vec3 fist{-0.20f, 1.36f, 0.46f};
    vyrn.Holds(Left, Before(vyrn, fist, {0.1f, 1, 0.1f}, {0.2f, 0, -1}, 1), 0.9f)
        .Looks(vyrn.At(fist), 1, 0)
        .Feels(Tempted, 0.4f);
    s.Sky(dark.Square);
    s.Cut("his fist", Frame(vyrn.At({-0.04f, 1.52f, 0.1f}), 0.98f)
                          .Lens(60)
                          .From(South + 30)
                          .Frame(0.5f, 0.48f)
                          .Stop(4)
                          .Lit(South + 45, 25, Sky, 1.6f)
                          .Lit(South - 70, 30, Day, 1.0f));
    s.Wait(2);
    vyrn.Holds(Left, Before(vyrn, fist, {0.1f, 1, 0.3f}, {0.2f, 0.2f, -1}, 0.15f), 0.5f).Feels(GivesIn, 0.5f);
    s.Wait(0.6f);
    vyrn.Lowers(Left);
    vyrn.Says("alien-inv-start/joke", "Tell him a joke.");
    s.Wait(0.4f);
    s.Sky(dark.Harbour);
    s.Cut("no joke", Frame(Fixed(Crane.ToWorld({0, 0.92f, 0.05f})), 0.92f)
                         .Lens(75)
                         .From(Ahead + 16)
                         .Frame(0.5f, 0.5f)
                         .Stop(5.6f)
                         .Lit(Ahead - 40, 25, Day, 1.3f)
                         .Lit(Ahead + 70, 30, Sky, 1));
    helmet.Tips->Add(s.Now, 0.5f, 26);
    mira.Looks(helmet.Is.Place(), 1, 0).Feels(Stumped, 0.5f);
    s.Wait(1.3f);
    mira.Says("alien-inv-start/no-joke", "I don't know any.", {}, Low);
    s.Wait(0.9f);
    s.Sky(dark.Square);
}

void ARealTime(Screenplay& s, Role& vyrn, Role& mira) {
    mira.ByRadio = true;
    s.Cut("one", Frame(vyrn.At({0, 1.1f, 0}), 2.3f)
                     .Lens(40)
                     .From(South - 34)
                     .Above(-0.3f)
                     .Frame(0.52f, 0.48f)
                     .Stop(5.6f)
                     .Lit(South + 45, 25, Sky, 1.5f)
                     .Lit(South - 70, 30, Day, 1.0f));
    vyrn.Looks(Fixed(Twelve + AtNoon.Way() * 400.f), 1, 0.1f).Feels(Sure, 0.3f);
    s.Wait(0.3f);
    vyrn.Leans(14, 0.4f);
    vyrn.Says("alien-inv-start/one", "One…");
    // A negative wait sets the clock back by a tenth, so her line falls into the end of his.
    s.Wait(-0.1f);
    mira.Says("alien-inv-start/real-time", "Don't. | Say a real time.",
              {[&] { vyrn.Leans(0, 0.3f).Feels(Puzzled, 0.3f); }}, Signal);
    s.Wait(0.2f);
    s.Cut("he has to think", OnHim(vyrn).Pushes(0.06f));
    vyrn.Feels(Thinks, 0.5f).Glances(Fixed(Twelve + Vec3(-4, 3.2f, -8)));
    s.Wait(1.3f);
    vyrn.Glances(Fixed(Twelve + Vec3(4, 2.6f, -8)));
    s.Wait(1.1f);
    vyrn.Looks(Fixed(Twelve + Vec3(-0.5f, 1.5f, -8))).Feels(Sure, 0.5f);
    vyrn.Says("alien-inv-start/seven", "Seven o'clock.");
    s.Wait(0.6f);
}

void ItTicks(Screenplay& s, Role& mira, Thing& radio) {
    const Vec3 palm{0.02f, 0.98f, 0.40f};
    const auto second = cast::GiveWatch(mira);
    const engine::Ref<engine::SceneObject> watch(second->Parent());
    // Multiplied on to the rotation the watch already has, so it must run once; in the function
    // below it would go on turning.
    watch->SetLocalRotation(watch->LocalRotation() * engine::FromEuler(0, -120, 0));  // its crown to her other hand
    // Seen at once, wound after 0.8 s, ticking after 2.4 s. The waits of 0.8 and 1.6 s after the
    // cut bring the two sounds to the same moments and must change along with these.
    const float shown = s.Now, winds = s.Now + 0.8f, ticks = winds + 1.6f;
    s.Always([=](float t) {
        watch->SetActive(t >= shown);
        // Four beats a second of 1.5 degrees each: 1.3 s after ticks, floor(5.2) = 5 beats give
        // 7.5 degrees. The max holds the hand at 0 before that, when t - ticks is negative.
        second->SetLocalRotation(engine::FromEuler(0, 6 * std::floor(4 * std::max(0.f, t - ticks)) / 4, 0));
    });
    radio.Go(s.Now, 0, Carried(mira, {-0.38f, 0.64f, 0.10f}, {0, 30, 0}));
    mira.Holds(Right, Before(mira, palm, {-0.7f, 0.1f, 0.7f}, {0.1f, 1, -0.3f}, 0.28f), 0.01f)
        .Holds(
            Left,
            [=, body = mira.Acts.get()](float t) {  // thumb and finger on the crown
        const Pose at = body->BodyAt(t);
        const float turns = t > winds && t < ticks ? 0.4f * std::sin((t - winds) * 12.6f) : 0.f;
        return Grip{at.ToWorld(palm + Vec3(-0.058f, 0.040f, 0.060f)), at.Rotation * Vec3(0.94f, -0.2f, 0.34f),
                    at.Rotation * Vec3(-0.34f * turns, -1, 0.94f * turns), 0.5f};
            },
            0.01f)
        .Looks(mira.At(palm), 1, 0)
        .Feels(Gentle, 0);
    s.Cut("it ticks", Frame(mira.At(palm), 0.21f)
                          .Lens(75)
                          .From(Ahead + 103)
                          .Above(0.45f)
                          .Frame(0.5f, 0.5f)
                          .Pushes(0.06f)
                          .Stop(5.6f)
                          .Lit(Ahead + 20, 40, Sky, 1.4f)
                          .Lit(Ahead - 100, 30, Day, 1));
    s.Wait(0.8f);
    s.Sound(Make(Winds()), 0.8f);
    s.Wait(1.6f);
    s.Sound("film/watch", 1, 6, 0.02f, 1.5f);
    s.Wait(1.7f);
}

void TheFirstOneBurnsUp(Screenplay& s, Role& vyrn, Thing& radio, Moves<float>& light) {
    const Vec3 from = Square + Vec3(-60, 200, -330), to = Square + Vec3(18, 105, -330);
    constexpr float Size = 24;
    const auto first = PutLarva(s.Stage(), Size);
    const auto flames = engine::Instantiate(Effect("fire"), engine::Pose{from}, first.Raw());
    // Clears the pose given on creation, so the flames sit at the larva's own origin and move,
    // turn and shrink with it.
    flames->SetLocalPose({});
    const float burns = s.Now;
    s.Always([=](float t) {
        const float share = (t - burns) / 2.6f;
        first->SetActive(share > 0 && share < 1);
        first->SetPose({Mix(from, to, share), engine::FromEuler(50 + 30 * t, 60, 0)});
        // 24 at first, 14.4 halfway, 4.8 when it vanishes after 2.6 s. Without the clamp the size
        // would turn negative once share passes 1.25, as the function runs on.
        first->SetLocalScale(Size * (1 - 0.8f * engine::Clamp01(share)));
    });
    vyrn.Lowers(Right, 0.01f).Looks(Fixed(to)).Feels(Sure, 0);
    radio.Go(s.Now, 0, Lies(Twelve - Up * 3.f));
    light.Add(s.Now, 0.01f, 0.55f);
    s.Cut("on the dial", Frame(vyrn.At({0, 1.3f, 0}), 4).Lens(24).From(0).Above(0.5f).Frame(0.5f, 0.34f).Stop(11));
    light.Add(s.Now, 2.4f, 1);
    s.Wait(2.4f);
    s.Sound("air/thunder-3", 0.4f);
    s.Wait(0.5f);
}

void Write(Screenplay& s) {
    const auto sky = Noon();
    s.Sky(sky);
    const auto light = std::make_shared<Moves<float>>(1.f);
    s.Always([=](float t) {
        const float left = (*light)(t);
        // A light of 1 gives the sun full strength, 0 leaves 0.02, and the 0.55 of the last scene
        // gives about 0.56.
        sky->SunIntensity = Mix(0.02f, 1, left);
        sky->AmbientColor = Mix(Color(0.10f, 0.13f, 0.22f), Color(0.26f, 0.34f, 0.47f), left);
    });
    Role& vyrn = s.CastHero(Twelve + Up * 16.f, South);
    Role& mira = cast::Mira(s, Crane.ToWorld(cast::cabin::Seat), Ahead);
    Role& vyrny = cast::Vyrny(s, Crane.ToWorld({0, 0.585f, 0.05f}), Ahead);
    Thing& hers = s.Brings(cast::Radio(s), Carried(mira, {0.19f, 1.01f, 0.16f}, {-16, -24, -8}));
    Thing& his = s.Brings(cast::Radio(s), Carried(vyrn, {0.26f, 0.98f, 0.16f}, {-30, -20, 0}));
    const Helmet helmet = PutThemInCabin(s, mira, vyrny, hers);

    Heard& city = HeLandsOnTwelve(s, vyrn);
    s.Silence(city, 0.3f);
    SomebodyUnderAHelmet(s, mira, helmet);
    NoonIsCancelled(s, vyrn, his, *light);
    SomethingFalls(s, vyrn);
    const Darkness dark{sky};
    VyrnyLaughed(s, dark, vyrn, mira, helmet, his);

    s.Again();
    light->Add(s.Now, 0.01f, 0);
    ItWouldBeSoEasy(s, dark, vyrn, mira, helmet);
    ARealTime(s, vyrn, mira);
    ItTicks(s, mira, hers);
    TheFirstOneBurnsUp(s, vyrn, his, *light);
}

// Constructed at program start, as it stands at namespace scope, and hands over Write under the
// film's key.
const StoryFilm Added{films::AlienInvStartKey, Write, {.Sky = "Noon", .Leaves = game::SequenceEndAnimation::Idle}};

}  // namespace
}  // namespace content
