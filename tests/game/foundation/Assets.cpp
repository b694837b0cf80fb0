/*
 * Checks how content is looked up by name: prefabs through selectors, masks through layers, loose
 * values by key, and items in a registry, and last a switch held by several objects. The lookups
 * must survive wrong input, so most tests feed them missing, doubled or empty entries and count
 * the warnings this causes. The rocks are registered once for the whole run, while Warnings
 * catches the log for a single test.
 */
#include "game/foundation/assets/BoolSelector.h"
#include "game/foundation/assets/LayerDatabase.h"
#include "game/foundation/assets/RegistrySO.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/assets/ValueHolder.h"

#include "tests/Journal.h"

#include <gtest/gtest.h>

#include <set>

using namespace game;

namespace {

/// What is logged while it lives.
struct Warnings {
    // Static because the reader is a lambda without captures. Two living at once would share and
    // clear the same list.
    static inline std::vector<std::string> Texts;
    Warnings() {
        Texts.clear();
        Log::Forget();
        _before = Log::SetReader([](Log::Level, const std::string& text) { Texts.push_back(text); });
    }
    // The former reader must come back, or later tests would log into this list.
    ~Warnings() { Log::SetReader(_before); }
    Log::Reader _before;
};

/// Three rocks and a few odd places in one category of templates.
void PlaceRocks() {
    // The static runs its initializer once, so each test may call PlaceRocks first without
    // registering the category again.
    static const bool placed = [] {
        Resources::Register(AssetRegistry::PathOf<PrefabHolder>("test rocks"), [] {
            const auto holder = std::make_shared<PrefabHolder>();
            // The second "rock" must never be found, since the first entry of an id wins. The id
            // of one space can be found, yet counts as no choice.
            holder->containers = {
                {"rock", {NewTemplate("first"), NewTemplate("second"), NewTemplate("third")}},
                {"rock", {NewTemplate("hidden by the first")}},
                {"empty", {}},
                {" ", {NewTemplate("blank")}},
            };
            return holder;
        });
        return true;
    }();
    (void)placed;
}

// An empty reference gets a name too, so failed lookups can stand in the same table as the others.
std::string NameOf(const Ref<SceneObject>& object) { return object ? object->Name : "none"; }

/// Carries a selector as content sets it.
class Quarry : public Component {
public:
    PrefabSelector Stone{"test rocks", "rock"};
};

}  // namespace

TEST(Selectors, FindContentByCategoryIdAndIndex) {
    PlaceRocks();
    const Warnings warnings;
    struct Case {
        const char *Category, *Id;
        int Index;
        const char* Found;
    };
    // The index is clamped to the list of three: 7 becomes 2 and -5 becomes 0. An empty list or an
    // empty category finds nothing.
    for (const Case& c : {
             Case{"test rocks", "rock", 0, "first"},
             Case{"test rocks", "rock", 2, "third"},
             Case{"test rocks", "rock", 7, "third"},
             Case{"test rocks", "rock", -5, "first"},
             Case{"test rocks", "empty", 0, "none"},
             Case{"test rocks", "gravel", 0, "none"},
             Case{"no such category", "rock", 0, "none"},
             Case{"test rocks", " ", 0, "blank"},
             Case{"", "rock", 0, "none"},
         }) {
        EXPECT_EQ(NameOf(PrefabSelector(c.Category, c.Id, c.Index).Asset()), c.Found) << c.Category << " / " << c.Id;
    }
    // The empty list and the empty category stay silent.
    EXPECT_EQ(Warnings::Texts.size(), 2u);  // the id and the category that there are not
    // Only the id decides. A blank one is null although a template is found under it, and "rock"
    // is not null although its category is empty.
    EXPECT_TRUE(SelectorUtil::isNull(PrefabSelector("test rocks", " ")));
    EXPECT_FALSE(SelectorUtil::isNull(PrefabSelector("", "rock")));
    EXPECT_EQ(PrefabSelector("test rocks", "rock").FetchArray_ID().size(), 3u);
}

