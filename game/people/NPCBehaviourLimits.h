#pragma once
#include "game/foundation/chance/LimitedTrigger.h"

#include <string_view>

namespace game {

/// Keeps people from all doing the same at once: of those who could, every so-many-th does. All people share it.
class NPCBehaviourLimits {
public:
    // ---- what is rationed ----
    static constexpr std::string_view Stare = "Stare", Photo = "Photo", Flee = "Flee", OutfitProp = "OutfitProp",
                                      Throw = "Throw", WitnessCall = "WitnessCall";

    static bool CheckBehavior(std::string_view actionName);  ///< Counts the question; no for an unknown name.
    static void ResetBehavior(std::string_view actionName);

    /// Whether somebody may speak now. A yes keeps the next ones silent for two seconds.
    static bool CAN_SPEAK();
    static void SetCAN_SPEAK(bool silence);  ///< True begins the two seconds now, false ends them.
    static void Listen(double seconds);      ///< Somebody speaks whom nobody talks over.

    static inline int SWAT_CALL_INTERRUPTED = 0;           ///< Calls to the police that were cut short.
    static inline int CRIME_RATE = 0;                      ///< Crimes since the police last wanted him more.
    static constexpr float PANICING_VOICE_DISTANCE = 100;  ///< Metres to the hero.

private:
    static LimitedTrigger* Find(std::string_view actionName);
    static inline double _silentUntil = 0;  // game time
};

}  // namespace game
