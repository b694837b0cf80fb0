#include "game/view/CamRoom.h"

#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "game/foundation/tables/Layers.h"
#include "game/view/CamCollider.h"

#include <algorithm>
#include <cmath>

namespace game {

/// Those of the laboratory are of one piece with its floor.
static constexpr LayerMask OfRooms = 1u << Layers::Ground;

Vec3 CamRoom::PlaceFor(const Question& asked) {
    return asked.Collision.AboveWater(asked.Head, Glide(asked, FindRoom(asked)));
}

/// Where a wall leaves too little room behind him, it looks over his other shoulder. If his back is to the wall, he
/// would be lost from sight: then it goes on into the wall, which opens, and comes out once there is room again.
Vec3 CamRoom::FindRoom(const Question& asked) {
    constexpr float Little = 1.3f, Enough = 1.9f;  // metres behind his head
    constexpr float Steep = 0.5f, Low = 0.6f;      // of a wall's normal; metres below his middle
    constexpr LayerMask Holes = 1u << Layers::Unasked, Walls = 1u << Layers::Building | Holes;
    CamCollider& collision = asked.Collision;
    const Vec3 head = asked.Head;
    const auto placeFor = [&](Vec3 place) { return collision.CheckCollisionFast(asked.Camera, head, place); };
    collision.Ignored = 0;
    collision.Closed = asked.IsOutside ? Holes : 0;  // from a room one would hardly see him in the street
    Vec3 place = placeFor(asked.Wanted);
    const auto isClose = [&](bool wasClose) { return Distance(head, place) < (wasClose ? Enough : Little); };
    _isAcross = isClose(_isAcross);
    if (_isAcross)
        if (const Vec3 across = placeFor(asked.Across); Distance(head, across) > Distance(head, place)) place = across;

    const auto isWall = [&] {
        const Hit hit = collision.Between(head, asked.Wanted, Walls | OfRooms);
        return !hit || std::abs(hit.Normal.y) < Steep;  // or a corner beside the way
    };
    _isCramped = asked.IsOutside && isClose(_isCramped) && (_isCramped || isWall());
    _isInWall = _isCramped || (_isInWall && asked.IsOutside && !collision.IsSeen(head, asked.Now.Position));
    if (asked.FacesGiant || _isInWall) collision.Ignored = Walls;
    if (_isInWall) collision.Ignored |= OfRooms;
    if (!asked.FacesGiant && !_isCramped) return place;
    Vec3 within = _isCramped && !asked.FacesGiant ? InCorner(asked) : asked.Wanted;
    if (_isCramped) within.y = std::max(within.y, asked.Middle.y - Low);  // not below a roof on which he stands
    return placeFor(within);
}

/// Beside him a room may end, too. From deep in the wall behind him one would look past that one, so the camera stays
/// as near as there is room beside it, and looks over the other shoulder if there is more.
Vec3 CamRoom::InCorner(const Question& asked) const {
    constexpr float Far = 8, Least = 1.9f, Aside = 0.3f;  // metres; of the way behind him
    const CamCollider& collision = asked.Collision;
    const Vec3 head = asked.Head, aside = (asked.Wanted - asked.Across) / 2.f;
    const Hit wall = collision.Between(head, asked.Wanted, OfRooms);
    if (!wall) return asked.Wanted;
    const auto room = [&](Vec3 way) {
        const Hit hit = collision.Between(head, head + way * Far, OfRooms);
        return hit ? hit.Distance : Far;
    };
    const Vec3 right = Normalised(aside), behind = asked.Wanted - aside - head;
    const float toRight = room(right), toLeft = room(-right), wanted = glm::length(behind);
    const auto awayAt = [&](float off) {
        return std::min(wanted, std::max(Least, wall.Distance + std::min(toRight - off, toLeft + off)));
    };
    float off = glm::length(aside);
    if (awayAt(off) < wanted && toRight < toLeft) off = -off;
    const float away = awayAt(off);
    return head + Normalised(behind) * away + right * std::clamp(off, -Aside * away, Aside * away);
}

/// A corner that comes between them would throw it to his back from one frame to the next, and away again. It glides
/// there instead, as long as it sees him; if a wall has come between them or shuts it out, it jumps after all.
Vec3 CamRoom::Glide(const Question& asked, Vec3 allowed) {
    constexpr float Speed = 8, Patience = 0.6f;  // of the way per second; seconds
    constexpr float Near = 1, Leap = 10;         // metres; he was put elsewhere
    const Vec3 next = asked.Wanted + Lerp(_heldBack, allowed - asked.Wanted, Speed * Time::Delta());
    Vec3 position = asked.Collision.Slide(asked.Camera, asked.Now.Position, next);
    const float away = Distance(position, allowed);
    _awayFor = away > Near ? _awayFor + Time::Delta() : 0;
    if (_awayFor > Patience || away > Leap || !asked.Collision.IsSeen(asked.Head, position)) position = allowed;
    if (const float off = Distance(asked.Head, position), room = RoomInTurn(asked); off > room)
        position = Lerp(asked.Head, position, room / off);
    _heldBack = position - asked.Wanted;
    return position;
}

/// Who looks around quickly beside a corner would have the wall in the picture from one frame to the next. So it feels
/// ahead where it is being turned to, and is near enough when it gets there.
float CamRoom::RoomInTurn(const Question& asked) {
    constexpr float Speed = 16, Slow = 40;  // metres a second that it comes nearer; degrees a second
    constexpr float Ahead[] = {0.05f, 0.1f, 0.15f, 0.2f, 0.25f};  // seconds
    const float yaw = ToEuler(asked.Now.Rotation).y, step = Time::Delta();
    const float turn = step > 0 ? DeltaAngle(std::exchange(_lastYaw, yaw), yaw) / step : 0;
    float room = Distance(asked.Head, asked.Wanted);
    for (const float time : Ahead) {
        if (std::abs(turn) < Slow) break;
        const Vec3 there = asked.Head + AngleAxis(turn * time, Up) * (asked.Wanted - asked.Head);
        room = std::min(room, asked.Collision.Room(asked.Camera, asked.Head, there) + Speed * time);
    }
    return _roomInTurn = std::max(room, _roomInTurn - Speed * step);
}

}  // namespace game
