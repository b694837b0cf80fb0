/*
 * Puts a header of fixed size before a texture archive, and on opening checks mark and length
 * before it reads the archive, so that each failure gets its own reason.
 */
#include "game/foundation/loading/TextureBundleFile.h"

#include "engine/core/Text.h"

#include <fstream>

namespace game {

constexpr size_t HeaderSize = 96;
constexpr std::string_view Mark = "Vantrel textures ";  // the length of the rest follows as a number, then blanks

std::string TextureBundleFile::Pack(std::span<const TextureArchive::Entry> entries) {
    const std::string archive = TextureArchive::Pack(entries);
    std::string header = Concat(Mark, archive.size());
    // Blanks fill the header up, and the first of them ends the number when `Open` reads it back.
    header.resize(HeaderSize, ' ');
    return header + archive;
}

TextureBundleFile::Opened TextureBundleFile::Open(const std::filesystem::path& file) {
    std::ifstream in(file, std::ios::binary);
    if (!in) return {nullptr, "it cannot be read"};
    std::string header(HeaderSize, 0);
    if (!in.read(header.data(), HeaderSize)) return {nullptr, "it is shorter than its header"};
    if (!header.starts_with(Mark)) return {nullptr, "it is no texture bundle"};

    // The mark has 17 characters, so with "5000" behind it the blank is found at 21 and four
    // digits are cut out.
    const std::string length = header.substr(Mark.size(), header.find(' ', Mark.size()) - Mark.size());
    std::error_code error;
    const std::string found = Concat(std::filesystem::file_size(file, error) - HeaderSize);
    if (error || length != found) return {nullptr, Concat("after its header come ", found, " bytes, not ", length)};
    if (auto archive = TextureArchive::Open(file, HeaderSize)) return {std::move(archive), {}};
    return {nullptr, "its table of textures is damaged"};
}

}  // namespace game
