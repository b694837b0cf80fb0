/*
 * Ties each kind of prop to its looks. A table gives builder, number of forms and distances;
 * meshes and materials are made from it when first asked for and then kept in static tables, so
 * everybody who asks gets the same object. A material needs the near mesh for its finish and
 * sometimes its height, so `PropMaterial` may build that mesh on the way. Colours are worked out
 * from a prop's place by functions that the material is given, and no copy stores its own.
 */
#include "content/props/Props.h"

#include "content/city/CityMap.h"
#include "content/city/Palette.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"

#include <array>

namespace content {

namespace {

using engine::Material, engine::Mesh, engine::Vec4;
using enum StaticRendererType;

// clang-format off
constexpr PropDesign Designs[] = {
    // kind                  name                        build                levels middle far end shadows
    {Tree,                    "tree",                     props::Tree,              3,    60, 200, 430, true},
    {Bush,                    "bush",                     props::Bush,              3,    50, 150, 260, false},
    {Pole,                    "pole",                     props::Pole,              3,    60, 200, 400, true},
    {Billboard,               "billboard",                props::Billboard,         3,    90, 300, 600, true},
    {Fence,                   "fence",                    props::Fence,             3,    40, 120, 260, true},
    {RoofVent,                "roof vent",                props::RoofVent,          3,    50, 150, 240, false},
    {RooftopAccess,           "rooftop access",           props::RooftopAccess,     3,    70, 250, 450, true},
    {WaterTank,               "water tank",               props::WaterTank,         3,    80, 250, 500, true},
    {FireHydrant,             "fire hydrant",             props::FireHydrant,       3,    30,  90, 130, false},
    {Debrie,                  "debris",                   props::Debris,            3,    50, 150, 300, true},
    {SkyLight,                "skylight",                 props::SkyLight,          3,    50, 200, 350, false},
    {Bench,                   "bench",                    props::Bench,             3,    40, 120, 180, true},
    {MailBox,                 "mailbox",                  props::MailBox,           2,    40, 120, 160, false},
    {TrashBin,                "trash bin",                props::TrashBin,          2,    40, 120, 150, false},
    {GarbageBag,              "garbage bag",              props::GarbageBag,        2,    40, 100, 120, false},
    {Dumpster,                "dumpster",                 props::Dumpster,          2,    60, 160, 220, true},
    {Umbrella,                "umbrella",                 props::Umbrella,          2,    60, 300, 400, true},
    {DeckChair,               "deck chair",               props::DeckChair,         2,    50, 140, 200, true},
    {Container,               "container",                props::Container,         3,    70, 250, 700, true},
    {Hedge,                   "hedge",                    props::Hedge,             3,    50, 160, 300, true},
    {Antenna,                 "antenna",                  props::Antenna,           3,    60, 250, 350, false},
    {AnimatedBillboard,       "animated billboard",       props::AnimatedBillboard, 3,    90, 300, 700, true},
    {PalmTree,                "palm tree",                props::PalmTree,          3,    70, 220, 600, true},
    {TrainTrack,              "train track",              props::TrainTrack,        3,    60, 200, 900, true},
    {CornerAnimatedBillboard, "corner animated billboard", props::CornerBillboard,  3,    90, 300, 700, true},
};
// clang-format on
static_assert(std::size(Designs) == size_t(Count));

template <size_t N>
Vec4 Choose(const Color (&colors)[N], Vec3 place, float spread = 0) {
    // Chance 6 picks the colour and chance 7 the brightness, so that the two don't move together.
    // A spread of 0.06 runs from 0.94 to 1.06, where a chance of 0.25 gives 0.97; with no spread
    // the factor is 1. Alpha is set afterwards, whatever the factor made of it.
    const Color color = palette::Choose(colors, CityMap::ChanceAt(place, 6));
    return (color * engine::Lerp(1 - spread, 1 + spread, CityMap::ChanceAt(place, 7))).WithAlpha(1);
}

Vec4 LeafColor(Vec3 place) { return Choose(palette::Leaves, place, 0.06f); }

/// Some streets are lined with blossom.
Vec4 TreeColor(Vec3 place) {
    return CityMap::HasBlossoms(place) ? Choose(palette::Blossoms, place, 0.04f) : LeafColor(place);
}

Vec4 ClothColor(Vec3 place) {
    constexpr Color cloth[] = {Color::Hex(0xE05C42), Color::Hex(0x21858F), Color::Hex(0xF2B238), Color::Hex(0x4D7ABD)};
    return Choose(cloth, place);
}

// The height is added to x before the draw: a container 2.5 m up counts as one 2.5 m farther along
// x, not as the one beneath it.
Vec4 ContainerColor(Vec3 place) {
    constexpr Color paint[] = {Color::Hex(0xE05C42), Color::Hex(0x21858F), Color::Hex(0xF2B238),
                               Color::Hex(0x385C8F), Color::Hex(0xCCC4B3), Color::Hex(0x5C8F70)};
    // Those that stand on each other differ too.
    return Choose(paint, place + Vec3(place.y, 0, 0));
}

Material::ByPlace TrimOf(StaticRendererType kind) {
    switch (kind) {
        case Tree: return TreeColor;
        case Umbrella:
        case DeckChair: return ClothColor;
        case Container: return ContainerColor;
        default: return LeafColor;
    }
}

}  // namespace

// The kind is the index, so the rows must stand in the order of the enum. The assertion compares
// only their number: two swapped rows would pass it and swap the looks of two kinds.
const PropDesign& DesignOf(StaticRendererType kind) { return Designs[size_t(kind)]; }

Model PropDesign::Make(DetailLevel level, Model::Build build) const {
    // Stands before the model and outlives `Build`, so that the whole construction happens at this
    // level.
    const modelling::DetailScope scope(level);
    Model model(build);
    Build(model);
    return model;
}

std::shared_ptr<Mesh> PropDesign::Mesh(DetailLevel level) const {
    static std::array<std::array<std::shared_ptr<engine::Mesh>, 3>, size_t(Count)> meshes;
    std::shared_ptr<engine::Mesh>& mesh = meshes[size_t(Kind)][size_t(level)];
    if (!mesh) {
        // The scope inside `Make` ends when it returns, but the model is turned into a mesh only
        // after that; this one keeps the level for that step.
        const modelling::DetailScope scope(level);
        mesh = engine::Mesh::Create(Make(level).Mesh(), Name);
    }
    return mesh;
}

void FadeAsAWhole(Material& material, const engine::Mesh& mesh, float width) {
    // The top comes from the mesh's bounds. `PropMaterial` passes the near form, so the one
    // material holds the same height for all forms.
    material.Set("Hiding", engine::Vec2(width, mesh.Bounds().Max().y));
}

std::shared_ptr<Material> PropMaterial(StaticRendererType kind) {
    static std::array<std::shared_ptr<Material>, size_t(Count)> materials;
    std::shared_ptr<Material>& material = materials[size_t(kind)];
    if (!material) {
        material = Material::Create("Model", DesignOf(kind).Name);
        material->SetByPlace("Trim", TrimOf(kind));
        if (kind == Tree || kind == PalmTree || kind == Bush) material->Set("Sway", 0.02f);
        if (kind == Tree) FadeAsAWhole(*material, *DesignOf(kind).Mesh(DetailLevel::Near), 1.4f);
        if (kind == PalmTree || kind == Pole || kind == Umbrella)
            FadeAsAWhole(*material, *DesignOf(kind).Mesh(DetailLevel::Near), 0.4f);
        const bool runs = kind == AnimatedBillboard || kind == CornerAnimatedBillboard;
        // All three billboards are boards, but only the two with running pictures also get the
        // screen and the numbers for it.
        material->SetKeyword("BOARD", runs || kind == Billboard);
        material->SetKeyword("SCREEN", runs);
        if (runs)
            material->Set("Screen",
                          kind == AnimatedBillboard ? Vec4(-5.7f, 1.7f, 11.4f, 6.2f) : Vec4(-7.25f, 0.3f, 7, 8.4f));
        const engine::MeshData& mesh = DesignOf(kind).Mesh(DetailLevel::Near)->Data();
        // One entry with another finish is enough to turn this off for the whole kind, at every
        // distance, since the near mesh decides. A mesh without entries counts as matte, because
        // `all_of` holds for an empty range.
        material->SetKeyword("MATTE", std::ranges::all_of(mesh.Details, [](const auto& detail) {
                                 const auto finish = modelling::Finish(detail[0]);
                                 return finish == modelling::Finish::Beam || modelling::IsMatte(finish);
                             }));
    }
    return material;
}

}  // namespace content
