#pragma once
#include "engine/core/Event.h"
#include "engine/core/Maths.h"
#include "engine/scene/Component.h"
#include "game/foundation/assets/Holders.h"

namespace engine {
class Button;
class RectTransform;
class Text;
}  // namespace engine

namespace game {

class LocalizedGlyvex;
class LocalizedText;
class Sentence;
class SuitCustomRenderer;
class SuitData;
class SuitEquip;

/// The suits of the hero: to wear, to buy, to try for five minutes after an ad, or to learn how one gets them.
class OutfitMenuManager : public Component {
public:
    // ---- set in content; whatever is missing is left out ----

    Ref<RectTransform> OutfitContainer;
    PrefabSelector OutfitUI_Template;  ///< With an image, a frame and an icon as its first children.
    Ref<SuitCustomRenderer> PreviewSuit;
    Ref<SuitEquip> PlayerSuit;  ///< The hero's when it isn't set.
    Ref<Button> EquipButton, UnlockButton, TryNowButton, LockedButton;
    Ref<Text> CreditsLabel;
    Ref<LocalizedGlyvex> TryNowLabel;  ///< Counts down while the suit is being tried.
    AudioSelector PurchaseAudio, EquipAudio;
    Ref<LocalizedText> SuitName, SuitDescription;
    Ref<RectTransform> MenuRoot;  ///< What is laid out anew; its own rectangle when it isn't set.
    Event<> OnTryNowRequested;    ///< Somebody shows the ad and calls `CompleteTryNow`.
    MessageSelector TrialReplaceMessage, TrialEndedMessage;
    std::shared_ptr<Sentence> TrialEndsSoon;  ///< A short message, ten seconds before.
    int SelectedSuitIndex = -1;

    static inline bool isAdsAvaialble = true;  ///< An ad for trying a suit is ready.

    std::shared_ptr<SuitData> SelectedSuit() const;
    bool SuitTrialActive() const { return _trialIndex >= 0; }
    int WornIndex() const;  ///< What he has on now.
    const std::vector<Ref<SceneObject>>& SuitButtons() const { return _suitButtons; }

    void SelectSuit(int index, bool force = false);
    void RefreshInterface();
    void ResetPreviewModel();
    void EquipSelected();
    void PurchaseSelected();
    void TryNow();
    void CompleteTryNow();
    void ShowUnlockMessage();
    void TickSuitTrial();  ///< Every frame, also while the page is closed.

private:
    void OnStarted() override;
    void OnEnabled() override;

    Ref<SuitEquip> FindPlayerSuit();
    void BuildSuitList();
    void AddSuitButton(int index);
    void Relayout();
    bool RefreshDetails();
    bool RefreshButtons();
    void RefreshTrialLabel();

    void EquipSuit(int index);
    void BuySuit(int index);
    void StartTrial(int index);
    void AnnounceTrialEnd();
    void EndTrial(bool restore);

    std::vector<Ref<SceneObject>> _suitButtons;  // in the order of the catalogue
    std::vector<int> _suitIndices;
    bool _built = false;
    int _trialIndex = -1;
    bool _trialEndDeferred = false, _isEndAnnounced = false;
    double _trialEndTime = 0;     // real time; 0: not known yet
    int _shownTrialSeconds = -1;  // −1: its usual words
};

}  // namespace game
