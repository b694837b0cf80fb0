// Stands in front of the graphics driver and judges each draw by what the standard leaves undefined: the driver that
// draws here forgives it, others show rubbish or crash. It also passes for a graphics card, so that the game does what
// it does on one. What it finds is written to the file $JUDGE, once each:
//
//     tools/build play judge
//     JUDGE=faults.txt LD_PRELOAD=build/play/libjudge.so build/play/vantrel --headless --script
//     tests/play/qualities.txt
#include <GLES3/gl32.h>
#include <dlfcn.h>

#include <cstdio>
#include <cstdlib>
#include <map>
#include <set>
#include <string>
#include <vector>

// Finds the next function of this name after this library, which is the driver's; a plain call
// would end up here again. The static keeps the answer, so the search happens once per function.
#define DRIVER(name) static const auto driver = reinterpret_cast<decltype(&name)>(dlsym(RTLD_NEXT, #name))

namespace {

// Width stays 0 until storage is made through the functions below. Judge calls nothing of width 0
// unwritten, and skips framebuffers whose texture has it.
struct Texture {
    int Width = 0;
    bool IsWritten = false;
};
// Names of the attached textures; 0 means that nothing is attached.
struct Target {
    GLuint Color = 0, Depth = 0;
};
// An attribute finds its buffer in two steps, first its binding, then what is bound there, because
// the two are set by separate calls.
struct Layout {
    std::map<GLuint, GLuint> Bindings, Buffers;  // of attributes, of bindings
    std::set<GLuint> On;
};
struct Sampler {
    std::string Name;
    // The kind as glBindTexture takes it, such as GL_TEXTURE_2D, not the type of the uniform.
    // Together with the unit it is the key into bound.
    GLenum Kind;
    GLint Unit;
};

// A mirror of the driver's state, kept by the functions at the end and read by Judge. A name that
// was never seen gets an empty entry on first use: width 0, not written.
std::map<GLuint, Texture> textures;
std::map<std::pair<GLenum, GLenum>, GLuint> bound;  // by unit and kind
std::map<GLuint, Target> targets;
std::map<GLuint, Layout> layouts;
std::map<GLuint, std::vector<Sampler>> programs;
std::map<GLuint, std::string> names;  // of programs: what the shader says of itself
GLenum unit = 0;
GLuint target = 0, layout = 0, program = 0;

// The text of a fault is its identity, so the same fault in the same shader is told once, however
// many frames draw it. The flush after each line keeps the report whole if the driver crashes
// later.
void Blame(const std::string& fault) {
    static std::set<std::string> known;
    static FILE* const file = std::getenv("JUDGE") ? std::fopen(std::getenv("JUDGE"), "w") : stderr;
    if (!known.insert(fault).second || !file) return;
    std::fprintf(file, "%s\n", fault.c_str());
    std::fflush(file);
}

// Asks the driver for the samplers of a linked program and the units they point to. Uniforms of
// other types are left out. The units are read at this moment, so they must be set before the
// first draw.
std::vector<Sampler> SamplersOf(GLuint of) {
    const std::map<GLenum, GLenum> kinds{{GL_SAMPLER_2D, GL_TEXTURE_2D},
                                         {GL_SAMPLER_CUBE, GL_TEXTURE_CUBE_MAP},
                                         {GL_SAMPLER_2D_ARRAY_SHADOW, GL_TEXTURE_2D_ARRAY}};
    std::vector<Sampler> samplers;
    GLint count = 0;
    glGetProgramiv(of, GL_ACTIVE_UNIFORMS, &count);
    for (GLint i = 0; i < count; ++i) {
        char name[100];
        GLint size = 0, at = 0;
        GLenum type = 0;
        glGetActiveUniform(of, GLuint(i), sizeof name, nullptr, &size, &type, name);
        if (!kinds.contains(type)) continue;
        glGetUniformiv(of, glGetUniformLocation(of, name), &at);
        samplers.push_back({name, kinds.at(type), at});
    }
    return samplers;
}

// Runs before each draw: first what the samplers read, then the attributes, and only then are the
// targets marked as written. A draw therefore can't excuse its own reading of an empty texture.
void Judge() {
    constexpr int WarmUp = 6;  // pixels: what the loading screen draws in advance is never seen
    const Target& to = targets[target];
    // A framebuffer without color, such as one for shadows, is measured by its depth. Target 0 is
    // the window, which has no texture to measure.
    if (target && textures[to.Color ? to.Color : to.Depth].Width <= WarmUp) return;
    // Asked once and kept until the program is linked again.
    if (!programs.contains(program)) programs[program] = SamplersOf(program);
    for (const Sampler& sampler : programs[program]) {
        // The kind matters, since one unit can hold a flat texture and a cube at the same time.
        const GLuint texture = bound[{GLenum(sampler.Unit), sampler.Kind}];
        if (!texture) continue;  // it isn't read either
        if (target && (texture == to.Color || texture == to.Depth))
            Blame("reads what it draws to: " + sampler.Name + " in " + names[program]);
        if (!textures[texture].IsWritten && textures[texture].Width > WarmUp)
            Blame("reads what nobody has written: " + sampler.Name + " in " + names[program]);
    }
    Layout& attributes = layouts[layout];
    // Vertex array 0 is left out: there the standard lets attributes come straight from memory,
    // without a buffer.
    for (const GLuint attribute : layout ? attributes.On : std::set<GLuint>())
        if (!attributes.Buffers[attributes.Bindings[attribute]])
            Blame("attribute " + std::to_string(attribute) + " has no buffer in " + names[program]);
    // Where nothing is attached this marks entry 0, which does no harm, as texture 0 is passed
    // over above.
    textures[to.Color].IsWritten = textures[to.Depth].IsWritten = true;
}

// Notes the texture for the framebuffer last bound for drawing, so binding has to come first.
void Attach(GLenum place, GLuint texture) {
    (place == GL_DEPTH_ATTACHMENT ? targets[target].Depth : targets[target].Color) = texture;
}

}  // namespace

