#include "game/view/effects/DynamicResolution.h"

#include "engine/core/Maths.h"
#include "engine/platform/FrameRate.h"
#include "engine/render/Quality.h"
#include "engine/render/Rendering.h"

#include <algorithm>

namespace game {

// The picture grows only once the counter is full: after 36 frames that got ever faster, or 120 with time to spare.
static constexpr int CounterIsFull = 360, CountsWhenFaster = 10, CountsWhenSteady = 3;
static constexpr float SpareTime = 0.06f, SteadyTime = 0.035f;  // of the time that a frame has
static constexpr float LargestStep = 0.035f;

bool DynamicResolution::IsSupportedOnPlatform() {
    return Rendering::GpuTime() > 0 || (Rendering::IsSoftware() && FrameRate::Work.Milliseconds() > 0);
}

void DynamicResolution::SetFactor(float factor) {
    _scaleFactor = Clamp01(factor);
    Quality::Current.LoadScale = Lerp(SmallestScale / std::max(Rendering::LargestScale(), 1.f), 1, _scaleFactor);
}

void DynamicResolution::Disable() {
    _enabled = false;
    SetFactor(1);
}

void DynamicResolution::SetTargetFramerate(float framesPerSecond) {
    _targetFramerate = framesPerSecond;
    SetFactor(1);
}

void DynamicResolution::OnDestroyed() {
    if (_enabled) SetFactor(1);
}

void DynamicResolution::OnFrame() {
    if (IsEnabled()) Follow(Rendering::IsSoftware() ? FrameRate::Work.Milliseconds() : Rendering::GpuTime());
}

void DynamicResolution::Follow(float gpuTime) {
    const float budget = 1000 / _targetFramerate, headroom = budget - gpuTime;
    const float slower = _lastTime > 0 ? gpuTime - _lastTime : 0;
    _lastTime = gpuTime;
    if (headroom < 0 || slower > headroom) {
        _headroomCounter = 0;
        SetFactor(_scaleFactor + (headroom < 0 ? headroom : -slower) / budget);
        return;
    }
    if (slower < 0)
        _headroomCounter += CountsWhenFaster;
    else if (headroom > SpareTime * budget && slower < SteadyTime * budget)
        _headroomCounter += CountsWhenSteady;
    if (_headroomCounter < CounterIsFull) return;
    _headroomCounter = 0;
    SetFactor(_scaleFactor + LargestStep * Lerp(0.25f, 1, InverseLerp(0.1f, 0.5f, headroom / budget)));
}

}  // namespace game
