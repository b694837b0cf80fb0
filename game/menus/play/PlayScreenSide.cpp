/*
 * Turns presses on one card into a choice among the cards or a start of the game. A press on a
 * card that isn't selected asks the owner to select it; a press on the selected one goes to
 * Launch, as do story plus and a chapter picked in the timeline. Launch writes the choice into the
 * current VariablePass before it starts loading, so the choice is complete by then. Refresh sets
 * the locked panel, buttons and label from VariablePass whenever the card is enabled.
 */
#include "game/menus/play/PlayScreenSide.h"

#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Selectable.h"
#include "game/foundation/helpers/GameUtils.h"
#include "game/language/LocalizedText.h"
#include "game/menus/LoadingScreenManager.h"
#include "game/menus/MainMenuManager.h"
#include "game/menus/play/PlayScreenSides.h"
#include "game/menus/play/PlayScreenTimeline.h"
#include "game/session/message/MessageBoxInstance.h"
#include "game/session/progress/ProgressStore.h"
#include "game/session/progress/VariablePass.h"

namespace game {

void PlayScreenSide::OnCreated() {
    if (!Owner) Owner = Object()->InParents<PlayScreenSides>();
}

void PlayScreenSide::OnEnabled() {
    // OnDisabled removes exactly what is added here, so a card that is switched off and on again
    // doesn't answer twice.
    if (SelectButton) SelectButton->OnClick.Add(this, &PlayScreenSide::OnSelectPressed);
    if (ExtraButton) ExtraButton->OnClick.Add(this, &PlayScreenSide::OnExtraPressed);
    if (TimelineButton) TimelineButton->OnClick.Add(this, &PlayScreenSide::OpenTimeline);
    Refresh();
}

void PlayScreenSide::OnDisabled() {
    if (SelectButton) SelectButton->OnClick.Remove(this, &PlayScreenSide::OnSelectPressed);
    if (ExtraButton) ExtraButton->OnClick.Remove(this, &PlayScreenSide::OnExtraPressed);
    if (TimelineButton) TimelineButton->OnClick.Remove(this, &PlayScreenSide::OpenTimeline);
}

bool PlayScreenSide::Locked() const { return Mode == PlaySideMode::FreeMode && !VariablePass::FREEMODE_UNLOCKED(); }

void PlayScreenSide::Refresh() {
    if (LockedPanel) LockedPanel->SetActive(Locked());
    if (Mode == PlaySideMode::FreeMode) {
        RefreshIncidentsLabel();
        return;
    }
    if (ExtraButton) ExtraButton->Object()->SetActive(VariablePass::STORYMODE_PLUS());
    if (TimelineButton) TimelineButton->Object()->SetActive(VariablePass::STORYMODE_PLUS_COMPLETED());
}

// ---- what the player presses ----

void PlayScreenSide::OnSelectPressed() {
    if (Locked() || !Owner) return;
    const int index = Owner->IndexOf(this);
    if (index < 0) return;
    // The index is compared before Select changes it: with card 0 open, pressing card 1 only
    // selects 1, and the next press launches.
    if (Owner->SelectedIndex() == index)
        Launch(false, 0);
    else
        Owner->Select(index);
}

void PlayScreenSide::OnExtraPressed() {
    if (Mode == PlaySideMode::FreeMode) {
        VariablePass::SetFREEMODE_INCIDENTS(!VariablePass::FREEMODE_INCIDENTS());
        RefreshIncidentsLabel();
    } else if (VariablePass::STORYMODE_PLUS_COMPLETED()) {
        ConfirmResetStoryPlus();
    } else {
        Launch(true, 0);
    }
}

void PlayScreenSide::ConfirmResetStoryPlus() {
    // Without a message to ask with, nothing is cleared and the finished story plus stays as it
    // is.
    if (!ResetStoryModePlusMessage) return Log::Warning(*Object(), " can't ask before story plus begins anew");
    if (const Ref<MessageBoxInstance> box = MessageBoxInstance::CreateMessageBox(ResetStoryModePlusMessage))
        box->OnOkayClick = {this, &PlayScreenSide::RestartStoryPlus};
}

void PlayScreenSide::RestartStoryPlus() {
    ProgressStore::ClearMainQuest(VariablePass::STORYMODE_PLUS_SAVE_SLOT);
    Launch(true, 0);
}

void PlayScreenSide::OpenTimeline() {
    if (Timeline)
        Timeline->Open();
    else
        Log::Warning(*Object(), " has no list of chapters");
}

void PlayScreenSide::RefreshIncidentsLabel() {
    const auto& sentence = VariablePass::FREEMODE_INCIDENTS() ? IncidentsOnSentence : IncidentsOffSentence;
    // A missing sentence leaves the label with the text it had.
    if (!IncidentsLabel || !sentence) return;
    IncidentsLabel->SetSentence(sentence);
    RelayoutBottomBar();
}

void PlayScreenSide::RelayoutBottomBar() {
    // Falls back to the extra button's own rectangle when no bar is set.
    const Ref<RectTransform> root = BottomBar || !ExtraButton ? BottomBar : ExtraButton->Object()->Get<RectTransform>();
    GameUtils::RefreshAllLayouts(root);
}

// ---- into the game ----

void PlayScreenSide::LaunchReplay(int chapter) {
    // Launch reads chapter 0 as no replay, so only numbers from 1 pass.
    if (Mode == PlaySideMode::Story && chapter > 0) Launch(false, chapter);
}

void PlayScreenSide::Launch(bool storyPlus, int chapter) {
    const Ref<LoadingScreenManager> loading = LoadingScreenManager::Instance();
    if (loading && loading->IsLoading()) return;  // what is on its way stays as it was chosen
    const bool story = Mode == PlaySideMode::Story;
    const Ref<VariablePass> chosen = VariablePass::Current();
    // All three are written at each launch, so nothing stays behind from an earlier choice. Free
    // mode gives true, false, 0; a replay of chapter 3 gives false, false, 3.
    chosen->_freeMode = !story;
    chosen->_storyModePlus = storyPlus && story;
    chosen->_replayChapter = story ? chapter : 0;
    if (loading)
        loading->StartLoading();
    else if (const Ref<MainMenuManager> menu = MainMenuManager::Instance())
        menu->SetScreen(MenuScreen::LoadingScreen);
    else
        Log::Warning("nothing here leads into the game");
}

}  // namespace game
