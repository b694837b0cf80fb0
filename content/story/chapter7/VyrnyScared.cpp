// The hall in which nothing falls.
#include "content/figures/clips/Gait.h"
#include "content/rooms/west/Rooms.h"
#include "content/staging/Film.h"
#include "content/story/Films.h"
#include "content/story/cast/Cast.h"
#include "content/story/chapter7/Morning.h"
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
constexpr float BothFeetUp = 0.37f;
// The phase counts in run cycles and stops growing after `steps` of them. With 0 steps it stays at
// `from`, which freezes her in mid-stride; a later call with the same `from` and more steps lets
// her run on out of that very pose, without a jump.
engine::Clip Stride(float from, float steps) {
    return {99, [=](float t) { return clips::Running(from + std::min(t / clips::RunCycle, steps)); }};
}

/// From the door to where the child hides, past everybody who ran after him.
Ref<SceneObject> PutFootprints(Screenplay& s, Vec3 hides) {
    constexpr int Steps = 22;
    constexpr float Apart = 0.11f, High = 0.012f;  // metres
    const Vec3 from = At(hall::Door.x, 0, hall::South - 1), bend = At(-0.4f, 0, -2.4f);
    modelling::Model prints;
    for (int i = 0; i < Steps; ++i) {
        const float share = float(i) / Steps;
        // A curve through two mixes, mixed once more: it starts at `from`, bends towards `bend`
        // without touching it and heads for `hides`. `way` is half its slope at that spot, which
        // is enough for a direction. The last share is 21 / 22, so no print lands exactly where
        // the child is.
        const Vec3 at = Mix(Mix(from, bend, share), Mix(bend, hides, share), share),
                   way = Mix(bend - from, hides - bend, share);
        const Quat turn = engine::LookRotation(way);
        // Even prints go to the left and odd ones to the right, 0.22 metres between the rows.
        // Places are measured from At(0, 0, 0) because the finished object is moved there below;
        // otherwise that offset would count twice.
        prints += laboratory::west::Print(at - At(0, 0, 0) + turn * Vec3(i % 2 ? Apart : -Apart, High, 0),
                                          engine::ToEuler(turn).y);
    }
    const Ref<SceneObject> object = cast::Put("footprints", prints, s.Stage());
    object->SetPosition(At(0, 0, 0));
    return object;
}

// Where they are. The mech, the child and who runs between them stand before the pupil.
constexpr Vec3 Threshold = At(-2.85f, 0, -7.75f), Stops = At(-2.3f, 0, -5.6f), HalfWay = At(-1.75f, 0, -4.1f),
               BeforeIt = At(3.1f, 0, -0.75f), Hides = At(3.25f, 0, 1.25f), InStride = At(0.75f, 0.16f, 1.2f),
               Crystals = At(hall::Crystals.x, hall::Crystals.y, hall::Crystals.z);

// Measured from his body, not in the room. ThrowAGiant takes the same point as the rest position
// of the tooth, so cone and shadow must go on sharing it.
constexpr Vec3 Offers{0.20f, 1.24f, 0.42f};                    // a cone, to whom he stands before
constexpr Vec3 InTheAir = Hides + Vec3(0.08f, 0.29f, -0.70f);  // there he lets go of it
constexpr float ToTheDoor = 206;                               // there all three look

/// His cape: up to one moment it lives. Then it hangs in the air, and much later it falls.
struct Cape {
    // `Stiffens` is the cut to his walk, `Hangs` the moment he stops, 1.11 seconds later, and
    // `Drops` is filled in by Write once the hall is free. They must come in that order; with
    // `Drops` left at 0, HangHisCape would let the cape fall from the very start.
    float Stiffens, Hangs = 0, Drops = 0;  // seconds
};

Shot TheWall() {
    // Used for two cuts with another picture between them. Both show exactly the same piece of
    // wall, so the shrinking shadow can be measured against the huge one.
    return Frame(Fixed(At(4.2f, 2.9f, hall::South)), 8.4f)
        .Lens(42)
        .From(3)
        .Above(-2.2f)
        .Frame(0.5f, 0.5f)
        .Stop(11)
        .Lit(330, 15, Cold, 0.3f);
}
/// The child, and a hero who is smaller.
Shot Both(Vec3 face) {
    return Frame(Fixed(face + Vec3(0, 0.07f, 0.20f)), 0.80f)
        .Lens(70)
        .From(98)
        .Frame(0.5f, 0.5f)
        .Stop(5.6f)
        .Lit(140, 25, Day, 1.5f)
        .Lit(350, 15, Cold, 1);
}

