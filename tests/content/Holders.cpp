// What game code names, content has.
#include "content/sounds/SoundLibrary.h"
#include "engine/platform/Files.h"
#include "engine/render/Material.h"
#include "engine/scene/SceneObject.h"
#include "game/foundation/assets/LayerDatabase.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/view/shake/ShakeTransform.h"

#include <gtest/gtest.h>

#include <regex>
#include <sstream>

using namespace game;

// These lists are written by hand: a selector added to GlobalAssets is checked only once it stands
// here too.
TEST(Holders, HaveWhatManyClassesShare) {
    using All = GlobalAssets;
    using Shakes = GlobalAssets::CameraShakes;
    for (const PrefabSelector* one :
         {&All::FreezeBreak, &All::MuzzleFlash, &All::BulletTracer, &All::Missile, &All::WindBlast, &All::PhotoClickVFX,
          &All::NulliteExplosion, &All::GroundCrack[0], &All::GroundCrack[1], &All::GroundCrack[2],
          &All::SWAT_AlertMarker, &All::GenericEnemyMarker, &All::NulliteStone})
        EXPECT_TRUE(one->Asset()) << one->category << "/" << one->id << " " << one->index;
    for (const ShakeSelector* one : {&Shakes::BuildingHole, &Shakes::BuildingRoomHole, &Shakes::GroundSmash_Impact,
                                     &Shakes::PunchHit, &Shakes::ChargePunch})
        EXPECT_TRUE(one->Asset()) << one->category << "/" << one->id << " " << one->index;
    // Asks only for one material or more, not for certain ones.
    EXPECT_FALSE(All::MinimapMaterials.Assets().empty());
    for (const LayerSelector* one : {&All::GroundMask, &All::EnemyShootMask, &All::MinimapWaypointMask})
        EXPECT_TRUE(LayerDatabase::isAvailable(one->id)) << one->id;
}

/// Wherever a line names content like {"effects", "splash"}, something lies there. Which kind of holder it means is
/// seen from the class that reads it, so any will do.
TEST(Holders, HaveWhateverIsNamedInTheCode) {
    content::SoundLibrary::Register();
    // Ordered from worst to best, as find keeps the greatest: no kind of holder has the category,
    // a holder has it but not the id, or the id has assets.
    enum { UnknownCategory, Missing, There };
    const auto find = [](const std::string& category, const std::string& id) {
        int best = UnknownCategory;
        const auto lookIn = [&]<class THolder>(THolder*) {
            const auto holder = engine::Resources::Load<THolder>(AssetRegistry::PathOf<THolder>(category));
            // Two kinds may share a category. If the prefabs have the id (There, 2) and the sounds
            // do not (Missing, 1), the maximum stays 2.
            if (holder) best = std::max<int>(best, holder->GetAssetArray(id).empty() ? Missing : There);
        };
        // The null pointers only carry the type to the lambda's template parameter; they are not
        // followed.
        lookIn((PrefabHolder*)nullptr);
        lookIn((AudioHolder*)nullptr);
        lookIn((ShakeHolder*)nullptr);
        lookIn((ShakeLoopHolder*)nullptr);
        lookIn((MessageHolder*)nullptr);
        lookIn((assets::MaterialHolder*)nullptr);
        return best;
    };
    // After a = there may be other pairs of words; their category is unknown then.
    const std::regex name(
        R"re((Selector\w*|Shake|PlayAudio\w*|CreateMessageBox|=)[ \w]*[({]+"([\w -]+)", *"([\w -]+)")re");
    int names = 0;
    for (const char* room : {"game", "content"})
        for (const auto& file : std::filesystem::recursive_directory_iterator(engine::Files::Root() / room)) {
            const std::string path = file.path().string();
            if (!path.ends_with(".cpp") && !path.ends_with(".h")) continue;
            if (path.find("gallery") != path.npos) continue;  // tries out what is missing
            std::istringstream lines(engine::Files::Read(file.path()).value());
            for (std::string line; std::getline(lines, line);) {
                // Only pairs with one space after the comma are looked at, and no line whose //
                // comes before its first quote.
                if (line.find("\", \"") == line.npos || line.find("//") < line.find('"')) continue;
                // One line may name several pairs; the iterator goes through them all.
                for (std::sregex_iterator found(line.begin(), line.end(), name), end; found != end; ++found) {
                    // After a = an unknown category passes, but a known one without the id still
                    // fails, by the second half of the check below. After a selector or a call,
                    // only There will do.
                    const int least = (*found)[1] == "=" ? UnknownCategory : There, is = find((*found)[2], (*found)[3]);
                    ++names;
                    EXPECT_TRUE(is >= least && is != Missing) << path << ": " << line;
                }
            }
        }
    // If the pattern no longer fitted the code, the loops would check nothing and the test would
    // pass; this count prevents that.
    EXPECT_GT(names, 100) << "they are written in another way now";
}
