#include "game/menus/GenericUIComponent.h"

#include "engine/core/Enum.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/platform/Desktop.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Selectable.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/online/Backend.h"
#include "game/session/GameManager.h"
#include "game/session/message/MessageBoxData.h"
#include "game/session/message/MessageBoxInstance.h"

namespace game {

namespace {

constexpr const char *SoundCategory = "Interface", *SoundId = "Generic";
constexpr float FadeSpeed = 1.5f;

/// Does nothing outside of the game scene.
void FadeToMainMenu() {
    if (GameManager::IsInitiated()) GameManager::Instance()->FadeToMainMenu(FadeSpeed);
}

}  // namespace

Ref<engine::Button> GenericUIComponent::Button() {
    if (!_button) _button = Object()->Get<engine::Button>();
    return _button;
}

/// It goes on listening while the button is hidden: most of them hide themselves by what they do.
void GenericUIComponent::OnCreated() {
    if (Button()) _button->OnClick.Add(this, &GenericUIComponent::OnClick);
}

void GenericUIComponent::OnClick() {
    if (!IsEnabled()) return;
    PlayUISfx();
    ShowMessage();
    OpenSocialLink();
}

void GenericUIComponent::PlayUISfx() {
    if (!PlaySfx) return;
    if (const Ref<AudioSource> source = AudioPlayer::PlayAudio(SoundCategory, SoundId, int(Sfx), Volume))
        source->IgnoreListenerPause = true;
}

void GenericUIComponent::ShowMessage() {
    if (Message) _messageBox = MessageBoxInstance::CreateMessageBox(Message);
}

void GenericUIComponent::OpenSocialLink() {
    if (Social == SocialLink::None) return;
    if (Social == SocialLink::ToMainMenu) {
        if (_messageBox)
            _messageBox->OnOkayClick = FadeToMainMenu;
        else
            FadeToMainMenu();
        return;
    }
    const std::string address = GetSocialUrl(Social);
    if (!address.empty())
        Desktop::OpenLink(address);
    else
        Log::Warning(*Object(), " leads to a page without an address: ", EnumName(Social));
}

/// The game's own server sends him on: those who run it know where its friends meet by now.
std::string GenericUIComponent::GetSocialUrl(SocialLink link) {
    const bool leadsOut = link != SocialLink::None && link != SocialLink::ToMainMenu;
    return leadsOut ? Concat(Backend::Host(), Backend::FriendsPath, EnumName(link)) : std::string();
}

}  // namespace game
