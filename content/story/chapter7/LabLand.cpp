// He comes back to the laboratory, on his knees, with three ice creams.
#include "content/hero/clips/HeroClips.h"
#include "content/places/Places.h"
#include "content/rooms/Wing.h"
#include "content/rooms/west/Rooms.h"
#include "content/staging/Film.h"
#include "content/story/Films.h"
#include "content/story/cast/Cast.h"
#include "engine/scene/Scene.h"
#include "game/cinematics/tracks/CapeControlTrack.h"

namespace content {
namespace {

using namespace staging;
using engine::Up, engine::Ref, engine::SceneObject;
using enum FaceShape;
constexpr staging::Side Left = staging::Side::Left, Right = staging::Side::Right;
constexpr float North = 0, East = 90, South = 180, West = 270;
constexpr Color Violet{0.62f, 0.42f, 1}, Night{0.5f, 0.62f, 1};

const Mien Hurries = Face({{Anger, 14}, {BrowsUp, 18}}), Hit = Face({{Sad, 44}, {BrowsUp, 26}}),
           Worried = Face({{Sad, 30}, {BrowsUp, 40}}), Firm = Face({{Anger, 30}}),
           Lost = Face({{BrowsUp, 36}, {Jaw, 8}}), Sure = Face({{Sad, 14}, {BrowsUp, 8}});

/// It rises for him, and comes down behind him.
void MoveGate(float open) {
    constexpr float High = 7.6f;  // metres
    const Ref<SceneObject> place = engine::Scene::Find("places/laboratory");
    if (!place) return;
    for (SceneObject* form : place->Children())
        if (const Ref<SceneObject> gate = form->Find("gate"))
            gate->SetLocalPosition({0, High * open, -62 + 4.2f * open});
}

/// The rooms stand already. Round them it is black, and before their gate it is almost morning.
void ShowBlackness(bool shows) {
    if (const Ref<SceneObject> beyond = laboratory::Wing::Latest.Beyond) beyond->SetActive(shows);
}

/// Between the lids of the eye, and round its gate.
void Freeze(Screenplay& s, Vec3 eye) {
    modelling::Model frost;
    for (int i = 0; i < 26; ++i) {
        const float turn = engine::Radians(110 + 5.6f * float(i) + 3 * Chance(i, 1));
        frost +=
            laboratory::west::Crystals(modelling::Polar(37 + 2 * Chance(i, 2), turn, 7.2f), 3.5f + 5 * Chance(i, 3), i);
    }
    for (int i = 0; i < 8; ++i) {
        // Four pairs, left and right, climb the sides of the gate: up is 0, 1.5, 3 and 4.5.
        // Meanwhile they draw in from 8.3 to 7.4 and shrink from 3.2 to 1.7. Counting from 50
        // keeps their last number apart from the 0 to 25 used above.
        const float side = i % 2 ? 1.f : -1.f, up = 1.5f * float(i / 2);
        frost += laboratory::west::Crystals({side * (8.3f - 0.2f * up), up, -63.4f + 0.6f * up},
                                            3.2f - 0.5f * float(i / 2), 50 + i);
    }
    cast::Put("frost", frost, s.Stage())->SetPosition(eye);
}

// The spots below build on this one, so the film moves along with the laboratory. The place must
// exist, as the result of FindPlace is used unchecked.
Vec3 Eye() { return FindPlace("laboratory")->At; }
// 16 m before the threshold; the doctor waits 2.3 m from here. Scenes reckon from these spots, so
// a shift here shifts the shots too.
Vec3 Lands() { return Eye() + Vec3(1.2f, 0.06f, -79); }
Vec3 Waits() { return Lands() + Vec3(-1.5f, 0, 1.7f); }  // the doctor
Vec3 Threshold() { return Eye() + Vec3(0, 0.06f, -63); }

/// Two in one hand, one in the other.
struct Cones {
    // References to things that Write gets from the screenplay. That is why Lift can be const and
    // still move them.
    Thing &First, &Second, &Third;

