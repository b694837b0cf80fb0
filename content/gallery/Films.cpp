// A film of the game in its interface, and confetti over it.
#include "content/previews/Previews.h"

#include "content/gallery/Backdrop.h"
#include "content/gallery/Gallery.h"
#include "content/interface/Confetti.h"
#include "engine/core/Routine.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Image.h"
#include "engine/video/VideoPlayer.h"

namespace content {

using namespace engine;

namespace {

// Plays the confetti again and again for as long as the scene runs. Build hands over the particle
// system right after adding the component, and Celebrate uses it without a check.
class Celebration : public Component {
public:
    Ref<ParticleSystem> Confetti;

private:
    void OnStarted() override { StartRoutine(Celebrate()); }

    Routine Celebrate() {
        for (;;) {
            // Plays before it waits, so the first burst comes at the start.
            Confetti->Play();
            co_await RealSeconds(3);
        }
    }
};

Routine Build() {
    co_await PutCityBehind();
    PutCamera("camera", {-520, 118, -420}, 52, 9);
    const Panel screen = Panel::Screen("Screen", 0);
    // 1000 by 580 behind a picture of 960 by 540 leaves a rim of 20 on each side.
    screen.Plate("Plate", {C, 0, 0, 1000, 580}, PlateLook{.Color = Glass, .Lean = 0});
    const Ref<RawImage> picture = screen.Group("Film", {C, 0, 0, 960, 540}).Add<RawImage>();
    // Half the picture's size each way, so the film fills it without changing its proportions.
    const auto film = Texture::Create(Texture::Settings{.Width = 480, .Height = 270});
    picture->Texture = film;
    // The player gets the same texture that the picture shows, and that is their only link.
    picture->Object()->Add<VideoPlayer>()->Play(Preview("burst"), film);
    const Ref<ParticleSystem> confetti = PutConfetti(screen, "Confetti", {C, 0, 260, 0, 0});
    confetti->Object()->Add<Celebration>()->Confetti = confetti;
    co_return;
}

const GalleryScene Added{"Films", Build};

}  // namespace
}  // namespace content
