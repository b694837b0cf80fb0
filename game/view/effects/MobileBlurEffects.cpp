#include "game/view/effects/MobileBlurEffects.h"

#include "engine/core/Time.h"
#include "engine/render/Drawing.h"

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
        material->Set(offset, way * (spread / 100 * _amount));
        Drawing::Fill(from, to, *material);
    };
    const RenderTarget::Temporary upright(source->Width(), source->Height()), level(source->Width(), source->Height());
    blur(source, upright.Shared(), {0, 1});
    for (int round = 1; float(round) < iteration; ++round) {
        blur(upright.Shared(), level.Shared(), {1, 0});
        blur(level.Shared(), upright.Shared(), {0, 1});
    }
    blur(upright.Shared(), target, {1, 0});
}

}  // namespace game
