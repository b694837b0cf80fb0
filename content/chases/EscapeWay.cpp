/*
 * Turns a few named bends into a flight: a rounded line, a speed at each place on it, and from
 * both a pose for each thirtieth of a second. The constructor goes from Corners to Speeds to times
 * to poses, since each step needs the one before; the other methods just read _poses and _passes.
 * It takes at least two bends, neighbours at different places, and a way long enough for three
 * moments.
 */
#include "content/chases/EscapeWay.h"

#include <algorithm>
#include <cmath>

namespace content {

using namespace engine;

namespace {

constexpr float Step = 2;  // metres between two places that are looked at

/// Straight from place to place.
class Corners {
public:
    explicit Corners(std::span<const Bend> bends) : _bends(bends), _from(bends.size()) {
        for (size_t i = 1; i < bends.size(); ++i) _from[i] = _from[i - 1] + Distance(bends[i - 1].At, bends[i].At);
    }
    float Length() const { return _from.back(); }
    float Of(size_t bend) const { return _from[bend]; }
    float Pace(float along) const { return _bends[LegAt(along)].Pace; }

    /// Round them: the mean of all that lies within the room there.
    Vec3 Rounded(float along) const {
        constexpr int Looks = 16;  // to either side
        const size_t i = LegAt(along);
        const float room = engine::Lerp(_bends[i].Room, _bends[i + 1].Room, Share(i, along));
        Vec3 sum(0);
        float weights = 0;
        // The weights fall off evenly to both sides, so a straight stretch stays as it is and a
        // corner is cut. At a right angle with 60 m of room, and longer legs, he passes about 14 m
        // inside it.
        for (int k = -Looks; k <= Looks; ++k) {
            const float aside = float(k) / (Looks + 1), weight = 1 - std::abs(aside);
            sum += weight * At(along + aside * room);
            weights += weight;
        }
        return sum / weights;
    }

private:
    size_t LegAt(float along) const {
        // The first and last places are left out of the search, so that i and i + 1 are both
        // bends. With places at 0, 100 and 250 m, 99 gives leg 0, 100 gives leg 1, and so does
        // 300.
        const auto next = std::upper_bound(_from.begin() + 1, _from.end() - 1, along);
        return size_t(next - _from.begin()) - 1;
    }
    float Share(size_t i, float along) const { return (along - _from[i]) / (_from[i + 1] - _from[i]); }
    Vec3 At(float along) const {
        const size_t i = LegAt(along);
        return LerpUnclamped(_bends[i].At, _bends[i + 1].At, Share(i, along));  // on and on at both ends
    }

