/*
 * Adds up the time of each frame's timed parts and hands the sum to Load. Begin and End put one
 * query around a part; EndOfFrame marks the last of them, then takes the answers that are there,
 * oldest first, and leaves the others for a later frame.
 */
#include "engine/render/gpu/GpuTimer.h"

#include "engine/platform/FrameLoad.h"
#include "engine/render/gpu/Gl.h"

#include <EGL/egl.h>
#include <GLES2/gl2ext.h>
#include <array>

namespace engine::detail {

namespace {

struct Query {
    GLuint Name = 0;
    bool IsLast = false;  // of its frame
};

struct Queries {
    PFNGLGETQUERYOBJECTUI64VEXTPROC Read = nullptr;
    std::array<Query, 16> All;
    // With Next at 18 and Oldest at 16, two answers are awaited, in places 0 and 1.
    size_t Next = 0, Oldest = 0;  // numbers that count up; their places repeat
    bool IsOpen = false;
    double Sum = 0;  // of the frame whose answers are coming in, nanoseconds

    Queries() {
        if (Gl::IsSoftware() || !Gl::HasExtension("GL_EXT_disjoint_timer_query")) return;
        Read = reinterpret_cast<PFNGLGETQUERYOBJECTUI64VEXTPROC>(eglGetProcAddress("glGetQueryObjectui64vEXT"));
        for (Query& query : All) glGenQueries(1, &query.Name);
    }
    Query& At(size_t number) { return All[number % All.size()]; }
};

Queries& All() {
    static Queries queries;
    return queries;
}
FrameLoad Load;

/// False: the oldest answer isn't there yet.
bool TakeAnswer(Queries& q) {
    const Query& oldest = q.At(q.Oldest);
    GLuint isThere = 0;
    glGetQueryObjectuiv(oldest.Name, GL_QUERY_RESULT_AVAILABLE, &isThere);
    if (!isThere) return false;
    GLuint64 nanoseconds = 0;
    q.Read(oldest.Name, GL_QUERY_RESULT, &nanoseconds);
    q.Sum += double(nanoseconds);
    ++q.Oldest;
    if (!oldest.IsLast) return true;
    GLint wasDisturbed = 0;
    // After a disturbance such as a change of clock speed the times mean nothing, so the whole
    // frame is left out. Otherwise 8000000 nanoseconds become 8 milliseconds.
    glGetIntegerv(GL_GPU_DISJOINT_EXT, &wasDisturbed);
    if (!wasDisturbed) Load.Add(float(q.Sum * 1e-6));
    q.Sum = 0;
    return true;
}

}  // namespace

void GpuTimer::Begin() {
    Queries& q = All();
    // When all 16 queries await answers, the part goes unmeasured rather than reusing one.
    if (!q.Read || q.IsOpen || q.Next - q.Oldest == q.All.size()) return;
    Query& query = q.At(q.Next++);
    query.IsLast = false;
    glBeginQuery(GL_TIME_ELAPSED_EXT, query.Name);
    q.IsOpen = true;
}

void GpuTimer::End() {
    Queries& q = All();
    if (!q.IsOpen) return;
    glEndQuery(GL_TIME_ELAPSED_EXT);
    q.IsOpen = false;
}

void GpuTimer::EndOfFrame() {
    End();
    Queries& q = All();
    if (q.Next == q.Oldest) return;
    q.At(q.Next - 1).IsLast = true;
    while (q.Oldest != q.Next && TakeAnswer(q)) {}
}

float GpuTimer::Milliseconds() { return Load.Milliseconds(); }

}  // namespace engine::detail
