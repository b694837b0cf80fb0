/*
 * Keeps the language for texts that name none of their own: setting the code it already has
 * changes nothing, while any other raises the version and calls `ForgetShapes`.
 */
#include "engine/ui/text/TextLanguage.h"

#include "engine/ui/text/ShapedText.h"

#include <string>

namespace engine {

static std::string Language = "en";
static uint32_t Changes = 0;

std::string_view TextLanguage::Current() { return Language; }

void TextLanguage::SetCurrent(std::string_view code) {
    if (code == Language) return;
    Language = code;
    ++Changes;
    ForgetShapes();
}

uint32_t TextLanguage::Version() { return Changes; }

bool TextLanguage::IsRightToLeft(std::string_view code) { return code.starts_with("ar") || code.starts_with("he"); }

}  // namespace engine
