// The city as one sees it on foot: by day, in the evening, at night and in the rain, a second each.
#include "content/city/CityScene.h"
#include "content/figures/Person.h"
#include "content/gallery/Gallery.h"
#include "content/gallery/Tour.h"
#include "content/hero/Hero.h"
#include "content/hero/HeroStates.h"
#include "content/sky/Sky.h"
#include "engine/core/Routine.h"
#include "engine/render/effects/AntiAliasing.h"
#include "engine/render/effects/Bloom.h"
#include "engine/scene/Scene.h"
#include "game/sky/CityLighting.h"
#include "game/view/effects/TAVROGraphicsEnhancer.h"

#include <algorithm>

namespace content {

namespace {

// One stop of the tour. Turn goes about the vertical axis; a negative Tilt looks down.
struct View {
    const char* Name;
    float Hour;
    Vec3 Eye;
    float Turn, Tilt;  ///< Degrees.
    bool Rain = false;
};
// Shown in this order. Evening, night and rain rows repeat the eye and the angles of a day row, so
// that two pictures of one place differ by light and weather alone. Rows that leave out Rain are
// dry.
constexpr View Views[] = {
    {"start", 10, {75.4f, 2.1f, -130.3f}, 0, -2},
    {"start east", 10, {70.7f, 2.1f, -126}, 90, -2},
    {"start west", 10, {79.3f, 2.1f, -126}, -90, -2},
    {"avenue", 10, {-302.5f, 2.1f, -566}, 4, -3},
    {"pavement", 12, {-309.8f, 1.9f, -330}, 8, -2},
    {"midtown", 15, {-590, 1.9f, -250}, 176, -2},
    {"gardens", 15, {-1039, 1.9f, -520}, 5, -2},
    {"park", 10, {-300, 3.1f, 350}, 10, -3},
    {"beach", 15, {-1268, -0.5f, -110}, 15, -2},
    {"harbour", 10, {560, 2.1f, -1188}, 100, -2},
    {"start evening", 17.1f, {75.4f, 2.1f, -130.3f}, 0, -2},
    {"pavement evening", 17.1f, {-309.8f, 1.9f, -330}, 8, -2},
    {"start night", 22, {75.4f, 2.1f, -130.3f}, 0, -2},
    {"pavement night", 22, {-309.8f, 1.9f, -330}, 8, -2},
    {"avenue rain", 11, {-302.5f, 2.1f, -566}, 4, -3, true},
    {"start rain night", 21, {75.4f, 2.1f, -130.3f}, 0, -2, true},
};

class StreetTour : public Tour {
public:
    engine::Ref<game::TavroSkyControl> Sky;
    Person Hero;

private:
    // Sets up everything for one view in a single call. The number wraps round the sixteen rows:
    // 16 shows "start" again.
    void Begin(size_t number) override {
        const View& view = Views[number % std::size(Views)];
        // Pitch grows downwards in FromEuler, hence the minus: a Tilt of -2 becomes a pitch of 2.
        Camera->Object()->SetPose({view.Eye, engine::FromEuler(-view.Tilt, view.Turn, 0)});
        // The hero stands 4.3 m ahead and 0.45 m to the left. Only Turn rotates this offset; with
        // Tilt in it he would sink or rise. For "start" his feet come to x 74.95, z -126.
        const Vec3 ahead = engine::FromEuler(0, view.Turn, 0) * Vec3(-0.45f, 0, 4.3f);
        Vec3 feet = view.Eye + ahead;
        // The higher of the ground and the level 2.1 m below the eye, so that he isn't sunk where
        // the map lies lower than what one walks on. For "start" that level is 0.
        feet.y = std::max(CityMap::HeightAt({feet.x, feet.z}), view.Eye.y - 2.1f);
        Hero.Object->SetPose({feet, engine::FromEuler(0, view.Turn, 0)});
        // He has just jumped to another place; the cape has to begin afresh there instead of being
        // dragged across the city.
        Hero.Cape->Reset();
        Sky->timeline = view.Hour;
        Sky->Rain = view.Rain;
        // The bool becomes 0 or 1, so the weight is set outright together with the switch.
        Sky->RainWeight = view.Rain;
    }
};

engine::Routine Build() {
    const auto tour = engine::NewObject("tour")->Add<StreetTour>();
    tour->Hero = Embody(engine::NewObject("Body"), HeroLook());
    tour->Hero.Animator->Graph = HeroStates();
    tour->Camera = engine::NewObject("camera")->Add<engine::Camera>();
    tour->Camera->IsMain = true;
    tour->Camera->FieldOfView = 58;
    tour->Camera->Object()->Add<engine::AntiAliasing>();
    tour->Camera->Object()->Add<engine::Bloom>();
    tour->Camera->Object()->Add<game::TAVROGraphicsEnhancer>()->profile = CameraColors();
    // The hour given here lasts only until Begin sets that of the first view. Hero, camera and sky
    // are all in place before the wait for the city, as Begin uses all three.
    tour->Sky = AddSky(12);
    co_await AddCity();
}

const GalleryScene Added{"StreetViews", Build};

}  // namespace
}  // namespace content
