#include "game/view/effects/MobileBlurEffects.h"

#include "engine/core/Time.h"
#include "engine/render/Drawing.h"

#include <algorithm>

namespace game {

void MobileBlurEffects::OnFrame() {
    constexpr float Unseen = 0.002f;  // a pulse fades towards 0 without ever getting there
    _fade = MoveTowards(_fade, FadeBlur ? 0 : 1, FadeSpeed * Time::UnscaledDelta());
    _amount = Clamp01(_fade + Modifier.TotalValue);
    if (_amount < Unseen) _amount = 0;
    Modifier.Update(Time::Delta());
}

void MobileBlurEffects::Draw(const std::shared_ptr<RenderTarget>& source, const std::shared_ptr<RenderTarget>& target) {
    static const std::shared_ptr<Material> material = Material::Create("Blur");
    static const PropertyId offset("Offset");
    const auto blur = [&](const std::shared_ptr<RenderTarget>& from, const std::shared_ptr<RenderTarget>& to,
                          Vec2 way) {
        material->Set(offset, way);
        Drawing::Fill(from, to, *material);
    };
    const RenderTarget::Temporary upright(source->Width(), source->Height()), level(source->Width(), source->Height());
    const int rounds = std::max(1, CeilToInt(iteration));
    for (int round = 1; round <= rounds; ++round) {
        const bool isLast = round == rounds;
        const float reach = spread / 100 * _amount * (isLast ? 1 : 0.25f);  // else the last one would repeat edges
        blur(round == 1 ? source : level.Shared(), upright.Shared(), {0, reach});
        blur(upright.Shared(), isLast ? target : level.Shared(), {reach, 0});
    }
}

}  // namespace game
