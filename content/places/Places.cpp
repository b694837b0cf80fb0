/*
 * Holds the table of all places and builds their models on demand. A row ties a name, a position
 * and a turn to a building function, and several rows may share one: the hangars and stations
 * differ in trim, the four viaducts in turn. Other code looks rows up by name and also counts on
 * their order, so neither can be changed freely. No model is kept here.
 */
#include "content/places/Places.h"

#include <algorithm>

namespace content {

namespace {

// Trims for the rows that share a model; a row without one keeps the default white.
constexpr Color Coral = Color::Hex(0xE05C42), Teal = Color::Hex(0x21858F), Gold = Color::Hex(0xF2B238),
                Blue = Color::Hex(0x4D7ABD);

// clang-format off
constexpr Place All[] = {
    {"square",         {75, 0, -75},       0,   places::Sundial},
    {"park",           {-300, 0, 450},     0,   places::Park},
    {"hospital",       {375, 0, -375},     0,   places::Hospital},
    {"graveyard",      {-825, 0, -825},    0,   places::Graveyard},
    {"stone heads",    {-900, 0, 900},     0,   places::StoneHeads},
    {"sun wheel",      {-1380, 0, 0},      0,   places::SunWheel},
    {"pier",           {-1380, 0, 0},      0,   places::Pier},
    {"harbour",        {600, 0, -1206},    0,   places::Quay},
    {"crane 1",        {385, 0.12f, -1266}, 0,  places::Crane},
    {"crane 2",        {525, 0.12f, -1266}, 0,  places::Crane},
    {"crane 3",        {665, 0.12f, -1266}, 0,  places::Crane},
    {"crane 4",        {805, 0.12f, -1266}, 0,  places::Crane},
    {"cargo ship",     {560, -3, -1287},   0,   places::CargoShip},
    {"great bridge",   {1425, 18, 0},      0,   places::GreatBridge},
    {"east island",    {2100, 0, 0},       0,   places::EastIsland},
    {"terminal",       {2140, 0, -50},     0,   places::Terminal},
    {"control tower",  {1925, 0, -70},     0,   places::ControlTower},
    {"hangar 1",       {1800, 0, -105},    0,   places::Hangar, Coral},
    {"hangar 2",       {1860, 0, -105},    0,   places::Hangar, Teal},
    {"hangar 3",       {1740, 0, -105},    0,   places::Hangar, Gold},
    {"laboratory",     {2250, 0, 225},     0,   places::Laboratory},
    {"lighthouse",     {1325, 8, -1312},   0,   places::Lighthouse},
    {"statue",         {0, 0, -1650},      180, places::Statue},
    {"viaduct north",  {0, 0, 0},          0,   places::Viaduct},
    {"viaduct east",   {0, 0, 0},          90,  places::Viaduct},
    {"viaduct south",  {0, 0, 0},          180, places::Viaduct},
    {"viaduct west",   {0, 0, 0},          270, places::Viaduct},
    // Between two crossings, so that the avenues keep their views.
    {"station south",  {75, 0, -600},      90,  places::Station, Coral},
    {"station west",   {-600, 0, 75},      0,   places::Station, Teal},
    {"station north",  {75, 0, 600},       90,  places::Station, Gold},
    {"station east",   {600, 0, 75},       0,   places::Station, Blue},
};
// clang-format on

}  // namespace

// The table lives as long as the program, so pointers and references into it stay valid. Their
// distance from the start serves as a place's number.
std::span<const Place> Places() { return All; }

// The name has to match exactly, capitals and spaces included. An unknown one gives null, which
// the caller has to check unless the name is known to be in the table.
const Place* FindPlace(std::string_view name) {
    const auto found = std::ranges::find_if(All, [&](const Place& place) { return place.Name == name; });
    return found == std::end(All) ? nullptr : found;
}

Model Place::Make(DetailLevel level) const {
    // Has to stand before Build, because the building functions ask for the current detail while
    // they run: House, for one, leaves out its parapet unless it is near. It ends with this
    // function. Every call builds a new model, so two levels of one place never share shapes.
    const modelling::DetailScope scope(level);
    Model model;
    Build(model);
    return model;
}

}  // namespace content
