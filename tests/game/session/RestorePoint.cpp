/*
 * Lets a hero walk into a restore point in different states of health and wealth, and compares the
 * question asked and the credits left. Health is set once before he enters and again before he
 * answers, because the sale has to judge him at both moments. The test uses global state and
 * clears it away itself at the end.
 */
#include "game/session/HealthRestorePoint.h"

#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/Scene.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/hero/VyrnState.h"
#include "game/session/GameManager.h"
#include "game/session/message/MessageBoxInstance.h"
#include "game/session/progress/ProgressStore.h"
#include "tests/Journal.h"

#include <gtest/gtest.h>

using namespace game;

TEST(RestorePoint, SellsHealthOnlyToThoseWhoNeedItAndCanPay) {
    const Ref<HealthRestorePoint> point = NewObject("point")->Add<HealthRestorePoint>();
    point->OfferMessage = {"shop", "restore health"};
    point->Visual = NewObject("cross");
    const Ref<SceneObject> hero = NewObject("hero");
    hero->SetTag(GameConstants::PLAYER_TAG);
    hero->Add<SphereCollider>();
    hero->Add<RigidBody>()->IsKinematic = true;
    const Ref<VyrnState> state = VyrnState::Instance();

    // He is first taken 50 units away for two frames, so that each call is a new entry even if he
    // already stood on the point.
    const auto enter = [&] {  // and what is asked then
        hero->SetPosition({0, 0, 50});
        RunFrames(2);
        hero->SetPosition(point->Object()->Position());
        RunFrames(2);
        return Scene::First<MessageBoxInstance>();
    };
    struct Case {
        const char* What;
        float Before, Meanwhile;  // his health when he enters, and when he answers
        int Credits, Left;
        bool IsAsked;
    };
    // clang-format off
    for (const Case& c : {Case{"he is well", 100, 100, 300, 300, false}, {"he is hurt", 99, 99, 300, 50, true},
                          {"he is poor", 50, 50, 200, 200, true}, {"he was healed meanwhile", 50, 100, 300, 300, true},
                          {"he died meanwhile", 50, 0, 300, 300, true}}) {
        state->Health = c.Before;
        ProgressStore::SetCredits(c.Credits);
        const Ref<MessageBoxInstance> box = enter();
        EXPECT_EQ(bool(box), c.IsAsked) << c.What;
        EXPECT_EQ(point->Visual->IsActive(), c.IsAsked) << c.What;
        state->Health = c.Meanwhile;
        // The answer is always yes. Whoever is well again or dead by then must keep his credits.
        if (box) box->Okay();
        RunFrames(10);
        EXPECT_EQ(ProgressStore::Credits(), c.Left) << c.What;
        while (const Ref<MessageBoxInstance> left = Scene::First<MessageBoxInstance>()) DestroyNow(left->Object()->Root());
    }
    // clang-format on
    ProgressStore::BeginReplay(1);
    // He is hurt and still has the 300 credits of the last case, so only the replay can keep the
    // question away.
    state->Health = 50;
    EXPECT_FALSE(enter()) << "it would take nothing and give nothing";
    ProgressStore::EndReplay();

    for (const Ref<SceneObject>& object :
         {Ref<SceneObject>(point->Object()), point->Visual, hero, Ref<SceneObject>(state->Object()),
          Ref<SceneObject>(GameManager::Instance()->Object())})
        DestroyNow(object);
    ProgressStore::SetCredits(0);
}
