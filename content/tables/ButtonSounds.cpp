// What buttons sound like, in the order of `game::UISound`.
#include "content/Offered.h"
#include "engine/audio/SoundClip.h"
#include "game/foundation/assets/Holders.h"

namespace content {

using engine::Resources, engine::Sound;

static Category<game::AudioHolder>::Containers MakeSounds() {
    return {{"Generic", {Resources::Load<Sound>("sounds/menu/click"), Resources::Load<Sound>("sounds/menu/back")}}};
}

static const Category<game::AudioHolder> Added{"Interface", MakeSounds};

}  // namespace content
