/*
 * Leads the picture through the frame and decides how large it is. `DrawCameras` draws due probes,
 * begins each camera's picture, has the last one shown and then closes the frame's lists and
 * memory. `FinishCameras` completes the pictures that were begun and clears the window if none of
 * them reached it. The window size kept here is the base of all picture sizes.
 */
#include "engine/render/Rendering.h"

#include "engine/platform/Timings.h"
#include "engine/render/Camera.h"
#include "engine/render/Drawing.h"
#include "engine/render/Quality.h"
#include "engine/render/ReflectionProbe.h"
#include "engine/render/frame/CameraPictures.h"
#include "engine/render/frame/DrawList.h"
#include "engine/render/frame/DrawingState.h"
#include "engine/render/frame/RenderList.h"
#include "engine/render/frame/ShadowMaps.h"
#include "engine/render/gpu/GpuTimer.h"

#include <algorithm>
#include <cmath>
#include <utility>
#include <vector>

namespace engine {

using namespace detail;

Quality Quality::Current;

namespace {

Int2 Window{1280, 720};
Rendering::Counts LastDrawn;

}  // namespace

void Rendering::Start(int width, int height) {
    Gl::Start();
    Resize(width, height);
}

// At least one pixel each way, since `LargestScale` divides by the width.
void Rendering::Resize(int width, int height) { Window = {std::max(width, 1), std::max(height, 1)}; }

void Rendering::End() {
    // Pictures still in work are finished first, while the memory and shadow maps they may use
    // exist; `Gl` goes last.
    CameraPictures::FinishAll();
    CameraPictures::End();
    ShadowMaps::End();
    FrameMemory::End();
    Gl::End();
}

bool Rendering::IsStarted() { return Gl::IsOn(); }
bool Rendering::IsSoftware() { return !Gl::IsOn() || Gl::IsSoftware(); }
Int2 Rendering::WindowSize() { return Window; }

float Rendering::LargestScale() {
    constexpr float Finest = 3840;  // pixels across: who has such a screen sees no single ones
    const Quality& quality = Quality::Current;
    // With `Finer` at 2, a window 1920 wide gets 2, one of 2560 gets 1.5, and from 3840 on it
    // stays 1. The inner `max` keeps the upper bound from falling below the lower one, which
    // `clamp` does not allow.
    const float finer = std::clamp(Finest / float(Window.x), 1.f, std::max(quality.Finer, 1.f));
    return finer * std::min(quality.RenderScale, quality.UpscalerScale);
}

Int2 Rendering::PictureSize() {
    // A scale of 0.7 gives 22.4 steps, rounded up to 23 of 32, so a width of 1280 becomes 920. The
    // small amount taken off below keeps a rounding error just above a whole step from costing
    // another step.
    const float scale = std::clamp(LargestScale() * Quality::Current.LoadScale, 0.1f, 2.f);
    // In steps, or a scale that moves with the load would ask for new targets in every frame.
    const float steps = std::ceil(scale * 32 - 0.01f) / 32;
    return {std::max(RoundToInt(float(Window.x) * steps), 1), std::max(RoundToInt(float(Window.y) * steps), 1)};
}

void Rendering::DrawCameras(const std::function<void()>& show) {
    // Without graphics the window is still served and the render list still closed, so the game
    // can run on.
    if (!IsStarted()) {
        if (show) show();
        return RenderList::EndFrame();
    }
    DrawingState::HandOutReadings();
    static std::vector<Camera*> cameras;  // events may switch cameras
    const std::span<Camera* const> on = Camera::All();
    cameras.assign(on.begin(), on.end());
    ReflectionProbe::DrawDue();
    bool isShown = false;
    // Each camera's picture gets this and may call it when ready; the flag lets only the first
    // call through.
    const auto showOnce = [&] {
        if (std::exchange(isShown, true)) return;
        Timings::Enter("swap");
        if (show) show();
        FrameMemory::AwaitReaders();
        Timings::Enter("picture");
        GpuTimer::EndOfFrame();
    };
    for (Camera* camera : cameras) CameraPictures::Begin(*camera, showOnce);
    // For frames in which no camera called it, or there was none.
    showOnce();
    RenderList::EndFrame();
    FrameMemory::NextFrame();
    // Takes the counts and starts again from zero, so `Drawn` gives the same answer until the next
    // call.
    LastDrawn = std::exchange(DrawList::Drawn, {});
}

void Rendering::DrawShadows() {
    if (IsStarted()) CameraPictures::DrawShadows();
}

void Rendering::FinishCameras() {
    if (!IsStarted()) return;
    GpuTimer::Begin();
    CameraPictures::FinishAll();
    // Reading the flag also resets it, so each frame has to earn it anew.
    if (!std::exchange(CameraPictures::WindowHasPicture, false)) {  // menus without a picture behind them
        Drawing::SetTarget(nullptr);
        Drawing::Clear(Black);
    }
    GpuTimer::End();
    Gl::EmptyTrash();
}

float Rendering::GpuTime() { return GpuTimer::Milliseconds(); }
Rendering::Counts Rendering::Drawn() { return LastDrawn; }

}  // namespace engine
