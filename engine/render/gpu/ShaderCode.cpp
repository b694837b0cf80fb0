/*
 * Builds OpenGL programs from a shader's source, one for each pass, set of keywords and stage,
 * when they are first asked for. Variant looks through _compiled and otherwise calls Link, which
 * has Text put together both halves and Compile translate them. Faults are gathered as text with
 * file and line, and a variant that fails takes the program of the shader "Missing". Test goes the
 * same way through Link, but keeps nothing.
 */
#include "engine/render/gpu/ShaderCode.h"

#include "engine/core/Log.h"
#include "engine/render/Shader.h"

#include <algorithm>
#include <regex>
#include <sstream>

namespace engine::detail {

namespace {

constexpr const char* Head =
    "#version 320 es\n"
    "precision highp float; precision highp int; precision highp sampler2D;\n"
    "precision highp sampler2DArrayShadow; precision highp samplerCube; precision highp isampler2D; precision highp "
    "samplerBuffer;\n";

/// Drivers write "0:30012(5): error: …" or "ERROR: 0:30012: …": line 12 of the third file.
std::vector<std::string> Translate(const char* log, const std::vector<std::string>& files) {
    static const std::regex mark(R"(^(?:ERROR: )?\d+:(\d+)(?:\(\d+\))?: (.*)$)");
    std::vector<std::string> faults;
    std::istringstream lines(log);
    for (std::string line; std::getline(lines, line);) {
        std::smatch match;
        if (line.empty()) continue;
        // Lines in another form are kept as they are, so that no driver's message gets lost.
        if (!std::regex_match(line, match, mark)) {
            faults.push_back(line);
            continue;
        }
        if (match[2].str().starts_with("warning")) continue;
        const int number = std::stoi(match[1]);
        // The quotient picks the file and the remainder is the line within it. A number beyond the
        // list of files is shown with "?".
        const size_t file = size_t(number / ShaderSource::LinesPerFile);
        faults.push_back((file < files.size() ? files[file] : "?") + ":" +
                         std::to_string(number % ShaderSource::LinesPerFile) + ": " + match[2].str());
    }
    return faults;
}

GLuint Compile(GLenum stage, const std::string& text, const ShaderSource& source, std::vector<std::string>& faults) {
    const GLuint shader = glCreateShader(stage);
    const char* start = text.c_str();
    glShaderSource(shader, 1, &start, nullptr);
    glCompileShader(shader);
    GLint good = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &good);
    // The shader's name is returned even after a failure: the caller tells by the faults, and
    // deletes it either way.
    if (!good) {
        char log[4000] = "";
        glGetShaderInfoLog(shader, sizeof log, nullptr, log);
        std::ranges::copy(Translate(log, source.Files), std::back_inserter(faults));
    }
    return shader;
}

// The location is -1 also for a sampler that is declared but has no effect on the result, so this
// tells of real use.
bool Reads(GLuint program, const char* sampler) { return glGetUniformLocation(program, sampler) >= 0; }

}  // namespace

ShaderCode::ShaderCode(ShaderSource source) : _source(std::move(source)) {
    for (size_t i = 0; i < _source.Fields.size(); ++i) {
        // A table from property to field, with -1 for none: if property 7 comes first, it grows to
        // 8 entries and only the last is set. It spares Field a search.
        const size_t property = size_t(_source.Fields[i].Id.Index());
        if (property >= _fieldOf.size()) _fieldOf.resize(property + 1, -1);
        _fieldOf[property] = int16_t(i);
    }
}

ShaderCode::~ShaderCode() {
    for (const Compiled& c : _compiled) Gl::Drop(Gl::Kind::Program, c.Program.Name);
}

const ShaderField* ShaderCode::Field(PropertyId property) const {
    const size_t index = size_t(property.Index());
    return index < _fieldOf.size() && _fieldOf[index] >= 0 ? &_source.Fields[size_t(_fieldOf[index])] : nullptr;
}

bool ShaderCode::IsInstanced(PropertyId property) const {
    return std::ranges::find(_source.Instanced, property, &ShaderField::Id) != _source.Instanced.end();
}

