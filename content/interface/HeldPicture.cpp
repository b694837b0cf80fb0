/*
 * Replaces the live game behind a menu with one still picture. Hold renders the main camera once,
 * blurs the result in two strengths and takes the camera's layers away; OnFrame moves the amount
 * towards its goal, and Paint mixes the pictures by it. Release gives the layers back at once but
 * keeps the pictures until the fade has ended.
 */
#include "content/interface/HeldPicture.h"

#include "engine/core/Time.h"
#include "engine/render/Drawing.h"
#include "engine/render/Rendering.h"
#include "engine/ui/Painter.h"

namespace content {

using namespace engine;

namespace {

// Blurs up and down into a temporary target, then sideways into the result, so no pass reads what
// it writes. The offset grows per round: with two rounds, half the way and then all of it.
std::shared_ptr<RenderTarget> Softened(const std::shared_ptr<RenderTarget>& source, int smaller, int rounds,
                                       float reach) {
    static const std::shared_ptr<Material> material = Material::Create("Blur");
    static const PropertyId offset("Offset");
    const int width = source->Width() / smaller, height = source->Height() / smaller;
    const float way = reach * float(height);
    const auto result = RenderTarget::Create(width, height, TextureFormat::Rgba8, RenderTarget::DepthKind::None);
    const RenderTarget::Temporary upright(width, height, TextureFormat::Rgba8);
    for (int round = 0; round < rounds; ++round) {
        const float share = float(round + 1) / float(rounds);
        material->Set(offset, Vec2(0, way * share));
        Drawing::Fill(round ? result : source, upright.Shared(), *material);
        material->Set(offset, Vec2(way * share, 0));
        Drawing::Fill(upright.Shared(), result, *material);
    }
    return result;
}

}  // namespace

void HeldPicture::Hold() {
    _goal = 1;
    // A camera here means the picture is held already. Going on would render without layers and
    // save 0 as the layers to restore.
    if (_camera) return;
    _camera = Camera::Main();
    if (!_camera) return;
    const Int2 size = Rendering::WindowSize();
    _sharp = RenderTarget::Create(size.x, size.y, TextureFormat::Rgba8, RenderTarget::DepthKind::None);
    _camera->Render(_sharp);
    _soft = Softened(_sharp, 2, 2, 0.006f);
    _softest = Softened(_soft, 2, 3, 0.016f);
    // Has to follow Render, which still needs the layers.
    _layers = std::exchange(_camera->Layers, 0);
}

void HeldPicture::Release() {
    _goal = 0;
    if (_camera) _camera->Layers = _layers;
    _camera = nullptr;
}

void HeldPicture::Drop() {
    Release();
    _amount = 0;
    _sharp = _soft = _softest = nullptr;
}

void HeldPicture::OnFrame() {
    _amount = MoveTowards(_amount, _goal, Time::UnscaledDelta() / Seconds);
    if (_goal == 0 && _amount == 0 && _sharp) Drop();
}

void HeldPicture::Paint(Painter& painter, Vec2 size) {
    static const PropertyId soft("Soft"), softest("Softest");
    static const std::shared_ptr<engine::Material> material = Painter::MaterialOf("HeldPicture");
    if (!_sharp) return;
    material->Set(soft, std::shared_ptr<const Texture>(_soft));
    material->Set(softest, std::shared_ptr<const Texture>(_softest));
    const float amount = SmoothStep(0, 1, _amount);
    // Coming, the picture is opaque and Fill rises; leaving, Fill stays at 1 and the alpha falls,
    // so the running game shows through.
    const bool leaves = _goal == 0;
    painter.Add(material, {.Size = size, .Fill = leaves ? 1 : amount, .First = White.WithAlpha(leaves ? amount : 1)},
                _sharp);
}

}  // namespace content
