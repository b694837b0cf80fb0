// Files with graphics options: those of other versions, damaged ones, and what isn't one.
#include "engine/core/Text.h"
#include "game/settings/GO_GraphicsSettings.h"
#include "game/settings/GraphicsPresetFile.h"

#include <gtest/gtest.h>

using namespace game;
using File = GraphicsPresetFile;
using enum PresetFileResult;

TEST(PresetFile, GivesBackWhatItWasGiven) {
    std::string text = File::Build(nullptr);
    File::Content content;
    EXPECT_EQ(File::Parse(text, content), Ok);
    ASSERT_EQ(content.Values.size(), GO_GraphicsSettings::ALL_KEYS.size());
    for (const auto& [key, value] : content.Values) EXPECT_EQ(value, GO_GraphicsSettings::DefaultOf(key)) << key;
    // Stepping by 2 passes over the "\r\n" just written. A step of 1 would find the same '\n'
    // again and never end.
    for (size_t at = 0; (at = text.find('\n', at)) != text.npos; at += 2) text.replace(at, 1, "\r\n");
    // A byte order mark and blank lines may stand before the header.
    EXPECT_EQ(File::Parse("\xEF\xBB\xBF\n \n" + text, content), Ok) << "as other machines write it";
}

TEST(PresetFile, TakesOnlyWhatItUnderstands) {
    const std::string whole = File::Build(nullptr), head = Concat(File::HEADER, "\n");
    struct Case {
        std::string Text;
        PresetFileResult Result;
        size_t Values;
    };
    // Lines that can't be read are skipped without spoiling the rest, and a repeated key counts
    // once. A setting of unknown name makes the file NewerFile, even though 18 known ones are
    // missing too. A higher FORMAT_VERSION does the same, yet all 19 values are still handed over;
    // an unreadable one, or another GAME_VERSION, changes nothing.
    const Case cases[] = {
        {"", NotAPresetFile, 0},
        {" \n\n", NotAPresetFile, 0},
        {"tavro games | vantrel | graphicspreset\nLOD=3", NotAPresetFile, 0},
        {std::string(100, '\0'), NotAPresetFile, 0},
        {head, MissingSettings, 0},
        {head + "LOD   =   3\nLOD=4\nBLOOM=nan\nSHADOWS=two\n=1\nno equals\n#x=1", MissingSettings, 1},
        {head + "MOTION_BLUR=inf\nMOTION_BLUR=1e99\nMOTION_BLUR= +1.5e-1 ", MissingSettings, 1},
        {head + "RAY_TRACING=1\nLOD=2", NewerFile, 1},
        {whole + "FORMAT_VERSION=2", NewerFile, 19},
        {whole + "FORMAT_VERSION=soon\nGAME_VERSION=99", Ok, 19},
    };
    for (const Case& test : cases) {
        File::Content content;
        EXPECT_EQ(File::Parse(test.Text, content), test.Result) << test.Text;
        EXPECT_EQ(content.Values.size(), test.Values) << test.Text;
    }
}
