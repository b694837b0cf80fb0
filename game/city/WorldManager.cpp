/*
 * Holds the switches that act on the whole city and the services that falling buildings use. Other
 * code mostly calls the static methods, which reach the one instance if there is one. Each frame
 * UpdateMe turns the active shake areas into one rumble, and each physics step FixedUpdateMe keeps
 * the hero under the ceiling. ResetWorld and MendWalls restore what was destroyed by passing the
 * call on to the systems that own it.
 */
#include "game/city/WorldManager.h"

#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "game/city/drawing/CityRenderers.h"
#include "game/city/grid/TavroChunksGlobal.h"
#include "game/destruction/BillboardDestruction.h"
#include "game/destruction/BridgeDestruction.h"
#include "game/destruction/FerrisDestruction.h"
#include "game/destruction/MiniMapDestroyer.h"
#include "game/destruction/PropDestruction.h"
#include "game/destruction/SingleBuilding.h"
#include "game/destruction/buildings/BuildingHoleManager.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/hero/VyrnController.h"
#include "game/hud/CelebrationBox.h"
#include "game/session/GameManager.h"
#include "game/traffic/RailwayManager.h"
#include "game/view/CameraFeel.h"

#include <limits>

namespace game {

namespace {

constexpr float ShakeSpeed = 3;       // a second, from 0 to 1
constexpr float MessageInterval = 2;  // seconds
constexpr float AtOnce = 30;          // metres above the ceiling from which he is put below it; from higher up
constexpr float PullSpeed = 400;      // it pulls him down so fast, in m/s
constexpr float BlinkTime = 0.4f;     // seconds, also while the game is paused

}  // namespace

void WorldManager::OnCreated() {
    // Kept before anyone can ask for another ceiling, since SetFlyHeightLimit overwrites the two
    // public fields and later falls back on these copies.
    _defaultFlyHeight = FlyHeightLimit;
    _defaultFlyMessage = FlyHeightLimitMessage;
    ApplyWater();
}

void WorldManager::OnStarted() {
    // The loop may be null, so each use of it checks first. Its weight is driven by UpdateMe.
    _shakeLoop = CameraFeel::CameraShakeLoop(DestructionShakeLoop);
    if (*_shakeLoop) (*_shakeLoop)->manualUpdate = true;
    if (const Ref<GameManager> game = GameManager::Instance()) _hero = game->VyrnController;
    if (const Ref<CityRenderers> renderers = CityRenderers::Instance())
        BuildingDestruction.Initialize(renderers->BuildingRenderer);
    StartRoutine(Blink());
}

/// Lamps on masts and cranes.
Routine WorldManager::Blink() {
    static const PropertyId color("BlinkColor");
    // Never ends by itself: the colour changes every 0.4 s, so red returns after 0.8 s. It is a
    // global shader value, so materials that read it blink in step.
    for (bool isRed = true;; isRed = !isRed) {
        Shader::Globals().Set(color, isRed ? UiColors::Red01 : UiColors::Cyan01);
        co_await RealSeconds(BlinkTime);
    }
}

// ---- hiding and water ----

void WorldManager::SetCullCity(bool cull) {
    // The exchange stores the new state and returns the old one; when both are equal, the meshes
    // are left alone.
    if (std::exchange(_cityCull, cull) == cull) return;
    for (const Ref<MeshRenderer>& mesh : CityMeshs)
        if (mesh) mesh->SetEnabled(!cull);
}

void WorldManager::SetWaterQuality(bool high) {
    // Static, so a choice made before there is an instance is kept: OnCreated applies it through
    // ApplyWater.
    _waterQualityHigh = high;
    if (Instance()) Instance()->ApplyWater();
}

void WorldManager::ApplyWater() {
    const std::shared_ptr<Material>& water = _waterQualityHigh ? Water_High : Water_Potato;
    // Without a material for the chosen quality, the mesh keeps the one it has.
    if (WaterMesh && water) WaterMesh->Materials = {water};
}

// ---- the hospital ----

void WorldManager::SetHospitalMarker(bool enable) {
    if (Instance() && Instance()->HospitalMarker) Instance()->HospitalMarker->Object()->SetActive(enable);
}

bool WorldManager::CheckInsideHospital(Vec3 position) {
    return Instance() && Instance()->HospitalMarker && Instance()->HospitalMarker->WorldBounds().Contains(position);
}

Ref<Transform> WorldManager::HospitalPoint() {
    return Instance() && Instance()->HospitalMarker ? Instance()->HospitalMarker->Object() : nullptr;
}

// ---- the ceiling ----

void WorldManager::SetFlyHeightLimit(bool enable, float height, std::shared_ptr<Sentence> message) {
    if (!Instance()) return;
    Instance()->FlyHeightLimitOn = enable;
    // Switching the ceiling off also brings back the usual height and message, so one mission's
    // values don't leak into the next. Switched on with height 0, it lies at the usual height, 500
    // m unless the scene sets another.
    Instance()->FlyHeightLimit = enable && height > 0 ? height : Instance()->_defaultFlyHeight;
    Instance()->FlyHeightLimitMessage = enable && message ? std::move(message) : Instance()->_defaultFlyMessage;
}

void WorldManager::FixedUpdateMe() {
    if (!FlyHeightLimitOn || !_hero || VyrnState::Instance()->cutsceneMode) return;
    const float excess = _hero->Object()->Position().y - FlyHeightLimit;
    if (excess <= 0) return;
    const bool isFarAbove = excess > AtOnce;  // when it comes; he sees where he goes
    // With the ceiling at 500 m, a hero at 520 m is moved down 20 m in one step. At 600 m he is
    // pulled instead, by 8 m if a step lasts 0.02 s, until he is no more than 30 m above it; the
    // next step then puts him right at the ceiling.
    _hero->Move({0, isFarAbove ? -PullSpeed * Time::Step : -excess, 0});
    // Only the message waits for its interval; the move above happens in every step that finds him
    // too high.
    if (Time::Now() < _nextMessageTime) return;
    _nextMessageTime = Time::Now() + double(MessageInterval);
    if (const Ref<CelebrationBox> toasts = CelebrationBox::Instance(); toasts && FlyHeightLimitMessage)
        toasts->CreateBox(FlyHeightLimitMessage, "", "", 1, -1, "Interface", "Blink");
}

// ---- destruction ----

void WorldManager::UpdateMe() {
    float strongest = 0;
    // Runs backwards because erasing shifts the later areas down, and those have been visited
    // already.
    for (size_t i = _shakeAreas->size(); i-- > 0;) {
        strongest = std::max(strongest, (*_shakeAreas)[i].UpdateWeight(Time::Delta()));
        if (!(*_shakeAreas)[i].IsAlive()) _shakeAreas->erase(_shakeAreas->begin() + ptrdiff_t(i));
    }
    // Follows the strongest area, not the sum, so many collapses at once rumble no harder than the
    // worst of them. At 3 a second, going from 0 to 1 takes a third of a second.
    if (*_shakeLoop) (*_shakeLoop)->LerpWeight(strongest, ShakeSpeed * Time::Delta());
}

void WorldManager::ResetWorld() {
    TavroChunksGlobal::ResetAllCull();
    PropDestruction::ClearStaticHealth();
    if (MiniMapDestroyer::Instance()) MiniMapDestroyer::Instance()->ResetMesh();
    BridgeDestruction::ResetAll();
    FerrisDestruction::ResetAll();
    RailwayManager::ResetAll();
    // Raised after the systems above are reset, so listeners find them restored. Up to here no
    // instance is needed.
    OnReset();
    if (!Instance()) return;
    Instance()->_shakeAreas->clear();
    // The largest step there is, where UpdateMe allows only 3 a second: no rumble should linger in
    // the mended city.
    if (*Instance()->_shakeLoop) (*Instance()->_shakeLoop)->LerpWeight(0, std::numeric_limits<float>::max());
}

void WorldManager::MendWalls() {
    if (const Ref<BuildingHoleManager> holes = BuildingHoleManager::Instance()) holes->ClearAllHoles();
    BillboardDestruction::MendAll();
    const Ref<VyrnState> hero = VyrnState::TryGetInstance();
    if (!hero || !hero->vyrn) return;
    // The state is cleared even if no building nearby offers a way out and he stays where he is.
    hero->SetInsideBuilding(false);
    const Vec3 here = hero->vyrn->Object()->Position();
    for (const Int2& cell : TavroChunksGlobal::GetChunksInRing(here, 0, 1, true)) {
        const Ref<SingleChunk> chunk = TavroChunksGlobal::GetChunkAt(cell);
        if (!chunk) continue;
        // WayOut gives a place only for some buildings; the first that does ends the search, so he
        // is moved at most once.
        for (const Ref<SingleBuilding>& building : chunk->BuildingsData)
            if (const std::optional<Vec3> outside = building ? building->WayOut(here) : std::nullopt)
                return hero->vyrn->SetPositionForced(*outside);
    }
}

Ref<AudioSource> WorldManager::DestructionSFX(Vec3 from, float radius) {
    constexpr float FullWithin = 50;  // metres
    const auto play = [&](const char* sound, bool loop) {
        return AudioPlayer::PlayAudio("destruction", sound, 0, from, 1, Random::Range(0.9f, 1.1f), FullWithin, radius,
                                      loop);
    };
    // The opening sound plays out by itself; only the loop is handed back, because it has to be
    // stopped.
    play("collapse-start", false);
    return play("collapse-loop", true);
}

void WorldManager::AddDestuctionShake(const ShakeTransform::ShakeArea& shakeArea) {
    if (Instance()) Instance()->_shakeAreas->push_back(shakeArea);
}

void WorldManager::CreateBuildingDestruction(const Ref<SingleBuilding>& building) {
    BuildingDestruction.CreateBuildingDestruction(building);
}

void WorldManager::DestroyAllInsideRadius(Vec3 from, float radius) {
    // Just the chunks of this ring are searched, so a larger radius doesn't reach buildings beyond
    // them. What counts is the distance to a building's position, not to its walls.
    for (const Int2& cell : TavroChunksGlobal::GetChunksInRing(from, 0, 1, true)) {
        const Ref<SingleChunk> chunk = TavroChunksGlobal::GetChunkAt(cell);
        if (!chunk) continue;
        for (const Ref<SingleBuilding>& building : chunk->BuildingsData)
            if (building && Distance(building->Object()->Position(), from) < radius)
                building->DestroyBuilding(true, false);
    }
}

}  // namespace game
