/*
 * Rations shared behaviours by name and keeps one pause between speakers for everybody, all in
 * static state. An unknown name finds no trigger, so it is refused and its reset does nothing.
 * Asking changes the answer: a yes from CAN_SPEAK starts the silence itself.
 */
#include "game/people/NPCBehaviourLimits.h"

#include "engine/core/Time.h"

#include <algorithm>
#include <map>

namespace game {

LimitedTrigger* NPCBehaviourLimits::Find(std::string_view actionName) {
    static std::map<std::string_view, LimitedTrigger> limits{
        {Stare, {5, 1}}, {Photo, {3, 1}}, {Flee, {5, 1}}, {OutfitProp, {7, 1}}, {Throw, {7, 1}}, {WitnessCall, {2, 1}},
    };
    const auto found = limits.find(actionName);
    return found == limits.end() ? nullptr : &found->second;
}

bool NPCBehaviourLimits::CheckBehavior(std::string_view actionName) {
    LimitedTrigger* const limit = Find(actionName);
    return limit && limit->TryTrigger();
}
void NPCBehaviourLimits::ResetBehavior(std::string_view actionName) {
    if (LimitedTrigger* const limit = Find(actionName)) limit->Reset();
}

bool NPCBehaviourLimits::CAN_SPEAK() {
    if (Time::Now() <= _silentUntil) return false;
    SetCAN_SPEAK(true);
    return true;
}
void NPCBehaviourLimits::SetCAN_SPEAK(bool silence) {
    constexpr double Silence = 2;
    _silentUntil = silence ? Time::Now() + Silence : 0;
}
// Takes the later end, so a short speech never cuts a longer silence: 1 second asked while 2
// remain leaves 2.
void NPCBehaviourLimits::Listen(double seconds) { _silentUntil = std::max(_silentUntil, Time::Now() + seconds); }

}  // namespace game
