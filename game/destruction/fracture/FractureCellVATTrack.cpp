/*
 * Lets a sequence lead a player: the clip with the greatest weight alone decides asset and time,
 * and nothing is blended. Bind keeps the player's own asset and `playOnRuntime` before they are
 * changed, and Restore gives them back.
 */
#include "game/destruction/fracture/FractureCellVATTrack.h"

#include <algorithm>

namespace game {

double FractureCellVATClip::Duration() const {
    if (!asset) return 0;
    return std::max(1e-4, double(std::max(asset->frameCount - 1, 0)) / double(std::max(asset->fps, 1.f)));
}

void FractureCellVATMixerBehaviour::Frame(const TrackFrame& frame, std::span<ClipInput<FractureCellVATClip>> clips) {
    const Ref<FractureCellVATPlayer> player = frame.As<FractureCellVATPlayer>();
    if (!player) return;
    Bind(player);
    const auto strongest = std::ranges::max_element(clips, {}, &ClipTiming::Weight);
    // Without a clip of any weight the player keeps the frame it showed last.
    if (strongest == clips.end() || strongest->Weight <= 0) return;
    const std::shared_ptr<FractureCellVATAsset>& asset = strongest->Clip.asset ? strongest->Clip.asset : _ownAsset;
    if (player->asset != asset) {
        player->asset = asset;
        player->ApplyAsset();
    }
    player->playOnRuntime = false;
    player->SetTime(float(strongest->Time));
    player->SimulateParticles(float(strongest->Time));
}

void FractureCellVATMixerBehaviour::Bind(const Ref<FractureCellVATPlayer>& player) {
    if (_player == player) return;
    // This has to come before the new values are kept, because Restore still needs those of the
    // former player.
    Restore();
    _player = player;
    _ownAsset = player->asset;
    _ownPlayOnRuntime = player->playOnRuntime;
}

void FractureCellVATMixerBehaviour::Restore() {
    if (_player) {
        _player->asset = _ownAsset;
        _player->playOnRuntime = _ownPlayOnRuntime;
        _player->ApplyAsset();
    }
    _player = {};
}

}  // namespace game
