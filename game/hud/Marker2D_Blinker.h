#pragma once
#include "engine/core/RoutineHandle.h"
#include "engine/scene/Component.h"
#include "engine/scene/OnlyOne.h"
#include "game/Game.h"

namespace engine {
class CanvasGroup;
}

namespace game {

class ScreenMarker;

/// A ring that runs away from a marker, so that the player sees where it is.
class Marker2D_Blinker : public Component {
public:
    float MaxSize = 1000;    ///< Canvas units.
    float Duration = 0.65f;  ///< Real seconds.
    Ref<ScreenMarker> Owner;
    bool Blinkable = false;  ///< Also when all of them blink, or later.

    static Ref<Marker2D_Blinker> Attach(Ref<ScreenMarker> owner, Ref<Transform> ring, bool blinkable);
    void Blink();
    void BlinkDelayed(float delay);  ///< If its marker shows then. Real seconds, like the next.
    void CancelDelayed() { Runner::Stop(_delayed); }
    static void BlinkAll();
    static void BlinkAllDelayed(float delay);

    /// Waits for those whose rings are switched off. It stays across scenes.
    class Runner : public Component, public OnlyOne<Runner> {
    public:
        static RoutineHandle Run(Routine routine);
        static void Stop(RoutineHandle& routine) { routine.Stop(); }
    };

private:
    void OnDestroyed() override;
    bool CanBlink() const;
    Ref<CanvasGroup> Group();
    Routine Grow();
    static Routine BlinkLater(Ref<Marker2D_Blinker> blinker, float delay);
    static Routine BlinkAllLater(float delay);

    RoutineHandle _blinking, _delayed;
};

}  // namespace game
