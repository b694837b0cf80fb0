#pragma once
#include "engine/scene/SceneObject.h"

#include <memory>
#include <vector>

namespace engine {
class MeshRenderer;
}

namespace game {
class TavroSkyStaticPreset;
}

namespace content::laboratory {

/// The light of a room: from its ceiling, and from everywhere.
struct Mood {
    engine::Color Above, Around;
    float Strength;
};

/// On the object of a wing. The light changes at each door, and while he is inside the building round the rooms stands
/// aside: it would keep their light away, and its roof lies in the hall.
///
/// Where a wall opens for the view, one sees him and his room, but neither the next one behind its shut door nor, from
/// over there, that door.
class Indoors : public engine::Component {
public:
    Indoors();

    std::vector<Mood> Moods;   ///< One for each room.
    std::vector<float> Doors;  ///< Between them, along the way.
    std::shared_ptr<game::TavroSkyStaticPreset> Lighting;

    void Brighten(const Mood& mood, float share);  ///< Over all of them.
    void GoOut();                                  ///< From now on the sky lights him.

private:
    void OnEnabled() override { ShadeFrom(false); }
    void OnDisabled() override;
    void OnFrame() override;
    void OnLateFrame() override;
    static void ShadeFrom(bool building);

    bool IsShut(float door) const;
    void Hide(float from, float side);

    Mood _brighter{};
    float _share = 0;
    float _hiddenFrom = 0, _hiddenSide = 0;  // along the way; −1, 1, or 0: nothing is hidden
    std::vector<engine::Ref<engine::MeshRenderer>> _hidden;
};

}  // namespace content::laboratory
