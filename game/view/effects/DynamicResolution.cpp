#include "game/view/effects/DynamicResolution.h"

#include "engine/core/Maths.h"
#include "engine/platform/FrameRate.h"
#include "engine/render/Quality.h"
#include "engine/render/Rendering.h"

#include <algorithm>
#include <utility>

namespace game {

// The picture grows only once the counter is full: after 36 frames that got ever faster, or 120 with time to spare.
static constexpr int CounterIsFull = 360, CountsWhenFaster = 10, CountsWhenSteady = 3;
static constexpr float SpareTime = 0.06f, SteadyTime = 0.035f;  // of the time that a frame has
static constexpr float LargestStep = 0.035f;
/// Until a smaller picture shows in the times: the card is two or three frames behind, and the middle one of six
/// counts. Whoever looks earlier takes the same pixels away again and again.
static constexpr int FramesUntilSeen = 8;
static constexpr int FramesUntilFast = 20;   // a card that has rested is slow at first
static constexpr float SmallestWidth = 960;  // pixels: half of a large screen's may still be too many

bool DynamicResolution::IsSupportedOnPlatform() {
    return Rendering::GpuTime() > 0 || (Rendering::IsSoftware() && FrameRate::Work.Milliseconds() > 0);
}

void DynamicResolution::SetFactor(float factor) {
    const float width = Rendering::LargestScale() * float(Rendering::WindowSize().x);
    _scaleFactor = Clamp01(factor);
    Quality::Current.LoadScale = Lerp(std::min(SmallestScale, SmallestWidth / width), 1, _scaleFactor);
}

void DynamicResolution::Disable() {
    _enabled = false;
    SetFactor(1);
}

void DynamicResolution::SetTargetFramerate(float framesPerSecond) {
    _targetFramerate = framesPerSecond;
    SetFactor(1);
}

void DynamicResolution::OnStarted() { _framesUntilSeen = FramesUntilFast; }
void DynamicResolution::OnDestroyed() {
    if (_enabled) SetFactor(1);
}

void DynamicResolution::OnFrame() {
    if (!IsEnabled()) return;
    const int asked = std::min(FrameRate::Limit > 0 ? FrameRate::Limit : FrameRate::OfDisplay, MostFrames);
    if (std::exchange(_asked, asked) != asked) SetTargetFramerate(float(asked));
    Follow(Rendering::IsSoftware() ? FrameRate::Work.Milliseconds() : Rendering::GpuTime());
    SetFactor(_scaleFactor);  // of the picture that the options ask for now
}

void DynamicResolution::Follow(float gpuTime) {
    if (_framesUntilSeen > 0) {
        --_framesUntilSeen;
        return;
    }
    const float budget = 1000 / _targetFramerate, headroom = budget - gpuTime;
    const float slower = _lastTime > 0 ? gpuTime - _lastTime : 0;
    _lastTime = gpuTime;
    if (headroom < 0 || slower > headroom) {
        _headroomCounter = 0;
        _framesUntilSeen = FramesUntilSeen;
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
