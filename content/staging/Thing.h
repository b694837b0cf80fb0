#pragma once
#include "content/staging/Moves.h"
#include "engine/animation/Skeleton.h"
#include "engine/scene/SceneObject.h"

namespace content::staging {

class Role;

/// Where a thing is, and how it is turned. It may follow bones: things take their places after all people have.
using Whereabouts = std::function<Pose(float t)>;
Whereabouts On(const Role& who, engine::HumanBone bone, Pose place);
/// Before somebody who carries it, as seen from between his feet: upright, whatever his hands do.
Whereabouts Carried(const Role& who, Vec3 at, Vec3 turned = Vec3(0));
Whereabouts Lies(Vec3 at, Vec3 turned = Vec3(0));

/// Something that changes hands. Hands follow it (`Held`), not the other way round: so it may stay in the air where
/// somebody lets go of it, and somebody else may take it from there.
class Thing {
public:
    Thing(engine::Ref<engine::SceneObject> object, Whereabouts where) : _object(object), _first(std::move(where)) {}

    engine::Ref<engine::SceneObject> Object() const { return _object; }
    void Go(float at, float takes, Whereabouts where, float arc = 0);  ///< In a bow so many metres high.
    void Fall(float at, float floor, Vec3 turns = Vec3(0));            ///< From a place that no bone decides.

    Pose PoseAt(float t) const;
    Point Place(Vec3 within = Vec3(0)) const;
    void Show(float t) { _object->SetPose(PoseAt(t)); }

private:
    struct Way {
        float At, Takes, Arc;
        Whereabouts Where;
    };
    engine::Ref<engine::SceneObject> _object;
    Whereabouts _first;
    std::vector<Way> _ways;
};

/// How far something has fallen after so many seconds, and how it bounces once or twice.
float Fallen(float seconds, float height, float bounce = 0.25f);

}  // namespace content::staging
