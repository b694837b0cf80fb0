// Those who fight the hero, from near and from afar.
#include "content/foes/Foes.h"

#include "content/gallery/Gallery.h"
#include "content/gallery/Tables.h"
#include "engine/core/Routine.h"

namespace content {

namespace {

engine::Routine Build() {
    Tables tables;
    for (const modelling::DetailLevel level : {modelling::DetailLevel::Near, modelling::DetailLevel::Middle}) {
        const modelling::DetailScope scope(level);
        tables.Begin();
        for (const FoeDesign& design : FoeDesigns()) tables.Put(design.Make(level), engine::Material::Create("Model"));
    }
    co_return;
}

const GalleryScene Added{"Foes", Build};

}  // namespace
}  // namespace content
