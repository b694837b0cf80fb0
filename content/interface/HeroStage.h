#pragma once
#include "content/interface/Panel.h"
#include "engine/core/RoutineHandle.h"
#include "engine/render/Camera.h"

namespace game {
class SuitCustomRenderer;
}

namespace content {

/// The hero before a menu, in any of his suits and always in the same light. He stands in the middle of `place`, where
/// mouse and fingers turn him; his picture lies over the whole of `screen`.
engine::Ref<game::SuitCustomRenderer> PutHeroStage(const Panel& screen, const Panel& place);

/// Head and shoulders in each suit, for tiles. They are taken one after the other while the page is first open.
class SuitPortraits : public engine::Component {
public:
    const std::shared_ptr<engine::RenderTarget>& Of(int suit) const { return _pictures[size_t(suit)]; }

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override { Dismiss(); }
    engine::Routine TakeAll();
    void Seat(int suit);
    void Dismiss();

    std::vector<std::shared_ptr<engine::RenderTarget>> _pictures;
    engine::Ref<engine::Camera> _camera;
    std::vector<engine::Ref<engine::SceneObject>> _sitters;  ///< Side by side, while their pictures are taken.
    bool _areTaken = false;
};

}  // namespace content
