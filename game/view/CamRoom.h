#pragma once
#include "engine/core/Maths.h"
#include "game/Game.h"

namespace engine {
class Camera;
}

namespace game {

class CamCollider;

/// Answers one question, once a frame: the camera wants to be there; where may it be? Walls shut it out, open for it or
/// send it over his other shoulder. What it has decided it keeps until there is clearly room again, and it glides from
/// one answer to the next.
class CamRoom {
public:
    struct Question {
        const engine::Camera& Camera;
        CamCollider& Collision;   ///< Learns which walls open for now.
        Pose Now;                 ///< Where the camera is, already turned to where it will look.
        Vec3 Head{0}, Middle{0};  ///< Of the hero.
        Vec3 Wanted{0};           ///< Where it wants to be,
        Vec3 Across{0};           ///< or over his other shoulder.
        bool IsOutside = false;   ///< He is neither in a house nor in flight: there walls may open.
        bool FacesGiant = false;  ///< Then they do, however much room there is.
    };
    Vec3 PlaceFor(const Question& asked);

private:
    Vec3 FindRoom(const Question& asked);
    Vec3 InCorner(const Question& asked) const;
    Vec3 Glide(const Question& asked, Vec3 allowed);
    float RoomInTurn(const Question& asked);

    bool _isAcross = false;               // it looks over his other shoulder
    bool _isCramped = false;              // there is no room behind him, and it goes into the wall
    bool _isInWall = false;               // or is still on its way out
    Vec3 _heldBack{0};                    // metres by which walls keep it from where it wants to be
    float _awayFor = 0;                   // seconds that it has been far from where it may be
    float _lastYaw = 0, _roomInTurn = 0;  // degrees, metres
};

}  // namespace game
