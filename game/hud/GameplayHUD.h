#pragma once
#include "game/Game.h"
#include "engine/core/Event.h"
#include "engine/scene/Component.h"

#include <memory>

namespace engine { struct Sprite; }

namespace game {

class VyrnProjectile;

/// What the player sees over the game: health, energy, the map, the buttons, and the screens of defeat. What is static does
/// nothing while there is none.
class GameplayHUD : public DispatchedBehaviour {
public:
    static Ref<GameplayHUD> Instance() { return nullptr; }      ///< None outside the game scene.

    Ref<Transform> QuestTopBar;         ///< Quests and bosses put their bars below it.

    static void SetLetterbox(bool on) {}
    static void HideGameplayUI(bool hide) {}
    static void SetMinimapVisible(bool visible) {}
    /// Health goes up to that, never down; the bar follows at `speed`.
    static void HealthRestoreUpTo(float health, float speed) {}
    static void SetProjectileButtonIcon(std::shared_ptr<VyrnProjectile> projectile) {}
    static void SetMissionFailedScreen(bool show) {}

    // The share of a chapter that is done, in percent.
    static void SetProgression(float percent) {}
    static void ResetProgression() { SetProgression(0); }
    static void ShowProgression(float percent, std::shared_ptr<const Sprite> unrevealed = {},
                                std::shared_ptr<const Sprite> revealed = {}) {}
    static void WhenProgressionHidden(Delegate<void()> action) {
        if (action) action();
    }
    static void ShowQuestInstruction() {}
    static void HideQuestInstruction() {}

    void SetMinimapNoise(bool on) {}                    ///< The map has no signal.
    void SetHeatUI(int level) {}                        ///< Stars, 0..3.
    void PlayEnergyDrainedFeedback() {}
    void SetDeadScreen(bool enable) {}                  ///< The game stands still while it shows.
    void SetDeadScreen(float delay) {}                  ///< Shows it after so many seconds.
    void SetChallengeCompletedScreen(bool enable) {}
    bool IsChallengeCompletedScreenUp() const { return false; }
    void CreateNulliteState_QTE() {}                    ///< Tap to get free of the stones.
    void ClearNulliteState_QTE() {}
};

}  // namespace game
