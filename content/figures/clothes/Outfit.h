#pragma once
#include <vector>

#include "content/figures/FigureModel.h"
#include "content/figures/body/BodyShape.h"

namespace content {

/// From here to there along a limb (0 its root, 1 its end) or up the trunk (millimetres).
struct Span {
    float From = 0, To = 0;
    bool Has(float at) const { return at >= From && at < To; }
};

/// Cloth that hangs from the waist as a tube: shirt tails, skirts, coats. Millimetres.
struct Drape {
    float Top, Bottom;
    float Lift = 10;  ///< Off the body, where it does not hang free.
    float Flare = 0;  ///< How much wider it is at its hem.
    int Rows = 3;
};

/// A piece of cloth laid on the chest or the back: a sign, a tie, lapels, pockets. Its rows are points (right, up).
struct Patch {
    Surface Cloth;
    std::vector<std::vector<Vec2>> Rows;
    float Lift = 5;         ///< Over the skin; what lies further out covers the rest.
    bool Mirrored = false;  ///< Once more on the left.
    bool Behind = false;
};

/// Something to wear. What is put on later lies outside.
struct Garment {
    Surface Cloth;
    float Thickness = 6;     ///< Millimetres over the skin.
    Span Trunk, Arms, Legs;  ///< What it covers.
    bool Hands = false, Feet = false;
    Color Soles = Color::Hex(0xe8e6e0);

    struct Looseness {
        float Waist = 0, Arms = 0, Legs = 0;  ///< 0 follows the body, 1 falls straight.
    } Loose;
    std::vector<Drape> Drapes;
    std::vector<Patch> Patches;
};

/// All that somebody wears: `Jeans(Blue) + TShirt(Orange) + Shoes(White)`.
struct Outfit {
    std::vector<Garment> Garments;

    Outfit() = default;
    Outfit(Garment garment) { Garments.push_back(std::move(garment)); }
    friend Outfit operator+(Outfit a, const Outfit& b) {
        a.Garments.insert(a.Garments.end(), b.Garments.begin(), b.Garments.end());
        return a;
    }

    /// Whoever wears it may choose another colour later.
    Outfit Dyed(Dye dye) const;

    /// Loose cloth hides what the body does beneath it.
    void Loosen(BodyShape& shape) const;
};

/// The outermost garment at each place, as surfaces of a model.
class Layers {
public:
    struct Layer {
        Span Reach;
        float Thickness;
        int Surface;
    };

    void Add(const Layer& layer) {
        if (layer.Reach.From < layer.Reach.To) _layers.push_back(layer);
    }
    /// Bare skin where nothing lies.
    Layer Top(float at) const;
    /// Where cloth begins or ends between two places, rising.
    std::vector<float> Hems(float from, float to) const;

private:
    std::vector<Layer> _layers;
};

/// An outfit as the builder of a body needs it.
struct Worn {
    Worn(const Outfit& outfit, FigureModel& model);

    Layers Trunk, Arms, Legs;
    int Hands = FigureModel::Skin, Feet = FigureModel::Skin, Soles = FigureModel::Skin;
    std::vector<int> Surfaces;  ///< Of each garment.
};

}  // namespace content
