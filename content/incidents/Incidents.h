#pragma once
// What can happen in the city: the rules of `game/quests` with what one sees and hears of them. Each kind stands in a
// file of its own, which adds itself:
//
//     void Add(game::SideQuestManager& manager) {
//         manager.BuildingFirePreset = {"building fire", "quest", 0};
//     }
//     const Category<game::PrefabHolder> Parts{"building fire", MakeParts};
//     const Incident Added{game::SideQuestType::BuildingFire, Add};
//
// `call quest BuildingFire` in a script begins one, `call quest help` sends somebody who sees to it.
#include "engine/scene/SceneObject.h"
#include "game/quests/SideQuestType.h"

#include <initializer_list>
#include <string_view>
#include <vector>

namespace game {
class ScreenMarker;
class SequenceInstance;
class ShapeArea;
class SideQuestManager;
class TAVROFogZone;
struct FOGPreset;
}  // namespace game

namespace content {

namespace staging {
class Screenplay;
}

struct Incident {
    /// `add` gives the manager of the game's scene the templates and the places of one kind.
    Incident(game::SideQuestType kind, void (*add)(game::SideQuestManager&));

    /// Adds all of them, and says which there are.
    static std::vector<game::SideQuestType> AddAll(game::SideQuestManager& manager);
};

/// Where one can begin: a square over the middle of the city, so high above the ground.
engine::Ref<game::ShapeArea> MakeIncidentArea(game::SideQuestManager& manager, float halfWidth, float height);

/// The air around it, so wide; it thins out over its last metres.
engine::Ref<game::TAVROFogZone> AddAir(const engine::Ref<engine::SceneObject>& quest, float width, float thinsOut,
                                       const game::FOGPreset& air);

/// On the screen and on the map, for something that belongs to it.
engine::Ref<game::ScreenMarker> AddMarker(const engine::Ref<engine::SceneObject>& quest, const char* name,
                                          std::string_view icon);

/// What he sees of it when he comes. He flies on from its last picture.
engine::Ref<game::SequenceInstance> AddFilm(const engine::Ref<engine::SceneObject>& quest, const char* name,
                                            void (*write)(staging::Screenplay&));

/// What the HUD shows meanwhile.
struct IncidentBar {
    std::initializer_list<std::string_view> Stages;  ///< Icons, one after the other. The number to do stands beside.
    std::string_view Lost = {};                      ///< The icon of a second number, which is none to be proud of.
    bool HasTime = true;                             ///< Or a distance.
    bool HasTotal = false;                           ///< One sees of how many.
};
engine::Ref<engine::SceneObject> MakeIncidentBar(const IncidentBar& bar);

}  // namespace content
