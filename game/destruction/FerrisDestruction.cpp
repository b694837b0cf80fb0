/*
 * Brings a big wheel down and can make it whole again. DestroyProp shakes the camera, plays the
 * sounds, lets a copy sink unless detailed destruction is on, and hides the wheel itself, whose
 * object stays for a later reset. Cull shows the mesh only while the wheel is neither culled nor
 * destroyed. Enabled wheels register in liveFerrisWheels, through which ResetAll reaches them.
 */
#include "game/destruction/FerrisDestruction.h"

#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "game/city/WorldManager.h"
#include "game/city/drawing/GPURendererManager.h"
#include "game/destruction/PropDestruction.h"
#include "game/foundation/motion/RoutineUtils.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/session/GameManager.h"
#include "game/view/CamControl.h"

#include <algorithm>

namespace game {

static constexpr float HeardUpTo = 250;  // metres

void FerrisDestruction::OnEnabled() {
    OnCull = {this, &FerrisDestruction::Cull};
    GPURendererManager::AddCustomCull(Ref<ICustomCull>(this));
    liveFerrisWheels.push_back(this);
}

void FerrisDestruction::OnDisabled() {
    OnCull = nullptr;
    GPURendererManager::RemoveCustomCull(Ref<ICustomCull>(this));
    std::erase(liveFerrisWheels, Ref<FerrisDestruction>(this));
}

void FerrisDestruction::Cull(bool cull) {
    if (Mesh) Mesh->SetEnabled(!cull && !Destroyed);
}

void FerrisDestruction::DestroyProp() {
    constexpr float Trembles = 6, FeltWithin = 100, FeltUpTo = 200;
    const Vec3 here = Object()->Position();
    if (const Ref<CamControl> camera = GameManager::Instance()->CameraController)
        WorldManager::AddDestuctionShake({camera->Object(), Trembles, here, FeltWithin, FeltUpTo});
    for (const auto& [sound, volume] : {std::pair(0, 0.8f), std::pair(1, 1.f)})
        AudioPlayer::PlayAudio("destruction", "groan", sound, here, volume, Random::Range(0.85f, 1.15f), 0, HeardUpTo);
    StartRoutine(Creak());
    // The copy has to be made before the mesh and collider below are switched off, since it takes
    // over the state of the original.
    if (!WorldManager::DETAILED_DESTRUCTION()) SinkCopy();
    GameManager::ReputationLookup("big wheel destroyed", false);
    Destroyed = true;
    if (Mesh) Mesh->SetEnabled(false);
    if (Collider) Collider->SetEnabled(false);
}

void FerrisDestruction::SinkCopy() {
    constexpr float Deeper = 50, Duration = 9.9f, Trembling = 2;
    const Ref<SceneObject> copy = Instantiate(Ref<SceneObject>(Object()), Object()->Pose());
    // The copy is made without a parent, so its local scale must be the world scale of the wheel.
    copy->SetLocalScale(Object()->WorldScale());
    // Without this component the copy does not count as a wheel that ResetAll would restore. The
    // types below are written with their namespaces because members of the same name hide them.
    if (const Ref<FerrisDestruction> itself = copy->Get<FerrisDestruction>()) Destroy(Ref<Component>(itself));
    if (const auto prop = copy->Get<game::PropDestruction>()) Destroy(Ref<Component>(prop));
    if (const auto solid = copy->Get<engine::Collider>()) Destroy(Ref<Component>(solid));
    // It sinks by its own height and 50 more: a wheel 60 high goes down 110. Without a mesh only
    // the 50 remain.
    const float height = Mesh ? Mesh->WorldBounds().Size().y : 0;
    StartRoutine(RoutineUtils::DestructionAnimation(copy, height + Deeper, Duration, Trembling, 0));
}

Routine FerrisDestruction::Creak() {
    constexpr float FullWithin = 50, Quieter = 0.75f;  // metres; a second
    const Ref<AudioSource> creaks = AudioPlayer::PlayAudio("destruction", "creak-loop", 0, Object()->Position(), 1,
                                                           Random::Range(0.9f, 1.1f), FullWithin, HeardUpTo, true);
    co_await Seconds(5.5);
    while (creaks && creaks->Volume > 0) {
        // From full volume the fade takes about 1.3 seconds, after the 5.5 at full strength. The
        // source is tested on each turn because it may vanish meanwhile.
        creaks->Volume = std::max(creaks->Volume - Quieter * Time::Delta(), 0.f);
        co_await NextFrame();
    }
    if (creaks) Destroy(creaks->Object());
}

void FerrisDestruction::ResetAll() {
    // Goes through a copy of the list, as a reset switches objects on and may thereby change the
    // list itself.
    for (const Ref<FerrisDestruction>& wheel : std::vector(liveFerrisWheels))
        if (wheel) wheel->ResetDestruction();
}

void FerrisDestruction::ResetDestruction() {
    Destroyed = false;
    // Destroyed must be cleared before this, because Cull reads it. A wheel that the city culls at
    // the moment stays hidden.
    Cull(GPURendererManager::CULL_STATE);
    if (Collider) Collider->SetEnabled(true);
    if (!PropDestruction) return;
    PropDestruction->Object()->SetActive(true);
    PropDestruction->ResetHealth();
}

}  // namespace game
