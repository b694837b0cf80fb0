/*
 * Sets the scale at which the picture is drawn, through the shared quality settings, and brings
 * the result to the target's size. The scale changes when the component is switched on or off, or
 * its quality is set while it is active.
 */
#include "engine/render/effects/Upscaler.h"

#include "engine/render/Drawing.h"
#include "engine/render/Quality.h"
#include "engine/render/Rendering.h"

#include <algorithm>

namespace engine {

namespace {

constexpr float Scales[] = {1, 1, 1 / 1.3f, 1 / 1.5f, 1 / 1.7f, 1 / 2.f, 1 / 3.f};  // by quality

}  // namespace

void Upscaler::SetQuality(int quality) {
    // Limited at the top alone: numbers below 1 are kept, since they mean off, and Apply reads
    // them as place 0, which is full size.
    _quality = std::min(quality, int(std::size(Scales)) - 1);
    if (IsActiveAndEnabled()) Apply();
}

void Upscaler::Apply() const { engine::Quality::Current.UpscalerScale = Scales[std::max(_quality, 0)]; }

void Upscaler::OnDisabled() { engine::Quality::Current.UpscalerScale = 1; }

void Upscaler::Draw(const std::shared_ptr<RenderTarget>& source, const std::shared_ptr<RenderTarget>& target) {
    static const std::shared_ptr<Material> enlarge = Material::Create("effects/Upscaler"),
                                           smooth = Material::Create("effects/Fxaa");
    static const KeywordId colors("COLORS");
    smooth->SetKeyword(colors, true);
    const Vec2 size = target ? target->Size() : Vec2(Rendering::WindowSize());
    // Same size: smoothing is enough. Smaller: it is enlarged. A wider source goes on below,
    // smoothed at its own size and then copied down.
    if (source->Size().x <= size.x) return Drawing::Fill(source, target, source->Size() == size ? *smooth : *enlarge);
    const RenderTarget::Temporary smoothed(source->Width(), source->Height(), TextureFormat::Rgba8);
    Drawing::Fill(source, smoothed.Shared(), *smooth);
    Drawing::Copy(smoothed.Shared(), target);
}

}  // namespace engine
