/*
 * Lets a destroyed building fall and buries what stands around it. BeginCollapse waits for a
 * suitable moment, takes the real building out of sight and puts an imposter in its place, then
 * leaves rubble and starts two routines side by side: SinkImposter moves the imposter down,
 * BuryStreet strikes the hero and the props at its foot. The imposter is either a set of prepared
 * pieces or a plain copy of mesh and box. Both routines keep asking StandsAgain, since the
 * building may be restored at any time, and then stop short.
 */
#include "game/destruction/BuildingDestructionSystem.h"

#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/render/Light.h"
#include "engine/render/MeshRenderer.h"
#include "game/city/WorldManager.h"
#include "game/city/drawing/BuildingRenderer.h"
#include "game/city/drawing/CityRenderers.h"
#include "game/city/grid/ChunkCollector.h"
#include "game/city/grid/TavroChunksGlobal.h"
#include "game/destruction/SingleBuilding.h"
#include "game/destruction/buildings/BuildingHoleManager.h"
#include "game/destruction/fracture/FractureCellVATPlayer.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/foundation/tables/ShaderIds.h"
#include "game/hero/VyrnController.h"
#include "game/population/CityAliveManager.h"
#include "game/session/GameManager.h"
#include "game/view/CamControl.h"

#include <algorithm>

