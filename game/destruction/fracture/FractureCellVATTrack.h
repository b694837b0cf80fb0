#pragma once
#include "engine/timeline/Timeline.h"
#include "game/destruction/fracture/FractureCellVATPlayer.h"

namespace game {

/// A clip of a sequence that shows how something breaks. Without an asset the bound player shows its own.
struct FractureCellVATClip {
    std::shared_ptr<FractureCellVATAsset> asset;

    double Duration() const;  ///< Seconds; 0 without an asset.
};

/// Leads a `FractureCellVATPlayer` by the clock of the sequence. Afterwards it runs by itself again.
class FractureCellVATMixerBehaviour {
public:
    void Frame(const TrackFrame& frame, std::span<ClipInput<FractureCellVATClip>> clips);
    void Stopped() { Restore(); }
    void Destroyed() { Restore(); }

private:
    void Bind(const Ref<FractureCellVATPlayer>& player);
    void Restore();

    Ref<FractureCellVATPlayer> _player;
    std::shared_ptr<FractureCellVATAsset> _ownAsset;
    bool _ownPlayOnRuntime = false;
};

using FractureCellVATTrack = TrackOf<FractureCellVATClip, FractureCellVATMixerBehaviour>;

}  // namespace game
