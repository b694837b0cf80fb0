#pragma once
// Foes as actors. They have no faces to move and no rules: what they do are the tables of joints of their fights, or
// others like them, and what a film adds to those: looks, hands that reach for something, a voice.
//
//     Giant& golem = Giant::Enters(s, foes::GolemBody(), place, 180);
//     golem.Does(foes::golem::Summon()).Looks(vyrn.Acts->Eyes());
//     golem.Says("heads/minute", "One… minute.", speech::Boy, 2.4f);
#include "content/foes/Bodies.h"
#include "content/staging/Fear.h"
#include "engine/animation/BodyGoals.h"

namespace content::staging {

class Giant {
public:
    /// Belongs to the script. His feet stand at `place`.
    static Giant& Enters(Screenplay& in, const foes::FoeBody& body, Vec3 place, float facing);

    /// A table from now on, and what it ends with until he does something else. None: as he rests.
    Giant& Does(const foes::Motion* motion, float fade = 0.5f);
    Giant& Does(const foes::Motion& motion, float fade = 0.5f) { return Does(&motion, fade); }
    Giant& Adds(const foes::Motion& motion);  ///< On top of what he does: a start, a nod.
    Giant& Looks(Point where, float takes = 1, float tilt = 0);
    Giant& LooksAhead(float takes = 1);
    Giant& Holds(Side side, Hold what, float takes = 1);
    Giant& Lowers(Side side, float takes = 1);
    Giant& Moves(Vec3 to, float facing, float takes);
    /// In his own voice, so many times slower and lower. His jaw moves.
    void Says(std::string_view key, const std::string& text, const speech::Speaker& voice, float slower,
              std::vector<Role::Do> during = {});
    /// He belongs to what doesn't fall: in the middle of a leap he hangs there.
    Giant& Minds(const Fear& fear) { return _fear = std::make_unique<Fear>(fear), *this; }
    void RestsAnew() { _since = _in.Now; }  ///< What his body does by itself begins now.
    void Stays();  ///< The film ends now; he stands there until the fight that follows has come.
    /// Both: that fight finds him breathing as if he had begun now.
    void GoesOn() { RestsAnew(), Stays(); }

    /// A part that flies to its place from somewhere in the world, and isn't there before. It lands now.
    Giant& Closes(std::string_view part, Vec3 from, float takes, float waits);
    Giant& Shows(std::string_view part, bool isThere);  ///< Its own form, from now on.

    engine::Ref<engine::SceneObject> Part(std::string_view name) const;
    engine::Ref<engine::SceneObject> Bone(HumanBone bone) const { return _rig->Bone(bone); }
    engine::Ref<engine::SceneObject> Figure() const { return _rig->Object(); }
    Point Eyes() const { return On(HeadBone(), _body.Eyes); }
    Point On(HumanBone bone, Vec3 place) const;  ///< As it was in the picture before this one.

private:
    struct Deed {
        float At, Fade;
        const foes::Motion* Motion;
        bool IsAdded;
    };
    struct Glance {
        float At, Takes, Tilt;
        Point Where;
    };
    struct Reach {
        float At, Takes;
        Hold What;
    };
    struct Way {
        float At, Takes;
        Pose To;
    };
    struct Plate {
        engine::Ref<engine::SceneObject> Object;
        Pose Rest;
        float Lands, Takes, Waits;
        Vec3 From;
    };
    struct Presence {
        float At;
        engine::Ref<engine::SceneObject> Object;
        bool IsThere;
    };
    struct Word {
        float At;
        std::vector<std::array<float, 6>> Mouth;
    };

    Giant(Screenplay& in, const foes::FoeBody& body, Vec3 place, float facing);
    void Show(float t);
    Pose PlaceAt(float t) const;
    HumanBone HeadBone() const;
    void Turn(float t) const;
    void Reaches(float t) const;
    void Stretch(int side, const engine::BodyGoals::Limb& hand) const;
    void Fly(const Plate& plate, float t) const;

    Screenplay& _in;
    foes::FoeBody _body;
    engine::Ref<engine::Rig> _rig;
    Pose _place;
    float _since = 0;
    std::unique_ptr<Fear> _fear;
    std::vector<Deed> _deeds;
    std::vector<Glance> _glances;
    std::array<std::vector<Reach>, 2> _hands;
    std::vector<Way> _ways;
    std::vector<Plate> _plates;
    std::vector<Presence> _present;
    std::vector<Word> _words;
};

}  // namespace content::staging
