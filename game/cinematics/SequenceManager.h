#pragma once
#include "engine/core/RoutineHandle.h"
#include "engine/scene/OnlyOne.h"
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

namespace engine {
class CanvasGroup;
}

namespace game {

class SequenceInstance;
enum class SequenceEndAnimation;

/// Leads the game into sequences and out of them, behind a black screen of its own. Speeds are shares of the way per
/// second of real time.
class SequenceManager : public Component, public OnlyOne<SequenceManager> {
public:
    Ref<CanvasGroup> SequenceFader;  ///< The black; none: that of its object.

    static bool IsDark();  ///< Its black, or that of the scene, hides the picture.
    void InstantBlack(bool black);
    void ShowBlack(float share);
    Routine FadeToBlack(float speed);
    Routine FadeFromBlack(float speed);
    void FadeOut();  ///< The black, after half a second.

    /// Wakes and plays it behind the black, in a city that is whole again.
    void FadeToSequenceInstanced(Ref<SequenceInstance> sequence);
    Routine EndOf(Ref<SequenceInstance> sequence);  ///< Waits for it. One that is gone, or can't be played, is over.
    bool IsBusy() const;                            ///< One plays, or is about to.
    bool IsOneComing() const { return bool(_coming); }
    /// The same with a copy. Zeros: where its template stands, and turned like it.
    Ref<SequenceInstance> FadeToSequence(const Ref<SequenceInstance>& sequence, Vec3 position, Quat rotation);

    // The hero, the controls, the police and the sky make way for it, and come back.
    void EnterSequenceMode(const Ref<SequenceInstance>& sequence);
    void ExitSequenceMode(const Ref<SequenceInstance>& sequence);

private:
    void OnCreated() override;
    Routine Fade(bool out, float speed);
    Routine FadeOutRoutine();
    Routine FadeToSequenceRoutine(Ref<SequenceInstance> sequence);
    Routine ResetInTheDark(Ref<SequenceInstance> sequence);
    void GoOnWithout(const Ref<SequenceInstance>& sequence);
    void FreeHero();
    static void ApplyEndAnimation(SequenceEndAnimation end);
    static void ApplyEndLighting(const SequenceInstance& sequence);

    Ref<SequenceInstance> _playing;  // the last one that began
    Ref<SequenceInstance> _coming;   // it waits for the black
    RoutineHandle _way;              // into the next one
    RoutineHandle _fade;
};

}  // namespace game
