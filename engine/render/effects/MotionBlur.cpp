#include "engine/render/effects/MotionBlur.h"

#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/render/Drawing.h"

#include <algorithm>

namespace engine {

/// A cut, or he was put elsewhere: suddenly it has come much farther than just before. Nothing has passed it then.
bool MotionBlur::HasJumped() const {
    constexpr float Metres = 1, Degrees = 10, Times = 4;
    return _now.Way > std::max(Metres, Times * _before.Way) || _now.Turn > std::max(Degrees, Times * _before.Turn);
}

Vec2 MotionBlur::Begin() {
    const Ref<Camera> camera = Object()->Get<Camera>();
    _before = _now;
    const Vec3 eye = Object()->Position(), ahead = Object()->Forward();
    _now = {.ToClip = camera->Projection() * camera->View(),
            .Followed = Followed ? Followed->Position() : Vec3(0),
            .Frame = Time::Frame(),
            .Eye = eye,
            .Ahead = ahead,
            .Way = Distance(eye, _before.Eye),
            .Turn = Angle(ahead, _before.Ahead)};
    const bool isNext = _before.Frame + 1 == _now.Frame;  // else it was off, or the picture is an extra one
    if (!isNext || HasJumped()) _before = _now;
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
