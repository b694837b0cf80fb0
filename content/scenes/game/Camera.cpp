#include "content/scenes/game/GameScene.h"
#include "content/sky/Sky.h"
#include "engine/audio/AudioListener.h"
#include "engine/render/Camera.h"
#include "engine/render/effects/AntiAliasing.h"
#include "engine/render/effects/Bloom.h"
#include "game/view/effects/TAVROGraphicsEnhancer.h"

namespace content {

void AddCamera(const Ref<SceneObject>& hero) {
    const auto camera = engine::NewObject("Camera")->Add<engine::Camera>();
    camera->IsMain = true;
    camera->Object()->Add<engine::AudioListener>();
    camera->Object()->Add<engine::Bloom>();
    camera->Object()->Add<engine::AntiAliasing>();
    camera->Object()->Add<game::TAVROGraphicsEnhancer>()->profile = CameraColors();
    camera->Object()->SetPosition(hero->ToWorld({0.6f, 2, -5}));
    camera->Object()->LookAt(hero->ToWorld({0.3f, 1.5f, 0}));
}

}  // namespace content
