#pragma once
#include "engine/core/Event.h"
#include "engine/core/RoutineHandle.h"
#include "engine/scene/OnlyOne.h"
#include "engine/scene/SceneObject.h"
#include "game/language/Sentence.h"
#include "game/pause/PreviewFilm.h"

#include <array>

namespace engine {
class Button;
class CanvasGroup;
class Image;
class RectTransform;
struct Sprite;
}  // namespace engine

namespace game {

class LocalizedText;
class PauseMenuManager;
class SkillData;

/// The menu in which the player chooses the hero's powers while the game waits: his beam, what he does with people whom
/// he has lifted, and whether he is kind.
class VyrnMenuManager : public DispatchedBehaviour, public OnlyOne<VyrnMenuManager> {
public:
    enum List { None = -1, Projectiles, Interactions };

    bool VyrnMenuSelected = false;  ///< A list is open.

    // ---- set in content ----

    Ref<SceneObject> VyrnMenu;    ///< All of it.
    Ref<CanvasGroup> RightPanel;  ///< Slides in when a list opens.
    Ref<SceneObject> PowerMenu, BeamList, InteractionList, PreviewContainer;
    std::array<Ref<Image>, 2> GoodEvilToggle;  ///< Good and evil, each with a button.
    // Entries and these two show what they stand for on their first child; an entry's second child marks it.
    Ref<Button> VyrnBeamButton, InteractionButton;
    Ref<Button> VyrnProjectileInstance, InteractionInstance_Template;  ///< Copied for each entry.
    Ref<SceneObject> InteractionContainer;                             ///< The template's parent when it isn't set.
    std::shared_ptr<const Sprite> RandomInteractionIcon, NoInteractionIcon;
    std::shared_ptr<Sentence> RandomInteractionName, RandomInteractionDescription;
    std::shared_ptr<VideoClip> GoodShufflePreview, EvilShufflePreview;
    Ref<LocalizedText> PreviewTitle, PreviewDescription;
    Ref<RawImage> PreviewVideo;
    Ref<Button> UnlockButton, EquipButton;
    Ref<RectTransform> MenuRoot;

    bool isActive() const { return VyrnMenu && VyrnMenu->IsSwitchedOn(); }
    int OpenList() const { return _openList; }
    void ToggleVyrnMenu() { ToggleVyrnMenu(!isActive()); }
    void ToggleVyrnMenu(bool active);
    void CloseFromPauseMenu();
    void ToggleVyrnMenuOptions(int list);
    void OnProjectileClick(int index);
    void OnInteractionClick(int index);  ///< −1: any that is unlocked.
    void EquipPreviewedProjectile();
    void EquipPreviewedInteraction();
    void ResetAnimation();

    /// Of what he does with people whom he has lifted.
    static std::shared_ptr<const Sprite> SelectedInteractionIcon();
    static inline Event<std::shared_ptr<const Sprite>> OnInteractionIconChanged;

    void UpdateMe() override;

private:
    void OnStarted() override;
    void OnEnabled() override;
    void OnDisabled() override;

    void BuildProjectiles();
    void BuildInteractions();
    Ref<Button> AddEntry(const Ref<Button>& form, const Ref<SceneObject>& parent, std::shared_ptr<const Sprite> icon);
    void ShowLayout(int list);
    void ShowPreview(const std::shared_ptr<Sentence>& name, const std::shared_ptr<Sentence>& description,
                     std::shared_ptr<VideoClip> film);
    bool RefreshLists();
    bool RefreshButtons();
    void EquipProjectile(int index);
    void UnlockPreviewed();
    void SetGoodMode(bool good);
    void ShowGoodMode(bool good);
    void OnGoodModeChanged(bool good);
    void OnSkillChanged(SkillData*);
    void PublishIcon();
    void Relayout();
    Routine FinishLayout();

    std::vector<Ref<Button>> _projectileButtons, _goodButtons, _evilButtons;
    Ref<Button> _randomButton;
    int _openList = None;
    Ref<PauseMenuManager> _pauseMenu;
    int _equippedProjectile = 0, _previewedProjectile = 0, _previewedInteraction = -1;
    Ref<RectTransform> _rightPanelRect;
    PreviewFilm _film;
    RoutineHandle _layoutRoutine;
};

}  // namespace game
