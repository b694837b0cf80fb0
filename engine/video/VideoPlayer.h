#pragma once
#include "engine/core/Fresh.h"
#include "engine/jobs/Jobs.h"
#include "engine/render/Texture.h"
#include "engine/scene/SceneObject.h"
#include "engine/video/VideoClip.h"

namespace engine {

namespace detail {
class VideoReader;
}

/// Shows a clip in a texture, stretched to fill it. Time is that of the clock on the wall, so it goes on while the game
/// is paused; it begins with the first picture that is ready, before which the texture stays as it is.
class VideoPlayer : public Component {
public:
    /// In place of what it played before.
    void Play(const std::shared_ptr<const VideoClip>& clip, const std::shared_ptr<Texture>& into, bool loops = true);
    /// Lets go of clip and texture.
    void Stop();

    bool IsPlaying() const { return bool(_film->Reader); }
    bool HasPicture() const { return _film->HasPicture; }  ///< Since `Play`.

private:
    /// What is under way. The reader belongs to the job while that runs.
    struct Film {
        std::shared_ptr<detail::VideoReader> Reader;
        std::shared_ptr<Texture> Target;
        JobHandle Next;
        double Time = 0;    ///< Seconds since the first picture.
        double NextAt = 0;  ///< When the next one follows.
        bool HasPicture = false;
    };
    void OnDisabled() override { Stop(); }
    void OnFrame() override;
    void ReadNext();

    Fresh<Film> _film;
};

}  // namespace engine
