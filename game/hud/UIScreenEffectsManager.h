#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/OnlyOne.h"
#include "game/foundation/chance/ShuffleBag.h"
#include "game/hud/ScreenEffectCategory.h"

#include <optional>

namespace engine {
class Camera;
class Canvas;
class RectTransform;
class SimpleAnimation;
}  // namespace engine

namespace game {

/// Splashes and glows on the screen itself, and the warning when the police want the hero more. They lie at random
/// places or where something of the world is seen, and go by themselves.
class UIScreenEffectsManager : public DispatchedBehaviour, public OnlyOne<UIScreenEffectsManager> {
public:
    Ref<RectTransform> parent;  ///< Effects lie on it.
    std::vector<std::shared_ptr<ScreenEffectCategory>> effectCategoryAssets;
    float animationFPS = 15;
    Ref<SimpleAnimation> HeatTriggerEffects;  ///< With a sound on the same object, if any.

    static void TriggerHeatEffect();

    // A category, and which of its looks: −1 any, beyond the last the last.
    /// At a point of the screen, each 0..1.
    void AddEffect_Viewport(std::string_view categoryID, int configIndex, float x, float y);
    void AddEffect_Viewport(std::string_view categoryID, int configIndex, Vec2 point) {
        AddEffect_Viewport(categoryID, configIndex, point.x, point.y);
    }
    /// Where a point of the world is seen; what lies behind the camera shows on its own side.
    void AddEffect_DirectScreen(std::string_view categoryID, int configIndex, Vec3 worldPosition);
    void AddEffect_RectUtility(std::string_view categoryID, int configIndex, Vec3 worldPosition);

private:
    struct ScreenEffectInstance {
        Ref<SceneObject> Object;
        std::shared_ptr<Material> Material;
        const ScreenEffectCategory* Category;
        const ScreenEffectConfig* Config;
        float Timer = 0;  ///< Seconds that it has been there.
    };
    struct Category {
        std::shared_ptr<ScreenEffectCategory> Data;
        ShuffleBag<int> Looks;
    };

    void OnStarted() override;
    void UpdateMe() override;

    void Learn(const std::shared_ptr<ScreenEffectCategory>& data);
    std::optional<Vec3> OnScreen(Vec3 worldPosition) const;
    void Spawn(std::string_view categoryID, int configIndex, Vec2 point);
    bool Advance(ScreenEffectInstance& effect) const;

    Ref<Camera> _camera;
    std::vector<Category> _categories;
    std::vector<ScreenEffectInstance> _effects;
};

}  // namespace game
