#include "engine/render/gpu/Gl.h"

#include "engine/core/Log.h"

#include <EGL/egl.h>
#include <GLES2/gl2ext.h>
#include <algorithm>
#include <array>
#include <cstring>
#include <string_view>
#include <utility>
#include <vector>

namespace engine::detail {

namespace {

constexpr GLuint Unknown = ~0u;

struct Known {
    GLuint Program = Unknown, Layout = Unknown, Target = Unknown;
    int ActiveUnit = -1;
    std::array<GLuint, Unit::Count> Textures;
    std::array<GLenum, Unit::Count> TextureKinds{};
    struct Block {
        GLuint Buffer = Unknown;
        size_t Offset = 0, Size = 0;
    };
    std::array<Block, 2> Blocks;
    std::array<int, 4> Viewport{-1, -1, -1, -1};
    bool HasState = false;
    PassState State;
    Gl::DepthOrder Order = Gl::DepthOrder::NearIsOne;

    Known() { Textures.fill(Unknown); }
};
Known Now;

/// Names that were given up in this frame and in the one before.
struct Dropped {
    Gl::Kind Kind;
    GLuint Name;
};
std::vector<Dropped> Fresh, Old;

GLuint Elsewhere = 0, ElsewherePixel = 0;  // a target that nobody sees

/// Assets in static places may go after these lists.
struct EndOfProgram {
    bool& IsOn;
    ~EndOfProgram() { IsOn = false; }
};

void Delete(const Dropped& d) {
    switch (d.Kind) {
        case Gl::Kind::Texture: glDeleteTextures(1, &d.Name); break;
        case Gl::Kind::Buffer: glDeleteBuffers(1, &d.Name); break;
        case Gl::Kind::VertexArray: glDeleteVertexArrays(1, &d.Name); break;
        case Gl::Kind::Framebuffer: glDeleteFramebuffers(1, &d.Name); break;
        case Gl::Kind::Program: glDeleteProgram(d.Name); break;
    }
}

struct BlendRow {
    GLenum From, To;
};
constexpr BlendRow BlendRows[] = {
    {GL_ONE, GL_ZERO},                       // None
    {GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA},  // Alpha
    {GL_ONE, GL_ONE_MINUS_SRC_ALPHA},        // Premultiplied
    {GL_ONE, GL_ONE},                        // Add
    {GL_DST_COLOR, GL_ZERO},                 // Multiply
    {GL_DST_COLOR, GL_ONE},                  // Brighten: light on what is already there
};

void Switch(GLenum what, bool on) { on ? glEnable(what) : glDisable(what); }

}  // namespace

void Gl::Start() {
    static const EndOfProgram end{_on};
    _on = true;
    Forget();
    // What is drawn are the screen's own colours. Some windows would turn them into sRGB once more.
    if (HasExtension("GL_EXT_sRGB_write_control")) glDisable(GL_FRAMEBUFFER_SRGB_EXT);
    if (HasExtension("GL_EXT_clip_control")) {
        const auto clipControl = reinterpret_cast<PFNGLCLIPCONTROLEXTPROC>(eglGetProcAddress("glClipControlEXT"));
        clipControl(GL_LOWER_LEFT_EXT, GL_ZERO_TO_ONE_EXT);
        _hasExactDepth = true;
    } else {
        Log::Info("no clip control: distant things are less exact in depth");
    }
}

void Gl::End() {
    Drop(Kind::Framebuffer, std::exchange(Elsewhere, 0));
    Drop(Kind::Texture, std::exchange(ElsewherePixel, 0));
    for (const Dropped& d : Old) Delete(d);
    for (const Dropped& d : Fresh) Delete(d);
    Old.clear();
    Fresh.clear();
    _on = false;
}

void Gl::Forget() { Now = {}; }

bool Gl::IsSoftware() {
    static const bool isSoftware = [] {
        const std::string_view name = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
        return std::ranges::any_of(std::array{"llvmpipe", "softpipe", "SwiftShader"},
                                   [&](const char* software) { return name.find(software) != name.npos; });
    }();
    return isSoftware;
}

bool Gl::HasExtension(const char* name) {
    GLint count = 0;
    glGetIntegerv(GL_NUM_EXTENSIONS, &count);
    for (GLint i = 0; i < count; ++i)
        if (std::strcmp(reinterpret_cast<const char*>(glGetStringi(GL_EXTENSIONS, GLuint(i))), name) == 0) return true;
    return false;
}

void Gl::Use(GLuint program) {
    if (Now.Program == program) return;
    Now.Program = program;
    glUseProgram(program);
}

void Gl::BindLayout(GLuint vertexArray) {
    if (Now.Layout == vertexArray) return;
    Now.Layout = vertexArray;
    glBindVertexArray(vertexArray);
}

void Gl::BindTexture(int unit, GLenum kind, GLuint texture) {
    if (Now.Textures[size_t(unit)] == texture && Now.TextureKinds[size_t(unit)] == kind) return;
    if (Now.ActiveUnit != unit) glActiveTexture(GLenum(GL_TEXTURE0 + unit));
    Now.ActiveUnit = unit;
    Now.Textures[size_t(unit)] = texture;
    Now.TextureKinds[size_t(unit)] = kind;
    glBindTexture(kind, texture);
}

void Gl::EditTexture(GLenum kind, GLuint texture) {
    constexpr int unit = Unit::Count - 1;
    if (Now.ActiveUnit != unit) glActiveTexture(GL_TEXTURE0 + unit);
    Now.ActiveUnit = unit;
    BindTexture(unit, kind, texture);
}

void Gl::BindBlock(int block, GLuint buffer, size_t offset, size_t size) {
    Known::Block& known = Now.Blocks[size_t(block)];
    if (known.Buffer == buffer && known.Offset == offset && known.Size == size) return;
    known = {buffer, offset, size};
    glBindBufferRange(GL_UNIFORM_BUFFER, GLuint(block), buffer, GLintptr(offset), GLsizeiptr(size));
}

GLuint Gl::NewFramebuffer(GLuint color, GLuint depth, int layer) {
    GLuint name = 0;
    glGenFramebuffers(1, &name);
    BindTarget(name);
    if (color) {
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, color, 0);
    } else {
        constexpr GLenum none = GL_NONE;
        glDrawBuffers(1, &none);
        glReadBuffer(GL_NONE);
    }
    if (depth && layer >= 0)
        glFramebufferTextureLayer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, depth, 0, layer);
    else if (depth)
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, depth, 0);
    if (const GLenum state = glCheckFramebufferStatus(GL_FRAMEBUFFER); state != GL_FRAMEBUFFER_COMPLETE)
        Log::Error("a render target cannot be drawn into: GL state ", int(state));
    return name;
}

