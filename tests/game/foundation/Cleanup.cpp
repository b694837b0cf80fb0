/*
 * Registers objects with a distance and a lifetime, lets frames pass and looks which are still
 * there. One object per reason to be removed stands beside one that stays, and the order in which
 * they vanish tells the reasons apart. A frame is 0.1 s, so 50 frames are five seconds.
 */
#include "game/foundation/CleanupManager.h"

#include "engine/core/Text.h"
#include "engine/render/Camera.h"
#include "tests/Journal.h"

#include <gtest/gtest.h>

using namespace game;

TEST(Cleanup, TakesWhatIsOldOrFarOrLongOutOfSight) {
    Journal.clear();
    const Ref<Camera> camera = NewObject("camera")->Add<Camera>();
    camera->IsMain = true;
    const auto put = [](const char* name, float z, float distance, float lifetime) {
        const Ref<SceneObject> object = NewObject(name);
        object->SetPosition({0, 0, z});
        CleanupManager::REGISTER_TARGET(object, distance, lifetime);
        return object;
    };
    const auto old = put("old", 10, 200, 5), far = put("far", 250, 200, 100), behind = put("behind", -10, 200, 100),
               turned = put("turned", -10, 200, 100), kept = put("kept", 10, 200, 100);
    // The second entry for the same object has a limit of 5 while it stands 10 away. With a
    // callback given, the callback runs and the object stays.
    CleanupManager::REGISTER_TARGET(
        kept, 5, 100, +[] { Note("its owner is asked"); });

    const auto left = [&] {
        std::string names;
        for (const Ref<SceneObject>& object : {old, far, behind, turned, kept})
            if (object) names += object->Name + " ";
        return names;
    };
    RunFrames(3);  // the first one only finds the camera
    EXPECT_EQ(left(), "old behind turned kept ");
    EXPECT_EQ(TakeJournal(), "its owner is asked");
    RunFrames(50);
    EXPECT_EQ(left(), "behind turned kept ");
    turned->SetPosition({0, 0, 10});
    RunFrames(1);
    turned->SetPosition({0, 0, -10});  // its ten seconds begin anew
    // By now "behind" has been out of sight for more than ten seconds, "turned" for only 5.5.
    RunFrames(55);
    EXPECT_EQ(left(), "turned kept ");
    RunFrames(50);
    EXPECT_EQ(left(), "kept ");

    DestroyNow(kept);
    DestroyNow(camera->Object());
}
