/*
 * Runs the page on which suits are chosen, worn, bought and tried. Starting it builds a tile for
 * each suit and selects the equipped one; afterwards the selected index decides which details and
 * buttons are shown, and RefreshInterface draws them anew from the current state. What he wears is
 * either the equipped suit or, while `_trialIndex` is set, the one on trial. TryNow only asks for
 * an ad, CompleteTryNow starts the trial, and TickSuitTrial must be called regularly to end it.
 */
#include "game/pause/OutfitMenuManager.h"

#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/helpers/GameUtils.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/foundation/time/TavroTimeManager.h"
#include "game/hero/VyrnController.h"
#include "game/hero/VyrnState.h"
#include "game/hero/suits/SuitCustomRenderer.h"
#include "game/hero/suits/SuitData.h"
#include "game/hero/suits/SuitEquip.h"
#include "game/hud/CelebrationBox.h"
#include "game/language/LocalizedGlyvex.h"
#include "game/pause/PageParts.h"
#include "game/pause/PauseMenuManager.h"
#include "game/pause/Shop.h"
#include "game/session/GameManager.h"
#include "game/session/message/MessageBoxInstance.h"
#include "game/session/progress/VariablePass.h"

#include <algorithm>
#include <cmath>

namespace game {

using PageParts::ImageOf, PageParts::Say, PageParts::Show;

namespace {

constexpr Color Worn{1, 1, 1, 0.2f}, NotWorn{0, 0, 0, 0.2f}, SelectedFrame{1, 1, 1, 1}, Frame{0, 0, 0, 0.3f};
constexpr double SecondsAfterFilm = 5;  // that a suit on trial outlasts a film

std::shared_ptr<SuitData> SuitAt(int index) {
    const auto suits = SuitEquip::AllSuits();
    // Null for an index outside the catalogue, the −1 of "nothing selected" included, so callers
    // need only one check.
    return index >= 0 && index < int(suits.size()) ? suits[size_t(index)] : nullptr;
}

}  // namespace

// ---- its life ----

void OutfitMenuManager::OnStarted() {
    FindPlayerSuit();
    // A trial granted earlier may still be running in the pass, while `_trialIndex` starts at −1;
    // both have to agree.
    VariablePass::ClearSuitTrial();
    if (EquipButton) EquipButton->OnClick.Add(this, &OutfitMenuManager::EquipSelected);
    if (UnlockButton) UnlockButton->OnClick.Add(this, &OutfitMenuManager::PurchaseSelected);
    if (TryNowButton) TryNowButton->OnClick.Add(this, &OutfitMenuManager::TryNow);
    if (LockedButton) LockedButton->OnClick.Add(this, &OutfitMenuManager::ShowUnlockMessage);
    BuildSuitList();
    // Forced, so that preview and buttons are filled even if this index was already set. With
    // nothing equipped, −1 is clamped to the first suit.
    SelectSuit(SuitEquip::EquippedIndex(), true);
}

void OutfitMenuManager::OnEnabled() {
    // Before the tiles are built there is nothing to refresh; OnStarted does it then.
    if (!_built) return;
    // Forgets the second last written, so a running countdown is written again even if it hasn't
    // moved.
    _shownTrialSeconds = -1;
    RefreshInterface();
    Relayout();
}

Ref<SuitEquip> OutfitMenuManager::FindPlayerSuit() {
    const Ref<VyrnController> hero = GameManager::IsInitiated() ? GameManager::Instance()->VyrnController : nullptr;
    // Looked up only while none is set, and kept afterwards. Without a hero the result may be
    // null, so callers check it.
    if (!PlayerSuit && hero) PlayerSuit = hero->Object()->FirstInChildren<SuitEquip>(true);
    return PlayerSuit;
}

// ---- the list ----

void OutfitMenuManager::BuildSuitList() {
    if (!OutfitContainer) return Log::Error(*Object(), " has no place for suits");
    for (const Ref<SceneObject>& button : _suitButtons) {
        if (!button) continue;
        // Taken out of its parent first, so the old tile no longer counts in the container's
        // layout, whenever it really goes.
        button->SetParent(nullptr);
        Destroy(button);
    }
    // The two lists run in parallel and must be cleared and filled together.
    _suitButtons.clear();
    _suitIndices.clear();
    const auto suits = SuitEquip::AllSuits();
    if (suits.empty()) return Log::Error("the hero has no suits to choose from");
    for (size_t i = 0; i < suits.size(); ++i)
        if (suits[i]) AddSuitButton(int(i));
    _built = true;
}

void OutfitMenuManager::AddSuitButton(int index) {
    const Ref<SceneObject> tile = SelectorSpawner::SpawnChildSelector(OutfitContainer->Object(), OutfitUI_Template);
    if (!tile) return;
    tile->SetLocalScale(1);
    const Ref<Button> button = tile->GetOrAdd<Button>();
    if (const Ref<Image> plate = tile->Get<Image>()) button->TargetGraphic = plate;
    button->OnClick.Add(this, [this, index] { SelectSuit(index); });
    _suitButtons.push_back(tile);
    // The catalogue index, not the place of the tile: empty entries get no tile, so a catalogue of
    // suit, gap, suit gives 0 and 2 here.
    _suitIndices.push_back(index);
}

void OutfitMenuManager::Relayout() {
    const Ref<RectTransform> root = MenuRoot ? MenuRoot : Object()->Get<RectTransform>();
    if (root && root->Object()->IsActive()) GameUtils::RefreshAllLayouts(root);
}

// ---- choosing ----

std::shared_ptr<SuitData> OutfitMenuManager::SelectedSuit() const { return SuitAt(SelectedSuitIndex); }

// While a suit is on trial the equipped index still names the earlier one; EndTrial relies on that
// to give it back.
int OutfitMenuManager::WornIndex() const { return _trialIndex >= 0 ? _trialIndex : SuitEquip::EquippedIndex(); }

void OutfitMenuManager::SelectSuit(int index, bool force) {
    const int count = int(SuitEquip::AllSuits().size());
    if (count == 0) return;
    // Out of range becomes the nearest end: among 8 suits, −1 selects 0 and 12 selects 7.
    index = std::clamp(index, 0, count - 1);
    if (!force && index == SelectedSuitIndex) return;
    SelectedSuitIndex = index;
    // An empty catalogue entry can be selected but not loaded; the preview then keeps the suit it
    // shows.
    if (PreviewSuit && SelectedSuit()) PreviewSuit->LoadSuit(SelectedSuit());
    RefreshInterface();
}

void OutfitMenuManager::ResetPreviewModel() { SelectSuit(SuitEquip::EquippedIndex(), true); }

void OutfitMenuManager::RefreshInterface() {
    if (SuitEquip::AllSuits().empty()) return;
    bool hasChanged = false;
    for (size_t i = 0; i < _suitButtons.size(); ++i) {
        const SceneObject& tile = *_suitButtons[i];
        const int index = _suitIndices[i];
        // Colours don't count as a change, since they move nothing; only a new icon here calls for
        // a layout.
        if (const Ref<Image> plate = tile.Get<Image>()) plate->Color = index == WornIndex() ? Worn : NotWorn;
        if (const Ref<Image> frame = ImageOf(tile, 0))
            frame->Color = index == SelectedSuitIndex ? SelectedFrame : Frame;
        const Ref<Image> icon = ImageOf(tile, 1);
        const std::shared_ptr<const Sprite> sprite = SuitAt(index) ? SuitAt(index)->Icon : nullptr;
        // Skips just the icon, the last step for a tile; frame and plate are already coloured.
        if (!icon || icon->Sprite == sprite) continue;
        icon->Sprite = sprite;
        icon->SetEnabled(sprite != nullptr);
        hasChanged = true;
    }
    // With |= both calls run whatever came before. A short-circuiting || would leave the buttons
    // stale once the details had changed.
    hasChanged |= RefreshDetails();
    hasChanged |= RefreshButtons();
    if (hasChanged) Relayout();
}

bool OutfitMenuManager::RefreshDetails() {
    const std::shared_ptr<SuitData> suit = SelectedSuit();
    bool hasChanged = Say(SuitName, suit ? suit->Name : nullptr);
    hasChanged |= Say(SuitDescription, suit ? suit->Description : nullptr);
    const std::string price = suit ? Concat(suit->Credits) : "";
    // An unchanged price must still pass on that the name or description changed.
    if (!CreditsLabel || CreditsLabel->Get() == price) return hasChanged;
    CreditsLabel->Set(price);
    return true;
}

bool OutfitMenuManager::RefreshButtons() {
    const std::shared_ptr<SuitData> suit = SelectedSuit();
    // isMissing implies that there is a suit, which guards the `suit->` below. An owned suit shows
    // Equip; a missing one shows Locked if it has its own way of unlocking, otherwise Unlock and
    // perhaps Try. Without a suit, none of them shows.
    const bool isOwned = suit && suit->isUnlocked(), isMissing = suit && !isOwned;
    const bool canBeTried = isMissing && !suit->CustomUnlock && suit->TryUsingAds && isAdsAvaialble;
    bool hasChanged = Show(EquipButton, isOwned);
    hasChanged |= Show(UnlockButton, isMissing && !suit->CustomUnlock);
    hasChanged |= Show(TryNowButton, canBeTried);
    hasChanged |= Show(LockedButton, isMissing && suit->CustomUnlock);
    // Measured against what he has on: during a trial the equipped suit can be clicked too, which
    // leads back to it early.
    if (isOwned && EquipButton) EquipButton->Interactable = SelectedSuitIndex != WornIndex();
    if (canBeTried && TryNowButton) TryNowButton->Interactable = !SuitTrialActive();
    RefreshTrialLabel();
    return hasChanged;
}

// ---- wearing and buying ----

void OutfitMenuManager::EquipSelected() {
    const std::shared_ptr<SuitData> suit = SelectedSuit();
    if (!suit || !suit->isUnlocked()) return;
    // Copied, because the selection may be another one by the time the message box is answered.
    const int index = SelectedSuitIndex;
    if (SuitTrialActive() && _trialIndex != index) {
        // If no box can be made, the suit is put on without asking.
        if (const Ref<MessageBoxInstance> box = MessageBoxInstance::CreateMessageBox(TrialReplaceMessage)) {
            box->OnOkayClick = {this, [this, index] { EquipSuit(index); }};
            return;
        }
    }
    EquipSuit(index);
}

void OutfitMenuManager::EquipSuit(int index) {
    // Checked again, since this may run long after the click, from the box's answer.
    if (!SuitAt(index) || !SuitAt(index)->isUnlocked()) return;
    if (!FindPlayerSuit()) return Log::Error("there is nobody to wear a suit");
    // Ends the trial without giving the earlier suit back, as another is put on right away. It
    // comes before RefreshInterface, which would otherwise still mark the tried suit as worn.
    EndTrial(false);
    PlayerSuit->EquipByIndex(index);
    AudioPlayer::PlayAudioUnpausable(EquipAudio);
    RefreshInterface();
}

void OutfitMenuManager::PurchaseSelected() {
    const std::shared_ptr<SuitData> suit = SelectedSuit();
    if (!suit || suit->isUnlocked() || !suit->IsPurchasable()) return;
    // The index is captured now, so the answer buys the suit that was asked about, whatever is
    // selected by then.
    Shop::Ask(suit->CanAfford(), {this, [this, index = SelectedSuitIndex] { BuySuit(index); }});
}

void OutfitMenuManager::BuySuit(int index) {
    const std::shared_ptr<SuitData> suit = SuitAt(index);
    if (!suit || suit->isUnlocked() || !suit->IsPurchasable()) return;
    // A purchase can fail for other reasons too; the message appears only when credits are
    // lacking.
    if (!suit->Purchase()) {
        if (!suit->CanAfford()) Shop::SayTooExpensive();
        return;
    }
    AudioPlayer::PlayAudioUnpausable(PurchaseAudio);
    // Buying the suit on trial ends the trial without a change back and equips it properly. A
    // trial of any other suit goes on. The comparison must come before EndTrial, which resets the
    // index.
    if (_trialIndex == index) {  // he keeps it on
        EndTrial(false);
        if (FindPlayerSuit()) PlayerSuit->EquipByIndex(index);
    }
    RefreshInterface();
}

void OutfitMenuManager::ShowUnlockMessage() {
    const std::shared_ptr<SuitData> suit = SelectedSuit();
    if (suit && suit->CustomUnlock && suit->UnlockMessage) MessageBoxInstance::CreateMessageBox(suit->UnlockMessage);
}

// ---- trying ----

void OutfitMenuManager::TryNow() {
    const std::shared_ptr<SuitData> suit = SelectedSuit();
    // The same conditions that show the button, asked again because this can also be called from
    // outside.
    const bool canBeTried = suit && !suit->isUnlocked() && !suit->CustomUnlock && suit->TryUsingAds;
    if (canBeTried && isAdsAvaialble && !SuitTrialActive()) OnTryNowRequested();
}

void OutfitMenuManager::CompleteTryNow() {
    const std::shared_ptr<SuitData> suit = SelectedSuit();
    // Asks for ownership again: the suit may have been bought since the ad was requested.
    if (suit && !suit->isUnlocked() && suit->TryUsingAds) StartTrial(SelectedSuitIndex);
}

void OutfitMenuManager::StartTrial(int index) {
    if (!SuitAt(index)) return;
    if (!FindPlayerSuit()) return Log::Error("there is nobody to try a suit");
    _trialIndex = index;
    // Clears what an earlier trial left behind; without it the notice before the end would not
    // come a second time.
    _trialEndDeferred = _isEndAnnounced = false;
    _trialEndTime = 0;
    VariablePass::GrantSuitTrial();
    // Put on directly and not by index, unlike a suit he equips to keep.
    PlayerSuit->Equip(SuitAt(index));
    AudioPlayer::PlayAudioUnpausable(EquipAudio);
    RefreshInterface();
}

/// A film begins and ends with what he wears, and who lies on the ground has other worries; the trial ends some seconds
/// after that.
void OutfitMenuManager::TickSuitTrial() {
    if (!SuitTrialActive()) return;
    RefreshTrialLabel();
    // While the pass still grants the trial, only the notice can be due; everything below is for a
    // trial whose time is up.
    if (VariablePass::SUIT_TRIAL()) return AnnounceTrialEnd();
    const Ref<VyrnState> hero = VyrnState::TryGetInstance();
    if (TavroTimeManager::isInternalPaused() || (hero && (hero->cutsceneMode || hero->IsDead()))) {
        // Emptied in each frame that holds the end back, so the wait starts over afterwards: free
        // at 100, it would end at 105; a pause from 103 to 110 moves that to 115.
        _trialEndTime = 0;
        _trialEndDeferred = true;
        return;
    }
    // Only a trial that was held back gets the extra seconds; otherwise it ends in this very
    // frame.
    if (_trialEndDeferred) {
        if (_trialEndTime <= 0) _trialEndTime = Time::RealNow() + SecondsAfterFilm;
        if (Time::RealNow() < _trialEndTime) return;
    }
    EndTrial(true);
}

void OutfitMenuManager::AnnounceTrialEnd() {
    constexpr float Before = 10;  // seconds
    // The order matters: exchange runs only once ten seconds or less remain. The other way round,
    // the first frame would mark the notice as given and it would never appear.
    if (VariablePass::SuitTrialRemaining() > Before || std::exchange(_isEndAnnounced, true)) return;
    const Ref<CelebrationBox> messages = CelebrationBox::Instance();
    if (messages && TrialEndsSoon) messages->CreateBox(TrialEndsSoon, {}, {}, 0, -1);
}

void OutfitMenuManager::EndTrial(bool restore) {
    if (!SuitTrialActive()) return;
    // Kept for the selection at the end, because `_trialIndex` is emptied first. From then on
    // WornIndex names the equipped suit, so what is redrawn below shows the right one.
    const int tried = _trialIndex;
    _trialEndDeferred = false;
    _trialEndTime = 0;
    _trialIndex = -1;
    VariablePass::ClearSuitTrial();
    RefreshTrialLabel();
    // EquipSuit and BuySuit stop here, since they put on a suit themselves.
    if (!restore) return;
    // A negative index names no suit in the catalogue, so the hero falls back to what EquipSaved
    // gives him.
    if (FindPlayerSuit())
        SuitEquip::EquippedIndex() < 0 ? PlayerSuit->EquipSaved()
                                       : PlayerSuit->EquipByIndex(SuitEquip::EquippedIndex());
    if (const Ref<PauseMenuManager> menu = PauseMenuManager::Instance())
        menu->OpenOutfitSection();
    else
        RefreshInterface();
    SelectSuit(tried);  // that one is for sale
    // The place found among the indices is also the place of the tile, so the focus lands on the
    // suit just tried.
    if (const auto tile = std::ranges::find(_suitIndices, tried); tile != _suitIndices.end())
        EventSystem::Select(_suitButtons[size_t(tile - _suitIndices.begin())]);
    MessageBoxInstance::CreateMessageBox(TrialEndedMessage);
}

void OutfitMenuManager::RefreshTrialLabel() {
    const Ref<Text> text = TryNowLabel ? TryNowLabel->Object()->Get<Text>() : nullptr;
    if (!text) return;
    // The countdown stands only on the tried suit. Anywhere else the usual words return, once: the
    // exchange leaves −1, and later frames find nothing to undo.
    if (!SuitTrialActive() || _trialIndex != SelectedSuitIndex) {
        if (std::exchange(_shownTrialSeconds, -1) >= 0) TryNowLabel->RefreshText(Language::EN);
        return;
    }
    // Rounded up, so 0.3 seconds still read 0:01 and 0:00 means that it is over.
    const int seconds = int(std::ceil(VariablePass::SuitTrialRemaining()));
    // This may run every frame, but the text is written only when the second changes.
    if (std::exchange(_shownTrialSeconds, seconds) == seconds) return;
    // 126 seconds give 2 and 6, with ":0" between them: "2:06".
    text->Set(Concat(seconds / 60, seconds % 60 < 10 ? ":0" : ":", seconds % 60));
}

}  // namespace game
