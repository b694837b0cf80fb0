#pragma once
// The graphics card as engine/render sees it; nothing outside includes this.
#include "engine/core/Maths.h"

#include <GLES3/gl32.h>

#include <cstdint>

namespace engine::detail {

enum class Blend : uint8_t { None, Alpha, Premultiplied, Add, Multiply, Brighten };
enum class Cull : uint8_t { Back, Front, None };
enum class DepthUse : uint8_t { Write, Test, Ignore };

/// How a pass meets what is already in the target.
struct PassState {
    engine::detail::Blend Blend = engine::detail::Blend::None;
    engine::detail::Cull Cull = engine::detail::Cull::Back;
    DepthUse Depth = DepthUse::Write;
    bool Mirrored = false;  ///< By its place: fronts are counter-clockwise.

    bool operator==(const PassState&) const = default;
};

/// What a texture unit or a uniform block is for; the same in every shader.
struct Unit {
    static constexpr int ShadowMap = 0, SceneDepth = 1, FirstOfMaterial = 2, Count = 16;
    static constexpr int FrameBlock = 0, MaterialBlock = 1;
};

/// Sets only what is not set already.
class Gl {
public:
    static bool IsOn() { return _on; }
    static void Start();
    static void End();
    static void Forget();  ///< Somebody else has used the context.

    static void Use(GLuint program);
    static void BindLayout(GLuint vertexArray);
    static void BindTexture(int unit, GLenum kind, GLuint texture);
    static void EditTexture(GLenum kind, GLuint texture);  ///< What follows changes this one.
    static void BindBlock(int block, GLuint buffer, size_t offset, size_t size);
    /// Of textures; 0: none. `layer`: which one of an array of depths. It is bound.
    static GLuint NewFramebuffer(GLuint color, GLuint depth, int layer = -1);
    static void BindTarget(GLuint framebuffer);
    /// The software renderer draws what it has got so far, while more comes. Unlike glFlush, nobody waits.
    static void BeginWork();
    static void SetViewport(int left, int lower, int width, int height);
    /// Depth in cameras' pictures runs from 1 (near) to 0, in shadow maps from 0 to 1.
    enum class DepthOrder : uint8_t { NearIsOne, NearIsZero };
    static void Set(const PassState& state, DepthOrder order = DepthOrder::NearIsOne);
    /// For clearing, which the masks would stop.
    static void AllowWrites();

    static bool HasExtension(const char* name);
    static bool IsSoftware();  ///< It works on the same cores as the game: its times say nothing about a card.
    /// Whether clip space has depths from 0 to 1. Otherwise `FixClip` leads there.
    static bool HasExactDepth() { return _hasExactDepth; }
    static Mat4 FixClip(const Mat4& projection);

    // Deleted once no queued draw can need them. Cost nothing when the context is gone.
    enum class Kind : uint8_t { Texture, Buffer, VertexArray, Framebuffer, Program };
    static void Drop(Kind kind, GLuint name);
    static void EmptyTrash();  ///< At the end of each frame.

private:
    static inline bool _on = false, _hasExactDepth = false;
};

}  // namespace engine::detail
