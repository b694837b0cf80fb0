/*
 * Fills one card and plays its entrance, its wait and its exit. Init must come first: it sets the
 * texts, icon and film and leaves the panel invisible. The fades then drive opacity and size
 * together in unscaled time, and the button only sets a flag that WaitForOkay watches.
 */
#include "game/tutorial/InstructionPanel.h"

#include "engine/audio/AudioSource.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "game/foundation/helpers/CanvasGroupExtensions.h"
#include "game/language/LocalizedGlyvex.h"
#include "game/tutorial/InstructionHolder.h"

namespace game {

void InstructionPanel::Init(const InstructionData& card) {
    _dismissed = false;
    if (Title) Title->SetSentence(card.Title);
    if (Description) Description->SetSentence(card.Description);
    if (Icon) {
        Icon->Sprite = card.Icon;
        Icon->Object()->SetActive(card.HasIcon());
    }
    _film.Want(PreviewVideoImage, card.PreviewVideo);
    if (OkayButton) OkayButton->OnClick.Add(this, &InstructionPanel::Dismiss);
    // Invisible and deaf to input until AnimateIn has ended.
    if (Panel) SetAlphaX(*Panel, 0, false, false);
    Object()->SetLocalScale(SPAWN_SCALE);
}

void InstructionPanel::ApplyFade(float shown) {
    if (Panel) Panel->Alpha = shown;
    // Half shown, the scale is 1.05; fully shown it is 1.
    Object()->SetLocalScale(Lerp(SPAWN_SCALE, 1, shown));
}

Routine InstructionPanel::Tween(float from, float to, float duration) {
    // Unscaled, so that the fade also runs while game time stands still.
    for (float time = 0; time < duration; time += Time::UnscaledDelta()) {
        ApplyFade(SmoothStep(from, to, time / duration));
        co_await NextFrame();
    }
    // The loop stops short of the end value; this sets it exactly, also for a duration of 0.
    ApplyFade(to);
}

Routine InstructionPanel::AnimateIn(float duration) {
    if (const Ref<AudioSource> sound = Object()->Get<AudioSource>()) {
        sound->IgnoreListenerPause = true;
        sound->Play();
    }
    co_await Tween(0, 1, duration);
    if (Panel) Panel->Interactable = Panel->BlocksPointers = true;
}

Routine InstructionPanel::AnimateOut(float duration) {
    // Input goes first, so that a fading card takes no more clicks.
    if (Panel) Panel->Interactable = Panel->BlocksPointers = false;
    co_await Tween(1, 0, duration);
}

Routine InstructionPanel::WaitForOkay() {
    co_await Until([this] { return Dismissed(); });
}

}  // namespace game
