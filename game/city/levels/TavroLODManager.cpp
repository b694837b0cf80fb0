/*
 * Sorts registered components into levels of detail 0 to 3 by their distance from the camera.
 * UpdateMe alternates: on one turn it copies positions into _items and starts a parallel job, on
 * the next Apply waits for that job and tells the components whose level changed. _components and
 * _items run in parallel by index, and ManagerIndex in the component points back at its slot. The
 * job holds a span into _items, so whatever changes that list calls DropJob first.
 */
#include "game/city/levels/TavroLODManager.h"

#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "game/city/drawing/GPURendererManager.h"
#include "game/settings/GO_GraphicsSettings.h"

namespace game {

struct TavroLODManager::CalculateLODJob {
    Vec3 CameraPosition, CameraForward;
    std::span<Item> Items;

    void operator()(int i) const {
        Item& item = Items[size_t(i)];
        const Vec3 way = item.Position - CameraPosition;
        const float ahead = glm::dot(way, CameraForward);
        // The centre must lie more than one radius behind the camera plane: with radius 5, 6 m
        // behind gives 36 > 25 and level 3, while 4 m behind is still judged by distance.
        if (ahead < 0 && ahead * ahead > item.RadiusSq) {  // behind the camera
            item.Level = 3;
            return;
        }
        const float distance = SquaredLength(way) - item.RadiusSq;
        item.Level = distance < item.DistancesSq.x   ? 0
                     : distance < item.DistancesSq.y ? 1
                     : distance < item.DistancesSq.z ? 2
                                                     : 3;
    }
};

void TavroLODManager::OnCreated() {
    if (IsSurplus()) return Destroy(Object());
    if (!mainCamera) mainCamera = Camera::Main();
    updateInterval = GO_GraphicsSettings::Get_LODUpdateInterval();
    RecalculateLOD();
}

void TavroLODManager::OnStarted() {
    if (Instance() != Ref<TavroLODManager>(this)) return;
    GPURendererManager::OnLODBiasChanged.Add(this, &TavroLODManager::RecalculateLOD);
    GPURendererManager::OnLODBiasChanged.Add(this, &TavroLODManager::SetBias);
}

void TavroLODManager::OnDestroyed() {
    GPURendererManager::OnLODBiasChanged.Remove(this, &TavroLODManager::RecalculateLOD);
    GPURendererManager::OnLODBiasChanged.Remove(this, &TavroLODManager::SetBias);
    DropJob();
}

/// The lists are about to change; what it found out comes again at the next turn.
void TavroLODManager::DropJob() {
    if (!std::exchange(*_jobRunning, false)) return;
    _job->Complete();
}

void TavroLODManager::Register(const Ref<LODComponent>& component) {
    if (!component->lodProfile) return Log::Error("no LODProfile on ", component->Description());
    DropJob();
    component->ManagerIndex = Count();
    const float radius = component->lodProfile->Radius;
    _components->push_back(component);
    _items->push_back({component->Object()->Position(), radius * radius, LODDistancesSq(*component), -1});
}

void TavroLODManager::Unregister(const Ref<LODComponent>& component) {
    const int index = *component->ManagerIndex;
    // Catches a stale index: the slot must still hold this very component, or another one would be
    // thrown out in its place.
    if (index < 0 || index >= Count() || (*_components)[size_t(index)] != component) return;
    DropJob();
    component->ManagerIndex = -1;
    if (index + 1 < Count()) {  // the last one takes its place
        (*_components)[size_t(index)] = _components->back();
        (*_items)[size_t(index)] = _items->back();
        _components->back()->ManagerIndex = index;
    }
    _components->pop_back();
    _items->pop_back();
}

void TavroLODManager::RecalculateLOD(float) {
    DropJob();
    OnLODRecalculate();
    for (int i = 0; i < Count(); ++i) {
        const LODComponent& component = *(*_components)[size_t(i)];
        if (!component.lodProfile) {
            Log::Error("the LODProfile is gone from ", component.Description());
            continue;
        }
        Item& item = (*_items)[size_t(i)];
        item.DistancesSq = LODDistancesSq(component);
        // -1 means no result yet, so Apply passes over it until the next job has filled it in.
        item.Level = -1;
    }
}

void TavroLODManager::SetBias(float bias) {
    LODComponent::BIAS = bias;
    RecalculateLOD();
}

Vec3 TavroLODManager::LODDistancesSq(const LODComponent& component) {
    // With shares of 0.2, 0.3 and 0.5 and a reach of 100 m the levels end at 20, 50 and 100 m. The
    // squares 400, 2500 and 10000 let the job compare without taking a root.
    const Vec4 shares = component.lodProfile->lodDistances * component.BiasedMaxDistance();
    const Vec3 ends(shares.x, shares.x + shares.y, shares.x + shares.y + shares.z);
    return ends * ends;
}

void TavroLODManager::UpdateMe() {
    if (!mainCamera) mainCamera = Camera::Main();
    if (_components->empty() || !mainCamera) return;
    if (*_jobRunning) return Apply();
    _timer += Time::Delta();
    if (_timer < updateInterval) return;
    _timer = 0;
    // Positions are read here, before the job starts, so that the job itself touches nothing but
    // _items.
    for (int i = 0; i < Count(); ++i) (*_items)[size_t(i)].Position = (*_components)[size_t(i)]->Object()->Position();
    const SceneObject& eye = *mainCamera->Object();
    _job = ParallelFor(Count(), 64, CalculateLODJob{eye.Position(), eye.Forward(), *_items});
    _jobRunning = true;
}

void TavroLODManager::Apply() {
    DropJob();
    // Who is told may switch components on and off; the lists change then.
    for (int i = 0; i < Count(); ++i) {
        // Held by value, as SetLOD may lead to Unregister, which moves another component into this
        // slot.
        const Ref<LODComponent> component = (*_components)[size_t(i)];
        const int level = (*_items)[size_t(i)].Level;
        if (level >= 0 && level != *component->CurrentLOD) component->SetLOD(level);
    }
}

}  // namespace game
