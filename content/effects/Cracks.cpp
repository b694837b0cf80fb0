/*
 * Lays out jagged cracks as triangles and then plays their opening and closing through shader
 * properties. Run walks outwards in bent steps, forks half way, and hands each step to Split,
 * which fills both the lid and the pit; AddCracks turns these two into renderers. CrackGrowth ages
 * with the frames and sends its state to the renderers of its object, so the meshes themselves
 * stay as they are.
 */
#include "content/effects/Cracks.h"

#include "content/modelling/Shapes.h"
#include "engine/core/Time.h"

#include <cmath>

namespace content {

using namespace engine;
using modelling::Polar;

void Cracks::Run(float angle, float radius, float width, float length) {
    // A crack of 5 m gets 3 + 5 = 8 steps. A piece ends as wide as the next one begins, and the
    // width falls evenly to 0 at the last.
    const int steps = 3 + int(length * 1.1f);
    Vec3 place = Polar(radius, angle);
    float heading = angle;
    for (int step = 0; step < steps; ++step) {
        // A step gives back 35% of the drift so far, so the crack wavers but can't stray more than
        // 0.42 / 0.35 = 1.2 rad from its angle.
        heading += Random.Range(-0.42f, 0.42f) - (heading - angle) * 0.35f;
        const auto widthAt = [&](int at) { return width * (1 - float(at) / float(steps)); };
        const Vec3 next = place + Polar(length / float(steps), heading);
        Split(place, next, widthAt(step), widthAt(step + 1));
        place = next;
        if (step == steps / 2) Fork(place, heading, widthAt(step + 1) * 0.7f, length * 0.16f);
    }
}

void Cracks::Fork(Vec3 place, float heading, float width, float length) {
    heading += Random.Chance(0.5f) ? 0.75f : -0.75f;
    for (int step = 0; step < 3; ++step) {
        const Vec3 next = place + Polar(length, heading);
        Split(place, next, width * float(3 - step) / 3, width * float(2 - step) / 3);
        place = next;
        heading += Random.Range(-0.4f, 0.4f);
    }
}

/// One piece of a crack: an opening with two flanks that meet in the dark.
void Cracks::Split(Vec3 from, Vec3 to, float width, float nextWidth) {
    const Vec3 side = glm::cross(Up, Normalised(to - from));
    // Wide places are deep: a width of 0.5 goes down 0.12 + 1.05 = 1.17 m, while the closed tip
    // keeps 0.1 m.
    const Vec3 bottom = from - Up * (0.12f + 2.1f * width), nextBottom = to - Up * (0.1f + 2.1f * nextWidth);
    Cover(from - side * width, to - side * nextWidth, to + side * nextWidth);
    Cover(from - side * width, to + side * nextWidth, from + side * width);
    for (const float way : {-1.f, 1.f}) {
        const Vec3 a = from + side * (width * way), b = to + side * (nextWidth * way), outside = a + side * way;
        const Vec3 midA = LerpUnclamped(a, bottom, 0.2f), midB = LerpUnclamped(b, nextBottom, 0.2f);
        const float openness = way < 0 ? 0.8f : 0.5f;
        Pit.Triangle(a, b, midB, outside, Painted(Edge), openness);
        Pit.Triangle(a, midB, midA, outside, Painted(Edge), openness);
        Pit.Triangle(midA, midB, nextBottom, outside, Painted(Dark));
        Pit.Triangle(midA, nextBottom, bottom, outside, Painted(Dark));
    }
}

Ref<MeshRenderer> AddCrackPart(SceneObject& object, const Masonry& form, const char* shader) {
    const Ref<MeshRenderer> part = object.Add<MeshRenderer>();
    part->Mesh = Mesh::Create(form.Mesh, "crack");
    part->Materials = {Material::Create(shader)};
    part->CastShadows = Shadows::Off;
    return part;
}

void AddCracks(SceneObject& object, const Cracks& cracks) {
    AddCrackPart(object, cracks.Pit, "GroundCrack");
    AddCrackPart(object, cracks.Lid, "GroundCrackLid");
}

void CrackGrowth::OnLateFrame() {
    _age += Time::Delta();
    Show();
}

void CrackGrowth::Show() {
    constexpr float Closes = 4.9f, Closing = 0.6f;  // seconds
    const auto ease = [](float t) { return 1 - (1 - Clamp01(t)) * (1 - Clamp01(t)); };
    const float rising = 1.45f * ease(_age / 0.09f), settling = _age - 0.09f;
    // Both halves give 1.45 at 0.09 s, so there is no jump where the overshoot turns into a fading
    // swing around 1.
    const float rise = settling < 0 ? rising : 1 + 0.45f * std::exp(-11 * settling) * std::cos(24 * settling);
    const float open = 1 - Clamp01((_age - Closes) / Closing);
    static const PropertyId growth("Growth"), wall("Wall");
    PropertyBlock block;
    block.Set(growth, Vec4((0.3f + (Reach - 0.3f) * ease(_age / 0.16f)) * open, rise * open, open, 0));
    block.Set(wall, Vec4(Wall));
    for (const Ref<MeshRenderer>& part : Object()->GetAll<MeshRenderer>()) part->SetBlock(block);
}

}  // namespace content
