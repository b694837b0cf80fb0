#pragma once
// A round of the city's plan as a driver sees it: a point each metre, how fast one may be there, and where one stops.
#include "content/city/CityMap.h"

#include <memory>
#include <vector>

namespace content {

class Lane {
public:
    struct StopLine {
        float At;  ///< Metres along the lane.
        Int2 Crossing;
        bool AlongZ;
        float Clear;  ///< Where the crossing ends, in metres along the lane.
    };

    /// `aside` metres to the right of the round: cyclists have their own track. `width` smooths bends over so many
    /// metres.
    Lane(const std::vector<Vec3>& round, float aside, int width, float sideways);

    float Length() const { return float(_points.size()); }
    Vec3 At(float way) const;
    Vec3 Along(float way) const;  ///< Level, of length 1.
    float Speed(float way) const { return _speeds[Index(way)]; }
    float Bend(float way) const { return _bends[Index(way)]; }  ///< 1/m; to the right is positive.
    /// The next one from there on, and how far it is.
    const StopLine* Next(float way, float& distance) const;
    /// Metres along the lane of its place nearest to `place`, looked for around `way`; everywhere when `way` is
    /// negative.
    float Nearest(Vec3 place, float way) const;

private:
    size_t Index(float way) const;

    std::vector<Vec3> _points;
    std::vector<float> _speeds, _bends;
    std::vector<StopLine> _stops;
};

}  // namespace content