namespace game {

void BuildingDestructionSystem::Initialize(const Ref<BuildingRenderer>& renderer) {
    _renderer = renderer;
    imposterBlock.Set(ShaderIds::_NightAlpha, 0.f);
}

void BuildingDestructionSystem::CreateBuildingDestruction(const Ref<SingleBuilding>& building) {
    // The building must not be marked destroyed yet, but must be by the time BeginCollapse
    // resumes, which otherwise takes it as standing again and gives up.
    if (!building->isDestroyed()) StartRoutine(BeginCollapse(building));
}

/// The world may be made whole while it still falls.
static bool StandsAgain(const Ref<SingleBuilding>& building) { return building && !building->isDestroyed(); }

Routine BuildingDestructionSystem::BeginCollapse(Ref<SingleBuilding> building) {
    co_await EndOfFrame();
    co_await Until([] {
        const Ref<VyrnState> hero = VyrnState::TryGetInstance();
        return !hero || !hero->isInsideBuilding();
    });
    // Null is tested by itself, because StandsAgain says false for a building that is gone.
    if (!building || StandsAgain(building)) co_return;
    if (!TavroChunksGlobal::CullBuilding(building->Object())) building->Object()->SetActive(false);
    const Ref<SceneObject> imposter = CreateImposter(building);
    // Has to follow CreateImposter, which still reads the holes for the look of the pieces.
    if (const Ref<BuildingHoleManager> holes = BuildingHoleManager::Instance()) holes->RemoveHole(building);
    ScatterDebris(*building);
    Light::RenewShadows();
    StartRoutine(SinkImposter(building, imposter));
    constexpr float Around = 14;  // metres beyond its corners
    // Half sizes of 12 and 16 m give a corner 20 m away and so a radius of 34 m.
    const float corner = glm::length(X0Z(building->localBounds.Extents));
    StartRoutine(BuryStreet(building, corner + Around));
}

// ---- what falls ----

Ref<SceneObject> BuildingDestructionSystem::CreateImposter(const Ref<SingleBuilding>& building) const {
    const int design = _renderer ? _renderer->GetBuildingIndex(*building->Object()) : -1;
    const Ref<SceneObject> pieces = design < 0 ? nullptr : _renderer->buildingInstances[size_t(design)].DESTRUCTION;
    // No renderer, an unknown design or a design without pieces all end in the plain copy, as does
    // the setting against detailed destruction.
    if (!WorldManager::DETAILED_DESTRUCTION() || !pieces) return CopyPlainly(*building);
    const Ref<SceneObject> imposter = Instantiate(pieces, building->Object()->Pose());
    PropertyBlock look = imposterBlock;
    if (const Ref<BuildingHoleManager> holes = BuildingHoleManager::Instance())
        if (const PropertyBlock* const pierced = holes->BlockOf(building))
            look = *pierced;  // the pieces keep its holes
    // Set again, since the block with the holes may have replaced the whole of imposterBlock.
    look.Set(ShaderIds::_NightAlpha, 0.f);
    for (const Ref<MeshRenderer>& part : imposter->InChildren<MeshRenderer>(true)) part->SetBlock(look);
    imposter->SetActive(true);
    return imposter;
}

Ref<SceneObject> BuildingDestructionSystem::CopyPlainly(const SingleBuilding& building) const {
    const Ref<SceneObject> imposter = NewObject(building.Object()->Name + " falling");
    imposter->SetPose(building.Object()->Pose());
    if (const Ref<MeshRenderer> original = building.Object()->Get<MeshRenderer>()) {
        const Ref<MeshRenderer> copy = imposter->Add<MeshRenderer>();
        copy->Mesh = original->Mesh;
        copy->Materials = original->Materials;
        copy->SetBlock(imposterBlock);
    }
    if (const Ref<BoxCollider> original = building.boxCollider) {
        const Ref<BoxCollider> copy = imposter->Add<BoxCollider>();
        copy->SetCenter(original->Center());
        copy->SetSize(original->Size());
        copy->SetTrigger(original->IsTrigger());
    }
    return imposter;
}

Routine BuildingDestructionSystem::SinkImposter(Ref<SingleBuilding> building, Ref<SceneObject> imposterBuilding) {
    constexpr float FeltWithin = 100, FeltUpTo = 200, HeardPerCell = 40;  // metres
    constexpr float SinksFor = 2, FadesFor = 2, Rests = 2;                // seconds
    constexpr float PiecesSink = 24, Cell = 8, Below = 4, Wobble = 2;     // metres, and degrees
    const Ref<FractureCellVATPlayer> pieces = imposterBuilding->FirstInChildren<FractureCellVATPlayer>();
    const int height = building->heightCount;
    // Pieces lasting 20 s give 19 here; the wait below ends at 18 and the sinking takes 2 more,
    // which makes 20 again. A plain copy sinks all the time, longer the higher it is.
    float duration =
        pieces ? pieces->asset->duration - 1 : float(height) * WorldManager::BUILDING_DESTROY_TIME_PER_BLOCK;
    const Vec3 start = imposterBuilding->Position();
    // A plain copy of 5 storeys goes 5 * 8 + 4 = 44 m down.
    const Vec3 end = start - Up * (pieces ? PiecesSink : float(height) * Cell + Below);

    const float size = float(std::max({height, building->widthCount, building->depthCount}));
    const Ref<AudioSource> rumble = WorldManager::Instance()->DestructionSFX(start, HeardPerCell * size);
    if (const Ref<CamControl> camera = GameManager::Instance()->CameraController)
        WorldManager::AddDestuctionShake({camera->Object(), duration, start, FeltWithin, FeltUpTo});
    constexpr float DustLasts = 18;  // seconds; pieces raise their own
    if (!pieces) SelectorSpawner::SpawnSelector({"effects", "collapse", 0}, {start, NoRotation}, DustLasts);
    if (pieces) {
        const double sinksAt = Time::Now() + double(duration - 1);
        co_await Until([=] { return Time::Now() >= sinksAt || StandsAgain(building); });
        duration = SinksFor;
    }
    // A duration of zero skips the loop, so elapsed / duration never divides by zero.
    for (float elapsed = 0; elapsed < duration && !StandsAgain(building);) {
        elapsed += Time::Delta();
        imposterBuilding->SetPosition(Lerp(start, end, elapsed / duration));
        if (!pieces) {
            // Picks a new tilt of up to 2 degrees each frame and turns part of the way towards it,
            // a tenth at 0.02 s a frame, so that it trembles and does not jump.
            const Quat tilted = FromEuler(Random::Range(-Wobble, Wobble), imposterBuilding->EulerAngles().y,
                                          Random::Range(-Wobble, Wobble));
            imposterBuilding->SetRotation(Slerp(imposterBuilding->Rotation(), tilted, Time::Delta() * 5));
        }
        co_await NextFrame();
    }
    // A restored building loses its falling copy at once; otherwise the copy stays through the
    // fade and the rest. The test at the end allows for its being gone already.
    if (StandsAgain(building)) Destroy(imposterBuilding);
    Light::RenewShadows();
    if (rumble) co_await AudioPlayer::FadeOutRoutine(rumble, FadesFor, false);
    if (rumble) Destroy(rumble->Object());
    co_await Seconds(Rests);
    if (imposterBuilding) Destroy(imposterBuilding);
}

/// It comes down on him if he still stands at its foot.
void BuildingDestructionSystem::StrikeHero(const SingleBuilding& building) {
    constexpr float Aside = 6, Above = 10, Throws = 25;  // metres, m/s
    const Ref<VyrnState> state = VyrnState::TryGetInstance();
    if (!state || !state->vyrn) return;
    const Vec3 here = state->vyrn->Object()->Position(), foot = building.Object()->Position();
    // Measured along the building's own axes, so the zone turns with the house. With a half width
    // of 12 m he is struck up to 18 m from the middle; height is compared in the world, up to 10 m
    // above the foot.
    const Vec3 off = glm::abs(building.Object()->ToLocal(here) - building.localBounds.Center);
    const Vec3 reach = building.localBounds.Extents + Aside;
    if (here.y > foot.y + Above || off.x > reach.x || off.z > reach.z) return;
    state->vyrn->BigHitReaction(foot, X0Z_Normalize(here - foot) * Throws, true, false, "house falls");
}

/// What stands around its foot goes with it, from near to far. People run while it still leans.
Routine BuildingDestructionSystem::BuryStreet(Ref<SingleBuilding> building, float radius) {
    constexpr float LandsAfter = 2.6f, Spreads = 14;  // seconds, m/s
    const Vec3 foot = building->Object()->Position();
    Terror::WarnOfRuin(foot);
    co_await Seconds(LandsAfter);
    if (StandsAgain(building)) co_return;
    StrikeHero(*building);
    GameManager::ExplodeRadius(foot, radius, true, true, false, building->IsFelledByVyrn());
    OnStreetBuried(foot, radius);
    const std::vector<ChunkCollector::StandingProp> props = ChunkCollector::GatherStreetProps(foot, radius);
    size_t next = 0;
    // Starts at half the radius and grows by 14 m/s: for 34 m it goes from 17 to 34 in about 1.2
    // s. Just props[next] is looked at, so the list has to run from near to far, and with one prop
    // a frame a crowded street may lag behind the wave.
    for (float wave = radius / 2; next < props.size() && !StandsAgain(building); wave += Spreads * Time::Delta()) {
        const auto& [kind, at] = props[next];
        if (Distance(at.Position, foot) < wave) {  // one a frame
            CityRenderers::Instance()->DestroyPropFromDistance(at.Position, at.Rotation, kind, true, false);
            ++next;
        }
        co_await NextFrame();
    }
}

// ---- what stays ----

/// Heaps of rubble all over its footprint: large ones side by side, or smaller ones in a row where it was narrow.
void BuildingDestructionSystem::ScatterDebris(const SingleBuilding& building) {
    constexpr float Margin = 8, Apart = 20, Smaller = 0.6f;  // metres
    const Vec3 size = building.localBounds.Size();
    const float width = std::max(0.f, size.x - Margin), depth = std::max(0.f, size.z - Margin);
    // A footprint of 48 by 28 m leaves 40 by 20, hence 2 columns and 1 row, which become 3 smaller
    // heaps. 48 by 48 m gives 2 by 2 large ones. A tiny footprint still gets one column and then
    // two rows.
    int columns = std::max(1, RoundToInt(width / Apart)), rows = std::max(1, RoundToInt(depth / Apart));
    float scale = 1;
    if (columns == 1) {
        ++rows;
        scale = Smaller;
    } else if (rows == 1) {
        ++columns;
        scale = Smaller;
    }
    const SceneObject& place = *building.Object();
    std::vector<Mat4> heaps;
    for (int i = 0; i < columns; ++i)
        for (int k = 0; k < rows; ++k) {
            const float sink = Random::Range(0.f, 1.f), yaw = Random::Range(0.f, 360.f),
                        roll = Random::Range(-5.f, 5.f);
            const float wide = Random::Range(0.95f, 1.15f) * scale, high = Random::Range(0.6f, 1.f) * scale;
            // Heaps lie in the middle of equal strips: 2 columns over 40 m are 10 m to either side
            // of the building's position.
            const Vec3 at = place.Position() + place.Right() * (width * ((float(i) + 0.5f) / float(columns) - 0.5f)) +
                            place.Forward() * (depth * ((float(k) + 0.5f) / float(rows) - 0.5f)) - Up * sink;
            // The pitch of -90 degrees stands the local z axis upright, which is why the height
            // goes into the third scale.
            heaps.push_back(ToMatrix({at, FromEuler(-90, yaw, roll)}, {wide, wide, high}));
        }
    if (const Ref<SingleChunk> chunk = building.FetchRelativeChunk()) chunk->AddDebries(heaps);
}

}  // namespace game
