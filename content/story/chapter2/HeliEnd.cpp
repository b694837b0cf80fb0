// A doctor who is carried home has to answer two questions.
#include "content/effects/Effects.h"
#include "content/figures/clips/Posing.h"
#include "content/figures/clips/Standing.h"
#include "content/hero/clips/HeroClips.h"
#include "content/places/Places.h"
#include "content/staging/Film.h"
#include "content/story/Films.h"
#include "content/story/cast/Cast.h"
#include "game/foundation/assets/SelectorSpawner.h"

namespace content {
namespace {

using namespace staging;
using engine::Up;
using enum FaceShape;
using enum engine::BodyControl;
using enum engine::SideControl;
// Stages the talk on the hospital roof once the doctor is set down, and closes with a view from
// behind the hero. Write casts the roles and the clipboard, then runs six scenes in a fixed order;
// each puts its steps at s.Now and moves that on with Wait. The scenes share the same Role and
// Thing references, so a grip, a look or the clipboard's place left by one is where the next
// begins. Whoever moves or drops a scene must check who holds the board.
constexpr staging::Side Left = staging::Side::Left, Right = staging::Side::Right;
constexpr Color Glow{1, 0.66f, 0.46f}, Sky{0.56f, 0.66f, 1};
constexpr float East = 90, West = 270;

const Mien Patient = Face({{BrowsUp, 20}, {Smile, 10}}), Earnest = Face({{BrowsUp, 16}, {Anger, 14}}),
           Shaken = Face({{BrowsUp, 60}, {Fright, 30}, {Jaw, 6}}), Official = Face({{BrowsUp, 24}}),
           Sorry = Face({{Sad, 46}, {BrowsUp, 30}}), Listens = Face({{BrowsUp, 30}, {Jaw, 4}});

/// His knees are still falling.
engine::Clip Wobbles() {
    return {8, [](float t) {
                engine::Controls c = clips::Standing(t);
                // Swings between 0.04 and 0.11, about 1.75 times a second, so he never stands
                // quite straight. The sway in MoveX runs at 7 instead of 11, which keeps the two
                // from falling into step.
                const float sinks = 0.075f + 0.035f * std::sin(t * 11);
                clips::Bend(c, {{MoveY, -sinks}, {TrunkX, 8}, {MoveX, 0.012f * std::sin(t * 7)}});
                // The sine has opposite signs for the two legs: at its peak one knee is at -16 and
                // the other at -2, and half a swing later they have changed places.
                for (const int side : {0, 1})
                    clips::Bend(c.Side(side), {{KneeOut, -9 + (side ? 7.f : -7.f) * std::sin(t * 11)}});
                return c;
            }};
}

Vec3 Deck() { return FindPlace("hospital")->At + Up * (places::HospitalDeck + 0.1f); }
Vec3 His() { return Deck() + Vec3(-0.62f, 0, 0); }
Vec3 Doctors() { return Deck() + Vec3(0.58f, 0, 0.05f); }
// The height is a number of its own and doesn't follow HospitalDeck. If the building changes, this
// has to be measured again, or she floats or sinks.
Vec3 LowerRoof() { return FindPlace("hospital")->At + Vec3(29, 32.05f, -8); }  // there somebody listens

Hold OnEdge(const Thing& board, float side) {
    // Holds the board by reference, so the board has to outlive the grip. Its pose is asked for at
    // each t, and the hand follows wherever Go sends it. Side 1 takes the edge at x = -0.108, side
    // -1 the one at +0.108.
    return [&board, side](float t) {
        const Pose at = board.PoseAt(t);
        return Grip{at.ToWorld({-side * 0.108f, -0.04f, -0.01f}), at.Rotation * Vec3(side * 0.5f, 0.75f, 0.1f),
                    at.Rotation * Vec3(side * 0.4f, 0, 1), 0.35f};
    };
}

Shot OnTheDoctor(const Role& olm) {
    return Frame(olm.Acts->Eyes(), 0.68f)
        .Lens(75)
        .From(244)
        .Above(-0.10f)
        .Frame(0.54f, 0.57f)
        .Stop(4)
        .Lit(290, 14, Glow, 1.2f)
        .Lit(170, 25, Sky, 0.8f);
}

Shot OnHim(const Role& vyrn) {
    // The counterpart of OnTheDoctor: the same lens and height in the picture, but 0.46 across
    // instead of 0.54, so that the two faces leave room for each other when the film cuts between
    // them.
    return Frame(vyrn.Acts->Eyes(), 0.66f)
        .Lens(75)
        .From(114)
        .Above(0.04f)
        .Frame(0.46f, 0.57f)
        .Stop(4)
        .Lit(60, 20, Sky, 1.1f)
        .Lit(200, 16, Glow, 0.8f);
}

Shot OnTheRoofBelow() {
    // Aims at a fixed point on the roof and not at Mira. That lets the same picture serve twice,
    // with her and after she has gone.
    return Frame(Fixed(LowerRoof() + Up * 1.1f), 6.2f)
        .Lens(35)
        .From(262)
        .Above(-0.4f)
        .Frame(0.64f, 0.34f)
        .Stop(11)
        .Shaky(0.2f)
        .Lit(285, 30, Glow, 1.6f)
        .Lit(120, 20, Sky, 1.2f);
}

/// The doctor is put down. His knees go on falling, and so do his papers.
void HisKnees(Screenplay& s, Role& vyrn, Role& olm, const Thing& board) {
    // He starts 0.34 above his place, and Backs brings him down to it later. A move of 0.001
    // seconds is a jump, and the short wait after it keeps the next steps from sharing its
    // instant.
    olm.Moves(Doctors() + Up * 0.34f, West, 0.001f);
    // Places him at x = -0.10, which is 0.68 metres from the doctor, near enough for the collar.
    // Their usual places are 1.2 metres apart.
    vyrn.Moves(His() + Vec3(0.52f, 0, 0), East, 0.001f);
    s.Wait(0.01f);
    olm.Plays(Wobbles(), 0).Feels(Shaken, 0).Looks(vyrn);
    olm.Holds(Right, OnEdge(board, 1), 0.01f).Holds(Left, OnEdge(board, -1), 0.01f);
    vyrn.Looks(olm)
        .Feels(Patient, 0)
        .Holds(
            Right,
            [body = olm.Acts.get()](float t) {  // by the collar
        // Worked out from the doctor's body at each t, so the hand stays on the collar while his
        // knees wobble and he is let down. The pointer is a bare one and doesn't keep the actor
        // alive.
        const Pose at = body->BodyAt(t);
        return Grip{at.ToWorld({0.17f, 1.53f, 0.08f}), at.Rotation * Vec3(-0.5f, 0.2f, -1),
                    at.Rotation * Vec3(0, -1, 0), 0.6f};
            },
            0.01f);
    const auto sheets =
        game::SelectorSpawner::SpawnSelector({"olm", "sheets", 0}, {Deck() + Vec3(0.3f, 2.2f, 4.5f)}, s.Stage());
    s.Cut("his knees", Frame(Fixed(Deck() + Up * 1.12f), 2.9f)
                           .Lens(35)
                           .From(200)
                           .Above(-0.3f)
                           .Frame(0.47f, 0.50f)
                           .Stop(5.6f)
                           .Pushes(0.05f)
                           .Lit(250, 18, Glow, 1.3f)
                           .Lit(150, 24, Sky, 1.0f));
    s.Wait(1.6f);  // out of the black
    olm.Backs(Doctors(), West, 0.8f);
    s.Wait(0.65f);
    // Comes 0.65 seconds into a descent of 0.8, so the feet are heard just before he has settled.
    s.Sound("hero/land-soft", 0.6f);
    s.Wait(1.2f);
    vyrn.Lowers(Right, 0.7f);
    s.Wait(0.9f);
    olm.Recovers(0.5f);
    // The hand took 0.7 of the last 0.9 seconds to come down, so nothing is stretched when he
    // jumps back to his own place. The next scene cuts to the doctor 0.01 seconds later, which
    // hides the jump.
    vyrn.Moves(His(), East, 0.001f);
    s.Wait(0.01f);
    // Written last because s.Now is the end of the scene by now. It is copied as `down`, and from
    // then on the sheets stay hidden.
    s.Always([=, down = s.Now](float t) { sheets->SetActive(t < down); });
}

void YoureDead(Screenplay& s, Role& vyrn, Role& olm) {
    s.Cut("you're dead", OnTheDoctor(olm));
    s.Wait(0.3f);
    olm.Says("heli-end/dead", "You can't catch me. | You're dead.", {[&] { olm.Feels(Official, 0.4f); }});
    s.Wait(0.3f);
    s.Cut("where is Mira", OnHim(vyrn));
    s.Wait(0.4f);
    vyrn.Says("heli-end/mira", "Where is Mira?");
    s.Wait(0.25f);
}

void SignHere(Screenplay& s, Role& vyrn, Role& olm, Thing& board) {
    s.Cut("sign here", Frame(Fixed(Deck() + Up * 1.52f), 1.15f)
                           .Lens(50)
                           .From(192)
                           .Frame(0.5f, 0.52f)
                           .Stop(5.6f)
                           .Lit(250, 18, Glow, 1.3f)
                           .Lit(150, 25, Sky, 1.1f));
    // Pushes the board from 0.26 to 0.52 metres in front of the doctor. His hands need no new
    // orders, as OnEdge takes them along.
    board.Go(s.Now, 0.6f, Carried(olm, {0.02f, 1.30f, 0.52f}, {-50, 0, 0}));
    s.Wait(0.35f);
    olm.Says("heli-end/sign", "Sign here. | Then you're alive.");
    s.Wait(0.2f);
    vyrn.Says("heli-end/later", "Later.");
    s.Wait(0.2f);
    s.Cut("everybody", OnTheDoctor(olm));
    olm.Feels(Sorry, 0.4f);
    olm.Says("heli-end/everybody", "Everybody says later.");
    s.Wait(0.35f);
}

/// His finger stays on one line.
void HeartsTwo(Screenplay& s, Role& vyrn, Role& olm, Thing& board) {
    s.Cut("he reads", OnHim(vyrn).From(124));
    olm.Lowers(Left, 0.5f).Lowers(Right, 0.6f);
    // The place is now reckoned from the hero, so the board is his from here on. The turn of 180
    // is the one the doctor carried it with: the sheet faces its holder.
    board.Go(s.Now, 0.7f, Carried(vyrn, {0.02f, 1.30f, 0.36f}, {-34, 180, 0}));
    vyrn.Holds(Left, OnEdge(board, -1), 0.5f).Looks(board.Place({0, 0.05f, 0}), 0.5f, 0).Feels(Earnest);
    s.Wait(1.9f);
    const Vec3 line(0.02f, 0.018f, 0);
    // Without the 180 the sheet faces away from him, towards the doctor. The earlier grip on the
    // edge no longer fits a board that has been turned, so both hands get new ones below.
    board.Go(s.Now, 0.6f, Carried(vyrn, {0.04f, 1.34f, 0.50f}, {-16, 0, 0}));
    vyrn.Holds(
        Right,
        [&board, line](float t) {
        const Pose at = board.PoseAt(t);
        // In the board's own measure: the hand is at z = 0.034, in front of the sheet, while the
        // left one goes to -0.032, behind it.
        return Grip{at.ToWorld(line + Vec3(0.115f, -0.012f, 0.034f)), at.Rotation * Vec3(-1, 0.12f, -0.1f),
                    at.Rotation * Vec3(0, -0.3f, -1), 1, true};
        },
        0.6f);
    vyrn.Holds(
        Left,
        [&board](float t) {  // from behind: nothing lies on the sheet but His() finger
        const Pose at = board.PoseAt(t);
        return Grip{at.ToWorld({-0.085f, -0.10f, -0.032f}), at.Rotation * Vec3(0.35f, 1, 0),
                    at.Rotation * engine::Forward, 0.12f};
        },
        0.5f);
    s.Wait(0.5f);
    s.Cut("one line", Frame(board.Place({0, 0, 0}), 0.40f)
                          .Lens(45)
                          .From(48)
                          .Above(0.10f)
                          .Frame(0.5f, 0.5f)
                          .Stop(5.6f)
                          .Pushes(0.06f)
                          .Lit(60, 30, Sky, 1.4f)
                          .Lit(130, 16, Glow, 0.8f));
    olm.Looks(board.Place()).Feels(Official);
    s.Wait(0.5f);
    olm.Says("heli-end/weight", "What we lifted down. | Weight: one man.");
    s.Wait(0.9f);
    s.Cut("two", OnTheDoctor(olm).Pushes(0.08f));
    olm.Looks(vyrn).Feels(Sorry, 0.6f);
    s.Wait(0.5f);
    olm.Says("heli-end/hearts", "Hearts: two.");
    s.Wait(0.6f);
}

void SomebodyListens(Screenplay& s, Role& vyrn, Role& olm, Role& mira) {
    s.Sound("air/pass", 0.6f);
    mira.Moves(LowerRoof() + Vec3(0.5f, 0, -1.5f), 340, 0.001f).Feels(Listens, 0);
    s.Wait(0.01f);
    // About 1.6 metres in 1.1 seconds. The cut comes as she sets off, and the wait after it lasts
    // until she has arrived and can look up.
    mira.Goes(LowerRoof(), 320, 1.1f);
    s.Cut("a yellow coat", OnTheRoofBelow());
    s.Wait(1.1f);
    mira.Looks(Fixed(Deck() + Up * 1.5f));
    s.Wait(1.5f);
    s.Cut("where is the other one", OnHim(vyrn));
    vyrn.Lowers(Right, 0.6f).Looks(olm).Feels(Earnest);
    s.Wait(0.5f);
    vyrn.Says("heli-end/other", "Where's the other one?");
    s.Wait(0.3f);
    // Drops her 60 metres while the picture is still on him. It has to be done before the roof is
    // shown again, or she would vanish in plain sight.
    mira.Moves(LowerRoof() + Vec3(0, -60, 0), 0, 0.001f);
    s.Cut("it left", OnTheDoctor(olm));
    s.Wait(0.4f);
    olm.Says("heli-end/left", "It left. | With her.",
             {[&] { olm.Feels(Official); }, [&] { olm.Looks(Fixed(LowerRoof()), 1, 0.2f).Feels(Sorry); }});
    s.Wait(0.2f);
    s.Sound("air/pass", 0.4f);
    s.Cut("gone", OnTheRoofBelow());
    s.Wait(1.5f);
}

void OnTheDeck(Screenplay& s, Role& vyrn, Role& olm, Thing& board) {
    vyrn.Looks(Fixed(LowerRoof() + Up * 1.5f)).Feels(Listens);
    // The board goes back to the doctor before he is moved, and since it is carried relative to
    // him, it leaves with him.
    board.Go(s.Now, 0.01f, Carried(olm, {0.05f, 1.16f, 0.26f}, {-24, 180, 0}));
    vyrn.Lowers(Left, 0.01f);
    olm.Moves(Deck() - Vec3(9, 0, 0), West, 0.001f);  // behind us: nobody may vanish before the player's eyes
    // He faces 90 and the camera stands at 270, straight behind him.
    s.Cut("on the deck", Frame(vyrn.At({0, 1.55f, 0}), 4).Lens(24).From(West).Above(0.5f).Frame(0.5f, 0.5f).Stop(11));
    s.Wait(0.01f);
    s.Wait(1.6f);
}

void Write(Screenplay& s) {
    Role& vyrn = s.CastHero(His(), East);
    Role& olm = cast::Olm(s, Doctors(), West);
    Role& mira = cast::Mira(s, LowerRoof(), 320);
    // The doctor must be cast before this, because the board's first place is reckoned from him.
    Thing& board = s.Brings(cast::Clipboard(s), Carried(olm, {0.05f, 1.22f, 0.26f}, {-24, 180, 0}));
    Heard& air = s.Sound("air/roof", 0.6f, 60, 1, 1.5f);

    HisKnees(s, vyrn, olm, board);
    YoureDead(s, vyrn, olm);
    SignHere(s, vyrn, olm, board);
    HeartsTwo(s, vyrn, olm, board);
    SomebodyListens(s, vyrn, olm, mira);
    OnTheDeck(s, vyrn, olm, board);
    s.Silence(air, 1);
}

const StoryFilm Added{films::HeliEndKey, Write, {.Sky = "Dusk", .Leaves = game::SequenceEndAnimation::Idle}};

}  // namespace
}  // namespace content
