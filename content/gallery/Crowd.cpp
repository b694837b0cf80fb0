// A crossing of the city with its people: seen by the hero, and from a few metres.
#include "content/people/Crowd.h"
#include "content/city/CityScene.h"
#include "content/gallery/Gallery.h"
#include "content/scenes/game/GameScene.h"
#include "content/sky/Sky.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/navigation/Navigation.h"
#include "engine/render/Camera.h"
#include "engine/render/effects/AntiAliasing.h"
#include "engine/render/effects/Bloom.h"
#include "game/hero/VyrnController.h"
#include "game/view/CamControl.h"

#include <cstdlib>
#include <span>

namespace content {
namespace {

using engine::NewObject;
using Doing = StreetCrowd::Doing;
using Mood = StreetCrowd::Mood;

// World x and z of the crossing's centre in metres; the y of this Vec2 is the world's z
// throughout.
constexpr Vec2 Middle{450, 450};

// Reads a number from the environment, so a scene can be varied without a new build. The usual
// value stands in for a variable that is not set; one that is set to text without a number gives
// 0, as atof does.
float Setting(const char* name, float usual) {
    const char* const text = std::getenv(name);
    return text ? float(std::atof(text)) : usual;
}

/// The ground round the crossing; houses are cut out of it.
void AddGround() {
    engine::NavPlan plan;
    const Vec2 low = Middle - 110.f, high = Middle + 110.f;
    // Two triangles at height 0 make a square that reaches 110 m to each side, here from 340 to
    // 560 on both axes.
    plan.Grounds.push_back({{{low.x, 0, low.y},
                             {low.x, 0, high.y},
                             {high.x, 0, high.y},
                             {low.x, 0, low.y},
                             {high.x, 0, high.y},
                             {high.x, 0, low.y}}});
    for (const CityPlan::Building& house : CityPlan::Whole().Buildings) {
        const Vec2 at(house.Place.x, house.Place.z), half = house.HalfSize();
        // The distance is taken to the middle of the house. The limit lies beyond the 110 m of the
        // ground's sides, so that a house standing outside but reaching in is cut out as well.
        if (glm::distance(at, Middle) < 150)
            plan.Obstacles.push_back(
                {.Outline = {at - half, at + Vec2(-half.x, half.y), at + half, at + Vec2(half.x, -half.y)}});
    }
    NewObject("ground to walk on")->Add<engine::NavSurface>()->SetMesh(engine::NavMesh::Build(plan));
}

// The hero is whoever the people are to notice: the real one in "CrowdHero", the flyer in "Crowd".
// NAV=0 leaves out the ground to walk on. HOUR and RAIN have the same usual values here as where
// the sky is made, so that people and weather agree.
Ref<StreetCrowd> AddCrowd(Ref<SceneObject> hero) {
    if (Setting("NAV", 1) > 0) AddGround();
    const auto crowd = NewObject("crowd")->Add<StreetCrowd>();
    crowd->Crossing = std::make_shared<Crossing>(CityPlan::Whole(), Middle, 62.f);
    crowd->Hero = hero;
    crowd->Focus = Middle + Vec2(-11, -24);
    crowd->Count = int(Setting("CROWD", 0));
    crowd->Hour = Setting("HOUR", 11);
    crowd->Rain = Setting("RAIN", 0);
    return crowd;
}

/// Looks at one person after another from 3 m, three seconds each; then over all.
class Visitor : public engine::Component {
public:
    Ref<StreetCrowd> Crowd;
    Ref<engine::Camera> Camera;
    Ref<SceneObject> Flyer;

private:
    // One entry of a camera plan. From is the second at which it takes over, so a table must be in
    // rising order and begin at 0, or no shot would be found for the first frames.
    struct Shot {
        float From;
        enum { Place, Person, Afraid } Kind;
        Doing Does = Doing::Walks;
        int Which = 0;
        // For a Place both are offsets from the middle of the crossing in world axes. LooksAt is
        // read for a Place alone; with people the camera aims at the person.
        Vec3 Eye{0}, LooksAt{0};  // the eye from the person, in his axes
        float FieldOfView = 50;
    };
    // Picks the shot for the present second, finds its person, places the camera, then moves the
    // flyer and sets off the blast. The tables are static because _shot keeps a pointer into them
    // from frame to frame, and a change of shot is seen by comparing addresses.
    void OnFrame() override {
        static const Shot panic[] = {{0, Shot::Place, Doing::Walks, 0, {-12.2f, 1.9f, -36}, {-10, 0.9f, -14}, 52}};
        static const Shot limp[] = {{0, Shot::Person, Doing::Talks, 0, {3.2f, 1.9f, 6.2f}, {}, 44}};
        static const Shot close[] = {
            {0, Shot::Person, Doing::Talks, 0, {2.0f, 1.55f, 2.6f}},
            {1.5f, Shot::Person, Doing::Talks, 2, {-2.1f, 1.55f, 2.6f}},
            {3, Shot::Person, Doing::Sits, 0, {1.7f, 1.5f, 2.6f}},
            {4.5f, Shot::Person, Doing::Sits, 2, {1.7f, 1.5f, 2.6f}},
            {6, Shot::Person, Doing::Walks, 0, {1.5f, 1.5f, 3.4f}},
            {7.5f, Shot::Person, Doing::Walks, 3, {-1.5f, 1.4f, 3.4f}},
            {9, Shot::Person, Doing::Walks, 6, {1.5f, 1.6f, 3.4f}},
            {10.5f, Shot::Person, Doing::Walks, 9, {-1.5f, 1.6f, 3.4f}},
            {12, Shot::Person, Doing::Jogs, 0, {2.6f, 1.3f, 2.6f}},
            {13.5f, Shot::Person, Doing::Waits, 0, {1.8f, 1.6f, 3}},
            {15, Shot::Person, Doing::Waits, 1, {-1.8f, 1.6f, 3}},
            {16.5f, Shot::Person, Doing::Window, 0, {2.2f, 1.6f, -2}},
        };
        // The usual plan: two wide views, three marvelling people for a second each, and a wide
        // view again from second 16, one second before the blast.
        static const Shot shots[] = {
            {0, Shot::Place, Doing::Walks, 0, {-11.8f, 2.5f, -35}, {-10, 1.0f, -14}, 50},
            {8, Shot::Place, Doing::Walks, 0, {-12.2f, 2.2f, -33}, {-10.2f, 1.5f, -12}, 50},
            {13, Shot::Afraid, Doing::Walks, 0, {1.4f, 1.6f, 3}},
            {14, Shot::Afraid, Doing::Walks, 1, {1.4f, 1.6f, 3}},
            {15, Shot::Afraid, Doing::Walks, 2, {1.4f, 1.6f, 3}},
            {16, Shot::Place, Doing::Walks, 0, {-12.2f, 2.4f, -26}, {-10, 0.9f, -14}, 62},
        };
        const float now = float(engine::Time::Now() - _begin);
        // With SHOW=3 camera and flyer stay where they were once the blast has gone off, so the
        // view no longer follows the person.
        if (_blast && int(Setting("SHOW", 0)) == 3) return;
        const Shot* shot = nullptr;
        const int show = int(Setting("SHOW", 0));
        // The last entry whose time has come wins: at 14.2 s in the usual plan those from 0, 8, 13
        // and 14 all pass, and the one from 14 is kept.
        for (const Shot& s : show == 1   ? std::span<const Shot>(panic)
                             : show == 2 ? std::span<const Shot>(close)
                             : show == 3 ? std::span<const Shot>(limp)
                                         : std::span<const Shot>(shots))
            if (now >= s.From) shot = &s;
        // Looks for a person when the shot changes, and again each frame as long as nobody fits.
        // Once found, the person is kept for the whole shot, so the camera does not hop between
        // people.
        if (shot != _shot || (shot->Kind != Shot::Place && !_person)) {
            _shot = shot;
            if (shot->Kind == Shot::Person) _person = Crowd->Find(shot->Does, shot->Which);
            if (shot->Kind == Shot::Afraid) _person = Crowd->Find(Mood::Marvels, shot->Which);
        }
        Camera->FieldOfView = shot->FieldOfView;
        const Vec3 middle(Middle.x, 0, Middle.y);
        if (shot->Kind == Shot::Place) {
            Camera->Object()->SetPosition(middle + shot->Eye);
            Camera->Object()->LookAt(middle + shot->LooksAt);
        } else if (_person) {
            // The offset turns with the person, so the camera keeps its side of him when he
            // changes direction.
            const Vec3 at = _person->Position(), eye = at + _person->Rotation() * shot->Eye;
            const Vec3 was = Camera->Object()->Position();
            // More than 3 m off means a new person, so the camera jumps; nearer it closes part of
            // the gap each frame, which smooths out his steps. At 60 frames a second that part is
            // 4/60, about 7%.
            Camera->Object()->SetPosition(
                engine::Distance(was, eye) > 3 ? eye : engine::Lerp(was, eye, 4 * engine::Time::Delta()));
            Camera->Object()->LookAt(at + Vec3(0, 1.0f, 0));
        }
        // Somebody flies over from 30 s on; at 44.5 s there is a blast.
        const float flies = now - 8;
        if (flies > 0 && flies < 8)
            Flyer->SetPosition(middle +
                               Vec3(-4 + 6 * std::sin(flies * 0.5f), 11, -50 + 18 * std::min(flies, 2.f) + flies));
        else
            Flyer->SetPosition({0, -50, 0});
        // Seconds until the blast for each plan; 1e9 means that the close views have none.
        const float blast = show == 1 ? 3 : show == 2 ? 1e9f : show == 3 ? 2 : 17;
        // The exchange stands last in the condition, so _blast is set only when the alarm is
        // really given, and it is given once. If nobody was found, the general alarm below takes
        // over.
        if (show == 3 && now > blast && _person && !std::exchange(_blast, true))
            Crowd->Alarm(_person->Position() + _person->Rotation() * Vec3(1.2f, 0, -0.8f), 40);
        if (show == 3 && _blast) return;
        if (now > blast && !std::exchange(_blast, true))
            Crowd->Alarm(middle + Vec3(-9.5f, 0, show == 1 ? -5 : -14), 48);
    }
    void OnStarted() override { _begin = engine::Time::Now(); }

