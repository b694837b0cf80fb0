/*
 * Writes the player's credits with commas and makes the layout around them follow. A change in the
 * progress store reaches each living text through the static list; Show then writes only a new
 * number, and Relayout runs one pass now and more in later frames.
 */
#include "game/pause/CreditsText.h"

#include "engine/core/Routine.h"
#include "engine/core/Text.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Text.h"
#include "game/foundation/helpers/GameUtils.h"
#include "game/session/progress/ProgressStore.h"

#include <algorithm>

namespace game {

constexpr int MostPasses = 4;  // of the layout, until nothing moves any more

std::string WithThousands(int number) {
    std::string text = Concat(number);
    const int first = number < 0;
    // Goes from the back in steps of three, so insertions don't shift the places still to come.
    // `first` skips the sign: −123456 becomes "-123,456", not "-,123,456".
    for (int i = int(text.size()) - 3; i > first; i -= 3) text.insert(size_t(i), ",");
    return text;
}

Ref<RectTransform> LayoutRootOf(const Text& text) {
    Ref<RectTransform> root = text.Object()->Get<RectTransform>();
    // Climbs on after a hit, so the last group found below the canvas wins.
    for (const SceneObject* object = text.Object(); object && !object->Get<Canvas>(); object = object->Parent())
        if (object->Get<LayoutGroup>()) root = object->Get<RectTransform>();
    return root;
}

void CreditsText::UpdateCreditsText() {
    std::erase(_liveTexts, nullptr);
    // Backwards by index: an entry that leaves the list while it is shown shifts none of those
    // still to come.
    for (size_t i = _liveTexts.size(); i-- > 0;) _liveTexts[i]->Show();
}

void CreditsText::OnCreated() {
    if (!Credits) Credits = Object()->FirstInChildren<Text>(true);
    _liveTexts.push_back(this);
    ProgressStore::CreditsChanged.Add([](int) { UpdateCreditsText(); });  // the same one each time: it never doubles
    Show();
}

void CreditsText::OnDestroyed() { std::erase(_liveTexts, Ref<CreditsText>(this)); }

void CreditsText::OnEnabled() {
    Show();
    // Show returns early when the number is unchanged, but the layout may be out of date after a
    // time switched off.
    Relayout();
}

void CreditsText::Show() {
    if (!Credits) return;
    const std::string credits = WithThousands(ProgressStore::Credits());
    if (Credits->Get() == credits) return;
    Credits->Set(credits);
    Relayout();
}

void CreditsText::Relayout() {
    if (!IsActiveAndEnabled() || !Credits) return;
    if (!LayoutRoot) LayoutRoot = LayoutRootOf(*Credits);
    // A width of 0 means there is nothing to measure yet; the routine below tries again in the
    // next frames.
    if (Credits->PreferredSize().x > 0) GameUtils::RefreshAllLayouts(LayoutRoot);
    // Stopped first, so that only one such routine works on the layout.
    _layoutRoutine->Stop();
    StartRoutine(*_layoutRoutine, RelayoutLater());
}

/// Whatever stands around it may follow only in the next pass.
Routine CreditsText::RelayoutLater() {
    co_await NextFrame();
    for (int pass = 0; pass < MostPasses && LayoutRoot && Credits; ++pass) {
        // Taken before the pass and compared after it: an equal width means that things have
        // settled. Otherwise another pass follows a frame later, up to four.
        const float width = LayoutRoot->Size().x;
        GameUtils::RefreshAllLayouts(LayoutRoot);
        if (Credits->PreferredSize().x > 0 && Approximately(LayoutRoot->Size().x, width)) co_return;
        co_await NextFrame();
    }
}

}  // namespace game
