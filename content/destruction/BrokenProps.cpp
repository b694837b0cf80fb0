/*
 * Breaks the things of the street. A table tells how each kind goes, and for each kind a few ways
 * of breaking are computed once and shared by all its remains. TemplatesOf makes one object per
 * way, pointing at the shared asset; OnCreated sees that its motion is finished, and OnStarted
 * adds effect, sound and whatever follows, such as a trunk hitting the street or debris sinking
 * with a roof. MakeBreakable is the other end: it gives a standing thing's collider the health,
 * targets and template name from the same table.
 */
#include "content/destruction/BrokenProps.h"

#include "content/destruction/BentPost.h"
#include "content/destruction/BrokenModel.h"
#include "content/destruction/Materials.h"
#include "content/effects/Effects.h"
#include "content/effects/Upwards.h"
#include "content/modelling/Inks.h"
#include "content/props/Leaves.h"
#include "content/props/RunningPictures.h"
#include "engine/core/Guard.h"
#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/physics/Physics.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/Texture.h"
#include "engine/render/particles/ParticleSystem.h"
#include "game/city/WorldManager.h"
#include "game/city/drawing/CityRenderers.h"
#include "game/city/grid/ChunkCollector.h"
#include "game/destruction/BillboardDestruction.h"
#include "game/destruction/PropDestruction.h"
#include "game/destruction/fracture/FractureCellVATPlayer.h"
#include "game/destruction/props/PropFadeout.h"
#include "game/destruction/props/TearsOut.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/foundation/tables/Layers.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/hero/fight/VyrnLaserTarget.h"
#include "game/hero/laser/BlowParticles.h"
#include "game/population/CityAliveManager.h"
#include "game/session/GameManager.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <span>

