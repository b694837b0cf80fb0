#include "game/menus/GenericUIComponent.h"

#include "engine/core/Enum.h"
#include "engine/core/Log.h"
#include "engine/platform/Desktop.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Selectable.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/session/GameManager.h"
#include "game/session/message/MessageBoxData.h"
#include "game/session/message/MessageBoxInstance.h"

#include <algorithm>

namespace game {

namespace {

constexpr const char *SoundCategory = "Interface", *SoundId = "Generic";
constexpr float FadeSpeed = 1.5f;

struct SocialPage {
    SocialLink Link;
    std::string_view Address;
};
constexpr SocialPage Pages[] = {
    {SocialLink::Discord, "https://vantrel.example/discord"},
    {SocialLink::Telegram, "https://vantrel.example/telegram"},
    {SocialLink::Instagram, "https://vantrel.example/instagram"},
    {SocialLink::TAVRO_Youtube, "https://tavro.example/youtube"},
    {SocialLink::Fenwhit_Youtube, "https://fenwhit.example/youtube"},
    {SocialLink::Vantrel_Youtube, "https://vantrel.example/youtube"},
    {SocialLink::Patreon, "https://vantrel.example/patreon"},
    {SocialLink::X, "https://vantrel.example/x"},
    {SocialLink::SoundCloud, "https://vantrel.example/soundcloud"},
    {SocialLink::Thornvale, "https://thornvale.example"},
    {SocialLink::Mossgrave, "https://mossgrave.example"},
    {SocialLink::Quillmarch, "https://quillmarch.example"},
    {SocialLink::TAVRO_Website, "https://tavro.example"},
};

/// Does nothing outside of the game scene.
void FadeToMainMenu() {
    if (GameManager::IsInitiated()) GameManager::Instance()->FadeToMainMenu(FadeSpeed);
}

}  // namespace

Ref<engine::Button> GenericUIComponent::Button() {
    if (!_button) _button = Object()->Get<engine::Button>();
    return _button;
}

void GenericUIComponent::OnEnabled() {
    if (Button()) _button->OnClick.Add(this, &GenericUIComponent::OnClick);
}

void GenericUIComponent::OnDisabled() {
    if (_button) _button->OnClick.Remove(this, &GenericUIComponent::OnClick);
}

void GenericUIComponent::OnClick() {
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
    const std::string_view address = GetSocialUrl(Social);
    if (!address.empty())
        Desktop::OpenLink(address);
    else
        Log::Warning(*Object(), " leads to a page without an address: ", EnumName(Social));
}

std::string_view GenericUIComponent::GetSocialUrl(SocialLink link) {
    const auto page = std::ranges::find(Pages, link, &SocialPage::Link);
    return page == std::end(Pages) ? std::string_view() : page->Address;
}

}  // namespace game
