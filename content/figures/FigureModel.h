#pragma once
#include <array>
#include <span>
#include <vector>

#include "engine/animation/Skeleton.h"

namespace content {

using engine::Color, engine::HumanBone, engine::Vec2, engine::Vec3;

/// The bones that carry a vertex, with their shares.
class BoneWeights {
public:
    struct Share {
        HumanBone Bone;
        float Weight;
    };

    BoneWeights() = default;
    BoneWeights(HumanBone bone) { Add(bone, 1); }
    BoneWeights(std::initializer_list<Share> shares) {
        for (const Share& share : shares) Add(share.Bone, share.Weight);
    }

    void Add(HumanBone bone, float weight);
    void Add(const BoneWeights& other, float weight);
    void Scale(float by);
    /// Keeps the strongest `bones`; afterwards they sum to one.
    void Settle(int bones);

    HumanBone Strongest() const;
    std::span<const Share> Shares() const { return {_shares.data(), size_t(_count)}; }

private:
    std::array<Share, 16> _shares{};
    int _count = 0;
};

/// Near: everything. Far: what is still seen from ten metres away, to be simplified further.
enum class Detail : uint8_t { Near, Far };

/// How a surface takes the light.
enum class Finish : uint8_t { Cloth, Skin, Suit, Leather, Eye, Glow };
/// Colours that may be chosen anew for every person that wears the same mesh.
enum class Dye : uint8_t { None, First, Second, Third };

struct Surface {
    Color Colour;
    content::Finish Finish = content::Finish::Cloth;
    float Shade = 1;  ///< Times the colour, whichever it is.
    content::Dye Dye = content::Dye::None;
};

/// What a face can do; the order of the blend shapes in the mesh.
enum class FaceShape : int {
    Jaw,
    A,
    E,
    I,
    O,
    U,
    BlinkLeft,
    BlinkRight,
    BrowsUp,
    Anger,
    Smile,
    Grin,
    Sad,
    Fright,
    Cheeks,
    Blink
};
constexpr int FaceShapeCount = int(FaceShape::Blink) + 1;
const char* NameOf(FaceShape shape);

/// A figure while it is being made: corners, and faces of three or four of them. Millimetres, in the pose of `Joints`.
/// Nobody needs to think about which way round a face is written: `Orient` turns every piece outward.
class FigureModel {
public:
    /// Surfaces that everybody has; garments add theirs after them.
    enum BodySurface {
        Skin,
        Lips,
        Hair,
        Beard,
        Brows,
        Lashes,
        EyeWhite,
        Iris,
        Pupil,
        Glint,
        Teeth,
        Mouth,
        BodySurfaces
    };

    using Ring = std::vector<int>;  ///< Vertices side by side.
    using Moves = std::array<Vec3, FaceShapeCount>;

    struct Vertex {
        Vec3 Place;
        Vec3 Normal{0};  ///< None: taken from the faces.
        BoneWeights Weights;
        Vec3 Tint{1};        ///< Times the surface's colour.
        float Openness = 1;  ///< Share of the sky's light that gets there.
        int Moves = -1;      ///< Index into `FaceMoves`.
    };
    struct Face {
        std::array<int, 4> Corners;  ///< The last is -1 in a triangle.
        int Surface;

        int Count() const { return Corners[3] < 0 ? 3 : 4; }
    };

    FigureModel() : Surfaces(BodySurfaces) {}

    int Add(Vec3 place, const BoneWeights& weights, Vec3 normal = Vec3(0));
    int AddSurface(const Surface& surface);
    void AddFace(int a, int b, int c, int d, int surface);
    /// Faces between two rows of equal length.
    void Join(const Ring& a, const Ring& b, int surface, bool closed = true);
    /// A fan round a new vertex.
    void Close(const Ring& ring, Vec3 middle, int surface);

    /// Weights for what lies on the body: those of the nearest three of these vertices.
    BoneWeights Cling(Vec3 place, std::span<const int> to) const;

    /// Adds the left side to what was made since then on the right. Vertices at x = 0 belong to both.
    void Mirror(size_t firstVertex, size_t firstFace);
    void Orient();
    void SmoothNormals();

    std::vector<Vertex> Vertices;
    std::vector<Face> Faces;
    std::vector<Surface> Surfaces;
    std::vector<Moves> FaceMoves;

private:
    Vec3 DoubleArea(const Face& face) const;
    bool LooksInward(std::span<const int> piece) const;
};

}  // namespace content
