#pragma once
#include "engine/core/Delegate.h"
#include "engine/core/RoutineHandle.h"
#include "engine/scene/Component.h"
#include "game/foundation/assets/Holders.h"

namespace engine {
class Button;
class CanvasGroup;
class RectTransform;
}  // namespace engine

namespace game {

class LocalizedText;

/// A question to the player that everything else waits for, also while the game is paused:
///
///     if (const auto box = MessageBoxInstance::CreateMessageBox(data->NotEnoughCreditsMessage))
///         box->OnOkayClick = {this, &SuitMenu::OpenShop};
class MessageBoxInstance : public Component {
public:
    // ---- the parts of its template; each may be missing ----
    Ref<CanvasGroup> Panel;  ///< What fades and grows; else the box itself grows.
    Ref<RectTransform> LayoutRoot;
    Ref<LocalizedText> Title, Content;
    Ref<Button> OkayButton, CancleButton;

    Delegate<void()> OnOkayClick, OnCancleClick;  ///< One of them is called, once.

    float FadeDuration = 0.2f;  ///< Real seconds.
    float PopScale = 1.2f;      ///< Its size while nothing of it is to be seen yet.

    // None, and a line in the log, when the message or the template is missing.
    static Ref<MessageBoxInstance> CreateMessageBox(std::shared_ptr<MessageBoxData> data);
    /// `detail` follows in every language as it is: a path, what the system says.
    static Ref<MessageBoxInstance> CreateMessageBox(std::string_view container, std::string_view id, int index,
                                                    const std::string& detail = {});
    static Ref<MessageBoxInstance> CreateMessageBox(const MessageSelector& selector);

    static bool IsAsking() { return _open > 0; }  ///< Keys of what lies below must wait.

    /// The player hasn't called for it: for a second it takes no key that was meant for what lies below.
    void ComeUnasked();

    void LoadContent(std::shared_ptr<MessageBoxData> data);

    void Okay();
    void Cancle();
    void Close(Delegate<void()> callback = nullptr);  ///< Only the first press counts.

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override { --_open; }
    Routine Fade(bool opens);
    Routine FadeAway();
    Routine BeDeaf();
    void Show(float share);

    static inline int _open = 0;
    bool _isClosing = false;
    std::string _link;  // opened by the okay button
    RoutineHandle _motion;
};

}  // namespace game
