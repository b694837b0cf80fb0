#include "Studio.h"
#include "engine/platform/Files.h"
#include "engine/render/gpu/ShaderCode.h"

#include <filesystem>

namespace engine {
namespace {

using detail::ShaderCode, detail::ShaderSource;

ShaderSource Source(const std::string& text) {
    const std::filesystem::path file = std::filesystem::temp_directory_path() / "Faulty.glsl";
    Files::Write(file, text);
    return ShaderSource::Read(file);
}

TEST_F(Studio, NamesFileAndLineOfAFaultyShader) {
    const std::string end = "#include \"Screen.glsl\"\nlayout(location = 0) out vec4 Result;\nvoid main() { Result = vec4(Wrong); }\n";
    struct { std::string Text, Fault; } cases[] = {
        {"// one\n" + end, "Faulty.glsl:4: "},                          // counts on after an include
        {"#include \"Nowhere.glsl\"\n" + end, "Faulty.glsl:1: "},
        {"#property fload Size = 1\n" + end, "Faulty.glsl:1: "},
        {"\n#state blend often\n" + end, "Faulty.glsl:2: "},
        {"\n\n#queue Last\n" + end, "Faulty.glsl:3: "},
    };
    for (const auto& c : cases) {
        const std::vector<std::string> faults = ShaderCode(Source(c.Text)).Test(0, 0, ShaderCode::Stage::Picture);
        ASSERT_FALSE(faults.empty()) << c.Text;
        EXPECT_EQ(faults[0].substr(0, c.Fault.size()), c.Fault);
    }
}

/// A keyword that nobody has tried would fail in front of a player.
TEST_F(Studio, CompilesEveryShaderWithEachOfItsKeywords) {
    EXPECT_EQ(Shader::CompileAll(), std::vector<std::string>());
    for (const std::filesystem::path& folder : detail::ShaderFolders())
        for (const auto& file : std::filesystem::directory_iterator(folder)) {
            const ShaderSource source = ShaderSource::Read(file.path());
            if (file.path().extension() != ".glsl" || source.IsPart()) continue;
            const ShaderCode& code = Shader::Find(source.Name)->Code();
            std::vector<uint32_t> variants{(1u << source.Keywords.size()) - 1};
            for (size_t i = 0; i < source.Keywords.size(); ++i) variants.push_back(1u << i);
            for (const uint32_t keywords : variants) EXPECT_EQ(code.Test(0, keywords, ShaderCode::Stage::Picture), std::vector<std::string>()) << source.Name;
            EXPECT_EQ(code.Test(0, 0, ShaderCode::Stage::ShadowMap), std::vector<std::string>()) << source.Name;
        }
}

}  // namespace
}  // namespace engine
