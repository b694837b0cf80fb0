// The infant as the game meets him: he turns to the hero, crawls after him, and puts his hand where he is. Who hides
// below him is blown away.
#include "game/enemies/InfantBoss.h"

#include "content/Offered.h"
#include "content/effects/Effects.h"
#include "content/foes/Acts.h"
#include "content/foes/Figure.h"
#include "content/foes/Frightens.h"
#include "content/foes/Tells.h"
#include "content/texts/Texts.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/physics/Physics.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/MeshRenderer.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/foundation/tables/Layers.h"
#include "game/hero/VyrnController.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/hero/fight/VyrnLaserTarget.h"
#include "game/session/GameManager.h"
#include "game/view/Opponent.h"

#include <cmath>

namespace content::foes {

using namespace engine;
using game::InfantBoss;

namespace {

constexpr Vec3 Palm{0, -4, 9};     // in the space of a hand
constexpr float HandRadius = 15;   // metres that it takes along
constexpr Name Crawls = "Crawls";  // parameter of his animator
// The values are the positions of the layers in States(), so both must keep the same order.
enum Layer { BodyLayer, AttackLayer, HurtLayer };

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

modelling::Model Figure() { return FoeDesign{"infant", Infant}.Make(modelling::DetailLevel::Near); }

// One set of joints for all his clips and for Landing; static because the clips keep a reference
// to it. Stands is off, so Pose leaves his legs to the tables instead of setting his feet on the
// ground.
const Joints& Body() {
    static const Joints joints = [] {
        Joints made(Figure(), Bones);
        made.Stands = false;
        return made;
    }();
    return joints;
}

void Sits(Puppet& puppet, float seconds) { infant::Crawl(puppet, seconds, 0, 0); }

/// Where his palm comes down, in his own space.
Vec3 Landing(bool left, bool far) {
    // Plays the same table as the clip up to the moment of the blow and follows the bones from the
    // hips to the hand. So the places he aims at move along when somebody changes the table.
    Puppet puppet(Body());
    Sits(puppet, 0);
    infant::Slam(left, far).Play(puppet, infant::SlamHits);
    const BodyPose pose = puppet.Pose();
    HumanBone above = HumanBone::Hips;
    // Pose gives the way of the hips in leg lengths; this makes metres of it again.
    Vec3 place = Body()[above] + pose.Hips * Body().LegLength();
    Quat turn = pose[above];
    for (const HumanBone right :
         {HumanBone::Chest, HumanBone::RightUpperArm, HumanBone::RightLowerArm, HumanBone::RightHand}) {
        const HumanBone bone = left ? MirrorOf(right) : right;
        // A joint is carried by the turns of those above it, while its own turn moves only what
        // comes after. Hence first the place, then the turn.
        place += turn * (Body()[bone] - Body()[above]);
        turn = turn * pose[bone];
        above = bone;
    }
    // Height is dropped, since Play compares places on the ground.
    return (place + turn * Palm) * Vec3(1, 0, 1);
}

// A blow he can choose. State is the name of its state in the graph, which Play hands to Begin, so
// the two must agree.
struct Reach {
    std::string_view State;
    bool Left, Far;
    Vec3 Lands;
};
// The order counts: Play takes entry 1, the far right hand, as the measure of how far he reaches,
// and States() picks the entries by number. Built on the first call, as Landing needs Body().
const std::array<Reach, 4>& Reaches() {
    static const std::array<Reach, 4> all{{{"Right", false, false, Landing(false, false)},
                                           {"Far right", false, true, Landing(false, true)},
                                           {"Left", true, false, Landing(true, false)},
                                           {"Far left", true, true, Landing(true, true)}}};
    return all;
}

// ---- how he plays ----

class InfantPlays : public Component {
public:
    float TurnSpeed = 26;  ///< Degrees a second.
    float Rest = 1.4f;     ///< Seconds between two blows.
    float BlowRadius = 75, BlowForce = 45;

