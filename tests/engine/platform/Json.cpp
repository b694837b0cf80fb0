/*
 * Checks that values survive parsing and writing, that broken input is refused with a message, and
 * that numbers and text are written in a form other readers accept.
 */
#include "engine/platform/Json.h"

#include <gtest/gtest.h>

#include <limits>

using namespace engine;

TEST(Json, ReadsBackWhatItWrites) {
    // The texts must come back byte for byte, so the order of the members, the control character's
    // escape and the smallest 64-bit integer all have to survive.
    for (const std::string_view text :
         {R"({"version":1,"data":{"Credits":250,"NAME":"Z\u0001\"\\é","empty":"","half":0.5}})",
          R"([null,true,false,-9223372036854775808,[],{},[[]]])"}) {
        const std::optional<Json> value = Json::Parse(text);
        ASSERT_TRUE(value);
        EXPECT_EQ(value->Write(), text);
    }
}

TEST(Json, BearsWhateverComesFromOutside) {
    std::string error;
    // The last text opens a million arrays: depth has to be limited, or a parser that recurses
    // would run out of stack.
    for (const std::string& text : {std::string(), std::string("{"), std::string("{\"a\":1,}"), std::string("[1] 2"),
                                    std::string("\"\xff\""), std::string(1'000'000, '[')}) {
        EXPECT_FALSE(Json::Parse(text, &error));
        EXPECT_FALSE(error.empty());
        error.clear();
    }
    const Json answer = *Json::Parse(R"({"coins":"250","status":null,"n":1e300,"n":3.0})");
    // Text is not turned into a number, looking inside a null gives null again, and of two members
    // with the same name the later counts.
    EXPECT_FALSE(answer["coins"].Whole());
    EXPECT_TRUE(answer["status"]["deeper"].IsNull());
    EXPECT_EQ(answer["n"].Whole(), 3);
}

TEST(Json, WritesNumbersOthersCanRead) {
    EXPECT_EQ(Json(0.1f).Write(), "0.1");
    EXPECT_EQ(Json(std::numeric_limits<float>::infinity()).Write(), "null");
    EXPECT_EQ(Json(Vec3(1, 2.5f, -3)).Write(), "[1,2.5,-3]");
    // A byte that is not valid UTF-8 is replaced by U+FFFD, so the result stays readable.
    EXPECT_EQ(Json("\xff").Write(), "\"\xEF\xBF\xBD\"");
}
