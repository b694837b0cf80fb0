// A flight of 24 seconds: from the street where the game begins over roofs, harbour and bridge to the sea, round the
// wheel and up into space.
#include "content/city/CityScene.h"
#include "content/gallery/Gallery.h"
#include "content/sky/Sky.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/render/effects/AntiAliasing.h"
#include "engine/render/effects/Bloom.h"

namespace content {

namespace {

// One point of the flight. Eye and target run along separate curves but share the same clock, so
// both reach their stop at the same moment.
struct Stop {
    Vec3 Eye, Target;
};
// Fifteen stops make 14 legs, and each takes 24 / 14, about 1.7 seconds, whatever its length.
// Stops set further apart therefore mean faster flight.
constexpr Stop Stops[] = {
    {{75, 3, -132}, {75, 20, -75}},       {{75, 20, -90}, {75, 60, 60}},         {{60, 120, 60}, {-100, 110, 220}},
    {{-120, 170, 230}, {-300, 30, 450}},  {{-420, 90, 640}, {-900, 30, 900}},    {{-1000, 70, 560}, {-1250, 20, 250}},
    {{-1430, 40, 260}, {-1380, 45, 0}},   {{-1450, 60, -330}, {-900, 40, -700}}, {{-700, 160, -900}, {100, 60, -900}},
    {{200, 90, -1420}, {700, 30, -1230}}, {{1000, 80, -900}, {1425, 60, 0}},     {{1250, 70, -240}, {1800, 20, 0}},
    {{1700, 300, -700}, {1200, 0, 0}},    {{900, 900, -1500}, {100, 0, 0}},      {{300, 2300, -2400}, {100, 300, 0}},
};
constexpr float Seconds = 24;

/// Through four stops, evenly between the two in the middle.
Vec3 Smooth(Vec3 before, Vec3 a, Vec3 b, Vec3 after, float t) {
    // A Catmull-Rom curve: t = 0 gives a and t = 1 gives b. The slope at a is half of b - before,
    // and the leg that ends in a arrives with the same slope, so there is no kink at a stop.
    return 0.5f * (2.f * a + (b - before) * t + (2.f * before - 5.f * a + 4.f * b - after) * (t * t) +
                   (3.f * a - before - 3.f * b + after) * (t * t * t));
}

class Pilot : public engine::Component {
    void OnStarted() override { _begin = engine::Time::UnscaledNow(); }
    void OnFrame() override {
        constexpr int last = int(std::size(Stops)) - 1;
        // After 12 seconds this is 0.5 * 14 = 7, exactly at stop 7. The cap below 1 keeps the
        // whole part at 13 or less, so a leg always remains, and the camera rests by the last stop
        // when time is up.
        const float way = std::min(float(engine::Time::UnscaledNow() - _begin) / Seconds, 0.9999f) * last;
        const int from = int(way);
        // The first leg has no stop before it and the last none after it; the clamp repeats the
        // end stop there.
        const auto stop = [&](int i) -> const Stop& { return Stops[std::clamp(from + i, 0, last)]; };
        const auto at = [&](Vec3 Stop::*place) {
            return Smooth(stop(-1).*place, stop(0).*place, stop(1).*place, stop(2).*place, way - float(from));
        };
        const Vec3 eye = at(&Stop::Eye);
        Object()->SetPose({eye, engine::LookRotation(at(&Stop::Target) - eye)});
    }

    double _begin = 0;
};

engine::Routine Build() {
    const auto camera = engine::NewObject("camera")->Add<engine::Camera>();
    camera->IsMain = true;
    camera->Object()->Add<engine::Bloom>();
    camera->Object()->Add<engine::AntiAliasing>();
    camera->Object()->Add<Pilot>();
    AddSky(15);
    co_await AddCity();
}

const GalleryScene Added{"Flight", Build};

}  // namespace
}  // namespace content
