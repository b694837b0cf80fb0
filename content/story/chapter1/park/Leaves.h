#pragma once
#include "content/staging/Screenplay.h"

namespace content::park {

/// The leaves of a whole tree, in the air round `middle`, and one somewhere else. They wait.
class Leaves {
public:
    Leaves(staging::Screenplay& s, engine::Vec3 middle, float reach, float high, int count, engine::Vec3 one);
    void Touch();  ///< That one, and then all of them remember.

private:
    class Rain;
    static engine::Ref<Rain> Hang(engine::Vec3 middle, float reach, float high, int count, engine::Vec3 one);

    staging::Screenplay& _in;
    std::shared_ptr<engine::Vec4> _touched;  // when in w
    std::shared_ptr<engine::Ref<Rain>> _rain;
};

}  // namespace content::park
