// Everything that drives, floats and flies; from afar; and what an explosion leaves of it.
#include "content/vehicles/Vehicles.h"

#include "content/gallery/Gallery.h"
#include "content/gallery/Tables.h"
#include "engine/core/Routine.h"

namespace content {

namespace {

using modelling::DetailLevel, modelling::DetailScope;

std::shared_ptr<engine::Material> PaintOf(size_t number) {
    using engine::Color;
    constexpr Color paints[] = {Color::Hex(0xC24226), Color::Hex(0x306BA3), Color::Hex(0xEDB038), Color::Hex(0x248080),
                                Color::Hex(0x809E66)};
    const auto material = engine::Material::Create("Model");
    material->Set("Paint", paints[number % std::size(paints)]);
    material->Set("Trim", Color::Hex(0xF0EDE6));
    return material;
}

engine::Routine Build() {
    constexpr size_t Cars = 7, Chunks = 4;
    Tables tables;
    const std::span<const VehicleDesign> designs = VehicleDesigns();
    for (const DetailLevel level : {DetailLevel::Near, DetailLevel::Middle}) {
        const DetailScope scope(level);
        tables.Begin();
        for (size_t i = 0; i < designs.size(); ++i) tables.Put(designs[i].Make(level), PaintOf(i));
    }
    tables.Begin();
    for (size_t i = 0; i < designs.size(); ++i) tables.Put(WreckOf(designs[i], i < Cars ? 1 : Chunks), PaintOf(i));
    co_return;
}

const GalleryScene Added{"Vehicles", Build};

}  // namespace
}  // namespace content
