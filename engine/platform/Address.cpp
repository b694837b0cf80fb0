/*
 * Checks web addresses, takes the host out of them, and escapes and unescapes their parts. The
 * functions share no state and work on single bytes, so UTF-8 needs no decoding.
 */
#include "engine/platform/Address.h"

#include <algorithm>
#include <cctype>

namespace engine {

namespace {

char Small(char letter) { return letter >= 'A' && letter <= 'Z' ? char(letter - 'A' + 'a') : letter; }

bool BeginsWith(std::string_view text, std::string_view small) {
    return text.size() > small.size() &&
           std::equal(small.begin(), small.end(), text.begin(), [](char a, char b) { return a == Small(b); });
}

int HexDigit(char digit) {
    const char small = Small(digit);
    return digit >= '0' && digit <= '9' ? digit - '0' : small >= 'a' && small <= 'f' ? small - 'a' + 10 : -1;
}

}  // namespace

bool IsWebAddress(std::string_view text) {
    // Without the cast, bytes of UTF-8 letters could be negative and count as control characters.
    const auto isOdd = [](char letter) { return static_cast<unsigned char>(letter) <= ' ' || letter == 0x7f; };
    return (BeginsWith(text, "http://") || BeginsWith(text, "https://")) && std::ranges::none_of(text, isOdd) &&
           text.find_first_of("\"'<>\\`") == text.npos;
}

std::string HostOf(std::string_view address) {
    const size_t begin = address.find("://");
    if (begin == address.npos) return {};
    std::string_view host = address.substr(begin + 3);
    host = host.substr(0, host.find_first_of("/?#"));
    if (const size_t user = host.rfind('@'); user != host.npos) host.remove_prefix(user + 1);
    std::string small(host.substr(0, host.find(':')));
    std::ranges::transform(small, small.begin(), Small);
    return small;
}

std::string EscapeForAddress(std::string_view text) {
    constexpr char Digits[] = "0123456789ABCDEF";
    std::string escaped;
    for (const char letter : text) {
        const auto byte = static_cast<unsigned char>(letter);
        const bool plain =
            byte < 0x80 && (std::isalnum(byte) || letter == '-' || letter == '.' || letter == '_' || letter == '~');
        if (plain)
            escaped += letter;
        else
            escaped += {'%', Digits[byte >> 4], Digits[byte & 15]};
    }
    // A blank has become "%20", and the two bytes C3 A9 "%C3%A9".
    return escaped;
}

std::string UnescapeFromAddress(std::string_view text) {
    std::string plain;
    for (size_t i = 0; i < text.size(); ++i) {
        const int high = text[i] == '%' && i + 2 < text.size() ? HexDigit(text[i + 1]) : -1;
        const int low = high >= 0 ? HexDigit(text[i + 2]) : -1;
        if (low >= 0) {
            plain += char(high * 16 + low);
            i += 2;
        } else {
            // A '%' without two hex digits behind it stays as it is. '+' stands for a blank, while
            // `EscapeForAddress` writes a real plus as %2B, so its texts come back unchanged.
            plain += text[i] == '+' ? ' ' : text[i];
        }
    }
    return plain;
}

}  // namespace engine
