// What a wall will do when he meets it, shown on the wall before he is there.
#include "content/hero/HeroLooks.h"
#include "engine/core/Time.h"
#include "engine/render/MeshRenderer.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/hero/VyrnController.h"

namespace content {

using namespace engine;

namespace {

// Looks ahead in each late frame, lays a flat square on the foreseen wall and hands its state to
// the shader. When no wall is foreseen, place and state stay as they were, so the mark fades out
// where it stood.
class WallAhead : public Component {
    void OnLateFrame() override {
        static const PropertyId comes("Comes");
        constexpr float Sees = 1.2f, FadeSpeed = 7;            // seconds; a second
        constexpr float OffWall = 0.9f, Hole = 4, Barred = 2;  // metres: piers and ledges stand out; radius
        const Ref<game::VyrnController> hero = game::VyrnController::Instance();
        const auto wall = hero && !hero->state->cutsceneMode ? hero->Interaction.Foresee(Sees) : std::nullopt;
        // At 7 a second a full fade takes about 0.14 seconds.
        _opacity = MoveTowards(_opacity, wall ? 1 : 0, FadeSpeed * Time::Delta());
        const Ref<MeshRenderer> shown = Object()->Get<MeshRenderer>();
        shown->SetEnabled(_opacity > 0);
        if (wall) {
            Object()->SetPose({wall->Place + wall->Normal * OffWall, FromTo(Up, wall->Normal)});
            Object()->SetLocalScale(wall->Opens ? Hole : Barred);
            // The first value is nearness: 0.3 seconds before the wall it is 1 - 0.3 / 1.2 = 0.75.
            // The third tells whether the wall opens.
            _shown = {1 - Clamp01(wall->Seconds / Sees), 1, wall->Opens ? 1 : 0, 0};
            if (!_isTold) Tell(wall->Opens);
        }
        // Set after the test above, so the sound comes in the first frame of a sighting, and again
        // only after a frame without a wall.
        _isTold = wall.has_value();
        if (_opacity <= 0) return;
        PropertyBlock block;
        // Opacity goes into the second value alone; the others reach the shader unscaled.
        block.Set(comes, _shown * Vec4(1, _opacity, 1, 1));
        shown->SetBlock(block);
    }
    static void Tell(bool opens) {
        constexpr float Bright = 1.5f, Dull = 0.6f;  // pitch
        game::AudioPlayer::PlayAudio("hero", "charge-full", 0, opens ? 0.35f : 0.25f, opens ? Bright : Dull);
    }

    Vec4 _shown{0};  // see WallAhead.glsl
    float _opacity = 0;
    bool _isTold = false;  // about this wall
};

}  // namespace

void AddWallAhead(const Ref<SceneObject>& hero) {
    // Lies flat with its normal along Up, the direction that OnLateFrame turns to the wall's
    // normal.
    static const std::shared_ptr<Mesh> square = [] {
        constexpr float Side = 2.5f;  // times its radius: the ring comes from outside
        return Mesh::Create({.Positions = {{-Side, 0, -Side}, {-Side, 0, Side}, {Side, 0, Side}, {Side, 0, -Side}},
                             .Corners = {0, 1, 2, 0, 2, 3}},
                            "wall ahead");
    }();
    const auto shown = NewObject("wall ahead", hero)->Add<MeshRenderer>();
    shown->Mesh = square;
    shown->Materials = {Material::Create("WallAhead")};
    shown->CastShadows = Shadows::Off;
    shown->Object()->Add<WallAhead>();
}

}  // namespace content