namespace content {

using namespace engine;

namespace {

using enum StaticRendererType;
using enum modelling::DetailLevel;

// More ways mean more variety, but also one more recorded motion for every kind in the table.
constexpr int Ways = 3;

/// How a kind of thing breaks.
struct Manner {
    // Rows are filled by position and may stop early, the rest keeping the defaults below. A
    // hedge, for example, ends after its force and so has health 1, does not break at a touch and
    // shows its effect for 4 seconds.
    StreetThing Kind;
    const char *Sound, *Effect;  ///< The effect is at a share of its height.
    float EffectAt = 0.3f;
    bool Topples = false;
    // Force matters only to kinds that burst; Topple takes none.
    float Force = 1, Health = 1;
    bool AtTouch = false, Explodes = false;
    float EffectLasts = 4;  ///< Seconds.
    // Lowers the ground for the pieces. With 10 they fall to 10 m below the thing's own foot, and
    // OnStarted does not look for a roof under them.
    float Hangs = 0;        ///< Metres over the street.
};
// clang-format off
constexpr Manner Manners[] = {
    {Tree,                    "wood",  "leaves",      0.7f, true,  0.6f},
    {PalmTree,                "wood",  "leaves",      0.9f, true,  0.6f},
    {Bush,                    "wood",  "leaves",      0.5f, false, 0.7f, 1, true},
    {Hedge,                   "wood",  "leaves",      0.5f, false, 0.7f},
    {Pole,                    "metal", "power sparks",0.9f, true,  0.5f},
    {Antenna,                 "metal", "power sparks",0.9f, true,  0.5f},
    {Umbrella,                "wood",  "smoke puff",  0.8f, true,  0.8f, 1, true},
    {Bench,                   "wood",  "splinters",   0.3f, false, 1},
    {DeckChair,               "wood",  "splinters",   0.3f, false, 1,    1, true},
    {Fence,                   "wood",  "splinters",   0.5f, false, 0.8f},
    {FireHydrant,             "metal", "water jet",   0.1f, false, 1.2f, 1, false, false, 9},
    {WaterTank,               "wood",  "splash",      0.5f, false, 0.9f, 2},
    {MailBox,                 "metal", "paper",       0.6f, false, 1.1f},
    {TrashBin,                "metal", "paper",       0.6f, false, 1.1f},
    {GarbageBag,              "wood",  "paper",       0.3f, false, 0.7f, 1, true},
    {Dumpster,                "metal", "paper",       0.8f, false, 0.7f, 2},
    {Container,               "metal", "power sparks",0.5f, false, 0.6f, 3},
    {RoofVent,                "metal", "smoke puff",  0.5f, false, 1},
    {RooftopAccess,           "metal", "smoke puff",  0.5f, false, 0.8f, 2},
    {SkyLight,                "glass", "smoke puff",  0.5f, false, 0.9f},
    {Billboard,               "metal", "splinters",   0.7f, true,  0.7f, 2},
    {AnimatedBillboard,       "glass", "ember blast", 0.5f, false, 0.9f, 2, false, true},
    {CornerAnimatedBillboard, "glass", "ember blast", 0.5f, false, 0.9f, 2, false, true, 4, 10},
    {TrainTrack,              "metal", "power sparks",0.5f, false, 0.6f, 3},
    {Furniture::Planter,        "wall",  "leaves",      0.7f, false, 0.9f},
    {Furniture::Kiosk,          "wood",  "paper",       0.4f, false, 1.1f},
    {Furniture::CafeTable,      "wood",  "splinters",   0.5f, false, 1,    1, true},
    {Furniture::FlowerBox,      "wood",  "leaves",      0.5f, false, 0.8f, 1, true},
    {Furniture::LifeguardTower, "wood",  "splinters",   0.6f, true,  0.7f},
    {Furniture::Signal,         "metal", "power sparks",0.9f, true,  0.5f},
    {Furniture::Pennants,       "wood",  "feathers",    0.8f, false, 0.3f, 1, true},
    {Furniture::Banner,         "metal", "smoke puff",  0.1f, true,  0.5f},
    {Furniture::Stall,          "wood",  "splinters",   0.4f, false, 1.2f},
    {Furniture::Gravestone,     "wall",  "smoke puff",  0.5f, false, 0.8f},
};
// clang-format on
const Manner* MannerOf(StreetThing kind) {
    // Null means that this kind does not break. Otherwise the pointer leads into the constant
    // table and stays valid.
    const auto found = std::ranges::find(Manners, kind, &Manner::Kind);
    return found == std::end(Manners) ? nullptr : found;
}

const char* NameOf(StreetThing thing) {
    // A StreetThing holds one of two enums. The generic lambda is compiled for each, and each
    // picks its own overload of DesignOf.
    return std::visit([](auto kind) { return DesignOf(kind).Name; }, thing);
}
std::shared_ptr<Material> MaterialOf(StreetThing thing) {
    return std::visit([](auto kind) { return PropMaterial(kind); }, thing);
}
float HeightOf(StreetThing thing) {
    // From the foot, at height 0, to the highest point of the near mesh.
    return std::visit([](auto kind) { return DesignOf(kind).Mesh(Near)->Bounds().Max().y; }, thing);
}

/// Its crown becomes branches with many small lumps of leaves.
Model WithLooseLeaves(const Model& tree) {
    // The parts called "leaves" made here are those that BrokenModel scatters and withers.
    constexpr int Lumps = 9;
    constexpr Vec3 Fork(0, 2.6f, 0);
    Model loose(Model::Build::InPieces);
    // The first part is not taken over, so the tree must have at least one.
    for (const Model::Part& part : std::span(tree.Parts).subspan(1)) {
        if (!part.Name.starts_with("crown")) {
            loose.Parts.push_back(part);
            continue;
        }
        const Vec3 size = part.Form.High() - part.Form.Low();
        // Runs from the fork through the middle of the crown and on by 0.3 of that distance: with
        // a pivot 2 m above the fork, the branch is 2.6 m long.
        loose.Piece("branch",
                    modelling::Bar(Fork, part.Pivot + (part.Pivot - Fork) * 0.3f, 0.08f, modelling::ink::Bark));
        for (int i = 0; i < Lumps; ++i) {
            // Spreads nine lumps evenly over a ball: the heights go from 8/9 down to -8/9 in steps
            // of 2/9, and each lump is 2.4 radians further round. The size of the crown then
            // stretches the ball.
            const float height = 1 - float(2 * i + 1) / Lumps;
            const Vec3 out = modelling::Polar(std::sqrt(1 - height * height), 2.4f * float(i), height);
            loose.Piece("leaves",
                        modelling::Crown(part.Pivot + out * size * 0.3f, size * 0.45f, i, 9, modelling::ink::Leaf));
        }
    }
    return loose;
}

// Gives 0.5, 2.59 and 4.69 radians. HitGround uses it again to find where the top comes down, so
// recording and routine must share it.
float AzimuthOf(int way) { return 2 * Pi * float(way) / Ways + 0.5f; }

Fracture Break(const Manner& manner, int way) {
    // Lives until the function ends, so it also spans the lumps of leaves that are modelled after
    // the design itself.
    const modelling::DetailScope scope(Near);
    const Model model =
        std::visit([](auto kind) { return DesignOf(kind).Make(Near, Model::Build::InPieces); }, manner.Kind);
    BrokenModel broken(manner.Kind == StreetThing(Tree) ? WithLooseLeaves(model) : model);
    // Must be set before the motion is recorded, since the pieces come to rest at this height.
    broken.Ground = -manner.Hangs;
    const float azimuth = AzimuthOf(way);
    if (manner.Topples)
        broken.Topple(azimuth);
    else
        broken.Burst(azimuth, manner.Force);
    // A member of a local is not moved on return by itself; without this the whole recording would
    // be copied.
    return std::move(broken.Pieces);
}

// ---- all kinds ----

std::shared_ptr<Material> BrokenMaterial(StreetThing kind) {
    // One material per kind, shared by its ways. It is a copy, so the switches below leave the
    // unbroken things alone.
    static std::map<StreetThing, std::shared_ptr<Material>> made;
    std::shared_ptr<Material>& material = made[kind];
    if (!material) {
        material = WithMotion(MaterialOf(kind)->Copy());
        material->SetKeyword("BROKEN", true);
        material->Set("Sway", 0.f);
        material->Set("CrackCount", 0);
        material->Set("Picture", std::shared_ptr<const Texture>(RunningPictures().front()));
    }
    return material;
}

struct Broken {
    // Exists from the start, though still empty. Templates can hold it already, and the pieces are
    // filled into this very object later.
    std::shared_ptr<game::FractureCellVATAsset> Asset = std::make_shared<game::FractureCellVATAsset>();
    FractureToCome Pieces;

