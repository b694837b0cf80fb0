// Rain, wet streets and lightning.
#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "game/hero/VyrnState.h"
#include "game/people/CityAmbience.h"
#include "game/session/GameLoadManager.h"
#include "game/sky/TavroSkyControl.h"
#include "game/sky/weather/GPURainEmitter.h"

namespace game {

bool TavroSkyControl::IsAboveCloudHeight() const {
    return _camera && _camera->Object()->Position().y > CloudHeightForRain;
}

// Without an emitter nothing below runs: the weight stands still, and neither the random cycle nor
// automatic lightning goes on. The cycle comes before the weight, so a change of `Rain` counts in
// the same frame.
void TavroSkyControl::UpdateRain() {
    constexpr float ComingPerSecond = 0.3f, GoingPerSecond = 0.075f;
    if (!RainEmitter) return;
    RandomRainCycle();
    // Full rain takes 1 / 0.3, about 3.3 seconds, to come and 1 / 0.075, about 13.3, to go, in
    // unscaled time.
    RainWeight =
        MoveTowards(RainWeight, Rain ? 1 : 0, (Rain ? ComingPerSecond : GoingPerSecond) * Time::UnscaledDelta());
    const float heightFade = RainHeightFade();

    RainEmitter->emit = heightFade > 0 && RainWeight > 0;
    RainEmitter->particleCount = FloorToInt(RainParticleMultiplier.At(RainWeight) * float(_baseRainParticleCount));
    RainEmitter->clampToCloudHeight = true;
    RainEmitter->cloudHeight = CloudHeightForRain;
    RainEmitter->SetHeightFade(heightFade);

    static const KeywordId wet("WET");
    static const PropertyId puddles("Puddles"), miscMap("MiscMap");
    // Streets follow the weight and not the height fade, so they stay wet when seen from above the
    // clouds, and until the rain has died away.
    Shader::SetKeyword(wet, RainWeight > 0);
    Shader::Globals().Set(puddles, Vec3(PuddleStrength * RainWeight, PuddleFresnel, PuddleScale));
    if (miscMapTexture) Shader::Globals().Set(miscMap, miscMapTexture);

    if (CityAmbience::Instance()) CityAmbience::Instance()->SetRainWeight(RainWeight, heightFade);
    UpdateAutomaticLightning();
}

/// It rains less towards the clouds, and not at all above them.
float TavroSkyControl::RainHeightFade() const {
    if (!_camera || RainAmbienceFadeBand <= 0) return IsAboveCloudHeight() ? 0 : 1;
    // With clouds at 200 and a band of 100, a camera at 125 gives 0.25, smoothed to about 0.16, so
    // 0.84 of the rain remains.
    const float way =
        InverseLerp(CloudHeightForRain - RainAmbienceFadeBand, CloudHeightForRain, _camera->Object()->Position().y);
    return 1 - SmoothStep(0, 1, way);
}

void TavroSkyControl::RandomRainCycle() {
    if (!automatic) {
        _rainCycleRaining = _rainCycleActive = false;
        return;
    }
    const Ref<GameLoadManager> session = GameLoadManager::Instance();
    if (!RandomRainControl || !session || !session->FreeMode || staticPreset) {
        // Ends just the rain that the cycle counts as its own; rain set from elsewhere while the
        // cycle was idle stays.
        if (_rainCycleRaining) Rain = false;
        _rainCycleRaining = _rainCycleActive = false;
        return;
    }
    if (_rainCycleActive) {
        _rainCycleTimer -= Time::Delta();
        if (_rainCycleTimer > 0) return;
        Rain = _rainCycleRaining = !_rainCycleRaining;
    } else {
        // Takes over the weather as it is, without a jump: rain that already falls gets a random
        // duration and then ends.
        _rainCycleRaining = Rain;
        _rainCycleActive = true;
    }
    _rainCycleTimer = Random::Range(_rainCycleRaining ? RandomRainDuration : RandomRainInterval);
}

void TavroSkyControl::UpdateAutomaticLightning() {
    if (RainWeight <= 0 || _manualLightningOnly || !Rain || IsAboveCloudHeight()) {
        // Held at the shortest wait, so the first lightning comes that long after rain begins, 10
        // seconds by default. Later waits are random.
        _lightningTimer = LightiningCooldown.x;
        return;
    }
    _lightningTimer -= Time::Delta();
    if (_lightningTimer > 0) return;
    TriggerLightining();
    _lightningTimer = Random::Range(LightiningCooldown);
}

void TavroSkyControl::TriggerLightining() {
    _lightning.Stop();
    // A routine stopped in the middle of a flash can't put it out itself, so strength and
    // listeners are reset here. Listeners must therefore bear a `false` with no flash before it.
    _lightningIntensity = 0;
    OnLightining(false);
    const Ref<VyrnState> hero = VyrnState::TryGetInstance();
    if (IsAboveCloudHeight() || (hero && hero->isInsideBuilding())) return;
    StartRoutine(_lightning, Lightning());
}

/// In real time: a flash is as short in slow motion.
Routine TavroSkyControl::Lightning() {
    constexpr float Flash = 5;
    constexpr Vec2 Burning{0.05f, 0.15f}, Dark{0.05f, 0.2f};
    const int flashes = Random::Range(1, 4);
    if (CityAmbience::Instance()) CityAmbience::Instance()->PlayLightning();
    // The height is asked again before each flash, since the camera may have risen through the
    // clouds during the last wait.
    for (int i = 0; i < flashes && !IsAboveCloudHeight(); ++i) {
        _lightningIntensity = Flash;
        OnLightining(true);
        co_await RealSeconds(Random::Range(Burning));
        _lightningIntensity = 0;
        OnLightining(false);
        co_await RealSeconds(Random::Range(Dark));
    }
}

}  // namespace game
