/*
 * Makes what several films share: a larva, three synthesized sounds and two ways to say where a
 * hand is. The larva is modelled on the first call, and later ones borrow its mesh and materials.
 * The sounds are recipes whose functions add up short signals. The grips are functions of time:
 * they read a pose at the moment asked for and carry a local point and two directions into the
 * world, so whatever they read must outlive them.
 */
#include "content/story/chapter6/Brood.h"

#include "content/foes/Foes.h"
#include "content/modelling/Model.h"
#include "content/sounds/synth/Elements.h"
#include "engine/render/MeshRenderer.h"

namespace content::brood {

using staging::Grip, staging::Side;

Ref<SceneObject> PutLarva(const Ref<SceneObject>& parent, float size) {
    static std::shared_ptr<engine::Mesh> mesh;  // films bring dozens
    static std::vector<std::shared_ptr<engine::Material>> materials;
    Ref<engine::MeshRenderer> shown;
    if (mesh) {
        shown = engine::NewObject("larva", parent)->Add<engine::MeshRenderer>();
        shown->Mesh = mesh, shown->Materials = materials;
    } else {
        modelling::Model larva;
        foes::Larva(larva);
        shown = cast::Put("larva", larva, parent)->Get<engine::MeshRenderer>();
        mesh = shown->Mesh, materials = shown->Materials;
    }
    // The size goes on the object and not into the mesh, so larvae of different sizes can share
    // one. The materials are shared too: whoever changes one changes it for all.
    shown->Object()->SetLocalScale(size);
    return shown->Object();
}

Recipe Bell() {
    return Once(
        "film/bell", Kind::Blows, 1,
        [] {
        synth::Signal bell = synth::Plate(294, 3.2, 0.004);
        // 147 is half of 294, an octave below the plate; 353 is 1.2 times 294, a minor third
        // above. That third makes it sound like a bell.
        bell.Add(synth::Sine(3.4, 147).Decay(3, 0.004), 0, 0.6).Add(synth::Sine(2.4, 353).Decay(1.6, 0.004), 0, 0.35);
        return bell.Add(synth::Tap(0.004), 0, 0.5).Tail(0.5).Room(1.6, 3, 0.4, 4000);
        },
        2);
}

Recipe Winds() {
    return Once("film/winds", Kind::Clicks, 1, [] {
        synth::Signal wheel(1.5);
        // Eight teeth take 7 * 0.042 = 0.29 s of each half second; the rest is the pause in which
        // fingers grip anew.
        for (int turn = 0; turn < 3; ++turn)
            for (int tooth = 0; tooth < 8; ++tooth)
                wheel.Add(synth::Tap(0.002).HighPass(2400 + 60 * tooth), 0.5 * turn + 0.042 * tooth, 0.6);
        return wheel.Tail(0.1);
    });
}

Recipe Chalks() {
    return Once(
        "film/chalk", Kind::Clicks, 1,
        [] {
        synth::Signal stroke = synth::Noise(0.8).BandPass({{0, 2100}, {0.8, 1700}}, 1.6).Fade(0.03, 0.1);
        // The last tap comes at 29 * 0.026 = 0.75 s, still within the 0.8 s of noise.
        for (int i = 0; i < 30; ++i) stroke.Add(synth::Tap(0.002), 0.026 * i, 0.25);
        return stroke.Add(synth::Tap(0.003), 0, 1).Tail(0.2);
        },
        8);
}

staging::Hold Before(const staging::Role& who, Vec3 at, Vec3 fingers, Vec3 palm, float curl) {
    // Keeps a bare pointer to the body, so the role's Acts must live as long as the hold. The
    // point takes the whole pose, the directions just its rotation.
    return [=, body = who.Acts.get()](float t) {
        const engine::Pose is = body->BodyAt(t);
        return Grip{is.ToWorld(at), is.Rotation * fingers, is.Rotation * palm, curl};
    };
}

staging::Hold GripOfRadio(const staging::Thing& radio, Side side) {
    // Mirrors the grip: out is 1 for the right hand and -1 for the left, so each palm faces
    // inwards. The radio is held by reference and must outlive the hold.
    return [&radio, out = side == Side::Right ? 1.f : -1.f](float t) {
        const engine::Pose at = radio.PoseAt(t);
        return Grip{at.ToWorld({0.03f * out, 0.05f, 0.012f}), at.Rotation * Vec3(-0.35f * out, 0.75f, 0.5f),
                    at.Rotation * Vec3(-out, 0, -0.25f), 0.6f};
    };
}

}  // namespace content::brood
