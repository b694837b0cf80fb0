#pragma once
#include "engine/render/Renderer.h"
#include "engine/timeline/Track.h"
#include "game/Game.h"

namespace game {

class Vyrn_Visuals;

/// The wind in the hero's cape.
struct CapeControlClip {
    float Main = 5;                ///< Metres per second.
    float AngleX = 0, AngleY = 0;  ///< Degrees.
    float Turbulence = 1;
    float CapeVelocity = 1;     ///< How much his own way moves it, 0..1.
    bool ResetOnStart = false;  ///< It hangs down anew: after a cut that moves him.
    bool HideCape = false;

    void Started();
    void Stopped() { ShowAgain(); }
    void Destroyed() { ShowAgain(); }
    void ShowAgain();
    Ref<Renderer> Hidden;  ///< By this clip.
};

/// Mixes the clips; where they leave room, the wind is that of any sequence.
class CapeControlMixerBehaviour {
public:
    /// While set, the wind blows but nobody touches how much his way moves the cape: a sequence is fading that out. The
    /// next sequence clears it.
    static inline bool SuppressCapeVelocity = false;

    void Frame(const TrackFrame& frame, std::span<ClipInput<CapeControlClip>> clips);
    void Stopped() { Unbind(); }
    void Destroyed() { Unbind(); }

private:
    void Unbind();
    void Apply(Vec4 wind, float velocity);

    Ref<Vyrn_Visuals> _visuals;
    float _lastCapeVelocity = -1;  // none yet
};

/// Rows of clips:  CapeControlTrack("cape", {{0, 4, {.Main = 12, .ResetOnStart = true}}})
using CapeControlTrack = TrackOf<CapeControlClip, CapeControlMixerBehaviour>;

}  // namespace game
