#pragma once
#include "engine/scene/Component.h"
#include "game/Game.h"

#include <memory>

namespace engine {
class Bloom;
class Camera;
class CanvasGroup;
class Sharpen;
class Upscaler;
}  // namespace engine

namespace game {

class CloudSpawner;
class DebugUIManager;
class DynamicResolution;
class NoticeBoard;
class RadialBlurEffect;
class TAVROGraphicsEnhancer;
class TavroSkyControl;

/// Fills the debug panel with what this game can change while it runs. What isn't set here gets no button. Only for the
/// scene that is played: it asks for the hero.
class VantrelDebugMenu : public Component {
public:
    Ref<game::CloudSpawner> CloudSpawner;
    Ref<engine::Upscaler> Upscaler;
    Ref<game::DynamicResolution> DynamicResolution;
    Ref<engine::Sharpen> Sharpen;
    Ref<engine::Bloom> Bloom;
    Ref<game::RadialBlurEffect> RadialBlurEffect;
    Ref<TAVROGraphicsEnhancer> ColorGrading;
    Ref<TavroSkyControl> tavroSky;
    Ref<Camera> MainCamera;
    Ref<CanvasGroup> Statistics;  ///< Shows while it is enabled.
    std::shared_ptr<game::NoticeBoard> NoticeBoard;

private:
    void OnStarted() override;

    void TryNotices();
    void AddFlight(DebugUIManager& panel);
    void AddUpscaler(DebugUIManager& panel);
    void AddSky(DebugUIManager& panel);
    void AddDestruction(DebugUIManager& panel);
    void AddShadows(DebugUIManager& panel);
    void AddSharpen(DebugUIManager& panel);
    void AddViewDistance(DebugUIManager& panel);
    void AddSequences(DebugUIManager& panel);
};

}  // namespace game
