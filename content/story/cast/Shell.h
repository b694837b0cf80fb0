#pragma once
#include "content/story/cast/Cast.h"

namespace content::cast {

/// What held him for a year hangs in space: a shell of violet, as large as a house, as thin as glass. Right through it
/// goes a hole that has his shape, and beside it one no larger than a loaf. Light falls through both.
class Shell {
public:
    /// Between his feet, as he stood in it, and where he looked.
    Shell(Screenplay& s, Vec3 feet, float facing, float up = 0);

    engine::Pose His;
    void Fills(float share, float takes);  ///< 1: somebody is in the hole.
    void Comes();                          ///< At a cut; without it, it is there from the start.
    void Goes();                           ///< At a cut.
    void Burns(float takes);               ///< From its edge to the hole.

    /// As he was held: one arm up with a cone, the other one bent round something small.
    static void Pose(Role& who, float takes = 0.8f);
    static constexpr Vec3 Cone{0.335f, 2.065f, 0.03f}, Small{-0.60f, 1.31f, 0.05f};  ///< As seen from between his feet.

private:
    Screenplay& _in;
    std::shared_ptr<staging::Moves<float>> _filled = std::make_shared<staging::Moves<float>>(0.f);
    std::shared_ptr<staging::Moves<float>> _burnt = std::make_shared<staging::Moves<float>>(0.f);
    std::shared_ptr<float> _comes = std::make_shared<float>(-1.f), _goes = std::make_shared<float>(1e9f);
};

/// Round it, row behind row: what came down with the child. Shut, there is somebody in each of them.
void PutLumps(Screenplay& s, const engine::Pose& at, bool areOpen = false);

/// Fire behind that hole, as a picture that is one metre high. Between his feet is its origin, and it looks back.
Ref<SceneObject> HisFire(const Ref<SceneObject>& parent, bool smokes = true);

}  // namespace content::cast
