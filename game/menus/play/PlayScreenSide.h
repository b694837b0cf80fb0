#pragma once
#include "engine/scene/Component.h"
#include "engine/ui/EventSystem.h"
#include "game/Game.h"

namespace engine {
class Button;
}

namespace game {

class LocalizedText;
class MessageBoxData;
class MessageBoxInstance;
class PlayScreenSides;
class PlayScreenTimeline;
class Sentence;

enum class PlaySideMode { Story, FreeMode };

/// A way to play, as a card: the first press opens it, the second one starts the game.
class PlayScreenSide : public Component, public ClickHandler {
public:
    Ref<PlayScreenSides> Owner;  ///< Found above it when it isn't set.
    PlaySideMode Mode = PlaySideMode::Story;
    Ref<RectTransform> BottomBar;  ///< Slides in when the card opens.
    Ref<Button> SelectButton;
    Ref<Button> ExtraButton;  ///< Story plus; in free mode incidents.
    Ref<Button> TimelineButton;
    Ref<PlayScreenTimeline> Timeline;
    std::shared_ptr<MessageBoxData> ResetStoryModePlusMessage;  ///< Before story plus begins anew.
    Ref<SceneObject> LockedPanel;
    Ref<LocalizedText> IncidentsLabel;
    std::shared_ptr<Sentence> IncidentsOnSentence, IncidentsOffSentence;

    bool Locked() const;
    void Refresh();
    void LaunchReplay(int chapter);

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnPointerClick(const PointerEvent&) override { OnSelectPressed(); }

    void OnSelectPressed();
    void OnExtraPressed();
    void OpenTimeline();
    void ConfirmResetStoryPlus();
    void RestartStoryPlus();
    void RefreshIncidentsLabel();
    void RelayoutBottomBar();
    void Launch(bool storyPlus, int chapter);
};

}  // namespace game
