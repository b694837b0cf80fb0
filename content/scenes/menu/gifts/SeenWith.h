#pragma once
#include "engine/scene/SceneObject.h"

namespace content {

/// Something in the city that only one page of the menu shows. It costs nothing while that is closed, and goes when the
/// camera has turned away.
class SeenWith : public engine::Component {
public:
    static void Put(const engine::Ref<engine::SceneObject>& thing, const engine::Ref<engine::SceneObject>& page);

private:
    engine::Ref<engine::SceneObject> _thing, _page;
    void OnLateFrame() override;

    float _left = 0;  // seconds
};

}  // namespace content
