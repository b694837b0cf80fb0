// The fight against a hundred bats, in free mode.
#include "game/arena/BatSwarmChallenge.h"

#include "content/arena/Arena.h"
#include "content/foes/swarms/Swarms.h"
#include "content/scenes/game/GameScene.h"
#include "content/texts/Texts.h"
#include "engine/ui/Selectable.h"
#include "game/enemies/BatBunch.h"
#include "game/foundation/areas/BoxRegion.h"
#include "game/hud/GameplayHUD.h"
#include "game/language/LocalizedGlyvex.h"
#include "game/people/CityAmbience.h"
#include "game/session/PhysicsTriggerEvent.h"

#include <utility>

namespace content {

using namespace engine;

namespace {

/// In the air they are all round him, above and below.
Ref<game::BatBunch> PutBats(const Ref<game::BoxRegion>& region) {
    const Ref<game::BatBunch> bats = AddBats(ArenaMiddle, region);
    // Switched off as soon as they are made; the settings that follow reach them while they sleep.
    bats->Object()->SetActive(false);
    bats->StartCount = 36;
    bats->MaxCount = 60;
    bats->VerticalOffsetRange = {-9, 10};
    bats->InnerRadius = 12, bats->OuterRadius = 32;
    return bats;
}

/// The fight has music.
class ArenaMusic : public Component {
public:
    Ref<game::BatSwarmChallenge> Arena;

private:
    void OnLateFrame() override {
        // Compares the flag with that of the last frame, so that something happens only on a
        // change: one request when the fight begins, one release when it ends, however many frames
        // lie between.
        if (std::exchange(_plays, Arena->isActive) == Arena->isActive) return;
        _plays ? game::CityAmbience::RequestActionMusic() : game::CityAmbience::ReleaseActionMusic();
    }
    bool _plays = false;
};

}  // namespace

// Joins the challenge with what it points to. The region is made before the bats, because they are
// given it, and the hud must already hold its screen, because the labels are looked up here.
void AddArena(const Ref<SceneObject>& parent, const game::GameplayHUD& hud) {
    const Ref<SceneObject> object = NewObject("Arena", parent);
    object->SetPosition(ArenaMiddle);
    const auto arena = object->Add<game::BatSwarmChallenge>();
    arena->Region = NewObject("Region", object)->Add<game::BoxRegion>();
    arena->Region->Size = ArenaSize;
    arena->Swarm = PutBats(arena->Region);
    arena->EnterPoint = PutArenaEntrance(object)->Get<game::PhysicsTriggerEvent>();
    arena->ReturnWarning = Say("arena/back");
    arena->KillBar = {"arena", "bar", 0};
    PutArenaWalls(*arena);
    // Set right after adding, since OnLateFrame reads Arena without asking whether it is there.
    object->Add<ArenaMusic>()->Arena = arena;

    // These are names in the tree of the screen: whoever renames or moves a child there has to
    // change the path here too.
    const Ref<SceneObject> won = hud.ChallengeCompletedScreen->Find("Content");
    arena->CompletedTime = won->Find("Times/Time")->Get<game::LocalizedGlyvex>();
    arena->CompletedBest = won->Find("Best")->Get<game::LocalizedGlyvex>();
    arena->CompletedNewBest = won->Find("Times/New best");
    arena->CompletedBackButton = won->Find("Menu/Go on")->Get<Button>();
}

}  // namespace content
