/*
 * Works out how loud each group is, and turns one down to make room for another. `MakeRoom` sets
 * the rule, `Notice` marks it as due, and `Update` moves `Room` towards the lowest gain that is
 * due and clears the marks. A rule therefore needs a new `Notice` before each `Update` to stay in
 * force.
 */
#include "engine/audio/AudioMixer.h"

#include <algorithm>
#include <cmath>

namespace engine {

constexpr float Silence = -80;                           // dB
constexpr float StepsBackIn = 0.06f, ReturnsIn = 0.35f;  // seconds

static float FromDecibels(float decibels) { return std::pow(10.f, decibels / 20); }

const std::shared_ptr<AudioMixer>& AudioMixer::Main() {
    static const std::shared_ptr<AudioMixer> mixer = std::make_shared<AudioMixer>();
    return mixer;
}

MixerGroup& AudioMixer::Group(std::string_view name) {
    for (const auto& group : _groups)
        if (group->Name == name) return *group;
    return *_groups.emplace_back(std::make_unique<MixerGroup>(MixerGroup{.Name = std::string(name)}));
}

void AudioMixer::MakeRoom(std::string_view who, std::string_view forWhom, float decibels, float hold) {
    const Courtesy courtesy{&Group(who), &Group(forWhom), FromDecibels(decibels), hold};
    std::erase_if(_courtesies,
                  [&](const Courtesy& old) { return old.Who == courtesy.Who && old.ForWhom == courtesy.ForWhom; });
    _courtesies.push_back(courtesy);
}

void AudioMixer::Notice(const MixerGroup& group, double time) {
    // A `Hold` of 0.5 counts only for times below 0.5; 0 or less sets no limit.
    for (Courtesy& courtesy : _courtesies)
        if (courtesy.ForWhom == &group && (courtesy.Hold <= 0 || time < courtesy.Hold)) courtesy.IsDue = true;
}

void AudioMixer::Update(float seconds) {
    for (const auto& group : _groups) {
        float room = 1;
        for (const Courtesy& courtesy : _courtesies)
            if (courtesy.IsDue && courtesy.Who == group.get()) room = std::min(room, courtesy.Gain);
        const float within = room < group->Now.Room ? StepsBackIn : ReturnsIn;
        // Covers about 63% of the way in `within` seconds, whatever the frame rate: from 1 towards
        // 0.5, `Room` is near 0.68 after 0.06 s.
        group->Now.Room += (room - group->Now.Room) * (1 - std::exp(-seconds / within));
        group->Now.Voices = 0;
    }
    for (Courtesy& courtesy : _courtesies) courtesy.IsDue = false;
}

float AudioMixer::Gain(const MixerGroup& group) {
    const float wanted = group.IsEffect ? Main()->Effects : 1;
    // At -80 dB the formula would still leave 0.0001; this makes it true silence.
    return group.Decibels <= Silence ? 0 : FromDecibels(group.Decibels) * group.Now.Room * wanted;
}

}  // namespace engine
