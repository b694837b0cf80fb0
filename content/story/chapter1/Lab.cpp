// He comes back as heroes do, to fight something. He has brought an ice cream.
#include "content/staging/Film.h"
#include "content/story/Films.h"
#include "content/story/cast/Cast.h"
#include "content/story/chapter1/reception/Reception.h"
#include "game/cinematics/tracks/CapeControlTrack.h"

namespace content {

using namespace staging;
using engine::Up, engine::Ref, engine::SceneObject;
using reception::At, reception::Lands, reception::DeskHigh, reception::DeskBack;
using enum FaceShape;
using enum engine::SideControl;

namespace {

constexpr staging::Side Left = staging::Side::Left, Right = staging::Side::Right;
constexpr Color White{0.95f, 0.97f, 1}, Warm{1, 0.90f, 0.78f}, Violet{0.62f, 0.40f, 1}, Red{1, 0.16f, 0.09f};
// Degrees on the compass: 270 looks towards smaller x and 90 towards larger x, so guest and clerk
// face each other across the desk.
constexpr float Desk = 270, Room = 90;  // where they look

const Mien Delighted = Face({{Smile, 74}, {Cheeks, 46}, {BrowsUp, 26}}), Grim = Face({{Anger, 46}}),
           Stuck = Face({{Smile, 46}, {BrowsUp, 40}}), Puzzled = Face({{BrowsUp, 54}, {Sad, 8}, {Jaw, 3}}),
           Dry = Face({{BrowsUp, 10}}), Wary = Face({{BrowsUp, 46}, {Sad, 16}}),
           Sorry = Face({{Sad, 58}, {BrowsUp, 30}}), Alert = Face({{Anger, 34}, {BrowsUp, 6}}),
           Fond = Face({{Smile, 34}, {BrowsUp, 16}});

Vec3 BeforeDesk() { return At(-5.50f, 0, 0.1f); }
Vec3 BehindDesk() { return At(-7.30f, 0, 0.1f); }
Vec3 OnDesk() { return At(-6.54f, DeskHigh, 0.16f); }  // there stands the pen pot
// In the space of his body. Edge turns it by Desk and adds BeforeDesk, so its result fits the cone
// just as long as he stands exactly there, with that heading, and holds the cone at this offset.
// Turned, the rim lies about 0.70 towards the desk, 1.35 up and 0.20 to the side.
constexpr Vec3 Offers{-0.20f, 1.24f, 0.66f};           // his ice cream, to a clerk
/// Of that ice cream: there a drop gathers.
Vec3 Edge() { return BeforeDesk() + engine::FromEuler(0, Desk, 0) * (Offers + Vec3(0, 0.108f, 0.0375f)); }
Vec3 InPot() { return OnDesk() + Up * 0.032f; }

/// It gathers, falls by a hand's breadth, and stops there.
struct Drop {
    // For switching and scaling; where it is belongs to Place.
    Ref<SceneObject> Is;
    Thing& Place;
    // Moments on the film's clock, not durations.
    float Gathers, Stops;  // seconds
};

/// Very carefully.
Hold OnCone(const Thing& cone, const Role& vyrn) {
    // The grip is worked out from the cone at time t, so the hand follows wherever the cone goes,
    // while its direction comes from his body. The cone is held by reference and the body by bare
    // pointer: both must outlive the hold.
    return [&cone, body = vyrn.Acts.get()](float t) {
        const Quat turn = body->BodyAt(t).Rotation;
        return Grip{cone.PoseAt(t).ToWorld({0, cast::ConeGrip, 0}) - turn * Vec3(0.012f, 0, 0),
                    turn * Vec3(0.35f, 0.1f, 1), turn * Vec3(1, 0, -0.3f), 0.62f};
    };
}
Hold OnFloor(const Role& vyrn) {
    // The spot belongs to his body, 7.5 cm above its ground, so the hand has to be lowered before
    // he walks, or it would be dragged along down there.
    return [floor = vyrn.At({0.27f, 0.075f, 0.36f}), body = vyrn.Acts.get()](float t) {
        const Quat turn = body->BodyAt(t).Rotation;
        return Grip{floor(t), turn * Vec3(0, -1, 0.12f), turn * Vec3(-0.4f, 0, -1), 1};
    };
}
Hold OnEdge(const Thing& board, float side) {
    // Side is 1 for the right hand and -1 for the left. The board is carried turned by 180
    // degrees, which mirrors its x: the clerk's right hand belongs at -0.108 there, hence the
    // minus.
    return [&board, side](float t) {
        const Pose at = board.PoseAt(t);
        return Grip{at.ToWorld({-side * 0.108f, -0.04f, -0.01f}), at.Rotation * Vec3(side * 0.5f, 0.75f, 0.1f),
                    at.Rotation * Vec3(side * 0.4f, 0, 1), 0.35f};
    };
}

// Used for two cuts, so that the film returns to the same picture. The height of 1.12 suits a
// kneeling man; after he has stood up, another frame is needed. From 276 is six degrees off his
// heading, almost straight into his face.
Shot HeKneels(const Role& vyrn) {
    return Frame(vyrn.At({-0.16f, 1.12f, 0.36f}), 0.68f)
        .Lens(75)
        .From(276)
        .Above(0.08f)
        .Frame(0.5f, 0.5f)
        .Stop(4)
        .Lit(335, 30, Warm, 5.5f)
        .Lit(105, 30, Violet, 2);
}

Shot OnTheClerk(const Role& olm) {
    return Frame(olm.Acts->Eyes(), 0.62f)
        .Lens(85)
        .From(98)
        .Above(-0.16f)
        .Frame(0.5f, 0.58f)
        .Stop(4)
        .Lit(30, 30, Warm, 4)
        .Lit(230, 30, White, 2.4f);
}

// The middle rises with the height of the picture: 0.15 above the rim for 1.06, 0.20 for 1.46. It
// is fixed in the room and does not follow the two when they lean or walk.
Shot AcrossTheDesk(float tall = 1.06f) {
    return Frame(Fixed(Edge() + Vec3(-0.20f, 0.14f * tall, 0)), tall)
        .Lens(60)
        .From(188)
        .Above(-0.20f)
        .Frame(0.5f, 0.5f)
        .Stop(8)
        .Lit(232, 20, Warm, 2.8f)
        .Lit(105, 25, White, 2);
}

/// He kneels, one arm stretched up. One expects a sword.
void AsOnEveryPoster(Screenplay& s, reception::Reception& place, const Role& vyrn, const Thing& cone) {
    // The blend from body to arm runs from 3.0 to 4.7 seconds after the cut; the waits below add
    // up to 5.1, so it rests 0.4 before the next shot. Until it starts, the argument of Eased is
    // negative and has to count as nought.
    const float up = s.Now + 3.0f;  // then one looks along his arm
    const Point his = vyrn.At({0, 0.56f, 0.1f}), arm = cone.Place({0, 0.10f, 0});
    s.Cut("every poster", Frame([=](float t) { return Mix(his(t), arm(t), Eased((t - up) / 1.7f)); }, 2.25f)
                              .Lens(40)
                              .From(236)
                              .Above(-0.22f)
                              .Circles(46)
                              .Frame(0.5f, 0.46f)
                              .Pushes(0.62f)
                              .Stop(5.6f)
                              .Lit(300, 25, Warm, 0.8f));
    s.Wait(0.9f);
    // Sound, shake and flash share one moment, 0.9 after the cut. The lamps follow 0.8 later; none
    // of these may be parted by a wait of its own.
    s.Sound("hero/land-hero"), s.Shakes("landing"), place.Flash();
    s.Wait(0.35f);
    s.Sound("film/poster");
    s.Wait(0.45f);
    place.SwitchOn(), s.Sound("film/tubes", 0.7f);
    s.Wait(3.4f);
}

void InTheMiddleOfASentence(Screenplay& s, Role& vyrn, Thing& cone) {
    s.Cut("only vanilla", HeKneels(vyrn));
    vyrn.Looks(vyrn.At({0, 1.78f, 1.9f})).Feels(Delighted, 0.3f).Leans(-30, 0.7f);
    cone.Go(s.Now, 0.8f, Carried(vyrn, {-0.33f, 0.98f, 0.40f}));
    s.Wait(0.3f);
    vyrn.Says("lab/vanilla", "They only had vanilla, so…");
    s.Wait(0.25f);
    vyrn.Feels(Stuck, 0.5f);
    s.Wait(0.9f);
}

void YoureNotMira(Screenplay& s, Role& vyrn, const Role& olm, Thing& board) {
    s.Cut("a desk", Frame(Fixed(At(-6.7f, 1.2f, 0.1f)), 1.95f)
                        .Lens(35)
                        .From(82)
                        .Above(0.05f)
                        .Frame(0.5f, 0.46f)
                        .Pushes(0.04f)
                        .Stop(2.8f)
                        .Lit(50, 35, Warm, 3.5f));
    s.Wait(1.5f);
    // Down by 18 cm from the 1.70 at which Write lets him carry it. The hands need no step of
    // their own, since their holds read the board's pose.
    board.Go(s.Now, 0.5f, Carried(olm, {0, 1.52f, 0.30f}, {-14, 180, 0}));
    s.Wait(0.8f);
    s.Cut("you're not Mira", HeKneels(vyrn));
    vyrn.Looks(olm);
    s.Wait(0.35f);
    vyrn.Feels(Puzzled, 0.4f);
    vyrn.Says("lab/not-mira", "You're not Mira.");
    s.Wait(0.15f);
}

void Name(Screenplay& s, Role& vyrn, Role& olm, Thing& cone, const Thing& board) {
    s.Cut("name", OnTheClerk(olm));
    s.Wait(0.35f);
    olm.Says("lab/name", "Name?");
    vyrn.Stands(0.9f).Lowers(Right, 0.7f).Leans(0, 0.6f);
    // This is relative to his body, so the cone rises with him and then comes along on his way to
    // the desk without further moves.
    cone.Go(s.Now, 0.9f, Carried(vyrn, {-0.20f, 1.20f, 0.42f}));
    s.Wait(0.25f);
    const Shot guest = Frame(vyrn.At({-0.08f, 1.58f, 0}), 0.94f)
                           .Lens(75)
                           .From(282)
                           .Frame(0.5f, 0.54f)
                           .Stop(4)
                           .Lit(335, 30, Warm, 5.5f)
                           .Lit(105, 30, Violet, 2);
    // Place and heading must be these two, for Edge counts on both when the drop is placed.
    vyrn.Goes(BeforeDesk(), Desk, 1.2f);
    s.Cut("Vyrn", Shot(guest));
    s.Wait(0.7f);
    vyrn.Says("lab/vyrn", "Vyrn.");
    s.Wait(0.1f);
    s.Cut("died a year ago", OnTheClerk(olm).Pushes(0.06f));
    olm.Looks(board.Place({0, 0.05f, 0})).Feels(Dry, 0.3f);
    s.Wait(0.8f);
    olm.Says("lab/died", "Died a year ago.");
    s.Wait(0.3f);
    olm.Looks(vyrn);
    // The cone arrives after 0.3 and the wait below lasts 0.5, so it is at rest before the drop
    // gathers at its rim.
    cone.Go(s.Now, 0.3f, Carried(vyrn, Offers));
    s.Wait(0.5f);
}

Drop NotOneHasRun(Screenplay& s, Role& vyrn, Thing& cone) {
    const Vec3 rim = Edge();
    vyrn.Looks(cone.Place({0, 0.1f, 0}));
    const Ref<SceneObject> vanilla = cast::Drop(s);
    // Moments, each built on the one before: it gathers 0.4 from now, lets go at 1.9 and stops at
    // 2.05, having fallen 0.112 at most.
    const float gathers = s.Now + 0.4f, lets = gathers + 1.5f, stops = lets + 0.15f, high = 0.112f;
    // The inner bound keeps it at the rim before it lets go, the outer one holds it in the air
    // ever after.
    const auto fallen = [=](float t) { return std::min(high, Fallen(std::max(t - lets, 0.f), 2)); };
    Thing& drop = s.Brings(vanilla, [=](float t) { return Pose{rim - Up * fallen(t)}; });
    // The camera starts down 0.05 before the drop does and takes 0.35 for its 7 cm. It ends 8.2 cm
    // below the rim, so the drop at 11.2 cm comes to hang a little under the middle.
    s.Cut("not one has run",
          Frame([=](float t) { return rim - Up * (0.012f + 0.07f * Eased((t - lets + 0.05f) / 0.35f)); }, 0.15f)
              .Lens(100)
              .From(184)
              .Above(-0.055f)
              .Frame(0.60f, 0.50f)
              .Stop(8)
              .Shaky(0.08f)
              .Lit(120, 30, White, 1.5f)
              .Lit(320, 25, Warm, 1.6f));
    // Counted back from the stop rather than written as a number, so the sound stays 0.06 ahead of
    // it if the times above change.
    s.Wait(stops - s.Now - 0.06f);
    s.Sound("film/hiccup");
    s.Wait(0.95f);
    // The drop's pose was built from a copy of the rim, not from the cone, and so is not pulled
    // along.
    cone.Go(s.Now, 0.7f, Carried(vyrn, Offers + Vec3(0, 0.03f, -0.17f)));  // and the drop stays
    s.Wait(1.35f);
    return {vanilla, drop, gathers, stops};
}

void NeitherSaysAnything(Screenplay& s, Role& vyrn, Role& olm, Thing& board, const Thing& drop) {
    olm.Looks(drop.Place(), 1, 0.1f), vyrn.Looks(drop.Place(), 1, 0.1f).Feels(Puzzled, 0.3f);
    olm.Feels(Wary, 0.3f);
    vyrn.Leans(16, 0.9f), olm.Leans(20, 0.9f);
    s.Cut("neither says anything", AcrossTheDesk().Pushes(0.05f).Lit(250, 10, Warm, 2.2f));
    board.Go(s.Now, 0.4f, Carried(olm, {0.02f, 1.30f, 0.30f}, {-40, 180, 0}));
    s.Wait(1.3f);
    // He turns first and the clerk 0.35 later; after another 0.45 both look back at the drop in
    // the same moment.
    vyrn.Looks(olm, 0.4f, 0);
    s.Wait(0.35f);
    olm.Looks(vyrn, 0.4f, 0);
    s.Wait(0.45f);
    vyrn.Looks(drop.Place(), 1, 0.1f), olm.Looks(drop.Place(), 1, 0.1f);
    s.Wait(0.7f);
}

void Alarm(Screenplay& s, reception::Reception& place, Role& vyrn, Role& olm, Thing& board) {
    place.Alarm();
    s.Sound("film/alarm", 0.6f, 30, 0.02f, 1.5f);
    s.Cut("alarm",
          Frame(Fixed(At(-6.2f, 1.35f, 0.1f)), 2.9f).Lens(26).From(150).Above(0.3f).Frame(0.27f, 0.42f).Stop(8));
    vyrn.Looks(Fixed(At(0, 3.2f, 17.4f))).Feels(Alert, 0.3f),
        olm.Looks(Fixed(At(0, 4, 17.4f))).Feels(Sorry, 0.3f).Tenses(0.7f, 0.2f).Leans(0, 0.4f), vyrn.Leans(0, 0.4f);
    s.Sound("foe/turret-unfolds", 0.7f);
    s.Wait(0.7f);
    s.Sound("foe/machine-aims", 0.6f);
    // Set for the next line alone. It has to be cleared right after, or his own words further down
    // would be spoken by radio too.
    olm.ByRadio = true;
    olm.Says("lab/from-above", "What comes from above | stays here.", {[&] { s.Sound("foe/mech-step-1", 0.5f); }});
    olm.ByRadio = false;
    s.Wait(0.15f);
    s.Cut("is that you", AcrossTheDesk(1.46f));  // they stand upright
    vyrn.Looks(olm).Feels(Puzzled, 0.3f);
    s.Wait(0.3f);
    vyrn.Says("lab/is-that-you", "Is that you?");
    olm.Looks(vyrn);
    s.Wait(0.2f);
    // The step for the bar in the text captures by reference and reads the clock when it is
    // called, so board and clerk start with the second half of the line, not with the first.
    olm.Says("lab/recording", "A recording. | I'm so sorry.", {[&] {
                 board.Go(s.Now, 0.6f, Carried(olm, {0, 1.56f, 0.30f}, {-14, 180, 0}));
                 olm.Leans(0, 0.6f).Goes(BehindDesk() + Vec3(-1.15f, 0, 0), Room, 0.7f);
             }});
    s.Wait(0.5f);
    vyrn.Leans(0, 0.5f);
}

/// He says it to the ice cream.
void OneMinute(Screenplay& s, Role& vyrn, Role& olm, Thing& cone) {
    s.Cut("one minute", Frame(Fixed(OnDesk() + Vec3(0.40f, 0.36f, -0.05f)), 1.12f)
                            .Lens(60)
                            .From(308)
                            .Above(0.03f)
                            .Frame(0.5f, 0.5f)
                            .Stop(5.6f)
                            .Lit(285, 25, Warm, 2.2f)
                            .Lit(110, 25, Red, 2.2f));
    vyrn.Looks(cone.Place({0, 0.1f, 0})).Leans(38, 0.8f).Feels(Fond, 0.5f);
    // He was still walking back in the last shot; the jump hides behind the cut.
    olm.Moves(At(-8, 0, -12), 0, 0.001f);
    vyrn.Goes(At(-5.82f, 0, 0.3f), Desk - 6, 1);
    // From here the cone lies in the room and is no longer carried. It takes one second, as does
    // the wait, so the clasp is heard when it arrives.
    cone.Go(s.Now, 1, Lies(InPot(), {0, Desk, 0}), 0.05f);
    s.Wait(1.0f);
    s.Sound("film/clasp", 0.7f);
    s.Wait(0.25f);
    vyrn.Says("lab/one-minute", "One minute.");
    // The left hand has followed the cone since the beginning. It must let go before the next
    // scene, in which the cone is dragged off the desk.
    vyrn.Lowers(Left, 0.6f).Leans(0, 0.7f).Looks(Fixed(At(0, 3, 17))).Feels(Alert, 0.5f);
    s.Wait(0.35f);
    vyrn.Goes(At(-2, 0, 6), 20, 1.5f);
    s.Wait(0.45f);
}

/// It likes vanilla, too. Returns when the drop has reached the desk.
float ASmallWhiteHand(Screenplay& s, Role& vyrn, Thing& cone, Thing& pot, Thing& drop) {
    vyrn.Moves(At(0, 0, 8), 0, 0.001f);
    const cast::SmallHand small = cast::Reaches(s);
    const Vec3 rises = At(DeskBack - 0.03f, 0, 0.06f), over = OnDesk() + Vec3(-0.045f, 0.088f, -0.046f);
    Thing& reaches = s.Brings(small.Arm, Lies(rises + Up * 0.70f, {0, 90, 0}));
    // Degrees for the fingers: they start at 10, curl to 70 while the hand comes down, and close
    // to 88 around the pot.
    Moves<float> bend(10.f);
    s.Cut("a small white hand", Frame(Fixed(At(-6.40f, DeskHigh + 0.115f, 0.02f)), 0.37f)
                                    .Lens(70)
                                    .From(96)
                                    .Above(-0.02f)
                                    .Frame(0.5f, 0.5f)
                                    .Stop(11)
                                    .Shaky(0.1f)
                                    .Lit(88, 6, White, 3)
                                    .Lit(160, 12, White, 2.6f)
                                    .Lit(330, 25, Red, 1.6f));
    s.Wait(1.0f);
    reaches.Go(s.Now, 0.5f, Lies(rises + Up * (DeskHigh + 0.06f), {0, 90, 0}));
    s.Wait(0.75f);
    bend.Add(s.Now, 0.25f, 70);
    reaches.Go(s.Now, 0.3f, Lies(rises + Vec3(0.07f, DeskHigh + 0.040f, -0.09f), {62, 90, 0}));
    s.Wait(0.28f);
    s.Sound("film/small-step-1", 0.5f);
    s.Wait(0.3f);
    reaches.Go(s.Now, 0.4f, Lies(over, {72, 90, 0}), 0.04f);
    s.Wait(0.4f);
    bend.Add(s.Now, 0.15f, 88), s.Sound("film/small-step-2", 0.5f);
    s.Wait(0.3f);
    // Pot, cone and hand get the same offsets at the same times, which keeps the grip between them
    // although none is tied to another. First 13 cm back and slightly up, then 42 cm down; the
    // second move starts 0.03 before the first would end, so there is no halt at the edge. No wait
    // may come between the three calls.
    const auto away = [&](Thing& thing, Vec3 from, Vec3 turned) {
        thing.Go(s.Now, 0.35f, Lies(from + Vec3(-0.13f, 0.012f, 0), turned));
        thing.Go(s.Now + 0.32f, 0.4f, Lies(from + Vec3(-0.34f, -0.42f, 0), turned));
    };
    away(pot, OnDesk(), {0, Room, 0}), away(cone, InPot(), {0, Desk, 0}), away(reaches, over, {72, 90, 0});
    s.Sound("film/slides", 0.3f, 0.4f, 0.05f, 0.1f);
    // This takes its own copy of bend, so it has to come after the last Add; a bend added later
    // would not be seen.
    s.Always([=](float t) { small.Fingers->SetLocalRotation(engine::FromEuler(bend(t), 0, 0)); });
    s.Wait(1.5f);
    drop.Fall(s.Now, At(0, DeskHigh, 0).y + 0.006f);  // it hangs from its upper end
    s.Wait(0.15f);
    s.Sound("film/tock");
    // The moment of the landing, 0.15 after the fall began; SizeDrop flattens the drop from here
    // on.
    const float lies = s.Now;
    s.Wait(0.7f);
    return lies;
}

/// As large as one needs it: from afar nobody would see it.
void SizeDrop(Screenplay& s, const Drop& drop, float wide, float lies) {
    // Worked out from t alone, with nothing carried over from frame to frame, so it can be set up
    // last and still hold for the earlier scenes.
    s.Always([=](float t) {
        // The size leaps from 1.8 to 2.6 at wide, which is the moment of a cut, so nobody sees it
        // leap. It is full grown 1.2 after it begins to gather, 0.3 before it lets go.
        const float size = (t < wide ? 1.8f : 2.6f) * Eased((t - drop.Gathers) / 1.2f),  // or nobody sees it from there
            hangs = t > drop.Stops ? 0.05f * std::sin(t * 11) : 0, flat = Eased((t - lies) / 0.06f);
        drop.Is->SetActive(t > drop.Gathers);
        // What it loses in height it gains in width. Lying flat, each width is 2.2 times and the
        // height a fifth of what it was: 2.2 times 2.2 times 0.2 is about 0.97, nearly the same
        // volume. The wobble trades the two in the same way.
        drop.Is->SetLocalScale(Vec3(size * (1 + hangs) * (1 + 1.2f * flat), size * (1.25f - hangs) * (1 - 0.8f * flat),
                                    size * (1 + hangs) * (1 + 1.2f * flat)));
    });
}

void Write(Screenplay& s) {
    reception::Reception place(s);
    Role& vyrn = s.CastHero(At(Lands.x, Lands.y, Lands.z), Desk);
    Role& olm = cast::Olm(s, BehindDesk(), Room);
    Thing& cone = s.Brings(cast::Cone(s), Carried(vyrn, {-0.38f, 1.34f, 0.20f}));
    Thing& board = s.Brings(cast::Clipboard(s), Carried(olm, {0, 1.70f, 0.30f}, {-8, 180, 0}));
    // The holds keep a reference to the board, so it has to be brought first; the same goes for
    // the cone below.
    olm.Holds(Right, OnEdge(board, 1), 0.01f).Holds(Left, OnEdge(board, -1), 0.01f);
    Thing& pot = s.Brings(cast::PenPot(s), Lies(OnDesk(), {0, Room, 0}));

    vyrn.Takes(Kneeling(), 0.01f).Holds(Right, OnFloor(vyrn), 0.01f).Holds(Left, OnCone(cone, vyrn), 0.01f);
    vyrn.Looks(vyrn.At({0.1f, 0, 0.62f}), 1, 0).Feels(Grim, 0);
    olm.Looks(vyrn).Feels(Wary, 0);
    s.During<game::CapeControlTrack>(60, {.Main = 0.6f, .Turbulence = 0.3f});

    AsOnEveryPoster(s, place, vyrn, cone);
    InTheMiddleOfASentence(s, vyrn, cone);
    YoureNotMira(s, vyrn, olm, board);
    Name(s, vyrn, olm, cone, board);
    const Drop drop = NotOneHasRun(s, vyrn, cone);
    // Taken between the two scenes, because the next one cuts to the wide shot before it waits.
    const float wide = s.Now;
    NeitherSaysAnything(s, vyrn, olm, board, drop.Place);

    s.Again();
    Alarm(s, place, vyrn, olm, board);
    OneMinute(s, vyrn, olm, cone);
    const float lies = ASmallWhiteHand(s, vyrn, cone, pot, drop.Place);
    // Last, since it needs times from three scenes: when the drop gathered and stopped, when the
    // wide shot began, and when it reached the desk.
    SizeDrop(s, drop, wide, lies);
}

/// Behind the black the game puts him before the first door, in the light of the rooms.
const StoryFilm Added{
    films::LabKey,
    Write,
    {.Sky = "Indoors", .Leaves = game::SequenceEndAnimation::Idle, .KeepsHour = false, .EndsBlack = true}};

}  // namespace
}  // namespace content