/// By its rim, as one lifts a lid.
Hold Rim(const Thing& helmet, Side side) {
    // The helmet is held by reference and asked for its pose anew each time, so hands on the rim
    // travel with it wherever Go sends it. `out` mirrors the grip: -0.137 metres for the left
    // hand, 0.137 for the right.
    return [&helmet, side](float t) {
        const Pose at = helmet.PoseAt(t);
        const float out = side == Left ? -1.f : 1.f;
        return Grip{at.ToWorld({out * 0.137f, 0.012f, 0.03f}), at.Rotation * Vec3(0, 0.9f, 0.4f),
                    at.Rotation * Vec3(-out, 0, 0), 0.3f};
    };
}

/// Where the child holds an ice cream while it licks.
Whereabouts BeforeFace(const Role& vyrny, float below, float ahead) {
    return [=, eyes = vyrny.Acts->Eyes(), body = vyrny.Acts.get()](float t) {
        const Quat turn = body->BodyAt(t).Rotation;
        return Pose{eyes(t) + turn * Vec3(0, -below, ahead), turn * engine::FromEuler(-8, 0, 0)};
    };
}

/// Vyrn stands on a threshold, and before a picture.
void NothingMoves(Screenplay& s, const Role& vyrn) {
    // Wait sets how long the picture before it stays: 2.6 + 5 + 2.2 + 3.4 + 2.6 makes 15.8 seconds
    // in which no role is given anything to do. Later scenes count from s.Now, so a pause changed
    // here shifts them all.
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
    s.Cut("her run", Frame(Fixed(InStride + Up * 0.95f), 2.3f)
                         .Lens(85)
                         .From(180)
                         .Above(-0.5f)
                         .Circles(6)
                         .Frame(0.45f, 0.5f)
                         .Stop(4)
                         .Lit(120, 18, Day, 2.4f));
    s.Wait(3.4f);
    s.Cut("two white feet", Frame(Fixed(Hides + Up * 0.17f), 0.72f)
                                .Lens(70)
                                .From(200)
                                .Above(0.06f)
                                .Frame(0.56f, 0.46f)
                                .Pushes(0.06f)
                                .Lit(150, 35, Day, 1.5f));
    s.Wait(2.6f);
}

void SomebodyBringsThree(Screenplay& s, Role& vyrn, Role& olm, Thing& cone) {
    // A jump rather than a walk: 0.001 seconds to a spot before the door, and the pause of 0.01
    // lets it end before the real walk begins. The same pair of lines sets people down at several
    // later cuts; without the pause, both moves would start at one moment.
    olm.Moves(At(-2.3f, 0, -11), 0, 0.001f);
    s.Wait(0.01f);
    olm.Goes(Threshold + Vec3(0.72f, 0, -0.35f), 12, 1.6f).Feels(Breathless, 0).Tenses(0.8f, 0);
    s.Cut("three cones", Frame(Fixed(Threshold + Vec3(0.36f, 1.52f, 0)), 1.42f)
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
    // Hand first, then cone: the hand needs 0.6 seconds of a pause of 0.65, and only then does the
    // cone pass from Olm's frame into Vyrn's. The grip is tied to the cone, so the hand goes
    // along.
    vyrn.Holds(Right, cast::GripOf(cone, vyrn, Right), 0.6f);
    s.Wait(0.65f);
    cone.Go(s.Now, 0.8f, Carried(vyrn, {0.25f, 1.17f, 0.40f}));
    olm.Looks(cone.Place()).Feels(Stricken, 0.6f);
    s.Wait(0.6f);
    vyrn.Looks(Fixed(Hides + Up * 0.2f));
    s.Wait(0.7f);
}

/// He goes on, it doesn't. He leaves it there.
Cape HisCapeStops(Screenplay& s, Role& vyrn) {
    vyrn.Goes(Stops, 20);
    s.Wait(0.4f);
    // The same moment as the cut below, so the live cape is exchanged for the stiff one while the
    // picture changes.
    Cape cape{.Stiffens = s.Now};
    s.Cut("his cape stops", Frame(Fixed(Stops + Vec3(0.05f, 1.1f, 0.1f)), 2.3f)
                                .Lens(50)
                                .From(338)
                                .Above(0.1f)
                                .Frame(0.46f, 0.48f)
                                .Stop(5.6f)
                                .Lit(280, 15, Cold, 1.6f)
                                .Lit(40, 25, Day, 1.9f));
    vyrn.Moves(Stops + Vec3(-0.3f, 0, -1), 20, 0.001f);
    s.Wait(0.01f);
    vyrn.Goes(Stops, 20, 1.1f);
    s.Wait(1.1f);
    // From now on the stiff cape keeps the pose his body has at this moment. The jolt and the lean
    // begin just here, so the cape takes no part in them, nor in the slide to HalfWay.
    cape.Hangs = s.Now;
    vyrn.Starts(0.9f).Leans(-11, 0.14f);
    s.Wait(0.5f);
    vyrn.Leans(0, 0.6f).Feels(Puzzled, 0.3f);
    s.Wait(0.4f);
    vyrn.Looks(Fixed(Stops + Vec3(-0.6f, 1.2f, -0.7f)), 1, 0.8f);
    s.Wait(1.2f);
    vyrn.Looks(Fixed(Hides + Up * 0.2f)).Feels(Careful);
    // In front of him at 1.55 metres, while HangHisCape hangs the cape from 1.56 at his back. The
    // hand is there after 0.6 seconds and the clasp sounds after 0.75, so the sound doesn't come
    // before the touch.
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
    vyrn.Slides(HalfWay, 25, 0.9f);
    s.Wait(3.2f);
    return cape;
}

/// Her feet are in the air. His had better stay on the ground.
void AsInSlippers(Screenplay& s, Role& vyrn) {
    s.Cut("her boots", Frame(Fixed(InStride + Up * 0.22f), 0.9f)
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
    vyrn.Slides(HalfWay + Vec3(0.5f, 0, 1.2f), 25, 0.8f);
    s.Wait(1.7f);
}

void HeTurnsTheFistAside(Screenplay& s, Role& vyrn, hall::Hall& place) {
    const Vec3 fist = place.Fist() - At(0, 0, 0);
    // `comes`, `pushes` and `leaves` share this z and differ only in x, so he glides along a
    // straight line and halts 0.35 metres short of the fist's x. Fist() is a place in the room;
    // At(0, 0, 0) is taken off it first because At adds it again.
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
        // `aside` is read through its pointer at each moment, so a turn added after this line
        // still reaches the hand. At a reading of 30 the hand has gone 0.012 * 30 = 0.36 metres
        // along z, from -0.56 to -0.20.
        return Grip{fist + Vec3(0.05f, 0, -0.56f + 0.012f * (*aside)(t)), {0.15f, 0, 1}, {0, -1, 0}, 0.85f, true};
        },
        0.7f);
    s.Wait(0.8f);
    place.TurnFist(s, 30, 1), s.Sound("destruction/creak-loop", 0.12f, 1, 0.2f, 0.3f);
    s.Wait(1);
    vyrn.Lowers(Left, 0.7f).Looks(Fixed(InStride + Up * 1.5f));
    vyrn.Slides(leaves, 90, 0.9f);
    s.Wait(3.3f);
}