    /// The two, as high as he can.
    void Lift(float now, float takes, const Role& vyrn, Vec3 second, Vec3 third) const {
        // The first cone stays where it is, in his left hand. The second and third share the
        // right, so they are given new places together.
        Second.Go(now, takes, Carried(vyrn, second, {0, 0, 6})), Third.Go(now, takes, Carried(vyrn, third, {0, 0, -9}));
    }
};

// Each call builds a new shot, so a scene can cut back to him and get the same picture, or add to
// it without changing the next one.
Shot OnTheDoctor(const Role& olm) {
    return Close(olm).From(168).Frame(0.46f, 0.58f).Lit(70, 20, Night, 2.8f).Lit(250, 18, Violet, 2);
}

Shot OnHim(const Role& vyrn) {
    return Close(vyrn).From(296).Frame(0.56f, 0.56f).Lit(350, 20, Violet, 1.6f).Lit(240, 24, Night, 1.8f);
}

/// His flight goes out ten metres up.
void TheEyeIsShut(Screenplay& s, Role& vyrn) {
    vyrn.Plays(hero::Hover(), 0);
    s.Sound("air/sea", 0.5f, 60, 1, 0.5f);
    s.Cut("the eye is shut", Frame(Fixed(Eye() + Vec3(0, 9, -60)), 34)
                                 .Lens(28)
                                 .From(196)
                                 .Above(7)
                                 .Frame(0.5f, 0.42f)
                                 .Pushes(0.05f)
                                 .Stop(11));
    // Moves doesn't hold up the clock, Wait does; so both get the same 2.7 s. He glides some 18 m
    // in that time. The drop below covers 6 m in 0.6 s, about 10 m/s, and ends 4 m up in the air:
    // BothArmsUp has to follow at once.
    vyrn.Moves(Lands() + Up * 10.f, North, 2.7f);
    s.Wait(2.7f);
    vyrn.Plays(hero::FallFreely(), 0.05f).Feels(Hurries, 0);
    s.Sound("foe/nullite-rise", 0.7f);
    vyrn.Moves(Lands() + Up * 4.f, North, 0.6f);
    s.Wait(0.6f);
}

/// All three are whole.
void BothArmsUp(Screenplay& s, Role& vyrn, const Role& olm, const Cones& cones) {
    // The last 4 m, in 0.42 s, at nearly the speed he had before the cut. Starting it before the
    // shot lets him fall into the picture.
    vyrn.Moves(Lands(), North, 0.42f);
    s.Cut("both arms up", Frame(Fixed(Lands() + Vec3(0, 0.92f, 0.1f)), 2.3f)
                              .Lens(35)
                              .From(24)
                              .Above(-0.25f)
                              .Frame(0.5f, 0.46f)
                              .Circles(-10)
                              .Stop(5.6f)
                              .Lit(300, 22, Violet, 1.4f)
                              .Lit(90, 30, Night, 1.2f));
    s.Wait(0.42f);
    // Comes after the wait, so that knee, cones, sound and shake all meet the moment he touches
    // the ground.
    vyrn.Recovers(0.06f).Takes(Kneeling(), 0.08f);
    cones.Lift(s.Now, 0.1f, vyrn, {0.28f, 1.2f, 0.2f}, {0.325f, 1.20f, 0.2f});  // he is on one knee
    s.Sound("hero/land-hero", 0.8f), s.Shows("landing", Lands(), 0.5f), s.Shakes("landing");
    vyrn.Looks(cones.First.Place({0, 0.14f, 0}), 1, 0.1f);
    s.Wait(0.9f);
    vyrn.Looks(cones.Second.Place({0, 0.14f, 0}), 1, 0.1f);
    s.Wait(0.7f);
    vyrn.Looks(olm);
    s.Wait(0.6f);
}

void HeCantFlyInThere(Screenplay& s, Role& vyrn, Role& olm, const Cones& cones) {
    olm.Looks(vyrn, 0.5f, 0);  // his eyes do the rest, or one sees his hair
    s.Cut("she ran after him", OnTheDoctor(olm));
    olm.Says("lab-land/ran", "He ran in. She ran after him.");
    s.Wait(0.3f);
    vyrn.Stands(0.01f);
    // The cones don't rise with his pose, as their places were lowered for the knee. These are the
    // ones Write gave them for standing. It takes 0.01 s, like his getting up, and the cut hides
    // both.
    cones.Lift(s.Now, 0.01f, vyrn, {0.34f, 1.36f, 0.26f}, {0.42f, 1.37f, 0.24f});
    s.Cut("why in there", OnHim(vyrn));
    vyrn.Says("lab-land/why", "Why in there?");
    s.Wait(0.35f);
    olm.Looks(vyrn);
    s.Cut("you can't fly in there", OnTheDoctor(olm));
    olm.Says("lab-land/cant", "You can't fly in there.");
    s.Wait(0.2f);
    s.Cut("that hits him", OnHim(vyrn).Pushes(0.07f));
    // TheSwitch takes this lean back to 0; whoever moves that scene must see to it that he
    // straightens up.
    vyrn.Feels(Hit, 0.4f).Leans(8, 0.9f);
    s.Wait(1.9f);
}

void TheSwitch(Screenplay& s, Role& vyrn, Role& olm) {
    vyrn.Stands(0.01f).Leans(0, 0.01f).Feels(Firm, 0.3f).Looks(olm);
    const Shot two = Frame(Fixed(Lands() + Vec3(-0.75f, 1.2f, 0.85f)), 2.6f)
                         .Lens(35)
                         .From(232)
                         .Frame(0.5f, 0.46f)
                         .Stop(5.6f)
                         .Lit(320, 22, Violet, 1.2f)
                         .Lit(110, 30, Night, 1.4f);
    s.Cut("machines", Shot(two));
    s.Wait(0.2f);
    olm.Says("lab-land/machines", "My machines ran after both.");
    s.Wait(0.2f);
    vyrn.Looks(Fixed(Threshold() + Up * 8.f)), olm.Looks(Fixed(Threshold() + Up * 8.f));
    s.Cut("from above",
          Frame(Fixed(Threshold() + Up * 4.6f), 18).Lens(30).From(183).Above(-3).Frame(0.5f, 0.46f).Stop(11));
    // Holds for the one line seen from afar. It is set back right after it, or what he says next
    // to the camera would come by radio as well.
    olm.ByRadio = true;
    olm.Says("lab-land/above", "What comes from above stays here.");
    olm.ByRadio = false;
    s.Wait(0.3f);
    vyrn.Says("lab-land/switch", "Switch yourself off.");
    s.Wait(0.5f);
    // Halfway between the two: half of the 1.5 and 1.7 that part Waits from Lands.
    const Vec3 between = Lands() + Vec3(-0.75f, 0, 0.85f);
    // In a thousandth of a second they jump to within 1.2 m of each other, for a close picture of
    // both. The cut that comes at the same moment covers it.
    vyrn.Moves(between + Vec3(0.6f, 0, 0), 196, 0.001f), olm.Moves(between + Vec3(-0.55f, 0, 0.2f), 170, 0.001f);
    s.Cut("in my pocket", Frame(Fixed(between + Up * 1.42f), 1.5f)
                              .Lens(60)
                              .From(184)
                              .Above(-0.05f)
                              .Frame(0.5f, 0.5f)
                              .Stop(8)
                              .Lit(250, 22, Violet, 1.8f)
                              .Lit(130, 26, Night, 2));
    olm.Looks(vyrn), vyrn.Looks(olm);
    s.Wait(0.3f);
    olm.Says("lab-land/pocket", "The switch was in my pocket.");
    s.Wait(0.4f);
    const Point sea = Fixed(Eye() + Vec3(-60, 0, -400));
    // The doctor follows his eyes 0.35 s later, so one sees who looked first.
    vyrn.Looks(sea, 1, 0.6f);
    s.Wait(0.35f);
    olm.Looks(sea, 1, 0.6f);
    s.Wait(1.9f);
}

/// From hand to hand.
void HeHasNoHandFree(Screenplay& s, Role& vyrn, Role& olm, const Cones& cones, Thing& board) {
    const Vec3 gives = Waits() + Vec3(0.60f, 0, -0.72f);  // an arm's length before him
    // 140 is the compass direction from the doctor to that spot, and 320 is its opposite, so they
    // stand face to face.
    vyrn.Moves(gives, 320, 0.001f), olm.Moves(Waits(), 140, 0.001f);
    // Lets the jump end before the new shot begins, and is shorter than one picture at 60 a
    // second.
    s.Wait(0.01f);
    s.Cut("he has no hand free", Frame(Fixed(Mix(Waits(), gives, 0.5f) + Up * 1.42f), 1.5f)
                                     .Lens(50)
                                     .From(232)
                                     .Frame(0.5f, 0.5f)
                                     .Stop(5.6f)
                                     .Lit(320, 22, Violet, 1.4f)
                                     .Lit(150, 30, Night, 1.8f));
    vyrn.Looks(olm).Feels(Firm, 0.2f);
    s.Wait(0.25f);
    olm.Looks(vyrn);
    // The clipboard has been in his left hand since the start. It must leave it before that hand
    // can take the first cone below.
    board.Go(s.Now, 0.3f, Carried(olm, {-0.30f, 1.12f, 0.05f}, {-80, 90, 0}));
    Thing* const all[] = {&cones.First, &cones.Second, &cones.Third};
    // They go to places on the doctor's body, side by side at -0.07, 0 and 0.07, and fan out by 7,
    // 0 and -7 degrees.
    for (int i = 0; i < 3; ++i)
        all[i]->Go(s.Now, 0.7f, Carried(olm, {-0.07f + 0.07f * float(i), 1.32f, 0.36f}, {0, 0, 7.f * float(1 - i)}));
    olm.Looks(cones.Second.Place({0, 0.14f, 0}), 1, 0);
    s.Wait(0.35f);
    // His hands set out 0.35 s after the cones and take 0.4 s, so they close just as the cones
    // arrive at 0.7. The third gets no hand of its own; it keeps its place by being carried.
    olm.Holds(Right, cast::GripOf(cones.Second, olm, Right), 0.4f)
        .Holds(Left, cast::GripOf(cones.First, olm, Left), 0.4f);
    s.Wait(0.45f);
    // At 0.8 s, when the cones have arrived. Earlier, his hands would sink while they were still
    // on their way.
    vyrn.Lowers(Left, 0.5f).Lowers(Right, 0.5f);
    // Laid on the ground behind their backs, so to speak: it gets there in 0.01 s.
    board.Go(s.Now, 0.01f, Lies(Waits() + Vec3(-0.4f, 0.02f, 0.2f), {-90, 20, 0}));
    s.Wait(0.8f);
}

void WhichOneIsMine(Screenplay& s, Role& vyrn, Role& olm, const Cones& cones) {
    s.Cut("which one is mine", Frame(olm.Acts->Eyes(), 1.05f)  // with all three
                                   .Lens(70)
                                   .From(168)
                                   .Frame(0.48f, 0.74f)
                                   .Stop(4)
                                   .Lit(70, 20, Night, 2.8f)
                                   .Lit(250, 18, Violet, 2));
    olm.Looks(cones.Second.Place({0, 0.14f, 0}), 0.5f, 0).Feels(Lost, 0.3f);
    s.Wait(0.5f);
    olm.Looks(vyrn);
    olm.Says("lab-land/mine", "Which one is mine?");
    s.Wait(0.2f);
    s.Cut("none", OnHim(vyrn));
    vyrn.Says("lab-land/none", "None.");
    s.Wait(0.4f);
    olm.Says("lab-land/long", "How long will you be?");
    s.Wait(0.15f);
    // He gives no answer in words. His face does it, first at a loss and then sure, and the two
    // waits leave it time.
    vyrn.Feels(Lost, 0.25f);
    s.Wait(0.9f);
    vyrn.Feels(Sure, 0.5f);
    s.Wait(0.8f);
}

/// The game finds him in there, behind a gate that is shut.
void HeGoesIn(Screenplay& s, Role& vyrn, Role& olm) {
    const Vec3 inside = Eye() + Vec3(-69, 0.2f, 0);
    // The gate is already on its way when the shot begins, and starts to fall 3.1 s into it.
    const float opens = s.Now - 0.4f, shuts = s.Now + 3.1f;
    // One curve minus the other: 0 before, 1 while it stands open, 0 again at the end. That needs
    // Eased to stay at 0 below 0 and at 1 above 1. At 1.5 s, for instance, the first is past its
    // end and the second hasn't begun.
    s.Always([=](float t) { MoveGate(Eased((t - opens) / 1.1f) - Eased((t - shuts) / 0.5f)); });
    // Whatever moment the film last showed, the gate is shut afterwards.
    s.AtEnd([] { MoveGate(0); });
    olm.Moves(Waits() + Vec3(-0.6f, 0, -1.5f), 8, 0.001f);
    s.Cut("he goes in",
          Frame(Fixed(Threshold() + Up * 3.7f), 13).Lens(35).From(South + 2).Above(-2).Frame(0.5f, 0.5f).Stop(11));
    vyrn.Moves(Lands() + Vec3(-0.9f, 0, 9), North, 0.001f);
    s.Wait(0.01f);
    // 13 m in 2.6 s, which brings him past the gate half a second before it begins to fall.
    vyrn.Goes(Threshold() + Vec3(0, 0, 6), North, 2.6f);
    olm.Looks(vyrn);
    s.Wait(3.1f);
    s.Sound("destruction/wall-1", 0.5f), s.Shakes("step of a giant");
    s.Wait(2.2f);  // there he stands, with three of them
    // The moment is kept by value, as s.Now runs on. Asking for t each time also hides the
    // blackness in the shots before, where it is almost morning outside.
    s.Always([goesIn = s.Now](float t) { ShowBlackness(t >= goesIn); });
    // He stays inside when the film is over, so the blackness has to stay too.
    s.AtEnd([] { ShowBlackness(true); });
    if (const auto light = laboratory::Wing::Latest.Lighting) s.Sky(light);  // the game has it so in there
    s.Cut("inside", Frame(vyrn.At({0, 1.2f, 0}), 4.4f).Lens(24).From(West).Above(0.8f).Frame(0.5f, 0.42f).Stop(16));
    // From before the gate to 69 m west of the middle, in one jump. The shot is tied to him and
    // not to a fixed spot, so it comes along.
    vyrn.Moves(inside, East, 0.001f);
    s.Wait(0.01f);
    vyrn.Looks(Fixed(inside + Vec3(10, 1.6f, 0)));
    s.Wait(1);
}

void Write(Screenplay& s) {
    Freeze(s, Eye());
    // 21 m above the landing spot and 14 m short of it, where the glide of the first scene sets
    // out.
    Role& vyrn = s.CastHero(Lands() + Vec3(0, 21, -14), North);
    Role& olm = cast::Olm(s, Waits(), 140);
    s.During<game::CapeControlTrack>(60, {.Main = 3, .Turbulence = 0.5f});
    Thing& first = s.Brings(cast::Cone(s), Carried(vyrn, {-0.36f, 1.36f, 0.26f}));
    Thing& second = s.Brings(cast::Cone(s), Carried(vyrn, {0.34f, 1.36f, 0.26f}, {0, 0, 6}));
    Thing& third = s.Brings(cast::Cone(s), Carried(vyrn, {0.42f, 1.37f, 0.24f}, {0, 0, -9}));
    // Two hands for three cones: the third is carried beside the second without a grip. All of
    // them hang on his body, and the hands reach for them, not the other way round.
    vyrn.Holds(Left, cast::GripOf(first, vyrn, Left), 0.01f).Holds(Right, cast::GripOf(second, vyrn, Right), 0.01f);
    Thing& board = s.Brings(cast::Clipboard(s), Carried(olm, {-0.22f, 1.28f, 0.24f}, {-60, 150, 0}));
    olm.Holds(Left, cast::GripOf(board, olm, Left, 0), 0.01f).Looks(vyrn).Feels(Worried, 0);
    const Cones cones{first, second, third};

    // The scenes share the roles, the cones and the running clock, and each begins with the poses
    // the one before has left. They can't be swapped without setting these anew.
    TheEyeIsShut(s, vyrn);
    BothArmsUp(s, vyrn, olm, cones);
    HeCantFlyInThere(s, vyrn, olm, cones);

    TheSwitch(s, vyrn, olm);
    HeHasNoHandFree(s, vyrn, olm, cones, board);
    WhichOneIsMine(s, vyrn, olm, cones);
    s.Again();
    HeGoesIn(s, vyrn, olm);
}

const StoryFilm Added{films::LabLandKey, Write, {.Sky = "BeforeSunrise", .Leaves = game::SequenceEndAnimation::Idle}};

}  // namespace
}  // namespace content
