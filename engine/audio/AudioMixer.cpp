#include "engine/audio/AudioMixer.h"

#include <algorithm>

namespace engine {

const std::shared_ptr<AudioMixer>& AudioMixer::Main() {
    static const std::shared_ptr<AudioMixer> mixer = std::make_shared<AudioMixer>();
    return mixer;
}

MixerGroup& AudioMixer::Group(std::string_view name) {
    const auto found = std::ranges::find(_groups, name, [](const auto& group) -> std::string_view { return group->Name; });
    if (found != _groups.end()) return **found;
    return *_groups.emplace_back(std::make_unique<MixerGroup>(MixerGroup{std::string(name)}));
}

}  // namespace engine
