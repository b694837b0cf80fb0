#pragma once
#include "engine/scene/Component.h"

namespace engine {

/// Everything is heard at the product of these. Each belongs to somebody else, so that none undoes the other's.
struct ListenerVolume {
    float Master = 1;  ///< What the player chose.
    float FadeIn = 1;  ///< Rises while a scene opens.
    float Ads = 1;     ///< 0 while an advertisement has the sound.

    float Total() const { return Master * FadeIn * Ads; }
};

/// What the walls around the listener answer to every sound that has a place.
struct Echoes {
    float Loudness = 0;  ///< 0 under the open sky, 1 in an empty hall.
    float Seconds = 1;   ///< Until they have died away.
    float Away = 8;      ///< Metres to the walls.

    bool operator==(const Echoes&) const = default;
};

/// The ears of the player; put it on the camera. The one that was enabled last hears.
class AudioListener final : public Component {
public:
    static inline ListenerVolume Volume;

    static inline Echoes Room;

    /// Holds all sounds where they are, but those that ignore it. They count as playing all the while.
    static inline bool Paused = false;

    static Ref<AudioListener> Current();

private:
    void OnEnabled() override;
    void OnDisabled() override;
};

}  // namespace engine
