// What people say: `AIPedestrianController`'s voice.
#include "engine/audio/AudioSource.h"
#include "game/people/AIPedestrianController.h"

namespace game {

bool AIPedestrianController::IsCursing() const { return _cursing && _lastCurse && _voice && _voice->IsPlaying(); }

void AIPedestrianController::PlayVoice(VoiceKind, bool) {}

}  // namespace game
