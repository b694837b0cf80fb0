// Three dozen strangers in rows, to judge their variety by.
#include "content/gallery/Gallery.h"
#include "content/people/Limp.h"
#include "engine/animation/Animator.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/render/Light.h"

namespace content {
namespace {

using engine::NewObject;

// Keeps the rows moving on the spot, then lets five of them fall once and holds the strides of all
// the others still.
class Standing : public engine::Component {
public:
    std::vector<Townsman> People;

private:
    void OnStarted() override { _begin = engine::Time::Now(); }
    void OnFrame() override {
        for (Townsman& man : People) {
            // After the fall no stride advances any more, neither for the limp ones nor for those
            // left standing.
            if (!_fell) man.Stride->Advance(engine::Time::Delta());
            man.ShowFrom(5);
        }
        // The exchange is reached only when 2.2 seconds have passed. It then sets the flag and
        // yields the old value, so the code below runs exactly once.
        if (engine::Time::Now() - _begin < 2.2 || std::exchange(_fell, true)) return;
        // Takes the people 1, 3, 5, 7 and 9, all in the first row, with pushes scaled by 0, 1.6,
        // 3.2, 4.8 and 6.4. The list must hold at least ten.
        for (size_t i = 0; i < 5; i++)  // one collapses, the others are pushed ever harder
            GoLimp(People[2 * i + 1], Vec3(0), Vec3(-0.4f, 0.5f, -1) * (1.6f * float(i)));
    }
    double _begin = 0;
    bool _fell = false;
};

engine::Routine Build() {
    const Ref<engine::Light> sun = NewObject("sun")->Add<engine::Light>();
    sun->Color = {1.9f, 1.76f, 1.55f};
    sun->Object()->SetRotation(engine::LookRotation({-0.55f, -0.85f, 0.62f}));
    engine::MeshData ground;
    ground.Positions = {{-40, 0, -40}, {-40, 0, 40}, {40, 0, 40}, {40, 0, -40}};
    ground.Corners = {0, 1, 2, 0, 2, 3};
    const auto floor = NewObject("floor")->Add<engine::MeshRenderer>();
    floor->Mesh = engine::Mesh::Create(ground);
    floor->Materials = {engine::Material::Create("Surface")};
    floor->Materials[0]->Set("Tint", Color::Hex(0xc8c4bc));
    const auto slab = NewObject("slab")->Add<engine::BoxCollider>();
    // Two units high with its center at -1, the slab has its top at 0, level with the drawn
    // ground, so bodies come to rest on what is seen.
    slab->SetSize({80, 2, 80});
    slab->SetCenter({0, -1, 0});
    const auto camera = NewObject("camera")->Add<engine::Camera>();
    camera->IsMain = true;
    camera->FieldOfView = 27;
    camera->Clear = engine::Camera::Ground::Color;
    camera->Background = Color::Hex(0xa8c6e8);
    camera->Object()->SetPosition({0, 4.2f, -13});
    camera->Object()->LookAt({0, 0.75f, 0.9f});
    const auto standing = NewObject("rows")->Add<Standing>();
    constexpr Habit Habits[] = {Habit::None,    Habit::Pockets,    Habit::Telephone, Habit::None, Habit::ArmsCrossed,
                                Habit::Bag,     Habit::Cup,        Habit::HandOnHip, Habit::Call, Habit::Listen,
                                Habit::Explain, Habit::Photograph, Habit::Umbrella};
    // A fixed seed gives the same angles on every run. The things handed out draw from the same
    // source, so another one changes what follows.
    engine::RandomSource random(3);
    for (int i = 0; i < 36; i++) {
        Townsman man = MakeTownsman(uint64_t(i));
        // Twelve to a row, centered on x = 0, with the middle row moved half a step into the gaps.
        // Number 14 is column 2 of row 1: x = -3.5 * 0.86 + 0.43 = -2.58, z = 1.9. About 180
        // degrees faces the camera.
        man.Stride->Put({(i % 12 - 5.5f) * 0.86f + (i / 12 % 2) * 0.43f, 0, float(i / 12) * 1.9f},
                        180 + random.Range(-25.f, 25.f));
        // Thirteen habits against twelve columns shift by one from row to row, so nobody stands
        // right behind somebody with the same list entry.
        man.Stride->Hands = Habits[i % std::size(Habits)];
        if (man.Stride->Hands == Habit::Telephone || man.Stride->Hands == Habit::Call ||
            man.Stride->Hands == Habit::Photograph)
            Give(man, Thing::Phone, random);
        // The bag falls to numbers 5, 18 and 31, so both kinds appear.
        if (man.Stride->Hands == Habit::Bag) Give(man, i % 2 ? Thing::Briefcase : Thing::ShoppingBag, random);
        if (man.Stride->Hands == Habit::Cup) Give(man, Thing::Cup, random);
        if (man.Stride->Hands == Habit::Umbrella) Give(man, Thing::Umbrella, random);
        standing->People.push_back(man);
    }
    co_return;
}

const GalleryScene Added{"Townsfolk", Build};

}  // namespace
}  // namespace content
