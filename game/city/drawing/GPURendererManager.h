#pragma once
#include "engine/core/Event.h"
#include "engine/core/Fresh.h"
#include "engine/render/Camera.h"
#include "engine/scene/OnlyOne.h"
#include "game/city/drawing/GPURenderBatch.h"
#include "game/city/levels/FrustumMath.h"

namespace game {

class ICustomCull;

/// The spine of the city's drawing. Draws all batches in every frame, and chooses levels of detail in three steps that
/// never fall into the same frame: those of the chunks, those of the props, and what follows from these.
class GPURendererManager : public Component, public OnlyOne<GPURendererManager> {
public:
    static constexpr int MAX_INSTANCES = GPURenderBatchBase::MAX_INSTANCES;
    static constexpr float DITHER_FADE_MARGIN = 50;  ///< Metres.

    float THREE_QUARTER_INTERVAL = 0.075f;  ///< Seconds between two steps.
    bool CULL = false;                      ///< The city is hidden.
    bool FORCE_RENDER_NOW = false;          ///< To try it out; goes back by itself.
    bool ForceNotCullNearRadius = false;    ///< Chunks within 300 m stay, also out of sight.

    using Callback = Event<const engine::Camera&, bool>;   ///< Also told whether the city is hidden.
    static inline Callback PreRenderLoop_Tick1;            ///< Chunks get their levels.
    static inline Callback PreRenderLoop_Tick2;            ///< Work on the levels of props begins,
    static inline Callback PreRenderLoop_Tick3;            ///< and is put to use.
    static inline Callback PreRenderLoop, PostRenderLoop;  ///< In each frame, around the drawing.
    static inline Event<float> OnLODBiasChanged;           ///< The option for distances has changed.

    // The camera as it was when the last frame was drawn.
    static inline FrustumCameraData CameraFrustom;
    static inline CheapFrustumCameraData CheapCameraFrustom;
    static inline Mat4 CamWorldToLocal{1};

    GPURenderBatch& CreateBatch(std::shared_ptr<Mesh> mesh, std::shared_ptr<Material> material, bool receiveShadows,
                                Shadows shadowCasting, int capacity, int layer);
    GPURenderBatch_Dynamic& CreateDyanmicBatch(std::shared_ptr<Mesh> mesh, std::shared_ptr<Material> material,
                                               bool receiveShadows, Shadows shadowCasting, int capacity, int layer);
    void RemoveBatch(const GPURenderBatch& batch);  ///< It ends.
    void RemoveDyanmicBatch(const GPURenderBatch_Dynamic& batch);
    void ClearAllBatches();  ///< They stay, empty.

    static void SET_UPDATE_INTERVAL(float value);
    static void SET_CULL(bool cull);  ///< Hides the whole city, or shows it.
    static inline bool CULL_STATE = false;
    static void AddCustomCull(const Ref<ICustomCull>& cull);
    static void RemoveCustomCull(const Ref<ICustomCull>& cull);
    static bool FORCE_NOT_CULL_NEAR_RADIUS() { return Instance() && Instance()->ForceNotCullNearRadius; }

    /// Everything gets its level at once: after a cut to another place.
    static void ForceRender();
    void REQUEST_FORCE_RENDER();

    std::array<float, 3> TickTimes{};  ///< What each of the steps took last, in milliseconds.
    std::span<const std::unique_ptr<GPURenderBatch>> Batches() const { return _batches->Static; }
    std::span<const std::unique_ptr<GPURenderBatch_Dynamic>> DynamicBatches() const { return _batches->Dynamic; }

private:
    struct AllBatches {
        std::vector<std::unique_ptr<GPURenderBatch>> Static;
        std::vector<std::unique_ptr<GPURenderBatch_Dynamic>> Dynamic;
    };

    void OnCreated() override;
    void OnLateFrame() override;

    void RunStep();
    void RunForcedRender();
    void LookThroughCamera();
    void Draw(bool cull);

    Fresh<std::shared_ptr<AllBatches>> _batches;
    Ref<engine::Camera> _renderCamera;
    float _tickTimer = 0;
    int _tickPhase = 0;
    bool _forceRenderPending = false;
    int64_t _lastUpdateFrame = -1, _lastForcedFrame = -1;
};

}  // namespace game
