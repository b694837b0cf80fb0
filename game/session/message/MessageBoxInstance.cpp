/*
 * Builds a message box from the template of the catalogue, fills in its texts and fades it in and
 * out. The overloads of CreateMessageBox lead from a selector, or from a lookup, to the one that
 * makes the box and calls LoadContent. Either button ends in Close, which lets one answer through,
 * starts the fade and then calls the callback; the object is destroyed when the fade is over. A
 * count of enabled boxes, shared by them all, tells others whether a question is open.
 */
#include "game/session/message/MessageBoxInstance.h"

#include "engine/core/Routine.h"
#include "engine/core/TextSlices.h"
#include "engine/core/Time.h"
#include "engine/platform/Desktop.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Selectable.h"
#include "game/foundation/Controls.h"
#include "game/foundation/assets/AssetLookups.h"
#include "game/foundation/control/InputManager.h"
#include "game/foundation/helpers/GameUtils.h"
#include "game/language/LocalizedText.h"
#include "game/session/catalogue/VyrnResource.h"
#include "game/session/message/MessageBoxData.h"

namespace game {

namespace {

// Goes by the default text alone: a sentence that has only translations counts as empty.
bool HasText(const std::shared_ptr<Sentence>& sentence) { return sentence && !sentence->DefaultText.empty(); }

void ShowSentence(const Ref<LocalizedText>& text, const std::shared_ptr<Sentence>& sentence) {
    if (!text) return;
    text->Object()->SetActive(HasText(sentence));
    text->SetSentence(sentence);
}

/// Without one the button keeps its own.
void SetLabel(const Ref<Button>& button, const std::shared_ptr<Sentence>& label) {
    if (!button || !HasText(label)) return;
    if (const Ref<LocalizedText> text = button->Object()->FirstInChildren<LocalizedText>(true))
        text->SetSentence(label);
}

void SetInteractable(const Ref<Button>& button, bool interactable) {
    if (button) button->Interactable = interactable;
}

}  // namespace

// ---- making one ----

Ref<MessageBoxInstance> MessageBoxInstance::CreateMessageBox(std::shared_ptr<MessageBoxData> data) {
    const Ref<VyrnResource> resource = VyrnResource::Data();
    if (!resource || !resource->MessageBoxTemplate) {
        Log::Error("no template for message boxes in ", VyrnResource::Path);
        return {};
    }
    const Ref<MessageBoxInstance> box = Instantiate(resource->MessageBoxTemplate);
    box->LoadContent(data);
    return box;
}

static std::shared_ptr<Sentence> WithDetail(const Sentence& sentence, const std::string& detail) {
    // The line is added to the default text and to each translation, all in a new Sentence, so the
    // one passed in stays as it was.
    const std::string line = "\n\u200E" + detail + "\u200E";  // a path keeps its first slash in Arabic and Hebrew
    std::vector<LocalizationData> translations = sentence.Translations;
    for (LocalizationData& translation : translations) translation.Text += line;
    return std::make_shared<Sentence>(sentence.DefaultText + line, std::move(translations));
}

Ref<MessageBoxInstance> MessageBoxInstance::CreateMessageBox(std::string_view container, std::string_view id, int index,
                                                             const std::string& detail) {
    std::shared_ptr<MessageBoxData> data = MessageLookup::GetMessage(container, id, index);
    if (!data) return {};
    if (!detail.empty()) {
        // The copy takes the longer content; the message from the lookup keeps its own, or the
        // detail would still be there in the next box.
        data = std::make_shared<MessageBoxData>(*data);
        data->Content = WithDetail(*data->Content, detail);
    }
    return CreateMessageBox(data);
}

Ref<MessageBoxInstance> MessageBoxInstance::CreateMessageBox(const MessageSelector& selector) {
    if (SelectorUtil::isNull(selector)) return {};
    return CreateMessageBox(selector.category, selector.id, selector.index);
}

void MessageBoxInstance::LoadContent(std::shared_ptr<MessageBoxData> data) {
    if (!data) return;
    ShowSentence(Title, data->Title);
    ShowSentence(Content, data->Content);
    SetLabel(OkayButton, data->OkayButton);
    SetLabel(CancleButton, data->CancleButton);
    if (CancleButton) CancleButton->Object()->SetActive(!data->OnlyOkayButton);
    // Back gives the answer that changes least: Cancle where there are two buttons, Okay where
    // Cancle is hidden.
    if (const Ref<Button> harmless = data->OnlyOkayButton ? OkayButton : CancleButton)
        harmless->Shortcut = Controls::Back;
    _link = data->ClickOkayForURL ? Trimmed(data->URL) : "";

    const SceneObject& box = Panel ? *Panel->Object() : *Object();
    // Comes last, since new texts and hidden parts change the sizes that the layout is made of.
    GameUtils::RefreshAllLayoutsDeferred(LayoutRoot ? LayoutRoot : box.Get<RectTransform>());
}

// ---- answering ----

void MessageBoxInstance::OnCreated() {
    if (OkayButton) OkayButton->OnClick.Add(this, &MessageBoxInstance::Okay);
    if (CancleButton) CancleButton->OnClick.Add(this, &MessageBoxInstance::Cancle);
}

void MessageBoxInstance::Okay() {
    // Close has the same guard, but without this one a second press during the fade would open the
    // link again.
    if (_isClosing) return;
    if (!_link.empty()) Desktop::OpenLink(_link);
    Close(OnOkayClick);
}

void MessageBoxInstance::Cancle() { Close(OnCancleClick); }

// Taken by value, so the callback stays whole even if it destroys the box and the member that it
// was copied from.
void MessageBoxInstance::Close(Delegate<void()> callback) {
    // Tests and sets the flag in one step, before the callback runs, so a callback that closes the
    // box again ends here.
    if (std::exchange(_isClosing, true)) return;
    SetInteractable(OkayButton, false);
    SetInteractable(CancleButton, false);
    // A fade-in may still be running; both would set the same alpha and scale.
    _motion.Stop();
    StartRoutine(_motion, FadeAway());  // whatever becomes of the callback
    if (callback) callback();
}

void MessageBoxInstance::ComeUnasked() { StartRoutine(BeDeaf()); }

Routine MessageBoxInstance::BeDeaf() {
    SetInteractable(OkayButton, false);
    SetInteractable(CancleButton, false);
    // Real seconds, because the game may be paused behind the box.
    co_await RealSeconds(1);
    // If the box was closed during that second, its buttons must stay off.
    SetInteractable(OkayButton, !_isClosing);
    SetInteractable(CancleButton, !_isClosing);
}

// ---- fading ----

void MessageBoxInstance::OnEnabled() {
    // A count and not a flag, so that closing one of two open boxes still leaves IsAsking true.
    ++_open;
    InputManager::Input()->PointFor(this);
    StartRoutine(_motion, Fade(true));
}

Routine MessageBoxInstance::Fade(bool opens) {
    for (float t = 0; t < FadeDuration;) {
        // Unscaled time lets the fade go on in a paused game. With a duration of 0.2 and frames of
        // 0.05 seconds, the shares are about 0.25, 0.5, 0.75 and 1.
        t += Time::UnscaledDelta();
        const float share = Clamp01(t / FadeDuration);
        Show(opens ? share : 1 - share);
        co_await NextFrame();
    }
    // With a duration of 0 the loop is skipped, and this alone sets the final state.
    Show(opens ? 1 : 0);
}

Routine MessageBoxInstance::FadeAway() {
    co_await Fade(false);
    Destroy(Object());
}

void MessageBoxInstance::Show(float share) {
    // The size follows the same share: at 0.5 and a PopScale of 1.2 it is 1.1.
    if (Panel) Panel->Alpha = share;
    (Panel ? Panel->Object() : Object())->SetLocalScale(LerpUnclamped(PopScale, 1, share));
}

}  // namespace game
