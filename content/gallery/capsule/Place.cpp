/*
 * Models a room with a capsule, a screen, a switch and a door, synthesises the sounds that belong
 * to it, and describes the looks of two people. Building a Place makes the meshes once and keeps
 * handles to the parts that can change afterwards, such as the lever, the door leaf and the
 * materials of glass and lamps. Shapes set by Put are modelled round their own origin and then
 * moved to their spot. The sound functions pass a maker to Effect, which wraps it in a recipe with
 * a name and the common version and gets a clip for it.
 */
#include "content/gallery/capsule/Place.h"

#include "content/figures/clothes/Wardrobe.h"
#include "content/modelling/Inks.h"
#include "content/modelling/Model.h"
#include "content/sounds/music/Band.h"
#include "content/sounds/synth/Elements.h"

namespace content::capsule {
namespace {

// Goes into the recipes of all the sounds here, so a new value concerns the unchanged ones too.
constexpr const char* Version = "1";  // another one after each change of a sound

using namespace modelling;
using namespace modelling::ink;
using engine::NewObject, engine::Ref, engine::SceneObject, engine::Radians;
using modelling::Finish, modelling::Ring, modelling::Layer;
using staging::Chance;

// ---- the place ----

constexpr Ink Wall{0x7E8C98}, Panel{0x66727E, Finish::Coat}, Floor{0x78828C, Finish::Coat},
    Metal{0x8A949E, Finish::Coat};
constexpr Ink Teal{0x2BD9C4, Finish::Glow}, Amber{0xFFB04A, Finish::Glow}, Red{0xFF2A1C, Finish::Glow},
    Cold{0xCFE8FF, Finish::Glow};

// Each call creates its own material, so a value set on one part, such as Power, leaves the others
// as they are.
Ref<engine::MeshRenderer> Put(const char* name, const Model& model, const char* shader = "Set", Vec3 at = Vec3(0)) {
    const auto renderer = NewObject(name)->Add<engine::MeshRenderer>();
    renderer->Object()->SetPosition(at);
    renderer->Mesh = engine::Mesh::Create(model.Mesh(), name);
    renderer->Materials = {engine::Material::Create(shader)};
    return renderer;
}

// The whole room becomes a single mesh, as nothing in it moves; the capsule is a second one, round
// its own origin.
void BuildRoom() {
    Model m;
    m += Box({-4.6f, -0.2f, -5.4f}, {4.6f, 0, 3.8f}, Floor);
    // Seams of the floor plates, raised 2 mm so that they do not flicker against the floor.
    for (int i = -4; i <= 4; ++i) m += Box({i - 0.006f, 0, -5.4f}, {i + 0.006f, 0.002f, 3.8f}, Dark);
    for (int i = -5; i <= 3; ++i) m += Box({-4.6f, 0, i - 0.006f}, {4.6f, 0.002f, i + 0.006f}, Dark);
    m += Box({-4.8f, 0, 3.7f}, {4.8f, 3.6f, 3.9f}, Wall) + Box({-4.8f, 0, -5.6f}, {4.8f, 3.6f, -5.4f}, Wall);
    m += Box({-4.8f, 0, -5.6f}, {-4.6f, 3.6f, 3.9f}, Wall) + Box({4.6f, 0, -5.6f}, {4.8f, 3.6f, 3.9f}, Wall);
    for (int i = -4; i <= 4; ++i) {  // ribs and panels of the north wall
        m += Box({i * 1.02f - 0.05f, 0, 3.6f}, {i * 1.02f + 0.05f, 3.6f, 3.7f}, Panel);
        // The bays -1, 0 and 1 stay bare, so panels hang only to the left and right of the middle.
        if (std::abs(i) > 1) m += Box({i * 1.02f - 0.38f, 1.2f, 3.62f}, {i * 1.02f + 0.38f, 2.5f, 3.7f}, Panel);
    }
    for (int i = 0; i < 6; ++i)  // machines along the walls, with small lights
        for (const float side : {-1.f, 1.f}) {
            const float z = 2.9f - i * 1.05f;
            // The right wall gets machines at z = 2.9, 1.85 and 0.8 only; the left one goes on to
            // -2.35.
            if (side > 0 && i > 2) continue;  // there is the door
            m += Box({side * 4.2f - 0.35f, 0, z - 0.42f}, {side * 4.2f + 0.35f, 2.1f, z + 0.42f}, Iron).Bevel(0.02f);
            for (int k = 0; k < 12; ++k) {
                // The first number runs from 0 to 71 over twelve lights on six machines, and the
                // second is 2 for the left wall and 4 for the right, so each light is decided by
                // its own pair.
                if (Chance(k + i * 12, int(side) + 3) < 0.45f) continue;
                const float y = 0.5f + k * 0.125f, at = z - 0.3f + 0.55f * Chance(k, i);
                // The machine's front is at 3.85 from the middle, and the light spans 3.841 to
                // 3.849, so it stands just before the front and is not swallowed by it.
                m += Box({side * 3.845f - 0.004f, y, at}, {side * 3.845f + 0.004f, y + 0.018f, at + 0.045f},
                         Chance(k, i + 7) < 0.16f ? Amber : Teal);
            }
        }
    for (const float x : {-2.3f, 2.5f}) {  // desks in the back, papers, a mug
        m += Box({x - 0.8f, 0.72f, -3.9f}, {x + 0.8f, 0.76f, -3.1f}, Metal);
        for (const float leg : {-0.74f, 0.74f})
            m += Box({x + leg - 0.03f, 0, -3.8f}, {x + leg + 0.03f, 0.72f, -3.2f}, Iron);
        m += Box({x - 0.3f, 0.761f, -3.6f}, {x - 0.08f, 0.77f, -3.3f}, Chalk) +
             Drum(0.04f, 0.1f, 12, Chalk).At(x + 0.1f, 0.76f, -3.3f);
    }
    // Every second pipe hangs 5 cm lower, and the pipes 0 and 3 are of the lighter metal.
    for (int i = 0; i < 5; ++i)  // pipes under the ceiling, and down to the capsule
        m += Bar({-4.6f, 3.25f - 0.05f * (i % 2), 3.3f - i * 0.16f}, {4.6f, 3.25f - 0.05f * (i % 2), 3.3f - i * 0.16f},
                 0.05f, i % 3 ? Iron : Metal, 8);
    // Each goes up from the capsule's head and then spreads towards the wall: x = 0.34 ends at
    // 0.816.
    for (const float x : {-0.34f, 0.f, 0.34f})
        m += Bar({x, 2.78f, 2.4f}, {x, 3.1f, 2.5f}, 0.055f, Dark, 8) +
             Bar({x, 3.08f, 2.48f}, {x * 2.4f, 3.3f, 3.7f}, 0.055f, Dark, 8);
    Put("room", m);

    Model c;  // the capsule: a foot, a head, and a back of metal
    c += Lathe({{0.95f, 0}, {0.95f, 0.08f}, {0.78f, 0.16f}, {0.74f, 0.3f}, {0, 0.3f}}, 40, Metal);
    c += Lathe({{0, 2.5f}, {0.72f, 2.5f}, {0.76f, 2.62f}, {0.6f, 2.8f}, {0, 2.84f}}, 40, Metal);
    // Outline of a curved wall 6 cm thick: 13 points along the outer arc from -1.2 to 1.2 radians,
    // then 13 back along the inner one. The way back must run in reverse, or the outline would
    // cross itself.
    std::vector<Vec2> shell;
    for (int i = 0; i <= 12; ++i) shell.push_back({std::sin((i - 6) * 0.2f) * 0.72f, std::cos((i - 6) * 0.2f) * 0.72f});
    for (int i = 12; i >= 0; --i) shell.push_back({std::sin((i - 6) * 0.2f) * 0.66f, std::cos((i - 6) * 0.2f) * 0.66f});
    c += Stack({{0.3f, shell}, {2.5f, shell}}, Panel);
    for (const float side : {-1.f, 1.f})
        c += Box({side * 0.66f - 0.03f, 0.3f, -0.05f}, {side * 0.66f + 0.03f, 2.5f, 0.1f}, Metal);
    Put("capsule", c, "Set", Capsule);
}

/// The screen beside it.
Ref<engine::MeshRenderer> BuildMonitor(Vec3 at, float facing) {
    // The stand reaches down by the height of the screen itself, so its foot meets the floor
    // however high the monitor is placed.
    Model m;
    m += Box({-0.33f, -0.21f, 0.004f}, {0.33f, 0.21f, 0.05f}, Dark).Bevel(0.01f);
    m += Bar({0, -0.2f, 0.05f}, {0, -at.y, 0.12f}, 0.022f, Metal, 8) + Drum(0.2f, 0.03f, 20, Metal).At(0, -at.y, 0.12f);
    Put("monitor", m, "Set", at)->Object()->SetEulerAngles({0, facing, 0});
    // The picture is a mesh apart, as it needs texture coordinates and its own material. It lies 4
    // mm before the casing, which begins at z = 0.004.
    engine::MeshData quad;
    quad.Positions = {{-0.31f, -0.19f, 0}, {-0.31f, 0.19f, 0}, {0.31f, 0.19f, 0}, {0.31f, -0.19f, 0}};
    quad.Uvs = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
    quad.Corners = {0, 1, 2, 0, 2, 3};
    const auto screen = NewObject("screen")->Add<engine::MeshRenderer>();
    screen->Object()->SetPosition(at);
    screen->Object()->SetEulerAngles({0, facing, 0});
    screen->Mesh = engine::Mesh::Create(std::move(quad));
    screen->Materials = {engine::Material::Create("Pulse")};
    return screen;
}

/// A lever on a column: down ends it, up wakes him.
Ref<SceneObject> BuildSwitch(std::shared_ptr<engine::Material>& lights) {
    // Gives two things back: the lever as result, and through the parameter the column's material.
    // That material covers both coloured bands, so its Power changes them together.
    Model m;
    m += Box({-0.12f, -Switch.y, -0.2f}, {0.12f, 0.17f, 0.04f}, Iron).Bevel(0.015f);
    // The bands are 4 mm wider than the column on each side, or they would vanish inside it.
    m += Box({-0.124f, -0.16f, -0.204f}, {0.124f, -0.12f, 0.044f}, Red) +
         Box({-0.124f, 0.1f, -0.204f}, {0.124f, 0.13f, 0.044f}, Cold);
    lights = Put("column", m, "Set", Switch)->Materials[0];
    lights->Set("Power", 0.5f);
    // Modelled from its pivot outwards, so turning the object swings the handle round its
    // mounting.
    Model lever;
    lever +=
        Bar({0, 0, 0}, {0, 0, 0.2f}, 0.014f, Metal, 8) + Bar({-0.07f, 0, 0.2f}, {0.07f, 0, 0.2f}, 0.018f, Enamel, 10);
    return Put("lever", lever, "Set", Switch)->Object();
}

// Frame, light and leaf share one origin, but only the leaf is returned, so it can be moved alone.
Ref<SceneObject> BuildDoor() {
    Model frame, leaf;
    frame += Box({-0.06f, 0, -0.75f}, {0, 2.35f, -0.62f}, Metal) + Box({-0.06f, 0, 0.62f}, {0, 2.35f, 0.75f}, Metal) +
             Box({-0.06f, 2.25f, -0.75f}, {0, 2.4f, 0.75f}, Metal);
    Put("door frame", frame, "Set", Door);
    leaf += Box({-0.02f, 0, -0.62f}, {0.03f, 2.25f, 0.62f}, Panel);
    Model light;
    // A little smaller than the leaf and set behind its front, so from the room it shows only when
    // the leaf gives way.
    light += Box({0.02f, 0, -0.6f}, {0.04f, 2.2f, 0.6f}, Cold);
    Put("corridor", light, "Set", Door)->Materials[0]->Set("Power", 1.4f);
    return Put("door", leaf, "Set", Door)->Object();
}

std::shared_ptr<engine::Material> BuildGlass() {
    Solid pane;
    constexpr int Panes = 36;
    for (int i = 0; i < Panes; ++i) {
        // The panes cover 95 to 265 degrees, about 4.7 each. One pane's end is computed just like
        // the next one's beginning, so no gap opens between them. Their heights, 0.3 to 2.5, meet
        // the capsule's foot and head.
        const float a = Radians(95 + 170.f * i / Panes), b = Radians(95 + 170.f * (i + 1) / Panes);
        pane.Faces.push_back(
            {{Polar(Glass, b, 0.3f), Polar(Glass, b, 2.5f), Polar(Glass, a, 2.5f), Polar(Glass, a, 0.3f)}, Chalk, 60});
    }
    Model m;
    m += pane;
    return Put("glass", m, "Frost", Capsule)->Materials[0];
}

// ---- sounds ----

using namespace synth;

// Puts the given name under a common prefix. The loop flag only marks the recipe; the maker has to
// deliver a signal whose end fits its beginning.
std::shared_ptr<engine::SoundClip> Effect(const char* name, Kind kind, Recipe::Maker make, bool loops = false,
                                          double louder = 0) {
    Recipe recipe = Once(std::string("scene/") + name, kind, 1, std::move(make), louder);
    recipe.Loops = loops;
    recipe.Data = Version;
    return staging::Make(recipe);
}

Signal MakeHum() {
    Signal hum = Noise(12).Brown(30).LowPass(240).Tail(0.2).Loop(12).Full() * 0.8;
    // Each tone fits a whole number of swings into the 12 s, even 150.5 Hz with 1806, so the loop
    // closes without a click. Keep to that when changing a pitch or the length.
    hum.Add(synth::Sine(12, 50), 0, 0.25).Add(synth::Sine(12, 100), 0, 0.12).Add(synth::Sine(12, 150.5), 0, 0.04);
    return hum.Add(Noise(12).Tail(0.2).BandPass(1900, 0.5).Loop(12).Full(), 0, 0.05);
}
Signal MakeBeep() {
    return synth::Sine(0.16, 932)
        .Shape({{0, 0}, {0.008, 1}, {0.12, 0.8}, {0.16, 0}})
        .Tail(0.9)
        .Room(0.5, 0.9, 0.35, 4000);
}
Signal MakeKlaxon() {
    // The blast lasts 0.75 s of 1.6, so its echo has the rest of the loop to die away before the
    // next one.
    Signal horn(1.6);
    horn.Add(Saw(0.75, {{0, 290}, {0.1, 415}, {0.75, 405}}).LowPass(1500).Fade(0.03, 0.12), 0);
    return horn.Drive(1.5).BandPass(700, 0.5).Tail(0.8).Room(1, 1.6, 0.5, 2600).Loop(1.6);
}
Signal MakeClunk() {
    return Thump(160, 55, 0.25)
        .Add(synth::Plate(420, 0.5, 0.002), 0, 0.5)
        .Add(Tap(0.004), 0.05, 0.7)
        .Tail(0.8)
        .Room(0.8, 1.2, 0.35);
}
Signal MakeDoor() {
    // The hiss falls from 2600 to 900 while the leaf slides, and the thump at 0.62 s, shortly
    // before the end, is its stop.
    return (Noise(0.7).BandPass({{0, 2600}, {0.7, 900}}, 0.6).Fade(0.02, 0.3) * 0.5)
        .Add(Thump(120, 50, 0.3), 0.62)
        .Tail(0.9)
        .Room(1, 1.3, 0.4);
}
Signal MakeThaw() {
    Signal hiss =
        Noise(5).BandPass({{0, 700}, {1.5, 4200}, {5, 1800}}, 0.5).Shape({{0, 0}, {0.25, 1}, {1.6, 0.5}, {5, 0.01}});
    // Forty cracks strewn over the hiss; their spread of 4 s after the first 0.3 s keeps them
    // within its 5 s.
    for (int i = 0; i < 40; ++i)
        hiss.Add(Splinter(2500 + 4500 * synth::Chance()), 0.3 + 4 * synth::Chance(), 0.06 + 0.1 * synth::Chance());
    return hiss.Room(1, 2, 0.4);
}
// Two beats, the second 0.26 s later, lower and softer.
Signal MakeHeart() { return Thump(72, 38, 0.22).Add(Thump(60, 34, 0.2), 0.26, 0.7).Tail(0.4).LowPass(300); }

/// Grief's leap of a fifth, alone; at the end it is the hero's.
music::Piece WriteWaking() {
    using namespace music;
    // Six chords for six bars, which at tempo 76 and four beats a bar last about 19 s. Bars are
    // counted from 0: the choir enters with bar 3 and so needs just the last three chords, and
    // drum and cymbal mark bar 4, where the horns begin. A change in length has to be made in all
    // of these.
    const Harmony all = Chords("Bm | G | D/F# | A7sus | D | D");
    // clang-format off
    return {.Tempo = 76, .Bars = 6, .Chords = all, .Tracks = {
        {&Cello, Melody("<.45 _:1 B2:1 F#3:2 | D3:1.5 A3:.5 A3:2 | <.6 D3:1.5 A3:.5 A3:2 | B3:1.5 F#4:.5 F#4:2 | _:4 | _:4 |"), 0, -0.1, 0.7},
        {&Horns, Melody("_:4 | _:4 | _:4 | _:4 | <.7 D4:1.5 A4:.5 !A4:2 | B4:1 F#5:3 |"), 2, 0, 0.7, true},
        {&Strings, Held(all, 4, 50, 74, 0.4), -6, 0, 0.7, true},
        {&Carpet, Held(all, 3, 38, 60, 0.4), -8, 0, 0.5, true},
        {&Choir, FromBar(3, Held(Chords("A7sus | D | D"), 3, 57, 76, 0.5)), -5, 0, 0.8, true},
        {&CymbalRoll, AtBars({4}, 2, 2), -12, -0.2},
        {&GreatDrum, AtBars({4}, 3), -4}}};
    // clang-format on
}

}  // namespace

// Only the hum and the klaxon are marked as looping, and both makers close their signals with
// Loop.
std::shared_ptr<engine::SoundClip> Hum() { return Effect("hum", Kind::Air, MakeHum, true, 1); }
std::shared_ptr<engine::SoundClip> Beep() { return Effect("beep", Kind::Clicks, MakeBeep, false, 7); }
std::shared_ptr<engine::SoundClip> Klaxon() { return Effect("klaxon", Kind::Horns, MakeKlaxon, true, 2); }
std::shared_ptr<engine::SoundClip> Clunk() { return Effect("clunk", Kind::Blows, MakeClunk, false, -5); }
std::shared_ptr<engine::SoundClip> DoorOpens() { return Effect("door", Kind::Blows, MakeDoor, false, -12); }
std::shared_ptr<engine::SoundClip> Thaw() { return Effect("thaw", Kind::Beams, MakeThaw, false, -5); }
std::shared_ptr<engine::SoundClip> Heart() { return Effect("heart", Kind::Blows, MakeHeart, false, -8); }
std::shared_ptr<engine::SoundClip> Waking() {
    return Effect("waking", Kind::Music, [] { return music::Perform(WriteWaking(), false); });
}

Place::Place() {
    BuildRoom();
    Glass = BuildGlass();
    Screen = BuildMonitor(Monitor, -12);
    // One call fills two members: the lever is returned, and the column's material comes through
    // the argument.
    Lever = BuildSwitch(Column);
    Doors = BuildDoor();
    for (const float x : {-3.f, 3.f}) {
        Model lamp;
        lamp += Drum(0.1f, 0.16f, 12, Red) + Drum(0.13f, 0.03f, 12, Iron).At(0, 0.16f, 0);
        // Kept from left to right, each lamp with a material of its own, so they can be lit
        // separately.
        AlarmLights.push_back(Put("alarm", lamp, "Set", {x, 2.95f, 3.45f})->Materials[0]);
    }
}

// ---- the people ----

Look Mara() {
    using namespace wear;
    // clang-format off
    return {.Build = {1, 0.1f, 0.15f}, .Height = 1.69f, .Proportions = {.Legs = 1.02f, .Neck = 0.7f, .Head = 1.04f},
            .Face = {.Age = 0.12f, .Jaw = -0.5f, .Eyes = 0.6f, .Lips = 0.3f, .Cheekbones = 0.6f}, .Hair = HairStyle::PonyTail(),
            .SkinColour = Color::Hex(0xc98d66), .HairColour = Color::Hex(0x2b1b14), .EyeColour = Color::Hex(0x6a4526), .LipColour = Color::Hex(0xa8554a),
            .Wears = Trousers(Color::Hex(0x2c3440)) + OpenCoat(Color::Hex(0xc4cace), Color::Hex(0x2f6f78)) + Shoes(Color::Hex(0x2f2420))};
}
Look Otto() {
    using namespace wear;
    // Fields not named here keep the defaults of Look. Named ones must stay in the order in which
    // the struct declares them, or it does not compile.
    return {.Build = {0, 0.3f, 0.2f}, .Height = 1.79f, .Proportions = {.Neck = 0.7f, .Head = 1.04f},
            .Face = {.Age = 0.75f, .Jaw = 0.2f, .Nose = 0.5f, .Brows = 0.2f, .Length = 0.2f}, .Hair = HairStyle::Combed(),
            .SkinColour = Color::Hex(0xe2b08c), .HairColour = Color::Hex(0x9a9a9c), .EyeColour = Color::Hex(0x5d7f99), .OnHead = {{Headgear::Glasses}},
            .Wears = Trousers(Color::Hex(0x3b3a3e)) + OpenCoat(Color::Hex(0xc6c2b6), Color::Hex(0x6b4a3a)) + Shoes(Color::Hex(0x2f2420))};
    // clang-format on
}

}  // namespace content::capsule
