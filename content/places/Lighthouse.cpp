/*
 * Builds the lighthouse and lets other code take hold of its lamp. The beams are a part named
 * "lamp", which normally turns by its Turning component. PointLighthouse stops that and aims the
 * lamp in every detail form, so that a change of form does not show; FreeLighthouse gives it back
 * to the turning.
 */
#include "content/places/Lighthouse.h"

#include "content/modelling/Inks.h"
#include "content/places/Kit.h"
#include "content/places/Places.h"
#include "content/places/Turning.h"
#include "engine/scene/Scene.h"

namespace content::places {

using namespace modelling;
using namespace modelling::ink;

/// Coral and white on the south-eastern cape; its lamp turns.
void Lighthouse(Model& t) {
    const int sides = t.Count(14, 8);
    t += Lathe({{15, -6}, {13, 2}, {11, 3}}, t.Count(11, 7), Ink(0xA99D8C));
    // Each ring starts with the radius at which the one below ends. The last goes from 38 to 45 m
    // and from 3.9 to 3.4 m, where the gallery takes over.
    for (int i = 0; i < 6; ++i)
        t += Lathe({{6.4f - 0.5f * i, 3 + 7 * i}, {5.9f - 0.5f * i, 10 + 7 * i}}, sides,
                   i % 2 ? Ink(0xE05C42, Finish::Flood) : Marble);
    t += Lathe({{3.4f, 44.4f}, {5.2f, 45.4f}, {5.2f, 46}}, sides, Iron) +
         Lathe({{2.7f, 46}, {2.7f, 50}}, 8, Ink(0xFFE9B0, Finish::Neon));
    t += Lathe({{3.8f, 50}, {2.4f, 53}, {0.1f, 55}}, sides, Coral);
    t += House({8, 3, -4}, {17, 7, 4}, Ink(0xEFEBE2, Finish::Punched), Coral, Coral, 0.4f);
    t.Begin("lamp", {0, 48, 0});
    for (const float side : {-1.f, 1.f})  // two beams sweep over the sea
        t += Lathe({{1, 0}, {9, 110}}, 8, Ink(0xFFE9B0, Finish::Beam)).Turn(0, 0, 90 * side).At(0, 48, 0);
}

}  // namespace content::places

namespace content {

namespace {

/// In all its forms, from near and from afar.
template <class Change>
void ForEachLamp(Change change) {
    const engine::Ref<engine::SceneObject> lighthouse = engine::Scene::Find("places/lighthouse");
    // Without a lighthouse in the scene, both calls do nothing.
    if (!lighthouse) return;
    for (const engine::SceneObject* form : lighthouse->Children())
        if (const engine::Ref<engine::SceneObject> lamp = form->Find("lamp")) change(*lamp);
}

}  // namespace

void PointLighthouse(float compass, float below, float reach) {
    constexpr float Wide = 1.6f;
    ForEachLamp([=](engine::SceneObject& lamp) {
        lamp.Get<Turning>()->SetEnabled(false);
        // The beams lie along the lamp's x axis, hence the 90 degrees. The right factor works
        // first: the lamp is tilted, then turned to the compass.
        lamp.SetLocalRotation(engine::FromEuler(0, compass - 90, 0) * engine::FromEuler(0, 0, -below));
        // Only x carries the reach, as it runs along the beams.
        lamp.SetLocalScale({reach, Wide, Wide});
    });
}

void FreeLighthouse() {
    ForEachLamp([](engine::SceneObject& lamp) {
        // The rotation stays as it was left.
        lamp.SetLocalScale(1);
        lamp.Get<Turning>()->SetEnabled(true);
    });
}

}  // namespace content
