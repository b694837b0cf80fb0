// The catalogue of the game, see `game::VyrnResource`.
#include "content/Offered.h"
#include "content/hero/HeroLooks.h"
#include "content/interface/Screens.h"
#include "content/people/Things.h"
#include "content/tables/Notifications.h"
#include "content/texts/Texts.h"
#include "engine/audio/AudioMixer.h"
#include "engine/core/Enum.h"
#include "engine/scene/SceneObject.h"
#include "game/foundation/assets/ValueHolder.h"
#include "game/people/NPCGender.h"
#include "game/session/catalogue/VyrnResource.h"
#include "game/session/message/MessageBoxInstance.h"

namespace content {

using engine::Concat, engine::EnumName, engine::EnumValues;

/// What hits take from the hero, who has 100.
static std::shared_ptr<game::ValueHolder> MakeDamage() {
    // Amounts are points of those 100 and may be fractions. Seven missiles at 14 leave him 2, and
    // the nullite state at 4 a second would take all 100 in 25 seconds, if nothing heals him
    // meanwhile.
    const auto damage = std::make_shared<game::ValueHolder>();
    damage->entries = {
        {.Key = "nullite state", .Number = 4},  // a second
        {.Key = "knocked back", .Number = 2},      {.Key = "thrown out of a building", .Number = 5},
        {.Key = "fireball", .Number = 8},          {.Key = "missile", .Number = 14},
        {.Key = "bullet", .Number = 0.75f},        {.Key = "vehicle bursts", .Number = 6},  // in his hands
        {.Key = "thrown at", .Number = 1},                                                  // by people in the street
        {.Key = "shield burst", .Number = 12},     {.Key = "golem punch", .Number = 6},
        {.Key = "golem slam", .Number = 10},       {.Key = "golem rock", .Number = 8},
        {.Key = "mutant blast", .Number = 10},     {.Key = "mutant punch", .Number = 8},
        {.Key = "mech punch", .Number = 12},       {.Key = "giant hand", .Number = 10},
        {.Key = "orderly", .Number = 4},         // with its fists
        {.Key = "spat at", .Number = 4},         // by one of a swarm
        {.Key = "bitten", .Number = 10},         // by the mother of a swarm
        {.Key = "police missile", .Number = 5},  // most of them hit
        {.Key = "house falls", .Number = 15},    // on him
        {.Key = "struck by a train", .Number = 8},
    };
    return damage;
}

// Makes a table of whole numbers. The entries store a float, so each row is marked as Int besides;
// a float holds whole numbers exactly up to 16,777,216, far above those used here. Rows are added
// as they come, without a check for a key that stands twice.
static std::shared_ptr<game::ValueHolder> Table(std::initializer_list<std::pair<const char*, int>> rows) {
    const auto table = std::make_shared<game::ValueHolder>();
    for (const auto& [key, number] : rows)
        table->entries.push_back({.Key = key, .Type = game::ValueHolder::ValueType::Int, .Number = float(number)});
    return table;
}

/// What the city thinks of his deeds. Good and evil begin on either side of 0.
static std::shared_ptr<game::ValueHolder> MakeReputation() {
    // The seven chapters bring 200 together. Against that, one bridge or big wheel at -20 costs as
    // much as chapter 1 or 2 brings, and so do four kills at -5.
    return Table({{"good interaction", 2},
                  {"evil interaction", -3},
                  {"pedestrian harmed", -2},
                  {"kill", -5},
                  {"vehicle destroyed", -2},
                  {"building destroyed", -10},
                  {"bridge destroyed", -20},
                  {"big wheel destroyed", -20},
                  {"chapter 1", 20},
                  {"chapter 2", 20},
                  {"chapter 3", 25},
                  {"chapter 4", 25},
                  {"chapter 5", 30},
                  {"chapter 6", 30},
                  {"chapter 7", 50}});
}

// Paid by the same chapter keys as in the reputation table, so a new chapter needs a row in both.
// All seven together come to 6950.
static std::shared_ptr<game::ValueHolder> MakeCredits() {
    return Table({{"chapter 1", 500},
                  {"chapter 2", 600},
                  {"chapter 3", 750},
                  {"chapter 4", 900},
                  {"chapter 5", 1000},
                  {"chapter 6", 1200},
                  {"chapter 7", 2000}});
}

// Gathers the parts that other tables and screens make into one asset. Each call builds a new
// catalogue, though the sentences in it come from `Say` and are shared with whoever else asks for
// the same keys.
static std::shared_ptr<engine::DataAsset> MakeCatalogue() {
    const auto catalogue = std::make_shared<game::VyrnResource>();
    catalogue->AllSuits = MakeSuits();
    catalogue->DamageLookup = MakeDamage();
    catalogue->ReputationLookup = MakeReputation();
    catalogue->CreditsLookup = MakeCredits();
    catalogue->AllSkillGroups = MakeSkillGroups();
    catalogue->Projectiles = MakeProjectiles();
    catalogue->GoodInteraction = MakeGoodDeeds();
    catalogue->EvilInteraction = MakeEvilDeeds();
    catalogue->InteriorMappedMaterials = {"city", "windows close by"};
    catalogue->PedProps = MakeThings();
    catalogue->LoaderCanvas = LoaderTemplate();
    catalogue->MusicMixer = engine::AudioMixer::Main();
    catalogue->MessageBoxTemplate = MessageBoxTemplate();
    catalogue->PurchaseConfirmMessage = {"shop", "purchase"};
    catalogue->NotEnoughCreditsMessage = {"shop", "not enough credits"};
    // `Say` hands out the one sentence of this key, so a change made to it through the catalogue
    // would show wherever else the key is used.
    catalogue->Vehicle_Speaker = Say("speaker/Vehicle");
    // Adds one speaker for each gender, in the order of the enum's values, so the list must not be
    // sorted or thinned out. A new gender needs a text "speaker/" plus its name; without one,
    // `Say` logs an error and the speaker is called by the bare key.
    for (const game::NPCGender gender : EnumValues<game::NPCGender>())
        catalogue->NPCGender_Speaker.push_back(Say(Concat("speaker/", EnumName(gender))));
    catalogue->Notifications = MakeNotifications();
    return catalogue;
}

// Hands over the function rather than a finished catalogue, under the path by which game code
// knows it.
static const Offered AddedCatalogue{game::VyrnResource::Path, MakeCatalogue};

}  // namespace content
