/*
 * Runs the page of the hero's powers: a list of projectiles, a list of interactions, and a preview
 * with a film of the entry clicked last. A click just previews; a separate button equips the
 * previewed entry, or leads to the skill that unlocks it. `_openList` decides which list is seen
 * and what those buttons act on. Interactions are kept apart for the good and the evil mode, so a
 * change of mode or of a skill repaints the entries and publishes the icon again. Changes of
 * layout go through Relayout, which also lets the film start once sizes are settled.
 */
#include "game/pause/VyrnMenuManager.h"

#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/platform/Preferences.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "game/foundation/helpers/CanvasGroupExtensions.h"
#include "game/foundation/helpers/GameUtils.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/hero/VyrnController.h"
#include "game/hero/VyrnState.h"
#include "game/hero/skills/SkillUtils.h"
#include "game/hud/GameplayHUD.h"
#include "game/language/LocalizedText.h"
#include "game/pause/PageParts.h"
#include "game/pause/PauseMenuManager.h"
#include "game/session/GameManager.h"
#include "game/session/catalogue/VyrnInteractionData.h"
#include "game/session/catalogue/VyrnProjectile.h"
#include "game/session/catalogue/VyrnResource.h"
#include "game/session/progress/ProgressStore.h"
#include "game/view/CameraFeel.h"

#include <algorithm>

