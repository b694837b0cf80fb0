#pragma once
#include "engine/audio/AudioSource.h"
#include "game/foundation/assets/Holders.h"

namespace game {

/// Plays sounds of content on a source that the caller has. With a random selector it is always the same sound until
/// the selector is reset.
class AudioSelectorPlayer {
public:
    static void PlaySelector(const Ref<AudioSource>& source, const AudioSelector& selector);
    static void PlaySelector(const Ref<AudioSource>& source, std::string_view category, std::string_view id,
                             int index = 0);

    /// Beside whatever the source plays. Clips only; of a container nothing is heard.
    static void PlaySelectorOnce(const Ref<AudioSource>& source, const AudioSelector& selector);
    static void PlaySelectorOnce(const Ref<AudioSource>& source, std::string_view category, std::string_view id,
                                 int index = 0);
};

}  // namespace game