void TheHelmetLifts(Screenplay& s, Role& vyrn, Role& vyrny, Thing& helmet) {
    s.Cut("before it", Frame(Fixed(At(3.1f, 0.95f, 0)), 2.5f)
                           .Lens(40)
                           .From(78)
                           .Above(-0.55f)
                           .Frame(0.5f, 0.46f)
                           .Stop(5.6f)
                           .Lit(130, 20, Day, 1.5f)
                           .Lit(350, 12, Cold, 1.2f));
    vyrn.Moves(BeforeIt + Vec3(-0.5f, 0, -0.35f), 10, 0.001f);
    s.Wait(0.01f);
    vyrn.Slides(BeforeIt, 8, 0.5f).Looks(Fixed(Hides + Up * 0.25f));
    s.Wait(2.2f);
    s.Cut("eyes", Frame(Fixed(Hides + Up * 0.27f), 0.56f)
                      .Lens(85)
                      .From(196)
                      .Above(0.02f)
                      .Frame(0.5f, 0.48f)
                      .Pushes(0.05f)
                      .Lit(150, 30, Day, 1.6f));
    s.Wait(0.3f);
    // The hands get 0.4 seconds to reach the rim before the helmet moves. Then the child sits up
    // and the helmet rises over the same 0.9 seconds; with different lengths, head and helmet
    // would part on the way.
    vyrny.Holds(Right, Rim(helmet, Right), 0.4f).Holds(Left, Rim(helmet, Left), 0.4f);
    s.Wait(0.4f);
    vyrny.Takes(Huddled(), 0.9f).Looks(vyrn);
    helmet.Go(s.Now, 0.9f, cast::OnHead(vyrny));
    s.Wait(1.5f);
    vyrny.Looks(Fixed(At(0.6f, 4.6f, hall::South))).Starts(0.8f).Lowers(Right, 0.5f).Lowers(Left, 0.5f);
    s.Sound("film/hiccup");
    s.Wait(1.4f);
}

