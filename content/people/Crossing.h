#pragma once
#include "content/city/CityPlan.h"
#include "engine/core/Random.h"

namespace content {

/// What a street offers its people round one crossing: ground to walk on, things to go round, places to stay.
/// It is read off the plan of the city once.
class Crossing {
public:
    struct Round {
        Vec2 At;
        float Radius;
    };  ///< Something to walk round.
    struct Seat {
        Vec3 At;
        float Yaw;
        bool Taken = false;
        int Table = -1;
    };  ///< The height of the seat in y.
    struct Spot {
        Vec2 At;
        float Yaw;
        bool Taken = false;
    };

    Crossing(const CityPlan& plan, Vec2 middle, float reach);

    Vec2 Middle;
    float Reach;
    std::vector<Round> Things;
    std::vector<Seat> Seats;
    std::vector<Spot> Windows, Corners;  ///< Before shops; for those who stand and talk.

    /// Metres outside the pavements; `crosses` allows the zebras.
    float Outside(Vec2 place, bool crosses) const;
    /// Whether people may cross the road that runs along z (0) or x (1), and for how long still.
    bool IsGreen(int road, double now, float need = 5) const;
};

}  // namespace content
