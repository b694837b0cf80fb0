/*
 * Keeps two tables by kind of prop, the renderer and the PropDestruction on its collider prefab,
 * so that later calls need one array access instead of a search. OnCreated fills both from
 * staticRenderers; finding a renderer, passing on listeners and breaking props from afar then read
 * them.
 */
#include "game/city/drawing/CityRenderers.h"

#include "game/city/grid/ChunkCollector.h"
#include "game/destruction/PropDestruction.h"

namespace game {

void CityRenderers::OnCreated() {
    if (IsSurplus()) return Destroy(Ref<Component>(this));
    for (const StaticRendererSlot& slot : staticRenderers) {
        const size_t kind = size_t(slot.type);
        if (kind >= Kinds) continue;
        _renderersByType[kind] = slot.renderer;
        const Ref<SceneObject> collider = slot.renderer->colliderPrefab;
        _destructionByType[kind] = collider ? collider->Get<PropDestruction>() : nullptr;
    }
}

Ref<StaticGenericRenderer> CityRenderers::GetStaticRenderer(StaticRendererType type) const {
    return _renderersByType[size_t(type)];
}

void CityRenderers::TellOfBroken(StaticRendererType type, const Ref<Component>& who) const {
    // The prefab's component answers for props broken from afar, the renderer's children are the
    // copies near the hero; both need the listener.
    if (const Ref<PropDestruction>& far = _destructionByType[size_t(type)]) far->DestructionLinkSource = who;
    if (const Ref<StaticGenericRenderer> renderer = GetStaticRenderer(type))
        for (const Ref<PropDestruction>& near : renderer->Object()->InChildren<PropDestruction>(true))
            near->DestructionLinkSource = who;
}

bool CityRenderers::DestroyPropFromDistance(Vec3 position, Quat rotation, StaticRendererType type, bool elseCull,
                                            bool cullOnly) {
    constexpr float Whole = -1;
    // Without a PropDestruction, or with cullOnly, this is null and culling is all that is left.
    // When there is one, its answer is final: elseCull doesn't make up for a false.
    const Ref<PropDestruction> destruction = cullOnly ? nullptr : _destructionByType[size_t(type)];
    if (destruction) return destruction->DamageStaticRenderer(position, rotation, Whole);
    return (cullOnly || elseCull) && ChunkCollector::Cull_StaticRendererEntity(position, type);
}

}  // namespace game
