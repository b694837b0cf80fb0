/*
 * Swaps a whole bridge for its separate sections when one is hit, and lets that one fall. Swap is
 * reached through OnPropDestroy, which is set while the component is enabled; it shows the
 * sections, calls BreakOff for the falling object and starts Collapse for shake and sound.
 * _falling and _collapses remember what is under way, so that ResetDestruction can end it early
 * and show the whole bridge again. Which sections are present is a matter of SetActive; Cull
 * merely switches their renderers on and off.
 */
#include "game/destruction/BridgeDestruction.h"

#include "engine/core/Guard.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"
#include "game/city/WaterManager.h"
#include "game/city/WorldManager.h"
#include "game/city/drawing/GPURendererManager.h"
#include "game/destruction/PropDestruction.h"
#include "game/destruction/fracture/FractureCellVATPlayer.h"
#include "game/foundation/motion/RoutineUtils.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/hero/VyrnController.h"
#include "game/session/GameManager.h"
#include "game/view/CamControl.h"
#include "game/view/CameraFeel.h"

#include <algorithm>

namespace game {

static constexpr float FeltWithin = 100, FeltUpTo = 200, Reach = 250;  // metres

// ---- its life ----

void BridgeDestruction::OnEnabled() {
    OnCull = {this, &BridgeDestruction::Cull};
    OnPropDestroy = {this, &BridgeDestruction::Swap};
    GPURendererManager::AddCustomCull(Ref<ICustomCull>(this));
    liveBridges.push_back(this);
}

void BridgeDestruction::OnDisabled() {
    OnCull = nullptr;
    OnPropDestroy = nullptr;
    GPURendererManager::RemoveCustomCull(Ref<ICustomCull>(this));
    std::erase(liveBridges, Ref<BridgeDestruction>(this));
}

void BridgeDestruction::OnStarted() {
    for (const Part& section : Parts)
        if (section.PartSwap) section.PartSwap->SetActive(false);
    if (FullBridge) FullBridge->SetActive(true);
    // The city may have been culled before this started, so the present state is taken over.
    Cull(GPURendererManager::CULL_STATE);
}

void BridgeDestruction::Cull(bool cull) {
    const auto show = [&](const Ref<SceneObject>& object) {
        if (const Ref<MeshRenderer> mesh = object ? object->Get<MeshRenderer>() : nullptr) mesh->SetEnabled(!cull);
    };
    show(FullBridge);
    for (const Part& section : Parts) show(section.PartSwap);
}

// ---- a section falls ----

/// Whoever flew into it hangs on it for a moment.
void BridgeDestruction::SlamHero(const SceneObject& section) {
    constexpr float Behind = 3, Length = 6;
    const Ref<VyrnState> state = VyrnState::TryGetInstance();
    if (!state || !state->vyrn) return;
    const SceneObject& hero = *state->vyrn->Object();
    // The ray starts 3 m behind the hero and is 6 m long, so it ends 3 m ahead of him and can also
    // find a box he has already entered.
    const Vec3 way = hero.Forward(), from = hero.Position() - way * Behind;
    for (const Ref<BoxCollider>& box : section.GetAll<BoxCollider>())
        if (const Hit hit = box->CastRay(from, way, Length)) return state->vyrn->Interaction.DoWallHit(hit, false);
}

void BridgeDestruction::Swap(Ref<PropDestruction> from) {
    // Comes first, while the struck object is still active; further down it is switched off.
    SlamHero(*from->Object());
    if (FullBridge) FullBridge->SetActive(false);
    Part* hit = nullptr;
    for (Part& section : Parts) {
        if (!section.Destroyed && section.PartSwap) section.PartSwap->SetActive(true);
        if (section.PartDestruction == from) hit = &section;
    }
    if (!hit) return Log::Warning("what was hit is no section of the bridge ", Object()->Name);

    Vec3 place = Object()->Position();
    float duration = DefaultCollapseDuration;
    // A section without a template still vanishes, but nothing falls; the effects then use the
    // bridge's own position and the default duration.
    if (hit->Destruction && !hit->Destroyed) {
        place = hit->PartSwap->Get<MeshRenderer>()->WorldBounds().Center;
        // PartSwap must still be showing here, as BreakOff takes its pose and bounds and may copy
        // it as it stands; it is hidden afterwards.
        duration = BreakOff(*hit);
    }
    hit->Destroyed = true;
    if (hit->PartSwap) hit->PartSwap->SetActive(false);
    from->Object()->SetActive(false);
    Cull(GPURendererManager::CULL_STATE);
    StartRoutine(_collapses.emplace_back(), Collapse({place.x, WaterManager::WATER_LEVEL, place.z}, duration));
    GameManager::ReputationLookup("bridge destroyed", false);
}

float BridgeDestruction::BreakOff(Part& section) {
    constexpr float Deeper = 50, Earlier = 0.1f, Trembling = 2;
    const Pose at = section.PartSwap->Pose();
    float duration = DefaultCollapseDuration;
    Ref<SceneObject> falling;
    if (WorldManager::DETAILED_DESTRUCTION()) {
        falling = Instantiate(section.Destruction, at);
        if (const auto pieces = falling->Get<FractureCellVATPlayer>()) duration = pieces->asset->duration;
    } else {
        const float height = section.PartSwap->Get<MeshRenderer>()->WorldBounds().Size().y;
        falling = Instantiate(section.PartSwap, at);
        if (const Ref<Collider> solid = falling->Get<Collider>()) Destroy(Ref<Component>(solid));
        // The animation is given a little less time than the object lives, 19.9 s against 20 by
        // default, so that it is over before Destroy takes the object away.
        StartRoutine(RoutineUtils::DestructionAnimation(falling, height + Deeper, duration - Earlier, Trembling, 0));
    }
    Destroy(falling, duration);
    _falling.push_back(falling);
    return duration;
}

Routine BridgeDestruction::Collapse(Vec3 place, float duration) {
    constexpr float FadesFor = 2;
    CameraFeel::CameraShake(CollapseShake.Asset(), place, Reach);
    if (const Ref<CamControl> camera = GameManager::Instance()->CameraController)
        WorldManager::AddDestuctionShake({camera->Object(), duration, place, FeltWithin, FeltUpTo});
    AudioPlayer::PlayAudio("destruction", "groan", 1, place, 1, Random::Range(0.85f, 1.15f), 0, Reach);
    const Ref<AudioSource> rumble =
        WorldManager::Instance() ? WorldManager::Instance()->DestructionSFX(place, Reach) : nullptr;
    // Bound to the scope, so the sound object is destroyed when the coroutine frame goes, not just
    // after a full fade.
    const Finally quiet([=] {
        if (rumble) Destroy(rumble->Object());
    });
    co_await Seconds(double(duration));
    if (rumble) co_await AudioPlayer::FadeOutRoutine(rumble, FadesFor, false);
}

// ---- whole again ----

void BridgeDestruction::ResetAll() {
    // Goes through a copy, so that a bridge switched on or off during a reset cannot upset the
    // loop.
    for (const Ref<BridgeDestruction>& bridge : std::vector(liveBridges))
        if (bridge) bridge->ResetDestruction();
}

void BridgeDestruction::ResetDestruction() {
    for (const RoutineHandle& collapse : std::exchange(_collapses, {})) collapse.Stop();
    for (const Ref<SceneObject>& section : std::exchange(_falling, {}))
        if (section) Destroy(section);
    for (Part& section : Parts) {
        section.Destroyed = false;
        if (section.PartSwap) section.PartSwap->SetActive(false);
        if (!section.PartDestruction) continue;
        // Swap switched this object off; it has to be active again, healthy and solid before it
        // can be hit anew.
        section.PartDestruction->Object()->SetActive(true);
        section.PartDestruction->ResetHealth();
        for (const Ref<Collider>& solid : section.PartDestruction->Object()->GetAll<Collider>())
            solid->SetEnabled(true);
    }
    if (FullBridge) FullBridge->SetActive(true);
    Cull(GPURendererManager::CULL_STATE);
}

}  // namespace game
