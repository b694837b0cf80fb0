// Pictures that come from elsewhere: none may be larger than it says.
#include "engine/platform/Picture.h"

#include "engine/core/Text.h"
#include "engine/platform/Files.h"

#include <gtest/gtest.h>

#include <fstream>
#include <sstream>

using namespace engine;
using namespace std::string_view_literals;

static std::string Read(const std::filesystem::path& file) {
    std::ostringstream bytes;
    bytes << std::ifstream(file, std::ios::binary).rdbuf();
    return bytes.str();
}

TEST(Pictures, FromElsewhereCannotHideTheirSize) {
    // Both the PNG made here and the JPEG read below are this wide, so this is the smallest limit
    // that lets them through.
    constexpr int Side = 1600;
    const std::filesystem::path file = Files::User() / "wide.png";
    Picture{Side, 1, std::vector<uint8_t>(Side * 4, 200)}.SavePng(file);
    const std::string png = Read(file), jpeg = Read(Files::Root() / "content/pictures/cover1.jpg");

    // Each says 8 x 8 where one would look for its size who took it for what it isn't.
    constexpr std::string_view Small = "\xFF\xC0\0\x11\x08\0\x08\0\x08\x03"sv;
    // The length of a JPEG segment counts its own two bytes, so this text fills the longest
    // segment there can be.
    std::string comment(0xFFFF - 2, ' ');
    // Who takes the filling FF for a marker reads FE FF as the length and goes on 0xFEFF bytes
    // after it. The length would start at byte 4 and the comment starts at byte 7, hence the 3.
    comment.replace(0xFEFF - 3, Small.size(), Small);
    const std::string filled = Concat(jpeg.substr(0, 2), "\xFF\xFF\xFE\xFF\xFF", comment, jpeg.substr(2));
    // The extra part puts its two eights at bytes 16 to 23, where width and height normally stand.
    const std::string latePng = Concat(png.substr(0, 8),
                                       "\0\0\0\x08"
                                       "abCd\0\0\0\x08\0\0\0\x08\x8A\x33\x66\x09"sv,
                                       png.substr(8));
    // Read as a JPEG, the two blanks give a length of 0x2020 = 8224, which the padding at the end
    // covers, and a size of 257 x 257. Read as a drawing it is 1600 wide.
    const std::string drawing = Concat(
        "\xFF\xD8\xFF\xC0  \x08\x01\x01\x01\x01\x03 <svg width=\"1600\" height=\"1600\" "
        "xmlns=\"http://www.w3.org/2000/svg\"><rect width=\"9\" height=\"9\"/></svg>",
        std::string(9000, ' '));
    const struct {
        const char* Name;
        // The table just refers to the strings above, which have to outlive it.
        const std::string& Bytes;
        bool IsPicture;
    } cases[] = {{"a PNG", png, true},
                 {"a JPEG", jpeg, true},
                 {"a JPEG with a byte that fills", filled, true},
                 {"a PNG with a part before its size", latePng, false},
                 {"a drawing that begins like a JPEG", drawing, false}};
    for (const auto& [name, bytes, isPicture] : cases) {
        // One less than the true width must refuse them all, whatever size they claim.
        EXPECT_FALSE(Picture::DecodeForeign(bytes, Side - 1)) << name;
        const std::optional<Picture> picture = Picture::DecodeForeign(bytes, Side);
        EXPECT_EQ(picture ? picture->Width : 0, isPicture ? Side : 0) << name;
    }
}
