#pragma once
#include "content/modelling/Shapes.h"
#include "engine/render/MeshData.h"

#include <string>

namespace content::modelling {

/// A thing or a place: a tree of named parts, each with a pivot about which it turns, opens or breaks off. A part
/// without faces marks a point: a seat, a muzzle, an anchor.
class Model {
public:
    struct Part {
        std::string Name;
        int Parent;  ///< -1: none.
        Vec3 Pivot;  ///< In the model's own space, like all points.
        Solid Form;
    };

    /// How a thing is put together: whole, or in the pieces into which it breaks.
    enum class Build : uint8_t { Whole, InPieces };

    explicit Model(Build build = Build::Whole);

    std::vector<Part> Parts;  ///< The first one is the body.

    bool IsNear() const { return Detail() == DetailLevel::Near; }
    bool IsFar() const { return Detail() == DetailLevel::Far; }
    int Count(int near, int far) const { return IsNear() ? near : far; }
    int Sides(int near) const;  ///< Of something round: fewer from afar.

    /// What is added goes to the part begun last.
    Model& operator+=(const Solid& form);
    Model& Begin(std::string name, Vec3 pivot, std::string_view parent = "body");
    /// What breaks off as one piece, or as several. While the thing is whole it belongs to the body. What is called
    /// "stays …" remains standing.
    void Piece(std::string_view name, const Solid& form, int pieces = 1, Ink inside = Ink(0x8A8378));

    int Find(std::string_view name) const;  ///< -1: none.

    engine::MeshData Mesh() const;                        ///< Everything in one.
    std::vector<engine::MeshData> MeshesOfParts() const;  ///< Each around its pivot.

private:
    Build _build;
};

}  // namespace content::modelling