    // ---- for his clips ----
    void Blow();  ///< Who hides below him, flies.

private:
    // Boss and animator are found first, since AddLights needs the bones. The plates report their
    // hits and their end here, the boss his own death.
    void OnStarted() override {
        _boss = Object()->Get<InfantBoss>();
        _figure = Object()->FirstInChildren<Animator>();
        _boss->OnDead.Add(this, &InfantPlays::Dies);
        for (const InfantBoss::Part& part : _boss->Parts) {
            part.combatTarget->OnHit.Add(this, &InfantPlays::Flinches);
            part.combatTarget->OnDead.Add(this, &InfantPlays::Screams);
        }
        AddLights();
    }
    void OnFrame() override {
        if (_boss->IsDead() || !game::VyrnController::Instance()) return;
        PointAtLivingPart();
        BreakHouses();
        if (IsBusy()) {
            // Set anew in each frame of an attack, so the rest counts from its end: 1.4 s, or 0.7
            // s when he is angry.
            _rests = IsAngry() ? Rest / 2 : Rest;
            _figure->Set(Crawls, false);
            return;
        }
        _rests -= Time::Delta();
        Play();
    }

    bool IsBusy() const {
        // A fade that has just begun still has Null as its current state. Without the look at the
        // next one, Play could begin another blow in the following frame.
        return _figure->Next(AttackLayer).Name || _figure->Current(AttackLayer).Name != Name("Null");
    }
    bool IsAngry() const { return _boss->OverallHealth() < 50; }
    void Begin(std::string_view state) {
        // This is the speed of the whole animator and it stays until the next Begin, so he also
        // crawls faster; Play moves him by the same factor.
        _figure->Speed = IsAngry() ? AngrySpeed : 1;
        _figure->CrossFade(Name(state), 0.25f, AttackLayer);
    }

    /// Looks for the hand that comes down nearest to him.
    void Play() {
        constexpr float Misses = 12, Aimed = 5;  // metres, degrees
        // In his own space, without the height: side is then 0 straight ahead and 90 along his x
        // axis.
        const Vec3 hero = Object()->ToLocal(game::VyrnController::Instance()->Object()->Position()) * Vec3(1, 0, 1);
        const float away = glm::length(hero), side = Degrees(std::atan2(hero.x, hero.z));
        const Reach* best = nullptr;
        float least = 1e9f, turn = side;
        for (const Reach& reach : Reaches()) {
            const float by = DeltaAngle(Degrees(std::atan2(reach.Lands.x, reach.Lands.z)), side);
            // Four degrees weigh as much as a metre: a hand that is 6 m and 20 degrees off costs
            // 11 and wins over one that is 9 m and 12 degrees off, which costs 12.
            const float misses = std::abs(glm::length(reach.Lands) - away), cost = misses + std::abs(by) / 4;
            // A wrong angle alone rules no hand out, as he can turn; a distance that is wrong by
            // more than 12 m does.
            if (misses > Misses || cost > least) continue;
            best = &reach;
            least = cost;
            turn = by;
        }
        // No hand comes down at this distance, yet the hero is closer than the far one lands, so
        // crawling on would not help.
        const bool isBelow = !best && away < glm::length(Reaches()[1].Lands);
        _hides = isBelow ? _hides + Time::Delta() : 0;
        // The time adds up only in frames without an attack, and starts again at 0 when the hero
        // gets out. After more than 5 s, and once rested, he blows.
        if (_hides > Patience && _rests <= 0) {
            _hides = 0;
            return Begin("Blows");
        }
        if (best && std::abs(turn) < Aimed && _rests <= 0) return Begin(best->State);

        // Without a fitting hand, turn is still the angle to the hero himself, so he crawls
        // towards him as soon as he faces him within 40 degrees.
        const bool goes = !best && !isBelow && std::abs(turn) < 40;
        // Turning by more than 10 degrees also shows him crawling, on the spot.
        _figure->Set(Crawls, goes || std::abs(turn) > 2 * Aimed);
        const float step = Time::Delta() * _figure->Speed;
        // At most 26 degrees a second, or 32.5 when angry, and no further than needed, so he does
        // not swing past. Up to one degree is left alone.
        if (std::abs(turn) > 1) Object()->Rotate(Vec3(0, std::clamp(turn, -TurnSpeed * step, TurnSpeed * step), 0));
        // One Stride in the time that the clip of Goes lasts, so the figure keeps pace with the
        // ground. The animator's speed is already in step.
        if (goes) Object()->Translate(Object()->Forward() * (infant::Stride / Frames(2 * infant::StepFrames) * step));
    }

