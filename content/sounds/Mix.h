#pragma once
// How loud everything is, and who is heard when there is too much. A clip that is right alone and buried in the game is
// worth nothing: this table, not the recipes, decides how loud a sound is.
#include "content/sounds/Recipe.h"
#include "content/sounds/synth/Loudness.h"

namespace content {

struct KindMix {
    Kind Of;
    const char* Group;  ///< Its name in the game's mixer.
    double Loudness;    ///< LUFS of a clip. The game's own volumes come on top.
    synth::Measure Measured;
    int Priority;  ///< 0..10
    int AtOnce;    ///< How many can be heard.
};
const KindMix& MixOf(Kind kind);

/// Tells the mixer all groups and their manners.
void SetUpMixer();

/// Makes a sound as it is heard in the game: without silence at its end, and as loud as its kind.
synth::Stereo Finished(const Recipe& recipe, int variant);

}  // namespace content
