// The city from the places where players look at it, by day, at sunset and at night: one picture a second.
#include "content/city/CityScene.h"
#include "content/gallery/Gallery.h"
#include "content/gallery/Tour.h"
#include "content/sky/Sky.h"
#include "engine/core/Routine.h"
#include "engine/render/effects/AntiAliasing.h"
#include "engine/render/effects/Bloom.h"
#include "engine/scene/Scene.h"

namespace content {

namespace {

// Shows the city as a series of still pictures, each a pairing of a viewpoint with an hour. Build
// makes the camera, gives it to the tour and then waits for the city; the tour calls Begin with a
// running number, from which alone both the view and the hour are derived.
struct View {
    const char* Name;
    Vec3 Place;
    float Turn, Tilt, FieldOfView;  ///< Degrees.
};
constexpr View Views[] = {
    {"roofs", {-520, 118, -420}, 52, 9, 60}, {"street", {-302.5f, 4.6f, -566}, 4, -4, 62},
    {"square", {75, 2.7f, -119}, 3, -5, 62}, {"high", {-1650, 800, -1250}, 50, 24, 55},
    {"sea", {1900, 12, -640}, -60, -3, 55},  {"beach", {-1420, 28, -330}, 55, 3, 58},
};
constexpr float Hours[] = {12, 15, 17.1f, 0};

/// Each view at each hour.
class CityTour : public Tour {
    void Begin(size_t number) override {
        // The view changes fastest, the hour after each full round of six. Number 8 is view 2,
        // "square", at hour 1, which is 15; number 24 begins again.
        const View& view = Views[number % std::size(Views)];
        game::TavroSkyControl::SetTimeOfDay(Hours[number / std::size(Views) % std::size(Hours)]);
        Camera->FieldOfView = view.FieldOfView;
        Camera->Object()->SetPose({view.Place, engine::FromEuler(view.Tilt, view.Turn, 0)});
    }
};

engine::Routine Build() {
    const auto tour = engine::NewObject("tour")->Add<CityTour>();
    // Begin uses the camera without a check, so it has to be set before the first picture.
    tour->Camera = engine::NewObject("camera")->Add<engine::Camera>();
    tour->Camera->IsMain = true;
    tour->Camera->Object()->Add<engine::Bloom>();
    tour->Camera->Object()->Add<engine::AntiAliasing>();
    AddSky(12);
    co_await AddCity();
}

const GalleryScene Added{"City", Build};

}  // namespace
}  // namespace content
