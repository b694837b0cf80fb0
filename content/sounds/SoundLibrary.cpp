/*
 * Turns the recipes into resources that the game loads by name. One list of sounds, built on first
 * use, feeds everything: registration hands `Resources` functions that build a clip, a container
 * of variants or a holder for a category from it, background tasks walk it to make the sounds, and
 * the cleaning of the cache asks it which files still count. Containers and holders fetch clips by
 * their registered names, so registration comes before any loading.
 */
#include "content/sounds/SoundLibrary.h"

#include "content/Kept.h"
#include "content/sounds/MadeSound.h"
#include "content/sounds/Mix.h"
#include "engine/audio/AudioMixer.h"
#include "engine/core/Text.h"
#include "engine/jobs/Jobs.h"
#include "engine/platform/Files.h"
#include "engine/scene/Application.h"
#include "game/foundation/assets/Holders.h"

#include <atomic>
#include <chrono>
#include <map>
#include <set>

namespace content {

namespace {

/// Recipes, and the sources that decide what becomes of them. What the player hears first comes first.
struct Collection {
    std::vector<Recipe> (*Recipes)();
    std::vector<std::string_view> Sources;
};
const Collection Collections[] = {
    {InterfaceSounds, {"recipes/Interface", "music/Band"}},
    {GiftSounds, {"recipes/Gifts", "music/Band"}},
    {MusicSounds, {"music/"}},
    {HeroSounds, {"recipes/Hero"}},
    {AirSounds, {"recipes/Air"}},
    {LifeSounds, {"recipes/Life"}},
    {ImpactSounds, {"recipes/Impacts"}},
    {TrafficSounds, {"recipes/Traffic"}},
    {SpeechSounds, {"speech/Speakers", "speech/Speech"}},
    {PeopleSounds, {"recipes/People"}},
    {BeamSounds, {"recipes/Beams"}},
    {DestructionSounds, {"recipes/Destruction"}},
    {FoeSounds, {"recipes/Foes"}},
    {FilmSounds, {"recipes/Films", "music/"}},
    {MachineSounds, {"recipes/Machines"}},
};

// The synth and the mix go into every sum, so a change to either touches all collections, while
// one to "recipes/Hero" touches only the hero's.
size_t VersionOf(const Collection& collection) {
    std::vector<std::string> sources{"content/sounds/synth/", "content/sounds/Mix"};
    for (const std::string_view source : collection.Sources) sources.push_back("content/sounds/" + std::string(source));
    return SumOf(sources);
}

// Built on the first call, which the language guards when several tasks come at once, and never
// changed after, so tasks read the list without a lock. Variants of one recipe lie side by side in
// rising order; `NewHolder` counts on that.
const std::vector<std::shared_ptr<MadeSound>>& AllSounds() {
    static const std::vector<std::shared_ptr<MadeSound>> all = [] {
        std::vector<std::shared_ptr<MadeSound>> sounds;
        for (const Collection& collection : Collections)
            for (const Recipe& recipe : collection.Recipes())
                for (int variant = 0; variant < recipe.Variants; ++variant)
                    sounds.push_back(std::make_shared<MadeSound>(recipe, variant, VersionOf(collection)));
        return sounds;
    }();
    return all;
}

/// "hero/punch" for "hero/punch-2"; as it is without a number.
std::string WithoutNumber(const std::string& name) {
    const size_t end = name.find_last_not_of("0123456789");
    // In "hero/punch-2" the search stops at the hyphen, with a digit behind it, and the name is
    // cut there. In "hero/punch2" it stops at the "h", and the name stays whole.
    return end + 1 < name.size() && name[end] == '-' ? name.substr(0, end) : name;
}

std::shared_ptr<engine::DataAsset> NewClip(const std::shared_ptr<MadeSound>& sound) {
    const auto clip = std::make_shared<engine::SoundClip>(sound->Name(), [sound] { return sound->Get(); });
    // The group follows from the kind and is looked up in the main mixer, so `SetUpMixer` must
    // have run before.
    clip->Group = &engine::AudioMixer::Main()->Group(MixOf(sound->Of()).Group);
    return clip;
}

std::shared_ptr<engine::DataAsset> NewContainer(const std::string& name, const std::vector<std::string>& variants) {
    const auto container = std::make_shared<engine::SoundContainer>();
    container->Name = name;
    for (const std::string& variant : variants)
        container->Clips.push_back(engine::Resources::Load<engine::SoundClip>("sounds/" + variant));
    return container;
}

/// "hero" for "hero/punch-2"
std::string CategoryOf(const std::string& name) { return name.substr(0, name.rfind('/')); }

/// The game names sounds by category and id, "hero" and "punch"; the index picks a variant. A source that keeps its
/// sound takes "any punch", which is another variant each time.
std::shared_ptr<engine::DataAsset> NewHolder(const std::string& category) {
    const auto holder = std::make_shared<game::AudioHolder>();
    for (const std::shared_ptr<MadeSound>& sound : AllSounds()) {
        if (CategoryOf(sound->Name()) != category) continue;
        const std::string id = WithoutNumber(sound->Name()).substr(category.size() + 1);
        // Comparing with the last container is enough, as variants are neighbours. They are added
        // in order, so index 1 picks "punch-2".
        if (holder->containers.empty() || holder->containers.back().ID != id) holder->containers.push_back({id, {}});
        holder->containers.back().Assets.push_back(
            engine::Resources::Load<engine::SoundClip>("sounds/" + sound->Name()));
    }
    // The count is fixed beforehand because the loop appends to the list it walks, and the id is
    // copied because appending may move the containers. A sound with one variant gets no "any".
    for (size_t i = 0, count = holder->containers.size(); i < count; ++i) {
        const std::string id = holder->containers[i].ID;
        if (holder->containers[i].Assets.size() > 1)
            holder->containers.push_back(
                {"any " + id, {engine::Resources::Load<engine::Sound>(engine::Concat("sounds/", category, '/', id))}});
    }
    return holder;
}

std::atomic<bool> IsOver = false;

/// One after the other, each a task of its own: what the game wants at once never waits for more than one of them.
void MakeFrom(size_t number, size_t step) {
    // With a step of 4, the chain from 1 makes 1, 5, 9 and so on and ends behind the list. The
    // next task is queued only when `Get` has returned, so a quit is noticed between two sounds,
    // not within one.
    if (number >= AllSounds().size() || IsOver) return;
    engine::RunLater([number, step] {
        AllSounds()[number]->Get();
        MakeFrom(number + step, step);
    });
}

}  // namespace

void SoundLibrary::Register() {
    SetUpMixer();
    std::map<std::string, std::vector<std::string>> variants;
    for (const std::shared_ptr<MadeSound>& sound : AllSounds()) {
        engine::Resources::Register("sounds/" + sound->Name(), [sound] { return NewClip(sound); });
        // Only numbered names need a container: a single variant already owns the plain name.
        if (const std::string base = WithoutNumber(sound->Name()); base != sound->Name())
            variants[base].push_back(sound->Name());
    }
    for (const auto& [name, clips] : variants)
        engine::Resources::Register("sounds/" + name, [name, clips] { return NewContainer(name, clips); });

    std::set<std::string> categories;
    for (const std::shared_ptr<MadeSound>& sound : AllSounds()) categories.insert(CategoryOf(sound->Name()));
    for (const std::string& category : categories)
        engine::Resources::Register(game::AssetRegistry::PathOf<game::AudioHolder>(category),
                                    [category] { return NewHolder(category); });
}

void SoundLibrary::MakeMissing() {
    constexpr size_t AtOnce = 4;
    engine::Application::OnQuit.Add(+[] { IsOver = true; });
    for (size_t i = 0; i < AtOnce; ++i) MakeFrom(i, AtOnce);
    engine::RunInBackground(RemoveOld);
}

void SoundLibrary::RemoveOld() {
    namespace fs = std::filesystem;
    constexpr auto Old = std::chrono::days(7);  // somebody may be going back and forth between two versions
    std::set<fs::path> inUse;
    for (const std::shared_ptr<MadeSound>& sound : AllSounds()) inUse.insert(sound->File());
    // With an error code the walk doesn't throw: a cache folder that doesn't exist yet just means
    // that the loop never starts.
    std::error_code error;
    for (fs::recursive_directory_iterator file(engine::Files::Cache() / "sounds", error), end; !error && file != end;
         file.increment(error)) {
        // A file eight days old goes unless a sound still names it; one of three days stays in
        // either case.
        const bool isOld = fs::file_time_type::clock::now() - file->last_write_time(error) > Old;
        if (file->is_regular_file(error) && isOld && !inUse.contains(file->path())) fs::remove(file->path(), error);
    }
}

}  // namespace content
