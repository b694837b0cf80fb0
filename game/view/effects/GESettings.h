#pragma once
#include "engine/core/Maths.h"
#include "engine/scene/Resources.h"
#include "game/Game.h"

namespace game {

enum class GEToneMapping { ACES, None };
/// Pixels along a side of the small picture whose brightness is measured. It is 8 whatever a look says.
enum class GETextureSize {
    Square4 = 4,
    Square8 = 8,
    Square16 = 16,
    Square32 = 32,
    Square64 = 64,
    Square128 = 128,
    Square256 = 256,
    Square512 = 512,
    Square1024 = 1024,
};

/// How light becomes colours of the screen.
struct GESettings {
    GEToneMapping toneMapping = GEToneMapping::ACES;  ///< What is very bright ends softly, or is cut off.
    bool useAutoExposureMode = true;                  ///< The eye gets used to bright and dark:
    GETextureSize adaptiveTextureSize = GETextureSize::Square16;
    float middleGrey = 0.3f;   ///< how bright it wants the picture,
    float white = 1;           ///< what is white to it,
    float adaptionSpeed = 3;   ///< how fast it gets used, per second,
    Vec2 clampExposure{1, 2};  ///< and how far that goes.
    float OveralExposure = 0.313f;
    float Contrast = 0.95f, Saturation = 0.201f, Gamma = 0.55f, Brightness = 1;
    bool blackAndWhiteFilter = false;
    float vignetteIntensity = 0.1f;  ///< How much darker the corners are.
    float R = 0, G = 0, B = 0;       ///< Added colour, in thousandths.

    static GESettings Default() { return {}; }
    bool operator==(const GESettings& other) const;
    static GESettings Lerp(const GESettings& a, const GESettings& b, float t);
};

/// The look of a camera. Whoever changes it tells so by `MarkDirty`.
class GraphicsEnhancerProfile : public DataAsset {
public:
    GESettings settings;
    int version = 0;

    void MarkDirty() { ++version; }
};

}  // namespace game
