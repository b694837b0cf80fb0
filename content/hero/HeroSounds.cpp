/*
 * Gives the hero a source for his voice and a `Vyrn_SFX` component, and fills that component with
 * what he can be heard by. Wind and cape are loops with sources of their own, and ranges of volume
 * and pitch for his speed. Steps, blows and the rest are named by category and id, some of them
 * with a range of volume and distance as well.
 */
#include "content/hero/HeroLooks.h"
#include "content/sounds/speech/Voices.h"
#include "engine/core/Text.h"
#include "game/hero/body/Vyrn_SFX.h"

namespace content {

using engine::AudioSource, engine::Ref, engine::SceneObject;

namespace {

// `name` is used twice: "cape-loop" becomes both the name of the new child object and the sound
// "sounds/hero/cape-loop".
Ref<AudioSource> AddLoop(const Ref<SceneObject>& parent, const char* name) {
    const auto source = engine::NewObject(name, parent)->Add<AudioSource>();
    source->Resource = engine::Resources::Load<engine::Sound>(std::string("sounds/hero/") + name);
    source->Loop = true;
    return source;
}

game::AudioPool Pool(const char* category, const char* id, engine::Vec2 volume, float farthest = 40) {
    game::AudioPool pool;
    pool.clips = {category, engine::Concat("any ", id)};  // or the same few steps would come round and round
    pool.volumeRange = volume;
    pool.spatialDistanceRange = {6, farthest};  // the camera stands some metres behind him
    return pool;
}

}  // namespace

void AddHeroSounds(const Ref<SceneObject>& hero) {
    const Ref<SceneObject> voice = engine::NewObject("voice", hero);
    // Call this once for each hero: the component would be found again and overwritten, but the
    // voice and both loops would be added a second time.
    const auto sounds = hero->GetOrAdd<game::Vyrn_SFX>();
    sounds->Vocal = voice->Add<AudioSource>();
    sounds->CurseCounter = speech::Lines("hero", "retort");
    sounds->SideQuestDialogue = speech::Lines("hero", "quest");

    // Speed 1 is 20 m/s: a breath of wind when he floats, a storm at 60, and turbo raises its pitch only.
    game::VelocitySFX& wind = sounds->Wind;
    wind.Initialize(AddLoop(hero, "wind"));
    wind.Volume = {0.06f, 0.22f};
    wind.Pitch = {0.8f, 0.87f};
    wind.PitchClamp = {0.8f, 1.3f};
    wind.VelocitySmooth = 6;
    game::VelocitySFX& cape = sounds->CapeFlap;
    cape.Initialize(AddLoop(hero, "cape-loop"));
    cape.Volume = {0.04f, 0.16f};
    cape.MaxVolume = 0.8f;
    cape.Pitch = {0.9f, 0.97f};
    cape.PitchClamp = {0.9f, 1.4f};
    cape.VelocitySmooth = 8;

    sounds->Player_Footsteps = Pool("hero", "step-stone", {0.8f, 1});
    sounds->Player_Footsteps_Dirt = Pool("hero", "step-earth", {0.8f, 1});
    sounds->Player_Footsteps_Sand = Pool("hero", "step-sand", {0.8f, 1});
    sounds->Generic_Footsteps = Pool("people", "step", {0.5f, 0.8f}, 25);
    sounds->Generic_Footsteps.SpawnCount = 10;  // a crowd runs
    sounds->Player_FootSlide = {"hero", "slide"};
    sounds->CapeUp = Pool("hero", "cape-up", {0.8f, 1});
    sounds->CapeDown = Pool("hero", "cape-down", {0.7f, 0.9f});
    sounds->CombatWoosh = Pool("hero", "woosh", {0.8f, 1});
    // Sounds given only a category and an id skip `Pool`, and with it the "any " before the id and
    // its ranges.
    sounds->SonicBoom = {"hero", "sonic-boom"};
    sounds->Punch = {"hero", "punch"};
    sounds->ChargePunch_Start = {"hero", "charge-start"};
    sounds->ChargePunch_End = {"hero", "punch-charged"};
    sounds->ChargePunch_Loop = {"hero", "charge-loop"};
    sounds->ChargePunch_Max = {"hero", "charge-full"};
}

}  // namespace content