    /// There is always one that pulses.
    void PointAtLivingPart() {
        const auto lives = [](const InfantBoss::Part& part) { return part.combatTarget->Health > 0; };
        if (lives(_boss->Parts[size_t(_boss->CurrentActivePart)])) return;
        const auto first = std::ranges::find_if(_boss->Parts, lives);
        // If no part lives, the index stays as it is.
        if (first != _boss->Parts.end()) _boss->CurrentActivePart = int(first - _boss->Parts.begin());
    }
    /// What he leans on gives way.
    void BreakHouses() {
        constexpr float Radius = 24, Every = 0.4f;  // metres, seconds
        // The search takes two physics queries, so it runs every 0.4 s instead of in each frame.
        if ((_looks -= Time::Delta()) > 0) return;
        _looks = Every;
        std::vector<Ref<Collider>> touched;
        for (const HumanBone bone : {HumanBone::Chest, HumanBone::Hips}) {
            Physics::OverlapSphere(touched, _figure->Bone(bone)->Position(), Radius, 1u << game::Layers::Building,
                                   Triggers::Ignored);
            // Bringing down one house may take other colliders of this list along, so each is
            // checked again.
            for (const Ref<Collider>& house : touched)
                if (house) _boss->DestroySpecificBuilding(house);
        }
    }

    void Flinches(float) {
        constexpr float Pause = 0.5f;  // seconds: the beam strikes in every frame
        // The last flinch begins at -1, so that a hit at time 0 still counts.
        if (Time::Now() < _flinches + Pause) return;
        _flinches = Time::Now();
        // On the additive layer, so a blow under way goes on beneath it.
        _figure->Play("Flinch", HurtLayer);
    }
    void Screams() {
        // Breaks off a blow under way, as both use the attack layer. For the same reason it is
        // left out once he is dead: it would replace Dies.
        if (!_boss->IsDead()) Begin("Screams");
    }

    void AddLights() {
        const Ref<Tells> tells = _figure->Object()->Get<Tells>();
        tells->Tint = ColdLight;
        for (const bool left : {false, true}) {
            const Ref<Glow> palm = AddEmber(_figure->Bone(left ? HumanBone::LeftHand : HumanBone::RightHand),
                                            {0, -3, 6}, ColdLight, 40, 0.1f);
            // Each blow gets an entry of its own, and the two of one side share a palm. The light
            // grows from frame 18 to 50, stays until one frame before the blow and is out when the
            // hand lands.
            for (const Reach& reach : Reaches())
                if (reach.Left == left)
                    tells->Lights.push_back({Name(reach.State),
                                             palm,
                                             {{18, 0}, {50, 17}, {infant::SlamHits - 1, 17}, {infant::SlamHits, 0}}});
        }
        const Ref<Glow> mouth = AddEmber(_figure->Bone(HumanBone::Jaw), {0, -1, 18}, ColdLight, 40, 0.1f);
        // Brightest four frames before Blow is called, and out at that moment.
        tells->Lights.push_back({"Blows", mouth, {{0, 0}, {infant::Blows - 4, 12}, {infant::Blows, 0}}});
    }

    void Dies() { StartRoutine(Dying()); }
    /// He sinks down; then nothing holds his bones together any more.
    Routine Dying() {
        constexpr float Lies = 14;  // seconds
        Begin("Dies");
        // Must follow Begin, which may have set the angry speed: the wait below counts the clip at
        // normal speed.
        _figure->Speed = 1;
        co_await Seconds(Frames(infant::Dies().Length()));
        // Else the animator would keep putting the bones where its pose has them, against the
        // bodies they are about to get.
        _figure->SetEnabled(false);
        for (const Ref<MeshRenderer>& bone : _figure->Object()->InChildren<MeshRenderer>()) {
            // Picks the parts that FitColliders gave a hull; a body without a shape would fall
            // through the ground.
            if (!bone->Object()->Get<MeshCollider>()) continue;
            bone->Object()->SetLayer(game::Layers::DestroyedProp);
            const auto body = bone->Object()->Add<RigidBody>();
            body->Mass = 20000;
            body->IsInterpolated = true;
        }
        co_await Seconds(Lies);
        Destroy(Ref<SceneObject>(Object()));
    }

    static constexpr float AngrySpeed = 1.25f, Patience = 5;  // seconds

