/*
 * Holds the matrices of all props of one kind and sorts them into one batch per level of detail.
 * Chunks add and remove matrices; StaticLODManager reads them and returns a level for each by
 * index, and ConsumeResults refills the batches from that. The few colliders then move to the
 * places in these batches that are nearest to the hero. The batches belong to GPURendererManager;
 * here are bare pointers, null for levels that this kind lacks and before OnStarted.
 */
#include "game/city/drawing/StaticGenericRenderer.h"

#include "game/city/drawing/StaticLODManager.h"
#include "game/city/grid/TavroChunksGlobal.h"
#include "game/foundation/tables/ShaderIds.h"

#include <algorithm>

namespace game {

namespace {

constexpr int Colliders[] = {0, 1, 3, 5};  // by NearestScoreMode
// Must not be less than the greatest number in Colliders, since the arrays for places and marks
// have this size.
constexpr int MaxColliders = 5;

/// The nearest places found so far, in order.
struct Nearest {
    int Wanted;
    Vec3 To;
    int Count = 0;
    std::array<float, MaxColliders> Distances{};
    std::array<const Mat4*, MaxColliders> Places{};

    // Inserts in order and drops the farthest when full. With three wanted and 4, 9, 16 held, 5
    // gives 4, 5, 9, while 20 is ignored. Wanted must be at least 1, or the check for a full list
    // would read before the array.
    void Add(const Mat4& place) {
        const float distance = SquaredDistance(Vec3(place[3]), To);
        if (Count == Wanted && distance >= Distances[size_t(Count - 1)]) return;
        if (Count < Wanted) ++Count;
        size_t at = size_t(Count - 1);
        for (; at > 0 && distance < Distances[at - 1]; --at) {
            Distances[at] = Distances[at - 1];
            Places[at] = Places[at - 1];
        }
        Distances[at] = distance;
        Places[at] = &place;
    }
};

}  // namespace

void StaticGenericRenderer::OnStarted() {
    GPURendererManager& manager = *GPURendererManager::Instance();
    // The value of lODType is the index of the last level: HighMedium is 1 and makes batches 0 and
    // 1.
    for (size_t level = 0; level <= size_t(lODType); ++level) {
        const Form& form = Forms[level];
        _batches[level] = &manager.CreateBatch(form.mesh, form.material, form.shadowReceiving, form.shadowCasting,
                                               level < 2 ? LOD_BATCH_CAPACITY : LOD2_BATCH_CAPACITY, layer);
        if (level < 2 && form.material_sub) _batches[level]->AddSubmesh(1, form.material_sub);
        ApplyPalette(*_batches[level]);
    }
    for (int i = 0; i < Colliders[size_t(ColliderFilterType)]; ++i) {
        const Ref<SceneObject> collider = Instantiate(colliderPrefab, Object());
        collider->Name = colliderPrefab->Name + " " + std::to_string(i);
        collider->SetActive(false);
        _colliders.push_back(collider);
    }
    // A collider that stands in the scene itself is only the model for the copies, so it is
    // switched off.
    if (colliderPrefab && !colliderPrefab->IsTemplate()) colliderPrefab->SetActive(false);
    // Has to follow the making of the batches, whose property blocks take the fade distances, and
    // to precede the registration, so that the manager finds distances other than zero.
    RecalculateLOD_Distance();
    StaticLODManager::Instance()->RegisterRenderer(this);
}

void StaticGenericRenderer::ApplyPalette(GPURenderBatch& batch) const {
    static const PropertyId palette("ColorPalette"), size("ColorPaletteSize");
    if (!useColorPalette || !ColorPalette || ColorPalette->generatedTextures.empty() ||
        ColorPalette->palettes.empty() || ColorPalette->palettes.front().Colors.empty())
        return;
    batch.propertyBlock->Set(palette, std::shared_ptr<const Texture>(ColorPalette->generatedTextures.front()));
    batch.propertyBlock->Set(size, int(ColorPalette->palettes.front().Colors.size()));
}

void StaticGenericRenderer::RecalculateLOD_Distance() {
    const float total = (TavroChunksGlobal::MAX_DISTANCE + additionalMaxDistance) * Bias();
    // With a total of 1000 m, the default 2, 7 and 15 percent end at 20, 70 and 150 m. A REACH of
    // 0.5 halves them to 10, 35 and 75, and the next line lifts the first back to 20.
    const Vec3 all = Vec3(Forms[0].Distance, Forms[1].Distance, Forms[2].Distance) / 100.f * total;
    const Vec3 ends = glm::max(all * REACH, all.x);  // near ones stay: he runs into them
    _lodDistSq = ends * ends;

    const size_t last = size_t(lODType);
    // Options may change before OnStarted has made the batches; the distances are set then, and
    // OnStarted calls this again for the fade.
    if (!ditherFade || !_batches[last]) return;
    constexpr float Early = 125, Margin = GPURendererManager::DITHER_FADE_MARGIN;
    // Fading starts 125 m before the end, but not within 50 m after the end of the level before.
    // For ends of 70 and 150 m that is the greater of 25 and 120, so 120 m; the fade is over at
    // hypot(150, 40), about 155 m.
    const float fade = last == 0 ? std::max(ends.x - Early, Margin)
                                 : std::max(std::max(ends[int(last)] - Early, 10.f), ends[int(last) - 1] + Margin);
    _batches[last]->propertyBlock->Set(ShaderIds::_FadeDistance, fade);
    _batches[last]->propertyBlock->Set(ShaderIds::_EndDistance, std::hypot(ends[int(last)], RADIUS));
}

// ---- for chunks ----

void StaticGenericRenderer::Add(std::span<const Mat4> points) {
    _instances->insert(_instances->end(), points.begin(), points.end());
}

void StaticGenericRenderer::Add(std::span<const Mat4> points, std::span<const char> cullList) {
    // cullList needs an entry for each point, as it is read by the same index.
    for (size_t i = 0; i < points.size(); ++i)
        if (!cullList[i]) _instances->push_back(points[i]);
}

void StaticGenericRenderer::Add_Safe(std::span<const Mat4> points) {
    // Compares whole matrices exactly and searches the list for each point, so its cost grows with
    // both. A point that comes twice in the same call is also entered once.
    for (const Mat4& point : points)
        if (std::ranges::find(*_instances, point) == _instances->end()) _instances->push_back(point);
}

void StaticGenericRenderer::Remove(const Mat4& matrix) {
    // Takes out the first equal matrix only; one that was added twice needs two removals. The
    // order of the others stays.
    const auto found = std::ranges::find(*_instances, matrix);
    if (found != _instances->end()) _instances->erase(found);
}

void StaticGenericRenderer::Remove(std::span<const Mat4> points) {
    for (const Mat4& point : points) Remove(point);
}

void StaticGenericRenderer::Remove(std::span<const Mat4> points, std::span<const char> cullList) {
    size_t next = 0;
    const auto skipCulled = [&] {
        while (next < points.size() && cullList[next]) ++next;
    };
    // next must rest on a point that was really added, since culled ones aren't in the list and
    // the walk would wait for them in vain. With instances A B C D and points B X D, X culled, it
    // goes from B straight to D and drops both in one pass.
    skipCulled();
    // They came together, so one walk finds them all.
    std::erase_if(*_instances, [&](const Mat4& instance) {
        if (next == points.size() || instance != points[next]) return false;
        ++next;
        skipCulled();
        return true;
    });
    // Points that the walk didn't meet in this order are sought one by one.
    for (; next < points.size(); ++next)
        if (!cullList[next]) Remove(points[next]);
}

void StaticGenericRenderer::Clear() { _instances->clear(); }

// ---- for StaticLODManager ----

void StaticGenericRenderer::ConsumeResults(std::span<const uint8_t> results) {
    for (GPURenderBatch* batch : _batches)
        if (batch) batch->Clear();
    const size_t count = std::min(results.size(), _instances->size());
    // Level 1 means batch 0, and so on; 0 puts the prop into no batch.
    for (size_t i = 0; i < count; ++i)
        if (results[i] && _batches[results[i] - 1u]) _batches[results[i] - 1u]->Add((*_instances)[i]);
    // Comes last, because the colliders are chosen from what the batches hold now.
    PlaceColliders();
}

void StaticGenericRenderer::PlaceColliders() {
    const Ref<Transform> hero = StaticLODManager::Instance()->Hero();
    if (_colliders.empty() || !hero) return;
    // As many places as there are colliders; the array in it has room for five.
    Nearest nearest{int(_colliders.size()), hero->Position()};
    for (const GPURenderBatch* batch : _batches) {
        if (!batch || nearest.Count == nearest.Wanted) break;
        // Farther levels only fill up what the nearer ones left free.
        Nearest more{nearest.Wanted - nearest.Count, nearest.To};
        for (const Mat4& place : batch->Matrices()) more.Add(place);
        std::copy_n(more.Places.begin(), more.Count, nearest.Places.begin() + nearest.Count);
        nearest.Count += more.Count;
        if (!useColliderLODFallback) break;
    }

    std::array<bool, MaxColliders> isReached{}, isUsed{};
    const auto bind = [&](int target, size_t collider) {
        isReached[size_t(target)] = isUsed[collider] = true;
        Bind(_colliders[collider], *nearest.Places[size_t(target)]);
    };
    // This is a squared distance: within 1 cm a collider counts as standing at that prop.
    constexpr float SamePlace = 0.0001f;
    // Without this first pass, colliders would swap props whenever the order of distances changes.
    // Those switched off are passed over, as their position is left from an earlier prop. One that
    // stays is bound again too, so OnColliderBind fires for it as well.
    for (int target = 0; target < nearest.Count; ++target)  // who is there already stays
        for (size_t i = 0; i < _colliders.size() && !isReached[size_t(target)]; ++i)
            if (!isUsed[i] && _colliders[i]->IsSwitchedOn() &&
                SquaredDistance(_colliders[i]->Position(), Vec3((*nearest.Places[size_t(target)])[3])) < SamePlace)
                bind(target, i);
    // The places left over take any free collider. There are no more places than colliders, so
    // each gets one.
    for (int target = 0; target < nearest.Count; ++target)
        for (size_t i = 0; i < _colliders.size() && !isReached[size_t(target)]; ++i)
            if (!isUsed[i]) bind(target, i);
    for (size_t i = 0; i < _colliders.size(); ++i)
        if (!isUsed[i]) _colliders[i]->SetActive(false);
}

void StaticGenericRenderer::Bind(const Ref<SceneObject>& collider, const Mat4& target) {
    collider->SetPose(PoseOf(target));
    collider->SetLocalScale(ScaleOf(target));
    collider->SetActive(true);
    OnColliderBind(collider);
}

void StaticGenericRenderer::AddRemoveSubmesh(bool add) {
    for (size_t level = 0; level < 2; ++level) {
        if (!_batches[level]) continue;
        // Clearing first keeps a repeated call with true from adding the second part twice; it
        // takes away all added parts.
        _batches[level]->ClearSubmeshes();
        if (add && Forms[level].material_sub) _batches[level]->AddSubmesh(1, Forms[level].material_sub);
    }
}

Ref<SceneObject> StaticGenericRenderer::ColliderInstance() const {
    return _colliders.empty() ? nullptr : _colliders.front();
}

int StaticGenericRenderer::SeenCount(int level) const {
    // A level that this kind lacks has no batch and counts as 0; level must be 0 to 2.
    return _batches[size_t(level)] ? _batches[size_t(level)]->Count() : 0;
}

}  // namespace game
