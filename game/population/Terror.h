#pragma once
#include "engine/core/Maths.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

#include <vector>

namespace game {

class CityAliveManager;
class GenericPedestrian;

/// Who is afraid: how the street answers violence, and for how long it remembers. Belongs to the `CityAliveManager`;
/// what is static does nothing while there is none.
class Terror : public Part {
public:
    void ScareFleeAt(Vec3 from, float radius);             ///< People run, and may call the police.
    static void Frighten(Vec3 from, float radius);         ///< They run, and don't blame the hero for it.
    void BlastAt(Vec3 from, float blast, float stumbles);  ///< Tears apart who is near, throws over who is not quite.

    /// A building comes down there: people run from it, whoever did it, and drivers flee.
    static void WarnOfRuin(Vec3 foot);
    static const Vec3* RuinNear(Vec3 place);  ///< None: nothing falls there.

    /// Somebody waits for help there. As long as the object exists, nobody near it calls the police because of whoever
    /// brings it.
    static void AskForHelp(const Ref<SceneObject>& at);
    static bool IsHisDoing(Vec3 place);  ///< Whatever bursts there. Not where a house falls, or where help is wanted.

    static void Blast(Vec3 from);       ///< Something burst there: drivers turn away from it, or leave their cars.
    static void Shock(Vec3 from);       ///< Violence was done there: nobody near praises anybody for a while.
    static constexpr float Panic = 60;  ///< Metres from there in which nobody stays.
    static bool IsShaken(Vec3 place, float within = 150);  ///< They still think of it.
    static void Relieve();                                 ///< It is over, and they know it.

private:
    CityAliveManager& City() const;
    void LetSomebodyCall(std::vector<Ref<GenericPedestrian>> people, Vec3 from);
    bool IsHelpWanted(Vec3 near);

    Vec3 lastScarePosition{0};
    Vec3 _shock{0}, _ruin{0};
    double _shakenUntil = 0, _ruinUntil = 0;  // game time
    std::vector<Ref<SceneObject>> _emergencies;
};

}  // namespace game
