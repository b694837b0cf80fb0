/*
 * Draws what is bright into a quarter-size picture, shrinks it step by step, adds the steps up
 * again from the smallest to the largest and lays the result over the target.
 */
#include "engine/render/effects/Bloom.h"

#include "engine/render/Drawing.h"

#include <array>
#include <cmath>
#include <optional>

namespace engine {

void Bloom::Draw(const std::shared_ptr<RenderTarget>& source, const std::shared_ptr<RenderTarget>& target) {
    enum Pass { Bright, Smaller, Larger, Over };
    static const PropertyId threshold("Threshold"), strength("Strength");
    static const std::shared_ptr<Material> material = Material::Create("effects/Bloom");
    material->Set(threshold, Threshold);
    // Grows gently at first: an Intensity of 4 gives 0.32, 10 gives 1.
    material->Set(strength, std::exp2(Intensity / 10) - 1);

    // From a quarter down to some twenty pixels: so the shine is as wide at any resolution.
    constexpr int Least = 20;
    // A source 1080 pixels high gives steps of 270, 135, 67 and 33; 16 would be too few. The first
    // is made however small the source is.
    std::array<std::optional<RenderTarget::Temporary>, 8> steps;
    size_t count = 0;
    for (Int2 size = Int2(source->Size()) / 4; count < steps.size() && (count == 0 || size.y >= Least); size /= 2) {
        steps[count].emplace(size.x, size.y);
        Drawing::Fill(count ? steps[count - 1]->Shared() : source, steps[count]->Shared(), *material,
                      count ? Smaller : Bright);
        ++count;
    }
    for (size_t i = count - 1; i > 0; --i) Drawing::Fill(steps[i]->Shared(), steps[i - 1]->Shared(), *material, Larger);
    Drawing::Fill(steps[0]->Shared(), target, *material, Over);
}

}  // namespace engine
