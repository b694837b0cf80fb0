// How hard the picture shakes. A shake turns it by 0.6 of its degrees at most.
#include "content/Offered.h"
#include "game/foundation/assets/Holders.h"
#include "game/view/shake/ShakeEventHolder.h"

namespace content {

using game::ShakeTarget;

static std::shared_ptr<game::ShakeTransformEventData> Shake(float degrees, float frequency, float seconds) {
    const auto shake = std::make_shared<game::ShakeTransformEventData>();
    shake->target = ShakeTarget::Rotation;
    shake->amplitude = degrees;
    shake->frequency = frequency;
    shake->duration = seconds;
    return shake;
}

static std::shared_ptr<game::ShakeTransformLoopData> Tremble(float degrees, float frequency) {
    const auto shake = std::make_shared<game::ShakeTransformLoopData>();
    shake->Init(degrees, frequency, ShakeTarget::Rotation);
    return shake;
}

static std::vector<game::ShakeHolder::Container> MakeEffects() {
    return {
        {"building hole",
         {Shake(1.6f, 13, 0.5f),    // a wall cracks,
          Shake(3.6f, 16, 0.6f),    // bursts,
          Shake(2.6f, 14, 0.5f)}},  // and so does the room behind it
    };
}

static std::vector<game::ShakeHolder::Container> MakeImpacts() {
    return {
        {"flash",
         {Shake(0.6f, 10, 0.25f), Shake(1, 11, 0.3f), Shake(1.5f, 12, 0.4f),   // from a shot
          Shake(2, 12, 0.5f), Shake(2.6f, 13, 0.6f), Shake(3.4f, 14, 0.8f)}},  // to the ground under a blow
        {"punch",
         {Shake(0.9f, 15, 0.2f),     // it lands
          Shake(1.8f, 13, 0.45f)}},  // a charged one begins
    };
}

static std::vector<game::ShakeHolder::Container> MakeHero() {
    return {
        {"knee", {Shake(3.2f, 14, 0.7f)}},  // he lands on it
        {"skid", {Shake(0.8f, 9, 0.4f)}},
        {"hurt", {Shake(1.4f, 15, 0.25f)}},
        {"shoots off", {Shake(2, 12, 0.5f)}},
        {"wall", {Shake(3.6f, 16, 0.6f)}},  // he flies into it
        {"lift",
         {Shake(0.5f, 10, 0.2f),    // in his hands: it stirs,
          Shake(1, 11, 0.35f),      // comes up,
          Shake(2.2f, 15, 0.4f),    // ends,
          Shake(1.4f, 12, 0.3f),    // arrives overhead,
          Shake(2.4f, 13, 0.5f)}},  // is thrown
    };
}

static std::vector<game::ShakeLoopHolder::Container> MakeLoops() {
    return {
        {"flight", {Tremble(0.12f, 3), Tremble(0.35f, 9)}},  // with turbo
        {"destruction", {Tremble(1.1f, 11)}},                // a building comes down
    };
}

/// For sequences, which ask by name.
static std::shared_ptr<engine::DataAsset> MakeNamed() {
    const auto holder = std::make_shared<game::ShakeEventHolder>();
    const auto add = [&](const char* name, std::shared_ptr<game::ShakeTransformEventData> shake) {
        shake->Name = name;
        holder->AllEvents.push_back(std::move(shake));
    };
    add("landing", Shake(3.4f, 14, 0.5f));  // from far above
    add("blow", Shake(2.4f, 15, 0.4f));
    add("step of a giant", Shake(1.2f, 9, 0.4f));
    add("explosion", Shake(3.4f, 14, 0.8f));
    add("sonic boom", Shake(2, 12, 0.5f));
    add("bullet passes", Shake(0.5f, 16, 0.15f));
    return holder;
}

static const Offered Named{game::ShakeEventHolder::Path, MakeNamed};
static const Category<game::ShakeHolder> Effects{"effects", MakeEffects}, Impacts{"impact", MakeImpacts},
    Hero{"hero", MakeHero};
static const Category<game::ShakeLoopHolder> Loops{"effects", MakeLoops};

}  // namespace content
