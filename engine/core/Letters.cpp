/*
 * Changes case by ICU's tables, one code point at a time, whatever the machine's language.
 */
#include "engine/core/Letters.h"

#include <unicode/uchar.h>
#include <unicode/utf8.h>

namespace engine {

bool IsLetter(char16_t unit) { return u_isalpha(unit); }

std::string Capitalised(std::string words) {
    if (words.empty()) return words;
    int32_t read = 0, written = 0;
    UChar32 letter;
    U8_NEXT(words.data(), read, int32_t(words.size()), letter);
    if (letter < 0) return words;  // no valid text
    char capital[U8_MAX_LENGTH];
    U8_APPEND_UNSAFE(capital, written, u_toupper(letter));
    // The capital may differ in bytes: "ı" takes two, its capital "I" one.
    return words.replace(0, size_t(read), capital, size_t(written));
}

}  // namespace engine
