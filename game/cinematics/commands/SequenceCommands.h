#pragma once
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

#include <memory>
#include <string>

namespace engine {
class Animator;
}

namespace game {

class TavroSkyStaticPreset;

/// What a sequence can ask of the game at a moment of its timeline, by these names.
namespace SequenceCommands {

void DebugLog(std::string text);
void TriggerLightning();
void SwitchLighting(std::shared_ptr<TavroSkyStaticPreset> preset);  ///< None: the sky of the hour.
void HeadLookIK(Ref<Transform> target);                             ///< Where the hero looks; none: where he wants.
void NulliteStoneSpawn(Ref<Transform> place);
void CreateSequenceHeadBlast(Ref<Animator> person);
void CreateSequenceBodyBlast(Ref<Animator> person);
void SetThermalLaser(Ref<Transform> target);  ///< The hero looks there and fires; his plain beam, whatever he chose.
void ResetLaser(bool ResetHead);

}  // namespace SequenceCommands

}  // namespace game
