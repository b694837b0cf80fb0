/*
 * Keeps the film that is wanted apart from the one that plays, so a choice can be made before the
 * layout and the film started after it.
 */
#include "game/pause/PreviewFilm.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
#include "game/settings/GameOptionsManager.h"

namespace game {

bool PreviewFilm::Want(const Ref<RawImage>& picture, std::shared_ptr<VideoClip> clip) {
    const bool isOther = Wanted != clip;
    Wanted = std::move(clip);
    if (!picture || picture->Object()->IsSwitchedOn() == bool(Wanted)) return isOther;
    picture->Object()->SetActive(bool(Wanted));
    return true;
}

void PreviewFilm::Play(const Ref<RawImage>& picture) {
    if (!picture) return;
    if (!Wanted || !picture->IsActiveAndEnabled()) return Stop();
    const Vec2 size = picture->Object()->Get<RectTransform>()->Size();
    // The same film at the same size runs on; another size or a missing texture starts it again.
    if (_playing == Wanted && picture->Texture && Approximately(size, _size)) return;
    _playing = Wanted;
    _size = size;
    GameOptionsManager::PlayVideo(Wanted, picture, true);
}

void PreviewFilm::Stop() {
    // When this object has started nothing, a film playing elsewhere is left alone.
    if (!std::exchange(_playing, nullptr)) return;
    _size = Vec2(0);
    GameOptionsManager::StopVideo();
}

}  // namespace game
