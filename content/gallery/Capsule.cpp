// "The Capsule". Night in a laboratory. She has heard something; he has come to make her stop.
#include "content/gallery/Gallery.h"
#include "content/gallery/capsule/Place.h"
#include "content/hero/Hero.h"
#include "content/staging/Film.h"

namespace content {
namespace {

using namespace staging;
constexpr staging::Side Left = staging::Side::Left, Right = staging::Side::Right;
constexpr speech::Mood Hushed{0.98, 0.9, 1, 1.2, 0};
using engine::Ref;
using enum engine::SideControl;
using enum FaceShape;

const Mien Tender = Face({{Sad, 38}, {BrowsUp, 22}, {Smile, 16}}), Urgent = Face({{BrowsUp, 42}, {Sad, 34}}),
           Stern = Face({{Anger, 38}, {Sad, 12}}), Doubt = Face({{Anger, 20}, {BrowsUp, 26}}),
           Fear = Face({{BrowsUp, 80}, {Sad, 42}, {Jaw, 16}}), Shaken = Face({{Sad, 52}, {BrowsUp, 48}, {Jaw, 9}}),
           Resolved = Face({{Anger, 26}, {Smile, 10}});
const ArmPose InPocket{{Reach, 1},     {ReachX, 0.185f}, {ReachY, 0.93f}, {ReachZ, 0.075f},
                       {ElbowOut, 60}, {WristZ, -25},    {Fingers, 0.3f}},
    OpenHand{{ArmX, -22}, {ArmZ, 14},       {ArmY, 6},      {Elbow, 76},  {WristTwist, 46},
             {WristX, 8}, {Fingers, 0.16f}, {Index, 0.08f}, {Thumb, 0.1f}};

// A pose for Arm. It has nothing to do with the s.Wait calls, which are the screenplay's own
// method.
const ArmPose Wait{{ArmX, -34},      {ArmZ, 26},      {ArmY, 30},     {Elbow, 92},  {WristX, -34},
                   {WristTwist, 30}, {Fingers, 0.1f}, {Index, 0.02f}, {Thumb, 0.1f}};

constexpr Color Ice{0.25f, 0.9f, 0.95f}, Pale{0.62f, 0.86f, 1}, Moon{0.45f, 0.65f, 1}, Warm{1, 0.72f, 0.42f},
    Danger{1, 0.09f, 0.05f}, Day{1, 0.95f, 0.88f}, Hero{1, 0.06f, 0.25f};

/// A palm on the glass of the capsule, outside or inside.
Hold OnGlass(float compass, float height, bool inside = false) {
    // The hold is asked for its grip later, so it copies its arguments. It ignores the time,
    // because the capsule stands still.
    return [=](float) {
        // The direction from the capsule's axis: 0 is engine::Forward and 180 its opposite, so 198
        // lies 18 degrees past the opposite side.
        const Vec3 out = engine::FromEuler(0, compass, 0) * engine::Forward;
        // An outer palm stands 0.008 beyond the glass and an inner one 0.035 within it, so two
        // palms at the same compass and height are 0.043 apart. The direction in the third place
        // flips with the side, so that either hand faces the glass.
        return Grip{capsule::Capsule + out * (capsule::Glass + (inside ? -0.035f : 0.008f)) + engine::Up * height,
                    engine::Up + out * -0.05f, inside ? out : -out, 0.04f};
    };
}

// Lays the whole film down in one go. What is handed over to run later must own what it needs,
// hence the shared pointers captured by value.
void Write(Screenplay& s) {
    const auto place = std::make_shared<capsule::Place>();

    // ---- the cast, where they are when the light goes up ----
    Role& mara = s.Cast("mara", capsule::Mara(), speech::Woman, {-0.36f, 0, 1.2f}, 14);
    Role& otto = s.Cast("otto", capsule::Otto(), speech::OldMan, {4.1f, 0, -1.6f}, 270);
    Role& hero = s.Cast("hero", HeroLook(), speech::Hero, capsule::Capsule + Vec3(0, 0.3f, -0.21f), 180);
    // Fixed points don't follow anything: lever is where the handle rests at angle 0, and stays
    // there when the real one goes up.
    const Point heart = Fixed(capsule::Capsule + Vec3(0, 1.75f, -0.4f)),
                lever = Fixed(capsule::Switch + Vec3(0, 0, 0.2f)), screen = Fixed(capsule::Monitor),
                door = Fixed(capsule::Door + Vec3(0, 1.5f, 0));
    // Besides Mara's hand, this places the close-up of the two hands and the clear spot in the
    // glass. The hero's inner palm repeats the numbers 198 and 1.52, so change them together.
    const Hold palm = OnGlass(198, 1.52f);

    // clang-format off
    // ---- light ----
    Fixture& inside = s.Hang({.Place = {0, 2.45f, 2.05f}, .At = {0, 0.3f, 2.1f}, .Light = Ice, .Strength = 2.2f, .Cone = 120, .Soft = 0.4f, .Range = 3.2f});
    Fixture& glow = s.Hang({.Place = {0, 1.7f, 1.8f}, .Light = Ice, .Strength = 0.16f, .Cone = 360, .Soft = 0.6f, .Range = 5});
    Fixture& night = s.Hang({.Place = {-1.5f, 3.7f, -0.9f}, .At = {0, 0.2f, 1.6f}, .Light = Moon, .Strength = 15, .Cone = 46, .Soft = 0.1f, .Range = 9});
    // Hung dark, like the alarm below; the Dim calls in the scene bring them up.
    Fixture& corridor = s.Hang({.Place = {5.6f, 2.3f, -1.75f}, .At = {0.9f, 0.3f, 0.5f}, .Light = Warm, .Strength = 0, .Cone = 34, .Soft = 0.05f, .Range = 12});
    Fixture& alarm = s.Hang({.Place = {3, 3, 3.2f}, .Light = Danger, .Strength = 0, .Cone = 110, .Soft = 0.2f, .Range = 12});
    // The lamp aims at a point one unit away from itself, tilted 22 degrees. At 250 degrees a
    // second the beam goes round once in 1.44 seconds.
    alarm.Moving = [](Lamp& lamp, float t) { lamp.At = lamp.Place + engine::FromEuler(22, t * 250, 0) * engine::Forward; };
    // clang-format on

    // ---- the heart ----
    std::vector<float> beats;
    // Notes the moment as well as sounding it, so that the line on the monitor can agree with what
    // is heard. The loudness reaches only the sound.
    const auto beat = [&](float louder = 1) { beats.push_back(s.Now), s.Sound(capsule::Beep(), louder); };
    // Timed values: the lever's angle in degrees, and how far the glass is clear, starting at
    // 0.13. Lambdas that outlive Write read them, so they are shared and not locals.
    const auto turned = std::make_shared<Moves<float>>(0.f), melted = std::make_shared<Moves<float>>(0.13f);
    // Place and both directions turn together about the switch, so a hand on the lever goes with
    // it. At -42 degrees the point 0.2 out and level comes to about 0.13 up and 0.15 out.
    const Hold handle = [=](float t) {
        const Quat turn = engine::FromEuler((*turned)(t), 0, 0);
        return Grip{capsule::Switch + turn * Vec3(0, 0, 0.2f), turn * Vec3(0.1f, -0.1f, -1), turn * Vec3(0, -1, 0.1f),
                    0.74f};
    };
    // For Mara's hand lying on Otto's. It starts from his grip at the same moment and so follows
    // the lever too, a little higher, with the fingers askew and less curled (0.3 against 0.74).
    const Hold hisHand = [=](float t) {
        Grip grip = handle(t);
        grip.Place += Vec3(-0.01f, 0.036f, 0), grip.Fingers += Vec3(0.3f, -0.2f, 0), grip.Curl = 0.3f;
        return grip;
    };

    // ---- pictures that come back ----
    const Shot his = Close(otto).From(248).Frame(0.58f, 0.6f).Lit(210, 30, Warm, 2.5f).Lit(335, 10, Pale, 1.3f),
               hers = Close(mara).From(150).Frame(0.44f, 0.6f).Lit(62, 20, Pale, 1.1f).Lit(190, 35, Warm, 0.5f),
               hands = Frame(lever, 0.44f).Lens(85).From(258).Above(0.14f).Frame(0.46f, 0.5f).Lit(335, 30, Ice, 1.8f);

    // ---- the scene ----
    s.Sound(capsule::Hum(), 1, 75, 0.5f, 2);
    // The blend of 0.01 seconds puts her palm on the glass before the first picture shows; the
    // same goes for Otto's hand in his pocket, and the hero's eyes shut in no time at all.
    mara.Looks(heart).Feels(Tender).Holds(Right, palm, 0.01f).Leans(7);
    otto.Looks(mara).Feels(Stern).Arm(Right, InPocket, 0.01f);
    hero.Shuts(100, 0);

    s.Cut("night", Wide(Fixed({0, 1.25f, 1.6f})).From(196).Above(0.55f).Frame(0.5f, 0.46f).Pushes(0.1f));
    s.Wait(1.6f);
    beat(0.6f);
    s.Wait(1.2f);
    // Kept for the sliding doors, which are moved by the Always block at the end.
    const float opens = s.Now;
    s.Sound(capsule::DoorOpens(), 0.6f);
    s.Dim(corridor, 150, 0.5f);
    otto.Goes({1.12f, 0, 0.86f}, 284);
    s.Wait(1.5f);
    otto.Says("", "Mara. It is three in the morning.");

    s.Cut("she listens",
          Close(mara).From(118).Frame(0.42f, 0.6f).Pushes(0.05f).Lit(30, 15, Pale, 1.2f).Lit(190, 45, Moon, 0.5f));
    s.Dim(corridor, 0, 1.2f);
    s.Wait(0.5f);
    mara.Glances(Fixed({0.6f, 1.3f, 1.1f}));
    s.Wait(0.45f);
    mara.Looks(heart).Arm(Left, Wait, 0.45f);
    s.Wait(0.25f);
    // The bar in the line goes with the one action in the braces, which changes her face between
    // the two halves. Add or remove bars and actions together.
    mara.Says("", "Be quiet. | Listen.", {[&] { mara.Feels(Urgent); }});
    s.Wait(0.5f);

    s.Cut("a line", Frame(screen, 0.46f).Lens(70).From(170).Frame(0.5f, 0.5f).Pushes(0.06f).Stop(2));
    s.Wait(0.75f);
    beat();
    s.Wait(0.8f);

    // A copy, because his is used again later: the push belongs to this cut alone.
    s.Cut("he heard it", Shot(his).Pushes(0.05f));
    otto.Looks(screen).Feels(Doubt);
    s.Wait(0.9f);
    otto.Looks(mara);
    otto.Says("", "That is the machine.");
    s.Wait(0.35f);

    s.Cut("she turns", Over(otto, mara, 1).Lens(75).Lit(70, 20, Pale, 1.4f).Lit(165, 30, Warm, 0.9f));
    mara.Looks(otto, 1, 0.7f).Lowers(Left, 0.9f);
    s.Wait(0.5f);
    mara.Says("", "The machine has been off | since noon.", {[&] { otto.Looks(heart), otto.Feels(Shaken, 1.2f); }});

    s.Cut("he knows", Shot(his).Pushes(0.14f));
    s.Wait(1.3f);
    otto.Looks(mara).Shifts();
    s.Wait(0.4f);
    otto.Says("", "We buried him, Mara.");
    s.Wait(0.3f);

    s.Cut("a coffin", Shot(hers).Pushes(0.08f));
    mara.Feels(Tender).Shifts();
    s.Wait(0.4f);
    mara.Says("", "We buried a coffin.");
    s.Wait(0.7f);

    s.Cut("the lever", Frame(Fixed({0.5f, 1.34f, 0.9f}), 1.45f)
                           .Lens(40)
                           .From(190)
                           .Frame(0.5f, 0.56f)
                           .Stop(4)
                           .Lit(205, 12, Warm, 1.7f));
    otto.Looks(lever).Feels(Stern).Goes({1.0f, 0, 0.9f}, 186);
    s.Wait(0.45f);
    otto.Holds(Right, handle, 0.7f);
    otto.Says("", "Then nobody | may ever know.", {[&] { mara.Looks(lever), mara.Feels(Fear, 0.3f); }});
    // Puts the clock back by half a second, so that Mara sets off before his line has run out.
    s.Wait(-0.5f);
    // Her right hand leaves the glass here, and takes hold of his a little over half a second
    // later.
    mara.Goes({0.6f, 0, 0.84f}, 116, 1.3f).Leans(5).Lowers(Right, 0.5f);
    s.Wait(0.55f);
    mara.Holds(Right, hisHand, 0.5f);
    s.Wait(0.2f);

    s.Cut("hands", Shot(hands).Lit(205, 45, Warm, 1.7f));
    s.Wait(0.65f);
    mara.Looks(otto);
    mara.Says("", "Otto. Please.");
    s.Wait(0.3f);
    beat();
    s.Wait(0.9f);

    // ---- the turn ----
    s.Sound(capsule::Klaxon(), 0.9f, 14, 0, 3);
    s.Dim(night, 0.5f, 0.05f), s.Dim(corridor, 0, 0.05f), s.Dim(alarm, 30, 0.05f);
    // Run puts this off until the film gets here. Set directly, the alarm lights would be on from
    // the first picture.
    s.Run([place](float) {
        for (const auto& light : place->AlarmLights) light->Set("Power", 3.f);
    });
    otto.Starts(), mara.Starts(0.8f);
    s.Cut("alarm", Frame(Fixed({0.3f, 1.35f, 1.2f}), 2.5f)
                       .Lens(28)
                       .From(188)
                       .Above(-0.35f)
                       .Frame(0.5f, 0.52f)
                       .Shaky(0.8f)
                       .Stop(5.6f)
                       .Lit(215, 30, Danger, 2));
    s.Wait(0.2f);
    otto.Looks(door).Feels(Fear, 0.2f).Tenses(1), mara.Looks(door).Feels(Fear, 0.2f).Tenses(1);
    s.Wait(1.2f);
    mara.Says("", "They heard it too.", {}, Hushed);

    s.Cut("he decides", Close(otto)
                            .From(212)
                            .Frame(0.54f, 0.6f)
                            .Pushes(0.16f)
                            .Shaky(0.5f)
                            .Lit(258, 10, Pale, 2.4f)
                            .Lit(120, 25, Danger, 3));
    s.Sound(capsule::Waking(), 1);
    s.Wait(0.7f);
    // He already stands at this place, so he only turns, from 186 to 222 degrees.
    otto.Goes({1.0f, 0, 0.9f}, 222).Looks(screen).Feels(Shaken, 0.8f);
    s.Wait(1.3f);
    beat();
    otto.Looks(mara).Feels(Resolved, 0.8f).Tenses(0.2f, 1);
    s.Wait(0.8f);
    otto.Says("", "Lock the door.", {}, Hushed);
    s.Wait(0.1f);

    s.Cut("she understands",
          Close(mara).From(136).Frame(0.42f, 0.6f).Pushes(0.06f).Lit(75, 15, Pale, 2.2f).Lit(205, 30, Danger, 1.2f));
    mara.Feels(Tender, 0.7f).Tenses(0, 0.9f).Looks(otto);
    s.Wait(0.55f);
    mara.Glances(lever);
    s.Wait(0.6f);

    s.Cut("up", Shot(hands).Frame(0.46f, 0.44f).Lit(205, 35, Danger, 2.6f));
    mara.Lowers(Right, 0.4f);
    // Starts in 0.15 seconds and takes 0.5, so the lever arrives at 0.65; the clunk sounds at
    // 0.55, just before. Otto's hand goes up with it, since his hold reads the same angle.
    turned->Add(s.Now + 0.15f, 0.5f, -42);
    s.Wait(0.55f);
    s.Sound(capsule::Clunk());
    s.Run([=](float) { place->Column->Set("Power", 0.f); });

    // ---- the answer ----
    s.Wait(0.25f);
    s.Sound(capsule::Thaw());
    mara.Goes({-0.3f, 0, 1.2f}, 12).Looks(heart).Feels(Tender).Holds(Right, palm, 0.8f);
    otto.Looks(heart).Feels(Shaken).Lowers(Right, 1).Goes({1.2f, 0, 0.95f}, 318);
    // Takes 5 seconds while this picture lasts 3.2, so the glass is still clearing in the next
    // one.
    melted->Add(s.Now, 5, 2.4f);
    s.Dim(inside, 3.2f, 2.5f), inside.Light.Add(s.Now, 2.5f, Day), glow.Light.Add(s.Now, 2.5f, Day),
        s.Dim(alarm, 2.5f, 2);
    s.Cut("the glass clears", Frame(Fixed(capsule::Capsule + Vec3(0, 1.5f, 0)), 2.5f)
                                  .Lens(35)
                                  .From(167)
                                  .Above(-0.25f)
                                  .Frame(0.5f, 0.5f)
                                  .Pushes(0.12f)
                                  .Stop(4));
    s.Wait(3.2f);

    // Any time would do for palm, since it ignores its argument.
    s.Cut(
        "two hands",
        Frame(Fixed(palm(0).Place), 0.44f).Lens(85).From(252).Frame(0.5f, 0.52f).Pushes(0.06f).Lit(215, 35, Day, 0.7f));
    s.Wait(0.5f);
    // The same compass and height as Mara's palm, from within, so the hands meet through the
    // glass. The move takes 1.1 of the 1.7 seconds waited.
    hero.Holds(Right, OnGlass(198, 1.52f, true), 1.1f);
    s.Wait(1.7f);
    s.Sound(capsule::Heart());

    s.Cut("he wakes", Frame(hero.Acts->Eyes(), 0.3f)
                          .Lens(100)
                          .From(183)
                          .Frame(0.5f, 0.54f)
                          .Pushes(0.08f)
                          .Lit(150, 15, Pale, 0.9f)
                          .Lit(268, 5, Hero, 1.1f));
    s.Wait(1.3f);
    hero.Looks(mara, 0.4f, 0).Shuts(14, 0.3f);
    s.Wait(1.5f);
    s.Sound(capsule::Heart());

    // Aims 50 below the floor, away from the set, for a black picture.
    s.Cut("black", Frame(Fixed({0, -50, 0}), 1));
    s.Wait(1.5f);

    // ---- what the place does all the while ----
    std::array<engine::Vec4, 3> written{};
    // Packs the times four to a vector: beat 5 goes to written[1][1]. Unused places stay 0 and
    // beats after the twelfth are dropped. This must come after the last call of beat, as the list
    // is read only once.
    for (size_t i = 0; i < std::min<size_t>(beats.size(), 12); ++i) written[i / 4][int(i % 4)] = beats[i];
    place->Screen->Materials[0]->Set("Beats", std::span<const engine::Vec4>(written));
    s.Always([=](float t) {
        place->Screen->Materials[0]->Set("Now", t);
        place->Lever->SetLocalRotation(engine::FromEuler((*turned)(t), 0, 0));
        place->Glass->Set("Clear", engine::Vec4(palm(t).Place, (*melted)(t)));
        // Opens over 0.8 seconds and begins to close 4 seconds after the start. At 2 seconds only
        // the first term is done, which gives the full 1.2; at 4.9 both are, and they cancel out.
        place->Doors->SetPosition(capsule::Door +
                                  Vec3(0, 0, 1.2f * (Eased((t - opens) / 0.8f) - Eased((t - opens - 4) / 0.9f))));
    });
}

const GalleryScene Added{"Capsule", [] { return Perform(Write); }};

}  // namespace
}  // namespace content
