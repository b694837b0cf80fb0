/*
 * Turns a clock into a frame number and writes it, with the asset's texture and counts, into the
 * renderer's block or straight into its material. OnFrame advances the clock while `playOnRuntime`
 * is set; SetTime and SetFrame move it from outside. Either way UpdateFrame and
 * SyncLegacyAnimation follow, so that the mesh and the posed animation show the same moment.
 */
#include "game/destruction/fracture/FractureCellVATPlayer.h"

#include "engine/animation/SimpleAnimation.h"
#include "engine/core/Time.h"
#include "engine/render/Texture.h"
#include "engine/render/particles/ParticleSystem.h"

#include <cmath>

namespace game {

void FractureCellVATPlayer::OnEnabled() {
    // The clock has to be set before ApplyAsset, which ends by drawing the frame for it.
    _time = startTime;
    _delayLeft = std::max(startDelay, 0.f);
    _destroyScheduled = false;
    ApplyAsset();
    SyncLegacyAnimation();
}

void FractureCellVATPlayer::ApplyAsset() {
    if (!asset) return;
    if (!targetRenderer) targetRenderer = Object()->Get<MeshRenderer>();
    if (targetRenderer) {
        targetRenderer->Mesh = asset->mesh;
        if (asset->material) targetRenderer->Materials = {asset->material};
    }
    UpdateFrame();
}

// ---- the clock ----

void FractureCellVATPlayer::OnFrame() {
    if (!asset) return;
    if (playOnRuntime && Advance(Time::Delta())) UpdateFrame();
    SyncLegacyAnimation();
}

// The delay is used up first, and only the rest of the step moves the clock: with 0.1 s left and a
// step of 0.25 s, 0.15 s count.
bool FractureCellVATPlayer::Advance(float seconds) {
    const float waited = std::min<float>(_delayLeft, seconds);
    _delayLeft -= waited;
    if (_delayLeft > 0) return false;
    // An asset with one frame or none lasts 0 s; the lower bound keeps the division below valid.
    const float length = std::max(GetDuration(), 1e-4f);
    const bool isOver = !autoDestroy || *_destroyScheduled;
    // At rest on the last frame there is nothing to write. With `autoDestroy` the clock goes on
    // until End has run, even if SetTime has put it at the end.
    if (!loop && isOver && *_time == length && playbackSpeed >= 0) return false;
    _time += (seconds - waited) * playbackSpeed;
    // Rounding down also wraps a clock that runs backwards: −0.5 s in a length of 2 s becomes 1.5
    // s.
    if (loop)
        _time = std::clamp(_time - length * std::floor(_time / length), 0.f, length);
    else if (_time >= length) {
        _time = length;
        End();
    }
    return true;
}

void FractureCellVATPlayer::End() {
    if (!autoDestroy || _destroyScheduled) return;
    _destroyScheduled = true;
    Destroy(Object(), std::max(autoDestroyDelay, 0.f));
}

// The last frame begins one step before the count: 31 frames at 30 a second last 1 s.
float FractureCellVATPlayer::GetDuration() const { return asset ? GetMaxFrame() / Rate() : 0; }

void FractureCellVATPlayer::SetTime(float seconds) {
    _time = std::clamp(seconds, 0.f, GetDuration());
    UpdateFrame();
    SyncLegacyAnimation();
}

void FractureCellVATPlayer::SetFrame(float frame) {
    if (asset) SetTime(frame / Rate());
}

// ---- what one sees ----

void FractureCellVATPlayer::UpdateFrame() {
    if (!asset || !targetRenderer) return;
    if (useDirectSharedMaterial) {
        if (const std::shared_ptr<Material>& shared = targetRenderer->Material()) Write(*shared);
        targetRenderer->ClearBlock();
        return;
    }
    // The block is read, changed and put back, so that values from elsewhere, such as those of
    // SetMaterialFloat, stay in it.
    PropertyBlock block = targetRenderer->Block();
    Write(block);
    targetRenderer->SetBlock(block);
}

void FractureCellVATPlayer::Write(ShaderValues& values) const {
    values.Set(animationTextureProperty, std::shared_ptr<const Texture>(asset->animationTexture));
    values.Set(cellCountProperty, float(asset->cellCount));
    values.Set(frameCountProperty, float(asset->frameCount));
    // The clamp is needed because `startTime` goes into the clock unchecked. The frame may be a
    // fraction.
    values.Set(frameProperty, std::clamp(GetCurrentFrame(), 0.f, GetMaxFrame()));
    if (useFadeDistance && !fadeDistanceProperty.empty())
        values.Set(PropertyId(fadeDistanceProperty), FadeDistanceAt(_time));
}

// Full up to the start, then falling evenly to 0: with 2 s, shares of 0.7 and 1 and 100 m, it
// shrinks from 1.4 s on and is 50 m at 1.7 s.
float FractureCellVATPlayer::FadeDistanceAt(float seconds) const {
    const float from = Clamp01(fadeStartNormalized), to = std::max(from, Clamp01(fadeEndNormalized));
    const float start = GetDuration() * from, end = GetDuration() * to;
    // Without a span between the two there is nothing to divide by, so the distance drops at once.
    if (Approximately(start, end)) return seconds < end ? fadeDistance : 0;
    return fadeDistance * (1 - Clamp01((seconds - start) / (end - start)));
}

void FractureCellVATPlayer::SetMaterialFloat(PropertyId id, float value) {
    if (!targetRenderer) return;
    PropertyBlock block = targetRenderer->Block();
    block.Set(id, value);
    targetRenderer->SetBlock(block);
}

// ---- what moves beside it ----

void FractureCellVATPlayer::SyncLegacyAnimation() {
    if (!syncWithLegacyAnimation || !asset) return;
    if (!legacyAnimation) legacyAnimation = Object()->InParents<SimpleAnimation>();
    if (!legacyAnimation) return;
    legacyAnimation->SetEnabled(false);  // it is posed, never played
    const SimpleAnimation::Clip* clip = legacyAnimation->Find(asset->legacyAnimationClip);
    if (!clip && !legacyAnimation->Clips.empty()) clip = &legacyAnimation->Clips.front();
    // Clamped to the clip's own length, so a clip shorter than the fracture holds its last pose.
    if (clip) legacyAnimation->Sample(clip->Name, std::clamp<float>(_time, 0, clip->Length));
}

void FractureCellVATPlayer::SimulateParticles(float seconds) {
    for (const Ref<ParticleSystem>& particles : Object()->InChildren<ParticleSystem>(true)) {
        particles->Stop(ParticleSystem::Living::Go);
        particles->Simulate(std::max(seconds, 0.f));
        particles->Pause();
    }
}

}  // namespace game
