#include "content/ambience/Ambience.h"
#include "engine/core/Time.h"
#include "game/population/CityAliveManager.h"

#include <algorithm>
#include <cmath>

namespace content {

using engine::AudioSource;

/// Each star of the pursuit brings another one, a fight the drums at once, and one of the story all of them.
int ActionLayers::Wanted() const {
    const int all = int(Layers.size());
    if (Ambience->ForcePlayActionMusic) return all;
    const auto city = game::CityAliveManager::Instance();
    const int fights = Ambience->ActionMusicRequests(), stars = city ? city->Pursuit.HeatLevel : 0;
    return std::clamp(fights + stars - (fights == 0), 0, all);
}

void ActionLayers::OnLateFrame() {
    constexpr float Comes = 0.06f, Goes = 0.5f, OutOfStep = 0.02f;  // seconds
    constexpr float Early = 0.1f;  // a new layer is there before its first beat, or that would be lost
    const AudioSource& first = *Ambience->actionMusicSource;
    _levels.resize(Layers.size());
    if (!first.IsPlaying()) {
        for (const auto& layer : Layers) layer->Stop();
        std::ranges::fill(_levels, 0.f);
        _playing = Wanted();  // those that are wanted from the start begin with it
        _lastTime = 0;
        return;
    }
    const float time = first.ClipTime(), early = Wanted() > _playing ? Early : 0;
    if (std::floor((time + early) / Bar) != std::floor((_lastTime + early) / Bar)) _playing = Wanted();
    _lastTime = time;
    for (size_t i = 0; i < Layers.size(); ++i) {
        AudioSource& layer = *Layers[i];
        const float target = int(i) < _playing ? 1 : 0;
        _levels[i] = engine::MoveTowards(_levels[i], target, engine::Time::Delta() / (target > 0 ? Comes : Goes));
        layer.Volume = first.Volume * _levels[i];
        if (!layer.IsPlaying()) {
            layer.SetClipTime(time);
            layer.Play();
        } else if (const float late = std::fabs(layer.ClipTime() - time);
                   _levels[i] == 0 && late > OutOfStep && late < first.Clip()->Length() / 2) {
            layer.SetClipTime(time);  // its clip came later than that of the first
        }
    }
}

}  // namespace content
