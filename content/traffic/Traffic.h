#pragma once
// Templates of everything that moves through the city by itself.
#include "engine/scene/SceneObject.h"

#include <string_view>
#include <vector>

namespace content {

/// Some vehicles, and how often each of them comes: an index for every share.
struct Fleet {
    std::vector<engine::Ref<engine::SceneObject>> Templates;
    std::vector<int> Shares;

    void Add(const engine::Ref<engine::SceneObject>& vehicle, int share) {
        Shares.insert(Shares.end(), size_t(share), int(Templates.size()));
        Templates.push_back(vehicle);
    }
};

const Fleet& RoadVehicles();
engine::Ref<engine::SceneObject> RoadVehicle(std::string_view design);

/// The first two are an airliner and a propeller plane, as `GameConstants` number them.
const Fleet& Aircraft();
const Fleet& Boats();
const Fleet& SpaceCraft();

/// Where airliners take off, for `CityAliveManager`: the plane is its first child.
engine::Ref<engine::SceneObject> AddRunwayPlane();

/// The raised line with its train. Smashed track derails it.
void AddRailway();

}  // namespace content
