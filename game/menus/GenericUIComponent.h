#pragma once
#include "engine/scene/Component.h"
#include "game/Game.h"

#include <memory>
#include <string>

namespace engine {
class Button;
}

namespace game {

class MessageBoxData;
class MessageBoxInstance;

/// The sounds of buttons, in the order in which content lists them.
enum class UISound { Click, Back };

// clang-format off
/// Where buttons lead, outside of the game and back to its menu.
enum class SocialLink {
    None, Discord, Telegram, Instagram, TAVRO_Youtube, Fenwhit_Youtube, Vantrel_Youtube, Patreon, X, ToMainMenu,
    SoundCloud, Thornvale, Mossgrave, Quillmarch, TAVRO_Website,
};
// clang-format on

/// What a button does beside its work: it clicks, asks, opens a page or leads back to the main menu.
class GenericUIComponent : public Component {
public:
    bool PlaySfx = true;
    UISound Sfx = UISound::Click;
    float Volume = 1;
    SocialLink Social = SocialLink::None;
    std::shared_ptr<MessageBoxData> Message;  ///< Back to the main menu: only if the player agrees to it.

    Ref<engine::Button> Button();  ///< On the same object.

    void OnClick();
    void PlayUISfx();
    void ShowMessage();
    void OpenSocialLink();
    static std::string GetSocialUrl(SocialLink link);  ///< Empty when there is none.

private:
    void OnCreated() override;

    Ref<engine::Button> _button;
    Ref<MessageBoxInstance> _messageBox;
};

}  // namespace game