TEST(Selectors, ARandomOneSpawnsEverythingButKeepsItsOwnPick) {
    PlaceRocks();
    const PrefabSelector any("test rocks", "rock");
    std::set<std::string> spawned, kept, picked;
    // With three rocks, a hundred fair picks miss one of them with a chance far below one in a
    // billion.
    for (int i = 0; i < 100; ++i) {
        spawned.insert(NameOf(SelectorSpawner::SpawnSelector(any, Pose{}, 0.1f)));
        // Spawning picks afresh each time, while the selector's own answer has to stay what it
        // first was.
        kept.insert(NameOf(any.Asset()));
    }
    EXPECT_EQ(spawned.size(), 3u);
    EXPECT_EQ(kept.size(), 1u);

    const Ref<SceneObject> original = NewObject("quarry");
    // The original makes its pick before it is copied. If copies inherited that pick, only one
    // name would turn up below.
    original->Add<Quarry>()->Stone.Asset();
    for (int i = 0; i < 100; ++i) {
        const Ref<SceneObject> copy = Instantiate(original);  // picks anew
        picked.insert(NameOf(copy->Get<Quarry>()->Stone.Asset()));
        DestroyNow(copy);
    }
    EXPECT_EQ(picked.size(), 3u);
    DestroyNow(original);
    // Gives the spawned rocks time to reach the end of their 0.1 s.
    RunFrames(3);
}

TEST(Selectors, SpawningPlacesWhatIsThereAndNothingElse) {
    PlaceRocks();
    const Warnings warnings;
    const Ref<SceneObject> ship = NewObject("ship");
    ship->SetPosition({10, 0, 0});

    const auto rock = SelectorSpawner::SpawnSelector({"test rocks", "rock", 1}, {{1, 2, 3}, NoRotation}, ship, 0.25f);
    EXPECT_EQ(rock->Parent(), ship.Raw());
    // The pose is meant in the world: with the ship at x = 10 as its parent the rock still stands
    // at 1, not 11.
    EXPECT_EQ(rock->Position(), Vec3(1, 2, 3));
    // A child without a pose appears where its parent is. With the last argument true it goes to
    // the world's origin instead.
    EXPECT_EQ(SelectorSpawner::SpawnChildSelector(ship, "test rocks", "rock")->Position(), Vec3(10, 0, 0));
    EXPECT_EQ(SelectorSpawner::SpawnChildSelector(ship, "test rocks", "rock", 0, true)->Position(), Vec3(0));

    const size_t before = ship->Children().size();
    EXPECT_FALSE(SelectorSpawner::SpawnSelector({"test rocks", "gravel"}, Pose{}, ship));
    EXPECT_FALSE(SelectorSpawner::GetPrefab<Quarry>("test rocks", "rock"));
    // A failed spawn must not leave an empty child behind.
    EXPECT_EQ(ship->Children().size(), before);
    EXPECT_EQ(Warnings::Texts.size(), 3u);  // unknown id, no template for it, no such component

    // The rock was given 0.25 s. It must outlive the first two frames and be gone after two more.
    RunFrames(2);
    EXPECT_TRUE(rock);
    RunFrames(2);
    EXPECT_FALSE(rock);
    DestroyNow(ship);
}

TEST(Layers, TheLastMaskOfANameCountsAndUnknownOnesAreEmpty) {
    LayerDatabase layers;
    layers.entries = {{"Floor", 1}, {"", 2}, {"Floor", 4}};
    // Filling the cache replaces what the static lookups see everywhere, not just in this object.
    // That is why the shared database has to rebuild it at the end.
    layers.RebuildCache();
    EXPECT_EQ(LayerDatabase::GetMask("Floor"), 4u);
    // An entry without a name is not available, even though it has a mask.
    EXPECT_FALSE(LayerDatabase::isAvailable(""));
    EXPECT_FALSE(LayerDatabase::isAvailable("Roof"));
    EXPECT_EQ(LayerSelector("Roof").Mask(), 0u);
    LayerDatabase::Instance()->RebuildCache();  // for the tests to come
}

