#pragma once
#include "game/city/drawing/GPURendererManager.h"
#include "game/city/levels/NearestSearch.h"
#include "game/foundation/assets/ColorHolder.h"
#include "game/foundation/tables/StaticRendererType.h"

namespace game {

/// How many levels of detail a kind of props has.
enum class StaticLODType : uint8_t { OnlyHigh, HighMedium, HighMediumLow };

/// Draws all props of one kind that are in play, and puts a few colliders where the hero could touch them.
/// Needs a `GPURendererManager` and a `StaticLODManager`.
class StaticGenericRenderer : public Component {
public:
    static constexpr int POINTS_CAPACITY = 1023;                               ///< Room at first.
    static constexpr int LOD_BATCH_CAPACITY = 256, LOD2_BATCH_CAPACITY = 512;  ///< What is beyond isn't seen.
    static constexpr float RADIUS = 40;  ///< Metres by which all of them count as nearer.
    static constexpr float MIN_BIAS = 0.05f;
    static inline float BIAS = 1;   ///< Factor for all distances, an option.
    static inline float REACH = 1;  ///< Another one for where they end, 0..1, an option.

    /// One level of detail.
    struct Form {
        std::shared_ptr<Mesh> mesh;
        std::shared_ptr<Material> material;
        std::shared_ptr<Material> material_sub;  ///< For a second part of the mesh; not in the last of three.
        Shadows shadowCasting = Shadows::On;
        bool shadowReceiving = true;
        float Distance = 0;  ///< Its end, in percent of this kind's greatest distance.
    };

    StaticLODType lODType = StaticLODType::HighMediumLow;
    int layer = 0;
    bool ditherFade = false;                                       ///< Its material fades out towards the end.
    float additionalMaxDistance = 0;                               ///< Metres.
    float biasOffset = 0;                                          ///< Added to `BIAS`.
    NearestScoreMode ColliderFilterType = NearestScoreMode::None;  ///< How many colliders.
    Ref<SceneObject> colliderPrefab;
    bool useColliderLODFallback = false;          ///< Farther ones get colliders too when near ones are few.
    Event<const Ref<Transform>&> OnColliderBind;  ///< A collider has moved to another prop.
    std::array<Form, 3> Forms{Form{.Distance = 2}, Form{.Distance = 7}, Form{.Distance = 15}};
    bool useColorPalette = false;
    std::shared_ptr<ColorHolder> ColorPalette;

    // ---- for chunks ----

    void Add(std::span<const Mat4> points);
    void Add(std::span<const Mat4> points, std::span<const char> cullList);  ///< Without those marked 1.
    void Add_Safe(std::span<const Mat4> points);                             ///< Without those that are there.
    void Remove(std::span<const Mat4> points);
    void Remove(std::span<const Mat4> points, std::span<const char> cullList);
    void Remove(const Mat4& matrix);
    void Clear();

    // ---- for `StaticLODManager` ----

    std::span<const Mat4> Instances() const { return *_instances; }
    Vec3 LodDistSq() const { return _lodDistSq; }
    void ConsumeResults(std::span<const uint8_t> results);  ///< A level for each instance, 0: out of sight.
    void RecalculateLOD_Distance();

    void AddRemoveSubmesh(bool add);  ///< The second part of the meshes: light cones at night.
    float Bias() const { return std::max(BIAS + biasOffset, MIN_BIAS); }
    Ref<SceneObject> ColliderInstance() const;  ///< The first one; none without any.
    int SeenCount(int level) const;

private:
    void OnStarted() override;
    void ApplyPalette(GPURenderBatch& batch) const;
    void PlaceColliders();
    void Bind(const Ref<SceneObject>& collider, const Mat4& target);

    Fresh<std::vector<Mat4>> _instances;
    Vec3 _lodDistSq{0};
    std::array<GPURenderBatch*, 3> _batches{};  // as many as it has levels
    std::vector<Ref<SceneObject>> _colliders;
};

}  // namespace game
