/*
 * Builds a straight piece of granite wall and sets it level before a camera of the menu; its
 * origin lies on the top, in the middle of its depth, so things put on it stand at y = 0.
 */
#include "content/scenes/menu/gifts/Ledge.h"

#include "content/modelling/Assembly.h"
#include "content/modelling/Inks.h"
#include "content/scenes/menu/MenuScene.h"

namespace content {

using namespace engine;
using modelling::Box, modelling::Model;

Ref<SceneObject> PutLedge(std::string_view shot, Vec3 from) {
    constexpr float Half = 9, Deep = 0.34f, Cap = 0.13f, Slab = 1.7f;
    constexpr modelling::Ink Top = modelling::ink::Granite;
    Model wall;
    wall += Box({-Half, -Cap, -Deep}, {Half, 0, Deep}, Top);
    wall += Box({-Half, -3, -Deep + 0.07f}, {Half, -Cap, Deep - 0.07f}, Top.Shade(0.74f));
    // Joints from x = -9 to x = 8, eleven of them. They stand out a millimetre at the top and in
    // front, so that they don't coincide with the faces of the slab.
    for (float x = -Half; x < Half; x += Slab)
        wall += Box({x - 0.006f, -Cap, -Deep - 0.001f}, {x + 0.006f, 0.001f, Deep}, Top.Shade(0.6f));
    const Pose view = MenuView(shot);
    // Takes over just the camera's turn about the upright axis, so the wall stays level under a
    // tilted camera, and the height in `from` is measured straight up and down.
    const Quat level = FromEuler(0, ToEuler(view.Rotation).y, 0);
    const Ref<SceneObject> place = NewObject("ledge");
    place->SetPose({view.Position + level * from, level});
    modelling::Assemble(wall, modelling::Surfaces("ledge"), place.Raw());
    return place;
}

}  // namespace content
