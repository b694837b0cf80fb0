/*
 * Loads sounds ahead of their first use: first the long ones of the surroundings by path, then
 * what the audio holders of three categories contain.
 */
#include "content/scenes/game/GameScene.h"

#include "engine/audio/SoundClip.h"
#include "engine/core/Text.h"
#include "engine/scene/Resources.h"
#include "game/foundation/assets/AssetRegistry.h"
#include "game/foundation/assets/Holders.h"

namespace content {

void LoadSounds() {
    // At the first start these take longest to make: on all cores, while the city comes.
    for (const char* sound :
         {"air/city-day", "air/street-day", "air/high", "air/surf", "air/park-day", "air/murmur", "traffic/jet-loop"})
        engine::Resources::Load<engine::SoundClip>(engine::Concat("sounds/", sound))->Load();
    for (const char* category : {"hero", "impact", "destruction"}) {
        const auto holder =
            engine::Resources::Load<game::AudioHolder>(game::AssetRegistry::PathOf<game::AudioHolder>(category));
        // A category without a holder is passed over, and the others still load.
        if (!holder) continue;
        // Next() is asked once for each asset, so one clip of each is loaded; an asset that gives
        // none is skipped.
        for (const auto& container : holder->containers)
            for (const auto& sound : container.Assets)
                if (const auto clip = sound->Next()) clip->Load();
    }
}

}  // namespace content
