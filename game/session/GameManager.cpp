/*
 * Opens the game scene, keeps hold of its main parts and leads back to the menu. On creation it
 * silences the sound fade, locks input under its own name and starts a routine that holds the
 * black, unlocks input, starts the session and then lets the sound rise. Whoever calls Instance()
 * also triggers a new search for parts that are still lacking, so those that come late need not
 * register. UpdateMe then feeds the shaders and moves the parent of the hero's particles.
 */
#include "game/session/GameManager.h"

#include "engine/audio/AudioListener.h"
#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "game/cinematics/SequenceManager.h"
#include "game/foundation/control/InputManager.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/foundation/tables/ShaderIds.h"
#include "game/hero/VyrnController.h"
#include "game/hero/body/Vyrn_Visuals.h"
#include "game/hud/FaderIntro.h"
#include "game/hud/GameplayHUD.h"
#include "game/hud/MinimapRenderer.h"
#include "game/session/GameLoadManager.h"
#include "game/session/catalogue/VyrnResource.h"
#include "game/session/progress/VariablePass.h"
#include "game/settings/GO_AudioSettings.h"
#include "game/sky/CityLighting.h"
#include "game/sky/CloudSpawner.h"
#include "game/tutorial/InstructionPanelManager.h"
#include "game/view/CamControl.h"
#include "game/view/effects/ScreenShockwaveManager.h"

namespace game {

constexpr int MainMenuScene = 1;
constexpr float BlackSeconds = 1, VolumeSeconds = 1;  // of real time, one after the other
constexpr const char* MissedPromptCard = "missed prompt";

// While the scene is being left no new manager is made, so a caller may get none and has to check.
Ref<GameManager> GameManager::Instance() {
    if (!IsInitiated() && !Scene::Leaving()) NewObject("Game")->Add<GameManager>()->Object()->SetSiblingIndex(0);
    const Ref<GameManager> game = OnlyOne::Instance();
    if (game) game->FindServices();
    return game;
}

bool GameManager::IsInitiated() { return bool(OnlyOne::Instance()); }

void GameManager::OnCreated() {
    FindServices();
    Resource = VyrnResource::Data();
    ShowWhatMatters();
    VFX_PARENT = NewObject("Effects", Object());
    VyrnParticleParent = NewObject("Hero's particles");
    if (!LayerDatabase::isAvailable(GlobalAssets::GroundMask.id)) Log::Error("no layers are known as ground");
    groundMask = GlobalAssets::GroundMask;
    if (!Scene::First<GameLoadManager>()) return;  // a scene to look at something, with nothing to open
    // Set only after the return above, because nothing but StartUpRoutine raises it again. A scene
    // without a GameLoadManager would otherwise stay mute.
    AudioListener::Volume.FadeIn = 0;
    InputManager::Input()->SetDisableInputs(true, this);
    StartRoutine(StartUpRoutine());
}

// Looks only for what is still empty, so repeated calls cost little. The order counts: the
// shockwaves are found through the camera and the visuals through the hero, so each must follow
// its owner.
void GameManager::FindServices() {
    if (!MainCamera) MainCamera = Camera::Main();
    if (MainCamera && !shockwaveManager) shockwaveManager = MainCamera->Object()->Get<ScreenShockwaveManager>();
    if (!CameraController) CameraController = CamControl::Instance();
    if (!VyrnController) VyrnController = game::VyrnController::Instance();
    if (VyrnController && !VyrnVisuals) VyrnVisuals = VyrnController->Object()->FirstInChildren<Vyrn_Visuals>();
    if (!CloudRenderer) CloudRenderer = CloudSpawner::Instance();
    if (!CityLighting) CityLighting = game::CityLighting::Instance();
    if (!MinimapRenderer) MinimapRenderer = game::MinimapRenderer::Instance();
    if (!introFader) introFader = FaderIntro::Instance();
}

// The volume is static and outlives the manager. Were he destroyed while the sound is still
// rising, the next scene would stay too quiet without this.
void GameManager::OnDestroyed() { AudioListener::Volume.FadeIn = 1; }

// ---- opening and leaving the scene ----

/// Neither black nor a film is before him.
static bool IsHisToPlay() {
    const Ref<SequenceManager> sequences = SequenceManager::Instance();
    return !SequenceManager::IsDark() && !(sequences && sequences->IsBusy());
}

Routine GameManager::StartUpRoutine() {
    co_await EndOfFrame();
    const Ref<GameplayHUD> hud = GameplayHUD::Instance();
    if (hud) hud->SetMinimapNoise(true);
    // Counts real time, so a slowed or halted game clock can't prolong the black, which is renewed
    // on each frame.
    for (float left = BlackSeconds; left > 0; left -= Time::UnscaledDelta()) {
        if (introFader) introFader->KeepBlack();
        co_await NextFrame();
    }
    if (hud) hud->SetMinimapNoise(false);
    InputManager::Input()->SetDisableInputs(false, this);
    // Comes before the fader opens: the sequences have their own black up by then, so the
    // unfinished scene doesn't show between the two.
    StartSession();
    if (introFader) introFader->FadeOut();

    AudioListener::Volume.Master = GO_AudioSettings::SavedMasterVolume();
    // Time is added before the volume is set, so the last pass always ends at full. Frames of 0.4
    // s give 0.4, 0.8 and then 1.2, clamped to 1.
    for (float time = 0; time < VolumeSeconds;) {
        time += Time::UnscaledDelta();
        AudioListener::Volume.FadeIn = Clamp01(time / VolumeSeconds);
        co_await NextFrame();
    }
    co_await Until(IsHisToPlay);
    ShowFailedQteNotice();
}

/// The black of the sequences takes over: what the session begins with lifts it.
void GameManager::StartSession() {
    if (const Ref<SequenceManager> sequences = SequenceManager::Instance()) sequences->InstantBlack(true);
    if (const Ref<GameLoadManager> session = GameLoadManager::Instance()) {
        session->FreeMode = VariablePass::Current()->_freeMode;
        session->Load();
    }
}

void GameManager::ShowFailedQteNotice() {
    // Reading the mark also clears it, so one failure brings one notice.
    if (std::exchange(VariablePass::Current()->isFailedonQTE, false)) InstructionPanelManager::Show(MissedPromptCard);
}

void GameManager::FadeToMainMenu(float speed) {
    // The first call wins: later ones, even with another speed, start no second fade. Nothing here
    // sets the mark back.
    if (!std::exchange(fadingToMenu, true)) StartRoutine(FadeToMainMenuRoutine(speed));
}

Routine GameManager::FadeToMainMenuRoutine(float speed) {
    // Waits until the black is complete; without a fader the menu loads at once.
    if (introFader) co_await introFader->FadeIn(speed);
    Scene::Load(MainMenuScene);
}

// ---- every frame ----

void GameManager::UpdateMe() {
    if (MainCamera) ShaderIds::UpdateShaderProperties(*MainCamera);
    // A hero at (100, 0, 50) puts the parent at (10, 0, 5).
    if (VyrnController) VyrnParticleParent->SetPose({0.1f * VyrnPosition(), VyrnController->Object()->Rotation()});
}

// Needs a VyrnController, so check for one first, as UpdateMe does.
Vec3 GameManager::VyrnPosition() const { return VyrnController->Object()->Position(); }

}  // namespace game
