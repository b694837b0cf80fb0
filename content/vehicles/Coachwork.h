#pragma once
// Vehicles as a designer draws them: a side view and a plan view. Stations, wheel arches and glass follow from these.
#include "content/modelling/Model.h"

namespace content::vehicles {

using namespace modelling;
using engine::Vec4;

/// Windows behind which passengers sit: at night one sees their light. The shader knows them by their warm colour.
constexpr Ink Cabin{0x33291E, Finish::Glass};
constexpr Ink TailLamp{0xE0281E, Finish::TailLamp};

/// Points of (z, value) from front to back.
using Line = std::vector<Vec2>;
float On(const Line& line, float z);

struct Coachwork {
    Line Top;            ///< Height of bonnet, screen, roof and boot.
    Line Edge;           ///< Half width of that top.
    Line Belt;           ///< Height where the windows begin.
    Line Plan;           ///< Half width at the waist.
    float Waist, Sill;   ///< Heights of the widest line and of the lower edge.
    Line Wheels;         ///< z and radius.
    float Tuck = 0.95f;  ///< How far sill and belt draw in.

    Solid Body(Ink ink) const;
    /// Side glass between two stations; it follows belt and roof.
    void AddSideGlass(Solid& body, float front, float back, float low = 0.05f, float high = 0.07f) const;
    /// Windscreen or rear window on the slope between two stations, from the lower to the upper one.
    void AddScreen(Solid& body, Side side, float lower, float upper, float in = 0.07f) const;
    /// Two that steer and one part for the rear axle; from afar they belong to the body.
    void AddWheels(Model& t, float track, float width) const;
};

std::vector<Vec2> RectangleAt(Vec2 low, Vec2 high);
std::vector<Vec2> CircleAt(Vec2 middle, float radius, int sides = 8);
/// The same outline on both halves of a side: lamps.
void AddPair(Solid& body, Side side, std::vector<Vec2> outline, Ink ink, float lift = 0.008f);
/// Digits made of bars, to be read on roofs and fins. `way` is -1 where the text runs to smaller coordinates.
void AddNumber(Solid& body, Side side, std::string_view digits, Vec2 at, float height, Ink ink, float way = 1);

/// Its axle lies along x; `side` says where its face looks.
Solid Wheel(float radius, float width, float side);
/// What the head lamps throw onto the road.
void AddBeams(Model& t, float nose, float half);
/// Foam behind a boat.
void AddWake(Model& t, float stern, float half, float length);
/// In the saddle; hips, grips and pegs say how he sits.
Solid Rider(Vec3 hip, Vec3 grip, Vec3 peg, float lean, Ink coat, Ink legs, Ink helmet);

}  // namespace content::vehicles