namespace game {

using PageParts::Show;

namespace {

constexpr float SlideRate = 9, RisesBy = 100;
constexpr Color Chosen = UiColors::White01, Other = UiColors::Black07, ChosenRandom = UiColors::Red015;
constexpr float OffMode = 0.5f;  // how much of a toggle's white is left while it isn't on

bool IsGood() {
    const Ref<VyrnState> hero = VyrnState::TryGetInstance();
    // Without a hero the page behaves as in the good mode.
    return !hero || hero->GoodMode();
}

std::shared_ptr<VyrnInteractionData> InteractionAt(bool good, int index) {
    const VyrnResource::InteractionList all = VyrnResource::Interactions(good);
    // Null for an index out of range and for an empty place in the list. Callers have to tell
    // these from the random choice themselves.
    return index >= 0 && index < int(all.size()) ? all[size_t(index)] : nullptr;
}

/// For a mode without anything unlocked: the first one there is, to show how it is unlocked.
int ToPreview(bool good, int selected) {
    // Other choices pass unchanged, the random one included. With nothing selected, a list of
    // {null, A, B} gives 1, and a list without any interaction gives the random entry.
    if (selected != GameConstants::NO_INTERACTION) return selected;
    const VyrnResource::InteractionList all = VyrnResource::Interactions(good);
    const auto first = std::ranges::find_if(all, [](const auto& one) { return one != nullptr; });
    return first == all.end() ? GameConstants::RANDOM_INTERACTION : int(first - all.begin());
}

const std::vector<std::shared_ptr<VyrnProjectile>>& AllProjectiles() { return VyrnResource::Data()->Projectiles; }

std::shared_ptr<VyrnProjectile> ProjectileAt(int index) {
    return index >= 0 && index < int(AllProjectiles().size()) ? AllProjectiles()[size_t(index)] : nullptr;
}

void SetIcon(const Ref<Button>& button, std::shared_ptr<const Sprite> icon) {
    // The icon sits on the button's first child, not on the button's own plate, which Paint
    // colours.
    if (const Ref<Image> image = button ? PageParts::ImageOf(*button->Object(), 0) : nullptr)
        image->Sprite = std::move(icon);
}

void Paint(const Ref<Button>& entry, const Color& color, bool isPreviewed) {
    if (const Ref<Image> plate = entry->Object()->Get<Image>()) plate->Color = color;
    // The second child is the mark of the previewed entry. Colour says what is equipped, so the
    // two can be on different entries.
    if (entry->Object()->Children().size() > 1) entry->Object()->Children()[1]->SetActive(isPreviewed);
}

}  // namespace

// ---- its life ----

void VyrnMenuManager::OnStarted() {
    _pauseMenu = Scene::First<PauseMenuManager>(true);
    if (RightPanel) _rightPanelRect = RightPanel->Object()->Get<RectTransform>();
    if (VyrnBeamButton) VyrnBeamButton->OnClick.Add(this, [this] { ToggleVyrnMenuOptions(Projectiles); });
    if (InteractionButton) InteractionButton->OnClick.Add(this, [this] { ToggleVyrnMenuOptions(Interactions); });
    if (EquipButton)
        EquipButton->OnClick.Add(
            this, [this] { _openList == Interactions ? EquipPreviewedInteraction() : EquipPreviewedProjectile(); });
    if (UnlockButton) UnlockButton->OnClick.Add(this, &VyrnMenuManager::UnlockPreviewed);
    // The lists are built before the stored choice is applied, because OnProjectileClick paints
    // the buttons made here.
    BuildProjectiles();
    BuildInteractions();
    Show(VyrnMenu, false);

    _equippedProjectile = Preferences::Int(GameConstants::SELECTED_PROJECTILE);
    if (!ProjectileAt(_equippedProjectile)) _equippedProjectile = 0;  // stored by somebody who had more of them
    // Loads the stored projectile into the hero's laser and sets the icon. For a locked one it
    // does nothing, yet the index is kept and previewed below.
    EquipProjectile(_equippedProjectile);
    OnProjectileClick(_equippedProjectile);
    for (const bool good : {true, false})
        if (const Ref<Image> side = GoodEvilToggle[good ? 0 : 1])
            if (const Ref<Button> button = side->Object()->Get<Button>())
                button->OnClick.Add(this, [this, good] { SetGoodMode(good); });
    ShowGoodMode(IsGood());
}

void VyrnMenuManager::OnEnabled() {
    // Both events outlive this page's being enabled, so OnDisabled has to remove the same two
    // listeners.
    VyrnState::OnGoodModeChanged.Add(this, &VyrnMenuManager::OnGoodModeChanged);
    SkillUtils::OnSkillChanged.Add(this, &VyrnMenuManager::OnSkillChanged);
}

void VyrnMenuManager::OnDisabled() {
    VyrnState::OnGoodModeChanged.Remove(this, &VyrnMenuManager::OnGoodModeChanged);
    SkillUtils::OnSkillChanged.Remove(this, &VyrnMenuManager::OnSkillChanged);
    _film.Stop();
}

// ---- the entries ----

Ref<Button> VyrnMenuManager::AddEntry(const Ref<Button>& form, const Ref<SceneObject>& parent,
                                      std::shared_ptr<const Sprite> icon) {
    const Ref<Button> entry = Instantiate(form, parent);
    // Switched on explicitly, since the copy may take over an inactive state from its form.
    entry->Object()->SetActive(true);
    SetIcon(entry, std::move(icon));
    return entry;
}

void VyrnMenuManager::BuildProjectiles() {
    if (!VyrnProjectileInstance) return;
    const Ref<SceneObject> parent(VyrnProjectileInstance->Object()->Parent());
    for (int i = 0; i < int(AllProjectiles().size()); ++i) {
        const Ref<Button> entry = AddEntry(VyrnProjectileInstance, parent, ProjectileAt(i)->Icon);
        entry->OnClick.Add(this, [this, i] { OnProjectileClick(i); });
        // A button's place here equals its projectile's index; OnProjectileClick compares the two
        // when it paints.
        _projectileButtons.push_back(entry);
    }
    VyrnProjectileInstance->Object()->SetActive(false);
}

void VyrnMenuManager::BuildInteractions() {
    if (!InteractionInstance_Template) return;
    const Ref<SceneObject> parent = InteractionContainer
                                        ? InteractionContainer
                                        : Ref<SceneObject>(InteractionInstance_Template->Object()->Parent());
    _randomButton = AddEntry(InteractionInstance_Template, parent, RandomInteractionIcon);
    _randomButton->OnClick.Add(this, [this] { OnInteractionClick(GameConstants::RANDOM_INTERACTION); });
    for (const bool good : {true, false})
        for (int i = 0; i < int(VyrnResource::Interactions(good).size()); ++i) {
            const auto interaction = InteractionAt(good, i);
            const Ref<Button> entry =
                AddEntry(InteractionInstance_Template, parent, interaction ? interaction->Icon : nullptr);
            // An empty place still gets a button, though a hidden one. Leaving it out would shift
            // the later buttons away from their interactions' indices.
            entry->Object()->SetActive(interaction != nullptr);
            entry->OnClick.Add(this, [this, i] { OnInteractionClick(i); });
            (good ? _goodButtons : _evilButtons).push_back(entry);
        }
    InteractionInstance_Template->Object()->SetActive(false);
    // Set before RefreshLists, which marks the previewed entry.
    _previewedInteraction = ToPreview(IsGood(), VyrnResource::SelectedInteraction(IsGood()));
    RefreshLists();
    PublishIcon();
}

// ---- opening and closing ----

void VyrnMenuManager::ToggleVyrnMenu(bool active) {
    if (_pauseMenu && _pauseMenu->Pause != active) {
        // The pause is changed first. If the pause menu doesn't follow, the method returns with
        // this page as it was.
        _pauseMenu->SetPause(active, true);
        if (_pauseMenu->Pause != active) return;  // it has only closed a page of its own
    }
    Show(VyrnMenu, active);
    // This page uses the pause menu's pause but not its contents, so those are hidden both on
    // opening and on closing.
    if (_pauseMenu) Show(_pauseMenu->PauseMenu, false);
    if (active) {
        // Toggling the list that is still open closes it, so the page starts with the power menu.
        if (_openList != None) ToggleVyrnMenuOptions(_openList);
        VyrnMenuSelected = false;
        ShowLayout(None);
    } else {
        _film.Stop();
    }
    CameraFeel::SetBlur(active);
    GameplayHUD::HideGameplayUI(active, this);
}

// Unlike ToggleVyrnMenu, this leaves the pause and the blur alone. It clears the open list itself,
// so the next opening has nothing to toggle.
void VyrnMenuManager::CloseFromPauseMenu() {
    if (!isActive()) return;
    Show(VyrnMenu, false);
    VyrnMenuSelected = false;
    _openList = None;
    _film.Stop();
    GameplayHUD::HideGameplayUI(false, this);
}

void VyrnMenuManager::ToggleVyrnMenuOptions(int list) {
    _film.Stop();
    // Asking for the open list closes it; asking for the other one switches over directly.
    const bool opens = list != _openList;
    _openList = opens ? list : None;
    VyrnMenuSelected = opens;
    // `_openList` has to be set by now: RefreshButtons reads it here and again in the click below.
    ShowLayout(_openList);
    // The preview goes back to what is selected or equipped, so an entry that was merely looked at
    // is forgotten. After closing, the projectile branch runs.
    if (_openList == Interactions)
        OnInteractionClick(VyrnResource::SelectedInteraction(IsGood()));
    else
        OnProjectileClick(_equippedProjectile);
    ResetAnimation();
}

void VyrnMenuManager::ShowLayout(int list) {
    // Counts on None being negative and on both lists being zero or more.
    Show(PowerMenu, list < 0);
    Show(BeamList, list == Projectiles);
    Show(InteractionList, list == Interactions);
    Show(PreviewContainer, list >= 0);
    RefreshButtons();
    if (list < 0) _film.Stop();
    Relayout();
    ResetAnimation();
}

void VyrnMenuManager::ResetAnimation() {
    // UpdateMe fades the panel in again from here, and its height follows the alpha.
    if (RightPanel) RightPanel->Alpha = 0;
}

void VyrnMenuManager::UpdateMe() {
    if (!RightPanel || !isActive()) return;
    LerpTo(*RightPanel, 1, SlideRate * Time::UnscaledDelta());
    // The height comes from the alpha: 0 gives -100, 0.25 gives -75 and 1 gives 0, so fading and
    // rising end together. The clamp keeps the panel from going past its place.
    const float y = RisesBy * Clamp01(RightPanel->Alpha) - RisesBy;
    _rightPanelRect->SetAnchoredPosition({_rightPanelRect->AnchoredPosition().x, y});
}

// ---- looking at something ----

void VyrnMenuManager::ShowPreview(const std::shared_ptr<Sentence>& name, const std::shared_ptr<Sentence>& description,
                                  std::shared_ptr<VideoClip> film) {
    if (PreviewTitle) PreviewTitle->SetSentence(name);
    if (PreviewDescription) PreviewDescription->SetSentence(description);
    // Handed over here but played from FinishLayout, so a caller has to follow up with Relayout.
    _film.Want(PreviewVideo, std::move(film));
}

void VyrnMenuManager::OnProjectileClick(int index) {
    const std::shared_ptr<VyrnProjectile> projectile = ProjectileAt(index);
    // An unknown index leaves the earlier preview standing.
    if (!projectile) return;
    _previewedProjectile = index;
    for (size_t i = 0; i < _projectileButtons.size(); ++i)
        Paint(_projectileButtons[i], int(i) == _equippedProjectile ? Chosen : Other, int(i) == index);
    ShowPreview(projectile->Name, projectile->Description, projectile->Preview);
    RefreshButtons();
    Relayout();
}

void VyrnMenuManager::OnInteractionClick(int index) {
    const bool good = IsGood();
    // With nothing selected, the first interaction of this mode is shown, so that the unlock
    // button has something to lead to.
    index = ToPreview(good, index);
    if (const std::shared_ptr<VyrnInteractionData> interaction = InteractionAt(good, index)) {
        _previewedInteraction = index;
        ShowPreview(interaction->Name, interaction->Description, interaction->Preview);
    } else {
        // Whatever has no interaction behind it is previewed as the random choice, and the index
        // is brought to that one value for the comparisons elsewhere.
        _previewedInteraction = GameConstants::RANDOM_INTERACTION;
        // The evil mode falls back to the good mode's film when it has none of its own.
        ShowPreview(RandomInteractionName, RandomInteractionDescription,
                    good || !EvilShufflePreview ? GoodShufflePreview : EvilShufflePreview);
    }
    RefreshLists();
    RefreshButtons();
    Relayout();
}

// Repaints the entries of both modes and returns whether one appeared or vanished. Colours alone
// don't move anything, so callers can skip the layout when it is false.
bool VyrnMenuManager::RefreshLists() {
    const int selected = VyrnResource::SelectedInteraction(IsGood());
    const bool isRandom = selected == GameConstants::RANDOM_INTERACTION;
    bool hasChanged = false;
    for (const bool good : {true, false}) {
        const std::vector<Ref<Button>>& entries = good ? _goodButtons : _evilButtons;
        for (int i = 0; i < int(entries.size()); ++i) {
            const std::shared_ptr<VyrnInteractionData> interaction = InteractionAt(good, i);
            // Both modes have their buttons in the same container; those of the other mode are
            // hidden here.
            const bool shows = interaction && good == IsGood();
            hasChanged |= Show(entries[size_t(i)], shows);
            if (!shows) continue;
            // A random choice lights up each entry it can draw from: with three interactions, two
            // of them unlocked, those two and the random button are coloured.
            const bool takesPart = i == selected || (isRandom && interaction->isUnlocked());
            Paint(entries[size_t(i)], takesPart ? Chosen : Other, i == _previewedInteraction);
        }
    }
    if (_randomButton)
        Paint(_randomButton, isRandom ? ChosenRandom : Other,
              _previewedInteraction == GameConstants::RANDOM_INTERACTION);
    return hasChanged;
}

bool VyrnMenuManager::RefreshButtons() {
    bool canEquip = false, canUnlock = false;
    if (_openList == Interactions) {
        const std::shared_ptr<VyrnInteractionData> interaction = InteractionAt(IsGood(), _previewedInteraction);
        // The random choice needs at least one unlocked interaction. It gets no unlock button,
        // since no single skill stands behind it.
        canEquip = interaction ? interaction->isUnlocked() : VyrnResource::HasUnlockedInteraction(IsGood());
        canUnlock = interaction && !canEquip;
    } else if (_openList == Projectiles && ProjectileAt(_previewedProjectile)) {
        canEquip = ProjectileAt(_previewedProjectile)->isUnlocked();
        canUnlock = !canEquip;
    }
    const bool hasChanged = Show(EquipButton, canEquip);
    // Show stands first so that it runs in any case; after `hasChanged ||` it would be skipped
    // whenever the other button had changed.
    return Show(UnlockButton, canUnlock) || hasChanged;
}

// ---- choosing it ----

void VyrnMenuManager::EquipProjectile(int index) {
    const std::shared_ptr<VyrnProjectile> projectile = ProjectileAt(index);
    // A locked or unknown projectile changes nothing, neither the stored choice nor the laser.
    if (!projectile || !projectile->isUnlocked()) return;
    _equippedProjectile = index;
    Preferences::Set(GameConstants::SELECTED_PROJECTILE, index);
    Preferences::Flush();
    SetIcon(VyrnBeamButton, projectile->Icon);
    // The manager is asked for its instance just when it is initiated. Without a hero the choice
    // is still stored and shown.
    const Ref<VyrnController> hero = GameManager::IsInitiated() ? GameManager::Instance()->VyrnController : nullptr;
    if (hero) hero->Laser.LoadProjectile(projectile, false);
}

void VyrnMenuManager::EquipPreviewedProjectile() {
    const std::shared_ptr<VyrnProjectile> projectile = ProjectileAt(_previewedProjectile);
    if (!projectile || !projectile->isUnlocked()) return;
    EquipProjectile(_previewedProjectile);
    // Repaints the entries with the new equipped index. The toggle after it closes the list and
    // returns to the power menu.
    OnProjectileClick(_previewedProjectile);
    if (_openList != None) ToggleVyrnMenuOptions(_openList);
}

void VyrnMenuManager::EquipPreviewedInteraction() {
    const std::shared_ptr<VyrnInteractionData> interaction = InteractionAt(IsGood(), _previewedInteraction);
    const bool isRandom = _previewedInteraction == GameConstants::RANDOM_INTERACTION;
    // The random choice is refused while nothing is unlocked in this mode, a particular one while
    // it is missing or locked.
    if (isRandom ? !VyrnResource::HasUnlockedInteraction(IsGood()) : !interaction || !interaction->isUnlocked()) return;
    VyrnResource::SetSelectedInteraction(IsGood(), _previewedInteraction);
    Preferences::Flush();
    PublishIcon();
    if (_openList != None) ToggleVyrnMenuOptions(_openList);
    // The single | is on purpose: with || the buttons wouldn't be refreshed whenever the lists had
    // changed.
    if (RefreshLists() | RefreshButtons()) Relayout();
}

void VyrnMenuManager::UnlockPreviewed() {
    std::string skill;
    if (_openList == Interactions) {
        if (const auto interaction = InteractionAt(IsGood(), _previewedInteraction)) skill = interaction->SkillID;
    } else if (const auto projectile = ProjectileAt(_previewedProjectile)) {
        skill = projectile->SkillID;
    }
    // An entry without a skill, or a page without a pause menu, leaves the click without effect.
    if (!skill.empty() && _pauseMenu) _pauseMenu->OpenSkillSection(skill);
}

// ---- kind or cruel ----

void VyrnMenuManager::SetGoodMode(bool good) {
    if (const Ref<VyrnState> hero = VyrnState::TryGetInstance()) hero->SetGoodMode(good);
    // Set here directly, so the toggle is right even when there is no hero to take the mode.
    ShowGoodMode(good);
    ProgressStore::SetGOOD_EVIL(good);
    Preferences::Flush();
}

void VyrnMenuManager::ShowGoodMode(bool good) {
    if (GoodEvilToggle[0]) GoodEvilToggle[0]->Color = White.WithAlpha(good ? 1 : OffMode);
    if (GoodEvilToggle[1]) GoodEvilToggle[1]->Color = White.WithAlpha(good ? OffMode : 1);
}

void VyrnMenuManager::OnGoodModeChanged(bool good) {
    PublishIcon();
    // The random button is made before the other interaction entries; while it is missing there is
    // nothing to repaint, though the icon is published all the same.
    if (!_randomButton) return;
    // With the list open, the whole preview has to change to the new mode's selection, film
    // included. Otherwise the marks of the hidden list are enough.
    if (_openList == Interactions) return OnInteractionClick(VyrnResource::SelectedInteraction(good));
    _previewedInteraction = ToPreview(good, VyrnResource::SelectedInteraction(good));
    if (RefreshLists()) Relayout();
}

void VyrnMenuManager::OnSkillChanged(SkillData*) {
    PublishIcon();
    if (_randomButton && (RefreshLists() | RefreshButtons())) Relayout();
}

// ---- the sign of what he does with people ----

std::shared_ptr<const Sprite> VyrnMenuManager::SelectedInteractionIcon() {
    const int selected = VyrnResource::SelectedInteraction(IsGood());
    // A particular interaction brings its own icon and needs no menu. The icons for the random
    // choice and for none belong to the menu, so without one the result is null.
    if (const auto interaction = InteractionAt(IsGood(), selected)) return interaction->Icon;
    const Ref<VyrnMenuManager> menu = Instance();
    if (!menu) return nullptr;
    return selected == GameConstants::NO_INTERACTION ? menu->NoInteractionIcon : menu->RandomInteractionIcon;
}

void VyrnMenuManager::PublishIcon() {
    const std::shared_ptr<const Sprite> icon = SelectedInteractionIcon();
    SetIcon(InteractionButton, icon);
    // Listeners get the same icon as this page's button, so both show the same choice.
    OnInteractionIconChanged(icon);
}

// ---- layout ----

void VyrnMenuManager::Relayout() {
    if (MenuRoot) GameUtils::RefreshAllLayouts(MenuRoot);
    // A page that isn't active gets just the pass above, and its film isn't started.
    if (!IsActiveAndEnabled()) return;
    // Several calls within one frame leave a single pass waiting, because each stops the one
    // before it.
    _layoutRoutine.Stop();
    StartRoutine(_layoutRoutine, FinishLayout());
}

/// Only then does the film know how large it is.
Routine VyrnMenuManager::FinishLayout() {
    co_await EndOfFrame();
    // Laid out a second time, as sizes may have changed since Relayout; the film is played after
    // it.
    if (MenuRoot) GameUtils::RefreshAllLayouts(MenuRoot);
    _film.Play(PreviewVideo);
}

}  // namespace game
