/*
 * Lists all cards as rows and shows the details of the selected one. The rows are built once, when
 * the page is first enabled with a preset and a place for them; each enabling then selects the
 * first. Every selection goes through Select, which recolours the rows and passes the card to
 * ShowDetails. The preview film is only requested there; OnFrame starts it and keeps it off while
 * a card lies over the page.
 */
#include "game/tutorial/TutorialMenuManager.h"

#include "engine/core/Log.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Selectable.h"
#include "game/language/LocalizedGlyvex.h"
#include "game/tutorial/InstructionHolder.h"
#include "game/tutorial/InstructionPanelManager.h"

namespace game {

void TutorialEntry::Init(std::shared_ptr<InstructionData> card) {
    Data = std::move(card);
    Object()->Name = Data->Name;
    if (Title) Title->SetSentence(Data->Title);
    SetSelected(false);
}

void TutorialEntry::SetSelected(bool selected) {
    // Background and words change together, so that the text stays readable: dark on white, or
    // white on dark.
    if (Background) Background->Color = selected ? SELECTED : DESELECTED;
    const Ref<Graphic> words = Title ? Title->Object()->Get<Graphic>() : nullptr;
    if (words) words->Color = selected ? TEXT_SELECTED : TEXT_DESELECTED;
}

// ---- the page ----

void TutorialMenuManager::OnCreated() {
    if (ViewButton) ViewButton->OnClick.Add(this, &TutorialMenuManager::OnViewClick);
    // Only copies of it are shown, and Build switches those on one by one.
    if (EntryPreset) EntryPreset->Object()->SetActive(false);
}

void TutorialMenuManager::OnEnabled() {
    Build();
    Select(0);
}

void TutorialMenuManager::Build() {
    if (built) return;
    // Leaves built unset, so the next enabling tries again.
    if (!EntryPreset || !Content) return Log::Warning(*Object(), " has no rows for its cards");
    built = true;
    for (const std::shared_ptr<InstructionData>& card : InstructionHolder::GetAll()) {
        const Ref<TutorialEntry> row =
            Instantiate(Ref<SceneObject>(EntryPreset->Object()), Ref<SceneObject>(Content->Object()))
                ->Get<TutorialEntry>();
        row->Object()->SetActive(true);
        row->Init(card);
        // Taken before the push, the size is the index this row is about to get: 0 for the first.
        // It is copied, as rows goes on growing.
        if (row->Button) row->Button->OnClick.Add(this, [this, index = int(rows.size())] { Select(index); });
        rows.push_back(row);
    }
    Canvas::UpdateAll();
}

std::shared_ptr<InstructionData> TutorialMenuManager::Selected() const {
    return selectedIndex < 0 ? nullptr : rows[size_t(selectedIndex)]->Data;
}

void TutorialMenuManager::Select(int index) {
    // With three rows, 3 and -1 both become -1; so does 0 in an empty list. Selected relies on
    // this when it indexes rows.
    selectedIndex = index >= 0 && index < int(rows.size()) ? index : -1;
    for (int i = 0; i < int(rows.size()); ++i) rows[size_t(i)]->SetSelected(i == selectedIndex);
    ShowDetails(Selected());
}

void TutorialMenuManager::ShowDetails(const std::shared_ptr<InstructionData>& card) {
    // The old film ends before the new one is requested, also when the new card has none.
    _film.Stop();
    if (PreviewContainer) PreviewContainer->SetActive(card != nullptr);
    if (ViewButton) ViewButton->Interactable = card != nullptr;
    if (DescriptionText) {
        DescriptionText->SetSentence(card ? card->Description : nullptr);
        DescriptionText->Object()->SetActive(card && card->Description);
    }
    _film.Want(PreviewVideoImage, card ? card->PreviewVideo : nullptr);
}

/// The film begins as soon as its picture has a size, and comes back after a card was shown over the page.
void TutorialMenuManager::OnFrame() {
    // Asked again every frame, which is what brings the film back after OnViewClick stopped it.
    if (!InstructionPanelManager::IsShowing()) _film.Play(PreviewVideoImage);
}

void TutorialMenuManager::OnViewClick() {
    if (!Selected()) return;
    // Keeps the preview from running behind the same film on the card.
    _film.Stop();
    InstructionPanelManager::Show(Selected());
}

void TutorialMenuManager::ResetSelectionAndScroll() {
    _film.Stop();
    if (Scroll) Scroll->SetNormalizedPosition({0, 1});
    Select(0);
}

}  // namespace game
