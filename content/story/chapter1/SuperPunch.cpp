// The fight in the park ends with one punch. It hadn't been reaching for him.
#include "content/effects/Effects.h"
#include "content/foes/Acts.h"
#include "content/hero/clips/HeroClips.h"
#include "content/places/Places.h"
#include "content/staging/Film.h"
#include "content/staging/Giant.h"
#include "content/story/Films.h"
#include "content/story/chapter1/park/Leaves.h"
#include "engine/render/MeshRenderer.h"
#include "game/cinematics/tracks/CapeControlTrack.h"

namespace content {
namespace {

using namespace staging;
using engine::Up;
using enum FaceShape;
using enum engine::SideControl;
constexpr staging::Side Left = staging::Side::Left, Right = staging::Side::Right;
constexpr Color Sun{1, 0.84f, 0.62f};
const Mien Earnest = Face({{Anger, 24}, {Sad, 10}}), Puzzled = Face({{BrowsUp, 44}, {Sad, 24}, {Jaw, 3}}),
           Wonder = Face({{BrowsUp, 50}, {Smile, 22}, {Jaw, 8}});

/// On the island, so far from the trunk: the tree stands in the middle of the lake.
Vec3 At(float east, float north) {
    const Vec3 tree = FindPlace("park")->At;
    const float away = std::hypot(east, north);
    // The slope of the island in two straight pieces that meet at 20 from the trunk, where both
    // give about 1.4. The outer one is steeper and comes down to nought at 25. The fight, 21.1
    // out, gets 1.09 above the place of the tree; where he stands later, 12.95 out, it is 2.30.
    return tree + Vec3(east, away > 20 ? 1.4f - 0.28f * (away - 20) : 2.8f - 0.127f * (away - 9), north);
}

/// Eyes and cracks, from that moment on.
void GoesOut(Screenplay& s, const Giant& who, float at) {
    constexpr float Takes = 0.5f;  // seconds
    // The renderers are gathered once, here, so parts added to the figure later would not turn
    // cold. The value is 0 before that moment and 1 from half a second after it.
    s.Always([=, parts = who.Figure()->InChildren<engine::MeshRenderer>(true)](float t) {
        engine::PropertyBlock ashes;
        ashes.Set("Cold", engine::Clamp01((t - at) / Takes));
        for (const auto& part : parts) part->SetBlock(ashes);
    });
}

void Write(Screenplay& s) {
    // Headings that follow from the places below: from stands to the trunk is 12.6 east and 3
    // south, about 103 degrees, and away points to 233. Change the places and these must change
    // too; the giant's 53 is 233 turned round.
    constexpr float ToTree = 103, ToFoe = 233;
    // This away has length 1, so a factor before it is a distance: the foe stands 4.6 from him.
    const Vec3 fights = At(-18, -11), stands = At(-12.6f, 3), away(-0.8f, 0, -0.6f), trunk = At(0, 0) + Up * 2.f;
    // Where the leaf hangs, worked out from where he will stand. The leaves, the close shot, his
    // gaze and his fingers share this one point and must go on doing so.
    const Vec3 nose = stands + Vec3(0.33f, 1.70f, -0.08f), foe = fights + away * 4.6f;
    Role& vyrn = s.CastHero(fights, ToFoe);
    Giant& mutant = Giant::Enters(s, foes::MutantBody(), foe + Up * 0.6f, 53);
    const auto fire = engine::Instantiate(Effect("furnace"), mutant.Bone(HumanBone::Chest));
    fire->SetLocalPosition({0, 1.2f, -0.7f});
    // The factor takes out the height of the ground, so the centre lies at 1.2 in the world and
    // not 1.2 above the island.
    park::Leaves leaves(s, At(0, 0) * Vec3(1, 0, 1) + Up * 1.2f, 46, 36, 42000, nose);
    s.During<game::CapeControlTrack>(60, {.Main = 2, .Turbulence = 0.6f});

    // ---- one punch, upward ----
    const Vec3 breast = foe + Up * 4.6f;
    mutant.Does(foes::mutant::Barrage(), 0.01f).Looks(vyrn.Acts->Eyes(), 0.01f);
    vyrn.Looks(mutant.Eyes()).Feels(Earnest, 0).Plays(hero::Crouch(), 0);
    s.Wait(1);  // out of the black
    s.Sound("foe/roar-1");
    // The clock is set back after the roar was placed at one second. So the first shot starts at
    // nought, and the roar comes a second into it.
    s.Now = 0;
    s.Cut("one punch",
          Frame(Fixed(fights + away * 2.f + Up * 5.f), 13).Lens(24).From(318).Above(-4.6f).Frame(0.5f, 0.47f).Stop(11));
    s.Wait(2.3f);
    // He stops 0.9 short of the breast and 1.2 below it, which leaves room for the arm. The blow
    // falls after 0.13 of the 0.15, while he is still moving.
    vyrn.Plays(hero::TakeOff(), 0.02f).Moves(breast - away * 0.9f - Up * 1.2f, ToFoe, 0.15f);
    s.Wait(0.13f);
    const float out = s.Now;
    GoesOut(s, mutant, out);
    s.Sound("hero/punch-charged-1"), s.Sound("destruction/explosion-1", 0.7f);
    s.Shows("heavy blow", breast, 2.5f, 2), s.Shows("ember blast", breast, 0.8f, 3), s.Shakes("explosion");
    // Thrown 5 back and 13 up within 0.6; the wait is longer, so it has left before the cut.
    mutant.Does(foes::mutant::Stagger(), 0.03f).Moves(foe + away * 5.f + Up * 13.f, 53, 0.6f);
    s.Wait(0.75f);

    // ---- its last hand ----
    const Vec3 way = engine::Normalised(trunk * Vec3(1, 0, 1) - fights * Vec3(1, 0, 1)), aside(way.z, 0, -way.x);
    const Vec3 lies = fights - way * 3.2f;
    vyrn.Recovers(0.01f).Moves(fights + way * 2.6f + aside * 2.3f, ToFoe, 0.001f);
    // Sunk by 5.9, so that just the upper part shows above the ground, and turned to 53, about six
    // degrees off the way to the tree. The short wait below hides both jumps from the shot.
    mutant.Does(nullptr, 0.01f).Moves(lies - Up * 5.9f, ToFoe - 180, 0.001f);
    s.Wait(0.01f);
    const float reaches = s.Now;
    mutant.Looks(Fixed(trunk + Up * 2.f), 0.01f)
        .Holds(
            Left,
            [=](float t) {
        // Within 1.4 the hand goes from 2.6 to 4.5 towards the tree and from 0.6 to 2.3 in height.
        // The sparks and the wait after them take 1.75, so it has come to rest before he turns his
        // head.
        const float far = Eased((t - reaches) / 1.4f);
        return Grip{lies + way * (2.6f + 1.9f * far) + Up * (0.6f + 1.7f * far) - aside * 0.9f, way * 0.8f + Up,
                    way - Up * 0.8f};
            },
            0.01f);
    s.Cut("not for him", Frame(Fixed(lies + way * 4.4f + Up * 1.9f), 4.8f)  // as one sees it from the tree
                             .Lens(28)
                             .From(ToFoe - 168)
                             .Above(-0.7f)
                             .Frame(0.52f, 0.46f)
                             .Stop(8)
                             .Pushes(0.05f)
                             .Lit(120, 20, Sun, 0.5f));
    for (int i = 0; i < 5; ++i) s.Shows("ember sparks", lies + Up * 0.8f, 0.6f, 3), s.Wait(0.25f);
    s.Wait(0.5f);
    vyrn.Looks(Fixed(trunk), 1, 1).Feels(Puzzled);
    s.Wait(0.9f);
    // The figure is switched off at this moment, at the end of Write; the dust starts at the same
    // time and covers its going.
    const float crumbles = s.Now;
    s.Shows("crumbles", lies + Up, 2, 4), s.Shows("crumbles", fights + Up, 1, 4);
    s.Sound("destruction/debris-1", 0.8f);
    s.Wait(0.7f);

    // ---- nobody ----
    s.Shows("fire", lies, 0.6f, 60);  // smoke over the meadow
    // Placed 1.7 west and 0.4 north of his goal, from where the way there is again 103 degrees: he
    // walks straight ahead into the picture.
    vyrn.Moves(stands - Vec3(1.7f, 0, -0.4f), ToTree, 0.001f);
    s.Wait(0.01f);
    vyrn.Goes(stands, ToTree, 0.9f).Looks(Fixed(trunk - Up));
    s.Cut("nobody", Frame(Fixed(stands + Up * 1.3f), 2.5f)
                        .Lens(50)
                        .From(340)
                        .Above(-0.1f)
                        .Frame(0.56f, 0.5f)
                        .Stop(5.6f)
                        .Pushes(0.05f)
                        .Lit(60, 20, Sun, 0.6f));
    s.Wait(2.2f);
    s.Cut("a leaf", Frame(Fixed(nose), 0.48f).Lens(85).From(8).Frame(0.42f, 0.52f).Stop(5.6f).Lit(60, 20, Sun, 0.9f));
    vyrn.Looks(Fixed(nose)).Feels(Puzzled);
    s.Wait(1);
    // The hand takes 0.6 to get there and the wait is 0.65, so the leaf is touched after the
    // fingers have arrived. The grip is tied to the leaf's point and not to his body.
    vyrn.Holds(
        Right,
        [=](float) {
        return Grip{nose + Vec3(-0.03f, -0.13f, -0.07f), {0.3f, 1, 0.3f}, {1, -0.2f, 0}, 0.8f, true};
        },
        0.6f);
    s.Wait(0.65f);
    leaves.Touch();
    s.Sound("film/tock", 0.3f);
    s.Wait(0.9f);

    // ---- and then the whole tree ----
    vyrn.Lowers(Right, 1).Looks(Fixed(At(4, 4) + Up * 22.f), 1, 0.4f).Feels(Wonder, 1);
    s.Sound("film/morning", 0.9f);
    s.Cut("the whole tree", Frame(Fixed(stands + Up * 1.4f), 7.2f)
                                .Lens(21)
                                .From(290)
                                .Above(-0.9f)
                                .Frame(0.5f, 0.2f)
                                .Stop(16)
                                .Pushes(0.06f));
    s.Wait(4.2f);

    // ---- over the open park, where the sky is free above him ----
    vyrn.Moves(stands, ToTree + 180, 0.001f);
    s.Wait(0.01f);
    // Opposite the trunk and twice as far away, then raised by 14, so his gaze passes over the
    // open park.
    vyrn.Looks(Fixed(stands - (trunk - stands) * 2.f + Up * 14.f), 1, 0.3f);
    s.Cut("and the sky", Frame(Fixed(stands + Up * 1.2f), 3.2f)
                             .Lens(24)
                             .From(ToTree)
                             .Above(-0.5f)
                             .Frame(0.5f, 0.3f)
                             .Stop(16)
                             .Pushes(0.04f));
    s.Wait(2.8f);
    // Set up last, because both moments have to be known. The blaze goes out a tenth after the
    // blow, the body when it crumbles, and since t alone decides, earlier frames still show them.
    s.Always([=, figure = mutant.Figure()](float t) {
        figure->SetActive(t < crumbles);
        fire->SetActive(t < out + 0.1f);
    });
}

const StoryFilm Added{films::SuperPunchKey, Write, {.Sky = "Morning", .Leaves = game::SequenceEndAnimation::Idle}};

}  // namespace
}  // namespace content
