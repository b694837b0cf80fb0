#pragma once
#include "game/foundation/assets/Holders.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

namespace game {

/// What the player has to know during an incident, at the top of the HUD: how much time there is, and how much to do.
/// Its template has the time as its first child, the number as its second, and the bar in its third.
class QuestBar {
public:
    static constexpr float Urgent = 20;  ///< Seconds from which on the time blinks and ticks.

    void Create(const PrefabSelector& preset);
    void Destroy();
    void ShowTime(float seconds, float total);
    void ShowDistance(float metres, float whole, float alarm);  ///< Red when it is less than that.
    void ShowNumber(std::string_view number);

private:
    Ref<SceneObject> _bar;
    Ref<Text> _time, _number;
    Ref<Image> _fill;
    int _ticked = 0;  // the last full second that was heard
};

}  // namespace game