    // The second function keeps `this`, so a Broken must not move once it is made; the map
    // therefore holds pointers. The manner is kept by reference and has to be a row of the
    // constant table.
    Broken(const Manner& manner, int way)
        : Pieces([&manner, way] { return Break(manner, way); },
                 [this, &manner](const Fracture& made) {
        constexpr float Around = 12;
        made.Fill(*Asset, BrokenMaterial(manner.Kind), Vec3(-Around, 0, -Around), Vec3(Around));
          }) {}
};

Broken& Of(StreetThing kind, int way) {
    // The first call starts every kind in every way, not just the one asked for. A kind outside
    // the table makes `at` throw.
    static const auto all = [] {
        std::map<std::pair<StreetThing, int>, std::unique_ptr<Broken>> list;
        for (const Manner& manner : Manners)
            for (int i = 0; i < Ways; ++i) list[{manner.Kind, i}] = std::make_unique<Broken>(manner, i);
        return list;
    }();
    return *all.at({kind, way});
}

}  // namespace

// Comes before OnStarted, so the pieces for this kind and way are in the asset by the time the
// remains get going.
void BrokenProp::OnCreated() { Of(Kind, Way).Pieces.Finish(); }

void BrokenProp::OnStarted() {
    constexpr float LoudWithin = 6, HeardWithin = 120, Storey = 4, OnAnother = 2;  // metres
    // Not checked for null: a template exists only for kinds in the table, as TemplatesOf would
    // have thrown for others.
    const Manner& manner = *MannerOf(Kind);
    const bool isStacked = Kind == StreetThing(Container);
    const Vec3 here = Object()->Position();
    ShowEffect(here + Up * (HeightOf(Kind) * manner.EffectAt));
    game::WorldManager::OnReset.Add(this, [this] { Destroy(Object()); });
    game::CityAliveManager::Scare(here, manner.AtTouch ? 3 : 12);  // who sits on it gets up
    if (manner.Topples) StartRoutine(HitGround());
    if (Kind == StreetThing(FireHydrant)) StartRoutine(Hiss(manner.EffectLasts));
    // Higher than a storey means it lay on a roof, and a container above 2 m lay on another one.
    // What hangs over the street is left out, because its recorded motion already goes all the way
    // down.
    if (here.y > (isStacked ? OnAnother : Storey) && manner.Hangs == 0) StartRoutine(FallWithRoof());
    if (isStacked) StartRoutine(TakeStackAlong());
    if (isStacked && here.y > OnAnother)  // or its pieces might come to lie in those of the lower one
        Object()->SetRotation(Object()->Rotation() * AngleAxis(180, Up));
    game::AudioPlayer::PlayAudio(game::AudioSelector("destruction", manner.Sound), here, 1, Random::Range(0.9f, 1.1f),
                                 LoudWithin, HeardWithin);
}

void BrokenProp::ShowEffect(Vec3 at) {
    const Manner& manner = *MannerOf(Kind);
    const Ref<SceneObject> design = Effect(manner.Effect);
    // The effect keeps the turn that Upwards gives for its design, not that of the broken thing.
    const Ref<SceneObject> effect = Instantiate(design, Pose{at, Upwards(design)});
    Destroy(effect, manner.EffectLasts);
    if (std::string_view(manner.Effect) == "leaves")  // of its own colour
        if (const Material::ByPlace color = MaterialOf(Kind)->FindByPlace("Trim")) {
            // The colour depends on the place, so the leaves match the very plant that stood here.
            // The effect's own colours are emptied first, leaving the tint to decide.
            const Ref<ParticleSystem> leaves = effect->Get<ParticleSystem>();
            leaves->Colors = {};
            leaves->Tints = {Color::From(color(Object()->Position()))};
        }
}

/// As long as the water lasts.
Routine BrokenProp::Hiss(float seconds) {
    constexpr float Volume = 0.7f, LoudWithin = 4, HeardWithin = 70, FadesFor = 1;  // metres, seconds
    const Ref<AudioSource> water = game::AudioPlayer::PlayAudio("destruction", "jet-loop", 0, Object()->Position(),
                                                                Volume, 1, LoudWithin, HeardWithin, true);
    // Runs also when the routine is dropped half way, as when the remains are destroyed early;
    // otherwise the looping sound would go on.
    const Finally quiet([=] {
        if (water) Destroy(water->Object());
    });
    // The fade is part of the given time: 9 seconds of water are 8 at full volume and 1 fading.
    co_await Seconds(double(seconds - FadesFor));
    if (water) co_await game::AudioPlayer::FadeOutRoutine(water, FadesFor, false);
}

/// What it falls on breaks as well.
Routine BrokenProp::HitGround() {
    constexpr float Top = 0.65f, Above = 0.8f, Breaks = 1.6f;  // of its height; metres
    const float height = HeightOf(Kind);
    // Roughly how long the recorded fall takes, growing with the root of the height: 1.2 seconds
    // for 4 m, 1.8 for 9 m.
    co_await Seconds(0.6f * std::sqrt(height));
    // Found in the thing's own space, where the recording fell towards the same azimuth, and then
    // turned into the world with it.
    const Vec3 at = Object()->Pose().ToWorld(modelling::Polar(height * Top, AzimuthOf(Way), Above));
    if (Kind == StreetThing(Tree)) ShowEffect(at);
    game::GameManager::ExplodeRadius(at, Breaks, false, false, true);
}

/// What lay on a roof comes down when the building does, and what is left of a container from its stack.
Routine BrokenProp::FallWithRoof() {
    constexpr float Looks = 0.3f, Leans = 1.2f, Pull = 6, Holds = 2;  // seconds, m/s², metres
    // The ray starts 1 m above the foot, so that a floor level with the foot is not missed. A hit
    // at distance 1 therefore means that it lies exactly on the floor.
    const auto floorWithin = [this](float depth) {
        constexpr LayerMask floors = 1u << game::Layers::Ground | 1u << game::Layers::Building;
        return Physics::CastRay(Object()->Position() + Up, -Up, 1 + depth, floors);
    };
    while (floorWithin(Holds)) co_await Seconds(Looks);
    if (Kind != StreetThing(Container)) co_await Seconds(Leans);
    // The shade normally follows from the place and would change all the way down. Taking it once
    // before the fall and fixing it on this renderer keeps it.
    if (const Material::ByPlace color = MaterialOf(Kind)->FindByPlace("Trim")) {  // as it was up there
        const Ref<MeshRenderer> pieces = Object()->Get<MeshRenderer>();
        PropertyBlock block = pieces->Block();
        block.Set("Trim", color(Object()->Position()));
        pieces->SetBlock(block);
    }
    bool lies = false;
    // Ends on a floor or at street height, whichever comes first, so it cannot fall for ever where
    // there is no floor.
    for (float speed = 0; !lies && Object()->Position().y > 0; co_await NextFrame()) {
        speed += Pull * Time::Delta();
        const float step = speed * Time::Delta();
        // Looks just as deep as this frame's step, so even a fast fall cannot pass through a
        // floor.
        const Hit floor = floorWithin(step);
        lies = bool(floor);
        // The last step is cut short to end on the floor: a hit at 1.04 m moves it down by 0.04 m.
        Object()->Translate(-Up * (lies ? floor.Distance - 1 : step));
    }
}

/// Nothing stays in the air where a stack has lost its lowest one.
Routine BrokenProp::TakeStackAlong() {
    // One storey of containers up, and close enough to the middle to miss the stacks beside it. A
    // container that breaks up there starts this routine in its turn, so the stack goes from the
    // bottom up with a short delay at each.
    constexpr float High = 2.6f, Off = 0.2f;  // metres
    co_await Seconds(double(Random::Range(0.1f, 0.3f)));
    for (const auto& [kind, at] : game::ChunkCollector::GatherStreetProps(Object()->Position() + Up * High, Off))
        game::CityRenderers::Instance()->DestroyPropFromDistance(at.Position, at.Rotation, kind, true, false);
}

// The kind must be in the table. The place in the list is the number of the way, which also picks
// the asset and the direction of falling.
std::vector<Ref<SceneObject>> BrokenProp::TemplatesOf(StreetThing kind) {
    std::vector<Ref<SceneObject>> templates;
    for (int way = 0; way < Ways; ++way) {
        const Ref<SceneObject> object = templates.emplace_back(NewTemplate(NameOf(kind)));
        const auto broken = object->Add<BrokenProp>();
        broken->Kind = kind;
        broken->Way = way;
        const auto player = object->Add<game::FractureCellVATPlayer>();
        // Only the pointer is taken here, so making templates does not wait for the motions to be
        // computed.
        player->asset = Of(kind, way).Asset;
        player->loop = false;
        player->targetRenderer = object->Add<MeshRenderer>();
        player->targetRenderer->Materials = {BrokenMaterial(kind)};
        object->Add<game::PropFadeout>();
    }
    return templates;
}

static Ref<SceneObject> OfTree(const Ref<SceneObject>& leaves) {
    // Dyes a new instance under a template of its own, since the effect itself also serves hedges
    // and planters, which keep its colours.
    const Ref<SceneObject> dyed = Instantiate(leaves, NewTemplate("leaves of a tree"));
    DyeLikeTrees(*dyed->Get<ParticleSystem>());
    return dyed;
}

/// Metres up to the middle of its leaves; 0: it has none.
static float CrownOf(StreetThing thing) {
    if (thing == StreetThing(Tree)) return 4;
    if (thing == StreetThing(Hedge)) return 0.7f;
    return thing == StreetThing(Furniture::Planter) || thing == StreetThing(Furniture::FlowerBox) ? 0.8f : 0;
}

// Turns a collider into something that breaks as its row in the table says; a kind without a row
// is left as it is.
void BrokenProp::MakeBreakable(SceneObject& collider, StreetThing thing) {
    const Manner* const manner = MannerOf(thing);
    if (!manner) return;
    const auto prop = collider.Add<game::PropDestruction>();
    prop->Health = manner->Health;
    prop->TouchDestruction = manner->AtTouch;
    prop->useDestroyNearby = manner->Explodes;
    // Found again by the design's name, the same one that TemplatesOf gives its objects.
    prop->DestructionPrefab = {"broken props", NameOf(thing)};
    prop->CameraShake = {"impact", "punch", 0};
    prop->CameraShakeRadius = 14;
    prop->AutoRegisterCombatTarget = true;
    const auto target = collider.Add<game::VyrnCombatTarget>();
    target->DontSnap = true;
    target->HitImpact = {"destruction", manner->Sound};
    // Only what has leaves loses some of them to a blow, from the middle of its crown.
    if (const float crown = CrownOf(thing); crown > 0) {
        const auto leaves = collider.Add<game::BlowParticles>();
        const Ref<SceneObject> blown = Effect("blown leaves");
        leaves->particle = (thing == StreetThing(Tree) ? OfTree(blown) : blown)->Get<ParticleSystem>();
        leaves->Middle = Up * crown;
    }
    // Everything below needs the renderer kind, and std::get would throw for furniture.
    if (std::holds_alternative<Furniture>(thing)) return;
    const auto kind = std::get<StaticRendererType>(thing);
    prop->GenericMode = false;
    prop->staticEntityType = kind;
    if (kind == Pole) {
        // A post can also be pulled out whole: number 0 is the form for the hands, and Standing
        // places it exactly where the upright post was.
        const auto tears = collider.Add<game::TearsOut>();
        tears->InHands = {"torn out", "post", 0};
        tears->Stands = BentPost::Standing();
    }
    // The rest is for the three kinds of billboard, which answer to the laser with holes and
    // cracks.
    if (kind != Billboard && kind != AnimatedBillboard && kind != CornerAnimatedBillboard) return;
    prop->AutoRegisterLaserTarget = false;  // the beam makes holes first
    collider.Add<game::VyrnLaserTarget>()->CooldownInterval = 0.1f;
    const auto board = collider.Add<game::BillboardDestruction>();
    board->holeVFX = {"effects", "power sparks", 0};
    board->crackRadius = 1.3f;
}

}  // namespace content
