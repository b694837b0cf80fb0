// One flight from a street over the roofs and along the shore up to space: nothing may be missing, and nothing may
// change its form before one's eyes.
#include "content/city/CityScene.h"
#include "content/gallery/Gallery.h"
#include "content/sky/Sky.h"
#include "engine/core/Curve.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/render/effects/AntiAliasing.h"
#include "engine/scene/Scene.h"
#include "game/foundation/tables/GameConstants.h"

namespace content {

namespace {

// Flies a camera along a fixed path through the city, again and again. Each stop gives a time, a
// place and two angles; at the start Flight turns the stops into five curves, one for each number,
// and in every frame it reads all five at the same time to pose the camera.
struct Stop {
    // Must rise from stop to stop; the last one is also the length of the flight.
    float Time;  ///< Seconds.
    Vec3 Place;
    // Turn runs on past 360 on purpose: after 330 comes 400 and not 40, or the camera would swing
    // back through 290 degrees instead of going on by 70.
    float Turn, Tilt;  ///< Degrees.
};
// clang-format off
constexpr Stop Stops[] = {
    {0, {-302.5f, 3, -690}, 0, -4},       {5, {-300, 18, -470}, 0, -8},       {8, {-300, 60, -330}, 12, 0},
    {12, {-180, 140, -120}, 40, 8},       {16, {60, 150, 120}, 80, 10},      {20, {420, 130, 170}, 150, 12},
    {25, {520, 90, -560}, 200, 8},        {30, {200, 60, -1330}, 280, 4},    {36, {-900, 50, -1300}, 330, 4},
    {42, {-1420, 60, -500}, 400, 6},      {48, {-1200, 500, 300}, 470, 22},  {54, {-700, 1500, -200}, 440, 42},
    {60, {-400, 2600, -900}, 400, 60},
};
// clang-format on

class Flight : public engine::Component {
public:
    engine::Ref<engine::Camera> Camera;

private:
    void OnStarted() override {
        _begin = engine::Time::Now();
        for (int axis = 0; axis < 5; ++axis) {
            std::vector<engine::Curve::Key> keys;
            for (const Stop& stop : Stops)
                keys.push_back({stop.Time, axis < 3 ? stop.Place[axis] : axis == 3 ? stop.Turn : stop.Tilt});
            _curves[size_t(axis)] = game::GameConstants::SmoothCurve(std::move(keys));
        }
    }
    void OnFrame() override {
        // Subtracts while both are still doubles, since a float would lose fractions of a second
        // in a large clock value. After 60 seconds the flight jumps back to the first stop.
        const float time = std::fmod(float(engine::Time::Now() - _begin), Stops[std::size(Stops) - 1].Time);
        const auto at = [&](size_t axis) { return _curves[axis].At(time); };
        // The angles change places here: tilt is curve 4 but comes first, turn is curve 3.
        Camera->Object()->SetPose({{at(0), at(1), at(2)}, engine::FromEuler(at(4), at(3), 0)});
    }

    std::array<engine::Curve, 5> _curves;  // x, y, z, turn, tilt
    double _begin = 0;
};

engine::Routine Build() {
    const auto flight = engine::NewObject("flight")->Add<Flight>();
    flight->Camera = engine::NewObject("camera")->Add<engine::Camera>();
    flight->Camera->IsMain = true;
    flight->Camera->Object()->Add<engine::AntiAliasing>();
    AddSky(15);
    co_await AddCity();
}

const GalleryScene Added{"CityFlight", Build};

}  // namespace
}  // namespace content
