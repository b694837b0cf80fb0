#pragma once
#include "game/Game.h"
#include "engine/render/ShaderValues.h"

namespace engine { class Camera; }

namespace game {

/// Properties of shaders that the game writes, and the few that it keeps up for all of them.
struct ShaderIds {
    // ---- everywhere ----
    static const PropertyId _Color;
    static const PropertyId _TintColor;
    static const PropertyId _Alpha;
    static const PropertyId _Index;
    static const PropertyId _FadeDistance;              ///< Metres at which people, vehicles and props fade out.
    static const PropertyId _InstancePosition;
    static const PropertyId _NightAlpha;                ///< How much windows glow.

    // ---- people and vehicles ----
    static const PropertyId _BodyColor;
    static const PropertyId _LaserInfluence;            ///< The hero's eyes glow.
    static const PropertyId _InteriorLighting;          ///< He stands in a room.
    static const PropertyId _HeatSphere, _Freeze;       ///< Of a vehicle that he burns or freezes.
    static const PropertyId _BackBlood;
    static const PropertyId _BlinkFresnelOpacity;       ///< A shield of nullite glows.

    // ---- minimap and billboards ----
    static const PropertyId _CircleParams;              ///< The heat zone: x, z, radius, 0.
    static const PropertyId _CrackParams, _CrackCount, _CrackRadius;

    // ---- kept up in every frame ----
    static const PropertyId _GlobalBlowPosRadius, _WorldToCameraMatrix, _UNSCALED_TIME;

    struct MaterialIds {
        static const PropertyId _ColorTL, _ColorTR, _ColorBL, _ColorBR;     ///< Corners of a palette.
        static const PropertyId _Burn, _Ice;                                ///< Of a limp body.
    };

    static void UpdateShaderProperties(const Camera& camera);

    /// The hero's breath blows what stands around `origin`. Call one of the two in each frame; the radius follows gently.
    static void SetBlowWind(Vec3 origin, float radius);
    static void ResetBlowWind();
};

/// What facades and open rooms look like by day and by night; shared by all buildings.
struct InteriorLightBlocks {
    static const PropertyId _ColorMultiplyUVXBelow1, _ColorMultiplyUVXAbove1;
    static const PropertyId _LightingInfluenceUVXBelow1, _LightingInfluenceUVXAbove1;
    static const PropertyId _BakedDiffuseChannel, _DirectionalColorInfluence;

    static PropertyBlock OutsideLightsOff, OutsideLightsOn, InsideLightsOff, InsideLightsOn;

    /// Fills the four blocks. Needed before any of them is drawn.
    static void InitializeMPB();
    // For the lights as they are now.
    static const PropertyBlock& _OUTSIDE();
    static const PropertyBlock& _INSIDE();
};

}  // namespace game
