#pragma once
#include "engine/animation/WindZone.h"
#include "engine/core/Fresh.h"
#include "engine/render/MeshRenderer.h"

#include <functional>

namespace engine {

class Rig;

/// A cloth that hangs from the shoulders of a figure. It makes the mesh of the MeshRenderer beside it, which brings the
/// material. A grid of particles hangs on three rows of points that lie on the body and move with its bones; the body
/// pushes it, and it never passes in front of the chest.
///
/// It is worked out after everything that moves bones, in about 0.3 ms: something for heroes, not for a crowd.
class Cape : public Component {
public:
    static constexpr int Columns = 17, Rows = 18, PinnedRows = 3;

    float Length = 1.3f;                ///< Metres on a body of usual size, as is
    float Width = 1.1f;                 ///< the lower hem.
    Color Outside = White, Inside = White;
    float MotionWeight = 1;             ///< 0..1: how much it feels that its wearer moves about.

    bool IndependentWind = false;       ///< Feels `Wind` instead of the zones.
    engine::Wind Wind;
    Ref<Transform> WindRelativeTransform;       ///< Where that wind's "ahead" is; none: its own object's.
    bool UnscaledTime = false;

    /// Where it is fixed: a mesh of `Columns` × `PinnedRows` vertices with weights and bind poses, each row from the
    /// left shoulder over the back to the right one, the neckline first.
    void Pin(const MeshData& collar, std::vector<Ref<Transform>> bones);
    /// For a move to another rig: `find` gives its bone of a name, or none, which keeps the old one.
    void ReplaceBones(const std::function<Ref<Transform>(const std::string& name)>& find);

    /// Hangs down anew from the next frame on.
    void Reset() { _particles->clear(); }

    Ref<Renderer> ClothRenderer() const { return Object()->Get<MeshRenderer>(); }

    static void AdvanceAll(float delta, float unscaledDelta);

private:
    /// A fixed point: places on up to four bones, and their shares.
    struct Point {
        std::array<uint16_t, 4> Bones;
        std::array<Vec3, 4> Places;
        std::array<float, 4> Shares;
    };
    struct Capsule { Vec3 From, Way; float Radius; };
    /// The wearer in this frame. Places count from his upper chest, so that the cloth flies with him at any speed.
    struct Wearer {
        Vec3 Origin, Front;
        Quat Rotation;
        float Scale;
        float Floor;
        Vec3 Wind;
        float Turbulence;
        Vec3 Pull;                      // metres a second², against what speeds him up
    };

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

    void Advance(float delta);
    Wearer Look(float delta);
    void FindBody(const Rig& rig, const Wearer& wearer);
    void Measure(const Wearer& wearer);
    void HangDown(const Wearer& wearer);
    void Move(const Wearer& wearer, float seconds, float shareOfPins);
    void Tighten();
    void KeepOut(const Wearer& wearer);
    void WriteMesh(const Wearer& wearer);

    std::vector<Point> _points;
    std::vector<Ref<Transform>> _bones;

    Fresh<std::vector<Vec3>> _particles, _before;       // row by row; empty until it hangs
    std::vector<Vec3> _pins;                            // where the fixed ones have to be
    std::array<float, Rows> _columnWidths{};
    float _rowHeight = 0;
    std::vector<Capsule> _body;
    Vec3 _lastOrigin{0}, _lastVelocity{0};
    float _gusts = 0;                                   // seconds
    std::vector<Vec3> _fine, _vertices, _normals;       // of the mesh
    static inline Roster<Cape> All;
};

}  // namespace engine
