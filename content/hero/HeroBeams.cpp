// What comes out of his eyes and his mouth, as the catalogue offers it.
#include "content/effects/Effects.h"
#include "content/effects/Emitter.h"
#include "content/hero/HeroLooks.h"
#include "content/interface/Icons.h"
#include "content/previews/Previews.h"
#include "content/texts/Texts.h"
#include "engine/core/Text.h"
#include "game/hero/laser/BlowInstance.h"
#include "game/hero/laser/LaserInstance.h"
#include "game/hero/laser/ScorchTrail.h"
#include "game/session/catalogue/VyrnProjectile.h"

namespace content {

using namespace engine;

namespace {

using Kind = game::LaserType;

// Eyes.x is half the distance between the eyes. MakeBeam uses it to set each eye aside, while y
// and z reach the projectile through the place in its offer.
constexpr Vec3 Eyes{0.036f, 0.1f, 0.085f}, Mouth{0, 0.03f, 0.1f};  // metres from the joint of his head

// The name serves both the object and the clip, so "heat-start" loads "sounds/beam/heat-start".
// Loops are a little quieter than the single sounds.
Ref<AudioSource> AddSound(const Ref<SceneObject>& parent, const std::string& name, bool loops) {
    const auto source = NewObject(name, parent)->Add<AudioSource>();
    source->Resource = Resources::Load<Sound>("sounds/beam/" + name);
    source->Loop = loops;
    source->Volume = loops ? 0.6f : 0.8f;
    source->Positional = true;
    source->MinDistance = 8;
    source->MaxDistance = 90;
    return source;
}

// A template of its own, not a child of the ray, so that the trace is not tied to the ray's
// object.
Ref<game::ScorchTrail> MakeStrip(Color hot, float lifetime) {
    const Ref<SceneObject> object = NewTemplate("scorch trail");
    const auto shown = object->Add<MeshRenderer>();
    shown->Materials = {Material::Create("ScorchTrail")};
    shown->CastShadows = Shadows::Off;
    const auto strip = object->Add<game::ScorchTrail>();
    strip->trailWidth = 0.34f;
    strip->lifetime = lifetime;
    strip->minVertexDistance = 0.12f;
    // The colours stay black up to 0.55, reach 35% of the hot colour at 0.85 and all of it at 1.
    // The second list is the opacity, which is 0 at the start and already 0.9 at a quarter.
    strip->colorGradient = {{{0, Black}, {0.55f, Black}, {0.85f, hot * 0.35f}, {1, hot}},
                            {{0, 0}, {0.25f, 0.9f}, {1, 1}}};
    return strip;
}

Ref<ParticleSystem> AddGlow(const Ref<SceneObject>& eye, Color color) {
    const Emitter glow{.Name = "glow",
                       .Of = Emitter::Stuff::Sparks,
                       .Count = 30,
                       .Streams = true,
                       .Life = {0.06f, 0.1f},
                       .Size = {0.05f, 0.08f},
                       .Heat = Curve{{0, 5}, {1, 0}},
                       .From = color,
                       .To = color};
    const Ref<ParticleSystem> made = Add(glow, NewObject(glow.Name, eye));
    // In the eye's own space the sparks turn with his head; in world space they would trail behind
    // it.
    made->In = ParticleSettings::Space::Object;
    made->PlaysWhenEnabled = false;
    return made;
}

/// So wide that one sees it round his head from behind.
void AddHalo(const Ref<SceneObject>& eye, const Ref<ParticleSystem>& glow, Color color) {
    const Emitter halo{.Name = "halo",
                       .Of = Emitter::Stuff::Sparks,
                       .Count = 24,
                       .Streams = true,
                       .Life = {0.08f, 0.14f},
                       .Size = {0.2f, 0.3f},
                       .Heat = Curve{{0, 1}, {0.4f, 4}, {1, 0}},
                       .From = color,
                       .To = color};
    // It hangs below the glow because that is the one particle system of this eye that MakeBeam
    // hands to the laser.
    const Ref<ParticleSystem> made = Add(halo, NewObject(halo.Name, Ref<SceneObject>(glow->Object())));
    made->In = ParticleSettings::Space::Object;
    made->PlaysWhenEnabled = false;
    made->Object()->SetPosition(eye->Position());
}

constexpr Color Heat = Color::Hex(0xFF3A18), Ice = Color::Hex(0x5AD8FF);

/// Of the power in his button.
std::shared_ptr<Material> SignIn(Color color) {
    // A new material for each call, since each power sets its own colour on it.
    const std::shared_ptr<Material> material = Material::Create("PowerSign");
    material->Set("Glow", color);
    return material;
}

/// What both kinds have that meet one thing at a time.
Ref<game::LaserInstance> MakeRay(const char* sound, const char* impact, Color trace, float traceLasts) {
    // The word in sound names the template and both clips. Callers set afterwards what sets their
    // ray apart, such as its kind, reach and particles.
    const Ref<SceneObject> object = NewTemplate(sound);
    const auto ray = object->Add<game::LaserInstance>();
    ray->StartSFX = AddSound(object, Concat(sound, "-start"), false);
    ray->LoopSFX = AddSound(object, Concat(sound, "-loop"), true);
    ray->LaserScorch = MakeStrip(trace, traceLasts);
    // The caller's impact is the general one; things tagged "Water" get a spray instead.
    ray->DefaultLaserHit = {Effect(impact), {}, true};
    ray->LaserHits = {{Effect("spray"), "Water", false}};
    return ray;
}

// Starts from MakeRay and adds what belongs to the eyes: two lines with glow and halo, the veins
// and the bright flash.
Ref<game::ILaserInstance> MakeBeam() {
    const Ref<game::LaserInstance> laser = MakeRay("heat", "laser hit", Heat, 7);
    const Ref<SceneObject> object = laser->Object();
    laser->EyeVeinEffect = true;
    laser->Width = 0.11f;  // most of it is glow
    laser->LerpSpeed = 22;
    laser->BrightEffect = true;
    laser->BrightIntensity = 0.25f;
    laser->BrightDuration = 0.25f;
    // Both eyes share this material; the colour comes from each line's own start and end.
    const std::shared_ptr<Material> light = Material::Create("Beam");
    light->Set("Brightness", 9);
    // Takes the laser's fields by reference and fills them, so one body serves both eyes.
    const auto addEye = [&](float side, Ref<Line>& line, Ref<ParticleSystem>& glow) {
        const Ref<SceneObject> eye = NewObject(side > 0 ? "right eye" : "left eye", object);
        // The left eye lands at x = -0.036 and the right at 0.036. Height and depth stay 0 here,
        // because the offer's place adds them for the whole beam.
        eye->SetLocalPosition({side * Eyes.x, 0, 0});
        line = eye->Add<Line>();
        line->Material = light;
        line->Widens = 0.12f;
        line->StartColor = line->EndColor = Heat;
        glow = AddGlow(eye, Heat);
        AddHalo(eye, glow, Heat);
    };
    addEye(-1, laser->Left, laser->LeftParticle);
    addEye(1, laser->Right, laser->RightParticle);
    return laser;
}

/// It waits until he breathes.
Ref<ParticleSystem> AddMist(const char* effect, const Ref<SceneObject>& breath) {
    const Ref<ParticleSystem> mist = Instantiate(Effect(effect), breath)->Get<ParticleSystem>();
    // Each system in the effect has a flag of its own, so clearing only the topmost would let the
    // others start by themselves.
    for (const Ref<ParticleSystem>& part : mist->Object()->InChildren<ParticleSystem>(true))
        part->PlaysWhenEnabled = false;
    return mist;
}

/// Seen it is a breath, but it freezes only what it meets first.
Ref<game::ILaserInstance> MakeFrost() {
    const Ref<game::LaserInstance> frost = MakeRay("freeze", "ice burst", Ice, 4);
    // Must be set here, as MakeRay leaves the kind at its default, which the heat beam keeps.
    frost->LaserType = Kind::Freeze;
    frost->Distance = 26;
    frost->AdditionalParticles = {AddMist("ice breath", frost->Object())};
    return frost;
}

// Sound and effect are named apart because they differ: the wind sounds as "air" but shows "wind
// breath". Reach is in metres, 60 for wind and 14 for fire.
Ref<game::ILaserInstance> MakeBreath(const char* sound, const char* effect, Kind kind, float reach) {
    const Ref<SceneObject> object = NewTemplate(sound);
    const auto breath = object->Add<game::BlowInstance>();
    breath->LaserType = kind;
    breath->Distance = reach;
    breath->LoopVFX = AddMist(effect, object);
    breath->StartSFX = AddSound(object, Concat(sound, "-start"), false);
    breath->LoopSFX = AddSound(object, Concat(sound, "-loop"), true);
    return breath;
}

/// It begins with all that he has drawn in.
Ref<game::ILaserInstance> WithGust(const Ref<game::ILaserInstance>& breath) {
    // The cast is unchecked, so pass only what MakeBreath returns. A ray from MakeFrost is a
    // LaserInstance, and treating it as a BlowInstance is undefined behaviour.
    static_cast<game::BlowInstance&>(*breath).StartVFX = AddMist("gust", breath->Object());
    breath->BlurEffect = true;
    breath->BlurIntensity = 0.3f;
    breath->BlurDuration = 0.3f;
    return breath;
}

// The table in MakeProjectiles fills this by position, so a new field must keep the order. IsHis
// comes last with a default, which lets the powers that are learnt leave it out.
struct Offer {
    const char* Text;
    const char* Icon;
    const char* Skill;
    std::vector<float> Energy;  ///< A second, at each level of the skill.
    Ref<game::ILaserInstance> Template;
    Vec3 Place;
    Color Sign;
    bool IsHis = false;  ///< From the start: heat, and wind, without which nobody can put out a fire.
};

std::shared_ptr<game::VyrnProjectile> Make(const Offer& offer) {
    const auto made = std::make_shared<game::VyrnProjectile>();
    // The projectile's own Name hides that of its base, hence the qualified one. The base gets the
    // bare key, "laser"; the other gets the text found under "skill/laser".
    made->DataAsset::Name = offer.Text;
    made->Name = Say(Concat("skill/", offer.Text));
    made->Description = Say(Concat("skill/", offer.Text, "/about"));
    made->Icon = made->ButtonIcon = Icons::Get(offer.Icon);
    made->ButtonMaterial = SignIn(offer.Sign);
    made->SkillID = offer.Skill;
    made->Preview = Preview(offer.Text);
    made->UnlockByDefault = offer.IsHis;
    made->EnergyConsumption = offer.Energy;
    made->ProjectilePrefab = offer.Template;
    // Relative to the joint of his head, like Eyes and Mouth.
    made->Offset = {offer.Place, NoRotation};
    return made;
}

}  // namespace

// Returns the powers in the order of the table. Each call builds fresh templates, because the
// table is made anew each time.
std::vector<std::shared_ptr<game::VyrnProjectile>> MakeProjectiles() {
    // x is 0 because MakeBeam has already set each eye aside; with Eyes.x here both would shift to
    // the right.
    constexpr Vec3 betweenEyes{0, Eyes.y, Eyes.z};
    // Each level of a skill takes 15% of the first cost off: 22 loses 3.3 twice, which gives 18.7
    // and 15.4.
    const Offer offers[] = {
        // clang-format off
        {"laser", "laser",  "_laser",       {20, 17, 14},       MakeBeam(),                                betweenEyes, Color::Hex(0xFF6A4D), true},
        {"wind",  "air",    "_wind_breath", {22, 18.7f, 15.4f}, WithGust(MakeBreath("air", "wind breath", Kind::Air, 60)), Mouth, Color::Hex(0xD6ECFA), true},
        {"frost", "freeze", "_ice_breath",  {22, 18.7f, 15.4f}, MakeFrost(),                                     Mouth, Color::Hex(0x6FDCFF)},
        {"fire",  "fire",   "_fire_breath", {26, 22.1f, 18.2f}, MakeBreath("fire", "fire breath", Kind::Fire, 14), Mouth, Color::Hex(0xFFA24D)},
        // clang-format on
    };
    std::vector<std::shared_ptr<game::VyrnProjectile>> all;
    for (const Offer& offer : offers) all.push_back(Make(offer));
    return all;
}

}  // namespace content
