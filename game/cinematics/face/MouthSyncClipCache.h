#pragma once
#include "engine/audio/SoundClip.h"
#include "game/Game.h"

namespace game {

/// Voices as moving lips listen to them: one channel, 16 kHz. They are made beside the game when first asked for and
/// kept while there is room.
class MouthSyncClipCache {
public:
    using Samples = std::shared_ptr<const std::vector<float>>;

    static inline size_t MemoryBudgetBytes = 8 << 20;  ///< 131 seconds. What was asked for lately may lie above it.

    /// Never waits: none at the first request, nor while the clip is being loaded or prepared.
    static Samples TryGetSamples(const std::shared_ptr<SoundClip>& clip);
    static void Prewarm(const std::shared_ptr<SoundClip>& clip) { TryGetSamples(clip); }
    static void Release(const std::shared_ptr<SoundClip>& clip);
    static void Clear();

    static size_t CachedBytes();
    static int CachedClipCount();
};

}  // namespace game