/// His shadow, as it looks from down there. It has a mouth, and in it moves what the ice cream moves.
void ThrowAGiant(Screenplay& s, const Role& vyrn, const Thing& cone) {
    const Ref<SceneObject> mouth = hall::Mouth(s), tooth = hall::Tooth(s);
    const auto lips = [head = vyrn.Acts.get()](float) {
        // `lips` ignores the time it is given and reads the head bone as it stands, so the body
        // must already be posed for that moment. The point is pushed 0.12 metres from the mouth
        // towards the crystals, where the lamp is, and so lies before the mouth as seen from
        // there.
        const Ref<SceneObject> bone = head->Bone(HumanBone::Head);
        const Vec3 at = bone->Position() + bone->Rotation() * Vec3(0, 0.045f, 0.02f),
                   out = engine::Normalised(Crystals - at);
        return Pose{at + out * 0.12f, engine::LookRotation(out)};
    };
    s.Brings(mouth, lips);
    s.Brings(tooth, [=, &cone, body = vyrn.Acts.get()](float t) {  // as the ice cream moves
        // How far the cone is from Offers, in the body's frame. A nudge of 0.035 to the side moves
        // the tooth by -0.035 along its own x, while height keeps its sign.
        const Vec3 moved = body->BodyAt(t).ToLocal(cone.PoseAt(t).Position) - Offers;
        Pose at = lips(t);
        at.Position += at.Rotation * Vec3(-moved.x, moved.y, 0);
        return at;
    });
    Moves<float> rises(0.f);  // the light over him, as he sinks: in the end hardly anything is left
    // Both times are counted from here and have to fit the pauses of the two wall scenes: he
    // starts to sit after 2.4 + 0.7 + 3 * 0.55 + 0.6 + 1.4 = 6.75 seconds and to lie down after
    // 9.15, and the lamp sets out shortly before each. A higher lamp throws a lower shadow.
    // Whoever changes a pause there must shift these too.
    rises.Add(s.Now + 6.5f, 1.5f, 0.14f), rises.Add(s.Now + 8.7f, 2, 1.1f);
    s.Throws(vyrn, {.Lasts = 14,
                    .Lamp = [=](float t) { return Crystals + Up * rises(t); },
                    .Wall = At(5.5f, 3, hall::South),
                    .Normal = engine::Forward,
                    .Things = {cone.Object()},
                    .Holes = {mouth},
                    .Teeth = {tooth}});
}

void AGiantOnTheWall(Screenplay& s, Role& vyrn, Thing& cone) {
    ThrowAGiant(s, vyrn, cone);
    s.Cut("a giant", TheWall());
    cone.Go(s.Now, 0.5f, Carried(vyrn, Offers));
    vyrn.Looks(Fixed(At(5.0f, 3.4f, hall::South)), 1, 1).Goes(BeforeIt, 20, 0.8f);
    s.Wait(2.4f);
    s.Cut("it has a tooth",
          Frame(Fixed(At(4.7f, 4.75f, hall::South)), 2.7f).Lens(70).From(3).Above(-3.2f).Frame(0.5f, 0.5f).Stop(11));
    s.Wait(0.7f);
    // Each nudge takes 0.3 seconds and rests for 0.25. The row ends with 0, so the cone is back at
    // Offers before the next scene.
    for (const float aside : {0.035f, -0.035f, 0.f}) {
        cone.Go(s.Now, 0.3f, Carried(vyrn, Offers + Vec3(aside, 0, 0)));
        s.Wait(0.55f);
    }
}

/// Standing it is a giant, sitting a man, and lying hardly anything.
void HeShrinksIt(Screenplay& s, Role& vyrn, const Role& vyrny, Thing& cone, const hall::Hall& place) {
    s.Cut("he shrinks it", TheWall());
    s.Wait(0.6f);
    vyrn.Feels(Knows, 0.8f).Looks(vyrny).Goes(BeforeIt, 8, 0.8f);
    s.Wait(1.4f);
    vyrn.Takes(Sitting(), 1.5f);
    // Posture and cone share one length, here 1.5 and below 2.2 seconds, so hand and cone sink
    // together. This goal still hangs on his body, at half the height of Offers; the next one is a
    // spot in the room, which is why the cone stays when he lets go.
    cone.Go(s.Now, 1.5f, Carried(vyrn, {0.22f, 0.62f, 0.42f}));
    s.Wait(2.4f);
    vyrn.Takes(LyingProne(), 2.2f);
    cone.Go(s.Now, 2.2f, Lies(InTheAir));
    s.Wait(2.8f);
    s.Dim(place.Glow(), 7, 1);
}

/// He lets go of it, and sees nothing any more.
Vec3 HeCoversHisEyes(Screenplay& s, Role& vyrn) {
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
    // Read only after the hands have had 1.4 seconds to settle, twice the 0.7 they need. Up to
    // HowLong this one point stands for his head: the child's steps, Mira's landing and several
    // cameras are placed from it, so his body must not shift until then.
    const Vec3 face = vyrn.Acts->Eyes()(s.Now);
    s.Cut("nothing", Frame(Fixed(At(2.5f, 0.55f, 0.35f)), 2.6f)
                         .Lens(35)
                         .From(226)
                         .Above(1.25f)
                         .Frame(0.5f, 0.5f)
                         .Stop(8)
                         .Lit(170, 35, Day, 1));
    s.Wait(4);
    return face;
}

