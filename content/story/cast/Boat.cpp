#include "content/story/cast/Boat.h"

#include "content/modelling/Model.h"
#include "content/story/cast/Cast.h"
#include "content/traffic/VehicleTemplate.h"

namespace content::cast {

namespace {

constexpr float Size = 1.25f;  // of those in traffic

const VehicleTemplate& Design() {
    static const VehicleTemplate design(*FindVehicle("speedboat"), 3000);
    return design;
}

}  // namespace

Ref<SceneObject> Speedboat(const Ref<SceneObject>& parent) {
    const Ref<SceneObject> boat = engine::Instantiate(Design().Object, parent);
    boat->SetLocalScale(Size);
    return boat;
}

Vec3 AtWheel() {
    constexpr float AboveFloor = 0.3f;
    return Design().Part("seat")->LocalPosition() * Size - engine::Up * AboveFloor;
}

Lap::Lap(const Person& mira) {
    using namespace modelling;
    constexpr Ink Oilskin{0xF5B912, modelling::Finish::Coat}, Inside{0x6B5320};
    constexpr Vec3 Wide{0.36f, 0.50f, 0.31f};
    const Ref<SceneObject> chest = mira.Animator->Bone(engine::HumanBone::Chest);
    const Vec3 above = engine::Inverse(mira.Object->Rotation()) * (chest->Position() - mira.Object->Position());
    for (const int side : {0, 1}) {
        const float out = side ? -1.f : 1.f;
        const Vec3 hinge(out * 0.18f, 0, -0.03f);
        Solid half = Blob(Wide, 32, Oilskin).Smooth(60);
        half.Drop([=](Vec3, Vec3 at) { return at.x * out < 0 || at.z < -0.06f; });
        Model lap;
        lap += half.Lined(Inside).At(-hinge);
        _halves[size_t(side)] = Put("lap", lap, chest);
        _halves[size_t(side)]->SetLocalPose({Middle + hinge - above});
    }
}

void Lap::Open(float share) const {
    constexpr float Wide = 105;  // degrees
    for (const int side : {0, 1})
        _halves[size_t(side)]->SetLocalRotation(engine::FromEuler(0, (side ? -Wide : Wide) * share, 0));
}

}  // namespace content::cast
