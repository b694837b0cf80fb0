#pragma once
#include "content/staging/Screenplay.h"
#include "engine/core/Routine.h"
#include "game/cinematics/SequenceInstance.h"
#include "game/sky/TavroSkyStaticPreset.h"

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
    void OnDisabled() override;
    void ClearGrounds();

    engine::Fresh<std::unique_ptr<Screenplay>> _script;
    std::vector<double> _moments;
    std::vector<engine::Ref<engine::SceneObject>> _grounds;  // passers-by and cars keep away from them
    int _shot = -1;
    bool _isShown = false;
};

/// A sequence of the game. Places in the script are those in the world. He glides from its last picture back to the
/// player.
engine::Ref<game::SequenceInstance> MakeSequence(std::string name, std::function<void(Screenplay&)> write);

/// A film of the story. It adds itself:
///
///     const StoryFilm Added{films::BeachKey, Write, {.Sky = "Evening", .Leaves = SequenceEndAnimation::Idle}};
struct StoryFilm {
    struct Manner {
        const char* Sky;  ///< "Sunset" for "skies/Sunset". The sun stands still in it.
        game::SequenceEndAnimation Leaves = game::SequenceEndAnimation::Hover;  ///< How the player has him.
        bool KeepsHour = true;       ///< He goes on at the hour of that sky. Off for rooms.
        const char* Next = nullptr;  ///< The film into which it leads, without the player between.
        bool EndsBlack = false;      ///< Its last picture is cut to black. There `Next` begins, or the player.
    };
    using Writer = void (*)(Screenplay& s);

    StoryFilm(const char* key, Writer write, Manner manner);

    std::string Key;
    Writer Write;
    Manner How;

    static std::span<const StoryFilm* const> All();
};

/// Begins to make all that is heard in a film, beside the game. Costs some 30 ms.
void Rehearse(const std::function<void(Screenplay&)>& write);

/// Plays a scene before a camera of its own, where nothing shines but the lamps that it hangs.
engine::Routine Perform(std::function<void(Screenplay&)> write);

}  // namespace content::staging
