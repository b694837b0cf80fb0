/*
 * Runs the city's drawing once per late frame: at most one of three level steps, then the camera's
 * data, then the batches between PreRenderLoop and PostRenderLoop. The steps are events that other
 * code hooks into, and they take turns by a timer. A forced render does all of them at once and
 * starts the round anew. The manager owns the batches; who creates one gets a reference that holds
 * until it is removed.
 */
#include "game/city/drawing/GPURendererManager.h"

#include "engine/core/Guard.h"
#include "engine/core/Time.h"
#include "engine/platform/Timings.h"
#include "game/destruction/ICustomCull.h"

#include <algorithm>
#include <chrono>

namespace game {

namespace {

/// Everybody who wants to know when the city is hidden; they outlive the manager.
std::vector<Ref<ICustomCull>> CustomCulls;

template <class Batch>
Batch& Keep(std::vector<std::unique_ptr<Batch>>& all, std::unique_ptr<Batch> batch) {
    // Each batch has its own allocation, so the references given out stay good when the vector
    // grows.
    return *all.emplace_back(std::move(batch));
}

}  // namespace

void GPURendererManager::OnCreated() {
    if (IsSurplus()) return Destroy(Ref<Component>(this));
    _renderCamera = engine::Camera::Main();
    _batches = std::make_shared<AllBatches>();
}

GPURenderBatch& GPURendererManager::CreateBatch(std::shared_ptr<Mesh> mesh, std::shared_ptr<Material> material,
                                                bool receiveShadows, Shadows shadowCasting, int capacity, int layer) {
    return Keep((*_batches)->Static, std::make_unique<GPURenderBatch>(std::move(mesh), std::move(material), capacity,
                                                                      BatchLook{shadowCasting, receiveShadows, layer}));
}

GPURenderBatch_Dynamic& GPURendererManager::CreateDyanmicBatch(std::shared_ptr<Mesh> mesh,
                                                               std::shared_ptr<Material> material, bool receiveShadows,
                                                               Shadows shadowCasting, int capacity, int layer) {
    return Keep((*_batches)->Dynamic,
                std::make_unique<GPURenderBatch_Dynamic>(std::move(mesh), std::move(material), capacity,
                                                         BatchLook{shadowCasting, receiveShadows, layer}));
}

void GPURendererManager::RemoveBatch(const GPURenderBatch& batch) {
    // The batch is found by its address, not by its contents. References and pointers to it are
    // dead afterwards.
    std::erase_if((*_batches)->Static, [&](const auto& b) { return b.get() == &batch; });
}

void GPURendererManager::RemoveDyanmicBatch(const GPURenderBatch_Dynamic& batch) {
    std::erase_if((*_batches)->Dynamic, [&](const auto& b) { return b.get() == &batch; });
}

void GPURendererManager::ClearAllBatches() {
    for (const auto& batch : Batches()) batch->Clear();
    for (const auto& batch : DynamicBatches()) batch->Clear();
}

void GPURendererManager::SET_UPDATE_INTERVAL(float value) {
    if (Instance()) Instance()->THREE_QUARTER_INTERVAL = value;
}

void GPURendererManager::SET_CULL(bool cull) {
    // Kept apart from the instance, so that a listener who comes later can be told the state even
    // without a manager.
    CULL_STATE = cull;
    if (Instance()) Instance()->CULL = cull;
    // The loop runs over a copy, since a listener may add or remove listeners in its OnCull.
    const std::vector<Ref<ICustomCull>> all = CustomCulls;
    for (const Ref<ICustomCull>& one : all)
        if (one && one->OnCull)
            Guarded(dynamic_cast<const Referable&>(*one), "as the city was hidden or shown",
                    [&] { one->OnCull(cull); });
}

void GPURendererManager::AddCustomCull(const Ref<ICustomCull>& cull) {
    if (!cull || std::ranges::find(CustomCulls, cull) != CustomCulls.end()) return;
    CustomCulls.push_back(cull);
    // A newcomer hears the present state at once, or he would know nothing of it until the next
    // SET_CULL.
    if (cull->OnCull) cull->OnCull(CULL_STATE);
}

void GPURendererManager::RemoveCustomCull(const Ref<ICustomCull>& cull) { std::erase(CustomCulls, cull); }

void GPURendererManager::ForceRender() {
    if (Instance()) Instance()->REQUEST_FORCE_RENDER();
}

void GPURendererManager::REQUEST_FORCE_RENDER() {
    if (_lastForcedFrame == Time::Frame()) return;
    // If this frame's late update has already come by, the work is done here and now; otherwise it
    // waits for that update. A second request in a frame that had its forced render is dropped.
    if (_lastUpdateFrame == Time::Frame())
        RunForcedRender();
    else
        _forceRenderPending = true;
}

void GPURendererManager::OnLateFrame() {
    if (!_renderCamera) _renderCamera = engine::Camera::Main();
    if (!_renderCamera) return;
    // Set only after the camera is known to be there: REQUEST_FORCE_RENDER takes this number as
    // leave to run at once, and that run dereferences the camera. Without a camera a pending
    // request simply waits.
    _lastUpdateFrame = Time::Frame();
    if (_lastForcedFrame == Time::Frame()) return;
    if (std::exchange(FORCE_RENDER_NOW, false)) REQUEST_FORCE_RENDER();
    if (_forceRenderPending) return RunForcedRender();

    _tickTimer += Time::Delta();
    // One step at most in a frame, however long it was, since the timer goes back to zero. At 60
    // frames a second and 0.075 s, a step comes in every fifth frame (0.083 s), a whole round in
    // fifteen.
    if (_tickTimer > THREE_QUARTER_INTERVAL) {
        _tickTimer = 0;
        RunStep();
    }
    LookThroughCamera();
    Draw(CULL);
}

void GPURendererManager::RunStep() {
    static constexpr struct {
        Callback* Call;
        const char* Name;
    } Steps[] = {{&PreRenderLoop_Tick1, "chunk levels"},
                 {&PreRenderLoop_Tick2, "prop job"},
                 {&PreRenderLoop_Tick3, "prop levels"}};
    using Clock = std::chrono::steady_clock;
    const Clock::time_point begin = Clock::now();
    Timings::Enter(Steps[_tickPhase].Name);
    (*Steps[_tickPhase].Call)(*_renderCamera, CULL);
    Timings::Enter("late calls");
    TickTimes[size_t(_tickPhase)] = std::chrono::duration<float, std::milli>(Clock::now() - begin).count();
    // Moves on only after the time is stored, as TickTimes goes by the same index.
    _tickPhase = (_tickPhase + 1) % 3;
}

/// All three steps at once, the last one also before them: it takes in what is still under way.
void GPURendererManager::RunForcedRender() {
    _forceRenderPending = false;
    _lastForcedFrame = Time::Frame();
    // Comes before the steps here, while an ordinary frame does it after its step: after a cut,
    // the shared frustum must not be that of the old place.
    LookThroughCamera();
    // The steps are told that the city is shown even while it is hidden.
    for (Callback* tick : {&PreRenderLoop_Tick3, &PreRenderLoop_Tick1, &PreRenderLoop_Tick2, &PreRenderLoop_Tick3})
        (*tick)(*_renderCamera, false);
    // All levels are fresh, so the next ordinary step is the first one, a full interval from now.
    _tickTimer = 0;
    _tickPhase = 0;
    Draw(false);
}

void GPURendererManager::LookThroughCamera() {
    FrustumMath::Extract(CameraFrustom, *_renderCamera);
    FrustumMath::ExtractCheap(CheapCameraFrustom, *_renderCamera);
    CamWorldToLocal = glm::inverse(_renderCamera->Object()->ToWorldMatrix());
}

void GPURendererManager::Draw(bool cull) {
    PreRenderLoop(*_renderCamera, cull);
    // Goes by CULL and not by the parameter: a forced render of a hidden city runs the events with
    // false, yet draws no batch.
    if (!CULL) {
        for (const auto& batch : Batches())
            if (batch->IsValid()) batch->Draw();
        for (const auto& batch : DynamicBatches())
            if (batch->IsValid()) batch->Draw();
    }
    PostRenderLoop(*_renderCamera, cull);
}

}  // namespace game