    // Kept as a double, and subtracted before the result is cut to float, so that the shot times
    // stay exact however long the program has run.
    double _begin = 0;
    const Shot* _shot = nullptr;
    Ref<SceneObject> _person;
    bool _blast = false;
};

// The camera and the flyer are set before the first co_await, because OnFrame uses both without a
// check and may run while the city is still being built. The crowd follows the city.
engine::Routine BuildVisit() {
    const auto visitor = NewObject("visitor")->Add<Visitor>();
    visitor->Camera = NewObject("camera")->Add<engine::Camera>();
    visitor->Camera->IsMain = true;
    visitor->Camera->Object()->Add<engine::Bloom>();
    visitor->Camera->Object()->Add<engine::AntiAliasing>();
    visitor->Flyer = NewObject("flyer");
    const auto sky = AddSky(Setting("HOUR", 11));
    sky->Rain = Setting("RAIN", 0) > 0;
    sky->RainWeight = Setting("RAIN", 0);
    co_await AddCity();
    visitor->Crowd = AddCrowd(visitor->Flyer);
}

engine::Routine BuildCrossing() {
    const auto sky = AddSky(Setting("HOUR", 11));
    sky->Rain = Setting("RAIN", 0) > 0;
    sky->RainWeight = Setting("RAIN", 0);
    // Puts the hero at (439.4, 417), about 9 m from the crowd's Focus at (439, 426).
    const auto hero = AddHero({Middle.x - 10.6f, 0, Middle.y - 33});
    AddCamera(hero);
    co_await AddCity();
    AddCrowd(hero->Object());
}

const GalleryScene Visit{"Crowd", BuildVisit}, Added{"CrowdHero", BuildCrossing};

}  // namespace
}  // namespace content