extern "C" {

// These functions bear the driver's names with C linkage, so a preloaded library gets the game's
// calls first. They note what Judge needs and pass the call on. Here only the renderer's name is
// replaced; the version and the extensions remain the driver's.
const GLubyte* glGetString(GLenum name) {
    DRIVER(glGetString);
    return name == GL_RENDERER ? reinterpret_cast<const GLubyte*>("a graphics card") : driver(name);
}

// ---- what there is ----

void glActiveTexture(GLenum number) {
    DRIVER(glActiveTexture);
    // Kept as an index from 0, because that is what a sampler uniform holds: GL_TEXTURE3 becomes
    // 3.
    unit = number - GL_TEXTURE0;
    driver(number);
}
void glBindTexture(GLenum kind, GLuint texture) {
    DRIVER(glBindTexture);
    bound[{unit, kind}] = texture;
    driver(kind, texture);
}
void glTexStorage2D(GLenum kind, GLsizei levels, GLenum format, GLsizei width, GLsizei height) {
    DRIVER(glTexStorage2D);
    // Fresh storage has undefined content, so the texture counts as unwritten until an upload, a
    // clear, a copy or a draw fills it.
    textures[bound[{unit, kind}]] = {width, false};
    driver(kind, levels, format, width, height);
}
void glTexStorage3D(GLenum kind, GLsizei levels, GLenum format, GLsizei width, GLsizei height, GLsizei depth) {
    DRIVER(glTexStorage3D);
    textures[bound[{unit, kind}]] = {width, false};
    driver(kind, levels, format, width, height, depth);
}
void glTexSubImage2D(GLenum kind, GLint level, GLint x, GLint y, GLsizei width, GLsizei height, GLenum format,
                     GLenum type, const void* pixels) {
    DRIVER(glTexSubImage2D);
    // An upload names one face of a cube, but the texture was bound as GL_TEXTURE_CUBE_MAP and is
    // found only under that.
    const bool isFace = kind >= GL_TEXTURE_CUBE_MAP_POSITIVE_X && kind <= GL_TEXTURE_CUBE_MAP_NEGATIVE_Z;
    textures[bound[{unit, isFace ? GL_TEXTURE_CUBE_MAP : kind}]].IsWritten = true;
    driver(kind, level, x, y, width, height, format, type, pixels);
}
void glBindFramebuffer(GLenum use, GLuint name) {
    DRIVER(glBindFramebuffer);
    // GL_FRAMEBUFFER binds for reading and drawing at once, so it counts too. Only a binding for
    // reading alone leaves the target as it is.
    if (use != GL_READ_FRAMEBUFFER) target = name;
    driver(use, name);
}
void glFramebufferTexture2D(GLenum use, GLenum place, GLenum kind, GLuint texture, GLint level) {
    DRIVER(glFramebufferTexture2D);
    Attach(place, texture);
    driver(use, place, kind, texture, level);
}
void glFramebufferTextureLayer(GLenum use, GLenum place, GLuint texture, GLint level, GLint layer) {
    DRIVER(glFramebufferTextureLayer);
    Attach(place, texture);
    driver(use, place, texture, level, layer);
}
void glBindVertexArray(GLuint name) {
    DRIVER(glBindVertexArray);
    layout = name;
    driver(name);
}
void glDeleteVertexArrays(GLsizei count, const GLuint* gone) {
    DRIVER(glDeleteVertexArrays);
    // The driver may give the name out again, and the new vertex array must not inherit old
    // attributes.
    for (GLsizei i = 0; i < count; ++i) layouts.erase(gone[i]);
    driver(count, gone);
}
void glEnableVertexAttribArray(GLuint attribute) {
    DRIVER(glEnableVertexAttribArray);
    layouts[layout].On.insert(attribute);
    driver(attribute);
}
void glVertexAttribBinding(GLuint attribute, GLuint binding) {
    DRIVER(glVertexAttribBinding);
    layouts[layout].Bindings[attribute] = binding;
    driver(attribute, binding);
}
void glBindVertexBuffer(GLuint binding, GLuint buffer, GLintptr offset, GLsizei stride) {
    DRIVER(glBindVertexBuffer);
    layouts[layout].Buffers[binding] = buffer;
    driver(binding, buffer, offset, stride);
}
void glLinkProgram(GLuint linked) {
    DRIVER(glLinkProgram);
    GLuint shaders[2];
    GLsizei count = 0;
    glGetAttachedShaders(linked, 2, &count, shaders);
    std::string text(1 << 17, '\0');
    if (count) glGetShaderSource(shaders[count - 1], GLsizei(text.size()), nullptr, text.data());
    // The name is the rest of the first comment after the marker: "// Sky glow" gives "Sky glow",
    // as 3 characters are skipped. Without a marker or a comment it is "?".
    const size_t own = text.find("#line 10001"), begin = own == text.npos ? own : text.find("//", own);
    names[linked] = begin == text.npos ? "?" : text.substr(begin + 3, text.find('\n', begin) - begin - 3);
    // Linking resets the uniforms and may change which are active, so the next draw has to ask
    // again.
    programs.erase(linked);
    driver(linked);
}
void glUseProgram(GLuint used) {
    DRIVER(glUseProgram);
    program = used;
    driver(used);
}

// ---- what is done with it ----

void glClear(GLbitfield what) {
    DRIVER(glClear);
    if (what & GL_COLOR_BUFFER_BIT) textures[targets[target].Color].IsWritten = true;
    if (what & GL_DEPTH_BUFFER_BIT) textures[targets[target].Depth].IsWritten = true;
    driver(what);
}
void glBlitFramebuffer(GLint x0, GLint y0, GLint x1, GLint y1, GLint toX0, GLint toY0, GLint toX1, GLint toY1,
                       GLbitfield what, GLenum filter) {
    DRIVER(glBlitFramebuffer);
    // The driver goes first here, since only a copy that succeeded has filled the target.
    driver(x0, y0, x1, y1, toX0, toY0, toX1, toY1, what, filter);
    if (glGetError() != GL_NO_ERROR) return Blame("a copy failed");
    if (what & GL_COLOR_BUFFER_BIT) textures[targets[target].Color].IsWritten = true;
    if (what & GL_DEPTH_BUFFER_BIT) textures[targets[target].Depth].IsWritten = true;
}
void glDrawElementsInstanced(GLenum mode, GLsizei count, GLenum type, const void* corners, GLsizei times) {
    DRIVER(glDrawElementsInstanced);
    // Before the driver, so that a fault is already in the file if this very draw crashes.
    Judge();
    driver(mode, count, type, corners, times);
}
void glDrawArrays(GLenum mode, GLint first, GLsizei count) {
    DRIVER(glDrawArrays);
    Judge();
    driver(mode, first, count);
}
void glDrawArraysInstanced(GLenum mode, GLint first, GLsizei count, GLsizei times) {
    DRIVER(glDrawArraysInstanced);
    Judge();
    driver(mode, first, count, times);
}
}
