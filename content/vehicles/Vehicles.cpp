/*
 * Lists the vehicles by name and turns a design into a model or a mesh. FindVehicle hands out
 * pointers into the table, Make builds a new model on each call, and Mesh keeps one mesh for each
 * design and level.
 */
#include "content/vehicles/Vehicles.h"

#include "engine/render/Mesh.h"

#include <algorithm>
#include <array>

namespace content {

using modelling::DetailLevel, modelling::DetailScope, modelling::Model;

namespace {

// clang-format off
constexpr VehicleDesign Designs[] = {
    {"sedan", vehicles::Sedan},               {"hatchback", vehicles::Hatchback},
    {"off-roader", vehicles::OffRoader},      {"sports car", vehicles::SportsCar},
    {"pick-up", vehicles::Pickup},            {"taxi", vehicles::Taxi},
    {"police car", vehicles::PoliceCar},      {"van", vehicles::Van},
    {"bus", vehicles::Bus},                   {"lorry", vehicles::Lorry},
    {"trailer", vehicles::Trailer},           {"motorbike", vehicles::Motorbike},
    {"bicycle", vehicles::Bicycle},           {"train", vehicles::Train},
    {"airliner", vehicles::Airliner},         {"propeller plane", vehicles::PropellerPlane},
    {"helicopter", vehicles::Helicopter},     {"SWAT helicopter", vehicles::SwatHelicopter},
    {"airship", vehicles::Airship},           {"sailing boat", vehicles::SailingBoat},
    {"speedboat", vehicles::Speedboat},       {"jet-ski", vehicles::JetSki},
    {"ferry", vehicles::Ferry},               {"space liner", vehicles::SpaceLiner},
    {"space hauler", vehicles::SpaceHauler},  {"space courier", vehicles::SpaceCourier},
};
// clang-format on

}  // namespace

std::span<const VehicleDesign> VehicleDesigns() { return Designs; }

const VehicleDesign* FindVehicle(std::string_view name) {
    // Compares the text, not the pointers, and exactly: "SWAT helicopter" needs its capitals. An
    // unknown name gives a null pointer.
    const auto found = std::ranges::find(Designs, name, &VehicleDesign::Name);
    return found == std::end(Designs) ? nullptr : found;
}

Model VehicleDesign::Make(DetailLevel level) const {
    // Has to stand before the model and last until Build is done, so that the whole vehicle is
    // made at one level.
    const DetailScope scope(level);
    Model model;
    Build(model);
    return model;
}

std::shared_ptr<engine::Mesh> VehicleDesign::Mesh(DetailLevel level) const {
    static std::array<std::array<std::shared_ptr<engine::Mesh>, 3>, std::size(Designs)> meshes;
    // The row is the design's place in the table, 7 for the van. So this works for entries of
    // Designs itself and not for a copy of one.
    std::shared_ptr<engine::Mesh>& mesh = meshes[size_t(this - Designs)][size_t(level)];
    if (!mesh) {
        // The scope within Make has ended by the time its model is turned into a mesh, so the
        // level is set here once more.
        const DetailScope scope(level);
        mesh = engine::Mesh::Create(Make(level).Mesh(), Name);
    }
    return mesh;
}

}  // namespace content
