#pragma once
#include "engine/core/Maths.h"
#include "engine/scene/Component.h"
#include "engine/scene/OnlyOne.h"
#include "game/foundation/assets/Holders.h"
#include "game/language/Sentence.h"

#include <optional>

namespace engine {
class Button;
class CanvasGroup;
class Image;
class RectTransform;
class Slider;
class Text;
struct Sprite;
}  // namespace engine

namespace game {

class GameOptionsManager;
class LocalizedGlyvex;
class LocalizedText;
class OutfitMenuManager;
class SkillMenuManager;
class SuitCustomRenderer;
class TavroSkyControl;
class TraversalChallengeManager;
class TutorialMenuManager;
class VyrnMenuManager;

/// The menu that the game stops for: a first screen, and pages along a bar. Other menus that stop the game do it
/// through this one: they call `SetPause` first and show themselves after.
class PauseMenuManager : public DispatchedBehaviour, public OnlyOne<PauseMenuManager> {
public:
    /// Everything that there is one of for each page stands in their order.
    enum TabNumber { None = -1, Map, Suits, Skills, Options, Tutorials };

    bool Pause = false;  ///< It holds the game.

    // ---- set in content; whatever is missing is left out ----

    Ref<VyrnMenuManager> vyrnMenuManager;
    Ref<TraversalChallengeManager> traversalChallengeManager;
    Ref<GameOptionsManager> gameOptions;
    Ref<SkillMenuManager> skillMenu;
    Ref<OutfitMenuManager> outfitMenu;
    Ref<TutorialMenuManager> tutorialMenu;
    Ref<SuitCustomRenderer> suitCustomRenderer;

    Ref<CanvasGroup> PauseMenuGroup;                 ///< All of it.
    Ref<RectTransform> CenterContent, LowerContent;  ///< Of the first screen; they move while it opens.
    Ref<SceneObject> PauseMenu;                      ///< The first screen.
    std::vector<Ref<Button>> PauseScreenButton;      ///< Go on, options.
    Ref<RectTransform> QuestInstruction;             ///< The objective.
    AudioSelector OpenAudio, CloseAudio;
    Ref<SceneObject> GeneralMenu;          ///< The pages.
    Ref<LocalizedText> GeneralMenuHeader;  ///< Names the open one.
    Vec2 GeneralMenuHeaderOffset{-60, 0};  ///< x from where it slides, and to where.
    int CurrentTab = None;
    Ref<Button> BackButton;
    Ref<SceneObject> CreditsPanel;
    std::vector<Ref<Button>> Tabs;  ///< Each with an image, the icon's below it.
    std::vector<Ref<SceneObject>> TabGroups;
    std::vector<std::shared_ptr<Sentence>> TabHeaders;
    std::vector<int> TabCharacterSenario;  ///< The hero's view; negative: he isn't there.
    Ref<SceneObject> CharacterPanel;
    MessageSelector CutsceneTabMessage;  ///< No other suit during a film.

    Ref<Image> ReputationFill;
    Ref<LocalizedGlyvex> ReputationText;
    Ref<Image> ReputationPeople;
    std::shared_ptr<const Sprite> PeopleCheer, PeopleAngry;

    // The hour and the rain, beside the map.
    Ref<SceneObject> TimeOfDaySection, TimeOfDayPanel;
    Vec2 TimeOfDayPanelX{303, 0};  ///< Closed, open.
    float TimeOfDayPanelSpeed = 12;
    Ref<Button> TimeOfDayToggleButton;
    Ref<RectTransform> TimeOfDayArrow;
    float TimeOfDayArrowSpeed = 12;
    Ref<Slider> TimeOfDaySlider;
    Ref<Text> TimeOfDayHourText;
    Ref<Button> TimeOfDayModeButton, TimeOfDayRainButton;
    Ref<LocalizedText> TimeOfDayModeLabel;
    std::shared_ptr<Sentence> TimeOfDayAutoLabel, TimeOfDayManualLabel;

    // ---- opening and closing ----

    bool isInMapView() const { return CurrentTab == Map; }
    bool isInOptionView() const { return CurrentTab == Options; }

    /// While a page of options is open, going on only closes that page: read `Pause` afterwards.
    void SetPause(bool pause, bool instant);
    void TogglePause() { SetPause(!Pause, false); }
    void OpenSection(int tab);
    void OnMinimapClick();
    void OnOptionsClick();
    void OpenOutfitSection();
    void OpenSkillSection(std::string_view selectedSkillID);

    // ---- the hour ----

    static void SetTimeOfDayAvailable(bool available);  ///< The player may choose it.
    bool isTimeOfDayOpen() const { return _timeOfDayOpen; }
    void SetTimeOfDayPanel(bool open, bool instant);
    void ToggleTimeOfDayPanel() { SetTimeOfDayPanel(!_timeOfDayOpen, false); }
    void ToggleTimeOfDayAuto();
    void ToggleRain();

    void UpdateMe() override;

private:
    void OnCreated() override;
    void OnStarted() override;

    void Wire();
    void WireTimeOfDay();
    void FollowKeys();
    void OnBackground(bool inBackground);
    void LeaveOtherMenus();
    void StepOpening();
    void RefreshQuest();
    void RefreshReputation(int);
    void ShowTab(int tab);

    static Ref<TavroSkyControl> Sky();
    void StepTimeOfDay();
    void RefreshTimeOfDaySection();
    void ShowMapImage(bool show);
    void SyncSlider();
    void OnSlider(float hour);
    void ShowHour(float hour);
    void RefreshMode();
    void RefreshRain();

    static inline bool _timeOfDayAvailable = false;

    Ref<CanvasGroup> _headerGroup;
    Ref<RectTransform> _headerRect, _timeOfDayPanelRect;
    bool _timeOfDayOpen = false, _syncingSlider = false;
    float _arrowAngle = 0;  // degrees
    std::optional<float> _mapMenuAlpha;
};

}  // namespace game
