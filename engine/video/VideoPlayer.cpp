#include "engine/video/VideoPlayer.h"

#include "engine/core/Time.h"
#include "engine/video/VideoReader.h"

namespace engine {

void VideoPlayer::Play(const std::shared_ptr<const VideoClip>& clip, const std::shared_ptr<Texture>& into, bool loops) {
    Stop();
    if (!clip || !into) return;
    _film->Reader = std::make_shared<detail::VideoReader>(clip->Files(), Int2(into->Size()), loops);
    _film->Target = into;
    ReadNext();
}

void VideoPlayer::Stop() { _film = Film(); }  // a job under way ends by itself, with the reader

void VideoPlayer::ReadNext() {
    _film->Next = RunInBackground([reader = _film->Reader] { reader->Read(); });
}

/// Shows the picture whose time has come. The next one is decoded ahead, so there is hardly ever anything to wait for.
void VideoPlayer::OnFrame() {
    Film& film = *_film;
    if (!film.Reader) return;
    if (film.HasPicture)
        film.Time += Time::UnscaledDelta();
    else if (!film.Next.IsDone())
        return;
    if (film.HasPicture && film.Time < film.NextAt) return;
    for (;;) {
        film.Next.Complete();
        const detail::VideoReader& reader = *film.Reader;
        if (reader.Pixels.empty()) {  // it is over; the last picture stays
            film.Reader = nullptr;
            return;
        }
        film.NextAt = reader.Until;
        const bool isDue = film.Time < film.NextAt;  // others are skipped
        if (isDue) film.Target->Write(std::span<const std::byte>(reader.Pixels));
        film.HasPicture |= isDue;
        ReadNext();
        if (isDue) return;
    }
}

}  // namespace engine
