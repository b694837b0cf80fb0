#pragma once
#include "engine/core/Fresh.h"
#include "engine/scene/SceneObject.h"
#include "game/pause/PreviewFilm.h"

namespace engine {
class Button;
class CanvasGroup;
class Image;
class RawImage;
}  // namespace engine

namespace game {

class InstructionData;
class LocalizedGlyvex;

/// A card on the screen, until the player has read it.
class InstructionPanel : public Component {
public:
    static constexpr float SPAWN_SCALE = 1.1f;  ///< It shrinks into its place.

    // Set in content; whatever is missing is left out.
    Ref<CanvasGroup> Panel;
    Ref<LocalizedGlyvex> Title, Description;
    Ref<Image> Icon;
    Ref<RawImage> PreviewVideoImage;
    Ref<Button> OkayButton;

    void Init(const InstructionData& card);
    void PlayVideo() { _film.Play(PreviewVideoImage); }
    void StopVideo() { _film.Stop(); }
    void Dismiss() { _dismissed = true; }
    bool Dismissed() const { return _dismissed; }

    Routine AnimateIn(float duration);  ///< Real seconds, like the next.
    Routine AnimateOut(float duration);
    Routine WaitForOkay();

private:
    void ApplyFade(float shown);
    Routine Tween(float from, float to, float duration);

    PreviewFilm _film;
    Fresh<bool> _dismissed{false};
};

}  // namespace game