    Ref<InfantBoss> _boss;
    Ref<Animator> _figure;
    float _rests = 2, _hides = 0, _looks = 0;  // seconds
    double _flinches = -1;                     // game time
};

void InfantPlays::Blow() {
    game::VyrnController& hero = *game::VyrnController::Instance();
    const Vec3 mouth = _figure->Bone(HumanBone::Jaw)->Position(),
               way = hero.Object()->Position() - Object()->Position();
    game::GameManager::ShockWave(mouth, 4, false);
    game::GameManager::CameraShake("hero", "wall", 0);
    // Wave and shaking come at any distance; only within 75 m of his own position is the hero
    // thrown.
    if (glm::length(way) > BlowRadius) return;
    // Forward has length 1 and hardly matters at 20 m, but it gives a direction when the hero
    // stands exactly at his position.
    const Vec3 out = Normalised(way * Vec3(1, 0, 1) + Object()->Forward());
    hero.BigHitReaction(Object()->Position(), (out + Up * 0.2f) * BlowForce, true, false, "knocked back");
}

// ---- his clips ----

Clip Slams(const Reach& reach) {
    // The mark starts with the clip and is told the seconds until the blow. Hand, sounds and stop
    // hang on the same moment, so a change of SlamHits moves them all. OnHandPlace gets 0 for the
    // left hand and 1 for the right.
    constexpr float hits = Frames(infant::SlamHits);
    return Act(Body(), infant::Slam(reach.Left, reach.Far), Sits)
        .On(0, &Tells::Mark, reach.Lands, HandRadius, hits)
        .On(0, &Tells::Sound, "destruction", "groan", 1.f, 0.8f)
        .On(hits, &InfantBoss::OnHandPlace, int(!reach.Left))
        .On(hits, &Tells::Sound, "destruction", "collapse-start", 1.f, 1.f)
        .On(hits, &Tells::Sound, "destruction", "wall", 1.f, 0.7f)
        .On(hits, &Tells::Stop, 3.f);
}

Clip Goes() {
    using namespace infant;
    // Crawl is given the count of steps, which runs from 0 to 2 over the clip.
    Clip clip = Cycle(Body(), Frames(2 * StepFrames),
                      [](Puppet& puppet, float t) { Crawl(puppet, 0, t * 30 / StepFrames, 1); });
    // A hand comes down four frames before its step ends: the left one in the first step, the
    // right one in the second.
    for (const auto& [frame, hand] :
         {std::pair(StepFrames - 4, HumanBone::LeftHand), std::pair(2 * StepFrames - 4, HumanBone::RightHand)})
        clip.On(Frames(frame), &Tells::GroundEffect, "giant slam", hand, 2.f)
            .On(Frames(frame), &Tells::Sound, "foe", "giant-step", 1.f, 0.8f);
    return clip;
}

// Blows and screams fade back to Null, the name that IsBusy looks for: under another name he would
// stay busy. Dies has no way back, so he remains down. Flinch has no stance, because it is added
// to what the layers before it show.
std::shared_ptr<const StateGraph> States() {
    constexpr Then back{"Null", 0.4f};
    const auto& reaches = Reaches();
    const auto screams = [](float pitch) {
        return Act(Body(), infant::Screams(), Sits).On(0, &Tells::Sound, "foe", "roar", 1.f, pitch);
    };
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
                        {reaches[0].State, Slams(reaches[0]), {}, back},
                        {reaches[1].State, Slams(reaches[1]), {}, back},
                        {reaches[2].State, Slams(reaches[2]), {}, back},
                        {reaches[3].State, Slams(reaches[3]), {}, back},
                        {"Screams", screams(0.7f), {}, back},
                        {"Blows",   screams(0.6f).On(Frames(infant::Blows), &InfantPlays::Blow), {}, back},
                        {"Dies",    Act(Body(), infant::Dies(), Sits)
                                        .On(0, &Tells::Sound, "foe", "roar", 1.f, 0.5f)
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
        // The plate is the surface this smoke comes from; until one is set, nothing happens.
        const Ref<Renderer> plate = Object()->Get<ParticleSystem>()->Shape.Surface;
        if (!plate || _landed) return;
        const float speed = plate->Object()->Get<RigidBody>()->Velocity().y;
        // Fast in the last frame, and more than half of it lost in this one: from -20 to -6 m/s is
        // a landing, from -20 to -15 is not. Falls of up to 12 m/s are ignored.
        if (_speed < -12 && speed > _speed / 2) {
            _landed = true;
            const Vec3 here = OnGround(plate->WorldBounds().Center);
            ShowEffect("giant hand", here, 0.7f);
            game::GameManager::CameraShake("hero", "knee", 0);
        }
        _speed = speed;
    }
    float _speed = 0;
    bool _landed = false;
};

/// Dust of the street, wherever above it this appears.
class Settles : public Component {
    // Done at the start, when the place where it appears is known, not in the template.
    void OnStarted() override { Object()->SetPosition(OnGround(Object()->Position())); }
};

Ref<ParticleSystem> SmokeOf(std::string_view effect, bool settles) {
    const Ref<SceneObject> object = NewTemplate(std::string(effect) + " of a giant");
    // The boss holds a single ParticleSystem, so one sits at the top and the effect hangs below
    // it.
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
    // On the same object as the smoke, because there it looks for the plate.
    dust->Add<Thuds>();
    return smoke;
}

/// A box would stand out by metres.
void FitColliders(const Ref<SceneObject>& figure) {
    for (const Ref<MeshRenderer>& part : figure->InChildren<MeshRenderer>(true)) {
        part->Object()->Get<BoxCollider>()->SetEnabled(false);
        const auto hull = part->Object()->Add<MeshCollider>();
        // A body that moves needs a convex shape, and Dying makes bodies of these parts.
        hull->SetConvex(true);
        hull->SetMesh({part->Mesh, &part->Mesh->Data()});
    }
}

InfantBoss::Part AddPlate(const Ref<SceneObject>& plate) {
    // At these numbers a plate lasts 90 / 80, a little over a second, in the beam.
    constexpr float Health = 90, Burns = 80;  // a second
    const auto target = plate->Add<game::VyrnCombatTarget>();
    target->Health = Health;
    target->SnapClosestPoint = true;
    target->HitImpact = {"destruction", "wall"};
    const auto beam = plate->Add<game::VyrnLaserTarget>();
    beam->SyncWithVyrnCombat = true;
    beam->VyrnCombatHitSFX = false;
    beam->DamageTable[game::VyrnLaserTarget::LaserType::Normal] = Burns;
    return {target, plate->Get<MeshRenderer>()};
}

Ref<SceneObject> PartOf(SceneObject& figure, std::string_view name) {
    for (const Ref<MeshRenderer>& part : figure.InChildren<MeshRenderer>(true))
        if (part->Object()->Name == name) return part->Object();
    // Empty if no part has this name, so plates and hands must be called here as they are in the
    // model.
    return {};
}

// The figure comes first, as hulls, plates and palms are attached to its parts. The boss needs his
// plates before InfantPlays starts, which listens to each of them. Their order in InfantPlates is
// what CurrentActivePart counts.
Ref<SceneObject> MakeInfant() {
    const Ref<SceneObject> all = NewTemplate("infant");
    const Ref<Animator> animator = AddFigure(all, Figure(), States(), Bones);
    SceneObject& figure = *animator->Object();
    figure.Add<Tells>();
    FitColliders(&figure);
    const auto boss = all->Add<InfantBoss>();
    for (const char* plate : InfantPlates) boss->Parts.push_back(AddPlate(PartOf(figure, plate)));
    // The same offset as in Landing, and below the same HandRadius as in Slams, so that the damage
    // matches the mark on the ground.
    const auto palm = [&](const char* hand) {
        const Ref<SceneObject> object = NewObject("palm", PartOf(figure, hand));
        object->SetLocalPosition(Palm);
        return object;
    };
    boss->LeftHand = palm("hand left"), boss->RightHand = palm("hand right");
    boss->EffectRadius = 400;
    boss->DamageRadius = HandRadius;
    boss->HandHeight = 45;  // it comes from far above
    boss->SlamSmoke = SmokeOf("giant hand", true);
    boss->SlamWater = SmokeOf("big splash", false);
    boss->DetatchSmoke = DustOfPlate();
    boss->DetatchSFX = {"foe", "part-off"};
    boss->HandShake = {"hero", "wall", 0};
    boss->HealthBar.Name = Say("boss/infant");
    boss->HealthBar.Preset = {"hud", "boss", 0};
    all->Add<InfantPlays>();
    all->Add<Frightens>()->Radius = 160;
    const auto giant = all->Add<game::Opponent>();
    giant->Height = 80;
    giant->Distance = 170;
    return all;
}

const Category<game::PrefabHolder> Added{
    "infant", +[] {
        return std::vector<game::PrefabHolder::Container>{{"infant", {MakeInfant()}}};
    }};
const Callable Called{"Infant", {"infant", "infant", 0}, 125, 30};

}  // namespace
}  // namespace content::foes
