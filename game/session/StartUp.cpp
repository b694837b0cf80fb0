/*
 * Hooks static functions of other subsystems into three lists that the engine keeps: before the
 * first scene, after it, and on quitting. None of them is called here; they are only added, in the
 * order in which they are written.
 */
#include "game/session/StartUp.h"

#include "engine/scene/Application.h"
#include "game/foundation/assets/LayerDatabase.h"
#include "game/foundation/loading/TextureBundle.h"
#include "game/online/cloud/CloudSaveManager.h"
#include "game/session/catalogue/VyrnProjectile.h"
#include "game/session/progress/VariablePass.h"
#include "game/session/progress/VyrnAnalytics.h"
#include "game/settings/GameOptionsManager.h"

namespace game {

void PrepareStartUp() {
    // Each step is a plain function pointer without arguments or result, so a new step must be
    // static and match this type.
    for (void (*const step)() : {LayerDatabase::Initialize, TextureBundle::Startup, VariablePass::LoadFreeModeIncidents,
                                 VariablePass::ResetUnlimitedEnergyOffered, VariablePass::ResetPromotionShown})
        Application::BeforeFirstScene.Add(step);
    for (void (*const step)() :
         {VyrnAnalytics::Bootstrap, VyrnProjectile::UnlockDefaults, GameOptionsManager::ApplySavedOptionsOnBoot})
        Application::AfterFirstScene.Add(step);
    Application::OnQuit.Add(&CloudSaveManager::SendLast);
}

}  // namespace game
