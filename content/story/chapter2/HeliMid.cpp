// He catches up with the helicopter, and knocks. It is the wrong one.
#include "content/chases/Chases.h"
#include "content/hero/clips/HeroClips.h"
#include "content/staging/Film.h"
#include "content/story/Films.h"
#include "content/story/chapter2/Vanilla.h"
#include "game/sky/TavroSkyStaticPreset.h"

namespace content {
namespace {

using namespace staging;
using engine::Up;
using enum FaceShape;
// Stages the meeting in the air: the hero flies up to a cockpit, knocks and asks for the doctor,
// while a second helicopter passes behind his back with the doctor in it. Write lays the steps out
// along s.Now, and the function given to Always at the end works out both machines from the time
// alone. The two halves are tied together by `opens`, `shows` and `last`, so a changed wait can
// shift what that function shows.
constexpr staging::Side Left = staging::Side::Left, Right = staging::Side::Right;
constexpr Color Sky{0.60f, 0.70f, 1};
constexpr float North = 0;
constexpr engine::Vec3 DoctorSits = PilotSits * Mirrored + engine::Vec3(0, 0, 0.42f);  // in the middle of the window

const Mien Polite = Face({{Smile, 34}, {BrowsUp, 24}}), Puzzled = Face({{BrowsUp, 48}, {Jaw, 3}}),
           Bored = Face({{Sad, 10}}), Caught = Face({{BrowsUp, 80}, {Jaw, 14}, {Fright, 40}});

/// As in the other scenes, but its sheet looks the other way.
Hold OnEdge(const Thing& board, float side) {
    return [&board, side](float t) {
        const Pose at = board.PoseAt(t);
        return Grip{at.ToWorld({side * 0.108f, -0.04f, 0.01f}), at.Rotation * Vec3(-side * 0.5f, 0.75f, -0.1f),
                    at.Rotation * Vec3(-side * 0.4f, 0, -1), 0.35f};
    };
}

/// The same hour, and a face in the full sun isn't as red as the sky.
std::shared_ptr<game::TavroSkyStaticPreset> SoftSunset() {
    const auto sky = std::make_shared<game::TavroSkyStaticPreset>();
    sky->Hour = 17.3f;
    sky->OverrideLighting = true;
    sky->AmbientColor = {0.22f, 0.23f, 0.34f};
    sky->SunColor = {0.80f, 0.64f, 0.54f};
    return sky;
}

void Write(Screenplay& s) {
    const Vec3 hangs(-250, 146, -1700), window = hangs + CopterWindow;
    // 1.62 below the window, because a role is placed by its feet: this brings his face level with
    // the glass.
    const Vec3 beside = window + Vec3(-0.92f, -1.62f, 0.05f);
    const Copter first = PutCopter(s), second = PutCopter(s, Right);
    Role& vyrn = s.CastHero(beside + Vec3(-34, -5, -38), 60);
    Role& pilot = cast::Pilot(s, hangs + PilotSits, North);
    Role& olm = cast::Olm(s, hangs, 0);
    pilot.Takes(Sitting(), 0).Feels(Bored, 0).Looks(Fixed(hangs + Vec3(0, 2, 60)));
    olm.Takes(Sitting(), 0);
    const Point his = vyrn.Acts->Eyes();

    Moves<float> opens(0.f);
    Heard& rotor = s.Sound("traffic/helicopter-loop", 0.55f, 60, 0.6f, 1);

    // ---- beside the cockpit ----
    vyrn.Plays(hero::Fly(), 0).Moves(beside, 90, 2.9f);
    s.Cut("beside it", Frame(Fixed(hangs + Vec3(-1, 1.4f, 0)), 8.5f)
                           .Lens(32)
                           .From(205)
                           .Above(-1.2f)
                           .Frame(0.55f, 0.5f)
                           .Stop(11)
                           .Pushes(0.05f));
    s.Wait(2.6f);  // the first of them in black
    // Hovering takes 0.3 seconds to blend in from 2.6, so it is complete at 2.9, just when the
    // move that began with the scene arrives.
    vyrn.Plays(hero::Hover(), 0.3f);
    s.Wait(0.6f);

    // ---- he knocks ----
    const float knocks = s.Now + 0.35f;
    vyrn.Recovers(0.01f).Looks(pilot).Feels(Polite, 0);
    vyrn.Holds(
        Right,
        [=](float t) {
        // The sine has a period of about 0.25 seconds and its negative half is cut off, which
        // gives three taps within 0.75. The three sounds below start at `knocks` and are 0.25
        // apart to match; change one and the other must follow.
        const float since = t - knocks, taps = since > 0 && since < 0.75f ? std::max(0.f, std::sin(since * 25)) : 0;
        return Grip{window + Vec3(-0.13f + 0.09f * taps, 0.02f, -0.16f), {0.4f, 1, 0}, {0, 0.1f, -1}, 1};
        },
        0.01f);
    s.Cut("he knocks",
          Frame(his, 1.45f).Lens(24).From(99).Above(0.02f).Frame(0.5f, 0.54f).Stop(4).Lit(60, 15, Sky, 1.2f));
    s.Wait(0.35f);
    for (int i = 0; i < 3; ++i) s.Sound("film/small-step-1", 1), s.Wait(0.25f);
    s.Wait(0.3f);
    pilot.Looks(vyrn, 1, 0.3f);
    s.Wait(0.4f);
    // Adds a step from 0 to 1 over half a second. Always reads it at the end and slides the pane
    // back by up to 0.95 metres.
    opens.Add(s.Now, 0.5f, 1), s.Sound("film/slides", 0.6f, 0.5f, 0.05f, 0.1f);
    vyrn.Lowers(Right, 0.6f);
    s.Wait(0.7f);
    vyrn.Says("heli-mid/doctor", "The doctor?");
    s.Wait(0.15f);
    // For the pilot's close shot; the scene behind him sets "Sunset" again.
    s.Sky(SoftSunset());
    s.Cut("the pilot is alone", Frame(pilot.Acts->Eyes(), 0.74f)
                                    .Lens(60)
                                    .From(278)
                                    .Above(0.02f)
                                    .Frame(0.46f, 0.56f)
                                    .Stop(4)
                                    .Lit(262, 20, {0.86f, 0.92f, 1}, 2.6f));
    s.Wait(0.35f);
    pilot.Says("heli-mid/other", "In the other one. | It flies itself.",
               {[&] { pilot.Looks(Fixed(window + Vec3(-30, 3, 8))); }});
    s.Wait(0.25f);

    // ---- behind him ----
    const float crosses = s.Now;
    constexpr float Takes = 4.2f, Behind = 14;
    // Shared, because the functions below copy what they capture before these times are known.
    // Until they are filled in, 1e9 keeps the helicopter flying.
    const auto shows = std::make_shared<std::pair<float, float>>(1e9f, 1e9f);  // him alone: then it stands in the air
    const auto flies = [=](float t) {
        // The helicopter's own clock: it runs, stands still while the doctor is shown, then goes
        // on half a second behind. It covers 22 metres in 4.2 seconds, so it is level with the
        // window after 2.1. He turns at 2.2 and has just missed it; at 3.4, when it is stopped, it
        // is 6.8 metres past.
        const float now = t < shows->first    ? t
                          : t < shows->second ? shows->first
                                              : t - 0.5f,
                    way = -11 + 22 * (now - crosses) / Takes;
        return Pose{window + Vec3(-Behind, -1.8f, way), engine::FromEuler(6, North, 0)};
    };
    const auto olms = [=](float t) { return flies(t).ToWorld(DoctorSits); };
    s.Sky("Sunset");
    s.Cut("behind him", Frame(his, 1.1f)
                            .Lens(35)
                            .From(88)
                            .Frame(0.34f, 0.54f)
                            .Stop(2)
                            .Pull(1.1f, Fixed(window + Vec3(-Behind, 0, 0)))
                            .Lit(60, 15, Sky, 1.2f));
    vyrn.Feels(Puzzled);
    s.Wait(2.2f);
    vyrn.Looks(Fixed(window + Vec3(-Behind, 0, 9)), 1, 0.4f);
    s.Wait(1.2f);
    const float ducks = s.Now + 0.7f;
    Thing& board = s.Brings(cast::Clipboard(s), [=](float t) {
        // Up by 1 at `ducks`, then down by 1.1 from 0.9 seconds later: the board goes from 0.42 to
        // 0.92 and ends at 0.37, a little lower than it began. It sinks at about the moment the
        // doctor does.
        const float up = Eased((t - ducks) / 0.3f) - 1.1f * Eased((t - ducks - 0.9f) / 0.35f);
        return flies(t) * Pose{DoctorSits + Vec3(0.30f, 0.42f + 0.50f * up, -0.07f), engine::FromEuler(0, 90, 0)};
    });
    olm.Holds(Right, OnEdge(board, 1), 0.01f).Holds(Left, OnEdge(board, -1), 0.01f);
    // Has to come before the doctor is moved. His ducking place is worked out 1.56 seconds later
    // with olms, and without the stop it would lie some 8 metres further on.
    shows->first = s.Now, shows->second = s.Now + 2.3f;
    olm.Moves(olms(s.Now), 70, 0.001f);
    // The window is taken from the flying pose, so the picture stays on it wherever the helicopter
    // has been stopped.
    s.Cut("a white coat", Frame([=](float t) { return flies(t).ToWorld(CopterWindow * Mirrored); }, 1.9f)
                              .Lens(85)
                              .From(90)
                              .Frame(0.5f, 0.5f)
                              .Stop(8));
    s.Wait(0.01f);
    olm.Looks(his).Feels(Caught, 0.2f);
    s.Wait(0.8f);
    olm.Leans(16, 0.3f);
    s.Wait(0.75f);
    olm.Moves(olms(s.Now) - Up * 0.75f, 70, 0.35f);
    s.Wait(0.75f);

    const float last = s.Now;
    constexpr float Lasts = 1.1f;
    // He faces 330 and the camera stands at 150, straight behind him.
    vyrn.Moves(beside + Vec3(-4, 0, 3), 330, 0.001f).Plays(hero::Hover(), 0);
    s.Cut("the other one", Frame(vyrn.At({0, 1.55f, 0}), 4).Lens(24).From(150).Above(0.5f).Frame(0.5f, 0.5f).Stop(11));
    s.Wait(0.01f);
    s.Again();
    s.Wait(Lasts);
    s.Silence(rotor, 1);
    // Asked of the chase itself, so that the film ends with the helicopter where the chase begins.
    const Pose flees = WhereSecondHelicopterStarts();  // the chase finds it there
    s.Always([=, body = olm.Acts->Is().Object](float t) {
        // The doctor is seen in the stopped shot and at no other time; before and after it his
        // body is switched off.
        body->SetActive(t >= shows->first && t < shows->second);
        first.Object->SetPose({hangs});
        first.Pane->SetLocalPosition({-0.03f * opens(t), 0, -0.95f * opens(t)});
        // Goes from 4 metres to 0 in the 1.1 seconds of the last shot, which brings the helicopter
        // exactly to `flees`.
        const float comes = 4 * std::max(0.f, 1 - (t - last) / Lasts);  // metres
        // The leap from the flight path to `flees` falls on `last`, the same instant as the cut,
        // so it isn't seen.
        second.Object->SetPose(t < last ? flies(t) : Pose{flees.ToWorld({0, 0, -comes}), flees.Rotation});
        second.Pane->SetActive(false);
    });
}

const StoryFilm Added{films::HeliMidKey, Write, {.Sky = "Sunset"}};

}  // namespace
}  // namespace content
