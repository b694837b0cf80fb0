#pragma once
// What rooms of the laboratory are put together from, besides their walls: doors that look at him, machines behind
// shutters, the floor on which they roll, and the waves in which they come.
#include "content/rooms/Walls.h"
#include "engine/navigation/Navigation.h"
#include "engine/scene/SceneObject.h"

#include <functional>
#include <vector>

namespace game {
class SpawnRoomQuest;
}

namespace content::laboratory {

using engine::Ref, engine::SceneObject;

/// Solid, but for the part that is called "paint".
Ref<SceneObject> Build(void (*form)(Model&), const Ref<SceneObject>& wing, Vec3 at = Vec3(0));
void AddLamp(const Ref<SceneObject>& wing, Vec3 at, engine::Color color, float range, float strength);
/// Of a fight: below it hangs all that belongs there. It stands in the laboratory, and one walks that way.
Ref<SceneObject> NewWing(const char* name, float turn);

/// Where machines can roll.
class Floor {
public:
    void Add(Vec2 low, Vec2 high);
    void Add(const Room& room) { Add({-room.HalfWidth, room.From}, {room.HalfWidth, room.To}); }
    void AddDoor(float at) { Add({-DoorWide / 2, at - 1}, {DoorWide / 2, at + 1.5f}); }
    void AddRound(float radius);
    void Add(std::span<const Niche> niches);
    void Leave(Vec2 middle, float half);  ///< Something stands there.
    void Lay(const Ref<SceneObject>& wing) const;

private:
    engine::NavPlan _plan{.CellSize = 0.15f};
};

struct Comer {
    const char* Foe;
    int Niche = -1;  ///< Where it is kept; −1: it stands at `Place`.
    Vec3 Place{0};
    float After = 0, Within = 100;  ///< Seconds until it moves; metres from which it notices him.
    float Turn = 180;               ///< Degrees; towards him, unless it is kept.
    std::function<void(const Ref<SceneObject>& foe)> Also;
    bool IsAside = false;  ///< A turret: the wave can be won without it.
};
struct Wave {
    int Room;  ///< From 0.
    std::vector<Comer> Comers;
    bool OpensDoor = false, LetsRest = false;  ///< A door lets him rest, too.
};

/// Rooms in a line, and one wave after the other in them.
class Chain {
public:
    struct Area {
        Vec3 Middle, Size;
    };
    Chain(const Ref<SceneObject>& wing, std::span<const Niche> niches, std::vector<Area> areas,
          std::vector<float> doorsAt);

    Ref<game::SpawnRoomQuest> Add(const Wave& wave);
    const std::vector<Ref<SceneObject>>& Doors() const { return _doors; }  ///< Behind each room but the last.
    const std::vector<Ref<game::SpawnRoomQuest>>& Waves() const { return _waves; }

private:
    void AddComer(const Ref<game::SpawnRoomQuest>& wave, const Comer& comer);

    Ref<SceneObject> _wing;
    std::span<const Niche> _niches;
    std::vector<Area> _areas;
    std::vector<Ref<SceneObject>> _doors, _shutters;
    std::vector<Ref<game::SpawnRoomQuest>> _waves;
};

}  // namespace content::laboratory
