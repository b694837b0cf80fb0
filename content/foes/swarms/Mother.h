#pragma once
#include "content/foes/Tells.h"
#include "engine/core/Event.h"
#include "engine/core/Routine.h"
#include "game/Game.h"

namespace engine {
class Line;
}
namespace game {
class VyrnCombatTarget;
}

namespace content {

/// A larva as large as a house, with eggs and children on her back. She waits beside the hero and looks at him. Then
/// light gathers in her mouth and falls on him, and along it she shoots through the place where he was. Behind it, she
/// has to turn round.
class Mother : public engine::Component {
public:
    float Size = 6;            ///< Times that of her children.
    engine::Vec3 Post{0};      ///< Where she waits, as seen from the hero.
    engine::Vec2 Waits{4, 6};  ///< Seconds until her mouth opens.
    engine::Event<> OnBurst;   ///< She goes in the same frame.

    bool IsAbout(engine::Vec3 place) const;  ///< She is going to shoot through it.

    engine::Ref<foes::Glow> Mouth;
    engine::Ref<engine::Line> Way;          ///< Light from her mouth: there she will go.
    engine::Ref<engine::SceneObject> Body;  ///< What one sees of her.
    engine::Ref<game::VyrnCombatTarget> Target;

private:
    void OnStarted() override;
    void OnFrame() override;
    void TakeHit(float damage);
    void Burst();

    engine::Routine Live();
    engine::Routine Shoot();
    void Swim(engine::Vec3 to);
    void TurnTo(engine::Vec3 way, float degreesPerSecond);
    bool Bites() const;
    bool IsSeen() const;
    bool MayShoot(float waited) const;
    void Shine(float share);

    engine::Vec3 _velocity{0};
    float _flinches = 0;  // 1 when she was hit
    bool _aims = false;
    bool _isBurst = false;
};

/// She comes from `from`, and waits at `post`, as seen from the hero.
engine::Ref<Mother> PutMother(const engine::Ref<engine::SceneObject>& brood, engine::Vec3 from, engine::Vec3 post,
                              float size, float health);

}  // namespace content
