#pragma once
#include <string>
#include <string_view>

namespace engine {

/// Begins with http:// or https://, and holds nothing that could mean something else to another program.
bool IsWebAddress(std::string_view text);

/// "example.org" of "https://example.org:8080/path", in small letters.
std::string HostOf(std::string_view address);

/// For a part of an address: all but letters, digits and -._~ become %XX of their UTF-8 bytes.
std::string EscapeForAddress(std::string_view text);
std::string UnescapeFromAddress(std::string_view text);

}  // namespace engine
