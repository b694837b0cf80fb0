/*
 * Turns the sound of a clip into blend shape weights and a nod of the head, once per late frame. A
 * moment queued by a sequence goes before the playing source; with neither, the mouth eases shut.
 * The simple way opens one shape by the loudness around the current time. The advanced way lets a
 * job analyse the clip and collects the result on a later frame, as the target towards which the
 * vowel shapes ease.
 */
#include "game/cinematics/face/MouthSync.h"

#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "game/cinematics/face/MouthSyncClipCache.h"

#include <algorithm>
#include <cmath>

namespace game {

/// With no time to pass there is nothing to ease.
static void Ease(float& value, float goal, float rate, float deltaTime) {
    // A rate of 15 over 0.02 s covers 0.3 of the way left. Over 0.1 s it would be 1.5; the clamp
    // stops at the goal instead of overshooting.
    value = deltaTime > 0 ? value + (goal - value) * Clamp01(rate * deltaTime) : goal;
}

void MouthSync::OnEnabled() {
    if (prewarmOnEnable && advancedMode && source) MouthSyncClipCache::Prewarm(source->Clip());
}

void MouthSync::OnDisabled() {
    // Wait for the job before letting go of it. The fresh Listening also drops a result not yet
    // collected.
    _listening->Job.Complete();
    _listening = Listening();
}

void MouthSync::OnLateFrame() {
    if (_queued->IsDue) {
        ProcessMouthSync(_queued->Clip, _queued->Time, _queued->Delta);
        // A queued moment serves one frame; unless another comes, the next frame turns to the
        // source or closes the mouth.
        _queued->IsDue = false;
    } else if (!timelineMode && source && source->IsPlaying()) {
        ProcessMouthSync(source->Clip(), source->ClipTime(), Time::Delta());
    } else {
        // A job may still be pending from the last frame with sound. Collected after CloseMouth,
        // it would overwrite the silent target.
        CollectAnalysis();
        CloseMouth();
        return;
    }
    ApplyHeadWobble();
}

/// Nobody stands there with his last vowel on his lips, also when he was cut short. Once they are closed, others may
/// move them.
void MouthSync::CloseMouth() {
    constexpr float Closed = 0.01f;
    const float open = std::max(*_mouth, std::ranges::max(*_visemes));
    if (open <= 0 || Time::Delta() <= 0) return;
    // Easing takes a fraction of what is left and need not arrive. From 0.01 down the step is 0,
    // so Ease sets exactly 0 and the next frame can return early.
    const float step = open > Closed ? Time::Delta() : 0;  // no time: at once
    _target = MouthSyncAnalysis();
    Ease(*_mouth, 0, smoothing, step);
    if (advancedMode)
        ShowVisemes(step);
    else
        SetMouthBlendShape(blendshapeIndex, _mouth * 100 * weightMultiplier);
}

void MouthSync::QueueTimelineData(std::shared_ptr<SoundClip> clip, float time, float deltaTime) {
    if (advancedMode) MouthSyncClipCache::Prewarm(clip);
    // Replaces a moment still waiting: the last call before the late frame counts.
    _queued = {std::move(clip), time, deltaTime, true};
}

void MouthSync::ProcessMouthSync(const std::shared_ptr<SoundClip>& clip, float time, float deltaTime) {
    if (!clip) return;
    time = std::clamp(time, 0.f, clip->Length());
    if (advancedMode)
        UpdateVisemes(clip, time, deltaTime);
    else
        UpdateSimpleMouth(*clip, time, deltaTime);
}

void MouthSync::ResetMouthSync() {
    // The job goes first, or its result could open the mouth again after the shapes are zeroed.
    OnDisabled();
    if (advancedMode)
        for (const int shape : visemeIndices) SetMouthBlendShape(shape, 0);
    else
        SetMouthBlendShape(blendshapeIndex, 0);
    _target = MouthSyncAnalysis();
    _visemes = std::array<float, VISEME_COUNT>{};
    _mouth = _nod = 0.f;
    _queued->IsDue = false;
    // Far from any clip time, so the rate limit doesn't hold back the next analysis.
    _lastAnalysis = Never;
}

// ---- by loudness ----

void MouthSync::UpdateSimpleMouth(const SoundClip& clip, float time, float deltaTime) {
    const float loudness = SampleRms(clip, time);
    Ease(*_mouth, loudness, smoothing, deltaTime);
    Ease(*_nod, loudness, headWobbleSmooth, deltaTime);
    SetMouthBlendShape(blendshapeIndex, _mouth * 100 * weightMultiplier);
}

float MouthSync::SampleRms(const SoundClip& clip, float time) const {
    constexpr int Window = 64;
    const int count = int(clip.SampleCount());
    if (count == 0) return 0;
    // Centred on the moment, then moved back inside the clip. At 44100 Hz, 1 s gives 44100 - 32 =
    // 44068; if the clip has just 44100 samples, the window starts at 44036.
    int from = std::max(int(float(clip.Frequency()) * time) - Window / 2, 0);
    if (from + Window > count) from = std::max(count - Window, 0);
    std::array<float, Window> values{};  // of a stereo clip: half as many frames
    clip.Read(values, size_t(from));
    // In a clip shorter than the window the zeros behind its end must not thin the average.
    const int heard = std::min(count, Window);
    float energy = 0;
    for (int i = 0; i < heard; ++i) energy += values[size_t(i)] * values[size_t(i)];
    // With a sensitivity of 50, an RMS of 0.01 opens the mouth by half and 0.02 fully.
    return Clamp01(std::sqrt(energy / float(heard)) * sensitivity);
}

// ---- by vowels ----

void MouthSync::UpdateVisemes(const std::shared_ptr<SoundClip>& clip, float time, float deltaTime) {
    // Must come before ScheduleAnalysis: the jobs share one Heard, so the last has to be complete
    // before another may write it.
    CollectAnalysis();
    if (ShouldCull())
        _target = MouthSyncAnalysis();
    else
        ScheduleAnalysis(clip, time, deltaTime);

    // Not eased, and no shape shows it here; CloseMouth reads it to tell whether the mouth is
    // still open.
    _mouth = _target->Loudness;
    Ease(*_nod, _target->Loudness, headWobbleSmooth, deltaTime);
    ShowVisemes(deltaTime);
}

void MouthSync::ShowVisemes(float deltaTime) {
    for (size_t i = 0; i < VISEME_COUNT; ++i) {
        Ease((*_visemes)[i], _target->Visemes[i], visemeSmoothing, deltaTime);
        SetMouthBlendShape(visemeIndices[i], (*_visemes)[i] * 100 * weightMultiplier * visemeGain);
    }
}

void MouthSync::ScheduleAnalysis(const std::shared_ptr<SoundClip>& clip, float time, float deltaTime) {
    // At 50 a second, a moment less than 0.02 s from the last analysed one keeps the old target.
    // The distance counts both ways, so a jump back in the clip is heard at once.
    if (deltaTime > 0 && std::abs(time - _lastAnalysis) < 1 / std::max(analysisRate, 1.f)) return;
    MouthSyncAnalysisJob job{.Samples = MouthSyncClipCache::TryGetSamples(clip),
                             .Sensitivity = sensitivity,
                             .Contrast = visemeContrast,
                             .SilenceThreshold = silenceThreshold};
    // The time is not noted yet, so the next frame tries again.
    if (!job.Samples) return;
    // Centres the window on the moment. Near the beginning this is negative, which Run clamps.
    job.StartSample = int(time * MouthSyncTables::AnalysisSampleRate) - MouthSyncTables::FftSize / 2;
    _lastAnalysis = time;
    // Without easing the result must be there within this call, so it is worked out here and not
    // in a job.
    if (deltaTime <= 0) {
        _target = job.Run();
        return;
    }
    if (!_listening->Heard) _listening->Heard = std::make_shared<MouthSyncAnalysis>();
    // The lambda shares ownership of Heard, so its place to write outlives this call. Nobody may
    // read it before CollectAnalysis has completed the job.
    _listening->Job = ParallelFor(1, 1, [job, heard = _listening->Heard](int) { *heard = job.Run(); });
    _listening->IsPending = true;
}

void MouthSync::CollectAnalysis() {
    if (!_listening->IsPending) return;
    _listening->Job.Complete();
    _listening->IsPending = false;
    _target = *_listening->Heard;
}

bool MouthSync::ShouldCull() const {
    if (cullWhenInvisible && mouthBlendshapeMesh && !mouthBlendshapeMesh->WasSeen()) return true;
    const Ref<Camera> camera = cullDistance > 0 ? Camera::Main() : nullptr;
    return camera && SquaredDistance(camera->Object()->Position(), Object()->Position()) > cullDistance * cullDistance;
}

void MouthSync::ApplyHeadWobble() {
    if (!head) return;
    Vec3 turn = head->LocalEulerAngles();
    // Added to the angle the head has now, so its pose must be set anew each frame, or the nods
    // would pile up.
    turn.x += _nod * headWobbleAmplitude;
    head->SetLocalEulerAngles(turn);
}

void MouthSync::SetMouthBlendShape(int index, float weight) {
    if (mouthBlendshapeMesh) mouthBlendshapeMesh->SetBlendWeight(index, weight);
}

}  // namespace game
