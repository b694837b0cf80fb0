#pragma once
#include "content/staging/Screenplay.h"

namespace content::reception {

using engine::Ref, engine::SceneObject, engine::Vec3;
using staging::Screenplay;

/// The first hall of the laboratory as a film set: a desk, white light like in any office, and an alarm. It has the
/// measures of the one in which the player fights, where nothing is lit for faces.
class Reception {
public:
    explicit Reception(Screenplay& s);

    void Flash();     ///< Of the violet that he breaks out of.
    void SwitchOn();  ///< As old tubes do.
    void Alarm();

private:
    void Build();
    void Scatter();

    Screenplay& _script;
    std::shared_ptr<staging::Moves<float>> _white, _red;
    staging::Fixture *_violet = nullptr, *_above = nullptr, *_front = nullptr, *_back = nullptr, *_alarm = nullptr,
                     *_door = nullptr;
};

/// From the middle of the floor before the desk; the way to the door is along z. The desk's front looks along x.
Vec3 At(float x, float y, float z);
constexpr Vec3 Lands{-3.3f, 0, 0.1f};                                     ///< There he kneels.
constexpr float DeskHigh = 1.05f, DeskFront = -5.98f, DeskBack = -6.82f;  ///< Of the top; along x.

}  // namespace content::reception
