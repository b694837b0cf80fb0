// The golem as the game meets him: what his clips say and do, and what one sees of his protection and his wounds.
#include "content/Offered.h"
#include "content/effects/Effects.h"
#include "content/effects/Nullite.h"
#include "content/foes/Acts.h"
#include "content/foes/Bodies.h"
#include "content/foes/Figure.h"
#include "content/foes/Frightens.h"
#include "content/foes/Remains.h"
#include "content/foes/golem/GolemLooks.h"
#include "content/texts/Texts.h"
#include "engine/navigation/NavAgent.h"
#include "game/cinematics/attachments/PropAttatchment.h"
#include "game/enemies/BreaksWalls.h"
#include "game/enemies/Nullem.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/foundation/tables/Layers.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/hero/fight/VyrnLaserTarget.h"
#include "game/session/GameManager.h"
#include "game/view/CameraFeel.h"
#include "game/view/Opponent.h"

namespace content::foes {

using namespace engine;
using game::Nullem;

namespace {

// Each range serves both the mark on the ground and the rule for the blow, so what the player sees
// is what can hit him.
constexpr float PunchRange = 5.5f, SlamRange = 9;  // metres: his fists land 4.4 m ahead

// ---- what he does ----

const Joints& Body() {
    // Built at the first call and kept for the whole run. The clips, the remains and GolemBody
    // share it, the last by its address, so it must not become a local.
    static const Joints joints(FoeDesign{"golem", Golem}.Make(modelling::DetailLevel::Near));
    return joints;
}

// A pointer to golem::Breathe would lose its default weight, so this wrapper gives the
// two-argument form that clips take.
void Breathes(Puppet& puppet, float seconds) { golem::Breathe(puppet, seconds); }

/// Fists that land: the street breaks, and for a moment nothing moves.
Clip& Strikes(Clip& clip, float frame, HumanBone fist, float scale, float stops) {
    // Adds to the clip it is given and returns that same clip, so a caller may ignore the result,
    // as Dying does. Everything falls on one frame; the halt comes in frames, not seconds.
    return clip.On(Frames(frame), &Tells::GroundEffect, "giant slam", fist, scale)
        .On(Frames(frame), &Tells::GroundEffect, "nullite burst", fist, 1.f)
        .On(Frames(frame), &Tells::Crack, fist)
        .On(Frames(frame), &Tells::Sound, "destruction", "wall", 1.f, 1.f)
        .On(Frames(frame), &Tells::Sound, "foe", "giant-step", 1.f, 1.f)
        .On(Frames(frame), &Tells::Stop, stops);
}

Clip Walks() {
    using namespace golem;
    // The loop is two steps long, one for each foot. A foot lands as its step ends, the first in
    // the middle of the clip. The second landing is set half a frame before the end, so that it
    // lies inside the loop and not on its seam.
    return Cycle(
               Body(), Frames(2 * StepFrames),
               [](Puppet& puppet, float t) {
        // Weight 0 gives the stance without breathing. Without this call he would walk on straight
        // knees, since Walk adds no stance.
        Breathe(puppet, t, 0);
        // Seconds become steps at 30 frames a second: after StepFrames frames this is 1, and Walk
        // changes feet.
        Walk(puppet, t * 30 / StepFrames, 1);
               })
        .On(Frames(StepFrames), &Nullem::Footstep, 0)
        .On(Frames(2 * StepFrames - 0.5f), &Nullem::Footstep, 1)
        .On(Frames(StepFrames), &Tells::Sound, "foe", "giant-step", 0.8f, 1.f)
        .On(Frames(2 * StepFrames - 0.5f), &Tells::Sound, "foe", "giant-step", 0.8f, 0.95f);
}

/// He lifts his feet to turn where he stands.
Clip Turns() {
    return Cycle(Body(), Frames(2 * golem::StepFrames), [](Puppet& puppet, float t) {
        golem::Breathe(puppet, t, 0);
        golem::Turn(puppet, t * 30 / golem::StepFrames, 1);
    });
}

Clip Punches() {
    // The mark lasts exactly until PunchHits, so its ring closes as the fist lands. It lies around
    // his own origin, as Mark takes a place in his space. Damage, sound and dust share that frame.
    Clip clip = Act(Body(), golem::Punch(), Breathes)
                    .On(0, &Tells::Mark, Vec3(0), PunchRange, Frames(golem::PunchHits))
                    .On(0, &Tells::Sound, "foe", "stone-move", 0.8f, 1.f)
                    .On(0, &Tells::Sound, "foe", "roar", 0.5f, 1.1f)
                    .On(Frames(golem::PunchHits), &Nullem::NearAttackHit);
    return Strikes(clip, golem::PunchHits, HumanBone::RightHand, 0.75f, 2);
}

Clip Slams() {
    // Like the punch, but with a wider mark, a longer halt, and houses that shake. The dust
    // trickles from his hand at frame 12, while the fists are still on their way up.
    Clip clip = Act(Body(), golem::Slam(), Breathes)
                    .On(0, &Tells::Mark, Vec3(0), SlamRange, Frames(golem::SlamHits))
                    .On(0, &Tells::Sound, "foe", "stone-move", 0.8f, 0.9f)
                    .On(0, &Tells::Sound, "foe", "roar", 0.7f, 0.9f)
                    .On(Frames(12), &Tells::Effect, "trickle", HumanBone::LeftHand, 1.5f)
                    .On(Frames(golem::SlamHits), &Nullem::GroundSlamHit)
                    .On(Frames(golem::SlamHits), &Nullem::ShakeHouses);
    return Strikes(clip, golem::SlamHits, HumanBone::RightHand, 1.25f, 3);
}

Clip Throws() {
    using namespace golem;
    // The rock has to be in his hands before it can fly: he grabs, the street cracks five frames
    // later, and at Tears the rock appears and the target is marked. He turns to the target 20
    // frames, two thirds of a second, before the release. golem::Throws needs its prefix here, or
    // the name would mean this function.
    return Act(Body(), Throw(), Breathes)
        .On(Frames(Grabs), &Tells::GroundEffect, "giant slam", HumanBone::RightHand, 0.35f)
        .On(Frames(Grabs), &Tells::Sound, "foe", "stone-move", 1.f, 1.f)
        .On(Frames(Grabs + 5), &Tells::Crack, HumanBone::RightHand)
        .On(Frames(Tears), &Nullem::SpawnRockOnHand)
        .On(Frames(Tears), &GolemLooks::MarkThrow)
        .On(Frames(Tears), &Tells::Effect, "trickle", HumanBone::RightHand, 1.5f)
        .On(Frames(Tears), &Tells::GroundEffect, "landing", HumanBone::RightHand, 1.f)
        .On(Frames(golem::Throws - 20), &Nullem::RotateToThrowTarget)
        .On(Frames(golem::Throws), &Nullem::ThrowRockAtVyrn);
}

Clip Summons() {
    Clip clip = Act(Body(), golem::Summon(), Breathes)
                    .On(0, &Tells::Sound, "foe", "roar", 1.f, 0.9f)
                    .On(Frames(golem::Stones), &Nullem::SpawnNulliteStones);
    // The burst comes from under the foot, on the frame on which the stones begin to appear, so
    // the stamp seems to call them.
    return Strikes(clip, golem::Stones, HumanBone::RightFoot, 1, 3);
}

Clip Dying() {
    using namespace golem;
    Clip clip = Act(Body(), Dies(), Breathes).On(0, &Tells::Effect, "nullite burst", HumanBone::Hips, 2.f);
    // The results of these two calls are dropped on purpose: the events are already in the clip.
    Strikes(clip, Knees, HumanBone::Hips, 0.9f, 2);
    Strikes(clip, Falls, HumanBone::Chest, 1.4f, 2);
    // MakeGolemRemains poses its ruin at this same frame, 12 after Falls, so the body that takes
    // his place lies as he does. Change both together.
    return clip.On(Frames(Falls + 12), &Nullem::DeadEffect);
}

std::shared_ptr<const StateGraph> States() {
    // An attack hands over to the empty state with a blend of 0.3 seconds, which lets the Body
    // layer show again.
    constexpr Then back{"Null", 0.3f};
    // Body carries standing, turning and walking; Attacks plays over it, and Hurt adds flinches on
    // top. Attacks has to stay at index 1, because Tells::AttackLayer defaults to that. The
    // attacks lead back to Null, but Dies does not, so he stays down. Transitions find states by
    // name, so a renamed state must be renamed there too.
    return std::make_shared<const StateGraph>(StateGraph{
        .Parameters = {{Nullem::MovingParamId, ParameterKind::Bool}, {GolemLooks::Turning, ParameterKind::Bool}},
        // clang-format off
        .Layers = {
            {.Name = "Body",
             .States = {{"Stand", Cycle(Body(), golem::Breath, Breathes)},
                        {"Turn",  Turns()},
                        {"Walk",  Walks()}},
             .Transitions = {{"Stand", "Walk",  0.4f, Is(Nullem::MovingParamId)},
                             {"Walk",  "Stand", 0.5f, !Is(Nullem::MovingParamId)},
                             {"Stand", "Turn",  0.3f, Condition(Is(GolemLooks::Turning))},
                             {"Turn",  "Walk",  0.4f, Is(Nullem::MovingParamId)},
                             {"Turn",  "Stand", 0.4f, !Is(GolemLooks::Turning)}}},
            {.Name = "Attacks",
             .States = {{"Null"},
                        {"Punch",  Punches(), {}, back},
                        {"Slam",   Slams(),   {}, back},
                        {"Throw",  Throws(),  {}, back},
                        {"Summon", Summons(), {}, back},
                        {"Sags",   Act(Body(), golem::Sags(), Breathes), {}, back},
                        {"Dies",   Dying()}}},
            {.Name = "Hurt",
             .Kind = LayerKind::Additive,
             .States = {{"Null"},
                        {"Flinch", Act(Body(), golem::Flinch()), {}, {"Null"}}}},
        },
        // clang-format on
    });
}

// ---- what he throws ----

/// A rock too large for one hand: it follows both until it flies.
class BetweenHands : public Component {
    void OnLateFrame() override {
        const Ref<Animator> figure = Object()->InParents<Animator>();
        // Once the rock no longer hangs under a figure there are no hands to follow, and its
        // position is left to whatever moves it in flight.
        if (!figure) return;
        constexpr Vec3 Below{0, -1.5f, 0.2f};  // metres, in the space of a hand
        const auto palm = [&](HumanBone hand) { return figure->Bone(hand)->ToWorld(Below); };
        // Halfway between the two palms, each taken 1.5 m below the hand and a little ahead, so
        // the rock rests between them at whatever height he holds them.
        Object()->SetPosition(Lerp(palm(HumanBone::LeftHand), palm(HumanBone::RightHand), 0.5f));
    }
};

std::shared_ptr<game::PropAttatchment> Rock() {
    const Ref<SceneObject> rock = NewTemplate("rock");
    modelling::Assemble(FoeDesign{"rock", ThrownRock}.Make(modelling::DetailLevel::Near), modelling::Surfaces("foe"),
                        rock.Raw());
    // The stone is modelled at about 2.5 by 2.1 by 2.3 m, so at this scale it is roughly 3.8 by
    // 3.2 by 3.5 m.
    rock->SetLocalScale(1.5f);
    rock->Add<BetweenHands>();
    rock->Add<game::BreaksWalls>();
    const auto held = std::make_shared<game::PropAttatchment>();
    held->Name = "rock";
    held->PropPrefab = rock;
    return held;
}

/// It breaks on the street.
class Bursts : public Component {
    void OnStarted() override {
        constexpr float Near = 14, Far = 200;  // metres
        // Read once, as it starts, so the burst has to be in its place by then.
        const Vec3 here = Object()->Position();
        game::GameManager::CrackGround(here + Up * 0.3f);
        game::AudioPlayer::PlayAudio({"destruction", "wall"}, here, 1, 1, Near, Far);
        game::CameraFeel::CameraShake("hero", "knee", 0);
    }
};

Ref<SceneObject> MakeRockBurst() {
    const Ref<SceneObject> burst = NewTemplate("rock bursts");
    // Both effects become children of the burst and move with it, each at 0.7 of its size.
    for (const char* effect : {"nullite burst", "giant slam"}) Instantiate(Effect(effect), burst)->SetLocalScale(0.7f);
    burst->Add<Bursts>();
    return burst;
}

/// Seen from where the game puts it.
Ref<SceneObject> MakeGolemRemains() {
    constexpr Vec3 Feet{-0.37f, -0.82f, 3.62f};
    Puppet puppet(Body());
    Breathes(puppet, 0);
    // The same layering as in the clip: first the breathing stance, then the motion on top.
    // Without the stance the knees, arms and chest would lie differently from the dying golem's.
    golem::Dies().Play(puppet, golem::Falls + 12);
    const Ref<SceneObject> remains =
        MakeRemains("golem remains", FoeDesign{"golem", Golem}.Make(modelling::DetailLevel::Near), puppet.Pose(), Feet);
    for (const char* effect : {"nullite burst", "giant slam", "landing"}) Instantiate(Effect(effect), remains);
    return remains;
}

/// Who strikes near it means it, not him: that is how one gets at him.
Ref<SceneObject> MakeStone() {
    const Ref<SceneObject> stone = MakeNulliteStone();
    // The golem's own target has Priority 1, so this has to stay above it.
    stone->Get<game::VyrnCombatTarget>()->Priority = 2;
    return stone;
}

// ---- all of him ----

void SetRules(Nullem& golem) {
    golem.turnSpeed = 2.5f;
    golem.FootStep = {"hero", "skid", 0};
    golem.FootstepParticle = {"effects", "giant step", 0};
    golem.healthBar.Name = Say("boss/golem");
    golem.healthBar.Preset = {"hud", "boss", 0};
    golem.deadVFX = {"golem", "golem remains", 0};
    golem.DeadShake = golem.SlamShake = {"hero", "wall", 0};
    golem.AttackShake = {"hero", "knee", 0};
    golem.groundSlamForce = 22;  // farther, and he would lose sight of him
    // The same constant as in the mark of the slam clip; a number written here would let the ring
    // and the blow drift apart.
    golem.groundSlamRange = SlamRange;
    golem.nearAttackForce = 16;
    golem.nearAttackRange = PunchRange;
    golem.nearAttackCooldown = 8;  // else he would only punch
    // Throwing begins where the slam's reach ends, so the two distances meet at 9 m.
    golem.rockThrowMinDistance = SlamRange;
    golem.rockAttachment = Rock();
    // These names have to match the entries in MakeAll, as do those of the remains and the stone.
    golem.rockDestruction = {"golem", "rock bursts", 0};
    golem.rockArcHeight = 3;         // it stays in the picture
    golem.rockTargetHeight = -0.9f;  // at his feet
    golem.rockHitForce = 16;
    golem.rockHitRadius = 2.4f;
    golem.nulliteStonePrefab = {"golem", "stone", 0};
    golem.nulliteSpawnEffect = {"effects", "landing", 0};
    golem.nulliteSpawnInterval = {0.4f, 0.5f};
    golem.nulliteSpawnRadius = {6, 10};
    // A mask has one bit per layer, so the layer's number is shifted into place: layer 3 would
    // give 8.
    golem.nulliteGroundMask = 1u << game::Layers::Ground;
    golem.Throw_SFX = {"foe", "stone-throw"};
    golem.RockGrab_SFX = {"foe", "stone-move"};
    golem.Dead_SFX = {"foe", "roar"};
}

Ref<SceneObject> MakeGolem() {
    // The root is what is handed out; agent, targets and rules sit on the child "boss", and the
    // figure is added to that in turn.
    const Ref<SceneObject> all = NewTemplate("golem"), boss = NewObject("boss", all);
    boss->SetLayer(game::Layers::Npc);
    const auto agent = boss->Add<NavAgent>();
    // Half a Stride in the time of one step, the pace at which Walk slides the standing foot back.
    // Another speed would make his feet skate.
    agent->Speed = golem::Stride / 2 / Frames(golem::StepFrames);
    agent->Acceleration = 3;
    // One metre less than PunchRange, so when he stops the player is within reach of his fist.
    agent->StoppingDistance = 4.5f;
    agent->Radius = 2;
    agent->Height = 8;
    const auto target = boss->Add<game::VyrnCombatTarget>();
    target->Health = 700;
    target->Priority = 1;
    target->SnapClosestPoint = true;
    target->HitImpact = {"destruction", "wall"};
    // One twentieth of his 700 Health.
    boss->Add<game::VyrnLaserTarget>()->DamageTable[game::LaserType::Normal] = 35;  // fists pay for the risk
    boss->Add<game::Opponent>()->Height = 10;
    boss->Add<Frightens>();
    const Ref<Animator> figure =
        AddFigure(boss, FoeDesign{"golem", Golem}.Make(modelling::DetailLevel::Near), States());
    // These two go on the object of the Animator, since the clips call them and Tells works beside
    // it. Nullem, which the clips call as well, sits on the boss above.
    figure->Object()->Add<Tells>();
    figure->Object()->Add<GolemLooks>();
    SetRules(*boss->Add<Nullem>());
    return all;
}

std::vector<game::PrefabHolder::Container> MakeAll() {
    // The first word of each entry is the name by which the rules above ask for it, as in
    // {"golem", "stone", 0}.
    return {{"golem", {MakeGolem()}},
            {"stone", {MakeStone()}},
            {"golem remains", {MakeGolemRemains()}},
            {"rock bursts", {MakeRockBurst()}}};
}

const Category<game::PrefabHolder> Added{"golem", MakeAll};
const Callable Called{"Golem", {"golem", "golem", 0}, 26, 7};

}  // namespace

// Hands out the address of the shared joints, which stays valid because Body keeps them in a
// static.
FoeBody GolemBody() { return {"golem", modelling::UsualBones, &Body(), Breathes, 1, {0, 1.2f, 1.4f}, {0, -0.9f, 0}}; }

}  // namespace content::foes
