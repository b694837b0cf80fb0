/*
 * Turns a number from the player's progress into text and keeps it current. The slot source picks
 * the categories whose counts are summed, or the story slot that is read; credits and reputation
 * ignore it. The result goes straight into the text, or before or after the sentence of a
 * localized label. Each text joins a shared list when it is created and leaves it when it is
 * destroyed, and the progress events refresh everything in that list. The layout is rebuilt just
 * when what is shown has changed.
 */
#include "game/pause/TrackerText.h"

#include "engine/core/Text.h"
#include "engine/ui/Text.h"
#include "game/foundation/helpers/GameUtils.h"
#include "game/language/LocalizedGlyvex.h"
#include "game/pause/CreditsText.h"
#include "game/session/progress/ProgressStore.h"
#include "game/story/MainQuestProgress.h"

#include <algorithm>
#include <functional>

namespace game {

namespace {

constexpr const char *UsualFormat = "{0}", *ChapterFormat = "Chapter {0}";

std::string Written(const std::string& format, int number) {
    // An empty format counts as the usual one. The first "{0}" is replaced, so "x{0}" with 7 gives
    // "x7"; a format without it is shown as it stands, without the number.
    std::string text = format.empty() ? UsualFormat : format;
    const size_t place = text.find("{0}");
    return place == text.npos ? text : text.replace(place, 3, Concat(number));
}

std::vector<int> CategoriesOf(const TrackerText& text) {
    switch (text.From) {
        case SlotSource::Current: return {ProgressStore::CurrentCategory()};
        case SlotSource::FreeMode: return {ProgressStore::FreeModeCategory};
        case SlotSource::SelectedStorySlot:
            return {ProgressStore::StoryCategory(ProgressStore::SelectedMainQuestSlot())};
        case SlotSource::StorySlot: return {ProgressStore::StoryCategory(text.Slot)};
        // Written out by number, so a further category would have to be added here to be counted.
        case SlotSource::Everything: return {0, 1, 2, 3};
    }
    // Reached by a value outside the enum; the sums over an empty list are then 0.
    return {};
}

/// Of all slots the farthest, of equal ones the first.
MainQuestSlot StoryOf(const TrackerText& text) {
    if (text.From == SlotSource::StorySlot) return ProgressStore::GetMainQuest(text.Slot);
    // The free mode and the current source have no story slot of their own here and read the
    // default one.
    if (text.From != SlotSource::Everything) return ProgressStore::GetMainQuest();
    // Chapters 2, 5, 5 give the second slot. If no slot is beyond the chapter of a default
    // MainQuestSlot, that default is returned.
    MainQuestSlot farthest;
    for (int slot = 0; slot < ProgressStore::MainQuestSlotCount; ++slot)
        if (const MainQuestSlot story = ProgressStore::GetMainQuest(slot);
            story.CurrentChapter > farthest.CurrentChapter)
            farthest = story;
    return farthest;
}

}  // namespace

void TrackerText::UpdateTrackerTexts() {
    std::erase(_liveTexts, nullptr);
    // Counting down by index stays valid if a refresh makes the current text leave the list or a
    // new one join at its end; an iterator might not.
    for (size_t i = _liveTexts.size(); i-- > 0;) _liveTexts[i]->Refresh();
}

void TrackerText::OnCreated() {
    if (!Text) Text = Object()->FirstInChildren<engine::Text>(true);
    if (!Label) Label = Object()->FirstInChildren<LocalizedGlyvex>(true);
    // With the label disabled, Refresh takes its other branch and writes the number straight into
    // the text.
    if (Label && Position == LabelPosition::Only) Label->SetEnabled(false);
    _liveTexts.push_back(this);
    // The same listeners each time: they never double.
    ProgressStore::TrackersChanged.Add(&UpdateTrackerTexts);
    ProgressStore::CreditsChanged.Add([](int) { UpdateTrackerTexts(); });
    ProgressStore::onReputationChange.Add([](int) { UpdateTrackerTexts(); });
    MainQuestProgress::OnSlotWritten.Add([](int, int, int) { UpdateTrackerTexts(); });
    Refresh();
}

void TrackerText::OnDestroyed() { std::erase(_liveTexts, Ref<TrackerText>(this)); }

// ---- reading ----

int TrackerText::ReadValue() const {
    // Adds up `count` over the categories of this text. The story values, credits and reputation
    // below bypass it, since they aren't counted by category.
    const auto sum = [&](auto count) {
        int all = 0;
        for (const int category : CategoriesOf(*this)) all += count(category);
        return all;
    };
    const auto sideQuests = [&](bool success) {
        return sum([&](int category) {
            return FilterQuestType ? ProgressStore::GetSideQuests(category, QuestType, success)
                                   : ProgressStore::GetTotalSideQuests(category, success);
        });
    };
    switch (Value) {
        case TrackedValue::Kills:
            return sum([&](int category) {
                return FilterGender ? ProgressStore::GetKills(category, Gender)
                                    : ProgressStore::GetTotalKills(category);
            });
        case TrackedValue::SideQuestsCleared: return sideQuests(true);
        case TrackedValue::SideQuestsFailed: return sideQuests(false);
        case TrackedValue::MissionsFailed:
            return sum([](int category) { return ProgressStore::GetMissionFailed(category); });
        case TrackedValue::CurrentChapter:
        // The name is also read as its chapter's number; ReadText turns that into words.
        case TrackedValue::CurrentChapterName: return StoryOf(*this).CurrentChapter;
        case TrackedValue::ChapterSubSteps: return StoryOf(*this).SubSteps;
        case TrackedValue::ChapterProgression: return StoryOf(*this).ProgressionSteps;
        case TrackedValue::Credits: return ProgressStore::Credits();
        case TrackedValue::Reputation: return ProgressStore::Reputation();
    }
    return 0;
}

std::string TrackerText::ReadText() const {
    const int value = ReadValue();
    if (Value != TrackedValue::CurrentChapterName) return Written(Format, value);
    const Ref<MainQuestProgress>& running = MainQuestProgress::ActiveChapter;
    // A name is known here just for the running chapter. Another one, or one without a name, is
    // written as "Chapter 3", and Format isn't used for either.
    const bool isIt = running && running->ChapterIndex == value && !running->ChapterName.empty();
    return isIt ? running->ChapterName : Written(ChapterFormat, value);
}

// ---- showing ----

void TrackerText::Refresh() {
    if (!Text) return;
    const std::string value = ReadText();
    if (Label && Label->IsEnabled() && Label->Sentence && Position != LabelPosition::Only) {
        const bool isAfter = Position == LabelPosition::After;
        // For 12 and a separator of one space, After gives the tail " 12" and Before the prefix
        // "12 ". The unused side is emptied, so a changed position leaves nothing behind.
        const std::string pre = isAfter ? "" : value + Separator, tail = isAfter ? Separator + value : "";
        if (Label->pre == pre && Label->tail == tail) return;
        Label->pre = pre;
        Label->tail = tail;
        Label->RefreshText(Language::EN);
    } else {
        if (Text->Get() == value) return;
        Text->Set(value);
    }
    Relayout();
}

void TrackerText::Relayout() {
    // Looked up once and kept, unless it was set in content.
    if (!LayoutRoot) LayoutRoot = LayoutRootOf(*Text);
    GameUtils::RefreshAllLayouts(LayoutRoot);
}

}  // namespace game
