#pragma once
#include "engine/core/Fresh.h"
#include "engine/core/Gradient.h"
#include "engine/render/Material.h"
#include "engine/scene/Roster.h"
#include "engine/scene/SceneObject.h"

namespace engine {

class Camera;
namespace detail {
class DrawList;
struct View;
}  // namespace detail

/// What lines and trails have in common: a strip that turns its flat side to whoever looks at it.
class Ribbon : public Component {
public:
    float StartWidth = 0.1f, EndWidth = 0.1f;  ///< Metres.
    float Widens = 0;                          ///< By this share a metre away from the eye, so that one still sees it.
    std::shared_ptr<engine::Material> Material;  ///< None: a plain strip in its colours.

    struct Point {
        Vec3 Place{0};  ///< In the world.
        float Width = 0;
        engine::Color Color;
    };

    static void Collect(const detail::View& view, const Camera& camera, detail::DrawList& list);

protected:
    void OnEnabled() override { All.Add(*this); }
    void OnDisabled() override { All.Remove(*this); }

private:
    virtual void Lay(std::vector<Point>& points) const = 0;

    static inline Roster<Ribbon> All;
};

/// Beams, tracers, ropes of light.
class Line : public Ribbon {
public:
    std::vector<Vec3> Points;  ///< Seen from its object.
    bool InWorld = false;      ///< They are places in the world instead.
    Color StartColor = White, EndColor = White;

private:
    void Lay(std::vector<Point>& points) const override;
};

/// The way that its object has come, until that fades. `StartWidth` is where the object is now.
class Trail : public Ribbon {
public:
    float Lifetime = 1;      ///< Seconds.
    float LeastStep = 0.1f;  ///< Metres between two of its points.
    Gradient Colors;         ///< From the object (0) to the end (1).
    bool IsEmitting = true;  ///< Else it only fades.

    void Clear() { _way->clear(); }
    bool IsEmpty() const { return _way->empty(); }

    /// Step 7 of the frame, after everything that moves objects.
    static void AdvanceAll(float delta);

private:
    struct Past {
        Vec3 Place;
        float Age;
    };
    void OnEnabled() override;
    void OnDisabled() override;
    void Advance(float delta);
    void Lay(std::vector<Point>& points) const override;

    Fresh<std::vector<Past>> _way;  // oldest first
    static inline Roster<Trail> Moving;
};

}  // namespace engine
