#pragma once
// Everything that drives, flies, floats and runs on rails. Metres; origins lie on the road, on the water line or on the
// rails, and they look to +z. Parts turn about their pivots: wheels, rotors, propellers, booms. Points without a mesh
// say where somebody sits or something hangs.
#include "content/modelling/Model.h"

#include <memory>
#include <span>

namespace engine {
class Mesh;
}

namespace content {

struct VehicleDesign {
    const char* Name;
    void (*Build)(modelling::Model& model);

    modelling::Model Make(modelling::DetailLevel level) const;
    /// Everything in one mesh, as one sees it from afar. Made once.
    std::shared_ptr<engine::Mesh> Mesh(modelling::DetailLevel level) const;
};

std::span<const VehicleDesign> VehicleDesigns();
const VehicleDesign* FindVehicle(std::string_view name);

/// What an explosion leaves: burnt, crumpled, its pieces apart. A car loses doors, bonnet and boot lid; larger things
/// break into chunks.
modelling::Model WreckOf(const VehicleDesign& design, int chunks = 1);

namespace vehicles {

using modelling::Model;

// Cars.cpp
void Sedan(Model& t);
void Hatchback(Model& t);
void OffRoader(Model& t);
void SportsCar(Model& t);
void Pickup(Model& t);
void Taxi(Model& t);
void PoliceCar(Model& t);
// LargeCars.cpp
void Van(Model& t);
void Bus(Model& t);
void Lorry(Model& t);
void Trailer(Model& t);  ///< Its origin lies below the king pin.
// TwoWheelers.cpp
void Motorbike(Model& t);
void Bicycle(Model& t);
// Aircraft.cpp
void Airliner(Model& t);
void PropellerPlane(Model& t);
void Helicopter(Model& t);
void SwatHelicopter(Model& t);
void Airship(Model& t);
// Boats.cpp
void SailingBoat(Model& t);
void Speedboat(Model& t);
void JetSki(Model& t);
void Ferry(Model& t);
// Train.cpp
void Train(Model& t);  ///< Engine and cars; the part "head" is shown on the engine only.
// SpaceCraft.cpp
void SpaceLiner(Model& t);
void SpaceHauler(Model& t);
void SpaceCourier(Model& t);

}  // namespace vehicles
}  // namespace content
