/*
 * Provides what the film at the grave needs besides its acting: points on the hill, the looks of a
 * figure, a watch and four sounds. At measures from the stone and adds the height of the ground,
 * and the fixed points are derived from it. GiveWatch hangs the watch on the right hand and
 * returns only its second hand, which the caller has to turn. The sounds all pass through Effect,
 * which wraps a maker in a recipe.
 */
#include "content/sequences/grave/Grave.h"

#include "content/figures/clothes/Wardrobe.h"
#include "content/modelling/Inks.h"
#include "content/modelling/Model.h"
#include "content/places/Places.h"
#include "content/sounds/music/Band.h"
#include "content/sounds/synth/Elements.h"
#include "engine/render/MeshRenderer.h"

namespace content::grave {

using engine::Ref, engine::SceneObject, engine::Up;

Vec3 At(float right, float behind) {
    static const Vec3 Hill = FindPlace("graveyard")->At;
    const Vec3 place = Hill + Vec3(right, 0, behind - 3.3f);
    const float out = engine::Distance(place, Hill);
    // The ground falls from 4.6 at the hill's middle to 4.3 at 9 out, then more steeply, to 2.6 at
    // 17. Both slopes give 4.3 at 9, so there is no step between them. At(0, 0) lies 3.3 out,
    // hence 4.6 - 0.11 = 4.49.
    return place + Up * (out < 9 ? 4.6f - 0.3f * out / 9 : 4.3f - 1.7f * (out - 9) / 8);
}
// Worked out as the program starts, so FindPlace has to know the graveyard by then.
const Vec3 Stone = At(0, 0) + Up * 1.4f, Flowers = At(0, -2.9f) + Up * 0.5f;

Look Mara() {
    using namespace wear;
    Look look;
    look.Build = {1, 0.1f, 0.15f}, look.Height = 1.69f, look.Proportions = {.Legs = 1.02f, .Neck = 0.7f, .Head = 1.04f};
    look.Face = {.Age = 0.12f, .Jaw = -0.5f, .Eyes = 0.6f, .Lips = 0.3f, .Cheekbones = 0.6f};
    look.Hair = HairStyle::PonyTail();
    look.SkinColour = Color::Hex(0xc98d66), look.HairColour = Color::Hex(0x2b1b14);
    look.EyeColour = Color::Hex(0x6a4526), look.LipColour = Color::Hex(0xa8554a);
    look.Wears = Trousers(Color::Hex(0x2c3440)) + OpenCoat(Color::Hex(0x3d4f63), Color::Hex(0xd9cfbe)) +
                 Shoes(Color::Hex(0x2f2420));
    return look;
}

Ref<SceneObject> GiveWatch(const staging::Role& who) {
    using namespace modelling;
    static const std::shared_ptr<engine::Material> material = engine::Material::Create("Model");
    const auto put = [](const char* name, const Solid& form, const Ref<SceneObject>& parent) {
        const Ref<SceneObject> object = engine::NewObject(name, parent);
        object->SetLocalPose({});
        const auto renderer = object->Add<engine::MeshRenderer>();
        Model model;
        model += form;
        renderer->Mesh = engine::Mesh::Create(model.Mesh(), name);
        renderer->Materials = {material};
        return object;
    };
    Solid body = Drum(0.031f, 0.012f, 20, ink::Steel) + Drum(0.027f, 0.0002f, 20, ink::Chalk).At(0, 0.0121f, 0) +
                 Box({-0.004f, 0.002f, 0.031f}, {0.004f, 0.010f, 0.041f}, ink::Brass);
    // Twelve marks, 30 degrees apart. They end at a height of 0.0126 and the second hand starts at
    // 0.0128, so it passes over them without touching.
    for (int i = 0; i < 12; ++i)
        body += Box({-0.0009f, 0.0122f, 0.020f}, {0.0009f, 0.0126f, 0.0255f}, ink::Dark).Turn(0, float(i) * 30, 0);
    const Ref<SceneObject> watch = put("watch", body, who.Acts->Bone(HumanBone::RightHand));
    watch->SetLocalPose({{-0.030f, -0.088f, 0.004f}, engine::FromEuler(0, 0, 90)});
    // Its origin lies on the dial's axis, with 0.006 of it behind and 0.023 ahead, so a turn about
    // y sweeps it round the dial.
    return put("second hand", Box({-0.0011f, 0.0128f, -0.006f}, {0.0011f, 0.0134f, 0.023f}, ink::Enamel), watch);
}

// ---- sounds ----

namespace {

std::shared_ptr<engine::SoundClip> Effect(const char* name, Kind kind, Recipe::Maker make, bool loops, double louder) {
    Recipe recipe = Once(std::string("film/one-minute/") + name, kind, 1, std::move(make), louder);
    recipe.Loops = loops, recipe.Data = "1";
    return staging::Make(recipe);
}
synth::Signal MakeTick() {
    synth::Signal ticks(1);
    // The first and third taps are filtered lower than the others, so the sound alternates. From
    // the last tap to the loop's end at 1 is 0.25 again, which keeps the beat even across the
    // seam.
    for (const double at : {0.0, 0.25, 0.5, 0.75})
        ticks.Add(synth::Tap(0.003).HighPass(at == 0 || at == 0.5 ? 2200 : 3000), at, 0.7);
    return ticks.Loop(1);
}
synth::Signal MakeClick() { return synth::Tap(0.004).Add(synth::Tap(0.003), 0.055, 0.6).Tail(0.1); }

/// Grief's fifth, sinking; then nothing for as long as she waits.
music::Piece WriteAlone() {
    using namespace music;
    // One chord to a bar, and the lengths in a bar add up to 4 beats, as 1 + 1.5 + 0.5 + 1 do in
    // the cello's first. At 60 beats a minute the piece lasts 16 seconds.
    const Harmony all = Chords("Bm | G | Em | F#sus");
    // clang-format off
    return {.Tempo = 60, .Bars = 4, .Chords = all, .Tracks = {
        {&Cello, Melody("<.4 _:1 F#3:1.5 B2:.5 B2:1 | D3:1.5 G2:.5 G2:2 | B2:1 E3:3 | F#3:4 |"), 0, -0.1, 0.7},
        {&Piano, Melody("<.3 F#4:4 | D4:4 | B4:2 G4:2 | F#4:4 |"), -5, 0.2, 0.7},
        {&Carpet, Held(all, 3, 38, 60, 0.3), -9, 0, 0.6, true}}};
    // clang-format on
}
/// The same fifth turned upward, and at last it is his.
music::Piece WriteBack() {
    using namespace music;
    // Ten chords for ten bars, which are counted from 0: the horns enter at 7 with three bars and
    // the harp at 4 with six, so both end with the piece. Cymbal and drum are given bar 8, where
    // the strings have their highest mark, .8.
    const Harmony all = Chords("D | Bm | G | A7sus | D | Bm | G | A7sus | D | D");
    // clang-format off
    return {.Tempo = BackTempo, .Bars = 10, .Chords = all, .Tracks = {
        {&Strings, Melody("<.35 _:4 | D4:1.5 A4:.5 A4:2 | B4:1.5 F#4:.5 F#4:2 | E4:4 | <.5 D4:1.5 A4:.5 A4:2 | B4:1.5 F#5:.5 F#5:2 | G5:1 F#5:.5 E5:.5 D5:2 | E5:4 | <.8 D5:1.5 A5:.5 !A5:2 | F#5:4 |"), 0, 0, 0.7, true},
        {&Horns, FromBar(7, Melody("<.6 A3:1 D4:1 E4:1 A4:1 | !D4:1.5 A4:.5 !A4:2 | D5:4 |")), 2, 0, 0.6, true},
        {&Cello, Held(all, 1, 36, 52, 0.5), -3, -0.2, 0.6},
        {&Carpet, Held(all, 3, 50, 70, 0.4), -8, 0, 0.6, true},
        {&Harp, FromBar(4, music::Figure(Chords("D | Bm | G | A7sus | D | D"), "2:.5 3 4 5 6 5 4 3", 50, 0.35)), -9, 0.4, 0.6},
        {&CymbalRoll, AtBars({8}, 2, 2), -10, -0.2},
        {&GreatDrum, AtBars({8}, 3), -5}}};
    // clang-format on
}

}  // namespace

std::shared_ptr<engine::SoundClip> Tick() { return Effect("tick", Kind::Clicks, MakeTick, true, -3); }
std::shared_ptr<engine::SoundClip> Click() { return Effect("click", Kind::Clicks, MakeClick, false, 4); }
std::shared_ptr<engine::SoundClip> Alone() {
    return Effect(
        "alone", Kind::Music, [] { return music::Perform(WriteAlone(), false); }, false, -3);
}
std::shared_ptr<engine::SoundClip> Back() {
    return Effect(
        "back", Kind::Music, [] { return music::Perform(WriteBack(), false); }, false, 0);
}

}  // namespace content::grave
