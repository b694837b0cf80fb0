/*
 * Turns a loaded clip into one channel of samples at the target rate and keeps the result in a map
 * keyed by the clip. The first successful request reads and mixes the clip on the calling thread,
 * starts parallel jobs if the rate differs, stores the entry and returns nothing. Later requests
 * hand out the buffer once the entry's job handle is done. Jobs share the buffers by pointer and
 * don't touch the map, so an entry can be erased while it is still being baked.
 */
#include "game/cinematics/face/MouthSyncClipCache.h"

#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/jobs/Jobs.h"
#include "game/cinematics/face/MouthSyncAnalysis.h"

#include <algorithm>
#include <cmath>
#include <map>

namespace game {

namespace {

constexpr int TargetRate = MouthSyncTables::AnalysisSampleRate;
constexpr uint32_t EvictionAge = 120;  // frames that a clip was not asked for

using Buffer = std::shared_ptr<std::vector<float>>;

/// One sample of the target at a time, by a windowed sinc. The kernel is divided by its own sum, so that nothing fades
/// at the ends of a clip.
struct MouthSyncResampleJob {
    Buffer Source;
    int SourceRate;
    int HalfTaps;
    float Cutoff;  // cycles for each sample of the source
    Buffer Target;

    void operator()(int i) const {
        const double position = double(i) * SourceRate / TargetRate;
        const int middle = int(position), last = int(Source->size()) - 1;
        float sum = 0, weight = 0;
        // The taps are cut off where the source ends, so `middle + tap` stays within 0..last. For
        // i = 0 the middle is 0 and the sum starts at tap 0.
        for (int tap = std::max(-HalfTaps, -middle); tap <= std::min(HalfTaps, last - middle); ++tap) {
            const float x = Pi * 2 * Cutoff * float(middle + tap - position);
            // At the centre x is 0 and sin(x) / x would be 0 / 0; its limit there is 1.
            const float sinc = std::abs(x) < 1e-6f ? 1 : std::sin(x) / x;
            const float u = Pi * float(tap + HalfTaps) / float(HalfTaps);
            // A Blackman window: u runs from 0 to 2 Pi across the taps, which gives 0 at both ends
            // and 0.42 + 0.5 + 0.08 = 1 in the middle.
            const float kernel = sinc * (0.42f - 0.5f * std::cos(u) + 0.08f * std::cos(2 * u));
            sum += kernel * (*Source)[size_t(middle + tap)];
            weight += kernel;
        }
        (*Target)[size_t(i)] = weight > 1e-6f ? sum / weight : 0;
    }
};

struct ClipCacheEntry {
    Buffer Samples;
    // Stays default-constructed for a clip that has the target rate already, since no job is
    // started for it.
    JobHandle Baking;
    uint32_t LastUsedFrame = 0;

