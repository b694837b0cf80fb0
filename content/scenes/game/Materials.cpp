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
#include "game/foundation/loading/TextureBundle.h"

#include <limits>
#include <set>

namespace content {

using engine::Drawing, engine::Material;
using game::TextureBundle;

namespace {

/// Of everything that bursts and flashes, and so begins in the middle of play.
std::set<std::shared_ptr<const Material>> MaterialsOfEffects() {
    std::set<std::shared_ptr<const Material>> materials;
    for (const char* category : {"effects", "destruction", "broken props", "fires", "plane fall", "meteors"}) {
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

/// Pauses between its steps when it has worked for so many milliseconds.
engine::Routine Draw(float budget) {
    game::Stopwatch watch;
    const auto isLate = [&] {
        const bool late = watch.Milliseconds() > budget;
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

/// Programs compile anew for other kinds of textures, and a run that begins in this scene gets them in its first
/// frames.
class DrawsWhenTexturesAreThere : public engine::Component {
protected:
    void OnStarted() override { StartRoutine(Wait()); }

private:
    engine::Routine Wait() {
        co_await engine::Until([] { return TextureBundle::IsReady() || TextureBundle::IsDisabled(); });
        co_await Draw(std::numeric_limits<float>::infinity());  // one long frame behind the black
        Destroy(Object());
    }
};

}  // namespace

engine::Routine DrawInAdvance() {
    constexpr float Budget = 8;  // while a loading page may be moving
    if (!engine::Rendering::IsStarted()) co_return;
    if (TextureBundle::IsReady())
        co_await Draw(Budget);
    else
        engine::NewObject("materials")->Add<DrawsWhenTexturesAreThere>();
}

}  // namespace content