void SomebodyAsksHim(Screenplay& s, Role& vyrn, Role& vyrny, const Thing& helmet, Vec3 face) {
    // Beside his face but at floor height, hence y from Hides. TheHelmetIsHisNow works out the
    // same spot again and sends the child back to it, so the two lines must agree.
    const Vec3 near(face.x + 0.02f, Hides.y, face.z + 0.45f);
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
    // Kept as a pattern: each cut takes a copy, and the push is put on the first one only, so the
    // picture of the thinking child stands still.
    const Shot asks = Frame(vyrny.Acts->Eyes(), 0.42f)
                          .Lens(85)
                          .From(132)
                          .Frame(0.52f, 0.56f)
                          .Stop(4)
                          .Lit(110, 20, Day, 1.7f)
                          .Lit(330, 15, Cold, 1.2f);
    s.Cut("scared", Shot(asks).Pushes(0.05f));
    vyrny.Looks(Fixed(face)).Leans(2).Feels(Curious);  // or the ice cream would hide his mouth
    s.Wait(1.3f);
    vyrny.Says("vyrny-scared/scared", "Scared?");
    s.Wait(0.4f);
    s.Cut("nobody ever asked", Both(face).Pushes(0.06f));
    s.Wait(1.7f);
    vyrn.Says("vyrny-scared/yes", "Yes.");
    s.Wait(0.8f);
    s.Cut("the child thinks", Shot(asks));
    vyrny.Leans(0).Glances(Fixed(face + Vec3(0.3f, 0.3f, 0.2f)));
    s.Wait(1.1f);
    vyrny.Looks(Fixed(face + Up * 0.1f));
    s.Wait(0.6f);
    vyrny.Holds(Right, Rim(helmet, Right), 0.5f).Holds(Left, Rim(helmet, Left), 0.5f);
    s.Wait(0.5f);
}

void TheHelmetIsHisNow(Screenplay& s, const Role& vyrn, Role& vyrny, Thing& helmet, Thing& cone, Vec3 face) {
    const Vec3 near(face.x + 0.02f, Hides.y, face.z + 0.45f);
    s.Cut("his helmet", Both(face));
    vyrny.Goes(near + Vec3(0, 0, -0.1f), 184, 0.8f);
    // The hands already lie on the rim from the scene before. The 1.5 seconds end inside the pause
    // of 1.6, and only then are the hands lowered; sooner, the helmet would go the rest of its way
    // alone.
    helmet.Go(s.Now, 1.5f, cast::OnHead(vyrn), 0.08f);
    vyrny.Leans(24, 1);
    s.Wait(1.6f);
    vyrny.Lowers(Right).Lowers(Left);
    s.Wait(0.8f);
    vyrny.Looks(cone.Place({0, 0.12f, 0}), 0.5f, 0).Leans(0).Goes(near, 184, 0.8f);
    s.Wait(0.5f);
    vyrny.Holds(Right, cast::GripOf(cone, vyrny, Right), 0.6f);
    s.Wait(0.8f);
    // The cone has stayed at InTheAir since he let go. It leaves only after the right hand has
    // reached it, 0.6 seconds within a pause of 0.8, and the left hand joins on the way to the
    // mouth.
    cone.Go(s.Now, 0.9f, BeforeFace(vyrny, 0.232f, 0.082f));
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
}

/// It gathers, and lets go of the edge, and hangs. And falls.
void OneDrop(Screenplay& s, Role& vyrny, Thing& cone) {
    vyrny.Lowers(Right, 0.01f);
    cone.Go(s.Now, 0.01f, BeforeFace(vyrny, 0.232f, 0.125f));  // his face would hide it
    const Ref<SceneObject> vanilla = cast::Drop(s);
    const Point edge = cone.Place({0, 0.108f, 0.0375f});
    vyrny.Looks(edge, 1, 0.2f);
    const float gathers = s.Now;
    const auto sinks = [=](float t) {
        // This relies on Eased staying at 0 before its time and at 1 after it: the drop keeps to
        // the edge for 2.8 seconds, slips down 7 millimetres by 3.3, and hangs there until Fall.
        return Up * (-0.007f * Eased((t - gathers - 2.8f) / 0.5f));
    };  // off the edge, and no farther
    Thing& drop = s.Brings(vanilla, [=](float t) { return Pose{edge(t) + sinks(t)}; });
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
    // A free fall of 0.26 seconds covers about 0.33 metres. The sound has to meet the landing, so
    // whoever changes the height of the cone must change this pause too.
    s.Wait(0.26f);
    s.Sound("film/tock");
    s.Always([=](float t) {
        // Written only now because it needs `lets`. Full size comes after 2.6 seconds, and from
        // 1.5 to 5.5 the drop grows half as long again. Trembling makes it narrower as it gets
        // longer, by 3 percent at most, and stops the moment it falls.
        const float size = Eased((t - gathers) / 2.6f), trembles = t < lets ? 0.03f * std::sin(t * 9) * size : 0;
        vanilla->SetLocalScale(Vec3(size * (1 - trembles),
                                    size * (1 + 0.5f * Eased((t - gathers - 1.5f) / 4) + trembles),
                                    size * (1 - trembles)));
    });
    s.Wait(0.3f);
}

