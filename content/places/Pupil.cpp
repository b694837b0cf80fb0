/*
 * Slides the laboratory's blades in all its detail forms alike, and does nothing while there is no
 * laboratory in the scene.
 */
#include "content/places/Pupil.h"

#include "engine/scene/Scene.h"

namespace content {

using engine::Ref, engine::SceneObject, engine::Vec3;

void OpenPupil(float share) {
    if (const Ref<SceneObject> laboratory = engine::Scene::Find("places/laboratory"))
        for (const SceneObject* level : laboratory->Children()) SlideBlades(*level, share);
}

void SlideBlades(const SceneObject& form, float share) {
    constexpr float Shut = 13, Out = 14.5f;  // metres from the middle
    for (SceneObject* part : form.Children()) {
        const Vec3 place = part->LocalPosition();
        if (part->Name.starts_with("blade")) {
            // Keeps only direction and height of the old position, so repeated calls do not add
            // up: 0.5 always gives 20.25 m. The blade must never sit on the axis, where it has no
            // direction.
            part->SetLocalPosition(engine::Normalised(Vec3(place.x, 0, place.z)) * (Shut + Out * share) +
                                   engine::Up * place.y);
            part->SetActive(share < 1);    // quite open, they lie in the rim
        } else if (part->Name == "glint")  // the light on them
            part->SetActive(share < 0.01f);
    }
}

}  // namespace content
