#pragma once
#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

#include <string>
#include <vector>

namespace engine {
class Collider;
}

namespace game {

class MapMarker;
class PhysicsTriggerEvent;

/// One level of a race: its way through the city, and how long that may take.
class TraversalChallengeInstance : public Component {
public:
    std::vector<Ref<Transform>> Checkpoints;  ///< In the order in which he flies through them, each turned his way.
    Ref<Transform> InitialPosition;           ///< Where he waits for the start. None: at the first checkpoint.
    int Time = 120;                           ///< Seconds.
    bool isLocked = false;                    ///< Until there is a best time on the level before it.
};

/// A race: a place in the city where its menu opens, and the levels that it has.
class TraversalChallenge : public Component {
public:
    std::string ID;                       ///< Best times are kept under it. Empty: the object's name.
    Ref<PhysicsTriggerEvent> EnterPoint;  ///< On an object of its own, with the marker on the map.
    std::vector<Ref<TraversalChallengeInstance>> Levels;
    int SelectedLevel = 0;
    Ref<MapMarker> Marker;

    bool HasLevels() const { return !Levels.empty(); }
    std::string SaveID() const;
    static const std::vector<Ref<TraversalChallenge>>& All() { return _all; }  ///< In the order of their coming.

    int IndexOf(const Ref<TraversalChallengeInstance>& level) const;  ///< −1: none of its own.
    Ref<TraversalChallengeInstance> GetLevel(int index) const;
    bool IsUnlocked(int index) const;
    static Ref<TraversalChallenge> FindOwnerOf(const Ref<TraversalChallengeInstance>& level);

    void SetEnterPointActive(bool active);
    void HighlightMarker(bool highlight);

private:
    void OnEnabled() override { _all.push_back(this); }
    void OnDisabled() override { std::erase(_all, Ref<TraversalChallenge>(this)); }
    void OnStarted() override;
    void OnEntered(const Ref<Collider>&);
    bool HasEnterPointOfItsOwn() const;

    static inline std::vector<Ref<TraversalChallenge>> _all;
};

}  // namespace game
