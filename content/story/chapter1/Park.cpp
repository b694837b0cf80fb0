// A meadow before a giant tree. Something burns there, and hides somebody.
#include "content/story/chapter1/park/Park.h"
#include "content/effects/Effects.h"
#include "content/foes/Acts.h"
#include "content/hero/clips/HeroClips.h"
#include "content/places/Places.h"
#include "content/props/Props.h"
#include "content/sounds/speech/Speakers.h"
#include "content/sounds/synth/Elements.h"
#include "content/staging/Film.h"
#include "content/staging/Giant.h"
#include "content/story/Films.h"
#include "content/story/cast/Cast.h"
#include "game/cinematics/tracks/CapeControlTrack.h"

namespace content {
namespace {

using namespace staging;
using engine::Up;
using enum FaceShape;
constexpr staging::Side Left = staging::Side::Left, Right = staging::Side::Right;
// On the compass north is towards larger z, and a body turned South looks back along it.
constexpr float North = 0, South = 180;
constexpr Color Sky{0.6f, 0.74f, 1}, Fire{1, 0.45f, 0.16f}, Sunny{1, 0.86f, 0.6f};

const Mien Earnest = Face({{Anger, 24}}), Polite = Face({{BrowsUp, 44}, {Jaw, 3}, {Smile, 6}});

/// Two words that one could understand if he weren't on fire.
Recipe BurntWords() {
    return Once(
        "film/burnt-words", Kind::Foes, 1,
        [] {
        // Half speed and the cut above 1300 Hertz take away what makes words clear; the distortion
        // between them roughens what is left.
        synth::Signal words = speech::Say(speech::Boy, "One minute.").Speed(0.5).Boost(150, 6).Drive(5).LowPass(1300);
        // The noise is measured on the slowed words, so it lasts exactly as long as they do.
        return words.Add(synth::Noise(words.Seconds()).BandPass(900, 0.5).Full(), 0, 0.12).Room(1.2, 1.5, 0.25);
        },
        2);
}

/// As if there were something behind him that nobody may see.
Hold Spread(const Giant& who, staging::Side side, float trembles) {
    // Mirrors the hand to its own side, 3.9 from the middle. It also shifts the phase: the two
    // hands are two radians apart and don't tremble in step. With trembles at 1 they move 6 cm up
    // and down, with 0 they keep still.
    const float out = side == Left ? -1.f : 1.f;
    return [=, figure = who.Figure()](float t) {
        const float up = 4.6f + trembles * 0.06f * std::sin(t * 7 + out);
        return Grip{figure->Position() + figure->Rotation() * Vec3(out * 3.9f, up, 0.7f),
                    figure->Rotation() * Vec3(out, 0.12f, 0.1f), figure->Rotation() * engine::Forward};
    };
}

void Write(Screenplay& s) {
    // The bench hangs on the place of the foe, the hiding place on the tree. If one of them is
    // moved, look again at the shots that show both.
    const Vec3 foe = park::Mutant, lands = park::Hero, bench = foe + Vec3(-2.6f, 1.05f, -6.2f);
    const Vec3 tree = FindPlace("park")->At, hides = tree + Vec3(4.4f, 2.9f, -7.5f);
    // He waits 90 above his landing place until the second shot brings him down.
    Role& vyrn = s.CastHero(lands + Up * 90.f, North);
    Role& mira = cast::Mira(s, hides, South);
    Giant& mutant = Giant::Enters(s, foes::MutantBody(), foe + Up * 0.6f, South);
    // Tied to the chest bone, so the blaze goes along with whatever act the body plays.
    engine::Instantiate(Effect("furnace"), mutant.Bone(HumanBone::Chest))->SetLocalPosition({0, 1.2f, -0.7f});
    Fear fear(s);
    s.During<game::CapeControlTrack>(60, {.Main = 2, .Turbulence = 0.6f});

    // ---- it doesn't fall ----
    modelling::Model wood;
    props::Bench(wood);
    const auto burns = cast::Put("bench", wood, s.Stage());
    burns->SetPose({bench, engine::FromEuler(7, 158, -11)});
    engine::Instantiate(Effect("fire"), engine::Pose{bench + Up * 0.3f}, burns.Raw())->SetLocalScale(0.42f);
    s.Leaves(burns);
    // Both are kept because they are silenced by name after the landing.
    Heard& air = s.Sound("air/park-day", 0.5f, 30, 1, 0.5f);
    Heard& crackles = s.Sound("destruction/fire-loop", 0.4f, 30, 0.5f, 1);
    vyrn.Plays(hero::FallFreely(), 0);
    mutant.Looks(Fixed(lands + Up * 8.f), 0.01f);
    s.Cut("a bench", Frame(Fixed(bench + Up * 0.1f), 5.2f)
                         .Lens(24)
                         .From(170)
                         .Above(-0.55f)
                         .Frame(0.27f, 0.22f)
                         .Stop(5.6f)
                         .Pushes(0.07f)
                         .Pull(1.9f, mutant.Eyes()));
    s.Wait(2.0f);
    // The arms go up at slightly different speeds, or the giant would look like a machine. They
    // stay up until both are lowered for the roar.
    mutant.Holds(Left, Spread(mutant, Left, 1), 0.9f).Holds(Right, Spread(mutant, Right, 1), 0.8f);
    s.Sound("foe/stone-move-1", 0.4f);
    s.Wait(1.7f);

    // ---- he lands ----
    vyrn.Moves(lands, North, 0.35f);
    s.Cut("he lands",
          Frame(Fixed(lands + Up * 1.2f), 5.4f).Lens(24).From(212).Above(-0.7f).Frame(0.70f, 0.34f).Stop(11));
    s.Wait(0.35f);
    vyrn.Plays(hero::LandHard(), 0.02f);
    Heard& thuds = s.Sound("hero/land-hero");
    fear.Shows("landing", lands), s.Shakes("landing");
    s.Wait(0.42f);
    // Only now, 0.42 after the impact, so that the thud is heard before the silence cuts it off
    // together with air and fire.
    fear.Begins();
    for (Heard* stops : {&air, &crackles, &thuds}) s.Silence(*stops, 0.05f);
    s.Sound("film/hiccup", 1.5f);
    mutant.Looks(vyrn.Acts->Eyes(), 0.5f);
    s.Wait(0.7f);
    // The first loop was silenced, so this is a new one, at a quarter of the volume and coming in
    // slowly.
    s.Sound("destruction/fire-loop", 0.1f, 30, 1.5f, 1);  // the bench burns on
    vyrn.Plays(hero::Rise());
    s.Wait(0.9f);

    // ---- two words ----
    vyrn.Recovers(0.01f).Looks(mutant.Eyes()).Feels(Earnest, 0);
    s.Cut("two words", Frame(mutant.Eyes(), 3.4f).Lens(70).From(206).Above(-1.4f).Frame(0.54f, 0.56f).Stop(5.6f));
    s.Wait(0.3f);
    // The length is taken from the finished clip, and both subtitle and wait use it. Another
    // recipe for the words therefore needs no new numbers here; 0.35 of quiet follows.
    const auto words = s.Spoken("park/burnt", "…n… …n…", Make(BurntWords()));
    const float speaks = s.LengthOf(*words->audioClip);
    s.During<game::SubtitleTrack>(speaks, {words});
    s.Wait(speaks + 0.35f);
    s.Cut("pardon", Frame(vyrn.Acts->Eyes(), 0.62f)
                        .Lens(75)
                        .From(24)
                        .Frame(0.44f, 0.58f)
                        .Stop(4)
                        .Lit(330, 16, Fire, 0.8f)
                        .Lit(250, 20, Sky, 1));
    s.Wait(0.55f);
    vyrn.Feels(Polite, 0.25f).Leans(5, 0.4f);
    s.Wait(0.2f);
    vyrn.Says("park/pardon", "Pardon?");
    s.Wait(0.5f);

    // ---- past its hip ----
    s.Again();
    vyrn.Leans(0, 0.01f).Feels(Earnest, 0.01f);
    // The act needs the arms, so the two holds from the first scene are given up in the same
    // moment.
    mutant.Does(foes::mutant::Blast(), 0.15f).Lowers(Left, 0.5f).Lowers(Right, 0.5f);
    s.Sound("foe/roar-1"), s.Shakes("explosion");
    s.Cut("it roars", Frame(Fixed(foe + Up * 4.4f), 9.5f).Lens(24).From(190).Above(-3.9f).Frame(0.5f, 0.5f).Stop(11));
    s.Wait(1.1f);
    // She takes up her pose within a hundredth of a second, right at the cut, so nobody sees her
    // get into it.
    mira.Looks(Fixed(lands)).Leans(34, 0.01f).Takes(Stooping(), 0.01f);
    // With so long a lens the angle has to be exact: at a hundred metres, three quarters of a
    // degree already shift the camera by 1.3 metres, and with it what stands in front of her.
    s.Cut("something yellow", Frame(Fixed(hides + Up * 1.0f), 3.1f)
                                  .Lens(920)
                                  .From(180.75f)
                                  .Above(-0.9f)
                                  .Frame(0.62f, 0.46f)
                                  .Stop(11)
                                  .Shaky(0.1f)
                                  .Lit(130, 20, Sunny, 3.2f));
    s.Wait(0.55f);
    mira.Stands(0.3f).Leans(16, 0.3f).Goes(hides + Vec3(-4.4f, 0.1f, 1.8f), 330, 2.6f);  // away behind the root
    s.Wait(1.1f);
    vyrn.Plays(hero::Hover(), 0).Recovers(0.01f);
    // He looks north and the camera stands south of him, so one sees his back and the giant
    // beyond.
    s.Cut("before it", Frame(vyrn.At({0, 1.2f, 0}), 4.4f).Lens(24).From(South).Above(0.8f).Frame(0.5f, 0.42f).Stop(16));
    // No act at all, and the gaze let go: both fade over 0.4 and are done before the wait of 0.9
    // ends.
    mutant.Does(nullptr, 0.4f).LooksAhead(0.4f);
    s.Wait(0.9f);
    mutant.GoesOn();
}

const StoryFilm Added{films::ParkKey, Write, {.Sky = "EarlyMorning", .Leaves = game::SequenceEndAnimation::Idle}};

}  // namespace
}  // namespace content
