// Up there somebody sits in his place. It doesn't fit.
#include "content/hero/clips/HeroClips.h"
#include "content/staging/Film.h"
#include "content/story/Films.h"
#include "content/story/cast/Shell.h"
#include "content/story/chapter6/Brood.h"

namespace content {
namespace {

using namespace staging;
using namespace brood;
using engine::Ref, engine::SceneObject, engine::Up;
using enum FaceShape;
constexpr Color Earth{0.45f, 0.62f, 1}, Sunny{1, 0.88f, 0.72f}, Cold{0.45f, 1, 0.88f};
constexpr float ToSun = InTheEvening.Compass;

const Mien Offended = Face({{Anger, 34}, {BrowsUp, 8}}), Puzzled = Face({{BrowsUp, 40}, {Anger, 8}});

void Write(Screenplay& s) {
    const Vec3 midst = Midst;
    // Turns an offset from his place into a world point, with ahead along the sun's compass angle:
    // at(0, 0.4, 17) lies 17 in front of him and a little higher. It may capture by reference, as
    // it is used up within Write.
    const auto at = [&](float right, float up, float ahead) {
        return midst + engine::FromEuler(0, ToSun, 0) * Vec3(right, up, ahead);
    };
    const Vec3 hangs = at(0, 0.4f, 17);
    cast::Shell shell(s, hangs, ToSun, InTheEvening.Steep);
    cast::PutLumps(s, {at(-24, -3, 30), engine::FromEuler(0, ToSun - 24, 0)}, true);
    Role& vyrn = s.CastHero(midst, ToSun);
    const Point his = vyrn.Acts->Eyes();

    // ---- in his place ----
    const Ref<SceneObject> thief = PutLarva(s.Stage(), 0.72f);
    // Two timelines that start at 0. The functions given to Always copy the pointers, not the
    // values, so the keys which Write adds further down still reach every larva.
    const auto turned = std::make_shared<Moves<float>>(0.f), comes = std::make_shared<Moves<float>>(0.f);
    s.Always([=, place = shell.His](float t) {
        // It wriggles as long as its back is turned: the factor falls from 1 to 0 with the turn,
        // so it holds still once it looks at him.
        const float tries = std::sin(t * 5.3f) * (1 - (*turned)(t));
        thief->SetPose(place * Pose{{0.02f + 0.04f * tries, 1.05f, 0.1f},
                                    engine::FromEuler(-78 + 64 * (*turned)(t), 180 * (*turned)(t), 9 * tries)});
    });
    // ---- and all the others, their backs to him ----
    constexpr int Many = 26;
    for (int i = 0; i < Many; ++i) {
        const auto larva = PutLarva(s.Stage(), 0.9f + 0.5f * Chance(i));
        // Even ones go to the left, odd ones to the right, and at least 3.4 off the middle unless
        // Chance goes below 0. That keeps the view open to the one in his place.
        const float aside = (i % 2 ? 1.f : -1.f) * (3.4f + 17 * Chance(i, 1)), high = 13 * (Chance(i, 2) - 0.42f);
        const Vec3 place = at(aside, high, 8 + 20 * Chance(i, 3));
        const float late = 0.35f * Chance(i, 4);
        s.Always([=](float t) {
            // Each reads the same timeline a little late, so a single key turns them all, though
            // not in step.
            const float turn = (*turned)(t - late);
            // Chance is asked anew on each call. It has to give the same answer for the same
            // numbers, or the larvae would tremble.
            const engine::Quat back =
                                   engine::FromEuler(20 * (Chance(i, 5) - 0.5f), ToSun + 50 * (Chance(i, 6) - 0.5f), 0),
                               looks = engine::LookRotation(midst + Up * 1.5f - place);
            // They stop at 85 % of the way: one that began 20 away from him still keeps 3.
            const Vec3 now = Mix(place, midst + Up * 1.2f, 0.85f * (*comes)(t - 0.5f * late));
            larva->SetPose({now + Up * (0.15f * std::sin(t * 1.3f + float(i))), glm::slerp(back, looks, turn)});
        });
    }

    Heard& air = s.Sound("air/space", 0.5f, 30, 1, 1);
    vyrn.Plays(hero::Hover(), 0);
    s.Cut(
        "open and empty",
        Frame(Fixed(at(0, 1, 6)), 13).Lens(28).From(ToSun + 168).Above(1.5f).Frame(0.5f, 0.46f).Stop(11).Pushes(0.07f));
    s.Wait(3.3f);
    s.Cut("his place", Frame(Fixed(hangs + Up * 1.15f), 4.6f)
                           .Lens(50)
                           .From(ToSun + 180)
                           .Above(-9.6f * 0.292f)
                           .Frame(0.5f, 0.5f)
                           .Stop(11)
                           .Shaky(0.1f)
                           .Lit(ToSun + 150, 10, Cold, 0.8f));
    s.Sound("foe/alien-1", 0.4f);
    s.Wait(2.4f);
    vyrn.Recovers(0.01f).Looks(Fixed(hangs + Up * 1.4f)).Feels(Puzzled, 0);
    const Shot face = Frame(his, 0.66f)
                          .Lens(75)
                          .From(ToSun + 20)
                          .Frame(0.46f, 0.56f)
                          .Stop(4)
                          .Lit(ToSun - 60, 15, Earth, 1.1f)
                          .Lit(ToSun + 75, 15, Sunny, 0.35f);
    s.Cut("he sees it", Shot(face));
    s.Wait(1);
    vyrn.Feels(Offended, 0.4f);
    s.Wait(0.5f);

    // ---- all the others turn round ----
    turned->Add(s.Now + 0.25f, 0.5f, 1);
    s.Cut("they turn round",
          Frame(vyrn.At({0, 1.5f, 0}), 2.6f).Lens(24).From(ToSun + 172).Above(0.3f).Frame(0.32f, 0.34f).Stop(11));
    s.Wait(0.25f);
    s.Sound("foe/alien-2", 0.7f);
    s.Wait(1.55f);
    s.Cut("that one", Shot(face));
    s.Wait(0.3f);
    vyrn.Says("alien-space-start/mine", "That one's mine.");
    s.Wait(0.4f);
    vyrn.Plays(hero::Hover(), 0);
    s.Cut("in their midst",
          Frame(vyrn.At({0, 1.55f, 0}), 4).Lens(24).From(ToSun + 180).Above(0.5f).Frame(0.5f, 0.5f).Stop(11));
    s.Wait(0.35f);
    // This takes 1.5 seconds, but the film waits just 0.95 more: it ends while they are still on
    // their way.
    comes->Add(s.Now, 1.5f, 1);
    s.Sound("foe/alien-3", 1);
    s.Wait(0.95f);
    s.Silence(air, 0.05f);
}

const StoryFilm Added{films::AlienSpaceStartKey, Write, {.Sky = "Space", .EndsBlack = true}};

}  // namespace
}  // namespace content
