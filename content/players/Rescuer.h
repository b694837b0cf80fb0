#pragma once
// Somebody who sees to incidents like a player. For scripts:
//
//     2 call quest BuildingFire     one begins, whatever else there was; see `SideQuestType` for the others
//     0 call quest none             none comes by itself, as they do after 25 seconds of free mode
//     2 call quest help             he sees to it, and to all that follow
//     9 call quest give up          he stays where he is and looks on
//     9 call quest look             the view turns to it
//     9 call quest stand off        he hovers before it
#include "content/players/Hands.h"
#include "engine/scene/Component.h"
#include "game/quests/SideQuestType.h"

#include <optional>

namespace game {
class QuestInstance;
class VyrnController;
}  // namespace game

namespace content {

class Rescuer : public engine::Component {
public:
    content::Hands Hands;

    static engine::Ref<game::QuestInstance> Quest();  ///< What runs now.
    static game::VyrnController& Hero();
    static engine::Vec3 Here();
    /// Where a marker of the story shows him the way; or where two wait at its end, and none does.
    static std::optional<engine::Vec3> WhereHeIsWanted();

    enum Power { Laser, Wind };
    static void Choose(Power power);  ///< As in the menu.
    void LookAt(engine::Vec3 place) { Hands.Turn(place - Eye()); }
    /// Takes off if he has to, and flies over what stands in his way. True when he is there.
    bool FlyTo(engine::Vec3 place, float near);
    /// The same, slowly and exactly: for what is near.
    bool HoverTo(engine::Vec3 place, float near);
    /// Comes down where he is, and stands. True when he does.
    bool Land();
    void PullOut(engine::Vec3 swimmer);
    /// With whom he has in his arms: onto the hospital's deck, and there he lets go.
    void BringToHospital();

private:
    static engine::Vec3 Eye();
    void OnStarted() override;
    void OnFrame() override;
    void OnDisabled() override { Hands.Rest(); }

    bool _hasHelped = false;
    engine::Vec3 _goal{0};
};

/// How he sees to one kind of incident, frame by frame while it runs. Each kind adds itself.
struct Rescue {
    using Help = void (*)(Rescuer&, game::QuestInstance&);
    Rescue(game::SideQuestType kind, Help help);
};

}  // namespace content
