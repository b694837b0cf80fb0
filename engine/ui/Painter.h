#pragma once
// What graphics draw with. Nothing that shows is kept: in each frame every graphic adds its shapes anew. All numbers
// travel with a shape, so shapes of one material are drawn together, also across others that stand between them in
// the tree, as long as these don't lie over each other.
#include "engine/core/Bounds.h"

#include <memory>
#include <string_view>
#include <vector>

namespace engine {

class Material;
class Texture;
struct ShapedLine;
struct ShapedText;

/// One rectangle that a shader fills; most numbers mean what that shader makes of them.
struct ShapeNumbers {
    Vec2 Center{0};  ///< From the centre of the rectangle that is being painted; canvas units.
    Vec2 Size{0};
    Vec2 Room{0};     ///< What the shader may fill on each side beside it.
    Vec2 Axis{1, 0};  ///< Where its x points.
    float Fill = 1, Extra = 0;
    Vec4 A{0}, B{0};
    Color First = White, Second = Transparent, Third = Transparent;  ///< The group's alpha multiplies the first.
};

/// Where a rectangle lies in the window and what holds for it. Pixels.
struct CanvasView {
    Vec2 Center{0}, Right{1, 0}, Up{0, 1};  ///< `Right` and `Up`: one canvas unit.
    float Alpha = 1;
    bool Masked = false;
    Rect Mask{Vec2(-1e9f), Vec2(1e9f)};
    Vec3 Slant{-1e9f, 1e9f, 0};  ///< Left and right side of leaning masks at the window's lower edge, and their lean.

    Vec2 ToWindow(Vec2 fromCenter) const { return Center + Right * fromCenter.x + Up * fromCenter.y; }
    Vec2 FromWindow(Vec2 pixel) const;
    bool MaskShows(Vec2 pixel) const;
};

class Painter {
public:
    CanvasView Now;  ///< Of the rectangle that is being painted.

    /// Its shader reads the texture as `Picture`.
    void Add(const std::shared_ptr<Material>& material, const ShapeNumbers& shape,
             const std::shared_ptr<const Texture>& texture = nullptr);

    struct LineLook {
        Vec2 Feet{0};      ///< Where the line begins on its baseline, from the rectangle's centre.
        float Em = 1;      ///< Canvas units.
        float Raster = 1;  ///< Pixels for which the letters are made; stretched if they are seen at another size.
        float Gap = 0;     ///< Ems that words stand further apart.
        engine::Color Color;
    };
    void AddLine(const ShapedText& text, const ShapedLine& line, const LineLook& look);

    /// The interface's own material for a shader, the same at each call.
    static const std::shared_ptr<Material>& MaterialOf(std::string_view shader);

private:
    friend class ShownInterface;

    /// What the graphics card gets for each shape.
    struct Quad {
        Vec2 Center, Right, Up, Size, Room;
        float Fill, Extra;
        Vec4 A, B;
        Rect Mask;
        Vec3 Slant;
        uint32_t First, Second, Third;
    };
    /// What is drawn at once.
    struct Batch {
        std::shared_ptr<engine::Material> Material;
        std::shared_ptr<const engine::Texture> Texture;
        bool Masked = false;
        Rect Bounds;
        std::vector<Rect> Areas;
        std::vector<Quad> Quads;
    };
    /// Shapes that lie over those of layers below them, and under the others'.
    struct Layer {
        std::vector<Batch> Batches;  // those behind `Used` keep their memory for the next frame
        size_t Used = 0;
    };

    void Begin(Vec2 window) { _window = window; }
    void PaintInto(Layer& layer) { _layer = &layer; }
    std::vector<Quad>* Find(const std::shared_ptr<Material>& material, const std::shared_ptr<const Texture>& texture,
                            Rect area);

    void LayLetters(const ShapedText& text, const ShapedLine& line, const LineLook& look, Color color, Quad quad,
                    bool exact);

    Layer* _layer = nullptr;
    Vec2 _window{0};
    std::vector<Quad> _line;  // letters on their way
};

}  // namespace engine
