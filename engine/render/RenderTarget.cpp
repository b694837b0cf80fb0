/*
 * Makes textures that can be drawn into, and lends them out for short use. A `Temporary` first
 * searches the store for an idle target of the same size, format and depth kind, and creates one
 * only when none fits. Its destructor puts the target back with the current frame number and drops
 * those that have lain idle too long.
 */
#include "engine/render/RenderTarget.h"

#include "engine/core/Time.h"
#include "engine/render/gpu/GpuTexture.h"

#include <algorithm>

namespace engine {

namespace {

/// Targets that nobody uses at the moment. The store outlives all that may give one back at the end of the program.
struct Idle {
    std::shared_ptr<RenderTarget> Target;
    uint32_t Since;
};
std::vector<Idle>& Store() {
    static auto* const store = new std::vector<Idle>;
    return *store;
}
constexpr uint32_t KeptFrames = 30;

}  // namespace

RenderTarget::RenderTarget(const Settings& settings, DepthKind depth) : Texture(settings), _depthKind(depth) {}
RenderTarget::~RenderTarget() = default;

std::shared_ptr<RenderTarget> RenderTarget::Create(int width, int height, TextureFormat format, DepthKind depth) {
    Settings settings;
    settings.Width = width;
    settings.Height = height;
    settings.Format = format;
    // This relies on the order of the enum: formats from `Rgba16I` on are read without smoothing,
    // those before it with.
    settings.Filter = format >= TextureFormat::Rgba16I ? TextureFilter::Nearest : TextureFilter::Linear;
    return std::shared_ptr<RenderTarget>(new RenderTarget(settings, depth));
}

void RenderTarget::Resize(int width, int height) {
    width = std::max(width, 1);
    height = std::max(height, 1);
    if (width == Width() && height == Height()) return;
    _settings.Width = width;
    _settings.Height = height;
    _gpu->Forget();
}

void RenderTarget::Release() { _gpu->Forget(); }

RenderTarget::Temporary::Temporary(int width, int height, TextureFormat format, DepthKind depth) {
    // Raised before the search, so that a request for 0 finds the stored target of width 1.
    width = std::max(width, 1);
    height = std::max(height, 1);
    std::vector<Idle>& store = Store();
    const auto fits = std::ranges::find_if(store, [&](const Idle& idle) {
        const RenderTarget& t = *idle.Target;
        return t.Width() == width && t.Height() == height && t.Format() == format && t._depthKind == depth;
    });
    if (fits == store.end()) {
        _target = Create(width, height, format, depth);
        return;
    }
    _target = std::move(fits->Target);
    // The emptied place changes with the last one, so removal moves no other entries. The order in
    // the store does not matter.
    std::swap(*fits, store.back());
    store.pop_back();
}

RenderTarget::Temporary::~Temporary() {
    // A `Temporary` that was moved from has nothing to give back.
    if (!_target) return;
    std::vector<Idle>& store = Store();
    const uint32_t now = Time::Frame();
    // A target given back in frame 100 is kept up to frame 130. The sweep runs only when another
    // target comes back, and the unsigned difference stays right when the frame counter wraps.
    std::erase_if(store, [now](const Idle& idle) { return now - idle.Since > KeptFrames; });
    store.push_back({std::move(_target), now});
}

}  // namespace engine
