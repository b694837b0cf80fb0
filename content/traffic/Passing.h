#pragma once
// Who passes in the streets too far away to be more than a picture.
#include "engine/core/Maths.h"

#include <memory>
#include <vector>

namespace engine {
class InstancedBatch;
class Material;
class Mesh;
}  // namespace engine

namespace game {
class AISpawner;
}

namespace content {

/// Two blocks of an avenue, one way. Whoever leaves it at its end comes again at its beginning.
struct Stretch {
    static constexpr float Length = 300;  ///< Metres; the shader `DistantCar` knows it, too.

    engine::Vec3 Start, Along;  ///< In the middle of the street.
    float Low, High;            ///< Metres along it: from where to where there is a street.
    engine::Int2 Crossing;      ///< Where it begins.
    bool AlongZ;
    int Seed;  ///< The same all along the avenue: whoever leaves one of its stretches enters the next one.
};

struct Passer {
    float At, Aside;  ///< Metres along the stretch when time began, and to the right of its middle.
    engine::Color Paint;
    size_t Look = 0;
};

/// All of one kind, on all avenues: drawn at once, and moved by their shader.
class Passing {
public:
    struct Kind {
        std::vector<std::shared_ptr<engine::Mesh>> Looks;
        std::vector<Passer> (*On)(const Stretch&);
        float SeenFrom;  ///< Metres.
        double Speed;    ///< m/s
        bool Walks = false;
    };
    explicit Passing(const Kind& kind);

    /// Within `real` metres of the eye there are real ones, and where `spawner` may put none there are none of these.
    void Draw(engine::Vec3 eye, float real, float seenFrom, const game::AISpawner* spawner);

private:
    struct Course {
        engine::Vec3 Start, Along;
        float At, Low, High;
    };
    struct Look {
        std::shared_ptr<engine::InstancedBatch> Batch;
        std::vector<Course> Courses;
    };
    void Gather(engine::Vec3 eye);
    static void Place(const Look& look, float gone, engine::Vec4 real);

    Kind _kind;
    std::shared_ptr<engine::Material> _material;
    std::vector<Look> _looks;
    engine::Vec3 _gatheredAround{1e9f};
};

}  // namespace content
