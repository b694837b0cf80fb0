#include "content/scenes/game/GameScene.h"

#include "engine/audio/SoundClip.h"
#include "engine/scene/Resources.h"
#include "game/foundation/assets/AssetRegistry.h"
#include "game/foundation/assets/Holders.h"

namespace content {

void LoadSounds() {
    for (const char* category : {"hero", "impact", "destruction"}) {
        const auto holder =
            engine::Resources::Load<game::AudioHolder>(game::AssetRegistry::PathOf<game::AudioHolder>(category));
        if (!holder) continue;
        for (const auto& container : holder->containers)
            for (const auto& sound : container.Assets)
                if (const auto clip = sound->Next()) clip->Load();
    }
}

}  // namespace content
