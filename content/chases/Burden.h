#pragma once
#include "engine/render/lines/Ribbon.h"
#include "engine/scene/SceneObject.h"

namespace content {

/// A crate on a rope below somebody who flies. It stays behind when he goes, and swings out before he has turned. Let
/// go, it falls into whatever is there.
class Burden : public engine::Component {
public:
    engine::Ref<engine::SceneObject> Carrier;
    engine::Ref<engine::Line> Rope;
    float Length = 6.5f;  ///< Metres.

    void LetGo() { _falls = true; }

private:
    void OnLateFrame() override;
    void Swing(float seconds);
    void Fall(float seconds);

    engine::Vec3 _velocity{0};
    bool _falls = false, _hangs = false;
};

engine::Ref<Burden> HangBurden(const engine::Ref<engine::SceneObject>& carrier);

}  // namespace content
