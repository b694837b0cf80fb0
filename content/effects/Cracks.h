#pragma once
#include "content/modelling/Masonry.h"
#include "engine/core/Fresh.h"
#include "engine/core/Random.h"
#include "engine/render/MeshRenderer.h"

namespace content {

/// An opening in the ground or in a wall, and cracks that run out of it. Lies flat around the origin, y out of it.
///
/// Real depth without cutting the ground: the pit is drawn first, then a lid over it that only writes depth. The ground
/// itself, drawn later, fails against the lid and leaves the pit in sight; whatever stands in front covers it as ever.
class Cracks {
public:
    Cracks(Color edge, uint64_t seed) : Edge(edge), Random(seed) {}

    Masonry Lid, Pit;

    /// Bends on its way out, forks once, and closes.
    void Run(float angle, float radius, float width, float length);

protected:
    static constexpr Color Dark = Color::Hex(0x120F0F);

    void Cover(Vec3 a, Vec3 b, Vec3 c) { Lid.Triangle(a, b, c, (a + b + c) / 3.f - engine::Up, {}); }
    static Facing Painted(Color color) { return {.Color = color}; }

    Color Edge;
    engine::RandomSource Random;

private:
    void Fork(Vec3 place, float heading, float width, float length);
    void Split(Vec3 from, Vec3 to, float width, float nextWidth);
};

engine::Ref<engine::MeshRenderer> AddCrackPart(engine::SceneObject& object, const Masonry& form, const char* shader);
void AddCracks(engine::SceneObject& object, const Cracks& cracks);

/// Opens all parts of its object in a tenth of a second, lets loose plates settle, and closes them again.
class CrackGrowth : public engine::Component {
public:
    float Reach = 10.8f;  ///< Metres that the cracks run.
    Color Wall = engine::Transparent;

private:
    void OnEnabled() override { Show(); }
    void OnLateFrame() override;
    void Show();

    engine::Fresh<float> _age{0.f};
};

}  // namespace content
