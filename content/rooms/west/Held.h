#pragma once
#include "engine/scene/SceneObject.h"

#include <functional>
#include <memory>

namespace content::laboratory::west {

/// Violet, and what hangs round it in the middle of whatever it did. When it breaks all of that goes on.
class Frozen : public engine::Component {
public:
    /// For a machine that comes there: it hangs in mid-blow. Who strikes it strikes the violet, too.
    std::function<void(const engine::Ref<engine::SceneObject>& foe)> Holds();

private:
    void OnStarted() override;
    void OnFrame() override;
    void Break();
    void HangScraps();

    struct Scrap {
        engine::Ref<engine::SceneObject> Object;
        float High;
    };
    std::vector<Scrap> _scraps;
    std::vector<engine::Ref<engine::SceneObject>> _machines;
    float _since = 0;  // seconds
    bool _isBroken = false;
};
engine::Ref<Frozen> PutFrost(const engine::Ref<engine::SceneObject>& wing, engine::Vec3 at, int seed);

}  // namespace content::laboratory::west
