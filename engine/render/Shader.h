#pragma once
// Programs for the graphics card, each in a GLSL file of its own. How such a file is written:
// engine/render/shaders/README.md.
#include "engine/render/ShaderValues.h"

namespace engine {

namespace detail {
class ShaderCode;
}

class Shader {
public:
    /// By the name of its file in engine/render/shaders or content/shaders: "Surface". An unknown or faulty one is
    /// reported with file and line, and everything that uses it is drawn in plain violet stripes.
    static std::shared_ptr<const Shader> Find(std::string_view name);
    static bool Exists(std::string_view name);

    /// Reads every file and compiles it once, so that faults show at the start of the program. Returns all of them.
    static std::vector<std::string> CompileAll();

    /// A program for the camera's pictures that this run has needed.
    struct Variant {
        std::string Shader;
        int Pass;
        std::vector<KeywordId> Keywords;
    };
    static std::vector<Variant> InUse();

    /// Values for every material that has none of its own.
    static ShaderValues& Globals();
    /// Switches for every material. Setting an unchanged one does nothing.
    static void SetKeyword(KeywordId keyword, bool on);
    static bool IsKeywordOn(KeywordId keyword);

    const std::string& Name() const;
    int PassCount() const;
    bool Declares(PropertyId property) const;
    bool Declares(KeywordId keyword) const;
    int Queue() const;  ///< Where its materials are drawn, see `Material`.

    const detail::ShaderCode& Code() const { return *_code; }
    explicit Shader(std::unique_ptr<detail::ShaderCode> code);
    ~Shader();

private:
    std::unique_ptr<detail::ShaderCode> _code;
};

}  // namespace engine
