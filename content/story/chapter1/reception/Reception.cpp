/*
 * Builds a hall from meshes and lamps, then lights it by changes written along the film's time.
 * The constructor puts everything up with both curves at 0 and the lamps at strength 0; the
 * splinters alone have a fixed power of 1. Flash, SwitchOn and Alarm build nothing: they write
 * changes from the script's Now onwards, and the callbacks given to Always read the curves as time
 * runs. A key in the white or the red curve moves whatever mesh was given that curve.
 */
#include "content/story/chapter1/reception/Reception.h"

#include "content/modelling/Inks.h"
#include "content/rooms/Rooms.h"
#include "engine/render/MeshRenderer.h"

namespace content::reception {

using namespace modelling;
using laboratory::Arrival;
using modelling::Finish;
using staging::Chance, staging::Moves;

namespace {

// Put moves each mesh here and At adds the same offset, so models are built round their own
// origin.
constexpr Vec3 Middle{2250, -60, 225};  // below the laboratory
// Zero for At: the light boxes at z -59 stand at 8 in its measure, level with the front lamp.
constexpr float Desk = -67;             // in the measures of its rooms, along z
constexpr Ink Tubes{0xFFFBF2, Finish::Glow}, Red{0xFF2A18, Finish::Glow}, Beam{0x8E979C}, Panel{0xB9C2C4},
    Violet{0x8F55FF, Finish::Glow}, Gem{0x6A2FD8, Finish::Coat};

/// What glows does so as strongly as `power` says.
Ref<engine::MeshRenderer> Put(Screenplay& s, const char* name, const Model& model,
                              std::shared_ptr<Moves<float>> power) {
    const auto renderer = engine::NewObject(name, s.Stage())->Add<engine::MeshRenderer>();
    renderer->Object()->SetPosition(Middle);
    renderer->Mesh = engine::Mesh::Create(model.Mesh(), name);
    renderer->Materials = {engine::Material::Create("Set")};
    // The closure shares the curve itself, so keys added to it after this call still reach the
    // material.
    s.Always([renderer, power](float t) { renderer->Materials[0]->Set("Power", (*power)(t)); });
    return renderer;
}

}  // namespace

Vec3 At(float x, float y, float z) { return Middle + Vec3(x, y, z + Desk); }

Reception::Reception(Screenplay& s)
    : _script(s), _white(std::make_shared<Moves<float>>(0.f)), _red(std::make_shared<Moves<float>>(0.f)) {
    Build();
    Scatter();
    // clang-format off
    _violet = &s.Hang({.Place = At(Lands.x, 0.25f, Lands.z), .Light = {0.55f, 0.30f, 1}, .Strength = 0, .Cone = 360, .Soft = 0.4f, .Range = 7, .InAir = false});
    _above = &s.Hang({.Place = At(-3.9f, 4.7f, 0.2f), .Light = {0.95f, 0.98f, 1}, .Strength = 0, .Cone = 360, .Soft = 0.6f, .Range = 20, .InAir = false});
    _front = &s.Hang({.Place = At(3.5f, 4.4f, 8), .Light = {0.90f, 0.96f, 1}, .Strength = 0, .Cone = 360, .Soft = 0.6f, .Range = 26, .InAir = false});
    _back = &s.Hang({.Place = At(1.5f, 4.4f, -5), .Light = {1, 0.97f, 0.90f}, .Strength = 0, .Cone = 360, .Soft = 0.6f, .Range = 22, .InAir = false});
    _alarm = &s.Hang({.Place = At(-1.5f, 4.6f, 5), .Light = {1, 0.07f, 0.03f}, .Strength = 0, .Cone = 360, .Soft = 0.3f, .Range = 20, .InAir = false});
    _door = &s.Hang({.Place = At(0, 3.2f, 16.6f), .At = At(-4, 0, 2), .Light = {1, 0.06f, 0.03f}, .Strength = 0, .Cone = 150, .Soft = 0.2f, .Range = 26});
    // clang-format on
}

void Reception::Build() {
    Model room;
    laboratory::ArrivalHall(room);
    const float w = Arrival.HalfWidth, h = Arrival.High;
    room += Box({-w, h, Arrival.From}, {w, h + 0.2f, Arrival.To + 1}, Panel);
    // The beams reach 0.45 below the ceiling and the tubes begin at 0.46, so neither cuts into the
    // other.
    for (float z = Arrival.From + 3; z < Arrival.To; z += 4.8f) room += Box({-w, h - 0.45f, z}, {w, h, z + 0.5f}, Beam);
    for (const float side : {-1.f, 1.f}) {
        Model box;
        laboratory::LightBox(box);
        for (Model::Part& part : box.Parts) room += part.Form.At(side * 5.4f, 0, -59);
    }
    Model leaf;
    laboratory::DoorLeaf(leaf);
    for (Model::Part& part : leaf.Parts) room += part.Form.At(0, 0, laboratory::DoorsAt[0]);
    for (const laboratory::Niche& niche : laboratory::Niches) {
        // Compared by address: niches that belong to another hall are left out.
        if (niche.In != &Arrival) continue;
        Model shutter;
        laboratory::Shutter(shutter);
        for (Model::Part& part : shutter.Parts)
            room += part.Form.Turn(0, 90, 0).At(niche.Side * (w + 0.12f), 0, niche.At);
    }
    const auto hall = Put(_script, "hall", room, _white);
    _script.Always([hall, white = _white, red = _red](float t) {
        // The first channel alone gets the red share. At the levels Alarm asks for, 0.10 white and
        // 1.1 red, it comes to 0.127 against 0.072 in the next two.
        const float day = 0.72f * (*white)(t), night = 0.05f * (*red)(t);
        hall->Materials[0]->Set("Around", engine::Vec4(day + night, day, day, 0));
    });

    Model tubes;
    for (const float x : {-3.4f, 0.f, 4.5f})
        tubes += Box({x - 0.16f, h - 0.5f, Arrival.From + 1}, {x + 0.16f, h - 0.46f, Arrival.To - 1}, Tubes);
    Put(_script, "tubes", tubes, _white);

    Model eye;
    constexpr Ink Next{0x3470B8, Finish::Glow};  // the room behind it, through the slit
    eye += Box({-2, 1.2f, laboratory::DoorsAt[0] + 0.5f}, {2, 2, laboratory::DoorsAt[0] + 0.52f}, Next);
    eye += Drum(0.70f, 0.56f, 24, Red).Turn(90, 0, 0).At(0, 3.2f, laboratory::DoorsAt[0] - 0.28f) +
           Drum(0.32f, 0.62f, 18, ink::Dark).Turn(90, 0, 0).At(0, 3.2f, laboratory::DoorsAt[0] - 0.31f);
    for (const float side : {-1.f, 1.f})
        eye += Box({side * (w - 0.4f) - 0.12f, h - 0.16f, Arrival.From + 1},
                   {side * (w - 0.4f) + 0.12f, h - 0.02f, Arrival.To - 1}, Red);
    Put(_script, "alarm", eye, _red);
}

/// What held him lies round him.
void Reception::Scatter() {
    Model splinters;
    // Put adds Middle again, so it has to come off here.
    const Vec3 at = At(Lands.x, 0, Lands.z) - Middle;
    for (int i = 0; i < 70; ++i) {
        // The power of 1.6 crowds them towards the inner edge. For a Chance from 0 to 1 they lie
        // 0.42 to 2.32 out, and the size factor falls from about 1.10 to 0.44 on the way.
        const float turn = FullTurn * Chance(i, 1), out = 0.42f + 1.9f * std::pow(Chance(i, 2), 1.6f),
                    size = (0.06f + 0.22f * Chance(i, 3)) * (1.25f - 0.35f * out);
        const Vec3 place = at + Polar(out, turn, 0.01f),
                   way = glm::normalize(Polar(1, turn + 1.5f * (Chance(i, 4) - 0.5f), 0.15f + 0.9f * Chance(i, 5)));
        splinters += Tube({place - way * 0.03f, place + way * (size * 0.5f), place + way * size},
                          {size * 0.16f, size * 0.20f, 0.002f}, 5, i % 4 ? Gem : Violet);
    }
    Put(_script, "splinters", splinters, std::make_shared<Moves<float>>(1.f));
}

// A dim starts at the script's Now, so Now is pushed on by 0.08 for the fall and then put back:
// for the caller no time has passed.
void Reception::Flash() {
    _script.Dim(*_violet, 26, 0.03f);
    const float now = _script.Now;
    _script.Now = now + 0.08f, _script.Dim(*_violet, 2.4f, 0.7f);
    _script.Now = now;
}

void Reception::SwitchOn() {
    const float now = _script.Now;
    // Sets tubes, hall and three lamps to one share, `after` seconds from the start, so that they
    // flicker together: at 0.30 the front lamp goes to 20 * 0.8 = 16.
    const auto light = [&](float after, float share) {
        _script.Now = now + after;
        _white->Add(_script.Now, 0.02f, share);
        _script.Dim(*_above, 11 * share, 0.02f), _script.Dim(*_front, 20 * share, 0.02f),
            _script.Dim(*_back, 12 * share, 0.02f);
    };
    light(0, 0.5f), light(0.06f, 0.03f), light(0.30f, 0.8f), light(0.36f, 0.25f), light(0.46f, 1);
    // Now still stands at the last flicker here, so the violet begins to sink 0.46 after the
    // start.
    _script.Dim(*_violet, 0.5f, 1);
    _script.Now = now;
}

void Reception::Alarm() {
    _white->Add(_script.Now, 0.06f, 0.10f), _red->Add(_script.Now, 0.06f, 1.1f);
    _script.Dim(*_above, 2, 0.06f), _script.Dim(*_front, 0, 0.06f), _script.Dim(*_back, 4, 0.06f);
    _script.Dim(*_alarm, 60, 0.06f), _script.Dim(*_door, 160, 0.06f);
    for (staging::Fixture* lamp : {_alarm, _door})
        lamp->Moving = [from = _script.Now](staging::Lamp& is, float t) {
            // Swings between 0.24 and 1 of the strength, once in about 1.2 seconds. Counting from
            // `from` starts the cosine at 1, so the pulse begins at its brightest.
            is.Strength *= 0.62f + 0.38f * std::cos((t - from) * 5.2f);
        };
}

}  // namespace content::reception
