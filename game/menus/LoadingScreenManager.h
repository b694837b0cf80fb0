#pragma once
#include "engine/core/RoutineHandle.h"
#include "engine/scene/Component.h"
#include "engine/scene/OnlyOne.h"
#include "game/Game.h"
#include "game/foundation/chance/ShuffleBag.h"

namespace engine {
class AudioSource;
class Button;
class CanvasGroup;
class Image;
struct Sprite;
}  // namespace engine

namespace game {

class LocalizedText;
class MainMenuManager;
class SceneMaterialSet;
class Sentence;

/// Takes the player from the menu into the game: pictures, tips and a bar, while the scene is built and its materials
/// are made ready. All of it runs in real time.
class LoadingScreenManager : public Component, public OnlyOne<LoadingScreenManager> {
public:
    Ref<game::MainMenuManager> MainMenu;  ///< That of the scene when it isn't set.
    Ref<AudioSource> LoadingStartSFX;
    Ref<CanvasGroup> LoadingCanvas, BlackFader;
    std::string SceneToLoad = "Game";
    std::string StartCameraAnimation;
    float DelayBeforeLoadingScreen = 2;  ///< Seconds, as all times here.
    float RevealFadeDuration = 0.4f;
    float MinimumLoadingTime = 3;
    Ref<Image> ProgressBar;
    float WarmupShareOfBar = 0.5f;
    float WarmupBudgetMs = 4;  ///< In each frame.
    float BarSmoothing = 4;    ///< The share of its way that the bar makes in a second; 0: it jumps.
    Ref<Image> CoverImage;
    std::vector<std::shared_ptr<const Sprite>> Covers;
    float CoverSwapInterval = 2, CoverFadeDuration = 0.35f;
    Ref<LocalizedText> TipText;
    std::vector<std::shared_ptr<Sentence>> Tips;
    Ref<Button> NextTipButton;
    float TipInterval = 0;  ///< 0: only the player changes them.
    float FadeToBlackDuration = 1.5f;
    bool FadeMusicWithBlack = true;
    float BlackHoldDuration = 0.35f;

    bool IsLoading() const { return _isLoading; }
    float Progress() const { return _progress; }  ///< 0..1

    void StartLoading() { StartLoading(SceneToLoad); }
    void StartLoading(std::string sceneName);
    void NextTip();

private:
    void OnCreated() override;
    void OnStarted() override;

    Routine PrewarmCanvasRoutine();
    Routine LoadRoutine();
    Routine ShowLoadingRoutine();
    void ShowLoadingScreen();
    Routine LoadMaterialSetRoutine();
    Routine WarmupRoutine();
    Routine FadeOutRoutine();
    Routine FadeBlack(bool black, float seconds);
    void UpdateLoadingBar(float load, float warm, double start);
    void SetBar(float value);

    void ShowNextCover(bool opaque);
    Routine CoverLoop();
    Routine SwapCoverRoutine();
    Routine FadeImageAlpha(float from, float to, float seconds);
    Routine TipLoop();

    bool _isLoading = false, _warming = false;
    float _progress = 0, _shownProgress = 0, _warmProgress = 0;
    ShuffleDeck<std::shared_ptr<const Sprite>> _coverDeck;
    ShuffleDeck<std::shared_ptr<Sentence>> _tipDeck;
    std::shared_ptr<SceneMaterialSet> _materialSet;
    RoutineHandle _coverRoutine, _tipRoutine;
};

}  // namespace game
