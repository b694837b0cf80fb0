// "The Thief": a chase and the end of a fight, on a roof at night. Nobody says much.
#include "content/figures/People.h"
#include "content/figures/clips/Mishaps.h"
#include "content/gallery/Gallery.h"
#include "content/hero/Hero.h"
#include "content/hero/clips/HeroClips.h"
#include "content/modelling/Inks.h"
#include "content/modelling/Model.h"
#include "content/staging/Film.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"

namespace content {
namespace {

using namespace staging;
using enum engine::SideControl;
using enum FaceShape;
using modelling::Ink, modelling::Box;
constexpr auto Right = staging::Side::Right;
constexpr Color Moon{0.45f, 0.62f, 1}, Warm{1, 0.66f, 0.34f}, Own{1, 0.12f, 0.4f};

// Everything goes into one model and so into one mesh with one material; nothing on the set can be
// moved on its own afterwards.
void BuildRoof() {
    modelling::Model m;
    m += Box({-12, -0.3f, -4}, {44, 0, 4}, Ink(0x7C7F86, modelling::Finish::Coat));
    for (const float z : {-4.f, 3.7f}) m += Box({-12, 0, z}, {44, 0.5f, z + 0.3f}, Ink(0x6A6E76));
    // Nine blocks, one every 6 m from x = -9, all between z = 2.2 and 3.4 and so clear of the
    // chase along z = 0.
    for (int i = 0; i < 9; ++i)
        m += Box({i * 6.f - 9, 0, 2.2f}, {i * 6.f - 7.4f, 1.1f + 0.6f * Chance(i), 3.4f}, Ink(0x59616B)).Bevel(0.04f);
    for (int i = 0; i < 60; ++i) {  // the city: dark, with lit windows
        // The houses are at least 4 m wide but only 3.1 m apart, so neighbours overlap and leave
        // no gap in the row.
        const float x = i * 3.1f - 60, z = 18 + 40 * Chance(i, 1), width = 4 + 6 * Chance(i, 2),
                    height = 4 + 26 * Chance(i, 3);
        for (const float side : {1.f, -1.f}) {
            // Mirrors the row to the other side. The box is 8 m deep, so on the negative side it
            // begins at -z - 8 and its front, facing the roof, lies at -z.
            const float near = side > 0 ? z : -z - 8;
            m += Box({x, -30, near}, {x + width, height, near + 8}, Ink(0x222A36));
            for (int k = 0; k < 26; ++k) {
                // One metre less than the width keeps a window of 0.45 m on its wall: at most it
                // ends 0.15 m before the corner. The whole number in the height puts the windows
                // on storeys 1.6 m apart.
                const float at = x + 0.4f + (width - 1) * Chance(k, i),
                            up = height - 1 - 1.6f * float(int(12 * Chance(k, i + 5)));
                // The windows stand 1 to 3 cm proud of the front wall, so that the two surfaces
                // don't flicker into each other.
                const float face = side > 0 ? near - 0.02f : near + 8.02f;
                m += Box({at, up, face - 0.01f}, {at + 0.45f, up + 0.7f, face + 0.01f},
                         Ink(Chance(k, i + 9) < 0.7f ? 0xC08A48 : 0x5C8CA8, modelling::Finish::Glow));
            }
        }
    }
    const auto roof = engine::NewObject("roof")->Add<engine::MeshRenderer>();
    roof->Mesh = engine::Mesh::Create(m.Mesh(), "roof");
    roof->Materials = {engine::Material::Create("Set")};
}

// Runs along the film's clock: what stands between two waits begins at the same moment, and Wait
// moves on. Shot lengths are therefore the sums of the waits up to the next Cut.
void Write(Screenplay& s) {
    BuildRoof();
    engine::Camera::Main()->Background = {0.01f, 0.016f, 0.03f};
    Role& thief = s.Cast("thief", RandomPerson(12, Crowd::Men), speech::YoungMan, {0, 0, 0}, 90);
    Role& hero = s.Cast("hero", HeroLook(), speech::Hero, {-16, 6.5f, 0.4f}, 90);
    // Gives a target that is worked out anew for each time t, so a shot follows its role. It keeps
    // a bare pointer to the role's Acts, which must outlive the shots.
    const auto with = [&](const Role& who, Vec3 offset) {
        return [body = who.Acts.get(), offset](float t) { return body->BodyAt(t).Position + offset; };
    };
    // clang-format off
    for (int i = 0; i < 3; ++i)
        s.Hang({.Place = {i * 11.f, 5, 3.4f}, .At = {i * 11.f + 0.8f, 0, 0}, .Light = Warm, .Strength = 34, .Cone = 95, .Soft = 0.1f, .Range = 12});
    s.Hang({.Place = {14, 30, -24}, .At = {14, 0, 0}, .Light = Moon, .Strength = 420, .Cone = 360, .Soft = 0.1f, .Range = 80, .InAir = false});
    // clang-format on
    s.Sound("air/street-night", 1, 20);
    s.Sound("music/pursuit-1", 0.7f, 4.9f, 0.2f, 0.1f);

    // ---- the chase: one way across the picture, each shot shorter than the one before ----
    thief.Looks([](float) { return Vec3(60, 1.6f, 0); })
        .Plays(clips::Run(), 0)
        .Moves({21, 0, 0}, 90, 4.05f)
        .Feels(Face({{BrowsUp, 50}, {Jaw, 24}}), 0);
    // He covers 40.2 m in 4.2 s, the thief 21 m in 4.05 s: nearly twice as fast, so he starts 16 m
    // behind and comes down ahead.
    hero.Plays(engine::Clip(10, [](float t) { return hero::Flying(t, {82}); }), 0).Moves({24.2f, 2.4f, 0.1f}, 90, 4.2f);
    s.Cut("he runs", Frame(with(thief, {0.5f, 1.05f, 0}), 2.3f)
                         .Lens(35)
                         .From(172)
                         .Above(-0.45f)
                         .Frame(0.38f, 0.5f)
                         .Shaky(1.4f)
                         .Stop(4));
    s.Wait(1.7f);
    s.Cut("what follows", Frame(with(thief, {0, 1.5f, 0}), 1.3f)
                              .Lens(85)
                              .From(84)
                              .Above(0.1f)
                              .Frame(0.4f, 0.5f)
                              .Shaky(1.8f)
                              .Stop(4)
                              .Lit(130, 20, Warm, 0.8f));
    // The thief looks back only a quarter of a second into the shot, so that one first sees him
    // run and then notice.
    s.Wait(0.25f);
    thief.Looks(hero, 1, 0.8f);
    s.Wait(1.3f);
    s.Cut("over him", Frame(with(hero, {0, 0.3f, 0}), 3.4f)
                          .Lens(24)
                          .From(104)
                          .Above(-2.3f)
                          .Lit(120, -25, Warm, 1.6f)
                          .Frame(0.5f, 0.62f)
                          .Shaky(1.6f)
                          .Stop(5.6f));
    s.Sound("hero/woosh-1");
    // Brings the chase to 3.95 s after shots of 1.7, 1.55 and 0.7 s. The thief's run still has 0.1
    // s to go, so he comes to a stop in the next shot.
    s.Wait(0.7f);

    // ---- the landing: the cut comes two frames before the blow ----
    s.Cut("he lands", Frame(Fixed({24.2f, 0.75f, 0.1f}), 1.9f)
                          .Lens(28)
                          .From(118)
                          .Above(-0.35f)
                          .Frame(0.42f, 0.45f)
                          .Shaky(0.8f)
                          .Stop(4)
                          .Lit(60, 25, Moon, 2));
    // Given while a quarter of a second of the flight remains, this takes him down to the roof in
    // 0.2 s. The heading of 270 turns him back towards the thief, who stops 3.4 m away at x = 21.
    hero.Moves({24.4f, 0, 0.1f}, 270, 0.2f);
    s.Wait(0.12f);
    // Starts 0.08 s before he touches the roof and takes as long to blend in, so the crouch is
    // complete on contact.
    hero.Plays(hero::LandHard(), 0.08f);
    s.Sound("hero/land-hero");
    thief.Recovers(0.3f).Starts(1.3f).Looks(hero).Feels(Face({{BrowsUp, 90}, {Sad, 40}, {Jaw, 30}}), 0.15f);
    s.Wait(1.5f);

    // ---- the end: he could, and doesn't ----
    s.Cut("he rises", Frame(with(hero, {0, 1.25f, 0}), 1.7f)
                          .Lens(35)
                          .From(262)
                          .Above(-0.75f)
                          .Frame(0.5f, 0.5f)
                          .Pushes(0.08f)
                          .Stop(4)
                          .Lit(215, 30, Warm, 1.4f)
                          .Lit(40, 20, Own, 1.5f));
    hero.Plays(hero::Rise(), 0.15f).Looks(thief);
    s.Wait(1.1f);
    hero.Recovers(0.5f);
    s.Wait(0.6f);
    s.Cut("he waits for it",
          Close(thief).From(118).Frame(0.42f, 0.6f).Pushes(0.07f).Lit(65, 20, Moon, 1.6f).Lit(170, 30, Warm, 1.6f));
    // Held for a second and a half with nothing happening; the wait below is the suspense.
    thief.Tenses(1, 0.1f).Shuts(70, 0.5f);
    s.Wait(1.5f);
    // No wait follows, so this 0.4 s movement plays in the next shot, while the hand comes out.
    thief.Shuts(0, 0.4f);
    s.Cut("an open hand", Over(thief, hero, -1).Lens(50).Lit(215, 25, Warm, 1.5f).Lit(40, 20, Own, 1.2f));
    hero.Arm(Right, {{ArmX, -48}, {ArmZ, 8}, {Elbow, 34}, {WristTwist, 70}, {Fingers, 0.12f}, {Index, 0.06f}}, 0.7f);
    // The arm takes 0.7 s, so the line falls before the hand has come to rest.
    s.Wait(0.45f);
    hero.Says("", "The bag, please.");
    // Holds the last shot after the line is given, instead of ending on it.
    s.Wait(1.1f);
}

const GalleryScene Added{"Thief", [] { return Perform(Write); }};

}  // namespace
}  // namespace content
