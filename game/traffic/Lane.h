#pragma once
#include "game/city/TavroWaypoint.h"

#include <memory>

namespace game {

/// A path of the streets as a driver sees it: a place each metre, how fast one may be there, and where one stops. After
/// its end it begins again. All places on it are told in metres along it.
class Lane {
public:
    /// How somebody drives along a path.
    struct Manner {
        float Aside = 0;    ///< Metres to the right of it: cyclists have a track of their own.
        int Smoothing = 8;  ///< How wide he takes its bends, in metres.
        bool operator==(const Manner&) const = default;
    };

    struct StopLine {
        float At;
        Int2 Crossing;  ///< As `Signals` count them.
        bool AlongZ;
        float Clear;  ///< Where the crossing ends.
    };

    /// The same one for all who drive there in the same manner.
    static std::shared_ptr<const Lane> Of(const Ref<TavroWaypoint>& path, const Manner& manner);

    Lane(const std::vector<Vec3>& round, const Manner& manner);

    float Length() const { return float(_points.size()); }
    Vec3 At(float way) const;
    Vec3 Along(float way) const;  ///< Level, of length 1.
    Vec3 RightOf(float way) const;
    float Speed(float way) const { return _speeds[Index(way)]; }  ///< m/s
    float Bend(float way) const { return _bends[Index(way)]; }    ///< 1/m; to the right is positive.
    bool IsStraight(float way) const;
    int PointAfter(float way) const { return _pointsAfter[Index(way)]; }  ///< Of the path.
    float WayOf(int point) const;
    /// The next one from there on, and how far it is.
    const StopLine* Next(float way, float& distance) const;
    /// The place on it that is nearest, looked for around `way` only: it may come by twice.
    float Nearest(Vec3 place, float way, float before = 4, float beyond = 9) const;

private:
    size_t Index(float way) const;
    Vec3& Point(int i);
    void Smooth(int passes);
    void FindSpeeds();
    void FindStopLines();

    std::vector<Vec3> _points;
    std::vector<int> _pointsAfter;
    std::vector<float> _speeds, _bends;
    std::vector<StopLine> _stops;
};

}  // namespace game
