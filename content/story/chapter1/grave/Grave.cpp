#include "content/story/chapter1/grave/Grave.h"

#include "content/figures/clothes/Wardrobe.h"
#include "content/modelling/Inks.h"
#include "content/modelling/Model.h"
#include "content/places/Places.h"
#include "content/story/cast/Cast.h"

namespace content::grave {

using engine::Ref, engine::SceneObject, engine::Up;

Vec3 At(float right, float behind) {
    static const Vec3 Hill = FindPlace("graveyard")->At;
    const Vec3 place = Hill + Vec3(right, 0, behind - 3.3f);
    const float out = engine::Distance(place, Hill);
    return place + Up * (out < 9 ? 4.6f - 0.3f * out / 9 : 4.3f - 1.7f * (out - 9) / 8);
}
const Vec3 Stone = At(0, 0) + Up * 1.4f, Flowers = At(0, -2.9f) + Up * 0.5f;

Look Mara() {
    using namespace wear;
    Look look;
    look.Build = {1, 0.1f, 0.15f}, look.Height = 1.69f, look.Proportions = {.Legs = 1.02f, .Neck = 0.7f, .Head = 1.04f};
    look.Face = {.Age = 0.12f, .Jaw = -0.5f, .Eyes = 0.6f, .Lips = 0.3f, .Cheekbones = 0.6f};
    look.Hair = HairStyle::PonyTail();
    look.SkinColour = Color::Hex(0xc98d66), look.HairColour = Color::Hex(0x2b1b14);
    look.EyeColour = Color::Hex(0x6a4526), look.LipColour = Color::Hex(0xa8554a);
    look.Wears = Trousers(Color::Hex(0x2c3440)) + OpenCoat(Color::Hex(0x3d4f63), Color::Hex(0xd9cfbe)) +
                 Shoes(Color::Hex(0x2f2420));
    return look;
}

Ref<SceneObject> GiveWatch(const staging::Role& who) {
    using namespace modelling;
    const auto put = [](const char* name, const Solid& form, const Ref<SceneObject>& parent) {
        Model model;
        model += form;
        const Ref<SceneObject> object = cast::Put(name, model, parent);
        object->SetLocalPose({});
        return object;
    };
    Solid body = Drum(0.031f, 0.012f, 20, ink::Steel) + Drum(0.027f, 0.0002f, 20, ink::Chalk).At(0, 0.0121f, 0) +
                 Box({-0.004f, 0.002f, 0.031f}, {0.004f, 0.010f, 0.041f}, ink::Brass);
    for (int i = 0; i < 12; ++i)
        body += Box({-0.0009f, 0.0122f, 0.020f}, {0.0009f, 0.0126f, 0.0255f}, ink::Dark).Turn(0, float(i) * 30, 0);
    const Ref<SceneObject> watch = put("watch", body, who.Acts->Bone(HumanBone::RightHand));
    watch->SetLocalPose({{-0.030f, -0.088f, 0.004f}, engine::FromEuler(0, 0, 90)});
    return put("second hand", Box({-0.0011f, 0.0128f, -0.006f}, {0.0011f, 0.0134f, 0.023f}, ink::Enamel), watch);
}

}  // namespace content::grave
