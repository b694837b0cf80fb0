/*
 * Queues messages on the HUD and shows them one at a time. The static calls go to the single
 * instance, where NewBox makes an invisible box and Enqueue starts ShowQueue unless it is running.
 * That routine waits until the screen is free, takes the first box, plays its sound, fades it in,
 * holds it and fades it out. ClearAllBoxes stops the routine and destroys both the waiting boxes
 * and the one on show.
 */
#include "game/hud/CelebrationBox.h"

#include "engine/core/Routine.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "game/cinematics/SequenceManager.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/hud/GameplayHUD.h"
#include "game/language/LocalizedGlyvex.h"

namespace game {

namespace {

// These numbers are passed to AudioPlayer as the index of the sound, so their order matters; −1
// means silence.
enum Sound { None = -1, Credits, Done, Failed, Reputation, LostReputation };

constexpr float HintTime = 1, ForceBlowPause = 3, EscapePause = 1.5f;  // seconds
constexpr float ShownY = -100, GoneY = -75, FirstScale = 1.5f, Loudness = 0.8f;

}  // namespace

// ---- what the game says ----

void CelebrationBox::Say(std::shared_ptr<Sentence> CelebrationBox::*sentence, int audioIndex, float displayTime,
                         std::string_view pre) {
    if (Instance()) Instance()->CreateBox((*Instance()).*sentence, pre, {}, displayTime, audioIndex);
}

void CelebrationBox::AddCompleted() { Say(&CelebrationBox::s_Completed, Done); }
void CelebrationBox::AddFailed(const std::shared_ptr<Sentence>& why) {
    constexpr float IsRead = 2;  // seconds
    if (!why) return Say(&CelebrationBox::s_Failed, Failed);
    if (Instance()) Instance()->CreateBox(why, {}, {}, IsRead, Failed);
}
void CelebrationBox::AddCredits(std::string_view prefix) {
    // The space parts the amount from the word, and 0 seconds asks for displayDuration.
    Say(&CelebrationBox::s_Credits, Credits, 0, Concat(prefix, " "));
}
void CelebrationBox::AddReputation(std::string_view prefix, bool isLost) {
    Say(&CelebrationBox::s_Reputation, isLost ? LostReputation : Reputation, 0, Concat(prefix, " "));
}
void CelebrationBox::PursuitEnded() { Say(&CelebrationBox::s_PursuitEnded, None); }
void CelebrationBox::MapUnlocked() { Say(&CelebrationBox::S_MapUnlocked, Done); }
void CelebrationBox::TraversalUnlocked() { Say(&CelebrationBox::S_TraversalUnlock, Done); }
void CelebrationBox::ChapterCompleted() { Say(&CelebrationBox::S_ChapterCompleted, Done); }

void CelebrationBox::UseForceBlow() {
    if (!Instance() || Time::Now() < _nextForceBlow) return;
    // Shown at 10, the hint is refused until 13; with no instance the pause does not start.
    _nextForceBlow = Time::Now() + ForceBlowPause;
    Say(&CelebrationBox::S_UseForceBlow, Failed, HintTime);
}

void CelebrationBox::EscapePursuitToProceed(bool skipCooldown) {
    if (!Instance() || (!skipCooldown && Time::Now() < Instance()->_nextEscape)) return;
    // Clearing comes first, or the hint would be wiped too. It also stops the running routine, so
    // the hint gets its own HintTime.
    ClearAll();
    Say(&CelebrationBox::s_EscapePursuitToProceed, None, HintTime);
    Instance()->_nextEscape = Time::Now() + EscapePause;
}

void CelebrationBox::AddDirectString(std::string_view text, float displayTime) {
    if (!Instance()) return;
    const Ref<CanvasGroup> box = Instance()->NewBox();
    const auto parts = box->Object()->Children();
    if (const Ref<Text> words = parts.empty() ? nullptr : parts[0]->Get<Text>()) words->Set(text);
    Instance()->Enqueue({.box = box}, displayTime);
}

// ---- the queue ----

void CelebrationBox::CreateBox(std::shared_ptr<Sentence> sentence, std::string_view pre, std::string_view tail,
                               float displayTime, int audioIndex, std::string_view audioCategory,
                               std::string_view audioId) {
    const Ref<CanvasGroup> box = NewBox();
    const auto parts = box->Object()->Children();
    if (const Ref<LocalizedGlyvex> words = parts.empty() ? nullptr : parts[0]->Get<LocalizedGlyvex>()) {
        words->pre = pre;
        words->tail = tail;
        words->SetSentence(std::move(sentence));
    }
    QueuedBox entry{.box = box, .audioId = std::string(audioId), .audioIndex = audioIndex};
    // Without a category HasAudio is false, which is how a negative index keeps the box silent.
    if (audioIndex >= 0) entry.audioCategory = audioCategory;
    Enqueue(std::move(entry), displayTime);
}

Ref<CanvasGroup> CelebrationBox::NewBox() const {
    const Ref<CanvasGroup> box = Instantiate(CelebrationBoxPreset, ParentPanel);
    box->Object()->Get<RectTransform>()->SetAnchoredPosition({0, ShownY});
    box->Alpha = 0;
    return box;
}

void CelebrationBox::Enqueue(QueuedBox box, float displayTime) {
    _queue.push_back(std::move(box));
    // Only the box that starts the routine sets the time: after a hint of 1 second, a waiting
    // AddCompleted also gets 1 second and not 2.
    if (!_showing) StartRoutine(_showing, ShowQueue(displayTime == 0 ? displayDuration : displayTime));
}

bool CelebrationBox::IsBusy() { return Instance() && (Instance()->_showing || !Instance()->_queue.empty()); }

void CelebrationBox::ClearAll() {
    if (Instance()) Instance()->ClearAllBoxes();
}

void CelebrationBox::ClearAllBoxes() {
    // Stopped first, so that it does not go on with boxes that are destroyed below. The shown box
    // has left the queue and needs its own Destroy.
    _showing.Stop();
    for (const QueuedBox& waiting : _queue)
        if (waiting.box) Destroy(waiting.box->Object());
    _queue.clear();
    if (_shown) Destroy(_shown->Object());
    _shown = nullptr;
}

// ---- showing them ----

static bool IsFilmOn() {
    const Ref<SequenceManager> films = SequenceManager::Instance();
    return SequenceManager::IsDark() || (films && films->IsBusy());
}

Routine CelebrationBox::ShowQueue(float displayTime) {
    while (!_queue.empty()) {
        co_await Until([this] { return !GameplayHUD::IsProgressionBusy() && !IsFilmOn() && !Waits; });
        const QueuedBox next = _queue.front();
        _queue.pop_front();
        // The box may have been destroyed while it waited.
        if (!next.box) continue;
        _shown = next.box;
        Canvas::UpdateAll();
        if (next.HasAudio()) AudioPlayer::PlayAudio(next.audioCategory, next.audioId, next.audioIndex, Loudness);
        co_await FadeIn(next.box);
        const double end = Time::Now() + displayTime;
        co_await Until([end] { return Time::Now() >= end || IsFilmOn(); });
        // At least half the time counts as read. With 2 seconds, a film that begins after 0.8
        // sends the box back to the front; after 1.2 it is destroyed.
        const bool isRead = Time::Now() >= end - displayTime / 2;
        co_await FadeOut(next.box);
        _shown = nullptr;
        if (!isRead)
            _queue.push_front(next);  // it comes again after the film
        else if (next.box)
            Destroy(next.box->Object());
        co_await Seconds(timeInBetween);
    }
}

Routine CelebrationBox::FadeIn(Ref<CanvasGroup> box) {
    // A box that a film cut short comes back at GoneY, so its place is set again.
    box->Object()->Get<RectTransform>()->SetAnchoredPosition({0, ShownY});
    // The box is checked in each frame, since it can vanish during the wait. Halfway Alpha is 0.5
    // and the scale 1.25; the lines after the loop set the exact end.
    for (float t = 0; t < fadeInDuration && box; t += Time::Delta()) {
        box->Alpha = Clamp01(t / fadeInDuration);
        box->Object()->SetLocalScale(Lerp(FirstScale, 1, box->Alpha));
        co_await NextFrame();
    }
    if (!box) co_return;
    box->Alpha = 1;
    box->Object()->SetLocalScale(1);
}

Routine CelebrationBox::FadeOut(Ref<CanvasGroup> box) {
    for (float t = 0; t < fadeOutDuration && box; t += Time::Delta()) {
        box->Alpha = 1 - Clamp01(t / fadeOutDuration);
        // Alpha drives the place as well: at 0.5 the box stands at −87.5, on its way from −100 to
        // −75.
        box->Object()->Get<RectTransform>()->SetAnchoredPosition({0, Lerp(GoneY, ShownY, box->Alpha)});
        co_await NextFrame();
    }
    if (box) box->Alpha = 0;
}

}  // namespace game
