/*
 * Turns a list of garments into what the builder of a body needs: wider profiles where cloth is
 * loose, and layers that tell which surface lies outermost at a place. Loosen changes the shape
 * itself, while Worn adds the surfaces to the model and sorts the spans into trunk, arms and legs.
 * Both go through the garments in the order in which they were put on, and that order alone
 * decides what lies outside.
 */
#include "content/figures/clothes/Outfit.h"

#include <algorithm>

namespace content {
namespace {

// Only ever widens: a radius of 50 with `to` 80 and looseness 0.8 becomes 74, while one that is
// already above `to` stays.
void Widen(float& radius, float to, float looseness) { radius += std::max(to - radius, 0.f) * looseness; }

void LoosenLegs(Profile& legs, Span covered, float looseness) {
    for (Profile::Row& row : legs.Rows()) {
        if (row.At < 0.1f || !covered.Has(row.At)) continue;
        // The radius of a straight trouser leg: 80 down to 0.15 of the leg, then narrowing to 58
        // at 0.65 and below. At 0.4 it is 69.
        const float straight = std::lerp(80.f, 58.f, std::clamp((row.At - 0.15f) / 0.5f, 0.f, 1.f));
        for (float& radius : row.Radii) Widen(radius, straight, looseness);
    }
    legs.Refine();
}

void LoosenArms(Profile& arms, Span covered, float looseness, const Build& build) {
    for (Profile::Row& row : arms.Rows()) {
        if (row.At < 0.1f || !covered.Has(row.At)) continue;
        // Halfway down the arm this is 46 before the build counts; Female 1 makes it about 39.6.
        const float straight = (51 - 10 * row.At) * (1 - 0.14f * build.Female + 0.3f * build.Fat);
        for (float& radius : row.Radii) Widen(radius, straight, looseness);
    }
    arms.Refine();
}

void LoosenWaist(Profile& trunk, float looseness) {
    float widest[3] = {};
    for (const Profile::Row& row : trunk.Rows())
        if (row.At > 950 && row.At < 1400)
            for (int i = 0; i < 3; i++) widest[i] = std::max(widest[i], row.Radii[i]);
    // The widest radii are gathered before any row changes, so widened rows don't feed back. With
    // a widest first radius of 100 and looseness 0.5, a waist of 80 moves 0.4 of the way to 97, to
    // 86.8.
    constexpr float Falls[] = {0.97f, 1, 0.96f}, Share[] = {0.8f, 0.7f, 0.7f};
    for (Profile::Row& row : trunk.Rows())
        if (row.At > 1000 && row.At < 1300)
            for (int i = 0; i < 3; i++) Widen(row.Radii[i], widest[i] * Falls[i], looseness * Share[i]);
    trunk.Refine();
}

}  // namespace

// The last garment sets the colour to look for, so there must be at least one. Other garments and
// patches of exactly that colour are marked too, which lets seams follow their cloth.
Outfit Outfit::Dyed(Dye dye) const {
    Outfit dyed = *this;
    const Color colour = Garments.back().Cloth.Colour;
    const auto mark = [&](Surface& surface) {
        if (surface.Colour == colour) surface.Dye = dye;
    };
    for (Garment& garment : dyed.Garments) {
        mark(garment.Cloth);
        for (Patch& patch : garment.Patches) mark(patch.Cloth);
    }
    return dyed;
}

// Garments add up: a second loose one closes its share of the gap that the first has left.
void Outfit::Loosen(BodyShape& shape) const {
    for (const Garment& g : Garments) {
        if (g.Loose.Waist > 0) LoosenWaist(shape.TrunkProfile, g.Loose.Waist);
        if (g.Loose.Arms > 0) LoosenArms(shape.ArmProfile, g.Arms, g.Loose.Arms, shape.Kind);
        if (g.Loose.Legs > 0) LoosenLegs(shape.LegProfile, g.Legs, g.Loose.Legs);
    }
}

// Searches from the last layer back, so what was put on later wins even if it is thinner.
Layers::Layer Layers::Top(float at) const {
    for (auto layer = _layers.rbegin(); layer != _layers.rend(); ++layer)
        if (layer->Reach.Has(at)) return *layer;
    return {{}, 0, FigureModel::Skin};
}

std::vector<float> Layers::Hems(float from, float to) const {
    std::vector<float> hems;
    for (const Layer& layer : _layers)
        for (const float edge : {layer.Reach.From, layer.Reach.To})
            if (edge > from && edge < to) hems.push_back(edge);
    // Garments often share an edge; sorting brings equal heights together so that unique can drop
    // them.
    std::sort(hems.begin(), hems.end());
    hems.erase(std::unique(hems.begin(), hems.end()), hems.end());
    return hems;
}

Worn::Worn(const Outfit& outfit, FigureModel& model) {
    for (const Garment& g : outfit.Garments) {
        const int surface = model.AddSurface(g.Cloth);
        // Pushed for garments without any span too, so that Surfaces keeps the same indices as the
        // outfit's garments.
        Surfaces.push_back(surface);
        Trunk.Add({g.Trunk, g.Thickness, surface});
        Arms.Add({g.Arms, g.Thickness, surface});
        Legs.Add({g.Legs, g.Thickness, surface});
        if (g.Hands) Hands = surface;
        if (g.Feet) {
            Feet = surface;
            Soles = model.AddSurface({g.Soles});
        }
    }
}

}  // namespace content
