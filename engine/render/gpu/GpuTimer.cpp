#include "engine/render/gpu/GpuTimer.h"

#include "engine/render/gpu/Gl.h"

#include <EGL/egl.h>
#include <GLES2/gl2ext.h>
#include <array>

namespace engine::detail {

namespace {

struct Queries {
    PFNGLGETQUERYOBJECTUI64VEXTPROC Read = nullptr;
    std::array<GLuint, 4> Names{};
    size_t Next = 0, Oldest = 0;  // numbers that count up; their places repeat
    bool IsOpen = false;

    Queries() {
        if (Gl::IsSoftware() || !Gl::HasExtension("GL_EXT_disjoint_timer_query")) return;
        Read = reinterpret_cast<PFNGLGETQUERYOBJECTUI64VEXTPROC>(eglGetProcAddress("glGetQueryObjectui64vEXT"));
        glGenQueries(GLsizei(Names.size()), Names.data());
    }
};

Queries& All() {
    static Queries queries;
    return queries;
}
float Last = 0;

}  // namespace

void GpuTimer::Begin() {
    Queries& q = All();
    if (!q.Read || q.IsOpen || q.Next - q.Oldest == q.Names.size()) return;
    glBeginQuery(GL_TIME_ELAPSED_EXT, q.Names[q.Next++ % q.Names.size()]);
    q.IsOpen = true;
}

void GpuTimer::EndOfFrame() {
    Queries& q = All();
    if (!q.IsOpen) return;
    glEndQuery(GL_TIME_ELAPSED_EXT);
    q.IsOpen = false;
    GLuint isThere = 0;
    const GLuint oldest = q.Names[q.Oldest % q.Names.size()];
    glGetQueryObjectuiv(oldest, GL_QUERY_RESULT_AVAILABLE, &isThere);
    if (!isThere) return;
    GLuint64 nanoseconds = 0;
    q.Read(oldest, GL_QUERY_RESULT, &nanoseconds);
    GLint wasDisturbed = 0;
    glGetIntegerv(GL_GPU_DISJOINT_EXT, &wasDisturbed);
    if (!wasDisturbed) Last = float(double(nanoseconds) * 1e-6);
    ++q.Oldest;
}

float GpuTimer::Milliseconds() { return Last; }

}  // namespace engine::detail
