#include "engine/audio/SoundClip.h"

#include "engine/core/Random.h"

#include <algorithm>
#include <atomic>
#include <mutex>

namespace engine {

/// Shared with the task that loads it, which may outlive the clip.
struct SoundClip::Loading {
    std::function<Samples()> Load;
    std::once_flag Once;
    std::atomic<bool> Done = false;
    Samples Result;

    void Finish() {
        std::call_once(Once, [this] {
            if (Load) Result = Load();
            Load = nullptr;
            Done = true;
        });
    }
};

SoundClip::SoundClip(std::string name, std::function<Samples()> load) : _loading(std::make_shared<Loading>()) {
    Name = std::move(name);
    _loading->Load = std::move(load);
}

SoundClip::SoundClip(std::string name, Samples samples) : SoundClip(std::move(name), std::function<Samples()>()) {
    _loading->Result = std::move(samples);
    _loading->Finish();
}

SoundClip::~SoundClip() = default;

bool SoundClip::IsLoaded() const { return _loading->Done; }
void SoundClip::Load() { _loading->Finish(); }

const Samples& SoundClip::Loaded() const {
    if (!_loading->Done) _loading->Finish();
    return _loading->Result;
}

int SoundClip::Frequency() const { return Loaded().Frequency; }
int SoundClip::Channels() const { return Loaded().Channels; }
size_t SoundClip::SampleCount() const { return Loaded().Frames; }
float SoundClip::Length() const { return float(double(Loaded().Frames) / Loaded().Frequency); }

bool SoundClip::Read(std::span<float> values, size_t fromFrame) const {
    const Samples& samples = Loaded();
    if (!samples.Values || fromFrame >= samples.Frames) return false;
    const int16_t* from = samples.Values.get() + fromFrame * samples.Channels;
    const size_t count = std::min(values.size(), (samples.Frames - fromFrame) * samples.Channels);
    for (size_t i = 0; i < count; ++i) values[i] = from[i] / 32768.f;
    std::ranges::fill(values.subspan(count), 0.f);
    return true;
}

std::shared_ptr<SoundClip> SoundContainer::Next() {
    const int count = int(Clips.size());
    if (count == 0) return nullptr;
    int next = _last < 0 ? Random::Range(0, count) : Random::Range(0, std::max(count - 1, 1));
    if (count > 1 && _last >= 0 && next >= _last) ++next;
    return Clips[_last = next];
}

}  // namespace engine
