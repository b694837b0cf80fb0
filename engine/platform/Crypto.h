#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace engine {

/// What keeps values honest and secrets secret. Bytes travel in strings.
class Crypto {
public:
    static std::string HmacSha256(std::string_view key, std::string_view message);  ///< 32 bytes.
    static std::string ToBase64(std::string_view bytes);                            ///< Standard letters, padded.
    static std::optional<std::string> FromBase64(std::string_view text);            ///< None when it is malformed.
    static std::string RandomBytes(size_t count);                                   ///< Nobody can guess them.
    static std::string RandomText(size_t length);                                   ///< Letters and digits.
    /// Takes the same time wherever the difference lies.
    static bool AreEqual(std::string_view secret, std::string_view guess);
};

}  // namespace engine
