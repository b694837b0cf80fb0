#pragma once
#include "engine/core/Event.h"
#include "engine/core/Fresh.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/OnlyOne.h"
#include "game/destruction/BuildingDestructionSystem.h"
#include "game/language/Sentence.h"
#include "game/view/shake/ShakeTransform.h"

namespace engine {
class AudioSource;
}

namespace game {

class VyrnController;

/// Switches and services of the whole city: hiding it, its water, the ceiling that holds the hero down, the rumble of
/// falling buildings, and the day when everything is whole again. What is static does nothing while there is none.
class WorldManager : public DispatchedBehaviour, public OnlyOne<WorldManager> {
public:
    static constexpr float GROUND_SMOKE_HEIGHT = 10;             ///< Metres.
    static constexpr float BUILDING_DESTROY_TIME_PER_BLOCK = 1;  ///< Seconds.

    bool DetailedDestruction = true;  ///< Things break into the pieces made for them.
    BuildingDestructionSystem BuildingDestruction;
    std::shared_ptr<ShakeTransformLoopData> DestructionShakeLoop;
    Ref<MeshRenderer> HospitalMarker;          ///< Its box is where rescued people are brought.
    std::vector<Ref<MeshRenderer>> CityMeshs;  ///< What is hidden with the city and drawn by nobody else.
    float FlyHeightLimit = 500;                ///< Metres; these two as long as nobody asks for others.
    std::shared_ptr<Sentence> FlyHeightLimitMessage;
    bool FlyHeightLimitOn = false;
    Ref<MeshRenderer> WaterMesh;
    std::shared_ptr<Material> Water_High, Water_Potato;

    static bool DETAILED_DESTRUCTION() { return Instance() && Instance()->DetailedDestruction; }

    bool CullCity() const { return _cityCull; }
    void SetCullCity(bool cull);
    static void SetWaterQuality(bool high);

    // ---- the hospital ----

    static void SetHospitalMarker(bool enable);
    static bool CheckInsideHospital(Vec3 position);
    static Ref<Transform> HospitalPoint();  ///< On the roof on which one lands.

    // ---- the ceiling ----

    /// 0 metres and no message: the usual ones.
    static void SetFlyHeightLimit(bool enable, float height = 0, std::shared_ptr<Sentence> message = {});
    static bool FlyHeightLimitActive() { return Instance() && Instance()->FlyHeightLimitOn; }

    // ---- destruction ----

    /// Everything that was destroyed is back.
    static void ResetWorld();
    static inline Event<> OnReset;
    /// Holes close, too: in houses and screens. Who stands in a house is put before it.
    static void MendWalls();
    /// Rumbles until the caller stops what it returns. Silent from `radius` metres on.
    Ref<AudioSource> DestructionSFX(Vec3 from, float radius);
    static void AddDestuctionShake(const ShakeTransform::ShakeArea& shakeArea);
    void CreateBuildingDestruction(const Ref<SingleBuilding>& building);
    void DestroyAllInsideRadius(Vec3 from, float radius);

    void UpdateMe() override;
    void FixedUpdateMe() override;

private:
    void OnCreated() override;
    void OnStarted() override;
    void ApplyWater();
    Routine Blink();

    static inline bool _waterQualityHigh = true;
    bool _cityCull = false;
    float _defaultFlyHeight = 0;
    std::shared_ptr<Sentence> _defaultFlyMessage;
    double _nextMessageTime = 0;
    Ref<VyrnController> _hero;
    Fresh<std::vector<ShakeTransform::ShakeArea>> _shakeAreas;
    Fresh<std::shared_ptr<ShakeTransform::ShakeLoop>> _shakeLoop;
};

}  // namespace game
