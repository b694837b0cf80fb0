/*
 * Runs the options screen: it finds the pages, makes a panel with rows for each, and moves between
 * the list of tabs and an open one. At creation the stored values are loaded and applied if the
 * screen is set to do so; the rows follow when it is first enabled. A change in a row reaches the
 * option first, then comes back here to refresh the rows and save the page. Sliders are written at
 * once but flushed later, through a flag that closing, disabling, going to the background and
 * quitting look at. Several flags keep the building steps from running twice, even when they call
 * each other.
 */
#include "game/settings/GameOptionsManager.h"

#include "engine/core/Log.h"
#include "engine/platform/Preferences.h"
#include "engine/render/RenderTarget.h"
#include "engine/scene/Application.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Slider.h"
#include "engine/video/VideoPlayer.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/language/LanguageManager.h"
#include "game/language/LanguageSelectorScreen.h"
#include "game/language/LocalizedText.h"
#include "game/session/message/MessageBoxInstance.h"
#include "game/settings/GO_AudioSettings.h"
#include "game/settings/GO_ControlSettings.h"
#include "game/settings/GO_DisplaySettings.h"
#include "game/settings/GO_GameSettings.h"
#include "game/settings/GO_GraphicsSettings.h"
#include "game/settings/UITextWriter.h"

#include <algorithm>

