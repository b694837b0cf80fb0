/*
 * Packs picture files into one run of bytes, finds them again by address and turns them into
 * textures in the background. Pack and Open rely on the same layout: all heads first, then the
 * pictures' bytes in the same order, so a picture's place follows from adding up the sizes before
 * it. Open reads just the heads; Load fetches a picture's bytes when it is first asked for and
 * hands the same request to whoever asks again.
 */
#include "engine/render/TextureArchive.h"

#include "engine/core/Log.h"
#include "engine/jobs/Jobs.h"
#include "engine/platform/Picture.h"

#include <fstream>

namespace engine {

// The file: this mark, the number of pictures, for each one the sizes of its address and of itself, its wrap and its
// address; then the pictures. Numbers are 32 bits, the lowest byte first.
constexpr std::string_view Mark = "VTXA";
constexpr uint32_t LongestAddress = 4096;

static void WriteNumber(std::string& to, size_t number) {
    // Shifting makes the order independent of the machine: 300 becomes the bytes 44, 1, 0, 0.
    for (int shift = 0; shift < 32; shift += 8) to += char(number >> shift & 255);
}
// Bytes that can't be read stay 0, so callers must look at the stream before they trust the
// number.
static uint32_t ReadNumber(std::istream& from) {
    unsigned char bytes[4]{};
    from.read(reinterpret_cast<char*>(bytes), sizeof bytes);
    return uint32_t(bytes[0]) | uint32_t(bytes[1]) << 8 | uint32_t(bytes[2]) << 16 | uint32_t(bytes[3]) << 24;
}

std::string TextureArchive::Pack(std::span<const Entry> entries) {
    std::string archive(Mark);
    WriteNumber(archive, entries.size());
    for (const Entry& entry : entries) {
        WriteNumber(archive, entry.Address.size());
        WriteNumber(archive, entry.Picture.size());
        WriteNumber(archive, size_t(entry.Wrap));
        archive += entry.Address;
    }
    for (const Entry& entry : entries) archive += entry.Picture;
    return archive;
}

std::shared_ptr<TextureArchive> TextureArchive::Open(const std::filesystem::path& file, uint64_t begin) {
    std::ifstream in(file, std::ios::binary);
    in.seekg(std::streamoff(begin));
    std::string mark(Mark.size(), 0);
    in.read(mark.data(), std::streamsize(mark.size()));
    const uint32_t count = ReadNumber(in);
    if (!in || mark != Mark) return nullptr;

    auto archive = std::make_shared<TextureArchive>();
    archive->_file = file;
    std::vector<std::pair<std::string, Place>> pictures;
    for (uint32_t i = 0; i < count; ++i) {
        const uint32_t length = ReadNumber(in), size = ReadNumber(in), wrap = ReadNumber(in);
        // Checked before memory is taken for the address and before the number becomes a
        // TextureWrap.
        if (!in || length > LongestAddress || wrap > uint32_t(TextureWrap::Mirror)) return nullptr;
        std::string address(length, 0);
        if (!in.read(address.data(), length)) return nullptr;
        pictures.push_back({std::move(address), {0, size, TextureWrap(wrap)}});
    }
    // The pictures begin where the heads end: from byte 100 on, sizes of 30 and 50 give the places
    // 100 and 130 and the end 180.
    uint64_t end = uint64_t(in.tellg());
    for (auto& [address, place] : pictures) {
        place.Begin = end;
        end += place.Size;
        archive->_places[std::move(address)] = place;
    }
    std::error_code error;
    // On failure file_size returns the largest number, which any end would fit into, hence the
    // second test.
    return end <= std::filesystem::file_size(file, error) && !error ? archive : nullptr;
}

TextureArchive::Request TextureArchive::Load(const std::string& address) {
    const auto place = _places.find(address);
    if (place == _places.end()) {
        Request missing;
        missing._state->IsDone = true;
        return missing;
    }
    const auto [request, isNew] = _requests.try_emplace(address);
    if (!isNew) return request->second;

    // Both jobs share this holder and own copies of all else they need, so the archive may be gone
    // before they run.
    auto picture = std::make_shared<std::optional<Picture>>();
    auto decode = [picture, file = _file, place = place->second] {
        std::string bytes(place.Size, 0);
        std::ifstream in(file, std::ios::binary);
        in.seekg(std::streamoff(place.Begin));
        if (in.read(bytes.data(), std::streamsize(bytes.size()))) *picture = Picture::Decode(bytes);
    };
    RunInBackground(decode, [picture, address, wrap = place->second.Wrap, state = request->second._state] {
        if (*picture)
            state->Texture = Texture::Create(**picture, TextureFilter::Mipmaps, wrap);
        else
            Log::Error("texture archive: ", address, " is no picture");
        state->IsDone = true;
    });
    return request->second;
}

}  // namespace engine
