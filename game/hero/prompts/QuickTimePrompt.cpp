/*
 * Runs a prompt from its slow motion to its own removal. Begin arms it, then OnPointerDown and
 * OnFrame pass presses to the derived class, and OnFrame calls its Count while the prompt waits.
 * The derived class calls End, which lets the first outcome through, gives the time back and
 * starts the fade that destroys the object. Begin has to come first, since it sets the name under
 * which the slow motion is removed.
 */
#include "game/hero/prompts/QuickTimePrompt.h"

#include "engine/core/Routine.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/render/Material.h"
#include "game/foundation/Controls.h"
#include "game/foundation/control/InputManager.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/foundation/tables/ShaderIds.h"
#include "game/foundation/time/TavroTimeManager.h"

#include <cmath>

namespace game {

static constexpr int TimePriority = 9;  // above all other slow motion
static constexpr float FadeTime = 0.3f;

void QuickTimePrompt::Begin(std::string_view id, float slowFor) {
    static int count = 0;
    // The number makes each name unique ("taps 1", "taps 2"), so a prompt takes away its own slow
    // motion and not that of another.
    _slowMotion = Concat(id, ' ', ++count);
    std::shared_ptr<Material> own;
    // One copy serves all rings and the base: Show sets the alpha on the Ring's material and
    // thereby reaches every part, while the original stays as it was.
    if (Ring && Ring->Material) own = Ring->Material->Copy();
    std::vector<Ref<Image>> parts = Rings();
    parts.push_back(Base);
    for (const Ref<Image>& part : parts)
        if (part && own) part->Material = own;
    for (const Ref<Image>& ring : Rings())
        if (ring) ring->Color = RingAtStart;
    Base->Color = Calm;
    _isActive = true;
    InputManager::Input()->SetDisableAttack(true, this);  // comes back when the prompt has gone
    TavroTimeManager::AddSlomo(_slowMotion, TimeScale, slowFor, TimePriority);
    PlaySound(Starts);
    StartRoutine(Fade(true));
}

void QuickTimePrompt::PlaySound(Sound which) const {
    if (which == Starts)
        AudioPlayer::PlayAudio("Interface", "QTE", which);
    else
        AudioPlayer::PlayAudioUnpausable("Interface", "QTE", which);
}

void QuickTimePrompt::OnPointerDown(const PointerEvent&) {
    // Noted even when nothing waits. If one click also counts as Attack, OnFrame sees the same
    // frame number and does not press twice.
    _pressedFrame = Time::Frame();
    if (*_isActive) Press();
}

void QuickTimePrompt::OnFrame() {
    if (!*_isActive) return;
    if (engine::Input::WasPressed(Controls::Attack) && *_pressedFrame != Time::Frame()) Press();
    // Asked again, because Press may have ended the prompt.
    if (*_isActive) Count();
}

void QuickTimePrompt::Alert(float urgency) {
    const float wave = std::sin(float(Time::RealNow()) * urgency);
    Base->Color = Lerp(Calm, Failed, Clamp01((wave + 1) / 2));
}

bool QuickTimePrompt::End(bool success) {
    // Cleared before the events are raised, so listeners already find IsWaiting() false and a
    // second End does nothing. They still run in slow motion, which is released after them.
    if (!std::exchange(*_isActive, false)) return false;
    (success ? onSuccess : onFail)();
    ReleaseTime();
    PlaySound(success ? Succeeds : Fails);
    for (const Ref<Image>& ring : Rings())
        if (ring) ring->Color = success ? Succeeded : Failed;
    Base->Color = success ? Succeeded : Failed;
    if (!success && Cross) Cross->SetActive(true);
    if (!success && Key) Key->SetActive(false);
    StartRoutine(Fade(false));
    return true;
}

void QuickTimePrompt::ReleaseTime() {
    if (!_slowMotion.empty()) TavroTimeManager::Instance()->RemoveSlomo(_slowMotion);
}

void QuickTimePrompt::OnDestroyed() { _isActive = false; }

Routine QuickTimePrompt::Fade(bool in) {
    for (float time = 0; time < FadeTime; co_await NextFrame()) {
        // Added before showing, so the last pass reaches a share of exactly 1.
        time += Time::UnscaledDelta();
        const float share = Clamp01(time / FadeTime);
        if (!in)
            for (const Ref<Image>& ring : Rings())
                if (ring) ring->Object()->SetLocalScale(1);
        Show(in ? share : 1 - share, in ? Lerp(1.2f, 1, share) : Lerp(1, 1.3f, share));
    }
    if (!in) Destroy(Object());
}

void QuickTimePrompt::Show(float alpha, float scale) {
    Object()->GetOrAdd<CanvasGroup>()->Alpha = alpha;
    if (Ring && Ring->Material) Ring->Material->Set(ShaderIds::_Alpha, alpha);
    Object()->SetLocalScale(scale);
}

}  // namespace game
