/*
 * Answers requests for camera shakes, screen effects, destruction and lookups without carrying
 * them out: void methods have empty bodies, and the others return null, zero, false or an empty
 * value. The exception is the modifiers that take nothing but a name, which return a real object
 * made by UnseenPulse().
 */
#include "game/foundation/GameManager.h"

namespace game {

Ref<GameManager> GameManager::Instance() { return nullptr; }
// Derived from Instance(), so the two can't disagree: a null instance gives false.
bool GameManager::IsInitiated() { return bool(Instance()); }

// The origin is also an ordinary place, so a caller can't tell from the value that there is no
// position behind it.
Vec3 GameManager::VyrnPosition() const { return Vec3(0); }
void GameManager::FadeToMainMenu(float) {}

// The shake overloads ignore their arguments and return a default-made value, so code that keeps
// the result has to cope with its empty state.
GameManager::ShakeEvent GameManager::CameraShake(std::shared_ptr<const ShakeTransformEventData>) { return {}; }
GameManager::ShakeEvent GameManager::CameraShake(std::shared_ptr<const ShakeTransformEventData>, Vec3, float) { return {}; }
GameManager::ShakeEvent GameManager::CameraShake(std::string_view) { return {}; }
GameManager::ShakeEvent GameManager::CameraShake(std::string_view, std::string_view, int) { return {}; }
GameManager::ShakeLoop GameManager::CameraShakeLoop(std::shared_ptr<const ShakeTransformLoopData>) { return {}; }

// Makes a new event on each call and stores it nowhere, so two calls with one name give two
// separate events. The result is never null, and it lives as long as the caller holds on to it.
static GameManager::PulseEvent UnseenPulse(std::string name) {
    return std::make_shared<ValuePulseModifier::PulseEvent>(std::move(name));
}

// Hands back an object, unlike the timed forms below, so a caller can use the result without
// checking for null.
GameManager::PulseEvent GameManager::CamDistanceModifier(std::string name) { return UnseenPulse(std::move(name)); }
void GameManager::FOVModifier(float, float, std::string) {}
void GameManager::VignetteModifier(float, float, std::string) {}
void GameManager::VignetteModifier(float, float, Curve, std::string) {}
GameManager::PulseEvent GameManager::VignetteModifier(std::string name) { return UnseenPulse(std::move(name)); }
void GameManager::BrightnessModifier(float, float, std::string) {}
void GameManager::BrightnessModifier(float, float, Curve, std::string) {}
GameManager::PulseEvent GameManager::BrightnessModifier(std::string name) { return UnseenPulse(std::move(name)); }
void GameManager::BlurModifier(float, float, std::string) {}
void GameManager::BlurModifier(float, float, Curve, std::string) {}
GameManager::PulseEvent GameManager::BlurModifier(std::string name) { return UnseenPulse(std::move(name)); }
void GameManager::RadialBlurModifier(float, float, std::string) {}
void GameManager::RadialBlurModifier(float, float, Curve, std::string) {}
void GameManager::SetBlur(bool) {}

void GameManager::ShockWave(Vec3, float, bool) {}
void GameManager::CrackGround(Vec3) {}
void GameManager::CrackGround(const Hit&, bool) {}
// No object counts as building or ground, so callers that branch on this take their other path.
bool GameManager::isBuildingOrGround(const Ref<SceneObject>&) { return false; }
void GameManager::DestroyBuildingRadius(Vec3, float) {}
void GameManager::ExplodeRadius(Vec3, float, bool, bool, bool) {}

Ref<VyrnInsideCheck> GameManager::CreateVyrnCheckRadius(Ref<Transform>, float, Vec3) { return {}; }
void GameManager::SetMarkerTarget(const Ref<SceneObject>&, Ref<Transform>, Vec3) {}
void GameManager::Vyrn_PlayVoice(std::shared_ptr<SubtitleData>) {}
void GameManager::Vyrn_PlayVoice(std::shared_ptr<SubtitleData>, float) {}
void GameManager::SetTimeOfDayAuto(bool) {}

void GameManager::ReputationLookup(std::string_view, bool) {}
void GameManager::ReputationLookup(int, bool) {}
void GameManager::CreditsLookup(std::string_view, bool) {}
bool GameManager::CreditsLookup(int, bool) { return false; }

}  // namespace game
