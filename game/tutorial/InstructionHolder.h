#pragma once
#include "engine/video/VideoClip.h"
#include "game/language/Sentence.h"

#include <map>
#include <span>

namespace engine {
struct Sprite;
}

namespace game {

/// A card that explains how something is done.
class InstructionData : public DataAsset {
public:
    std::shared_ptr<Sentence> Title, Description;
    std::shared_ptr<const Sprite> Icon;       ///< None: words are enough.
    std::shared_ptr<VideoClip> PreviewVideo;  ///< Shows it, again and again.

    bool HasIcon() const { return Icon != nullptr; }
    bool HasVideo() const { return PreviewVideo != nullptr; }
};

/// All cards, by key.
class InstructionHolder : public DataAsset {
public:
    static constexpr const char* AssetName = "InstructionHolder";

    struct Entry {
        std::string Key;  ///< By which chapters ask for it; case counts.
        std::shared_ptr<InstructionData> Data;
    };
    std::vector<Entry> entries;  ///< Of two with the same key the first one counts.

    static std::shared_ptr<InstructionHolder> Instance();
    static void Initialize() { Instance(); }
    static std::span<const Entry> Entries();

    static std::shared_ptr<InstructionData> Get(std::string_view key);  ///< Logs why there is none.
    static bool TryGet(std::string_view key, std::shared_ptr<InstructionData>& card);
    static bool Contains(std::string_view key);
    static std::vector<std::shared_ptr<InstructionData>> GetAll();  ///< Each once, in their order.
    static std::vector<std::string> GetKeys();

private:
    void RebuildCache();
    const Entry* Find(std::string_view key);

    std::map<std::string, const Entry*, std::less<>> _byKey;
};

}  // namespace game
