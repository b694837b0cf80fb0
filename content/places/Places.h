#pragma once
// The places that one remembers, each with one idea, told in three words: a clock's hand, one giant tree, a cross with
// a beating heart. Metres; every place is made around its own origin, with the street at y = 0.
#include "content/modelling/Model.h"

#include <array>
#include <span>

namespace content {

using engine::Color, engine::Vec2, engine::Vec3;
using modelling::DetailLevel, modelling::Model;

struct Place {
    const char* Name;
    Vec3 At;
    float Turn;  ///< Degrees.
    void (*Build)(Model& model);
    Color Trim = engine::White;  ///< The colour of its stripes.

    Model Make(DetailLevel level) const;
};

/// All of them. Parts of their models that are not the body move or break: the wheel, the bridge's sections, cranes.
std::span<const Place> Places();
const Place* FindPlace(std::string_view name);

namespace places {

// Square.cpp
void Sundial(Model& t);
// Park.cpp
void Park(Model& t);
float LakeShore(float angle);  ///< Metres from the middle of the park.
inline constexpr int ParkPaths = 8;
/// From the lake, through a bend, out to a corner or to the middle of a side; round the middle of the park.
std::array<Vec3, 3> ParkPath(int number);
// Hospital.cpp
constexpr float HospitalDeck = 88;  ///< Metres up: one lands there with somebody to save.
void Hospital(Model& t);
// Graveyard.cpp
void Graveyard(Model& t);
// StoneHeads.cpp
void StoneHeads(Model& t);
float HillHeight(float radius);
// Pier.cpp
inline constexpr float WheelHub = 50, WheelRadius = 42;  ///< Its middle's height, and from there to the cabins.
void SunWheel(Model& t);
void Pier(Model& t);
// Harbour.cpp
void Quay(Model& t);
void Crane(Model& t);
void CargoShip(Model& t);
// Bridge.cpp
void GreatBridge(Model& t);
// Airport.cpp
void EastIsland(Model& t);
void Terminal(Model& t);
void ControlTower(Model& t);
void Hangar(Model& t);
// Laboratory.cpp
void Laboratory(Model& t);
// Statue.cpp
void Statue(Model& t);
// Lighthouse.cpp
void Lighthouse(Model& t);
// Railway.cpp
void Station(Model& t);
void Viaduct(Model& t);  ///< The pillars of the raised line along the northern avenue; the other sides are the same.

}  // namespace places
}  // namespace content