void Gl::BindTarget(GLuint framebuffer) {
    if (Now.Target == framebuffer) return;
    Now.Target = framebuffer;
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
}

void Gl::BeginWork() {
    if (!IsSoftware()) return;
    const GLuint target = Now.Target;
    if (!Elsewhere) {
        glGenTextures(1, &ElsewherePixel);
        EditTexture(GL_TEXTURE_2D, ElsewherePixel);
        glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, 1, 1);
        Elsewhere = NewFramebuffer(ElsewherePixel, 0);
    }
    // A change of target lets it begin, as soon as something is done there. This clears nothing: there is no stencil.
    glBindFramebuffer(GL_FRAMEBUFFER, Elsewhere);
    glClear(GL_STENCIL_BUFFER_BIT);
    glBindFramebuffer(GL_FRAMEBUFFER, target);
    Now.Target = target;
}

void Gl::SetViewport(int left, int lower, int width, int height) {
    const std::array<int, 4> viewport{left, lower, width, height};
    if (Now.Viewport == viewport) return;
    Now.Viewport = viewport;
    glViewport(left, lower, width, height);
}

void Gl::Set(const PassState& state, DepthOrder order) {
    const bool first = !Now.HasState;
    if (first || Now.State.Blend != state.Blend) {
        Switch(GL_BLEND, state.Blend != Blend::None);
        const BlendRow& row = BlendRows[size_t(state.Blend)];
        glBlendFuncSeparate(row.From, row.To, state.Blend == Blend::Alpha ? GL_ONE : row.From, row.To);
    }
    if (first || Now.State.Cull != state.Cull) {
        Switch(GL_CULL_FACE, state.Cull != Cull::None);
        glCullFace(state.Cull == Cull::Front ? GL_FRONT : GL_BACK);
    }
    if (first || Now.State.Mirrored != state.Mirrored) glFrontFace(state.Mirrored ? GL_CCW : GL_CW);
    if (first || Now.State.Depth != state.Depth || Now.Order != order) {
        Switch(GL_DEPTH_TEST, state.Depth != DepthUse::Ignore);
        glDepthMask(state.Depth == DepthUse::Write);
        glDepthFunc(order == DepthOrder::NearIsOne ? GL_GEQUAL : GL_LEQUAL);
    }
    Now.State = state;
    Now.Order = order;
    Now.HasState = true;
}

void Gl::AllowWrites() {
    glDepthMask(GL_TRUE);
    Now.HasState = false;
}

Mat4 Gl::FixClip(const Mat4& projection) {
    if (_hasExactDepth) return projection;
    Mat4 stretch(1);  // z from 0..w to -w..w
    stretch[2][2] = 2;
    stretch[3][2] = -1;
    return stretch * projection;
}

void Gl::Drop(Kind kind, GLuint name) {
    if (_on && name) Fresh.push_back({kind, name});
}

void Gl::EmptyTrash() {
    if (!Old.empty()) {
        for (const Dropped& d : Old) Delete(d);
        Old.clear();
        Forget();  // a new texture may get an old name
    }
    std::swap(Old, Fresh);
}

}  // namespace engine::detail
