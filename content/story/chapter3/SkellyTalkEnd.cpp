// On the islet, until the next morning. He only holds something for a moment.
#include "content/figures/clips/Posing.h"
#include "content/figures/clips/Standing.h"
#include "content/hero/clips/HeroClips.h"
#include "content/staging/Crust.h"
#include "content/staging/Film.h"
#include "content/story/Films.h"
#include "content/story/cast/Boat.h"
#include "content/story/chapter1/roof/Blow.h"
#include "content/story/chapter3/Olm.h"
#include "content/story/chapter3/statue/Statue.h"

namespace content {
namespace {

using namespace staging;
using engine::Ref, engine::SceneObject, engine::Up;
using enum FaceShape;
using enum engine::BodyControl;
using enum engine::SideControl;
constexpr staging::Side Left = staging::Side::Left, Right = staging::Side::Right;
constexpr Color Sky{0.6f, 0.72f, 1}, Glow{1, 0.66f, 0.5f}, Violet{0.6f, 0.35f, 1};
const Mien Asks = Face({{BrowsUp, 24}, {Anger, 12}}), Polite = Face({{Smile, 16}, {BrowsUp, 14}}),
           Sorry = Face({{Sad, 55}, {BrowsUp, 20}}), Puzzled = Face({{BrowsUp, 46}, {Sad, 18}, {Jaw, 3}}),
           Longs = Face({{Sad, 34}, {BrowsUp, 18}});

constexpr float West = 279, East = 99;    // degrees: behind him the sun will rise
constexpr float Flees = 142;              // so one sees her hand at the wheel
constexpr Vec3 Stands(73, -0.2f, -1650);  // on the beach
Vec3 Ahead(float compass) { return engine::FromEuler(0, compass, 0) * engine::Forward; }

/// He would be with her by now.
const Posture& AboutToLeap() {
    // Made at the first call and kept, so the reference stays good for whoever takes it. Hips and
    // trunk bend by 24 and 14; the neck goes 24 the other way to keep his face up.
    static const Posture posture([] {
        engine::Controls c = clips::Standing(0);
        clips::Pose(c, {{MoveY, -0.20f}, {MoveZ, -0.04f}, {HipsX, 24}, {TrunkX, 14}, {NeckX, -24}});
        for (const int side : {0, 1})
            clips::Pose(c.Side(side), {{ArmX, 34}, {ArmZ, 16}, {Elbow, 24}}), clips::Curl(c.Side(side), 0.9f);
        return c;
    }());
    return posture;
}

Vec3 His() { return Stands + Ahead(West) * 1.7f; }    // there the doctor stands
Vec3 Behind() { return Stands + Ahead(110) * 34.f; }  // the rocks
Vec3 OnSea(Vec3 place) { return {place.x, -3, place.z}; }

Hold OnEdge(const Thing& form, const Role& olm, float side) {
    // The hand's place comes from the form, the direction of its fingers from the doctor's body:
    // the form may tilt and travel and the hand goes with it, yet still points ahead of him. Side
    // is 1 for the right edge and -1 for the left, with the palm turned inwards. Form and body are
    // kept by address and must live as long as this hold is asked.
    return [&form, side, body = olm.Acts.get()](float t) {
        const engine::Quat turn = body->BodyAt(t).Rotation;
        return Grip{form.PoseAt(t).ToWorld({side * 0.115f, -0.02f, 0}), turn * Vec3(0, 0.1f, 1),
                    turn * Vec3(-side, 0, 0), 0.55f};
    };
}

Shot OnTheDoctor(const Role& olm) {
    return Frame(olm.Acts->Eyes(), 0.9f)
        .Lens(55)
        .From(East + 28)
        .Above(-0.34f)
        .Frame(0.56f, 0.62f)
        .Stop(4)
        .Lit(East + 60, 25, Sky, 1)
        .Lit(350, 20, Glow, 0.8f);
}

/// Her place on board leads, the boat follows. One hand steers, one arm lies round somebody.
Ref<SceneObject> PutHerInBoat(Screenplay& s, Role& mira) {
    const cast::Lap lap(mira.Acts->Is());
    const Ref<SceneObject> boat = cast::Speedboat(s.Stage());
    boat->Find("flare")->SetActive(false);  // nobody is to see her
    // The boat hangs at minus the wheel's place, which brings the wheel to where she is. Moving
    // her is therefore enough to move the boat.
    s.Brings(boat, Carried(mira, -cast::AtWheel()));
    const auto hold = [body = mira.Acts.get()](Vec3 at, Vec3 fingers, Vec3 palm, float curl) -> Hold {
        return [=](float t) {
            const Pose is = body->BodyAt(t);
            return Grip{is.ToWorld(at), is.Rotation * fingers, is.Rotation * palm, curl};
        };
    };
    mira.Holds(Right, hold({0.16f, 1.08f, 0.44f}, {-0.4f, 0.2f, 1}, {-1, -0.4f, 0}, 0.8f), 0.01f)
        .Holds(Left, hold({0.05f, 1.03f, 0.33f}, {1, 0.1f, 0.1f}, {0, 0, -1}, 0.2f), 0.01f);

    return boat;
}

void TheSecondHeart(Screenplay& s, Role& vyrn, Role& olm, const Role& mira, Thing& form) {
    const Ref<SceneObject> pours = olm::Trickle(s);
    s.Brings(pours, [&form, pours](float t) {
        // The water runs at full width for 2.2 seconds and has thinned to nothing by 4.6, while
        // its length stays 1. At 300 degrees a second it turns once in 1.2 seconds.
        const float left = 1 - Eased((t - 2.2f) / 2.4f);
        pours->SetLocalScale({left, 1, left});
        return Pose{form.PoseAt(t).ToWorld({-0.10f, 0.15f, 0}), engine::FromEuler(0, 300 * t, 0)};
    });
    s.Sound("air/rain", 0.25f, 4.2f, 0.3f, 2);
    olm.Holds(Right, OnEdge(form, olm, 1), 0.01f)
        .Holds(Left, OnEdge(form, olm, -1), 0.01f)
        .Looks(form.Place())
        .Feels(Sorry, 0);
    vyrn.Looks(olm).Feels(Asks, 0);
    s.Cut("the sea off his form", Frame(Fixed((Stands + His()) * 0.5f + Up * 1.35f), 1.9f)
                                      .Lens(40)
                                      .From(174)
                                      .Frame(0.5f, 0.52f)
                                      .Stop(5.6f)
                                      .Pushes(0.05f)
                                      .Lit(120, 30, Sky, 0.9f)
                                      .Lit(250, 20, Glow, 0.7f));
    s.Wait(2.7f);  // out of the black
    vyrn.Says("skelly-talk-end/what", "What were you doing out here?");
    s.Wait(0.15f);
    s.Cut("the second heart", OnTheDoctor(olm));
    form.Go(s.Now, 0.7f, Carried(olm, {-0.16f, 1.12f, 0.26f}, {10, 0, -8}));
    // Just the right hand is lowered. The left still holds the edge, and since that hold asks the
    // form for its place, it travels along to his side by itself.
    olm.Looks(vyrn).Lowers(Right, 0.7f);
    s.Wait(0.5f);
    olm.Says("skelly-talk-end/listening", "Listening. For the second heart.");
    s.Wait(0.3f);
    vyrn.Says("skelly-talk-end/and", "And?");
    s.Wait(0.35f);
    olm.Looks(mira).Holds(
        Right,
        [=, body = olm.Acts.get()](float t) {
        return Grip{body->BodyAt(t).ToWorld({0.34f, 1.52f, 0.62f}), Ahead(East), -Up, 0.85f, true};
        },
        0.5f);
    s.Wait(0.35f);
    olm.Says("skelly-talk-end/leaving", "It's leaving.");
    vyrn.Looks(mira, 1, 0.6f);
}

void AtTheWheel(Screenplay& s, const Role& vyrn, Role& mira) {
    // Hung dark and turned up to 14 in the same moment as the cut 0.2 seconds later, so that its
    // light does not fall into the shot before. It keeps four metres to the west of her and 1.5
    // above as the boat goes.
    Fixture& yellow = s.Hang({.Light = Glow, .Strength = 0, .Cone = 70, .Soft = 0.5f, .Range = 14, .InAir = false});
    yellow.Moving = [at = mira.At({0, 1.1f, 0})](Lamp& lamp, float t) {
        lamp.At = at(t), lamp.Place = at(t) + Ahead(West) * 4.f + Up * 1.5f;
    };
    s.Sound("traffic/boat-loop", 0.35f, 12, 0.5f, 3);
    // 42 metres in 9 seconds, about 4.7 a second. This scene waits for just 2.4 of them, so the
    // boat is still leaving when the next one starts; Dusk then places her anew.
    mira.Moves(OnSea(Behind() + Ahead(Flees) * 42.f) + Up * cast::AtWheel().y, Flees, 9)
        .Looks(vyrn, 1, 0.2f)
        .Feels(Longs, 0);
    s.Wait(0.2f);
    s.Dim(yellow, 14);
    s.Cut("at the wheel", Frame(mira.At({0, 1.15f, 0.2f}), 2.3f)
                              .Lens(135)
                              .From(272)
                              .Above(0.5f)
                              .Frame(0.45f, 0.5f)
                              .Stop(5.6f)
                              .Shaky(0.5f));
    s.Wait(2.2f);
}

void WouldYouHoldThis(Screenplay& s, Role& vyrn, Role& olm, const Role& mira, Thing& cloth) {
    olm.Lowers(Right, 0.3f);
    // He has been facing west. The turn takes a thousandth of a second and the cut comes a
    // hundredth after it begins, so nobody sees him spin.
    vyrn.Moves(Stands, East, 0.001f).Looks(mira);
    s.Wait(0.01f);
    s.Cut("he bends his knees", Frame(Fixed(Stands + Up * 1.2f + Ahead(West) * 0.5f), 2)
                                    .Lens(40)
                                    .From(182)
                                    .Frame(0.52f, 0.5f)
                                    .Stop(5.6f)
                                    .Lit(110, 25, Sky, 0.9f)
                                    .Lit(250, 20, Glow, 0.7f));
    s.Wait(0.3f);
    vyrn.Takes(AboutToLeap(), 0.4f);
    s.Wait(0.1f);
    // From beside the doctor's hip to in front of his chest. The hand asks the cloth for its place
    // and stays 1.2 centimetres under it, so the two need not be timed to each other.
    cloth.Go(s.Now, 0.7f, Carried(olm, {0.20f, 1.20f, 0.62f}));
    olm.Looks(vyrn).Holds(
        Right,
        [&cloth, body = olm.Acts.get()](float t) {
        const engine::Quat turn = body->BodyAt(t).Rotation;
        return Grip{cloth.PoseAt(t).Position - Up * 0.012f, turn * Vec3(0, 0, 1), Up, 0.12f};
        },
        0.6f);
    s.Wait(0.4f);
    olm.Says("skelly-talk-end/hold", "Would you hold this?");
    vyrn.Stands(0.6f).Goes(Stands, West, 1).Looks(cloth.Place()).Feels(Polite);
    s.Wait(0.85f);
}

void HeIsPolite(Screenplay& s, Role& vyrn, Role& olm, Thing& cloth) {
    const auto palm = [&cloth, body = vyrn.Acts.get()](float t) {
        const engine::Quat turn = body->BodyAt(t).Rotation;
        return Grip{cloth.PoseAt(t).Position - Up * 0.014f, turn * Vec3(0.2f, 0, 1), Up, 0.14f};
    };
    // His hand sets out while the doctor still has the cloth. As it follows the cloth, the leap at
    // the cut takes it along.
    vyrn.Holds(Right, palm, 0.4f);
    s.Wait(0.4f);
    s.Cut("he is polite", Frame(Fixed(Stands + Up * 1.17f + Ahead(West) * 0.6f), 0.62f)
                              .Lens(60)
                              .From(192)
                              .Above(0.14f)
                              .Frame(0.5f, 0.5f)
                              .Stop(5.6f)
                              .Lit(120, 30, Sky, 1.1f));
    cloth.Go(s.Now, 0.01f, Carried(vyrn, {0.20f, 1.18f, 0.50f}));  // their hands are too far apart to show it
    // The doctor's hold follows the cloth as well; left on, it would be drawn over to the other
    // man.
    olm.Lowers(Right, 0.6f);
    s.Wait(0.9f);
}

void ForgiveMe(Screenplay& s, Crust& stone, Role& vyrn, Role& olm, const Role& mira) {
    vyrn.Looks(olm).Feels(Puzzled, 0.4f);
    stone.Grows(2.2f);
    s.Cut("to the chin", Frame(vyrn.Acts->Eyes(), 0.95f)
                             .Lens(70)
                             .From(248)
                             .Frame(0.45f, 0.62f)
                             .Stop(4)
                             .Pushes(0.06f)
                             .Lit(232, 10, Sky, 0.9f)
                             .Lit(280, 5, Violet, 0.8f));
    s.Wait(1.3f);
    s.Cut("forgive me", OnTheDoctor(olm));
    olm.Looks(vyrn).Feels(Sorry);
    s.Wait(0.3f);
    olm.Says("skelly-talk-end/forgive", "Forgive me.");
    s.Wait(0.2f);
    olm.Looks(mira, 1, 0);
    // A spot in the air instead of the doctor himself: Dusk puts him 30 metres off, and a gaze
    // tied to him would follow.
    vyrn.Looks(Fixed(His() + Up * 1.85f));
    olm.Says("skelly-talk-end/minute", "She needs one minute.");
    s.Wait(0.4f);
}

/// To the centimetre.
Shot ThreeTimesTheSame() {
    // The three pictures match because these numbers are shared and the camera does not shake;
    // what differs is the sky and the light. The shot is returned by value, so a caller adds its
    // lamp to a copy of its own.
    return Frame(Fixed(Stands + Up * 1.45f), 1.7f).Lens(40).From(West).Frame(0.38f, 0.5f).Stop(11).Shaky(0);
}

void Dusk(Screenplay& s, Role& olm, Role& mira) {
    olm.Moves(His() + Ahead(345) * 30.f, 345, 0.001f);
    // The same bearing as the rocks, 110 degrees, but 27 metres out instead of 34. She is set
    // there in a thousandth of a second, and the short wait lets that end before the slow move, 12
    // metres in 5 seconds, starts from it.
    const Vec3 from = OnSea(Stands + Ahead(East + 11) * 27.f) + Up * cast::AtWheel().y;
    mira.Moves(from, Flees, 0.001f);
    s.Wait(0.01f);
    mira.Moves(from + Ahead(Flees) * 12.f, Flees, 5);
    s.Sound("air/surf", 0.28f, 10, 0.3f, 1);  // all else goes on
    s.Sound("traffic/boat-loop", 0.14f, 4, 0.2f, 3);
    s.Cut("dusk", ThreeTimesTheSame().Lit(296, 6, Glow, 0.8f));
    s.Wait(2.8f);
}

void Night(Screenplay& s) {
    s.Sky("Night");
    s.Sound("film/tock", 0.3f);
    s.Sound("life/ship-1", 0.25f);
    s.Cut("night", ThreeTimesTheSame().Lit(296, 6, Sky, 0.28f));
    s.Wait(2.6f);
}

void Sunrise(Screenplay& s) {
    s.Sky("Sunrise");
    s.Sound("film/morning", 0.8f);
    s.Cut("sunrise", ThreeTimesTheSame().Lit(250, 20, Sky, 1.1f));
    s.Wait(3.4f);
}

void Write(Screenplay& s) {
    Role& vyrn = s.CastHero(Stands, West);
    Role& olm = cast::Olm(s, His(), East);
    Role& mira = cast::Mira(s, OnSea(Behind()) + Up * cast::AtWheel().y, Flees);
    const Ref<SceneObject> boat = PutHerInBoat(s, mira);
    Thing& form = s.Brings(cast::Clipboard(s), Carried(olm, {0.06f, 1.22f, 0.46f}, {62, 0, -24}));
    Thing& cloth = s.Brings(olm::Handkerchief(s), Carried(olm, {0.10f, 0.95f, -0.05f}));
    Heard& sea = s.Sound("air/surf", 0.45f, 60, 1, 0.5f);

    TheSecondHeart(s, vyrn, olm, mira, form);
    AtTheWheel(s, vyrn, mira);
    WouldYouHoldThis(s, vyrn, olm, mira, cloth);
    HeIsPolite(s, vyrn, olm, cloth);

    // The clock is noted between the scenes, here and below, and the function at the end compares
    // the time with these marks to decide who is there to be seen. Moving a scene across a mark
    // changes that too.
    const float caught = s.Now;
    Crust stone(s, vyrn, {0.20f, 0.22f, 0.50f});
    stone.SparesFace();
    s.Silence(sea, 0.3f);
    stone.Grows(1.4f, 0.42f);
    s.Sound(Make(blow::StoneGrows()), 0.9f);
    s.Wait(1.1f);
    ForgiveMe(s, stone, vyrn, olm, mira);

    const float stands = s.Now;
    Dusk(s, olm, mira);
    const float night = s.Now;
    Night(s);
    const float morning = s.Now;
    const Ref<SceneObject> gull = olm::SleepingGull(s);
    s.Brings(gull, On(vyrn, HumanBone::Head, {{0, 0.215f, 0.01f}, engine::FromEuler(0, 60, 0)}));
    Sunrise(s);

    // ---- and it wakes up ----
    const float flies = s.Now;
    s.Sound("life/gull-2", 0.7f);
    // The feathers cover the moment in which the gull is switched off.
    s.Shows("feathers", Stands + Up * 2.f, 0.5f, 3);
    s.Cut("behind him", Frame(vyrn.At({0, 1.3f, 0}), 4).Lens(24).From(East).Above(0.5f).Frame(0.5f, 0.5f).Stop(11));
    s.Wait(0.8f);
    // Has to come after the last wait, as the span it is given runs from the start of dusk to the
    // end of the film.
    vyrn.Acts->Hang(stands, s.Now);
    // What is seen follows from t alone, whatever was shown before. It stands last because [=]
    // copies the marks as they are here. Doctor and form are there until dusk, Mira and the boat
    // until night, and the gull from sunrise until it flies. The cloth shows from six seconds
    // before the stone; the waits since it was brought out come to 2.55, without the spoken line.
    s.Always([=, old = olm.Acts->Is().Object, her = mira.Acts->Is().Object, board = form.Object(),
              linen = cloth.Object()](float t) {
        old->SetActive(t < stands), board->SetActive(t < stands);
        her->SetActive(t < night), boat->SetActive(t < night);
        linen->SetActive(t > caught - 6), gull->SetActive(t >= morning && t < flies);
    });
}

const StoryFilm Added{
    films::SkellyTalkEndKey, Write, {.Sky = "Dusk", .Leaves = game::SequenceEndAnimation::NulliteState}};

}  // namespace
}  // namespace content
