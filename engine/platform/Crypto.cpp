/*
 * Wraps OpenSSL for message codes, Base64, random values and comparison. Bytes go in as views and
 * come out as strings of exact length. A failing library call throws, except in `FromBase64`,
 * where malformed text is an expected answer.
 */
#include "engine/platform/Crypto.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <openssl/rand.h>

#include <stdexcept>

namespace engine {

static const unsigned char* Bytes(std::string_view text) { return reinterpret_cast<const unsigned char*>(text.data()); }
static unsigned char* Bytes(std::string& text) { return reinterpret_cast<unsigned char*>(text.data()); }

std::string Crypto::HmacSha256(std::string_view key, std::string_view message) {
    std::string code(32, '\0');
    unsigned length = 0;
    // A view made from nothing has a null pointer; the key then gets a real address, with length
    // 0.
    if (!HMAC(EVP_sha256(), key.data() ? key.data() : "", int(key.size()), Bytes(message), message.size(), Bytes(code),
              &length))
        throw std::runtime_error("HMAC-SHA256 failed");
    return code;
}

std::string Crypto::ToBase64(std::string_view bytes) {
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');  // the library closes it with a zero
    // Four bytes need (4 + 2) / 3 * 4 = 8 letters; resizing to the returned length drops the
    // closing zero.
    text.resize(size_t(EVP_EncodeBlock(Bytes(text), Bytes(bytes), int(bytes.size()))));
    return text;
}

std::optional<std::string> Crypto::FromBase64(std::string_view text) {
    const size_t padding = text.ends_with("==") ? 2 : text.ends_with('=') ? 1 : 0;
    // The library would also take '=' in the middle, and blanks around.
    if (text.size() % 4 != 0 || text.substr(0, text.size() - padding).find_first_of("= \t\r\n-") != text.npos)
        return std::nullopt;
    std::string bytes(text.size() / 4 * 3, '\0');
    if (EVP_DecodeBlock(Bytes(bytes), Bytes(text), int(text.size())) < 0) return std::nullopt;
    // The library decodes padding as zero bytes: "QQ==" fills three, of which two are cut off.
    bytes.resize(bytes.size() - padding);
    return bytes;
}

std::string Crypto::RandomBytes(size_t count) {
    std::string bytes(count, '\0');
    if (RAND_bytes(Bytes(bytes), int(count)) != 1) throw std::runtime_error("no secure random numbers");
    return bytes;
}

std::string Crypto::RandomText(size_t length) {
    constexpr std::string_view Letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789";
    // 256 % 62 is 8, so bytes from 248 on are thrown away and each letter is left with four byte
    // values. The outer loop draws again until the text is full.
    constexpr int Fair = 256 - 256 % int(Letters.size());  // beyond, some letters would come more often
    std::string text;
    while (text.size() < length)
        for (const char byte : RandomBytes(length))
            if (const int number = static_cast<unsigned char>(byte); number < Fair && text.size() < length)
                text += Letters[size_t(number) % Letters.size()];
    return text;
}

bool Crypto::AreEqual(std::string_view secret, std::string_view guess) {
    // The lengths are compared first, as `CRYPTO_memcmp` needs equal ones.
    return secret.size() == guess.size() && CRYPTO_memcmp(secret.data(), guess.data(), secret.size()) == 0;
}

}  // namespace engine
