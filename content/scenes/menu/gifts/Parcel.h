#pragma once
#include "content/modelling/Ink.h"
#include "engine/render/Light.h"

namespace content {

/// How somebody has wrapped something up.
struct Wrapping {
    enum class Form { Box, Crate, HatBox };

    Form Of = Form::Box;
    engine::Vec3 Size{0.3f};
    modelling::Ink Paper, Ribbon;
};

/// A gift on a wall. It shivers while it waits, hops when one looks at it, and bursts open.
class Parcel : public engine::Component {
public:
    static engine::Ref<Parcel> Put(const Wrapping& wrapping, engine::SceneObject& on, engine::Vec3 at, float turn);

    bool Waits = false;     ///< It can be opened, and can hardly bear it.
    bool LookedAt = false;  ///< It rises a little.
    bool Glows = false;     ///< Something special is in it.

    void Land() { _giveSpeed = -5; }        ///< It has been thrown here.
    engine::Routine Open(float pitch = 1);  ///< Ends when the lid is in the air, and things come out.
    void ShowOpened(bool isOpened);         ///< At once.
    engine::Vec3 Mouth() const;             ///< Where they come out.

private:
    void OnFrame() override;
    void ShowLid(float flown);

    engine::Ref<engine::SceneObject> _lid;
    engine::Ref<engine::Light> _glow;  // of what is in it
    engine::Vec3 _size{0};
    engine::Pose _rest, _lidRest, _lidLies;
    double _opened = 1e9;             // seconds since then
    float _lift = 0, _speed = 0;      // metres, a second
    float _give = 0, _giveSpeed = 0;  // of its height
    float _phase = 0;
    bool _isOpen = false;
};

}  // namespace content
