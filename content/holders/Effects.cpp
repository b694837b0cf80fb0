// What bursts, breaks and flashes.
#include "content/effects/Effects.h"
#include "content/Offered.h"
#include "content/effects/GroundCrack.h"
#include "content/effects/Projectiles.h"
#include "content/effects/Scorch.h"
#include "content/hero/HeroLooks.h"
#include "game/foundation/assets/Holders.h"

namespace content {

// The place within an entry matters, as templates are asked for by category, name and index.
// "freeze break" and "nullite explosion" hold the same effect twice, so 0 and 1 look alike there.
static std::vector<game::PrefabHolder::Container> MakeEffects() {
    std::vector<game::PrefabHolder::Container> effects{
        {"ground crack",
         {MakeGroundCrack(GroundKind::Street), MakeGroundCrack(GroundKind::Terrain),
          MakeGroundCrack(GroundKind::Beach)}},
        {"flash", {Effect("shot"), Effect("spark of light"), Effect("photo")}},
        {"freeze break", {Effect("ice burst"), Effect("ice burst")}},
        {"nullite explosion", {Effect("nullite burst"), Effect("nullite burst")}},
        {"scorch", {MakeScorch()}},
        {"skimming", {MakeSkimming()}},
        {"projectile", MakeProjectileTemplates()},
    };
    // Beyond the groups above, each effect gets an entry under its own name; a new one in
    // EffectNames needs no line here.
    for (const std::string_view name : EffectNames()) effects.push_back({std::string(name), {Effect(name)}});
    return effects;
}

static const Category<game::PrefabHolder> AddedEffects{"effects", MakeEffects};

}  // namespace content
