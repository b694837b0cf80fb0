// The infant as the game meets him: his clips, his armour, and what becomes of it.
#include "game/enemies/InfantBoss.h"

#include "content/Offered.h"
#include "content/effects/Effects.h"
#include "content/foes/Acts.h"
#include "content/foes/Bodies.h"
#include "content/foes/Figure.h"
#include "content/foes/Frightens.h"
#include "content/foes/Tells.h"
#include "content/foes/infant/InfantLooks.h"
#include "content/texts/Texts.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/MeshRenderer.h"
#include "game/enemies/InfantMind.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/hero/fight/VyrnLaserTarget.h"
#include "game/view/CameraFeel.h"
#include "game/view/Opponent.h"

namespace content::foes {

using namespace engine;
using game::InfantBoss, game::InfantMind;

namespace {

// The mind's own name for the parameter, so that the graph below listens to the very one that it
// sets.
constexpr Name Crawls = InfantMind::Crawls;

// ---- what he does ----

constexpr modelling::BoneOfPart Bones[] = {
    {"body", HumanBone::Hips},
    {"chest", HumanBone::Chest},
    {"head", HumanBone::Head},
    {"jaw", HumanBone::Jaw},
    {"key", HumanBone::Spine},
    {"arm left", HumanBone::LeftUpperArm},
    {"arm right", HumanBone::RightUpperArm},
    {"forearm left", HumanBone::LeftLowerArm},
    {"forearm right", HumanBone::RightLowerArm},
    {"hand left", HumanBone::LeftHand},
    {"hand right", HumanBone::RightHand},
    {"thigh left", HumanBone::LeftUpperLeg},
    {"thigh right", HumanBone::RightUpperLeg},
    {"shin left", HumanBone::LeftLowerLeg},
    {"shin right", HumanBone::RightLowerLeg},
};

// Builds the whole model anew on each call.
modelling::Model Figure() { return FoeDesign{"infant", Infant}.Make(modelling::DetailLevel::Near); }

const Joints& Body() {
    // Built on the first call and kept for good. The clips all share it, and InfantBody hands out
    // its address.
    static const Joints joints = [] {
        Joints made(Figure(), Bones);
        made.Stands = false;
        return made;
    }();
    return joints;
}

// With a weight of 0 the limbs stay at rest, while breath, tilting head and key go on. The attacks
// are laid over this too.
void Sits(Puppet& puppet, float seconds) { infant::Crawl(puppet, seconds, 0, 0); }

// ---- his clips ----

/// A hand comes down.
Clip& Lands(Clip& clip, bool left, float frame, float stands) {
    // The hand is passed as a number: 0 is the left, 1 the right. All four events share the frame
    // of the blow, so dust, noise and the pause come together.
    return clip.On(Frames(frame), &InfantBoss::OnHandPlace, int(!left))
        .On(Frames(frame), &Tells::Sound, "destruction", "collapse-start", 1.f, 1.f)
        .On(Frames(frame), &Tells::Sound, "destruction", "wall", 1.f, 0.7f)
        .On(Frames(frame), &Tells::Stop, stands);
}

Clip Slaps(bool left) {
    Clip clip = Act(Body(), infant::Slam(left), Sits);
    // The aim is taken on the first frame and lasts until the hand lands, so the player has the
    // whole swing as a warning.
    clip.On(0, &InfantMind::Aim, left, Frames(infant::SlamHits))
        .On(0, &Tells::Sound, "destruction", "groan", 1.f, 0.8f);
    return Lands(clip, left, infant::SlamHits, 3);
}

/// One hand after the other, then both at once.
Clip Rages() {
    using namespace infant;
    Clip clip = Act(Body(), Rage(), Sits);
    clip.On(0, &Tells::Sound, "foe", "roar", 1.f, 0.8f);
    // The right hand begins, as in the motion Rage(); the two have to agree, or the dust rises
    // under the wrong hand.
    bool left = false;
    for (const float hits : RageHits) {
        // Each blow is announced RageWarns frames ahead, so none may come earlier in the clip than
        // that.
        clip.On(Frames(hits - RageWarns), &InfantMind::Aim, left, Frames(RageWarns));
        Lands(clip, left, hits, 1);
        left = !left;
    }
    clip.On(Frames(RageEnds - RageWarns), &InfantMind::AimBoth, Frames(RageWarns));
    // The left hand brings the sounds and the pause for both. The right one is only placed, in the
    // line after, or everything would be heard twice.
    Lands(clip, true, RageEnds, 4);
    return clip.On(Frames(RageEnds), &InfantBoss::OnHandPlace, 1);
}

Clip Goes() {
    using namespace infant;
    // Two steps make a cycle, one for each hand, because Crawl changes sides with every whole
    // step. The time it gets stays 0: breath and head keep a rhythm of their own and would jump
    // where the loop closes.
    Clip clip = Cycle(Body(), Frames(2 * StepFrames),
                      [](Puppet& puppet, float t) { Crawl(puppet, 0, t * 30 / StepFrames, 1); });
    // Four frames before each step ends. The left hand is first, as it is the one that Crawl
    // swings in step 0.
    for (const auto& [frame, hand] :
         {std::pair(StepFrames - 4, HumanBone::LeftHand), std::pair(2 * StepFrames - 4, HumanBone::RightHand)})
        clip.On(Frames(frame), &Tells::GroundEffect, "giant slam", hand, 2.f)
            .On(Frames(frame), &Tells::Sound, "foe", "giant-step", 1.f, 0.8f);
    return clip;
}

std::shared_ptr<const StateGraph> States() {
    // Attacks fade back to the empty state, which lets the body layer show again. "Dies" has no
    // such way back, so he stays down.
    constexpr Then back{"Null", 0.4f};
    const auto screams = [](float pitch) {
        return Act(Body(), infant::Screams(), Sits).On(0, &Tells::Sound, "foe", "roar", 1.f, pitch);
    };
    // The body layer switches by itself between sitting and crawling, following the parameter. The
    // flinch is additive and is made without Sits, since breathing would otherwise be added a
    // second time.
    return std::make_shared<const StateGraph>(
        StateGraph{
            .Parameters = {{Crawls, ParameterKind::Bool}},
            // clang-format off
        .Layers = {
            {.Name = "Body",
             .States = {{"Sits", Cycle(Body(), infant::Breath, Sits)},
                        {"Goes", Goes()}},
             .Transitions = {{"Sits", "Goes", 0.5f, Is(Crawls)},
                             {"Goes", "Sits", 0.6f, !Is(Crawls)}}},
            {.Name = "Attacks",
             .States = {{"Null"},
                        {"Right",   Slaps(false), {}, back},
                        {"Left",    Slaps(true), {}, back},
                        {"Rages",   Rages(), {}, {"Null", 0.8f}},
                        {"Screams", screams(0.7f), {}, back},
                        {"Blows",   screams(0.6f).On(Frames(infant::Blows), &InfantMind::Blow), {}, back},
                        {"Dies",    Act(Body(), infant::Dies(), Sits)
                                        .On(0, &Tells::Sound, "foe", "roar", 1.f, 0.5f)
                                        .On(Frames(infant::Bursts), &InfantLooks::Burst)
                                        .On(Frames(infant::Sinks), &Tells::GroundEffect, "giant hand", HumanBone::Chest, 1.6f)
                                        .On(Frames(infant::Sinks), &Tells::Sound, "destruction", "collapse-start", 1.f, 0.7f)}}},
            {.Name = "Hurt",
             .Kind = LayerKind::Additive,
             .States = {{"Null"},
                        {"Flinch", Act(Body(), infant::Flinch()), {}, {"Null"}}}},
        },
            // clang-format on
        });
}

// ---- all of him ----

/// Falls with a plate, and shows how it lands.
class Thuds : public Component {
    void OnFrame() override {
        // The plate is the surface that the dust rises from. Until one is set there is nothing to
        // watch.
        const Ref<Renderer> plate = Object()->Get<ParticleSystem>()->Shape.Surface;
        if (!plate || _landed) return;
        const float speed = plate->Object()->Get<RigidBody>()->Velocity().y;
        // Landing shows as a sudden loss of falling speed: from -20 to -8 within a frame counts,
        // from -20 to -11 doesn't. Falls slower than 12 are ignored.
        if (_speed < -12 && speed > _speed / 2) {
            _landed = true;
            const Vec3 here = OnGround(plate->WorldBounds().Center);
            ShowEffect("giant hand", here, 0.7f);
            game::CameraFeel::CameraShake("hero", "knee", 0);
        }
        // Kept for the next frame, which compares its own speed with this one.
        _speed = speed;
    }
    float _speed = 0;
    bool _landed = false;
};

/// Dust of the street, if that is below.
class Settles : public Component {
    void OnStarted() override {
        const Vec3 here = Object()->Position(), ground = OnGround(here);
        Object()->SetPosition(ground);
        // Compares with the height from before the move. Where the ground lies above the hand, the
        // hand is beneath it and no dust is shown.
        if (ground.y > here.y) Object()->SetActive(false);
    }
};

Ref<ParticleSystem> SmokeOf(std::string_view effect, bool settles) {
    const Ref<SceneObject> object = NewTemplate(std::string(effect) + " of a giant");
    // An empty system on the outer object stands for the whole effect, which hangs below it. That
    // gives the boss one thing to start, with a duration that doesn't depend on the effect.
    const auto first = object->Add<ParticleSystem>();
    first->Duration = 4;
    if (settles) object->Add<Settles>();
    Instantiate(Effect(effect), object);
    return first;
}

Ref<ParticleSystem> DustOfPlate() {
    const Ref<SceneObject> dust = Instantiate(Effect("landing"), NewTemplate("dust of a plate"));
    const auto smoke = dust->Get<ParticleSystem>();
    smoke->Duration = 5;
    // Has to sit on the same object as the smoke, because it asks its own object for the particle
    // system.
    dust->Add<Thuds>();
    return smoke;
}

/// A box would stand out by metres. Between his ribs one can strike what pulses behind them.
void FitColliders(const Ref<SceneObject>& figure) {
    for (const Ref<MeshRenderer>& part : figure->InChildren<MeshRenderer>(true)) {
        // Counts on every part with a mesh having a box already.
        part->Object()->Get<BoxCollider>()->SetEnabled(false);
        const auto hull = part->Object()->Add<MeshCollider>();
        hull->SetConvex(true);
        hull->SetMesh({part->Mesh, &part->Mesh->Data()});
        // A convex hull closes all gaps, so one round the chest would wall up the spaces between
        // the ribs.
        hull->SetEnabled(part->Object()->Name != "chest");
    }
}

InfantBoss::Part AddPlate(const Ref<SceneObject>& plate) {
    // The beam alone needs about 1.4 seconds for a plate: 115 / 80.
    constexpr float Health = 115, Burns = 80;  // a second
    const auto target = plate->Add<game::VyrnCombatTarget>();
    target->Health = Health;
    target->SnapClosestPoint = true;
    target->HitImpact = {"destruction", "wall"};
    const auto beam = plate->Add<game::VyrnLaserTarget>();
    beam->SyncWithVyrnCombat = true;
    beam->VyrnCombatHitSFX = false;
    beam->DamageTable[game::LaserType::Normal] = Burns;
    return {target, plate->Get<MeshRenderer>()};
}

Ref<SceneObject> PartOf(SceneObject& figure, std::string_view name) {
    // Gives the first part of that name, or an empty reference. The callers use the result
    // unchecked, so the names of plates and hands must match those in the model.
    for (const Ref<MeshRenderer>& part : figure.InChildren<MeshRenderer>(true))
        if (part->Object()->Name == name) return part->Object();
    return {};
}

Ref<SceneObject> MakeInfant() {
    const Ref<SceneObject> all = NewTemplate("infant");
    // The figure comes first: colliders, plates, palms and the face are all attached to its parts.
    const Ref<Animator> animator = AddFigure(all, Figure(), States(), Bones);
    SceneObject& figure = *animator->Object();
    figure.Add<Tells>();
    FitColliders(&figure);
    const auto boss = all->Add<InfantBoss>();
    // The boss's parts stand in the order of InfantPlates.
    for (const char* plate : InfantPlates) boss->Parts.push_back(AddPlate(PartOf(figure, plate)));
    const auto palm = [&](const char* hand) {
        // A child of the hand, so it follows every blow without further work.
        const Ref<SceneObject> object = NewObject("palm", PartOf(figure, hand));
        object->SetLocalPosition(InfantMind::Palm);
        return object;
    };
    boss->LeftHand = palm("hand left"), boss->RightHand = palm("hand right");
    boss->EffectRadius = 400;
    boss->DamageRadius = 12;
    boss->HandHeight = 24;
    boss->SlamSmoke = SmokeOf("giant hand", true);
    boss->SlamWater = SmokeOf("big splash", false);
    boss->DetatchSmoke = DustOfPlate();
    boss->WaterLoop = Instantiate(Effect("surf"), all)->Get<ParticleSystem>();
    boss->WaterLoop->PlaysWhenEnabled = false;
    boss->DetatchSFX = {"foe", "part-off"};
    // Taken from the motion itself, so a longer death keeps him there for longer.
    boss->DiesFor = Frames(infant::Dies().Length());
    boss->HandShake = {"hero", "wall", 0};
    boss->HealthBar.Name = Say("boss/infant");
    boss->HealthBar.Preset = {"hud", "boss", 0};
    const auto heart = NewObject("heart", all)->Add<game::VyrnCombatTarget>();
    heart->Priority = -1;  // nobody can strike it
    heart->DontSnap = true;
    // Distance of one cycle divided by its time, which keeps the hands from sliding: a stride of
    // 30 in 2 seconds would give 15. Change the steps and the speed follows.
    all->Add<InfantMind>()->CrawlSpeed = infant::Stride / Frames(2 * infant::StepFrames);
    all->Add<InfantLooks>()->Heart = heart;
    all->Add<Frightens>()->Radius = 160;
    // On the head bone, so it moves along when he rears up or sinks.
    const auto face = animator->Bone(HumanBone::Head)->Add<game::Opponent>();
    face->Height = 42;  // up to his crown
    face->Distance = 170;
    return all;
}

// The plus turns the lambda into a plain function pointer. He is built when that function is
// called, not when the entry is made.
const Category<game::PrefabHolder> Added{
    "infant", +[] {
        return std::vector<game::PrefabHolder::Container>{{"infant", {MakeInfant()}}};
    }};
const Callable Called{"Infant", {"infant", "infant", 0}, 125, 30};

}  // namespace

// Hands out pointers to Bones and Body(), which both last as long as the program.
FoeBody InfantBody() { return {"infant", Bones, &Body(), Sits, 1, {0, 16, 40}, InfantMind::Palm}; }

}  // namespace content::foes
