#pragma once
#include "engine/render/Camera.h"

namespace content {

/// Goes from one view to the next, each for a second: pictures of a scene come from it.
class Tour : public engine::Component {
public:
    engine::Ref<engine::Camera> Camera;

protected:
    void OnStarted() override;
    void OnFrame() override;
    float Passed() const;  ///< Of the second that this view has.

private:
    virtual void Begin(size_t number) = 0;  ///< It counts on and on.

    double _begin = 0;
    int _number = -1;
};

}  // namespace content