void EverythingAtOnce(Screenplay& s, hall::Hall& place, Role& mira, const Role& vyrny, Vec3 face) {
    place.Free(s);
    // She has hung there since the film began, and the end of that time is known only now that the
    // scenes before are written.
    mira.Acts->Hang(0, s.Now);
    const Vec3 heap(face.x - 0.40f, Hides.y, face.z + 0.20f);
    s.Sound("destruction/metal-1", 0.7f), s.Sound("film/morning", 0.8f);
    // The same `from` as in Write, so she runs on out of the frozen pose. She needs 0.46 seconds
    // to `heap`, and the lines after the pause of 0.4 begin just before she arrives, so the run
    // passes into the fall without a stop.
    mira.Plays(Stride(BothFeetUp, 1.1f), 0).Moves(heap, 90, 0.46f);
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
    // This hand keeps to a fixed spot by `face`, since he lies still; the left one follows the
    // child's body.
    mira.Holds(
        Right,
        [face](float) {  // on his back
        return Grip{face + Vec3(-0.12f, -0.013f, -0.42f), {1, -0.15f, 0}, {0, -1, 0}, 0.15f};
        },
        0.3f);
    s.Wait(0.2f);
    s.Sound("destruction/wall-1", 0.8f), s.Sound("destruction/debris-1", 0.6f), s.Shakes("explosion");
    s.Wait(1.3f);
}

