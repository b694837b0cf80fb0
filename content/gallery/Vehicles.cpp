// Everything that drives, floats and flies; from afar; and what an explosion leaves of it.
#include "content/vehicles/Vehicles.h"

#include "content/city/Palette.h"
#include "content/gallery/Gallery.h"
#include "content/gallery/Tables.h"
#include "engine/core/Routine.h"

namespace content {

namespace {

using modelling::DetailLevel, modelling::DetailScope;

// The number wraps round the list of colours, so more designs than colours simply begin again at
// the first one.
std::shared_ptr<engine::Material> PaintOf(size_t number) {
    const auto material = engine::Material::Create("Model");
    material->Set("Paint", palette::CarPaint[number % std::size(palette::CarPaint)]);
    material->Set("Trim", palette::White);
    return material;
}

engine::Routine Build() {
    // Cars counts the leading entries of VehicleDesigns(), not a kind: designs 0 to 6 are wrecked
    // with 1, the later ones with 4. Whoever reorders that list must look here too.
    constexpr size_t Cars = 7, Chunks = 4;
    Tables tables;
    const std::span<const VehicleDesign> designs = VehicleDesigns();
    for (const DetailLevel level : {DetailLevel::Near, DetailLevel::Middle}) {
        // Lives for one turn of the loop, so the table is built wholly under its own level of
        // detail.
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
