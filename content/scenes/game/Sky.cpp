/*
 * Sets up the sky of the game scene and lets snow fall high up while it rains below. AddSky makes
 * the sky, puts SnowInClouds on the same object and, if there is a hero, ties the rain to his
 * capsule. In each frame SnowInClouds takes the rain's weight from that sky and the camera's
 * height, and makes a share of snow from them.
 */
#include "content/sky/Sky.h"

#include "content/scenes/game/GameScene.h"
#include "engine/render/Camera.h"
#include "game/hero/VyrnController.h"
#include "game/sky/weather/GPUParticleEmitter.h"
#include "game/sky/weather/GPURainEmitter.h"

namespace content {

namespace {

/// What is rain in the streets is still snow among the clouds.
class SnowInClouds : public engine::Component {
    void OnCreated() override { _snow = AddSnow(); }
    void OnFrame() override {
        constexpr engine::Vec2 Tops{950, 1100};  // metres
        static const engine::PropertyId share("Share");
        const game::TavroSkyControl& sky = *Object()->Get<game::TavroSkyControl>();
        const float height = engine::Camera::Main()->Object()->Position().y, melts = sky.CloudHeightForRain;
        // Two ramps multiplied: the first rises over the fade band just below the melting height,
        // the second falls from 950 to 1100. Above the melting height at 1025 it gives 1 * 0.5, so
        // a RainWeight of 0.8 makes a share of 0.4.
        const float here = engine::InverseLerp(melts - sky.RainAmbienceFadeBand, melts, height) *
                           (1 - engine::InverseLerp(Tops.x, Tops.y, height));
        const float falls = sky.staticPreset ? 0 : sky.RainWeight * here;
        _snow->SetActive(falls > 0);
        _snow->Get<game::GPUParticleEmitter>()->particleMaterial->Set(share, falls);
    }
    Ref<SceneObject> _snow;
};

}  // namespace

void AddSky(const Ref<game::VyrnController>& hero) {
    // The overload that takes a number, not this function again.
    const Ref<game::TavroSkyControl> sky = AddSky(10);
    sky->automatic = true;
    sky->Object()->Add<SnowInClouds>();
    if (!hero) return;
    sky->RainEmitter->characterController = hero->Object()->Get<engine::CharacterCapsule>();
    sky->RainEmitter->downwardVelocity = sky->RainEmitter->windVelocity.y;
}

}  // namespace content
