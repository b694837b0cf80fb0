// Night, before the lighthouse. Somebody small is afraid of somebody large, and then laughs at him.
#include "content/chases/Chases.h"
#include "content/effects/StandingWave.h"
#include "content/hero/clips/HeroClips.h"
#include "content/staging/Fear.h"
#include "content/staging/Film.h"
#include "content/story/Films.h"
#include "content/story/cast/Boat.h"
#include "content/story/cast/Cast.h"
#include "content/story/chapter5/bay/Bay.h"
#include "engine/render/MeshRenderer.h"

namespace content {
namespace {

using namespace staging;
using bay::Before, bay::Boat, bay::Tower;
using engine::Ref, engine::SceneObject, engine::Up;
using enum FaceShape;
using enum engine::SideControl;

constexpr staging::Side Left = staging::Side::Left, Right = staging::Side::Right;
constexpr Color Night{0.50f, 0.66f, 1}, Lamp{1, 0.90f, 0.72f};
/// As to a load; to him; and as one asks something that one has wanted to know for a year.
constexpr speech::Mood Signal{0.92, 0.6, 1.0, 0.3, 1}, Low{0.93, 0.85, 1.08, 1.2, 0}, Soft{0.95, 0.9, 1.1, 1, 0};

const Mien Asks = Face({{BrowsUp, 34}, {Sad, 26}}), Earnest = Face({{Sad, 40}, {BrowsUp, 24}}),
           Gentle = Face({{Sad, 18}, {BrowsUp, 18}, {Smile, 18}}), Sure = Face({{Anger, 10}, {BrowsUp, 4}}),
           Puzzled = Face({{BrowsUp, 46}, {Jaw, 4}}), Knows = Face({{Sad, 62}, {BrowsUp, 34}}),
           Careful = Face({{BrowsUp, 26}, {Sad, 18}}), Aches = Face({{Sad, 30}, {Anger, 16}, {BrowsUp, 10}}),
           Admits = Face({{Smile, 26}, {Sad, 22}, {BrowsUp, 20}}),
           Warm = Face({{Smile, 44}, {Cheeks, 20}, {BrowsUp, 14}}), Wide = Face({{BrowsUp, 90}, {Sad, 10}}),
           Peeks = Face({{BrowsUp, 40}}), Laughing = Face({{Smile, 100}, {Jaw, 40}, {BrowsUp, 30}}),
           Amazed = Face({{BrowsUp, 60}, {Jaw, 10}, {Smile, 20}});

// Places on the boat as it lies at rest: metres to the right, up and ahead. The hull rocks later,
// in TheMotorDies, but what is placed with At doesn't rock with it.
Vec3 At(float right, float high, float ahead) { return Boat.ToWorld({right, high, ahead}); }

// Where they are: she at the rail, he before the bow; then with his back to the lighthouse, and beside it.
Vec3 Rail() { return At(0.95f, cast::AtWheel().y, -0.35f); }
Vec3 Near() { return At(0.3f, 0.9f, 7.4f); }
Vec3 Wall() { return Before(4.6f, 38.4f); }
Vec3 Free() { return Before(9.5f, 38.2f); }
/// From before her to the tower.
Vec3 Away(float share) { return Mix(Near(), Wall(), share); }
/// There she lets go of the watch.
Vec3 OverTheWater() { return Rail() + Boat.Rotation * Vec3(0.50f, 1.24f, 0.30f); }
constexpr Vec3 OnArm{-0.03f, 0.95f, 0.19f};  // there the child sits

/// The bay, in which everything stands while the child is afraid.
class Waters {
public:
    explicit Waters(Screenplay& s);

    void Swell() { *_swells = _s.Now; }  ///< A wave, which doesn't get far:
    void Stand();                        ///< from the hiccup on,
    void GoOn();                         ///< until now.

    const Fear& Time() const { return _fear; }
    bay::Beam& Beam() { return _beam; }

private:
    void PutWave();

