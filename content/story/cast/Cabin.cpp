/*
 * Builds the cabin in which Mira works, with its lamp and the chalk stroke on its window.
 * `AddMirasCabin` puts it over the harbour for the game, gives it a collider and hands lamp and
 * stroke to `Works`, which swings the one and decides frame by frame whether they show.
 * `CabinLamp`, `ChalkStroke` and `LampSwings` stand on their own, so that a film can hang up and
 * move its own while those of the game are hidden.
 */
#include "content/story/cast/Cabin.h"

#include "content/modelling/Inks.h"
#include "content/modelling/Model.h"
#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "game/foundation/tables/Layers.h"
#include "game/hero/VyrnState.h"
#include "game/session/progress/ProgressStore.h"

namespace content::cast {

using namespace modelling;
using modelling::Finish;

// Not a constant like its neighbours in the header: a global in another source file might read it
// before it is set, so use it from functions that run later.
const engine::Pose cabin::Place{{385, 73.6f, -1293.3f}, engine::FromEuler(0, Looks, 0)};

namespace {

constexpr Ink Skin{0xF0B03C, Finish::Coat}, Spot{0xB5612E, Finish::Coat}, Inside{0x2F4F57}, Leather{0x7A3B2E},
    Gleam{0xF4F8FA};
// Metres from the middle of the floor. `Back` is negative, so the depth is `Front - Back`, 1.9.
constexpr float Wide = 0.95f, Front = 1.0f, Back = -0.9f, High = 2.15f, Rail = 0.64f, Post = 0.035f;

/// Between two corners: a wall below, and glass that one only sees where it gleams.
Solid Wall(Vec3 from, Vec3 to) {
    // Points into the cabin only if the corners are passed in the order of `CabinModel`: for the
    // front wall `along` is +x and this is -z. The other way round, the inner and outer colours
    // would change places.
    const Vec3 along = engine::Normalised(to - from), in = glm::cross(engine::Up, along) * 0.02f;
    const auto plate = [&](Vec3 off, float low, float high, Ink ink) {
        return Sheet({from + off + engine::Up * low, from + off + engine::Up * high, to + off + engine::Up * high,
                      to + off + engine::Up * low},
                     ink);
    };
    Solid wall = plate(in, 0, Rail, Inside) + plate(-in, 0, Rail, Skin);
    // A wall makes just the post at its first corner; the next wall brings the other one. Between
    // rail and roof no face is built, so one looks through.
    wall += Bar(from + engine::Up * Rail, to + engine::Up * Rail, Post, Spot, 4) +
            Bar(from + engine::Up * High, to + engine::Up * High, Post, Spot, 4) +
            Bar(from, from + engine::Up * High, Post, Spot, 4);
    return wall;
}

Model CabinModel() {
    Model m;
    const Vec3 corners[] = {{-Wide, 0, Front}, {Wide, 0, Front}, {Wide, 0, Back}, {-Wide, 0, Back}};
    // The remainder leads from the last corner back to the first and closes the ring.
    for (size_t i = 0; i < 4; ++i) m += Wall(corners[i], corners[(i + 1) % 4]);
    m += Box({-Wide, -0.10f, Back}, {Wide, 0, Front}, Spot);
    // The lower four points stand out over the walls, a little further at the window; the upper
    // four are drawn in, which slopes the roof.
    m += Hull({{-Wide - 0.1f, High, Back - 0.1f},
               {Wide + 0.1f, High, Back - 0.1f},
               {-Wide - 0.1f, High, Front + 0.14f},
               {Wide + 0.1f, High, Front + 0.14f},
               {-0.6f, High + 0.2f, -0.6f},
               {0.6f, High + 0.2f, -0.6f},
               {-0.6f, High + 0.2f, 0.7f},
               {0.6f, High + 0.2f, 0.7f}},
              Skin);
    for (const float side : {-1.f, 1.f})  // the giraffe holds it
        m += Bar({side * 0.5f, High + 0.1f, 0}, {side * 0.9f, High + 2.9f, 0.1f}, 0.06f, ink::Dark, 6);
    // Its top is at 0.66 and it reaches from 1.0 to 1.18, so that `cabin::Sill` at 0.685 and 1.12
    // is just above it.
    m += Box({-Wide, Rail - 0.03f, Front}, {Wide, Rail + 0.02f, Front + 0.18f}, Inside);  // chalk is seen on it

    // where she works
    m += Box({-0.62f, 0, 0.62f}, {0.62f, cabin::Desk.y, Front - 0.03f}, Inside.Shade(0.8f));
    // The seat, behind `cabin::Seat`: who stands up has the feet before its column.
    m += Drum(0.06f, 0.38f, 10, ink::Dark).At(0, 0, -0.42f) +
         Box({-0.25f, 0.38f, -0.68f}, {0.25f, 0.46f, -0.16f}, Leather) +
         Box({-0.23f, 0.52f, -0.74f}, {0.23f, 1.02f, -0.67f}, Leather);
    for (const float side : {-1.f, 1.f})
        m += Box({side * 0.50f - 0.08f, 0, -0.35f}, {side * 0.50f + 0.08f, 0.62f, 0.1f}, Inside.Shade(0.8f)) +
             Bar({side * 0.50f, 0.62f, -0.05f}, {side * 0.50f, 0.80f, 0.02f}, 0.012f, ink::Steel, 6) +
             Blob(Vec3(0.055f), 12, ink::Enamel).At(side * 0.50f, 0.82f, 0.03f);
    return m;
}

/// What changes there while nobody films.
class Works : public engine::Component {
public:
    // Both must be set before the first frame, as they are used there without a check. They are
    // children and not the object of this component, which therefore goes on running while they
    // are off and can show them again.
    Ref<SceneObject> Lamp, Stroke;

private:
    void OnFrame() override {
        constexpr int Waited = 7;  // the chapter after the evening on which he was on time
        // Asked anew in each frame, so lamp and stroke go when a film begins and return after it.
        const bool isFilmed = game::VyrnState::Instance()->cutsceneMode;
        Lamp->SetActive(!isFilmed);
        Lamp->SetLocalRotation(LampSwings(float(engine::Time::Now())));
        Stroke->SetActive(!isFilmed && game::ProgressStore::GetMainQuest().CurrentChapter >= Waited);
    }
};

}  // namespace

// Depends on nothing but the time, so the same `t` gives the same swing. At 0 it hangs straight;
// it tips by up to 5 degrees one way and 13 the other, and as the two rates differ, the pattern
// repeats only after some 63 seconds.
engine::Quat LampSwings(float t) { return engine::FromEuler(5 * std::sin(t * 1.7f), 0, 13 * std::sin(t * 2.3f)); }

Ref<SceneObject> CabinLamp(const Ref<SceneObject>& parent) {
    Model m;
    // Everything is built downwards from 0, the point about which the swing turns it.
    m += Bar({0, 0, 0}, {0, -0.30f, 0}, 0.006f, ink::Dark, 5) +
         Lathe({{0.02f, -0.28f}, {0.035f, -0.31f}, {0.105f, -0.38f}, {0.10f, -0.385f}}, 18, Ink(0x2E6B62, Finish::Coat))
             .Lined(ink::Cream) +
         Blob(Vec3(0.065f), 14, Ink(0xFFE9B8, Finish::Glow)).At(0, -0.385f, 0);
    return Put("lamp", m, parent);
}

Ref<SceneObject> ChalkStroke(const Ref<SceneObject>& parent) {
    constexpr float Long = 0.24f, Half = 0.0075f;
    constexpr int Pieces = 12;
    const auto edge = [](int i, float side) {  // by hand, on glass: bent, and rough where the chalk jumped
        // Between 0.5 and 1, so either side is 3.75 to 7.5 millimetres wide. `side` shifts the
        // wave, which keeps the two edges from being mirror images.
        const float way = float(i) / Pieces, rough = 0.75f + 0.25f * std::sin(float(i) * 2.4f + side);
        return Vec3(0.012f * std::sin(way * 2.6f) + side * Half * rough, -Long * way, 0);
    };
    Model m;
    // Twelve pieces of two centimetres. One ends on the very corners where the next begins, so the
    // line has no gaps; the lining shows it from both sides of the pane.
    for (int i = 0; i < Pieces; ++i)
        m += Sheet({edge(i, -1), edge(i, 1), edge(i + 1, 1), edge(i + 1, -1)}, Gleam).Lined(Gleam);
    return Put("a stroke", m, parent);
}

void AddMirasCabin() {
    const Ref<SceneObject> place = Put("Mira's cabin", CabinModel(), engine::NewObject("harbour"));
    place->SetPose(cabin::Place);
    place->SetLayer(game::Layers::Building);
    const auto box = place->Add<engine::BoxCollider>();
    // A single block, its inside included: from 0.1 below the floor to 0.1 above `High`, and from
    // back to front. The overhang of the roof is outside it.
    box->SetCenter({0, High / 2, (Front + Back) / 2});
    box->SetSize({2 * Wide, High + 0.2f, Front - Back});
    const auto works = place->Add<Works>();
    // Children of the cabin, so the places in `cabin` are measured from the middle of its floor.
    works->Lamp = CabinLamp(place);
    works->Lamp->SetLocalPosition(cabin::Hook);
    works->Stroke = ChalkStroke(place);
    works->Stroke->SetLocalPosition(cabin::Stroke);
}

}  // namespace content::cast
