/*
 * Ties a race to its place in the city and answers which of its levels may be flown. On starting
 * it listens to the enter point's trigger and passes whoever flies in to the manager, which opens
 * the menu and runs the race. The manager in turn switches the enter points and asks here for
 * levels by index.
 */
#include "game/races/TraversalChallenge.h"

#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"
#include "game/hud/MapMarker.h"
#include "game/races/TraversalChallengeManager.h"
#include "game/session/PhysicsTriggerEvent.h"
#include "game/session/progress/ProgressStore.h"

#include <algorithm>

namespace game {

std::string TraversalChallenge::SaveID() const { return ID.empty() ? Object()->Name : ID; }

bool TraversalChallenge::HasEnterPointOfItsOwn() const { return EnterPoint && EnterPoint->Object() != Object(); }

void TraversalChallenge::OnStarted() {
    if (!EnterPoint) return Log::Warning("nobody can enter the race ", SaveID());
    if (!HasEnterPointOfItsOwn()) Log::Warning("the race ", SaveID(), " can't hide its own enter point");
    Marker = EnterPoint->Object()->FirstInChildren<MapMarker>(true);
    EnterPoint->OnlyPlayer = true;
    EnterPoint->EnterEvent.Add(this, &TraversalChallenge::OnEntered);
}

void TraversalChallenge::OnEntered(const Ref<Collider>&) {
    if (const auto races = TraversalChallengeManager::Instance()) races->OnEnterPointReached(this);
}

int TraversalChallenge::IndexOf(const Ref<TraversalChallengeInstance>& level) const {
    const auto found = std::ranges::find(Levels, level);
    return level && found != Levels.end() ? int(found - Levels.begin()) : -1;
}

Ref<TraversalChallengeInstance> TraversalChallenge::GetLevel(int index) const {
    return index >= 0 && index < int(Levels.size()) ? Levels[size_t(index)] : nullptr;
}

// A locked level opens with a best time on the one before: index 2 asks for a record at index 1.
// Index 0 is open even if marked as locked.
bool TraversalChallenge::IsUnlocked(int index) const {
    const Ref<TraversalChallengeInstance> level = GetLevel(index);
    return index <= 0 || !level || !level->isLocked || ProgressStore::HasTraversalRecord(SaveID(), index - 1);
}

Ref<TraversalChallenge> TraversalChallenge::FindOwnerOf(const Ref<TraversalChallengeInstance>& level) {
    for (const Ref<TraversalChallenge>& race : _all)
        if (race->IndexOf(level) >= 0) return race;
    return nullptr;
}

// The manager calls this at each update, so it switches only on a change. An enter point on the
// race's own object is left alone, as switching that off would take the race with it.
void TraversalChallenge::SetEnterPointActive(bool active) {
    if (HasEnterPointOfItsOwn() && EnterPoint->Object()->IsSwitchedOn() != active)
        EnterPoint->Object()->SetActive(active);
}

void TraversalChallenge::HighlightMarker(bool highlight) {
    if (Marker) Marker->Highlight(highlight);
}

}  // namespace game
