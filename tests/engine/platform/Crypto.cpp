/*
 * Checks the helpers for encoding and signing, the store for secrets and the filter for web
 * addresses. Fixed, known results are used where other programs must agree, and lists of near
 * misses where input has to be refused.
 */
#include "engine/platform/Crypto.h"

#include "engine/platform/Address.h"
#include "engine/platform/Files.h"
#include "engine/platform/Secrets.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(Crypto, AgreesWithEverybodyElse) {
    const std::string code = Crypto::HmacSha256("key", "The quick brown fox jumps over the lazy dog");
    // The code comes as raw bytes, 32 of them, which Base64 turns into 44 characters.
    EXPECT_EQ(Crypto::ToBase64(code), "97yD9DBThCSxMpjmqm+xQ+9NWaFJRhdZl0edvC0aPNg=");
    // The last pair begins with a zero byte, so its length is given; otherwise the string would
    // end there and be empty.
    const struct {
        std::string Bytes, Text;
    } pairs[] = {{"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {std::string("\0\xff", 2), "AP8="}};
    for (const auto& [bytes, text] : pairs) {
        EXPECT_EQ(Crypto::ToBase64(bytes), text);
        EXPECT_EQ(Crypto::FromBase64(text), bytes);
    }
    // Missing or misplaced padding, blanks, line breaks and foreign characters all make the whole
    // text fail, instead of being skipped.
    for (const char* text : {"Zg=", "Zg", "Z===", "=Zg=", "Zm 9v+/A", "Zm9v\n", "Zm9?"})
        EXPECT_FALSE(Crypto::FromBase64(text)) << text;
}

TEST(Secrets, LieWhereOnlyTheUserCanRead) {
    ASSERT_TRUE(Secrets::Store("session", "token"));
    EXPECT_EQ(Secrets::Read("session"), "token");
    using std::filesystem::perms;
    // The permissions must be exactly these two, so a bit for the group or for others fails the
    // test too.
    EXPECT_EQ(std::filesystem::status(Files::User() / "secrets/session").permissions() & perms::all,
              perms::owner_read | perms::owner_write);
    Secrets::Forget("session");
    EXPECT_FALSE(Secrets::Read("session"));
}

TEST(Addresses, OnlyPlainWebAddressesPass) {
    for (const char* good : {"http://a", "HTTPS://example.org/x?y=%20&z=1#part"})
        EXPECT_TRUE(IsWebAddress(good)) << good;
    for (const char* bad : {"", "https://", "file:///etc/passwd", "javascript:alert(1)", "https://a b", "https://a\nb",
                            "https://a`id`", " https://a"})
        EXPECT_FALSE(IsWebAddress(bad)) << bad;
    // The host comes back without user and port, and in small letters.
    EXPECT_EQ(HostOf("https://user@Example.org:8080/path"), "example.org");
}
