#pragma once
#include "engine/render/TextureArchive.h"
#include "game/Game.h"

namespace game {

/// The file beside the program: 96 bytes that tell what it is and how much follows, then an archive of pictures.
class TextureBundleFile {
public:
    static std::string Pack(std::span<const TextureArchive::Entry> entries);

    struct Opened {
        std::shared_ptr<TextureArchive> Archive;
        std::string Fault;  ///< Why there is none.
    };
    static Opened Open(const std::filesystem::path& file);
};

}  // namespace game
