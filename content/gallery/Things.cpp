// All kinds of props: from near, as one sees them from afar, and in the pieces into which they break.
#include "content/gallery/Gallery.h"
#include "content/gallery/Tables.h"
#include "content/props/Props.h"
#include "engine/core/Routine.h"

namespace content {

namespace {

/// Pulled apart, so that one sees each piece.
Model Broken(const PropDesign& design) {
    constexpr float Apart = 0.35f;
    const modelling::DetailScope scope(DetailLevel::Near);
    Model model = design.Make(DetailLevel::Near, Model::Build::InPieces), broken;
    for (Model::Part& part : model.Parts) broken += part.Form.At(part.Pivot * Apart);
    return broken;
}

engine::Routine Build() {
    Tables tables;
    for (const DetailLevel level : {DetailLevel::Near, DetailLevel::Middle, DetailLevel::Far}) {
        const modelling::DetailScope scope(level);
        tables.Begin();
        for (int i = 0; i < int(StaticRendererType::Count); ++i)
            tables.Put(DesignOf(StaticRendererType(i)).Make(level), PropMaterial(StaticRendererType(i)));
    }
    tables.Begin();
    for (int i = 0; i < int(StaticRendererType::Count); ++i)
        tables.Put(Broken(DesignOf(StaticRendererType(i))), PropMaterial(StaticRendererType(i)));
    co_return;
}

const GalleryScene Added{"Things", Build};

}  // namespace
}  // namespace content
