/*
 * Shots are made here and then worked out. The free functions aim one at a point or at somebody's
 * eyes, the setters refine it, and ViewAt turns it into a camera pose, a field of view and a focus
 * for one moment. ViewAt stores nothing between calls.
 */
#include "content/staging/Shot.h"

#include "content/staging/Screenplay.h"

namespace content::staging {

constexpr float SensorHeight = 24;  // millimetres; a lens of 50 sees 27 degrees

Shot Frame(Point what, float tall) {
    Shot shot;
    shot.Subject = std::move(what);
    shot.Tall = tall;
    return shot;
}

Shot Medium(const Role& who) { return Frame(who.Acts->Eyes(), 1.05f).Frame(0.5f, 0.68f); }
Shot Close(const Role& who) { return Frame(who.Acts->Eyes(), 0.52f).Lens(85).Frame(0.5f, 0.6f); }

Shot Over(const Role& shoulder, const Role& other, float side) {
    Shot shot = Frame(other.Acts->Eyes(), 0.95f).Lens(50).Frame(0.5f + 0.13f * side, 0.62f);
    shot.Shoulder = &shoulder, shot.Other = &other, shot.Side = side;
    return shot;
}

Shot& Shot::Lit(float compass, float steep, Color light, float strength, float soft) {
    const Vec3 from = engine::FromEuler(-steep, compass, 0) * engine::Forward;
    // Tall has to be set before, as a lamp keeps the distance it gets here. Tall 0.5 puts it 1.6
    // metres away, where the factor below is (0.25 + 2.56) / 2.8, about 1.
    const float away = 1.2f + 0.8f * Tall;  // it covers what one sees, and is as bright at any distance
    Lamps.push_back({.Place = from * away,
                     .Light = light,
                     .Strength = strength * (0.25f + away * away) / 2.8f,
                     .Cone = 55,
                     .Soft = soft,
                     .Range = 2 * away});
    return *this;
}

/// As a hand holds a camera: slow, never the same.
static Vec3 Unrest(float t) {
    return {std::sin(t * 1.13f) + 0.5f * std::sin(t * 2.71f + 1), std::sin(t * 0.87f + 2) + 0.5f * std::sin(t * 2.3f),
            0.4f * std::sin(t * 1.7f + 4)};
}

Shot::View Shot::ViewAt(float t, float since, float lasts, float aspect) const {
    const float half = SensorHeight / 2 / Millimetres;
    const float glides = since / std::max(lasts, 0.1f);  // evenly: a move that starts is seen, one that goes on is felt
    const Vec3 subject = Subject(t);
    float distance = Tall / 2 / half, from = Compass;
    if (Shoulder) {
        // Level with the ground: 0.9 behind the shoulder and 0.58 beside it. This replaces Compass
        // and the distance that Tall gave.
        const Vec3 way = Shoulder->Acts->Eyes()(t) - subject;
        const Vec3 behind = engine::Normalised(Vec3(way.x, 0, way.z));
        const Vec3 to = Vec3(way.x, 0, way.z) + behind * 0.9f - glm::cross(engine::Up, behind) * (0.58f * Side);
        from = engine::Degrees(std::atan2(to.x, to.z)), distance = glm::length(to);
    }
    distance *= 1 - Push * glides;
    // Compass is the middle of the circle: 180 with Round 20 goes from 170 to 190.
    from += Round * (glides - 0.5f);
    const Vec3 out = engine::FromEuler(0, from, 0) * engine::Forward;
    const Vec3 eye = subject + out * distance + engine::Up * (Height + Lift * glides);

    // The camera turns away so that the subject leaves the middle: At.y 0.6 with a lens of 50
    // gives atan(0.048), about 2.7 degrees down.
    const float right = engine::Degrees(std::atan((At.x - 0.5f) * 2 * half * aspect)),
                up = engine::Degrees(std::atan((At.y - 0.5f) * 2 * half));
    const Vec3 ahead = subject - eye;
    const float yaw = engine::Degrees(std::atan2(ahead.x, ahead.z)),
                pitch = -engine::Degrees(std::atan2(ahead.y, std::hypot(ahead.x, ahead.z)));
    // Unrest shrinks with the field of view, or a long lens would magnify it.
    const Quat turn = engine::FromEuler(Vec3(pitch + up, yaw - right, 0) + Unrest(t) * (Hand * half * 4)) *
                      engine::FromEuler(0, 0, Mix(Tilt, Tilted, glides));

    float focus = engine::Distance(eye, Sharp ? Sharp(t) : subject);
    // Each pull starts from what those before it left, so they belong in order of time.
    for (const auto& [after, where] : Pulls)
        focus = Mix(focus, engine::Distance(eye, where(t)), Eased((since - after) / 0.6f));
    return {{eye, turn}, 2 * engine::Degrees(std::atan(half)), focus};
}

}  // namespace content::staging