    Screenplay& _s;
    Fear _fear;
    bay::Beam _beam;
    // 1e9 seconds stands for no wave yet. The number is shared because PutWave hands it to a
    // function in the constructor, long before Swell writes to it. A plain float would be copied
    // there and stay at 1e9.
    std::shared_ptr<float> _swells = std::make_shared<float>(1e9f);
    // The sound of the bay at the moment, not owned. Stand and GoOn silence it first and then put
    // the new one here. The other way round the old sound would go on and the new one would stop.
    Heard* _heard;
};

Waters::Waters(Screenplay& s) : _s(s), _fear(s), _beam(s), _heard(&s.Sound("air/sea", 0.5f, 90, 1, 0.05f)) {
    PutWave();
    Fixture& sweep = s.Hang({.Place = At(-6, 9, 16),
                             .At = At(0.4f, 2, 0),
                             .Light = Lamp,
                             .Strength = 0,
                             .Cone = 50,
                             .Soft = 0.3f,
                             .Range = 40,
                             .InAir = false});
    // The light hangs with strength 0 and shines with what the beam gives for t. beam is a copy
    // made before Stand and GoOn are called, so it has to share its state with _beam to stop and
    // go on with it.
    sweep.Moving = [beam = _beam](staging::Lamp& lamp, float t) { lamp.Strength = 420 * beam.Passes(t); };
}

void Waters::PutWave() {
    const Ref<SceneObject> wave = PutStandingWave(_s.Stage());
    _s.Always([wave, fear = _fear, swells = _swells](float t) {
        constexpr float Rises = 0.9f;
        // Counted in the time of the bay, which stands while the child is afraid, so the wave
        // stands too. It rises for 0.9 s and sinks for 1.2 s: at 1.5 s it is at 1 - 0.6 / 1.2 =
        // 0.5.
        const float since = fear(t) - *swells;
        RaiseStandingWave(*wave, {At(62, 0, 20), 100, 0.45f},
                          since < Rises ? since / Rises : 1 - (since - Rises) / 1.2f);
    });
    engine::PropertyBlock shines;
    shines.Set("Lamp", 0.6f);  // the lighthouse
    wave->Get<engine::MeshRenderer>()->SetBlock(shines);
}

void Waters::Stand() {
    _fear.Begins(), _beam.Stands();
    _s.Silence(*_heard, 0.05f), _s.Sound("film/hiccup");
    _heard = &_s.Sound("film/stillness", 0.6f, 90, 0.4f, 0.1f);
}

void Waters::GoOn() {
    _fear.Ends(), _beam.Goes();
    _s.Silence(*_heard, 0.1f);
    _heard = &_s.Sound("air/sea", 0.5f, 60, 0.2f, 1);
}

/// As seen from between their feet.
Hold Holding(const Role& who, Vec3 at, Vec3 fingers, Vec3 palm, float curl) {
    // Works out the hand anew for each t from where the body is then, so it goes along when the
    // body moves or turns. It keeps a bare pointer to the body, and the role has to outlive the
    // hold.
    return [=, body = who.Acts.get()](float t) {
        const Pose is = body->BodyAt(t);
        return Grip{is.ToWorld(at), is.Rotation * fingers, is.Rotation * palm, curl};
    };
}
Hold OnRadio(const Thing& radio, float side) {
    // side is 1 for the right hand and -1 for the left, and mirrors the place, the fingers and the
    // palm. The hand follows the radio here, not the radio the hand: wherever Go takes it, the
    // fingers go along. radio is held by reference and has to live as long as the hold.
    return [&radio, side](float t) {
        const Pose at = radio.PoseAt(t);
        return Grip{at.ToWorld({0.03f * side, 0.05f, 0.012f}), at.Rotation * Vec3(-0.35f * side, 0.75f, 0.5f),
                    at.Rotation * Vec3(-side, 0, -0.25f), 0.6f};
    };
}
void AppearsNow(Screenplay& s, const Thing& thing) {
    s.Always([object = thing.Object(), from = s.Now](float t) { object->SetActive(t >= from); });
}

/// Stopped. It trembles when he is almost far enough.
struct Watch {
    Thing& Is;
    // The same keys that the watch's own place is worked out from. SheTalksHimBack adds to them
    // later, and the watch trembles without being placed anew.
    std::shared_ptr<Moves<float>> Trembles;
};

// ---- from where one sees them ----

Shot OnHim(const Role& vyrn) {
    return Frame(vyrn.Acts->Eyes(), 0.75f)
        .Lens(85)
        .From(bay::Sea + 24)
        .Frame(0.44f, 0.6f)
        .Stop(2.8f)
        .Lit(bay::Sea - 50, 20, Night, 1.6f)
        .Lit(Tower + 40, 35, Lamp, 1.5f);
}

/// And whoever sits on her arm.
Shot OnHer() {
    return Frame(Fixed(Rail() + Up * 1.32f), 0.98f)
        .Lens(70)
        .From(Tower - 30)
        .Frame(0.5f, 0.5f)
        .Stop(4)
        .Lit(Tower + 35, 25, Lamp, 2)
        .Lit(bay::Sea - 30, 25, Night, 2);
}

Shot OnTheChild(const Role& vyrny) {
    return Frame(vyrny.Acts->Eyes(), 0.44f)
        .Lens(85)
        .From(Tower - 26)
        .Frame(0.5f, 0.5f)
        .Stop(4)
        .Lit(Tower + 45, 25, Lamp, 2.1f)
        .Lit(bay::Sea - 20, 20, Night, 1.8f);
}

Shot SheGivesSigns() {
    return Frame(Fixed(Rail() + Boat.Rotation * Vec3(0.1f, 1.36f, 0)), 0.95f)
        .Lens(70)
        .From(Tower + 24)
        .Frame(0.5f, 0.52f)
        .Stop(4)
        .Lit(Tower - 35, 25, Lamp, 1.5f)
        .Lit(bay::Sea + 30, 25, Night, 2);
}

/// The watch is near, he is far.
Shot PastTheWatch() {
    // A short lens and a small aperture keep much in focus, from the watch close by to him far
    // off. With the long lens and the open aperture of OnHim, one of the two would blur.
    return Frame(Fixed(OverTheWater()), 0.52f)
        .Lens(28)
        .From(bay::Sea - 13)
        .Frame(0.33f, 0.27f)
        .Stop(16)
        .Lit(bay::Sea - 60, 25, Night, 1.6f)
        .Lit(Tower - 60, 25, Lamp, 1.8f);
}

Shot BeforeTheTower(const Role& vyrn) {
    return Frame(vyrn.Acts->Eyes(), 0.72f)
        .Lens(85)
        .From(bay::Sea + 22)
        .Frame(0.46f, 0.56f)
        .Stop(2.8f)
        .Lit(bay::Sea - 50, 20, Night, 1.8f)
        .Lit(Tower + 60, 35, Lamp, 1.2f);
}

// ---- what happens ----

void TheMotorDies(Screenplay& s, const Fear& fear, Role& vyrn, Role& mira) {
    const Vec3 wheel = cast::AtWheel();
    const Ref<SceneObject> boat = cast::Speedboat(s.Stage());
    // The boat hangs from her, shifted by -wheel, so that she stands at the wheel and moving her
    // drives the boat. It stays so until hull.Go below.
    Thing& hull = s.Brings(boat, Carried(mira, -wheel));
    const Whereabouts rocks = [fear](float t) {
        // Rocks in the time of the bay, so the boat stands still together with the water. The
        // three swings have different rates, and at most they make 4 cm up or down, 0.9 degrees
        // about one axis and 1.5 about the other.
        const float now = fear(t);
        return Boat * Pose{Up * (0.04f * std::sin(now * 1.3f)),
                           engine::FromEuler(0.9f * std::sin(now * 1.1f), 0, 1.5f * std::sin(now * 0.8f))};
    };
    mira.Holds(Right, Holding(mira, {0.16f, 1.08f, 0.44f}, {-0.4f, 0.2f, 1}, {-1, -0.4f, 0}, 0.8f), 0.01f)
        .Holds(Left, Holding(mira, {0.05f, 1.03f, 0.33f}, {1, 0.1f, 0.1f}, {0, 0, -1}, 0.2f), 0.01f)
        .Looks(Fixed(At(0, 3, 40)))
        .Feels(Sure, 0);
    s.Sound("traffic/boat-loop", 0.6f, 1.3f, 0.5f, 0.2f);
    mira.Moves(Boat.ToWorld(wheel), Tower, 4.2f);
    s.Cut("the motor dies", Frame(Fixed(At(0, 1.6f, 0)), 10.5f)
                                .Lens(24)
                                .From(bay::Sea + 30)
                                .Above(-0.3f)
                                .Frame(0.56f, 0.19f)
                                .Stop(11)
                                .Pushes(0.04f));
    s.Wait(1.2f);
    s.Sound(Make(bay::Coughs()), 0.9f);
    s.Always([lamp = boat->Find("flare"), dies = s.Now](float t) {  // with its lamp
        // Lit for 0.25 s more, then flickering, and dark for good after 1.5 s. The sine takes 0.27
        // s for a turn and is above 0.3 for about 0.11 s of it, so in the flicker the lamp is dark
        // longer than it is lit.
        lamp->SetActive(t < dies + 0.25f || (t < dies + 1.5f && std::sin((t - dies) * 23) > 0.3f));
    });
    s.Wait(1.9f);
    vyrn.Plays(hero::Hover(), 0).Moves(Near(), bay::Sea, 1.3f);
    s.Wait(0.9f);
    s.Sound("hero/cape-down-1", 0.5f);
    mira.Looks(vyrn.Acts->Eyes(), 1, 0);
    s.Wait(1.1f);
    // The boat has to be taken from her before she goes to the rail, or it would jump along with
    // her. It has arrived by now: the waits add up to 5.1 s, and her move takes 4.2 s.
    hull.Go(s.Now, 0, rocks);
    mira.Moves(Rail(), Tower, 0.001f);
}

void WhatDidIDo(Screenplay& s, Role& vyrn, const Role& mira) {
    vyrn.Recovers(0.01f).Looks(mira).Feels(Asks, 0);
    s.Wait(0.01f);
    s.Cut("what did I do", OnHim(vyrn).Pushes(0.05f));
    s.Wait(0.9f);
    vyrn.Says("mira-end/what", "What did I do?", {}, Soft);
    s.Wait(0.7f);
}

/// He is white, has red cheeks, and was eighty metres tall the other day.
void SheOpensHerCoat(Screenplay& s, const Role& vyrn, Role& mira, Role& vyrny) {
    const Point his = vyrn.Acts->Eyes(), face = vyrny.Acts->Eyes();
    Moves<float> opens(0.f);
    vyrny.Takes(Huddled(), 0.01f).Looks(Fixed(At(0.6f, 1.2f, 4))).Feels(Peeks, 0);
    s.Cut("her coat", OnHer().Pushes(0.06f));
    mira.Feels(Earnest, 0)
        .Looks(his, 1, 0)
        .Holds(Right, Holding(mira, {0.05f, 1.28f, 0.30f}, {-0.6f, 0.5f, 0.2f}, {0, 0, -1}, 0.5f), 0.01f);
    s.Wait(1.1f);
    mira.Looks(face, 0.8f, 0);
    s.Wait(0.5f);
    // The key goes in before the function below takes its copy of opens. Added afterwards it
    // wouldn't be in the copy, and the coat would stay shut.
    opens.Add(s.Now, 0.9f, 1);
    s.Always([=, lap = cast::Lap(mira.Acts->Is()), child = vyrny.Acts->Is().Object, seen = s.Now](float t) {
        lap.Open(opens(t)), child->SetActive(t >= seen);
    });
    mira.Holds(Right, Holding(mira, {0.15f, 1.06f, 0.34f}, {-1, 0.2f, 0.3f}, {0, 0.3f, -1}, 0.25f), 0.9f)
        .Holds(Left, Holding(mira, {0.06f, 0.955f, 0.27f}, {1, 0.05f, 0.35f}, {-0.1f, 1, -0.2f}, 0.3f), 0.7f);
    s.Sound("hero/cape-up-1", 0.3f);
    s.Wait(1.5f);
    s.Cut("knee-high", OnTheChild(vyrny));
    s.Wait(0.9f);
    vyrny.Looks(his, 1, 0);
    s.Wait(0.6f);
}

/// He only says hello. From down there it looks different.
void HeSeesHim(Screenplay& s, Waters& waters, Role& vyrn, Role& vyrny) {
    vyrn.Looks(vyrn.At({0, 0.35f, 1.6f}), 1.2f, 0.2f).Feels(Warm, 0.1f).Leans(12, 0.01f);
    s.Wait(0.01f);
    vyrn.Leans(20, 1.1f).Holds(Right, Holding(vyrn, {0.27f, 1.08f, 0.72f}, {0, 0.35f, 1}, {0, -1, 0.35f}, 0.1f), 0.9f);
    s.Cut("hello", Frame(vyrn.At({0, 1.45f, 0.1f}), 1.25f)
                       .Lens(18)
                       .From(bay::Sea + 5)
                       .Above(-0.95f)
                       .Frame(0.5f, 0.5f)
                       .Stop(8)
                       .Lit(Tower + 25, 35, Lamp, 3)
                       .Lit(bay::Sea - 70, 10, Night, 0.8f));
    s.Wait(1.25f);
    s.Cut("he sees him", OnTheChild(vyrny));
    vyrny.Feels(Wide, 0.15f);
    s.Wait(0.5f);
    waters.Swell();
    vyrny.Holds(Left, cast::BeforeEye(vyrny, Left), 0.35f)
        .Holds(Right, cast::BeforeEye(vyrny, Right), 0.3f)
        .Shuts(100, 0.3f)
        .Starts(0.6f);
    // As long as Rises in PutWave. Stand then catches the wave at its very top, where it stays.
    // After 0.45 s it would stand at half its height, and after 1.2 s at 0.75, already sinking.
    s.Wait(0.9f);
    waters.Stand();
    vyrny.Starts(1);
    s.Wait(0.35f);
    vyrn.Lowers(Right, 0.3f).Leans(0, 0.4f);
    s.Cut("the beam stands",
          Frame(Fixed(At(0, 2, 2)), 88).Lens(24).From(166).Above(1).Frame(0.84f, 0.16f).Stop(16).Pushes(0.03f));
    s.Wait(2.8f);
}

void TheChildWouldFit(Screenplay& s, Role& vyrn, Role& mira, const Role& vyrny) {
    const Point face = vyrny.Acts->Eyes();
    mira.Holds(Right, Holding(mira, {0.13f, 1.18f, 0.40f}, {-1, 0.3f, 0.2f}, {0, 0, -1}, 0.2f), 0.01f)
        .Looks(vyrn, 1, 0);
    const Shot fits = Frame(vyrn.At({0, 1.48f, 0}), 1.3f)
                          .Lens(70)
                          .From(bay::Sea - 26)
                          .Frame(0.5f, 0.5f)
                          .Stop(4)
                          .Lit(bay::Sea + 40, 20, Night, 1.5f)
                          .Lit(Tower - 45, 30, Lamp, 1.6f);
    // A place in the bend of his left arm, which comes across his chest a moment later. Nothing is
    // there. He looks from the child to this spot and back.
    const Point crook = vyrn.At({-0.22f, 1.20f, 0.24f});
    s.Cut("by itself", Shot(fits));
    vyrn.Feels(Puzzled, 0.5f).Looks(vyrny);
    s.Wait(0.6f);
    vyrn.Holds(Left, Holding(vyrn, {0.10f, 1.17f, 0.36f}, {1, 0.15f, 0.3f}, {0, 0.3f, -1}, 0.25f), 1.2f);
    s.Wait(1.3f);
    vyrn.Looks(crook, 1, 0);
    s.Wait(0.9f);
    vyrn.Looks(vyrny).Feels(Earnest, 0.6f);
    s.Wait(0.5f);
    s.Cut("yes", OnHer());
    s.Wait(0.4f);
    // The line has one bar and brings one function along, which turns her eyes to the child. The
    // function refers to names of this scene and may not be called once the scene has returned.
    mira.Says("mira-end/him", "Yes. | Him.", {[&] { mira.Looks(face, 0.7f, 0); }}, Low);
    s.Wait(0.6f);
}

void WhatIsHeScaredOf(Screenplay& s, Role& vyrn, Role& mira, const Role& vyrny) {
    const Point his = vyrn.Acts->Eyes();
    s.Cut("scared of what", OnHim(vyrn));
    s.Wait(0.4f);
    vyrn.Says("mira-end/scared-of", "What is he scared of?", {}, Soft);
    s.Wait(0.3f);
    s.Cut("no answer",
          Close(mira).From(Tower - 30).Lit(Tower + 35, 25, Lamp, 2).Lit(bay::Sea - 30, 25, Night, 2).Pushes(0.04f));
    mira.Looks(his, 1, 0).Feels(Earnest, 0.4f);
    s.Wait(1.7f);
    vyrn.Plays(hero::Hover(), 0).Lowers(Left, 0.01f);
    s.Cut("nobody", Frame(vyrn.At({0, 1.2f, 0}), 3.4f)
                        .Lens(28)
                        .From(bay::Sea + 6)
                        .Above(-0.5f)
                        .Frame(0.34f, 0.36f)
                        .Stop(11)
                        .Lit(bay::Sea - 50, 25, Night, 1.5f));
    vyrn.Recovers(0.2f);
    s.Wait(0.3f);
    vyrn.Looks(Fixed(Near() + Vec3(-20, 3, 12)), 1, 1);
    s.Wait(1.7f);
    s.Cut("now he knows", Frame(his, 0.5f)
                              .Lens(100)
                              .From(bay::Sea + 14)
                              .Frame(0.5f, 0.58f)
                              .Stop(2.8f)
                              .Pushes(0.08f)
                              .Lit(bay::Sea - 50, 20, Night, 1.7f)
                              .Lit(Tower + 40, 35, Lamp, 1.5f));
    vyrn.Looks(vyrny);
    s.Wait(0.9f);
    vyrn.Feels(Knows, 1.1f);
    s.Wait(1.5f);
}

/// It stays where she lets go of it: now one can see how afraid somebody is.
Watch TheWatchStays(Screenplay& s, Role& mira) {
    const Vec3 over = OverTheWater();
    const engine::Quat hangs = Boat.Rotation * engine::FromEuler(-90, 0, 0);
    // The watch is taken off her and put on the stage, since it has to stay in the air when her
    // hand goes away.
    const Ref<SceneObject> steel(cast::GiveWatch(mira)->Parent());
    steel->SetParent(s.Stage());
    const auto trembles = std::make_shared<Moves<float>>(0.f);
    Thing& watch = s.Brings(steel, [=](float t) {
        // With by at 0 it hangs still. At 1 it shakes by 2.2 mm each way and turns by up to 5
        // degrees; at 0.4, the first step, by 0.9 mm and 2 degrees. It goes by the film's own t:
        // in the time of the bay it couldn't tremble while everything stands.
        const float by = (*trembles)(t);
        return Pose{over + Vec3(std::sin(t * 47), std::sin(t * 61), 0) * (0.0022f * by),
                    hangs * engine::FromEuler(0, 5 * by * std::sin(t * 39), 0)};
    });
    s.Always([steel, from = s.Now](float t) { steel->SetActive(t >= from); });
    const Hold pinches = [over](float) {
        return Grip{over + Up * 0.09f, Boat.Rotation * Vec3(0.25f, -0.9f, 0.2f), Boat.Rotation * Vec3(-1, -0.2f, 0),
                    0.45f};
    };
    mira.Holds(Right, pinches, 0.01f).Looks(watch.Place(), 1, 0).Feels(Sure, 0);
    s.Cut("it stays", Frame(Fixed(over), 0.27f)
                          .Lens(60)
                          .From(bay::Sea - 8)
                          .Frame(0.52f, 0.46f)
                          .Stop(5.6f)
                          .Lit(bay::Sea - 60, 25, Night, 1.6f)
                          .Lit(Tower - 60, 25, Lamp, 1.8f));
    s.Wait(1.1f);
    const Hold signals = [body = mira.Acts.get(), from = s.Now](float t) {
        const Pose at = body->BodyAt(t);
        // max cuts off the lower half of the sine: the hand pushes out by up to 5 cm and comes
        // back within 0.92 s, then rests for as long. Without it the hand would also go behind its
        // place.
        const float pushes = 0.05f * std::max(0.f, std::sin((t - from) * 3.4f));
        return Grip{at.ToWorld({0.30f, 1.42f, 0.36f + pushes}), at.Rotation * Vec3(0, 1, 0.1f),
                    at.Rotation * Vec3(0, 0, 1), 0.03f};
    };
    mira.Holds(Right, signals, 0.9f);
    s.Wait(1.3f);
    return {watch, trembles};
}

/// As to a load. He is one.
void SheTalksHimBack(Screenplay& s, Role& vyrn, Role& mira, const Watch& watch) {
    const Point his = vyrn.Acts->Eyes();
    mira.Looks(his, 1, 0);
    s.Cut("as to a load", SheGivesSigns());
    s.Wait(0.6f);
    mira.Says("mira-end/back", "Back.", {}, Signal);
    s.Wait(0.3f);
    // He is sent to a share of the way from Near to Wall, 0.28 here and 0.56 further down. These
    // places lie on one line that leads through Wall, and ItFalls counts on that when it looks for
    // the moment of the blow.
    vyrn.Plays(bay::BacksAway(), 0.01f).Feels(Careful, 0).Backs(Away(0.28f), bay::Sea, 4.6f);
    s.Cut("open hands", Frame(vyrn.At({0, 1.1f, 0}), 3)
                            .Lens(35)
                            .From(bay::Sea - 14)
                            .Above(-0.4f)
                            .Frame(0.5f, 0.46f)
                            .Stop(5.6f)
                            .Lit(bay::Sea - 50, 20, Night, 1.6f)
                            .Lit(Tower + 40, 35, Lamp, 1.4f));
    s.Wait(1.9f);
    s.Cut("thirty metres", PastTheWatch());
    s.Wait(2.2f);
    mira.Says("mira-end/more", "More.", {}, Signal);
    watch.Trembles->Add(s.Now, 1.5f, 0.4f);
    s.Wait(0.2f);
    vyrn.Backs(Away(0.56f), bay::Sea, 4.4f);
    s.Wait(1.1f);
    s.Cut("more", SheGivesSigns());
    s.Wait(0.9f);
    watch.Trembles->Add(s.Now, 1.5f, 1);
    mira.Says("mira-end/more", "More.", {}, Signal);
    s.Wait(0.2f);
    s.Cut("sixty", PastTheWatch());
    s.Wait(1.3f);
}

/// Nobody has told him what is behind him. Returns when he finds out.
float ItFalls(Screenplay& s, Waters& waters, Role& vyrn, Role& mira, const Watch& watch) {
    const Vec3 over = OverTheWater();
    // Aims 6 percent past the wall, so that he is still moving when he gets to it. Bong stops him
    // there.
    vyrn.Backs(Away(1.06f), bay::Sea, 5.0f);
    const float clear = s.Now;
    // Looks ahead in steps of 0.02 s for the moment at which his body is within 0.35 m of the
    // wall. The move above has to be given first, since BodyAt answers from it. A step can't miss
    // the wall as long as he goes less than 0.7 m in it, which is 35 m a second. If the wall isn't
    // reached, the search ends about 6 s after clear.
    float hits = clear;
    while (engine::Distance(vyrn.Acts->BodyAt(hits).Position, Wall()) > 0.35f && hits < clear + 6) hits += 0.02f;
    s.Wait(0.3f);
    s.Cut("it falls", Frame(Fixed(over - Up * 0.11f), 0.44f)
                          .Lens(50)
                          .From(bay::Sea - 24)
                          .Above(0.2f)
                          .Frame(0.54f, 0.5f)
                          .Stop(5.6f)
                          .Lit(bay::Sea - 60, 25, Night, 2)
                          .Lit(Tower - 60, 25, Lamp, 2));
    s.Wait(0.8f);
    waters.GoOn();
    watch.Is.Fall(s.Now, over.y - 3);
    const Vec3 caught = over + Boat.Rotation * Vec3(0, -0.21f, 0);
    // The catch is 21 cm below, and a free fall takes about 0.21 s for that. The hand needs 0.22
    // s, and after 0.23 s Go ends the fall, which is otherwise set to run down to 3 m below.
    mira.Holds(
        Right,
        [=](float) {
        return Grip{caught - Up * 0.014f, Boat.Rotation * Vec3(0.8f, 0, 0.5f), Up, 0.22f};
        },
        0.22f);
    s.Wait(0.23f);
    watch.Is.Go(s.Now, 0.05f, Lies(caught, engine::ToEuler(Boat.Rotation)));
    s.Sound("film/clasp", 0.9f);
    s.Wait(0.65f);
    s.Cut("stop", SheGivesSigns());
    s.Wait(0.25f);
    mira.Feels(Wide, 0.2f);
    mira.Says("mira-end/stop", "Stop.", {}, Signal);
    // Bong's shot is to begin 0.55 s before he hits. If the lines above last too long for that,
    // the difference gets too small or negative, and 0.05 s is waited instead.
    s.Wait(std::max(hits - 0.55f - s.Now, 0.05f));
    return hits;
}

void Bong(Screenplay& s, Waters& waters, Role& vyrn, float hits) {
    s.Cut("bong", Frame(Fixed(Wall() + Up * 1.25f), 3.9f)
                      .Lens(50)
                      .From(172)
                      .Above(-0.5f)
                      .Frame(0.42f, 0.5f)
                      .Stop(8)
                      .Lit(100, 20, Night, 2.2f)
                      .Lit(20, 30, Lamp, 1));
    s.Wait(std::max(hits - s.Now, 0.f));
    // Puts him right at the wall and so ends the move that aimed past it. The short wait
    // afterwards lets this jump end before he springs back by a share of 0.0035, which is 35 cm
    // for each 100 m between Wall and Near.
    vyrn.Backs(Wall(), bay::Sea, 0.001f).Recovers(0.12f).Starts(2).Shuts(100, 0.05f).Feels(Aches, 0.05f);
    s.Wait(0.01f);
    vyrn.Backs(Mix(Wall(), Near(), 0.0035f), bay::Sea, 0.35f);  // it gives nothing, he does
    s.Sound(Make(bay::Bong()), 1), s.Shakes("blow");
    s.Shows("trickle", Wall() + Up * 1.6f, 1, 3);
    s.Wait(1.1f);
    s.Cut("the whole bay", Frame(Fixed(Wall() + Up * 1.f), 10).Lens(70).From(90).Above(-9).Frame(0.5f, 0.36f).Stop(16));
    s.Wait(0.9f);
    waters.Beam().Shows();
    Fixture& shown = s.Hang({.Place = Before(26, 46),
                             .At = Wall() + Up * 1.f,
                             .Light = Lamp,
                             .Strength = 0,
                             .Cone = 40,
                             .Soft = 0.2f,
                             .Range = 60,
                             .InAir = false});
    // until lies as far ahead as the wait below is long, so the strong light lasts to the end of
    // this shot, and after it the lamp falls to 600. beam is copied after Shows has been called.
    shown.Moving = [beam = waters.Beam(), until = s.Now + 1.3f](staging::Lamp& lamp, float t) {
        lamp.Strength = (t < until ? 2600.f : 600.f) * beam.Passes(t);
    };
    s.Wait(1.3f);
}

void TheFirstTimeInHisLife(Screenplay& s, Role& mira, Role& vyrny) {
    const Point face = vyrny.Acts->Eyes();
    mira.Lowers(Right, 0.01f).Feels(Earnest, 0).Looks(face, 0.8f, 0);
    vyrny.Looks(Fixed(Wall()), 1, 0);
    s.Cut("an eye", OnTheChild(vyrny).Pushes(0.05f));
    s.Wait(0.8f);
    // The right hand gets a new place while the left stays before its eye until he laughs. So he
    // looks out on one side first.
    vyrny.Holds(Right, cast::BeforeEye(vyrny, Right, 0.045f), 0.7f).Shuts(0, 0.5f).Feels(Peeks, 0.3f);
    s.Wait(1.9f);
    vyrny.Lowers(Right, 0.5f).Lowers(Left, 0.4f).Feels(Laughing, 0.2f).Shuts(100, 0.25f);
    vyrny.Laughs("He he he he he.", {1.12, 1.6, 1.05, 0.6, 0});
    // Each lean takes 0.16 s and each wait 0.17 s, so one is over before the next begins. The last
    // is 0 and leaves him upright, after 1.02 s in all.
    for (const float lean : {-9.f, 3.f, -8.f, 4.f, -7.f, 0.f}) vyrny.Leans(lean, 0.16f), s.Wait(0.17f);
    s.Wait(0.2f);
    s.Cut("on the laugh", Frame(Fixed(Rail() + Up * 1.4f), 2.3f)
                              .Lens(28)
                              .From(Tower - 8)
                              .Above(-0.75f)
                              .Frame(0.36f, 0.30f)
                              .Stop(11)
                              .Lit(Tower + 35, 25, Lamp, 1.3f)
                              .Lit(bay::Sea - 30, 25, Night, 2));
    mira.Feels(Amazed, 0.4f);
    vyrny.Laughs("He he he he.", {1.16, 1.6, 1.0, 0.6, 0});
    bay::StarFalls(s, 70, 27, 0.5f, 1.3f);
    for (const float lean : {-8.f, 3.f, -7.f, 0.f}) vyrny.Leans(lean, 0.16f), s.Wait(0.2f);
    s.Wait(0.4f);
    // 3000 m off and 1200 m high. The two look at it from nearly the same spot, and at such a
    // distance their eyes point the same way.
    const Point star = Fixed(Before(3000, 1200));
    mira.Looks(star, 1, 0.3f), vyrny.Looks(star, 1, 0).Shuts(0, 0.2f);
    s.Wait(1.5f);
}

/// She throws him a radio, as one throws a line.
Thing& ALine(Screenplay& s, Role& vyrn, Role& mira) {
    const Point his = vyrn.Acts->Eyes();
    Thing& thrown = s.Brings(cast::Radio(s), Carried(mira, {0.30f, 1.16f, 0.30f}, {-30, 0, 0}));
    vyrn.Backs(Free(), bay::Sea, 0.001f).Shuts(0, 0.1f);
    s.Wait(0.01f);
    AppearsNow(s, thrown);
    mira.Holds(Right, OnRadio(thrown, 1), 0.01f).Looks(his, 1, 0).Feels(Sure, 0);
    s.Cut("as one throws a line", Frame(Fixed(Rail() + Up * 1.25f), 2.1f)
                                      .Lens(50)
                                      .From(Tower - 62)
                                      .Frame(0.64f, 0.46f)
                                      .Stop(5.6f)
                                      .Lit(Tower - 10, 25, Lamp, 1.5f)
                                      .Lit(bay::Sea + 30, 25, Night, 2));
    s.Wait(0.35f);
    // The throw has three parts: 0.35 s back, 0.16 s forward, then a flight of 1.6 s. The flight
    // is given 0.13 s into the forward swing, so the radio doesn't stop in between. Her hand gets
    // a hold of its own just before that, or it would fly along with the radio.
    thrown.Go(s.Now, 0.35f, Carried(mira, {0.36f, 1.40f, -0.36f}, {-80, 0, 0}));
    s.Wait(0.42f);
    const Whereabouts listens = Carried(vyrn, {-0.12f, 1.50f, 0.24f}, {-16, 24, 8});
    thrown.Go(s.Now, 0.16f, Carried(mira, {0.32f, 1.75f, 0.45f}, {40, 0, 0}));
    s.Sound("hero/cape-up-1", 0.4f);
    s.Wait(0.13f);
    mira.Holds(Right, Holding(mira, {0.30f, 1.45f, 0.56f}, {0, 0.3f, 1}, {0, -1, 0.2f}, 0.1f), 0.12f);
    thrown.Go(s.Now, 1.6f, Carried(vyrn, {-0.20f, 1.52f, 0.52f}, {0, 0, 360}), 9);
    s.Wait(0.75f);
    vyrn.Looks(thrown.Place(), 1, 0).Feels(Careful, 0);
    s.Cut("he catches it", Frame(vyrn.At({0, 1.45f, 0}), 1.5f)
                               .Lens(60)
                               .From(bay::Sea + 30)
                               .Frame(0.44f, 0.5f)
                               .Stop(4)
                               .Lit(bay::Sea - 50, 20, Night, 1.8f)
                               .Lit(Tower + 60, 35, Lamp, 1.2f));
    s.Wait(0.35f);
    // His hand starts 1.1 s into the flight and takes 0.4 s, and the radio arrives at 1.6 s. So
    // the hand is there 0.1 s before it, and the clasp sounds at 1.7 s.
    vyrn.Holds(Left, OnRadio(thrown, -1), 0.4f);
    s.Wait(0.6f);
    s.Sound("film/clasp", 0.6f);
    vyrn.Holds(
        Right,
        [head = vyrn.Acts.get()](float t) {
        // Taken from the bone of the head, so the hand stays behind the head when it turns, and
        // rubs 2 cm up and down.
        const Ref<SceneObject> bone = head->Bone(engine::HumanBone::Head);
        const float rubs = 0.02f * std::sin(t * 7);
        return Grip{bone->Position() + bone->Rotation() * Vec3(0.05f, 0.11f + rubs, -0.11f),
                    bone->Rotation() * Vec3(-0.8f, 0.5f, 0), bone->Rotation() * engine::Forward, 0.2f};
        },
        0.6f);
    s.Wait(0.5f);
    // No new hold is needed: his left hand is on the radio and goes along with it.
    thrown.Go(s.Now, 0.5f, listens);
    s.Sound("film/radio", 0.6f);
    vyrn.Looks(mira);
    s.Wait(0.5f);
    vyrn.Says("mira-end/told", "You could have told me.", {}, Soft);
    s.Wait(0.35f);
    return thrown;
}

void HowWasYourYear(Screenplay& s, Role& vyrn, Role& mira, Role& vyrny) {
    // Held as his is, but mirrored: her right hand against his left, with turn and tilt of
    // opposite sign.
    Thing& hers = s.Brings(cast::Radio(s), Carried(mira, {0.20f, 1.335f, 0.24f}, {-16, -24, -8}));
    AppearsNow(s, hers);
    mira.Holds(Right, OnRadio(hers, 1), 0.01f).Feels(Gentle, 0), vyrny.Looks(Fixed(Free() + Up), 1, 0).Feels(Peeks, 0);
    // Kept under a name because the scene comes back to the same picture for her answer. Each cut
    // gets a copy, and the original stays as it was.
    const Shot talks = Frame(Fixed(Rail() + Up * 1.40f), 1.02f)
                           .Lens(85)
                           .From(Tower - 24)
                           .Frame(0.52f, 0.52f)
                           .Stop(4)
                           .Lit(Tower + 35, 25, Lamp, 2)
                           .Lit(bay::Sea - 30, 25, Night, 2);
    s.Cut("you'd have come", Shot(talks));
    s.Wait(0.5f);
    mira.Says("mira-end/help", "You'd have come to help.", {}, Low);
    s.Wait(0.5f);
    s.Cut("he would have", BeforeTheTower(vyrn));
    vyrn.Lowers(Right, 0.7f).Feels(Puzzled, 0.4f);
    s.Wait(1.1f);
    vyrn.Feels(Admits, 0.7f).Leans(4, 0.4f);
    s.Wait(0.5f);
    vyrn.Leans(0, 0.5f);
    s.Wait(0.7f);
    vyrn.Says("mira-end/year", "How was your year?", {}, Soft);
    s.Wait(0.4f);
    s.Cut("long", Shot(talks));
    s.Wait(0.7f);
    mira.Says("mira-end/long", "Long.", {}, Low);
    s.Wait(0.7f);
    mira.Feels(Warm, 0.5f);
    mira.Says("mira-end/minute", "Your minute?", {}, Low);
    s.Wait(0.4f);
    s.Cut("short", BeforeTheTower(vyrn).Pushes(0.05f));
    s.Wait(0.6f);
    vyrn.Says("mira-end/short", "Short.", {}, Soft);
    s.Wait(1);
}

void NoneOfThemGoesOut(Screenplay& s, Role& vyrn, Thing& radio) {
    // Seven stars, closer and closer together: one, one, two, then three. The long wait at the end
    // leaves the last ones time to fall.
    bay::StarFalls(s, 58, 20, -0.3f, 1.1f);
    vyrn.Lowers(Left, 0.01f).Plays(hero::Hover(), 0.01f);
    radio.Go(s.Now, 0, Lies(Before(0, 20)));  // inside the tower
    s.Cut("another", Frame(vyrn.At({0, 1.3f, 0}), 4)
                         .Lens(24)
                         .From(Tower)
                         .Above(0.3f)
                         .Frame(0.5f, 0.36f)
                         .Stop(11)
                         .Lit(Tower - 30, 40, Night, 1));
    s.Wait(1.5f);
    bay::StarFalls(s, 92, 25, 0.4f);
    s.Wait(1.1f);
    bay::StarFalls(s, 80, 32, 0.1f, 0.8f), bay::StarFalls(s, 47, 29, -0.2f, 0.9f);
    s.Wait(0.8f);
    bay::StarFalls(s, 104, 19, 0.3f, 0.9f), bay::StarFalls(s, 66, 36, -0.1f, 0.7f),
        bay::StarFalls(s, 87, 15, 0.2f, 0.7f);
    s.Wait(2.6f);
    s.Leaves(&LetMiraGoHome);
}

void Write(Screenplay& s) {
    const Vec3 wheel = cast::AtWheel();
    // It is gone when Write returns, and the film's functions may be asked after that. So they
    // take copies of the fear and the beam and share the wave's number, and none of them keeps a
    // pointer to waters itself.
    Waters waters(s);
    // He waits 60 m above the place to which TheMotorDies brings him down in 1.3 s. Mira starts 8
    // m behind her place at the wheel, and the boat with her.
    Role& vyrn = s.CastHero(Near() + Up * 60.f, bay::Sea);
    Role& mira = cast::Mira(s, Boat.ToWorld(wheel - engine::Forward * 8.f), Tower);
    Role& vyrny = cast::Vyrny(s, Rail() + Boat.Rotation * OnArm, Tower);

    TheMotorDies(s, waters.Time(), vyrn, mira);
    WhatDidIDo(s, vyrn, mira);
    SheOpensHerCoat(s, vyrn, mira, vyrny);
    HeSeesHim(s, waters, vyrn, vyrny);
    TheChildWouldFit(s, vyrn, mira, vyrny);
    WhatIsHeScaredOf(s, vyrn, mira, vyrny);

    const Watch watch = TheWatchStays(s, mira);
    SheTalksHimBack(s, vyrn, mira, watch);
    const float hits = ItFalls(s, waters, vyrn, mira, watch);
    Bong(s, waters, vyrn, hits);
    TheFirstTimeInHisLife(s, mira, vyrny);

    Thing& radio = ALine(s, vyrn, mira);
    HowWasYourYear(s, vyrn, mira, vyrny);
    NoneOfThemGoesOut(s, vyrn, radio);
}

const StoryFilm Added{films::MiraEndKey, Write, {.Sky = "Night"}};

}  // namespace
}  // namespace content
