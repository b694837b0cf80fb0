// The places that one remembers, one after the other: each for a second from the air.
#include "content/city/CityScene.h"
#include "content/gallery/Gallery.h"
#include "content/gallery/Tour.h"
#include "content/places/PlaceObjects.h"
#include "content/sky/Sky.h"
#include "engine/core/Routine.h"

namespace content {

namespace {

// Shows a list of places in the city from fixed viewpoints, one after the other. Build makes the
// tour and its camera, then adds sky and city. The base class Tour hands Begin a number, which
// picks a row of Views and so the camera's pose.
struct View {
    const char* Name;
    Vec3 Eye, Target;
};
constexpr View Views[] = {
    {"square", {-60, 150, -330}, {75, 60, -75}},        {"start", {75, 3.5f, -134}, {75, 14, -75}},
    {"park", {-480, 120, 240}, {-300, 20, 450}},        {"hospital", {260, 130, -560}, {375, 40, -375}},
    {"graveyard", {-930, 50, -960}, {-825, 12, -825}},  {"stone heads", {-720, 110, 690}, {-900, 25, 900}},
    {"pier", {-1560, 70, -170}, {-1370, 35, 0}},        {"harbour", {420, 90, -1480}, {600, 20, -1230}},
    {"great bridge", {1130, 110, -260}, {1430, 50, 0}}, {"airport", {1900, 150, -420}, {2130, 10, -50}},
    {"laboratory", {2130, 90, 60}, {2250, 10, 225}},    {"statue", {-120, 80, -1420}, {0, 80, -1650}},
    {"station", {20, 14, -640}, {75, 14, -600}},        {"lighthouse", {1240, 60, -1440}, {1325, 30, -1312}},
    {"map", {-1900, 900, -1900}, {300, 0, 0}},          {"avenue", {300, 30, 0}, {1425, 60, 0}},
    {"crossing", {-445, 5, -20}, {-455, 2, 60}},        {"beach", {-1268, 4, -110}, {-1240, 4, -20}},
};

class PlaceTour : public Tour {
    void Begin(size_t number) override {
        // The number may run past the end of the list: with 18 views, 20 shows the third, the
        // park.
        const View& view = Views[number % std::size(Views)];
        // The table holds two points, so the direction is their difference; eye and target must
        // not coincide.
        Camera->Object()->SetPose({view.Eye, engine::LookRotation(view.Target - view.Eye)});
    }
};

engine::Routine Build() {
    const auto tour = engine::NewObject("tour")->Add<PlaceTour>();
    // Begin uses this camera without a check, so it has to be set before the first view is called
    // for.
    tour->Camera = engine::NewObject("camera")->Add<engine::Camera>();
    tour->Camera->IsMain = true;
    AddSky(15);
    co_await AddCity();
}

const GalleryScene Added{"Places", Build};

}  // namespace
}  // namespace content
