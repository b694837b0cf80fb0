/*
 * Slides a panel in and out at the side and fills it with titles and buttons made from prefabs.
 * The toggle only flips a flag, and OnFrame moves the panel towards the place that the flag asks
 * for. What is added becomes a child of the container, so that and the prefabs must be set before
 * the first call.
 */
#include "game/tools/panel/DebugUIManager.h"

#include "engine/core/Time.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "game/tools/authoring/FieldAttributes.h"

namespace game {

void DebugUIManager::OnCreated() {
    // A second panel removes its whole object and returns before it listens to the toggle button,
    // or one click would flip the flag twice.
    if (IsSurplus()) return Destroy(Object());
    if (toggleButton) toggleButton->OnClick.Add(&DebugUIManager::ToggleDebugMenu);
}

void DebugUIManager::ToggleDebugMenu() {
    if (const Ref<DebugUIManager> panel = Instance()) panel->_isOpen = !panel->_isOpen;
}

void DebugUIManager::OnFrame() {
    constexpr float Speed = 20, Gap = 2;  // share of the way per second; canvas units
    if (!debugPanel) return;
    // Closed, a panel 300 wide rests at -302. The width is read anew each frame, so a change of
    // size is followed.
    const Vec2 target(_isOpen ? 0 : -(debugPanel->Size().x + Gap), 0), now = debugPanel->AnchoredPosition();
    // Takes a share of the way that is left: a third at 60 frames a second. The clamp keeps a long
    // frame from overshooting, as 0.1 seconds would give 2. Unscaled time lets it slide while the
    // game stands still.
    debugPanel->SetAnchoredPosition(now + (target - now) * Clamp01(Speed * Time::UnscaledDelta()));
}

void DebugUIManager::AddTitle(std::string_view text) {
    const Ref<Image> title = Instantiate(titlePrefab, Ref<SceneObject>(buttonContainer->Object()));
    if (const Ref<Text> words = title->Object()->FirstInChildren<Text>(true)) words->Set(text);
}

void DebugUIManager::AddSpace() { AddTitle(Spacer); }

std::shared_ptr<DebugCycleButton> DebugUIManager::AddSimpleButton(std::string buttonText, std::function<void()> onClick,
                                                                  std::string prefix) {
    const Ref<Button> button = Instantiate(buttonPrefab, Ref<SceneObject>(buttonContainer->Object()));
    const auto cycle = std::make_shared<DebugCycleButton>();
    // Must come before the next line, which moves the text away.
    cycle->Initialize(button, buttonText, std::move(prefix));
    cycle->AddAction(std::move(buttonText), std::move(onClick));
    // Kept here so that the button still works when the caller drops what is returned, as
    // AddOnOffButton does.
    _buttons.push_back(cycle);
    return cycle;
}

void DebugUIManager::AddOnOffButton(std::string prefix, Ref<Component> component) {
    const ToggleBoolAttribute labels;
    // The action for off is added first, so the first press disables the component and the second
    // enables it.
    AddSimpleButton(
        labels.FalseLabel, [=] { component->SetEnabled(false); }, std::move(prefix))
        ->AddAction(labels.TrueLabel, [=] { component->SetEnabled(true); });
}

}  // namespace game
