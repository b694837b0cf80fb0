#pragma once
// The hall below the pupil of the laboratory, in the moment in which a child is so afraid that nothing falls there.
#include "content/staging/Screenplay.h"

namespace content::hall {

using engine::Ref, engine::SceneObject, engine::Vec3;
using staging::Screenplay, staging::Fixture;

constexpr Vec3 Middle{2250, -20, 225};  ///< Of its floor, below the laboratory.
constexpr Vec3 At(float east, float up, float north) { return Middle + Vec3(east, up, north); }

constexpr float South = -7.5f;  ///< Its wall with the door.
constexpr Vec3 Door{-2.7f, 0, South}, Cable{4.7f, 4.5f, 4.2f}, Crystals{2.35f, 0.28f, 1.9f};

/// All that stands and hangs there. What hangs, falls when it is `Free`d.
class Hall {
public:
    explicit Hall(Screenplay& s);

    void TurnFist(Screenplay& s, float degrees, float takes);
    std::shared_ptr<staging::Moves<float>> Aside() const { return _aside; }  ///< Degrees by which it is turned away.
    void Free(Screenplay& s);

    /// Where a finger reaches the mech's fist.
    Ref<SceneObject> Frost() const { return _frost; }  ///< The crystals, and the sparks before them.
    Vec3 Fist() const { return _fist; }
    Fixture& Glow() const { return *_glow; }  ///< Of the crystals beside the child: it throws the shadow.

private:
    struct Part {
        Ref<SceneObject> Object;
        Vec3 From, Speed, Turns;  // a second
        float Size, Lasts;
    };
    void Build(Screenplay& s);
    void HangSparks(Screenplay& s);
    void HangRubble(Screenplay& s);
    void HangMech(Screenplay& s);

    std::vector<Part> _parts;
    Ref<SceneObject> _mech, _arm, _cold, _warm, _corridor, _morning, _frost;
    std::shared_ptr<staging::Moves<float>> _aside = std::make_shared<staging::Moves<float>>(0.f);
    Vec3 _fist{0};
    Fixture *_pupil, *_door, *_glow, *_sun, *_flash, *_above;
};

/// The mouth that a child sees in a shadow. It looks ahead.
Ref<SceneObject> Mouth(Screenplay& s), Tooth(Screenplay& s);

}  // namespace content::hall
