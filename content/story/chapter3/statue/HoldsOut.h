#pragma once
#include "engine/scene/SceneObject.h"

#include <vector>

namespace engine {
class Director;
}

namespace content::statue {

/// How long she still holds out can be seen on her: from time to time stone cracks, pieces fall, and she leans a little
/// more with her sun. Gone, it leaves her upright.
class HoldsOut : public engine::Component {
public:
    engine::Ref<engine::Director> Clock;  ///< She falls at its end.

private:
    struct Jolt;
    static const Jolt Jolts[];

    void OnStarted() override;
    void OnFrame() override;
    void OnDisabled() override;
    void GiveWay(const Jolt& jolt);
    void Crack(float towards, float from, float to);
    void Stand(float leans) const;  // degrees

    std::vector<engine::Ref<engine::SceneObject>> _forms;  // of her, from near and from afar
    engine::Ref<engine::SceneObject> _scars;               // stand as she does
    size_t _jolts = 0;
    double _nextShadow = 0;        // game time
    float _leans = 0, _speed = 0;  // degrees, a second
};

}  // namespace content::statue
