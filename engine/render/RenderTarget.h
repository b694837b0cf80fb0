#pragma once
#include "engine/render/Texture.h"

namespace engine {

/// A texture that cameras and effects draw into. It keeps its identity when its size changes, so whoever shows it need
/// not be told.
class RenderTarget final : public Texture {
public:
    enum class DepthKind : uint8_t { None, Bits16, Float32 };

    static std::shared_ptr<RenderTarget> Create(int width, int height, TextureFormat format = TextureFormat::Rgba8,
                                                DepthKind depth = DepthKind::Float32);
    ~RenderTarget() override;

    /// Nothing happens when it has that size. Its picture is undefined until it is drawn again.
    void Resize(int width, int height);
    /// Frees the memory; the next draw into it takes it anew.
    void Release();
    DepthKind Depth() const { return _depthKind; }
    bool HasDepth() const { return _depthKind != DepthKind::None; }

    /// A target for a few draws, taken from a store and given back at the end of the block. Costs nothing once the
    /// store holds one of that kind.
    class Temporary {
    public:
        Temporary(int width, int height, TextureFormat format = TextureFormat::Rgba16F,
                  DepthKind depth = DepthKind::None);
        Temporary(const Temporary&) = delete;
        Temporary(Temporary&& other) noexcept : _target(std::move(other._target)) {}
        Temporary& operator=(Temporary&& other) noexcept {
            std::swap(_target, other._target);
            return *this;
        }
        ~Temporary();

        RenderTarget& operator*() const { return *_target; }
        RenderTarget* operator->() const { return _target.get(); }
        const std::shared_ptr<RenderTarget>& Shared() const { return _target; }

    private:
        std::shared_ptr<RenderTarget> _target;
    };

private:
    RenderTarget(const Settings& settings, DepthKind depth);
    friend class detail::GpuTexture;

    DepthKind _depthKind;
};

}  // namespace engine
