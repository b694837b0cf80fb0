/*
 * Keeps the enabled listeners in order of enabling; when the last goes, the one before it hears
 * again.
 */
#include "engine/audio/AudioListener.h"

#include <vector>

namespace engine {

static std::vector<Ref<AudioListener>> Enabled;

Ref<AudioListener> AudioListener::Current() { return Enabled.empty() ? nullptr : Enabled.back(); }
void AudioListener::OnEnabled() { Enabled.push_back(this); }
void AudioListener::OnDisabled() { std::erase(Enabled, Ref<AudioListener>(this)); }

}  // namespace engine
