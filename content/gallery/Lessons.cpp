// What instruction cards show, where no play by a script can: short scenes, one after the other, each called like its
// film. `tools/previews lessons` takes them.
#include "content/effects/Effects.h"
#include "content/figures/clips/Mishaps.h"
#include "content/foes/Acts.h"
#include "content/foes/Foes.h"
#include "content/hero/clips/Blows.h"
#include "content/hero/clips/Feats.h"
#include "content/hero/clips/HeroClips.h"
#include "content/interface/Panel.h"
#include "content/interface/Screens.h"
#include "content/modelling/Inks.h"
#include "content/scenes/game/GameScene.h"
#include "content/sequences/Sequences.h"
#include "content/staging/Crust.h"
#include "content/staging/Film.h"
#include "content/staging/Giant.h"
#include "content/story/cast/Cast.h"
#include "content/story/chapter1/park/Park.h"
#include "content/story/chapter1/reception/Reception.h"
#include "game/cinematics/tracks/CapeControlTrack.h"
#include "game/sky/TavroSkyStaticPreset.h"

namespace content {
namespace {

using namespace staging;
using engine::Ref, engine::SceneObject, engine::Up;

// Degrees about the vertical. He flies to greater x facing East, to smaller x facing West, and
// what stands ahead of him at North has the greater z.
constexpr float North = 0, East = 90, South = 180, West = 270;
// Read by Fly and Calls; the other scenes last as long as their waits add up to.
constexpr float Lasts = 2.6f;  // seconds of each film

/// A scene of its own: he stands there from its first picture on.
void Begin(Screenplay& s, Role& vyrn, const char* name, Vec3 place, float facing, Shot shot) {
    // Each scene begins on a whole second. The 0.01 moves on a scene that ended exactly on one: a
    // Now of 3 gives 4, and 7.2 gives 8.
    s.Now = std::ceil(s.Now + 0.01f);
    s.Cut(name, std::move(shot.Shaky(0.1f)));
    // A move of a millisecond is as good as a jump. The point 20 m ahead takes his gaze off
    // whatever an earlier scene gave him to look at, such as the sign in Calls.
    vyrn.Moves(place, facing, 0.001f).Recovers(0).Looks(vyrn.At({0, 1.7f, 20}));
    // Lets the millisecond of the jump pass, so that the scene's first real move starts from the
    // new place.
    s.Wait(0.01f);
}

/// In a place that holds him he only hovers.
void NoFlying(Screenplay& s, Role& vyrn, reception::Reception& hall) {
    // The same spot where Write casts him.
    const Vec3 stands = reception::At(0, 0, 3);
    s.Sky("Indoors");
    Begin(s, vyrn, "no-flying", stands, North,
          Frame(Fixed(stands + Up * 1.5f), 4.4f).Lens(28).From(205).Above(0.3f).Frame(0.46f, 0.5f).Stop(11));
    // Now goes back 0.2 s for this one call, so that the hall is switched on shortly before the
    // cut and is already so in the first picture. Putting it forward again leaves the timing of
    // the scene as it was.
    s.Now -= 0.2f, hall.SwitchOn(), s.Now += 0.2f;
    s.Wait(0.35f);
    // He is up after 0.7 s and the wait is 1 s, so he hangs at 1.1 m for 0.3 s before he sinks.
    vyrn.Plays(hero::Hover(), 0.2f).Moves(stands + Up * 1.1f, North, 0.7f);
    s.Wait(1.0f);
    vyrn.Moves(stands, North, 0.65f);
    // Shorter than the 0.65 s of the descent: the landing begins to blend in 0.05 s before his
    // feet arrive.
    s.Wait(0.6f);
    vyrn.Plays(hero::LandSoftly(), 0.1f);
    s.Wait(0.5f);
}

/// Three blows, and it has had enough.
void Punch(Screenplay& s, Role& vyrn) {
    const Vec3 stands = reception::At(0, 0, 7), hangs = stands + Vec3(0.1f, 1.45f, 1.55f);
    // A design called "drone" has to be in the list, since the result of the search is used
    // without a test.
    const auto design = std::ranges::find(FoeDesigns(), std::string_view("drone"), &FoeDesign::Name);
    const Ref<SceneObject> drone = cast::Put("drone", design->Make(modelling::DetailLevel::Near), s.Stage());
    Begin(s, vyrn, "punch", stands, North,
          Frame(Fixed(stands + Vec3(0, 1.2f, 0.8f)), 3.2f).Lens(35).From(258).Frame(0.5f, 0.5f).Stop(11));
    // The callback below is handed over before a single blow is timed. It holds its own copy of
    // this pointer, so it sees the times that the loop further down adds to the shared list.
    const auto hits = std::make_shared<std::vector<float>>();
    drone->SetLocalScale(0.55f);
    // The whole pose is worked out from t and the list of hits, and nothing is carried from one
    // frame to the next. The drone is hidden until just before the cut, so that earlier scenes
    // don't show it.
    s.Always([=, begins = s.Now - 0.1f](float t) {
        drone->SetActive(t >= begins);
        Vec3 thrown(0.05f * std::sin(t * 3), 0.06f * std::sin(t * 2.1f), 0);
        float tilts = 0;
        for (size_t i = 0; i < hits->size(); ++i) {
            const float since = t - (*hits)[i];
            // By the time the film plays, the list holds all three hits, also those still to come
            // at t.
            if (since < 0) continue;
            const bool isLast = i + 1 == hits->size();
            // A blow before the last pushes the drone away and lets it swing back: 2.8 * since *
            // exp(-6 * since) is greatest after a sixth of a second, at about 0.17 m. The last one
            // sends it off at 16 m a second, so half a second later it is 8 m away and 1.5 m
            // higher.
            thrown.z += isLast ? 16 * since : 0.35f * since * std::exp(-6 * since) * 8;
            thrown.y += isLast ? 3 * since : 0;
            // The early blows tip it by 34 degrees at once, of which about 12 are left after 0.2
            // s; after the last it spins by 500 degrees a second.
            tilts += isLast ? -500 * since : -34 * std::exp(-5 * since);
        }
        drone->SetPose({hangs + thrown, engine::FromEuler(tilts, South, 0)});
    });
    s.Wait(0.2f);
    for (const hero::Blow blow : {hero::Blow::Cross, hero::Blow::Hook, hero::Blow::Uppercut}) {
        vyrn.Plays(hero::Strike(blow), 0.06f);
        // Waits for the moment in the clip when the fist lands, so that the recoil and the sparks
        // share that time.
        s.Wait(hero::TimesOf(blow).Hits);
        hits->push_back(s.Now);
        s.Shows("power sparks", hangs - Vec3(0, 0, 0.5f), 1, 1);
        // The rest of the way to Opens, counted from the start of the blow; there the next blow
        // takes over.
        s.Wait(hero::TimesOf(blow).Opens - hero::TimesOf(blow).Hits);
    }
    s.Wait(1.1f);
}

/// From the water up over the roofs.
void Fly(Screenplay& s, Role& vyrn) {
    // 210 m to the west and 119 m up in the 2.8 s of the move, on average 75 m a second over the
    // ground.
    const Vec3 from(1330, 1, 330), to(1120, 120, 330);
    s.Sky("Morning");
    Begin(s, vyrn, "fly", from, West,
          Frame(vyrn.At({0, 1, 0}), 8).Lens(24).From(72).Above(1.6f).Frame(0.5f, 0.4f).Stop(16));
    // The move takes 0.2 s longer than the scene waits, so he is still under way when the picture
    // ends.
    vyrn.Plays(hero::Fly(), 0).Moves(to, West, Lasts + 0.2f);
    s.Wait(Lasts);
}

/// When its fire goes out, he is there.
void StayClose(Screenplay& s, Role& vyrn) {
    const Vec3 foe = park::Mutant, stands = foe + Vec3(-1.2f, 0, -9.5f);
    Giant& mutant = Giant::Enters(s, foes::MutantBody(), foe + Up * 0.2f, South);
    const Ref<SceneObject> fire = engine::Instantiate(Effect("furnace"), mutant.Bone(HumanBone::Chest));
    fire->SetLocalPosition({0, 1.2f, -0.7f});
    Begin(s, vyrn, "stay-close", stands, North,
          Frame(Fixed(foe + Vec3(-0.4f, 3, -4)), 8.6f).Lens(28).From(236).Above(-1.6f).Frame(0.5f, 0.48f).Stop(11));
    mutant.Does(foes::mutant::Stagger(), 0.3f);
    // He sets off at 0.75 s, a twentieth of a second after the fire is out. Whoever changes one of
    // the two times must change the other, or he flies into the flames.
    const float out = s.Now + 0.7f;
    s.Always([=](float t) { fire->SetActive(t < out); });
    s.Wait(0.75f);
    vyrn.Plays(hero::Fly(), 0.1f).Moves(foe + Vec3(-0.5f, 2.6f, -2.3f), North, 0.5f);
    // Less than the half second of his flight, so the blow begins while he is still closing in.
    s.Wait(0.42f);
    vyrn.Plays(hero::ChargedBlow(), 0.05f);
    s.Wait(hero::ChargedHits);
    s.Shows("heavy blow", foe + Vec3(-0.3f, 4.2f, -1.2f), 2, 2);
    // Written at the moment of the hit: the giant is driven 6 m north, away from him, while it
    // goes on facing south.
    mutant.Does(foes::mutant::Stagger(), 0.05f).Moves(foe + Vec3(0.4f, 1.4f, 6), South, 0.5f);
    s.Wait(1.1f);
}

/// Somebody needs him; he turns there.
void Calls(Screenplay& s, Role& vyrn) {
    using namespace modelling;
    constexpr modelling::Ink Pink{0xFF1F6A, modelling::Finish::Glow}, White{0xFFFFFF, modelling::Finish::Glow};
    const Vec3 stands = HeroStart, calls = stands + Vec3(-3, 6.5f, 26);
    Model sign;  // as on the screen: a plate with a flame
    // The box is a square turned by 45 degrees, so the plate stands on a corner. The flame lies at
    // z -0.1, in front of the plate's face at -0.06, on the side that looks towards him; the last
    // point, at -0.14, gives it a raised middle.
    sign += Box({-1, -1, -0.06f}, {1, 1, 0.06f}, Pink).Turn(0, 0, 45) + Hull({{-0.42f, -0.5f, -0.1f},
                                                                              {0.42f, -0.5f, -0.1f},
                                                                              {-0.55f, -0.1f, -0.1f},
                                                                              {0.55f, -0.1f, -0.1f},
                                                                              {0.08f, 0.75f, -0.1f},
                                                                              {0, -0.1f, -0.14f}},
                                                                             White);
    const Ref<SceneObject> marker = cast::Put("marker", sign, s.Stage());
    Begin(s, vyrn, "calls", stands, 28,
          Frame(vyrn.At({0, 1.2f, 0}), 4).Lens(24).From(192).Above(0.5f).Frame(0.62f, 0.4f).Stop(16));
    const float comes = s.Now + 0.5f;
    s.Always([=](float t) {
        // The upper limit takes the sign away again, so that the scenes after this one are free of
        // it.
        marker->SetActive(t >= comes && t < comes + Lasts);
        marker->SetPose({calls + Up * (0.25f * std::sin(t * 4)), engine::FromEuler(0, -20, 0)});
        // It grows to one and a half times its size in a quarter of a second. The 0.01 keeps the
        // scale above zero when it has only just come.
        marker->SetLocalScale(1.5f * Eased((t - comes) / 0.25f) + 0.01f);
    });
    s.Wait(0.8f);
    // First the sign, 0.3 s later his eyes, and another 0.3 s later his body: the order makes the
    // turn read as an answer to the call.
    vyrn.Looks(Fixed(calls), 1, 0.5f);
    s.Wait(0.3f);
    // He began at 28 degrees, so 336 lies 52 degrees to his left, past the direction of the sign.
    vyrn.Goes(stands + Vec3(-0.2f, 0, 0.35f), 336, 1);
    s.Wait(1.5f);
}

/// A man in the air, then in his arms.
void Catch(Screenplay& s, Role& vyrn, Role& olm) {
    const Vec3 hovers(375, 120, -452);
    Begin(s, vyrn, "catch", hovers + Vec3(-26, -9, 0), East,
          Frame(Fixed(hovers + Up * 1.2f), 3.7f).Lens(35).From(166).Above(0.4f).Frame(0.5f, 0.5f).Stop(11));
    // The faller is put 9 m above the meeting point in a millisecond, and the short wait after it
    // lets that jump finish before the fall begins.
    olm.Moves(hovers + Vec3(0.42f, 9, 0), North, 0.001f).Plays(clips::Falling(), 0);
    s.Wait(0.01f);
    olm.Moves(hovers + Vec3(0.42f, 0.9f, 0), North, 0.95f);
    vyrn.Plays(hero::Fly(), 0);
    s.Wait(0.25f);
    // He starts 0.25 s after the faller and needs 0.68 s, so he is there at 0.93 s; the fall ends
    // at 0.95 s. The two lengths have to be changed together.
    vyrn.Moves(hovers, East, 0.68f);
    s.Wait(0.6f);
    vyrn.Plays(feats::Catch(), 0.08f);
    // Comes at 0.85 s, a tenth before the fall would have ended, and replaces its last part with a
    // softer way down into the arms, from about 0.9 m above the hover point to 0.22 m.
    olm.Plays(clips::CarriedInArms(), 0.18f).Moves(hovers + Vec3(0.42f, 0.22f, 0), North, 0.25f);
    s.Wait(0.3f);
    // Both sink by the same half metre in the same half second, 0.22 to -0.28 for the man carried,
    // so he does not slip out of the arms.
    vyrn.Moves(hovers - Up * 0.5f, East, 0.5f), olm.Moves(hovers + Vec3(0.42f, -0.28f, 0), North, 0.5f);
    s.Wait(0.4f);
    vyrn.Plays(feats::Cradle(), 0.3f).Looks(olm);
    s.Wait(1.2f);
}

/// The crust bursts.
void Violet(Screenplay& s, Role& vyrn) {
    const Vec3 stands = HeroStart + Vec3(0, 0, 4);
    Crust stone(s, vyrn, {0, 0.35f, 0.14f});
    Begin(s, vyrn, "violet", stands, South,
          Frame(vyrn.At({0, 1.15f, 0}), 2.5f).Lens(50).From(196).Frame(0.5f, 0.5f).Stop(5.6f));
    // Written a little before the cut, like the switch in NoFlying, so that he is already encased
    // in the first picture.
    s.Now -= 0.1f, stone.Grows(0.001f), s.Now += 0.1f;
    vyrn.Plays(feats::Trapped(), 0);
    // Every 0.42 s the cracks reach further, and the last of them leaves 0.3 s before he breaks
    // free.
    for (const float far : {0.3f, 0.65f, 1.2f}) {
        s.Wait(0.42f);
        stone.Beats(), stone.Cracks(far, 0.1f);
    }
    s.Wait(0.3f);
    vyrn.Plays(feats::BreaksFree(), 0.05f);
    s.Wait(feats::BreaksFreeAt * 0.5f);
    stone.Bursts();
    s.Wait(1.2f);
}

/// The ring arrives at the disc, and that is when.
void RightThen(Screenplay& s, Role& vyrn) {
    constexpr float Size = 420, Meets = 1.5f;  // canvas units, seconds
    constexpr engine::Color Waits{0, 0.65f, 1, 0.65f}, Right{0.1f, 1, 0.35f, 0.6f};
    const Vec3 stands = HeroStart + Vec3(0, 0, 4);
    const Panel screen = Panel::Screen("prompt", int(Order::Subtitles), s.Stage());
    // Disc and ring have the same box, so at a scale of 1 the ring lies on the rim of the disc.
    const Ref<Ring> disc = screen.Ring("Disc", {C, 0, 0, Size, Size}, Ring::Disc),
                    ring = screen.Ring("Ring", {C, 0, 0, Size, Size}, 22);
    screen.Icon("Fist", {C, 0, 0, 200, 200}, "fist", Glove, 3);
    Begin(s, vyrn, "right-then", stands, 196,
          Frame(vyrn.At({0, 1.15f, 0}), 3.1f).Lens(35).From(210).Frame(0.5f, 0.5f).Stop(8));
    vyrn.Plays(hero::DrawBack(), 0.3f);
    const float begins = s.Now, meets = begins + Meets;
    s.Always([=](float t) {
        // Hides the whole panel outside this scene, and 0.45 s after the meeting.
        const bool isShown = t >= begins && t < meets + 0.45f;
        screen.Object()->SetActive(isShown);
        disc->Color = t < meets ? Waits : Right;
        ring->Color = engine::White.WithAlpha(0.25f + 0.7f * engine::Clamp01((t - begins) / Meets));
        // From double size to 1 in Meets seconds: at 0.75 s it stands at 1.5, or 630 units. After
        // the meeting max holds it at 1, so it does not shrink into the disc. The disc changes
        // colour at the same instant.
        ring->Object()->SetLocalScale(1 + std::max(0.f, (meets - t) / Meets));
    });
    // No other wait stands between begins and here, so the blow starts exactly at meets.
    s.Wait(Meets);
    vyrn.Plays(hero::ChargedBlow(), 0.05f);
    s.Wait(1.4f);
}

// Casts the hall and both roles once and hands them to every scene that needs them. The scenes
// share the one running time s.Now, and each Begin moves it on, so a scene can be added or taken
// out without changing times in the others.
void Write(Screenplay& s) {
    reception::Reception hall(s);
    Role& vyrn = s.CastHero(reception::At(0, 0, 3), North);
    // Kept 300 m below the start until Catch fetches him, so that he is in no earlier picture.
    Role& olm = cast::Olm(s, HeroStart - Up * 300.f, North);
    // One cape track runs under all the scenes; a longer list has to fit into its 60 seconds too.
    s.During<game::CapeControlTrack>(60, {.Main = 2.5f, .Turbulence = 0.6f});
    s.Wait(3);  // out of the black
    // The commas keep the order from left to right. Only NoFlying and Fly name a sky, so the
    // others depend on what was set before them, and a scene that changes its place can change its
    // light.
    NoFlying(s, vyrn, hall), Punch(s, vyrn), Fly(s, vyrn), StayClose(s, vyrn), Calls(s, vyrn), Catch(s, vyrn, olm),
        Violet(s, vyrn), RightThen(s, vyrn);
}

Ref<game::SequenceInstance> MakeLessons() {
    const Ref<game::SequenceInstance> film = MakeSequence("lessons", Write);
    // The same sky that NoFlying names, so the film starts in the light of its first scene.
    film->StartLightingPreset = engine::Resources::Load<game::TavroSkyStaticPreset>("skies/Indoors");
    return film;
}
// Takes the function, not the film: nothing is built until somebody asks for the sequence.
const Sequence Added{"lessons", MakeLessons, "trials"};

}  // namespace
}  // namespace content
