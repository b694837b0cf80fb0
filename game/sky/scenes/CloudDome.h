#pragma once
#include "engine/render/Material.h"
#include "engine/scene/Resources.h"
#include "game/Game.h"

#include <span>
#include <vector>

namespace game {

/// The clouds of a dome, as its shader paints them and as they hide the sun.
struct CloudDome {
    static inline const PropertyId Clouds = "Clouds", Top = "CloudsTop", Horizon = "CloudsHorizon",
                                   Thickness = "CloudThickness", LightColor = "CloudLight", DarkColor = "CloudDark",
                                   FogColor = "CloudFog", FogIntensity = "CloudFogIntensity", FadeOut = "CloudFadeOut",
                                   Offset = "CloudOffset", Tiling = "CloudTiling", Speed = "CloudSpeed",
                                   SunPoint = "SunPoint";

    float CloudsTop = 0, CloudsHorizon = 0, CloudThickness = 0;

    void Read(const Material& material);
    /// How much of the sky is covered at a place of the picture, whose middle is the top of the dome.
    float CoverAt(Vec2 uv) const;
};

/// A picture in plain memory, read between its pixels like a shader does. For textures whose pixels content kept.
class CloudPicture : public DataAsset {
public:
    int Size = 0;                 ///< Pixels along a side.
    std::vector<uint8_t> Pixels;  ///< Red, green, blue, alpha.
    std::shared_ptr<Texture> Texture;

    Vec3 At(Vec2 uv) const;  ///< It repeats.
};

}  // namespace game
