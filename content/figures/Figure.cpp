/*
 * Turns a `Look` into skinned meshes. `Sculpture` does the modelling in its constructor: it paints
 * the surfaces, builds skin, clothes, head and hair into `FigureModel`s, then orients, smooths and
 * scales them. `MeshWriter` copies a finished model into vertex and index lists. `MakeFigure`
 * yields body, head and collar apart, `FarLevels` one joined mesh at falling sizes.
 */
#include "content/figures/Figure.h"

#include <unordered_map>

#include "content/figures/body/BodyBuilder.h"
#include "content/figures/body/Openness.h"
#include "content/figures/clothes/Tailor.h"

namespace content {
namespace {

Color Mix(Color a, Color b, float share) { return engine::Lerp(a, b, share); }

// Fills the slots that the `FigureModel` constructor made. Garments' surfaces come after them, so
// the indices in `BodySurface` stay valid.
void Paint(FigureModel& model, const Look& look) {
    const Color skin = look.SkinColour, hair = look.HairColour;
    const auto paint = [&](FigureModel::BodySurface surface, Color colour, Finish finish = Finish::Cloth) {
        model.Surfaces[surface] = {colour, finish};
    };
    paint(FigureModel::Skin, skin, Finish::Skin);
    // Alpha 0 means that no lip colour was chosen: the lips then go 45 % of the way from the skin
    // to a dark red.
    paint(FigureModel::Lips, look.LipColour.a > 0 ? look.LipColour : Mix(skin, Color::Hex(0x9e4240), 0.45f),
          Finish::Skin);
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

/// Turns a finished model into a mesh, vertex by vertex.
class MeshWriter {
public:
    MeshWriter(const FigureModel& model, const engine::BodyPlaces& modelled) : _model(model) {
        // A bind pose is the inverse of the bone's modelled place: it takes a vertex from the
        // model into the bone's own space.
        for (const engine::Pose& place : modelled) _mesh.BindPoses.push_back(engine::ToMatrix(engine::Inverse(place)));
    }

    /// Corners that meet in one place but have different surfaces become vertices of their own.
    engine::MeshData Faces() {
        // Vertices are written when a face first needs them, so one without a face does not reach
        // the mesh. Quads are cut along the diagonal from corner 0 to corner 2. The mesh is moved
        // out at the end, so a writer serves for one call.
        for (const FigureModel::Face& face : _model.Faces) {
            uint32_t corners[4] = {};
            for (int i = 0; i < face.Count(); i++) corners[i] = Corner(face.Corners[i], face.Surface);
            _mesh.AddTriangle(corners[0], corners[1], corners[2]);
            if (face.Count() == 4) _mesh.AddTriangle(corners[0], corners[2], corners[3]);
        }
        // Must follow the loop, in which `Corner` fills `_origins`.
        if (!_model.FaceMoves.empty()) AddShapes();
        return std::move(_mesh);
    }
    engine::MeshData Points() {
        for (const FigureModel::Vertex& v : _model.Vertices) AddPoint(v);
        return std::move(_mesh);
    }

private:
    static uint8_t Backward(Vec3 normal) { return uint8_t(255 * engine::Clamp01(-normal.z)); }
    /// What covers him comes and goes in patches of a hand's size.
    static uint8_t Speckle(Vec3 p) {
        constexpr float Patches = 21;  // radians a metre
        const Vec3 at = p * Patches;
        // The two sines together lie between -2 and 2, which the next line brings to 0 to 1. At 21
        // radians a metre a plain wave is about 0.3 m long, so places must be in metres by now.
        const float patch = std::sin(at.x + 2 * std::sin(at.y)) + std::sin(1.3f * at.y + std::sin(1.7f * at.z + at.x));
        return uint8_t(255 * engine::Clamp01(0.5f + 0.25f * patch));
    }
    void AddPoint(const FigureModel::Vertex& v) {
        _mesh.Positions.push_back(v.Place);
        _mesh.Normals.push_back(v.Normal);
        BoneWeights weights = v.Weights;
        weights.Settle(4);
        engine::SkinWeights& skin = _mesh.Weights.emplace_back();
        for (size_t i = 0; i < weights.Shares().size(); i++) {
            skin.Bones[i] = uint16_t(weights.Shares()[i].Bone);
            skin.Shares[i] = weights.Shares()[i].Weight;
        }
    }
    uint32_t Corner(int vertex, int surface) {
        // The index offered is the one the next vertex will get; `try_emplace` ignores it if this
        // pair of vertex and surface was met before.
        const auto [found, isNew] =
            _made.try_emplace(int64_t(vertex) << 32 | surface, uint32_t(_mesh.Positions.size()));
        if (!isNew) return found->second;
        const FigureModel::Vertex& v = _model.Vertices[vertex];
        const Surface& s = _model.Surfaces[surface];
        AddPoint(v);
        _mesh.Openness.push_back(v.Openness);
        _mesh.Colors.push_back(s.Colour * Color{v.Tint.x * s.Shade, v.Tint.y * s.Shade, v.Tint.z * s.Shade});
        _mesh.Details.push_back(
            {uint8_t(s.Finish), uint8_t(s.Dye), uint8_t(255 * s.Shade), Backward(v.Normal), Speckle(v.Place)});
        _origins.push_back(vertex);
        return found->second;
    }
    // Each shape gets a move for each mesh vertex, zero where the model has none, so that moves
    // and positions share their indices.
    void AddShapes() {
        for (int shape = 0; shape < FaceShapeCount; shape++) {
            engine::BlendShape& blend = _mesh.BlendShapes.emplace_back();
            blend.Name = NameOf(FaceShape(shape));
            for (const int vertex : _origins) {
                const int moves = _model.Vertices[vertex].Moves;
                blend.Moves.push_back(moves < 0 ? Vec3(0) : _model.FaceMoves[moves][shape]);
            }
        }
    }

    const FigureModel& _model;
    engine::MeshData _mesh;
    std::unordered_map<int64_t, uint32_t> _made;  // by vertex and surface
    std::vector<int> _origins;
};

/// A person as models of body, head and collar, in metres.
struct Sculpture {
    Sculpture(const Look& look, Detail detail)
        : Shape(Dressed(look)), Stature(Shape.Joints, look.Proportions, look.Height) {
        Paint(Body, look);
        const Worn worn(look.Wears, Body);
        BodyBuilder skin(Body, Shape, worn);
        skin.Detail = detail;
        skin.Build();
        Tailor tailor(Body, Shape, worn);
        tailor.Add(look.Wears);
        if (look.Cape) Collar = tailor.Collar();

        Paint(Head, look);
        Features features = look.Face;
        features.Female = look.Build.Female;
        // Fat adds up, 0.2 in the face and 0.3 in the build giving 0.5, while `Female` is
        // replaced.
        features.Fat += look.Build.Fat;
        const HeadShape headShape(features);
        HeadBuilder face(Head, headShape, look.Hair);
        face.Beard = look.Beard;
        face.Detail = detail;
        face.Build();
        HairBuilder hair(Head, headShape, look.Hair);
        hair.Detail = detail;
        hair.Build();
        HeadgearBuilder headgear(Head, headShape);
        headgear.Detail = detail;
        for (const Headgear& gear : look.OnHead) headgear.Build(gear);

        // The order matters: smooth normals are summed from the faces' directions, which `Orient`
        // settles first. The collar needs only its size, as just its points are written.
        for (FigureModel* model : {&Body, &Head}) {
            model->Orient();
            model->SmoothNormals();
            Stature.Apply(*model);
            BakeOpenness(*model, Stature);
        }
        Stature.Apply(Collar);
    }

    // Members are initialised in the order of their declaration. `Stature` reads `Shape.Joints`,
    // so `Shape` must stay above it.
    BodyShape Shape;
    content::Stature Stature;
    FigureModel Body, Head, Collar;

private:
    // Runs while the first member is being made, so it is static and uses only `look`. Clothes
    // loosen the shape here, and stature, skin and tailor all start from the loosened one.
    static BodyShape Dressed(const Look& look) {
        BodyShape shape(look.Build);
        look.Wears.Loosen(shape);
        return shape;
    }
};

}  // namespace

Figure MakeFigure(const Look& look) {
    const Sculpture person(look, Detail::Near);
    const engine::BodyPlaces& modelled = person.Stature.Modelled();
    return {person.Stature.Body(), MeshWriter(person.Body, modelled).Faces(), MeshWriter(person.Head, modelled).Faces(),
            MeshWriter(person.Collar, modelled).Points()};
}

std::vector<engine::MeshData> FarLevels(const Look& look, std::initializer_list<size_t> triangles) {
    const Sculpture person(look, Detail::Far);
    engine::MeshData mesh = MeshWriter(person.Body, person.Stature.Modelled()).Faces();
    mesh.Append(MeshWriter(person.Head, person.Stature.Modelled()).Faces());
    std::vector<engine::MeshData> levels;
    // Each level is simplified from the one before, not from the full mesh, so the counts must
    // fall: the 900 are made out of the 2200.
    for (const size_t count : triangles) levels.push_back(mesh = engine::Simplified(mesh, count));
    return levels;
}

}  // namespace content
