#pragma once
// How the scenery of an incident comes and goes.
#include "engine/scene/SceneObject.h"
#include "game/foundation/assets/Holders.h"

namespace game {
enum class QuestResult;
}

namespace content {

/// Smoke that was already there when one was called.
class HasBegun : public engine::Component {
public:
    float Ago = 20;  ///< Seconds.

private:
    void OnStarted() override;
};

/// Its incident is over, and it stays for a while: smoke drifts away, nothing new comes.
class Outlives : public engine::Component {
public:
    float Seconds = 15;

private:
    void OnStarted() override;
    void OnOver(game::QuestResult result);
};

/// An effect that is gone by then.
class GoesAfter : public engine::Component {
public:
    float Seconds = 5;

private:
    void OnStarted() override { Destroy(Object(), Seconds); }
};

/// What one hears and sees of it from afar, as soon as it happens and then again and again.
class Calls : public engine::Component {
public:
    std::string Sound;                         ///< Like "life/ship"; may be none.
    game::PrefabSelector Shows;                ///< An effect; likewise.
    engine::Vec2 Every{8, 10};                 ///< Seconds between two.
    float LoudWithin = 60, HeardWithin = 700;  ///< Metres.
    float Shakes = 0;                          ///< Metres in which one feels it.

private:
    void OnStarted() override;
    engine::Routine Call();
    void CallOnce();
};

}  // namespace content
