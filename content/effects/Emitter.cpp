/*
 * Turns the few numbers of an `Emitter` into a configured `ParticleSystem` on a given object.
 * Materials and meshes are built on first use, kept in function statics and shared by later
 * emitters. `Add` copies the numbers over, chooses timing, shape and looks by what the particles
 * are made of, and calls itself for a tail, which lands on a child object.
 */
#include "content/effects/Emitter.h"

#include "content/modelling/Masonry.h"

namespace content {

using namespace engine;

namespace {

const std::shared_ptr<Material>& MaterialOf(Emitter::Stuff of) {
    static const std::shared_ptr<Material> smoke = Material::Create("Puff"), sparks = Material::Create("Spark"),
                                           solid = Material::Create("Debris");
    return of == Emitter::Stuff::Smoke ? smoke : of == Emitter::Stuff::Sparks ? sparks : solid;
}

/// Concrete, glass, wood and water drops.
const std::vector<std::shared_ptr<Mesh>>& LumpShapes() {
    static const std::vector<std::shared_ptr<Mesh>> lumps = [] {
        std::vector<std::shared_ptr<Mesh>> made;
        constexpr Vec3 Radii[] = {{0.5f, 0.38f, 0.6f}, {0.62f, 0.22f, 0.45f}, {0.4f, 0.5f, 0.42f}};
        for (const Vec3& radii : Radii) {
            Masonry lump;
            const int number = int(made.size());
            lump.Ball(Vec3(0), radii, {}, number * 7 + 3, 0.3f, number == 1);
            made.push_back(Mesh::Create(lump.Mesh, "lump"));
        }
        return made;
    }();
    return lumps;
}

/// Leaves and paper: two slightly folded sides.
const std::vector<std::shared_ptr<Mesh>>& SheetShapes() {
    static const std::vector<std::shared_ptr<Mesh>> sheets = [] {
        Masonry sheet;
        constexpr Vec3 Fold{0, -0.08f, 0}, Left{-0.5f, 0, 0}, Right{0.5f, 0, 0}, Ahead{0, 0, 0.38f};
        for (const float side : {1.f, -1.f})
            for (const auto& [a, b] : {std::pair(Left, Fold), std::pair(Fold, Right)}) {
                // The same corners are laid twice, with this point once below the sheet and once
                // above it, so that it shows from both sides: 2 sides, 2 halves, 2 triangles each,
                // 8 in all.
                const Vec3 inside(0, -side, 0);
                sheet.Triangle(a - Ahead, a + Ahead, b + Ahead, inside, {});
                sheet.Triangle(a - Ahead, b + Ahead, b - Ahead, inside, {});
            }
        return std::vector{Mesh::Create(sheet.Mesh, "sheet")};
    }();
    return sheets;
}

}  // namespace

Ref<ParticleSystem> Add(const Emitter& emitter, Ref<SceneObject> object) {
    using Stuff = Emitter::Stuff;
    const bool isRound = emitter.Of == Stuff::Smoke || emitter.Of == Stuff::Sparks;
    const Ref<ParticleSystem> system = object->Add<ParticleSystem>();
    ParticleSettings& settings = *system;
    settings.Delay = emitter.Delay;
    settings.Loops = emitter.Streams;
    // `Count` means three things. A stream takes it as its rate and ignores `Over`. With `Over`
    // set it is shared out: 30 in 0.5 seconds is a rate of 60 for that long. Otherwise they leave
    // in a single burst at time 0.
    if (emitter.Streams) {
        settings.Rate = float(emitter.Count);
    } else if (emitter.Over > 0) {
        settings.Duration = emitter.Over;
        settings.Rate = float(emitter.Count) / emitter.Over;
    } else {
        settings.Bursts = {{0, emitter.Count}};
    }

    // An exact comparison, so a plain 90 in `Spread` makes a ring as well, while 89 makes a ball.
    settings.Shape.Kind = emitter.Spread == Emitter::Ring ? ParticleShape::Form::Ring : ParticleShape::Form::Ball;
    settings.Shape.Radius = emitter.Radius;
    settings.Shape.Spread = emitter.Spread;
    settings.Shape.Lift = emitter.Lift;

    settings.Life = emitter.Life;
    settings.Speed = emitter.Speed;
    // Smoke and sparks state a radius, so 0.5 becomes a width of 1. Lumps and sheets scale a mesh
    // and keep their number.
    settings.Size = emitter.Size * (isRound ? 2.f : 1.f);
    settings.Drag = emitter.Drag;
    settings.Gravity = emitter.Gravity;
    settings.Spin = isRound ? Vec2(-14, 14) : Vec2(-690, 690);
    settings.Collides = emitter.Collides;

    settings.Growth = emitter.Growth;
    settings.Wear = emitter.Wear;
    settings.Heat = emitter.Heat;
    // `Opacity` replaces the alpha of both colours, so an alpha written into `From` or `To` has no
    // effect.
    settings.Colors =
        Gradient({{0, emitter.From.WithAlpha(emitter.Opacity)}, {1, emitter.To.WithAlpha(emitter.Opacity)}});
    settings.Bulk = emitter.Bulk;
    if (emitter.Of == Stuff::Smoke) settings.Core = 0.48f;  // of the thinnest heap, see Relief.cpp
    if (emitter.Of == Stuff::Sparks) settings.Faces = ParticleSettings::Facing::Way;
    if (emitter.Of == Stuff::Lumps) settings.Meshes = LumpShapes();
    if (emitter.Of == Stuff::Sheets) settings.Meshes = SheetShapes();
    settings.Material = MaterialOf(emitter.Of);

    // A tail may have a tail itself, so the chain of pointers must end. Without `Streams` or
    // `Over` the call gives it a burst of its own, which is cleared here: its particles come from
    // the parent's, `TailRate` a second.
    if (emitter.Tail) {
        settings.Tail = Add(*emitter.Tail, NewObject(emitter.Tail->Name, object));
        settings.Tail->Bursts.clear();
        settings.TailRate = emitter.TailRate;
    }
    return system;
}

}  // namespace content
