/*
 * Lays a shell of stone over a role by drawing his body and face meshes again with one shared
 * material. The script methods note moments in a shared `Course` at the screenplay's `Now`; the
 * functions given to `Brings` read it back for the time shown and set the material from it.
 */
#include "content/staging/Crust.h"

#include "engine/render/MeshRenderer.h"

namespace content::staging {

using engine::Ref, engine::SceneObject, engine::SkinnedMeshRenderer, engine::Vec4;

struct Crust::Course {
    static constexpr float Never = 1e9f;

    Moves<float> Grown{0.f}, Cracked{0.f};
    std::vector<float> Beats;
    float Begins = Never, Bursts = Never, Goes = Never;
    bool SparesFace = false;

    // From the first growth until it goes, or until 0.9 s after the burst, whichever is sooner.
    bool IsThere(float t) const { return t >= Begins && t < std::min(Goes, Bursts + 0.9f); }
    /// Twice, as hearts do.
    float Beat(float t) const {
        // The strongest flash counts, not the sum: after 0.24 s the first has faded to 0.19 and
        // the second jumps to 1.
        float light = 0;
        for (const float at : Beats)
            for (const float late : {0.f, 0.24f})
                if (t >= at + late) light = std::max(light, std::exp(-(t - at - late) * 7));
        return light;
    }
};

Crust::Crust(Screenplay& in, const Role& whose, Vec3 touch)
    : _in(in), _course(std::make_shared<Course>()), _whose(whose) {
    constexpr float Thick = 0.011f, Flies = 9;  // metres, a second
    const auto show = [=, course = _course, material = _material, acts = whose.Acts.get()](float t) {
        // `acts` is a bare pointer, so the actor must outlive these functions.
        const Ref<SceneObject> hips = acts->Bone(HumanBone::Hips);
        const Quat turned = hips->Rotation();
        material->Set("Middle", Vec4(hips->Position(), Thick));
        material->Set("Turned", Vec4(turned.x, turned.y, turned.z, turned.w));
        material->Set("Touch", Vec4(touch, course->Grown(t)));
        material->Set("Cracked", course->Cracked(t));
        // Stays 0 until the burst; half a second later it is 4.5.
        material->Set("Flown", Flies * std::max(t - course->Bursts, 0.f));
        material->Set("Beat", course->Beat(t));
    };
    for (const Ref<SkinnedMeshRenderer>& of : {whose.Acts->Is().Body, whose.Acts->Is().Face}) {
        const auto stone = engine::NewObject("stone", in.Stage())->Add<SkinnedMeshRenderer>();
        stone->Mesh = of->Mesh, stone->Materials = {_material};
        const bool isFace = of == whose.Acts->Is().Face;
        // As a thing: it needs to know where he is in this very picture.
        in.Brings(stone->Object(), [=, course = _course, acts = whose.Acts.get()](float t) {
            stone->Object()->SetActive(course->IsThere(t) && !(isFace && course->SparesFace));
            stone->Bones.resize(size_t(engine::BoneCount));  // in a sequence he moves into another body
            for (size_t i = 0; i < stone->Bones.size(); ++i) stone->Bones[i] = acts->Bone(HumanBone(i));
            show(t);
            // The mesh follows the bones, so the object itself needs no place.
            return Pose{};
        });
    }
}

void Crust::Wears(Ref<SceneObject> cape) {
    // The same material, so the cape takes its values from what the body's functions set.
    cape->Get<engine::MeshRenderer>()->Materials = {_material};
    _in.Brings(cape, [=, course = _course, acts = _whose.Acts.get()](float t) {
        cape->SetActive(course->IsThere(t));
        const Ref<SceneObject> chest = acts->Bone(HumanBone::UpperChest);
        return Pose{chest->ToWorld({0, 0.20f, -0.10f}), chest->Rotation()};
    });
}

// Not tied to a moment: it holds for the whole course.
void Crust::SparesFace() const { _course->SparesFace = true; }
void Crust::Grows(float takes, float metres) {
    // Later growths keep the first beginning.
    _course->Begins = std::min(_course->Begins, _in.Now);
    _course->Grown.Add(_in.Now, takes, metres);
}
// Takes its metres first, unlike `Grows`.
void Crust::Cracks(float metres, float takes) { _course->Cracked.Add(_in.Now, takes, metres); }
void Crust::Beats() { _course->Beats.push_back(_in.Now); }
void Crust::Bursts() { _course->Bursts = _in.Now; }
void Crust::Goes() { _course->Goes = _in.Now; }

}  // namespace content::staging
