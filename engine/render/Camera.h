#pragma once
#include "engine/core/Event.h"
#include "engine/render/RenderTarget.h"
#include "engine/scene/SceneObject.h"

#include <array>
#include <span>

namespace engine {

struct Ray {
    Vec3 Origin, Direction;
};

/// Looks along its object's z axis and shows what it sees, in the window or in a texture.
class Camera : public Component {
public:
    /// What is behind everything. Before: what cameras with a lower order have drawn there.
    enum class Ground : uint8_t { Sky, Color, Before };

    float FieldOfView = 60;         ///< Degrees from the lower to the upper edge.
    float Near = 0.3f, Far = 3000;  ///< Metres. Skyline, hills, clouds and sky have no far end.
    bool Orthographic = false;
    float OrthographicSize = 5;  ///< Half the height that is seen, in metres.
    float Aspect = 0;            ///< Width by height; 0: that of the target.
    uint32_t Layers = ~0u;       ///< A bit for each layer that it sees.
    int DrawOrder = 0;           ///< Lower ones first.
    /// None: the window. One of halves or floats gets light in place of colours.
    std::shared_ptr<RenderTarget> Target;
    Ground Clear = Ground::Sky;
    Color Background = Black;
    bool IsMain = false;

    /// For each camera right before and after its picture is drawn.
    static Event<Camera&> OnBeforeRender, OnAfterRender;
    /// The first one marked as main that is on.
    static Ref<Camera> Main();
    static std::span<Camera* const> All();  ///< That are on, by drawing order.

    /// Pixels of the window, whatever the render scale, or of its texture.
    Vec2 PixelSize() const;

    // A point on the screen counts pixels from the lower left. Its z is the distance in front of the camera: negative
    // behind it, where x and y are mirrored. In the viewport the screen is 1 wide and high.
    Vec3 WorldToScreen(Vec3 point) const;
    Vec3 WorldToViewport(Vec3 point) const;
    Vec3 ScreenToWorld(Vec3 point) const;
    Vec3 ViewportToWorld(Vec3 point) const;
    Ray ScreenRay(Vec2 point) const;
    Ray ViewportRay(Vec2 point) const;

    Mat4 View() const;  ///< From the world into the camera: x right, y up, z ahead.
    /// Depth runs from 1 at the near plane to 0 far away, which keeps it exact out to the hills.
    Mat4 Projection() const;
    /// Left, right, lower, upper, near, far. `dot(xyz, point) + w` is the distance inside.
    std::array<Vec4, 6> Planes() const;

    /// Draws it now, whether it is on or not, into its target or the given one.
    void Render(std::shared_ptr<RenderTarget> into = {});

private:
    void OnEnabled() override;
    void OnDisabled() override;
};

}  // namespace engine
