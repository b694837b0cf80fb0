// He comes to pay for an ice cream, and reads how long a year is.
#include "content/hero/clips/HeroClips.h"
#include "content/staging/Film.h"
#include "content/story/Films.h"
#include "content/story/cast/Stand.h"
#include "content/story/chapter2/Vanilla.h"

namespace content {
namespace {

using namespace staging;
using namespace cast::stand;
using engine::Up;
using enum FaceShape;
constexpr staging::Side Right = staging::Side::Right;
constexpr Color Sun{1, 0.80f, 0.54f}, Sky{0.62f, 0.74f, 1};
constexpr float East = 90, West = 270;

const Mien Sheepish = Face({{Smile, 26}, {BrowsUp, 30}}), Dry = Face({{BrowsUp, 8}}),
           Stern = Face({{Anger, 26}, {Sad, 10}}), Moved = Face({{Sad, 48}, {BrowsUp, 34}}),
           Puzzled = Face({{BrowsUp, 50}, {Jaw, 4}}), Proud = Face({{BrowsUp, 20}, {Anger, 20}}),
           Amused = Face({{Smile, 34}, {Cheeks, 20}, {BrowsUp, 14}});

/// A finger on the stroke of today.
Hold OnLast(const Role& who) {
    // The time isn't used: the grip is fixed to the wall, so the finger stays on the stroke
    // however he stands.
    return [body = who.Acts.get()](float) {
        return Grip{Stroke(0) + Vec3(-0.085f, -0.005f, -0.01f), {1, 0.25f, 0}, {0, -0.2f, -1}, 0.75f, true};
    };
}

constexpr Vec3 Leaves(-1242.4f, Floor, 1.4f);
// Measured from the stroke that he touches. ForHim and HowShort add their own offsets to this
// place, so moving it moves him in three scenes.
Vec3 AtWall() { return {WallFace - 0.62f, Lawn, Stroke(0).z + 0.22f}; }
Point Lids() { return Fixed(Cart + Up * 1.05f); }  // of her ice creams: she wipes them

// The usual close shot of her, returned by value: callers change the angle, the frame or the push
// on their own copy.
Shot OnHer(const Role& bruna) {
    return Frame(bruna.Acts->Eyes(), 0.66f)
        .Lens(75)
        .From(246)
        .Above(0.06f)
        .Frame(0.46f, 0.58f)
        .Stop(4)
        .Lit(200, 25, Sky, 0.7f);
}
// Counterpart of OnHer, with the same lens and distance. The face sits at 0.54 across instead of
// 0.46, so the two lean to opposite sides when the film cuts between them.
Shot OnHim(const Role& vyrn) {
    return Frame(vyrn.Acts->Eyes(), 0.66f)
        .Lens(75)
        .From(72)
        .Above(-0.06f)
        .Frame(0.54f, 0.58f)
        .Stop(4)
        .Lit(30, 25, Sky, 1.5f);
}

/// She doesn't look up.
void HeComesBack(Screenplay& s, Role& vyrn, const Role& bruna) {
    s.Cut("a cart, a bench, a wall", Frame(Fixed(Cart + Vec3(0.5f, 1.15f, 1.0f)), 4.2f)
                                         .Lens(26)
                                         .From(204)
                                         .Above(0.3f)
                                         .Frame(0.64f, 0.46f)
                                         .Stop(8)
                                         .Pushes(0.04f));
    s.Wait(1.9f);
    // He was cast 40 above this place, and this move brings him down. It takes 0.75, but the
    // script waits only 0.62, so the landing clip, its sound and its effect begin shortly before
    // he has arrived.
    vyrn.Plays(hero::FallFreely(), 0).Moves(Guest, East, 0.75f);
    s.Wait(0.62f);
    vyrn.Plays(hero::LandSoftly(), 0.05f);
    s.Sound("hero/land-soft", 0.8f), s.Shows("landing", Guest, 0.45f, 3);
    s.Wait(0.9f);
    vyrn.Recovers(0.4f).Looks(bruna).Feels(Sheepish);
    s.Wait(0.5f);
}

void YouNeverPaid(Screenplay& s, Role& vyrn, Role& bruna) {
    // Ends the wiping that Write set going, right at the cut. Without it her hand would go on over
    // the lids.
    bruna.Lowers(Right, 0.01f);
    s.Cut("you never paid", OnHer(bruna));
    s.Wait(0.5f);
    bruna.Says("beach/paid", "You never paid.");
    s.Wait(0.2f);
    s.Cut("I was dead", OnHim(vyrn).From(108).Frame(0.46f, 0.58f));
    s.Wait(0.5f);
    vyrn.Says("beach/dead", "I was dead.");
    s.Wait(0.35f);
    s.Cut("she never believed it", OnHer(bruna).Pushes(0.05f));
    // One bar in the text and one callback in the list: the glance belongs to the pause between
    // the sentences.
    bruna.Says("beach/believed", "I never believed it. | I couldn't afford to.",
               {[&] { bruna.Glances(vyrn.Acts->Eyes()); }});
    s.Wait(0.4f);
}

/// With her chalk, over her shoulder.
void SheShowsHim(Screenplay& s, Role& vyrn, Role& bruna, const engine::Ref<engine::SceneObject>& chalk) {
    s.Cut("over her shoulder",
          Frame(bruna.At({0.1f, 1.20f, 0}), 1.05f).Lens(50).From(264).Frame(0.5f, 0.5f).Stop(5.6f));
    // First of two holds, and they need this order: the hand goes to her ear, where the chalk
    // appears, and then points with it. This grip is given in the head's space, so it follows the
    // head.
    bruna.Holds(
        Right,
        [ear = bruna.Acts->Bone(HumanBone::Head)](float) {
        return Grip{ear->ToWorld({0.115f, 0.07f, 0.02f}), {0.1f, 1, 0.2f}, {1, 0, 0}, 0.6f};
        },
        0.4f);
    s.Wait(0.45f);
    // The hand needs 0.4 and the script has waited 0.45, so the chalk appears when the fingers are
    // already there. The callback runs for the whole film and hides it at all times before this
    // one.
    const float takes = s.Now;
    s.Always([=](float t) { chalk->SetActive(t >= takes); });
    // Given in the space of her body at time t, position and directions alike, so the arm keeps
    // its pose if she is moved or turned. The plain pointer needs the actor to live as long as the
    // script.
    bruna.Holds(
        Right,
        [body = bruna.Acts.get()](float t) {
        const Pose at = body->BodyAt(t);
        return Grip{at.ToWorld({0.36f, 1.30f, -0.16f}), at.Rotation * Vec3(0.25f, 0.35f, -1),
                    at.Rotation * Vec3(-1, 0, 0), 0.7f, true};
        },
        0.55f);
    s.Wait(0.6f);
    vyrn.Looks(Fixed(Stroke(40)));
    s.Wait(0.5f);
}

void HowLongAYearIs(Screenplay& s, Role& bruna) {
    // Feeds both the sound of the strokes and the camera's path. Give either a length of its own
    // and they drift apart.
    constexpr float Along = 5.6f;  // seconds for a year
    // Steps her aside by 0.6 and drops the pointing arm at the cut.
    bruna.Lowers(Right, 0.01f).Moves(Hers + Vec3(0, 0, -0.6f), West, 0.001f);
    // The camera counts from here, so it has to be taken at the same Now as the cut.
    const float goes = s.Now;
    const float first = Stroke(4).z, last = Stroke(Days - 1).z;
    s.Sound(Make(AYearOfStrokes(Along)), 1);
    // The aim slides along the wall from stroke 4 to 0.2 past the last one. PassesAYear shapes the
    // pace: 2.8 seconds in, it is given 0.5.
    s.Cut("that is how long a year is",
          Frame([=](float t) { return Vec3(WallFace, 1.2f, Mix(first, last + 0.2f, PassesAYear((t - goes) / Along))); },
                1.5f)
              .Lens(28)
              .From(226)
              .Above(0.1f)
              .Frame(0.5f, 0.5f)
              .Stop(8)
              .Shaky(0.1f));
    // The shot outlasts the year by 0.3, so the share runs on to 5.9 / 5.6, about 1.05, and
    // PassesAYear has to cope with values above 1.
    s.Wait(Along + 0.3f);
}

void SheSatHereEveryDay(Screenplay& s, Role& vyrn, Role& bruna) {
    s.Cut("the cart is small",
          Frame(Fixed(Cart + Up * 1.25f), 8.6f).Lens(35).From(357.6f).Above(0.35f).Frame(0.56f, 0.44f).Stop(11));
    s.Wait(1.5f);
    s.Cut("she sat here",
          Frame(Fixed(Bench + Up * 0.95f), 2.1f).Lens(40).From(258).Frame(0.5f, 0.47f).Stop(5.6f).Pushes(0.06f));
    s.Wait(0.3f);
    bruna.Says("beach/every-day", "She sat here every day. | Who sits, pays.");
    s.Wait(0.35f);
    s.Cut("what did she have", OnHim(vyrn));
    // He looks at the empty bench while he asks, and turns to her only after the line, in time for
    // her answer.
    vyrn.Looks(Fixed(Bench + Up * 0.5f)).Feels(Moved);
    s.Wait(0.3f);
    vyrn.Says("beach/what", "What did she have?");
    vyrn.Looks(bruna);
    s.Wait(0.3f);
    s.Cut("nothing", OnHer(bruna).From(294).Frame(0.54f, 0.58f).Pushes(0.08f));  // one has seen them from the north now
    // Her eyes go back to the lids first, so that the callback in the next line has something to
    // lift them from.
    bruna.Looks(Lids(), 1, 0.2f);
    s.Wait(0.2f);
    bruna.Says("beach/nothing", "Nothing. | You were bringing her one.",
               {[&] { bruna.Looks(vyrn.Acts->Eyes(), 1, 0.1f); }});
    s.Wait(0.8f);
}

/// For once he has no answer.
void TheLastStroke(Screenplay& s, Role& vyrn, Role& bruna) {
    // A move of 0.001 is a jump. It is written at the same Now as the cut, so nobody sees him
    // cross the lawn.
    vyrn.Moves(AtWall(), East, 0.001f);
    s.Cut("the last stroke", Frame(Fixed(Stroke(0) + Vec3(-0.28f, 0.20f, 0)), 1)
                                 .Lens(50)
                                 .From(196)
                                 .Above(0.06f)
                                 .Frame(0.5f, 0.5f)
                                 .Stop(5.6f)
                                 .Pushes(0.05f)
                                 .Lit(290, 20, Sun, 0.6f));
    // Puts her 4 off along both axes while the wall is shown; ForHim brings her back.
    bruna.Moves(Hers + Vec3(-4, 0, -4), West, 0.001f);
    // Lets both jumps finish, so that his reach starts from the new place.
    s.Wait(0.01f);
    vyrn.Looks(Fixed(Stroke(0))).Holds(Right, OnLast(vyrn), 0.9f);
    s.Sound("film/watch", 0.25f, 2.6f, 0.6f, 0.05f);
    // The reach takes 0.9 of this, which leaves two seconds with the finger at rest.
    s.Wait(2.9f);
}

void ForHim(Screenplay& s, Role& vyrn, Role& bruna) {
    const Vec3 turns = Hers + Vec3(0.1f, 0, -0.1f);
    bruna.Moves(turns, 8, 0.001f);
    // Takes him 0.15 back from the wall and lets go of the stroke; that hold would otherwise keep
    // his hand there.
    vyrn.Moves(AtWall() + Vec3(-0.15f, 0, 0.35f), 196, 0.001f).Lowers(Right, 0.01f);
    s.Cut("for him", Frame(bruna.Acts->Eyes(), 0.84f)
                         .Lens(60)
                         .From(344)
                         .Above(0.1f)
                         .Frame(0.46f, 0.6f)
                         .Stop(4)
                         .Lit(200, 25, Sky, 0.7f));
    s.Wait(0.01f);
    s.Again();
    bruna.Looks(Lids(), 1, 0.2f).Feels(Dry);
    s.Wait(0.4f);
    bruna.Says("beach/bought", "Today she bought one. | For him.", {[&] { bruna.Looks(vyrn.Acts->Eyes(), 1, 0.1f); }});
    s.Wait(0.25f);
    const Shot tall = Over(bruna, vyrn, -1).Stop(4).Lit(120, 20, Sky, 0.8f);
    vyrn.Looks(bruna).Feels(Puzzled, 0.2f);
    s.Cut("for whom", Shot(tall));
    s.Wait(0.35f);
    vyrn.Says("beach/whom", "For whom?");
    s.Wait(0.2f);
    // Nearly the same side as the first shot of this scene, 338 against 344, but closer: 0.66
    // instead of 0.84.
    s.Cut("short", Frame(bruna.Acts->Eyes(), 0.66f)
                       .Lens(75)
                       .From(338)
                       .Above(0.1f)
                       .Frame(0.5f, 0.58f)
                       .Stop(4)
                       .Lit(200, 25, Sky, 0.7f));
    bruna.Feels(Amused, 0.4f);
    bruna.Says("beach/short", "Short. | Big eyes.", {[&] { bruna.Glances(vyrn.Acts->Eyes()); }});
    s.Wait(0.3f);
}

/// He draws himself up to his full height.
void HowShort(Screenplay& s, Role& vyrn, Role& bruna) {
    s.Cut("how short", Frame(Fixed(Hers + Vec3(0.1f, 1.55f, 0.72f)), 1.22f)
                           .Lens(50)
                           .From(262)
                           .Frame(0.5f, 0.5f)
                           .Stop(8)
                           .Lit(200, 20, Sky, 0.8f));
    s.Wait(0.4f);
    // The place is the one from ForHim, only 0.07 higher. Keep the other two offsets equal in both
    // scenes, or he slides sideways while he grows. HesLeaving takes back the lean and the
    // tension.
    vyrn.Leans(-7, 0.7f).Tenses(0.8f, 0.7f).Feels(Proud, 0.5f).Moves(AtWall() + Vec3(-0.15f, 0.07f, 0.35f), 196, 0.7f);
    bruna.Looks(vyrn.Acts->Eyes(), 1, 0.1f);
    // Longer than the 0.7 of the stretch, so he speaks at full height.
    s.Wait(1);
    vyrn.Says("beach/how-short", "How short?");
    s.Wait(0.15f);
}

void HesLeaving(Screenplay& s, Role& vyrn, Role& bruna) {
    Heard& rotor = s.Sound("traffic/helicopter-loop", 0.16f, 12, 1.5f, 1);
    const float starts = s.Now;
    const Vec3 far(1380, 44, 0);
    const engine::Ref<engine::SceneObject> copter = PutCopter(s).Object;
    // Runs for the whole film, not only for this scene; the scale of 0.001 keeps the helicopter
    // out of sight until `starts`.
    s.Always([=](float t) {
        // The 0.6 puts the climb under way before the cut: it begins at 0.12 of its course and has
        // reached 0.4 when the shot has stood for 1.4 seconds, both before easing.
        const float rises = Eased((t - starts + 0.6f) / 5);
        copter->SetPose({far + Vec3(-30 * rises, 34 * rises, 8 * rises), engine::FromEuler(8 * rises, 300, 0)});
        copter->SetLocalScale(t >= starts ? 6.f : 0.001f);  // a dot would be lost in the haze
    });
    // Clears what HowShort left on him, in the same jump that takes him to his new place.
    vyrn.Moves(Leaves, East, 0.001f).Leans(0, 0.01f).Tenses(0, 0.01f);
    s.Sky("Evening");
    s.Cut("a helicopter",
          Frame(Fixed(far + Up * 22.f), 86).Lens(420).From(West).Frame(0.5f, 0.5f).Stop(16).Shaky(0.06f));
    s.Wait(1.4f);
    bruna.Says("beach/leaving", "Ask the doctor. | He's leaving.");
    s.Wait(0.2f);
    vyrn.Looks(Fixed(far)).Feels(Puzzled);
    s.Cut("east", Frame(vyrn.At({0, 1.55f, 0}), 4).Lens(24).From(West).Above(0.5f).Frame(0.5f, 0.5f).Stop(11));
    s.Wait(1.5f);
    // The sound is a loop, so it has to be ended by hand.
    s.Silence(rotor, 1);
}

void Write(Screenplay& s) {
    // High above the guest's place, so that HeComesBack can let him fall from there.
    Role& vyrn = s.CastHero(Guest + Up * 40.f, East);
    Role& bruna = cast::Bruna(s, Hers, West);
    const engine::Ref<engine::SceneObject> chalk = cast::BrunasChalk(s);
    // The chalk hangs on her hand from the start, though SheShowsHim keeps it hidden until she
    // takes it.
    s.Brings(chalk, On(bruna, HumanBone::RightHand, {{0.01f, -0.09f, 0.02f}, engine::FromEuler(70, 0, 0)}));
    bruna.Looks(Lids(), 1, 0.2f).Feels(Dry, 0).Holds(Right, Wipes(), 0.01f);
    Heard& sea = s.Sound("air/harbour", 0.6f, 70, 1, 2);
    s.Sound("life/gull-1", 0.4f);

    // The scenes share one clock: each starts at the Now where the one before stopped, and takes
    // over places, looks and holds as they were left. Moving or dropping one means checking what
    // the next expects.
    HeComesBack(s, vyrn, bruna);
    YouNeverPaid(s, vyrn, bruna);
    SheShowsHim(s, vyrn, bruna, chalk);
    // Fades the sea, so that the strokes of the year are heard alone. The same sound returns below
    // under a second handle, which the last line ends.
    s.Silence(sea, 0.8f);
    HowLongAYearIs(s, bruna);
    Heard& wind = s.Sound("air/harbour", 0.6f, 60, 0.8f, 2);
    SheSatHereEveryDay(s, vyrn, bruna);
    TheLastStroke(s, vyrn, bruna);
    ForHim(s, vyrn, bruna);
    HowShort(s, vyrn, bruna);
    HesLeaving(s, vyrn, bruna);
    s.Silence(wind, 1);
}

// Write is handed over here, together with its key, while the program starts; nothing else in
// these lines calls it. The evening sky named here holds until HesLeaving changes it.
const StoryFilm Added{films::BeachKey, Write, {.Sky = "SoftEvening", .Leaves = game::SequenceEndAnimation::Idle}};

}  // namespace
}  // namespace content
