#pragma once
#include "content/staging/Screenplay.h"
#include "engine/core/Routine.h"
#include "game/cinematics/SequenceInstance.h"

namespace content::staging {

/// A written scene, played by the `Director` beside it. It is written anew for each copy of the object, when that is
/// about to play.
///
/// With MOMENTS="1.5,3" in the environment it shows one such moment after the other, ten a second, instead of playing:
/// that is how tools/sheet makes sheets of a whole scene within seconds.
class Film : public engine::Component {
public:
    std::function<void(Screenplay&)> Write;
    engine::Ref<engine::Referable> Camera;  ///< None: in a sequence it gets the game's.

private:
    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;

    engine::Fresh<std::unique_ptr<Screenplay>> _script;
    std::vector<double> _moments;
};

/// A sequence of the game. Places in the script are those in the world.
engine::Ref<game::SequenceInstance> MakeSequence(std::string name, std::function<void(Screenplay&)> write);

/// Plays a scene before a camera of its own, where nothing shines but the lamps that it hangs.
engine::Routine Perform(std::function<void(Screenplay&)> write);

}  // namespace content::staging
