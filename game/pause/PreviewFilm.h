#pragma once
#include "engine/core/Maths.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

#include <memory>

namespace engine {
class RawImage;
class VideoClip;
}  // namespace engine

namespace game {

/// What a skill or a power looks like: a short film that runs again and again while its picture shows.
class PreviewFilm {
public:
    std::shared_ptr<VideoClip> Wanted;

    /// Shows the picture exactly while there is a film. True when that changes anything.
    bool Want(const Ref<RawImage>& picture, std::shared_ptr<VideoClip> clip);
    /// Once the picture has its size.
    void Play(const Ref<RawImage>& picture);
    void Stop();

private:
    std::shared_ptr<VideoClip> _playing;
    Vec2 _size{0};  // of the picture, for which it plays
};

}  // namespace game
