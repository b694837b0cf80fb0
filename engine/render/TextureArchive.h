#pragma once
#include "engine/render/Texture.h"

#include <map>
#include <string>
#include <string_view>

namespace engine {

/// Many pictures in one file, found by address. They are read and decoded beside the game, several at once, and let go
/// together: without its archive a texture lives only as long as a material shows it.
class TextureArchive {
public:
    /// An address and a whole picture file (PNG, JPEG).
    struct Entry {
        std::string Address, Picture;
        TextureWrap Wrap = TextureWrap::Clamp;
    };
    static std::string Pack(std::span<const Entry> entries);

    /// The archive may begin anywhere in the file. None when nothing like one is there.
    static std::shared_ptr<TextureArchive> Open(const std::filesystem::path& file, uint64_t begin = 0);

    /// Asked in later frames, it tells when its texture is there.
    class Request {
    public:
        bool IsDone() const { return _state->IsDone; }
        /// None when the archive has no such picture, or it is damaged.
        const std::shared_ptr<engine::Texture>& Texture() const { return _state->Texture; }

    private:
        friend class TextureArchive;
        struct State {
            std::shared_ptr<engine::Texture> Texture;
            bool IsDone = false;
        };
        std::shared_ptr<State> _state = std::make_shared<State>();
    };
    Request Load(const std::string& address);

    bool Has(const std::string& address) const { return _places.contains(address); }
    size_t Count() const { return _places.size(); }

private:
    struct Place {
        uint64_t Begin, Size;
        TextureWrap Wrap;
    };

    std::filesystem::path _file;
    std::map<std::string, Place> _places;
    std::map<std::string, Request> _requests;  // of the pictures that are here or on their way
};

}  // namespace engine