void WhateverSheCanHold(Screenplay& s, Vec3 face) {
    s.Cut("the cape", Frame(Fixed(Stops + Vec3(-0.1f, 0.85f, -0.5f)), 2.2f)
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
}

void HowLong(Screenplay& s, Role& vyrn, Role& mira, Vec3 face) {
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
    vyrn.Looks(mira, 0.5f, 0);  // from the ground: his eyes do the rest
    vyrn.Says("vyrny-scared/how-long", "How long?");
    s.Wait(0.3f);
}

/// The watch stood still with her. He holds the child at last.
Ref<SceneObject> ItStoodStill(Screenplay& s, Role& vyrn, Role& mira, Role& vyrny, Role& olm, Thing& cone) {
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
    // Everybody changes place behind a close picture of the watch, which is what hides the jumps.
    // All three are turned to the door already, ready for whoever appears there in the next scene.
    vyrn.Moves(his, ToTheDoor, 0.001f).Takes(Huddled(), 0.001f),
        mira.Moves(hers, ToTheDoor, 0.001f).Leans(6, 0.001f).Shuts(0, 0.001f), vyrny.Moves(small, ToTheDoor, 0.001f);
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
    // He is set down in the doorway while the watch is on view, stooping and turned to 62.
    // OneMinute has him stand up on the same spot and turn to 24.
    olm.Moves(At(-2.72f, 0, -7.9f), 62, 0.001f)
        .Lowers(Left, 0.01f)
        .Lowers(Right, 0.01f)
        .Looks(mira)
        .Takes(Stooping(), 0.01f)
        .Feels(Dry, 0.1f)
        .Tenses(0, 0.1f);
    s.Wait(2);
    return stopped;
}

/// His sleeve, from one ear to the other.
Hold AcrossHisMouth(const Role& olm, float wipes) {
    return [body = olm.Acts.get(), wipes](float t) {
        const Quat turn = body->BodyAt(t).Rotation;
        const Ref<SceneObject> head = body->Bone(HumanBone::Head);
        const Vec3 mouth = head->Position() + head->Rotation() * Vec3(0, 0.005f, 0.13f);
        // The hand sets out at `wipes`, gets there about when the wipe starts at 0.45 seconds, and
        // crosses until 1.15. With the 0.10 taken off below, it goes from 0.20 on one side of the
        // mouth to -0.32 on the other.
        const float across = Mix(-0.30f, 0.22f, Eased((t - wipes - 0.45f) / 0.7f));
        return Grip{mouth + turn * Vec3(-across - 0.10f, 0.01f, 0.03f), turn * Vec3(-1, 0.15f, 0.1f),
                    turn * Vec3(0, 0.2f, -1), 0.5f};
    };
}

/// In the doorway stands somebody with a white beard.
const Thing& AnOldMan(Screenplay& s, Role& vyrn, Role& mira, Role& vyrny, Role& olm) {
    // Write lets his two cones vanish at this same moment, so beard and clipboard take their place
    // exactly at the cut.
    const float comes = s.Now;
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
    // The camera takes the same angle the three were turned to, so they face it as they look to
    // the door.
    s.Cut("three faces", Frame(Fixed(At(2.75f, 0.62f, 0.3f)), 1.35f)
                             .Lens(60)
                             .From(ToTheDoor)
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
    olm.Holds(Right, AcrossHisMouth(olm, wipes), 0.5f);
    s.Wait(1.3f);
    s.Always([=](float t) {
        // Both objects exist from the first moment on and must stay switched off until `comes`.
        // The beard shrinks from 0.62 to 1.02 seconds after `wipes`, just while the sleeve is in
        // the middle of its way; 0.001 keeps its scale above zero.
        beard->SetActive(t >= comes), papers->SetActive(t >= comes);
        beard->SetLocalScale(Vec3(1, 1, 1) * std::max(0.001f, 1 - Eased((t - wipes - 0.62f) / 0.4f)));
    });
    return board;
}

void OneMinute(Screenplay& s, Role& olm, const Role& mira, const Thing& board) {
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
}

void SheLaughs(Screenplay& s, Role& vyrn, Role& mira, Role& vyrny) {
    s.Cut("we have never heard that", Close(mira)
                                          .From(ToTheDoor - 12)
                                          .Frame(0.5f, 0.56f)
                                          .Pushes(0.05f)
                                          .Lit(165, 22, Day, 2.6f)
                                          .Lit(20, 30, Sun, 2.4f));
    s.Wait(0.5f);
    mira.Feels(Bright, 0.5f);
    s.Wait(0.7f);
    // The smile has taken 0.5 of the 0.7 seconds before this. The laugh needs only 0.25, so it
    // bursts out of a finished smile.
    mira.Feels(Laughs, 0.25f).Leans(-14, 0.4f).Shuts(60, 0.2f).Laughs();
    s.Wait(1.4f);
    s.Cut("three people", Frame(Fixed(At(2.72f, 0.64f, 0.3f)), 1.25f)
                              .Lens(70)
                              .From(ToTheDoor - 2)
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
}

void HangHisCape(Screenplay& s, const Role& vyrn, const Cape& is) {
    // This goes back over time already written: the tracks have to start at 0 and at `Stiffens`,
    // so s.Now is set there and put back to `ends` afterwards. Without that last step, Morning
    // would be written into the middle of the film.
    const float ends = s.Now;
    s.Now = 0, s.During<game::CapeControlTrack>(is.Stiffens, {.Main = 0.5f, .Turbulence = 0.2f});
    s.Now = is.Stiffens, s.During<game::CapeControlTrack>(ends - is.Stiffens, {.Main = 0, .HideCape = true});
    s.Now = ends;
    const Ref<SceneObject> cape = cast::StiffCape(s);
    s.Always([=, body = vyrn.Acts.get()](float t) {
        cape->SetActive(t >= is.Stiffens);
        Pose at = body->BodyAt(std::min(t, is.Hangs)) * Pose{{0, 1.56f, -0.1f}};
        // The fall as a share from 0 to 1, which lowers and flattens the cape together; it relies
        // on Fallen stopping at the height it is given. From 1.56 metres there are 1.50 to go,
        // down to 0.06 above the floor. Halfway down the cape still has 1 - 0.94 * 0.25 = 0.765 of
        // its height, at the end 0.06.
        const float high = at.Position.y - At(0, 0, 0).y,
                    falls = t > is.Drops ? Fallen(t - is.Drops, high - 0.06f, 0) / (high - 0.06f) : 0;
        at.Position.y -= (high - 0.06f) * falls;
        cape->SetPose(at);
        cape->SetLocalScale(Vec3(1 + 0.25f * falls, 1 - 0.94f * falls * falls, 1 + 0.5f * falls));
        // He may have no live cape at that moment, so it is asked for each time. It gives way for
        // the same span that the second track covers.
        if (const auto live = body->Is().Cape) live->Object()->SetActive(t < is.Stiffens || t >= ends);
    });
}

void Write(Screenplay& s) {
    // `place` ends with Write, but the functions set up here are asked for later. So the scenes
    // catch single values from it, such as Fist(), Aside() and Frost(), and never `place` itself.
    hall::Hall place(s);
    const Ref<SceneObject> prints = PutFootprints(s, Hides);
    Role& vyrn = s.CastHero(Threshold, 17);
    Role& mira = cast::Mira(s, InStride, 90);
    Role& olm = cast::Olm(s, At(-2.4f, 0, -40), 0);
    Role& vyrny = cast::Vyrny(s, Hides, 188);
    Thing& helmet = s.Brings(cast::Helmet(s), [=](float t) {  // it trembles, now and then
        // The slow sine lets the quick one through for half of its 3.3 seconds: the helmet
        // trembles for about 1.65 seconds and rests as long, by 2 millimetres and 0.8 degrees at
        // most.
        const float trembles = std::sin(t * 31) * std::max(0.f, std::sin(t * 1.9f));
        return Pose{Hides + Vec3(0, 0.155f + 0.002f * trembles, -0.02f),
                    engine::FromEuler(7 + 0.8f * trembles, 188, 0)};
    });
    // Two cones are on his right and one on his left, but his right hand grips `second`. So `cone`
    // can go to Vyrn without pulling that hand along.
    Thing& cone = s.Brings(cast::Cone(s), Carried(olm, {0.222f, 1.165f, 0.425f}, {0, 0, 5}));
    Thing& second = s.Brings(cast::Cone(s), Carried(olm, {0.278f, 1.15f, 0.40f}, {0, 0, -5}));
    Thing& third = s.Brings(cast::Cone(s), Carried(olm, {-0.20f, 1.18f, 0.42f}));
    olm.Holds(Right, cast::GripOf(second, olm, Right), 0.01f).Holds(Left, cast::GripOf(third, olm, Left), 0.01f);

    mira.Plays(Stride(BothFeetUp, 0), 0).Feels(Running, 0).Looks(Fixed(Hides));
    vyrny.Takes(Hiding(), 0.01f).Feels(Scared, 0);
    vyrn.Looks(Fixed(InStride + Up * 1.3f)).Feels(Careful, 0);
    Heard& stillness = s.Sound("film/stillness", 0.7f, 200, 1.5f, 0.1f);

    NothingMoves(s, vyrn);
    SomebodyBringsThree(s, vyrn, olm, cone);
    Cape cape = HisCapeStops(s, vyrn);
    AsInSlippers(s, vyrn);
    HeTurnsTheFistAside(s, vyrn, place);

    // ---- what a child sees ----
    TheHelmetLifts(s, vyrn, vyrny, helmet);
    const float giant = s.Now;
    AGiantOnTheWall(s, vyrn, cone);
    HeShrinksIt(s, vyrn, vyrny, cone, place);
    // The frost is gone from the first picture of the wall until he lies on the floor. It can be
    // written only here, since `gone` is the end of those scenes.
    s.Always([frost = place.Frost(), giant, gone = s.Now](float t) { frost->SetActive(t < giant || t >= gone); });
    const Vec3 face = HeCoversHisEyes(s, vyrn);
    SomebodyAsksHim(s, vyrn, vyrny, helmet, face);
    TheHelmetIsHisNow(s, vyrn, vyrny, helmet, cone, face);

    // ---- now there is nothing at all to hear ----
    s.Dim(place.Glow(), 1.2f, 0.01f);
    s.Silence(stillness, 3);
    OneDrop(s, vyrny, cone);

    // The prints vanish at the very moment the hall comes free, because the next call begins with
    // that. Moved below it, this line would leave them lying through the fall.
    s.Always([prints, until = s.Now](float t) { prints->SetActive(t < until); });
    EverythingAtOnce(s, place, mira, vyrny, face);
    // The next scene opens with the cut to the cape, so it is seen hanging for a quarter of a
    // second before it falls. This must be set before HangHisCape, which takes a copy.
    cape.Drops = s.Now + 0.25f;
    WhateverSheCanHold(s, face);
    HowLong(s, vyrn, mira, face);
    const Ref<SceneObject> stopped = ItStoodStill(s, vyrn, mira, vyrny, olm, cone);
    for (const Thing* melting : {&second, &third})
        s.Always([cone = melting->Object(), eaten = s.Now](float t) { cone->SetActive(t < eaten); });
    const Thing& board = AnOldMan(s, vyrn, mira, vyrny, olm);
    OneMinute(s, olm, mira, board);
    SheLaughs(s, vyrn, mira, vyrny);
    // Has to come after the last scene without his live cape, because it takes s.Now as the end,
    // and before Morning, which then begins with that cape back.
    HangHisCape(s, vyrn, cape);

    Morning(s, vyrn, mira, vyrny, helmet, stopped);
}

// Nothing calls Write directly: this constant is built when the program starts and hands it over
// under its key.
const StoryFilm Added{films::VyrnyScaredKey, Write, {.Sky = "Stage"}};

}  // namespace
}  // namespace content
