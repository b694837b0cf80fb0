#pragma once
#include "content/staging/Screenplay.h"

namespace engine {
class MeshRenderer;
}

namespace content::grave {

using engine::Vec3;

/// A star in the hero's colour, which hangs above the city, and the thread of light with which the laboratory takes it
/// down into its eye.
class Star {
public:
    explicit Star(staging::Screenplay& s);

    void Open(float takes);            ///< The eye.
    void Light();                      ///< The thread, from there on.
    void Grope(Vec3 to, float takes);  ///< Its end.
    void Touch(float takes);           ///< The star with it.
    void Fall(float takes);            ///< Both, into the eye. Slowly.
    void Near(float times);            ///< So much larger, from the next cut on.

    staging::Point Place() const;
    static const Vec3 Hangs, Eye;

private:
    staging::Screenplay& _script;
    std::shared_ptr<staging::Moves<float>> _opens, _shines, _trembles, _falls, _near;
    std::shared_ptr<staging::Moves<Vec3>> _end;
};

/// One light in the sky, as large from wherever one sees it: its material has a "Size".
engine::Ref<engine::MeshRenderer> PutLight(staging::Screenplay& s, const char* name, Vec3 at, engine::Color tint);

/// Birds that sleep in the white tree, until something wakes them.
void WakeBirds(staging::Screenplay& s);

}  // namespace content::grave
