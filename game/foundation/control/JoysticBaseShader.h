#pragma once
#include "engine/core/Fresh.h"
#include "engine/core/Maths.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

#include <memory>
#include <string_view>

namespace engine {
class CanvasGroup;
class Image;
class Material;
class RectTransform;
}  // namespace engine

namespace game {

/// Draws the ground on which an on-screen stick moves: it glides after the finger, leans to where the stick is pushed,
/// and shows whether the hero runs on by himself. The stick drives it.
class JoysticBaseShader : public Component {
public:
    static constexpr const char* BoostButton = "Boost";

    Ref<RectTransform> JoystickBase;  ///< With an image, whose shader takes "StickOffset".
    float BaseSmooth = 5;             ///< Of the remaining way, a second; from 20 on it jumps. So does the next.
    float StickSmooth = 5;
    Ref<Image> LockImage;
    Color LockColor = White, UnlockColor = White;  ///< Of that sign: letting go would lock it, or not.
    Ref<CanvasGroup> LockedGroup, UnlockedGroup;   ///< Hints: how to lock it, and how to free it.
    bool FadeOnRelease = false;
    Ref<CanvasGroup> Fader;  ///< All of the stick.
    float FadeSpeed = 10;
    float range = 1;  ///< How far the stick reaches in the shader's square.

    /// What the stick tells in every frame: where its base is, −1..1 for each axis, and whether it runs on by itself.
    void SetValue(Vec2 basePosition, Vec2 axis, bool released, bool locked, bool highlightLock,
                  std::string_view autoRunButtonName);

private:
    void Prepare();
    void ShowLock(Vec2 axis, bool locked, bool highlightLock, std::string_view autoRunButtonName);

    static constexpr Vec2 Center{0.5f};
    Fresh<std::shared_ptr<Material>> _material;
    Ref<Image> _image;
    Vec2 _stick = Center;
};

}  // namespace game
