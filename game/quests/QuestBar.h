#pragma once
#include "engine/scene/Component.h"
#include "game/foundation/assets/Holders.h"

#include <string>
#include <vector>

namespace engine {
class Image;
class Text;
}  // namespace engine

namespace game {

/// What a template of such a bar consists of. Any of it may be missing.
class QuestBarParts : public Component {
public:
    Ref<Text> Status;  ///< How much time there is, or how far it is.
    Ref<Text> Done, OfAll, Lost;
    Ref<SceneObject> LostSign;  ///< Only shows once something is lost.
    Ref<Image> Fill;
    std::vector<Ref<SceneObject>> Stages;  ///< One of them shows: what it is about now.
};

/// What the player has to know during an incident, a race or a chase, at the top of the HUD. Without a HUD all of it
/// does nothing.
class QuestBar {
public:
    static constexpr float Urgent = 20, Last = 10;  ///< Seconds from which on the time is red, and ticks.

    void Create(const PrefabSelector& preset);
    void Destroy();
    enum class Seconds { Begun, Full };
    void ShowTime(float seconds, float total, Seconds counted = Seconds::Begun);  ///< Total 0: it has no end.
    void ShowDistance(float metres, float whole, float alarm);                    ///< Red when it is less than that.
    /// To somebody who flees, and how much of it is left until he is too far ahead. Then it beats red, by so many
    /// radians a second.
    void ShowLead(float metres, float tooFar, float beats);
    void ShowDone(int number);  ///< Or what is left to do.
    void ShowAll(int number);   ///< Of how many that is.
    void ShowLost(int number);
    void ShowStage(size_t stage);

    static std::string MinutesAndSeconds(int seconds);  ///< 65 is "1:05".

private:
    static std::string Metres(int value) { return Concat(value, " m"); }
    void ShowStatus(int value, bool isAlarming, std::string (*write)(int));

    Ref<QuestBarParts> _parts;
    int _shown = -1;  // full seconds or metres
    float _beat = 0;  // of the last seconds: grows, and calms; of a lead: radians
};

}  // namespace game
