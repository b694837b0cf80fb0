#include "content/figures/Figure.h"

#include <unordered_map>

#include "content/figures/BodyBuilder.h"
#include "content/figures/Openness.h"
#include "content/figures/Tailor.h"

namespace content {
namespace {

Color Mix(Color a, Color b, float share) { return engine::Lerp(a, b, share); }

void Paint(FigureModel& model, const Look& look) {
    const Color skin = look.SkinColour, hair = look.HairColour;
    const auto paint = [&](FigureModel::BodySurface surface, Color colour, Finish finish = Finish::Cloth) {
        model.Surfaces[surface] = {colour, finish};
    };
    paint(FigureModel::Skin, skin, Finish::Skin);
    paint(FigureModel::Lips, look.LipColour.a > 0 ? look.LipColour : Mix(skin, Color::Hex(0x9e4240), 0.45f), Finish::Skin);
    paint(FigureModel::Hair, hair);
    paint(FigureModel::Beard, Mix(skin, hair, 0.72f));
    paint(FigureModel::Brows, (hair * 0.72f).WithAlpha(1));
    paint(FigureModel::Lashes, Color::Hex(0x211412));
    paint(FigureModel::EyeWhite, Color::Hex(0xf2efea), Finish::Eye);
    paint(FigureModel::Iris, look.EyeColour, Finish::Eye);
    paint(FigureModel::Pupil, Color::Hex(0x0e0e12), Finish::Eye);
    paint(FigureModel::Glint, Color::Hex(0xffffff), Finish::Glow);
    paint(FigureModel::Teeth, Color::Hex(0xf6f2e8));
    paint(FigureModel::Mouth, Color::Hex(0x4a1a1e));
}

/// Corners that meet in one place but have different surfaces become vertices of their own.
engine::MeshData ToMesh(const FigureModel& model, const engine::BodyPlaces& modelled) {
    engine::MeshData mesh;
    std::vector<int> origin;        // of each vertex in the model
    std::unordered_map<int64_t, uint32_t> made;
    const auto corner = [&](int vertex, int surface) {
        const auto [found, isNew] = made.try_emplace(int64_t(vertex) << 32 | surface, uint32_t(mesh.Positions.size()));
        if (!isNew) return found->second;
        origin.push_back(vertex);
        const FigureModel::Vertex& v = model.Vertices[vertex];
        const Surface& s = model.Surfaces[surface];
        mesh.Positions.push_back(v.Place);
        mesh.Normals.push_back(v.Normal);
        mesh.Openness.push_back(v.Openness);
        mesh.Colors.push_back(s.Colour * Color{v.Tint.x, v.Tint.y, v.Tint.z});
        mesh.Details.push_back({uint8_t(s.Finish), uint8_t(s.Dye)});
        BoneWeights weights = v.Weights;
        weights.Settle(4);
        engine::SkinWeights& skin = mesh.Weights.emplace_back();
        for (size_t i = 0; i < weights.Shares().size(); i++) {
            skin.Bones[i] = uint16_t(weights.Shares()[i].Bone);
            skin.Shares[i] = weights.Shares()[i].Weight;
        }
        return found->second;
    };
    for (const FigureModel::Face& face : model.Faces) {
        uint32_t corners[4] = {};
        for (int i = 0; i < face.Count(); i++) corners[i] = corner(face.Corners[i], face.Surface);
        mesh.AddTriangle(corners[0], corners[1], corners[2]);
        if (face.Count() == 4) mesh.AddTriangle(corners[0], corners[2], corners[3]);
    }
    for (const engine::Pose& place : modelled) mesh.BindPoses.push_back(engine::ToMatrix(engine::Inverse(place)));
    if (!model.FaceMoves.empty())
        for (int shape = 0; shape < FaceShapeCount; shape++) {
            engine::BlendShape& blend = mesh.BlendShapes.emplace_back();
            blend.Name = NameOf(FaceShape(shape));
            for (const int vertex : origin) {
                const int moves = model.Vertices[vertex].Moves;
                blend.Moves.push_back(moves < 0 ? Vec3(0) : model.FaceMoves[moves][shape]);
            }
        }
    return mesh;
}

}  // namespace

Figure MakeFigure(const Look& look) {
    BodyShape shape(look.Build);
    look.Wears.Loosen(shape);
    FigureModel body;
    Paint(body, look);
    const Worn worn(look.Wears, body);
    BodyBuilder(body, shape, worn).Build();
    Tailor(body, shape, worn).Add(look.Wears);

    FigureModel head;
    Paint(head, look);
    Features features = look.Face;
    features.Female = look.Build.Female;
    features.Fat += look.Build.Fat;
    const HeadShape headShape(features);
    HeadBuilder builder(head, headShape);
    builder.Beard = look.Beard;
    builder.Ears = !look.Hair.CoversEars();
    builder.Build();
    HairBuilder(head, headShape, look.Hair).Build();

    const Stature stature(shape.Joints, look.Proportions, look.Height);
    for (FigureModel* model : {&body, &head}) {
        model->Orient();
        model->SmoothNormals();
        stature.Apply(*model);
        BakeOpenness(*model, stature);
    }
    return {stature.Body(), ToMesh(body, stature.Modelled()), ToMesh(head, stature.Modelled())};
}

}  // namespace content
