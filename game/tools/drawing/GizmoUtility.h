#pragma once
#include "engine/core/Event.h"
#include "engine/scene/OnlyOne.h"
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

#include <optional>

namespace game {

/// Shapes of lines and texts in the world, to see what code thinks: where it looks, what it has hit, which way it goes.
/// Call them from anywhere, in each frame or for some seconds.
///
///     GizmoUtility::DrawWireCapsule(feet, head, radius, Color::Hex(0x00FF00));
///     GizmoUtility::DebugText::DrawText(head, Concat("fear ", fear), {}, {}, 2);
///
/// `time` is in seconds; 0 is one frame. With `gizmo` they are drawn by `Gizmos`, for one frame and where its matrix
/// puts them. `./play --scene DebugDrawing` shows them.
class GizmoUtility : public Component {
public:
    static void DrawParabolaLerp(Vec3 start, Vec3 end, float height, Color color, int segments = 16, float time = 0);

    // Arrows are flat, or with `cross` two that stand across each other. They point along their z axis, from −size.z to
    // size.z; a single number makes them twice as long as wide. `Point`: they begin at `pos`.
    static void DrawWireArrow(Vec3 pos, Quat rot, Vec3 size, bool cross = false);
    static void DrawWireArrow(Vec3 pos, Quat rot, float size, bool cross = false);
    static void DrawWireArrowPoint(Vec3 pos, Vec3 dir, float size, bool cross = false);
    static void DrawWireArrowPoint(Vec3 pos, Vec3 dir, Vec3 size, bool cross = false);
    static void DrawWireArrowDebug(Vec3 pos, Quat rot, Vec3 size, bool cross = false, Color color = Transparent,
                                   float time = 0);
    static void DrawWireArrowDebugPoint(Vec3 pos, Vec3 dir, float size, bool cross = false, Color color = Transparent,
                                        float time = 0);

    static void DrawWireDisc(Vec3 center, Vec3 normal, float radius, Color color, int segments = 16, float time = 0);
    static void DrawHalfSphere(Vec3 center, Vec3 direction, float radius, Color color, int segments, bool gizmo,
                               float time = 0);
    static void DrawWireCylinder(Vec3 start, Vec3 end, float radius, Color color, int segments = 16, bool gizmo = false,
                                 bool sphere = false, float time = 0);
    static void DrawWireCapsule(Vec3 _p1, Vec3 _p2, float radius, Color color, int segments = 4, bool gizmo = false,
                                float time = 0);
    static void DrawWireSphere(Vec3 center, float radius, Color color, int segments = 6, float time = 0);
    static void DrawWireCube(Vec3 center, Vec3 size, Quat rotation, Color color, float duration = 0);
    static void DrawLineWithSphere(Vec3 start, Vec3 end, float radius, Color color, float time = 0);

    // What a physics query sweeps over.
    /// Level, as far as to the hit.
    static void DrawCapsuleCast(Vec3 _p1, Vec3 _p2, float radius, Vec3 _hit, Color color, int segments = 4,
                                bool gizmo = false, float time = 0);
    static void DrawCapsuleCast(Vec3 _p1, Vec3 _p2, Vec3 _dirDist, float radius, Color color, int segments = 4,
                                bool gizmo = false, float time = 0);
    static void DrawBoxCast(Vec3 origin, Vec3 halfExtents, Vec3 direction, Quat orientation, float distance,
                            Color color);
    static void DrawSphereCast(Vec3 start, Vec3 end, float radius, Color color, int segments = 16, float time = 0);
    static void DrawGizmoSphereCast(Vec3 start, Vec3 end, float radius, Color color, int segments = 16);
    static void DrawHandleCapsue(Vec3 start, Vec3 end, float radius, Color color, int segments = 16);

    /// For one frame; `oX` and `oY` move it right and up as one sees it, in metres.
    static void DrawString(std::string_view text, Vec3 worldPos, std::optional<Color> colour = {}, float oX = 0,
                           float oY = 0);

    class DebugText;
};

/// The texts of a scene, until their time is over.
class GizmoUtility::DebugText : public Component, public OnlyOne<GizmoUtility::DebugText> {
public:
    struct Debug2String {
        Vec3 pos;
        std::string text;
        std::optional<Color> color, bgColor;
        double eraseTime;  ///< Game time.
    };
    std::vector<Debug2String> Strings;

    static inline Event<DebugText&> OnMade;  ///< For who shows them.

    static Ref<DebugText> instance();  ///< Made for the scene by who first asks.
    static void DrawText(Vec3 pos, std::string text, std::optional<Color> color = {}, std::optional<Color> bgColor = {},
                         float duration = 0);

private:
    void OnFrame() override;
    void Purge();

    double _nextPurge = 0;
    bool _skipPurge = false;
};

}  // namespace game
