/*
 * Carries out the commands of sequences by calling the log, the sky, the hero, a spawner or the
 * blasts for people. SetThermalLaser and ResetLaser belong together: the first takes over beam,
 * gaze and aim, the second releases beam and aim, and the gaze on request.
 */
#include "game/cinematics/commands/SequenceCommands.h"

#include "engine/core/Log.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/hero/VyrnController.h"
#include "game/people/NPCUtils.h"
#include "game/session/GameManager.h"
#include "game/sky/TavroSkyControl.h"

namespace game {

// Looked up anew for each use, so no command holds on to a hero. Needs a GameManager that has one.
static VyrnController& Hero() { return *GameManager::Instance()->VyrnController; }

void SequenceCommands::DebugLog(std::string text) { Log::Info(text); }

void SequenceCommands::TriggerLightning() { TavroSkyControl::Instance()->TriggerLightining(); }

void SequenceCommands::SwitchLighting(std::shared_ptr<TavroSkyStaticPreset> preset) {
    TavroSkyControl::SetStaticPreset(std::move(preset));
}

void SequenceCommands::HeadLookIK(Ref<Transform> target) { Hero().LookIK.SetCutsceneLookTarget(target); }

void SequenceCommands::NulliteStoneSpawn(Ref<Transform> place) {
    SelectorSpawner::SpawnSelector(GlobalAssets::NulliteStone, place->Pose());
}

void SequenceCommands::CreateSequenceHeadBlast(Ref<Animator> person) { NPCUtils::CreateSequenceHeadBlast(person); }
void SequenceCommands::CreateSequenceBodyBlast(Ref<Animator> person) { NPCUtils::CreateSequenceSpineBlast(person); }

void SequenceCommands::SetThermalLaser(Ref<Transform> target) {
    constexpr int PlainBeam = 0;
    // Checked before anything changes, so without a target the beam, gaze and aim stay as they
    // were.
    if (!target) return Log::Error("SetThermalLaser has nothing to aim at");
    Hero().Laser.ForceLoadProjectile(PlainBeam);
    Hero().LookIK.SetCutsceneLookTarget(target);
    Hero().Laser.CutsceneLaserTarget = target;
}

void SequenceCommands::ResetLaser(bool ResetHead) {
    Hero().Laser.ForceLoadSavedProjectile();
    Hero().Laser.CutsceneLaserTarget = nullptr;
    // Otherwise the hero goes on looking at the last target he was given.
    if (ResetHead) Hero().LookIK.SetCutsceneLookTarget(nullptr);
}

}  // namespace game
