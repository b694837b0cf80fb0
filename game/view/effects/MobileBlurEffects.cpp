/*
 * OnFrame works out how strong the blur is, from a slow fade plus short pulses, and Draw blurs a
 * half-size copy by that much and lays it over the sharp picture.
 */
#include "game/view/effects/MobileBlurEffects.h"

#include "engine/core/Time.h"
#include "engine/render/Drawing.h"

#include <algorithm>

namespace game {

void MobileBlurEffects::OnFrame() {
    constexpr float Unseen = 0.002f;  // a pulse fades towards 0 without ever getting there
    // At a FadeSpeed of 2 the whole way takes half a second.
    _fade = MoveTowards(_fade, FadeBlur ? 0 : 1, FadeSpeed * Time::UnscaledDelta());
    _amount = Clamp01(_fade + Modifier.TotalValue);
    if (_amount < Unseen) _amount = 0;
    Modifier.Update(Time::Delta());
}

void MobileBlurEffects::Draw(const std::shared_ptr<RenderTarget>& source, const std::shared_ptr<RenderTarget>& target) {
    enum Pass { Line, Over };
    static const std::shared_ptr<Material> material = Material::Create("Blur");
    static const PropertyId offset("Offset"), soft("Soft"), share("SoftShare");
    constexpr float LeastPixels = 4;  // below that the soft picture is mixed in by a share, and nothing jumps
    // Rounded up, so 1081 lines give 541 and a side of 1 never becomes 0.
    const Int2 half = (Int2(source->Size()) + 1) / 2;
    const RenderTarget::Temporary upright(half.x, half.y, TextureFormat::Rgba8),
        level(half.x, half.y, TextureFormat::Rgba8);
    // For a picture 1920 wide, a spread of 3 at full amount reaches 0.03 * 960 = 28.8 pixels. At
    // an amount of 0.1 it is 2.88, so 4 are used and the share below becomes 0.72.
    const float reach = spread / 100 * _amount * float(half.x), pixels = std::max(reach, LeastPixels);
    const int rounds = pixels > 8 ? std::max(1, CeilToInt(iteration)) : 1;
    for (int round = 1; round <= rounds; ++round) {
        const float way = round == rounds ? pixels : pixels / 4;  // else the last one would repeat edges
        material->Set(offset, Vec2(0, way));
        Drawing::Fill(round == 1 ? source : level.Shared(), upright.Shared(), *material, Line);
        material->Set(offset, Vec2(way, 0));
        Drawing::Fill(upright.Shared(), level.Shared(), *material, Line);
    }
    material->Set(soft, std::shared_ptr<const Texture>(level.Shared()));
    material->Set(share, reach / pixels);
    Drawing::Fill(source, target, *material, Over);
    // The material outlives this call, while the level is only borrowed for it.
    material->Remove(soft);
}

}  // namespace game