namespace game {

/// Also one whose screen is switched off.
Ref<GameOptionsManager> GameOptionsManager::Any() {
    return Instance() ? Instance() : Scene::First<GameOptionsManager>(true);
}

// ---- its life ----

void GameOptionsManager::OnCreated() {
    ResolvePages();
    // Works without any rows, so the values reach the game before the screen has been opened.
    if (LoadSettingsOnStart) LoadAndApplyOnce();
    Application::OnBackground.Add(this, &GameOptionsManager::OnBackground);
    Application::OnQuit.Add(this, &GameOptionsManager::FlushSave);
}

void GameOptionsManager::OnEnabled() {
    LanguageManager::OnLanguageChanged.Add(this, &GameOptionsManager::RefreshOnLanguage);
    // Does its work the first time only. Later the rows are there already and just need the values
    // that changed while the screen was off.
    InitiateUIPanels();
    RefreshRows();
}

void GameOptionsManager::OnDisabled() {
    LanguageManager::OnLanguageChanged.Remove(this, &GameOptionsManager::RefreshOnLanguage);
    FlushSave();
}

void GameOptionsManager::OnBackground(bool inBackground) {
    if (inBackground) FlushSave();
}

// ---- the pages ----

void GameOptionsManager::ResolvePages() {
    // The flag is set before the work, so that a call which comes back here through Pages, say
    // from a page being hidden below, returns instead of starting over.
    if (std::exchange(_areResolved, true)) return;
    // The last parameter is a null pointer that only tells the lambda which type of page to look
    // for.
    const auto resolve = [this]<class T>(Tab tab, const Ref<Button>& button, T*) {
        // A page that is already known stays, also when ForceReInitiate resolves again.
        if (!_tabs[tab].Page) _tabs[tab].Page = Object()->FirstInChildren<T>(true);
        _tabs[tab].TabButton = button;
        _pages[tab] = _tabs[tab].Page;
    };
    resolve(Game, GameSettings, static_cast<GO_GameSettings*>(nullptr));
    resolve(Display, DisplaySettings, static_cast<GO_DisplaySettings*>(nullptr));
    resolve(Audio, AudioSettings, static_cast<GO_AudioSettings*>(nullptr));
    resolve(Graphics, GraphicsSettings, static_cast<GO_GraphicsSettings*>(nullptr));
    resolve(Controls, ControlSettings, static_cast<GO_ControlSettings*>(nullptr));
    ShowTabList();
}

const std::array<Ref<GO_SettingsPage>, GameOptionsManager::TabCount>& GameOptionsManager::Pages() {
    ResolvePages();
    return _pages;
}

Ref<GO_SettingsPage> GameOptionsManager::PageOf(std::string_view pageKey) {
    for (const Ref<GO_SettingsPage>& page : Pages())
        if (page && page->PageKey() == pageKey) return page;
    return nullptr;
}

// ---- the rows ----

bool GameOptionsManager::BuildContainers() {
    if (_areContainersBuilt) return true;
    // Nothing is marked as built here, so a later call can try again once container and template
    // are set.
    if (!GameOptionsContainer || SelectorUtil::isNull(Container_Template)) return false;
    for (TabPanel& tab : _tabs) {
        tab.Container = SelectorSpawner::SpawnChildSelector(GameOptionsContainer, Container_Template);
        if (!tab.Container) continue;  // it has been reported
        tab.Container->SetActive(false);
        const auto parts = tab.Container->Children();
        const auto inner = parts.empty() ? parts : parts[0]->Children();
        // The rows go into the first child of the container's first child. A template without
        // these two levels leaves Content empty, and the tab gets no rows.
        if (!inner.empty()) tab.Content = inner[0]->Get<RectTransform>();
    }
    return _areContainersBuilt = true;
}

void GameOptionsManager::InitiateUIPanels() {
    if (_areBuilt) return;
    ResolvePages();
    if (!BuildContainers()) return Log::Warning(*Object(), " has no place for options");
    // Has to be set before SetTab below, which calls this method again and would otherwise never
    // come to an end.
    _areBuilt = true;
    for (int i = 0; i < TabCount; ++i) {
        TabPanel& tab = _tabs[size_t(i)];
        // ForceReInitiate resets _areBuilt but not _areHooked, so the buttons keep their one
        // listener and a click doesn't open the tab twice.
        if (tab.TabButton && !_areHooked) tab.TabButton->OnClick.Add(this, [this, i] { OpenTab(i); });
        if (tab.Page && tab.Content) BuildRows(tab, i == Graphics);
    }
    _areHooked = true;
    // A negative _currentTab means that none was opened yet, and the first is prepared.
    // ShowTabList then covers it, so the screen begins with the list.
    SetTab(std::max(_currentTab, 0));
    ShowTabList();
}

void GameOptionsManager::BuildRows(TabPanel& tab, bool isGraphics) {
    // Rows are bound to options, so the stored values are put there first. This doesn't apply
    // them.
    tab.Page->Load();
    if (isGraphics && !SelectorUtil::isNull(Resolution_Template)) {
        const Ref<SceneObject> row = SelectorSpawner::SpawnChildSelector(tab.Content->Object(), Resolution_Template);
        // The button is expected as the second child of the row; with fewer children the row stays
        // without a click.
        const Ref<Button> button = row && row->Children().size() > 1 ? row->Children()[1]->Get<Button>() : nullptr;
        if (button) button->OnClick.Add(this, &GameOptionsManager::ShowResolutionOption);
        EventSystem::OnSelected.Add(this, [this, row] {
            const Ref<SceneObject> selected = EventSystem::Selected();
            const Ref<GO_SettingsPage>& display = _pages[Display];
            if (selected && row && display && selected->IsBelow(*row))
                ShowOption(display->Find(GO_DisplaySettings::RESOLUTION));
        });
    }
    // Hidden options get no row, but the page still loads, saves and applies them.
    for (const std::shared_ptr<GO_Option>& option : tab.Page->Options())
        if (!option->isHidden()) AddRow(tab, option);
}

void GameOptionsManager::AddRow(TabPanel& tab, const std::shared_ptr<GO_Option>& option) {
    const PrefabSelector& form = option->isSeparator() ? Separator_Template
                                 : option->isSlider()  ? Slider_Template
                                                       : Button_Template;
    const Ref<SceneObject> root =
        SelectorUtil::isNull(form) ? nullptr : SelectorSpawner::SpawnChildSelector(tab.Content->Object(), form);
    // A separator is only something to look at. Without an OptionRow it is never refreshed or
    // bound.
    if (!root || option->isSeparator()) return;
    const auto& row = _rows.emplace_back(std::make_shared<OptionRow>());
    row->Bind(option.get(), root, {this, [this](OptionRow& selected) { ShowOption(selected.Option); }},
              {this, &GameOptionsManager::OnRowChanged});
}

void GameOptionsManager::ForceReInitiate() {
    // The rows go first because they refer to options that Build(true) is about to drop. The
    // containers are kept and only emptied.
    _rows.clear();
    _areResolved = _areBuilt = false;
    ResolvePages();
    for (TabPanel& tab : _tabs) {
        if (tab.Page) tab.Page->Build(true);
        if (!tab.Content) continue;
        // Counts down because SetParent takes a row out of the list of children, which would shift
        // those behind it.
        for (size_t i = tab.Content->Object()->Children().size(); i-- > 0;) {
            const Ref<SceneObject> row = tab.Content->Object()->Children()[i];
            row->SetParent(nullptr);
            Destroy(row);
        }
    }
    InitiateUIPanels();
}

void GameOptionsManager::RefreshRows() {
    for (const std::shared_ptr<OptionRow>& row : _rows) row->Refresh();
}

/// One change may move others, as presets do.
void GameOptionsManager::OnRowChanged(OptionRow& row) {
    RefreshRows();
    ShowOption(row.Option);
    if (!SaveOnChange) return;
    const bool isSlider = row.Option->isSlider();  // it comes again with every movement
    // The whole page is saved and not just this option, because the change may have moved others
    // on it. A slider's value is stored without a flush, as flushing with each movement would be
    // costly.
    if (row.Option->Page)
        row.Option->Page->Save(!isSlider);
    else
        row.Option->Save();
    if (!row.Option->Page && !isSlider) Preferences::Flush();
    // A choice was flushed just now, together with what sliders had left waiting, so the flag can
    // be cleared. After a slider it stays set for FlushSave.
    _isDirty = isSlider;
}

void GameOptionsManager::ShowOption(Ref<GO_Option> option) {
    const std::shared_ptr<Sentence> description = option ? option->Description() : nullptr;
    const std::shared_ptr<const Sprite> preview = option ? option->Preview() : nullptr;
    if (DescriptionText) {
        UITextWriter::Set(DescriptionText, description, "");
        DescriptionText->Object()->SetActive(description != nullptr);
    }
    if (PreviewImage) {
        PreviewImage->Sprite = preview;
        PreviewImage->Object()->SetActive(preview != nullptr);
    }
    // While the list of tabs shows, the preview stays away even if the option has something to
    // say.
    if (PreviewContainer) PreviewContainer->SetActive(isTabOpened() && (description || preview));
}

// ---- from page to page ----

void GameOptionsManager::ShowTabList() {
    if (GameOptionsContainer) GameOptionsContainer->SetActive(false);
    if (PreviewContainer) PreviewContainer->SetActive(false);
    if (OptionsContainer) OptionsContainer->SetActive(true);
    // The current tab isn't forgotten here; only what shows is changed.
    for (const Ref<GO_SettingsPage>& page : _pages)
        if (page) page->OnPageHidden();
}

void GameOptionsManager::SetTab(int tab) {
    InitiateUIPanels();
    ResolvePages();
    // A tab beyond the ends becomes the nearest one, so the lookups below stay within the arrays.
    _currentTab = std::clamp(tab, 0, TabCount - 1);
    for (int i = 0; i < TabCount; ++i) {
        const bool isOpen = i == _currentTab;
        const TabPanel& panel = _tabs[size_t(i)];
        if (panel.Container) panel.Container->SetActive(isOpen);
        if (panel.Page) isOpen ? panel.Page->OnPageShown() : panel.Page->OnPageHidden();
    }
    if (const Ref<GO_SettingsPage> page = _pages[size_t(_currentTab)]) {
        // Separators and hidden options have no row to be on, so the description starts with the
        // first option that the player can see.
        const auto shows = [](const auto& option) { return !option->isSeparator() && !option->isHidden(); };
        const auto first = std::ranges::find_if(page->Options(), shows);
        ShowOption(first == page->Options().end() ? nullptr : Ref<GO_Option>(first->get()));
    }
    if (const Ref<ScrollView> scroll = ScrollOf(_currentTab)) {
        // The rows have to be laid out before the position means anything. A height of 1 is the
        // top.
        Canvas::UpdateAll();
        scroll->SetNormalizedPosition({0, 1});
    }
}

void GameOptionsManager::OpenTab(int tab) {
    if (GameOptionsContainer) GameOptionsContainer->SetActive(true);  // first, so that what shows is laid out
    SetTab(tab);
    if (OptionsContainer) OptionsContainer->SetActive(false);
}

void GameOptionsManager::CloseTab(bool save) {
    // Only the flush depends on `save`. Changes were applied when they were made, and closing
    // doesn't take them back.
    if (save) FlushSave();
    ShowTabList();
}

bool GameOptionsManager::isTabOpened() const { return GameOptionsContainer && GameOptionsContainer->IsSwitchedOn(); }

Ref<ScrollView> GameOptionsManager::ScrollOf(int tab) const {
    const Ref<SceneObject>& container = _tabs[size_t(tab)].Container;
    return container ? container->FirstInChildren<ScrollView>(true) : nullptr;
}

void GameOptionsManager::ShowResolutionOption() {
    const auto isIt = [](const auto& row) {
        // Keys are unique only within a page, so the page's key is compared as well.
        return row->Option->Key == GO_DisplaySettings::RESOLUTION.Key &&
               row->Option->Page->PageKey() == GO_DisplaySettings::PAGE_KEY;
    };
    // Opening the tab also builds the rows if there are none yet, so it comes before the search.
    OpenTab(Display);
    const auto row = std::ranges::find_if(_rows, isIt);
    if (row == _rows.end()) return;
    ShowOption((*row)->Option);
    if ((*row)->Slider) EventSystem::Select((*row)->Slider->Object());
    ScrollTo(Display, (*row)->Root);
}

void GameOptionsManager::ScrollTo(int tab, const Ref<SceneObject>& row) {
    const Ref<ScrollView> scroll = ScrollOf(tab);
    if (!scroll || !scroll->Content) return;
    Canvas::UpdateAll();
    const RectTransform& window = scroll->Viewport ? *scroll->Viewport : *scroll->Object()->Get<RectTransform>();
    const float overflow = scroll->Content->Size().y - window.Size().y;
    // When everything fits there is nowhere to scroll to, and the division below would have 0 or
    // less under it.
    if (overflow <= 0) return;
    const float rowTop = scroll->Content->FromScreen(row->Get<RectTransform>()->ScreenArea().Max).y;
    // The share of the overflow that lies above the row. With content of 1000, a window of 400 and
    // a row 300 below the top, it is 300 / 600 = 0.5, which puts the position at 0.5. A row at 900
    // gives 1.5, and the clamp stops at the bottom.
    const float hidden = (scroll->Content->Area().Max.y - rowTop) / overflow;
    scroll->SetNormalizedPosition({0, Clamp01(1 - std::max(hidden, 0.f))});
}

// ---- values ----

void GameOptionsManager::LoadAndApplyOnce() {
    // OnCreated and ApplySavedOptionsOnBoot may both come here, in either order; the second finds
    // the work done.
    if (std::exchange(_isApplied, true)) return;
    LoadAndApplyAll();
}

void GameOptionsManager::LoadAndApplyAll() {
    for (const Ref<GO_SettingsPage>& page : Pages())
        if (page) page->LoadAndApply();
    RefreshRows();
}

void GameOptionsManager::LoadAll() {
    for (const Ref<GO_SettingsPage>& page : Pages())
        if (page) page->Load();
    RefreshRows();
}

void GameOptionsManager::ApplyAll() {
    for (const Ref<GO_SettingsPage>& page : Pages())
        if (page) page->ApplyChanges();
}

void GameOptionsManager::SaveAll() {
    // Each page only hands over its values, and a single flush at the end writes them all.
    for (const Ref<GO_SettingsPage>& page : Pages())
        if (page) page->Save(false);
    _isDirty = false;
    Preferences::Flush();
}

void GameOptionsManager::SaveAndClose() {
    SaveAll();
    // Switching off leads to OnDisabled, whose FlushSave finds nothing waiting after SaveAll.
    Object()->SetActive(false);
}

void GameOptionsManager::FlushSave() {
    if (std::exchange(_isDirty, false)) Preferences::Flush();
}

void GameOptionsManager::RevertAllToDefault() {
    // The defaults are applied but not stored, so the former values return with the next load
    // unless something saves the pages.
    for (const Ref<GO_SettingsPage>& page : Pages())
        if (page) page->RevertToDefault();
    RefreshRows();
}

void GameOptionsManager::RevertCurrentTabToDefault() {
    // Before any tab was opened the index can be negative, and then there is no page to revert.
    if (_currentTab >= 0 && _pages[size_t(_currentTab)]) _pages[size_t(_currentTab)]->RevertToDefault();
    RefreshRows();
}

void GameOptionsManager::ApplySavedOptionsOnBoot() {
    const Ref<GameOptionsManager> options = Any();
    if (options && options->LoadSettingsOnStart) options->LoadAndApplyOnce();
}

void GameOptionsManager::ApplySavedOptions() {
    const Ref<GameOptionsManager> options = Any();
    if (!options) return;
    // Marks the values as applied, so that a screen which is created later doesn't do it again in
    // OnCreated. Unlike LoadAndApplyOnce, this method repeats the work with each call.
    options->_isApplied = true;
    options->LoadAndApplyAll();
}

// ---- for other screens ----

/// No picture that the game draws by OpenGL has it.
bool GameOptionsManager::AO_Support() { return false; }

void GameOptionsManager::ShowAO_NotSupported() {
    const Ref<GameOptionsManager> options = Any();
    if (options && !SelectorUtil::isNull(options->AmbientOcclusion_NotSupport))
        MessageBoxInstance::CreateMessageBox(options->AmbientOcclusion_NotSupport);
}

bool GameOptionsManager::OpenLanguageSelector(Language current, Delegate<void(Language)> onPicked) {
    // False means that no list was opened and onPicked won't be called, so the caller can choose
    // in another way.
    if (SelectorUtil::isNull(LanguageSelector)) return false;
    const Ref<SceneObject> object = SelectorSpawner::SpawnSelector(LanguageSelector, Pose{});
    if (!object) return false;
    const Ref<LanguageSelectorScreen> list = object->FirstInChildren<LanguageSelectorScreen>(true);
    if (!list) {
        Log::Warning("no languages can be chosen from ", *object);
        // The spawned object is of no use without the list, and nobody else would remove it.
        Destroy(object);
        return false;
    }
    // Set before Open, so that it already holds if the list is closed at once.
    list->DestroyOnClose = true;
    list->Open(current, std::move(onPicked));
    return true;
}

void GameOptionsManager::PlayVideo(std::shared_ptr<VideoClip> clip, Ref<RawImage> picture, bool loop) {
    const Ref<GameOptionsManager> options = Any();
    if (!options) return Log::Error("no options here, so nobody plays films");
    if (!clip || !picture) return Log::Error("a film needs a clip and a picture to play in");
    options->Play(std::move(clip), picture, loop);
}

void GameOptionsManager::StopVideo() {
    if (const Ref<GameOptionsManager> options = Any()) options->StopPlaying();
}

void GameOptionsManager::Play(std::shared_ptr<VideoClip> clip, Ref<RawImage> picture, bool loop) {
    // One player serves all films, so the picture that had it before is cleared first.
    StopPlaying();
    const Vec2 size = picture->Object()->Get<RectTransform>()->Size();
    // A picture that isn't laid out yet may have no size, and a texture needs at least one pixel:
    // 0.3 rounds to 0 and becomes 1.
    const int width = std::max(1, RoundToInt(size.x)), height = std::max(1, RoundToInt(size.y));
    _film = Texture::Create(Texture::Settings{.Width = width, .Height = height});
    // Made at the first film and kept for later ones.
    if (!_player) _player = NewObject("Films", Object())->Add<VideoPlayer>();
    _player->Play(clip, _film, loop);
    _filmTarget = picture;
    picture->Texture = _film;
}

void GameOptionsManager::StopPlaying() {
    if (_player) _player->Stop();
    // The picture may be gone by now, hence the test. Clearing its texture keeps the last frame
    // from standing there.
    if (_filmTarget) _filmTarget->Texture = nullptr;
    _filmTarget = nullptr;
}

}  // namespace game
