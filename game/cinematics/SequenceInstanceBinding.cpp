// Who takes the places of the stand-ins.
#include "engine/animation/Animator.h"
#include "engine/core/Enum.h"
#include "engine/core/Log.h"
#include "game/cinematics/SequenceInstance.h"
#include "game/cinematics/SequenceProp.h"
#include "game/cinematics/face/ShapeKeyTrack.h"
#include "game/cinematics/subtitles/SubtitleTrack.h"
#include "game/hero/VyrnController.h"
#include "game/people/GenericPedestrian.h"
#include "game/population/RuntimeManualSpawner.h"
#include "game/session/GameManager.h"
#include "game/view/CamControl.h"

#include <algorithm>

namespace game {

namespace {

// Makes him on demand: a spawner that already has an object isn't asked again, so binds that share
// one get the same person while SpawnedObject() still returns him. A missing spawner, or one of
// another type, ends in a warning and null.
Ref<GenericPedestrian> ResolvePedestrian(const Ref<RuntimeManualSpawner>& spawner) {
    if (!spawner || spawner->Type != ManualSpawnType::Pedestrian) {
        Log::Warning(spawner ? spawner->Object()->Name : "a sequence", " has nobody who makes a pedestrian");
        return nullptr;
    }
    if (!spawner->SpawnedObject()) spawner->Spawn();
    const Ref<SceneObject> made = spawner->SpawnedObject();
    const Ref<GenericPedestrian> pedestrian = made ? made->FirstInChildren<GenericPedestrian>(true) : nullptr;
    if (!pedestrian) Log::Error(spawner->Object()->Name, " has made no pedestrian for a sequence");
    return pedestrian;
}

/// The part of somebody's head that a track moves: his face or his mouth.
template <class Part>
Ref<Referable> ResolvePart(const SequenceInstance::AutoBind& bind, Ref<Part> VyrnController::*ofHero,
                           Ref<Part> GenericPedestrian::*ofPedestrian) {
    Ref<Part> part;
    if (bind.bindType == AutoBindType::Player) {
        // Unary * binds tighter than .*, so the controller is dereferenced first, and the member
        // pointer then picks its face or mouth.
        part = *GameManager::Instance()->VyrnController.*ofHero;
    } else if (bind.bindType == AutoBindType::Pedestrian) {
        const Ref<GenericPedestrian> pedestrian = ResolvePedestrian(bind.pedestrianSpawner);
        // No second message here, since ResolvePedestrian() has already logged why there is
        // nobody.
        if (!pedestrian) return nullptr;
        // Must come before the part is read, so that a part which is set up in this call is seen.
        pedestrian->InitiateForTimeline();
        part = *pedestrian.*ofPedestrian;
    }
    // A bind of type Camera also ends here, with a warning and null, as neither branch above has a
    // part for it.
    if (!part) Log::Warning("a track of faces or lines finds none: ", EnumName(bind.bindType));
    return part;
}

}  // namespace

// Works through the binds in their order, each one naming its track by index. With three tracks
// the layers 0 to 2 are served, while -1 and 3 are logged and skipped without stopping the rest.
void SequenceInstance::AutoBindNow() {
    if (!_director) return;
    for (const AutoBind& bind : autoBinds) {
        const auto& tracks = _director->Timeline.Tracks;
        if (bind.bindLayer < 0 || bind.bindLayer >= int(tracks.size())) {
            Log::Warning(Object()->Name, " has no track ", bind.bindLayer, " to bind");
            continue;
        }
        Track& track = *tracks[size_t(bind.bindLayer)];
        Ref<Referable> part;
        if (dynamic_cast<ShapeKeyTrack*>(&track))
            part = ResolvePart(bind, &VyrnController::ShapeKeyMediator, &GenericPedestrian::ShapeKeyMediator);
        else if (dynamic_cast<SubtitleTrack*>(&track))
            part = ResolvePart(bind, &VyrnController::MouthSync, &GenericPedestrian::MouthSync);
        else
            TakePlace(track, bind);
        // Without a part the track keeps what it was bound to before.
        if (part) track.Bound = part;
    }
}

void SequenceInstance::TakePlace(Track& track, const AutoBind& bind) {
    const Ref<SceneObject> standIn = track.BoundObject();
    if (const Ref<Referable> guest = Invite(bind, standIn)) {
        track.Bound = guest;
        _guests->insert(track.BoundObject());
        TransferProps(standIn, track.BoundObject());
    }
    if (standIn && !_guests->contains(standIn)) Destroy(standIn);
}

/// Puts him where the stand-in is. Returns what the track is to move.
Ref<Referable> SequenceInstance::Invite(const AutoBind& bind, const Ref<Transform>& standIn) {
    const Ref<Transform> parent = standIn ? standIn->Parent() : Object();
    const Ref<GameManager> game = GameManager::Instance();
    switch (bind.bindType) {
        case AutoBindType::Player:
            game->VyrnController->ChangeAnimatorParent(parent);
            return game->VyrnController->AnimatedBody;
        case AutoBindType::Camera: game->CameraController->ChangeParent(parent); return game->CameraController;
        case AutoBindType::Pedestrian:
            if (const Ref<GenericPedestrian> pedestrian = ResolvePedestrian(bind.pedestrianSpawner)) {
                TakeOverPedestrian(pedestrian, standIn, bind.pedestrianSpawner);
                // Null if he has no figure, and TakePlace() then leaves the track's binding as it
                // is.
                return pedestrian->Animator;
            }
    }
    return nullptr;
}

void SequenceInstance::TakeOverPedestrian(const Ref<GenericPedestrian>& pedestrian, const Ref<Transform>& standIn,
                                          const Ref<RuntimeManualSpawner>& spawner) {
    if (!pedestrian->Animator) return Log::Error(pedestrian->Object()->Name, " has no figure for a sequence");
    const Ref<Transform> body = pedestrian->Animator->Object();
    // His old place is noted once, before he is moved. A second bind for the same person would
    // otherwise note his place on the stage as the one to return to.
    if (std::ranges::find(*_pedestrians, pedestrian, &PedestrianRestore::Pedestrian) == _pedestrians->end())
        _pedestrians->push_back({pedestrian, spawner, body, body->Parent(), body->LocalPose(), body->LocalScale()});
    if (standIn) {
        body->SetParent(standIn->Parent());
        body->SetPose(standIn->Pose());
    }
    pedestrian->SequenceMode(true);
}

// The list is emptied before the loop, so a second call finds nothing to restore.
void SequenceInstance::RestorePedestrians() {
    for (const PedestrianRestore& one : std::exchange(*_pedestrians, {})) {
        if (!one.Pedestrian) continue;
        // The parent comes first, since Place and Scale are local to it.
        if (one.Body) one.Body->SetParent(one.Parent);
        // If the spawner deals with him, his place, scale and mode are left to it.
        if (one.Spawner && one.Spawner->TryHandleSequenceEnd(one.Pedestrian)) continue;
        if (one.Body) {
            one.Body->SetLocalPose(one.Place);
            one.Body->SetLocalScale(one.Scale);
        }
        if (one.Pedestrian->Animator) one.Pedestrian->Animator->Advance(0);
        one.Pedestrian->SequenceMode(false);
    }
}

void SequenceInstance::TransferProps(const Ref<Transform>& from, const Ref<Transform>& to) {
    if (!from || !to || from == to) return;
    for (const Ref<SequenceProp>& prop : from->InChildren<SequenceProp>(true)) {
        prop->Transfer(from, to);
        _props->push_back(prop);
    }
}

// Props that aren't to be destroyed stay where Transfer() hung them, but are forgotten here as
// well.
void SequenceInstance::ReleaseProps() {
    for (const Ref<SequenceProp>& prop : std::exchange(*_props, {}))
        if (prop && prop->DestroyOnSequenceEnd) Destroy(prop->Object());
}

}  // namespace game
