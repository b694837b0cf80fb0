/*
 * Works out where a thing is at a given time, from a first place and a list of ways that each
 * blend the pose so far into their own. Places are functions of time, so both ends may move
 * meanwhile. A fall is one more way, bounces included.
 */
#include "content/staging/Thing.h"

#include "content/staging/Screenplay.h"

namespace content::staging {

Whereabouts On(const Role& who, engine::HumanBone bone, Pose place) {
    return [acts = who.Acts.get(), bone, place](float) {
        // Reads the bone as it stands now, whatever time is asked for.
        const engine::Ref<engine::SceneObject> on = acts->Bone(bone);
        return Pose{on->Position(), on->Rotation()} * place;
    };
}

Whereabouts Carried(const Role& who, Vec3 at, Vec3 turned) {
    return [body = who.Acts.get(), at, turned](float t) {
        return body->BodyAt(t) * Pose{at, engine::FromEuler(turned)};
    };
}
Whereabouts Lies(Vec3 at, Vec3 turned) {
    return [place = Pose{at, engine::FromEuler(turned)}](float) { return place; };
}

void Thing::Go(float at, float takes, Whereabouts where, float arc) {
    // PoseAt divides by Takes, so it must not be zero.
    Insert(_ways, Way{at, std::max(takes, 0.001f), arc, std::move(where)});
}

void Thing::Fall(float at, float floor, Vec3 turns) {
    // Taken once, at this call: ways that lead up to the fall must be there already. It has to
    // begin above the floor, as that height divides below.
    const Pose from = PoseAt(at);
    Go(at, 0, [=](float t) {
        const float drop = Fallen(t - at, from.Position.y - floor), share = drop / (from.Position.y - floor);
        return Pose{from.Position - engine::Up * drop, engine::FromEuler(turns * std::min(1.f, share)) * from.Rotation};
    });
}

Pose Thing::PoseAt(float t) const {
    Pose pose = _first(t);
    for (const Way& way : _ways) {
        if (t <= way.At) break;
        const float share = Eased((t - way.At) / way.Takes);
        const Pose to = way.Where(t);
        pose = {Mix(pose.Position, to.Position, share) + engine::Up * (way.Arc * 4 * share * (1 - share)),
                engine::Slerp(pose.Rotation, to.Rotation, share)};
    }
    return pose;
}

Point Thing::Place(Vec3 within) const {
    // Holds `this`, so the thing must outlive the point and stay where it is in memory.
    return [this, within](float t) { return PoseAt(t).ToWorld(within); };
}

float Fallen(float seconds, float height, float bounce) {
    constexpr float Gravity = 9.81f;
    float speed = 0, up = height;  // of each hop: how fast it leaves the ground, and how long it takes
    for (int hop = 0; hop < 4; ++hop) {
        // From 1 metre: 0.45 seconds down, then off the ground at 1.11 metres a second for a hop
        // of 0.23.
        const float lasts = hop ? 2 * speed / Gravity : std::sqrt(2 * height / Gravity);
        if (seconds < lasts) return height - (up + speed * seconds - Gravity / 2 * seconds * seconds);
        seconds -= lasts;
        speed = bounce * (hop ? speed : Gravity * lasts), up = 0;
    }
    return height;
}

}  // namespace content::staging
