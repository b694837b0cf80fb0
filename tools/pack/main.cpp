// Writes the file of textures that lies beside the program: `pack FILE`. The build runs it.
#include "content/loading/BundledTextures.h"
#include "engine/platform/Files.h"
#include "game/foundation/loading/TextureBundleFile.h"

#include <cstdio>

int main(int count, char** arguments) {
    // The comma prints the usage and still returns 1, the sign of failure.
    if (count != 2) return std::puts("pack FILE"), 1;
    const std::filesystem::path bundle = arguments[1], picture = bundle.string() + ".png";
    std::vector<engine::TextureArchive::Entry> entries;
    for (const content::BundledTexture& texture : content::BundledTextures()) {
        // Each texture takes the way through one scratch picture beside the bundle, so the archive
        // gets the bytes of a PNG. The next texture overwrites it, and it is removed after the
        // last.
        if (!texture.Make().SavePng(picture)) return std::perror(picture.c_str()), 1;
        entries.push_back({texture.Address, *engine::Files::Read(picture), texture.Wrap});
    }
    std::filesystem::remove(picture);
    if (engine::Files::Write(bundle, game::TextureBundleFile::Pack(entries))) return 0;
    return std::perror(bundle.c_str()), 1;
}
