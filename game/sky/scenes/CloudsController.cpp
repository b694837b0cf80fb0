/*
 * Keeps the dome around the camera, lets the wind push its clouds, and dims the sun by what covers
 * it. Each late frame casts a ray from the middle of the dome towards the sun; the place it hits
 * goes to ShadowAt and, as SunPoint, into the material. ShadowAt counts with copies of the
 * material's values, so these have to stay in step with it.
 */
#include "game/sky/scenes/CloudsController.h"

#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"

namespace game {

void CloudsController::OnCreated() {
    _material = Object()->Get<MeshRenderer>()->OwnMaterial();
    _collider = Object()->Get<MeshCollider>();
    // Switched off, but OnLateFrame still casts its ray against it directly.
    _collider->SetEnabled(false);
    _offset = _material->GetVector(CloudDome::Offset);
    // Remembered before any dimming, so that each frame dims from the full value and the shadows
    // do not add up. A sun assigned later is dimmed from 1.
    if (sun) _fullIntensity = sun->Intensity;
    _begin = Time::Now();
    ReadMaterial();
}

void CloudsController::ReadMaterial() {
    _dome.Read(*_material);
    _tiling = Vec2(_material->GetVector(CloudDome::Tiling));
    _speed = _material->GetFloat(CloudDome::Speed);
}

void CloudsController::OnLateFrame() {
    constexpr float Reach = 1000;
    const Ref<Camera> camera = Camera::Main();
    if (!camera || !sun) return;
    // Comes before the ray, which starts in the middle of the dome.
    Object()->SetPosition(camera->Object()->Position());
    // Read again before the wind is added, or a change made from outside would be overwritten.
    if (UpdateFromShader) _offset = _material->GetVector(CloudDome::Offset);
    _offset += Vec4(WindSpeed * Time::Delta(), 0, 0);
    _material->Set(CloudDome::Offset, _offset);

    // Forward is the way the light travels, so the sun lies the other way. On a miss, intensity
    // and SunPoint stay as they were.
    const Hit point = _collider->CastRay(Object()->Position(), -sun->Object()->Forward(), Reach);
    if (!point) {
        Log::Warning("the sun shines past the clouds of ", *this);
        return;
    }
    if (UpdateFromShader) ReadMaterial();
    if (CloudsDimSunlight) sun->Intensity = ShadowAt(point.Uv) * _fullIntensity;
    _material->Set(CloudDome::SunPoint, point.Uv);
}

/// As the shader paints them: two layers drift apart, a third one tells which is seen.
float CloudsController::ShadowAt(Vec2 uv) const {
    if (!Clouds) return 1;
    // Subtracted as double and rounded afterwards, so that the drift stays smooth after a long
    // time.
    const float way = _speed * float(Time::Now() - _begin);
    const Vec2 at = (uv + Vec2(_offset)) / _tiling;
    const float first = Clouds->At({at.x - 0.05f * way, at.y}).r, second = Clouds->At({at.x + 0.05f * way, at.y}).g,
                choice = Clouds->At({0.4f * at.x, 0.4f * at.y + 0.0835f * way}).b;
    // Cover sets how dense the picture must be to count: density 0.6 at cover 0.7 leaves 0.3,
    // thickness 2 makes it 0.6, and a shadowFactor of 0.5 then gives 1 - 0.5 * 0.36 = 0.82.
    const float thick = Clamp01(_dome.CloudThickness * (Lerp(second, first, choice) - (1 - _dome.CoverAt(uv))));
    return 1 - shadowFactor * thick * thick;
}

// Written to the copy as well, so that ShadowAt agrees with the picture without reading the
// material again.
void CloudsController::SetClouds(float value) { _material->Set(CloudDome::Top, _dome.CloudsTop = value); }
void CloudsController::SetCloudsHorizon(float value) {
    _material->Set(CloudDome::Horizon, _dome.CloudsHorizon = value);
}
void CloudsController::SetThickness(float value) { _material->Set(CloudDome::Thickness, _dome.CloudThickness = value); }
void CloudsController::SetLightColor(Color color) { _material->Set(CloudDome::LightColor, color); }
void CloudsController::SetDarkColor(Color color) { _material->Set(CloudDome::DarkColor, color); }
void CloudsController::SetFogColor(Color color) { _material->Set(CloudDome::FogColor, color); }
void CloudsController::SetFogIntensity(float value) { _material->Set(CloudDome::FogIntensity, value); }
void CloudsController::SetFadeOut(float value) { _material->Set(CloudDome::FadeOut, value); }

}  // namespace game
