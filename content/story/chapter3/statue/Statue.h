#pragma once
// What happens at the statue in the sea: the child that is eighty metres tall, and what it keeps from falling.
#include "content/staging/Giant.h"

namespace content::statue {

using engine::Vec3;

// She stands at the origin of these, on an islet, and looks north.
constexpr Vec3 Foot{0, -3, -1650}, HerSun{0, 130, -1651}, HerFace{0, 99, -1652}, HerHem{0, 24, -1626};
/// Where the infant kneels before her, where it fights, and where the hero hovers before its eyes.
constexpr Vec3 Kneels{0, -27, -1560}, Fights{0, -16, -1478}, Hovers{0, 52, -1600};
constexpr float South = 180, North = 0;
constexpr Vec3 Wave{88, -3.5f, -1535}, Gull = Wave + Vec3(46, 18.5f, -25);  ///< Where it hangs.
constexpr float WaveHeads = 130;      ///< Away from the infant, and the sun shines through it.
constexpr Vec3 Foam{142, -3, -1580};  ///< Somebody rows there, until the wave comes.

/// What the infant is without its armour: smooth all over, with a shut mouth.
class Child {
public:
    Child(staging::Screenplay& in, staging::Giant& infant);
    void Blinks();
    void Opens(float wide, float takes = 0.3f);  ///< Its eyes; 1 as always.
    void Sheds(std::string_view part);           ///< Its armour has closed over that.

private:
    staging::Screenplay& _in;
    staging::Giant& _infant;
    std::shared_ptr<staging::Moves<float>> _lids = std::make_shared<staging::Moves<float>>(1.f);
};

const foes::Motion& Begs();
const foes::Motion& Leans();
const foes::Motion& Bows();
const foes::Motion& Plops();
const foes::Motion& Peeks();
const foes::Motion& Hiccups();
const foes::Motion& Shudders();
/// `ahead` 1: towards her, 0: towards the sky.
staging::Hold Up(const staging::Giant& infant, staging::Side side, float since, float ahead);
staging::Hold OverEye(const staging::Giant& infant, staging::Side side);

void WantsUp(staging::Giant& infant, float since, float ahead);  ///< With both arms.
/// It kneels there while `region` waits for the hero, and he sees it from the city on.
void PutBeforeHer(const engine::Ref<engine::SceneObject>& region);

constexpr float Rises = 0.9f;  ///< Seconds that the wave has until it stands.
engine::Ref<engine::SceneObject> PutWave(const engine::Ref<engine::SceneObject>& stage);
void Raise(engine::SceneObject& wave, float share);
engine::Ref<engine::SceneObject> PutGull(const engine::Ref<engine::SceneObject>& stage);
void Dive(engine::SceneObject& gull, float seconds);  ///< 0: as it hangs.

Recipe MusicOfTheKey();

}  // namespace content::statue
