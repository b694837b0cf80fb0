// Up there hangs what held him for a year. It still fits.
#include "content/foes/Foes.h"
#include "content/hero/clips/HeroClips.h"
#include "content/modelling/Inks.h"
#include "content/staging/Film.h"
#include "content/story/Films.h"
#include "content/story/cast/Shell.h"
#include "content/story/chapter2/Vanilla.h"

namespace content {
namespace {

using namespace staging;
using engine::Ref, engine::SceneObject, engine::Up;
using enum FaceShape;
constexpr staging::Side Left = staging::Side::Left, Right = staging::Side::Right;
constexpr Color Sun{1, 0.90f, 0.78f}, Earth{0.45f, 0.62f, 1};

const Mien Wary = Face({{BrowsUp, 30}, {Sad, 10}}), Wonder = Face({{BrowsUp, 46}, {Jaw, 6}}),
           Missing = Face({{Sad, 44}, {BrowsUp, 36}}), Tastes = Face({{Jaw, 62}, {BrowsUp, 40}}),
           Pleased = Face({{Smile, 46}, {Cheeks, 26}, {BrowsUp, 16}});

// `ToSun` is the heading behind `At` and nearly all headings and cameras up here, so changing it
// turns the whole scene together.
constexpr float ToSun = 285.8f, Low = 0.135f;  // degrees on the compass; how much it rises for each metre
constexpr Vec3 Leaves{0, 450, 0}, Hangs{0, 3200, 0}, Returns{0, 1300, -260};  // he has fallen most of the way

/// Ahead is towards the sun.
Vec3 At(float right, float up, float ahead) { return Hangs + engine::FromEuler(0, ToSun, 0) * Vec3(right, up, ahead); }

/// Shut lumps, row behind row. One isn't.
void PutBrood(Screenplay& s) {
    using namespace modelling;
    constexpr Ink Stone{0x4A2F86, modelling::Finish::Coat};
    cast::PutLumps(s, {At(-26, -2, 26), engine::FromEuler(0, ToSun - 62, 0)});

    // The open one is a larva whose glowing faces are dulled to a dark coat, so that it looks
    // dead, with a rock joined on behind it as its lump.
    Model open;
    foes::Larva(open);
    for (Model::Part& part : open.Parts)
        for (Solid::Face& face : part.Form.Faces)
            if (face.Ink.Finish == modelling::Finish::Glow) face.Ink = Ink(0x2B1A4C, modelling::Finish::Coat);
    open += Rock({2.4f, 2.9f, 2.6f}, 5, Stone, 22).At(0, 0.2f, -1.15f);
    const Ref<SceneObject> mouth = cast::Put("a mouth", open, s.Stage());
    mouth->SetPose({At(-7.2f, 0.4f, -14.5f), engine::FromEuler(0, ToSun + 150, 0)});
    mouth->SetLocalScale(1.7f);
}

// Writes the film along a running clock: `Wait` moves `s.Now` on, and whatever stands between two
// waits begins at the same moment. A move of 0.001 seconds is a jump; it belongs next to a cut,
// where nobody sees it.
void Write(Screenplay& s) {
    cast::Shell shell(s, At(0, 0, 0), ToSun);
    PutBrood(s);
    Role& vyrn = s.CastHero(Leaves, ToSun);
    const Point eyes = vyrn.Acts->Eyes();
    // Both sounds are kept by reference because they are silenced at different moments: the hiss
    // when something bursts, the air at the very end.
    Heard& air = s.Sound("air/space", 0.16f, 60, 1, 2);
    Heard& hiss = s.Sound(Make(Hiss()), 1, 60, 1, 0.1f);

    // ---- all of it lies below him ----
    vyrn.Plays(hero::Fly(), 0).Feels(Wary, 0).Moves(Leaves + Up * 800.f, ToSun, 2.8f);
    s.Cut("the city grows small",
          Frame(vyrn.At({0, 1, 0}), 5.5f).Lens(24).From(ToSun).Above(9).Frame(0.5f, 0.62f).Stop(11).Rises(4));
    // Shorter than the 2.8 seconds of his move, so he is still rising when the picture changes.
    s.Wait(2.6f);

    // ---- silence, but for a hiss ----
    vyrn.Moves(At(2, -70, -40), ToSun, 0.001f);
    // Lets the jump of 0.001 seconds finish, so that the long move below starts from 70 metres
    // under the shell and not from the city.
    s.Wait(0.01f);
    s.Sky("Night");
    vyrn.Moves(At(0, -1, -20), ToSun, 5.2f);
    s.Cut("a handful of light", Frame(vyrn.At({0, 1, 0}), 6)
                                    .Lens(24)
                                    .From(ToSun - 20)
                                    .Above(3.4f)
                                    .Frame(0.5f, 0.62f)
                                    .Stop(11)
                                    .Rises(-2.2f)
                                    .Lit(ToSun - 70, 25, Earth, 1.8f));
    // His climb takes 5.2 seconds and is cut off after 4, so he doesn't come to rest in this shot.
    s.Wait(4);

    // ---- a mouth ----
    vyrn.Plays(hero::Hover(), 0).Moves(At(-5.9f, 0.1f, -16.6f), ToSun - 30, 0.001f);
    s.Sky("Sunset");
    s.Cut("row behind row", Frame(Fixed(At(-5.2f, 1.3f, -15)), 5)
                                .Lens(28)
                                .From(ToSun + 158)
                                .Above(0.2f)
                                .Frame(0.5f, 0.5f)
                                .Stop(11)
                                .Pushes(0.06f)
                                .Lit(ToSun + 95, 10, Earth, 2.2f)
                                .Lit(ToSun - 60, 30, Sun, 1));
    s.Wait(0.01f);
    s.Wait(0.7f);
    vyrn.Moves(At(-3.3f, 0.2f, -15.9f), ToSun - 50, 2);  // he makes room for it
    // The move takes 2 of these 3.1 seconds; for the rest he hangs still before the open lump.
    s.Wait(3.1f);

    // ---- a hole that has his shape ----
    vyrn.Moves(At(1.6f, -7.5f, -6), ToSun, 0.001f);
    shell.Comes();
    // The camera looks towards the sun from behind the shell. Its height follows from the sun's
    // slope, -9.6 * 0.135 = -1.3 metres, so a change of `Low` moves it along.
    s.Cut("his shape", Frame(Fixed(At(0, 1.25f, 0)), 6.6f)
                           .Lens(35)
                           .From(ToSun + 180)
                           .Above(-9.6f * Low)
                           .Frame(0.5f, 0.48f)
                           .Stop(16)
                           .Shaky(0.1f));
    s.Wait(0.01f);
    s.Wait(2.4f);
    // Brings him to 0.6 metres behind the shell in 2.6 seconds. Only 1.3 + 0.9 = 2.2 pass before
    // the next move takes over, so he glides into it without a stop.
    vyrn.Moves(At(0, 0, -0.6f), ToSun, 2.6f);
    s.Wait(1.3f);
    vyrn.Recovers(0.5f);
    // He takes on the shell's pose on the way, before the last move puts him into it; it has to
    // match by the time he arrives.
    cast::Shell::Pose(vyrn, 1.1f);
    s.Wait(0.9f);
    vyrn.Moves(At(0, 0, 0), ToSun, 0.5f);
    shell.Fills(1, 0.4f);
    // The clasp sounds after 0.35 seconds, just before the shell is filled at 0.4 and he arrives
    // at 0.5.
    s.Wait(0.35f);
    s.Sound("film/clasp", 0.9f);
    s.Wait(1.4f);

    // ---- what isn't there ----
    const Point crook = vyrn.At(cast::Shell::Small);
    vyrn.Feels(Wonder, 0.4f);
    s.Sky("Space");  // white on a face
    s.Cut("it fits", Frame(vyrn.At({-0.15f, 1.52f, 0}), 1.35f)
                         .Lens(50)
                         .From(ToSun - 9.1f)
                         .Above(0.17f)
                         .Frame(0.5f, 0.5f)
                         .Stop(16)
                         .Shaky(0.05f)
                         .Lit(ToSun - 60, 20, Earth, 1.2f));
    s.Wait(1.3f);
    vyrn.Looks(crook, 1, 0.1f).Feels(Missing, 0.9f);
    s.Wait(2.4f);
    s.Shows("nullite burst", At(-0.66f, 1.1f, 0.1f), 0.1f, 2);
    // The hiss breaks off with the burst, within 0.05 seconds. What follows plays without it.
    s.Silence(hiss, 0.05f);
    s.Sound("foe/ricochet-1", 0.3f);
    s.Wait(1.5f);

    // ---- vanilla ----
    constexpr float Looks = ToSun + 100;
    // About 85 metres from the shell, so that neither it nor the lumps get into the close picture
    // of his face.
    const Vec3 aside = At(60, 8, -60);
    vyrn.Moves(aside, Looks, 0.001f).Lowers(Left, 0.01f).Lowers(Right, 0.01f);
    shell.Goes();
    // The drop's time starts after his jump aside is done, and is the zero for both its path and
    // its visibility.
    const float floats = s.Now + 0.01f;
    const Ref<SceneObject> vanilla = cast::Drop(s);
    // The drop is placed relative to his mouth at each moment, so it reaches him even if he sways.
    // Its distance shrinks evenly to nothing in 3.1 seconds. He eats it after 2.2 + 0.85 = 3.05,
    // when 1 - 3.05 / 3.1 = 0.016 of the way is left, some 6 millimetres. Change one of those
    // waits and the 3.1 has to follow.
    const Point drop = [=, mouth = vyrn.At({0, 1.655f, 0.13f})](float t) {
        const float away = 1 - engine::Clamp01((t - floats) / 3.1f);
        return mouth(t) + engine::FromEuler(0, Looks, 0) * Vec3(-0.40f, 0.05f, 0.13f) * away;
    };
    s.Brings(vanilla, [=](float t) { return Pose{drop(t), engine::FromEuler(40 * t, 0, 70 * t)}; });
    s.Cut("a drop floats past", Frame(eyes, 0.56f)
                                    .Lens(85)
                                    .From(Looks - 22)
                                    .Above(-0.02f)
                                    .Frame(0.56f, 0.56f)
                                    .Stop(5.6f)
                                    .Lit(Looks + 80, 15, Earth, 1.2f));
    s.Wait(0.01f);
    vyrn.Looks(drop, 0.5f, 0).Feels(Wonder, 0);
    s.Wait(2.2f);
    vyrn.Feels(Tastes, 0.5f);
    s.Wait(0.85f);
    vyrn.Feels(Face({{BrowsUp, 30}}), 0.15f), s.Sound("film/lick", 0.5f);
    // Taken at the lick, so that the drop vanishes with the sound.
    const float eaten = s.Now;
    s.Wait(1.1f);
    vyrn.Feels(Pleased, 0.5f);
    vyrn.Says("to-space/vanilla", "Vanilla.");
    s.Wait(0.9f);
    // Stands down here because `eaten` is known only now. It tests both ends of the time itself:
    // the drop is hidden before it floats in and after it is eaten.
    s.Always([=](float t) {
        vanilla->SetActive(t >= floats && t < eaten);
        vanilla->SetLocalScale(2.4f * (1 + 0.06f * std::sin(t * 5)));
    });

    vyrn.Plays(hero::Hover(), 0);
    s.Sky("Morning");  // it still is, down there
    s.Cut("down there", Frame(vyrn.At({0, 1.55f, 0}), 4).Lens(24).From(180).Above(0.9f).Frame(0.5f, 0.5f).Stop(11));
    // No wait lies between this jump and the cut above, so both happen at once. The frame hangs on
    // a point of his body and goes along with him.
    vyrn.Moves(Returns, 0, 0.001f);
    s.Wait(1.4f);
    s.Silence(air, 1);
}

// Nothing calls `Write` by name; this object hands it over under the film's key when the program
// starts. The sky named here is the one that the last shot returns to.
const StoryFilm Added{films::ToSpaceKey, Write, {.Sky = "Morning"}};

}  // namespace
}  // namespace content
