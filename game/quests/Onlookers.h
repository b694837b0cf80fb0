#pragma once
#include "engine/core/Maths.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

#include <vector>

namespace game {

class AIPedestrianController;
class GenericPedestrian;
enum class PedestrianPreset;

/// People who stop where something happens. They stand on the pavements around it and look at it, cheer when something
/// goes well, and run to the hero when it is over.
class Onlookers : public Component {
public:
    int Count = 10;
    float Away = 20;  ///< Metres from what they look at.

    /// `size`: half of how wide the thing is, in metres.
    void Gather(Vec3 middle, float size);
    void Invite(Vec3 place, Vec3 looksAt, PedestrianPreset who);  ///< One more, exactly there.
    /// Two medics, where he sees them when he lands. False: it's too early, ask again.
    bool ExpectAtHospital(Vec3 hero);
    void Join(const Ref<GenericPedestrian>& person);  ///< Whom he has saved is one of them.
    void Cheer(int howMany);
    void Flee();
    void ComeTo(Vec3 place, float around);  ///< They run there, and cheer; so many metres apart at most.
    void Celebrate(Vec3 hero);              ///< Below him.
    /// He hasn't. They run there, and nobody has a word for him.
    void HelpAt(const std::vector<Vec3>& places);
    void Leave();  ///< In a while they are like anybody else.

private:
    std::vector<Ref<AIPedestrianController>> _people;
};

}  // namespace game
