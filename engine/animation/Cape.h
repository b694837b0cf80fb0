#pragma once
#include "engine/animation/WindZone.h"
#include "engine/core/Fresh.h"
#include "engine/render/MeshRenderer.h"

#include <array>
#include <functional>
#include <memory>

namespace engine {

class Rig;

/// A cloth that hangs from the shoulders of a figure. It makes the mesh of the MeshRenderer beside it, which brings the
/// material. A grid of particles hangs on three rows of points that lie on the body and move with its bones.
///
/// Seen from behind it always covers the body: each particle is kept farther back than whatever limb lies there. It
/// moves in steps of its own length, the same at any frame rate. Worked out after everything that moves bones, in about
/// 0.2 ms: something for heroes, not for a crowd.
///
/// The material gets `CapeBack`: where the wearer's back looks, and by how many metres the cape may be drawn nearer.
class Cape : public Component {
public:
    static constexpr int Columns = 13, Rows = 16, PinnedRows = 3;

    float Length = 1.13f;  ///< Metres on a body of usual size, as is
    float Width = 1.3f;    ///< the lower hem, laid flat: it hangs in folds.
    Color Outside = White, Inside = White;
    float MotionWeight = 1;  ///< 0..1: how much it feels that its wearer moves about.

    bool IndependentWind = false;  ///< Feels `Wind` instead of the zones.
    engine::Wind Wind;
    Ref<Transform> WindRelativeTransform;  ///< Where that wind's "ahead" is; none: its own object's.
    bool UnscaledTime = false;

    /// Where it is fixed: a mesh of `Columns` × `PinnedRows` vertices with weights and bind poses, each row from the
    /// left shoulder over the back to the right one, the neckline first.
    void Pin(const MeshData& collar, std::vector<Ref<Transform>> bones);
    /// For a move to another rig: `find` gives its bone of a name, or none, which keeps the old one.
    void ReplaceBones(const std::function<Ref<Transform>(const std::string& name)>& find);

    /// Hangs down anew from the next frame on.
    void Reset() { _motion = nullptr; }

    Ref<Renderer> ClothRenderer() const { return Object()->Get<MeshRenderer>(); }

    static void AdvanceAll(float delta, float unscaledDelta);

private:
    static constexpr int Count = Columns * Rows;
    using Cloth = std::array<Vec3, Count>;

    /// A fixed point: places on up to four bones, and their shares.
    struct Point {
        std::array<uint16_t, 4> Bones;
        std::array<Vec3, 4> Places;
        std::array<float, 4> Shares;
    };
    /// A limb as seen from behind: x to the wearer's right, y to his head, z out of his back.
    struct Limb {
        Vec3 From, Way;
        float PerLength, Radius;
        bool NearsShoulder;  // the first rows pass beside it
    };
    /// The wearer in this frame. Places count from his upper chest, so that the cloth flies with him at any speed.
    struct Wearer {
        Vec3 Origin;
        Vec3 Side, Head, Back;  // his axes
        float Scale;
        float Floor;
        float Turbulence;
        float Speed;  // of the air, metres a second
    };
    /// What moves the cloth; a copy begins anew.
    struct Motion {
        bool Hangs = false;
        Cloth Now, Before, Last;  // `Last`: a step ago, to draw what lies between
        float Ahead = 0;          // seconds by which `Now` is later than the frame
        Vec3 Origin{0}, Velocity{0}, Felt{0}, Pull{0};
        Quat Rotation{1, 0, 0, 0};
        float Phase = 0, Calm = 0;  // of waves and of slow gusts
    };

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

    void Advance(float delta);
    Wearer Look(float delta);
    void Feel(Wearer& wearer, Vec3 wind, float delta);
    void Carry(Quat rotation);
    void FindBody(const Rig& rig, const Wearer& wearer);
    void Measure(const Wearer& wearer);
    void HangDown(const Wearer& wearer);
    void Step(const Wearer& wearer, float shareOfPins);
    void Tighten(const Wearer& wearer);
    void KeepOut(const Wearer& wearer, Cloth& cloth, Cloth* before) const;
    void Tent(const Wearer& wearer, Cloth& cloth) const;
    void WriteMesh(const Wearer& wearer);

    std::vector<Point> _points;
    std::vector<Ref<Transform>> _bones;

    Fresh<std::unique_ptr<Motion>> _motion;
    std::array<Vec3, Columns * PinnedRows> _pins{};  // where the fixed ones have to be
    std::array<float, Rows> _columnWidths{};         // of the cloth laid flat
    float _rowHeight = 0;
    std::vector<Limb> _body;
    std::vector<Vec3> _vertices, _normals;  // of the mesh
    std::vector<float> _openness;
    static inline Roster<Cape> All;
};

}  // namespace engine
