#pragma once
#include "engine/core/Delegate.h"
#include "engine/scene/Component.h"
#include "game/language/Sentence.h"
#include "game/menus/MenuScreen.h"

#include <vector>

namespace engine {
class Button;
class Graphic;
class Text;
}  // namespace engine

namespace game {

class GO_Option;
class GO_SettingsPage;
class GameOptionsManager;
class MainMenuManager;
struct OptionKey;

/// What a player chooses before he plays for the first time: a few pages with the options that matter most. It keeps no
/// values of its own; each control changes an option, which counts at once.
class InitialSetupManager : public Component {
public:
    static constexpr const char* COMPLETED_KEY = "[SETUP] COMPLETED";

    struct Page {
        Ref<SceneObject> Root;
        Ref<Button> Next, Back;
    };
    /// A button that goes on to the next value, or back if it is one that goes both ways.
    struct ValueRow {
        Ref<engine::Button> Button;
        Ref<Component> ValueText;  ///< Found when it isn't set.
        Ref<GO_Option> Option;
        bool Valid() const { return Option && Button; }
    };
    /// A button for each value.
    struct ChoiceGroup {
        std::vector<Ref<Button>> Buttons;
        std::vector<Ref<Graphic>> Highlights;  ///< Of each; the button's own graphic when there is none.
        Ref<GO_Option> Option;

        int Count() const { return int(Buttons.size()); }
        bool Valid() const { return Option && Count() > 0; }
        Ref<Graphic> HighlightOf(int index) const;
    };

    // ---- set in content; whatever is missing is left out ----

    Ref<GameOptionsManager> Options;  ///< That of the scene when it isn't set, like the next.
    Ref<MainMenuManager> Menu;
    std::vector<Page> Pages;
    ValueRow Language, SubtitleLanguage, Subtitles, SubtitleSize;
    Ref<Text> SubtitlePreview;
    std::shared_ptr<Sentence> SubtitlePreviewLine;
    Ref<SceneObject> SubtitlePreviewRoot;  ///< Comes and goes with it.
    float SubtitlePreviewScale = 1;
    ChoiceGroup GraphicsPreset, ColorPreset;
    float SelectedAlpha = 0.3f, UnselectedAlpha = 0;  ///< Of highlights.
    bool ForceShowOnStart = false;
    int CurrentPage = 0;

    static bool Completed();
    static void SetCompleted(bool completed);
    static void ClearCompleted() { SetCompleted(false); }
    bool ShouldShowOnStart() const { return ForceShowOnStart || !Completed(); }

    static inline bool ShownOnBoot = false;  ///< This run began with it, so nothing else pops up.
    static void MarkShownOnBoot() { ShownOnBoot = true; }
    static void LatchShownOnBoot() { ShownOnBoot = !Completed(); }

    void Open();
    void OnScreenOpened(MenuScreen returnTo);  ///< The menu says so.
    void GoToPage(int index);
    void Next();
    void Previous() { GoToPage(CurrentPage - 1); }
    void Continue();  ///< It is done.
    void Refresh();

private:
    void OnCreated() override { Wire(); }
    void OnEnabled() override;
    void OnDisabled() override;

    void Wire();
    void WirePages();
    void WireOptions();
    Ref<GO_Option> OptionOf(const char* pageKey, const OptionKey& key) const;
    void Bind(ValueRow& row, const char* pageKey, const OptionKey& key, bool isLanguage);
    void Bind(ChoiceGroup& group, const char* pageKey, const OptionKey& key);
    void RefreshOnLanguage(game::Language) { Refresh(); }
    void ShowPreview();
    void ShowGroup(const ChoiceGroup& group) const;

    void Step(ValueRow& row, int direction);
    void PickLanguage(ValueRow& row);
    void Choose(ChoiceGroup& group, int index);
    Routine FitCard();
    void Keep(const Ref<GO_Option>& option);

    MenuScreen _returnScreen = MenuScreen::TouchToStart;
    bool _wired = false;
};

}  // namespace game
