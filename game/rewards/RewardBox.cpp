/*
 * Shows a copy of a hidden box for a prize, fades it in, and destroys it after fading it out.
 * ShowCopy makes the copy and hands it to Show, which fills in texts and icon and starts PopIn.
 * Close, called by the button or by the wait in PopIn, leads through FadeAway to End. Two flags
 * keep a second close or end from doing anything.
 */
#include "game/rewards/RewardBox.h"

#include "engine/audio/AudioSource.h"
#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/render/particles/ParticleSystem.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "game/language/LocalizedGlyvex.h"

namespace game {

namespace {

constexpr char AfterPrefix = ' ';

/// It says what it always says. Its buttons still close it.
void ShowPlain(const Ref<SceneObject>& copy) {
    Log::Warning(copy->Name, " should tell of a prize and has no RewardBox");
    copy->SetActive(true);
    for (const Ref<Button>& button : copy->InChildren<Button>(true))
        if (button->Object()->Name == "Close" || button->Object()->Name == "Okay")
            button->OnClick.Add(copy.Raw(), [copy] { Destroy(copy); });
}

}  // namespace

Ref<RewardBox> RewardBox::ShowCopy(const Ref<SceneObject>& hidden, const std::shared_ptr<Sentence>& headline,
                                   const std::shared_ptr<Sentence>& reward, const std::string& prefix,
                                   const std::shared_ptr<const Sprite>& icon) {
    if (!hidden || (hidden->Parent() && !hidden->Parent()->IsActive())) return {};
    const Ref<SceneObject> copy = Instantiate(hidden, hidden->Parent());
    const Ref<RewardBox> box = copy->Get<RewardBox>();
    if (box)
        box->Show(headline, reward, prefix, icon);
    else
        ShowPlain(copy);
    // Null doesn't mean that nothing is shown: a copy without a RewardBox is on screen by now,
    // through ShowPlain.
    return box;
}

void RewardBox::OnCreated() {
    if (!Group) Group = Object()->GetOrAdd<CanvasGroup>();
    if (!Confetti) Confetti = Object()->FirstInChildren<ParticleSystem>(true);
    if (CloseButton) CloseButton->OnClick.Add(this, &RewardBox::Close);
}

void RewardBox::Show(const std::shared_ptr<Sentence>& headline, const std::shared_ptr<Sentence>& reward,
                     const std::string& prefix, const std::shared_ptr<const Sprite>& icon) {
    if (Headline && headline) {
        Headline->pre = Headline->tail = "";
        Headline->SetSentence(headline);
    }
    if (Reward && reward) {
        // A prefix "500" becomes "500 " before the sentence; an empty one adds no stray space.
        Reward->pre = prefix.empty() ? "" : prefix + AfterPrefix;
        Reward->tail = "";
        Reward->SetSentence(reward);
    }
    if (Icon && icon) {
        Icon->Sprite = icon;
        Icon->Object()->SetActive(true);
    }
    Object()->SetActive(true);
    if (Sound) Sound->Play();
    if (Confetti) Confetti->Play();
    StartRoutine(_motion, PopIn());
}

Routine RewardBox::PopIn() {
    // With FadeIn 0.2, t = 0.1 gives alpha 0.5 and scale 1.075. A FadeIn of 0 skips the loop, so
    // nothing is divided by it.
    for (float t = 0; t < FadeIn; t += Time::UnscaledDelta()) {
        Group->Alpha = t / FadeIn;
        Object()->SetLocalScale(Lerp(PopInScale, 1, t / FadeIn));
        co_await NextFrame();
    }
    Group->Alpha = 1;
    Object()->SetLocalScale(1);
    if (AutoClose <= 0) co_return;
    co_await RealSeconds(AutoClose);
    Close();
}

void RewardBox::Close() {
    if (std::exchange(_closing, true)) return;
    // Otherwise PopIn would go on raising the alpha that FadeAway lowers.
    _motion.Stop();
    StartRoutine(FadeAway());
}

Routine RewardBox::FadeAway() {
    Group->Interactable = Group->BlocksPointers = false;
    // Closed halfway in, at 0.5, it fades from there instead of jumping to full first.
    const float from = Group->Alpha;
    for (float t = 0; t < FadeOut; t += Time::UnscaledDelta()) {
        Group->Alpha = from * (1 - t / FadeOut);
        co_await NextFrame();
    }
    Group->Alpha = 0;
    End();
}

void RewardBox::End() {
    // Both FadeAway and OnDisabled come here. The flag goes up before OnClose, so a listener that
    // disables the box doesn't set it off again.
    if (std::exchange(_ended, true)) return;
    OnClose();
    Destroy(Object());
}

}  // namespace game
