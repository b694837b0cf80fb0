#include "content/scenes/game/GameScene.h"

#include "engine/core/Routine.h"
#include "engine/render/Drawing.h"
#include "engine/render/Renderer.h"
#include "engine/render/Rendering.h"
#include "engine/render/particles/ParticleSystem.h"
#include "engine/scene/Resources.h"
#include "game/foundation/assets/AssetRegistry.h"
#include "game/foundation/assets/Holders.h"
#include "game/foundation/loading/MaterialWarmup.h"
#include "game/foundation/loading/SceneMaterialSet.h"
#include "game/foundation/loading/Stopwatch.h"

#include <set>

namespace content {

using engine::Drawing, engine::Material;

namespace {

/// Of everything that bursts and flashes, and so begins in the middle of play.
std::set<std::shared_ptr<const Material>> MaterialsOfEffects() {
    std::set<std::shared_ptr<const Material>> materials;
    for (const char* category : {"effects", "destruction", "broken props"}) {
        const auto effects =
            engine::Resources::Load<game::PrefabHolder>(game::AssetRegistry::PathOf<game::PrefabHolder>(category));
        if (!effects) continue;
        for (const auto& container : effects->containers)
            for (const Ref<SceneObject>& effect : container.Assets) {
                if (!effect) continue;
                for (const auto& renderer : effect->InChildren<engine::Renderer>(true))
                    materials.insert(renderer->Materials.begin(), renderer->Materials.end());
                for (const auto& particles : effect->InChildren<engine::ParticleSystem>(true))
                    materials.insert(particles->Material);
            }
    }
    materials.erase(nullptr);
    return materials;
}

}  // namespace

engine::Routine DrawInAdvance() {
    constexpr float Budget = 8;  // milliseconds, while a loading page may be moving
    if (!engine::Rendering::IsStarted()) co_return;
    game::Stopwatch watch;
    const auto isLate = [&] {
        const bool late = watch.Milliseconds() > Budget;
        if (late) watch.Restart();
        return late;
    };
    if (const auto seen = engine::Resources::Load<game::SceneMaterialSet>(game::MaterialWarmup::PathOf("Game")))
        for (size_t i = 0; i < seen->Materials.size(); ++i)
            for (int pass = 0; pass < seen->Materials[i]->PassCount(); ++pass) {
                if (seen->WarmsPass(int(i), pass)) Drawing::WarmUp(*seen->Materials[i], pass);
                if (isLate()) co_await engine::NextFrame();
            }
    for (const auto& material : MaterialsOfEffects()) {
        Drawing::WarmUp(material);
        if (isLate()) co_await engine::NextFrame();
    }
}

}  // namespace content
