// Violet holds whoever touches it. One sees that: it lies over him like a shell, each tap cracks it, and it bursts.
#include "content/foes/Tells.h"
#include "content/hero/HeroLooks.h"
#include "content/hero/clips/Feats.h"
#include "engine/core/Time.h"
#include "engine/render/Material.h"
#include "engine/render/SkinnedMeshRenderer.h"
#include "game/cinematics/face/ShapeKeyAnimatorMediator.h"
#include "game/hero/VyrnController.h"
#include "game/hero/VyrnState.h"
#include "game/hero/prompts/QTE_TapTap.h"
#include "game/hud/GameplayHUD.h"

namespace content {

using namespace engine;

namespace {

// An empty _stones means that no shell exists. OnLateFrame builds one when the nullite state
// begins, lets Show feed the material each frame, stamps _freed when the state ends, and calls
// Open once the pieces have flown.
class HeldByStone : public Component {
    static constexpr float Thick = 0.011f, Grows = 5, Flies = 9;  // metres; a second
    // At 5 metres a second it takes 2.4 / 5 = 0.48 s to cover him.
    static constexpr float Whole = 2.4f;                          // metres from his feet to his chin, and some more

    void OnLateFrame() override {
        const game::VyrnState& state = *game::VyrnState::Instance();
        // Holds the flag of the frame before, so a shell built on the first frame after a film
        // starts whole instead of growing again.
        const bool comesFromFilm = std::exchange(_isInFilm, state.cutsceneMode);
        // With _freed set the old shell is still breaking off; a new hold must replace it, not
        // wait for it.
        if (state.isNulliteState && (_stones.empty() || _freed)) Close(comesFromFilm);
        if (_stones.empty()) return;
        if (!state.isNulliteState && !_freed) _freed = Time::Now();
        // Stays below zero until BreaksFreeAt seconds after the release, and Show then gets 0, so
        // the cracked shell holds together until the burst.
        const float flown = _freed ? float(Time::Now() - *_freed) - feats::BreaksFreeAt : 0;
        if (flown > 0 && !std::exchange(_hasBurst, true))
            foes::ShowEffect("nullite burst", Hips()->Position(), 0.6f, 3);
        if (flown > 0.9f || state.cutsceneMode) return Open();
        Show(std::max(flown, 0.f));
    }

    static Ref<SceneObject> Hips() { return game::VyrnState::Instance()->vyrn->AnimatedBody->Bone(HumanBone::Hips); }

    /// In a film it has grown already.
    void Close(bool isWhole) {
        // Clears any shell still flying, and with it _freed and _hasBurst, which would otherwise
        // end the new hold at once.
        Open();
        _grown = isWhole ? Whole : 0;
        for (const Ref<SkinnedMeshRenderer>& part :
             game::VyrnState::Instance()->vyrn->AnimatedBody->Object()->InChildren<SkinnedMeshRenderer>()) {
            if (part->Object()->Get<game::ShapeKeyAnimatorMediator>()) continue;  // his face stays free
            const auto stone = NewObject("stone", Object())->Add<SkinnedMeshRenderer>();
            // Sharing mesh and bones keeps the shell in his pose without any copying of movement.
            stone->Mesh = part->Mesh, stone->Bones = part->Bones;
            stone->Materials = {_material};
            _stones.push_back(stone);
        }
    }
    void Open() {
        for (const Ref<SkinnedMeshRenderer>& stone : _stones) Destroy(stone->Object());
        _stones.clear();
        _freed.reset();
        _hasBurst = false, _cracked = 0;
    }

    void Show(float flown) {
        constexpr Vec3 Foot{0.1f, -0.9f, 0.1f};  // from his hips: there it begins
        const Ref<game::QTE_TapTap> taps = game::GameplayHUD::Instance()->CurrentNulliteQTE;
        // Without a prompt there are no cracks; half of the taps give 0.75; once freed, the cracks
        // run to the full 2.4.
        const float cracks = _freed ? Whole : taps ? taps->Share() * 1.5f : 0;
        _grown = std::min(_grown + Grows * Time::Delta(), Whole);
        // Closes about 23% of the gap in a frame of 1/60 s. The clamp stops a long frame from
        // overshooting, and unscaled time keeps the answer to a tap equally quick in slow motion.
        _cracked = Lerp(_cracked, cracks, Clamp01(14 * Time::UnscaledDelta()));
        const Quat turned = Hips()->Rotation();
        _material->Set("Middle", Vec4(Hips()->Position(), Thick));
        _material->Set("Turned", Vec4(turned.x, turned.y, turned.z, turned.w));
        _material->Set("Touch", Vec4(Foot, _grown));
        _material->Set("Cracked", _cracked);
        _material->Set("Flown", Flies * flown);
    }

    std::shared_ptr<Material> _material = Material::Create("Crust");
    std::vector<Ref<SkinnedMeshRenderer>> _stones;
    std::optional<double> _freed;
    float _grown = 0, _cracked = 0;
    bool _isInFilm = false, _hasBurst = false;
};

}  // namespace

void AddHoldingStone(const Ref<SceneObject>& hero) { hero->Add<HeldByStone>(); }

}  // namespace content
