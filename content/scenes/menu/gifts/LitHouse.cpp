/*
 * Models the front of a house with fourteen windows round a shop, and fades the light in each of
 * them. Put joins walls and frames into one model, since they don't change, and gives each room
 * and the shop a model with a material of its own. Those materials are kept in _panes by window
 * number, the shop last. Light merely notes which window is wanted; OnFrame then moves the
 * brightness of each pane towards its goal and lets the shop's lamp follow. In the house's own
 * space z = 0 is the front, negative z points to the street, and the rooms end just before Deep.
 */
#include "content/scenes/menu/gifts/LitHouse.h"

#include "content/modelling/Assembly.h"
#include "content/modelling/Inks.h"
#include "engine/core/Time.h"
#include "engine/render/Material.h"

namespace content {

using namespace engine;
using modelling::Box, modelling::Finish, modelling::Hull, modelling::Ink, modelling::Model, modelling::Solid;

namespace {

constexpr float Wide = 0.84f, High = 0.94f, Deep = 0.32f;  // of a window, metres
constexpr Ink Plaster{0x8C96A8}, Stone{0xB4B8C2}, Frame{0xE6E8EC}, Painted{0x262B3D};

struct Cell {
    int Column, Row;
};
/// Round the middle, clockwise from the upper left.
Cell CellOf(int window) {
    // Right is 4 and Low is 3: windows 0 to 4 fill the top row, 5 and 6 go down the right side, 7
    // to 11 run back along the bottom, 12 and 13 climb the left. So 7 is {4, 3}, 11 is {0, 3} and
    // 13 is {0, 1}.
    constexpr int Right = LitHouse::Columns - 1, Low = LitHouse::Rows - 1;
    if (window <= Right) return {window, 0};
    if (window < Right + Low) return {Right, window - Right};
    if (window <= 2 * Right + Low) return {2 * Right + Low - window, Low};
    return {0, 2 * (Right + Low) - window};
}
Vec3 MiddleOf(int window) {
    const auto [column, row] = CellOf(window);
    // The grid is centred on the origin: window 0 lies at (-2.5, 1.875), window 7 at (2.5,
    // -1.875).
    return Vec3(float(column) - 2, 1.5f - float(row), 0) * LitHouse::Apart;
}

/// Walls between the windows, so that one looks into rooms, and round the shop.
Solid Front() {
    constexpr float P = LitHouse::Apart, Half = 2.5f * P, Edge = 0.34f, Foot = 5, Roof = 2 * P + 0.1f;
    // Beam and Post are half the thickness of the wall between two openings, 0.155 and 0.205. Shop
    // is half the width of the shop's opening: 1.875 less half a post, 1.67.
    constexpr float Beam = (P - High) / 2, Post = (P - Wide) / 2, Shop = 1.5f * P - Post;
    Solid front;
    const auto beam = [&](float y, float from, float to) {
        front += Box({from, y - Beam, 0}, {to, y + Beam, Deep}, Plaster);
    };
    const auto post = [&](float x, float from, float to) {
        front += Box({x - Post, from, 0}, {x + Post, to, Deep}, Plaster);
    };
    for (const float y : {-2.f, -1.f, 1.f, 2.f}) beam(y * P, -Half - Edge, Half + Edge);
    for (const float side : {-1.f, 1.f}) {
        // Between the two middle rows the beam exists only beside the shop. On the left side Half
        // lies further out in the negative, hence min and max, which keep the smaller x first.
        beam(0, std::min(side * Half, side * Shop), std::max(side * Half, side * Shop));
        post(side * (Half + Post), -2 * P, 2 * P);
        post(side * Half, -2 * P, 2 * P);
        post(side * 1.5f * P, -2 * P, 2 * P);
        // The inner posts stand in the top and bottom rows only; in between, the space of three by
        // two windows stays open for the shop.
        post(side * 0.5f * P, P, 2 * P);
        post(side * 0.5f * P, -2 * P, -P);
    }
    front += Box({-Half - Edge, -Foot, 0}, {Half + Edge, -2 * P, Deep}, Plaster);
    front += Box({-Half - Edge - 0.12f, Roof, -0.16f}, {Half + Edge + 0.12f, Roof + 0.16f, 3}, Stone);
    // The body of the house begins where the front ends. The back walls of the rooms lie a
    // centimetre before it and hide it behind the windows.
    front += Box({-Half - Edge, -Foot, Deep}, {Half + Edge, Roof, 3}, Plaster.Shade(0.5f));

    // Hangs from the upper edge of the shop's opening. Sign works out the middle of its front face
    // from the same measures, so the two must change together.
    front += Box({-Shop, P - Beam - LitHouse::SignHeight, -0.12f}, {Shop, P - Beam, 0.2f}, Painted);
    // Its top, 0.07 above the lower edge of the opening, is the height that ShopFloor returns.
    front += Box({-Shop, Beam - P, -0.34f}, {Shop, Beam - P + 0.07f, Deep}, Stone);
    return front;
}

/// Behind what stands in the shop, light falls in cones.
Solid ShopWall() {
    constexpr float P = LitHouse::Apart, Beam = (P - High) / 2, Shop = 1.5f * P - (P - Wide) / 2, Back = Deep - 0.02f;
    Solid wall = Box({-Shop, Beam - P, Back}, {Shop, P - Beam, Deep - 0.01f}, Ink(0xE8B878, Finish::Glow).Shade(0.62f));
    // Each cone is 0.2 wide above and 1 below; at 1.05 apart they leave five centimetres between
    // them at the foot. The fifth point lies a little behind the others, so that the hull isn't
    // flat.
    for (const float x : {-1.05f, 0.f, 1.05f})
        wall += Hull({{x - 0.1f, P - Beam, Back - 0.01f},
                      {x + 0.1f, P - Beam, Back - 0.01f},
                      {x - 0.5f, Beam - P, Back - 0.01f},
                      {x + 0.5f, Beam - P, Back - 0.01f},
                      {x, 0, Back - 0.005f}},
                     Ink(0xFFD9A0, Finish::Glow).Shade(0.72f));
    return wall;
}

// Built round its own middle; Put moves it to its window. The crossbar sits above the middle,
// which leaves small panes over large ones.
Solid FrameOf() {
    constexpr float x = Wide / 2, y = High / 2, Bar = 0.035f;
    Solid frame = Box({-x - 0.07f, -y - 0.09f, -0.14f}, {x + 0.07f, -y, 0.04f}, Stone);
    for (const float side : {-1.f, 1.f}) {
        frame += Box({std::min(side * x, side * (x - Bar)), -y, 0.05f}, {std::max(side * x, side * (x - Bar)), y, 0.1f},
                     Frame);
        frame += Box({-x, std::min(side * y, side * (y - Bar)), 0.05f}, {x, std::max(side * y, side * (y - Bar)), 0.1f},
                     Frame);
    }
    return frame + Box({-Bar / 2, -y, 0.06f}, {Bar / 2, y, 0.09f}, Frame) +
           Box({-x, 0.14f, 0.06f}, {x, 0.14f + Bar, 0.09f}, Frame);
}

constexpr Ink Shines(uint32_t color) { return Ink(color, Finish::Glow); }

/// Somebody lives there: it tells at a glance who.
Solid Life(int kind) {
    constexpr Ink dark = Shines(0x5A2A18);
    // The lower edge of the opening, seen from the window's middle: the figures stand on it.
    constexpr float Floor = -High / 2;
    Solid life;
    switch (kind) {
        case 0:  // a cat between the flowers
            life += Hull({{-0.11f, Floor, 0.14f},
                          {0.09f, Floor, 0.14f},
                          {0.05f, Floor + 0.2f, 0.14f},
                          {-0.03f, Floor + 0.2f, 0.16f}},
                         dark);
            life += Hull({{-0.05f, Floor + 0.17f, 0.13f},
                          {0.08f, Floor + 0.17f, 0.13f},
                          {0.09f, Floor + 0.31f, 0.13f},
                          {0.05f, Floor + 0.26f, 0.13f},
                          {-0.01f, Floor + 0.26f, 0.15f},
                          {-0.06f, Floor + 0.31f, 0.13f}},
                         dark);
            break;
        case 1:  // a lamp over a table
            life += Box({-0.008f, 0.16f, 0.2f}, {0.008f, High / 2, 0.21f}, dark);
            life += Hull({{-0.16f, 0.06f, 0.18f}, {0.16f, 0.06f, 0.18f}, {-0.05f, 0.18f, 0.2f}, {0.05f, 0.18f, 0.2f}},
                         Shines(0xFFF6DC));
            life += Box({-0.3f, Floor, 0.2f}, {0.3f, Floor + 0.16f, 0.22f}, dark);
            break;
        case 2:  // somebody who looks out
            life += Hull({{-0.17f, Floor, 0.18f},
                          {0.17f, Floor, 0.18f},
                          {0.14f, Floor + 0.3f, 0.2f},
                          {-0.14f, Floor + 0.3f, 0.18f}},
                         dark);
            life += modelling::Blob({0.085f, 0.11f, 0.04f}, 8, dark).At(0, Floor + 0.4f, 0.2f);
            break;
        default:  // a plant that has grown well
            life += Box({-0.07f, Floor, 0.14f}, {0.07f, Floor + 0.13f, 0.2f}, Shines(0xB5543A));
            // The leaves spring from one point just below the rim of the pot, and their tips
            // spread half as far again as x: -0.16 ends at -0.24.
            for (const float x : {-0.16f, -0.07f, 0.03f, 0.14f})
                life += Hull({{0, Floor + 0.12f, 0.16f},
                              {x - 0.04f, Floor + 0.3f, 0.16f},
                              {x * 1.5f, Floor + 0.46f, 0.16f},
                              {x + 0.05f, Floor + 0.28f, 0.18f}},
                             Shines(0x3E6B36));
    }
    return life;
}

// Depth puts things in order behind the frame, which ends at 0.1: curtains from 0.12, whoever
// lives there from 0.13 to 0.22, the wallpaper at 0.3. Paper, curtain and life each depend on the
// window modulo 4, so there are four different rooms, and window 4 looks like window 0.
Solid Room(int window) {
    constexpr uint32_t Papers[] = {0xFFC56B, 0xFFB454, 0xFFD28A, 0xF9A95A},
                       Curtains[] = {0xD9694A, 0x3F8F96, 0xE8DCC2, 0x7A8F5A};
    const Ink curtain = Shines(Curtains[window * 5 % 4]);
    constexpr float x = Wide / 2, y = High / 2;
    Solid room = Box({-x, -y, Deep - 0.02f}, {x, y, Deep - 0.01f}, Shines(Papers[window % 4]));
    // Each curtain reaches further in at the top than at the bottom and leaves the middle open;
    // the fifth point, nearer to the wallpaper, gives it some body.
    for (const float side : {-1.f, 1.f})
        room += Hull({{side * x, y, 0.12f},
                      {side * x, -y, 0.12f},
                      {side * x * 0.62f, y, 0.12f},
                      {side * x * 0.8f, -y, 0.12f},
                      {side * x * 0.85f, -y * 0.2f, 0.14f}},
                     side < 0 ? curtain : curtain.Shade(0.88f));
    return room + Life(window * 7 % 4);
}

}  // namespace

Ref<LitHouse> LitHouse::Put(const Pose& place) {
    Model walls;
    walls += Front();
    for (int i = 0; i < Windows; ++i) walls += FrameOf().At(MiddleOf(i));
    const Ref<SceneObject> object = NewObject("house");
    object->SetPose(place);
    modelling::Assemble(walls, modelling::Surfaces("house"), object.Raw());
    const Ref<LitHouse> house = object->Add<LitHouse>();
    for (int i = 0; i <= Windows; ++i) {  // the last one is the shop
        // One for each pane and not one before the loop: OnFrame tints pane by pane, and with a
        // shared material they would brighten together.
        const modelling::Surfaces light("window");
        Model room;
        room += i < Windows ? Room(i) : ShopWall();
        // A room is built round its own middle and has to be moved to its window; the shop's wall
        // is already in the house's measures and stays at zero.
        modelling::Assemble(room, light, object.Raw())->SetLocalPosition(i < Windows ? MiddleOf(i) : Vec3(0));
        house->_panes.push_back({light.Matte});
    }
    house->_lamp = NewObject("lamp", object)->Add<engine::Light>();
    // At y = 0.675, just under the sign, and more than a metre out on the street side, so it
    // shines on the front of what stands in the shop.
    house->_lamp->Object()->SetLocalPosition(house->ShopFloor() + Vec3(0.2f, 1.7f, -1.1f));
    house->_lamp->Kind = engine::Light::Shape::Point;
    house->_lamp->Color = Color::Hex(0xFFD9A8);
    house->_lamp->Range = 3;
    return house;
}

Vec3 LitHouse::Sign() const { return Object()->ToWorld({0, Apart - (Apart - High) / 2 - SignHeight / 2, -0.12f}); }

// In the house's own space, fit for SetLocalPosition on its children, whereas Sign and SillOf
// return points in the world.
Vec3 LitHouse::ShopFloor() const { return {0, (Apart - High) / 2 - Apart + 0.07f, -0.06f}; }

// The top of the stone sill, one centimetre out beyond its front edge.
Vec3 LitHouse::SillOf(int window) const { return Object()->ToWorld(MiddleOf(window) - Vec3(0, High / 2, 0.15f)); }

// Relies on Put having filled in fifteen panes and the lamp.
void LitHouse::OnFrame() {
    constexpr float On = 22, Off = 4.5f;  // of the way, a second: a bulb is quick, the eye keeps it for a moment
    constexpr float Dark = 0.05f, AtHome = 0.42f, ShopWaits = 0.2f;
    for (int i = 0; i <= Windows; ++i) {
        Pane& pane = _panes[size_t(i)];
        // The shop is bright as long as no window is chosen. On such an evening i * 11 % 5 < 2
        // picks windows 0, 1, 5, 6, 10 and 11 as being at home; once one is chosen, the other
        // windows go dark.
        const float goal = i == Windows                 ? (_lit < 0 ? 1 : ShopWaits)
                           : _lit == i                  ? 1
                           : _lit < 0 && i * 11 % 5 < 2 ? AtHome
                                                        : Dark;
        // Goes a share of the remaining way, so it starts fast and ends gently. At 60 frames a
        // second that is about 0.37 when brightening and 0.075 when fading; the clamp keeps a long
        // frame from shooting past the goal.
        pane.Brightness =
            Lerp(pane.Brightness, goal, Clamp01((goal > pane.Brightness ? On : Off) * Time::UnscaledDelta()));
        pane.Room->Set("TintColor", Vec4(Vec3(pane.Brightness), 1));
    }
    // The shop is the last pane: its lamp goes from 0.6 while it waits to 3 when it is fully lit.
    _lamp->Intensity = 3 * _panes.back().Brightness;
}

}  // namespace content
