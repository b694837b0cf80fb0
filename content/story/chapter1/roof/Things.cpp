#include "content/modelling/Inks.h"
#include "content/modelling/Model.h"
#include "content/story/cast/Cast.h"
#include "content/story/chapter1/roof/Blow.h"
#include "engine/scene/Scene.h"

namespace content::blow {

using namespace modelling;
using engine::HumanBone, engine::Up, staging::Eased, staging::Chance, staging::Mix;

namespace {

constexpr float Stands = 0.45f;  // seconds that shoulders of slabs stand there before they burn

class Opening : public engine::Component {
    void OnEnabled() override { Show(false); }
    void OnDisabled() override { Show(true); }
    static void Show(bool isShut) {
        const Ref<SceneObject> eye = engine::Scene::Find("places/laboratory");
        if (!eye) return;
        for (SceneObject* form : eye->Children())
            for (SceneObject* part : form->Children())
                if (part->Name.starts_with("blade") || part->Name == "glint") part->SetActive(isShut);
    }
};

}  // namespace

void OpenPupil(Screenplay& s) { engine::NewObject("open pupil", s.Stage())->Add<Opening>(); }

Ref<SceneObject> PenPot(Screenplay& s) {
    constexpr Ink Steel{0xC3C8CC, modelling::Finish::Coat}, Inside{0x23262B};
    Model pot;
    pot +=
        Lathe({{0.001f, 0}, {0.038f, 0}, {0.040f, 0.004f}, {0.040f, 0.098f}, {0.042f, 0.1f}, {0.037f, 0.1f}}, 24, Steel)
            .Smooth(40);
    pot += Lathe({{0.037f, 0.1f}, {0.036f, 0.01f}, {0.001f, 0.01f}}, 24, Inside);
    return cast::Put("pen pot", pot, s.Stage());
}

Ref<SceneObject> Puddle(Screenplay& s) {
    Model puddle;
    puddle += Blob(
        {0.34f, 0.014f, 0.26f}, 28, Ink(0xFFF0C4, modelling::Finish::Coat),
        {{{0.15f, 0, 0.06f}, 0.06f, 0.03f}, {{-0.12f, 0, -0.08f}, 0.06f, 0.025f}, {{-0.05f, 0, 0.12f}, 0.05f, 0.02f}});
    return cast::Put("puddle", puddle, s.Stage());
}

// ---- slabs and embers ----

Ashes::Ashes(Screenplay& s, Giant& becomes, Vec3 out, Vec3 hangs)
    : _in(s), _when(std::make_shared<std::array<float, 4>>(std::array{1e9f, 1.f, 1e9f, 1.f})) {
    constexpr int Slabs = 60;
    constexpr HumanBone Into[] = {HumanBone::Chest,         HumanBone::Chest,         HumanBone::Head,
                                  HumanBone::LeftUpperArm,  HumanBone::RightUpperArm, HumanBone::LeftLowerArm,
                                  HumanBone::RightLowerArm, HumanBone::RightHand,     HumanBone::Hips,
                                  HumanBone::LeftUpperLeg,  HumanBone::RightUpperLeg, HumanBone::Chest,
                                  HumanBone::LeftHand,      HumanBone::RightLowerLeg, HumanBone::LeftLowerLeg};
    constexpr Ink Ash{0x2A2B30}, Ember{0xFF7A26, modelling::Finish::Glow};
    for (int i = 0; i < Slabs; ++i) {
        const bool isEmber = i % 3 == 2;
        const float size = isEmber ? 0.22f + 0.3f * Chance(i) : 0.7f + 1.1f * Chance(i);
        Model slab;
        slab += Rock(Vec3(1, 0.42f + 0.3f * Chance(i, 1), 0.8f) * size, i + 3, isEmber ? Ember : Ash);
        if (!isEmber) slab += Rock(Vec3(0.9f, 0.2f, 0.7f) * size, i + 60, Ember).At(0, -0.14f * size, 0);
        const Ref<SceneObject> object = cast::Put("slab", slab, s.Stage());
        const HumanBone bone = Into[size_t(i) % std::size(Into)];
        const Vec3 from = out + Vec3(9 * (Chance(i, 2) - 0.5f), -6 - 5 * Chance(i, 3), 9 * (Chance(i, 4) - 0.5f)),
                   up =
                       hangs + Vec3(13 * (Chance(i, 5) - 0.5f), 10 * (Chance(i, 6) - 0.4f), 13 * (Chance(i, 7) - 0.5f)),
                   spot = Vec3(Chance(i, 8) - 0.5f, Chance(i, 9) - 0.5f, Chance(i, 10) - 0.5f) * 1.4f,
                   turns = Vec3(Chance(i, 11), Chance(i, 12), Chance(i, 13)) * 360.f;
        s.Always([=, when = _when, into = becomes.Bone(bone)](float t) {
            const auto& [rises, rising, gathers, gathering] = *when;
            const float late = 0.35f * Chance(i, 14), since = (t - rises) / rising - late;
            const float high = engine::Clamp01(since), flown = 1 - (1 - high) * (1 - high) * (1 - high);
            const float home = engine::Clamp01((t - gathers) / gathering * 1.3f - 0.3f * Chance(i, 15));
            object->SetActive(since > 0 && t < gathers + gathering + Stands);
            const float trembles = 0.03f * std::sin(t * (23 + 9 * Chance(i, 16)));
            const Vec3 hanging = Mix(from, up, flown) + Up * trembles;
            object->SetLocalScale(1 + 0.7f * home);
            object->SetPose({Mix(hanging, into->Position() + spot, home * home * home),
                             engine::FromEuler(turns * (1 + 0.9f * flown + home))});
        });
    }
    s.Always([when = _when, figure = becomes.Figure()](float t) {
        figure->SetActive(t >= (*when)[2] + (*when)[3] + Stands);
    });
}
void Ashes::Rise(float takes) { (*_when)[0] = _in.Now, (*_when)[1] = takes; }
void Ashes::Gather(float takes) { (*_when)[2] = _in.Now, (*_when)[3] = takes; }

}  // namespace content::blow