    std::span<const Bend> _bends;
    std::vector<float> _from;  // metres
};

/// How fast he is at each place: no bend too fast, and nothing all at once.
std::vector<float> Speeds(const std::vector<Vec3>& places, const Corners& corners, const Escape& how) {
    std::vector<float> speeds(places.size(), how.Speed);
    for (size_t i = 1; i + 1 < places.size(); ++i) {
        const Vec3 in = places[i] - places[i - 1], out = places[i + 1] - places[i];
        const float bends = Radians(Angle(in, out)) / glm::length(out);  // per metre
        const float wanted = how.Speed * corners.Pace(Step * float(i));
        // The push aside is speed² times the bend per metre. A grip of 60 and a radius of 30 m
        // allow 42 m/s; on a straight the floor of 1e-4 allows 775, so the wanted speed counts.
        speeds[i] = std::min(wanted, std::sqrt(how.Grip / std::max(bends, 1e-4f)));
    }
    const auto reach = [&](size_t from, size_t to, float push) {
        const float way = Distance(places[from], places[to]);
        // From v² = u² + 2as: out of 3 m/s, 2 m of throttle at 13 give 7.8 m/s at most.
        speeds[to] = std::min(speeds[to], std::sqrt(speeds[from] * speeds[from] + 2 * push * way));
    };
    speeds[0] = 3;  // he is only getting away
    for (size_t i = 1; i < places.size(); ++i) reach(i - 1, i, how.Throttle);
    // Backwards from the end, so that he brakes before a bend and not in it.
    for (size_t i = places.size() - 1; i > 0; --i) reach(i, i - 1, how.Brakes);
    return speeds;
}

/// The mean of what lies around, for what shows how he moves.
template <class T>
T Calm(const std::vector<T>& all, int middle, int around) {
    T sum{};
    for (int k = -around; k <= around; ++k) sum += all[size_t(std::clamp(middle + k, 0, int(all.size()) - 1))];
    return sum / float(2 * around + 1);
}

}  // namespace

EscapeWay::EscapeWay(std::span<const Bend> bends, const Escape& how) {
    const Corners corners(bends);
    std::vector<Vec3> places;
    for (float along = 0; along <= corners.Length(); along += Step) places.push_back(corners.Rounded(along));
    const std::vector<float> speeds = Speeds(places, corners, how);

    std::vector<double> times{0};
    // A step is flown at the mean of the speeds at its ends: 2 m from 3 to 7.8 m/s take 0.37 s.
    for (size_t i = 1; i < places.size(); ++i)
        times.push_back(times.back() + 2 * Distance(places[i - 1], places[i]) / (speeds[i - 1] + speeds[i]));
    // Rounded down to a place that was looked at: a bend at 101 m gets the time of 100 m.
    for (size_t i = 0; i < bends.size(); ++i)
        _passes.push_back({bends[i].Name, times[std::min(size_t(corners.Of(i) / Step), times.size() - 1)]});

    std::vector<Vec3> moments;
    for (size_t i = 0, n = size_t(times.back() * PerSecond); moments.size() <= n;) {
        const double time = double(moments.size()) / PerSecond;
        while (i + 2 < times.size() && times[i + 1] < time) ++i;
        moments.push_back(engine::Lerp(places[i], places[i + 1], float((time - times[i]) / (times[i + 1] - times[i]))));
    }
    std::vector<Vec3> pushes(moments.size(), Vec3(0));  // m/s²
    for (size_t i = 1; i + 1 < moments.size(); ++i)
        pushes[i] = (moments[i + 1] - 2.f * moments[i] + moments[i - 1]) * float(PerSecond * PerSecond);

    constexpr int Around = int(0.3 * PerSecond);
    constexpr float Gravity = 9.81f;
    const int tells = int(how.Tells * PerSecond);
    for (int i = 0; i < int(moments.size()); ++i) {
        // The direction needs a neighbour on each side, so the first and last moments borrow it
        // from the one next to them.
        const int now = std::clamp(i, 1, int(moments.size()) - 2);
        const Vec3 way = Normalised(moments[size_t(now) + 1] - moments[size_t(now) - 1]);
        // The push is measured along his true way, but his body follows just half of the climb.
        const Quat ahead = LookRotation(way), level = LookRotation({way.x, way.y * 0.5f, way.z});
        const Vec3 push = Inverse(ahead) * Calm(pushes, now + tells, Around);
        // He leans until gravity and the push aside balance: 45 degrees at 9.81 m/s², and with the
        // defaults the full 55 from 14 m/s² on.
        const float lean = std::clamp(Degrees(std::atan2(push.x, Gravity)), -how.Leans, how.Leans);
        const float dips = how.Nose + how.Dips * push.z;
        _poses.push_back({moments[size_t(i)], level * FromEuler(dips, 0, -lean)});
    }
}

Pose EscapeWay::At(double seconds) const {
    // Before the start and after the end he stands at the first and the last pose. At the very end
    // i is held one short, and the share is 1.
    const double at = std::clamp(seconds, 0., Seconds()) * PerSecond;
    const size_t i = std::min(size_t(at), _poses.size() - 2);
    return engine::Lerp(_poses[i], _poses[i + 1], float(at - double(i)));
}

Vec3 EscapeWay::Velocity(double seconds) const {
    // After the end this still tells the speed of the last step, although At stands still.
    const size_t i = std::min(size_t(std::max(seconds, 0.) * PerSecond), _poses.size() - 2);
    return (_poses[i + 1].Position - _poses[i].Position) * float(PerSecond);
}

double EscapeWay::Passes(std::string_view bend) const {
    const auto found = std::ranges::find(_passes, bend, [](const auto& pass) { return std::string_view(pass.first); });
    // An unknown name gives 0, just as the first bend does.
    return found == _passes.end() ? 0 : found->second;
}

std::vector<std::string_view> EscapeWay::Places() const {
    std::vector<std::string_view> names;
    for (const auto& [name, time] : _passes) names.push_back(name);
    return names;
}

std::string_view EscapeWay::Before(double seconds) const {
    // Before the start it is the first bend. Later ones overwrite it, which works because _passes
    // are in order of time.
    std::string_view last = _passes.front().first;
    for (const auto& [name, time] : _passes)
        if (time <= seconds) last = name;
    return last;
}

}  // namespace content
