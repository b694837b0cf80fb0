#pragma once
#include "engine/core/Event.h"
#include "engine/core/RoutineHandle.h"
#include "engine/scene/Component.h"
#include "game/foundation/assets/Holders.h"
#include "game/pause/PreviewFilm.h"

namespace engine {
class Button;
class Image;
class RawImage;
class RectTransform;
class ScrollView;
class Text;
}  // namespace engine

namespace game {

class LocalizedGlyvex;
class SkillData;
class SkillGroupData;
class SuitCustomRenderer;

/// What the hero has learned, group by group, and what his next level of each brings and costs.
class SkillMenuManager : public Component {
public:
    // ---- set in content; whatever is missing is left out ----

    Ref<SuitCustomRenderer> characterRenderer;
    Ref<RectTransform> Container;
    PrefabSelector SubContainer_Template;  ///< Of a group; its first child has the title.
    PrefabSelector Skill_Template;         ///< With an image; its first children are the level and the icon.
    Ref<RawImage> preview;
    Ref<LocalizedGlyvex> preview_title, preview_description;
    Ref<Text> credits, preview_level;
    Ref<Button> UnlockButton, MaxedButton;
    AudioSelector PurchaseAudio;
    Ref<RectTransform> MenuRoot;  ///< What is laid out anew; its own rectangle when it isn't set.
    Ref<ScrollView> ScrollArea;
    Event<> OnSkillUpdate;  ///< A level has changed while the page is open.
    int SelectedGroupIndex = -1, SelectedSkillIndex = -1;

    /// A skill on the page.
    struct SkillEntry {
        std::shared_ptr<SkillData> Skill;
        Ref<SceneObject> Instance;
        Ref<Image> Background, Fill, Icon;
    };
    struct GroupEntry {
        Ref<SceneObject> Instance;
        std::vector<SkillEntry> Skills;
    };
    const std::vector<GroupEntry>& Groups() const { return _groups; }
    std::shared_ptr<SkillData> SelectedSkill() const;
    Ref<SceneObject> SelectedTile() const;

    void SelectSkill(int groupIndex, int skillIndex, bool force = false);
    void ResetSelected() { SelectSkill(0, 0, true); }
    void ResetSelectionAndScroll();
    void SelectAndScrollTo(std::string_view skillID);  ///< The first skill when there is no such one.
    void ScrollToSelected();
    void ScrollToTop();
    void RefreshInterface();
    void UpgradeSelected();

private:
    void OnStarted() override;
    void OnEnabled() override;
    void OnDisabled() override;

    void BuildSkillList();
    void AddGroup(const SkillGroupData& group);
    SkillEntry AddSkill(const Ref<SceneObject>& parent, const std::shared_ptr<SkillData>& skill, int group, int place);
    const SkillEntry* SelectedEntry() const;
    void OnSkillChanged(SkillData*);

    bool RefreshTiles();
    bool RefreshPreview();
    bool RefreshButtons();
    void Relayout();
    void AfterLayout(bool rebuild);
    Routine FinishLayout(bool rebuild);
    void BuyLevel(const std::shared_ptr<SkillData>& skill);

    std::vector<GroupEntry> _groups;
    bool _built = false;
    RoutineHandle _layoutRoutine;
    PreviewFilm _film;
};

}  // namespace game
