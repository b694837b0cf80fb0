/*
 * Loads the samples of a clip once and keeps a copy of them in the sound device. Finish loads on
 * whichever thread asks first and makes the others wait; GetReady goes on to the upload and notes
 * for which opening of the device it is good. After another opening the numbers differ, and
 * IsReady has the upload made again from the same samples.
 */
#include "engine/audio/SoundClip.h"

#include "engine/audio/SoundDevice.h"
#include "engine/core/Guard.h"
#include "engine/core/Random.h"
#include "engine/jobs/Jobs.h"

#include <algorithm>
#include <atomic>
#include <mutex>

namespace engine {

/// Shared with the task that loads it, which may outlive the clip.
struct SoundClip::Content {
    std::function<engine::Samples()> Load;
    std::once_flag Once;
    std::atomic<bool> IsLoaded = false;
    engine::Samples Samples;

    std::atomic<bool> IsUnderWay = false;
    // Opening is never below 0, so −1 means not ready even while the device is closed.
    std::atomic<int> ReadyFor = -1;  // an opening of the device
    std::mutex Uploading;
    std::shared_ptr<SoundUpload> Upload;

    const engine::Samples& Finish() {
        if (IsLoaded) return Samples;
        std::call_once(Once, [this] {
            try {
                if (Load) Samples = Load();
            } catch (...) { detail::Report("loading a sound"); }
            Load = nullptr;
            // Set last: whoever sees it reads Samples without waiting. A loader that threw leaves
            // them empty, and the clip counts as loaded all the same.
            IsLoaded = true;
        });
        return Samples;
    }

    void GetReady() {
        // Asked before the upload: if the device is opened anew meanwhile, ReadyFor gets the old
        // number and the clip is uploaded again.
        const int opening = SoundDevice::Opening();
        std::shared_ptr<SoundUpload> upload = SoundDevice::Take(Finish());
        const std::lock_guard lock(Uploading);
        // The old upload is now in the local variable, which is destroyed after the lock, so its
        // buffer is freed without holding Uploading.
        Upload.swap(upload);
        ReadyFor = opening;
    }
};

SoundClip::SoundClip(std::string name, std::function<Samples()> load) : _content(std::make_shared<Content>()) {
    Name = std::move(name);
    _content->Load = std::move(load);
}

SoundClip::SoundClip(std::string name, Samples samples) : SoundClip(std::move(name), std::function<Samples()>()) {
    _content->Samples = std::move(samples);
    _content->IsLoaded = true;
}

SoundClip::~SoundClip() = default;

bool SoundClip::IsLoaded() const { return _content->IsLoaded; }

void SoundClip::Load() {
    if (_content->IsUnderWay.exchange(true)) return;
    RunInBackground([content = _content] {
        content->GetReady();
        content->IsUnderWay = false;
    });
}

bool SoundClip::IsReady() {
    const auto isReady = [this] { return _content->ReadyFor == SoundDevice::Opening(); };
    if (isReady()) return true;
    // While nothing is open Take copies nothing, so a loaded clip can be made ready on the spot.
    const bool takesNoTime = _content->IsLoaded && SoundDevice::Opening() == 0;
    if (takesNoTime || SoundDevice::IsExact())
        _content->GetReady();
    else
        Load();
    return isReady();
}

std::shared_ptr<SoundUpload> SoundClip::Upload() const {
    const std::lock_guard lock(_content->Uploading);
    return _content->Upload;
}

int SoundClip::Frequency() const { return _content->Finish().Frequency; }
int SoundClip::Channels() const { return _content->Finish().Channels; }
size_t SoundClip::SampleCount() const { return _content->Finish().Frames; }
float SoundClip::Length() const {
    const Samples& samples = _content->Finish();
    return float(double(samples.Frames) / samples.Frequency);
}

bool SoundClip::Read(std::span<float> values, size_t fromFrame) const {
    const Samples& samples = _content->Finish();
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
    // Steps over the last one: of 4 clips with 1 played last, a draw of 0 stays, 1 becomes 2 and 2
    // becomes 3.
    if (count > 1 && _last >= 0 && next >= _last) ++next;
    return Clips[_last = next];
}

}  // namespace engine
