/*
 * Compares two looks field by field and mixes them. Both functions name the fields by hand, so a
 * new field has to be entered in each.
 */
#include "game/view/effects/GESettings.h"

#include <tuple>

namespace game {

bool GESettings::operator==(const GESettings& other) const {
    const auto all = [](const GESettings& s) {
        return std::tie(s.toneMapping, s.useAutoExposureMode, s.adaptiveTextureSize, s.middleGrey, s.white,
                        s.adaptionSpeed, s.OveralExposure, s.Contrast, s.Saturation, s.Gamma, s.Brightness,
                        s.blackAndWhiteFilter, s.vignetteIntensity, s.R, s.G, s.B);
    };
    // The exposure limits are compared with a tolerance, the other fields exactly.
    return all(*this) == all(other) && Approximately(clampExposure, other.clampExposure);
}

GESettings GESettings::Lerp(const GESettings& a, const GESettings& b, float t) {
    // Switches, tone mapping and texture size can't be mixed, so they jump: up to and including
    // 0.5 they come from `a`, above it from `b`. A float left out of the list below would jump
    // likewise.
    GESettings mixed = t > 0.5f ? b : a;
    for (float GESettings::*field :
         {&GESettings::middleGrey, &GESettings::white, &GESettings::adaptionSpeed, &GESettings::OveralExposure,
          &GESettings::Contrast, &GESettings::Saturation, &GESettings::Gamma, &GESettings::Brightness,
          &GESettings::vignetteIntensity, &GESettings::R, &GESettings::G, &GESettings::B})
        mixed.*field = engine::Lerp(a.*field, b.*field, t);
    mixed.clampExposure = engine::Lerp(a.clampExposure, b.clampExposure, t);
    return mixed;
}

}  // namespace game
