#pragma once
#include "engine/core/Maths.h"
#include "engine/scene/Component.h"
#include "engine/scene/OnlyOne.h"
#include "game/Game.h"

#include <memory>
#include <string>

namespace engine {
class Button;
class CanvasGroup;
class RawImage;
class Text;
class VideoClip;
}  // namespace engine

namespace game {

class OutfitMenuManager;
class TavroRewardedAd;

/// What a short film is worth while one plays: energy without end for a while, a locked suit to try, and one second
/// life. Only the energy is offered unasked, once in a run, after the hero was out of breath a few times.
class GameplayAd : public Component, public OnlyOne<GameplayAd> {
public:
    // ---- energy ----

    Ref<CanvasGroup> UE_Panel;
    Ref<Button> UE_WatchAd, UE_Back;
    Ref<RawImage> UE_Preview;
    std::shared_ptr<VideoClip> UE_Clip;  ///< Plays there again and again.
    Ref<TavroRewardedAd> UE_RewardedAd;
    Ref<SceneObject> UE_TimerPanel;  ///< Shows while energy has no end.
    Ref<Text> UE_Timer;
    std::string UE_Placement = "energy";
    int UE_AutoOpenMinDrains = 1, UE_AutoOpenMaxDrains = 3;  ///< He must have been out of breath so often.

    // ---- a suit, a life ----

    Ref<OutfitMenuManager> ST_OutfitMenu;
    Ref<TavroRewardedAd> ST_RewardedAd;
    std::string ST_Placement = "suit";
    Ref<TavroRewardedAd> Revive_RewardedAd;
    std::string RV_Placement = "revive";

    float TransitionSpeed = 8;  ///< The share of the remaining way that the panel makes in a second.
    float PopInScale = 1.1f;

    bool IsUnlimitedEnergyOpen() const { return _targetAlpha > 0; }
    void OpenUnlimitedEnergy();
    void CloseUnlimitedEnergy();
    void ToggleUnlimitedEnergy();

    void WatchUnlimitedEnergyAd();
    void WatchSuitTrialAd();
    void WatchReviveAd();

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;

    void ShowTimeLeft();
    void CountDrains();
    bool ShouldOpenByItself() const;
    void StepPanel();
    void ApplyAlpha(float alpha);
    void HidePanel();
    void StopFilm();
    void ReleasePause();
    void RefreshWatchButton();
    void RefreshSuitTrial(bool force);

    void OnEnergyAdOver(bool granted);
    void OnTrialAdOver(bool granted);
    void OnReviveAdOver(bool granted);

    float _targetAlpha = 0, _alpha = 0;
    Vec3 _baseScale{1};
    bool _videoPlaying = false, _pausedByOffer = false;
    int _shownSeconds = -1;
    int _drainsToOpen = 1, _drains = 0;
    bool _wasDrained = false;
    float _calmFor = 0;  // seconds
    bool _energyAdPending = false, _trialAdPending = false, _reviveAdPending = false, _trialAdAvailable = false;
};

}  // namespace game
