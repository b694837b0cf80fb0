#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/OnlyOne.h"
#include "game/foundation/assets/Holders.h"
#include "game/language/Language.h"
#include "game/settings/OptionRow.h"

#include <array>

namespace engine {
class Image;
class RawImage;
class RectTransform;
class ScrollView;
class Texture;
class VideoClip;
class VideoPlayer;
}  // namespace engine

namespace game {

class GO_SettingsPage;
class LocalizedText;

/// The screen of options, and the way to the pages of its scene. It applies everything that the player has chosen when
/// the scene begins, shows a row for each option, and keeps what he changes. Its pages lie below it.
class GameOptionsManager : public Component, public OnlyOne<GameOptionsManager> {
public:
    static constexpr int TabCount = 5;
    enum Tab { Game, Display, Audio, Graphics, Controls };

    // ---- set in content; whatever is missing is left out ----

    Ref<SceneObject> OptionsContainer;      ///< The list of pages, while none is open.
    Ref<SceneObject> GameOptionsContainer;  ///< Holds the open page.
    Ref<Button> GameSettings, DisplaySettings, AudioSettings, GraphicsSettings, ControlSettings;
    PrefabSelector Container_Template;  ///< Rows hang below the first child of its first child.
    PrefabSelector Button_Template, Slider_Template, Separator_Template;  ///< See `OptionRow`.
    PrefabSelector
        Resolution_Template;  ///< Leads from the graphics page to the resolution; its second child is a button.
    PrefabSelector LanguageSelector;
    Ref<SceneObject> PreviewContainer;  ///< What the selected option is about.
    Ref<LocalizedText> DescriptionText;
    Ref<Image> PreviewImage;
    MessageSelector AmbientOcclusion_NotSupport;
    bool LoadSettingsOnStart = true, SaveOnChange = true;

    // ---- pages ----

    const std::array<Ref<GO_SettingsPage>, TabCount>& Pages();
    Ref<GO_SettingsPage> PageOf(std::string_view pageKey);
    int CurrentTab() const { return _currentTab; }  ///< −1: none was open yet.
    void ResolvePages();
    void InitiateUIPanels();  ///< Makes the rows, once.
    void ForceReInitiate();   ///< And again.
    void RefreshRows();
    void SetTab(int tab);
    void OpenTab(int tab);
    void CloseTab(bool save);
    bool isTabOpened() const;
    void ShowResolutionOption();

    // ---- values ----

    void LoadAndApplyAll();
    void LoadAll();
    void ApplyAll();
    void SaveAll();
    void SaveAndClose();
    void FlushSave();  ///< What sliders have changed since the last time.
    void RevertAllToDefault();
    void RevertCurrentTabToDefault();
    static void ApplySavedOptionsOnBoot();
    static void ApplySavedOptions();

    // ---- for other screens ----

    static bool AO_Support();
    static void ShowAO_NotSupported();
    /// False when there is no list to open.
    bool OpenLanguageSelector(Language current, Delegate<void(Language)> onPicked);
    static void PlayVideo(std::shared_ptr<VideoClip> clip, Ref<RawImage> picture, bool loop);
    static void StopVideo();

private:
    struct TabPanel {
        Ref<GO_SettingsPage> Page;
        Ref<Button> TabButton;
        Ref<SceneObject> Container;
        Ref<RectTransform> Content;
    };

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override { StopPlaying(); }

    static Ref<GameOptionsManager> Any();
    void LoadAndApplyOnce();
    bool BuildContainers();
    void BuildRows(TabPanel& tab, bool isGraphics);
    void AddRow(TabPanel& tab, const std::shared_ptr<GO_Option>& option);
    void ShowTabList();
    void ShowOption(Ref<GO_Option> option);
    void OnRowChanged(OptionRow& row);
    void ScrollTo(int tab, const Ref<SceneObject>& row);
    Ref<ScrollView> ScrollOf(int tab) const;
    void RefreshOnLanguage(Language) { RefreshRows(); }
    void OnBackground(bool inBackground);
    void Play(std::shared_ptr<VideoClip> clip, Ref<RawImage> picture, bool loop);
    void StopPlaying();

    std::array<TabPanel, TabCount> _tabs;
    std::array<Ref<GO_SettingsPage>, TabCount> _pages;
    std::vector<std::shared_ptr<OptionRow>> _rows;
    int _currentTab = -1;
    bool _areResolved = false, _areHooked = false, _areContainersBuilt = false, _areBuilt = false;
    bool _isApplied = false;
    bool _isDirty = false;  // saved values wait for the store to be flushed

    std::shared_ptr<Texture> _film;
    Ref<VideoPlayer> _player;
    Ref<RawImage> _filmTarget;
};

}  // namespace game
