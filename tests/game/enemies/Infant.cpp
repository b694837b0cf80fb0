// The infant loses his armour plate by plate, and his hands strike who is under them.
#include "engine/physics/RigidBody.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Scene.h"
#include "game/enemies/InfantBoss.h"
#include "game/foundation/time/TavroTimeManager.h"
#include "game/hero/fight/VyrnCombatTarget.h"

#include "tests/game/hero/HeroOnField.h"

using namespace game;

namespace {

// Sets up an infant with three plates of 300, 100 and 100 health, 60 m from the hero. He is put
// together while switched off, so that his hooks find the plates, the hand and the listeners in
// place. Switched and Deaths record his events in the order they come.
class Infant : public HeroOnField {
public:
    void SetUp() override {
        HeroOnField::SetUp();
        const Ref<SceneObject> object = NewObject("infant");
        object->SetPosition({0, 0, 60});
        object->SetActive(false);
        Boss = object->Add<InfantBoss>();
        for (const float health : {300.f, 100.f, 100.f}) AddPlate(health);
        Boss->EffectRadius = 100, Boss->DamageRadius = 10;
        Boss->RightHand = NewObject("hand", object);
        Boss->OnPartSwitched.Add(Boss.Raw(), [this](int part) { Switched.push_back(part); });
        Boss->OnDead.Add(Boss.Raw(), [this] { ++Deaths; });
        object->SetActive(true);
        Run(0.1f);
    }
    void TearDown() override {
        DestroyNow(Boss->Object());
        // The time manager is shared, so it goes as well and no change of time reaches the next
        // test.
        DestroyNow(TavroTimeManager::Instance()->Object());
        HeroOnField::TearDown();
    }
    void AddPlate(float health) {
        // Made once and shared by all plates: four triangles that close into a solid.
        static const auto form = [] {
            MeshData data;
            data.Positions = {{0, 0, 0}, {1, 0, 0}, {0, 1, 0}, {0, 0, 1}};
            data.Corners = {0, 2, 1, 0, 1, 3, 0, 3, 2, 1, 2, 3};
            return Mesh::Create(data, "plate");
        }();
        const Ref<SceneObject> plate = NewObject("plate", Boss->Object());
        plate->SetLocalPosition({0, 20, 0});
        plate->Add<MeshRenderer>()->Mesh = form;
        const auto target = plate->Add<VyrnCombatTarget>();
        target->Health = health;
        Boss->Parts.push_back({target, plate->Get<MeshRenderer>()});
    }
    void Strike(int plate, float damage) { Boss->Parts[size_t(plate)].combatTarget->TakeDamage(damage, false); }
    /// Plates that lie or fall about.
    static size_t Fallen() { return Scene::All<engine::RigidBody>().size(); }

    Ref<InfantBoss> Boss;
    std::vector<int> Switched;
    int Deaths = 0;
};

}  // namespace

TEST_F(Infant, LosesHisArmourPlateByPlate) {
    Strike(0, 150);
    // 350 of 500 points are left, and the result is in percent.
    EXPECT_FLOAT_EQ(Boss->OverallHealth(), 70);
    // Bodies that are there already are left out by comparing with this count.
    const size_t before = Fallen();
    Strike(0, 150), Strike(0, 150);  // a further blow in the same moment
    EXPECT_EQ(Fallen(), before + 1);
    EXPECT_FALSE(Boss->Parts[0].renderer->Object()->IsActive());
    EXPECT_EQ(Boss->CurrentActivePart, 1);
    Strike(2, 100);
    // Plate 2 breaks out of turn, and the active one stays 1.
    EXPECT_EQ(Boss->CurrentActivePart, 1);
    EXPECT_EQ(Deaths, 0);
    Strike(1, 100), Strike(1, 100);
    EXPECT_EQ(Deaths, 1);
    EXPECT_EQ(Fallen(), before + 3);
    // After plate 1 there is none left to switch to, as 2 is broken already. Starting with plate 0
    // isn't reported either.
    EXPECT_EQ(Switched, std::vector{1});
}

TEST_F(Infant, HisHandThrowsOutWhoIsUnderIt) {
    struct Case {
        const char* Who;
        Vec3 Hand;
        bool Hurts;
    };
    // The offsets lead from the hero to the hand, so -30 puts the hand below him. The first lies
    // outside the damage radius of 10, the next two inside it but 30 m off in height, and the
    // fourth even outside the effect radius of 100.
    for (const Case& test : {Case{"beside it", {14, 0, 0}, false}, Case{"far above it", {3, -30, 0}, false},
                             Case{"far below it", {3, 30, 0}, false}, Case{"too far to matter", {0, 0, 150}, false},
                             Case{"under it", {3, 0, 0}, true}}) {
        Self->Health = 100;
        Boss->RightHand->SetPosition(Place() + test.Hand);
        Boss->OnHandPlace(1);
        EXPECT_EQ(Self->Health < 100, test.Hurts) << test.Who;
    }
    // Must pass without harm, as LeftHand was never set.
    Boss->OnHandPlace(0);  // he has no left one
}
