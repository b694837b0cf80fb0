#pragma once
#include "engine/render/ShaderValues.h"
#include "game/Game.h"

namespace engine {
class Camera;
}

namespace game {

/// Properties of shaders that the game writes, and the few that it keeps up for all of them.
struct ShaderIds {
    // ---- everywhere ----
    static inline const PropertyId _Color = "Color", _TintColor = "TintColor", _Alpha = "Alpha", _Index = "Index";
    static inline const PropertyId _FadeDistance = "FadeDistance";  ///< Metres at which things fade out,
    static inline const PropertyId _EndDistance = "EndDistance";    ///< and at which they are gone.
    static inline const PropertyId _InstancePosition = "InstancePosition";
    static inline const PropertyId _NightAlpha = "NightAlpha";  ///< How much windows glow.

    // ---- people and vehicles ----
    static inline const PropertyId _BodyColor = "Paint";
    static inline const PropertyId _LaserInfluence = "LaserInfluence";              ///< The hero's eyes glow.
    static inline const PropertyId _InteriorLighting = "InteriorLighting";          ///< He stands in a room.
    static inline const PropertyId _HeatSphere = "HeatSphere", _Freeze = "Freeze";  ///< Of a vehicle under his breath.
    static inline const PropertyId _BackBlood = "BackBlood";
    static inline const PropertyId _BlinkFresnelOpacity = "BlinkFresnelOpacity";  ///< A shield of nullite glows.

    // ---- minimap and billboards ----
    static inline const PropertyId _CircleParams = "CircleParams";  ///< The heat zone: x, z, radius, 0.
    static inline const PropertyId _CrackParams = "CrackParams", _CrackCount = "CrackCount",
                                   _CrackRadius = "CrackRadius";

    // ---- the same for all shaders ----
    static inline const PropertyId _GlobalBlowPosRadius = "GlobalBlowPosRadius";
    static inline const PropertyId _WorldToCameraMatrix = "WorldToCameraMatrix";
    static inline const PropertyId _UNSCALED_TIME = "UnscaledTime";

    struct MaterialIds {
        static inline const PropertyId _ColorTL = "ColorTL", _ColorTR = "ColorTR";  ///< Corners of a palette.
        static inline const PropertyId _ColorBL = "ColorBL", _ColorBR = "ColorBR";
        static inline const PropertyId _Burn = "Burn", _Ice = "Ice";  ///< Of a limp body.
    };

    /// To be called in every frame.
    static void UpdateShaderProperties(const Camera& camera);

    /// The hero's breath blows what stands around `origin`. Call one of the two in every frame; the radius follows
    /// slowly.
    static void SetBlowWind(Vec3 origin, float radius);
    static void ResetBlowWind();
};

}  // namespace game
