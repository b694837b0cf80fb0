#include "engine/render/effects/MotionBlur.h"

#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/render/Drawing.h"

namespace engine {

Vec2 MotionBlur::Begin() {
    const Ref<Camera> camera = Object()->Get<Camera>();
    _before = _now;
    _now = {camera->Projection() * camera->View(), Followed ? Followed->Position() : Vec3(0), Time::Frame()};
    if (_before.Frame + 1 != _now.Frame) _before = _now;  // it was off, or the picture is an extra one
    return Vec2(0);
}

bool MotionBlur::IsIdle() const { return ShutterAngle <= 0 || _now.ToClip == _before.ToClip; }

void MotionBlur::Draw(const std::shared_ptr<RenderTarget>& source, const std::shared_ptr<RenderTarget>& target) {
    static const PropertyId before("Before"), open("Open"), followed("Followed"), way("FollowedWay");
    static const std::shared_ptr<Material> material = Material::Create("effects/MotionBlur");
    material->Set(before, _before.ToClip);
    material->Set(open, ShutterAngle / 360);
    material->Set(followed, Vec4(_now.Followed, Followed ? FollowedRadius : 0));
    material->Set(way, _now.Followed - _before.Followed);
    Drawing::Fill(source, target, *material);
}

}  // namespace engine
