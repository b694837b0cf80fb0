#pragma once
#include "engine/core/Event.h"
#include "engine/core/Held.h"
#include "engine/scene/Component.h"
#include "engine/scene/OnlyOne.h"
#include "game/Game.h"

#include <string>
#include <vector>

namespace game {

/// Says how fast the game goes: not at all while it is paused, slowly while an effect wants that. The player pauses it
/// by the menu; cards, prompts and screens that stop play do so by a second, internal switch. Who names himself when he
/// pauses has a pause of his own, which ends with him: the game goes on when nobody holds it any more.
class TavroTimeManager : public Component, public OnlyOne<TavroTimeManager> {
public:
    /// Slow motion under a name of its own.
    struct TimeEffect {
        std::string ID;
        float Scale = 1;
        float Duration = 0;     ///< Real seconds that are left; 0: until it is removed.
        int Priority = 0;       ///< The highest one counts, of equal ones the first. Below 0 it has no effect.
        bool IsManual = false;  ///< Its time does not run.
    };

    static Ref<TavroTimeManager> Instance();  ///< Of this scene; made by the first who asks.

    // No when there is no manager.
    static bool isPaused();
    static bool isInternalPaused();
    static bool isTimeFrozen() { return isPaused() || isInternalPaused(); }

    static void SetPause(bool state, const Held::Holder& holder = {}) { Instance()->Pause(state, holder); }
    static void SetInternalPause(bool state, const Held::Holder& holder = {}) {
        Instance()->InternalPause(state, holder);
    }
    static void ForceResume() { Instance()->Resume(); }
    static void AddSlomo(std::string id, float scale, float duration = 0, int priority = 0, bool manual = false) {
        Instance()->AddSlomotion(std::move(id), scale, duration, priority, manual);
    }
    static inline Event<bool, bool> OnPauseStateChanged;  ///< By the player, internally.

    bool IsPaused() const { return bool(_pause); }
    bool IsInternalPaused() const { return bool(_internalPause); }
    void Pause(bool state, const Held::Holder& holder = {});
    void InternalPause(bool state, const Held::Holder& holder = {});
    void Resume();  ///< No pause, whoever holds it, and no slow motion.

    void AddSlomotion(std::string id, float scale, float duration = 0, int priority = 0, bool manual = false);
    void RemoveSlomo(std::string_view id);
    const std::vector<TimeEffect>& GetActiveRegisters() const { return _effects; }

private:
    void OnCreated() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void OnBackground(bool inBackground);

    bool IsFrozen() const { return _pause || _internalPause; }
    void ApplyPauseState();
    void TickTimeEffects();
    void ApplyTimeScale();
    static void StopPausableAudio();

    std::vector<TimeEffect> _effects;
    Held _pause, _internalPause;
    bool _wasPaused = false, _wasInternalPaused = false;  // when it was last applied
};

}  // namespace game
