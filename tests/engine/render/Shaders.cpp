/*
 * Checks that shaders compile: broken texts must be reported with file and line, and the shaders
 * in the engine's folders must compile in several keyword variants. Both tests read a ShaderSource
 * and end in ShaderCode::Test, whose list of faults is empty on success. The Studio fixture has to
 * come first, since it opens the window and starts Rendering.
 */
#include "Studio.h"

namespace engine {
namespace {

using detail::ShaderCode, detail::ShaderSource;

TEST_F(Studio, NamesFileAndLineOfAFaultyShader) {
    // The fault is in the third line of this text, where Wrong is undeclared, so one line put in
    // front moves it to 4.
    const std::string end =
        "#include \"Screen.glsl\"\nlayout(location = 0) out vec4 Result;\nvoid main() { Result = vec4(Wrong); }\n";
    struct {
        std::string Text, Fault;
    } cases[] = {
        {"// one\n" + end, "4: "},  // counts on after an include
        {"#include \"Nowhere.glsl\"\n" + end, "1: "},
        {"#property fload Size = 1\n" + end, "1: "},
        {"\n#state blend often\n" + end, "2: "},
        {"\n\n#queue Last\n" + end, "3: "},
    };
    for (const auto& c : cases) {
        const std::vector<std::string> faults = ShaderCode(SourceOf(c.Text)).Test(0, 0, ShaderCode::Stage::Picture);
        ASSERT_FALSE(faults.empty()) << c.Text;
        EXPECT_NE(faults[0].find(".glsl:" + c.Fault), std::string::npos) << faults[0];
        // SourceOf names its temporary file Test plus the process number, so this shows that the
        // blame isn't laid on Screen.glsl.
        EXPECT_TRUE(faults[0].starts_with("Test")) << faults[0];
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
            // All keywords together, then each one alone: three of them give the masks 7, 1, 2 and
            // 4. Without keywords the first mask is 0, the plain shader.
            std::vector<uint32_t> variants{(1u << source.Keywords.size()) - 1};
            for (size_t i = 0; i < source.Keywords.size(); ++i) variants.push_back(1u << i);
            for (const uint32_t keywords : variants)
                EXPECT_EQ(code.Test(0, keywords, ShaderCode::Stage::Picture), std::vector<std::string>())
                    << source.Name;
            EXPECT_EQ(code.Test(0, 0, ShaderCode::Stage::ShadowMap), std::vector<std::string>()) << source.Name;
        }
}

}  // namespace
}  // namespace engine
