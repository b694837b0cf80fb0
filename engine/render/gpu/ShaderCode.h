#pragma once
#include "engine/render/gpu/ShaderSource.h"

#include <deque>

namespace engine::detail {

/// A linked program. Its values lie at fixed places, so that drawing with it asks for no location.
struct Program {
    GLuint Name = 0;
    PassState State;
    bool ReadsDepth = false;
    bool ReadsShadows = false;
};

/// A shader file in all the variants that are in use.
class ShaderCode {
public:
    enum class Stage : uint8_t { Picture, ShadowMap };

    explicit ShaderCode(ShaderSource source);
    ~ShaderCode();

    const ShaderSource& Source() const { return _source; }
    /// The field of that property; none when the shader doesn't declare it.
    const ShaderField* Field(PropertyId property) const;
    bool IsInstanced(PropertyId property) const;

    /// Compiled at its first use. `keywords` has a bit for each keyword of the source. Faults are logged once; the
    /// program of the shader "Missing" stands in.
    const Program& Variant(int pass, uint32_t keywords, Stage stage = Stage::Picture) const;
    /// The same without logging. Empty: it compiles.
    std::vector<std::string> Test(int pass, uint32_t keywords, Stage stage) const;
    /// Pass and keywords of each program for pictures so far.
    std::vector<std::pair<int, uint32_t>> InUse() const;

private:
    struct Compiled {
        int Pass;
        uint32_t Keywords;
        ShaderCode::Stage Stage;
        Program Program;
    };
    GLuint Link(int pass, uint32_t keywords, Stage stage, std::vector<std::string>& faults) const;
    std::string Text(int pass, uint32_t keywords, Stage stage, bool vertex) const;

    ShaderSource _source;
    std::vector<int16_t> _fieldOf;           // by property
    mutable std::deque<Compiled> _compiled;  // programs keep their address
};

}  // namespace engine::detail
