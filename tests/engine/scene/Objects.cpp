/*
 * Checks that a reference turns false once its object is destroyed.
 */
#include "engine/scene/SceneObject.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(Objects, ReferencesEndWithTheirObject) {
    Ref<SceneObject> object = NewObject("lamp");
    EXPECT_TRUE(object);
    DestroyNow(object);
    EXPECT_FALSE(object);
}
