/*
 * Sets up the object that lets buildings be holed and watches the way ahead of the hero.
 * AddDestruction fills a hole manager with its templates while the object is inactive, then
 * switches it on and makes the meshes that holes and flying walls need. From then on WallsAhead
 * casts one ray at most in each frame, along the flight or the beam, and has the wall it meets
 * prepared before anything strikes it.
 */
#include "content/destruction/Destruction.h"

#include "content/destruction/FlyingWall.h"
#include "content/destruction/Gore.h"
#include "content/destruction/HoleEdge.h"
#include "content/destruction/Materials.h"
#include "content/destruction/Rooms.h"
#include "content/destruction/Strain.h"
#include "content/effects/Effects.h"
#include "content/modelling/Masonry.h"
#include "engine/core/Time.h"
#include "engine/physics/Physics.h"
#include "engine/render/Light.h"
#include "game/destruction/SingleBuilding.h"
#include "game/destruction/buildings/BuildingHole.h"
#include "game/foundation/tables/Layers.h"
#include "game/hero/VyrnController.h"
#include "game/session/GameManager.h"

namespace content {

using namespace engine;
using game::GameManager, game::VyrnState;

namespace {

/// The dark space between the rooms, 2 m wide; each hole stretches it to its own measures.
const std::shared_ptr<Mesh>& Sleeve() {
    static const std::shared_ptr<Mesh> made = [] {
        constexpr Facing dark{Color::Hex(0x2A2522)};
        constexpr float Off = 0.98f;  // the pavement, and fronts beside it
        Masonry sleeve;
        for (int side = 0; side < 4; ++side) {
            const Quat turn = AngleAxis(90.f * float(side), Forward);
            const auto at = [&](float x, float z) { return turn * Vec3(x * Off, Off, z); };
            // The sides are closed in a ring and both ends along z stay open. The point at twice
            // Up lies outside the sleeve, as it is seen from within.
            sleeve.Triangle(at(-1, -1), at(1, -1), at(1, 1), turn * Up * 2.f, dark);
            sleeve.Triangle(at(-1, -1), at(1, 1), at(-1, 1), turn * Up * 2.f, dark);
        }
        return Mesh::Create(std::move(sleeve.Mesh), "sleeve");
    }();
    return made;
}

Ref<game::BuildingHole> MakeHole() {
    const Ref<SceneObject> hole = NewTemplate("hole"), sleeve = NewObject("sleeve", hole);
    hole->SetLayer(game::Layers::Unasked);
    // A trigger notices what enters it but holds nothing back, so one can pass through the hole.
    hole->Add<BoxCollider>()->SetTrigger(true);
    const Ref<MeshRenderer> dark = sleeve->Add<MeshRenderer>();
    dark->Mesh = Sleeve();
    dark->Materials = {RoomMaterial(true)};
    dark->CastShadows = Shadows::Off;
    return hole->Add<game::BuildingHole>();
}

/// Goes with the hero through the rooms, or his cape would be nearly black; and looks ahead of him: the wall that he is
/// about to hit is cut to pieces meanwhile, and bursts towards him under the air that he pushes.
class WallsAhead : public Component {
    void OnStarted() override {
        _lamp = NewObject("light of the rooms", Object())->Add<Light>();
        _lamp->Kind = Light::Shape::Point;
        _lamp->Color = {0.5f, 0.42f, 0.33f};
        _lamp->Range = 2.2f;  // it lights up walls as well
        _lamp->SetEnabled(false);
    }
    void OnLateFrame() override {
        const Ref<VyrnState> state = VyrnState::TryGetInstance();
        const Ref<game::VyrnController> hero = state ? state->vyrn : nullptr;
        // There may be no state or hero yet, and no time passes during a pause; the lamp then
        // stays as it was.
        if (!hero || Time::Delta() == 0) return;
        const Vec3 here = hero->Object()->Position(), way = hero->Object()->Forward();
        _lamp->SetEnabled(state->isInsideBuilding());
        // Behind and above him. In level flight that is 1.4 m away, so a range of 2.2 m reaches
        // just past him.
        _lamp->Object()->SetPosition(here + Up * 0.9f - way * 1.1f);
        const bool fires = state->isLaserBlasting;
        // Without the beam only flight in the open counts; the beam counts everywhere, and follows
        // the camera instead of his body.
        if (!fires && (state->state != VyrnState::State::Flight || state->isInsideBuilding())) return;
        constexpr float Reach = 90, BeamReach = 200;  // metres
        const Vec3 level = fires ? hero->MainCamera_T->Forward() : way;
        Hit wall = Physics::CastRay(here, level, fires ? BeamReach : Reach, 1u << game::Layers::Building);
        const auto building =
            wall ? game::SingleBuilding::MetBy(level, wall.Collider, wall.Point, wall.Normal) : nullptr;
        // Only upright faces: a normal more than about 14 degrees off level belongs to a roof or a
        // slope and is left alone.
        if (!building || std::abs(wall.Normal.y) > 0.25f) return;
        FlyingWall::Prepare(building->Object(), wall.Point, wall.Normal);
        if (!fires) PushAir(*hero, wall);
    }
    void PushAir(const game::VyrnController& hero, const Hit& wall) {
        constexpr float Before = 0.11f, Again = 0.5f, HeadOn = 0.72f;  // seconds; cosine
        const float speed = hero.Speed();
        // At 60 m/s the push comes from 60 * 0.11 + 2 = 8.6 m on. The normal points against the
        // flight, so the cosine is negative: beyond about 44 degrees from head-on there is none.
        if (Time::Now() < _nextPush || speed < 30 || wall.Distance > speed * Before + 2 ||
            glm::dot(wall.Normal, hero.Object()->Forward()) > -HeadOn)
            return;
        _nextPush = Time::Now() + double(Again);
        Destroy(Instantiate(Effect("wall in"), Pose{wall.Point, LookRotation(wall.Normal)}), 4);
    }

    double _nextPush = 0;
    Ref<Light> _lamp;
};

}  // namespace

void AddDestruction() {
    const Ref<SceneObject> object = NewObject("destruction");
    object->SetActive(false);  // until all is set
    const auto holes = object->Add<game::BuildingHoleManager>();
    // Static, so the template is made once and stays alive. Every call of this function still adds
    // a manager of its own.
    static const Ref<game::BuildingHole> hole = MakeHole();
    holes->hole = hole;
    holes->wallHoleCover = {"destruction", "edge of a hole", 0};
    holes->OutsideHoleParticle = {"destruction", "out of a hole", 0};
    holes->SmallRoomHoleParticle = holes->LargeRoomHoleParticle = {"destruction", "into a room", 0};
    holes->RoomInstance = RoomTemplates();
    object->Add<WallsAhead>();
    object->Add<Strain>();
    object->SetActive(true);
    HoleEdge::MakeMeshes();
    FlyingWall::MakeInnerWall();
    AddGore();
}

}  // namespace content