TEST(Values, AreReadAsAnyType) {
    using Type = ValueHolder::ValueType;
    struct Case {
        ValueHolder::Entry Entry;
        float AsFloat;
        int AsInt;
        const char* AsString;
        bool AsBool;
    };
    // Halves go to the even neighbour: 2.5 becomes 2, 3.5 becomes 4 and -2.5 becomes -2. Text that
    // is no number reads as 0. As a bool, text is false when it is empty or "False", so even "0"
    // is true. A Bool entry goes by its Flag and ignores the 5 in Number.
    for (const Case& c : {
             Case{{.Type = Type::Float, .Number = 0.5f}, 0.5f, 0, "0.5", true},
             Case{{.Type = Type::Int, .Number = 2.5f}, 2.5f, 2, "2", true},
             Case{{.Type = Type::Int, .Number = 3.5f}, 3.5f, 4, "4", true},
             Case{{.Type = Type::Int, .Number = -2.5f}, -2.5f, -2, "-2", true},
             Case{{.Type = Type::Int}, 0, 0, "0", false},
             Case{{.Type = Type::String, .Text = "0"}, 0, 0, "0", true},
             Case{{.Type = Type::String, .Text = "-7.6"}, -7.6f, -8, "-7.6", true},
             Case{{.Type = Type::String, .Text = "False"}, 0, 0, "False", false},
             Case{{.Type = Type::String, .Text = "many"}, 0, 0, "many", true},
             Case{{.Type = Type::String}, 0, 0, "", false},
             Case{{.Type = Type::Bool, .Number = 5, .Flag = true}, 1, 1, "true", true},
         }) {
        EXPECT_EQ(c.Entry.AsFloat(), c.AsFloat) << c.AsString;
        EXPECT_EQ(c.Entry.AsInt(), c.AsInt) << c.AsString;
        EXPECT_EQ(c.Entry.AsString(), c.AsString);
        EXPECT_EQ(c.Entry.AsBool(), c.AsBool) << c.AsString;
    }
}

TEST(Values, WhatIsSetHoldsForTheRunOnly) {
    const Warnings warnings;
    ValueHolder values;
    values.entries = {{.Key = "open", .Type = ValueHolder::ValueType::Bool, .Flag = true, .Group = "doors"},
                      {.Key = "open", .Number = 3}};
    // Of two entries with the same key the first holds, so this is the flag and not the 3.
    EXPECT_TRUE(values.GetBool("open"));
    EXPECT_EQ(values.GetInt("missing", 7), 7);
    EXPECT_EQ(values.TryGetInt("missing"), std::nullopt);
    EXPECT_EQ(Warnings::Texts.size(), 2u);  // the double key, the missing one

    // Setting replaces the value and its type but keeps the group of the entry.
    values.SetFloat("open", 2);
    values.SetInt("new", 4);
    EXPECT_EQ(values.GetString("open"), "2");
    EXPECT_EQ(values.TryGet("open")->Group, "doors");
    EXPECT_EQ(values.GetInt("new"), 4);
    // "new" can be read but is not listed, because the lists show the entries as they were set up.
    // The doubled key appears once, yet its second entry, which has no group, still adds
    // "Ungrouped".
    EXPECT_EQ(values.GetKeys(), std::vector<std::string>{"open"});
    EXPECT_EQ(values.GetGroups(), (std::vector<std::string>{"doors", "Ungrouped"}));
}

TEST(Registries, KnowNamesInCapitalsOrNot) {
    RegistrySO<BoolSelector> hats;
    // The empty item comes first, so each search has to step over it.
    hats.items = {nullptr, std::make_shared<BoolSelector>()};
    hats.items[1]->Name = "Hat";
    for (const char* id : {"Hat", "hat", "HAT"}) EXPECT_EQ(hats.GetById(id), hats.items[1]);
    EXPECT_FALSE(hats.GetById("cap"));
}

TEST(Switches, StayOnUntilTheLastLetsGo) {
    BoolSelector light;
    const Ref<SceneObject> a = NewObject("a"), b = NewObject("b");
    light.Register(a);
    light.Register(a);
    light.Register(b);
    // One call is enough although a registered twice: holders are kept as a set, not counted. The
    // light stays on because of b alone.
    light.Unregister(a);
    EXPECT_TRUE(light.Value());
    light.Unregister(b);
    EXPECT_FALSE(light.Value());
    DestroyNow(a);
    DestroyNow(b);
}