    size_t Bytes() const { return Samples->size() * sizeof(float); }
};
using Entries = std::map<std::weak_ptr<SoundClip>, ClipCacheEntry, std::owner_less<>>;

// Keys are weak and compared by owner, so an entry doesn't keep its clip alive, and an expired key
// still keeps its place in the order.
Entries& Cached() {
    static Entries entries;
    return entries;
}

/// None when the clip cannot be read.
Buffer MixDown(const SoundClip& clip) {
    const size_t channels = size_t(std::max(clip.Channels(), 1)), frames = clip.SampleCount();
    const auto mixed = std::make_shared<std::vector<float>>(frames * channels);
    if (!clip.Read(*mixed, 0)) {
        Log::Warning("no lips can move to ", clip.Name, ": it cannot be read");
        return nullptr;
    }
    if (channels == 1) return mixed;
    // Mixing in place works because a frame is written at or before the samples it was read from:
    // in stereo, frame 3 reads 6 and 7 and writes 3.
    for (size_t frame = 0; frame < frames; ++frame) {
        float sum = 0;
        for (size_t channel = 0; channel < channels; ++channel) sum += (*mixed)[frame * channels + channel];
        (*mixed)[frame] = sum / float(channels);
    }
    mixed->resize(frames);
    return mixed;
}

ClipCacheEntry CreateClipEntry(const Buffer& mixed, int rate) {
    if (rate == TargetRate) return {.Samples = mixed};
    rate = std::max(rate, 1);
    const int length = std::max(CeilToInt(double(mixed->size()) * TargetRate / rate), 1);
    // The cutoff lies at 0.45 of the lower of both rates, just under half, so that tones the
    // target can't hold are removed and don't fold back. From 48000 Hz it is 16000 * 0.45 / 48000
    // = 0.15.
    const float cutoff = float(std::min(rate, TargetRate)) * 0.45f / float(rate);
    // A lower cutoff needs a wider kernel: 0.15 gives 8 / 0.3, rounded up to 27 taps on each side.
    const int halfTaps = std::clamp(CeilToInt(8 / (2 * cutoff)), 8, 96);
    const auto samples = std::make_shared<std::vector<float>>(size_t(length));
    return {.Samples = samples,
            .Baking = ParallelFor(length, 512, MouthSyncResampleJob{mixed, rate, halfTaps, cutoff, samples})};
}

// Drops the entries unused for longest until the total fits, but spares those asked for within the
// last 120 frames, even if the total then stays above the budget.
void EnforceBudget() {
    size_t bytes = MouthSyncClipCache::CachedBytes();
    if (bytes <= MouthSyncClipCache::MemoryBudgetBytes) return;
    std::vector<Entries::iterator> old;
    for (auto entry = Cached().begin(); entry != Cached().end(); ++entry)
        if (Time::Frame() - entry->second.LastUsedFrame > EvictionAge) old.push_back(entry);
    std::ranges::sort(old, {}, [](const Entries::iterator& entry) { return entry->second.LastUsedFrame; });
    // Erasing from a map leaves its other iterators valid, so the list gathered before can be
    // walked on.
    for (size_t i = 0; i < old.size() && bytes > MouthSyncClipCache::MemoryBudgetBytes; ++i) {
        bytes -= old[i]->second.Bytes();
        Cached().erase(old[i]);  // jobs hold what they still read
    }
}

}  // namespace

MouthSyncClipCache::Samples MouthSyncClipCache::TryGetSamples(const std::shared_ptr<SoundClip>& clip) {
    if (!clip) return nullptr;
    if (const auto known = Cached().find(clip); known != Cached().end()) {
        ClipCacheEntry& entry = known->second;
        entry.LastUsedFrame = Time::Frame();
        return entry.Baking.IsDone() ? entry.Samples : nullptr;
    }
    // No entry is made here, so a clip that is still loading is tried again at the next request.
    if (!clip->IsLoaded() || clip->SampleCount() == 0) return nullptr;
    const Buffer mixed = MixDown(*clip);
    if (!mixed) return nullptr;
    ClipCacheEntry entry = CreateClipEntry(mixed, clip->Frequency());
    // Has to precede `EnforceBudget`: with the default 0 the new entry could look old and be
    // thrown out at once.
    entry.LastUsedFrame = Time::Frame();
    Cached().emplace(clip, std::move(entry));
    EnforceBudget();
    return nullptr;
}

void MouthSyncClipCache::Release(const std::shared_ptr<SoundClip>& clip) {
    if (const auto known = Cached().find(clip); clip && known != Cached().end()) Cached().erase(known);
}
void MouthSyncClipCache::Clear() { Cached().clear(); }

size_t MouthSyncClipCache::CachedBytes() {
    size_t bytes = 0;
    for (const auto& [clip, entry] : Cached()) bytes += entry.Bytes();
    return bytes;
}
int MouthSyncClipCache::CachedClipCount() { return int(Cached().size()); }

}  // namespace game
