// Before sunrise somebody works at a grave: she has a star taken down.
#include "content/story/chapter1/grave/FallingStar.h"

#include "content/places/Pupil.h"
#include "content/staging/Film.h"
#include "content/story/Films.h"
#include "content/story/cast/Cast.h"
#include "content/story/chapter1/grave/Grave.h"
#include "content/story/chapter1/roof/Blow.h"
#include "engine/scene/Scene.h"
#include "game/traffic/AirWheeler.h"

namespace content {
namespace {

using namespace staging;
using engine::Up, engine::Ref;
using grave::At, grave::Stone, grave::Star;
using enum FaceShape;

constexpr staging::Side Left = staging::Side::Left, Right = staging::Side::Right;
constexpr Color Night{0.50f, 0.66f, 1}, Dawn{1, 0.72f, 0.52f}, Magenta{1, 0.34f, 0.76f}, Teal{0.36f, 1, 0.92f};
/// As to a load.
constexpr speech::Mood Signal{0.92, 0.6, 1.0, 0.3, 1}, Low{0.93, 0.85, 1.08, 1.2, 0};

const Mien Works = Face({{Anger, 12}, {BrowsUp, 6}}), Sure = Face({{Anger, 8}, {Smile, 8}}),
           Holds = Face({{Sad, 30}, {BrowsUp, 22}}), Hurt = Face({{Sad, 50}, {BrowsUp, 30}});

/// Nothing flies before the one star that matters.
void ClearSky(Screenplay& s) {
    constexpr float Often = 0.5f;  // seconds
    // Shared, because both callbacks below outlive this function: one fills the list, the other
    // empties the debt at the end.
    const auto hidden = std::make_shared<std::vector<Ref<engine::SceneObject>>>();
    // The first call sweeps at once, as `next` starts at 0. Later sweeps come half a second apart,
    // so a craft that turns up in between may be seen for about that long.
    s.Always([hidden, next = 0.f](float t) mutable {
        if (t < next) return;
        next = t + Often;
        for (const auto& craft : engine::Scene::All<game::AirWheeler>()) {
            craft->Object()->SetActive(false);
            hidden->push_back(craft->Object());
        }
    });
    // A craft may be gone by now, hence the check. One that was listed twice is merely switched on
    // twice.
    s.AtEnd([hidden] {
        for (const auto& craft : *hidden)
            if (craft) craft->SetActive(true);
    });
}

// In degrees. Olm faces this way, and the picture of him counts from it: its camera stands at 270
// - 166 = 104, its teal lamp at 230.
constexpr float West = 270;
Point TheStar() { return Fixed(Star::Hangs); }

// Her hand, her gaze and the pictures of the watch all use this one point, so they stay together
// if it is moved.
Point Palm(const Role& mira) { return mira.At({0.05f, 1.14f, 0.34f}); }
/// With the watch on it.
Hold OpenPalm(const Role& mira, float curl) {
    // The point is made once but asked anew for each `t`, as is the turn of her body, so the hand
    // goes along when she walks to the stone.
    return [palm = Palm(mira), body = mira.Acts.get(), curl](float t) {
        const engine::Quat turn = body->BodyAt(t).Rotation;
        return Grip{palm(t), turn * Vec3(-0.7f, 0.1f, 0.7f), turn * Vec3(0.1f, 1, -0.3f), curl};
    };
}

// Her radio: at her side, and while she speaks.
Whereabouts AtHerSide(const Role& mira) { return Carried(mira, {-0.21f, 1.10f, 0.30f}, {-30, 20, 0}); }
Whereabouts AtHerMouth(const Role& mira) { return Carried(mira, {-0.085f, 1.375f, 0.205f}, {-16, 24, 8}); }
// The hand follows the radio, not the other way round: moving the radio with `Go` takes the hand
// along. `out` mirrors the grip for the left hand. The radio is held by reference and has to live
// as long as the hold.
Hold OnRadio(const Thing& radio, Side side) {
    return [&radio, out = side == Right ? 1.f : -1.f](float t) {
        const Pose at = radio.PoseAt(t);
        return Grip{at.ToWorld({0.03f * out, 0.05f, 0.012f}), at.Rotation * Vec3(-0.35f * out, 0.75f, 0.5f),
                    at.Rotation * Vec3(-out, 0, -0.25f), 0.6f};
    };
}

/// Before the stars, from below.
Shot OnHer(const Role& mira) {
    return Frame(mira.Acts->Eyes(), 0.62f)
        .Lens(75)
        .From(92)
        .Above(-0.22f)
        .Frame(0.46f, 0.58f)
        .Stop(4)
        .Lit(130, 20, Night, 2.0f)
        .Lit(20, 15, Dawn, 1.8f);
}

/// Her back is turned to the stone: she isn't here to mourn.
void SomebodyWorksHere(Screenplay& s, Role& mira, const Thing& radio) {
    // The hands get nearly no time to arrive, so that they are in place when the first picture
    // opens.
    mira.Looks(TheStar())
        .Feels(Works, 0)
        .Holds(Right, OpenPalm(mira, 0.28f), 0.01f)
        .Holds(Left, OnRadio(radio, Left), 0.01f);
    s.Cut("a white tree", Frame(Fixed(At(1.5f, -1) + Up * 1.2f), 10)
                              .Lens(24)
                              .From(214)
                              .Above(0.9f)
                              .Frame(0.57f, 0.28f)
                              .Pushes(0.06f)
                              .Stop(11));
    s.Wait(3.2f);
    s.Cut("her back to it", Frame(Fixed(At(1.5f, -1.5f) + Up * 0.9f), 4.9f)
                                .Lens(21)
                                .From(229)
                                .Above(0.35f)
                                .Frame(0.58f, 0.345f)
                                .Pushes(0.05f)
                                .Stop(11));
    s.Wait(2.7f);
    s.Cut("the watch", Frame(Palm(mira), 0.15f)
                           .Lens(85)
                           .From(140)
                           .Above(0.45f)
                           .Frame(0.5f, 0.5f)
                           .Pushes(0.06f)
                           .Stop(4)
                           .Lit(60, 40, Night, 2)
                           .Lit(290, 20, Dawn, 4));
    mira.Looks(Palm(mira), 0.6f, 0);
    s.Wait(1.9f);
}

/// She says a word, and far away something enormous obeys.
Heard& AnEyeOpens(Screenplay& s, Star& star, Role& mira, Thing& radio) {
    // The hum that starts here goes on through the next scenes; it is returned so that `Write` can
    // end it once the star is down.
    s.Cut("an eye opens",
          Frame(Fixed(Star::Eye), 62).Lens(35).From(236).Above(38).Frame(0.5f, 0.42f).Pushes(0.08f).Stop(11));
    star.Open(1.1f), s.Sound("foe/stone-move-1", 0.35f);
    Heard& hum = s.Sound("film/thread", 0.8f, 60, 0.8f, 1);
    s.Wait(0.9f);
    // The first of three aims that close in on the star: about 1060 away from it, then about 460,
    // and in `MoreAndStop` the star's own place.
    star.Light(), star.Grope(Star::Hangs + Vec3(500, -250, -900), 0.5f);
    s.Wait(1.0f);
    // The radio takes half a second to reach her mouth, and the wait below is 0.55, so it is there
    // before she speaks. Shorten one and the other has to follow.
    radio.Go(s.Now, 0.5f, AtHerMouth(mira)), s.Sound("film/radio", 0.5f);
    s.Cut("left", OnHer(mira));
    mira.Looks(TheStar());
    s.Wait(0.55f);
    mira.Says("grave/left", "Left.", {}, Signal);
    s.Wait(0.15f);
    s.Cut("it goes left", Frame(Fixed(Star::Eye + Vec3(-120, 130, -40)), 700)
                              .Lens(32)
                              .From(228)
                              .Above(110)
                              .Frame(0.5f, 0.42f)
                              .Pushes(0.05f)
                              .Stop(11));
    star.Grope(Star::Hangs + Vec3(200, 100, -400), 2.4f);
    s.Wait(2.9f);
    return hum;
}

void MoreAndStop(Screenplay& s, Star& star, Role& mira) {
    // Framed on her eyes but focused on the star, so that the sharp thing is what she commands.
    const Shot before = Frame(mira.Acts->Eyes(), 1.25f)
                            .Lens(35)
                            .From(222)
                            .Above(-0.62f)
                            .Frame(0.30f, 0.34f)
                            .Focus(TheStar())
                            .Stop(8)
                            .Lit(300, 20, Night, 0.8f)
                            .Lit(100, 30, Dawn, 0.5f);
    s.Cut("more", Shot(before));
    s.Wait(0.35f);
    // The light sets out before she says the word "Stop", and ends exactly on the star.
    star.Grope(Star::Hangs, 1.7f);
    mira.Says("grave/more", "More.", {}, Signal);
    s.Wait(0.75f);
    mira.Says("grave/stop", "Stop.", {}, Signal);
    s.Wait(0.6f);
}

/// Whose voice that is.
void AWhiteCoat(Screenplay& s, Role& olm) {
    // Radio and clipboard are carried by his body, and both hands are then laid on them, so the
    // things have to be brought before the holds are made.
    Thing& his = s.Brings(cast::Radio(s), Carried(olm, {0.10f, 1.60f, 0.20f}, {-16, -24, -8}));
    Thing& papers = s.Brings(cast::Clipboard(s), Carried(olm, {-0.17f, 1.24f, 0.20f}, {-8, 160, 0}));
    olm.Holds(Right, OnRadio(his, Right), 0)
        .Holds(
            Left,
            [&papers](float t) {
        const Pose at = papers.PoseAt(t);
        // The offset counts in the clipboard's own axes, so the hand keeps its place on it when it
        // tilts.
        return Grip{at.ToWorld({0.02f, -0.12f, 0.02f}), at.Rotation * Vec3(0.6f, 0.8f, 0),
                    at.Rotation * -engine::Forward, 0.2f};
            },
            0)
        .Looks(TheStar());
    s.Cut("a white coat", Frame(olm.At({0, 1.45f, 0}), 2.3f)
                              .Lens(24)
                              .From(West - 166)
                              .Above(-0.95f)
                              .Frame(0.62f, 0.34f)
                              .Pushes(0.05f)
                              .Stop(11)
                              .Lit(West - 40, 35, Teal, 4)
                              .Lit(50, 15, Dawn, 2.4f)
                              .Lit(150, 20, Night, 1.6f));
    s.Wait(0.35f);
    olm.Says("grave/a-star", "Madam, that is a star.");
    // Set only after his first line, which we hear beside him on the roof. His next one falls on a
    // picture of the star and comes by radio.
    olm.ByRadio = true;
    s.Wait(0.35f);
}

void NotInThatColour(Screenplay& s, Star& star, Role& mira, Role& olm) {
    s.Cut("not in that colour", OnHer(mira));
    s.Wait(0.25f);
    mira.Says("grave/colour", "Not in that colour.", {}, Low);
    mira.Feels(Sure, 0.4f);
    s.Wait(0.45f);
    // Raised for the one picture through the long lens, and set back to 1 below before the cut to
    // her.
    star.Near(7);
    s.Cut("that colour",
          Frame(TheStar(), 420).Lens(135).From(232).Above(-300).Frame(0.5f, 0.52f).Pushes(0.08f).Stop(11));
    olm.Says("grave/signed", "I signed his death.");
    s.Wait(0.4f);
    star.Near(1);
    s.Cut("I know", OnHer(mira).Pushes(0.08f));
    mira.Feels(Holds, 0.6f);
    s.Wait(0.5f);
    mira.Says("grave/i-know", "I know.", {}, Low);
    s.Wait(0.55f);
    mira.Feels(Works, 0.4f);
    mira.Says("grave/down", "Down. | Slowly.", {}, Signal);
    s.Wait(0.2f);
}

/// Over all the roofs, without a sound; its light goes across her face.
void ItComesDown(Screenplay& s, Star& star, Role& mira, Thing& radio) {
    star.Touch(1.4f);
    // The same 8.6 stands in the last wait of this scene; change both together.
    star.Fall(8.6f);
    // Remembers when the fall began, so that the end of the scene can be counted from it.
    const float falls = s.Now;
    s.Cut("down", Frame(Fixed(Vec3(1430, 330, 270)), 1250).Lens(28).From(224).Above(30).Frame(0.5f, 0.47f).Stop(11));
    // `TheStar` stays where the star hung, so from here on her eyes need the place that moves.
    mira.Looks(star.Place()).Feels(Holds, 0.8f);
    s.Wait(3.7f);
    // Hung with no strength, so that it can fade in while it is already moving.
    Fixture& light = s.Hang({.Light = Magenta, .Strength = 0, .Cone = 360, .Soft = 0.2f, .Range = 9, .InAir = false});
    // Starts at 150 degrees and goes back by 62 a second, 1.1 metres from her eyes: after the 2.2
    // seconds of the wait below it has come to about 14. Its start is caught now, because `t` runs
    // on the film's clock and not from the cut.
    light.Moving = [eyes = mira.Acts->Eyes(), from = s.Now](Lamp& lamp, float t) {  // from one ear to the other
        lamp.Place = eyes(t) + engine::FromEuler(-24, 150 - 62 * (t - from), 0) * engine::Forward * 1.1f;
    };
    s.Dim(light, 0.65f, 0.4f);
    s.Cut("across her face", Frame(mira.Acts->Eyes(), 0.50f)
                                 .Lens(85)
                                 .From(78)
                                 .Above(-0.06f)
                                 .Frame(0.5f, 0.56f)
                                 .Pushes(0.05f)
                                 .Stop(4)
                                 .Lit(120, 20, Night, 1.4f));
    // The radio sinks while the light passes, so that her hand is down when we next see her whole.
    radio.Go(s.Now, 0.8f, AtHerSide(mira));
    s.Wait(2.2f);
    s.Dim(light, 0, 1.4f);
    s.Wait(0.3f);
    s.Cut("into the eye",
          Frame(Fixed(Star::Eye + Up * 60.f), 330).Lens(50).From(236).Above(70).Frame(0.54f, 0.40f).Stop(11));
    // Waits out the rest of the fall: 3.7 + 2.2 + 0.3 = 6.2 seconds are spent above, so 2.4
    // remain. The waits above may change freely as long as they stay below 8.6 together.
    s.Wait(falls + 8.6f - s.Now);
}

void ThenTheThunder(Screenplay& s, const Role& mira) {
    s.Wait(0.9f);
    s.Cut("silence", Frame(mira.Acts->Eyes(), 1.15f)
                         .Lens(50)
                         .From(134)
                         .Above(-0.12f)
                         .Frame(0.60f, 0.60f)
                         .Stop(8)
                         .Lit(95, 20, Night, 2.2f)
                         .Lit(20, 15, Dawn, 1.4f));
    // With the 0.9 seconds above, the thunder comes 2.3 seconds after the star is down: light
    // first, sound late. The birds wait another 0.35, as they start at the sound.
    s.Wait(1.4f);
    s.Sound("air/thunder-1", 0.8f);
    s.Wait(0.35f);
    s.Cut("birds", Frame(Fixed(At(0, 7) + Up * 10.f), 13).Lens(28).From(196).Above(-8).Frame(0.5f, 0.45f).Stop(11));
    grave::WakeBirds(s), s.Sound("film/wings", 0.8f);
    s.Wait(1.7f);
}

// `stops` belongs to `Write`, whose callback turns the second hand; writing to it here is what
// halts the hand.
void OneMinuteYouSaid(Screenplay& s, Role& mira, Heard& counting, float& stops) {
    // She turns from her work to the stone, which is why her gaze is given a new aim right after
    // the walk.
    mira.Goes(At(1.1f, -2.9f), 325, 0.9f);
    mira.Looks(Fixed(Stone));
    s.Cut("his sign", Frame(Fixed(At(0.55f, -1) + Up * 1.25f), 3.0f)
                          .Lens(35)
                          .From(192)
                          .Above(-0.3f)
                          .Frame(0.5f, 0.5f)
                          .Pushes(0.06f)
                          .Stop(5.6f)
                          .Lit(95, 12, Dawn, 1));
    s.Wait(2);
    s.Cut("you said", Frame(mira.Acts->Eyes(), 0.52f)
                          .Lens(85)
                          .From(5)
                          .Above(-0.05f)
                          .Frame(0.5f, 0.58f)
                          .Pushes(0.06f)
                          .Stop(4)
                          .Lit(55, 15, Dawn, 3)
                          .Lit(300, 20, Night, 2.6f));
    mira.Feels(Hurt, 0.9f);
    s.Wait(0.5f);
    mira.Says("grave/you-said", "One minute, you said.", {}, Low);
    s.Wait(0.3f);
    s.Cut("she stops it", Frame(Palm(mira), 0.15f)
                              .Lens(85)
                              .From(100)
                              .Above(0.7f)
                              .Frame(0.5f, 0.5f)
                              .Stop(4)
                              .Lit(30, 25, Dawn, 4)
                              .Lit(230, 40, Night, 1.6f));
    s.Wait(0.9f);
    // Closing the hand takes 0.2 seconds, and so does the wait, so the fingers arrive just as the
    // watch stops.
    mira.Holds(Right, OpenPalm(mira, 0.6f), 0.2f);
    s.Wait(0.2f);
    // The hand halts at this very time, and the ticking is silenced along with it. The short wait
    // after it leaves the click a moment of picture before the film ends in black.
    stops = s.Now;
    s.Sound("film/watch-stops"), s.Silence(counting);
    s.Wait(0.08f);
}

// The scenes are laid one after another on a single clock, and each relies on what the last one
// left: the radio, for instance, is at her side, then at her mouth from `AnEyeOpens` until
// `ItComesDown`.
void Write(Screenplay& s) {
    constexpr float East = 62;
    ClearSky(s);
    Star star(s);
    Role& mira = cast::Mira(s, At(1.65f, -1.5f), East);
    Role& olm = cast::Olm(s, blow::On(55, 4), West);
    Thing& radio = s.Brings(cast::Radio(s), AtHerSide(mira));
    // Far beyond the film's length, so the watch runs until `OneMinuteYouSaid` puts in the real
    // time. It is shared because the callback below outlives this function.
    const auto stops = std::make_shared<float>(999.f);
    s.Always([=, second = cast::GiveWatch(mira)](float t) {
        // Four jerks a second, of 1.5 degrees each. The 80 quarters set it 20 seconds ahead, so it
        // starts at 120 degrees; at 1.3 seconds, floor(5.2 + 80) = 85 gives 127.5. Past `stops`
        // the time no longer grows, and the hand stands still.
        second->SetLocalRotation(engine::FromEuler(0, 6 * std::floor(4 * std::min(t, *stops) + 80) / 4, 0));
    });
    s.Sound("air/park-night", 0.5f, 60, 1.5f, 0.1f);
    // Kept by name, because the last scene has to silence it together with the second hand.
    Heard& counting = s.Sound("film/watch", 0.5f, 60, 0.1f);

    SomebodyWorksHere(s, mira, radio);
    Heard& hum = AnEyeOpens(s, star, mira, radio);
    MoreAndStop(s, star, mira);
    AWhiteCoat(s, olm);
    NotInThatColour(s, star, mira, olm);
    ItComesDown(s, star, mira, radio);
    // The hum fades before the thunder scene, whose first 2.3 seconds live on the quiet.
    s.Silence(hum, 0.3f);
    ThenTheThunder(s, mira);
    OneMinuteYouSaid(s, mira, counting, *stops);
    s.AtEnd([] { OpenPupil(0); });
}

/// On the click the picture is black, and stays so until he is back.
const StoryFilm Added{films::GraveKey, Write, {.Sky = "BeforeSunrise", .Next = films::LabKey, .EndsBlack = true}};

}  // namespace
}  // namespace content
