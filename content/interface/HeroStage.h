#pragma once
#include "content/figures/Person.h"
#include "content/interface/Panel.h"
#include "engine/core/RoutineHandle.h"
#include "engine/render/Camera.h"
#include "engine/render/Light.h"
#include "game/hero/suits/SuitCustomRenderer.h"

namespace content {

/// The hero before a menu, in any of his suits and always in the same light. He changes while his cape hides him.
class HeroStage : public game::SuitCustomRenderer {
public:
    /// Over the whole height of the panel, in its middle.
    static engine::Ref<HeroStage> Put(const Panel& panel);

    void SwitchView(int index) override { _isNear = index == Skills; }
    void LoadSuit(const std::shared_ptr<game::SuitData>& suit) override;
    void PowerUpSeq() override;
    void Turn(float degrees) { _spin += degrees; }  ///< By hand.
    void Approach(float share) { _closer = engine::Clamp01(_closer + share); }
    /// Head and shoulders for a tile. It is there a little later.
    const std::shared_ptr<engine::RenderTarget>& Portrait(int suit) const { return _portraits[size_t(suit)]; }

private:
    void OnStarted() override;
    void LateUpdateMe() override;
    void OnDestroyed() override;
    void Build();
    engine::Routine Prepare();
    engine::Routine TakePortrait(int suit);
    const Person& BodyIn(int suit);
    bool IsShown() const;
    void Light(engine::Camera& camera);
    void Unlight(engine::Camera& camera);
    void Wear(int suit);
    void Dress(int suit);
    void Aim(float height, float distance);

    std::vector<Person> _bodies;
    std::vector<std::shared_ptr<engine::RenderTarget>> _portraits;
    engine::Ref<engine::SceneObject> _disc;
    engine::Ref<engine::Camera> _camera;
    engine::Ref<engine::Light> _light;
    engine::Ref<engine::RawImage> _picture;
    bool _isNear = false;
    int _worn = -1, _next = 0;
    float _closer = 0;                       // 0..1, by hand
    float _angle = 0, _spin = 0, _near = 0;  // degrees; degrees that are still to turn; 0..1
    bool _ready = false;
};

}  // namespace content
