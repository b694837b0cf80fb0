#pragma once
#include "content/staging/Screenplay.h"

namespace content::quay {

using engine::Vec3;

/// What lies about at a harbour. Where somebody is afraid it doesn't stay there.
class Junk {
public:
    Junk(staging::Screenplay& s, Vec3 stands, float facing);  ///< There it will have shoulders.

    void Rises();    ///< Each for itself.
    void Gathers();  ///< And then they have shoulders.
    void Drops();    ///< With a noise like a kitchen.

private:
    staging::Screenplay& _script;
    engine::Pose _place;
    std::vector<staging::Thing*> _pieces;
};

}  // namespace content::quay
