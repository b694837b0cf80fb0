/*
 * Builds a tile for each skill, shows the details of the chosen one and sells its next level. The
 * choice is two indices into `_groups`, and SelectedEntry turns them into a tile, or null when
 * they point at none. Clicks, skill changes and the opening of a built page lead to
 * RefreshInterface, which renews tiles, preview and buttons and asks for a layout if one of them
 * reports a change. The film comes last, from a routine at the end of the frame, because it needs
 * the finished size of its picture.
 */
#include "game/pause/SkillMenuManager.h"

#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/core/Text.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/helpers/GameUtils.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/hero/skills/SkillUtils.h"
#include "game/hero/suits/SuitCustomRenderer.h"
#include "game/language/LocalizedGlyvex.h"
#include "game/pause/PageParts.h"
#include "game/pause/Shop.h"

#include <algorithm>

namespace game {

using PageParts::ImageOf, PageParts::Say, PageParts::Show;

namespace {

// The marks, which nobody sees, keep the sign in front in Arabic and Hebrew.
constexpr const char *HighlightBegins = " <color=yellow>\u200E", *HighlightEnds = "\u200E</color>";
constexpr Color ChosenTile{1, 1, 1, 0.8f}, OtherTile{1, 1, 1, 0.4f};

Ref<LocalizedText> TitleOf(const SceneObject& group) {
    // The group's first child is its head. A LocalizedGlyvex on the head's own first child is
    // preferred; otherwise the head is searched for a text.
    if (group.Children().empty()) return nullptr;
    const SceneObject& head = *group.Children()[0];
    const Ref<LocalizedGlyvex> title = head.Children().empty() ? nullptr : head.Children()[0]->Get<LocalizedGlyvex>();
    return title ? Ref<LocalizedText>(title) : head.FirstInChildren<LocalizedText>(true);
}

}  // namespace

// ---- its life ----

/// The page may have been asked for a skill before it opened for the first time: that choice stays.
void SkillMenuManager::OnStarted() {
    // Wired before the early return, or a page first opened for a certain skill would have a
    // button that does nothing.
    if (UnlockButton) UnlockButton->OnClick.Add(this, &SkillMenuManager::UpgradeSelected);
    if (_built) return;
    BuildSkillList();
    ResetSelected();
}

void SkillMenuManager::OnEnabled() {
    SkillUtils::OnSkillChanged.Add(this, &SkillMenuManager::OnSkillChanged);
    if (!_built) return;
    RefreshInterface();
    Relayout();
    // Asked for even when RefreshInterface found no change: Relayout passes over an inactive page,
    // so what changed while it was closed still waits for its layout.
    AfterLayout(true);
}

void SkillMenuManager::OnDisabled() {
    SkillUtils::OnSkillChanged.Remove(this, &SkillMenuManager::OnSkillChanged);
    _film.Stop();
}

void SkillMenuManager::OnSkillChanged(SkillData*) {
    RefreshInterface();
    OnSkillUpdate();
}

// ---- the list ----

void SkillMenuManager::BuildSkillList() {
    if (!Container) return Log::Error(*Object(), " has no place for skills");
    for (const GroupEntry& group : _groups) {
        if (!group.Instance) continue;
        // Taken out of the container first, so that the old group doesn't count among its children
        // beside the new ones, whenever Destroy takes effect.
        group.Instance->SetParent(nullptr);
        Destroy(group.Instance);
    }
    _groups.clear();
    if (SkillUtils::AllGroups().empty()) return Log::Error("there are no skills to learn");
    for (const std::shared_ptr<SkillGroupData>& group : SkillUtils::AllGroups())
        if (group && group->Count() > 0) AddGroup(*group);
    // Reached only when there was a container and a group to go through. After a failure it stays
    // false, and SelectAndScrollTo tries to build again.
    _built = true;
}

void SkillMenuManager::AddGroup(const SkillGroupData& group) {
    const Ref<SceneObject> object = SelectorSpawner::SpawnChildSelector(Container->Object(), SubContainer_Template);
    if (!object) return;
    object->SetLocalScale(1);
    if (const Ref<LocalizedText> title = TitleOf(*object); title && group.GroupTitle)
        title->SetSentence(group.GroupTitle);
    GroupEntry entry{object, {}};
    for (const std::shared_ptr<SkillData>& skill : group.Skills) {
        if (!skill) continue;
        // The sizes before the push are the places this tile will have. With skills A, null, B, A
        // gets 0 and B gets 1. A tile that could not be spawned isn't pushed, so the next one
        // takes its number.
        const SkillEntry tile = AddSkill(object, skill, int(_groups.size()), int(entry.Skills.size()));
        if (tile.Instance) entry.Skills.push_back(tile);
    }
    _groups.push_back(std::move(entry));
}

SkillMenuManager::SkillEntry SkillMenuManager::AddSkill(const Ref<SceneObject>& parent,
                                                        const std::shared_ptr<SkillData>& skill, int group, int place) {
    SkillEntry entry{.Skill = skill, .Instance = SelectorSpawner::SpawnChildSelector(parent, Skill_Template)};
    if (!entry.Instance) return entry;
    entry.Instance->SetLocalScale(1);
    entry.Background = entry.Instance->Get<Image>();
    // The template's children count by position: the first is the fill, the second the icon.
    // Either may be missing, and RefreshTiles checks for that.
    entry.Fill = ImageOf(*entry.Instance, 0);
    entry.Icon = ImageOf(*entry.Instance, 1);
    const Ref<Button> button = entry.Instance->GetOrAdd<Button>();
    if (entry.Background) button->TargetGraphic = entry.Background;
    // Indices are captured, not a pointer to the entry, because the entry is still copied into its
    // group and the group moved into the list.
    button->OnClick.Add(this, [this, group, place] { SelectSkill(group, place); });
    return entry;
}

// ---- choosing ----

const SkillMenuManager::SkillEntry* SkillMenuManager::SelectedEntry() const {
    if (SelectedGroupIndex < 0 || size_t(SelectedGroupIndex) >= _groups.size()) return nullptr;
    const std::vector<SkillEntry>& skills = _groups[size_t(SelectedGroupIndex)].Skills;
    // The pointer leads into the vectors, so it holds only until the list is built again.
    return SelectedSkillIndex >= 0 && size_t(SelectedSkillIndex) < skills.size() ? &skills[size_t(SelectedSkillIndex)]
                                                                                 : nullptr;
}

std::shared_ptr<SkillData> SkillMenuManager::SelectedSkill() const {
    return SelectedEntry() ? SelectedEntry()->Skill : nullptr;
}
Ref<SceneObject> SkillMenuManager::SelectedTile() const {
    return SelectedEntry() ? SelectedEntry()->Instance : nullptr;
}

void SkillMenuManager::SelectSkill(int groupIndex, int skillIndex, bool force) {
    if (_groups.empty()) return;
    // Numbers out of range go to the nearest end: group 9 of three becomes 2. If that group is
    // empty, the first filled one is taken with its first skill, and with none filled the
    // selection stays as it was.
    groupIndex = std::clamp(groupIndex, 0, int(_groups.size()) - 1);
    if (_groups[size_t(groupIndex)].Skills.empty()) {
        const auto filled =
            std::ranges::find_if(_groups, [](const GroupEntry& group) { return !group.Skills.empty(); });
        if (filled == _groups.end()) return;
        groupIndex = int(filled - _groups.begin());
        skillIndex = 0;
    }
    // The group has at least one skill by now; std::clamp needs that, as its upper bound must not
    // lie below the lower.
    skillIndex = std::clamp(skillIndex, 0, int(_groups[size_t(groupIndex)].Skills.size()) - 1);
    if (!force && groupIndex == SelectedGroupIndex && skillIndex == SelectedSkillIndex) return;
    SelectedGroupIndex = groupIndex;
    SelectedSkillIndex = skillIndex;
    RefreshInterface();
}

void SkillMenuManager::ResetSelectionAndScroll() {
    ResetSelected();
    ScrollToTop();
}

void SkillMenuManager::SelectAndScrollTo(std::string_view skillID) {
    if (!_built) BuildSkillList();
    // An empty id skips the search and, like one that isn't found, ends in the reset below.
    for (size_t group = 0; group < _groups.size() && !skillID.empty(); ++group) {
        const std::vector<SkillEntry>& skills = _groups[group].Skills;
        for (size_t i = 0; i < skills.size(); ++i) {
            if (skills[i].Skill->unique_id != skillID) continue;
            // Forced, so that a list built just now is refreshed even if the indices already
            // match.
            SelectSkill(int(group), int(i), true);
            EventSystem::Select(skills[i].Instance);  // or keys would begin at another one, and look at that
            return ScrollToSelected();
        }
    }
    ResetSelectionAndScroll();
}

void SkillMenuManager::ScrollToTop() {
    if (!ScrollArea) return;
    if (ScrollArea->Content) ScrollArea->Content->SetAnchoredPosition({ScrollArea->Content->AnchoredPosition().x, 0});
    ScrollArea->SetNormalizedPosition({0, 1});
}

/// The tile comes to the middle, as far as the list goes.
void SkillMenuManager::ScrollToSelected() {
    if (!ScrollArea || !ScrollArea->Content || !SelectedTile()) return;
    const RectTransform& content = *ScrollArea->Content;
    const RectTransform& window =
        ScrollArea->Viewport ? *ScrollArea->Viewport : *ScrollArea->Object()->Get<RectTransform>();
    // Sizes and positions are read straight after, so layouts still waiting have to be done first.
    Canvas::UpdateAll();
    const float height = window.Size().y, hidden = content.Size().y - height;
    // When the whole list fits there is nothing to scroll, and `hidden` could not serve as a
    // divisor below.
    if (hidden <= 0) return ScrollToTop();
    const float tile = content.FromScreen(SelectedTile()->Get<RectTransform>()->ScreenArea().Center()).y;
    // `above` is how much of the list lies over the window. With a content of 1000, a window of
    // 400 and a tile 500 below the top, it is 500 - 200 = 300 of 600 hidden, so the position is
    // 0.5. A tile 100 below the top gives -100, clamped to 0, and the position is 1, the top.
    const float above = std::clamp(content.Area().Max.y - tile - height / 2, 0.f, hidden);
    ScrollArea->SetNormalizedPosition({0, 1 - above / hidden});
}

// ---- what shows ----

void SkillMenuManager::RefreshInterface() {
    bool hasChanged = RefreshTiles();
    // `|=` and not `||`: each part must be refreshed even when an earlier one has already changed.
    hasChanged |= RefreshPreview();
    hasChanged |= RefreshButtons();
    if (hasChanged) Relayout();
    // With no change a waiting routine is left alone. Starting it again with false would cancel a
    // layout that it still owes.
    if (hasChanged || !_layoutRoutine) AfterLayout(hasChanged);
}

bool SkillMenuManager::RefreshTiles() {
    bool hasChanged = false;
    for (const GroupEntry& group : _groups)
        for (const SkillEntry& entry : group.Skills) {
            // The chosen tile is known by its address. Colour and fill don't alter the layout, so
            // only another icon counts as a change.
            if (entry.Background) entry.Background->Color = &entry == SelectedEntry() ? ChosenTile : OtherTile;
            if (entry.Fill) entry.Fill->FillAmount = entry.Skill->Normalized();
            if (!entry.Icon || entry.Icon->Sprite == entry.Skill->Icon) continue;
            entry.Icon->Sprite = entry.Skill->Icon;
            entry.Icon->SetEnabled(entry.Skill->Icon != nullptr);
            hasChanged = true;
        }
    return hasChanged;
}

bool SkillMenuManager::RefreshPreview() {
    // Without a skill each part gets its empty value: no film, no sentences, a cost of 0 and no
    // level.
    const std::shared_ptr<SkillData> skill = SelectedSkill();
    bool hasChanged = _film.Want(preview, skill ? skill->PreviewVideo : nullptr);
    hasChanged |= Say(preview_title, skill ? skill->Title : nullptr);
    if (preview_description) {
        const SkillData::LevelStep step = skill ? skill->PreviewStep() : SkillData::LevelStep{};
        const std::string tail = step.Tail.empty() ? "" : Concat(HighlightBegins, step.Tail, HighlightEnds);
        // Say leaves a sentence alone that is already set, so a new tail by itself needs this
        // refresh. If the sentence changes too, Say sets it with the tail already in place.
        if (std::exchange(preview_description->tail, tail) != tail && preview_description->Sentence == step.Description)
            preview_description->RefreshText(Language::EN);
        hasChanged |= Say(preview_description, step.Description);
    }
    if (credits) credits->Set(Concat(skill ? skill->NextCost() : 0));
    if (preview_level) preview_level->Set(skill ? Concat(skill->CurrentLevel(), " / ", skill->LevelCount()) : "");
    return hasChanged;
}

bool SkillMenuManager::RefreshButtons() {
    const std::shared_ptr<SkillData> skill = SelectedSkill();
    // At most one of the two shows, and without a skill neither does.
    bool hasChanged = Show(MaxedButton, skill && skill->IsMaxed());
    hasChanged |= Show(UnlockButton, skill && !skill->IsMaxed());
    if (skill && UnlockButton) UnlockButton->Interactable = skill->CanPurchase();
    return hasChanged;
}

void SkillMenuManager::Relayout() {
    const Ref<RectTransform> root = MenuRoot ? MenuRoot : Object()->Get<RectTransform>();
    if (root && root->Object()->IsActive()) GameUtils::RefreshAllLayouts(root);
}

void SkillMenuManager::AfterLayout(bool rebuild) {
    // A closed page starts no routine; OnEnabled asks again when it opens.
    if (!IsActiveAndEnabled()) return;
    _layoutRoutine.Stop();
    StartRoutine(_layoutRoutine, FinishLayout(rebuild));
}

/// Only then does the film know how large it is.
Routine SkillMenuManager::FinishLayout(bool rebuild) {
    co_await EndOfFrame();
    if (rebuild) Relayout();
    // After a refresh that altered neither film nor size, Play lets the running film go on.
    _film.Play(preview);
}

// ---- learning ----

void SkillMenuManager::UpgradeSelected() {
    const std::shared_ptr<SkillData> skill = SelectedSkill();
    // The skill is captured rather than looked up later, so the player's consent buys what he was
    // asked about, even if the choice has moved. A skill that can't be purchased does nothing
    // here, while one that is too expensive brings Shop's message.
    if (skill && skill->CanPurchase()) Shop::Ask(skill->CanAfford(), {this, [this, skill] { BuyLevel(skill); }});
}

void SkillMenuManager::BuyLevel(const std::shared_ptr<SkillData>& skill) {
    // Checked again, because the skill may have changed while the box was waiting for an answer.
    if (!skill->CanPurchase()) return;
    if (!skill->Purchase()) {
        // Only a lack of credits is explained to the player; after another failure the method ends
        // silently, without the sound or the hero's sequence.
        if (!skill->CanAfford()) Shop::SayTooExpensive();
        return;
    }
    AudioPlayer::PlayAudioUnpausable(PurchaseAudio);
    if (characterRenderer) characterRenderer->PowerUpSeq();
}

}  // namespace game
