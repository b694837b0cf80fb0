#include "engine/audio/SoundClip.h"

#include "engine/audio/Device.h"
#include "engine/core/Event.h"
#include "engine/core/Maths.h"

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

    std::mutex Copying;
    std::shared_ptr<Device::Copy> Copy;
    std::atomic<bool> IsUnderWay = false;

    void Finish();
    void MakeCopy();
};

}
