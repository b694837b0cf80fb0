// The mutant as the game meets him: what his clips say and do, and the fire that one sees in him.
#include "content/Offered.h"
#include "content/effects/Effects.h"
#include "content/effects/Homing.h"
#include "content/foes/Acts.h"
#include "content/foes/Bodies.h"
#include "content/foes/Figure.h"
#include "content/foes/Frightens.h"
#include "content/foes/mutant/MutantLooks.h"
#include "content/texts/Texts.h"
#include "engine/navigation/NavAgent.h"
#include "game/enemies/SuperMutant.h"
#include "game/foundation/tables/AnimHashes.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/foundation/tables/Layers.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/hero/fight/VyrnLaserTarget.h"
#include "game/hero/projectiles/ProjectileBase.h"
#include "game/view/Opponent.h"

namespace content::foes {

using namespace engine;
using game::SuperMutant;

namespace {

constexpr float Size = 1.8f;     // of his model
// The mark that Bursts shows and the reach that SetRules gives him both take this value, so a
// change here keeps the warning and the blow the same size.
constexpr float BlastReach = 8;  // metres

// ---- what he does ----

const Joints& Body() {
    // Built at the first call and kept to the end of the program. MutantBody hands out the address
    // of these joints, so they must stay a static and not become a local copy. Stands is cleared
    // before they turn const.
    static const Joints joints = [] {
        Joints hovering(FoeDesign{"mutant", Mutant}.Make(modelling::DetailLevel::Near));
        hovering.Stands = false;
        return hovering;
    }();
    return joints;
}

void Hovers(Puppet& puppet, float seconds) { mutant::Hover(puppet, seconds); }

/// He leans into his way, and his legs trail behind.
Clip Drifts(float ahead, float aside) {
    // Both arguments run from -1 to 1 and scale the angles, so Drifts(0, 0) is plain hovering.
    // With ahead at 1 the body tips 24 degrees and the head turns 18 the other way, which keeps
    // his face on the hero; at -1 each sign flips and he leans back.
    return Cycle(Body(), mutant::Breath, [=](Puppet& puppet, float t) {
        mutant::Hover(puppet, t);
        puppet.Add("body", TurnX, 24 * ahead);
        puppet.Add("body", TurnZ, -22 * aside);
        puppet.Add("head", TurnX, -18 * ahead);
        puppet.Add("thigh*", TurnX, 26 * ahead);
    });
}

Clip Shoots() { return Act(Body(), mutant::Shot(), Hovers).On(0, &Tells::Sound, "beam", "fire-start", 0.8f, 0.8f); }

Clip Spits() {
    return Act(Body(), mutant::Barrage(), Hovers)
        .On(0, &Tells::Sound, "foe", "roar", 0.7f, 1.4f)
        .On(0, &Tells::Effect, "ember gathers", HumanBone::Chest, 1.2f);
}

Clip Bursts() {
    // The mark lasts Frames(mutant::Bursts), and the ember blast is keyed to the same frame, so
    // the warning ends as the blow comes, even if that frame is moved. His fires go out at the
    // start and are lit again at frame 146.
    return Act(Body(), mutant::Blast(), Hovers)
        .On(0, &Tells::Mark, Vec3(0), BlastReach, Frames(mutant::Bursts))
        .On(0, &MutantLooks::BurnOut, true)  // he draws all his fire in
        .On(0, &Tells::Effect, "ember gathers", HumanBone::Chest, 1.f)
        .On(Frames(mutant::Bursts), &Tells::Effect, "ember blast", HumanBone::Chest, 1.1f)
        .On(Frames(146), &MutantLooks::BurnOut, false);
}

Clip Lunges() {
    // What is heard and seen hangs on mutant::Lunges and mutant::PunchHits, not on bare numbers.
    // The light in his fist, set in MutantLooks::AddLights, ends by PunchHits too, so the three
    // move together.
    return Act(Body(), mutant::Punch(), Hovers)
        .On(0, &Tells::Sound, "foe", "roar", 0.8f, 1.3f)
        .On(Frames(mutant::Lunges), &Tells::Sound, "foe", "stone-throw", 1.f, 1.f)
        .On(Frames(mutant::Lunges), &Tells::Effect, "wind blast", HumanBone::Chest, 2.f)
        .On(Frames(mutant::PunchHits), &Tells::Effect, "ember blast", HumanBone::RightHand, 0.4f)
        .On(Frames(mutant::PunchHits), &Tells::Stop, 2.f);
}

// The order of the layers counts: Body is layer 0, which Tells::AttackLayer and MutantLooks::Fall
// read by that number. The names count as well, since AddLights ties its lights to "Shot",
// "Barrage", "Punch", "Blast" and "Dies"; rename a state here and its light has to follow. Hurt is
// additive, so a flinch lies on top of an attack and doesn't break it off.
std::shared_ptr<const StateGraph> States() {
    // States that carry this go back to hovering when they are through. Dies has none: Fall
    // measures his drop by the time of that state, and a return to Hover would start the count
    // anew.
    constexpr Then back{"Hover", 0.3f};
    using game::AnimHashes;
    return std::make_shared<const StateGraph>(
        StateGraph{
            .Parameters = {{AnimHashes::X}, {AnimHashes::Y}},
            // clang-format off
        .Layers = {
            {.Name = "Body",
             .States = {{"Hover",      Along(AnimHashes::Y, {{-1, Drifts(-1, 0)}, {0, Drifts(0, 0)}, {1, Drifts(1, 0)}})},
                        {"Shot",       Shoots(), {}, back},
                        {"Barrage",    Spits(),  {}, back},
                        {"BarrageEnd", Drifts(0, 0), {}, back},
                        {"Blast",      Bursts(), {}, back},
                        {"Punch",      Lunges(), {}, back},
                        {"Stagger",    Act(Body(), mutant::Stagger(), Hovers), {}, back},
                        {"Dies",       Act(Body(), mutant::Dies(), Hovers)}}},
            {.Name = "Hurt",
             .Kind = LayerKind::Additive,
             .States = {{"Null"},
                        {"Hit_Left",  Act(Body(), mutant::FlinchLeft()),  {}, {"Null"}},
                        {"Hit_Right", Act(Body(), mutant::FlinchRight()), {}, {"Null"}}}},
        },
            // clang-format on
        });
}

// ---- what he throws ----

Ref<SceneObject> MakeFireball() {
    const Ref<SceneObject> ball = NewTemplate("fireball");
    modelling::Assemble(FoeDesign{"fireball", Fireball}.Make(modelling::DetailLevel::Near),
                        modelling::Surfaces("fireball"), ball.Raw());
    ball->SetLocalScale(0.6f);  // only what is seen through the flames
    // The flames are children of the ball and take on its scale of 0.6, so at 2.2 they burn at 0.6
    // * 2.2 = 1.32 times their own size.
    for (const char* fire : {"furnace", "ember trail"}) Instantiate(Effect(fire), ball)->SetLocalScale(2.2f);
    const auto flies = ball->Add<game::FireballTrail>();
    flies->Speed = 20;
    flies->Timeout = 5;
    flies->DamageLookup = "fireball";
    flies->destroyParticle = {"effects", "ember hit", 0};
    ball->Add<Homing>();
    return ball;
}

// ---- all of him ----

void SetRules(SuperMutant& mutant) {
    mutant.PivotOffset = -2.6f;  // his chest is at the hero's height
    mutant.SwayStrength = 0.4f;
    mutant.SwaySpeed = 2;
    // One bit for each layer; the shifts bind tighter than the |, so this is the union of ground
    // and buildings.
    mutant.layerMask = 1u << game::Layers::Ground | 1u << game::Layers::Building;
    mutant.CollisionOffset = 3.6f;
    mutant.CollisionCheckDistance = 6;
    // Category, name and place in the list, as MakeAll and Added below lay them down. Rename the
    // fireball there, and this key must change with it.
    mutant.Fireball = {"mutant", "fireball", 0};
    mutant.HealthBar.Name = Say("boss/mutant");
    mutant.HealthBar.Preset = {"hud", "boss", 0};
    mutant.NearBlastDistance = 12;
    // These are the calm values. MutantLooks::TakeHit shortens this cooldown and that of the fire
    // blast once he is half dead: 2.5 becomes 1.625 and 3 becomes 1.95. The one for buildings
    // stays as it is.
    mutant.NearBlastCooldown = 2.5f;
    mutant.FireBlastCooldown = 3;
    mutant.InsideBuildingCooldown = 2.5f;
    mutant.BlastStartSFX = {"foe", "blast-charge"};
    mutant.BlastSFX = {"destruction", "explosion"};
    mutant.NearBlastShake = {"hero", "wall", 0};
    mutant.FireBlastShake = {"impact", "punch", 0};
    mutant.BlastReach = BlastReach;
    mutant.DiesFor = 3.5f;  // he also has to fall
    mutant.Marker = game::GlobalAssets::GenericEnemyMarker;
    mutant.MarkerOffset = {0, 10, 0};
    mutant.Middle = 3.2f;
    mutant.PunchReach = 6;
    mutant.PunchStop = {5, 3.6f};
}

// Three levels: the boss carries agent, targets and rules, the pivot under it carries the
// Opponent, and the figure under that carries Animator, Tells and MutantLooks. MutantLooks finds
// the first two by looking up through its parents and the rest on its own object, so moving a
// component to another level breaks it.
Ref<SceneObject> MakeMutant() {
    const Ref<SceneObject> boss = NewTemplate("mutant"), pivot = NewObject("pivot", boss);
    boss->SetLayer(game::Layers::Npc);
    pivot->SetLocalPosition({0, 3, 0});
    const auto agent = boss->Add<NavAgent>();
    agent->Speed = 9;
    agent->Acceleration = 14;
    agent->Radius = 1.5f;
    const auto target = boss->Add<game::VyrnCombatTarget>();
    // MutantLooks takes the value it finds when it starts as his full health, so with 600 he turns
    // hot at 300.
    target->Health = 600;
    target->Priority = 1;
    target->IncludeChildColliders = true;
    target->SnapClosestPoint = true;
    const auto burns = boss->Add<game::VyrnLaserTarget>();
    burns->IncludeChildColliders = burns->SyncWithVyrnCombat = true;
    burns->DamageTable[game::LaserType::Normal] = 35;  // fists pay for the risk
    const Ref<Animator> figure =
        AddFigure(pivot, FoeDesign{"mutant", Mutant}.Make(modelling::DetailLevel::Near), States());
    // The figure alone is scaled. The pivot's height, the agent's radius and the numbers of the
    // Opponent are not multiplied by Size.
    figure->Object()->SetLocalScale(Size);
    const auto tells = figure->Object()->Add<Tells>();
    tells->Tint = EmberLight;
    tells->AttackLayer = 0;
    figure->Object()->Add<MutantLooks>();
    boss->Add<Frightens>();
    const auto giant = pivot->Add<game::Opponent>();
    // For as long as he flies; Fall sets it anew while he drops.
    giant->Height = 8;
    giant->Distance = 50;
    const auto mutant = boss->Add<SuperMutant>();
    mutant->Pivot = pivot;
    mutant->Animator = figure;
    // Must be set before MutantLooks starts, which reads his health and listens for hits through
    // it.
    mutant->TargetCombat = target;
    SetRules(*mutant);
    return boss;
}

std::vector<game::PrefabHolder::Container> MakeAll() {
    return {{"mutant", {MakeMutant()}}, {"fireball", {MakeFireball()}}};
}

// MakeAll is handed over as a function, not as its result. The category's name is the first part
// of the keys used for Fireball and for Called.
const Category<game::PrefabHolder> Added{"mutant", MakeAll};
const Callable Called{"Mutant", {"mutant", "mutant", 0}, 24, 8};

}  // namespace

// The joints are lent, not given: the pointer leads to the static in Body, and whoever gets it
// must not delete it.
FoeBody MutantBody() {
    return {"mutant", modelling::UsualBones, &Body(), Hovers, Size, {0, 0.25f, 0.3f}, {0, -0.2f, 0}};
}

}  // namespace content::foes