const Program& ShaderCode::Variant(int pass, uint32_t keywords, Stage stage) const {
    for (const Compiled& c : _compiled)
        if (c.Keywords == keywords && c.Pass == pass && c.Stage == stage) return c.Program;

    std::vector<std::string> faults;
    Program program;
    program.Name = Link(pass, keywords, stage, faults);
    if (size_t(pass) < _source.Passes.size()) program.State = _source.Passes[size_t(pass)].State;
    if (program.Name) {
        program.ReadsDepth = Reads(program.Name, "SceneDepth");
        program.ReadsShadows = Reads(program.Name, "ShadowMap");
    } else {
        for (const std::string& fault : faults) Log::Error("shader ", fault);
        const std::shared_ptr<const Shader> standIn = Shader::Find("Missing");
        // If "Missing" itself fails, it must not ask itself for help: nothing is stored yet at
        // this point, so the calls would never end.
        if (&standIn->Code() != this) program = standIn->Code().Variant(0, 0, stage);
    }
    // Failures are stored as well, so a broken variant is compiled and logged once rather than at
    // each draw.
    return _compiled.emplace_back(Compiled{pass, keywords, stage, program}).Program;
}

std::vector<std::string> ShaderCode::Test(int pass, uint32_t keywords, Stage stage) const {
    std::vector<std::string> faults;
    if (const GLuint program = Link(pass, keywords, stage, faults)) glDeleteProgram(program);
    return faults;
}

std::vector<std::pair<int, uint32_t>> ShaderCode::InUse() const {
    std::vector<std::pair<int, uint32_t>> used;
    for (const Compiled& c : _compiled)
        if (c.Stage == Stage::Picture) used.push_back({c.Pass, c.Keywords});
    return used;
}

GLuint ShaderCode::Link(int pass, uint32_t keywords, Stage stage, std::vector<std::string>& faults) const {
    faults = _source.Faults;
    if (size_t(pass) >= _source.Passes.size())
        faults.push_back(_source.Name + ".glsl: it has no pass " + std::to_string(pass));
    // Faults from reading the source, or a pass that doesn't exist, end it here; Text would reach
    // beyond the passes otherwise.
    if (!faults.empty()) return 0;
    const GLuint vertex = Compile(GL_VERTEX_SHADER, Text(pass, keywords, stage, true), _source, faults);
    // Compiled even when the vertex half failed, so that the faults of both show up together.
    const GLuint fragment = Compile(GL_FRAGMENT_SHADER, Text(pass, keywords, stage, false), _source, faults);
    GLuint program = 0;
    if (faults.empty()) {
        program = glCreateProgram();
        glAttachShader(program, vertex);
        glAttachShader(program, fragment);
        glLinkProgram(program);
        GLint good = 0;
        glGetProgramiv(program, GL_LINK_STATUS, &good);
        if (!good) {
            char log[2000] = "";
            glGetProgramInfoLog(program, sizeof log, nullptr, log);
            faults.push_back(_source.Name + ".glsl: " + log);
            glDeleteProgram(program);
            program = 0;
        }
    }
    // A linked program keeps its attached shaders alive, so they can be deleted on success as well
    // as on failure.
    glDeleteShader(vertex);
    glDeleteShader(fragment);
    return program;
}

std::string ShaderCode::Text(int pass, uint32_t keywords, Stage stage, bool vertex) const {
    // The #version line has to come before everything else, so the defines follow the head.
    std::string text = Head;
    text += vertex ? "#define VERTEX\n" : "#define FRAGMENT\n";
    text += Gl::HasExactDepth() ? "#define FAR_END 0.\n" : "#define FAR_END -1.\n";
    if (!Gl::IsSoftware()) text += "#define CARD\n";
    if (stage == Stage::ShadowMap) text += "#define SHADOW_MAP\n";
    // Keywords 5, which is binary 101, defines the first and the third. These defines stand before
    // all of the shader's own text, so that its conditions can test them.
    for (size_t i = 0; i < _source.Keywords.size(); ++i)
        if (keywords >> i & 1) text += "#define " + _source.Keywords[i].Name() + "\n";
    text += _source.Declarations();
    if (vertex) text += _source.InstanceDeclarations();
    text += _source.Common;
    const ShaderSource::Pass& p = _source.Passes[size_t(pass)];
    if (vertex) return text + p.Vertex;
    if (stage == Stage::Picture) return text + p.Fragment;
    // Without a shadow part an empty main is enough: the card writes depth by itself.
    return text + (p.Shadow.empty() ? "void main() {}\n" : p.Shadow);
}

}  // namespace engine::detail
