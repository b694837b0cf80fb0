#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/OnlyOne.h"
#include "game/Game.h"
#include "game/tools/panel/DebugCycleButton.h"

#include <memory>

namespace engine {
class Button;
class Image;
class RectTransform;
}  // namespace engine

namespace game {

/// A panel at the left edge with buttons for those who build the game. It works while the game is paused.
///
///     DebugUIManager::Instance()->AddSimpleButton("1", [] { Time::Scale = 1; }, "Speed")->AddAction("0.2", ...);
class DebugUIManager : public Component, public OnlyOne<DebugUIManager> {
public:
    Ref<Button> toggleButton;  ///< Opens and closes it.
    Ref<RectTransform> debugPanel;
    Ref<RectTransform> buttonContainer;  ///< Lines up what is added.
    Ref<Button> buttonPrefab;            ///< With a text below it, like the next.
    Ref<Image> titlePrefab;

    static void ToggleDebugMenu();
    bool IsOpen() const { return _isOpen; }

    void AddTitle(std::string_view text);
    void AddSpace();
    /// Its first press does `onClick`. More can be added to what it returns, for the next ones.
    std::shared_ptr<DebugCycleButton> AddSimpleButton(std::string buttonText, std::function<void()> onClick,
                                                      std::string prefix = {});
    void AddOnOffButton(std::string prefix, Ref<Component> component);

    static constexpr const char* Spacer = "·";

private:
    void OnCreated() override;
    void OnFrame() override;

    bool _isOpen = false;
    std::vector<std::shared_ptr<DebugCycleButton>> _buttons;
};

}  // namespace game
