/*
 * Swings a crate as a pendulum below its carrier until LetGo, then drops it into the sea.
 * OnLateFrame picks Swing or Fall, and both work on the same _velocity, so the crate flies on with
 * the swing that it had. HangBurden puts crate and rope beside the carrier and not under it, so
 * his turns don't drag them along.
 */
#include "content/chases/Burden.h"

#include "content/city/CityMap.h"
#include "content/effects/Effects.h"
#include "content/modelling/Inks.h"
#include "content/modelling/Model.h"
#include "engine/core/Time.h"
#include "engine/physics/Physics.h"
#include "engine/render/MeshRenderer.h"

namespace content {

using namespace engine;

void Burden::OnLateFrame() {
    const float seconds = Time::Delta();
    // Swing divides by the length of the frame, so a frame without time must not get there.
    if (seconds <= 0) return;
    _falls ? Fall(seconds) : Swing(seconds);
}

void Burden::Swing(float seconds) {
    constexpr float Heaviness = 3, Air = 0.35f;  // times its weight; a second
    const Vec3 hook = Carrier->Position();
    if (!_hangs) Object()->SetPosition(hook - Up * Length);
    _hangs = true;
    const Vec3 was = Object()->Position();
    _velocity += Physics::Gravity * (Heaviness * seconds);
    _velocity *= std::exp(-Air * seconds);
    Vec3 now = was + _velocity * seconds;
    // Back onto the sphere around the hook: the rope neither stretches nor goes slack.
    now = hook + Normalised(now - hook) * Length;
    // Taken from the way it really went, so that the pull of the rope and the flight of the
    // carrier get into it. Otherwise gravity would pile up against the rope.
    _velocity = (now - was) / seconds;
    Object()->SetPose({now, LookRotation(Carrier->Forward(), hook - now)});
    Rope->Points = {hook, now + Normalised(hook - now)};
}

void Burden::Fall(float seconds) {
    Rope->SetEnabled(false);
    _velocity += Physics::Gravity * seconds;
    Object()->SetPosition(Object()->Position() + _velocity * seconds);
    Object()->SetRotation(Object()->Rotation() * FromEuler(130 * seconds, 0, 90 * seconds));
    if (Object()->Position().y > CityMap::SeaLevel) return;
    const Vec3 place = Object()->Position();
    Destroy(Instantiate(Effect("big splash"), {place, NoRotation}), 4);
    Object()->SetActive(false);
}

Ref<Burden> HangBurden(const Ref<SceneObject>& carrier) {
    using namespace modelling;
    Model crate;
    // The crate hangs down from its origin: 1.7 high and set 0.85 lower, it reaches from 0 to
    // -1.7.
    crate += Box({2, 1.7f, 2.6f}, ink::Wood).At(0, -0.85f, 0);
    for (const float z : {-0.8f, 0.8f}) crate += Box({2.1f, 1.8f, 0.22f}, ink::Iron).At(0, -0.9f, z);
    const Ref<SceneObject> object = NewObject("crate", carrier->Parent());
    const auto renderer = object->Add<MeshRenderer>();
    renderer->Mesh = Mesh::Create(crate.Mesh(), "crate");
    renderer->Materials = {Material::Create("Model")};
    const auto burden = object->Add<Burden>();
    burden->Carrier = carrier;
    burden->Rope = NewObject("rope", carrier->Parent())->Add<Line>();
    burden->Rope->InWorld = true;
    burden->Rope->StartWidth = burden->Rope->EndWidth = 0.07f;
    burden->Rope->Widens = 0.001f;
    burden->Rope->StartColor = burden->Rope->EndColor = Color::Hex(0x23252c);
    return burden;
}

}  // namespace content
