#pragma once
// Reads a shader file with what it includes. The directives are described in engine/render/shaders/README.md.
#include "engine/render/ShaderValues.h"
#include "engine/render/gpu/Gl.h"

#include <filesystem>

namespace engine::detail {

enum class FieldKind : uint8_t { Float, Vector, Color, Matrix, Texture, Cube, Numbers, Buffer };

/// A value that a shader reads, and where it finds it.
struct ShaderField {
    PropertyId Id;
    FieldKind Kind = FieldKind::Float;
    int Count = 1;    ///< Of an array.
    int Place = 0;    ///< Bytes into the block, or the texture unit.
    Vec4 Default{0};  ///< Of a texture: its plain colour.

    bool IsTexture() const { return Kind >= FieldKind::Texture; }
};

struct ShaderSource {
    static constexpr int LinesPerFile = 10000;

    struct Pass {
        std::string Name;
        PassState State;
        std::string Vertex, Fragment,
            Shadow;  ///< GLSL with marks of file and line. An empty shadow stage draws depth alone.
    };

    std::string Name;
    int Queue = 0;
    std::vector<ShaderField> Fields;  ///< From the renderer's block, the material or the global values.
    size_t BlockSize = 0;
    std::vector<ShaderField> Instanced;  ///< From each instance; `Place` counts numbers of four bytes.
    int InstanceNumbers = 0;
    std::vector<KeywordId> Keywords;
    std::string Common;
    std::vector<Pass> Passes;
    std::vector<std::string> Files;   ///< By the number that the marks give.
    std::vector<std::string> Faults;  ///< "City.glsl:12: what is wrong".

    static ShaderSource Read(const std::filesystem::path& file);
    /// Made to be included by others.
    bool IsPart() const {
        return Faults.empty() && (Passes.empty() || Passes[0].Fragment.find("main") == std::string::npos);
    }
    /// What the fields are in GLSL.
    std::string Declarations() const;
    std::string InstanceDeclarations() const;
};

/// Where shader files lie, those of the engine first.
std::vector<std::filesystem::path> ShaderFolders();

}  // namespace engine::detail
