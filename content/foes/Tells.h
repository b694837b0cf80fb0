#pragma once
// What tells the player what a foe is about to do, and what it was like: light that grows where a blow will come from,
// a mark on the ground where it will land, sounds, dust.
#include "content/foes/Puppet.h"
#include "engine/animation/Animator.h"
#include "engine/core/Fresh.h"

#include <vector>

namespace engine {
class Light;
}

namespace content::foes {

inline constexpr engine::Color Violet = engine::Color::Hex(0x8A48FF), EmberLight = engine::Color::Hex(0xFF7A24),
                               AcidLight = engine::Color::Hex(0xD2FF3C), ColdLight = engine::Color::Hex(0x67F3DC);

/// A lump of light on a foe: in a hand, a mouth, a joint.
class Glow : public engine::Component {
public:
    engine::Ref<engine::Light> Shines;
    float Most = 0.15f;                     ///< What it lights up at full size. Above 0.2 it paints him white.
    bool Whirls = true;                     ///< Like fire; crystals keep still.
    float Size = 0;                         ///< Metres.
    engine::Ref<engine::SceneObject> Fire;  ///< An effect that burns round it while it shines.

private:
    void OnLateFrame() override;
    void Burn(bool burns);

    engine::Fresh<bool> _burns{true};
};
engine::Ref<Glow> AddEmber(const engine::Ref<engine::SceneObject>& on, Vec3 at, engine::Color color, float range = 6,
                           float most = 0.15f);
/// Nullite that grows out of knuckles: its outline reads from afar.
engine::Ref<Glow> AddCrystals(const engine::Ref<engine::SceneObject>& on, Vec3 at, Vec3 way);

/// A place where something will come down: its shadow grows, and a ring closes on it. When they meet, it is there.
class GroundMark : public engine::Component {
public:
    float Radius = 1;   ///< Metres.
    float Seconds = 1;  ///< Until it comes.
    engine::Color Tint = Violet;
    bool IsInAir = false;  ///< No shadow falls there.

    float TimeLeft() const { return Seconds - *_age; }

private:
    void OnStarted() override { Show(); }
    void OnLateFrame() override;
    void Show();

    engine::Fresh<float> _age{0.f};
};
engine::Ref<GroundMark> MarkGround(Vec3 place, float radius, float seconds, engine::Color tint = Violet);
/// Turns it to the player, around a place in the air and some metres beyond it.
void HangInAir(const engine::Ref<GroundMark>& mark, Vec3 place, float beyond);

Vec3 OnGround(Vec3 place);  ///< A little above the street there.
void ShowEffect(const char* name, Vec3 place, float scale = 1, float seconds = 5);

void SlowDown();  ///< For the last blow: one wants to see it.

/// Carries out what the clips of a foe say, beside his Animator.
class Tells : public engine::Component {
public:
    engine::Color Tint = Violet;

    /// Lets a light grow over the frames of a state of the attack layer. Each light is as large as the row of the
    /// running state says; without one it is out.
    struct Row {
        engine::Name State;
        engine::Ref<Glow> Light;
        engine::Curve Size;
    };
    std::vector<Row> Lights;
    int AttackLayer = 1;  ///< Of his animator.

    // ---- for events of clips ----
    void Sound(const char* category, const char* id, float volume, float pitch);
    void Effect(const char* name, engine::HumanBone at, float scale);
    void GroundEffect(const char* name, engine::HumanBone below, float scale);
    void Crack(engine::HumanBone below);                 ///< The street breaks there.
    void Mark(Vec3 place, float radius, float seconds);  ///< In his own space.
    void Stop(float frames);                             ///< The picture of him stands still: the blow has weight.

private:
    void OnLateFrame() override;

    engine::Fresh<float> _stopped{0.f};  // seconds left
    engine::Fresh<float> _speed{1.f};
};

}  // namespace content::foes
